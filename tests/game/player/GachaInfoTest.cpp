/*
 * Counts what the player has drawn and decides which goods may still be bought. Draws are recorded
 * through the player and checked against a small table of limits and requirements, partly after
 * the clock has moved on by a day. Two separate counts are involved: the recorded draws, and the
 * purchases kept for goods on offer.
 */
#include "engine/base/Clock.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/player/GachaList.h"
#include "game/player/data/GachaInfo.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class GachaInfoTest : public PlayerTest {
 protected:
  GachaInfoTest() {
    // Goods 1 and 2 may be bought twice, but only 1 begins anew each day. Goods 3 and 5 wait for 1
    // and 3, and 4 requires 99, which has no row.
    MasterData::Get()->mGachaGoods = MGachaGoods::Create(
        "id,gacha_id,buy_limit,is_daily_reset,require_gacha_goods_id\n"
        "1,70,2,1,0\n2,70,2,0,0\n3,70,0,0,1\n4,70,0,0,99\n5,70,0,0,3\n");
  }
  void Draw(int id, int times) {
    for (int i = 0; i < times; ++i) user->AddGachaInfo(id);
  }
};

TEST_F(GachaInfoTest, LimitsOfADayBeginAnewOnTheNext) {
  for (const int id : {1, 2, 99}) Draw(id, 2);
  // On the same day this resets nothing, so good 1 stays used up.
  user->GachaResetCnt();
  EXPECT_FALSE(user->checkGachaInfo(1));
  EXPECT_FALSE(user->checkGachaInfo(2));
  EXPECT_FALSE(user->checkGachaInfo(99));
  EXPECT_FALSE(user->GetGachaInfo(99));
  EXPECT_EQ(user->GetGachaInfo(1)->Gachaid, 70);

  clock::AdvanceVirtual(86400);
  user->GachaResetCnt();
  EXPECT_TRUE(user->checkGachaInfo(1));
  EXPECT_FALSE(user->checkGachaInfo(2));
}

TEST_F(GachaInfoTest, AFollowUpWaitsForWhatItRequires) {
  EXPECT_FALSE(user->checkGachaInfo(3));
  Draw(1, 1);
  // A single draw of good 1 is enough for this check, while the listing below wants its limit of 2
  // reached.
  EXPECT_TRUE(user->checkGachaInfo(3));

  // It is listed once the other one is sold out.
  EXPECT_FALSE(user->CheckLimitGachaInfo(3)) << "not on offer";
  user->enableGachaGoods_.Set(1, 1);
  EXPECT_FALSE(user->CheckLimitGachaInfo(3));
  // This raises the purchases of good 1 from 1 to its limit of 2.
  user->UpdateEnableGachaGoods(1);
  EXPECT_TRUE(user->CheckLimitGachaInfo(3));
  user->UpdateEnableGachaGoods(99);
  EXPECT_FALSE(user->CheckLimitGachaInfo(4)) << "no row tells its limit";
  EXPECT_TRUE(user->CheckLimitGachaInfo(1));
  user->enableGachaGoods_.Set(3, 0);
  EXPECT_FALSE(user->CheckLimitGachaInfo(5)) << "without a limit one purchase is enough, but none is not";
}

TEST_F(GachaInfoTest, TheServerMayBeAheadOfTheTables) {
  LoadGachaListDB(Json(R"({"cnts":[{"gchgdsid":99,"cnt":1},{"gchgdsid":2,"cnt":1}]})"));
  EXPECT_TRUE(user->GetGachaInfo(2) && !user->GetGachaInfo(99));
}

TEST_F(GachaInfoTest, KeepsTheFirstStepAndTheLastPoints) {
  user->AddGachaOmakeStepItem(1, 2);
  user->AddGachaOmakeStepItem(1, 5);
  EXPECT_EQ(user->GetGachaOmakeStep(1), 2);
  user->SetInfoCeilpts(10, 70);
  const std::shared_ptr<GachaCaseInfo> shown = user->GetInfoCeilpts(70);
  user->SetInfoCeilpts(40, 70);
  // The later points go into the object already handed out, so whoever holds it sees 40 without
  // asking again.
  EXPECT_EQ(shown->ceilpts, 40);
  user->InitGachaInfo();
  EXPECT_EQ(user->GetGachaOmakeStep(1), 0);
  EXPECT_FALSE(user->GetInfoCeilpts(70));
}

}  // namespace
}  // namespace game
