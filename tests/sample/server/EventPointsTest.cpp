// Points of events, their rewards, and the standings.
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "game/player/QuestReward.h"
#include "game/quest/data/ScoreRank.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Chance.h"

namespace sample {
namespace {

// Plays one rich player through the calendar of events. Skip and Perform are the two ways to
// finish a quest: the first in one call, the second as a start and a finish with time between
// them. Both return the server's reply, and the tests compare it with what the player then holds.
class EventPointsTest : public testing::Test {
 protected:
  static constexpr std::int64_t FIRST_DAY = 1'710'126'000;
  static constexpr int RANK_S = 4;

  EventPointsTest() {
    engine::clock::UseVirtual(FIRST_DAY);
    m_World.emplace("");
    m_World->Start("rich");
    // The pointer is taken after Start and used until the end, so a test here must not start the
    // world anew.
    m_Me = &*m_World->AllPlayers().All().begin()->second;
  }
  // Days are counted from FIRST_DAY, not from the current time, so a second call does not add to
  // the first.
  static void GoToDay(int day) { engine::clock::UseVirtual(FIRST_DAY + day * 86'400); }
  Json Play(int protocol, const Json& request) { return m_World->Play(*m_Me, protocol, request); }
  Json Skip(int quest, int runs = 1, const char* guest = "") {
    // The rank is written into her record directly, so a quest can be skipped that she has never
    // played.
    m_Me->quests[quest].rank = RANK_S;
    return Play(Prot::Quest_SkipQuest, {{"quid", quest}, {"cnt", runs}, {"showID", guest}});
  }
  // The key from the start must come back with the finish. The clock moves between the two calls,
  // so the concert takes that many seconds.
  Json Perform(int quest, int rank = RANK_S, int tickets = 1, int seconds = 0) {
    const int key = Play(Prot::Quest_StartQuest, {{"quid", quest}, {"cctcnt", tickets}})["key"];
    engine::clock::AdvanceVirtual(seconds);
    return Play(Prot::Quest_FinishQuest, {{"quid", quest}, {"key", key}, {"cl", 1}, {"scrrnk", rank}});
  }
  // Makes the card the only one in the battle deck, so no other card adds a bonus. The player must
  // hold it, since the search result is used without a check. The concert deck is not changed.
  void LeadWith(int card_id) {
    const auto card =
        std::ranges::find_if(m_Me->cards, [=](const auto& one) { return one.second.id == card_id; });
    m_Me->decks[m_Me->battle_deck].cards = {card->first};
  }

  std::optional<World> m_World;
  Player* m_Me;
};

TEST_F(EventPointsTest, EachOpenEventPaysItsOwnPointsAndEachRewardOnce) {
  constexpr int BINGO = 2;
  LeadWith(11000);
  for (const auto& [event, day] : {std::pair(1, 0), {3, 6}, {BINGO, 16}, {4, 25}, {5, 27}}) {
    GoToDay(day);
    // The ids follow from the event's number: event 1 has quest 200101, ticket 11011, point 11012
    // and rewards from 101 on.
    const int quest = 200'001 + 100 * event, ticket = 11'001 + 10 * event, point = ticket + 1;
    // Her points begin at nothing, so that the rewards come from the first one on.
    m_Me->items[point] = {};
    const Item tickets = m_Me->items[ticket];
    const int first = 100 * event + 1;
    if (event == BINGO) {  // it pays double, and its points turn the wheel
      // One skip brings 200 points here instead of 100, enough for two rewards at once. The second
      // skip reaches the third and does not repeat the others.
      EXPECT_EQ(Skip(quest)["evtptrwdids"], Json({first, first + 1}));
      EXPECT_EQ(Skip(quest)["evtptrwdids"], Json({first + 2}));
      EXPECT_EQ(m_Me->items[point].ever, 400);
      EXPECT_EQ(m_Me->presents.rbegin()->second.kind, game::ItemType::FRIEND_POINT);
      continue;
    }
    EXPECT_EQ(Skip(quest)["evtptrwdids"], Json({first}));
    EXPECT_EQ(Skip(quest)["evtptrwdids"], Json({first + 1}));
    EXPECT_EQ(m_Me->items[point].ever, 200);
    EXPECT_GT(m_Me->items[ticket].count, tickets.count);
  }
}

TEST_F(EventPointsTest, AnOutfitThatSheHasComesAsJewels) {
  static constexpr int TILE = 11012, COAT = 4, POINTS = 1500, JEWELS = 30;
  const auto reward = [this] {
    m_Me->presents.clear();
    m_Me->events.clear();
    // One point short of the reward, so the next skip crosses 1,500. The record of events is
    // cleared as well, or the second call would find the reward already given.
    m_Me->items[TILE].ever = POINTS - 1;
    const Json gifts = Skip(200101)["gifts"];
    return std::pair(gifts.back()["type"], gifts.back()["itqty"]);
  };
  m_Me->avatars.owned.erase(COAT);
  EXPECT_EQ(reward(), std::pair(Json(game::ItemType::AVATAR), Json(1)));
  m_Me->avatars.Add(COAT);
  EXPECT_EQ(reward(), std::pair(Json(game::ItemType::DIA), Json(JEWELS)));
}

TEST_F(EventPointsTest, TheEventsCardsBringMoreAlsoThatOfTheGuest) {
  constexpr const char* HAS_ONE = "731000007";
  LeadWith(33000);
  EXPECT_EQ(Skip(200101)["skips"][0]["evtptup"]["card"], 30);
  // Her own card gives 30 and the guest's adds 20.
  EXPECT_EQ(Skip(200101, 1, HAS_ONE)["skips"][0]["evtptup"]["card"], 50);

  constexpr int WITH_A_CERTAIN_CARD = 60000006;
  constexpr const char* HAS_THAT = "731000013";
  // Two skips have passed by now, so neither card 33000 nor the first guest moves this mission.
  EXPECT_EQ(m_Me->missions[WITH_A_CERTAIN_CARD].progress, 0);
  Skip(200101, 1, HAS_THAT);
  EXPECT_EQ(m_Me->missions[WITH_A_CERTAIN_CARD].progress, 1);
}

TEST_F(EventPointsTest, ASkipRoundsItsTicketsOnce) {
  // Five tickets and 30 per cent make 6.5, which is rounded down to 6. Rounding each of the five
  // runs by itself would lose the bonus and give 5.
  constexpr int TICKET = 11011, FIVE_AND_THIRTY_PER_CENT = 6;
  LeadWith(33000);
  const int before = m_Me->items[TICKET].count;
  Skip(200101, 5);
  EXPECT_EQ(m_Me->items[TICKET].count - before, FIVE_AND_THIRTY_PER_CENT);
}

TEST_F(EventPointsTest, TheCriticHearsOneConcertAndStaysAway) {
  static constexpr int BATTLE = 200101, CONCERT = 200103, STAGE = 200001;
  // The critic comes by chance. With the first choice taken each time, luck is never the reason
  // why he stays away.
  const FixedChance luck([](int) { return 0; });
  const auto perform = [this] {
    m_Me->items[11011].count = 1000;
    return Perform(CONCERT);
  };
  const auto visits = [this] { return Play(Prot::Quest_GetQuestList, Json::object())["evtboss"]; };
  // Without a visit a concert pays nothing extra.
  EXPECT_EQ(perform()["evtptup"]["boss"], 0);
  const Json visit = Skip(BATTLE)["evtboss"];
  EXPECT_EQ(visit["stageid"], STAGE);
  EXPECT_GT(visit["servicedt"], FIRST_DAY);
  EXPECT_EQ(visits(), Json::array({visit}));
  const Json heard = perform();
  EXPECT_EQ(heard["evtptup"]["boss"], 50);
  // The visit ends at the moment of the concert. Another battle on the same day does not bring him
  // back, although the luck has not changed.
  EXPECT_EQ(heard["evtboss"]["servicedt"], FIRST_DAY);
  Skip(BATTLE);
  EXPECT_TRUE(visits().empty());

  constexpr std::int64_t IN_2099 = 4'070'908'800;
  // A time far ahead must not lock the stage until then. The concert ignores such a visit, and the
  // next battle replaces it with a proper one, equal to the first because the clock has not moved.
  m_Me->critics.concerts[STAGE] = {1, IN_2099, IN_2099};
  EXPECT_FALSE(perform().contains("evtboss")) << "a wrong clock has put the visit there";
  Perform(BATTLE);
  EXPECT_EQ(visits(), Json::array({visit}));

  constexpr int CONCERT_SECONDS = 90;
  // He would leave after 45 seconds, but the concert begins before that and lasts 90, so it still
  // counts.
  m_Me->critics.concerts[STAGE].ends = FIRST_DAY + CONCERT_SECONDS / 2;
  EXPECT_EQ(Perform(CONCERT, RANK_S, 1, CONCERT_SECONDS)["evtptup"]["boss"], 50) << "he hears it to its end";
}

TEST_F(EventPointsTest, AConcertForFiveTicketsPaysFive) {
  static constexpr int CONCERT = 200103, TICKET = 11011, MEMBER = 11000, FIVE_PERFORMANCES = 60000002;
  const auto slot = std::ranges::find(m_Me->cards, MEMBER, [](const auto& one) { return one.second.id; });
  // Concerts use a deck of their own, so LeadWith would not help here.
  m_Me->decks[m_Me->concert_deck].cards = {slot->first};
  m_Me->rank = 30;  // whose next level is far away
  const auto perform = [this](int tickets) {
    // She holds exactly the price, so a count of 0 afterwards shows that every ticket was taken.
    // With money, experience and trust at zero, what she holds is also what this concert paid.
    m_Me->items[TICKET].count = tickets;
    m_Me->money = m_Me->exp = m_Me->trust[MEMBER] = 0;
    const Json told = Perform(CONCERT, RANK_S, tickets);
    EXPECT_EQ(Json({told["rwdmny"], told["addexp"], told["cdaddtexp"]}),
              Json({m_Me->money, m_Me->exp, m_Me->trust[MEMBER]}));
    EXPECT_EQ(m_Me->items[TICKET].count, 0);
    return std::tuple(m_Me->money, m_Me->exp, m_Me->trust[MEMBER]);
  };
  EXPECT_EQ(perform(1), std::tuple(600, 12, 20));
  EXPECT_EQ(perform(5), std::tuple(3000, 60, 100));
  // Counting concerts instead of tickets would leave this at 2.
  EXPECT_EQ(m_Me->missions[FIVE_PERFORMANCES].progress, 5);
}

// The pages of a concert tell of points by themselves. After a battle all is to be seen on the first page,
// whose upper row holds six drops.
TEST_F(EventPointsTest, PointsAreToldOfAfterBattlesAndConcerts) {
  constexpr int BATTLE = 200101, CONCERT = 200103, TILE = 11012;
  using namespace game::QuestRewardReason;
  // Gives the reason of the first bonus that holds the tile, or 0 if there is none. The order of
  // the bonuses therefore matters.
  const auto reason = [](const Json& run) {
    for (const Json& bonus : run["bonuses"]) {
      if (bonus["items"][0]["id"] == TILE) return bonus["reason"].get<int>();
    }
    return 0;
  };
  EXPECT_EQ(reason(Skip(BATTLE)["skips"][0]), DROP);
  m_Me->items[11011].count = 100;
  EXPECT_EQ(reason(Perform(CONCERT)), EVENT_POINT);

  const Json best = Perform(BATTLE, game::ScoreRank::SSS);
  EXPECT_EQ(reason(best), FIRST);
  // Six drops hold eight things: there are no more rows than the page can show, so some of them
  // carry more than one.
  int drops = 0, things = 0;
  for (const Json& bonus : best["bonuses"]) {
    if (bonus["reason"] != DROP) continue;
    ++drops;
    things += bonus["items"][0]["qty"].get<int>();
  }
  EXPECT_EQ(std::pair(drops, things), std::pair(6, 8));
}

TEST_F(EventPointsTest, TheCardWaitsForTheChoiceWhichIsThenFinal) {
  // Lists the cards among her presents, in the order of the slots.
  const auto cards = [this] {
    std::vector<int> given;
    for (const auto& [slot, present] : m_Me->presents) {
      if (present.kind == game::ItemType::CARD) given.push_back(present.thing);
    }
    return given;
  };
  GoToDay(21);
  m_Me->presents.clear();
  // She has the points for the cards, yet the skip only pays what needs no choice.
  m_Me->items[11052].ever = 4500;
  Skip(200501);
  EXPECT_TRUE(cards().empty());
  EXPECT_THROW(Play(Prot::Event_SetEventRewardChoice, {{"openid", 5}, {"choiceid", 3}}), Refusal);
  Play(Prot::Event_SetEventRewardChoice, {{"openid", 5}, {"choiceid", 2}});
  // One choice releases both waiting cards. An unknown choice before it was refused without using
  // it up.
  EXPECT_EQ(cards(), (std::vector{22000, 62000}));
  EXPECT_THROW(Play(Prot::Event_SetEventRewardChoice, {{"openid", 5}, {"choiceid", 1}}), Refusal);
}

TEST_F(EventPointsTest, ASeasonPaysItsPlaceOnceWhenItIsOver) {
  Skip(200101);
  // The season is still running, so there is no place to pay yet.
  EXPECT_TRUE(Play(Prot::Event_CheckEventRankingReward, Json::object())["rwds"].empty());
  GoToDay(5);
  const Json paid = Play(Prot::Event_CheckEventRankingReward, Json::object())["rwds"];
  ASSERT_EQ(paid.size(), 1u);
  // The place that was paid must be the one the standings show for this season.
  EXPECT_EQ(paid[0]["plc"], Play(Prot::Event_GetEventMyRanking, {{"openid", 1}})["ssnRanks"][0]["plc"]);
  EXPECT_EQ(paid[0]["gifts"][0]["itqty"], 30);
  EXPECT_FALSE(Play(Prot::Event_GetEventTotalPoint, {{"openid", 1}})["gifts"].empty());
  // Asking again on the same day pays nothing, so the client may call this whenever it likes.
  EXPECT_TRUE(Play(Prot::Event_CheckEventRankingReward, Json::object())["rwds"].empty());
  GoToDay(23);
  EXPECT_EQ(Play(Prot::Event_CheckEventRankingReward, Json::object())["rwds"].size(), 1u)
      << "that of the whole event, which has left the list";
}

}  // namespace
}  // namespace sample
