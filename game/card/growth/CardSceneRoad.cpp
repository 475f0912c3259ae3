/*
 * Lets the player choose panels on a card's skill road, pays for them through the server and plays
 * their opening. The choice lives in board.selectPanelIDs_, and RedrawRoad brings the board, the
 * bill and the previewed values in line with it after a change. SkillRoadPanelOpen checks the
 * cost, OpenCardPanels writes the reply into the card and UserData, and OpenedPanelsStep then
 * shows the effects and dialogs. The choice must survive until those are done. The last part
 * presents the maestro road once and reports it to the server.
 */
#include "engine/base/Clock.h"
#include "game/card/growth/CardBasePrefab.h"
#include "game/card/growth/CardScene.h"
#include "game/card/growth/PictureReleaseDialog.h"
#include "game/card/growth/SkillRoadPanelInfo.h"
#include "game/card/growth/SkillRoadResultDialog.h"
#include "game/frame/Common.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/quest/map/ItemQuestList.h"
#include "game/server/ReplyLists.h"
#include "game/server/calls/CardCalls.h"
#include "game/util/Objects.h"

namespace game {

using growth::MiniChara;
using growth::Pupil;
using growth::SkillRoadUi;
using Panels = std::vector<Row<road::Panel>>;
namespace Motion = growth::Motion;

namespace {

constexpr int VOICE_ROAD = 113;
// The interval is shorter than a burst, so the bursts of neighbouring panels overlap.
constexpr float PANEL_INTERVAL = 0.3f, BURST_SECONDS = 2;

bool IsFirstPanelGuided() {
  return UserData::Get()->m_TutorialStep == Tutorial::Step::SKILL_ROAD_PUSHED_COST;
}

std::array<int, 3> ValuesOf(const HaveCard& card) {
  return {card.Melody(), card.Rhythm(), card.Harmony()};
}

const char* BurstOf(const road::Panel& panel) {
  // A gain in values outranks the road: a maestro panel that also raises a value gets ef_sy_014.
  if (panel.param1_plus > 0 || panel.param2_plus > 0 || panel.param3_plus > 0) return "System/ef_sy_014";
  return panel.master_road_flag ? "System/ef_sy_013" : "System/ef_sy_015";
}

}  // namespace

// --- Choosing ---

void CardScene::InitSkillRoad() {
  SkillRoadUi& board = cardBasePrefab->skillRoad;
  // Emptied before the board is built, or IDs chosen earlier would be marked and billed on it.
  board.selectPanelIDs_.clear();
  board.Init();
  board.CreateRoadPanel();
  RedrawRoad();
}

void CardScene::RedrawRoad() {
  SkillRoadUi& board = cardBasePrefab->skillRoad;
  board.UpdateStoryPanel();
  board.UpdateSelectPanel();
  // The bill has to be renewed before SumAfterStatus below, which adds up the gains it holds.
  board.UpdateBill();
  board.UpdateDisplayUseNum();
  board.CheckOpenBtn();
  cardBasePrefab->leftUi.SumAfterStatus(board.bill.melody, board.bill.rhythm, board.bill.harmony);
  ItemSelectEffect(false);
}

void CardScene::UpdatePanelState() {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return;
  cardBasePrefab->skillRoad.UpdatePanelState();
  cardBasePrefab->leftUi.SetStatus(card->Melody(), card->Rhythm(), card->Harmony());
  cardBasePrefab->leftUi.ShowLevel(*card);
}

std::string CardScene::WarningPanel(const road::Panel& panel) const {
  const SkillRoadUi& board = cardBasePrefab->skillRoad;
  // An empty text means that nothing stands in the way, and SkillRoadPanelClick tests for just
  // that.
  switch (road::WarningOf(*board.mSkillRoad, SkillRoadUi::Walker(), board.StoryStates, panel, true)) {
    case road::Warning::DATE:
      return Format(STR_TABLE::SKILL_FMT_WARNING_PANELDATE(), panel.start_date->ToYMDhmString());
    case road::Warning::STORY:
      return STR_TABLE::SKILL_TXT_WARNING_STORY();
    case road::Warning::LEVEL:
      return STR_TABLE::SKILL_TXT_WARNING_PANELLV();
    case road::Warning::BLOOM:
      return Pupil::Card()->Legend() ? STR_TABLE::SKILL_TXT_WARNING_LEGEND()
                                     : STR_TABLE::SKILL_TXT_WARNING_LIMIT();
    case road::Warning::NONE:
      break;
  }
  return "";
}

// A tap on a panel far along chooses the way there as far as it goes, and tells why it ends.
Step CardScene::SkillRoadPanelClick() {
  SkillRoadUi& board = cardBasePrefab->skillRoad;
  road::PanelIDs& chosen = board.selectPanelIDs_;
  const int tapped = board.selectPanelID_;
  const road::Walker card = SkillRoadUi::Walker();
  // An opened panel can be neither chosen nor given back.
  if (card.HasOpened(tapped)) co_return;

  if (std::ranges::count(chosen, tapped) == 0) {
    PlaySe(Se::CHOICE);
    road::ChooseWayTo(*board.mSkillRoad, card, board.StoryStates, tapped, chosen);
    // The warning is asked for the tapped panel, even if the chosen way ended before it. What
    // could be chosen up to there stays chosen.
    if (const std::string reason = WarningPanel(*board.mSkillRoad->Get(tapped)); !reason.empty())
      co_await SimpleDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(), reason));
  } else if (!IsFirstPanelGuided()) {
    PlaySe(Se::CANCEL);
    std::erase(chosen, tapped);
    // The panels that hang on this one lose their way and go with it. With 1, 2 and 3 chosen in a
    // line, a tap on 2 leaves 1.
    for (const int below : road::CheckPanelChildID(*board.mSkillRoad, tapped)) std::erase(chosen, below);
  }
  RedrawRoad();
  if (IsFirstPanelGuided()) co_await TutorialStep_SkillRoadPushedCost01();
}

void CardScene::SkillRoadPanelClear(bool playsSound) {
  SkillRoadUi& board = cardBasePrefab->skillRoad;
  // In the guided step the choice has to stay, as the lesson is waiting for it to be opened.
  if (IsFirstPanelGuided()) return;
  // Must be asked before the choice is cleared; with nothing chosen there is no sound.
  if (playsSound && board.isItemUse()) PlaySe(Se::CANCEL);
  board.selectPanelIDs_.clear();
  cardBasePrefab->leftUi.setStatus(cardMode, false);
  RedrawRoad();
}

Step CardScene::SkillRoadLocalQuest() {
  if (IsFirstPanelGuided()) co_return;
  SkillRoadUi& board = cardBasePrefab->skillRoad;
  PlaySe(Se::CHOICE);
  const Ref<ItemQuestList> list = CreateSubScene<ItemQuestList>();
  // The number passed is what the bill needs of the item. The callback renews the shown counts
  // while the list is still open.
  list->Set(board.selectItemID, board.bill.items.Get(board.selectItemID), true,
            [&board] { board.UpdateDisplayUseNum(); });
  list->SetCardScene({this, *this});
  co_await FollowSubScene(list);
  // The quests may have brought items, so the board is drawn anew, unless the player is leaving
  // the scene.
  if (m_CommonStatus < 1) RedrawRoad();
}

Step CardScene::SkillRoadPanelInfoOpen() {
  // Steps are compared by order: the details stay shut until the tutorial has reached the step
  // after the first opening.
  if (UserData::Get()->m_TutorialStep < Tutorial::Step::SKILL_ROAD_OPENED_PANEL) co_return;
  const SkillRoadUi& board = cardBasePrefab->skillRoad;
  const Ref<SkillRoadPanelInfo> info = CreateSubScene<SkillRoadPanelInfo>();
  info->Set(board.mSkillRoad_CardID, *board.mSkillRoad->Get(board.selectPanelID_));
  const JumpData::Mission jump =
      JumpData::IsValidMissionSlotID() ? JumpData::Mission() : JumpData::PutAside();
  co_await info->Drive();
  // Status and local state have to be read before the dialog is released below.
  m_CommonStatus = info->m_CommonStatus;
  // The mission put aside is taken up again only if the player stays in this scene.
  if (m_CommonStatus < 1) JumpData::TakeUp(jump);
  m_CommonLocalState = info->m_CommonLocalState;
  ReleaseSubScene(info);
  // The dialog can only name a wish; mainExec_ passes it on as a request. With any other state
  // mainExec_ stays as it was.
  if (m_CommonLocalState == Common::LocalState::BACK) mainExec_ = MainExec::RETURN;
  if (m_CommonLocalState == Common::LocalState::DIA_SHOP) mainExec_ = MainExec::ADD_DIA;
  if (m_CommonLocalState == Common::LocalState::HEAL_STAMINA) mainExec_ = MainExec::HEAL_STAMINA;
}

// --- Opening ---

Step CardScene::SkillRoadPanelOpen() {
  UserData& user = *UserData::Get();
  SkillRoadUi& board = cardBasePrefab->skillRoad;
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card || !board.isItemUse()) {
    co_await RefusalStep(STR_TABLE::SKILOAD_HEADING_ERROR0(), STR_TABLE::SKILOAD_CONTENT_ERROR0());
    co_return;
  }
  const bool lacksMoney = user.money < board.bill.coin;
  if (lacksMoney || !board.LackingItems().empty()) {
    user.ClearReleaseElement(UserData::ReleaseCategory::CARD_STORY);
    // Coins are passed only if they are short. With 500 coins against a bill of 800 and all items
    // there, the list is empty and the coin window shows 800. With enough coins but items missing
    // the sum is 0, which selects cardItemlack_1.
    co_await CardSceneCheckDialog(board.LackingItems(), lacksMoney ? board.bill.coin : 0, true);
    co_return;
  }

  PlaySe(Se::CATEGORY_OK);
  SetCommonFilter(true);
  InputMask->SetActive(true);
  slideBar->isActive = false;
  tutorialBlack_.push->SetActive(false);
  // Taken before OpenCardPanels renews the card, because the effects let the values climb from
  // here.
  const std::array<int, 3> before = ValuesOf(*card);
  if (!co_await OpenCardPanels(card)) co_return;
  co_await OpenedPanelsStep(card, before);
  // Not earlier, since OpenedPanelsStep still reads the choice.
  board.selectPanelIDs_.clear();
  RedrawRoad();
  InputMask->SetActive(false);
  // OpenCardPanels has moved the tutorial on by now if this was the guided opening.
  if (user.m_TutorialStep == Tutorial::Step::SKILL_ROAD_OPENED_PANEL)
    co_await TutorialStep_SkillRoadOpenedPnael();
  SetCommonFilter(false);
  slideBar->isActive = true;
}

StepOf<bool> CardScene::OpenCardPanels(std::shared_ptr<HaveCard> card) {
  UserData& user = *UserData::Get();
  SkillRoadUi& board = cardBasePrefab->skillRoad;
  DBConnect* connect = DBConnect::Get();
  const DBConnect::OpenCardPanelsSend send{selectPracticeCardSlot_, board.selectPanelIDs_, board.bill.coin,
                                           board.bill.items};
  // Kept in a variable because the question is needed again after the call. The guided call also
  // carries the next tutorial step, so panel and progress reach the server together.
  const bool isGuided = IsFirstPanelGuided();
  Step call = isGuided
                  ? connect->TutorialOpenCardPanels(send, Tutorial::CHANNEL_MAIN, user.CheckTutorialNext())
                  : connect->OpenCardPanels(send);
  // On failure neither the card nor UserData has been touched, and the caller stops on false.
  if (!co_await GrowthCall(std::move(call))) co_return false;
  if (isGuided) user.TutorialNext();

  const JSON2Object& reply = connect->m_ResponseJson;
  // Used items are subtracted by the amounts sent, while the money is taken from the reply.
  for (const auto& [id, count] : send.useItems) user.DropItem(id, count, false);
  user.SetMoney(reply.getInt("mny"));
  m_Common->UpdateUserData();
  for (const JSON2Object& item : ReadObjects(reply, "skillItems"))
    user.SetSkillItemNum(item.getInt("id"), item.getInt("qty"));
  // Emptied first, or the result dialog would show the skill items of the opening before this one
  // again.
  AddSkillItems.clear();
  for (const JSON2Object& item : ReadObjects(reply, "addSkillItems"))
    AddSkillItems.push_back(item.getInt("id"));
  for (const JSON2Object& story : ReadObjects(reply, "unlockedStories"))
    user.AddReleaseElement(UserData::ReleaseCategory::CARD_STORY, story.getInt("id"));
  for (const int id : send.panelIDs) {
    // An ID already in the card is not entered twice.
    if (!card->GetUnLockSkillRoad(id)) card->unLockSkillRoad.push_back(id);
    // The test keeps the index operator from adding panels that have no story state.
    if (board.StoryStates.contains(id)) board.StoryStates[id] = road::RoadState::UNLOCK;
  }
  // Follows the loop so that the new panels are counted, and the board then takes the number from
  // the card.
  card->UpdateSkillRoadStatus(board.mSkillRoad);
  board.SetPanelNum(card->m_UnlockSkillPanelNum);
  co_return true;
}

Step CardScene::OpenedPanelsStep(std::shared_ptr<HaveCard> card, std::array<int, 3> before) {
  growth::CardBasePrefab& base = *cardBasePrefab;
  Panels panels, results;
  for (const int id : base.skillRoad.selectPanelIDs_) {
    panels.push_back(base.skillRoad.mSkillRoad->Get(id));
    // Stories are left out of the results because StoryUnlockDialog tells of them. If only stories
    // were opened and no skill items came, the result dialog is skipped.
    if (!road::IsStory(*panels.back())) results.push_back(panels.back());
  }
  for (const int item : AddSkillItems) results.push_back(MSkillRoad::MakeSkillItem(item));
  // The effects run in the order of the board, not of the taps. The results keep the order of
  // choosing, as they were collected before.
  std::ranges::stable_sort(panels, {}, [](const auto& panel) { return panel->pos_id; });
  co_await PanelEffectStep(panels, before);
  base.leftUi.setStatus(cardMode, false);
  co_await Seconds(1);

  if (!results.empty()) {
    const Ref<SkillRoadResultDialog> dialog = CreateSubScene<SkillRoadResultDialog>();
    dialog->Set(selectPracticeCardSlot_, results, before);
    co_await DriveSubScene(dialog);
  }
  SetCommonFilter(false);  // a story read from there takes taps
  co_await StoryUnlockDialog();
  SetCommonFilter(true);
  const auto changesPicture = [](const auto& panel) {
    return panel->change_image > 0 && panel->partner_chara_story < 1;
  };
  // One such panel is enough, and the picture is released once, however many there are. Panels
  // with a partner's story do not count.
  if (std::ranges::any_of(panels, changesPicture)) {
    card->ChangeImage(true);
    co_await PictureReleaseDialogStep(card->card_id);
  }
}

// One sign after the other turns round, and the card's values climb with them.
Step CardScene::PanelEffectStep(Panels panels, std::array<int, 3> values) {
  growth::CardBasePrefab& base = *cardBasePrefab;
  growth::MiniCharaZone& zone = base.miniCharaZone;
  base.leftUi.CardThumbnail.ShowAfterStatus(false);
  zone.rightChara_.AtachEffect("System/ef_sy_009");
  ItemSelectEffect(true);
  zone.SetLeftChara(MiniChara::FACE_SMILE, Motion::HAPPY_GIRL, true);
  zone.SetRightChara(MiniChara::FACE_SMILE, Motion::CHEER, true);
  for (const Row<road::Panel>& panel : panels) {
    base.skillRoad.autoScrollData_.ScrollToGroup(panel->GetPanelNodeID(), PANEL_INTERVAL);
    // Started without waiting, so the next panel can begin while this one is still bursting.
    StartRoutine(BurstStep(panel));
    Sound::Get()->LoadAndPlaySe(OwnLoader(), Se::SKILL_PANEL, false);
    zone.rightChara_.PlayEffect();
    // A negative value adds nothing. Starting from 100, 80 and 90, a panel with 5, 0 and -1 shows
    // 105, 80 and 90.
    values[0] += std::max(0, panel->param1_plus);
    values[1] += std::max(0, panel->param2_plus);
    values[2] += std::max(0, panel->param3_plus);
    base.leftUi.SetStatus(values[0], values[1], values[2]);
    co_await Seconds(PANEL_INTERVAL);
  }
  base.leftUi.setStatus(cardMode, true);
  // Waits for the last burst. Three panels start at 0, 0.3 and 0.6 seconds and the loop ends at
  // 0.9; another 1.7 make 2.6, which is 0.6 plus the two seconds of a burst.
  co_await Seconds(BURST_SECONDS - PANEL_INTERVAL);

  PlayVoice(VOICE_ROAD);
  zone.SetLeftChara(MiniChara::FACE_SMILE, Motion::BOW_GIRL, false);
  zone.SetRightChara(MiniChara::FACE_SMILE, Motion::BOW, false);
  zone.rightChara_.DetachEffect();
  zone.leftChara_.AddInstrumentsIdle(false);
  zone.rightChara_.AddInstrumentsIdle(true);
}

Step CardScene::BurstStep(Row<road::Panel> panel) {
  constexpr float TURNED = 0.4f;
  Ref<Node> burst;
  // The board may have no button for the panel; the card is still updated below.
  if (growth::PanelButton* button = cardBasePrefab->skillRoad.ButtonOf(*panel)) {
    button->Unlock();
    burst = Instantiate(LoadTemplate(BurstOf(*panel)), button->tf);
    Util::SetLayer(*burst, eff_parent->Layer());
  }
  co_await Seconds(TURNED);
  if (const std::shared_ptr<HaveCard> card = Pupil::Card()) card->AddUnLockSkillRoad(panel->panel_id);
  // Looked up again instead of keeping the pointer, since the board may have changed during the
  // wait.
  if (growth::PanelButton* button = cardBasePrefab->skillRoad.ButtonOf(*panel)) button->SelectPanel(false);
  co_await Seconds(BURST_SECONDS - TURNED);
  Util::DestroyGameObject(burst);
}

Step CardScene::PictureReleaseDialogStep(int CardID) {
  const Ref<Node> panels = cardBasePrefab->skillRoad.nodeParent_;
  co_await Root::Get()->TitleFadeOut();
  // The panels are out of sight while the dialog runs, and return when it has finished.
  panels->SetActive(false);
  cardBasePrefab->leftUi.setStatus(cardMode, false);
  const Ref<PictureReleaseDialog> dialog = CreateSubScene<PictureReleaseDialog>();
  dialog->SkillRoadObj = panels;
  dialog->PictureCardID = CardID;
  co_await DriveSubScene(dialog);
  panels->SetActive(true);
}

// --- The maestro road: shown once, when the card is in full bloom ---

bool CardScene::IsMaestroRoadNew(CardMode mode) const {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  // The mark opnmst keeps the show from running twice; it needs a card that has its maestro road,
  // and the skill road as the mode.
  return mode == CardMode::SKILLRODE && card && card->opnmst != 1 && card->IsMaestroRoad();
}

Step CardScene::MaestroRoadOpenInit(CardMode mode) {
  if (!IsMaestroRoadNew(mode)) co_return;
  // The board has to be in view for the show, so slide mode is ended first.
  if (slideBar->SlideMode) {
    slideBar->SetSlideMode();
    co_await NextFrame();
    co_await slideBar->PlayWindow(true);
    m_ScreenButton->SetActive(false);
  }
  // The filter and the slide bar stay this way until MaestroRoadOpenEffect releases them, so the
  // two steps belong together.
  m_Common->SetCommonFilter(true);
  slideBar->isActive = false;
}

Step CardScene::MaestroRoadOpenEffect() {
  constexpr float THERE = 3, BACK = 2, AT_ONCE = 0.01f, SOUND_FADE = 0.5f;
  if (!IsMaestroRoadNew(cardMode)) co_return;
  SkillRoadUi& board = cardBasePrefab->skillRoad;
  growth::AutoScrollData& scroll = board.autoScrollData_;
  bool& isSkipped = m_IsSkipMaestroRoadOpenEffect;
  Sound::Get()->LoadAndPlaySe(OwnLoader(), Se::UNLOCK, false);
  // A tap sets the member itself through the reference, and the waiting loop below sees it on its
  // next frame.
  BGObj->Get<Button>()->SetOnClick([&isSkipped] { isSkipped = true; });
  BGObj->SetActive(true);
  // Lifted so that the tap which skips the show can arrive.
  m_Common->SetCommonFilter(false);
  co_await EffectAnimPlay(STR_TABLE::SKILOAD_TXT_LIMITOVER(), EffectSEType::SKILLLORD, true);

  // Finds the farthest group with a maestro panel, which is where the view travels to; 0 if there
  // is none.
  int farthest = 0;
  for (const auto& [id, panel] : board.mSkillRoad->GetAll()) {
    if (panel->master_road_flag) farthest = std::max(farthest, panel->GetPanelNodeID());
  }
  // Three seconds there and two back. A tap on the way there ends both loops, as the second one
  // finds isSkipped already set.
  for (const auto& [group, seconds] : {std::pair(farthest, THERE), std::pair(board.focusPaneiNodeID, BACK)}) {
    scroll.ScrollToGroup(group, seconds);
    while (scroll.isMoveFlag_ && !isSkipped) co_await NextFrame();
  }
  if (isSkipped) {
    // After a skip the view may be anywhere, so it is brought back to the focused panel almost at
    // once.
    scroll.ScrollToGroup(board.focusPaneiNodeID, AT_ONCE);
    co_await Sound::Get()->FadeOutSe(Se::UNLOCK, SOUND_FADE);
  }

  SetCommonFilter(true);
  BGObj->Get<Button>()->SetOnClick({});
  // Cleared so that the next show does not begin as skipped.
  isSkipped = false;
  co_await Checked(DBConnect::Get()->SendOpenMaestroRoad(selectPracticeCardSlot_));
  // Set after the server has been told, so that IsMaestroRoadNew turns the show down from now on.
  Pupil::Card()->MaestroRoad(true);
  SetCommonFilter(false);
  slideBar->isActive = true;
}

}  // namespace game
