/*
 * Checks how the story's tables are built from CSV text: how keys are split, which values stand in
 * for empty or unreadable cells, and in what order lists come back. The tests write small tables
 * inline and look at the rows that result. A faulty key makes a whole table fail, while a faulty
 * cell elsewhere mostly falls back to a default. The index of sub events also fills the main,
 * character and card tables through Link, which takes some titles from a separate list.
 */
#include "game/story/data/MCardStory.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MExtraStory.h"
#include "game/story/data/MMainStory.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/data/MStoryExchangeData.h"
#include "game/story/data/MStoryGetItemData.h"
#include "game/story/data/MStoryInfoListData.h"
#include "game/story/data/MStoryMaterialData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

template <class Rows>
std::vector<int> Ids(const Rows& rows) {
  std::vector<int> ids;
  for (const auto& row : rows) ids.push_back(row->subEventID_);
  return ids;
}

TEST(StoryIndex, SplitsKeysAndFillsTheTablesOfItsKinds) {
  const auto titles = MStoryInfoListData::Create("id,title,sub_title\n2000002001,安靜時價,a;b;\n");
  // The semicolon at the end counts, so a third, empty name follows "a" and "b".
  EXPECT_EQ(titles->Get(20, 2001)->subEventName, (std::vector<std::string>{"a", "b", ""}));
  // A key is the kind times 100000000 plus the number: 2000002001 is kind 20, number 2001. Kind 99
  // is filed under 90, which is why debug is found there and not by its full key.
  const auto index = MStorySubEventData::Create(
      "id,parent_id,sub_event_name,story_sub_title,chara_id,card_id,lv\n"
      "1000001000,1000000000,main_1000,遲到,,,\n"
      "2000002001,,chara_2001,,2,,1\n"
      "3000013001,,card_13001,日常・怕黑的燈塔_13001,1,13000,\n"
      "9900000001,,debug,,,,\n");
  MMainStory main;
  MCharaStory chara;
  MCardStory card;
  index->Link(titles.get(), main, chara, card);

  EXPECT_EQ(index->Get("main_1000")->id_, "10-1000");
  EXPECT_EQ(index->Get("main_1000")->parentID_, "10-0");
  EXPECT_EQ(index->Get(90, 1)->subEventName_, "debug");  // kinds end at the system's
  EXPECT_EQ(index->GetEventTypeAndID(9900000001), nullptr);
  // 9 * 100000000 + 100001000 gives 1000001000, the key of main_1000. Looking up the sum alone
  // would find the wrong story.
  EXPECT_EQ(index->Get(9, 100001000), nullptr);  // no story of another kind, though the sum is the same

  EXPECT_EQ(main.GetAll().Count(), 1u);
  EXPECT_EQ(main.Get(1000)->storySubTitle, "遲到");
  // The row has no subtitle of its own, so Link takes the title that the list holds for 20 and
  // 2001.
  EXPECT_EQ(chara.Get(2, 1)->storySubTitle, "安靜時價");
  EXPECT_EQ(card.GetForCardId(13000)->GetCardStoryTitle(), "怕黑的燈塔");
}

TEST(StoryIndex, ARepeatedMainStoryFailsTheTableWithItsLine) {
  MStorySubEventData::Reading reading("id,sub_event_name\n\n1000000000,a\n1000000000,b\n1000001000,c\n");
  EXPECT_TRUE(reading.Continue(100));
  // Asking again after the reading has come to its end must give the same answer.
  EXPECT_TRUE(reading.Continue(100));
  EXPECT_EQ(reading.Result(), nullptr);
  EXPECT_EQ(reading.Faults()[0].line, 4);
}

TEST(StoryIndex, ListsOfEventsAndCampaigns) {
  const auto index = MStorySubEventData::Create(
      "id,event_id,campaign_id,campaign_group_id,thumbnail_id,open_area,item_release_flag,release_item_id\n"
      "4000000103,1,,,0,9,1,\n4000000101,1,,,5,9,,77\n4000000102,1,,,6,,1,77\n"
      "4100000001,,7,,,,,\n4100000002,,3,7,,,,\n4100000003,,7,3,,,,\n");
  // Events are listed from the highest number down, whatever the order of the lines. The thumbnail
  // is the first in that order that is not 0: 103 has 0, so the 6 of 102 wins over the 5 of 101.
  EXPECT_EQ(Ids(index->GetEventList(1)), (std::vector<int>{103, 102, 101}));
  EXPECT_EQ(index->GetThumbnailID(1), 6);
  EXPECT_EQ(Ids(index->GetQuestClearOpenStory(9)), (std::vector<int>{101, 103}));
  // A group takes precedence over the campaign: story 2 belongs to 7 through its group, and story
  // 3 is left out because its group is 3, although its campaign is 7.
  EXPECT_EQ(Ids(index->GetCanpaignGroupList(7)), (std::vector<int>{2, 1}));
  // The flag decides whether an item is needed at all. With the flag and no item the caller's
  // default is used, without the flag the result is 0 even if the row names an item.
  EXPECT_EQ(index->Get(40, 103)->ReleaseItemId(10001), 10001);
  EXPECT_EQ(index->Get(40, 101)->ReleaseItemId(10001), 0);
  EXPECT_EQ(index->Get(40, 102)->ReleaseItemId(10001), 77);
}

TEST(CardStory, TakesItsSubtitleApart) {
  struct Case {
    const char *subtitle, *type, *title, *id;
  };
  // The text is cut at both ・ and _, and empty pieces are dropped. The first piece is the type,
  // the second the title and the last the ID, so a single piece is type and ID at once and leaves
  // the title empty.
  for (const Case& c : {Case{"日常・怕黑_13001", "日常", "怕黑", "13001"}, Case{"怕黑", "怕黑", "", "怕黑"},
                        Case{"・・a・_b_c", "a", "b", "c"}, Case{"", "", "", ""}}) {
    MStorySubEventData::One row;
    row.storySubTitle_ = c.subtitle;
    const MCardStory::One story(row);
    EXPECT_EQ(story.GetCardStoryType(), c.type) << c.subtitle;
    EXPECT_EQ(story.GetCardStoryTitle(), c.title) << c.subtitle;
    EXPECT_EQ(story.GetCardStoryIdString(), c.id) << c.subtitle;
  }
}

TEST(TalkBackGround, ReadsWordsAndReplacesWhatIsMissing) {
  // For the clouds an empty cell or なし means 850 seconds, but a word that is no number means 0. A
  // size must be above 0, or 1334 by 750 is used instead.
  const auto table = MStoryTalkBackGroundConstData::Create(
      "id,image_id,bg_effect_object1,bg_effect_object2,frame_id,bg_cloud_sec,width,height,time_zone\n"
      "10,10000,なし,mist,,,0,-5,夜\n11,10000,,,2,なし,2000,900,夕方\n12,x,,,,soon,,,朝\n13,,,,,600,,,\n");
  const auto night = table->getElem(10);
  EXPECT_EQ(night->bgEffectObjects_, (std::array<std::string, 3>{"", "mist", ""}));
  EXPECT_EQ(std::tuple(night->frameId_, night->cloudSec_, night->width_, night->height_, night->timeZone_),
            std::tuple(-1, 850, 1334, 750, 2));
  const auto evening = table->getElem(11);
  EXPECT_EQ(std::tuple(evening->frameId_, evening->cloudSec_, evening->width_, evening->timeZone_),
            std::tuple(2, 850, 2000, 1));
  EXPECT_EQ(std::tuple(table->getElem(12)->imageId_, table->getElem(12)->cloudSec_), std::tuple(-1, 0));
  EXPECT_EQ(table->getElem(13)->cloudSec_, 600);
  // Rows 10 and 11 share this image, and the first of them is given.
  EXPECT_EQ(table->GetKeyFromImageId(10000), 10);
  EXPECT_EQ(table->GetKeyFromImageId(1), std::nullopt);
  // One unreadable key is enough to make the whole table fail, row 1 included.
  EXPECT_EQ(MStoryTalkBackGroundConstData::Create("id\n1\nx\n"), nullptr);
}

TEST(StoryChara, NamesTheHeroineOnceAndKnowsWhatPeopleWear) {
  const auto table = MStoryCharaData::Create(
      "chara_id,call_heroine,acce1,acce2,acce3\n1,[first_name]！[first_name]！,0,1,x\n2,[name]乘客,,,0\n");
  // Only the first placeholder is replaced and the second is removed, while the text around them
  // stays. [name] becomes the third argument, a space and the second.
  EXPECT_EQ(table->GetCallHeroine(1, "小路", "溫"), "小路！！");
  EXPECT_EQ(table->GetCallHeroine(2, "小路", "溫"), "溫 小路乘客");
  const auto wears = [&](int id) {
    const auto row = table->Get(id);
    return std::tuple(row->acce1InstDef_, row->acce2TearsDef_, row->acce3CheakDef_, row->acce4GlassDef_);
  };
  // The 0 and the 1 are taken from the row. An empty cell, an unreadable one and an absent column
  // give the default, which is true for 1 and 4 and false for 2 and 3.
  EXPECT_EQ(wears(1), std::tuple(false, true, false, true));
  EXPECT_EQ(wears(2), std::tuple(true, false, false, true));
}

TEST(StoryTables, GroupTheirLines) {
  const auto items = MStoryGetItemData::Create(
      "story_type,story_id,item_id,item_num\n10,8000,2001,1\n10,8000,2002,1\n10,8000,2001,2\n20,2001,1,1\n");
  // Lines with the same item are added up, 1 + 2 = 3, so three lines leave two items.
  EXPECT_EQ(items->Get(10, 8000)->getItems.Get(2001), 3);
  EXPECT_EQ(items->Get(10, 8000)->getItems.Count(), 2u);
  EXPECT_EQ(items->Get(10, 0), nullptr);

  const auto extra = MExtraStory::Create("group,type,value\n5,1,3000\n6,1,\n5,2,16\n");
  // A line of type 1 gives the key for its whole group. The 16 is in a line of type 2, so it can
  // be found only inside the group of 3000.
  EXPECT_EQ(extra->Get(3000)->size(), 2u);
  EXPECT_EQ(extra->Get(16), nullptr);

  const auto words = MStoryExchangeData::Create("type,def_str,conv_str\n顔ＩＤ,a,1\n単発ＳＥＩＤ,a,2\n");
  // Without a type the first match wins, hence "1" and not "2". A word that is not in the table
  // comes back unchanged.
  EXPECT_EQ(words->Exchange("a") + words->Exchange("b") + words->Exchange(""), "1b");
  EXPECT_EQ(words->GetTypes().Find("単発ＳＥＩＤ")->Get("a"), "2");

  const char* materials = "id,story_id,category,label\n1,12,3,100\n1,13,3,cutin_001\n";
  // Create keeps the lines of story 12 alone, while CreateAll keeps those of both stories, so the
  // second label belongs to story 13.
  EXPECT_EQ(MStoryMaterialData::Create(12, materials)->GetCategory(3)[0]->label_(), 100);
  EXPECT_EQ(MStoryMaterialData::CreateAll(materials)->GetCategory(3)[1]->labelStr_, "cutin_001");
}

}  // namespace
}  // namespace game
