/*
 * Checks two things the player's data answers: whether there are draws not yet seen, and which
 * walking figures a stage shows before and after a quest is cleared. Each test puts its own tables
 * into the shared MasterData and then asks the user object.
 */
#include "game/gacha/data/MGachaGoods.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/walk/data/MWalkCondition.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class WalkersAndDrawsTest : public PlayerTest {};

TEST_F(WalkersAndDrawsTest, DrawsAreNewUntilTheyHaveBeenSeen) {
  MasterData::Get()->mGachaGoods =
      MGachaGoods::Create("id,end_date\n1,\n2,2024/03/05 11:59:59\n3,2024/03/05 12:00:00\n");
  user->AddScoutCheckFlag({1});
  EXPECT_TRUE(user->AnyNewScouts());
  // Draw 2 was never marked, but it has ended and no longer counts. Asked for by name in the last
  // line, it is new all the same.
  user->AddScoutCheckFlag({3});
  EXPECT_FALSE(user->AnyNewScouts());
  EXPECT_TRUE(user->AnyNewScouts({MasterData::Get()->mGachaGoods->Get(2)}));
}

TEST_F(WalkersAndDrawsTest, FiguresComeAndGoWithTheQuests) {
  // Without rows in the table nothing holds a figure back.
  EXPECT_TRUE(user->CheckWalkCondition(1, 2000));
  MasterData* tables = MasterData::Get();
  // Type 1 appears once quest 1 is cleared, type 2 stays until then. Figure 2002 waits for story
  // 5, which is not read here.
  tables->mWalkCondition = MWalkCondition::Create(
      "spine_id,stage_id,type,read_main_story_id,clear_quest_id\n2000,1,1,0,1\n2001,1,2,0,1\n2002,1,1,5,0\n");
  tables->mMainQuest = MMainQuest::Create("type,stage_id\n1,1\n");
  tables->mMainQuestArea = MMainQuestArea::Create("quest_id,stage_id,area_id\n1,1,1\n");
  EXPECT_EQ(user->GetWalkCondition(1).size(), 3u);
  const auto walkers = [&] {
    std::vector<int> figures;
    for (const int id : {2000, 2001, 2002}) {
      if (user->CheckWalkCondition(1, id)) figures.push_back(id);
    }
    return figures;
  };
  EXPECT_EQ(walkers(), std::vector{2001});
  user->ClearMap(1, 0, 1);
  EXPECT_EQ(walkers(), std::vector{2000});
}

}  // namespace
}  // namespace game
