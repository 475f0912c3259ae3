// Which story is read first when somebody wants to read one, and what is announced once.
#include "game/player/CharaStatus.h"
#include "game/player/UserData.h"
#include "game/story/data/MCardStory.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MMainStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/select/StoryUnlock.h"
#include "game/util/Kinds.h"
#include "tests/game/ui/DialogStage.h"

namespace game {
namespace {

// The using-declaration lets the test call the search directly, whatever access the base gives it.
class News : public StoryUnlock {
 public:
  using StoryUnlock::SearchReadbleStory;
};

class OpenedStoriesTest : public DialogStage {
 protected:
  OpenedStoriesTest() : DialogStage("opened-stories") {}

  // Puts in a story table made from the rows and three empty ones beside it. Link takes those
  // three by reference, so they have to exist before it runs. The rows must keep the column order
  // of the header.
  void Tell(const std::string& rows) {
    MasterData& master = *MasterData::Get();
    master.mStorySubEventData = MStorySubEventData::Create(
        "id,parent_id,sub_event_name,story_sub_title,chara_id,"
        "lv,chara_story_need_voluntary\n" +
        rows);
    master.mMainStory = std::make_shared<MMainStory>();
    master.mCharaStory = std::make_shared<MCharaStory>();
    master.mCardStory = std::make_shared<MCardStory>();
    master.mStorySubEventData->Link(nullptr, *master.mMainStory, *master.mCharaStory, *master.mCardStory);
  }
};

TEST_F(OpenedStoriesTest, TheFirstUnreadOneComesFirst) {
  // 1, 2 and 3 form a chain, 4 is its own parent, 5 and 6 are each other's, and 7 hangs on 5.
  Tell(
      "2000000001,,a,,1,1,0\n2000000002,2000000001,b,,1,2,0\n2000000003,2000000002,c,,1,3,0\n"
      "2000000004,2000000004,d,,1,4,0\n"
      "2000000005,2000000006,e,,1,5,0\n2000000006,2000000005,f,,1,6,0\n2000000007,2000000005,g,,1,7,0\n");
  const News news;
  const auto first = [&](int wanted) { return news.SearchReadbleStory(StoryType::CHARA, wanted); };
  EXPECT_EQ(first(3), 1);
  UserData::Get()->AddStory(StoryType::CHARA, 1);
  UserData::Get()->ReadStory(StoryType::CHARA, 1);
  EXPECT_EQ(first(3), 2);
  EXPECT_EQ(first(4), 4) << "names itself";
  EXPECT_EQ(first(5), 5) << "two name each other";
  // From 7 the way goes to 5, then 6, whose parent is 5 again; the search must end inside this
  // loop.
  EXPECT_EQ(first(7), 6);
  EXPECT_EQ(first(99), 99) << "unknown";
}

}  // namespace
}  // namespace game
