// Small figures on the stage of a story. The pictures in build/shots/mini-... are there to be looked at.
#include "engine/base/Clock.h"
#include "game/story/StorySubEvent.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/script/Interpreter.h"
#include "game/util/Kinds.h"
#include "tests/journeys/WorldStage.h"

namespace game {
namespace {

using Actor = StoryMiniChara;

// Plays scripts for small figures and checks how they end up and how they walk. The constructor
// loads what the figures need and prepares a story without a connection. Play then parses a
// script, runs it in the sub event of that story and waits for its end, and Actors gives access to
// the figures it has left there. The first test compares a script that is read with the same one
// skipped; the second moves a figure directly and measures its feet.
class MiniCharaTest : public WorldStage {
 protected:
  MiniCharaTest() : WorldStage("mini") {
    Ask(SpineControl::InitLoad(), [] {});
    host = below->CreateSubScene<StorySubEvent>();
    StorySubEvent::Options options;
    options.isConnect = false;
    host->SetStory(StoryType::MAIN, 1000, "", "", options);
    Ask(host->BeforeConnect(false, true), [] {});
  }

  // Returns the seconds that it took.
  double Play(const std::string& script) {
    auto data =
        std::make_shared<SubEvent::StoryData>("test", "test", SubEvent::Arguments{}, false, false, false);
    data->scene_ = host->subEvent_;
    ParseStory(*data, "<サブイベント 名前=\"test\">" + script + "</サブイベント>");
    // The clock of the game is used, so the result tells how long the script lasted in the game
    // and not how fast the test ran.
    const double start = engine::clock::GameSeconds();
    const Routine routine = host->subEvent_->StartRoutine(Interpreter::Proc(data));
    journey.WaitFor("the script's end", [&] { return !routine.IsRunning(); });
    return engine::clock::GameSeconds() - start;
  }
  StoryMiniCharaManager& Actors() { return *host->subEvent_->miniCharaManager_; }

  Ref<StorySubEvent> host;
};

TEST_F(MiniCharaTest, StandWhereTheScriptLeavesThemReadOrSkipped) {
  // Both rounds play the same script and must end alike. The stage is cleared at the end of a
  // round, so the second starts without figures.
  for (const bool isSkipped : {false, true}) {
    SCOPED_TRACE(isSkipped);
    host->conditionData_->SetSkip(isSkipped, false);
    const double seconds = Play(R"(
      <ＭＣ背景 効果="なし">118</ＭＣ背景>
      <ＭＣ配置 位置="-500 370" 向き="3">0</ＭＣ配置>
      <ＭＣ配置 位置="100 370" 向き="3">2</ＭＣ配置>
      <ＭＣ配置 位置="400 385" 向き="7" スパインＩＤ="2103">77</ＭＣ配置>
      <ＭＣ接近 移動先人物="2">0</ＭＣ接近>
      <ＭＣ注目 目標人物="0">2</ＭＣ注目>
      <ＭＣ無視 目標人物="2">77</ＭＣ無視>
      <ＭＣ単発動作 動作="8" 待ち="あり">2</ＭＣ単発動作>
      <表情パーツＯＦＦ パーツ="1">2</表情パーツＯＦＦ>
      <ＭＣ服装変更 服装="300">-1</ＭＣ服装変更>
      <ＭＣ漫符表示 漫符="7">0</ＭＣ漫符表示>
      <ＭＣ漫符表示 漫符="8">77</ＭＣ漫符表示>
      <ＭＣ表情 表情="2">0</ＭＣ表情>
      <ＭＣ移動予約 位置="300 345">2</ＭＣ移動予約>
      <ＭＣ移動予約 位置="-200 345">0</ＭＣ移動予約>
      <ＭＣ同時同時間移動>1500</ＭＣ同時同時間移動>
      <ＭＣ方向転換 向き="7">2</ＭＣ方向転換>)");
    if (isSkipped) {
      EXPECT_LT(seconds, 0.7);
    } else {
      EXPECT_GT(seconds, 3);
    }
    const Actor *wen = Actors().GetChara(0), *ruan = Actors().GetChara(2), *cat = Actors().GetChara(77);
    ASSERT_TRUE(wen && ruan && cat);
    // The height in a script is 100 more than on the stage: 345 becomes 245. The places are those
    // of the last reserved moves, not those where the figures were first put.
    EXPECT_EQ(engine::Vec2(wen->nowPosition_), engine::Vec2(-200, 245));
    EXPECT_EQ(engine::Vec2(ruan->nowPosition_), engine::Vec2(300, 245));
    EXPECT_EQ(wen->nowDirectionID_, Actor::MC_DIRECTION_W);
    EXPECT_EQ(ruan->nowDirectionID_, Actor::MC_DIRECTION_W);
    // The cat was placed at 400 with direction 7, which is west. Told to ignore number 2, who
    // stood to its left, it has to turn away to the east.
    EXPECT_EQ(cat->nowDirectionID_, Actor::MC_DIRECTION_E);
    EXPECT_EQ(wen->nowCoordID_, 300);
    // Nobody with number 5 is on the stage. The order for -1 is also kept in the condition data,
    // where a later figure finds its clothes.
    EXPECT_EQ(host->conditionData_->CheckCoord(5), 300) << "whoever comes later, too";
    journey.Wait(0.5);
    const auto showsInstrument = [](const Actor& actor) {
      const SkeletonFigure& figure = *actor.spine_->m_Spine->m_SkeletonAnimation;
      return figure.SlotColor(figure.FindSlot("prop")).a > 0;
    };
    EXPECT_TRUE(showsInstrument(*wen));
    // The part was switched off before the clothes were changed, and the change must not bring it
    // back.
    EXPECT_FALSE(showsInstrument(*ruan)) << "put away, in other clothes too";
    EXPECT_EQ(ruan->nowMotionID_, Actor::MOTION_TYPE_DEFAULT_STAND);
    journey.Shot(isSkipped ? "skipped" : "read");

    Play("<ＭＣ服装変更 服装=\"0\"></ＭＣ服装変更>");
    EXPECT_EQ(std::pair(wen->nowCoordID_, ruan->nowCoordID_), std::pair(0, 0)) << "without a name: everybody";

    Play("<ＭＣ全消去></ＭＣ全消去>");
    // After reading, the figures still need a moment to vanish, so the manager is busy; after a
    // skip they are gone at once. In both cases nobody is left 0.4 seconds later.
    EXPECT_EQ(Actors().GetProc(), !isSkipped);
    journey.Wait(0.4);
    EXPECT_EQ(Actors().GetRandomMCID(), -1);
  }
}

// Of two feet the one that moves less is on the ground.
TEST_F(MiniCharaTest, FeetKeepUpWithTheGround) {
  constexpr float PIXEL = 0.525f;  // of a figure, in units of the stage
  Play("<ＭＣ配置 位置=\"-500 370\" 向き=\"3\">0</ＭＣ配置>");
  Actor& wen = *Actors().GetChara(0);
  const SkeletonFigure& figure = *wen.spine_->m_Spine->m_SkeletonAnimation;
  const auto placeOf = [&](const char* foot) {
    // The place of a foot on the stage: the figure's own place plus the offset of the bone, scaled
    // to stage units. An offset of 40 adds 21.
    return wen.nowPosition_.x + PIXEL * figure.BonePosition(figure.FindBone(foot)).x;
  };
  for (const auto& [speed, motion] : {std::pair(150.f, Actor::MOTION_TYPE_MOVE),
                                      {600.f, Actor::MOTION_TYPE_MOVE},
                                      {600.f, Actor::MOTION_TYPE_RUN}}) {
    wen.SetPos(-500, 270);
    // The way of 1000 units takes about 1.7 seconds at 600, longer than the 0.3 seconds and 30
    // frames used here, so the figure is still moving when the measuring ends.
    wen.SetMove(500, 270, speed, false, motion);
    journey.Wait(0.3);
    const float start = wen.nowPosition_.x;
    float slip = 0;
    for (int frame = 0; frame < 30; ++frame) {
      const float near = placeOf("foot-near"), far = placeOf("foot-far");
      journey.Run();
      // A foot on the ground should keep its place on the stage while the body moves on. The
      // smaller of the two shifts is therefore the slip of that frame.
      slip += std::min(std::abs(placeOf("foot-near") - near), std::abs(placeOf("foot-far") - far));
    }
    // The slip is set against the way covered: over 150 units it has to stay below 75, whatever
    // the speed.
    EXPECT_LT(slip / (wen.nowPosition_.x - start), 0.5f) << speed << ", motion " << motion;
  }
  wen.SetPos(0, 270);
  wen.SetAction(Actor::MOTION_TYPE_MOVE, Actor::MOTION_TYPE_MOVE, true, true, 0);
  journey.Run();
  // The walks before were matched to their speeds; a walk that doesn't leave its place has to play
  // at the normal rate again.
  EXPECT_EQ(figure.TimeScale(), 1) << "on the spot";
}

}  // namespace
}  // namespace game
