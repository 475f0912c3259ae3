/*
 * Checks how CSV text becomes a table whose cells are asked for by row and column name. A fixed
 * sample covers skipped lines, short rows and conversions, then random damaged texts are read cell
 * by cell.
 */
#include "game/util/CsvLeader.h"

#include "engine/base/Random.h"

namespace game {
namespace {

TEST(CsvLeader, ReadsRowsByColumnName) {
  const CsvLeader table = CsvLeader::Create(
      "\uFEFFid,name,price,name\r\n"
      "1,aξb,12.5,x\r\n"
      "//note,1\r\n"
      "\r\n"
      " \r\n"
      "2\uFEFF,,-1,,more\r\n");
  ASSERT_EQ(table.Count(), 3);
  EXPECT_EQ(table.GetInt(0, "id"), 1);
  EXPECT_EQ(table.GetString(0, "name"), "a,b");
  EXPECT_EQ(table.GetInt(0, "price"), 0);
  EXPECT_EQ(table.GetFloat(0, "price"), 12.5f);
  EXPECT_EQ(table.LineWi(1), 1);
  EXPECT_EQ(table.GetString(1, "name"), "");
  EXPECT_EQ(table.GetInt(2, "id"), 2);
  EXPECT_EQ(table.LineOf(2), 6);
  EXPECT_EQ(table.LineWi(2), 5);
  EXPECT_TRUE(table.GetBool(2, "price"));
  EXPECT_FALSE(table.IsExist(2, "name"));
  EXPECT_TRUE(table.Contains("name"));
  for (const int row : {-1, 3}) EXPECT_EQ(table.GetString(row, "id"), "");
  EXPECT_EQ(table.GetInt(0, "absent"), 0);
  EXPECT_EQ(table.GetKeys(), (std::vector<std::string>{"id", "name", "price", "name"}));
}

TEST(CsvLeader, ShortAndDamagedTablesAreTables) {
  EXPECT_EQ(CsvLeader::Create("").Count(), 0);
  EXPECT_EQ(CsvLeader::Create("id,name").Count(), 0);
  EXPECT_EQ(CsvLeader::Create("id\n5").GetInt(0, "id"), 5);
  EXPECT_EQ(CsvLeader::Create("\n,b\n").LineWi(0), 2);
  EXPECT_EQ(CsvLeader::Create("id\n\xE9\x9F").GetString(0, "id"), "\uFFFD\uFFFD");
  random::Seed(1);
  for (int i = 0; i < 3000; ++i) {
    std::string text;
    for (int size = random::Between(0, 40); size > 0; --size)
      text += ",\n\r/a\xEF\xBB\xBF\xCE"[random::Between(0, 8)];
    const CsvLeader table = CsvLeader::Create(text);
    for (int row = 0; row < table.Count(); ++row) {
      // The loop goes one column past the row's width on purpose: Field must bear an index just
      // beyond the end.
      for (int column = 0; column <= table.LineWi(row); ++column) CsvLeader::Plain(table.Field(row, column));
    }
  }
}

}  // namespace
}  // namespace game
