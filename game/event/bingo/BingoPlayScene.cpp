/*
 * Builds the bingo screen and drives it from entrance to exit. SetUp looks up the nodes and binds
 * the buttons, which leave a request in m_MainExec; Drive polls that once a frame and runs the
 * matching step to its end. ShowSheet draws wheel, sheet, counts and buttons from the player's
 * live record and the rows loaded for the current sheet, so both must be up to date before it is
 * called. Three settings are kept in a file for each event, and they must be loaded before
 * anything is drawn or saved.
 */
#include "game/event/bingo/BingoPlayScene.h"

#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/player/LocalSave.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/ui/ImageControl.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/GameFiles.h"

namespace game {

ENGINE_COMPONENT(BingoPlayScene);

namespace {

// By prize.
constexpr const char* CELL_NAMES[] = {"Item_2", "Item_1", "Item_3", "Item_7",    "Item_8",
                                      "Item_6", "Item_5", "Item_4", "CenterFree"};
// Both tables are indexed by prize minus one. Prize 4, for instance, lights the wheel part
// "RouletteParts_light_2" and stamps the window "Item_7". The order follows the scene's nodes, so
// a change here must match them.
constexpr const char* PART_NAMES[] = {"light_1", "light_4", "light_3", "light_2",
                                      "dark_2",  "dark_1",  "dark_4",  "dark_3"};

constexpr char CONFIG_FILENAME[] = "bingo_event_{0}";  // where older versions kept the settings

// Hands out the live record and not a copy, so a reply loaded into UserData shows at the next
// call.
const records::BingoEventState& State() {
  return UserData::Get()->m_BingoEventState;
}

}  // namespace

// --- Its parts ---

void BingoPlayScene::BingoSheetOne::IsGet(bool isGet) {
  FreeOpen(isGet);
  m_Obj->Need("icon_000_itemget")->SetActive(isGet);
  // The stamp belongs to the moment of winning, when PlayGetStamp turns it on. Here the lasting
  // mark takes its place.
  m_Obj->Need("GetStamp")->SetActive(false);
}

// Sets the flag and the base alone, which is all the middle window gets, as it has no prize to
// mark. IsGet builds on this for the others.
void BingoPlayScene::BingoSheetOne::FreeOpen(bool isOpen) {
  m_IsGet = isOpen;
  m_Obj->Need("Base/Green")->SetActive(!isOpen);
  m_Obj->Need("Base/Orange")->SetActive(isOpen);
}

// A played "Bingo" state stays until "Default" is asked for, so RoulettePlayStep and ChangeSheet
// bring all windows back to rest.
void BingoPlayScene::BingoSheetOne::BingoAnim(bool plays) const {
  m_Obj->Get<Animator>()->Play(plays ? "Bingo" : "Default", 0);
}

void BingoPlayScene::BingoRouletteOne::IsGet(bool isGet) const {
  m_Obj->Need("Base/PartsBase_Green")->SetActive(!isGet);
  m_Obj->Need("Base/PartsBase_yellow")->SetActive(isGet);
}

// GetItemStep hides the icon on the wheel while the effect shows the same picture, and then brings
// it back.
void BingoPlayScene::BingoRouletteOne::SetActiveIcon(bool isActive) const {
  m_Obj->Need("ItemIcon")->SetActive(isActive);
}

// The nodes have to be found before BindButtons, which works on m_UI and m_Fore.
void BingoPlayScene::SetUp() {
  RaiseCameras();
  m_UI = Need("UICanvas/SafeArea");
  m_Wheel = m_UI->Need("Roulette/RouletteRotate");
  m_Effects = Need("EffectCanvas/SafeArea");
  m_Cover = Need("FrontCanvas/Cover");
  m_Fore = Need("FrontCanvas/Fore");
  for (int cell = 0; cell < bingo::CELLS; ++cell)
    m_Cells[cell].m_Obj = m_UI->Need("Sheet")->Need(CELL_NAMES[cell]);
  for (int part = 0; part < bingo::PRIZES; ++part)
    m_Parts[part].m_Obj = m_Wheel->Need(Format("RouletteParts_{0}", PART_NAMES[part]));
  m_UI->Need<Label>("Sheet/txt_Spins")->SetText(STR_TABLE::EVENT_BINGO_PLAY_BINGO());
  m_UI->Need<Label>("Sheet/txt_Complete")->SetText(STR_TABLE::EVENT_BINGO_COMPLETE_REWARED());
  bingo::LabelPoints(*m_UI->Need("Point"));
  BindButtons();
}

void BingoPlayScene::BindButtons() {
  const auto bind = [this](const char* path, MainExec exec, const std::string& text = "") {
    const Ref<UIOCommonButton> button = BindButton(m_UI, path, m_MainExec, exec);
    if (!text.empty()) button->Get<Caption>()->SetText(text);
    return button;
  };
  m_PlayButton = bind("Roulette/Btn_Play", MainExec::ROULETTE_PLAY);
  m_AutoButton = bind("Btn_Auto", MainExec::ROULETTE_AUTO);
  // A disabled button still answers: it sends a request of its own, for which ExecStep explains
  // why the button is sealed.
  m_AutoButton->SetOnDisableClick([this] { m_MainExec = MainExec::ROULETTE_SEALED_AUTO; });
  m_NextSheetButton = bind("Btn_NextSheet", MainExec::NEXT_SHEET, STR_TABLE::EVENT_BINGO_NEXT_SHEET());
  m_NextSheetButton->SetOnDisableClick([this] { m_MainExec = MainExec::SEALED_NEXT_SHEET; });
  bind("Btn_DropList", MainExec::DROP_LIST, STR_TABLE::EVENT_TXT_BINGO_REWARD());
  bind("Btn_HowtoPlay", MainExec::HOW_TO_PLAY, STR_TABLE::BUTTON_HOW_TO_PLAY());
  bind("Point/Btn_RewardList", MainExec::REWARD);
  bind("Sheet/Btn_Zoom", MainExec::ZOOM);
  // This button hurries the turning wheel and nothing else. The tap on m_Fore below hurries the
  // show that follows, through a flag of its own.
  m_SkipButton = BindButton(Need("FrontCanvas"), "SafeArea/Btn_Skip", m_IsWheelSkipped, true, Se::CHOICE);
  m_Fore->Get<UIOCommonButton>()->SetOnClick([this] {
    // It hides itself, so one tap counts once; the flag then stands until EndSkip.
    m_Fore->SetActive(false);
    m_IsSkipResult = true;
  });
}

void BingoPlayScene::Release() {
  // Drive lets the host go itself when it is closed, but not when m_CommonStatus ends it, so this
  // call covers that way out.
  SubScene::Release();
  ReleaseMainSDChara();
}

// --- What they show ---

void BingoPlayScene::SetRouletteIcon() {
  for (int part = 0; part < bingo::PRIZES; ++part) {
    const Ref<RawImage> icon = m_Parts[part].m_Obj->Need<RawImage>("ItemIcon");
    ClearPicture(icon);
    LoadAddressableRewardIcon(OwnLoader(), icon, *m_RouletteDrops[part]);
    // The record counts prizes from 1 while the arrays start at 0: part 0 asks for prize 1.
    m_Parts[part].IsGet(State().GetCount(part + 1) > 0);
  }
  m_PlayButton->Need<Label>("Button/UsePoint")->SetText(Format("{0}", m_BingoGroup->lottery_item_qty));
  // SetBingoSheet reads this count for the middle window, so ShowSheet has to call this method
  // first.
  m_RouletteCount = State().GetAllCount();
}

void BingoPlayScene::SetBingoSheet() {
  for (int cell = 0; cell < bingo::PRIZES; ++cell) {
    const Ref<RawImage> icon = m_Cells[cell].m_Obj->Need<RawImage>("ItemIcon");
    ClearPicture(icon);
    LoadAddressableRewardIcon(OwnLoader(), icon, *m_RouletteDrops[cell]);
    m_Cells[cell].IsGet(State().GetCount(cell + 1) > 0);
  }
  // One spin on the sheet is proof enough that the middle is open. With no spin and no saved flag
  // it is drawn closed, and FreeOpen opens it once the screen can be seen.
  m_Cells[bingo::FREE_CELL].FreeOpen(m_FreeOpen || m_RouletteCount > 0);
  // The last row stands for the reward of the full sheet, so the rows must not be empty.
  const RewardBase& last = *m_BingoDrops.back();
  m_UI->Need<RewardIcon>("Sheet/Complete")->Show(OwnLoader(), last);
  // Zoom shows a card, so it is offered when the last reward is one; ZoomStep relies on that and
  // does not check again.
  m_UI->Need("Sheet/Btn_Zoom")->SetActive(last.card_id >= 1);
}

void BingoPlayScene::ShowSheet() {
  SetRouletteIcon();
  SetBingoSheet();
  m_UI->Need<Label>("Sheet/txt_SheetNum")->SetText(Format("卡{0}", State().sheetnum));
  UpdateCounts();
  UpdateNextSheetButton();
  UpdateAutoButton();
  PlayButtonSkip(false);
}

// RoulettePlayConnect raises the count before the show starts, so calling this decides when the
// player sees the new number.
void BingoPlayScene::UpdateCounts() {
  m_UI->Need<Label>("Sheet/txt_SpinNum")->SetText(Format("{0}", m_RouletteCount));
  bingo::ShowPoints(*m_UI->Need("Point"), m_EventListOne->happiness_id);
}

int BingoPlayScene::CheckBingoLine() {
  // The check is by prize number, and a prize won several times counts like one won once.
  return static_cast<int>(
      bingo::CompleteLines([](int prize) { return State().GetCount(prize) != 0; }).size());
}

void BingoPlayScene::UpdateNextSheetButton() {
  const bool isOpen = CheckBingoLine() >= bingo::RequiredLines(m_BingoDrops);
  m_NextSheetButton->SetDisable(!isOpen);
  // Once true it stays true, even when a later sheet is not yet far enough. RoulettePlayStep uses
  // it to explain the next sheet a single time.
  m_IsOpenNextSheet |= isOpen;
}

// The first three spins are made by hand.
bool BingoPlayScene::IsAutoSealed() const {
  // With 0, 1 or 2 spins on the first sheet the button is sealed, and the third spin frees it. A
  // sheet whose count is 2 or more is free from the start.
  return m_BingoSheet->count <= 1 && m_RouletteCount <= 2;
}

void BingoPlayScene::UpdateAutoButton() {
  m_AutoButton->SetDisable(IsAutoSealed());
  m_AutoButton->Need<ImageControl>("Button/Normal")->Change(m_AutoMode);
}

// --- Its life ---

bool BingoPlayScene::InitEventData() {
  // Without a chosen run m_EventListOne stays null and the answer is false, upon which Drive ends
  // before it draws anything.
  m_EventSchedule = TemporaryData::Get()->SelectedEventRun();
  if (m_EventSchedule) m_EventListOne = MasterData::Find(&MasterData::mEventList, m_EventSchedule->event_id);
  return m_EventListOne && UpdateEvent();
}

// A sheet that lacks rows leaves the last one in place.
bool BingoPlayScene::UpdateEvent() {
  bingo::LoadedSheet rows;
  if (!rows.FindSheet(m_EventListOne->event_id, State().sheetnum)) return false;
  // Assigns the base part of this object alone, so the nodes, counters and settings of the screen
  // stay as they are.
  static_cast<bingo::LoadedSheet&>(*this) = std::move(rows);
  return true;
}

Step BingoPlayScene::InitMain() {
  LoadEventConfig();
  // IsAutoSealed needs this count now, before ShowSheet would fetch it.
  m_RouletteCount = State().GetAllCount();
  // A saved auto mode can meet a sealed button when the first sheet is new again. The player could
  // not switch it off then, so it is switched off here.
  if (m_AutoMode && IsAutoSealed()) {
    m_AutoMode = false;
    SaveEventConfig();
  }
  for (const char* icon : {"Point/icon_point", "Roulette/Btn_Play/Button/Icon"})
    LoadAddressableItemIcon(OwnLoader(), m_UI->Need<RawImage>(icon), m_EventListOne->happiness_id);
  ShowSheet();
  const Date& end = m_EventSchedule->reward_end;
  m_UI->Need<Label>("Roulette/Period/Day")->SetText(Format("{0}/{1}", end.Month(), end.Day()));
  m_UI->Need<Label>("Roulette/Period/Time")->SetText(Format("到{0:00}：{1:00}", end.Hour(), end.Minute()));
  m_UI->Need("Btn_HowtoPlay")->SetActive(m_EventListOne->howto_id > 0);
  while (m_Reserve.Any()) co_await NextFrame();
}

Step BingoPlayScene::Drive() {
  UserData* user = UserData::Get();
  if (!InitEventData()) co_return;
  co_await InitMain();
  CreateMainSDChara();
  m_Common->InitSelect();
  m_Common->InitPushState();
  co_await Fade("In");
  co_await WaitSDChara();
  if (user->m_OneTimeBingoRouletteStep != Tutorial::OneTimeStep::END) {
    co_await HowToPlayStep(m_EventListOne->HowToID_BingoRoulette());
    co_await SetTutorialStep(Tutorial::BINGO_ROULETTE,
                             UserData::CheckOneTimeTutorialNext(user->m_OneTimeBingoRouletteStep));
  }
  // Comes after the fade and the tutorial, so that the opening is not hidden behind them.
  FreeOpen();

  for (m_MainExec = MainExec::NONE; m_CommonStatus < 1; co_await NextFrame()) {
    // Each turn undoes what a step may have left, so steps can return early without lifting the
    // cover or relighting the button themselves.
    m_Cover->SetActive(false);
    m_PlayButton->Need("Light")->SetActive(true);
    TakeCommonRequest(m_MainExec);
    if (m_MainExec == MainExec::CLOSE) {
      ReleaseMainSDChara();
      // Called without a check, so SetCloseFunc has to come before Drive.
      m_CloseFunc();
      co_await Fade("Out");
      break;
    }
    // The request is cleared after the step and not before, so whatever was pressed while the step
    // ran is forgotten.
    if (m_MainExec != MainExec::NONE) co_await ExecStep();
    m_MainExec = MainExec::NONE;
  }
  if (m_CommonStatus >= 1) co_await Root::Get()->FadeOut();
}

Step BingoPlayScene::Fade(const char* state) {
  return UIHelper::WaitAnimation(GetNode()->Get<Animator>(), state);
}

// The player's record must already name the new sheet. Rows and pictures are swapped between the
// two animations, and the middle window opens after the second.
Step BingoPlayScene::ChangeSheet() {
  ReleaseMainSDChara();
  PlaySe(Se::TAB);
  co_await Fade("ChangeOut");
  for (const BingoSheetOne& cell : m_Cells) cell.BingoAnim(false);
  UpdateEvent();
  ShowSheet();
  co_await Fade("ChangeIn");
  CreateMainSDChara();
  co_await WaitSDChara();
  FreeOpen();
}

// The middle of a fresh sheet opens before the player's eyes, once.
void BingoPlayScene::FreeOpen() {
  if (m_FreeOpen || m_RouletteCount > 0) return;
  PlaySe(Se::GET_ITEM);
  m_Cells[bingo::FREE_CELL].FreeOpen(true);
  m_Cells[bingo::FREE_CELL].BingoAnim(true);
  // Saved at once, so that coming back before the first spin does not play it again. After a spin
  // the count alone answers.
  m_FreeOpen = true;
  SaveEventConfig();
}

// --- The settings ---

void BingoPlayScene::LoadEventConfig() {
  const int event = m_EventListOne->event_id;
  std::optional<std::string> text = Util::LoadCacheToGameFile(LocalSave::BINGO_EVENT_FILE_PATH(event));
  // Tried when the new file is missing. SaveEventConfig writes to the new path, so the old file is
  // no longer read after the first save.
  if (!text) text = Util::LoadCacheToGameFile(Format(CONFIG_FILENAME, event));
  const JSON2Object settings = text ? JSON2Object::loadJSON2Object(*text) : nullptr;
  // Without a file the flags keep their starting value, false.
  if (!settings) return;
  m_AutoMode = settings.getInt("Auto") > 0;
  // The event may have come back since, with a fresh first sheet.
  m_FreeOpen =
      settings.getInt("FreeOpen") > 0 && Date(settings.getLong("date")) >= m_EventSchedule->event_start;
  m_IsReadHowToNextSheet = settings.getInt("NextSheet") > 0;
}

void BingoPlayScene::SaveEventConfig() const {
  JSON2Object settings;
  // LoadEventConfig compares this date with the start of the event. It has already dropped a
  // FreeOpen from an earlier run, so the new date cannot revive it.
  settings.putLong("date", Util::JapaneseDate().GetUnixTime());
  settings.putInt("Auto", m_AutoMode);
  settings.putInt("FreeOpen", m_FreeOpen);
  settings.putInt("NextSheet", m_IsReadHowToNextSheet);
  Util::SaveGameFile(LocalSave::BINGO_EVENT_FILE_PATH(m_EventListOne->event_id), settings.ToString());
}

}  // namespace game
