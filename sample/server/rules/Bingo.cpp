// The wheel of the bingo night. Every prize is as likely as any other; prizes and the rewards of lines go to
// the present box, and a full sheet is followed by the next at once.
#include "game/event/data/BingoRules.h"
#include "game/event/data/MEventSchedule.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Chance.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Items.h"
#include "sample/server/rules/Missions.h"

namespace sample {
namespace {

namespace bingo = game::bingo;

// The only "sheetchannel" that is accepted, and the "mode" in which one call may spin several
// times.
constexpr int NORMAL_SHEETS = 10, AUTOMATIC = 20;

// Serves a single call. The constructor finds the run, the player's sheet and, through the private
// base, the rows of that sheet's number; the methods then work on these without looking them up
// again.
class Wheel : private bingo::SheetRows {
 public:
  explicit Wheel(Call& call) : m_Call(call), m_Turn(call.MyTurn()), m_Gains(m_Turn) {
    const Tables& tables = m_Turn.tables;
    m_Run = tables.event_runs->Get(call.Number("openid"));
    Require(m_Run != nullptr, INVALID_INPUT, "no such event");
    Require(call.Number("sheetchannel", NORMAL_SHEETS) == NORMAL_SHEETS, INVALID_INPUT, "no rare sheets");
    // On the first visit to a run this creates sheet 1 with nothing drawn. The key is the run, so
    // the same event starts blank when it runs again.
    m_Sheet = &m_Turn.me.bingo[m_Run->schedule_id];
    Require(FindRows(*tables.bingos, *tables.bingo_sheets, *tables.bingo_prizes, *tables.bingo_lines,
                     m_Run->event_id, m_Sheet->number),
            INVALID_INPUT, "no bingo");
  }

  // By itself it turns while the player can pay, but not beyond the sheet.
  void Spin() {
    RequireOpen();
    Json& reply = m_Call.reply;
    reply = {
        {"spinsheetchannel", NORMAL_SHEETS}, {"spinsheetnum", m_Sheet->number}, {"beforelines", Lines()}};
    // The first spin happens in any mode; later ones need the automatic mode, a sheet with lines
    // still open and enough items. At a price of 5, 12 items allow two spins and leave 2. The max
    // keeps a price of 0 from asking for no items at all.
    do reply["spinresults"].push_back(SpinOnce());
    while (m_Call.Number("mode") == AUTOMATIC && !IsFull() &&
           HeldItems(m_Turn, m_BingoGroup->lottery_item_id) >= std::max(1, m_BingoGroup->lottery_item_qty));
    // These must be read before TurnOver empties the sheet; Tell comes last, so that the client
    // gets the sheet on which the player now stands.
    reply["afterlines"] = Lines();
    reply["nextsheet"] = IsFull() ? 1 : 0;
    if (IsFull()) {
      CountForMissions(m_Turn, Task::Bingo_sheet_cnt, 1, m_Run->event_id);
      TurnOver();
    }
    Tell();
  }

  void GoToNextSheet() {
    RequireOpen();
    // A sheet may be left before it is full, once it has the lines that its rows ask for.
    Require(std::ssize(Lines()) >= bingo::RequiredLines(m_BingoDrops), INVALID_INPUT, "too few lines");
    TurnOver();
    Tell();
  }

  // For testers: a blank one.
  void SetSheet() {
    Require(m_Call.Number("sheetnum") >= 1, INVALID_INPUT, "no such sheet");
    *m_Sheet = {.number = m_Call.Number("sheetnum")};
    Tell();
  }

  void Tell() {
    Json state = Json::array();
    for (const auto& [prize, count] : m_Sheet->drawn) state.push_back({{"prize", prize}, {"cnt", count}});
    // Merges into the reply instead of replacing it, which keeps the results that Spin has put
    // there.
    m_Call.reply.update(
        {{"sheetchannel", NORMAL_SHEETS}, {"sheetnum", m_Sheet->number}, {"sheetstate", state}});
    m_Gains.Tell(m_Call.reply);
  }

 private:
  // Spinning and moving on need this, but looking at the sheet does not, so Tell still answers
  // after the event.
  void RequireOpen() const {
    Require(m_Run->IsListed(game::Date(m_Turn.now + CALENDAR_SECONDS)), EVENT_END, "the event is over");
  }
  std::vector<int> Lines() const {
    // A prize counts once however often it was drawn.
    return bingo::CompleteLines([this](int prize) { return m_Sheet->drawn.contains(prize); });
  }
  bool IsFull() const { return Lines().size() == bingo::LINES; }

  // Pays first, then compares the lines before and after the prize. Rewards go by how many lines
  // are complete, not by which: if a prize raises them from 2 to 4, m_BingoDrops[2] and [3] are
  // sent. A prize drawn again completes no line but is still sent itself.
  Json SpinOnce() {
    m_Gains.TakeItem(m_BingoGroup->lottery_item_id, m_BingoGroup->lottery_item_qty);
    CountForMissions(m_Turn, Task::Roulette_cnt, 1, m_Run->event_id);
    const std::size_t before = Lines().size();
    // Prizes count from 1, their rows from 0.
    const int prize = 1 + Chance(bingo::PRIZES), count = ++m_Sheet->drawn[prize];
    const std::size_t after = Lines().size();
    Send(*m_RouletteDrops[prize - 1], "輪盤的獎勵");
    for (std::size_t line = before; line < after; ++line) Send(*m_BingoDrops[line], "賓果的獎勵");
    return {{"cnt", count}, {"prize", prize}, {"ceiling", 0}, {"bfnumline", before}, {"afnumline", after}};
  }

  // One row may carry several kinds of reward, and each becomes a present of its own.
  void Send(const game::RewardBase& reward, const char* comment) {
    if (reward.money > 0) m_Gains.AddPresent(game::ItemType::MONEY, 0, reward.money, comment);
    if (reward.dia > 0) m_Gains.AddPresent(game::ItemType::DIA, 0, reward.dia, comment);
    if (reward.item_id > 0)
      m_Gains.AddPresent(game::ItemType::ITEM, reward.item_id, reward.item_num, comment);
    if (reward.card_id > 0) m_Gains.AddPresent(game::ItemType::CARD, reward.card_id, 1, comment);
  }

  // Naming only the number leaves `drawn` empty. The rows in this object remain those of the old
  // sheet, so nothing may spin after this in the same call.
  void TurnOver() { *m_Sheet = {.number = m_Sheet->number + 1}; }

  Call& m_Call;
  Turn m_Turn;
  Gains m_Gains;
  game::Row<game::MEventSchedule::One> m_Run;
  BingoSheet* m_Sheet = nullptr;
};

// One constant registers all four calls; the chain goes on only while AnswerCall returns true.
const bool CALLS =
    AnswerCall(Prot::Debug_ChangeBingoSheet, [](Call& call) { Wheel(call).SetSheet(); }) &&
    AnswerCall(Prot::Event_GetBingoSheetState, [](Call& call) { Wheel(call).Tell(); }) &&
    AnswerCall(Prot::Event_SpinRoulette, [](Call& call) { Wheel(call).Spin(); }) &&
    AnswerCall(Prot::Event_GoToNextBingoSheet, [](Call& call) { Wheel(call).GoToNextSheet(); });

}  // namespace
}  // namespace sample
