/*
 * Checks the virtual clock and the log, both of which keep state for the whole process. The clock
 * is moved in thirty steps of one frame; the log is read back through its last lines.
 */
#include "engine/base/Clock.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"

namespace engine {
namespace {

TEST(Clock, VirtualTimeMovesOnlyByHand) {
  clock::UseVirtual(1'700'000'000);
  for (int i = 0; i < clock::FRAMES_PER_SECOND; ++i) {
    clock::AdvanceVirtual(1.0 / clock::FRAMES_PER_SECOND);
    clock::BeginFrame(1.0f / clock::FRAMES_PER_SECOND);
  }
  EXPECT_EQ(clock::FrameNumber(), 30);
  EXPECT_NEAR(clock::RealSeconds(), 1, 1e-9);
  // Game time is fed with float steps, hence the wider tolerance than for real time.
  EXPECT_NEAR(clock::GameSeconds(), 1, 1e-6);
  EXPECT_EQ(clock::UnixSeconds(), 1'700'000'001);
}

TEST(Log, RemembersKeepsOneLineAndTellsItsListener) {
  int heard = 0;
  ListenToLog([&heard](LogLevel, std::string_view) {
    ++heard;
    LogInfo("from the listener");
  });
  LogError("a {0}\nerror: forged", 1);
  for (int i = 0; i < 3; ++i) LogOnce(LogLevel::WARNING, "only once");
  // The listener refers to a local variable, so it must be gone before the test returns.
  ListenToLog(nullptr);
  // Two lines from the test reach the listener; the lines that it logs itself do not call it
  // again.
  EXPECT_EQ(heard, 2);
  EXPECT_EQ(LastLogLines(4), (std::vector<std::string>{"error: a 1\\nerror: forged", "from the listener",
                                                       "warning: only once", "from the listener"}));
}

}  // namespace
}  // namespace engine
