/*
 * Checks how the story viewer sorts stories by kind onto shelves and lists the stories of each.
 * The leading digits of an id give the kind and are left out of the results, so 1000000500 is
 * story 500 of MAIN.
 */
#include "game/debug/viewers/data/StoryShelves.h"

#include <gtest/gtest.h>

#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/data/MChara.h"
#include "game/quest/data/MCampaign.h"
#include "game/story/data/MChapterTitle.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

TEST(StoryShelvesTest, EveryKindHasItsShelvesInItsOrder) {
  using namespace StoryType;
  using Ids = std::vector<int>;
  // Where the columns are empty the id decides: 20001 goes to chara 2. A card_id of 30001 leads to
  // chara 3.
  const auto stories = MStorySubEventData::Create(
      "id,sub_event_name,chapter_id,chara_id,card_id,event_id,campaign_id\n"
      "1000102000,a,,,,,\n1000101000,b,,,,,\n1009001000,c,,,,,\n1000000500,d,2,,,,\n1000000400,e,,,,,\n"
      "2000020001,f,,,,,\n2000000007,g,,3,,,\n3000200001,h,,,,,\n3000000002,i,,,30001,,\n"
      "4000100000,j,,,,1,\n4000100001,k,,,,1,\n4000100002,l,,,,,\n4000200001,m,,,,2,\n4000200002,n,,,,,\n"
      "4100000001,o,,,,,\n4100000002,p,,,,,\n4100000003,q,,,,,7\n");
  const auto chapters = MChapterTitle::Create("id\n0\n1\n");
  const auto charas = MChara::Create("id\n3\n1\n2\n");
  const auto runs = MEventSchedule::Create(
      "id,event_id,event_end\n1,1,2024/01/02 23:00:00\n2,2,2024/01/02 05:00:00\n3,3,2024/05/01 00:00:00\n");
  // Event 1, of type 4, also gets story 100002, which names no event; event 2, of type 1, doesn't
  // get 200002.
  const auto events = MEventList::Create("id,type\n1,4\n2,1\n");
  const auto campaigns = MCampaign::Create("id\n6\n7\n");
  const StoryShelves all{*stories, *chapters, *charas, *runs, *events, *campaigns};

  // A shelf without stories is left out, as with chara 1, event 3 and campaign 6. Charas keep the
  // order of their table, and campaign stories that name none go on shelf 0.
  const std::pair<int, Ids> SHELVES[] = {{MAIN, {0, 1}},  {CHARA, {3, 2}},    {CARD, {2, 3}},
                                         {EVENT, {2, 1}}, {CANPAIGN, {0, 7}}, {WALK, {}}};
  for (const auto& [kind, ids] : SHELVES) EXPECT_EQ(all.Shelves(kind), ids) << kind;

  const std::tuple<int, int, Ids> STORIES[] = {
      {MAIN, 1, {500, 101000, 102000, 9001000}}, {CHARA, 2, {20001}},  {CARD, 3, {2}},
      {EVENT, 1, {100000, 100001, 100002}},      {EVENT, 2, {200001}}, {CANPAIGN, 0, {2, 1}},
  };
  for (const auto& [kind, shelf, ids] : STORIES)
    EXPECT_EQ(all.StoriesOn(kind, shelf), ids) << kind << " " << shelf;
}

}  // namespace
}  // namespace game
