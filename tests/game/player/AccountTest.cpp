/*
 * The account file is saved, damaged, reloaded and interrupted in a home directory of the test's
 * own. Load clears the user before reading, so what it returns comes from the file and not from
 * memory. Unreadable files have to survive a failed load and are set aside by the next save.
 */
#include "game/player/Account.h"

#include <sys/wait.h>

#include <csignal>
#include <filesystem>

#include "engine/base/Random.h"
#include "engine/device/Files.h"
#include "game/util/GameFiles.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class AccountTest : public PlayerTest {
 protected:
  // The process id keeps test runs that go on at the same time out of each other's files.
  AccountTest() : m_Home("/tmp/account-" + std::to_string(getpid())) { files::SetHome(m_Home); }
  ~AccountTest() override { std::filesystem::remove_all(m_Home); }

  std::string Load() {
    user->InitAccount();
    return LoadAccount() ? user->m_UUID + " " + user->m_CommonKey + " " + user->m_ShowID : "none";
  }

  std::string m_Home;
  // Built from m_Home, so it has to be declared after it.
  const std::string m_File = m_Home + "/persistent/regist";
};

TEST_F(AccountTest, LiesEncipheredAndBelongsToThisDevice) {
  EXPECT_EQ(Load(), "none");
  user->SetRegist("id-1", "ke\\y\"ß", "ABC");
  EXPECT_TRUE(SaveAccount());
  EXPECT_EQ(Load(), "id-1 ke\\y\"ß ABC");
  EXPECT_EQ(files::Read(m_File)->find("id-1"), std::string::npos);
  EXPECT_EQ(std::filesystem::status(m_Home + "/device.key").permissions(), std::filesystem::perms(0600));

  std::string damaged = *files::Read(m_File);
  // One flipped bit is enough for the whole file to be refused.
  damaged[30] ^= 1;
  files::Write(m_File, damaged);
  EXPECT_EQ(Load(), "none");
  EXPECT_EQ(files::Read(m_File), damaged);
  user->SetRegist("id-1", "key", "ABC");
  SaveAccount();
  EXPECT_EQ(files::Read(m_File + ".damaged"), damaged);
  std::filesystem::remove(m_Home + "/device.key");
  EXPECT_EQ(Load(), "none");
}

TEST_F(AccountTest, WhatCannotBeReadIsKeptWithItsKey) {
  const std::string key = m_Home + "/device.key";
  for (const char* account : {"first", "second"}) {
    user->SetRegist(account, "key", "ABC");
    SaveAccount();
    // The key is spoilt after the save, so the next save finds both key and account unreadable and
    // moves both aside. The second turn therefore leaves .damaged and the save of the third
    // account .damaged2, without overwriting the first pair.
    files::Write(key, std::string("cut ") + account);
  }
  user->SetRegist("third", "key", "ABC");
  SaveAccount();
  EXPECT_EQ(Load(), "third key ABC");
  EXPECT_EQ(files::Read(key + ".damaged"), "cut first");
  EXPECT_EQ(files::Read(key + ".damaged2"), "cut second");
  EXPECT_TRUE(files::Read(m_File + ".damaged") && files::Read(m_File + ".damaged2"));
}

TEST_F(AccountTest, ReadsThePlainFileOfAnEarlierRelease) {
  // An invalid escape such as \q is kept as written, and missing fields become empty strings,
  // hence the two trailing spaces.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"show_id":"ABC","uuid":"id-1","key":"k=="})", "id-1 k== ABC"},
      {R"({"show_id":"ABC","uuid":"id-1","key":"a\qb"})", R"(id-1 a\qb ABC)"},
      {R"({"uuid":"id-1"})", "id-1  "},
      {"", "none"},
      {"<html>", "none"},
  };
  for (const auto& [text, account] : cases) {
    files::Write(m_File, text);
    EXPECT_EQ(Load(), account) << text;
  }
}

TEST_F(AccountTest, SurvivesAKillAtAnyMoment) {
  // The texts differ in letter and length, so a cut or mixed file equals neither of them.
  const std::string texts[] = {std::string(20'000, 'a'), std::string(30'000, 'b')};
  ASSERT_TRUE(Util::SavePersistentFile(texts[0]));
  random::Seed(1);
  for (int i = 0; i < 200; ++i) {
    const pid_t child = fork();
    ASSERT_GE(child, 0);  // or all of the user's processes would be killed
    if (child == 0) {
      alarm(60);  // should nobody be left to kill it
      // The child does not leave this loop, so it cannot run on into the rest of the tests.
      for (int turn = 0;; ++turn) Util::SavePersistentFile(texts[turn % 2]);
    }
    usleep(static_cast<useconds_t>(random::Between(0, 3000)));
    kill(child, SIGKILL);
    // Waits until the child is gone, so that nobody writes during the read, and leaves no zombie
    // behind.
    waitpid(child, nullptr, 0);
    const std::optional<std::string> read = Util::LoadPersistentFile();
    ASSERT_TRUE(read == texts[0] || read == texts[1]) << i;
  }
}

}  // namespace
}  // namespace game
