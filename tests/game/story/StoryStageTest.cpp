// Pictures on the stage of a story: how they come, wait for one another and go.
#include <fstream>
#include <sstream>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/ui/Image.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryStillConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/Interpreter.h"
#include "game/story/stage/PictureEffect.h"
#include "game/story/stage/StoryBackGroundManager.h"
#include "game/story/stage/StoryBg.h"
#include "game/story/stage/StoryMiniStillManager.h"
#include "game/story/stage/StoryQuakeManager.h"
#include "game/story/stage/StoryScreenFilterManager.h"
#include "game/story/stage/StoryStillManager.h"
#include "sample/server/Server.h"
#include "tests/game/frame/Screens.h"

namespace game {
namespace {

// The path is relative, so the tests have to run in the folder that holds sample/. A file that
// cannot be opened yields empty text instead of an error here.
std::string TableFile(const std::string& name) {
  std::ostringstream text;
  text << std::ifstream("sample/tables/" + name + ".csv").rdbuf();
  return text.str();
}

// Both pointers come by value, so the coroutine's frame keeps the story and the flag alive after
// Begin has returned. The flag turns true only when Proc returns; an error that leaves Proc would
// leave it false, and Play would go on waiting.
Step RunScript(std::shared_ptr<SubEvent::StoryData> data, std::shared_ptr<bool> done) {
  co_await Interpreter::Proc(data);
  *done = true;
}

// The wait for a frame comes first, so the error arises in a coroutine that has already been
// suspended once, and not while its first step runs.
Step Fail() {
  co_await NextFrame();
  throw std::runtime_error("a part is missing");
}
// A command for these tests alone. It hands the failing step to the story as something to wait
// for, which is what ABrokenCommandHoldsNobodyUp needs.
STORY_COMMAND("故障", [](Interpreter& story) {
  story.WaitFor(Fail());
  return Turn::AGAIN;
});

class StoryStageTest : public ScreensTest {
 protected:
  StoryStageTest() {
    assets::SetServer(m_World.Address() + "assets/");
    // One after the other: the update starts only when the check for updates has finished. The
    // lambda may hold the task by reference because WaitFor returns before the task leaves its
    // scope.
    for (auto fetch : {assets::CheckForUpdates, assets::Update}) {
      const assets::Task task = fetch();
      journey.WaitFor("the catalog", [&task] { return task.IsDone(); });
    }
    // The tables are in place before the stage is opened, as the scripts below look up places and
    // stills by their keys.
    MasterData& tables = *MasterData::Get();
    tables.mStoryTalkBackGroundConstData =
        MStoryTalkBackGroundConstData::Create(TableFile("story_csv_talk_back_ground"));
    tables.mStoryMCTalkBackGroundConstData =
        MStoryMCTalkBackGroundConstData::Create(TableFile("csv/mini_chara_background"));
    tables.mStoryStillConstData = MStoryStillConstData::Create(TableFile("story_csv_still"));
    host = stage->Open<StorySubEvent>();
    scene = stage->Open<SubEvent>();
    scene->SetParent(host);
    stage->Need("CommonCamera")->SetActive(false);
    journey.Run();
  }

  // Gives what tells that the script has ended.
  std::shared_ptr<bool> Begin(const std::string& script) {
    // The script is wrapped in a sub event whose name equals eventName_, and it is parsed before
    // the routine starts. Begin returns at once, which lets a test act while the script still
    // runs; Play is Begin followed by a wait for the flag.
    auto data = std::make_shared<SubEvent::StoryData>();
    data->eventName_ = "test";
    data->scene_ = scene;
    scene->mainStoryData_ = data;
    ParseStory(*data, SubEvent::ChangeExtra("<サブイベント 名前=\"test\">" + script + "</サブイベント>"));
    const auto done = std::make_shared<bool>(false);
    scene->StartRoutine(RunScript(data, done));
    return done;
  }
  // The virtual seconds that a block of a script takes.
  double Play(const std::string& script) {
    // Measured on the game's clock, so the speed of the machine does not matter. The end of a
    // script is not the end of its pictures: some still fade then, hence the extra waits after
    // many calls.
    const double start = clock::GameSeconds();
    const std::shared_ptr<bool> done = Begin(script);
    journey.WaitFor("the end of the script", [done] { return *done; });
    return clock::GameSeconds() - start;
  }
  // Sets the bare flag and goes round StartSkip. A test can thus look at what the commands record
  // during a skip, and must clear the flag itself unless a command ends the skip.
  void Skip(bool isSkipping) { host->conditionData_->isSkipFlag_ = isSkipping; }

  // How much of a picture is there: 0 when it is hidden.
  float Alpha(const std::string& path) {
    const Ref<Graphic> graphic = scene->Need<Graphic>(path);
    return graphic->GetNode()->ActiveInTree() ? graphic->Alpha() : 0;
  }
  // Gives eight characters, the four places of BackStillCanvas first and then those of
  // MiniStillCanvas. "1---12--" means one still in the back layer and two in the front one.
  std::string ShownMiniStills() {
    std::string shown;
    for (const char* side : {"BackStillCanvas", "MiniStillCanvas"}) {
      for (int i = 1; i <= 4; ++i)
        shown += Alpha(Format("{0}/RectMask/MiniStill_{1}", side, i)) > 0 ? std::to_string(i) : "-";
    }
    return shown;
  }

  sample::Server m_World;
  Ref<StorySubEvent> host;
  Ref<SubEvent> scene;
};

TEST(PictureEffects, ReadLightAndPlaces) {
  // In these eight digits the first pair is alpha, the third blue and the last red: "33FFFFFF" has
  // alpha 0x33 = 51, and 51 / 255 is 0.2. No text means white, while text that is no colour means
  // clear.
  const std::pair<const char*, Color> lights[] = {{"", WHITE},
                                                  {"FF0000FF", {1, 0, 0, 1}},
                                                  {"FF00FF00", {0, 0, 1, 1}},
                                                  {"33FFFFFF", {1, 1, 1, 0.2f}},
                                                  {"白", CLEAR}};
  for (const auto& [text, color] : lights) EXPECT_EQ(ReadBrightness(text), color) << text;
  EXPECT_EQ(ReadPosition("-300 12.5"), Vec2(-300, 12.5f));
  EXPECT_EQ(ReadPosition("100"), Vec2(100, 0));
}

TEST_F(StoryStageTest, APlaceStandsOnAnyScreen) {
  const Ref<StoryBg> place =
      Instantiate<StoryBg>(LoadTemplate("Prefab/Story/StoryBG"), scene->Need("FrontCanvas"));
  const auto loader = std::make_shared<SvrAssetManager>();
  // StartRoutine comes back before the picture is there, so half a second passes before anything
  // is checked.
  const auto load = [&](int key) {
    place->StartRoutine(place->Load(loader, key, StoryBg::SEASON_WIN));
    journey.Wait(0.5);
  };
  load(4711);
  EXPECT_FALSE(place->HasPicture());
  load(11);
  EXPECT_TRUE(place->HasPicture());
  const Ref<Image> cloud = place->Need<Image>("BackGround_Cloud_Near_2");
  EXPECT_TRUE(cloud->GetPicture());

  // A cloud that runs from -CLOUD_WIDTH to 0 in 10 seconds is half way after 5. At 10.2 seconds it
  // is 0.2 seconds into its next round, at about -0.98 of the width, which the bound of -0.9 lets
  // through.
  place->SetCloudTimer(10);
  journey.Wait(5);
  EXPECT_NEAR(cloud->GetNode()->LocalPosition().x, -StoryBg::CLOUD_WIDTH / 2, 20);
  journey.Wait(5.2);
  EXPECT_LT(cloud->GetNode()->LocalPosition().x, -StoryBg::CLOUD_WIDTH * 0.9f) << "they come round";

  // The 2 is a speed and not a time: after 0.25 seconds 1 - 2 * 0.25 = 0.5 is left, and after half
  // a second nothing.
  place->StartRoutine(place->FadeOut(2));
  journey.Wait(0.25);
  EXPECT_NEAR(cloud->Alpha(), 0.5f, 0.1f);
  journey.Wait(0.4);
  EXPECT_EQ(cloud->Alpha(), 0);

  // Loading after a fade has to bring the alpha back to 1 and also drop the cloud picture that key
  // 11 left behind.
  load(430);  // a room
  EXPECT_EQ(place->Need<Image>("BackGround")->Alpha(), 1);
  EXPECT_FALSE(cloud->GetPicture());
}

// BG1 and BG2 take turns, so the old place can fade under the new one: 10 goes to BG1, 12 to BG2
// and 4711 to BG1 again. Places named during a skip use up no turn, which is why the 56 after it
// stands in BG2.
TEST_F(StoryStageTest, PlacesTakeTurns) {
  const std::string first = "BackCanvas/RectMask/BG1/BG/BackGround",
                    second = "BackCanvas/RectMask/BG2/BG/BackGround";
  Play("<背景 効果=\"なし\" 輝度=\"FF808080\">10</背景>");
  journey.Wait(0.1);
  EXPECT_EQ(Alpha(first), 1);

  EXPECT_LT(Play("<背景>12</背景>"), 0.3) << "the script goes on while the places change";
  journey.Wait(0.1);
  EXPECT_GT(Alpha(second), 0);
  EXPECT_LT(Alpha(first), 1);
  // The brightness FF808080 gives a red of 128 / 255, about 0.5. A fade that set the colour back
  // to white would rise above 0.6 here.
  EXPECT_LT(scene->Need<Graphic>(first)->GetColor().r, 0.6f) << "a dark place stays dark while it goes";
  journey.Wait(0.5);
  EXPECT_EQ(Alpha(second), 1);
  EXPECT_EQ(Alpha(first), 0);
  journey.Shot("night");

  // The wait is counted in tenths of a second, so 15 holds the script for 1.5 seconds, even though
  // the key is in no table.
  EXPECT_NEAR(Play("<背景 時間待ち=\"15\">4711</背景>"), 1.5, 0.2) << "a place that nobody knows";
  EXPECT_TRUE(scene->Need<Image>(first)->GetPicture()) << "shows a picture for lost ones";

  // During a skip the places are only written down and nothing is started. Both kinds of place
  // share one record, so the later 56 replaces the 60.
  Skip(true);
  Play("<背景>60</背景><ＭＣ背景>56</ＭＣ背景>");
  EXPECT_EQ(host->conditionData_->skipStackData_.bgData_.bgIDStr_, "56");
  EXPECT_FALSE(scene->backGroundManager_->GetProc());
  Skip(false);
  Play("<ＭＣ背景 効果=\"ブラック\">56</ＭＣ背景>");
  journey.Wait(1.2);
  EXPECT_EQ(Alpha("BackCanvas/RectMask/BG2/MCBG/Top"), 1);
  EXPECT_EQ(Alpha(second), 0);
  journey.Shot("stage");
  Play("<背景消去/>");
  journey.Wait(0.7);
  EXPECT_EQ(Alpha("BackCanvas/RectMask/BG2/MCBG/Top"), 0);
}

TEST_F(StoryStageTest, StillsWaitForOneAnother) {
  const std::string settled = "StillCanvas/RectMask/Still_Back", flash = "StillCanvas/RectMask/StillFilter";
  EXPECT_NEAR(Play("<スチル表示>1</スチル表示>"), 0.5, 0.2);
  EXPECT_EQ(Alpha(settled), 1);
  // Kept to compare with later, since the second still is shown by the same settled node and only
  // its texture tells them apart.
  const TexturePtr picture = scene->Need<RawImage>(settled)->GetTexture();

  EXPECT_NEAR(Play("<スチル表示 効果=\"ホワイト\">2</スチル表示>"), 0.6, 0.2) << "the flash fades by itself";
  EXPECT_GT(Alpha(flash), 0.7f);
  EXPECT_NE(scene->Need<RawImage>(settled)->GetTexture(), picture);
  journey.Shot("still");

  // Called directly and not through a script, so nobody waits for this still. It is still on its
  // way when the command to remove it comes, and that command has to queue behind it.
  scene->stillManager_->CommandDispStill("3", "", "", "");
  EXPECT_NEAR(Play("<スチル消去/>"), 1.5, 0.3) << "after the flash and the other still";
  EXPECT_EQ(Alpha(settled), 0);
  // Two entries for three stills: the third came through the direct call and not from a script.
  EXPECT_EQ(host->backLogElems_.size(), 2u);
}

TEST_F(StoryStageTest, MiniStillsKeepTheirLayerUntilTheyHaveGone) {
  const std::string show = "<ミニスチル表示 識別ID=\"0\">ms_ev_cutin_001</ミニスチル表示>";
  // The still with 対象="ワールド中央" goes to the back layer and the other to the front one. Places are
  // counted per layer, so both get number 1.
  Play(
      show +
      "<ミニスチル表示 識別ID=\"1\" 対象=\"ワールド中央\" 位置=\"100 -50\">ms_ev_cutin_002</ミニスチル表示>");
  journey.Wait(1);
  EXPECT_EQ(ShownMiniStills(), "1---1---");
  const Ref<Node> behind = scene->Need("BackStillCanvas/RectMask/MiniStill_1");
  EXPECT_EQ(Vec2(behind->LocalPosition()), Vec2(100, 50)) << "scripts count downwards";
  journey.Shot("mini-stills");

  // From 100 to 160 at a speed of 120 takes half a second. Showing ID 0 again does not reuse its
  // place: the old still keeps place 1 until it has faded, and the new one takes place 2.
  Play("<ミニスチル移動 識別ID=\"1\" 位置=\"160 -50\" 速度=\"120\"/>" + show);
  journey.Wait(0.35);
  EXPECT_EQ(ShownMiniStills(), "1---12--") << "the old one fades while the new one comes";
  journey.Wait(1);
  EXPECT_EQ(ShownMiniStills(), "1----2--");
  EXPECT_EQ(Vec2(behind->LocalPosition()), Vec2(160, 50));

  // The still is told to move and then removed on its way. If the move kept waiting for a still
  // that is gone, GetProc would stay true.
  Play("<ミニスチル移動 識別ID=\"1\" 位置=\"900 0\"/><ミニスチル全消去/>");
  journey.Wait(1.2);
  EXPECT_EQ(ShownMiniStills(), "--------");
  EXPECT_FALSE(scene->miniStillManager_->GetProc()) << "one that went while it moved holds nobody up";
}

TEST_F(StoryStageTest, AMiniStillWithoutAPictureHoldsNobodyUp) {
  // Reaching the end is already half of the check: if the wipe, the move or the transition after
  // them waited for something that never comes, Play would not return.
  Play(
      "<ミニスチル表示 効果=\"ワイプ\">ms_ev_cutin_001</ミニスチル表示><ミニスチル移動 位置=\"900 0\"/>"
      "<画面遷移 効果=\"フラッシュ\"/>");
  EXPECT_FALSE(scene->miniStillManager_->GetProc());
}

TEST_F(StoryStageTest, ASkipTakesAwayWhatTheScriptTakesAway) {
  const std::string player = "CharaCanvas2/RectConWu/ConWu";
  // This is set up before the skip, so the commands during the skip have something real to take
  // away.
  Play(
      "<セピアＯＮ/><背景 効果=\"なし\">10</背景><ＣＯＮ演奏顔表示 "
      "効果=\"なし\">ms_ev_cutin_001</ＣＯＮ演奏顔表示>");
  journey.Wait(0.2);
  EXPECT_EQ(Alpha(player), 1);
  Skip(true);
  Play("<モノトーンＯＮ/><モノトーンＯＦＦ/><ループ音再生>1</ループ音再生><ループ音停止 識別ID=\"0\"/>");
  // A stop does not empty the list. One entry stays, as the stop is recorded too, in the way
  // SetSE(-1, 0, 0) does it in ASkipKeepsTheLastOfEachKind.
  EXPECT_EQ(host->conditionData_->skipStackData_.seData_.size(), 1u);
  Play("<背景消去/><ＣＯＮ演奏顔消去/><ハウツー/>");  // which ends the skip
  // The sepia was switched on before the skip and the greys were switched on and off during it, so
  // the end of the skip must leave the camera they share switched off.
  EXPECT_FALSE(scene->Need<ColorFilter>("Camera/Sepia1Camera")->Enabled());
  EXPECT_FALSE(host->conditionData_->isSkipFlag_);
  journey.Wait(1);
  EXPECT_EQ(Alpha(player), 0);
  // Both layers are checked, and for the picture itself: a place that was merely hidden would
  // still hold one.
  for (const char* layer : {"BG1", "BG2"})
    EXPECT_FALSE(scene->Need<Image>(Format("BackCanvas/RectMask/{0}/BG/BackGround", layer))->GetPicture());
}

TEST_F(StoryStageTest, FiltersCoverThePlaceOrAll) {
  Play("<背景 効果=\"なし\">10</背景><ミニスチル表示>ms_ev_cutin_001</ミニスチル表示>");
  journey.Wait(1);
  const auto isOn = [&](const char* camera) {
    return scene->Need<ColorFilter>(Format("Camera/{0}Camera", camera))->Enabled();
  };
  // With 人物効果="なし" the filter sits on Sepia2, otherwise on Sepia1. Sepia and grey exclude each
  // other, so the later command also switches off the camera of the earlier one.
  Play("<セピアＯＮ 人物効果=\"なし\"/>");
  EXPECT_TRUE(isOn("Sepia2") && !isOn("Sepia1"));
  journey.Shot("sepia-place");
  Play("<モノトーンＯＮ/>");
  EXPECT_TRUE(isOn("Sepia1") && !isOn("Sepia2"));
  journey.Shot("grey");
  Play("<モノトーンＯＦＦ/><輝度反転ＯＮ/>");
  EXPECT_TRUE(isOn("Back") && !isOn("Filter") && !isOn("Sepia1"));
  journey.Shot("negative");

  Skip(true);
  // During a skip an OFF works at once, while an ON is only recorded: Back goes dark, Sepia1 stays
  // off and the bars leave just a flag.
  Play("<輝度反転ＯＦＦ/><セピアＯＮ/><シネスコＯＮ/>");
  EXPECT_FALSE(isOn("Back") || isOn("Sepia1"));
  EXPECT_TRUE(host->conditionData_->skipStackData_.isCineScoFlag_);
  Skip(false);

  Play("<背景ブラーＯＮ/><シネスコＯＮ/><黒フィルターＯＮ/>");
  journey.Wait(1.1);
  EXPECT_FLOAT_EQ(scene->Need<Blur>("Camera/BackCamera")->Size(), 2);
  EXPECT_FLOAT_EQ(Alpha("MiniStillCanvas/RectMask/MiniStill_Mask"), 0.5f);
  journey.Shot("blur-bars-cover");
}

TEST_F(StoryStageTest, TransitionsRunWhileSomebodyWaits) {
  SubEvent::StoryScreenFilterManager& filters = *scene->screenFilterManager_;
  const std::string cover = "FilterCanvas/RectMask/ScreenFilter";
  // Runs frames for as long as the manager asks for a wait, and gives the time that took. An
  // unknown name such as ワイプ asks for none, so not one frame passes and the result is exactly 0.
  const auto run = [&](const char* name) {
    const double start = clock::GameSeconds();
    filters.CommandScreenTransition(name);
    while (filters.ShouldWaitScreenTrasition()) journey.Run();
    return clock::GameSeconds() - start;
  };
  EXPECT_NEAR(run("フラッシュ"), 1.0, 0.15);
  EXPECT_EQ(Alpha(cover), 0);
  EXPECT_NEAR(run("ブラックアウト"), 0.25, 0.1);
  journey.Wait(0.5);
  EXPECT_EQ(Alpha(cover), 1) << "until the scene comes back";
  EXPECT_NEAR(run("遅ホワイトイン"), 1.0, 0.1);
  EXPECT_EQ(Alpha(cover), 0);
  EXPECT_EQ(run("ワイプ"), 0);
}

TEST_F(StoryStageTest, QuakesGrowHoldAndEnd) {
  const Ref<Node> place = scene->Need("BackCanvas/RectMask");
  Play("<画面揺れ再生>0</画面揺れ再生>");
  // The sign is dropped because the place may jump to either side. Each axis stays between 4.8 and
  // 6 units, with a little room for rounding, and so never passes through the middle.
  for (int i = 0; i < 20; ++i) {
    journey.Run();
    const Vec2 way = glm::abs(Vec2(place->LocalPosition()));
    EXPECT_TRUE(way.x >= 4.79f && way.x <= 6 && way.y >= 4.79f && way.y <= 6);
  }
  // The place is enlarged so that its edges stay out of sight: at a height of 750, a scale of
  // 1.016 adds 6 units above and below, as much as the widest shift.
  EXPECT_FLOAT_EQ(place->LocalScale().x, 1.016f);
  Play("<画面揺れ停止>5</画面揺れ停止>");
  journey.Wait(0.6);
  EXPECT_EQ(place->LocalPosition(), Vec3(0));
  EXPECT_EQ(place->LocalScale(), Vec3(1));
}

// The reader may ask for a skip while something still moves, and the question comes before the dark.
TEST_F(StoryStageTest, NoSkipHidesAQuestion) {
  // Begin and not Play, because the script stops at its question until the test has answered it.
  const std::shared_ptr<bool> done = Begin(
      "<時間待ち>1</時間待ち><選択肢実行><質問>去嗎？</質問><場合><選択肢>去</選択肢></場合></選択肢実行>");
  scene->StartSkip();
  journey.Wait(1.5);
  EXPECT_FALSE(scene->CheckSkip() || Root::Get()->IsFade());
  EXPECT_FALSE(scene->Need("DialogCanvas/RectMask/SkipFadeImg")->Active());
  // Answers as the first button would; without it the script would never reach its end.
  scene->selectButtonNo_ = 0;
  journey.WaitFor("the script's end", [done] { return *done; });
  ASSERT_EQ(host->selectOption_.Count(), 1u);
  EXPECT_FALSE(scene->Need<Blur>("Camera/EffectCamera")->Enabled());
}

TEST_F(StoryStageTest, ABrokenCommandHoldsNobodyUp) {
  // The season is set by the command after the broken one, so it can only be 2 if the story went
  // on past the error.
  Play("<故障/><季節>2</季節>");
  EXPECT_EQ(host->conditionData_->nowSeasonID_, 2);
}

TEST_F(StoryStageTest, NoPageWaitsForMusicThatHasStopped) {
  // No music plays in this test, so a page that relied on it would never turn. The 10 seconds are
  // a generous limit and not the length of the page.
  EXPECT_LT(Play("<音声引用 BGM待ち=\"30\">好。▼</音声引用>"), 10);
}

}  // namespace
}  // namespace game
