// People from the waist up: alone, as any screen can show them, and on the stage of a story, directed by a
// script. The pictures in build/shots/cast are there to be looked at.
#include "game/assets/AssetTableSource.h"
#include "game/assets/FileName.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/Interpreter.h"
#include "game/util/Objects.h"
#include "sample/server/Server.h"
#include "tests/game/ui/DialogStage.h"

namespace game {
namespace {

// Sets up a server, catalogue and tables for the tests, which show people in two ways: Enter
// places a single person directly, while Begin lets the interpreter direct them from a script. The
// tests check no values; their result is the pictures.
class CastTest : public DialogStage {
 protected:
  CastTest() : DialogStage("cast") {
    // Must come before the catalogue is asked for, since it leads the requests to this test's own
    // server.
    AssetPath::SetBaseURL(world.Address() + "assets");
    ConstData::ServerVersion = 12600;
    // A failed download waits here for good, so the test does not go on with missing tables.
    const auto onFailure = []() -> Step { co_await Forever(); };
    Ask(ServerAssetManager::Get()->CheckCatalog(), [] {});
    Ask(MasterData::Get()->DownloadMasterData(std::make_shared<AssetTableSource>(), onFailure), [] {});
  }

  // Puts a person on the platform at the given x and loads the picture for that face. The node has
  // to be handed over before the picture is loaded. The caller owns the result and keeps it for as
  // long as the person is to be seen.
  std::unique_ptr<StoryCharacter> Enter(int chara_id, int face, float x) {
    auto chara = std::make_unique<StoryCharacter>();
    const Ref<Node> place =
        Instantiate(LoadTemplate("Prefab/Story/StoryChara"), scenes::FindAnywhere("Platform/Canvas"));
    Util::TakeLayer(*place);
    place->SetLocalPosition({x, -378, 0});
    chara->SetGameObject(loader, place);
    Ask(chara->LoadWU(StoryCharacter::GetWuID(StoryCharacter::FACE_TYPE_WU, chara_id, 1, face, 1)), [] {});
    chara->Update();
    return chara;
  }

  // The rest of the script runs on while the test looks.
  void Begin(const std::string& script) {
    host = SubScene::Create<StorySubEvent>();
    player = SubScene::Create<SubEvent>();
    player->SetParent(host);
    const auto data = std::make_shared<SubEvent::StoryData>();
    data->scene_ = player;
    data->eventName_ = "test";
    // The block gets the same name as eventName_, so the script passed in needs no frame of its
    // own.
    ParseStory(*data, "<サブイベント 名前=\"test\">" + script + "</サブイベント>");
    // Keeps the handle in the fixture, because the script is still running when this returns.
    performance = player->StartRoutine(Interpreter::Proc(data));
  }
  void Film(const std::string& name, int pictures, double apart) {
    for (int i = 0; i < pictures; ++i) {
      journey.Shot(name);
      journey.Wait(apart);
    }
  }

  std::shared_ptr<SvrAssetManager> loader = std::make_shared<SvrAssetManager>();
  Ref<StorySubEvent> host;
  Ref<SubEvent> player;
  Routine performance;
  sample::Server world;
};

TEST_F(CastTest, LookLikeTheirDrawings) {
  const auto ding = Enter(1, 1, -335), wen = Enter(0, 2, 167);
  // Hides the scene beneath, so that it does not show behind the two people.
  below->GetNode()->SetActive(false);
  journey.Run(2);
  journey.Shot("two");
  ding->SetEmocon(3);
  wen->SetEmocon(8);
  journey.Wait(0.5);
  journey.Shot("signs");
}

TEST_F(CastTest, ComeSpeakAndGo) {
  // Two people slide in from opposite sides, one changes his expression, and position 22 passes to
  // somebody else. After a jump and a sign the first leaves, the rest move to the middle, and the
  // stage is cleared.
  Begin(R"(
<背景 効果="なし">12</背景>
<顔表示 位置="21" 効果="遅左スライド">丁亮・平靜</顔表示>
<顔表示 位置="22" 効果="遅右スライド">小路・平靜</顔表示>
<時間待ち>10</時間待ち>
<顔表示>丁亮・微笑</顔表示>
<時間待ち>10</時間待ち>
<顔表示 位置="22">葉穀雨・驚訝</顔表示>
<時間待ち>10</時間待ち>
<人物跳躍 高さ="60">丁亮</人物跳躍>
<漫符表示 パターン="17" 吹き出し表示="000001011">丁亮</漫符表示>
<時間待ち>10</時間待ち>
<人物消去 効果="左スライド">丁亮</人物消去>
<人物中央/>
<時間待ち>10</時間待ち>
<人物全消去/>
)");
  // Thirty pictures 0.2 seconds apart follow about six seconds of the script.
  Film("story", 30, 0.2);
}

}  // namespace
}  // namespace game
