/*
 * The calls for stories, missions and titles are checked together with the reading of their
 * replies. Send returns the number and body of a call as text; its second argument is the reply,
 * which afterwards lies in connect->m_ResponseJson, where the reading side finds it. The server
 * version changes both what is sent and what is read, so it is set in the middle of a test, just
 * before the part that depends on it.
 */
#include "game/server/calls/StoryCalls.h"

#include "game/server/calls/MissionCalls.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using StoryCallsTest = PlayerTest;

TEST_F(StoryCallsTest, SendChoicesAndFindsAndReadWhatTheyBring) {
  const std::string reply =
      R"({"code":0,"fgem":60,"items":[{"id":3001,"qty":8}],"gifts":[{"slid":4,"type":3,"itid":101}],"bgIDs":[2]})";
  // A quotation mark inside a name must be escaped in the body, and a find without items still
  // sends its empty list.
  EXPECT_EQ(Send(connect->ReadStory(10, 1000, 1, {{"evt\"1", 2, 3}},
                                    {{"evt2", 7, {{3001, 1}}}, {"evt3", 8, {}}}, {{"evt4", 9, {{1, 20}}}}),
                 reply),
            R"(20201 {"type":10,"id":1000,"read":1,"choices":[{"subevt":"evt\"1","swtid":2,"casid":3}],)"
            R"("rwditems":[{"subevt":"evt2","rwdid":7,"items":[{"id":3001,"qty":1}]},)"
            R"({"subevt":"evt3","rwdid":8,"items":[]}],)"
            R"("rwdcmus":[{"subevt":"evt4","rwdid":9,"cmus":[{"crid":1,"cmu":20}]}]})");
  const DBConnect::ReceiveReadStory received(connect->m_ResponseJson);
  EXPECT_EQ(received.fgem, 60);
  EXPECT_EQ(received.items.at(0).qty, 8);
  EXPECT_EQ(received.gifts.at(0).itid, 101);
  // A gift without a comment reads as an empty string.
  EXPECT_EQ(received.gifts[0].cmt, "");
  EXPECT_EQ(received.bgIDs, std::vector{2});
  // The tutorial's form has the same body with its chain and step, 1 and 300, added at the end.
  EXPECT_EQ(Send(connect->TutorialReadStory(10, 0, 0, {}, {}, {}, 1, 300)),
            R"(21906 {"type":10,"id":0,"read":0,"choices":[],"rwditems":[],"rwdcmus":[],)"
            R"("tutchn":1,"tutstep":300})");

  Send(connect->GetStoryChoiceReward(10, 1000),
       R"({"code":0,"read":1,"choices":[{"subevt":"evt1","swtid":2,"casid":3}],)"
       R"("rwditems":[{"subevt":"evt2","rwdid":7}]})");
  const DBConnect::ReceiveGetStoryChoiceReward remembered(connect->m_ResponseJson);
  EXPECT_EQ(remembered.choice.at(0).casid, 3);
  EXPECT_EQ(remembered.item.at(0).subevt, "evt2");
  EXPECT_TRUE(remembered.cmus.empty());
}

TEST_F(StoryCallsTest, OpenAStoryForItems) {
  // The arguments are item, count, type and id, while the body names the type and id of the story
  // first.
  EXPECT_EQ(Send(connect->SendsOpenStory(3301, 2, 40, 7), R"({"code":0,"items":[{"id":3301,"qty":5}]})"),
            R"(20205 {"type":40,"id":7,"items":[{"id":3301,"qty":2}]})");
  EXPECT_EQ(DBConnect::GetOpenStory(connect->m_ResponseJson)->Items.at(0).qty, 5);
  // With a code other than 0 the result is null, even though the reply carries items.
  Send(connect->SendsOpenStory(3301, 2, 40, 7), R"({"code":30000,"items":[{"id":3301,"qty":5}]})");
  EXPECT_FALSE(DBConnect::GetOpenStory(connect->m_ResponseJson));
}

TEST_F(StoryCallsTest, CollectMissions) {
  const std::string reply =
      R"({"code":0,"mny":1,"receivedMissionIDs":[5],"missionCount":2,"itemaddups":[{"id":9,"addup":30}],)"
      R"("unlockedStories":[{"type":20,"id":11}],"missionList":[{"miid":5,"type":20,"prg":3,"stat":2,"rest":60}],)"
      R"("evtptrwdids":[1]})";
  EXPECT_EQ(Send(connect->SendMissionRewards({5, 6}, false), reply),
            R"(20701 {"missionIDs":[5,6],"isAll":0,"noReceivedFlag":0})");
  const auto received = DBConnect::GetMissionRewardsReceive(connect->m_ResponseJson);
  ASSERT_TRUE(received);
  EXPECT_EQ(received->Received, std::vector{5});
  EXPECT_TRUE(received->Unreceive.empty());
  EXPECT_EQ(received->TotalList.at(0).addup, 30);
  EXPECT_EQ(received->Storys.at(0), std::pair(20, 11));
  EXPECT_EQ(received->missionList.at(0).rest, 60);
  EXPECT_EQ(received->EvtPtRwdIds, std::vector{1});
  // The same reply is read a second time: for a server of version 10900 the evtptrwdids in it are
  // ignored.
  ConstData::ServerVersion = 10900;
  EXPECT_TRUE(DBConnect::GetMissionRewardsReceive(connect->m_ResponseJson)->EvtPtRwdIds.empty());
}

TEST_F(StoryCallsTest, WearTitles) {
  // Three titles go out by place, and the 0 keeps the middle one empty.
  EXPECT_EQ(
      Send(connect->SetAchievement({7, 0, 9}, {9})),
      R"(20601 {"achievementID1":7,"achievementID2":0,"achievementID3":9,"achievementClearNewList":[9]})");
  EXPECT_EQ(Send(connect->ClearAllAchievementNewFlag()), R"(20602 {"achievementClearNewList":[],"isAll":1})");
  // For version 12500 there is room for one title: the first is sent and the 9 is dropped.
  ConstData::ServerVersion = 12500;
  EXPECT_EQ(Send(connect->SetAchievement({7, 9})),
            R"(20601 {"achievementID":7,"achievementClearNewList":[]})");

  std::vector<DBConnect::AchievementData> titles{DBConnect::AchievementData(1)};
  Send(connect->GetAchievementList(),
       R"({"code":0,"achievementList":[{"acvid":7,"isGet":1,"isNew":1},{"acvid":8,"isNew":0},{"acvid":9}]})");
  // The result counts the new titles: 7 is marked, 8 has a 0 and 9 has no mark, which makes 1. The
  // list is replaced, not extended, or there would be four entries.
  EXPECT_EQ(DBConnect::GetAchievementListReceive(connect->m_ResponseJson, titles), 1);
  EXPECT_EQ(titles.size(), 3u);
  Send(connect->GetAchievementList(), R"({"code":3,"achievementList":[{"acvid":7,"isNew":1}]})");
  // A failed reply also empties the list, so nothing from the earlier one remains, and its own new
  // title is not counted.
  EXPECT_EQ(DBConnect::GetAchievementListReceive(connect->m_ResponseJson, titles), 0);
  EXPECT_TRUE(titles.empty());
}

}  // namespace
}  // namespace game
