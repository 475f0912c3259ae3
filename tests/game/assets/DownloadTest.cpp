/*
 * Runs the game's download coroutines against a sample server and checks what the player would
 * meet: the dialog that ends the session, the progress of the window, or nothing at all. A test
 * writes its files, calls Publish to serve them and read the catalog, and sets its faults
 * afterwards, since they belong to the server that Publish has made. Run returns once its routine
 * is over or a dialog has filled ended. What the screens were told gathers over a whole test, so
 * several runs in one test need it cleared between them.
 */
#include <gmock/gmock.h>

#include "engine/net/Http.h"
#include "engine/ui/Image.h"
#include "game/assets/AssetTableSource.h"
#include "game/assets/Films.h"
#include "game/master/MasterData.h"
#include "tests/game/assets/Publisher.h"

namespace game {
namespace {

constexpr std::int64_t MEBIBYTE = 1 << 20;

class DownloadTest : public PublisherTest {
 protected:
  void TearDown() override {
    // The pretended room is not held by the fixture, so a test that leaves early would hand it on
    // to the next.
    files::PretendFreeBytes({});
    PublisherTest::TearDown();
  }
  ServerAssetManager& service = *ServerAssetManager::Get();
};

TEST_F(DownloadTest, GoesOnAfterTwoLostConnections) {
  Write("scenery.png", std::string(600'000, 's'));
  Write("music.flac", std::string(200'000, 'm'));
  Publish();
  server->Fail(sample::Fault::CUT, "scenery", 2);
  // The last name was never published; it must neither stop the other two nor end the session.
  Run(ServerAssetManager::ShortLoad({"scenery", "music", "unheard-of"}));
  EXPECT_EQ(ended, "");
  // Two replies that were cut and the one that completes the file.
  EXPECT_EQ(server->RequestCount("scenery"), 3);
  EXPECT_EQ(server->RequestCount("music"), 1);
  EXPECT_EQ(assets::MissingBytes("scenery"), 0);
  EXPECT_TRUE(std::ranges::is_sorted(window)) << "the bar never runs backwards";
  // (300,000 + 200,000) / 800,000 = 0.625.
  EXPECT_THAT(window, testing::Contains(testing::FloatNear(0.625f, 0.01f)))
      << "half of one, all of the other";
  EXPECT_EQ(window.back(), 1);
  EXPECT_TRUE(isHidden);

  window.clear();
  Run(ServerAssetManager::ShortLoad("scenery"));
  EXPECT_TRUE(window.empty()) << "nothing is missing any more";
}

TEST_F(DownloadTest, EndsInTheTitleWhenItCannotGoOn) {
  Write("scenery.png", std::string(2 * MEBIBYTE, 's'));
  // The file takes 2 MiB, yet 500 MiB are refused and 502 are enough: room has to remain beside
  // the download.
  files::PretendFreeBytes(500 * MEBIBYTE);
  Publish();
  Run(service.CheckDownload({"scenery"}));
  // Emptied as it is read. Run stops waiting as soon as ended is filled, so a leftover would end
  // the next run before its first frame.
  EXPECT_EQ(std::exchange(ended, {}), "capacity");
  EXPECT_EQ(service.m_RequestStatus, ServerAssetManager::RequestStatus::READY);

  files::PretendFreeBytes(502 * MEBIBYTE);
  Run(service.CheckDownload({"scenery"}));
  EXPECT_EQ(service.m_RequestStatus, ServerAssetManager::RequestStatus::UPDATE);

  files::PretendFreeBytes({});
  // Far more faults than the twelve requests counted below, so they cannot run out during this
  // load.
  server->Fail(sample::Fault::DROP, "scenery", 1000);
  Run(ServerAssetManager::ShortLoad("scenery"));
  EXPECT_EQ(std::exchange(ended, {}), "time-out");
  EXPECT_EQ(server->RequestCount("scenery"), 3 * 4)
      << "three downloads, each of which gives up after four tries";

  // Each of the three learns it after half a minute and tries no further.
  http::HoldBack("scenery", 2 * http::NO_PROGRESS_LIMIT);
  const double before = clock::GameSeconds();
  Run(ServerAssetManager::ShortLoad("scenery"));
  http::StopHoldingBack();
  EXPECT_EQ(std::exchange(ended, {}), "time-out");
  // Three downloads of one limit each make 3, with 0.2 to spare; four tries apiece would take 12.
  EXPECT_LT(clock::GameSeconds() - before, 3.2 * http::NO_PROGRESS_LIMIT) << "a silent server";

  // The catalog is forgotten before the server goes, so the check has to read it again and cannot.
  service.Reset();
  server = nullptr;
  Run(service.CheckDownload({"scenery"}));
  EXPECT_EQ(ended, "time-out") << "without a catalog nothing counts as complete";
}

TEST_F(DownloadTest, GivesUpQuietlyWhereTheGameCanDoWithout) {
  Write("film.mp4", std::string(2 * MEBIBYTE, 'f'));
  Publish();
  std::vector<bool> answers;
  // The lambda needs a name: a coroutine reads its captures from the closure, which has to outlive
  // the run.
  const auto load = [&]() -> Step { answers.push_back(co_await QuietLoad("film")); };
  // Four drops use up the tries of one download. A further request would have succeeded, so the
  // first false also shows that a quiet load does not start over.
  server->Fail(sample::Fault::DROP, "film", 4);
  Run(load());
  EXPECT_TRUE(isHidden);
  files::PretendFreeBytes(500 * MEBIBYTE);
  Run(load());
  files::PretendFreeBytes({});
  Run(load());
  EXPECT_THAT(answers, testing::ElementsAre(false, false, true)) << "lost, no room, and there at last";
  EXPECT_EQ(ended, "") << "no dialog";
}

TEST_F(DownloadTest, AFilmMayBeWantedInTwoPlaces) {
  Write("film.mp4", "a film");
  Publish();
  const auto loader = std::make_shared<SvrAssetManager>();
  std::vector<bool> answers;
  const auto fetch = [&]() -> Step { answers.push_back(co_await FetchFilm(loader, {"film", "film"})); };
  stage->StartRoutine(fetch());
  // Run waits for its own routine alone. Two answers below mean that the one begun before it has
  // come to its end as well.
  Run(fetch());
  EXPECT_THAT(answers, testing::ElementsAre(true, true));
  EXPECT_FALSE(loader->ErrorAny());
}

// Settings and tools clear the device and forget the catalog, which the next download reads again.
TEST_F(DownloadTest, WhatIsDamagedCanBeFetchedAgainAfterAReset) {
  Write("film.mp4", "a film");
  Publish();
  service.Reset();
  Run(ServerAssetManager::ShortLoad("film"));
  ASSERT_EQ(assets::MissingBytes("film"), 0);
  service.RemoveCache("film");
  EXPECT_GT(assets::MissingBytes("film"), 0);
}

TEST_F(DownloadTest, TheWindowGoesWithTheLastScreenThatWaits) {
  Write("scenery.png", std::string(100, 's'));
  Write("music.flac", std::string(100, 'm'));
  Publish();
  // With both replies held neither download can finish, and the wait below makes sure that both
  // requests are under way before a screen is destroyed.
  server->Fail(sample::Fault::HOLD, "scenery");
  server->Fail(sample::Fault::HOLD, "music");
  const Ref<Bystander> first = Node::Create("First")->Add<Bystander>();
  const Ref<Bystander> second = Node::Create("Second")->Add<Bystander>();
  first->StartRoutine(ServerAssetManager::ShortLoad("scenery"));
  second->StartRoutine(ServerAssetManager::ShortLoad("music"));
  WaitFor([&] { return server->HeldCount() == 2; });
  Destroy(first->GetNode());
  Frame();
  Frame();
  // isHidden starts as false and nothing sets it back, so this also rules out an earlier call to
  // hide.
  EXPECT_FALSE(isHidden) << "another screen still shows its download";
  Destroy(second->GetNode());
  Frame();
  Frame();
  EXPECT_TRUE(isHidden);
  server->Release();
}

TEST_F(DownloadTest, ARecycledRowNeverShowsTheItemBefore) {
  const auto paint = [&](const char* name, int width) {
    // Four rows of four bytes a pixel make 16 bytes for each column. The widths, 1 for the apple
    // and 2 for the pear, tell later which picture is shown.
    Write(name, EncodePng({width, 4, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * 16, 255)}));
  };
  paint("apple.png", 1);
  paint("pear.png", 2);
  Publish();
  const Ref<RawImage> row = Node::CreateWithRect("Row")->Add<RawImage>();
  const auto shown = [&] { return row->GetTexture() ? row->GetTexture()->Width() : 0; };
  const auto loader = std::make_shared<SvrAssetManager>();
  ReserveFuncGroup group;

  server->Fail(sample::Fault::HOLD, "apple");
  loader->LoadTexture(group, "apple", row, "row 1");
  WaitFor([&] { return server->HeldCount() == 1; });
  // The same key stands for the same row, so this load takes the place of the one for the apple,
  // which is still held.
  loader->LoadTexture(group, "pear", row, "row 1");
  const auto settle = [&] {
    WaitFor([&] {
      // A finished load reaches the row through Check, so it is called again after each frame
      // until the group waits for nothing.
      group.Check();
      return !group.Any();
    });
  };
  settle();
  EXPECT_EQ(shown(), 2);
  server->Release();
  // Without this wait the next check could pass merely because the apple had not arrived yet.
  WaitFor([&] { return loader->GetTextureStatus("apple") == SeverAsset::Status::COMPLETE; });
  group.Check();
  EXPECT_EQ(shown(), 2) << "what comes late is not for this row any more";

  loader->LoadTexture(group, "apple", row, "row 1");
  settle();
  EXPECT_EQ(shown(), 1);
  loader->LoadTexture(group, "missing", row, "row 1");
  loader->LoadTexture(group, "pear", row, "row 1");
  EXPECT_EQ(shown(), 2) << "delivered before, so it shows at once";
  EXPECT_FALSE(group.Any()) << "and nothing older comes after it";

  loader->LoadTexture(group, "missing", row);
  loader->LoadTexture(group, "pear", row);
  EXPECT_FALSE(group.Any()) << "without a key the element is its own";

  // Whatever becomes of a load, its screen does not wait for ever.
  loader->LoadTexture(group, "missing", row, "row 2");
  loader->LoadTexture(group, "apple", row);
  loader->Unload("apple");
  settle();
  EXPECT_TRUE(loader->ErrorAny());
  EXPECT_EQ(shown(), 1) << "it had been delivered in the call";
  Destroy(row->GetNode());
  // A target that is gone and a loader that is released must both leave the group empty, or settle
  // runs into the limit of 3000 frames.
  loader->LoadTexture(group, "apple", row);
  loader->Release();
  settle();
}

TEST_F(DownloadTest, BringsTheMasterTables) {
  Publish({"sample/tables"});
  MasterData::CreateInstance();
  server->Fail(sample::Fault::CUT, "data_table", 2);
  // The callback is the way out when the tables cannot be had; that ended stays empty shows that
  // two cuts do not lead there.
  Run(MasterData::Get()->DownloadMasterData(std::make_shared<AssetTableSource>(),
                                            [this] { return ConnectTimeOutDialogStep(); }));
  EXPECT_EQ(ended, "");
  EXPECT_TRUE(MasterData::Get()->LoadComplete);
}

}  // namespace
}  // namespace game
