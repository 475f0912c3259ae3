// Starts, skips and guests.
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "game/quest/data/MMainQuestArea.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Islanders.h"

namespace sample {
namespace {

// The tests speak to a whole World in JSON, as a client would, but reach into the player through
// Me() to set the scene and to see what was kept. Time stands still unless a test moves the
// virtual clock.
class DeparturesTest : public testing::Test {
 protected:
  DeparturesTest() {
    engine::clock::UseVirtual(NOW);
    // The world is optional so that it can be built here, after the clock is set; as a plain
    // member it would be made before this body runs, in real time.
    m_World.emplace("");
    m_World->Start("rich");
  }
  // A reference to the first player in the world, so changes made through it count for the next
  // request.
  Player& Me() { return *m_World->AllPlayers().All().begin()->second; }
  Json Ask(int protocol, Json request) {
    // Each request opens a session of its own, so tests can move the clock by days between two
    // calls.
    request["sid"] = m_World->OpenSession(Me());
    return Json::parse(m_World->Answer(protocol, request.dump()));
  }
  Json Skip(int quest, int runs, const std::string& guest = "") {
    return Ask(Prot::Quest_SkipQuest, {{"quid", quest}, {"cnt", runs}, {"showID", guest}});
  }
  // A whole run: the key from the start has to go back with the finish. The score rank is the same
  // whether won or lost.
  Json Play(int quest, bool is_won) {
    const Json key = Ask(Prot::Quest_StartQuest, {{"quid", quest}})["key"];
    return Ask(Prot::Quest_FinishQuest,
               {{"quid", quest}, {"key", key}, {"cl", is_won ? 1 : 0}, {"scrrnk", 2}});
  }
  int Order(const std::string& show_id) {
    return Ask(Prot::Friend_OrderFriends, {{"showIDs", {show_id}}})["code"];
  }

  // In seconds; the tests reach other days by adding 86'400 for each.
  static constexpr std::int64_t NOW = 1'710'126'000;
  static constexpr int EXPRESS = 5001, RANK_S = 4;
  std::optional<World> m_World;
};

TEST_F(DeparturesTest, ARefusalCostsNothing) {
  constexpr int THRICE_A_DAY = 102, NEVER_S = 101, OF_A_LATER_EVENT = 200501, CONCERT = 16, PLAIN = 201;
  // NEVER_S is left out on purpose: a stage without the rank must refuse the skip.
  for (const int quest : {THRICE_A_DAY, OF_A_LATER_EVENT, CONCERT, PLAIN}) Me().quests[quest].rank = RANK_S;
  Me().items[EXPRESS].count = 5;
  const int lp = Me().lp;
  EXPECT_EQ(Skip(THRICE_A_DAY, 4)["code"], WRONG_SUM);
  EXPECT_EQ(Skip(NEVER_S, 1)["code"], INVALID_INPUT);
  EXPECT_EQ(Skip(CONCERT, 1)["code"], INVALID_INPUT);
  // Six runs, one more than the five EXPRESS items in hand.
  EXPECT_EQ(Skip(PLAIN, 6)["code"], INVALID_INPUT);
  EXPECT_EQ(Skip(OF_A_LATER_EVENT, 1)["code"], EVENT_END);
  EXPECT_EQ(Ask(Prot::Quest_StartQuest, {{"quid", PLAIN}, {"cctcnt", 2}})["code"], INVALID_INPUT);
  // Compared after all six refusals, so none of them may have taken anything; only then is lp
  // emptied for the last case.
  EXPECT_EQ(Me().lp, lp);
  EXPECT_EQ(Me().items[EXPRESS].count, 5);
  Me().lp = 0;
  EXPECT_EQ(Ask(Prot::Quest_StartQuest, {{"quid", PLAIN}})["code"], NOT_ENOUGH_LP);
}

TEST_F(DeparturesTest, AHardStageWaitsForItsTwin) {
  constexpr int HARD = 5001, END_OF_ITS_TWIN = 16, OPEN_FROM_THE_START = 200151;
  EXPECT_EQ(Ask(Prot::Quest_StartQuest, {{"quid", HARD}})["code"], OK);
  // Halved as a whole number, so an odd stamina rounds down.
  EXPECT_EQ(Me().performance.lp, m_World->AllTables().quests->Get(HARD)->stamina / 2) << "half price";
  // The player starts with this stage done, so the hard one was open above; taking it away must
  // close it.
  Me().quests.erase(END_OF_ITS_TWIN);
  EXPECT_EQ(Ask(Prot::Quest_StartQuest, {{"quid", HARD}})["code"], INVALID_INPUT);
  Me().quests.clear();
  EXPECT_EQ(Ask(Prot::Quest_StartQuest, {{"quid", OPEN_FROM_THE_START}})["code"], OK);
}

TEST_F(DeparturesTest, APickedStopIsOpenOnItsDayAlone) {
  constexpr int PICKED = 1151;
  // A set, because which of the three days is the picked one does not matter, only that both
  // answers occur and no third.
  std::set<int> codes;
  for (int day = 0; day < 3; ++day) {
    engine::clock::UseVirtual(NOW + day * 86'400);
    const Json start = Ask(Prot::Quest_StartQuest, {{"quid", PICKED}});
    codes.insert(start["code"].get<int>());
    if (start["code"] != OK) continue;
    EXPECT_EQ(Me().performance.lp, 0) << "the first run of the day";
    Ask(Prot::Quest_FinishQuest, {{"quid", PICKED}, {"key", start["key"]}, {"cl", 1}, {"scrrnk", 2}});
    // The count is 1 on each open day, so it must not carry over from the day before.
    EXPECT_EQ(Ask(Prot::Quest_GetQuestList, Json::object())["dailyCountList"].back(),
              (Json{{"quid", PICKED}, {"cnt", 1}}));
  }
  EXPECT_EQ(codes, (std::set<int>{OK, NOT_PICKED_TODAY}));
}

TEST_F(DeparturesTest, LostPerformancesLeaveTheWayOnOpen) {
  constexpr int THRICE_A_DAY = 102;
  // Four losses on a stage with three runs a day: if a loss were counted, the fourth start would
  // be refused.
  for (int loss = 0; loss < 4; ++loss) EXPECT_EQ(Play(THRICE_A_DAY, false)["code"], OK) << loss;
}

TEST_F(DeparturesTest, ASkipTeachesTheDeckThatIsSentWithIt) {
  Me().quests[1].rank = RANK_S;
  // Deck 1 holds the card in slot 7, the one that must come back with experience, and avatar 1001,
  // which must be stored with the deck.
  const Json decks = Json::parse(R"([{"deckID":1,"cardSlotIDs":[7],"avatarIDs":[1001]}])");
  const Json cards = Ask(Prot::Quest_SkipQuest, {{"quid", 1}, {"cnt", 1}, {"decks", decks}})["cards"];
  ASSERT_EQ(cards.size(), 1u);
  EXPECT_EQ(cards[0]["slid"], 7);
  EXPECT_GT(cards[0]["exp"], 0);
  EXPECT_EQ(Me().decks[1].avatars, std::vector{1001}) << "in which they come next time, too";
}

TEST_F(DeparturesTest, TheExtraBusBringsTheJewelsOfTheStopOnce) {
  constexpr int STOP = 1101, ITS_EXTRA_BUS = 1151, JEWELS = 20;
  Me().quests[STOP] = {};
  Json list = Ask(Prot::Quest_GetQuestList, Json::object());
  // Moves on a day at a time until the right stop is picked, and leaves the clock there for the
  // runs below. Day 0 was asked just before.
  for (int day = 1; list["dailyQuestPickupID"] != 1; ++day) {
    engine::clock::UseVirtual(NOW + day * 86'400);
    list = Ask(Prot::Quest_GetQuestList, Json::object());
  }
  // Plays the stage through each time it is called, so the order of the three checks matters: the
  // first run takes the 20 jewels, and neither a second run nor the stop itself gives them again.
  const auto jewels = [this](int quest) {
    int sum = 0;
    const Json played = Play(quest, true);
    // Bonuses without jewels lack the field and count as 0.
    for (const Json& bonus : played["bonuses"]) sum += bonus.value("fgem", 0);
    return sum;
  };
  EXPECT_EQ(jewels(ITS_EXTRA_BUS), JEWELS);
  EXPECT_EQ(jewels(ITS_EXTRA_BUS), 0);
  EXPECT_EQ(jewels(STOP), 0);
}

TEST_F(DeparturesTest, AGuestBecomesAFriend) {
  // The guest is the last islander; full is the first whose has_room is false.
  const std::string guest = Islanders().back().ShowId(),
                    full = std::ranges::find(Islanders(), false, &Islander::has_room)->ShowId();
  Me().quests[1].rank = RANK_S;
  EXPECT_EQ(Skip(1, 1, full)["isOrderableFriend"], 0);
  int points = Me().friend_points;
  EXPECT_EQ(Skip(1, 2, guest)["isOrderableFriend"], 1);
  // Two runs with a stranger bring 10 points each. The expected sum is raised in the same step, so
  // the check at the end starts from it.
  EXPECT_EQ(Me().friend_points, points += 2 * 10);

  EXPECT_EQ(Order(guest), OK);
  EXPECT_EQ(Order(guest), ALREADY_ASKED);
  EXPECT_EQ(Order(Me().show_id), FRIEND_IS_ONESELF);
  EXPECT_EQ(Order(full), OTHERS_FRIENDS_FULL);

  // An hour later the request has been accepted, and the new friend heads the list.
  engine::clock::UseVirtual(NOW + 3600);
  const Json first = Ask(Prot::Quest_GetQuestSupporters, {{"quid", 1}})["supporters"].front();
  EXPECT_EQ(first["showID"], guest);
  EXPECT_EQ(first["isFriend"], 1);
  const Json again = Skip(1, 1, guest);
  EXPECT_EQ(again["isOrderableFriend"], 0);
  EXPECT_EQ(again["frcnt"], 1);
  // One run with a friend brings 20, twice what a stranger's did.
  EXPECT_EQ(Me().friend_points, points + 20);
}

}  // namespace
}  // namespace sample
