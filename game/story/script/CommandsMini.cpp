// Small figures come, go, walk and turn. While the reader skips they are there at once.
#include "game/story/script/CommandsMini.h"
#include "game/story/cast/StoryMiniCharaManager.h"

namespace game {
namespace {

using Actor = StoryMiniChara;
using Manager = StoryMiniCharaManager;
using engine::Vec2;

constexpr float WALK = 300, FAST_WALK = 600, TURN = 5;  // units a second; degrees in a sixtieth of a second
constexpr float NEAR = 150;

// "x y", counted from 100 above the foot of the stage.
Vec2 PlaceOn(const Interpreter& story) {
  // "120 30" gives x 120 and y -70. "120" alone has y 0 before the shift and so gives -100. A part
  // that can't be read counts as 0.
  const std::string text = story.Exchanged("位置");
  const std::size_t gap = text.find(' ');
  const auto number = [](const std::string& part) { return engine::ReadFloat(part).value_or(0); };
  const float y = gap == std::string::npos ? 0 : number(text.substr(gap + 1));
  return {number(text.substr(0, gap)), y - 100};
}

// Asks about all figures, not only the one that the command names. It is a plain function because
// WaitWhile keeps a function pointer; so is AnyTurns.
bool AnyMoves(Manager& actors) {
  return actors.CheckMoveChara();
}
bool AnyTurns(Manager& actors) {
  return actors.CheckTurnChara();
}

// --- On and off ---

class Enter : public MiniCommand {
  // Waits until no figure at all walks or turns, not just this one.
  bool IsReady(Interpreter& story) override {
    return !ActorsOf(story).CheckMoveChara() && !ActorsOf(story).CheckTurnChara();
  }
  Turn Act(Interpreter& story) override {
    const Vec2 place = PlaceOn(story);
    // Without a spine of its own, or with a negative one, the figure uses its id for it.
    const int spine = story.Number("スパインＩＤ", -1);
    const bool isSkip = story.Scene().CheckSkip();
    // The clothes come from the state, so a figure whose clothes were changed before it came on
    // enters in the new ones.
    ActorsOf(story).AddChara(story.Host().svrAssetManager_, m_Id, spine < 0 ? m_Id : spine,
                             story.State().CheckCoord(m_Id), place.x, place.y,
                             story.Number("向き", Actor::MC_DIRECTION_S), !isSkip);
    // The next command runs while the figure still fades in, which is why Walk and Approach ask
    // about the fade before they begin.
    if (!isSkip) ActorsOf(story).SetFadeIn(m_Id, Actor::FADE_TIME_NORMAL);
    return Turn::NOW;
  }
};
STORY_COMMAND_CLASS("ＭＣ配置", Enter);

class Leave : public MiniCommand {
  bool IsReady(Interpreter& story) override { return IsResting(story); }
  Turn Act(Interpreter& story) override {
    if (story.Scene().CheckSkip()) {
      ActorsOf(story).EraseChara(m_Id);
    } else {
      // The figure is only marked for erasing, so that it is still there to fade out. EraseChara
      // would take it away before the fade could be seen.
      ActorsOf(story).SetReservationEraseChara(m_Id);
      ActorsOf(story).SetFadeOut(m_Id, Actor::FADE_TIME_NORMAL);
    }
    return Turn::NOW;
  }
};
STORY_COMMAND_CLASS("ＭＣ消去", Leave);

STORY_COMMAND("ＭＣ全消去", [](Interpreter& story) {
  if (story.Scene().CheckSkip()) {
    ActorsOf(story).EraseAllChara();
  } else {
    // As for a single figure: marked first, then faded, and erased at once only while the reader
    // skips.
    ActorsOf(story).SetReservationEraseAllChara();
    ActorsOf(story).SetFadeOutAll(Actor::FADE_TIME_NORMAL);
  }
  return Turn::NOW;
});

// Scripts may write it, but it has nothing to take away.
STORY_COMMAND("ＭＣ仮想消去", [](Interpreter&) { return Turn::NOW; });

// --- Walking ---

class Walk : public MiniCommand {
 public:
  explicit Walk(float speed = WALK) : m_Speed(speed) {}

 private:
  // Doesn't ask whether the figure already walks, so a new walk may take over from one under way.
  bool IsReady(Interpreter& story) override {
    return !ActorsOf(story).CheckFadeInChara(m_Id) && !ActorsOf(story).CheckTurnChara(m_Id);
  }
  Turn Act(Interpreter& story) override {
    const Vec2 place = PlaceOn(story);
    if (story.Scene().CheckSkip()) {
      // The direction has to come before the place. Once the figure stands at its goal, there is
      // no way left from which to tell where it should face.
      ActorsOf(story).SetCharaDirection(m_Id, place);
      ActorsOf(story).SetCharaPos(m_Id, place.x, place.y);
      return Turn::NOW;
    }
    // Without the attribute the figure uses the walking motion; with one that can't be read it
    // glides in its standing pose.
    const int motion =
        story.Has("動作")
            ? engine::ReadInt(story.Exchanged("動作")).value_or(Actor::MOTION_TYPE_DEFAULT_STAND)
            : Actor::MOTION_TYPE_MOVE;
    ActorsOf(story).SetCharaMove(m_Id, place.x, place.y, m_Speed, false, motion);
    // Goes on in the next frame unless the script asks to wait. The wait then lasts until no
    // figure walks, including those set off by other commands.
    return story.Exchanged("待ち") == "あり" ? WaitWhile(AnyMoves) : Turn::NEXT_FRAME;
  }

  float m_Speed;
};
class FastWalk : public Walk {
 public:
  FastWalk() : Walk(FAST_WALK) {}
};
STORY_COMMAND_CLASS("ＭＣ移動", Walk);
STORY_COMMAND_CLASS("ＭＣ高速移動", FastWalk);

STORY_COMMAND("ＭＣ移動予約", [](Interpreter& story) {
  const Vec2 place = PlaceOn(story);
  // Nothing moves yet. The goal is kept until one of the commands for walking together starts it.
  ActorsOf(story).SetCharaReservationMove(story.Number(story.Text()), place.x, place.y);
  return Turn::NOW;
});

// All that was reserved begins together.
class WalkTogether : public MiniCommand {
 public:
  explicit WalkTogether(float speed = WALK) : m_Speed(speed) {}

 protected:
  // Apart from Act so that ArriveTogether can give a time in place of a speed, while skipping and
  // waiting stay the same.
  virtual void Start(Interpreter& story) { ActorsOf(story).SetCharaSameMove(m_Speed, false); }

 private:
  Turn Act(Interpreter& story) override {
    if (story.Scene().CheckSkip()) {
      // The reserved walks are carried out while skipping too, so that the figures stand where
      // later commands expect them.
      ActorsOf(story).SetCharaSameMove(1, true);
      return Turn::NOW;
    }
    Start(story);
    return WaitWhile(AnyMoves);
  }

  float m_Speed;
};
class FastWalkTogether : public WalkTogether {
 public:
  FastWalkTogether() : WalkTogether(FAST_WALK) {}
};
class ArriveTogether : public WalkTogether {
  void Start(Interpreter& story) override {
    // The text is a time in thousandths here: "1500" gives 1.5 seconds. Run has read it as m_Id as
    // well, but nothing in this class uses that id.
    ActorsOf(story).SetCharaSameTimeMove(story.Number(story.Text()) / 1000.0f, false);
  }
};
STORY_COMMAND_CLASS("ＭＣ同時移動", WalkTogether);
STORY_COMMAND_CLASS("ＭＣ同時高速移動", FastWalkTogether);
STORY_COMMAND_CLASS("ＭＣ同時同時間移動", ArriveTogether);

class Approach : public MiniCommand {
  bool IsReady(Interpreter& story) override {
    // Read here and not in Act, because the test below already needs it.
    m_Target = story.Number("移動先人物", 0);
    // The target must have come to rest, so that its place is settled before the figure sets out
    // for it. The figure's own walk isn't asked about.
    return !ActorsOf(story).CheckFadeInChara(m_Id) && !ActorsOf(story).CheckTurnChara(m_Id) &&
           !ActorsOf(story).CheckMoveChara(m_Target);
  }
  Turn Act(Interpreter& story) override {
    ActorsOf(story).SetCharaApproachMove(m_Id, m_Target, WALK, NEAR, story.Scene().CheckSkip());
    return WaitWhile(AnyMoves);
  }

  int m_Target = 0;
};
STORY_COMMAND_CLASS("ＭＣ接近", Approach);

// --- Turning ---

class TurnRound : public MiniCommand {
  bool IsReady(Interpreter& story) override { return IsResting(story); }
  Turn Act(Interpreter& story) override {
    const int direction = story.Number("向き", Actor::MC_DIRECTION_S);
    if (story.Scene().CheckSkip()) {
      ActorsOf(story).SetCharaDirection(m_Id, direction);
      return Turn::NOW;
    }
    ActorsOf(story).SetCharaTurn(m_Id, direction, TURN, false);
    // Waits unless told otherwise, unlike Walk: a missing attribute counts as 1, and 0 lets the
    // story go on in the next frame.
    return story.Number("待ち", 1) > 0 ? WaitWhile(AnyTurns) : Turn::NEXT_FRAME;
  }
};
STORY_COMMAND_CLASS("ＭＣ方向転換", TurnRound);

STORY_COMMAND("ＭＣ方向転換予約", [](Interpreter& story) {
  ActorsOf(story).SetCharaReservationTurn(story.Number(story.Text()), story.Number("向き", 0));
  return Turn::NOW;
});

class TurnTogether : public MiniCommand {
  Turn Act(Interpreter& story) override {
    const bool isSkip = story.Scene().CheckSkip();
    // Returns through WaitWhile even while skipping, so the command needs at least one more run
    // before it ends.
    ActorsOf(story).SetCharaSameTurn(isSkip ? 1 : TURN, isSkip);
    return WaitWhile(AnyTurns);
  }
};
STORY_COMMAND_CLASS("ＭＣ同時方向転換", TurnTogether);

// Towards somebody, or away.
class LookAt : public MiniCommand {
 protected:
  // Also sets m_Target, which Act relies on. An IsReady that overrides this one must therefore
  // call it first. True if either the target or the figure itself walks, since the direction
  // between them would still change.
  bool IsTargetWalking(Interpreter& story) {
    m_Target = story.Number("目標人物", 0);
    return ActorsOf(story).CheckMoveChara(m_Target) || ActorsOf(story).CheckMoveChara(m_Id);
  }
  bool IsReady(Interpreter& story) override {
    // Waits for the figure's own turn to end as well. The classes derived from this one leave that
    // out and may begin during a turn.
    return !IsTargetWalking(story) && !ActorsOf(story).CheckTurnChara(m_Id);
  }
  Turn Act(Interpreter& story) override {
    const bool isSkip = story.Scene().CheckSkip();
    ActorsOf(story).SetCharaAttentionTurn(m_Id, m_Target, TURN, false, isSkip);
    // NOW spares a reader who skips the further run that WaitWhile would cost.
    return isSkip ? Turn::NOW : WaitWhile(AnyTurns);
  }

  int m_Target = 0;
};
class LookAtOnce : public LookAt {
  bool IsReady(Interpreter& story) override { return !IsTargetWalking(story); }
  Turn Act(Interpreter& story) override {
    // The last argument is true whether the reader skips or not, so there is no turn to wait for.
    ActorsOf(story).SetCharaAttentionTurn(m_Id, m_Target, TURN, false, true);
    return Turn::NOW;
  }
};
class LookAway : public LookAt {
  bool IsReady(Interpreter& story) override { return !IsTargetWalking(story); }
  Turn Act(Interpreter& story) override {
    const bool isSkip = story.Scene().CheckSkip();
    ActorsOf(story).SetCharaIgnoreTurn(m_Id, m_Target, TURN, false, isSkip);
    return isSkip ? Turn::NOW : WaitWhile(AnyTurns);
  }
};
class LookAwayAtOnce : public LookAt {
  bool IsReady(Interpreter& story) override { return !IsTargetWalking(story); }
  Turn Act(Interpreter& story) override {
    // Like LookAtOnce it doesn't wait, whether the reader skips or not.
    ActorsOf(story).SetCharaReservationIgnoreTurn(m_Id, m_Target, TURN, true, true);
    return Turn::NOW;
  }
};
STORY_COMMAND_CLASS("ＭＣ注目", LookAt);
STORY_COMMAND_CLASS("ＭＣ注目予約", LookAtOnce);
STORY_COMMAND_CLASS("ＭＣ無視", LookAway);
STORY_COMMAND_CLASS("ＭＣ無視予約", LookAwayAtOnce);

}  // namespace
}  // namespace game
