/*
 * Checks a group of functions that are asked on each Check until they return true and then leave
 * it. Functions may carry a key, under which a later one replaces the former or by which one is
 * removed.
 */
#include "game/util/ReserveFuncGroup.h"

namespace game {
namespace {

TEST(ReserveFuncGroupTest, AsksInOrderUntilDone) {
  ReserveFuncGroup group;
  std::string asked;
  const auto ends_after = [&](char name, int passes) {
    return [&asked, name, passes]() mutable {
      asked += name;
      return --passes == 0;
    };
  };
  group.Add(ends_after('a', 2));
  group.Add("key", ends_after('x', 1));
  group.Add("key", ends_after('b', 1));  // replaces the former
  group.Add(ends_after('c', 1), true);
  group.Add(ends_after('d', 1), true);
  group.Add(nullptr);

  // The second b stands in for x, which is never asked. The a needs two passes, and d waits until
  // the third, when the others are done.
  const char* const passes[] = {"acb", "a", "d"};
  for (const char* expected : passes) {
    asked.clear();
    group.Check();
    EXPECT_EQ(asked, expected);
  }
  EXPECT_FALSE(group.Any());
}

TEST(ReserveFuncGroupTest, FunctionsMayChangeTheGroup) {
  ReserveFuncGroup group;
  int late = 0;
  // This function alters the group while Check runs. The removed one must not be asked any more,
  // and the added one waits for the next Check.
  group.Add([&] {
    group.RemoveKey("later");
    group.Add([&] { return ++late > 0; });
    return true;
  });
  group.Add("later", [&]() -> bool { throw std::runtime_error("was taken out"); });
  group.Check();
  EXPECT_EQ(late, 0);
  group.Check();
  EXPECT_EQ(late, 1);
  EXPECT_FALSE(group.Any());
}

}  // namespace
}  // namespace game
