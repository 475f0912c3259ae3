/*
 * Runs the debug menu's launchers for a concert, a walk and a bingo event, plus the editor that
 * resets a bingo card. A typical command opens its panel, binds the controls to locals of its own
 * coroutine, draws the first choice and then waits in a loop on NextRequest. The locals stay alive
 * while the coroutine waits, so button callbacks may hold references to them. A play request hands
 * the choice to a second step that builds the sub scene, drives it to its end and fades the screen
 * back in. The walk's choice is kept in members instead, because its callbacks outlive the method
 * that binds them.
 */
#include "game/assets/data/Address.h"
#include "game/assets/data/MMiniCharaList.h"
#include "game/assets/data/MMiniCharaListMain.h"
#include "game/concert/Concert.h"
#include "game/concert/data/MConcertMainChara.h"
#include "game/debug/data/EditorLists.h"
#include "game/debug/kit/Stepper.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/event/bingo/BingoEventTop.h"
#include "game/event/data/MBingorouletteGroup.h"
#include "game/event/data/MBingorouletteSheets.h"
#include "game/event/data/MEventList.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/ConcertDeck.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/util/GameFiles.h"
#include "game/util/Kinds.h"
#include "game/walk/WalkScene.h"
#include "game/walk/data/MWalkCharaSet.h"

namespace game {

using EditorLists::Stepped;

namespace {

constexpr int MAX_NUM = 10;  // of chosen walkers

// Gives one name per walker, in the order of GetCharaSet. A walker found in neither table still
// adds an empty string, so that position i in the result stays the i-th walker; Select_Num and
// Select_Chara hold such positions.
std::vector<std::string> NamesOfWalkers(int stage_id) {
  const auto isThere = [](int stage, int spine_id) {
    return UserData::Get()->CheckWalkCondition(stage, spine_id);
  };
  std::vector<std::string> names;
  for (const auto& walker : OrEmpty(MasterData::Get()->mWalkCharaSet).GetCharaSet(stage_id, isThere)) {
    // The main list wins when both tables know the spine_id.
    const auto main = MasterData::Find(&MasterData::mMiniCharaListMain, walker->spine_id);
    const auto other = MasterData::Find(&MasterData::mMiniCharaList, walker->spine_id);
    names.push_back(main ? main->name : other ? other->name : "");
  }
  return names;
}

// A run whose event is not in mEventList is left out, since its type can't be checked.
std::vector<Row<MEventSchedule::One>> BingoRuns() {
  const auto isBingo = [](const MEventSchedule::One& run) {
    const auto event = MasterData::Find(&MasterData::mEventList, run.event_id);
    return event && event->type == EventType::BINGO;
  };
  return SortedBy(OrEmpty(MasterData::Get()->mEventSchedule).Where(isBingo), &MEventSchedule::One::event_id);
}

// At least 1, even when the event has no group or no sheets, so that the range 1 to LastSheet
// handed to Stepped is never upside down.
int LastSheet(const MEventSchedule::One& run, bool isRare) {
  const MasterData& tables = *MasterData::Get();
  const auto group = OrEmpty(tables.mBingorouletteGroup).Get_FromEvent(run.event_id);
  return std::max(
      1, group ? OrEmpty(tables.mBingorouletteSheets).MaxSheetNum(group->bingoroulette_id, isRare) : 0);
}

}  // namespace

// --- A concert ---

Step DebugMenu::ConcertTestStep() {
  const auto concerts =
      SortedBy(OrEmpty(MasterData::Get()->mConcertMainChara).Rows(), &MConcertMainChara::One::id);
  // Lives in the coroutine frame, so the stepper callback can change it by reference while the
  // loop below waits.
  int index = 0;
  const auto step = [&](int by) {
    // With no concerts the upper bound would be -1 and concerts[index] would read past the end.
    if (concerts.empty()) return;
    index = Stepped(index, by, 0, static_cast<int>(concerts.size()) - 1);
    SetText("Window/Num/Text", std::to_string(concerts[index]->id));
    SetText("Window/Name", concerts[index]->name);
  };
  OpenPanel("ConcertEdit");
  BindFastStepper("Window/Num", step);
  // Bound to a member rather than a local, because PlayConcert reads it later.
  BindCheck("Window/ResuitMode", m_IsResultSkipCancel);
  BindRequest("Window/PlayButton", Request::PLAY);
  // A step of 0 moves nothing and only fills in the texts of the first concert.
  step(0);
  while (co_await NextRequest() == Request::PLAY) {
    if (!concerts.empty()) co_await PlayConcert(concerts[index]->id);
  }
}

// The id must come from mConcertMainChara, as it does in ConcertTestStep: the row found below is
// used without a null check.
Step DebugMenu::PlayConcert(int concert_id) {
  UserData& user = *UserData::Get();
  const Quest node = Nodes().First([=](const MMainQuestArea::One& one) {
    return one.area_type == AreaType::CONCERT && one.concert_id == concert_id;
  });
  // The recommended deck is set only if a quest node holds this concert and the deck reports an
  // empty slot for its concert_member; otherwise the player's deck is left as it is.
  if (node && user.GetConcertDeck()->EmptySlot(node->concert_member))
    user.SetRecommendConcertDeck(node->concert_member, UserData::RecommendType::All, 0, 0.f, 0, 0);

  bool isHere = false;
  const auto row = MasterData::Find(&MasterData::mConcertMainChara, concert_id);
  // The callback is what reports success. If isHere is still false afterwards, the step ends
  // before the fade out, so the menu stays visible.
  co_await DownloadAsset(Address::Label::Concert(row->asset), [&isHere] { isHere = true; }, true);
  if (!isHere) co_return;

  co_await Root::Get()->TitleFadeOut();
  const Ref<Concert> concert = CreateSubScene<Concert>();
  concert->SetTargetConcert(concert_id, m_IsResultSkipCancel, true);
  co_await DriveSubScene(concert);
  if (Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
}

// --- A walk ---

Step DebugMenu::WalkStep() {
  // hasFans goes to either kind of walk; isChoosing tells which of the two pages is shown and, on
  // OK, whether the chosen walkers are used.
  bool hasFans = false, isChoosing = false;
  OpenPanel("WalkEdit");
  const auto showPage = [&] {
    m_Panel->Need("Window")->SetActive(!isChoosing);
    m_Panel->Need("Window2")->SetActive(isChoosing);
  };
  showPage();
  // The sum is made in 64 bits before it is clamped, because 2147483647 + 1 would overflow an int.
  BindPicker(
      "Window/Stage", [this] { return Dbg_stage_id; },
      [this](int by) { Dbg_stage_id = ClampToInt(std::int64_t{Dbg_stage_id} + by); });
  BindCheck("Window/FanDBG", hasFans);
  BindRequest("Window/NextButton", Request::NEXT);
  BindRequest("OkButton", Request::OK);

  for (Request request; (request = co_await NextRequest()) != Request::BACK;) {
    // The picker accepts numbers that belong to no stage, so the id is checked on each request
    // before a scene or a name list is built from it. An unknown id ends the whole command.
    if (!Stages().Get(Dbg_stage_id)) {
      co_await Tell("錯誤", {"無stage_id。"});
      co_return;
    }
    if (request == Request::OK) {
      co_await PlayWalk(isChoosing, hasFans);
    } else {
      // The request is NEXT here. The second page must be filled anew, since its names depend on
      // the stage just picked.
      isChoosing = true;
      showPage();
      InitCharacterSelect();
    }
  }
}

// Binds the second page for the current stage and empties the selection. The callbacks stay on the
// buttons after this method returns, so they hold copies and share one list of names through the
// pointer.
void DebugMenu::InitCharacterSelect() {
  const auto names = std::make_shared<const Lines>(NamesOfWalkers(Dbg_stage_id));
  const auto show = [this, names] {
    SetText("Window2/CharacterList/Text", names->empty() ? "" : (*names)[Select_Num]);
    // Redraws the full row of slots, so that those past the end of Select_Chara go blank after a
    // reset.
    for (int slot = 0; slot < MAX_NUM; ++slot) {
      SetText(Format("Window2/SelectCharacter{0}/Text", slot),
              slot < std::ssize(Select_Chara) ? (*names)[Select_Chara[slot]] : "");
    }
  };
  // Wraps an action so that the page is redrawn after it. The action and show are captured by
  // value, because both locals are gone when the button is pressed.
  const auto bind = [&](const char* path, auto action) {
    m_Panel->Need<UIOCommonButton>(path)->SetOnClick([action, show] {
      action();
      show();
    });
  };
  const auto shift = [this, count = names->size()](int by) {
    Select_Num = WrappedIndex(Select_Num, by, count);
  };
  bind("Window2/CharacterList/Minus", [shift] { shift(-1); });
  bind("Window2/CharacterList/Plus", [shift] { shift(1); });
  bind("Window2/ResetButton", [this] { Select_Chara.clear(); });
  bind("Window2/SelectButton", [this, hasAnybody = !names->empty()] {
    // The repeat is tested before the limit: with 10 chosen and the current walker among them, the
    // message is the one about registration. An empty error also wipes the message of an earlier
    // press.
    const std::string_view error = std::ranges::count(Select_Chara, Select_Num) > 0
                                       ? "Error:Already registered"
                                   : std::ssize(Select_Chara) == MAX_NUM ? "Error:The list is full"
                                                                         : "";
    SetText("Window2/ErrorMessage", error);
    // With no names nothing may be added, or show would index into an empty list.
    if (hasAnybody && error.empty()) Select_Chara.push_back(Select_Num);
  });

  // Old positions may lie past the end of the new stage's names, so both are reset before show
  // reads them.
  Select_Num = 0;
  Select_Chara.clear();
  SetText("Window2/ErrorMessage", "");
  show();
}

// A chosen walk takes the positions in Select_Chara; the other passes 100 or 0 along with the fan
// flag. The stage must have been checked by the caller.
Step DebugMenu::PlayWalk(bool isChosen, bool hasFans) {
  const Ref<WalkScene> walk = CreateSubScene<WalkScene>();
  walk->chapter_id = Dbg_stage_id;
  if (isChosen) {
    walk->SetCharaListDBG(Dbg_stage_id, Select_Chara, hasFans, true);
  } else {
    walk->SetCharaList2(Dbg_stage_id, hasFans, hasFans ? 100 : 0, true);
  }
  co_await DriveSubScene(walk);
  co_await Root::Get()->FadeIn();
}

// --- Bingo ---

Step DebugMenu::BingoEventTestStep() {
  constexpr int TEST_RUN = 5000;  // or the first one, in a world without it
  const auto runs = BingoRuns();
  // The fallback needs both an absent TEST_RUN and at least one bingo run. With no runs at all
  // TEST_RUN is kept, so front is not called on an empty list.
  const bool takesFirst = !runs.empty() && !MasterData::Find(&MasterData::mEventSchedule, TEST_RUN);
  TemporaryData::Get()->m_SelectEventSchedule = takesFirst ? runs.front()->schedule_id : TEST_RUN;
  co_await FollowSubScene(CreateSubScene<BingoEventTop>());
  if (m_CommonStatus < 1 && Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
}

Step DebugMenu::BingoResetStep() {
  const auto runs = BingoRuns();
  int index = 0, sheet = 1;
  bool isRare = false;
  // Serves both steppers: one passes a move of the run and 0 for the sheet, the other the reverse.
  // The run is moved first because the sheet's upper limit depends on it, so a sheet number too
  // high for the new run is brought back into range.
  const auto step = [&](int runsOn, int sheetsOn) {
    if (runs.empty()) return;
    index = Stepped(index, runsOn, 0, static_cast<int>(runs.size()) - 1);
    sheet = Stepped(sheet, sheetsOn, 1, LastSheet(*runs[index], isRare));
    SetText("Window/Event/Text", std::to_string(runs[index]->event_id));
    SetText("Window/Sheet/Text", Format("第{0}張", sheet));
    SetText("Window/Name", runs[index]->name);
  };
  OpenPanel("BingoEdit");
  BindStepper(m_Panel->Need("Window/Event"), [&](int by) { step(by, 0); });
  BindStepper(m_Panel->Need("Window/Sheet"), [&](int by) { step(0, by); });
  BindCheck("Window/RareMode", isRare);
  BindRequest("Window/PlayButton", Request::OK);
  step(0, 0);
  while (co_await NextRequest() == Request::OK) {
    if (!runs.empty()) co_await SetBingoSheet(runs[index], isRare, sheet);
  }
}

Step DebugMenu::SetBingoSheet(Row<MEventSchedule::One> run, bool isRare, int sheet) {
  DBConnect& connect = *DBConnect::Get();
  // The server is told the schedule_id, while the cache file is named after the event_id. The file
  // is removed only after a successful call; on failure it stays and the result code is shown.
  if (co_await Completes(Connecting(connect.DebugChangeBingoSheet(run->schedule_id, isRare, sheet)))) {
    co_await Tell("確認", {"已重新設定賓果卡。"});
    Util::RemoveCacheFile(Format("bingo_event_{0}", run->event_id));
  } else {
    co_await Tell("錯誤", {Format("result={0}", connect.m_ResultCode), connect.m_Error});
  }
}

}  // namespace game
