// Effects of particles. Each waits until it is there.
#include "game/assets/SvrAssetManager.h"
#include "game/story/script/TimedCommand.h"
#include "game/story/stage/StoryLoopEffectManager.h"

namespace game {
namespace {

using Effects = SubEvent::StoryLoopEffectManager;

Effects& EffectsOf(Interpreter& story) {
  return *story.Scene().loopEffectManager_;
}

// Loads the effect named by the text and leaves showing it to the subclasses. Request and status
// must go through the same asset manager, here the scene's and not the host's.
class EffectCommand : public TimedCommand {
 protected:
  void Prepare(Interpreter& story) override {
    m_Effect = story.ExchangedText();
    // An empty name requests nothing, yet m_Effect still goes to IsReady and Act as it is.
    if (!m_Effect.empty()) story.Scene().m_SoundSvrAssetMgr->RequestGameObject(m_Effect);
  }
  bool IsReady(Interpreter& story) override {
    return story.Scene().m_SoundSvrAssetMgr->GetGameObjectStatus(m_Effect) !=
           SvrAssetManager::Status::REQUESTED;
  }

  std::string m_Effect;
};

class ShowConcertEffect : public EffectCommand {
  Turn Act(Interpreter& story) override {
    EffectsOf(story).CommandDispLoopEffect(m_Effect, story.Number("識別ID", -1), story.Exchanged("対象"),
                                           story.Exchanged("位置"));
    return Turn::NEXT_FRAME;
  }
};
STORY_COMMAND_CLASS("ＣＯＮエフェクト表示", ShowConcertEffect);

// Takes loading and showing from the concert version and differs only in not keeping to a start
// time.
class ShowLoopEffect : public ShowConcertEffect {
  bool KeepsTime(Interpreter&) override { return false; }
};
STORY_COMMAND_CLASS("ループエフェクト表示", ShowLoopEffect);

// One function serves both tags. Without an "識別ID" it passes -1, the same number an effect gets
// when shown without one.
Turn EraseEffect(Interpreter& story) {
  EffectsOf(story).CommandEraseLoopEffect(story.Number("識別ID", -1), story.Exchanged("フェードアウト"));
  return Turn::NEXT_FRAME;
}
STORY_COMMAND("ループエフェクト消去", EraseEffect);
STORY_COMMAND("ＣＯＮエフェクト消去", EraseEffect);

STORY_COMMAND("ループエフェクト全消去", [](Interpreter& story) {
  EffectsOf(story).CommandEraseLoopEffectAll("");
  return Turn::NEXT_FRAME;
});

class ShowShotEffect : public EffectCommand {
  bool KeepsTime(Interpreter&) override { return false; }
  Turn Act(Interpreter& story) override {
    // Tested on every call and before m_IsShown, so a skip that begins while the effect plays ends
    // the wait as well.
    if (story.Scene().CheckSkip() || story.Scene().CheckHighSpeedAuto()) return Turn::NEXT_FRAME;
    // The first call starts the effect; later ones only ask the manager whether to keep waiting.
    if (m_IsShown) return EffectsOf(story).ShouldWait() ? Turn::AGAIN : Turn::NOW;
    m_IsShown = true;
    // Only "なし" turns waiting off; any other text leaves it on. The default number is 0 here, not
    // -1 as for loops.
    EffectsOf(story).CommandDispShotEffect(m_Effect, story.Exchanged("対象"), story.Exchanged("位置"),
                                           story.Exchanged("待ち") != "なし", story.Number("識別ID", 0));
    return Turn::AGAIN;
  }
  bool m_IsShown = false;
};
STORY_COMMAND_CLASS("単発エフェクト表示", ShowShotEffect);

}  // namespace
}  // namespace game
