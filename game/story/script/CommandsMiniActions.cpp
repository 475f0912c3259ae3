// What small figures do and how they look, and the bars around their stage.
#include "game/story/script/CommandsMini.h"
#include "game/story/stage/StoryScreenFilterManager.h"

namespace game {
namespace {

using Actor = StoryMiniChara;
using Manager = StoryMiniCharaManager;

// The id that ChangeClothes uses when the script names nobody.
constexpr int EVERYONE = -1;

// Reads the id as MiniCommand::Run does, for the commands here that are plain functions and have
// no m_Id.
int IdOf(Interpreter& story) {
  return story.Number(story.Text());
}

// --- Motions ---

class ActOnce : public MiniCommand {
  bool IsReady(Interpreter& story) override { return IsResting(story); }
  Turn Act(Interpreter& story) override {
    // A motion played once leaves nothing behind, so a reader who skips misses nothing. ActOn has
    // no such test, because its motion lasts and must be there after the skip.
    if (story.Scene().CheckSkip()) return Turn::NOW;
    ActorsOf(story).SetCharaSigleAction(m_Id, story.Number("動作", 0),
                                        story.Number("戻り動作", Actor::MOTION_TYPE_DEFAULT_STAND));
    if (story.Exchanged("待ち") != "あり") return Turn::NEXT_FRAME;
    // Captures nothing, so it can become the function pointer that WaitWhile takes. It asks about
    // all figures.
    return WaitWhile([](Manager& actors) { return actors.CheckActionChara(); });
  }
};
STORY_COMMAND_CLASS("ＭＣ単発動作", ActOnce);

class ActOn : public MiniCommand {
  bool IsReady(Interpreter& story) override { return IsResting(story); }
  Turn Act(Interpreter& story) override {
    ActorsOf(story).SetCharaContinuationAction(m_Id, story.Number("動作", 0));
    return Turn::NEXT_FRAME;
  }
};
STORY_COMMAND_CLASS("ＭＣ連続動作", ActOn);

class Stand : public MiniCommand {
  // Does more than ask: the first time the figure rests, it starts the standing motion, and from
  // then on it holds the command back until that motion has come. Act only ends the command.
  bool IsReady(Interpreter& story) override {
    // m_HasActed keeps the motion from being started again at each try.
    if (!m_HasActed && IsResting(story)) {
      m_HasActed = true;
      ActorsOf(story).SetCharaSigleAction(m_Id, Actor::MOTION_TYPE_DEFAULT_STAND,
                                          Actor::MOTION_TYPE_DEFAULT_STAND);
    }
    if (!m_HasActed) return false;
    const Actor* actor = ActorsOf(story).GetChara(m_Id);
    // A figure that isn't there would never reach the motion, so it ends the wait. The script can
    // also choose not to wait for the change.
    return !actor || actor->nowMotionID_ == Actor::MOTION_TYPE_DEFAULT_STAND ||
           story.Exchanged("切り替え待ち") == "なし";
  }
  Turn Act(Interpreter& story) override {
    // Without a figure nothing has changed on the stage, so no frame is spent.
    return ActorsOf(story).GetChara(m_Id) ? Turn::NEXT_FRAME : Turn::NOW;
  }

  bool m_HasActed = false;
};
STORY_COMMAND_CLASS("ＭＣ基本動作", Stand);

// --- Faces and icons ---

STORY_COMMAND("ＭＣ表情", [](Interpreter& story) {
  ActorsOf(story).SetCharaFace(IdOf(story), story.Number("表情", 0));
  return Turn::NEXT_FRAME;
});
STORY_COMMAND("ＭＣ漫符表示", [](Interpreter& story) {
  ActorsOf(story).SetCharaEmocon(IdOf(story), story.Number("漫符", 0));
  return Turn::NOW;
});
STORY_COMMAND("ＭＣ漫符消去", [](Interpreter& story) {
  ActorsOf(story).EraseCharaEmocon(IdOf(story));
  return Turn::NOW;
});
STORY_COMMAND("ＭＣ漫符全消去", [](Interpreter& story) {
  ActorsOf(story).EraseAllCharaEmocon();
  return Turn::NOW;
});

// --- Shaking. Its numbers are no words of the scripts ---

struct ShakeValues {
  // The axis is put before each key: "" reads "回数", and "縦" reads "縦回数". A value that is missing
  // or can't be read is 0.
  ShakeValues(const Interpreter& story, const std::string& axis)
      : count(engine::ReadInt(story.Attribute(axis + "回数")).value_or(0)),
        seconds(engine::ReadFloat(story.Attribute(axis + "速度")).value_or(0)),
        width(engine::ReadFloat(story.Attribute(axis + "幅")).value_or(0)) {}
  int count;
  float seconds, width;
};

STORY_COMMAND("ＭＣ横揺れ", [](Interpreter& story) {
  const ShakeValues shake(story, "");
  // An earlier shake is stopped first, so that the new one takes its place.
  ActorsOf(story).StopShake(IdOf(story));
  ActorsOf(story).SetShakeX(IdOf(story), shake.count, shake.seconds, shake.width);
  return Turn::NEXT_FRAME;
});
STORY_COMMAND("ＭＣ縦揺れ", [](Interpreter& story) {
  const ShakeValues shake(story, "");
  ActorsOf(story).StopShake(IdOf(story));
  ActorsOf(story).SetShakeY(IdOf(story), shake.count, shake.seconds, shake.width);
  return Turn::NEXT_FRAME;
});
STORY_COMMAND("ＭＣ縦横揺れ", [](Interpreter& story) {
  // Each direction has its own three values, and both shakes start in the same run.
  const ShakeValues upward(story, "縦"), sideways(story, "横");
  ActorsOf(story).SetShakeY(IdOf(story), upward.count, upward.seconds, upward.width);
  ActorsOf(story).SetShakeX(IdOf(story), sideways.count, sideways.seconds, sideways.width);
  return Turn::NEXT_FRAME;
});

// --- Clothes, which waist-ups wear too ---

class ChangeClothes : public MiniCommand {
 protected:
  bool IsReady(Interpreter& story) override {
    // Run sets m_Id from the text at every try, so this must replace it every time, and before the
    // tests below use it.
    if (story.Text().empty()) m_Id = EVERYONE;
    return !ActorsOf(story).CheckMoveChara(m_Id) && !ActorsOf(story).CheckActionChara(m_Id);
  }
  Turn Act(Interpreter& story) override { return Wear(story, m_Id, story.Number("服装", 0)); }

  // Dresses the figure on the stage and notes the costume in the state. Enter reads the state, so
  // without the second step a figure that comes on later would wear its old clothes.
  static Turn Wear(Interpreter& story, int id, int costume) {
    ActorsOf(story).SetCharaCoord(id, costume);
    story.State().SetCoord(id, costume);
    return Turn::NOW;
  }
};
STORY_COMMAND_CLASS("ＭＣ服装変更", ChangeClothes);

class EverydayClothes : public ChangeClothes {
  bool IsReady(Interpreter& story) override {
    // Has to come first, since it is what turns an empty text into EVERYONE for the test below.
    if (!ChangeClothes::IsReady(story)) return false;
    // For a single figure the base class has asked enough. For everyone, the checks without an id
    // make sure that no figure walks or acts.
    return m_Id >= 0 || (!ActorsOf(story).CheckMoveChara() && !ActorsOf(story).CheckActionChara());
  }
  // Costume 0 is the everyday one; the script's own attribute isn't read.
  Turn Act(Interpreter& story) override { return Wear(story, m_Id, 0); }
};
STORY_COMMAND_CLASS("ＭＣ服装初期化", EverydayClothes);

// --- The bars around the stage ---

STORY_COMMAND("ミニキャラ背景上会話ＯＮ", [](Interpreter& story) {
  if (story.Scene().CheckSkip()) {
    // Only noted, so the bars don't appear during the skip.
    story.SkipStack().isCineScoWhiteFlag_ = true;
  } else {
    story.Scene().screenFilterManager_->CommandCineScoWhiteOn();
  }
  return story.Done();
});
STORY_COMMAND("ミニキャラ背景上会話ＯＦＦ", [](Interpreter& story) {
  // Takes back what was noted during the same skip; otherwise bars switched on and off within it
  // would come back at its end.
  if (story.Scene().CheckSkip()) story.SkipStack().isCineScoWhiteFlag_ = false;
  story.Scene().screenFilterManager_->CommandCineScoWhiteOff();
  return story.Done();
});

}  // namespace
}  // namespace game
