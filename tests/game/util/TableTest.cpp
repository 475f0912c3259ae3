/*
 * Checks a CSV table of typed rows found by id and read in slices. One::Columns ties column names
 * to fields, Reading works through the rows by repeated Continue calls, and Result then hands over
 * the table while Faults lists what was amiss.
 */
#include "game/util/Table.h"

#include <gtest/gtest.h>

namespace game {
namespace {

struct Shared {
  int shared = 0;
};
struct One : Shared {
  int id = 0;
  std::array<int, 2> pair{};
  std::vector<int> positive;

  static void Columns(ColumnList<One>& columns) {
    columns("id", &One::id)("shared", &Shared::shared);
    // Numbered columns count from 1. The array brings its own size, but the vector needs the 3.
    columns.Numbered("pair_{0}", &One::pair).Numbered("more{0}", &One::positive, 3);
  }
};
class Sample : public KeyedTable<Sample, One, &One::id> {
 public:
  int finished = 0;
  void Finish() { finished += static_cast<int>(GetAll().Count()); }
};

TEST(Table, ReadsSharedPartsAndNumberedColumnsInSlices) {
  Sample::Reading reading("id,shared,pair_1,pair_2,more1,more2\n1,7,3,,0,5\n2,,,4,6,8\n1,9,,,,\n");
  while (!reading.Continue(1)) continue;
  reading.Continue(1);
  const auto table = reading.Result();
  // Two rows share id 1 and the later replaces the former, so two remain. The extra Continue above
  // must not run Finish again, or this would be 4.
  EXPECT_EQ(table->finished, 2);
  EXPECT_EQ(table->Get(1)->shared, 9);
  EXPECT_EQ(table->Get(2)->pair, (std::array{0, 4}));
  EXPECT_EQ(table->Get(2)->positive, (std::vector{6, 8}));
  ASSERT_EQ(reading.Faults().size(), 1u);
  EXPECT_EQ(reading.Faults()[0].text, "it lacks the columns more3");
}

}  // namespace
}  // namespace game
