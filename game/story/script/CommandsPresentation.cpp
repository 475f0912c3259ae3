// Moments around the lines: text that floats over a darkened stage, ways from scene to scene, titles.
#include "game/master/MasterData.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/script/MessageCommand.h"
#include "game/story/script/TimedCommand.h"
#include "game/story/stage/StoryBackGroundManager.h"
#include "game/story/stage/StoryMiniStillManager.h"
#include "game/story/stage/StoryScreenFilterManager.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/story/stage/StoryStillManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {
namespace {

using TalkWindow = SubEvent::StoryTalkWindowManager;

// Stages the moments around the dialogue. Floating text is a pair of commands with the text
// between them: StartFloating darkens the stage and leaves its alpha on the skip stack, and
// EndFloating takes it from there to fade back. A Transition can hold until the cast and the
// pictures are at rest, then runs a screen effect. The title commands start their show and move
// on, and do nothing in a skip.
constexpr float SHADE_TIME = 0.3f;  // seconds

// --- Floating text ---

class StartFloating : public StoryCommand {
  Turn Run(Interpreter& story) override {
    // The first call starts the effect, and every later one darkens the stage a little more.
    return std::exchange(m_IsStarted, true) ? Darken(story) : Start(story);
  }

  Turn Start(Interpreter& story) {
    // An effect with none of the three names leaves m_Alpha at 0, so the shade stays at 0 for the
    // whole fade.
    const std::string effect = story.Attribute("効果", "通常");
    const bool isMonotone = effect == "モノトーン", isSepia = effect == "セピア";
    if (isMonotone) m_Alpha = TalkWindow::MONO_TONE_ALPHA;
    if (isSepia) m_Alpha = TalkWindow::SEPIA_ALPHA;
    if (effect == "通常") m_Alpha = TalkWindow::NORMAL_ALPHA;
    // Must happen outside a skip too, because EndFloating reads the alpha from the skip stack
    // whenever it fades.
    story.SkipStack().SetFudoEffect(effect, m_Alpha);
    if (story.Scene().CheckSkip()) return Turn::NOW;
    if (isMonotone) story.Scene().screenFilterManager_->CommandMonotoneOn(true);
    if (isSepia) story.Scene().screenFilterManager_->CommandSepiaOn(true);
    if (!isMonotone && !isSepia) story.Scene().talkWindowManager_->SetFloatingEffect(true);
    return Turn::AGAIN;
  }

  Turn Darken(Interpreter& story) {
    if (m_Time >= SHADE_TIME) return Turn::NEXT_FRAME;
    // Capping the time makes the last step land on the full alpha. With steps of 0.2 seconds the
    // shade goes to two thirds of m_Alpha, then, capped at 0.3, to all of it; the call after that
    // ends the command.
    m_Time = std::min(m_Time + story.Scene().GetTime(1, true), SHADE_TIME);
    story.Scene().talkWindowManager_->SetFloatingShade(m_Time / SHADE_TIME * m_Alpha);
    return Turn::AGAIN;
  }

  bool m_IsStarted = false;
  float m_Time = 0, m_Alpha = 0;
};
STORY_COMMAND_CLASS("浮動開始", StartFloating);

class EndFloating : public StoryCommand {
  Turn Run(Interpreter& story) override {
    TalkWindow& talk = *story.Scene().talkWindowManager_;
    if (!std::exchange(m_IsStarted, true)) {
      // Comes before the test for a skip, so the tone is put right in both cases.
      RestoreTone(story);
      talk.SetFloatingEffect(false);
      if (story.Scene().CheckSkip()) {
        // Removes the note as well, so the end of the skip does not bring back a floating effect
        // that is over.
        story.SkipStack().ClearFudoEffect();
        talk.SetFloatingShade(0);
        return Turn::NOW;
      }
      return Turn::AGAIN;
    }
    if (m_Time <= 0) return Turn::NEXT_FRAME;
    m_Time = std::max(m_Time - story.Scene().GetTime(1, true), 0.0f);
    // Mirrors Darken: m_Time runs from SHADE_TIME down to 0, so the shade starts at the alpha
    // StartFloating noted and ends at exactly 0.
    talk.SetFloatingShade(m_Time / SHADE_TIME * story.SkipStack().fudoEffect_.fadeAlpha_);
    return Turn::AGAIN;
  }

  // What the stage had before the text began to float.
  static void RestoreTone(Interpreter& story) {
    using Tone = StorySubEvent::ConditionData::SCR_EFFECT;
    StorySubEvent::ConditionData& state = story.State();
    // Has to precede the reading of ScreenEffect below.
    state.UpdateScreenEffect();
    SubEvent::StoryScreenFilterManager& filters = *story.Scene().screenFilterManager_;
    // Both filters go off first, since floating may have switched on either. Then the one named by
    // the state, if any, returns with the state's own bWaistUp instead of the true that
    // StartFloating passes.
    filters.CommandSepiaOff();
    filters.CommandMonotoneOff();
    if (state.ScreenEffect == Tone::SEPIA) filters.CommandSepiaOn(state.bWaistUp);
    if (state.ScreenEffect == Tone::MONOTONE) filters.CommandMonotoneOn(state.bWaistUp);
  }

  bool m_IsStarted = false;
  float m_Time = SHADE_TIME;
};
STORY_COMMAND_CLASS("浮動終了", EndFloating);

class FloatingText : public MessageCommand {
  bool Prepare(Interpreter& story) override {
    // Floating text has no speaker, but it may have a voice.
    m_HasTalker = false;
    m_Voice = story.Exchanged("音声");
    return Divide(story, Voices::NONE);
  }
  void Open(Interpreter& story) override {
    TalkWindow& talk = *story.Scene().talkWindowManager_;
    talk.SetClearMessage();
    talk.SetLineSec(0);
    // Sets up the box by the script's line count and position before the first page goes in.
    talk.SetActiveFloating(story.Exchanged("行数"), story.Exchanged("位置"), story.Node().Attribute_.name);
    talk.SetTalkText(Page().text);
  }
  void ShowPage(Interpreter& story) override {
    // Later pages replace the text alone; the box stays as Open arranged it.
    story.Scene().talkWindowManager_->SetClearMessage();
    story.Scene().talkWindowManager_->SetTalkText(Page().text);
  }
};
STORY_COMMAND_CLASS("浮動", FloatingText);

// --- From scene to scene ---

class Transition : public TimedCommand {
  bool IsReady(Interpreter& story) override {
    const SubEvent& scene = story.Scene();
    // Unless the script gives "他待ち" a value other than "あり", the transition waits until
    // characters, mini characters, background, stills and mini stills have all finished.
    return story.Exchanged("他待ち", "あり") != "あり" ||
           !(scene.charaManager_->procFlag_ || scene.miniCharaManager_->GetProc() ||
             scene.backGroundManager_->GetProc() || scene.stillManager_->GetProc() ||
             scene.miniStillManager_->GetProc());
  }
  Turn Act(Interpreter& story) override {
    SubEvent::StoryScreenFilterManager& filters = *story.Scene().screenFilterManager_;
    // The effect is started once; further calls just ask whether it is still running.
    if (!std::exchange(m_IsStarted, true)) {
      const std::string effect = story.Exchanged("効果");
      if (story.Scene().CheckSkip()) {
        story.SkipStack().SetScreenEffect(effect);
        return Turn::NOW;
      }
      filters.CommandScreenTransition(effect);
    }
    return filters.ShouldWaitScreenTrasition() ? Turn::AGAIN : Turn::NOW;
  }
  bool m_IsStarted = false;
};
STORY_COMMAND_CLASS("画面遷移", Transition);

// --- Titles. A reader who skips does not see them ---

STORY_COMMAND("章タイトル", [](Interpreter& story) {
  if (!story.Scene().CheckSkip()) story.WaitFor(story.Scene().StartEffect(story.Number(story.Text())));
  return Turn::NEXT_FRAME;
});

std::string NameOfPlace(const StorySubEvent::ConditionData& state) {
  // The background commands store the script's text here, so it need not be a number. In that
  // case, and for a number without an entry, the name is empty.
  const auto id = ReadInt(state.nowBG_);
  if (!id) return "";
  if (state.nowIsMCBG_) {
    const auto stage = MasterData::Find(&MasterData::mStoryMCTalkBackGroundConstData, *id);
    return stage ? stage->placeName_ : "";
  }
  const auto place = MasterData::Find(&MasterData::mStoryTalkBackGroundConstData, *id);
  return place ? place->placeName_ : "";
}

STORY_COMMAND("場所名演出", [](Interpreter& story) {
  if (!story.Scene().CheckSkip()) {
    // A command without text shows the name of the place the stage is in now.
    story.Scene().StartLocationName(story.Text().empty() ? NameOfPlace(story.State())
                                                         : story.ExchangedText());
  }
  return Turn::NEXT_FRAME;
});

STORY_COMMAND("初登場演出", [](Interpreter& story) {
  constexpr int FANFARE = 808, NOBODY = -1;
  if (story.Scene().CheckSkip()) return Turn::NEXT_FRAME;
  using Sounds = SubEvent::StorySoundManager;
  // Uses the channel that PlayShot takes for "識別ID" 0.
  story.Scene().soundManager_->CommandPlayShotSe(FANFARE, -1, false, Sounds::ST_SE_CHANNEL_FOR_SHOT_SE);
  // Text that is not a number becomes NOBODY, and the show still starts.
  story.WaitFor(story.Scene().StartNewFace(ReadInt(story.ExchangedText()).value_or(NOBODY)));
  return Turn::NEXT_FRAME;
});

}  // namespace
}  // namespace game
