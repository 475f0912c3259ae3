/*
 * Creates two walk tables from short texts and checks who may appear on a stage. What a player has
 * read or cleared is passed in as small functions, so no player data is needed.
 */
#include <gtest/gtest.h>

#include "game/walk/data/MWalkCharaSet.h"
#include "game/walk/data/MWalkCondition.h"

namespace game {
namespace {

TEST(MWalkCharaSet, MeetsThoseWhoWalkThere) {
  const auto figures = MWalkCharaSet::Create(
      "id,spine_id,map_1,map_2,motion_1,motion_2,repeat_1,repeat_2\n1,1,1,,,2005,7,3\n2,2,1,1,,,,\n3,3,0,1,,,"
      ",\n");
  const auto idsOn = [&](int stage_id) {
    std::vector<int> ids;
    // Refuses figure 2, which by its row walks on both stages.
    for (const auto& one : figures->GetCharaSet(stage_id, [](int, int spine_id) { return spine_id != 2; }))
      ids.push_back(one->id);
    return ids;
  };
  EXPECT_EQ(idsOn(1), (std::vector{1}));
  EXPECT_EQ(idsOn(2), (std::vector{3}));
  EXPECT_TRUE(idsOn(0).empty());
  // The first motion is blank, so its repeat of 7 is dropped with it and the 3 stays beside 2005.
  EXPECT_EQ(figures->Get(1)->motion, (std::vector{2005}));
  EXPECT_EQ(figures->Get(1)->repeat, (std::vector{3}));
}

TEST(MWalkCondition, KeepsFiguresAway) {
  // Type 1 keeps a figure away until its conditions are met, type 2 once they are met, and type 7
  // has no effect. Figure 2 has two rows and must satisfy both: quest 8 is clear but 9 is not, so
  // it stays away. Figure 9 has no row and comes.
  const auto conditions = MWalkCondition::Create(
      "spine_id,stage_id,type,read_main_story_id,clear_quest_id\n"
      "1,1,1,3000,\n2,1,1,3000,8\n3,1,2,9000,\n4,1,2,,4\n5,1,7,9000,\n1,2,1,9000,\n2,1,1,,9\n");
  const auto isRead = [](int story_id) { return story_id == 3000; };
  const auto isClear = [](int quest_id) { return quest_id <= 8; };
  const std::tuple<int, int, bool> cases[] = {{1, 1, true}, {2, 1, false}, {3, 1, true}, {4, 1, false},
                                              {5, 1, true}, {1, 2, false}, {9, 1, true}};
  for (const auto& [spine_id, stage_id, comes] : cases)
    EXPECT_EQ(conditions->Check(stage_id, spine_id, isRead, isClear), comes) << spine_id << " " << stage_id;
}

}  // namespace
}  // namespace game
