/*
 * Reads small battle and concert tables from CSV text through Create and looks their rows up by
 * id. The empty, zero, repeated and surplus cells are there to pin down the defaults and limits
 * that the tables apply.
 */
#include <gtest/gtest.h>

#include "game/battle/data/MBossEnemy.h"
#include "game/battle/data/MEnemy.h"
#include "game/battle/data/MEnemyType.h"
#include "game/concert/data/MConcertMainChara.h"

namespace game {
namespace {

TEST(MEnemy, GrowsWithItsLevel) {
  const auto enemies = MEnemy::Create("id,icon,hp,hp_grow,def,def_grow\n101,0,100,12.5,10,0.5\n102,7,,,,\n");
  // Growth counts from level 1 and fractions are dropped: level 4 has 100 + 3 * 12.5 = 137.5 hp,
  // hence 137.
  const std::tuple<int, int, int> levels[] = {{1, 100, 10}, {3, 125, 11}, {4, 137, 11}};
  for (const auto& [lv, hp, def] : levels) {
    EXPECT_EQ(enemies->Get(101)->Hp(lv), hp) << lv;
    EXPECT_EQ(enemies->Get(101)->Def(lv), def) << lv;
  }
  EXPECT_EQ(enemies->Get(101)->icon, 101);
  EXPECT_EQ(enemies->Get(102)->icon, 7);
}

TEST(MEnemyType, KnowsItsTags) {
  // A tag is the number of its column, and a non-zero cell sets it: type3 holds 2, yet tag 3
  // matches and tag 2 does not.
  const auto types = MEnemyType::Create("id,name,type1,type2,type3\n5,趕車的人,1,0,2\n");
  const std::tuple<int, int, bool> cases[] = {{5, 1, true},  {5, 2, false}, {5, 3, true},  {5, 0, false},
                                              {5, 4, false}, {6, 1, false}, {5, -1, false}};
  for (const auto& [type, tag, expected] : cases)
    EXPECT_EQ(types->IsType(type, tag), expected) << type << tag;
  types->KeepTags(2);
  EXPECT_TRUE(types->IsType(5, 1));
  EXPECT_FALSE(types->IsType(5, 3));
}

TEST(MBossEnemy, ListsItsLevelsAsTheFileDoes) {
  // Level 3 is listed twice; the later row replaces the earlier one, so its hp is 33.
  const auto bosses = MBossEnemy::Create("boss_enemy_id,lv,hp,drop_dia\n201,3,30,\n201,1,10,5\n201,3,33,\n");
  EXPECT_EQ(bosses->Get(201)->hp, 33);
  EXPECT_EQ(bosses->Get(201, 1)->reward.dia, 5);
  EXPECT_FALSE(bosses->Get(201, 4));
  EXPECT_FALSE(bosses->Get(202));
}

TEST(MConcertMainChara, PlacesEverybodyWhoIsNamed) {
  // Places are packed: the empty spine2 is skipped despite its instrument and x, so spine4 becomes
  // places[1]. The spine17 column yields no place.
  const auto concerts = MConcertMainChara::Create(
      "id,spine1,spine2,instrument_2,x2,spine4,costume_4,spine17\n1,-1,,3,9,2,-1,5\n");
  const std::vector<MConcertMainChara::Pos>& places = concerts->Get(1)->pos;
  ASSERT_EQ(places.size(), 2u);
  EXPECT_EQ(places[0].spine_id, -1);
  EXPECT_EQ(std::pair(places[1].spine_id, places[1].costume), std::pair(2, -1));
}

}  // namespace
}  // namespace game
