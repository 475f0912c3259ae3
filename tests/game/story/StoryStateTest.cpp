/*
 * Checks what a story remembers between its commands: choices and gained items, costumes and
 * accessories, what a skip has passed over, and which stories were lost while being read. Most
 * tests fill a plain object by hand and read it back, without a stage or a script. What was known
 * before a reading is put in first, since later entries are held against it. The last test runs
 * coroutines for one step and drops them, which stands for a reading that is cut off.
 */
#include "engine/scene/Node.h"
#include "game/server/calls/StoryCalls.h"
#include "game/story/StorySubEvent.h"
#include "game/story/TryStory.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/script/ConditionData.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using ConditionData = StorySubEvent::ConditionData;

class StoryStateTest : public PlayerTest {};

TEST_F(StoryStateTest, ReportsOnlyWhatIsNewInThisReading) {
  StorySubEvent host;
  host.storyID_ = 8000;
  // These two lines are what earlier readings left behind. RefSendData holds the later additions
  // against them and leaves out whatever matches.
  host.AddSelected(8000, "main_8000", 1, 0);
  host.AddProcessed(8000, "main_8000", 2);
  host.AddSelectOption("main_8000", 1, 0);  // chosen before
  host.AddSelectOption("main_8000", 1, 1);
  host.AddSelectOption("main_8000_5", 1, 0);
  host.AddGetItem("main_8000", 2, 8105, 1);  // paid before
  host.AddGetItem("main_8000", 3, 8105, 1);
  host.AddGetItem("main_8000", 3, 7001, 2);
  EXPECT_TRUE(host.CheckSelected(8000, "main_8000", 1, 0));
  EXPECT_FALSE(host.CheckSelected(8000, "main_8000", 1, 1));
  EXPECT_FALSE(host.CheckSelected(9000, "main_8000", 1, 0));

  std::vector<DBConnect::SendReceiveChoice> choices{{"earlier", 0, 0}};
  std::vector<DBConnect::SendRewardItem> items;
  // The new choices are appended, so "earlier" keeps index 0 and the two new ones follow it.
  host.RefSendData(choices, items);
  ASSERT_EQ(choices.size(), 3u);
  EXPECT_EQ(choices[1].subevt, "main_8000");
  EXPECT_EQ(choices[1].casid, 1);
  EXPECT_EQ(choices[2].subevt, "main_8000_5");
  // Each new gain makes an entry of its own, even though both carry the number 3. The second one
  // therefore holds 7001 alone.
  ASSERT_EQ(items.size(), 2u);
  EXPECT_EQ(items[1].rwdid, 3);
  ASSERT_EQ(items[1].items.size(), 1u);
  EXPECT_EQ(items[1].items[0].id, 7001);
  EXPECT_EQ(items[1].items[0].qty, 2);
}

TEST_F(StoryStateTest, ACostumeForEveryoneReplacesThoseOfSome) {
  ConditionData state;
  state.SetCoord(2, 300);
  EXPECT_EQ(state.CheckCoord(2), 300);
  EXPECT_EQ(state.CheckCoord(1), 0);
  // The -1 stands for everyone. It does not only fill the gaps but also overrides the 300 that
  // character 2 had.
  state.SetCoord(-1, 10);
  EXPECT_EQ(state.CheckCoord(2), 10);
}

TEST_F(StoryStateTest, AccessoriesBeginAsTheTableSays) {
  MasterData::Get()->mStoryCharaData = MStoryCharaData::Create("chara_id,acce1,acce2,acce4\n3,0,1,0\n");
  ConditionData state;
  EXPECT_FALSE(state.GetFacePartsStatus(3).acce1Flag_);
  EXPECT_TRUE(state.GetFacePartsStatus(3).acce2Flag_);
  state.SetFaceParts("3", "1", true);
  // There are five accessories, so number 6 changes nothing, and neither does a character that is
  // no number in the next line.
  state.SetFaceParts("3", "6", true);
  state.SetFaceParts("誰", "2", false);
  EXPECT_TRUE(state.GetFacePartsStatus(3).acce1Flag_);
  // Without a row in the table, accessories 1, 4 and 5 count as worn and 2 and 3 do not.
  const auto& stranger = state.GetFacePartsStatus(999);
  EXPECT_TRUE(stranger.acce1Flag_ && !stranger.acce2Flag_ && !stranger.acce3Flag_ && stranger.acce4Flag_ &&
              stranger.acce5Flag_);
}

TEST_F(StoryStateTest, ASkipKeepsTheLastOfEachKind) {
  StorySubEvent::SkipStackData stack;
  stack.SetBGM(5, 0);
  // A volume of 0 is read as "not given" and becomes 100.
  EXPECT_EQ(stack.bgmData_.bgmVol_, 100);
  stack.SetPauseBGM();
  EXPECT_EQ(stack.bgmData_.bgmID_, 5) << "paused, but still the music";
  stack.SetSE(1, 40, 0);
  stack.SetSE(2, 50, 1);
  // The last argument names the slot. The stop takes the place of sound 1 in slot 0, and sound 2
  // in slot 1 is left alone.
  stack.SetSE(-1, 0, 0);
  ASSERT_EQ(stack.seData_.size(), 2u);
  EXPECT_EQ(stack.seData_[0].seID_, -1);
  stack.SetBG("11", "なし", "FF808080", 0, 30, true);
  stack.isSepiaFlag_ = true;
  // Init clears the ID of the place but keeps its brightness.
  stack.Init();
  EXPECT_TRUE(stack.bgData_.bgIDStr_.empty());
  EXPECT_EQ(stack.bgData_.bgBrightnessStr_, "FF808080");
  EXPECT_FALSE(stack.isSepiaFlag_);
  EXPECT_TRUE(stack.seData_.empty());
}

TEST_F(StoryStateTest, AStoryThatIsLostTwiceOpensNoMoreByItself) {
  const auto opens = [&](const char* player, std::int64_t story, bool isLost) {
    UserData::Get()->m_ShowID = player;
    bool isLeftOut = false;
    // The lambdas capture nothing and take what they need as parameters, which are copied into the
    // coroutine's frame. A lost reading waits for something that never comes true.
    const auto read = [](bool isLost) -> Step {
      if (isLost) co_await Until([] { return false; });
    };
    const auto tell = [](bool* isLeftOut, std::int64_t story, Step reading) -> Step {
      *isLeftOut = !co_await TryStory(story, std::move(reading));
    };
    // One step only, then the routine is dropped. A reading that was let in but hangs never gets
    // to write isLeftOut, so false means that the story did open.
    HandRoutine(tell(&isLeftOut, story, read(isLost))).Next();
    return !isLeftOut;
  };
  EXPECT_TRUE(opens("A", 1, true));
  EXPECT_TRUE(opens("A", 1, false)) << "the connection is back";
  // The reading that ended in between has cleared the count, so two more losses are needed before
  // the story is refused.
  EXPECT_TRUE(opens("A", 1, true));
  EXPECT_TRUE(opens("A", 1, true));
  EXPECT_FALSE(opens("A", 1, true));
  EXPECT_TRUE(opens("A", 2, false)) << "another story";
  EXPECT_TRUE(opens("B", 1, false)) << "another player";
}

}  // namespace
}  // namespace game
