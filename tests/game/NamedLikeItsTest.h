// Tests run side by side, and each journey clears its device and its pictures first: fixtures whose tests all
// play one give it the test's name, too.
#pragma once

#include <gtest/gtest.h>

#include <string>

namespace game {

inline std::string NamedLikeItsTest(const std::string& fixture) {
  return fixture + "-" + testing::UnitTest::GetInstance()->current_test_info()->name();
}

}  // namespace game
