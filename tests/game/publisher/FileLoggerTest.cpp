// The log that keeps files, on days and with sizes of the test's choice.
#include "game/publisher/FileLogger.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/device/Files.h"
#include "game/publisher/TimeX.h"

namespace game::publisher {
namespace {

// Gives each test a folder of its own, a zone of UTC+8 and a present one second before midnight.
// Zone and clock are global, so TearDown returns both to the device's own.
class FileLoggerTest : public testing::Test {
 protected:
  void SetUp() override {
    SetDeviceZone(8 * 3600);
    folder = (std::filesystem::temp_directory_path() / ("logs-" + std::to_string(getpid()))).string();
    SetTime(DateTime(2024, 3, 5, 23, 59, 59));
  }
  void TearDown() override {
    TimeX::SetGetNow(nullptr);
    SetDeviceZone(std::nullopt);
    std::filesystem::remove_all(folder);
  }
  // The time stands still until the next call, so a test decides exactly when a day ends.
  static void SetTime(DateTime time) {
    TimeX::SetGetNow([time] { return time.As(DateKind::LOCAL); });
  }
  std::vector<std::string> Files() const { return files::FilesIn(folder); }
  // A missing file reads as "none", which keeps it apart from an empty one.
  std::string Read(const std::string& name) const {
    return files::Read(folder + "/" + name).value_or("none");
  }

  std::string folder;
};

TEST_F(FileLoggerTest, BeginsAnewEachDay) {
  {
    // The logger ends with the block, so its lines are written before the files are read.
    FileLogger logger(folder + "/game", TextEncoding::UTF8, false);
    logger.Info("evening");
    // A date without a time is midnight, one second after the first line. That closes the
    // evening's file under its day and number, and game.log begins anew.
    SetTime(DateTime(2024, 3, 6));
    logger.Warn("midnight");
  }
  EXPECT_EQ(Files(), (std::vector<std::string>{"game-20240305-00.log", "game.log"}));
  EXPECT_TRUE(Read("game-20240305-00.log").ends_with("] - evening\n"));
  EXPECT_TRUE(Read("game.log").starts_with("[2024-03-06 00:00:00.000 (UTC+08)] [WARN] ["));
}

TEST_F(FileLoggerTest, KeepsAHundredFullFilesADay) {
  {
    // With a limit of 1, a single line is enough to fill a file.
    FileLogger logger(folder + "/game", TextEncoding::UTF8, false, 1);
    for (int i = 0; i < 50; ++i) logger.Info("line {0}!", i);
  }
  {
    // This logger has to go on with the numbers where the first one stopped, or the count below
    // would not come out.
    FileLogger logger(folder + "/game", TextEncoding::UTF8, true, 1);  // of the next start
    for (int i = 50; i <= 100; ++i) logger.Info("line {0}!", i);
  }
  // The numbers 00 to 99 and game.log make 101. The last line has filled its file and moved to 99,
  // which leaves game.log empty.
  EXPECT_EQ(Files().size(), 101u);
  EXPECT_NE(Read("game-20240305-00.log").find("line 2!"), std::string::npos);
  EXPECT_NE(Read("game-20240305-99.log").find("line 100!"), std::string::npos);
  EXPECT_EQ(Read("game.log"), "");
}

TEST_F(FileLoggerTest, ChangesItsEncodingAndEndsWithTheLastLine) {
  FileLogger logger(folder + "/game", TextEncoding::UTF8, false);
  logger.Info("晚安");
  logger.SetEncoding(TextEncoding::UTF16);
  logger.Info("晚安");
  // The logger still exists when the file is read, so Dispose itself must have written everything.
  // What is logged after it is dropped.
  logger.Dispose();
  logger.Info("too late");
  const std::string text = Read("game.log");
  EXPECT_NE(text.find(" - 晚安\n"), std::string::npos);
  // These are the two signs and the line end in UTF-16, low byte first. The size is given because
  // the text ends in a zero byte. The earlier line keeps its UTF-8, so one file holds both
  // encodings.
  EXPECT_TRUE(text.ends_with(std::string("\x5A\x66\x89\x5B\n\0", 6)));
}

}  // namespace
}  // namespace game::publisher
