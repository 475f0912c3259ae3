/*
 * Checks what happens around the start of the program: reading its options, locking the saves,
 * taking over former players and clearing the device after a trial. Most of it works on real
 * files, in a folder of its own that is removed after each test.
 */
#include "sample/server/Launch.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/device/Files.h"
#include "game/util/GameFiles.h"
#include "sample/server/Starts.h"

namespace sample {
namespace {

using namespace engine;

class LaunchTest : public testing::Test {
 protected:
  ~LaunchTest() override { std::filesystem::remove_all(m_Home); }
  // The process id keeps test programs that run at the same time apart. The slash at the end is
  // needed, since names are simply appended.
  const std::string m_Home =
      (std::filesystem::temp_directory_path() / ("launch-" + std::to_string(getpid()))).string() + "/";
};

TEST_F(LaunchTest, ReadsOptionsAndRefusesOthers) {
  using Words = std::vector<std::string_view>;
  const std::optional<Wishes> wishes = ReadWishes(Words{"--testers", "--showroom", "--start", "step-402"});
  ASSERT_TRUE(wishes);
  EXPECT_TRUE(wishes->testers && wishes->showroom);
  EXPECT_EQ(wishes->start, "step-402");
  // A missing value, an empty one, a bare word and a near miss all give no wishes at all, rather
  // than a part of them.
  for (const Words& wrong : {Words{"--start"}, Words{"--start", ""}, Words{"done"}, Words{"--tester"}})
    EXPECT_FALSE(ReadWishes(wrong)) << wrong.front();
}

TEST_F(LaunchTest, TheHelpNamesEveryStep) {
  // Only the text from here on is searched, so a number elsewhere in the help does not count.
  const std::string_view steps = std::string_view(USAGE).substr(std::string_view(USAGE).find("step-N"));
  for (const int step : START_STEPS)
    EXPECT_THAT(std::string(steps), testing::ContainsRegex("[ :]" + std::to_string(step) + "[, \n]"));
}

TEST_F(LaunchTest, OneGameAtATime) {
  {
    // The lock lasts as long as its object. Once the block ends, the next one can take it.
    const SaveLock first(m_Home);
    EXPECT_FALSE(first.IsTakenByAnother());
    EXPECT_TRUE(first.CanSave());
    EXPECT_TRUE(SaveLock(m_Home).IsTakenByAnother());
  }
  EXPECT_FALSE(SaveLock(m_Home).IsTakenByAnother());
  EXPECT_FALSE(SaveLock("/proc/saves").CanSave()) << "where nobody may write";
}

TEST_F(LaunchTest, FormerPlayersAreTakenOverOnce) {
  files::Write(m_Home + "former/1001.json", "old");
  TakeOverPlayers(m_Home + "former", m_Home + "players");
  EXPECT_EQ(files::Read(m_Home + "players/1001.json"), "old");
  // The second call must not bring the old state back over what was played since.
  files::Write(m_Home + "players/1001.json", "played on");
  TakeOverPlayers(m_Home + "former", m_Home + "players");
  EXPECT_EQ(files::Read(m_Home + "players/1001.json"), "played on");
}

TEST_F(LaunchTest, ATrialKeepsOnlyItsDownloads) {
  files::SetHome(m_Home);
  // The same file goes into each folder, so only its place decides whether it stays.
  for (const std::string& folder : {m_Home, files::PersistentFolder(), files::AssetFolder()})
    files::Write(folder + "file", "x");
  game::Util::SaveGameFile(game::Util::CURRENT_BUILD_MARK, "made by this game");
  ASSERT_TRUE(std::filesystem::equivalent(files::Home(), m_Home)) << "all else there would be deleted";
  ResetDevice();
  EXPECT_FALSE(files::Read(m_Home + "file"));
  EXPECT_FALSE(files::Read(files::PersistentFolder() + "file"));
  EXPECT_TRUE(files::Read(files::AssetFolder() + "file"));
  // The mark of the build outlives the reset, just as the downloads do.
  EXPECT_EQ(game::Util::LoadGameFile(game::Util::CURRENT_BUILD_MARK), "made by this game");
}

}  // namespace
}  // namespace sample
