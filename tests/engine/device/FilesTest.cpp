/*
 * Checks file access, the stored settings and the way out to other programs, using real files. The
 * fixture gives each test a fresh temporary folder with the home one level below it, so a test can
 * also put files outside the home and see that they stay untouched. Reads of missing files give
 * nothing, and refused writes or removals return false.
 */
#include "engine/device/Files.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/device/Device.h"
#include "engine/device/Store.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

class Home : public testing::Test {
 protected:
  Home() {
    // mkdtemp writes the folder's name over the X's, so it needs a string that can be changed.
    std::string pattern = testing::TempDir() + "home-XXXXXX";
    m_Folder = mkdtemp(pattern.data());
    files::SetHome(m_Folder + "/home");
  }
  ~Home() override { fs::remove_all(m_Folder); }

  std::string m_Folder;
};

TEST_F(Home, FilesAreReplacedWhole) {
  const std::string path = files::PersistentFolder() + "local/deep/save.dat";
  EXPECT_FALSE(files::Read(path));
  // -1 means missing; an empty file has size 0.
  EXPECT_EQ(files::Size(path), -1);
  EXPECT_TRUE(files::Write(path, "a long text"));
  // The explicit length keeps the zero byte from ending the text. The shorter content must leave
  // no rest of the longer one.
  EXPECT_TRUE(files::Write(path, std::string_view("\0b", 2)));
  EXPECT_EQ(files::Read(path), std::string("\0b", 2));
  EXPECT_TRUE(files::Write(path, ""));
  EXPECT_EQ(files::Size(path), 0);
  EXPECT_EQ(files::Read(path), "");
  // A failed write leaves the old file and nothing beside it.
  fs::create_directory(files::PersistentFolder() + "folder");
  // A folder cannot be replaced by a file, and below, a file cannot serve as a folder.
  EXPECT_FALSE(files::Write(files::PersistentFolder() + "folder", "x"));
  EXPECT_FALSE(files::Write(path + "/below", "x"));
  // The pattern looks for names that begin with a dot, which a temporary file left beside the
  // target could have.
  EXPECT_EQ(files::FilesIn(files::PersistentFolder(), ".*"), std::vector<std::string>{});
  EXPECT_FALSE(files::Read(files::PersistentFolder() + "folder"));
}

TEST_F(Home, DeletingStaysInside) {
  const std::string persistent = files::PersistentFolder(), outside = m_Folder + "/outside/file";
  files::Write(outside, "x");
  files::Write(persistent + "local/file", "x");
  files::Write(files::Home() + "store.json", "{}");
  // A link inside the folder that leads outside. Neither the link nor anything reached through it
  // may be removed.
  fs::create_directory_symlink(m_Folder + "/outside", persistent + "link");
  for (const std::string& path :
       {std::string(), m_Folder + "/", outside, persistent + "../store.json", persistent + "link",
        persistent + "link/", persistent + "link/file", files::Home(), persistent + ".."}) {
    EXPECT_FALSE(files::Remove(path)) << path;
  }
  EXPECT_TRUE(files::Remove(persistent + "local/"));
  // Removing what does not exist counts as success.
  EXPECT_TRUE(files::Remove(persistent + "missing"));
  EXPECT_TRUE(files::Remove(persistent));
  EXPECT_FALSE(fs::exists(persistent));
  EXPECT_TRUE(fs::exists(outside));
  EXPECT_TRUE(fs::exists(files::Home() + "store.json"));
}

TEST_F(Home, NamesAreListedAndChecked) {
  // "regist" lacks the underscore and "sub/regist_c" lies deeper, so neither is listed. The names
  // come sorted although b was written first.
  for (const char* name : {"regist_b", "regist_a", "regist", "sub/regist_c"}) {
    files::Write(files::PersistentFolder() + name, "x");
  }
  EXPECT_EQ(files::FilesIn(files::PersistentFolder(), "regist_*"),
            (std::vector<std::string>{"regist_a", "regist_b"}));
  EXPECT_EQ(files::FoldersIn(files::PersistentFolder()), std::vector<std::string>{"sub"});
  EXPECT_EQ(files::FoldersIn("/nowhere"), std::vector<std::string>{});
  // Only a whole part ".." is refused; dots within a name are fine. Backslashes count as
  // separators too, and "a/.." is refused although it would not leave the folder.
  for (const char* name : {"a", "a/b.txt", "..a", "a..b/c"}) EXPECT_TRUE(files::IsInnerName(name)) << name;
  for (const char* name : {"", "/a", "..", "a/../../b", "a\\..\\b", "\\a", "a/.."}) {
    EXPECT_FALSE(files::IsInnerName(name)) << name;
  }
  EXPECT_GT(files::FreeBytes(), 0);
}

TEST_F(Home, IsTheUsersOwn) {
  const char* home = std::getenv("HOME");
  // Copied before setenv replaces the value behind the pointer.
  const std::string before = home ? home : "";
  // Cleared so that only HOME decides the result.
  unsetenv("XDG_DATA_HOME");
  setenv("HOME", "/somebody", 1);
  EXPECT_EQ(files::UserFolder("game"), "/somebody/.local/share/game/");
  unsetenv("HOME");
  EXPECT_FALSE(files::UserFolder("game").starts_with("/tmp")) << "where everybody may write";
  if (home) setenv("HOME", before.c_str(), 1);
}

TEST_F(Home, TheStoreOutlivesTheFolders) {
  store::SetText("id", "音");
  store::SetNumber("first", 1);
  EXPECT_TRUE(store::Save());
  // Set after Save, so Restore must drop it.
  store::SetNumber("lost", 1);
  // The store's file lies directly in the home, outside both folders removed here.
  files::Remove(files::PersistentFolder());
  files::Remove(files::CacheFolder());
  store::Restore();
  EXPECT_EQ(store::Text("id"), "音");
  EXPECT_EQ(store::Number("first"), 1);
  // The value under "id" is a text, so asking for a number gives the default.
  EXPECT_EQ(store::Number("id", 7), 7);
  EXPECT_FALSE(store::Has("lost"));

  // A file cut off in the middle restores to an empty store, without the old values.
  files::Write(files::Home() + "store.json", "{\"id\": ");
  store::Restore();
  EXPECT_EQ(store::Text("id", "none"), "none");
}

TEST(Device, OnlyPagesAndMailsLeaveTheGame) {
  // Static, so that the lambda can add to it without a capture.
  static std::vector<std::string> opened;
  device::TakeAddresses([](const std::string& address) {
    opened.push_back(address);
    return true;
  });
  // Only the web page and the mail address get through. Other schemes, options and addresses with
  // a blank or line break are dropped.
  for (const char* address : {"https://example.org/?a=%20", "mailto:a@example.org", "file:///etc/passwd",
                              "--help", "javascript:1", "", "http://a b", "http://a\n"}) {
    device::OpenAddress(address);
  }
  device::TakeAddresses(nullptr);
  EXPECT_EQ(opened, (std::vector<std::string>{"https://example.org/?a=%20", "mailto:a@example.org"}));
  EXPECT_NE(device::Facts().system.find(" API-33 "), std::string::npos);
  device::SetClipboard("12345");
  EXPECT_EQ(device::Clipboard(), "12345");
}

}  // namespace
}  // namespace engine
