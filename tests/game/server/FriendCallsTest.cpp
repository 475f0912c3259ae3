/*
 * Checks the calls about other players: lists of friends, requests, progress and thanks. The last
 * test works out a supporter's strength from the keys of a reply and small tables made on the
 * spot. The readers differ in what they take from the same data and in what they give after a
 * refusal or a lost reply.
 */
#include "game/server/calls/FriendCalls.h"

#include "game/card/data/MCard.h"
#include "game/card/data/MCardLimitOverParam.h"
#include "game/card/data/MCardPowerup.h"
#include "game/card/data/MPassiveSkill.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/server/SupporterStrength.h"
#include "game/server/calls/ProfileCalls.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using FriendCallsTest = PlayerTest;

TEST_F(FriendCallsTest, ListPlayersWithTheirTitles) {
  // The time is beyond the range of a signed 32-bit number, so it also checks that the readers
  // keep it whole.
  const std::string players =
      R"([{"showID":"A1","name":"\"code\":9","new":1,"acvid":6,"acvid2":5,"registdt":4102444800},)"
      R"({"showID":"B2","dt":4102444800}])";
  std::vector<DBConnect::FriendData> list;
  ConstData::ServerVersion = 12500;
  Send(connect->PickFriendList(), R"({"code":0,"friendList":)" + players + "}");
  // Gives 1 although two players are listed, as only the first is marked new.
  EXPECT_EQ(DBConnect::GetFriendListReceive(connect->m_ResponseJson, list), 1);
  ASSERT_EQ(list.size(), 2u);
  EXPECT_EQ(list[0].name, "\"code\":9");
  EXPECT_EQ(list[0].cusdt, 4'102'444'800);
  EXPECT_EQ(list[1].dt, 4'102'444'800);
  EXPECT_EQ(Send(connect->PickSearchFriendList("x\"]"), R"({"code":0,"pickList":)" + players + "}"),
            R"(20308 {"showIDs":["x\"]"]})");
  DBConnect::GetSearchFriendListReceive(connect->m_ResponseJson, list);
  // From the same players the search reader takes acvid alone, and leaves cusdt at 0 where the
  // friend list filled it from registdt.
  EXPECT_EQ(list.at(0).acvids, std::vector{6});
  EXPECT_EQ(list[0].cusdt, 0);
  Send(connect->PickRecommendedList(), R"({"code":1,"pickList":)" + players + "}");
  DBConnect::GetRecommendedListReceive(connect->m_ResponseJson, list);
  // The list still held the players of the search. A refused call must clear it, even though its
  // reply brings players.
  EXPECT_TRUE(list.empty());
}

TEST_F(FriendCallsTest, ALostRequestIsNoSuccess) {
  EXPECT_EQ(Send(connect->SendAcceptFriends("A1"), R"({"code":16005,"showIDs":["B2"]})"),
            R"(20303 {"showIDs":["A1"]})");
  std::vector<std::string> accepted;
  EXPECT_EQ(DBConnect::GetAcceptFriendsReceive(connect->m_ResponseJson, &accepted),
            DBConnect::FRIEND_RESULT::TARGET_FRIEND_COUNT_OVER);
  // The ids are read although the code is an error, so the caller can learn who was accepted all
  // the same.
  EXPECT_EQ(accepted, std::vector<std::string>{"B2"});
  // Uses up all three tries. The reader then has no code to go by and must not take that for 0.
  for (int tries = 0; tries < 3; ++tries) ReplyRaw("");
  Run(connect->SendOrderFriends("A1"));
  EXPECT_EQ(DBConnect::GetOrderFriendsReceive(connect->m_ResponseJson),
            DBConnect::FRIEND_RESULT::ARGUMENT_ERROR);
}

TEST_F(FriendCallsTest, ReadProgressAndThanks) {
  Send(connect->PickPlayingProgress(),
       R"({"code":0,"charaStories":[{"id":1,"opncnt":2},{"id":1,"opncnt":3}],"prfcdslid":5,"supcdslid":4})");
  const auto progress = DBConnect::GetPlayingProgressReceive(connect->m_ResponseJson);
  // Story 1 comes twice and the later count wins.
  EXPECT_EQ(progress->Stories.Get(1), 3);
  EXPECT_EQ(progress->supcdslid, 4);

  EXPECT_EQ(Send(connect->SendCheckFriendIncentive(), R"({"code":0,"first":1,"rnk":2,"gifts":[{"itid":5}]})"),
            R"(22400 {"forceReceive":0})");
  EXPECT_EQ(DBConnect::GetCheckFriendIncentiveReceive(connect->m_ResponseJson)->gifts.at(0).itid, 5);
  Send(connect->SendCheckFriendIncentive(), R"({"code":0,"result":1,"first":1})");
  // A result of 1 means nothing to show, whatever else the reply holds.
  EXPECT_FALSE(DBConnect::GetCheckFriendIncentiveReceive(connect->m_ResponseJson));
}

// Melody 1001 × 1.1 + 5 = 1106, with panels 1116, with the skill at level 3 × 1.2 = 1339
// Rhythm  200 + 5 = 205, with the equipped skill 212
// Harmony 300 × 1.5 + 5 = 455, with panels 460
// From practice 558 + 102 + 230, from the weakest campaign 5 % of 1339, 10 % of 212 and of 460
TEST_F(FriendCallsTest, StrengthOfASupporter) {
  MasterData& tables = *MasterData::Get();
  tables.mCard = MCard::Create(
      "card_id,melody,rhythm,harmony,limit_over_type,passive_skill\n7,1001,200,300,4,1\n8,1,2,3,0,0\n");
  tables.mCardLimitOverParam =
      MCardLimitOverParam::Create("type,limitover,param1_add_rate,param3_add_rate,param3_add\n4,2,10,50,5\n");
  tables.mSkillRoad = std::make_shared<MSkillRoadGroup>();
  // Only card 7 gets panels. Panel 3 has large values so that counting it without being open would
  // show at once.
  tables.mSkillRoad->Load(
      *tables.mCard->Get(7),
      "panel_id,param1_plus,param3_plus,lvup_passive_skill\n1,10,0,2\n2,0,5,0\n3,99,99,9\n");
  tables.mPassiveSkill = MPassiveSkill::Create("id,skill_factor,attr\n1,5,0\n2,6,0\n3,6,1\n");
  tables.mPassiveSkill->Link(
      *MSkillFactor::Create("id,melody_rate,melody_rate_grow,rhythm_fix\n5,10,5,\n6,,,7\n"));
  tables.mCardPowerup = nullptr;

  // Panel 1 adds 2 levels to the skill's 1, giving 10 + 2 × 5 = 20 % on melody. Panel 50 is in no
  // table and is passed over. Practice adds half of each value with panels but before skills,
  // rounded down: 1116, 205 and 460 give 558, 102 and 230.
  const std::string card = R"("supcdlv":1,"suplmov":2,"suppnids":[1,2,50],"perfbonus":500)";
  const auto strength = [&](const std::string& keys) { return SupporterStrength(Json("{" + keys + "}")); };
  EXPECT_EQ(strength(R"("supcdid":7,"supeskid1":2,)" + card), 1339 + 212 + 460 + 890);
  // Skill 3 has the same factor as skill 2 but another attr, so rhythm stays at 205.
  EXPECT_EQ(strength(R"("supcdid":7,"supeskid1":3,)" + card), 1339 + 205 + 460 + 890);
  // Card 8 has no panels, limit over or skill, which leaves 1 + 2 + 3.
  EXPECT_EQ(strength(R"("supcdid":8,"supcdlv":1,"suppnids":[1])"), 6);
  // Card 9 is not in the table and counts 0.
  EXPECT_EQ(strength(R"("supcdid":9,"supcdlv":1)"), 0);

  const std::string campaigns =
      "card_id,melody_rate,rhythm_rate,harmony_rate,main_quest,local_quest,event_quest,start_date,end_date\n"
      "7,10,10,10,1,0,0,2024/03/01,2024/04/01\n7,5,50,10,0,1,0,2024/03/01,2024/04/01\n";
  tables.mCardPowerup = MCardPowerup::Create(campaigns);
  // Neither row covers event quests, so the sum stays at 1339 + 212 + 460 + 890.
  EXPECT_EQ(strength(R"("supcdid":7,"supeskid1":2,)" + card), 2901) << "not in events";
  // The new row switches the bonus on, but its 20 % is not used: each rate is the lowest of all
  // three rows, 5 for melody and 10 for the others. That gives 66, 21 and 46 after rounding down.
  tables.mCardPowerup = MCardPowerup::Create(campaigns + "7,20,20,20,0,0,1,2024/03/01,2024/04/01\n");
  EXPECT_EQ(strength(R"("supcdid":7,"supeskid1":2,)" + card), 2901 + 66 + 21 + 46);
}

}  // namespace
}  // namespace game
