// Filters over the stage, and quakes. What is switched on while the reader skips is only noted for the end of
// the skip; what is switched off goes at once.
#include "game/story/script/Interpreter.h"
#include "game/story/stage/StoryQuakeManager.h"
#include "game/story/stage/StoryScreenFilterManager.h"

namespace game {
namespace {

using Filters = SubEvent::StoryScreenFilterManager;
using SkipStack = StorySubEvent::SkipStackData;

Filters& FiltersOf(Interpreter& story) {
  return *story.Scene().screenFilterManager_;
}

template <void (Filters::*on)(), bool SkipStack::* noted>
Turn SwitchOn(Interpreter& story) {
  if (story.Scene().CheckSkip()) {
    story.SkipStack().*noted = true;
  } else {
    (FiltersOf(story).*on)();
  }
  return story.Done();
}

template <void (Filters::*off)(), bool SkipStack::* noted>
Turn SwitchOff(Interpreter& story) {
  if (story.Scene().CheckSkip()) story.SkipStack().*noted = false;
  (FiltersOf(story).*off)();
  return story.Done();
}

// --- Tones, over the characters too or not ---

// Grey takes the place of sepia, and sepia that of grey. The state knows which it is.
template <void (Filters::*on)(bool)>
Turn SwitchToneOn(Interpreter& story) {
  if (story.Scene().CheckSkip()) {
    FiltersOf(story).CommandSepiaOff();
    FiltersOf(story).CommandMonotoneOff();
    story.State().UpdateScreenEffect();
  } else {
    (FiltersOf(story).*on)(story.State().bWaistUp);
  }
  return story.Done();
}

STORY_COMMAND("セピアＯＮ", [](Interpreter& story) {
  story.State().SetSepiaEffect(story.Attribute("人物効果") != "なし");
  return SwitchToneOn<&Filters::CommandSepiaOn>(story);
});
STORY_COMMAND("セピアＯＦＦ", [](Interpreter& story) {
  story.State().ResetScreenEffect();
  return SwitchOff<&Filters::CommandSepiaOff, &SkipStack::isSepiaFlag_>(story);
});
STORY_COMMAND("モノトーンＯＮ", [](Interpreter& story) {
  story.State().SetMonotoneEffect(story.Attribute("人物効果") != "なし");
  return SwitchToneOn<&Filters::CommandMonotoneOn>(story);
});
STORY_COMMAND("モノトーンＯＦＦ", [](Interpreter& story) {
  story.State().ResetScreenEffect();
  return SwitchOff<&Filters::CommandMonotoneOff, &SkipStack::isMonotoneFlag_>(story);
});
STORY_COMMAND("輝度反転ＯＮ", [](Interpreter& story) {
  const bool hasCharacters = story.Attribute("人物効果") == "あり";
  if (story.Scene().CheckSkip()) {
    story.SkipStack().isReversedFilmFlag_ = true;
    story.SkipStack().isReversedFilmWUFlag_ = hasCharacters;
  } else {
    FiltersOf(story).CommandReversedFilmOn(hasCharacters);
  }
  return story.Done();
});
STORY_COMMAND("輝度反転ＯＦＦ", SwitchOff<&Filters::CommandReversedFilmOff, &SkipStack::isReversedFilmFlag_>);

// --- Blurs, bars and the dark cover ---

STORY_COMMAND("全画面ブラーＯＮ", SwitchOn<&Filters::CommandFrontBlurOn, &SkipStack::isFrontBlurFlag_>);
STORY_COMMAND("全画面ブラーＯＦＦ", SwitchOff<&Filters::CommandFrontBlurOff, &SkipStack::isFrontBlurFlag_>);
STORY_COMMAND("背景ブラーＯＮ", SwitchOn<&Filters::CommandBgBlurOn, &SkipStack::isBgBlurFlag_>);
STORY_COMMAND("背景ブラーＯＦＦ", SwitchOff<&Filters::CommandBgBlurOff, &SkipStack::isBgBlurFlag_>);
STORY_COMMAND("シネスコＯＮ", SwitchOn<&Filters::CommandCineScoOn, &SkipStack::isCineScoFlag_>);
STORY_COMMAND("シネスコＯＦＦ", SwitchOff<&Filters::CommandCineScoOff, &SkipStack::isCineScoFlag_>);

STORY_COMMAND("黒フィルターＯＮ", [](Interpreter& story) {
  if (story.Scene().CheckSkip()) {
    story.SkipStack().isFilterBlackFlag_ = true;
  } else {
    FiltersOf(story).CommandBlackOn(false);
  }
  return Turn::NOW;
});
STORY_COMMAND("黒フィルターＯＦＦ", [](Interpreter& story) {
  const bool isSkip = story.Scene().CheckSkip();
  if (isSkip) story.SkipStack().isFilterBlackFlag_ = false;
  FiltersOf(story).CommandBlackOff(isSkip);
  return Turn::NOW;
});

// --- Quakes ---

// In tenths of a second. At once when the script gives none.
int QuakeTime(Interpreter& story) {
  return ReadInt(story.ExchangedText()).value_or(0);
}

STORY_COMMAND("画面揺れ再生", [](Interpreter& story) {
  if (story.Scene().CheckSkip() || story.Scene().CheckHighSpeedAuto()) return Turn::NOW;
  story.Scene().quakeManger_->CommandQuakePlay(QuakeTime(story));
  return Turn::NEXT_FRAME;
});
STORY_COMMAND("画面揺れ停止", [](Interpreter& story) {
  story.Scene().quakeManger_->CommandQuakeStop(QuakeTime(story));
  return Turn::NEXT_FRAME;
});

}  // namespace
}  // namespace game
