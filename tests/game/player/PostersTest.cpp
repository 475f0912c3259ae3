/*
 * Checks the player's titles, the posters with their marks for new ones, and the count of lucky
 * bags. The clock stands at 2024/03/05 12:00:00, and the dates in the tables are chosen around it.
 * Several rules change with the server's version, so some tests load a similar reply again after
 * lowering it.
 */
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/home/data/MPoster.h"
#include "game/master/data/MImplementation.h"
#include "game/master/data/MItem.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using Ids = std::vector<int>;

class PostersTest : public PlayerTest {
 protected:
  PostersTest() {
    // Row 5 lies after the fixture's date, which makes poster 3 unreleased; the posters with 0 are
    // out.
    tables->mImplementation =
        MImplementation::Create("id,date\n20230522,2023/05/22 00:00:00\n5,2024/04/01\n");
    tables->mPoster = MPoster::Create("id,implementation_id\n1,0\n2,0\n3,5\n4,0\n");
  }
  MasterData* tables = MasterData::Get();
};

TEST_F(PostersTest, TitlesKeepTheirPlaces) {
  const JSON2Object reply = Json(R"({"acvid":9,"acvid2":5,"acvid5":7})");
  user->LoadAchievementDB(reply);
  // Each of the four places has its own key, and a missing one leaves 0 so that the 5 stays
  // second. An older server's single acvid is read instead below.
  EXPECT_EQ(user->AchievementIDs, (Ids{0, 5, 0, 0}));
  ConstData::ServerVersion = 12500;
  user->LoadAchievementDB(reply);
  EXPECT_EQ(user->AchievementIDs, Ids{9});
}

TEST_F(PostersTest, NewOnesAreMarkedUntilThePlayerHasLooked) {
  // Poster 4 is called new but is not open, so only 1 gets a mark.
  user->LoadOpenPosterDB(Json(R"({"posterList":[2,1,3,99],"newList":[1,3,4,99]})"));
  EXPECT_EQ(user->GetOpenPosterList(), (Ids{2, 1})) << "neither unreleased nor unknown ones";
  EXPECT_EQ(user->newPosterCount, 1);

  // Poster 3 is taken here despite its date, the unknown 99 is not, and 1 is not added twice.
  user->AddPosters({1, 3, 99});
  EXPECT_EQ(user->GetOpenPosterList(), (Ids{2, 1, 3}));
  EXPECT_EQ(user->newPosterCount, 2);
  EXPECT_TRUE(user->isExistNewPoster());

  // An empty newList does not take the mark from 1; only clearing does.
  user->LoadOpenPosterDB(Json(R"({"posterList":[1,2],"newList":[]})"));
  EXPECT_TRUE(user->IsNewOpenedPoster(1));
  user->ClearAllNewPosterFlags();
  EXPECT_FALSE(user->IsNewOpenedPoster(1));
  EXPECT_FALSE(user->isExistNewPoster());

  ConstData::ServerVersion = 12400;
  user->ResetPoster();
  user->LoadOpenPosterDB(Json(R"({"posterList":[1]})"));
  EXPECT_EQ(user->GetOpenPosterList(), Ids());
  EXPECT_FALSE(user->m_IsLoadOpenPosterList);
}

TEST_F(PostersTest, OnlyLuckyBagsWithAWheelCount) {
  tables->mItem = MItem::Create("id,limit,item_type\n1,99,12\n2,99,12\n3,99,12\n4,99,1\n");
  // Bag 2's wheel ends at this very second, which is already too late. Item 3 has expired and item
  // 4 is of another type, so only the 3 of bag 1 count.
  tables->mItemGachaGroup = MItemGachaGroup::Create(
      "id,lottery_item_id,start_date,end_date\n1,1,,\n2,2,,2024/03/05 12:00:00\n3,3,,\n4,4,,\n");
  for (const int id : {1, 2, 4}) user->SetItem(id, 3);
  user->SetItem(3, 5, Date("2024/03/05 11:59:59"));
  EXPECT_EQ(user->luckyBagNum, 3);
  EXPECT_TRUE(user->isDisplayLuckyBagBadge());
}

}  // namespace
}  // namespace game
