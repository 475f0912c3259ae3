/*
 * Checks that a badge the player has erased stays away while bags remain, even when the flag is
 * read back from the device, and returns once the count has gone from none to one.
 */
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/master/data/MItem.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using LuckyBagBadgeTest = PlayerTest;

TEST_F(LuckyBagBadgeTest, ComesBackWithTheNextBag) {
  MasterData::Get()->mItem = MItem::Create("id,limit,item_type\n1,99,12\n");
  MasterData::Get()->mItemGachaGroup = MItemGachaGroup::Create("id,lottery_item_id\n1,1\n");
  user->SetItem(1, 2);
  user->SetLuckyBagBadgeErasedFlag(true);
  user->SetItem(1, 1);
  EXPECT_FALSE(user->isDisplayLuckyBagBadge());

  // The device remembers it.
  user->isErasedLuckyBagBadge = false;
  user->LoadLuckyBagBadgeErasedFlag();
  EXPECT_FALSE(user->isDisplayLuckyBagBadge());

  // Falling to none ends the erasure; the step from 2 to 1 did not.
  user->SetItem(1, 0);
  user->SetItem(1, 1);
  EXPECT_TRUE(user->isDisplayLuckyBagBadge());
  // The stored flag must be gone too, or this load would hide the badge again.
  user->LoadLuckyBagBadgeErasedFlag();
  EXPECT_TRUE(user->isDisplayLuckyBagBadge());
}

}  // namespace
}  // namespace game
