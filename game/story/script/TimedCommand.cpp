/*
 * Holds a command back until its moment in the concert or the music, then lets it act.
 * TimedCommand::Run moves through its phases and remembers the one reached, so each call resumes
 * there and Prepare runs once. The phases fall through, so a command with nothing to wait for acts
 * in its first call. StartTime picks the clock or the music, and MusicPlace judges the music from
 * one call to the next.
 */
#include "game/story/script/TimedCommand.h"

#include "game/assets/Sound.h"
#include "game/story/stage/StorySoundManager.h"

namespace game {
namespace {

// Takes one of the frames; false when none is left.
bool Spend(int& frames) {
  if (frames == 0) return false;
  --frames;
  return true;
}

}  // namespace

bool MusicPlace::IsReached(Interpreter& story, float seconds, Of music) {
  constexpr int FRAMES_TO_START = 2;  // between a piece being asked for, or arriving, and being heard
  constexpr float LONGEST_LOAD = 30;  // seconds
  const SubEvent::StorySoundManager& manager = *story.Scene().soundManager_;
  const Sound& sound = *Sound::Get();
  const bool isOwn = music == Of::STORY && manager.GetPlayBGM() >= 0;
  const std::string piece = isOwn ? manager.FileOfBgm(manager.GetPlayBGM()) : sound.GetPlayBgm();
  const float place = music == Of::STORY ? manager.GetPlayTimeBGM() : sound.GetPlayTimeBgm();
  if (place >= seconds) return true;

  if (!sound.IsPlayingBgm(piece)) {
    m_Loading += story.Scene().GetTime(1, false);
    const bool isLoading =
        m_Loading < LONGEST_LOAD && (manager.GetPlayBGM() >= 0 ? manager.IsLoadingBgm() : sound.IsLoadWait());
    m_Place = 0;
    m_SilentFrames = isLoading ? 0 : m_SilentFrames + 1;
    // The third silent call in a row gives up the wait. Loading sets the count back to 0, but only
    // until 30 seconds have added up.
    return m_SilentFrames > FRAMES_TO_START;
  }
  m_SilentFrames = 0;
  const float length = sound.GetTimedLengthBgm(piece);
  // A place at the very end of a loop may lie between two frames.
  const bool hasComeRound = std::exchange(m_Place, place) - place > length / 2;
  return length < seconds || hasComeRound;
}

StartTime StartTime::Of(Interpreter& story) {
  return {story.Decimal("開始時間", 0), story.Decimal("開始BGM時間", 0)};
}

bool StartTime::HasCome(Interpreter& story, MusicPlace::Of music) {
  if (m_Clock > 0) return story.State().concertTime_ >= m_Clock;
  return m_Music <= 0 || m_Place.IsReached(story, m_Music, music);
}

Turn TimedCommand::Run(Interpreter& story) {
  switch (m_Phase) {
    case Phase::PREPARE:
      m_Start = KeepsTime(story) ? StartTime::Of(story) : StartTime();
      Prepare(story);
      if (!story.Scene().CheckSkip()) m_Lag = FramesLost();
      m_Phase = Phase::LOAD;
      [[fallthrough]];
    case Phase::LOAD:
      if (!IsReady(story)) return Turn::AGAIN;
      m_Phase = Phase::WAIT;
      [[fallthrough]];
    case Phase::WAIT:
      // The lag is spent first: with beforeWait 2, two calls pass before the start time is asked.
      if (Spend(m_Lag.beforeWait) || !m_Start.HasCome(story, m_Of)) return Turn::AGAIN;
      m_Phase = Phase::ACT;
      [[fallthrough]];
    case Phase::ACT:
      return Spend(m_Lag.beforeAct) ? Turn::AGAIN : Act(story);
  }
  return Turn::NEXT_FRAME;
}

engine::Vec2 PositionOf(std::string_view text) {
  const std::vector<std::string> numbers = engine::Split(text, " ");
  if (numbers.size() < 2) return engine::Vec2(0);
  return {ReadFloat(numbers[0]).value_or(0), ReadFloat(numbers[1]).value_or(0)};
}

}  // namespace game
