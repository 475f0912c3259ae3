/*
 * Leads a new player by the hand through the home screen: to the quests, the missions and the
 * present box. Each guide puts up a copy of the real button, points an arrow at it and waits until
 * it is tapped. The quest guide ends by setting m_CommonStatus, the other two by asking for a
 * scene, which the main loop then carries out. OpeningStep chooses the guide by the player's
 * tutorial step.
 */
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/home/Mypage.h"
#include "game/player/StoreReview.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/FacialMessage.h"
#include "game/ui/UIOCommonButton.h"

namespace game {
namespace {

constexpr float FIRST_PAUSE = 0.5f, AFTER_TAP = 0.2f;  // seconds
constexpr float GUIDE_SHADE = 0.6f;                    // of the screen behind her

}  // namespace

Step Mypage::Tutorial_NavigationQuest() {
  co_await Seconds(FIRST_PAUSE);
  co_await FacialMessage::CreateAndWait(Tutorial::FacialMessage::START_HOME, GUIDE_SHADE, this);

  const Ref<Node> tab = m_Common->CopyFooterButton(Common::FooterName::QUEST);
  // Shared with the click handler, which the button holds on its own, so the flag lives as long as
  // either side needs it.
  const auto isTapped = std::make_shared<bool>(false);
  tab->Get<UIOCommonButton>()->SetOnClick([isTapped] {
    PlaySe(Se::CHOICE);
    *isTapped = true;
  });
  CreateNavigation(tab, true, true);
  SetNavigationArrow(tab->AnchoredPosition(), {0, 0, 180});
  co_await AppExitDialogWaitWhileStep([isTapped] { return !*isTapped; });
  // A second tap in the pause below would play the sound again.
  tab->Get<UIOCommonButton>()->SetActive(false);
  co_await Seconds(AFTER_TAP);
  UserData::Get()->TutorialNext();
  // OpeningStep sets m_IsEnd right after this, so the status is what decides where the player goes
  // next.
  m_CommonStatus = Common::Status::JUMP_QUEST;
}

Step Mypage::Tutorial_NavigationMission() {
  co_await ReviewStep();
  co_await Seconds(FIRST_PAUSE);
  co_await FacialMessage::CreateAndWait(Tutorial::FacialMessage::MISSION, GUIDE_SHADE, this);
  co_await Seconds(AFTER_TAP);
  co_await HowToPlayStep(Tutorial::HowTo::MISSION_1, true);
  co_await PointAtButton(m_btn_mission);
  setScene(MypageExec::MOVE_MISSION);
}

// Servers with newer data choose the moment for it themselves.
Step Mypage::ReviewStep() {
  int& guide = UserData::Get()->m_OneTimeReviewGuideStep;
  if (guide == Tutorial::OneTimeStep::END || !Tutorial::SealNewStoreReview()) co_return;
  const auto hasFailed = std::make_shared<bool>(false);
  co_await Util::RequestStoreReview(Util::StoreReviewType::NONE, [hasFailed] { *hasFailed = true; });
  // The guide moves on below even when the request failed, so the player sees the error once and
  // is not held at this step.
  if (*hasFailed) co_await ConnectErrorDialogStep();
  co_await SetTutorialStep(Tutorial::REVIEW_GUIDE, UserData::CheckOneTimeTutorialNext(guide));
}

Step Mypage::Tutorial_NavigationGift() {
  co_await PointAtButton(m_btn_present);
  m_Common->InitSelect();
  setScene(MypageExec::MOVE_PRESENTBOX);
}

// Everything else lies in the dark until the player taps it.
Step Mypage::PointAtButton(Ref<Button> button) {
  // Copied before the original gets its CanvasGroup, or the copy would be invisible too.
  const Ref<Node> copy = Clone(button->GetNode());
  const Ref<CanvasGroup> hidden = button->GetNode()->Add<CanvasGroup>();
  // Transparent rather than inactive: the original keeps its place while the copy stands in for
  // it, and destroying the group at the end brings it back.
  hidden->SetAlpha(0);
  const auto isTapped = std::make_shared<bool>(false);
  copy->Get<Button>()->SetOnClick([isTapped] { *isTapped = true; });
  CreateNavigation(copy, true, true);
  SetNavigationArrow(copy->AnchoredPosition(), {0, 0, 90});
  co_await AppExitDialogWaitWhileStep([isTapped] { return !*isTapped; });
  // Keeps the copy from taking more taps during the pause before it is released.
  copy->Get<Button>()->SetInteractable(false);
  co_await Seconds(AFTER_TAP);
  ReleaseNavigation();
  Destroy(hidden);
}

}  // namespace game
