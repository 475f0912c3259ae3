/*
 * Runs over files on disk, found by paths relative to the working directory, rather than over data
 * made by the tests. One test hands animation and skeleton files to their checkers and reports
 * each returned fault as a failure of its own; the other decodes the sound of certain films and
 * looks for a loud enough sample.
 */
#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

#include "engine/animation/Animation.h"
#include "engine/audio/SoundClip.h"
#include "engine/skeleton/SkeletonData.h"

namespace engine {
namespace {

using Check = std::vector<std::string> (*)(std::string_view xml, const std::string& name);

// What authors wrote and what the build made from it; a fault is printed with its line.
TEST(ShippedFilesTest, AnimationsAndSkeletonsAreSound) {
  const std::pair<std::string_view, Check> kinds[] = {{".animation.xml", CheckAnimation},
                                                      {".skeleton.xml", CheckSkeleton}};
  for (const char* root : {"content", "build/media/content"}) {
    std::error_code error;
    // With an error code given, a root that doesn't exist yields an empty walk instead of an
    // exception, so the test also runs where nothing has been built.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root, error)) {
      const std::string file = entry.path().string();
      for (const auto& [ending, check] : kinds) {
        if (!file.ends_with(ending)) continue;
        std::ifstream stream(file, std::ios::binary);
        const std::string text(std::istreambuf_iterator<char>(stream), {});
        for (const std::string& fault : check(text, file)) ADD_FAILURE() << fault;
      }
    }
  }
}

// The gallery stops its music for them.
TEST(ShippedFilesTest, StoriesFilmsAreHeard) {
  int films = 0;
  for (const auto& entry : std::filesystem::directory_iterator("build/media/sample/assets")) {
    const std::string name = entry.path().filename();
    if (!name.starts_with("mv_ev_") || !name.ends_with(".mp4")) continue;
    ++films;
    std::ifstream stream(entry.path(), std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(stream), {});
    const SoundClipPtr sound = SoundClip::Decode(bytes, name);
    ASSERT_TRUE(sound) << name;
    EXPECT_GT(std::ranges::max(sound->Samples()), 3000) << name << " is silent";
  }
  // Without this, a folder with no matching film would let the test pass unchecked.
  EXPECT_GT(films, 0);
}

}  // namespace
}  // namespace engine
