/*
 * Takes a quest from its start to its rewards. Starting and skipping both pass through Begin,
 * which checks the conditions and leaves a Performance with the player: quest, key, cards, plays
 * and price in LP. Finishing must match that quest and key. PayForPerformance then takes the
 * price, and a Result turns each Run into gains, records and mission counts before it tells the
 * player's new state. Result reads the Performance throughout, so it is emptied only at the very
 * end.
 */
#include "sample/server/rules/Quests.h"

#include "engine/base/Number.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCharaTrustRewardCSV.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/MUtility.h"
#include "game/master/data/MItem.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/quest/data/MMainQuestDrop.h"
#include "game/quest/data/MMainQuestFirstReward.h"
#include "game/quest/data/MMainQuestPickup.h"
#include "game/quest/data/SkipStars.h"
#include "game/util/Kinds.h"
#include "game/walk/data/MWalkCharaSet.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Campaigns.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Chance.h"
#include "sample/server/rules/Concerts.h"
#include "sample/server/rules/Critics.h"
#include "sample/server/rules/Decks.h"
#include "sample/server/rules/EventPoints.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Guests.h"
#include "sample/server/rules/Guides.h"
#include "sample/server/rules/Items.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/Purse.h"

namespace sample {

using namespace engine;
using game::Row;
using Quest = game::MMainQuestArea::One;

namespace {

// Sent to the client as the reason of a bonus. Star rewards of rank 1, 2 and 3 become 4, 5 and 6.
enum Reason { TRUST = 0, DROP = 1, FIRST = 2, CRITIC = 3, STAR = 4 };  // the stars count on from there

constexpr char LEFT_COMMENT[] = "演出當天裝不下的獎勵。";
// Indexed directly by a run's rank, so it needs an entry for every rank up to SSS.
constexpr int DROPS[] = {0, 2, 3, 4, 5, 6, 8};  // by rank: none, C, B, A, S, SS, SSS

// Refuses an unknown id, so callers may use the row without a check of their own.
Row<Quest> FindQuest(const Turn& turn, int id) {
  const Row<Quest> quest = turn.tables.quests->Get(id);
  Require(quest != nullptr, INVALID_INPUT, "no table knows the quest");
  return quest;
}

// Local nodes have a copy for the days on which their stage is picked. Fans and stars stay with the node
// itself.
QuestRecord& RecordOf(const Turn& turn, const Quest& quest) {
  // Without a node behind the copy, the copy's own record is used. The counts of the day, plays
  // and clears, do not go through here: they stand under the id that was played.
  const Row<Quest> node = quest.is_pickup ? turn.tables.quests->GetNoPickup(quest.quest_id) : nullptr;
  // Creates an empty record when there is none yet.
  return turn.me.quests[node ? node->quest_id : quest.quest_id];
}

int PickupOf(const Turn& turn) {
  const auto& days = turn.tables.pickups->GetAll();
  if (days.Count() == 0) return 0;
  // The rows take turns day by day: with 4 rows, day 10 picks the one at index 2, and day 14 picks
  // it again.
  return turn.tables.pickups->Rows()[GameDay(turn.now) % static_cast<std::int64_t>(days.Count())]->id;
}

const bool LIST = AnswerCall(Prot::Quest_GetQuestList, [](Call& call) {
  const Turn turn = call.MyTurn();
  Json quests = Json::array(), plays = Json::array(), locals = Json::array(), played = Json::array();
  for (const auto& [id, record] : call.Me().quests) {
    const Row<Quest> quest = turn.tables.quests->Get(id);
    const Count today = record.plays.At(turn.now);
    if (today.day > 0) plays.push_back({{"quid", id}, {"cnt", today.day}});
    // Copies of picked stages tell only what happened today. Their stars, rank and fans are listed
    // with the node itself.
    if (quest && quest->is_pickup) {
      if (record.clears.At(turn.now).day > 0) locals.push_back({{"quid", id}, {"cl", 1}});
      if (today.day > 0) played.push_back({{"quid", id}, {"remission", 1}});
      continue;
    }
    // The stars are bits of one number: 5 means star1 and star3.
    quests.push_back({{"quid", id},
                      {"cl", record.cleared ? 1 : 0},
                      {"star1", record.stars & 1},
                      {"star2", record.stars >> 1 & 1},
                      {"star3", record.stars >> 2 & 1},
                      {"scrrnk", record.rank},
                      {"fancnt", record.fans}});
  }
  call.reply = {{"questList", quests},
                {"dailyQuestRewards", locals},
                {"dailyQuestPickupID", PickupOf(turn)},
                {"wlkcrids", call.Me().walk_gifts},
                {"pickupQuestRemissions", played},
                {"bosslv", CriticLevels(call.Me())},
                {"evtboss", CriticVisits(turn)},
                {"dailyCountList", plays}};
});

const bool PIECES = AnswerCall(Prot::Quest_GetQuestBgmList, [](Call& call) {
  Json& list = call.reply["bgmList"] = Json::array();
  for (const auto& [id, exp] : call.Me().pieces) list.push_back({{"id", id}, {"exp", exp}});
});

// --- Beginning ---

// The first run of a day on a picked local stage is free.
int LpFor(const Turn& turn, const Quest& quest, int times) {
  if (quest.area_type == game::AreaType::CONCERT) return quest.stamina;  // further plays cost tickets alone
  const bool is_free = quest.is_pickup && turn.me.quests[quest.quest_id].plays.At(turn.now).day == 0;
  // On a pick not yet played today, one run costs nothing and three at once cost as much as two.
  return (is_free ? times - 1 : times) * LpCost(turn, quest);
}

bool IsCleared(const Turn& turn, const Row<Quest>& quest) {
  // A missing row or record counts as not cleared. It uses find, so that asking leaves no empty
  // record behind.
  const auto record = quest ? turn.me.quests.find(quest->quest_id) : turn.me.quests.end();
  return record != turn.me.quests.end() && record->second.cleared;
}

bool IsStageCleared(const Turn& turn, int stage_id) {
  const std::vector<Row<Quest>> nodes = turn.tables.quests->GetStageAreaList(stage_id, false);
  // A stage without nodes counts as cleared, so a twin or forerunner that does not exist blocks
  // nothing. Otherwise the last node alone decides.
  return nodes.empty() || IsCleared(turn, nodes.back());
}

// Unless it is open from the start, it waits for its normal twin and for the hard stage before it.
bool IsHardStageOpen(const Turn& turn, const game::MMainQuest::One& stage) {
  // The release flag counts only for stages of an event.
  return (stage.event_id > 0 && stage.hard_release_flag) ||
         (IsStageCleared(turn, stage.hard_base_stage) && IsStageCleared(turn, stage.stage_id - 1));
}

// A node opens by the one before it, the first one of a main stage by the last one of the stage before.
bool IsOpen(const Turn& turn, const Quest& quest) {
  const game::MMainQuestArea& quests = *turn.tables.quests;
  // Within a stage only the node just before matters. The rules below are for first nodes alone.
  if (quest.area_id > 1)
    return IsCleared(turn, quests.GetStageArea(quest.stage_id, quest.area_id - 1, false));
  const auto stage = turn.tables.stages->Get(quest.stage_id);
  if (stage && stage->hard_base_stage > 0) return IsHardStageOpen(turn, *stage);
  const int before = quest.stage_id - 1;
  // Stages outside the normal main story open at once, and so does a main stage with no such stage
  // before it.
  if (!turn.tables.stages->IsMainNormalQuest(quest.stage_id) ||
      !turn.tables.stages->IsMainNormalQuest(before))
    return true;
  // Stricter than IsStageCleared: every node of the stage before must be cleared, not just its
  // last.
  return std::ranges::all_of(quests.GetStageAreaList(before, false),
                             [&](const Row<Quest>& node) { return IsCleared(turn, node); });
}

std::vector<int> CardsOf(const Player& me, int deck) {
  const auto place = me.decks.find(deck);
  std::vector<int> cards = place == me.decks.end() ? std::vector<int>() : place->second.cards;
  // The deck may name cards the player no longer has. They are dropped, because paying a run looks
  // up each slot that is left.
  std::erase_if(cards, [&](int slot) { return !me.cards.contains(slot); });
  return cards;
}

void RequireOpenEvent(const Turn& turn, const Quest& quest) {
  const auto stage = turn.tables.stages->Get(quest.stage_id);
  // Quests that belong to no event are always in time.
  if (!stage || stage->event_id < 1) return;
  const game::Date now(turn.now + CALENDAR_SECONDS);
  // An event may have several runs, and one that is open now is enough.
  Require(std::ranges::any_of(turn.tables.event_runs->GetList(stage->event_id),
                              [&](const auto& run) { return run->IsOpen(now); }),
          EVENT_END, "the event is over");
}

// Local stages are picked by the day, and those of events close with their event.
void RequireToday(const Turn& turn, const Quest& quest) {
  const std::vector<int> picked = turn.tables.pickups->Get(PickupOf(turn));
  // Quests that are not picked by the day pass whatever today's pick is.
  Require(!quest.is_pickup || std::ranges::count(picked, quest.stage_id) > 0, NOT_PICKED_TODAY,
          "another stage is picked today");
  RequireOpenEvent(turn, quest);
}

// Only the concert of an event can be played several times at once, for its tickets.
void RequireEventTickets(const Turn& turn, const Quest& quest, int times) {
  const auto stage = turn.tables.stages->Get(quest.stage_id);
  // The event stays null for a quest that takes no event tickets, which limits it to one play at a
  // time and skips the check below.
  const auto event = stage && quest.use_event_ticket > 0 ? turn.tables.events->Get(stage->event_id) : nullptr;
  Require(times <= (event ? turn.tables.constants->concert_ticket_max_count() : 1), INVALID_INPUT,
          "too many plays at once");
  // A quest that takes 2 tickets needs 6 of them for 3 plays.
  Require(!event || HeldItems(turn, event->ticket_id) >= quest.use_event_ticket * times, WRONG_SUM,
          "not enough tickets");
}

void RequireWay(const Turn& turn, const Quest& quest, int times) {
  Require(IsOpen(turn, quest), INVALID_INPUT, "the way there is closed");
  QuestRecord& record = turn.me.quests[quest.quest_id];
  // The new plays count with those of today: with a limit of 3 and 2 played, one more passes and
  // two are refused. A limit below 1 means none.
  Require(quest.day_limit < 1 || record.plays.At(turn.now).day + times <= quest.day_limit, WRONG_SUM,
          "no more runs today");
  Require(!quest.is_one_time || !record.cleared, INVALID_INPUT, "it can be played but once");
}

// A tester may try any node by itself.
void Begin(const Turn& turn, const Quest& quest, int times, bool is_alone = false) {
  RequireToday(turn, quest);
  if (!is_alone) RequireWay(turn, quest, times);
  // The price is fixed here and kept in the performance, so the end charges what the start has
  // checked, even if the day has changed in between.
  const int lp = LpFor(turn, quest, times);
  // Lp reads the stored value, so recovery has to be counted in first.
  RefreshLp(turn);
  Require(Lp(turn) >= lp, NOT_ENOUGH_LP, "not enough LP");
  const bool is_concert = quest.area_type == game::AreaType::CONCERT;
  // Replaces a performance that was begun and not finished, and its key with it. The cards are
  // copied, so changing the deck later does not change who is paid.
  turn.me.performance = {quest.quest_id,
                         1 + Chance(1 << 30),
                         CardsOf(turn.me, is_concert ? turn.me.concert_deck : turn.me.battle_deck),
                         times,
                         lp,
                         is_alone};
}

// Only a performance that is played to its end costs LP and one of the day's runs. One that is lost takes a
// run from the extra bus alone: the way on may lead through a stop.
void PayForPerformance(const Turn& turn, bool takes_run = true) {
  const Performance& performance = turn.me.performance;
  // Checks the LP once more, as they may have been spent since the start. It runs before Result
  // pays anything.
  PayLp(turn, performance.lp);
  if (takes_run) turn.me.quests[performance.quest].plays.Add(performance.times, turn.now);
}

const bool START = AnswerCall(Prot::Quest_StartQuest, [](Call& call) {
  const Turn turn = call.MyTurn();
  const Row<Quest> quest = FindQuest(turn, call.Number("quid"));
  // Has to come before Begin, which copies the cards out of the player's decks.
  StoreDecks(call);
  // Fewer than one play is taken as one.
  const int times = std::max(1, call.Number("cctcnt", 1));
  RequireToday(turn, *quest);  // an event that is over says so, whatever tickets are left
  RequireEventTickets(turn, *quest, times);
  Begin(turn, *quest, times, call.TestersNumber("aloneMode") > 0);
  call.reply = {{"key", turn.me.performance.key}};
  // Adds to the reply, so it has to follow the assignment above, which would wipe it out.
  MeetCritic(turn, *quest, call.TestersNumber("forceBoss") > 0, call.reply);
});

// --- The end ---

struct Run {
  // True by default, which SkippedRun relies on: it does not set it.
  bool cleared = true;
  // The stars are bits: 1, 2 and 4 for the first, second and third.
  int stars = 0, fans = 0, rank = 0;  // the fans with those that the rank brings
  int before = 0;                     // earlier runs of the same skip
  bool is_tester = false;             // who may win all fans at once
  Row<game::MBossEnemy::One> critic;  // won over at this level for the first time
};

// Pays the runs of one request and gathers their gains. Pay is called once for each run, then Tell
// once for them all. The cards and the number of plays come from the player's performance, so
// Begin must have filled it and nothing may empty it before Tell.
class Result {
 public:
  Result(const Turn& turn, const Quest& quest) : m_Turn(turn), m_Quest(quest), m_Gains(turn) {}

  // What one run pays, as the reply tells it.
  Json Pay(const Run& run) {
    SettleConcert(m_Turn, m_Gains, m_Quest, {run.cleared, run.rank, run.stars});
    Json bonuses = Json::array();
    // A concert played 3 times at once brings exp and money threefold, while its first rewards and
    // drops are paid once. A lost run makes all these products 0.
    const int won = run.cleared ? Plays() : 0;
    if (run.cleared) {
      AddPlayerExp(m_Turn, won * m_Quest.player_exp);
      m_Gains.GiveOrKeep(game::ItemType::MONEY, 0, won * m_Quest.money, LEFT_COMMENT);
      for (const int slot : m_Turn.me.performance.cards) {
        Card& card = CardIn(m_Turn, slot);
        AddCardExp(m_Turn, card, won * m_Quest.card_exp);
        m_Gains.AddTrust(card.id, won * m_Quest.card_trust_exp);
      }
      LearnPiece();
    }
    // Must come before the record is changed below: what counts as first is found by comparing the
    // run with it.
    PayFirsts(run, bonuses);
    if (run.cleared) PayDrops(run.rank, bonuses);
    if (run.critic) Pay(run.critic->reward, CRITIC, bonuses);
    QuestRecord& record = RecordOf(m_Turn, m_Quest);
    record.cleared |= run.cleared;
    record.stars |= StarsOf(run);
    // Keeps the best rank of the runs that were won, which is what skipping asks for later.
    if (run.cleared) record.rank = std::max(record.rank, run.rank);
    // Added in 64 bits and held at the quest's maximum: 990 fans and 50 more stay at 1000 if that
    // is the most.
    record.fans =
        ClampToInt(std::min<std::int64_t>(std::int64_t{record.fans} + FansOf(run), m_Quest.max_fan));
    // Under the id that was played, so a picked copy knows whether it was cleared today.
    if (run.cleared) m_Turn.me.quests[m_Quest.quest_id].clears.Add(1, m_Turn.now);
    CountRun(run);
    Json result = {{"addexp", won * m_Quest.player_exp}, {"rwdmny", won * m_Quest.money},
                   {"cdaddexp", won * m_Quest.card_exp}, {"cdaddtexp", won * m_Quest.card_trust_exp},
                   {"rwdbgmexp", won * m_Quest.bgm_exp}, {"bonuses", std::move(bonuses)}};
    if (run.cleared) PayEventQuest(m_Turn, m_Gains, m_Quest, run.rank, FansOf(run), run.before, result);
    return result;
  }

  // Takes tickets of several kinds in the order of the table: for 5, with 3 of one kind and 4 of
  // the next, it takes 3 and then 2. A count left over after all kinds refuses the request.
  void TakeTickets(int count) {
    for (const auto& [id, item] : m_Turn.tables.items->GetAll()) {
      if (item->item_type != game::UseItemType::SKIP_TICKET) continue;
      const int taken = std::min(count, HeldItems(m_Turn, id));
      m_Gains.TakeItem(id, taken);
      count -= taken;
    }
    Require(count == 0, INVALID_INPUT, "not enough tickets");
  }

  // How the player stands afterwards.
  void Tell(Json& reply) {
    Json cards = Json::array();
    for (const int slot : m_Turn.me.performance.cards) cards.push_back(CardAfter(m_Turn, slot));
    reply["cards"] = std::move(cards);
    reply["fancnt"] = RecordOf(m_Turn, m_Quest).fans;
    reply["afbgmexp"] = m_Turn.me.pieces[m_Quest.bgm];
    reply["afdailycnt"] = m_Turn.me.quests[m_Quest.quest_id].plays.At(m_Turn.now).day;
    TellCriticVisit(m_Turn, m_Quest.stage_id, reply);
    // The gains go in as well, so this comes before they are told.
    PayPointRewards(m_Turn, m_Gains, reply);
    m_Gains.Tell(reply);
    // Last, because it reads ids that are already in the reply.
    TellTrustGifts(reply);
  }

 private:
  // They count, but stand on no page of the result.
  void TellTrustGifts(Json& reply) {
    Json items = Json::array();
    for (const int id : reply.value("rcvcrtstrwdids", std::vector<int>())) {
      const auto gift = m_Turn.tables.trust_rewards->Get(id);
      if (gift->item_id > 0) items.push_back({{"id", gift->item_id}, {"qty", gift->item_qty}});
    }
    // A skip shows its bonuses run by run, so the gifts go to the last one. Otherwise the reply
    // itself is the run.
    Json& run = reply.contains("skips") ? reply["skips"].back() : reply;
    if (!items.empty()) run["bonuses"].push_back({{"reason", TRUST}, {"items", std::move(items)}});
  }

  int Plays() const {  // a concert stands for as many as she has paid tickets for
    return m_Quest.area_type == game::AreaType::CONCERT ? m_Turn.me.performance.times : 1;
  }

  int FansOf(const Run& run) const {
    using namespace game::ScoreRank;
    const int bonus = run.rank == S     ? m_Quest.rank_S_add_fan
                      : run.rank == SS  ? m_Quest.rank_SS_add_fan
                      : run.rank == SSS ? m_Quest.rank_SSS_add_fan
                                        : 0;
    // The client's count is cut to what one run can bring: with a maximum of 100 and a bonus of 20
    // for SS, 150 become 120. Numbers below 0 become 0.
    const int most = std::max(m_Quest.get_fan_max + bonus, run.is_tester ? m_Quest.max_fan : 0);
    return run.cleared ? std::clamp(run.fans, 0, most) : 0;
  }

  // A concert that is lost keeps its stars, a battle has none then.
  int StarsOf(const Run& run) const {
    return run.cleared || m_Quest.area_type == game::AreaType::CONCERT ? run.stars : 0;
  }

  void CountRun(const Run& run) const {
    using game::ScoreRank::SSS;
    // Counts as many times as a concert was played, and names the quest so that missions can ask
    // for a certain one.
    const auto count = [&](int task) { CountForMissions(m_Turn, task, Plays(), m_Quest.quest_id); };
    const auto stage = m_Turn.tables.stages->Get(m_Quest.stage_id);
    const bool is_concert = m_Quest.area_type == game::AreaType::CONCERT;
    count(Task::Quest_commit);
    count(Task::Quest_commit_both);
    if (!is_concert) count(Task::Quest_commit_streetlive);
    if (stage && stage->type == game::QuestType::Main) count(Task::Quest_commit_std);
    if (m_Quest.is_pickup) count(Task::Quest_try_pickup);
    // The tasks above count an attempt, won or lost. Those below need a win.
    if (!run.cleared) return;
    count(Task::Quest_clear);
    count(Task::Quest_clear2);
    // Counts once whatever the number of plays, and by the stage instead of the quest.
    CountForMissions(m_Turn, Task::Quest_clear_new, 1, m_Quest.stage_id);
    if (stage && stage->type == game::QuestType::Local) count(Task::Quest_day);
    if (is_concert && run.rank == SSS) count(Task::Quest_concert_SSS);
    CountDeck(stage ? stage->event_id : 0, run.rank == SSS);
  }

  void CountDeck(int event, bool has_top_rank) const {
    std::vector<int> cards, characters;
    for (const int slot : m_Turn.me.performance.cards) {
      cards.push_back(CardIn(m_Turn, slot).id);
      // A card that no table knows still counts as a card, but adds no character.
      if (const auto row = m_Turn.tables.cards->Get(cards.back())) characters.push_back(row->chara_id);
    }
    CountDeckForMissions(m_Turn, Task::Quest_clear_deck, cards);
    CountDeckForMissions(m_Turn, Task::Quest_clear_bd, characters);
    if (event == 0) return;
    // The guest joins only now, so it counts for the tasks of events and not for the two above.
    cards.push_back(m_Turn.me.performance.guest);
    CountDeckForMissions(m_Turn, Task::Quest_clear_event_deck, cards, event);
    if (has_top_rank) CountDeckForMissions(m_Turn, Task::Quest_clear_card_event_SSS, cards, event);
  }

  void LearnPiece() {
    const Row<game::MMainQuestBgm::One> piece = m_Turn.tables.pieces->Get(m_Quest.bgm);
    // A quest whose piece has no row teaches nothing.
    if (!piece) return;
    int& exp = m_Turn.me.pieces[m_Quest.bgm];
    exp = std::min(exp + m_Quest.bgm_exp, piece->max_exp);
  }

  void PayFirsts(const Run& run, Json& bonuses) {
    const QuestRecord& record = RecordOf(m_Turn, m_Quest);
    // On a picked stage the first clear of each day counts as first. Elsewhere it is the first one
    // ever.
    const bool was_cleared =
        m_Quest.is_pickup ? m_Turn.me.quests[m_Quest.quest_id].clears.At(m_Turn.now).day > 0 : record.cleared;
    for (const auto& reward : m_Turn.tables.first_rewards->Get(m_Quest.quest_id, *m_Turn.tables.quests)) {
      // Ranks 1, 2 and 3 stand for the star bits 1, 2 and 4. Rank 0 is the reward for clearing.
      const int star = reward->rank > 0 ? 1 << (reward->rank - 1) : 0;
      // Only stars that are new are paid: a run with 7 against a record of 1 leaves 6, the second
      // and third star.
      const bool is_due =
          reward->rank == 0 ? run.cleared && !was_cleared : (StarsOf(run) & ~record.stars & star) != 0;
      if (is_due) Pay(*reward, reward->rank == 0 ? FIRST : STAR + reward->rank - 1, bonuses);
    }
    // The extra bus clears the stop itself, which pays then, too.
    const Row<Quest> stop = m_Quest.is_pickup ? m_Turn.tables.quests->GetNoPickup(m_Quest.quest_id) : nullptr;
    // On a pick the record is that of the stop itself, so this pays once and not daily.
    if (!stop || !run.cleared || record.cleared) return;
    for (const auto& reward : m_Turn.tables.first_rewards->GetList(stop->quest_id)) {
      if (reward->rank == 0) Pay(*reward, FIRST, bonuses);
    }
  }

  void PayDrops(int rank, Json& bonuses) {
    const Row<game::MMainQuestDrop::OneQuest> drops = m_Turn.tables.drops->Get(m_Quest.quest_id);
    if (!drops || drops->allDrop < 1) return;
    // Six are seen at a glance: what a rank brings beyond them doubles the first ones.
    constexpr int IN_SIGHT = 6;
    // SS fills the six slots once. SSS has 8 drops: six slots, of which the first 8 - 6 = 2 are
    // doubled.
    for (int slot = 0; slot < std::min(DROPS[rank], IN_SIGHT); ++slot) {
      // One draw walks down the list. With shares of 3000 and 5000, a draw of 4500 passes the
      // first, leaves 1500 and wins the second. A draw of 8200 passes both, and the slot stays
      // empty.
      int place = Chance(10'000);
      for (const auto& drop : drops->list) {
        if (place < drop->basis_point) {
          // A copy, so that doubling the number does not change the table's row.
          game::RewardBase won = *drop;
          if (slot < DROPS[rank] - IN_SIGHT) won.item_num *= 2;
          Pay(won, DROP, bonuses);
          break;
        }
        place -= drop->basis_point;
      }
    }
  }

  // Gives a reward and notes it for the client in one step, so that the two agree. A reward
  // without an item is told with an empty list.
  void Pay(const game::RewardBase& reward, int reason, Json& bonuses) {
    m_Gains.GiveOrKeep(reward, LEFT_COMMENT);
    Json items = Json::array();
    if (reward.item_id > 0) items.push_back({{"id", reward.item_id}, {"qty", reward.item_num}});
    bonuses.push_back({{"reason", reason}, {"fgem", reward.dia}, {"mny", reward.money}, {"items", items}});
  }

  Turn m_Turn;
  // Not owned: the caller's row has to outlive the Result.
  const Quest& m_Quest;
  Gains m_Gains;
};

// A battle that is won may bring the critic to the concert of its event.
void InviteToConcert(const Turn& turn, const Quest& battle) {
  const auto stage = turn.tables.stages->Get(battle.stage_id);
  if (!stage || stage->event_id < 1 || battle.area_type == game::AreaType::CONCERT) return;
  for (const Row<Quest>& node : turn.tables.quests->GetStageAreaList(battle.stage_id, false)) {
    // Asks for the way after the battle's record was written, so the win that opens the concert
    // already counts.
    if (node->area_type == game::AreaType::CONCERT && IsOpen(turn, *node))
      InviteCritic(turn, stage->event_id, stage->stage_id);
  }
}

void Finish(Call& call) {
  const Turn turn = call.MyTurn();
  const Row<Quest> quest = FindQuest(turn, call.Number("quid"));
  Performance& performance = turn.me.performance;
  // Both have to match what Begin left. Since the performance is emptied at the end, sending the
  // same request again is not paid twice.
  Require(performance.quest == quest->quest_id && performance.key == call.Number("key"), INVALID_INPUT,
          "this performance did not begin");
  RequireOpenEvent(turn, *quest);  // one that outlasts its event costs nothing and brings nothing
  // The three stars are packed into bits, so the first and third give 5. The rank is held within 0
  // and SSS because it serves as an index into DROPS.
  const Run run{
      .cleared = call.Number("cl") > 0,
      .stars = (call.Number("star1") & 1) | (call.Number("star2") & 1) << 1 | (call.Number("star3") & 1) << 2,
      .fans = call.Number("fancnt"),
      .rank = std::clamp(call.Number("scrrnk"), 0, game::ScoreRank::SSS),
      .is_tester = call.world.switches.testers,
      .critic = PartFromCritic(turn, call.Number("clboss") > 0)};
  PayForPerformance(turn, run.cleared || quest->is_pickup);
  SeatGuest(call);
  Result result(turn, *quest);
  // A copy and not a reference, since Pay changes the record. It is taken after the price was
  // paid, so putting it back does not undo a run counted there.
  const QuestRecord before = RecordOf(turn, *quest);
  call.reply = result.Pay(run);
  // A node tried alone leaves no clear, stars, rank or fans in the record, while what was paid is
  // kept. This comes before the invitation, which asks whether the way is open.
  if (performance.is_alone) RecordOf(turn, *quest) = before;
  if (run.cleared) InviteToConcert(turn, *quest);
  MoveGuide(call);
  // A concert, a quest that can be played but once and a lost battle all pass 0.
  ThankGuest(call, run.cleared && quest->area_type != game::AreaType::CONCERT && !quest->is_one_time ? 1 : 0);
  result.Tell(call.reply);
  // The name is a reference, so this empties the player's own performance.
  performance = {};
}
const bool FINISH =
    AnswerCall(Prot::Quest_FinishQuest, Finish) && AnswerCall(Prot::Tutorial_FinishQuest, Finish);

Run SkippedRun(const Turn& turn, const Quest& quest, int before) {
  // Works with the fans as they will be after this run: 900 and 50 more of at most 1000 give a
  // share of 0.95, by which the stars are chosen.
  const int fans = std::min(RecordOf(turn, quest).fans + quest.skip_get_fan, quest.max_fan);
  // A quest without a maximum of fans has a share of 0, which avoids dividing by it.
  const float share = quest.max_fan > 0 ? static_cast<float>(fans) / static_cast<float>(quest.max_fan) : 0;
  return {.stars = game::StarsOfSkip(quest, *turn.tables.stars, share),
          .fans = quest.skip_get_fan,
          .rank = game::ScoreRank::S,
          .before = before};
}

// A battle that has once reached rank S need not be played again to be paid.
const bool SKIP = AnswerCall(Prot::Quest_SkipQuest, [](Call& call) {
  const Turn turn = call.MyTurn();
  const Row<Quest> quest = FindQuest(turn, call.Number("quid"));
  const int times = call.Number("cnt");
  const game::MUtility& constants = *turn.tables.constants;
  Require(times > 0 && times <= constants.max_skip_count(), INVALID_INPUT, "too many runs at once");
  Require(quest->area_type != game::AreaType::CONCERT, INVALID_INPUT, "concerts are played");
  // The rank is read through RecordOf, so a picked copy may be skipped by what its stop has
  // reached.
  Require(RecordOf(turn, *quest).rank >= game::ScoreRank::S, INVALID_INPUT, "it has not reached rank S");
  StoreDecks(call);
  // Checks the way, the day's runs and the LP for all runs together, so the loop below need not
  // ask again.
  Begin(turn, *quest, times);
  PayForPerformance(turn);
  SeatGuest(call);
  Result result(turn, *quest);
  result.TakeTickets(times);
  Json runs = Json::array();
  // Each run is worked out after the one before it was paid, so fans grow from run to run and a
  // star is paid only the first time.
  for (int run = 0; run < times; ++run) runs.push_back(result.Pay(SkippedRun(turn, *quest, run)));
  for (int run = 0; run < times; ++run) InviteToConcert(turn, *quest);
  // Sets the reply as a whole, so thanking the guest and telling the result have to follow. The
  // sums here cover all runs, those in the list one each.
  call.reply = {{"skips", std::move(runs)},
                {"cdaddexp", times * quest->card_exp},
                {"cdaddtexp", times * quest->card_trust_exp},
                {"rwdbgmexp", times * quest->bgm_exp}};
  ThankGuest(call, times);
  result.Tell(call.reply);
  turn.me.performance = {};
});

// --- Around them ---

// On one of the stages where the figure walks.
bool HasEarned(const Turn& turn, const game::MWalkCharaSet::One& walker) {
  // One stage with enough listeners will do. Stages marked false in the map are left out.
  return std::ranges::any_of(walker.map, [&](const auto& stage) {
    return stage.second && HasListeners(turn, stage.first, walker.fan);
  });
}

const bool WALK = AnswerCall(Prot::Quest_ReceiveWalkReward, [](Call& call) {
  const Turn turn = call.MyTurn();
  const Row<game::MWalkCharaSet::One> met = turn.tables.walks->Get(call.Number("wlkcrid"));
  Require(met && met->item_id > 0, INVALID_INPUT, "nobody who gives anything");
  Require(call.TestersNumber("force") != 0 || HasEarned(turn, *met), INVALID_INPUT, "too few listeners");
  Gains gains(turn);
  // Whose client has not heard of it asks again.
  if (turn.me.walk_gifts.insert(met->id).second) {
    // Reached only when the id was not among the player's gifts before, so asking again neither
    // gives nor counts anything.
    gains.GiveOrKeep(game::ItemType::ITEM, met->item_id, met->num, "散步時裝不下的謝禮。");
    CountForMissions(turn, Task::Walk_item);
  }
  gains.Tell(call.reply);
  // The client knows by an item that the gift is given, also when the bag was full.
  TellItem(call.reply, turn, met->item_id);
});

}  // namespace

// Marks a quest as cleared without a performance, so it costs no LP and counts no run. Only the
// rewards for clearing are given, not those for stars. The caller owns the gains and has to tell
// them.
void ClearOnce(const Turn& turn, Gains& gains, int quest_id) {
  const Row<Quest> quest = FindQuest(turn, quest_id);
  // Sets the mark and learns its old value in one step, so a second call gives nothing.
  if (std::exchange(RecordOf(turn, *quest).cleared, true)) return;
  for (const auto& reward : turn.tables.first_rewards->Get(quest_id, *turn.tables.quests)) {
    if (reward->rank == 0) gains.GiveOrKeep(*reward, LEFT_COMMENT);
  }
}

}  // namespace sample
