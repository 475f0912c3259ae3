/*
 * Leads a new player through a first practice and a first panel by means of messages, a dark cover
 * and an arrow. Nodes the player should notice are lifted onto the cover by Lift and remembered in
 * m_Lifted until PutBack returns them. Several steps end with an arrow on one control instead of
 * waiting for the tap, and the handler of that tap carries the lesson on. The last step of either
 * lesson leaves the scene for the quests through mainExec_ and m_CommonStatus.
 */
#include "game/card/growth/CardBasePrefab.h"
#include "game/card/growth/CardScene.h"
#include "game/frame/Common.h"
#include "game/player/Tutorial.h"
#include "game/server/DBConnect.h"
#include "game/server/ReplyLists.h"
#include "game/ui/FacialMessage.h"

namespace game {

namespace Words = Tutorial::FacialMessage;

namespace {

constexpr float PAUSE = 0.5f;

}  // namespace

void CardScene::Lift(Node& part) {
  // The parent has to be noted before the next line moves the part, or PutBack could not return
  // it. Several parts may be lifted before one PutBack.
  m_Lifted.emplace_back(&part, part.Parent());
  tutorialBlack_.setParentObject(&part);
}

void CardScene::PutBack() {
  // The list is emptied by the exchange, so a second call finds nothing to move.
  for (const auto& [part, parent] : std::exchange(m_Lifted, {})) part->SetParent(parent, Keep::PLACE);
}

void CardScene::PointAt(const Node& part, bool fromRight) {
  // The tip stands 36 units outside the part, at half its height. For an area from (100, 40) to
  // (300, 80) that is (336, 60) on the right, or (64, 60) on the left. The point goes through
  // world space because the part and the cover have coordinates of their own.
  constexpr float GAP = 36;
  const Rect area = part.Area();
  const Vec3 side(fromRight ? area.Max().x + GAP : area.Min().x - GAP, (area.Min().y + area.Max().y) / 2, 0);
  tutorialBlack_.SetActive(true);
  tutorialBlack_.SetPushButtonPos({0, fromRight ? 180 : 0, 0},
                                  tutorialBlack_.back->ToLocal(part.ToWorld(side)));
}

// --- The first lesson ---

Step CardScene::TutorialMoneyItems(Items items, int money, int tutchn, int tutstep) {
  std::vector<DBConnect::ConnectItem> wanted;
  for (const auto& [item_id, count] : items) wanted.push_back({item_id, count});
  DBConnect* connect = DBConnect::Get();
  co_await connect->Tutorial_AddMoneyItems(wanted, money, tutchn, tutstep);
  // After a failed call UserData keeps its old money and counts.
  if (!connect->IsCompleted()) co_return;
  const JSON2Object reply = connect->m_ResponseJson;
  UserData::Get()->SetMoney(reply.getInt("money"));
  for (const auto& [item_id, count] : ReadMap(reply, "items", "id", "qty"))
    UserData::Get()->SetItem(item_id, count);
}

Step CardScene::TutorialStep_PracticeSelect() {
  isTutorial = true;
  IsEnableBackButton = false;
  tutorialBlack_.back->SetActive(true);
  tutorialBlack_.push->SetActive(false);
  co_await Seconds(PAUSE);
  co_await FacialMessage::CreateAndWait(Words::PRACTICE_SELECT_1, 0, this);
  Lift(*cardBasePrefab->practice.itemDev.front().tf);
  co_await FacialMessage::CreateAndWait(Words::PRACTICE_SELECT_2, 0, this);
  PointAt(*cardBasePrefab->practice.itemDev.front().plusButton->GetNode(), true);
}

// The item is chosen: on to the start.
void CardScene::SetTutoPractice() {
  const Ref<Node> start = cardBasePrefab->practice.StartBt->GetNode()->Parent();
  // Must come before the Lift, or the start button would be sent back along with the item.
  PutBack();
  Lift(*start);
  PointAt(*start);
}

Step CardScene::TutorialStep_PracticeHowTo() {
  co_await Seconds(PAUSE);
  co_await FacialMessage::CreateAndWait(Words::PRACTICE_SELECT_4, 0, this);
  co_await HowToPlayStep(Tutorial::HowTo::PRACTICE_SELECT, true);
  UserData::Get()->TutorialNext();
  mainExec_ = MainExec::RETURN;
  m_CommonStatus = Common::Status::JUMP_QUEST;
}

// --- The first panel ---

Step CardScene::TutorialStep_SkillRoadPushedCost00() {
  growth::SkillRoadUi& board = cardBasePrefab->skillRoad;
  if (board.panelGroup_.empty()) co_return;
  // A tester's tools may have opened the panel already.
  if (growth::SkillRoadUi::Walker().HasOpened(board.panelGroup_.front().topPanelID)) {
    // The guided opening, which would move the tutorial on, is skipped here, so the progress is
    // recorded by itself.
    co_await Tutorial_RecordNext();
    co_return co_await TutorialStep_SkillRoadOpenedPnael();
  }
  isTutorial = true;
  IsEnableBackButton = false;
  tutorialBlack_.back->SetActive(true);
  tutorialBlack_.push->SetActive(false);
  co_await FacialMessage::CreateAndWait(Words::SKILL_ROAD_OVERVIEW, 0, this);
  // Not awaited: the message stays up while the player chooses, and lets the taps through to the
  // panel. TutorialStep_SkillRoadPushedCost01 releases it.
  tutorialFacialMessage_ = FacialMessage::Create(Words::SKILL_ROAD_SEL_PANEL);
  tutorialFacialMessage_->SetBgColorAlpha(0);
  tutorialFacialMessage_->SetActiveRaycast(false);
  // That panel alone: a choice cannot be taken back now, and the first run's presents pay for no more.
  const Ref<Node> first = board.panelGroup_.front().panelButton_.at(1).tf;
  Lift(*first);
  PointAt(*first, true);
}

Step CardScene::TutorialStep_SkillRoadPushedCost01() {
  // SkillRoadPanelClick comes here after a guided tap. Once the message is gone, a further tap
  // changes nothing.
  if (!tutorialFacialMessage_) co_return;
  std::exchange(tutorialFacialMessage_, nullptr)->Release();
  growth::SkillRoadUi& board = cardBasePrefab->skillRoad;
  tutorialBlack_.push->SetActive(false);
  constexpr float MARGIN = 24;
  for (const Ref<Node>& cost : {board.useItems.front(), board.MyObj->Need("SkillRoad/NeedBP")}) {
    CreateNavigationNoticeArea(cost, MARGIN, MARGIN);
    Lift(*cost);
  }
  SetNavigationMask(false);
  co_await FacialMessage::CreateAndWait(Words::SKILL_ROAD_SEL_OPEN, 0, this);
  ReleaseNavigation();
  const Ref<Node> open = board.btnOpen->GetNode()->Parent();
  // The panel and both costs are still lifted; PutBack returns them together with this button
  // after the opening.
  Lift(*open);
  PointAt(*open, true);  // the price is on its left
}

// Also where the game was ended after the opening.
Step CardScene::TutorialStep_SkillRoadOpenedPnael() {
  constexpr float AFTER_TAP = 0.2f;
  isTutorial = true;
  // When the lesson resumes here, nothing has been lifted and this does nothing.
  PutBack();
  tutorialBlack_.back->SetActive(true);
  tutorialBlack_.push->SetActive(false);
  co_await HowToPlayStep(Tutorial::HowTo::SKILL_ROAD_SUMMARY, true);
  co_await FacialMessage::CreateAndWait(Words::SKILL_ROAD_GOTO_QUEST, 0, this);
  tutorialBlack_.SetActive(false);

  const Ref<Node> tab = m_Common->CopyFooterButton(Common::FooterName::QUEST);
  // Shared, because the button's handler may outlive this coroutine's frame.
  const auto isTapped = std::make_shared<bool>(false);
  tab->Get<UIOCommonButton>()->SetOnClick([isTapped] { *isTapped = true; });
  CreateNavigation(tab, true, true);
  SetNavigationArrow(tab->AnchoredPosition(), {0, 0, 180});
  // The copy takes the tap in place of the real button, which is hidden until the copy is gone.
  m_Common->SetActiveFooterButton(Common::FooterName::QUEST, false);
  co_await AppExitDialogWaitWhileStep([isTapped] { return !*isTapped; });
  PlaySe(Se::CHOICE);
  tab->Get<UIOCommonButton>()->SetActive(false);
  co_await Seconds(AFTER_TAP);
  m_Common->SetActiveFooterButton(Common::FooterName::QUEST, true);
  mainExec_ = MainExec::RETURN;
  m_CommonStatus = Common::Status::JUMP_QUEST;
}

}  // namespace game
