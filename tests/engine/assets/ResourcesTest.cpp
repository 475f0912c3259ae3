/*
 * Lays out two resource roots in a temporary folder and checks which file a path without an ending
 * leads to. The roots are shared state of the process, so the test clears them before it adds its
 * own and again before it deletes the folder.
 */
#include "engine/assets/Resources.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace engine {
namespace {

TEST(ResourcesTest, AreFoundByPathWithoutEndingInTheFirstRootThatHasThem) {
  const std::filesystem::path home =
      std::filesystem::temp_directory_path() / ("resources-" + std::to_string(getpid()));
  // Each file holds its own relative name, so the loaded bytes tell which file was found.
  const auto write = [&](const char* name) {
    std::filesystem::create_directories((home / name).parent_path());
    std::ofstream(home / name) << name;
  };
  write("made/AARes/one/table.csv");
  write("made/AARes/one/table.png");
  write("written/AARes/one/table.csv");
  write("written/AARes/two/film.mp4");
  write("secret.csv");
  resources::ClearRoots();
  resources::AddRoot((home / "written").string());
  resources::AddRoot((home / "made").string());

  EXPECT_EQ(*resources::Load<Bytes>("AARes/one/table"), "written/AARes/one/table.csv");
  EXPECT_EQ(*resources::Load<Bytes>("AARes\\two/film"), "written/AARes/two/film.mp4");
  EXPECT_FALSE(resources::Load<Bytes>("AARes/one"));
  // The file does exist just above both roots, so this fails because the path leads out of them.
  EXPECT_FALSE(resources::Load<Bytes>("../secret"));
  EXPECT_FALSE(resources::Load<Bytes>(""));
  // The first root has this name only as csv, so asking for png leads on to the second.
  EXPECT_THAT(resources::FindFile("AARes/one/table", {"png"}), testing::HasSubstr("made/"));
  EXPECT_THAT(resources::Folders("AARes"), testing::ElementsAre("one", "two"));
  EXPECT_THAT(resources::Folders("nowhere"), testing::IsEmpty());

  const std::shared_ptr<Bytes> held = resources::Load<Bytes>("AARes/one/table");
  EXPECT_EQ(resources::Load<Bytes>("AARes/one/table"), held);
  resources::ClearRoots();
  std::filesystem::remove_all(home);
}

}  // namespace
}  // namespace engine
