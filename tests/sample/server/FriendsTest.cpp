/*
 * Checks how friendships are asked for, accepted, refused and ended, both between two players and
 * with the islanders, whom the server plays itself. Each request goes through a session and JSON
 * text, and the tests compare the replies with the ties that the players hold. Much depends on
 * time: islanders answer after some hours and give thanks by the day, so the clock is moved
 * between calls.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"

namespace sample {
namespace {

class FriendRulesTest : public testing::Test {
 protected:
  static constexpr std::int64_t START = 1'710'126'000, HOUR = 3600, DAY = 86400;

  FriendRulesTest() {
    engine::clock::UseVirtual(START);
    // The world is a plain member and exists before this body runs, so the clock is set first and
    // the season is kept as of START.
    m_World.KeepSeason();
  }

  Player& Join(const char* name) {
    Player& player = m_World.CreatePlayer(START);
    player.name = name;
    return player;
  }
  // Opens a session for whoever asks, so two players can take turns in one test.
  Json Ask(Player& player, int protocol, std::vector<std::string> others = {}) {
    const Json request = {{"sid", m_World.OpenSession(player)}, {"showIDs", others}};
    return Json::parse(m_World.Answer(protocol, request.dump()));
  }
  std::size_t Friends(Player& player) { return Ask(player, Prot::Friend_FriendList)["friendList"].size(); }

  World m_World{""};
};

TEST_F(FriendRulesTest, TwoPlayersBecomeFriendsAndPart) {
  Player &ann = Join("Ann"), &bo = Join("Bo");
  EXPECT_EQ(Ask(ann, Prot::Friend_SearchFriendPickList, {bo.show_id})["pickList"][0]["name"], "Bo");
  // One wrong name refuses the whole request: Bo, who stands before it, gets no tie either.
  EXPECT_EQ(Ask(ann, Prot::Friend_OrderFriends, {bo.show_id, ann.show_id})["code"], FRIEND_IS_ONESELF);
  EXPECT_TRUE(bo.friends.ties.empty());
  EXPECT_EQ(Ask(ann, Prot::Friend_OrderFriends, {bo.show_id})["code"], OK);
  EXPECT_EQ(Ask(ann, Prot::Friend_AcceptFriends, {bo.show_id})["code"], NOT_ASKING);  // not her own request
  engine::clock::UseVirtual(START + 2 * HOUR);
  // A player has to accept by herself. Only islanders answer when time passes.
  EXPECT_EQ(Friends(ann), 0u);
  EXPECT_EQ(Ask(bo, Prot::Friend_AcceptFriends, {ann.show_id})["code"], OK);
  for (const int marks : {Prot::Menu_GetMenuStatus, Prot::Get_HomeInfo})
    EXPECT_EQ(Ask(ann, marks)["newfr"], 1) << marks;
  bo.cards[1] = {.id = 20000, .skill = 7, .panels = {11, 12}};
  // This is the slot of the card, not its id.
  bo.support_card = 1;
  bo.practice.standings[2].level = 3;
  const Json guest = Ask(ann, Prot::Quest_GetQuestSupporters)["supporters"][0];
  EXPECT_EQ(guest["name"], "Bo");
  EXPECT_EQ(guest["pnids"], Json::array({11, 12}));
  EXPECT_EQ(guest["eskid1"], 7);
  EXPECT_GT(guest["perfbonus"], 0);
  EXPECT_EQ(Ask(ann, Prot::Friend_FriendList)["friendList"][0]["suppnids"], guest["pnids"]);
  EXPECT_EQ(Ask(ann, Prot::Friend_RemoveFriends, {bo.show_id})["code"], OK);
  // Parting works for both sides at once, so Bo has nobody left to remove.
  EXPECT_EQ(Ask(bo, Prot::Friend_RemoveFriends, {ann.show_id})["code"], NOT_FRIENDS);
}

TEST_F(FriendRulesTest, IslandersAnswerAskAndThankOnceADay) {
  Player& me = Join("Ann");
  Ask(me, Prot::Friend_OrderFriends, {"731000001", "731000009"});  // the second has not ridden for days
  engine::clock::UseVirtual(START + 2 * HOUR);
  EXPECT_EQ(Friends(me), 1u);
  // This islander has asked her in the meantime, for only a waiting request can be refused.
  EXPECT_EQ(Ask(me, Prot::Friend_RejectFriends, {"731000003"})["code"], OK);
  EXPECT_TRUE(Ask(me, Prot::Friend_GetOrderedFriendList)["orderedList"].empty());
  EXPECT_EQ(Ask(me, Prot::FriendIncentive_CheckFriendIncentive)["first"], 0);

  engine::clock::UseVirtual(START + 4 * DAY);
  const int points = me.friend_points;
  const Json bonus = Ask(me, Prot::FriendIncentive_CheckFriendIncentive);
  EXPECT_EQ(bonus["supcnt"], 12);
  EXPECT_EQ(bonus["rnk"], 2);
  EXPECT_EQ(bonus["gifts"].size(), 2u);
  // The points told in the reply are those she really got.
  EXPECT_EQ(me.friend_points - points, bonus["frpt"]);
  // A second look on the same day brings nothing.
  EXPECT_EQ(Ask(me, Prot::FriendIncentive_CheckFriendIncentive)["first"], 0);
}

TEST_F(FriendRulesTest, TheOldestRequestGetsTheLastSeat) {
  Player& me = Join("Ann");
  // Nineteen friends leave one seat of twenty. The number of a tie is the end of the islander's
  // id, so 21 belongs to 731000021.
  for (int islander = 1; islander <= 19; ++islander) me.friends.ties[islander] = {Friendship::FRIENDS};
  me.friends.ties[21] = {Friendship::ASKING, START - 1};
  // Asked one second earlier, so this one gets the seat although the request below names it last.
  me.friends.ties[22] = {Friendship::ASKING, START - 2};
  EXPECT_EQ(Ask(me, Prot::Friend_AcceptFriends, {"731000021", "731000022"})["showIDs"],
            Json::array({"731000022"}));
  EXPECT_EQ(Ask(me, Prot::Friend_AcceptFriends, {"731000021"})["code"], OWN_FRIENDS_FULL);
}

}  // namespace
}  // namespace sample
