#include "engine/audio/SoundOutput.h"

#include <sys/stat.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"

namespace engine {
namespace {

// A pipe takes the place of a server that hangs: nobody can open it before it has a reader, and one who never
// reads lets it fill up. Tests of such a name run first, while the clock is still the real one.
TEST(SoundOutputDeathTest, NobodyWaitsForADeviceThatHangs) {
  const std::string pipe = testing::TempDir() + "sound-" + std::to_string(getpid());
  ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
  const auto play = [&](bool isOpen) {
    alarm(10);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", pipe.c_str(), 1);
    const std::fstream reader(isOpen ? pipe : "");
    sound::Open();
    for (int i = 0; i < clock::FRAMES_PER_SECOND / 2; ++i) {
      frame::Run(1.0f / clock::FRAMES_PER_SECOND);
      std::this_thread::sleep_for(std::chrono::milliseconds(33));
    }
    sound::Close();
    std::_Exit(clock::IsVirtual());
  };
  EXPECT_EXIT(play(false), testing::ExitedWithCode(0), "") << "while it is opened";
  EXPECT_EXIT(play(true), testing::ExitedWithCode(0), "") << "while it plays";
  std::filesystem::remove(pipe);
}

}  // namespace
}  // namespace engine
