// Some tests point the engine at folders of their own. Each begins with the real content, whichever ran
// before.
#include <gtest/gtest.h>

#include "engine/host/Host.h"

namespace {

class FindsContent : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { engine::host::FindContent(); }
};

const bool IS_LISTENING = (testing::UnitTest::GetInstance()->listeners().Append(new FindsContent), true);

}  // namespace
