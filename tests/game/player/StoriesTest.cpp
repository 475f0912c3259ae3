/*
 * Tests which stories are open, unread or read, and the counts kept beside them. An index table is
 * linked into the tables by kind, the server's lists or a campaign then open stories in the
 * player's openStory, and reading changes both their state and the counts. The tables must be
 * linked before stories are loaded or opened, because they tell part, chapter, parent and release
 * date. The last tests use the containers and the word list directly.
 */
#include "game/event/data/MEventList.h"
#include "game/player/OpendStory.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MCardStory.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MMainStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

constexpr int MAIN = StoryType::MAIN;

class StoriesTest : public PlayerTest {
 protected:
  // The kind and number of each story stand in its id: 10 00000001.
  void Stories(std::string index) {
    // Link fills these three empty tables from the index, so the tests describe their stories in
    // one place.
    tables->mMainStory = std::make_shared<MMainStory>();
    tables->mCharaStory = std::make_shared<MCharaStory>();
    tables->mCardStory = std::make_shared<MCardStory>();
    tables->mStorySubEventData = MStorySubEventData::Create(std::move(index));
    tables->mStorySubEventData->Link(nullptr, *tables->mMainStory, *tables->mCharaStory, *tables->mCardStory);
  }
  std::vector<int> OpenMainStories() const {
    // Gives the short numbers that are the keys of the table, while the question itself takes the
    // whole story_id.
    return tables->mMainStory->KeysWhere(
        [&](const MMainStory::One& one) { return user->IsOpenStory(MAIN, one.story_id); });
  }

  MasterData* tables = MasterData::Get();
};

TEST_F(StoriesTest, CountsWhatIsNew) {
  Stories(
      "id,part_id,chapter_id,episode_id,movie_id,event_id,campaign_id,parent_id\n"
      "1000000001,1,0,1,0,0,0,\n1000000002,1,1,1,5,0,0,\n1000000003,1,1,2,7,0,0,\n1000000004,1,1,3,0,0,0,\n"
      "4000000101,0,0,0,0,1,0,\n4000000201,0,0,0,0,2,0,\n4000000202,0,0,0,0,2,0,\n"
      "4100000001,0,0,0,0,0,8,\n4100000002,0,0,0,0,0,8,4100000001\n");
  tables->mEventList = MEventList::Create("id,type\n1,1\n2,4\n");
  // The numbers lack the kind, so 3 under type 10 is story 1000000003. Of the main stories 3 and 4
  // count as unread: 1 belongs to chapter 0, 2 is read and 999 has no row.
  user->LoadStoryDB(Json(
      R"({"stories":[{"type":10,"notRead":[1,3,4,999],"read":[2]},{"type":50,"notRead":[1]},
                     {"type":40,"notRead":[101,201,202]},{"type":41,"notRead":[2]}]})"));
  EXPECT_EQ(user->GetUnread(MAIN), 2) << "the prologue is no news";
  EXPECT_EQ(user->GetEventUnread(), 3);
  // Stories 201 and 202 belong to event 2, whose type is 4. They are in the 3 of the events above
  // but not in this sum.
  EXPECT_EQ(user->GetNewReadAllStory(), 2 + 1 + 1) << "without duets";
  // The movie of story 2, which is read. Story 3 has movie 7, which takes over once that story is
  // read too.
  EXPECT_EQ(user->GetMovieOpenId(MAIN), 5);
  EXPECT_TRUE(user->IsReadStory(std::int64_t{1000000002}));
  EXPECT_FALSE(user->IsReadStory(MAIN, 3));
  EXPECT_EQ(OpenMainStories(), (std::vector{1, 2, 3, 4}));
  EXPECT_TRUE(user->IsOpenStory(StoryType::CANPAIGN, 1)) << "the one that follows it is open";

  user->ReadStory(MAIN, 3);
  // Reading again must not lower the counts a second time.
  user->ReadStory(MAIN, 3);
  EXPECT_EQ(user->GetUnread(MAIN), 1);
  EXPECT_EQ(user->GetNewReadAllStory(), 3);
  EXPECT_EQ(user->GetMovieOpenId(MAIN), 7);
  user->OpenStory(MAIN, 3, false);
  EXPECT_FALSE(user->IsReadStory(MAIN, 3)) << "opening makes it unread";
}

TEST_F(StoriesTest, OpensOnlyInChaptersThatAreThere) {
  // The date has to be in place while the tables are read, since it makes character story 2001 one
  // of the year 2099. It is taken away again right after.
  SetReleaseDates([](int) { return Date("2099/01/01"); });
  Stories("id,card_id,chara_id,chara_story_release_date\n3000013001,13000,0,\n2000002001,0,2,2\n");
  SetReleaseDates(nullptr);
  user->OpenStory(StoryType::CARD, 13001, false);
  EXPECT_FALSE(user->openStory.Contains(StoryType::CARD));
  // With true the kind gets an entry, but still no chapter, so the story stays closed. AddStory
  // below creates the chapter as well.
  user->OpenStory(StoryType::CARD, 13001, true);
  EXPECT_TRUE(user->openStory.Get(StoryType::CARD)->m_Dict.IsEmpty());
  user->AddStory(StoryType::CARD, 13001);
  EXPECT_EQ(user->getOpenCardStory(13000, 13001), 1);
  EXPECT_EQ(user->getOpenCardStory(13000, 13002), 0);
  user->AddStory(StoryType::CHARA, 2001);
  EXPECT_FALSE(user->IsOpenStory(StoryType::CHARA, 2001)) << "not released";
}

TEST_F(StoriesTest, TellsWhichStoriesWaitAfterAQuest) {
  Stories(
      "id,part_id,chapter_id,open_area\n1000000005,1,1,2\n1000000006,1,1,1\n1000000007,1,1,0\n"
      "1000000008,1,1,3\n1009000002,1,1,1\n1000000009,1,1,1\n");
  tables->mMainQuest = MMainQuest::Create("type,stage_id\n1,1\n");
  tables->mMainQuestArea = MMainQuestArea::Create("quest_id,stage_id,area_id\n1,1,1\n2,1,2\n3,1,3\n");
  user->ClearMap(1, 0, 1);
  user->ClearMap(2, 0, 1);
  // Areas 1 and 2 are cleared. Area 1 gives 6 and 9, then area 2 gives 5, though 5 stands first in
  // the table. Story 7 names no area, 8 waits for area 3, and 9000002 is left out although its
  // area is cleared.
  EXPECT_EQ(user->CheckOpendMainStory(), (std::vector{6, 9, 5}));
}

TEST_F(StoriesTest, ACampaignOpensAChapterEpisodeByEpisode) {
  Stories(
      "id,part_id,chapter_id,episode_id\n1000000011,1,1,1\n1000000021,1,2,1\n1000000022,1,2,2\n"
      "1000000029,1,2,10001\n1000000031,1,3,1\n");
  const std::int64_t now = Util::SvrDate().GetUnixTime();
  // The first campaign covers chapter 2 of part 1 for ten minutes. The second names no chapter and
  // so reaches chapter 3 as well, but for one minute. The third is for part 2, which has no
  // stories here.
  const std::string campaigns = Format(
      R"({"generalCampaignList":[{"type":7,"param1":1,"param2":2,"enddt":{0}},{"type":7,"param1":1,"enddt":{1}},)"
      R"({"type":7,"param1":2,"enddt":{0}}]})",
      now + 600, now + 60);
  user->LoadStoryDB(Json(R"({"stories":[{"type":10,"notRead":[11]}]})"));
  user->LoadGeneralCampaignListDB(Json(campaigns));
  EXPECT_EQ(user->GetGeneralCampaignStoryOpenChapters(MAIN), (std::vector{2, 3}));
  EXPECT_EQ(OpenMainStories(), std::vector{11});
  user->ReadStory(MAIN, 11);
  // Reading 11 opens the first episode of chapter 2. In the same way 22 waits for 21, and 31 for
  // the end of chapter 2.
  EXPECT_EQ(OpenMainStories(), (std::vector{11, 21}));
  EXPECT_EQ(user->GetNewReadAllStory(), 1);
  user->ReadStory(MAIN, 21);
  user->ReadStory(MAIN, 22);
  // Story 29 with episode 10001 is not opened, and chapter 3 does not wait for it.
  EXPECT_EQ(OpenMainStories(), (std::vector{11, 21, 22, 31}));

  // What was read stays when its campaign is over.
  SetCalendar("2024/03/05 12:01:00");
  // The minute is over in this very second. Story 31 was open but unread, so it closes, and
  // nothing new is left to count.
  user->UpdateOpenStoryByGeneralCampaign();
  EXPECT_EQ(OpenMainStories(), (std::vector{11, 21, 22}));
  EXPECT_FALSE(user->openStory.Get(MAIN)->m_Dict.Contains(3)) << "an empty chapter goes";
  EXPECT_EQ(user->GetNewReadAllStory(), 0);
}

// The counts run along with what is added and read, faults of the caller included.
TEST_F(StoriesTest, KeepsRunningCounts) {
  OpendStory stories;
  EXPECT_TRUE(stories.Add(1, 5, false, 1));
  // The second Add of the same story is refused, so m_NewCount stays at 1. Story 6 comes with 0
  // and raises the unread count but not the new one.
  EXPECT_FALSE(stories.Add(1, 5, false, 1));
  EXPECT_FALSE(stories.Add(1, 6, false, 0));
  EXPECT_EQ(stories.m_NewCount, 1);
  EXPECT_EQ(stories.UnReadCnt(), 2);
  stories.Open(1, 6, 100);
  EXPECT_EQ(stories.UnReadCnt(), 1);
  // Neither chapter 2 nor story 7 was added before; reading creates both, with 2 as the value for
  // read.
  stories.Read(2, 7);
  EXPECT_EQ(stories.m_Dict.Get(2).GetOpenVal(7), 2);
  EXPECT_EQ(stories.ChapterReadInfo(1), -1);
  EXPECT_EQ(stories.ChapterReadInfo(2), 0);
  EXPECT_TRUE(stories.IsRead(7));
  stories.Add(1, 5, true, 1);
  EXPECT_EQ(stories.m_NewCount, 0);
  EXPECT_FALSE(stories.IsRead(5));

  OpendVoice voices;
  // With voices, false leaves the entry read, whereas a story added with false is unread. Reading
  // it once more must not push the count below 0.
  EXPECT_TRUE(voices.Add(1, 3, false));
  EXPECT_TRUE(voices.IsRead(1, 3));
  voices.Read(1, 3);
  EXPECT_EQ(voices.ChapterNewCount(1), 0);
}

TEST_F(StoriesTest, LearnsEachWordOnce) {
  // The result holds the words that were new, so the second 3 is missing here and the 5 in the
  // next call.
  EXPECT_EQ(user->dictionaryWordAdd({3, 5, 3}), (std::vector{3, 5}));
  EXPECT_EQ(user->dictionaryWordAdd({5, 6}), std::vector{6});
}

}  // namespace
}  // namespace game
