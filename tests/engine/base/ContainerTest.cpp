/*
 * Checks the order that OrderedMap keeps and how Callable owns its captures, which the use count
 * of a shared pointer reveals.
 */
#include <gtest/gtest.h>

#include <memory>

#include "engine/base/Callable.h"
#include "engine/base/OrderedMap.h"

namespace engine {
namespace {

TEST(OrderedMap, FirstInsertionFixesThePlace) {
  OrderedMap<int, std::string> map;
  for (int key : {3, 1, 2}) map.Set(key, "old");
  map.Set(1, "new");
  EXPECT_TRUE(map.Remove(3));
  EXPECT_FALSE(map.Remove(3));
  EXPECT_TRUE(map.PutIfAbsent(3, "back"));
  EXPECT_FALSE(map.PutIfAbsent(1, "ignored"));
  std::string walk;
  for (const auto& [key, value] : map) walk += std::to_string(key) + value + " ";
  // Setting 1 again kept its place, while 3 was removed and so came back at the end.
  EXPECT_EQ(walk, "1new 2old 3back ");
  EXPECT_EQ(map.Get(9, "none"), "none");
}

TEST(Callable, CopiesMovesAndEndsItsCaptures) {
  const auto shared = std::make_shared<int>(0);
  Callable<int(int)> add = [shared](int value) { return *shared += value; };
  EXPECT_EQ(add(2), 2);
  Callable<int(int)> copy = add, moved = std::move(add);
  EXPECT_FALSE(add);
  // Calling an empty Callable gives a zero value and does not throw.
  EXPECT_EQ(add(1), 0);
  // The two share one counter, which goes from 2 to 3 and 4, so the sum is 7 in either order.
  EXPECT_EQ(copy(1) + moved(1), 3 + 4);
  EXPECT_EQ(shared.use_count(), 3);
  copy = *&copy;
  copy = moved;
  moved = nullptr;
  // Left are the test's own pointer and the one in copy, which survived being assigned to itself.
  EXPECT_EQ(shared.use_count(), 2);
  int (*missing)(int) = nullptr;
  EXPECT_FALSE((Callable<int(int)>(missing)));
}

}  // namespace
}  // namespace engine
