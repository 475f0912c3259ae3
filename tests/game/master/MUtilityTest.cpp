/*
 * Checks how the table of single texts and numbers is read: which lines count, what stands in for
 * a missing value, and how addresses and bonuses are put together. Texts builds a table from a few
 * rows, and each value is then asked for through its own method.
 */
#include "game/master/MUtility.h"

#include "game/master/BonusText.h"
#include "game/master/MasterData.h"
#include "game/util/ConstData.h"

namespace game {
namespace {

std::shared_ptr<MUtility> Texts(std::string rows) {
  // The first line is a heading and must be skipped; were it read, money_max would be 7 in the
  // case without rows.
  return MUtility::Create("text,money_max,7\n" + std::move(rows));
}

TEST(MUtility, CountsTheRightLines) {
  const struct {
    const char* rows;
    int value;
  } cases[] = {
      {"", 0},
      {"int,money_max,5\r\nint,other,6\r\n", 5},
      {"int,money_max,5,a note,9\nint,money_max\n,money_max,6\n//,money_max,6\n", 5},
      {" //,money_max,5\n", 5},
      {"int,money_max,5\nint,money_max,6", 6},
      {"int,money_max,5ξ0\n", 0},
      {"int,money_max ,5\n", 0},
  };
  for (const auto& one : cases) EXPECT_EQ(Texts(one.rows)->money_max(), one.value) << one.rows;
}

TEST(MUtility, ValuesOfLastResort) {
  const auto absent = Texts("");
  EXPECT_EQ(absent->concert_ticket_max_count(), 99);
  EXPECT_EQ(absent->update_campaign_span(), 1800);
  EXPECT_EQ(absent->banner_move(), 10);
  EXPECT_EQ(absent->default_bgm_vol(), 10);
  EXPECT_EQ(absent->story_se_time(), "1007");
  EXPECT_EQ(absent->trailer_end_time(), Date("2000/01/01"));
  // An empty value is not a missing row: the ticket count becomes 0, not 99. The volume still
  // falls back to 10, and so does a banner_move of -1.
  const auto empty = Texts("int,concert_ticket_max_count,\nint,banner_move,-1\nint,default_bgm_vol,\n");
  EXPECT_EQ(empty->concert_ticket_max_count(), 0);
  EXPECT_EQ(empty->banner_move(), 10);
  EXPECT_EQ(empty->default_bgm_vol(), 10);
  // A written 0 is kept for the volume. The key is spelled stroy_se_time in the table, and
  // story_se_time reads it so.
  const auto present = Texts("int,banner_move,5\nint,default_bgm_vol,0\ntext,stroy_se_time,3\n");
  EXPECT_EQ(present->banner_move(), 5);
  EXPECT_EQ(present->default_bgm_vol(), 0);
  EXPECT_EQ(present->story_se_time(), "3");
}

TEST(MUtility, PagesLieOnTheGamesServer) {
  ConstData::SetServer("https://game.example/");
  const auto texts = Texts("page,aos,web/aos\npage,sct,https://other.example/sct\n");
  EXPECT_EQ(texts->aos(), "https://game.example/web/aos");
  EXPECT_EQ(texts->sct(), "https://other.example/sct");
  // A missing page stays empty and does not become the bare server address.
  EXPECT_EQ(texts->license(), "");
  ConstData::SetServer("");
}

TEST(MUtility, PracticeBonusesHaveOneDecimal) {
  MasterData::CreateInstance();
  MasterData::Get()->mUtility = Texts("str,SYS_FMT_PERCENT,{0}%\ntext,free_practice19,+{0}%\n");
  // Bonuses are counted in tenths of a percent. Zero takes the plain format without the plus sign.
  EXPECT_EQ(Util::ToPerformanceBonusString(125), "+12.5%");
  EXPECT_EQ(Util::ToPerformanceBonusString(0), "0%");
}

}  // namespace
}  // namespace game
