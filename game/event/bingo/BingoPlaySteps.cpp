/*
 * Carries out the request that a button left in m_MainExec. ExecStep picks the step; some just
 * open a dialog or flip a setting, while a spin and a change of sheet go through AskServer. Their
 * reply is written to the player's record first and shown afterwards, because the drawing code
 * reads that record. RoulettePlayStep frames a whole spin: it notes the state before, plays the
 * result, and then compares to see whether the sheet changed or something new must be explained.
 */
#include "game/card/list/CardDetail.h"
#include "game/event/EventHub.h"
#include "game/event/EventPointRewardDialog.h"
#include "game/event/bingo/BingoPlayScene.h"
#include "game/event/bingo/BingoRewardDialog.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {

Step BingoPlayScene::ExecStep() {
  // These are the two requests that lead to the server, so the others still work when the event is
  // over.
  const bool needsEvent = m_MainExec == MainExec::ROULETTE_PLAY || m_MainExec == MainExec::NEXT_SHEET;
  if (needsEvent && !m_EventSchedule->IsListed(Util::JapaneseDate()))
    return SimpleDialogStep(EventOverText());
  // The cases that return here choose their own sound or have none; the rest share the one after
  // the switch.
  switch (m_MainExec) {
    case MainExec::ADD_DIA:
      return BuyDialog();
    case MainExec::HEAL_STAMINA:
      return HealStaminaStep();
    case MainExec::ROULETTE_PLAY:
      return SpinStep();
    case MainExec::ROULETTE_AUTO:
      return AutoModeStep();
    case MainExec::ROULETTE_SEALED_AUTO:
      return NoticeStep(STR_TABLE::EVENT_ROULETTE_SEALED_AUTO());
    case MainExec::SEALED_NEXT_SHEET:
      return SealedNextSheetStep();
    default:
      break;
  }
  PlaySe(Se::CATEGORY_OK);
  if (m_MainExec == MainExec::ZOOM) return ZoomStep();
  if (m_MainExec == MainExec::DROP_LIST) return DriveSubScene<BingoRewardDialog>();
  if (m_MainExec == MainExec::NEXT_SHEET) return NextSheetStep();
  if (m_MainExec == MainExec::REWARD) return RewardStep();
  // HOW_TO_PLAY is what remains, as Drive deals with CLOSE and NONE itself. Its button is hidden
  // when there is no howto_id.
  return HowToPlayStep(m_EventListOne->howto_id);
}

Step BingoPlayScene::NoticeStep(std::string text) {
  return SimpleDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(), text));
}

// False, after a word to the player, when the event is over. Every other failure ends in the title.
StepOf<bool> BingoPlayScene::AskServer(Step call) {
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(std::move(call));
  const bool isOver = connect->m_ResultCode == DBConnect::ResultCode::EventEnd;
  if (isOver) {
    co_await SimpleDialogStep(EventOverText());
  } else if (!connect->IsCompleted()) {
    co_await ConnectErrorDialogStep(connect);
  }
  co_return !isOver;
}

std::string BingoPlayScene::LotteryItemName() const {
  const Row<MItem::One> item = MasterData::Find(&MasterData::mItem, m_BingoGroup->lottery_item_id);
  return item ? item->name : "道具";
}

Step BingoPlayScene::AutoModeStep() {
  PlaySe(Se::TAB);
  // No check for the sealed state is needed, because a disabled button sends ROULETTE_SEALED_AUTO
  // instead.
  m_AutoMode = !m_AutoMode;
  SaveEventConfig();
  UpdateAutoButton();
  return NoticeStep(m_AutoMode ? Format(STR_TABLE::EVENT_ROULETTE_AUTO(), LotteryItemName())
                               : std::string(STR_TABLE::EVENT_ROULETTE_SINGLE()));
}

Step BingoPlayScene::ZoomStep() {
  const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
  detail->SetCardID(m_BingoDrops.back()->card_id);
  co_await DriveSubScene(detail);
}

Step BingoPlayScene::RewardStep() {
  const Ref<EventPointRewardDialog> list = CreateSubScene<EventPointRewardDialog>();
  list->SetEvent(m_EventSchedule, EventPointRewardDialog::Tab::POINT);
  co_await DriveSubScene(list);
}

// --- The next sheet ---

Step BingoPlayScene::SealedNextSheetStep() {
  const int lines = bingo::RequiredLines(m_BingoDrops, bingo::LINES - 1);
  // With zero lines there is no number to name, so the other text is used.
  return NoticeStep(lines > 0 ? Format(STR_TABLE::EVENT_BINGO_SEALED_NEXT_SHEET_2(), Util::HanToZenNum(lines))
                              : std::string(STR_TABLE::EVENT_BINGO_SEALED_NEXT_SHEET_1()));
}

Step BingoPlayScene::NextSheetStep() {
  m_Cover->SetActive(true);
  bool agrees = false;
  co_await YesNoDialogStep(
      DialogText(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::EVENT_BINGO_NEXT_SHEET_CHECK()),
      [&agrees] { agrees = true; });
  DBConnect* connect = DBConnect::Get();
  // The server is asked after a yes only. Any way out here leaves the sheet as it was.
  if (!agrees || !co_await AskServer(connect->GoToNextBingoSheet(m_EventSchedule->schedule_id, false)))
    co_return;
  // Must come before ChangeSheet, which looks up the rows by the sheet number in the record.
  UserData::Get()->LoadBingoEventDB(connect->m_ResponseJson);
  co_await ChangeSheet();
}

// --- A spin ---

Step BingoPlayScene::SpinStep() {
  // The price of one spin is enough in either mode: at a price of 100, 99 points bring the notice
  // and 100 go to the server.
  if (UserData::Get()->HaveItemNum(m_BingoGroup->lottery_item_id) < m_BingoGroup->lottery_item_qty) {
    PlaySe(Se::CATEGORY_OK);
    return NoticeStep(Format(STR_TABLE::EVENT_NOT_ENOUGH_ROULETTE_PT(), LotteryItemName()));
  }
  PlaySe(Se::CHOICE);
  return RoulettePlayStep();
}

Step BingoPlayScene::RoulettePlayStep() {
  constexpr int SPINS_BY_HAND = 3;
  // A reference on purpose: the reply changes the number behind it, while sheetBefore keeps the
  // old one for the comparison below.
  const int& sheet = UserData::Get()->m_BingoEventState.sheetnum;
  // Asked before and after the spin. When the count goes from 2 to 3 on the first sheet the answer
  // turns from true to false, and that is the one moment to explain auto mode.
  const auto isByHand = [&] { return sheet <= 1 && m_RouletteCount < SPINS_BY_HAND; };
  const int sheetBefore = sheet;
  const bool wasByHand = isByHand();
  m_Cover->SetActive(true);
  m_PlayButton->Need("Light")->SetActive(false);
  if (!co_await RoulettePlayConnect()) co_return;
  co_await (m_AutoMode ? RewardAutoStep() : RewardSingleStep());

  if (sheet != sheetBefore) {
    co_await ChangeSheet();
  } else {
    // ChangeSheet does all this by itself. On the same sheet the windows must be brought to rest
    // and the play button enabled again, as TurnWheel left it disabled.
    for (const BingoSheetOne& cell : m_Cells) cell.BingoAnim(false);
    PlayButtonSkip(false);
    UpdateNextSheetButton();
    UpdateAutoButton();
    SDCharaPlayMotion_Default();
  }
  if (wasByHand && !isByHand()) co_await HowToPlayStep(m_EventListOne->HowToID_RouletteAuto());
  if (!m_IsReadHowToNextSheet && m_IsOpenNextSheet) {
    co_await HowToPlayStep(m_EventListOne->HowToID_BingoNextSheet());
    // Set and saved after the explanation has been read, so leaving in the middle brings it up
    // again.
    m_IsReadHowToNextSheet = true;
    SaveEventConfig();
  }
}

StepOf<bool> BingoPlayScene::RoulettePlayConnect() {
  DBConnect* connect = DBConnect::Get();
  if (!co_await AskServer(connect->SpinRoulette(m_EventSchedule->schedule_id, false, m_AutoMode)))
    co_return false;
  if (!ReadSpins(connect->m_ResponseJson)) co_await ConnectErrorDialogStep(connect);
  UserData* user = UserData::Get();
  // The record is now ahead of the screen. The windows keep their old m_IsGet until they are
  // stamped, which is how the show knows what is new.
  user->LoadBingoEventDB(connect->m_ResponseJson);
  user->missionCount += connect->GetCommonConnectData().CountCleared();
  // One reply can hold many spins, so the count grows by as many as were read.
  m_RouletteCount += static_cast<int>(m_RouletteResult.size());
  if (m_AfterLines.size() == bingo::LINES) {
    // A full sheet is finished, and the middle of the next one shall open anew.
    m_FreeOpen = false;
    SaveEventConfig();
  }
  co_return true;
}

// False for a reply that cannot be shown.
bool BingoPlayScene::ReadSpins(const JSON2Object& reply) {
  m_SpinSheetNum = reply.getInt("spinsheetnum");
  m_BeforeLines = ReadNumbers(reply, "beforelines");
  m_AfterLines = ReadNumbers(reply, "afterlines");
  m_RouletteResult.clear();
  const JSON2Array spins = reply.getJSON2Array("spinresults");
  // A missing list reads like an empty one, and the last line then refuses the reply.
  for (int i = 0; spins && i < spins.size(); ++i) {
    const JSON2Object spin = spins.getJSON2Object(i);
    // The prize less one is an index into the parts, the windows and the rewards, so a number
    // outside the range must not get through.
    if (spin.getInt("prize") < 1 || spin.getInt("prize") > bingo::PRIZES) return false;
    m_RouletteResult.push_back({spin.getInt("cnt"), spin.getInt("prize"), spin.getInt("ceiling") > 0,
                                spin.getInt("bfnumline"), spin.getInt("afnumline")});
  }
  return !m_RouletteResult.empty() && m_AfterLines.size() <= bingo::LINES;
}

}  // namespace game
