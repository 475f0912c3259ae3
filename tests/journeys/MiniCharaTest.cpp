// Small figures walk about a stage. The pictures in build/shots/mini are there to be looked at.
#include "engine/base/Clock.h"
#include "game/assets/AssetTableSource.h"
#include "game/assets/FileName.h"
#include "game/story/cast/StoryMiniChara.h"
#include "game/util/Objects.h"
#include "sample/server/Server.h"
#include "tests/game/ui/DialogStage.h"

namespace game {
namespace {

// Puts small story figures on a stage of their own and takes pictures of them standing and
// walking. The constructor points the game at the sample server, loads what the figures need and
// makes the stage; Enter then adds figures to it, and Play moves them and the journey on together.
// The test states no expectation about the figures itself.
class MiniCharaTest : public DialogStage {
 protected:
  MiniCharaTest() : DialogStage("mini") {
    AssetPath::SetBaseURL(world.Address() + "assets");
    ConstData::ServerVersion = 12600;
    // A failed download waits here and does not go on to figures without their tables.
    const auto onFailure = []() -> Step { co_await Forever(); };
    Ask(ServerAssetManager::Get()->CheckCatalog(), [] {});
    Ask(MasterData::Get()->DownloadMasterData(std::make_shared<AssetTableSource>(), onFailure), [] {});
    Ask(SpineControl::InitLoad(), [] {});
    below->GetNode()->SetActive(false);
    stage = Node::CreateWithRect("Stage", scenes::FindAnywhere("Platform/Canvas"));
    stage->SetLayer(stage->Parent()->Layer());
    stage->SetAnchoredPosition({0, -375});
  }

  StoryMiniChara& Enter(int id, float x, float y, int direction) {
    StoryMiniChara& actor = *actors.emplace_back(std::make_unique<StoryMiniChara>());
    const Ref<Node> obj = Instantiate(LoadTemplate("Prefab/Story/StoryMiniChara"), stage);
    Util::TakeLayer(*obj);
    actor.SetObject(nullptr, obj, 0, 0);
    actor.SetChara(id, id, 1, 0, direction, x, y, false);
    actor.SetDirection(direction);
    actor.Load(-1, 15);
    actor.SetAlpha(1);
    return actor;
  }
  void Play(double seconds) {
    // The loop counts thirtieths of a second, while the figures move by FrameSeconds(); the two
    // agree only as long as a frame lasts that long. Play(1) makes about 30 rounds.
    for (double time = 0; time < seconds; time += 1 / 30.0) {
      for (auto& actor : actors) actor->Update(engine::clock::FrameSeconds(), 0.2f);
      journey.Run(1);
    }
  }

  // Held by pointer, so the references that Enter returns stay valid when the vector grows.
  std::vector<std::unique_ptr<StoryMiniChara>> actors;
  Ref<Node> stage;
  sample::Server world;
};

TEST_F(MiniCharaTest, Walk) {
  StoryMiniChara& wen = Enter(0, -330, 270, 3);
  StoryMiniChara& ruan = Enter(2, 110, 250, 7);
  StoryMiniChara& cat = Enter(2103, 400, 285, 7);
  // Gives the ids 20, 21, 20, 21 at x -600, -540, -480, -420, each 15 higher in y than the one
  // before.
  for (int i = 0; i < 4; ++i) Enter(20 + i % 2, -600 + i * 60, 245 + i * 15, 3);
  Play(1);
  wen.SetEmocon(7, true), ruan.SetEmocon(16, true), cat.SetEmocon(8, true);
  Play(0.6);
  journey.Shot("stand");
  wen.SetMove(200, 270, 300, false, 18);
  cat.SetMove(-500, 285, 300, false, 18);
  Play(0.7);
  journey.Shot("walk");
}

}  // namespace
}  // namespace game
