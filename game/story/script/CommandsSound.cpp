// Music and sounds. While the reader skips, music and sounds that last are only noted for the end of the
// skip; what is switched off falls silent at once, and sounds that pass are left out.
#include <algorithm>

#include "game/story/script/TimedCommand.h"
#include "game/story/stage/StorySoundManager.h"

namespace game {
namespace {

using Sounds = SubEvent::StorySoundManager;

// Turns the script's sound commands into orders to the sound manager or, in a skip, into notes on
// the skip stack. Most do so in one call; ChangeVolume, WaitForMusic and PlayShot are classes
// because they wait over several calls and must remember what they have begun. Commands that stop
// music or loops also reach the manager during a skip, so that nothing goes on sounding through
// it.
Sounds& SoundsOf(Interpreter& story) {
  return *story.Scene().soundManager_;
}

// --- Music ---

STORY_COMMAND("曲再生", [](Interpreter& story) {
  const int id = story.Number(story.Text()), volume = story.Number("音量", -1);
  if (story.Scene().CheckSkip()) {
    story.SkipStack().SetBGM(id, volume);
  } else {
    SoundsOf(story).CommandPlayBgm(id, volume, story.Number("フェード時間", -1),
                                   story.Number("ループ", 1) > 0);
  }
  return story.Done();
});

STORY_COMMAND("曲停止", [](Interpreter& story) {
  // Overwrites music noted earlier in the skip, which would otherwise start at its end.
  if (story.Scene().CheckSkip()) story.SkipStack().SetBGM(0, 0);
  SoundsOf(story).CommandStopBgm(story.Number("フェード時間", -1));
  return story.Done();
});

STORY_COMMAND("曲中断", [](Interpreter& story) {
  if (story.Scene().CheckSkip()) {
    story.SkipStack().SetPauseBGM();
  } else {
    SoundsOf(story).CommandPauseBgm(story.Number("フェード時間", -1));
  }
  return Turn::NOW;
});

STORY_COMMAND("曲再開", [](Interpreter& story) {
  if (story.Scene().CheckSkip()) {
    story.SkipStack().SetUnPauseBGM();
  } else {
    SoundsOf(story).CommandUnPauseBgm(story.Number("フェード時間", -1));
  }
  return Turn::NOW;
});

class ChangeVolume : public StoryCommand {
  Turn Run(Interpreter& story) override {
    Sounds& sounds = SoundsOf(story);
    if (!std::exchange(m_IsStarted, true)) {
      // The volume belongs to a piece of music, so the one now playing is looked up for both the
      // note and the fade.
      const int id = sounds.GetPlayBGM(), volume = story.Number("音量", -1);
      if (story.Scene().CheckSkip()) {
        story.SkipStack().SetVolumeBGM(id, volume);
        return Turn::NOW;
      }
      const auto seconds = static_cast<float>(story.Number("フェード時間", -1));  // unlike the others
      // The script waits for the fade unless "待ち" is "なし".
      sounds.CommandFadeBgm(id, volume, seconds, story.Exchanged("待ち") != "なし");
    }
    return sounds.ShouldWaitFadeBgm() ? Turn::AGAIN : Turn::NEXT_FRAME;
  }
  bool m_IsStarted = false;
};
STORY_COMMAND_CLASS("曲音量変更", ChangeVolume);

class WaitForMusic : public StoryCommand {
  Turn Run(Interpreter& story) override {
    const std::optional<float> seconds = ReadFloat(story.ExchangedText());
    // The order matters: seconds may be read only after the test that it holds a value. Text that
    // is not a number ends the wait at once.
    const bool isOver =
        !seconds || story.Scene().CheckSkip() || m_Place.IsReached(story, *seconds, MusicPlace::Of::STORY);
    return isOver ? Turn::NOW : Turn::AGAIN;
  }
  // Lives as long as the command, so each call goes on with the same object.
  MusicPlace m_Place;
};
STORY_COMMAND_CLASS("BGM待ち", WaitForMusic);

// --- Sounds that last ---

// The first, unless the script names another that there is.
int SlotOf(Interpreter& story) {
  const int slot = story.Number("識別ID", 0);
  // Slots run from 0 to MAX_LOOP_SE_CHANNEL - 1. Both -2 and MAX_LOOP_SE_CHANNEL itself give 0.
  return slot > 0 && slot < Sounds::MAX_LOOP_SE_CHANNEL ? slot : 0;
}

STORY_COMMAND("ループ音再生", [](Interpreter& story) {
  const int id = story.Number(story.Text()), volume = story.Number("音量", -1), slot = SlotOf(story);
  if (story.Scene().CheckSkip()) {
    story.SkipStack().SetSE(id, volume, slot);
  } else {
    SoundsOf(story).CommandPlayLoopSe(id, volume, slot);
  }
  return story.Done();
});

STORY_COMMAND("ループ音停止", [](Interpreter& story) {
  const int slot = SlotOf(story);
  if (story.Scene().CheckSkip()) {
    // Replaces the note for this slot alone; loops noted for other slots remain.
    story.SkipStack().SetSE(-1, 0, slot);
    // A time of 0 takes the place of the script's fade time in a skip.
    SoundsOf(story).CommandStopLoopSe(0, slot);
  } else {
    SoundsOf(story).CommandStopLoopSe(story.Number("フェード時間", -1), slot);
  }
  return story.Done();
});

STORY_COMMAND("ループ音全停止", [](Interpreter& story) {
  // Drops the notes of all slots, to match the order below.
  if (story.Scene().CheckSkip()) story.SkipStack().seData_.clear();
  SoundsOf(story).CommandStopAllLoopSe();
  return story.Done();
});

// --- Sounds that pass: the script waits for them unless it says otherwise ---

class PlayShot : public StoryCommand {
  Turn Run(Interpreter& story) override {
    // Tested on every call, so a skip begun while the sound plays also ends the wait.
    if (story.Scene().CheckSkip() || story.Scene().CheckHighSpeedAuto()) return Turn::NOW;
    // A negative channel means that the sound has not been ordered yet; the order is given once.
    if (m_Channel < 0) {
      // Ids count from the first shot channel: 0 is that channel and 2 is two further on. Negative
      // ids fall back to the first, and ids that are too high to the last.
      m_Channel = std::clamp(Sounds::ST_SE_CHANNEL_FOR_SHOT_SE + story.Number("識別ID", 0),
                             Sounds::ST_SE_CHANNEL_FOR_SHOT_SE, Sounds::MAX_SE_CHANNEL_FOR_SHOT_SE - 1);
      SoundsOf(story).CommandPlayShotSe(story.Number(story.Text()), story.Number("音量", -1),
                                        story.Exchanged("待ち") != "なし", m_Channel);
    }
    if (!m_IsHeard && !SoundsOf(story).HasShotSeBegun(m_Channel)) {
      // Time runs down only until the sound begins. If it has not begun after 5 seconds, the
      // script goes on without it.
      m_Patience -= story.Scene().GetTime(1, false);
      return m_Patience > 0 ? Turn::AGAIN : Turn::NOW;
    }
    // Remembered so that a sound that is already over is not taken for one that has yet to begin.
    m_IsHeard = true;
    return SoundsOf(story).ShouldWaitShotSePlaying(m_Channel) ? Turn::AGAIN : Turn::NEXT_FRAME;
  }

  int m_Channel = -1;
  bool m_IsHeard = false;
  float m_Patience = 5;  // seconds, for one that may still have to be fetched
};
STORY_COMMAND_CLASS("単発音再生", PlayShot);

STORY_COMMAND("エコーＯＮ", [](Interpreter& story) {
  // Only the state changes here, so it needs no branch for a skip.
  story.State().isEchoFlag_ = true;
  return Turn::NOW;
});
STORY_COMMAND("エコーＯＦＦ", [](Interpreter& story) {
  story.State().isEchoFlag_ = false;
  return Turn::NOW;
});

}  // namespace
}  // namespace game
