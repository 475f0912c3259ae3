/*
 * Runs the asset cache against a local server that answers from files held in memory. Each test
 * begins with the catalog in force and no bundle downloaded, then changes the served files, cuts
 * an answer short or spoils the cache, and checks what is reported and kept. Loads and downloads
 * do not end within the call, so the fixture waits for them.
 */
#include "engine/assets/Assets.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "tests/engine/net/Await.h"
#include "tests/engine/net/WireServer.h"

namespace engine {
namespace {

using assets::Asset;
using assets::AssetStatus;

// Counts its living objects, and refuses files that begin like "damaged". They pass for sounds, whose readers
// notice damage.
struct Toy {
  explicit Toy(std::string text) : text(std::move(text)) { ++living; }
  ~Toy() { --living; }
  std::string text;
  // Atomic, because readers may run on another thread than the test.
  static inline std::atomic<int> living = 0;
};
const bool TOY_REGISTERED = RegisterReader<Toy>({
    .endings = {"flac"},
    .read =
        [](AssetFile& file) {
          // No object means that the file is refused. Neither "apple" nor "pear" begins with this
          // letter.
          return file.bytes.starts_with('d') ? nullptr : std::make_shared<Toy>(file.bytes);
        },
});

class AssetsTest : public testing::Test {
 protected:
  void SetUp() override {
    // The process id keeps test runs at the same time out of each other's folder.
    m_Home = (std::filesystem::temp_directory_path() / ("assets-" + std::to_string(getpid()))).string();
    files::SetHome(m_Home);
    clock::UseVirtual(1'700'000'000);
    // Three assets lie end to end: "apple" from 0, "pear" from 5 and "damaged" from 9, 16 bytes in
    // all. The catalog below names these places.
    m_Files["one.bundle"] = "applepeardamaged";
    m_Files["two.bundle"] = std::string(100'000, 'x');
    PublishCatalog();
    assets::SetServer(m_Server.Address());
    EXPECT_EQ(Finish(assets::CheckForUpdates()), AssetStatus::COMPLETE);
    EXPECT_EQ(Finish(assets::Update()), AssetStatus::COMPLETE);
  }
  void TearDown() override {
    // The worker stops first, so that nothing is still writing when the folder is removed.
    worker::Stop();
    assets::Reset();
    std::filesystem::remove_all(m_Home);
  }

  // Size and hash are taken from the files as they are now. A test that changes a file without
  // calling this makes the server break the promise of its catalog.
  void PublishCatalog() {
    const auto bundle = [&](const std::string& name, const std::string& list) {
      const std::string& bytes = m_Files[name + ".bundle"];
      return R"({"name": ")" + name + R"(", "file": ")" + name + R"(.bundle", "size": )" +
             std::to_string(bytes.size()) + R"(, "hash": ")" + ToHex(Sha256(bytes)) + R"(", "assets": [)" +
             list + "]}";
    };
    // The address "apple" appears twice. The png entry covers other bytes, "pp", so a load that
    // ignored the kind could be told by its text.
    m_Files["catalog.json"] =
        R"({"bundles": [)" +
        bundle(
            "one",
            R"(["apple", "flac", 0, 5], ["pear", "flac", 5, 4], ["bad", "flac", 9, 7], ["apple", "png", 1, 2])") +
        "," + bundle("two", "") + R"(], "labels": {"one": ["one"], "both": ["one", "two"], "empty": []}})";
  }

  AssetStatus Finish(const assets::Task& task) {
    EXPECT_TRUE(Await([&] { return task.IsDone(); }));
    return task.Status();
  }
  template <class T>
  AssetStatus Finish(const Asset<T>& asset) {
    // The asset must still be under way, so this does not suit one that may have arrived already.
    EXPECT_EQ(asset.Status(), AssetStatus::REQUESTED);
    EXPECT_TRUE(Await([&] { return asset.Status() != AssetStatus::REQUESTED; }));
    return asset.Status();
  }

  std::string m_Home;
  std::map<std::string, std::string> m_Files;
  std::string m_Broken;  // the file that the server cuts short
  WireServer m_Server{[this](const std::string& request) {
    // A request begins with "GET /", so the name starts at the sixth character and ends at the
    // next space.
    const std::string name = request.substr(5, request.find(' ', 5) - 5);
    const auto file = m_Files.find(name);
    if (file == m_Files.end()) return HttpAnswer("404 Not Found", "");
    std::string answer = HttpAnswer("200 OK", file->second, "Connection: close\r\n");
    // Two fifths of the body are cut off, rounded up: of 16 bytes 9 arrive, of 100000 bytes 60000.
    // The header still promises the full length.
    return name == m_Broken ? answer.substr(0, answer.size() - (file->second.size() * 4 + 9) / 10) : answer;
  }};
};

TEST_F(AssetsTest, ABrokenDownloadEndsAndTheSizeNamesTheRest) {
  // The 16 bytes of the one bundle and the 100000 of the other.
  EXPECT_EQ(assets::MissingBytes("both"), 100'016);
  m_Broken = "two.bundle";
  const assets::Task download = assets::Download("both");
  EXPECT_EQ(Finish(download), AssetStatus::FAILED);
  EXPECT_LT(download.Progress(), 1);
  EXPECT_EQ(assets::MissingBytes("both"), 100'000) << "the bundle that has arrived stays";

  m_Broken = "";
  // One byte differs and the size stays the same, so only the hash can tell.
  m_Files["two.bundle"][500] = 'y';
  EXPECT_EQ(Finish(assets::Download("both")), AssetStatus::FAILED) << "not what the catalog promises";
  m_Files["two.bundle"][500] = 'x';
  EXPECT_EQ(Finish(assets::Download("both")), AssetStatus::COMPLETE);
  EXPECT_EQ(assets::MissingBytes("both"), 0);
  EXPECT_EQ(files::FilesIn(assets::CacheFolder() + "two").size(), 1u) << "nothing half fetched is left";

  EXPECT_EQ(assets::MissingBytes("empty"), 0);
  // A label that is not in the catalog has no size, unlike an empty one, which has size 0.
  EXPECT_EQ(assets::MissingBytes("unknown"), std::nullopt);
  EXPECT_EQ(Finish(assets::Download("unknown")), AssetStatus::FAILED);
}

TEST_F(AssetsTest, TheCacheMayBeEmptiedBehindItsBack) {
  EXPECT_EQ(Finish(assets::Download("both")), AssetStatus::COMPLETE);
  EXPECT_THAT(assets::CachedBundles(), testing::ElementsAre("one", "two"));
  const Asset<Toy> apple = assets::Load<Toy>("apple");
  EXPECT_EQ(Finish(apple), AssetStatus::COMPLETE);

  // The folder goes without a call to the library, so the size must come from what is really
  // there.
  std::filesystem::remove_all(assets::CacheFolder() + "two");
  EXPECT_EQ(assets::MissingBytes("both"), 100'000);
  // This is not the name of a bundle, and taken as a folder it would lead out of the cache.
  EXPECT_FALSE(assets::ClearBundle(".."));
  EXPECT_TRUE(assets::ClearCache());
  EXPECT_EQ(assets::MissingBytes("both"), 100'016);
  // An asset in memory does not depend on its file.
  EXPECT_EQ(apple.Get()->text, "apple");
  EXPECT_EQ(Finish(assets::Load<Toy>("pear")), AssetStatus::COMPLETE) << "fetched again";
}

TEST_F(AssetsTest, WhatIsDamagedOnTheDeviceIsFetchedAgain) {
  const auto spoil = [&] {
    EXPECT_EQ(Finish(assets::Download("one")), AssetStatus::COMPLETE);
    const std::string folder = assets::CacheFolder() + "one/";
    // The file keeps its size of 16 bytes, so the size alone does not show the damage, and the
    // letter makes the Toy reader refuse it.
    files::Write(folder + files::FilesIn(folder).front(), std::string(16, 'd'));
    // Starts over as a new run of the program would, with the spoiled file still on the device.
    assets::Reset();
    EXPECT_EQ(Finish(assets::CheckForUpdates()), AssetStatus::COMPLETE);
    EXPECT_EQ(Finish(assets::Update()), AssetStatus::COMPLETE);
  };
  spoil();
  const Asset<Toy> apple = assets::Load<Toy>("apple");
  EXPECT_EQ(Finish(apple), AssetStatus::COMPLETE);
  spoil();
  const Asset<Bytes> pear = assets::Load<Bytes>("pear");
  EXPECT_EQ(Finish(pear), AssetStatus::COMPLETE);
  // The first asset was loaded before the second reset and is still readable through its holder.
  EXPECT_EQ(apple.Get()->text + *pear.Get(), "applepear") << "although plain bytes may be anything";
}

TEST_F(AssetsTest, ANewVersionReplacesTheOldOne) {
  EXPECT_EQ(Finish(assets::Download("one")), AssetStatus::COMPLETE);
  EXPECT_EQ(Finish(assets::CheckForUpdates()), AssetStatus::COMPLETE);
  EXPECT_TRUE(assets::Updates().empty());

  // The new content is as long as the old, so the change shows in the hash and not in the size.
  m_Files["one.bundle"] = "APPLEPEARdamaged";
  PublishCatalog();
  EXPECT_EQ(Finish(assets::CheckForUpdates()), AssetStatus::COMPLETE);
  EXPECT_EQ(assets::Updates().size(), 1u);
  EXPECT_EQ(Finish(assets::Update()), AssetStatus::COMPLETE);
  // The old file no longer counts once the new catalog is in force.
  EXPECT_EQ(assets::MissingBytes("one"), 16);
  EXPECT_EQ(Finish(assets::Download("one")), AssetStatus::COMPLETE);
  // The file of the old version is gone after the download.
  EXPECT_EQ(files::FilesIn(assets::CacheFolder() + "one").size(), 1u);

  m_Files["catalog.json"] = "{\"bundles\": [";
  // The check only finds that the catalog differs. That it cannot be read shows in the update.
  EXPECT_EQ(Finish(assets::CheckForUpdates()), AssetStatus::COMPLETE);
  EXPECT_EQ(Finish(assets::Update()), AssetStatus::FAILED);
  EXPECT_EQ(assets::MissingBytes("one"), 0) << "a damaged catalog leaves the old one in force";
}

TEST_F(AssetsTest, OneRecordServesAllHoldersOfAKind) {
  Asset<Toy> first = assets::Load<Toy>("apple");
  const Asset<Toy> second = assets::Load<Toy>("apple");
  const Asset<Bytes> bytes = assets::Load<Bytes>("apple");
  EXPECT_EQ(Finish(first), AssetStatus::COMPLETE);
  EXPECT_EQ(first.Get(), second.Get());
  // These bytes may have arrived together with the first asset, so the wait accepts a load that is
  // already over.
  EXPECT_TRUE(Await([&] { return bytes.Status() == AssetStatus::COMPLETE; }));
  first.Release();
  EXPECT_EQ(first.Status(), AssetStatus::RELEASED);
  EXPECT_EQ(second.Get()->text, "apple");
  // Both holders shared one object, and it lives on for the second after the first has let go.
  EXPECT_EQ(Toy::living, 1);
  EXPECT_EQ(assets::Load<Toy>("apple").Status(), AssetStatus::COMPLETE) << "no second load";
}

TEST_F(AssetsTest, WhatArrivesForNobodyIsFreed) {
  Asset<Toy> fetched = assets::Load<Toy>("apple");
  // Released while the bundle is still to be fetched. Further down the bundle is on the device, so
  // the release falls into the reading instead.
  fetched.Release();
  EXPECT_TRUE(Await([] { return worker::IsIdle(); }));
  EXPECT_EQ(Finish(assets::Download("one")), AssetStatus::COMPLETE);
  Asset<Toy> read = assets::Load<Toy>("apple");
  read.Release();
  EXPECT_TRUE(Await([] { return worker::IsIdle(); }));
  EXPECT_EQ(Toy::living, 0);
}

TEST_F(AssetsTest, EveryLoadEnds) {
  const std::size_t before = m_Server.Requests().size();
  int lines = 0;
  ListenToLog([&](LogLevel, std::string_view) { ++lines; });
  // Repeats the same failing loads, as a list on the screen would.
  for (int frame = 0; frame < 3; ++frame) {
    EXPECT_EQ(Finish(assets::Load<Toy>("nothing")), AssetStatus::FAILED);
    EXPECT_EQ(Finish(assets::Load<Toy>("")), AssetStatus::FAILED);
  }
  // The listener refers to a local variable, so it is taken off before the test goes on.
  ListenToLog({});
  EXPECT_LE(lines, 2) << "one for each address, although lists ask in every frame";
  // An address that the catalog does not know is refused without asking the server.
  EXPECT_EQ(m_Server.Requests().size(), before);

  EXPECT_EQ(Finish(assets::Load<Toy>("bad")), AssetStatus::FAILED);
  // The cache is emptied so that the next load has to fetch the bundle, which now arrives cut
  // short.
  EXPECT_TRUE(assets::ClearCache());
  m_Broken = "one.bundle";
  Asset<Toy> apple = assets::Load<Toy>("apple");
  EXPECT_EQ(Finish(apple), AssetStatus::FAILED);
  m_Broken = "";
  apple = assets::Load<Toy>("apple");
  EXPECT_EQ(Finish(apple), AssetStatus::COMPLETE) << "a failed address is tried again";
}

}  // namespace
}  // namespace engine
