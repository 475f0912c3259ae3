// People from the waist up: alone, as any screen can show them, and on the stage of a story, directed by a
// script. The pictures in build/shots/cast-... are there to be looked at.
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/Interpreter.h"
#include "game/util/Objects.h"
#include "tests/journeys/WorldStage.h"

namespace game {
namespace {

// Puts half-length figures on the screen and checks where they stand and which parts of the
// picture change. Enter loads a figure without any story. The other tests call OpenStage first and
// then send it short scripts: Begin starts one and returns, so that single frames can be watched,
// while Perform also waits until the stage is still. Places are read from the character manager,
// and faces, lips and eyes are compared by pixels.
constexpr int WEN = 0, DING = 1, YE = 3;

class CastTest : public WorldStage {
 protected:
  using Manager = SubEvent::StoryCharacterManager;

  CastTest() : WorldStage("cast") {}

  std::unique_ptr<StoryCharacter> Enter(int chara_id, int face, float x) {
    auto chara = std::make_unique<StoryCharacter>();
    // The caller owns the StoryCharacter that is returned, while its node hangs on the platform's
    // canvas. The node must be attached before the picture is asked for.
    const Ref<Node> place =
        Instantiate(LoadTemplate("Prefab/Story/StoryChara"), scenes::FindAnywhere("Platform/Canvas"));
    Util::TakeLayer(*place);
    place->SetLocalPosition({x, -378, 0});
    chara->SetGameObject(loader, place);
    Ask(chara->LoadWU(StoryCharacter::GetWuID(StoryCharacter::FACE_TYPE_WU, chara_id, 1, face, 1)), [] {});
    chara->Update();
    return chara;
  }

  void OpenStage() {
    host = SubScene::Create<StorySubEvent>();
    player = SubScene::Create<SubEvent>();
    player->SetParent(host);
    Perform("<背景 効果=\"なし\">12</背景>");
  }
  Manager& Cast() { return *player->charaManager_; }
  // Wraps the script in an event, since the parser wants a whole one, and starts it as a routine
  // of the player. The previous script should have ended, as performance holds just the latest.
  void Begin(const std::string& script) {
    const auto data = std::make_shared<SubEvent::StoryData>();
    data->scene_ = player;
    data->eventName_ = "test";
    ParseStory(*data, "<サブイベント 名前=\"test\">" + script + "</サブイベント>");
    player->mainStoryData_ = data;
    performance = player->StartRoutine(Interpreter::Proc(data));
  }
  // The end of the routine is not enough: figures may still be moving or fading for requests that
  // the script has left behind.
  bool IsStill() { return !performance.IsRunning() && Cast().CheckRequest(Manager::TYPE_NONE); }
  void Perform(const std::string& script) {
    Begin(script);
    journey.WaitFor(script, [this] { return IsStill(); });
  }
  float PlaceOf(int who) {
    const StoryCharacter* chara = Cast().GetChara(who);
    // For somebody who isn't there the result is NAN. It compares as false with any number, so a
    // check of a place also fails when the character is missing.
    return chara ? chara->GetPos().x : NAN;
  }

  // How much a part of the picture, from its upper left corner, has changed; 255 is everything.
  struct Patch {
    int x, y, width, height;
  };
  // Gives the largest difference in one colour channel, not an average, so a small change is
  // enough. Both pictures need the same size and the patch must lie within them. A pixel has four
  // bytes: in a picture 1280 wide, row 400 of a patch from x 300 and 60 wide runs from byte
  // 2,049,200 up to 2,049,440.
  static float Change(const Pixels& a, const Pixels& b, Patch patch) {
    float most = 0;
    for (int y = patch.y; y < patch.y + patch.height; ++y) {
      for (int i = (y * a.width + patch.x) * 4; i < (y * a.width + patch.x + patch.width) * 4; ++i) {
        most = std::max(most, std::abs(static_cast<float>(a.bytes[i]) - static_cast<float>(b.bytes[i])));
      }
    }
    return most;
  }

  std::shared_ptr<SvrAssetManager> loader = std::make_shared<SvrAssetManager>();
  Ref<StorySubEvent> host;
  Ref<SubEvent> player;
  Routine performance;
};

TEST_F(CastTest, StandOnAnyScreen) {
  const auto ding = Enter(DING, 1, -335), wen = Enter(WEN, 2, 167);
  below->GetNode()->SetActive(false);
  journey.Run(2);
  journey.Shot("two");
  const Pixels two = journey.Picture();
  ding->SetEmocon(3);
  wen->SetEmocon(8);
  journey.Wait(0.5);
  journey.Shot("signs");
  for (const auto& [chara, sign] : {std::pair(ding.get(), "3"), std::pair(wen.get(), "8")})
    EXPECT_TRUE(chara->GetObject()->Need(std::string("StoryEmocon/") + sign)->ActiveInTree());
  ding->GetObject()->SetActive(false);
  wen->GetObject()->SetActive(false);
  journey.Run(2);
  // The figures are hidden by now. A clear difference at both spots proves that each of them had
  // really been drawn there.
  for (const int x : {300, 800}) EXPECT_GT(Change(two, journey.Picture(), {x, 400, 60, 200}), 60) << x;
}

TEST_F(CastTest, ChangeFacesAndSpeakWithoutAFlicker) {
  OpenStage();
  // Breathing would move every figure a little, and the checks below allow a difference of less
  // than 4.
  scenes::FindAnywhere("Cast")->Get<Animator>()->SetEnabled(false);  // nobody breathes
  // A place has two digits: how many stand in the row, and which of them is meant, from the left.
  // 21 and 22 lie at -300 and 297; in a row of three, 31 lies at -427 and 32 at 0.
  Perform(R"(<顔表示 位置="21">丁亮・平靜</顔表示><顔表示 位置="22">小路・平靜</顔表示>)");
  constexpr Patch DINGS_MOUTH{330, 320, 60, 45}, WENS_MOUTH{940, 335, 60, 30}, DINGS_EYES{300, 240, 140, 50},
      DINGS_COAT{400, 500, 60, 200};
  const Pixels before = journey.Picture();
  // Begin and not Perform, because each frame on the way to the new face has to be looked at.
  Begin("<顔表示>丁亮・微笑</顔表示>");
  for (int frame = 0; !IsStill() && frame < 60; ++frame) {
    journey.Run();
    // The coat is the same with both faces. If the old picture faded before the new one covered
    // it, the background would show here for some frames.
    EXPECT_LT(Change(before, journey.Picture(), DINGS_COAT), 4) << "the place behind shines through";
  }
  EXPECT_GT(Change(before, journey.Picture(), DINGS_MOUTH), 60);
  journey.Shot("smile");

  Begin("<話者>丁亮</話者><メッセージ>一張瓦飛走了，沒有說要去哪裡。□</メッセージ>");
  // Taken before the next frame runs, so the lips haven't started to move.
  const Pixels silent = journey.Picture();
  float ding = 0, wen = 0;
  for (int frame = 0; frame < 25; ++frame) {
    journey.Run();
    // The strongest change over 25 frames counts, as a single frame might catch the mouth closed.
    ding = std::max(ding, Change(silent, journey.Picture(), DINGS_MOUTH));
    wen = std::max(wen, Change(silent, journey.Picture(), WENS_MOUTH));
  }
  EXPECT_GT(ding, 60);
  EXPECT_LT(wen, 4) << "only who talks moves the lips";

  float blink = 0;
  // At 30 frames a second, 270 frames are nine seconds; the loop ends early with the first blink.
  for (int frame = 0; frame < 270 && blink < 60; ++frame) {
    journey.Run();
    blink = std::max(blink, Change(silent, journey.Picture(), DINGS_EYES));
  }
  EXPECT_GT(blink, 60) << "nobody keeps the eyes open for nine seconds";
}

TEST_F(CastTest, TakePlacesInTheRow) {
  OpenStage();
  Perform("<顔表示>丁亮・平靜</顔表示>");
  EXPECT_EQ(PlaceOf(DING), 0) << "who is alone stands in the middle";
  Perform("<顔表示>小路・平靜</顔表示>");
  EXPECT_EQ(PlaceOf(DING), -300);
  EXPECT_EQ(PlaceOf(WEN), 297);
  Perform(R"(<顔表示 位置="21">丁亮・驚訝</顔表示>)");
  EXPECT_EQ(PlaceOf(DING), -300) << "a face may name the place that its character has";

  // The stage is full: who has not talked gives way.
  Perform("<話者>丁亮</話者><顔表示>葉穀雨・驚訝</顔表示>");
  EXPECT_EQ(Cast().GetCharaNum(), 2);
  EXPECT_EQ(PlaceOf(YE), 297);
  Perform(R"(<漫符表示 パターン="17" 吹き出し表示="000001011">丁亮</漫符表示>)");
  journey.Wait(0.5);
  journey.Shot("full");

  Cast().max_chara_num_now = 3;
  // The row grows from two to three: Ding moves from -300 to -427, and Ye, who stood second, has
  // to leave for Wen. That is why two remain and not three.
  Perform(R"(<顔表示 位置="32">小路・平靜</顔表示>)");
  EXPECT_EQ(PlaceOf(DING), 240 - 667) << "the words of scripts tell the places";
  EXPECT_EQ(PlaceOf(WEN), 0) << "she takes the place in the middle from the one who had the second of two";
  EXPECT_EQ(Cast().GetCharaNum(), 2);
  Perform(R"(<顔表示 位置="33">葉穀雨・微笑</顔表示>)");
  journey.Shot("three");
  Begin(R"(<人物跳躍 高さ="110">小路</人物跳躍>)");
  // Caught in the air for the picture; after the landing the height must be what it was before the
  // hop.
  journey.Wait(0.15);
  journey.Shot("hop");
  journey.WaitFor("her landing", [this] { return IsStill(); });
  EXPECT_EQ(Cast().GetChara(WEN)->GetPos().y, -3);

  Perform(R"(<人物移動 位置="31" 速度="5">小路</人物移動>)");
  EXPECT_EQ(PlaceOf(WEN), 240 - 667);
  EXPECT_FALSE(Cast().GetChara(DING)) << "he had to make room";
  // Wen's number is 0, so a test that takes 0 for an empty place would leave her standing under
  // Ye.
  Perform(R"(<人物移動 位置="31">葉穀雨</人物移動>)");
  EXPECT_FALSE(Cast().GetChara(WEN)) << "somebody whose number is 0 makes room, too";
  Perform("<人物中央></人物中央>");
  EXPECT_EQ(PlaceOf(YE), 0);
  Perform(R"(<人物消去 効果="左スライド">葉穀雨</人物消去>)");
  EXPECT_EQ(Cast().GetCharaNum(), 0);
}

TEST_F(CastTest, TakeThePlaceOfWhoeverLeaves) {
  OpenStage();
  Perform(R"(<顔表示 位置="21">丁亮・平靜</顔表示><顔表示 位置="22">小路・平靜</顔表示>)");
  // Both orders come in one script. Wen goes to Ding's place, which removes him, and Ye, for whom
  // no place is named, must get the one that Wen is leaving and not push anybody out.
  Perform(R"(<ＣＯＮ人物移動 位置="21" 速度="1">小路</ＣＯＮ人物移動><顔表示>葉穀雨・平靜</顔表示>)");
  EXPECT_EQ(PlaceOf(WEN), -300);
  EXPECT_EQ(PlaceOf(YE), 297);
  EXPECT_FALSE(Cast().GetChara(DING));
}

TEST_F(CastTest, StandWhereASkipHasBroughtThem) {
  OpenStage();
  // While skipping, the same orders have to lead to the final state. Skipping is switched off
  // again before the checks.
  host->conditionData_->SetSkip(true, false);
  Perform(
      R"(<顔表示 位置="21">丁亮・平靜</顔表示><顔表示 位置="22">小路・平靜</顔表示><顔表示>丁亮・微笑</顔表示>
<人物消去>小路</人物消去><顔表示 位置="22">黑影</顔表示><人物移動 位置="11" 速度="5">丁亮</人物移動>)");
  host->conditionData_->SetSkip(false, false);
  EXPECT_EQ(Cast().GetChara(DING)->nowFaceID_, "000101011");
  EXPECT_EQ(Cast().GetCharaNum(), 2);
  // The script sends him to 11, the place of somebody alone, but the shadow stands at 22. He
  // therefore keeps the left place of two.
  EXPECT_EQ(PlaceOf(DING), -300) << "a row has room for everybody, whatever a script says";
  EXPECT_EQ(PlaceOf(999), 297);
  journey.Shot("after-skip");
}

TEST_F(CastTest, NobodyLeavesUnasked) {
  OpenStage();
  // An empty place means that the script names none and the stage has to choose.
  const auto face = [](const char* who, const char* place) {
    return Format("<顔表示 位置=\"{1}\">{0}・平靜</顔表示>", who, place);
  };
  const std::string alone = face("丁亮", ""), both = face("丁亮", "21") + face("小路", "22");
  // Each case sets the stage with before, sends batch as a single script and names who must then
  // stand left and right. With Ding alone, an order for him at 22 and Wen at 21 ends with Wen left
  // and Ding right, though he stood in the middle.
  const struct {
    std::string before, batch;
    int left, right;
  } cases[] = {
      {alone, face("丁亮", "22") + face("小路", "21"), WEN, DING},
      {both, face("丁亮", "22") + face("小路", "21"), WEN, DING},
      {alone, face("小路", "") + face("小路", ""), DING, WEN},
      {both, "<顔表示>000109990</顔表示><ＣＯＮ演奏顔表示(旧)>000109990</ＣＯＮ演奏顔表示(旧)>", DING,
       WEN},                                                                      // no such face
      {both, face("丁亮", "") + face("小路", "") + face("葉穀雨", ""), YE, WEN},  // too many for the stage
      {"", face("丁亮", "") + face("小路", "") + face("葉穀雨", ""), WEN, YE},
      {alone, face("葉穀雨", "") + face("丁亮", "22"), YE, DING},
      {alone, face("葉穀雨", "") + face("丁亮", "22") + face("小路", ""), YE, WEN},
      {"", face("丁亮", "") + face("小路", "11"), WEN, DING},
  };
  for (const auto& one : cases) {
    // Clears the stage, so that no case inherits figures from the one before.
    Perform("<人物全消去></人物全消去>");
    Perform(one.before);
    Perform(one.batch);
    EXPECT_EQ(Cast().GetCharaNum(), 2) << one.batch;
    // This fails for a missing character too, as PlaceOf then gives NAN.
    EXPECT_LT(PlaceOf(one.left), PlaceOf(one.right)) << one.batch;
  }
}

}  // namespace
}  // namespace game
