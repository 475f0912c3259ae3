/*
 * Runs the card selection from opening to pick: Drive opens the screen, then takes one command at
 * a time from m_CardExec until the player goes back or a pick sets m_Slide_Status. Buttons, cells
 * and the tutorial write m_CardExec, and ExecStep turns it into a step that Drive waits for. Steps
 * that change the tab, the filter or an owned card rebuild the list through UpdateList and
 * ShowList. In the tutorial, GuideStep points at a card or picks it itself, and DecideStep moves
 * the tutorial on after a pointed pick.
 */
#include "game/card/CardSelectScene.h"

#include "engine/base/Clock.h"
#include "game/assets/Sound.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/card/growth/CardTopSub.h"
#include "game/card/list/AssistCardDetail.h"
#include "game/card/list/CardDetail.h"
#include "game/card/list/CardListScene.h"
#include "game/card/sort/AssistCardSortWindow.h"
#include "game/card/sort/CardSortWindow.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/server/ReplyLists.h"
#include "game/ui/FacialMessage.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(CardSelectScene);

namespace {

constexpr float OPEN_WAIT = 0.1f, GUIDE_WAIT = 0.5f;

// Any other place gives 0, which Drive takes as no slide, so a pick there leaves the screen open
// unless bCommonAction is set.
int SlideTypeFor(int inScene) {
  using InScene = CardTopSub::InScene;
  if (inScene == InScene::PRACTICE) return CardTopSub::SlideTypePractice;
  if (inScene == InScene::SKILL_ROAD) return CardTopSub::SlideTypeSkillRoad;
  return inScene == InScene::BLOOMING ? CardTopSub::SlideTypeBlooming : 0;
}

}  // namespace

void CardSelectScene::SetUp() {
  RaiseCameras();
  TitleName = STR_TABLE::SYS_TXT_CARDSELECTSCENE();
  const MUtility& texts = MasterData::Texts();
  m_Windows[0].emplace(*Need("UICanvas/CardList1")).txt_noCard->SetText(texts.not_exist_sort_card());
  m_Windows[1].emplace(*Need("UICanvas/CardList2")).txt_noCard->SetText(texts.not_exist_sort_assist_card());
  // Both windows write to the same m_CardExec; the tab that is current when the command runs
  // decides which list is meant.
  for (std::optional<UiCardList>& window : m_Windows)
    window->SetButton([this] { m_CardExec = CardExec::SORT_ORDER; }, [this] { m_CardExec = CardExec::SORT; });
  const Ref<Node> tabs = Need("UICanvas/tab_1");
  SetSortTabText(*BindButton(tabs, "Btn_Chara/tab_002_inactive", m_CardExec, CardExec::TAB_CHARA)->GetNode(),
                 texts.chara());
  SetSortTabText(
      *BindButton(tabs, "Btn_Assist/tab_004_inactive", m_CardExec, CardExec::TAB_ASSIST)->GetNode(),
      texts.assist());

  const int step = UserData::Get()->m_TutorialStep;
  m_Cover.SetCardDeckMenuObj(*Need("TutoCanvas"));
  m_Cover.back->SetActive(step == Tutorial::Step::SKILL_ROAD_ROOT ||
                          step == Tutorial::Step::PRACTICE_CHARA_SELECT);
  m_Cover.push->SetActive(false);
}

void CardSelectScene::OnAfterFrame() {
  ParallelScene::OnAfterFrame();
  // The values take turns with their bonuses over time, so the cells need filling anew each frame,
  // but only while this is the current sub scene.
  if (IsShowBonusMode && m_IsCurrentSubScene()) Repaint();
}

// The id is taken by value because the step may still wait for the load after the caller's string
// is gone.
Step CardSelectScene::PlayVoice(std::string voice_id) {
  if (voice_id.empty() || Sound::Get()->IsPlayingVoice()) co_return;
  // The insert succeeds only the first time, so each voice is loaded once and later calls go
  // straight to playing it.
  if (playedVoiceID.insert(voice_id).second) co_await Sound::Get()->LoadVoiceWait(OwnLoader(), voice_id);
  Sound::Get()->PlayVoice(voice_id);
}

// --- Its life ---

Step CardSelectScene::Drive() {
  Need<Camera>("Camera/FrontCamera")->SetDepth(Util::LargestCameraDepth());  // the guide is over the header
  co_await OpenStep();
  for (;; co_await NextFrame()) {
    // While guided, the requests of the common frame are not taken, so the player can't leave the
    // tutorial by them; escape only opens the dialog for quitting the app.
    if (!m_IsGuided) {
      TakeCommonRequest(m_CardExec, CardExec::BACK, CardExec::ADD_DIA, CardExec::HEAL_STAMINA);
    } else if (Util::IsPressEscape()) {
      co_await AppExitDialogStep();
    }
    if (m_CardExec == CardExec::BACK) break;
    co_await ExecStep();
    // Cleared after the step, not before it, so a button touched while the step ran is dropped
    // instead of starting the next command.
    m_CardExec = CardExec::NONE;
    if (m_Slide_Status > 0 || m_CommonStatus > 0) break;
  }
  // Only on leaving without a slide; after a pick the slide decides where to go.
  if (m_Slide_Status < 1 && m_IF_Select) m_IF_Select->SetBackButton();
  Need("UICanvas/tab_1")->SetActive(false);
  if (BackDrawFlag) Get<Animator>()->Play("Out");
  co_await Window().SetWindowOutAnim();
  m_Common->HeaderLeftAnimOUT();
  // Legend holds for one run. Left set, it would keep such cards out of the next list as well.
  Legend = false;
}

Step CardSelectScene::OpenStep() {
  Need("BgCanvas/CommonBg")->SetActive(!BackDrawFlag);
  Need("Camera/Blurcamera")->SetActive(BackDrawFlag);
  m_Common->HeaderLeftAnimDefaultOUT();
  m_Common->InitSelect();
  // Both tabs' filters and orders have to be there before UpdateList reads them.
  UserData::Get()->LoadCardSort();
  UserData::Get()->LoadAssistCardSort();
  m_StartTime = clock::GameSeconds();
  UpdateList();
  ShowList();
  if (!BackDrawFlag) co_await Root::Get()->FadeIn();
  co_await Seconds(OPEN_WAIT);
  m_Common->SetSceneNameAndAnimIn(TitleName);
  Need("UICanvas/tab_1")->SetActive(m_HasTab && !Tutorial::SealAssistCard());
  co_await Window().SetWindowInAnim();
  // Drops what was touched during the opening. It must stand before GuideStep, which may leave a
  // SELECT of its own for the first turn of the loop.
  m_CardExec = CardExec::NONE;
  co_await GuideStep();
}

Step CardSelectScene::ExecStep() {
  switch (m_CardExec) {
    case CardExec::ADD_DIA:
      return BuyDialog();
    case CardExec::HEAL_STAMINA:
      return HealStaminaStep();
    case CardExec::SELECT:
    case CardExec::DECIDE_CARD:
    case CardExec::DECIDE_ASSIST:
      // SELECT, the tutorial's own pick, goes the way of a touched card.
      return DecideStep(m_CardExec == CardExec::DECIDE_ASSIST);
    case CardExec::SORT:
      return SortStep();
    case CardExec::SORT_ORDER:
      PlaySe(Se::START);
      FlipOrder();
      break;
    case CardExec::DETAIL_CARD:
      return DetailStep<CardDetail>([this](CardDetail& detail) { detail.SetCardSlot(m_SelectCardSlot); });
    case CardExec::DETAIL_ASSIST:
      return DetailStep<AssistCardDetail>(
          [this](AssistCardDetail& detail) { detail.SetAssistCardSlot(m_SelectCardSlot); });
    case CardExec::TAB_CHARA:
      return TabStep(TAB::CHARA);
    case CardExec::TAB_ASSIST:
      return TabStep(TAB::ASSIST);
    case CardExec::NONE:
    case CardExec::BACK:
      break;
  }
  // FlipOrder is already done by now, so Drive gets an empty step and has nothing to wait for.
  return {};
}

Step CardSelectScene::DecideStep(bool isAssist) {
  if (!isAssist) {
    // The callbacks hear of cards only. An assist pick is told through SetSelectPracticeCardSlot_
    // alone.
    m_OnCardSelect(m_SelectCardSlot);
    m_OnTypeSelect(CardListBase::CardTypeCard);
  }
  PlaySe(Se::DECISION);
  SetSelectPracticeCardSlot_(m_SelectCardSlot, isAssist);
  m_Slide_Status = bCommonAction ? CardTopSub::SlideTypeBlooming : SlideTypeFor(m_InScene);
  // Set only by PointStep, so an ordinary pick ends here and leaves the tutorial step alone.
  if (!m_PointedCard) co_return;

  // The card goes back to its parent, and the exchange clears the pointer in the same move, so
  // this can't happen twice.
  m_Cover.resetParentObject(std::exchange(m_PointedCard, nullptr));
  m_Cover.SetActive(false);
  if (UserData::Get()->m_TutorialStep == Tutorial::Step::SKILL_ROAD_ROOT) {
    co_await GrantPanelPriceStep();
    m_Common->isButtonActive = false;
  }
  // Comes after the grant, which is chosen by the current step and sends CheckTutorialNext to the
  // server.
  UserData::Get()->TutorialNext();
}

Step CardSelectScene::SortStep() {
  PlaySe(Se::START);
  co_await Window().SetWindowOutAnim();
  // Kept as the common base, so that the end of the step is the same for both kinds of window.
  Ref<SortWindowBase> window;
  if (m_Tab == TAB::CHARA) {
    const Ref<CardSortWindow> cards = CreateSubScene<CardSortWindow>();
    window = cards;
    co_await cards->EditPlayersFilter(Limits());
  } else {
    const Ref<AssistCardSortWindow> assists = CreateSubScene<AssistCardSortWindow>();
    window = assists;
    co_await assists->EditPlayersFilter();
  }
  // A window closed without a change leaves the list as it stands.
  if (window->isUpdate_) {
    UpdateList();
    ShowList();
  }
  ReleaseSubScene(window);
  co_await Window().SetWindowInAnim();
}

template <class Detail, class Prepare>
Step CardSelectScene::DetailStep(Prepare prepare) {
  if (Tutorial::SealCardDetail()) co_return;
  PlaySe(Se::OPEN);
  const Ref<Detail> detail = CreateSubScene<Detail>();
  prepare(*detail);
  co_await FollowSubScene(detail);
  // Read before the rebuild and put back after it. It is a share of the scroll range, not a card:
  // if the list got shorter, the same position may show other cards.
  const float position = GetNormalize();
  UpdateList();  // a skill item may have changed what passes the filter
  ShowList();
  SetNormalize(position);
}

Step CardSelectScene::TabStep(TAB tab) {
  PlaySe(Se::TAB);
  // Must come first, as UpdateList, ShowList and Window() all go by m_Tab.
  m_Tab = tab;
  UpdateList();
  ShowList();
  return Window().SetWindowInAnim();
}

// --- The first run ---

Step CardSelectScene::GuideStep() {
  namespace Guide = Tutorial::Step;
  const int step = UserData::Get()->m_TutorialStep;
  constexpr int CARD = Tutorial::SKILL_ROAD_TUTORIAL_TARGET_CARD_ID;
  if (step == Guide::SKILL_ROAD_ROOT) {
    co_await PointStep(Tutorial::FacialMessage::SKILL_ROAD_SEL_CARD, CARD);
  } else if (step == Guide::PRACTICE_CHARA_SELECT) {
    co_await Seconds(GUIDE_WAIT);
    co_await PointStep(Tutorial::FacialMessage::PRACTICE_CARD_SELECT, Tutorial::GACHA_1_CARD);
  } else if (step == Guide::SKILL_ROAD_PUSHED_COST || step == Guide::SKILL_ROAD_OPENED_PANEL) {
    // Nothing is pointed at here. The slot and SELECT are set as if the player had touched the
    // card, and Drive's first turn picks it; with m_PointedCard empty, DecideStep doesn't advance
    // the tutorial.
    m_IsGuided = true;
    m_SelectCardSlot = UserData::Get()->GetHaveSlotId(CARD);
    m_CardExec = CardExec::SELECT;
  }
}

Step CardSelectScene::PointStep(int message, int card_id) {
  constexpr Vec3 MARK_ANGLES{0, 180, 0};
  constexpr Vec2 MARK_OFFSET{120, 0};
  m_IsGuided = true;
  IsEnableBackButton = false;
  // The list is held still so that the card can't scroll away from under the mark.
  Window().Scroll.GetScrollRect()->SetVertical(false);
  co_await FacialMessage::CreateAndWait(message, 0, this);
  for (const Node_card& row : node_Card) {
    // Searches the cells, not the slots, so ShowList must have filled them before. If no cell has
    // the card, nothing is covered and m_PointedCard stays empty.
    const auto card = std::ranges::find(row.nodes, card_id, &NodeCardOne::temp_Id);
    if (card == row.nodes.end()) continue;
    // The position is read after the card has its new parent, because the mark is placed from its
    // local position.
    m_Cover.setParentObject(m_PointedCard = card->tf);
    m_Cover.SetActive(true);
    m_Cover.SetPushButtonPos(MARK_ANGLES, Vec2(m_PointedCard->LocalPosition()) + MARK_OFFSET);
    break;
  }
}

// The player is given just what the first panel costs.
Step CardSelectScene::GrantPanelPriceStep() {
  UserData* user = UserData::Get();
  const auto road = MasterData::Get()->mSkillRoad->Get(Tutorial::SKILL_ROAD_TUTORIAL_TARGET_CARD_ID);
  // Without a road or a first panel there is no price, and the tutorial goes on without a grant.
  if (!road || road->GetAll().IsEmpty()) co_return;
  const MSkillRoadOne& panel = *road->GetAll().At(0).second;
  std::vector<DBConnect::ConnectItem> items{
      {panel.item1_id, panel.item1_num}, {panel.item2_id, panel.item2_num},
      {panel.item3_id, panel.item3_num}, {panel.item4_id, panel.item4_num},
      {panel.item5_id, panel.item5_num}, {panel.item6_id, panel.item6_num}};
  // A panel has six places for items, and an id below 1 marks one that isn't used: ids 11, 12, 0,
  // 0, 0, 0 leave two items to send.
  std::erase_if(items, [](const DBConnect::ConnectItem& item) { return item.id < 1; });
  const JSON2Object reply = co_await Checked(DBConnect::Get()->Tutorial_AddMoneyItems(
      items, std::max(panel.bp, 0), Tutorial::CHANNEL_MAIN, user->CheckTutorialNext()));
  // Money and item counts are set from the reply, not added up here, so they agree with the
  // server.
  user->SetMoney(reply.getInt("money"));
  for (const auto& [item_id, count] : ReadMap(reply, "items", "id", "qty")) user->SetItem(item_id, count);
}

}  // namespace game
