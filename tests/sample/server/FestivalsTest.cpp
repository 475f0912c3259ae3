// Whether the events last for somebody who comes every day, and leave her something to come back for.
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventPointReward.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/data/MItem.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/util/Kinds.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/EventPoints.h"
#include "sample/server/rules/Items.h"
#include "tests/sample/server/RulesTest.h"

namespace sample {
namespace {

using EventRun = game::Row<game::MEventSchedule::One>;

// Plays the events as a diligent player would, over whole weeks of the virtual clock. NextEvent
// picks the event, Play finishes one quest of it, and HasAllRewards tells when there is nothing
// left to win. The tests thus check the numbers in the tables rather than single calls.
class FestivalsTest : public RulesTest {
 protected:
  static constexpr int PLAYS_A_DAY = 8, DAY = 86'400;
  static constexpr int FESTIVAL = 1, BINGO_NIGHT = 2, LOST_PROPERTY = 3, SEAT_FOR_TWO = 4, FESTIVAL_AGAIN = 5;

  FestivalsTest() { Begin("done"); }

  const Tables& AllTables() const { return m_World->AllTables(); }
  // Made anew for each use, because it carries the time of the call.
  Turn Now() { return {AllTables(), Me(), clock::UnixSeconds()}; }
  bool HasAllRewards(int event) {
    // Compares with the last reward alone, which needs a list ordered by rising points.
    return EventPointsOf(Now(), event) >= AllTables().point_rewards->GetList(event).back()->point;
  }

  // She gives herself to the event that ends first, until she has its last reward.
  EventRun NextEvent() {
    // The tables hold calendar time, so the offset is added before comparing with them.
    const game::Date now(clock::UnixSeconds() + CALENDAR_SECONDS);
    std::vector<EventRun> runs = AllTables().event_runs->GetOpendSchedule(now);
    std::ranges::sort(runs, {}, [this](const EventRun& run) {
      // False sorts before true, so finished events go to the end, and among the others the
      // earliest end wins. At least one event must be open, since the front is taken unchecked.
      return std::tuple(HasAllRewards(run->event_id), run->event_end, run->event_id);
    });
    return runs.front();
  }

  // Its concert for a ticket, or else the latest battle that is open.
  void Play(int event) {
    constexpr int FIRST_STAGE = 200'000, RANK_S = 4, FANS = 12;
    const bool has_ticket = HeldItems(Now(), AllTables().events->Get(event)->ticket_id) > 0;
    int quest = 0;
    for (const auto& node : AllTables().quests->GetStageAreaList(FIRST_STAGE + event, false)) {
      // A quest is open when the last one picked has been cleared, and the first is always open.
      // With two cleared battles and a ticket the walk goes on to the concert behind them; without
      // a ticket it passes over the concert and keeps the second battle.
      const bool is_open = quest == 0 || Me().quests[quest].cleared;
      if (is_open && (has_ticket || node->area_type != game::AreaType::CONCERT)) quest = node->quest_id;
    }
    const Json key = Ask(Prot::Quest_StartQuest, {{"quid", quest}})["key"];
    // A failure here leaves only this function, and the test itself goes on. Such a check also
    // requires that Play returns nothing.
    ASSERT_EQ(CodeOf(Prot::Quest_FinishQuest,
                     {{"quid", quest}, {"key", key}, {"cl", 1}, {"fancnt", FANS}, {"scrrnk", RANK_S}}),
              OK);
  }
};

TEST_F(FestivalsTest, EightPlaysADayReachTheLastRewardInTheLastThird) {
  constexpr int DAYS = 28;
  std::map<int, double> reached;  // after which part of the event
  // Time moves only between days, so all eight plays of a day happen at the same moment.
  for (int day = 0; day < DAYS; ++day, clock::AdvanceVirtual(DAY)) {
    for (int play = 0; play < PLAYS_A_DAY; ++play) {
      const EventRun run = NextEvent();
      Play(run->event_id);
      const game::Date now(clock::UnixSeconds() + CALENDAR_SECONDS);
      if (HasAllRewards(run->event_id))
        reached.try_emplace(run->event_id, now.SubSecond(run->event_start) * 1.0 /
                                               run->event_end.SubSecond(run->event_start));
    }
  }
  for (const int event : {FESTIVAL, LOST_PROPERTY, SEAT_FOR_TWO}) {
    // Checked first, because reading a missing entry would add it with 0.
    ASSERT_TRUE(reached.contains(event)) << event;
    EXPECT_GT(reached[event], 2.0 / 3) << event;
  }
}

TEST_F(FestivalsTest, EachEventCanBeFinishedByItself) {
  for (const int event : {FESTIVAL, BINGO_NIGHT, LOST_PROPERTY, SEAT_FOR_TWO, FESTIVAL_AGAIN}) {
    const EventRun run = AllTables().event_runs->Get(event);
    const std::int64_t begins = UnixOf(run->event_start);
    for (int day = 0; day < run->event_end.SubSecond(run->event_start) / DAY; ++day) {
      // The clock is set from each event's own start, wherever the event before it has left off.
      // One player goes through them all, but her plays on these days go to this event alone.
      clock::UseVirtual(begins + day * DAY);
      for (int play = 0; play < PLAYS_A_DAY; ++play) Play(event);
    }
    EXPECT_TRUE(HasAllRewards(event)) << event;
  }
}

TEST_F(FestivalsTest, TheStoriesOfAllEventsAreListedFromTheFirstDayOn) {
  const game::Date now(clock::UnixSeconds() + CALENDAR_SECONDS);
  EXPECT_EQ(AllTables().event_runs->GetEventStorySort(now),
            (std::vector{FESTIVAL, BINGO_NIGHT, LOST_PROPERTY, SEAT_FOR_TWO, FESTIVAL_AGAIN}));
}

TEST_F(FestivalsTest, NoPurseBuysAWholeCounterInTheNextSeason) {
  for (const int event : {FESTIVAL, SEAT_FOR_TWO, FESTIVAL_AGAIN}) {
    const auto counter = AllTables().trade_groups->GetEventGroup(event);
    int price = 0;  // of what comes again each season
    for (const auto& goods : AllTables().trades->Rows()) {
      // Goods that give neither a card nor an item are left out of the sum.
      const bool comes_again = goods->dst_card_id > 0 || goods->dst_item_id > 0;
      // The price of buying the goods up to their limit: five pieces at 300 add 1,500.
      if (goods->group_id == counter->group_id && comes_again) price += goods->limit * goods->src_item_qty;
    }
    EXPECT_GT(price, 9'999) << counter->name;
  }
}

}  // namespace
}  // namespace sample
