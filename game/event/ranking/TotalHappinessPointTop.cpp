/*
 * Shows how far the point total that all players share has come towards an event's goal, and which
 * rewards it has reached. SetEvent has to run before Drive: it copies the total and looks up the
 * schedule, the event and the reward rows, and without an event row Drive ends at once. Drive
 * fills the page, loads the background, fades both in and then handles at most one request per
 * frame. Requests arrive in m_MainExec, ExecStep carries them out, and an update fetches the total
 * again and redraws what depends on it.
 */
#include "game/event/ranking/TotalHappinessPointTop.h"

#include "engine/ui/Image.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/event/EventParts.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/server/DBConnect.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/stage/StoryBg.h"
#include "game/ui/Caption.h"
#include "game/ui/UIHelper.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(TotalHappinessPointTop);

namespace {

// The page has nodes for this many rewards. Further ones in the table are not shown, though
// RewardsReached still counts them.
constexpr int REWARD_ROWS = 4;
constexpr float FADE_RATE = 3;

}  // namespace

StepOf<bool> EventTotal::Fetch(int schedule_id) {
  DBConnect* connect = DBConnect::Get();
  co_await connect->GetEventTotalPoint(schedule_id);
  if (!connect->IsCompleted()) co_return false;
  // Both fields are written only once the reply is complete, so total and time always belong
  // together. The time is shifted by the Japanese offset here, ready for display.
  m_TotalPoint = connect->m_ResponseJson.getLong("pt");
  m_TotalPointLastUpdate = Date(connect->m_ResponseJson.getLong("dt")) + Date::JAPANESE_TIMEZONE;
  co_return true;
}

// Counts rewards and does not say which ones, so UpdateTotalPoint relies on the list rising by
// percentage. With rewards at 25, 50, 75 and 100 percent, a total at 60 percent gives 2, meaning
// the first two rows. A total exactly at a share has reached it.
int EventTotal::RewardsReached(const MEventSchedule::One& schedule) const {
  return static_cast<int>(std::ranges::count_if(
      OrEmpty(MasterData::Get()->mEventSumpointReward).GetList(schedule.schedule_id),
      [&](const auto& reward) {
        return m_TotalPoint >= ShareOfGoal(schedule.specialsite_target, reward->percentage);
      }));
}

void TotalHappinessPointTop::SetUp() {
  RaiseCameras();
  m_Page = Need("UICanvas/Page");
  // The page takes no touches until Drive has faded it in, so no button can leave a request before
  // the loop that reads it.
  m_Page->Get<CanvasGroup>()->SetCatchesTouches(false);
}

void TotalHappinessPointTop::SetEvent(const EventTotal& total) {
  m_Total = total;
  m_EventSchedule = TemporaryData::Get()->SelectedEventRun();
  // Without a selected event the rows below stay as they were, which in a new scene is null, and
  // Drive checks for that.
  if (!m_EventSchedule) return;
  m_EventListOne = MasterData::Find(&MasterData::mEventList, m_EventSchedule->event_id);
  m_EventSumPointRewardList =
      OrEmpty(MasterData::Get()->mEventSumpointReward).GetList(m_EventSchedule->schedule_id);
}

void TotalHappinessPointTop::InitMain() {
  // The nodes are numbered from 1. With fewer rewards than rows, the remaining rows stay as the
  // template has them.
  for (int i = 0; i < REWARD_ROWS && i < std::ssize(m_EventSumPointRewardList); ++i)
    ShowReward(*m_Page->Need(Format("Rewards/Reward_{0}", i + 1)), *m_EventSumPointRewardList[i]);
  BindButton(m_Page, "HowToButton", m_MainExec, MainExec::HOW_TO_PLAY)
      ->Get<Caption>()
      ->SetText(STR_TABLE::BUTTON_HOW_TO_PLAY());
  BindButton(m_Page, "Rewards/UpdateButton", m_MainExec, MainExec::UPDATE);
  LoadAddressableItemIcon(OwnLoader(), m_Page->Need<RawImage>("Progress/Icon"), m_EventListOne->happiness_id);
  UpdateTotalPoint();
  m_Common->SetSceneNameAndAnimIn(m_EventListOne->sumpoint_title);
  m_Common->InitSelect();
}

void TotalHappinessPointTop::ShowReward(Node& row, const MEventSumpointReward::One& reward) {
  const EventPrize prize = FirstPrize(reward, {ItemType::DIA, ItemType::MONEY, ItemType::ITEM, ItemType::CARD,
                                               ItemType::AVATAR, ItemType::ACHIEVEMENT});
  row.SetActive(true);
  row.Need<Label>("Percent")->SetText(Format("{0}", reward.percentage));
  row.Need<Label>("Point")->SetText(Format(
      "達成{0}Pt", Util::CammaText(ShareOfGoal(m_EventSchedule->specialsite_target, reward.percentage))));
  ShowPrize(*row.Need("Icon"), OwnLoader(), prize);
  row.Need<Label>("Name")->SetText(PrizeName(prize));
  // The empty text replaces whatever the template holds, for prizes that have no count.
  row.Need<Label>("Num")->SetText(prize.IsCounted() ? TimesText(prize.count) : "");
}

// Runs at the start and after each update, so it sets every node both ways instead of only
// switching things on.
void TotalHappinessPointTop::UpdateTotalPoint() {
  const int reached = m_Total.RewardsReached(*m_EventSchedule);
  for (int reward = 1; reward <= REWARD_ROWS; ++reward) {
    // Trees are numbered one ahead of the rewards: with 2 reached, Tree_2 and Tree_3 show while
    // Tree_4 and Tree_5 are hidden. Tree_1 is left alone.
    m_Page->Need(Format("Tree/Tree_{0}", reward + 1))->SetActive(reward <= reached);
    const Ref<Node> row = m_Page->Need(Format("Rewards/Reward_{0}", reward));
    row->Need("Reached")->SetActive(reward <= reached);
    row->Need("CircleBase/Crown_on")->SetActive(reward <= reached);
    row->Need("CircleBase/Crown_off")->SetActive(reward > reached);
  }
  const std::int64_t goal = m_EventSchedule->specialsite_target;
  // Rounds down, so 100 appears only when the goal is met: 9999 of 10000 gives 99. The clamp stops
  // the figure at 100 when the total goes beyond the goal, while the label below still shows the
  // full total. A goal of 0 gives 0 instead of a division by zero.
  const std::int64_t percent =
      goal > 0 ? std::clamp<std::int64_t>(m_Total.m_TotalPoint, 0, goal) * 100 / goal : 0;
  m_Page->Need<Label>("Progress/Percent")->SetText(Format("{0}", percent));
  m_Page->Need<Label>("Progress/Total")->SetText(Util::CommaString(m_Total.m_TotalPoint));
  m_Page->Need<Label>("Rewards/Time")->SetText(CountTimeText(m_Total.m_TotalPointLastUpdate, "--/-- --:--"));
}

// An event without a place of its own keeps the lanterns of the template.
Step TotalHappinessPointTop::LoadBackground() {
  if (const std::string& effect = m_EventListOne->sumpoint_bgeffect; !effect.empty()) {
    // Only reserved here, so the effect can load alongside the place below; the loop at the end
    // waits for it. If it fails to load, nothing is placed and the page opens all the same.
    m_Reserve.Add(
        OwnLoader()->ReserveLoadGameObject(Address::StoryBGEffect(effect), [this](const TemplatePtr& loaded) {
          if (!loaded) return;
          const Ref<Node> placed = Instantiate(loaded, Need("BgCanvas/Bg/Effect"));
          Util::SetLayer(*placed, ConstData::Layer_Effect());
        }));
  }
  const auto& places = OrEmpty(MasterData::Get()->mStoryTalkBackGroundConstData);
  // The event names an image, but StoryBg loads by key. No image and an image without a key end
  // the same way, with StoryBG untouched.
  const std::optional<int> key =
      m_EventListOne->sumpoint_bg > 0 ? places.GetKeyFromImageId(m_EventListOne->sumpoint_bg) : std::nullopt;
  if (key) {
    const Ref<StoryBg> place = Need<StoryBg>("BgCanvas/Bg/StoryBG");
    place->GetNode()->SetActive(true);
    co_await place->Load(OwnLoader(), *key, StoryBg::SEASON_SPAU);
  }
  while (m_Reserve.Any()) co_await NextFrame();
}

Step TotalHappinessPointTop::Drive() {
  if (!m_EventListOne) co_return;
  const Ref<CanvasGroup> page = m_Page->Get<CanvasGroup>(), ground = Need<CanvasGroup>("BgCanvas/Bg");
  InitMain();
  co_await LoadBackground();
  m_Page->Get<Animator>()->Play("In", 0);
  // Started without waiting, so that the background fades together with the page, at the same
  // rate.
  StartRoutine(UIHelper::CanvasGroupFadeIn(ground, FADE_RATE));
  co_await UIHelper::CanvasGroupFadeIn(page, FADE_RATE);
  page->SetCatchesTouches(true);

  for (TakeCommonRequest(m_MainExec); m_MainExec != MainExec::CLOSE && m_CommonStatus < 1;
       TakeCommonRequest(m_MainExec)) {
    // The step is awaited, so requests run one after another and the loop does not test for
    // closing until the step is done.
    if (m_MainExec != MainExec::NONE) co_await ExecStep();
    co_await NextFrame();
  }
  // A status above 0 ends the scene with a fade of the whole screen, so the page's own closing
  // animation is skipped.
  if (m_CommonStatus > 0) {
    co_await Root::Get()->FadeOut();
    co_return;
  }
  m_Common->HeaderLeftAnimOUT();
  m_Page->Get<Animator>()->Play("Out", 0);
  page->SetCatchesTouches(false);
  StartRoutine(UIHelper::CanvasGroupFadeOut(ground, FADE_RATE));
  co_await UIHelper::CanvasGroupFadeOut(page, FADE_RATE);
}

Step TotalHappinessPointTop::ExecStep() {
  if (m_MainExec == MainExec::ADD_DIA) {
    co_await BuyDialog();
  } else if (m_MainExec == MainExec::HEAL_STAMINA) {
    co_await HealStaminaStep();
  } else if (m_MainExec == MainExec::HOW_TO_PLAY) {
    PlaySe(Se::CATEGORY_OK);
    co_await HowToPlayStep(m_EventListOne->howto_sumpointid);
  } else {
    PlaySe(Se::CATEGORY_OK);
    Root::Get()->SetConnectingEffect(true);
    // After a failed fetch m_Total is unchanged and the redraw below shows the earlier numbers.
    co_await m_Total.Fetch(m_EventSchedule->schedule_id);
    Root::Get()->SetConnectingEffect(false);
    UpdateTotalPoint();
  }
  // Without this the loop would run the same request again in the next frame. It also drops a
  // request made while the step ran.
  m_MainExec = MainExec::NONE;
}

}  // namespace game
