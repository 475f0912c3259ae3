// A publisher's server with a few small files, and the frames in which the game fetches them.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Worker.h"
#include "engine/device/Files.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/assets/DownloadScreens.h"
#include "game/assets/FileName.h"
#include "game/assets/SvrAssetManager.h"
#include "sample/server/Server.h"
#include "tests/engine/net/Await.h"

namespace game {

class Bystander : public Component {};

class PublisherTest : public testing::Test, public DownloadScreens {
 protected:
  void SetUp() override {
    home = (std::filesystem::temp_directory_path() / ("publisher-" + std::to_string(getpid()))).string();
    files::SetHome(home + "/device");
    clock::UseVirtual(1'700'000'000);
    DownloadScreens::Set(this);
    stage = Node::Create("Stage")->Add<Bystander>();
  }
  void TearDown() override {
    scenes::End();
    ServerAssetManager::Get()->Reset();
    worker::Stop();
    server = nullptr;
    DownloadScreens::Set(nullptr);
    std::filesystem::remove_all(home);
  }

  void Write(const std::string& name, const std::string& bytes) {
    files::Write(home + "/made/" + name, bytes);
  }
  // Each file has a label of its own, spelled like its address.
  void Publish(std::vector<std::string> folders = {}) {
    if (folders.empty()) folders = {home + "/made"};
    server = std::make_unique<sample::Server>(sample::ServerOptions{.assets = std::move(folders)});
    AssetPath::SetBaseURL(server->Address() + "assets/1.26.00");
    Run(ServerAssetManager::Get()->CheckCatalog());
  }

  // A frame sees a reply whole or not at all, and a busy machine runs over no limit; only what the server
  // holds back is not waited for.
  void Frame() {
    EXPECT_TRUE(Await([this] { return worker::IsIdle() || (server && server->HeldCount() > 0); }));
    frame::Run(1.0f / clock::FRAMES_PER_SECOND);
    if (!worker::IsIdle()) worker::WaitForResults(0.002);
  }
  template <class Condition>
  void WaitFor(Condition condition) {
    for (int frames = 0; !condition(); ++frames) {
      ASSERT_LT(frames, 3000);
      Frame();
    }
  }
  void Run(Step step) {
    const Routine routine = stage->StartRoutine(std::move(step));
    WaitFor([&] { return !routine.IsRunning() || !ended.empty(); });
  }

  Step ConnectTimeOutDialogStep() override { return End("time-out"); }
  Step ConnectErrorDialogStep() override { return End("connection"); }
  Step NotEnoughCapacityDialogStep() override { return End("capacity"); }
  void UpdateDownloadWindow(const IF_Downloader& dlMgr) override { window.push_back(dlMgr.Progress()); }
  void HideDownloadWindow() override { isHidden = true; }
  Component& LastingObject() override { return *stage; }

  std::string home;
  std::unique_ptr<sample::Server> server;
  Ref<Bystander> stage;
  std::string ended;          // the dialog that ended the session
  std::vector<float> window;  // what the download window has shown
  bool isHidden = false;

 private:
  Step End(std::string dialog) {
    ended = std::move(dialog);
    co_await Forever();
  }
};

}  // namespace game
