// People from the waist up, as any screen can show them. The pictures in build/shots/cast are there to be
// looked at.
#include "game/assets/AssetTableSource.h"
#include "game/assets/FileName.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/util/Objects.h"
#include "sample/server/Server.h"
#include "tests/game/ui/DialogStage.h"

namespace game {
namespace {

class CastTest : public DialogStage {
 protected:
  CastTest() : DialogStage("cast") {
    AssetPath::SetBaseURL(world.Address() + "assets");
    ConstData::ServerVersion = 12600;
    const auto onFailure = []() -> Step { co_await Forever(); };
    Ask(ServerAssetManager::Get()->CheckCatalog(), [] {});
    Ask(MasterData::Get()->DownloadMasterData(std::make_shared<AssetTableSource>(), onFailure), [] {});
  }

  std::unique_ptr<StoryCharacter> Enter(int chara_id, int face, float x) {
    auto chara = std::make_unique<StoryCharacter>();
    const Ref<Node> place = Instantiate(LoadTemplate("Prefab/Story/StoryChara"), scenes::FindAnywhere("Platform/Canvas"));
    Util::TakeLayer(*place);
    place->SetLocalPosition({x, -378, 0});
    chara->SetGameObject(loader, place);
    Ask(chara->LoadWU(StoryCharacter::GetWuID(StoryCharacter::FACE_TYPE_WU, chara_id, 1, face, 1)), [] {});
    chara->Update();
    return chara;
  }

  std::shared_ptr<SvrAssetManager> loader = std::make_shared<SvrAssetManager>();
  sample::Server world;
};

TEST_F(CastTest, LookLikeTheirDrawings) {
  const auto ding = Enter(1, 1, -335), wen = Enter(0, 2, 167);
  below->GetNode()->SetActive(false);
  journey.Run(2);
  journey.Shot("two");
  ding->SetEmocon(3);
  wen->SetEmocon(8);
  journey.Wait(0.5);
  journey.Shot("signs");
}

}  // namespace
}  // namespace game
