#include "game/story/script/TimedCommand.h"

#include "game/assets/Sound.h"
#include "game/story/stage/StorySoundManager.h"

namespace game {

bool MusicPlace::IsReached(Interpreter& story, float seconds, Of music) {
  constexpr float PATIENCE = 5;
  const Sound& sound = *Sound::Get();
  m_Silence = sound.IsPlayingBgm() ? 0 : m_Silence + story.Scene().GetTime(1, false);
  const float place =
      music == Of::STORY ? story.Scene().soundManager_->GetPlayTimeBGM() : sound.GetPlayTimeBgm();
  return place >= seconds || m_Silence >= PATIENCE;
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
      m_Phase = Phase::LOAD;
      [[fallthrough]];
    case Phase::LOAD:
      if (!IsReady(story)) return Turn::AGAIN;
      m_Phase = Phase::WAIT;
      [[fallthrough]];
    case Phase::WAIT:
      if (!m_Start.HasCome(story, m_Of)) return Turn::AGAIN;
      m_Phase = Phase::ACT;
      [[fallthrough]];
    case Phase::ACT:
      return Act(story);
  }
  return Turn::NEXT_FRAME;
}

engine::Vec2 PositionOf(std::string_view text) {
  const std::vector<std::string> numbers = engine::Split(text, " ");
  if (numbers.size() < 2) return engine::Vec2(0);
  return {ReadFloat(numbers[0]).value_or(0), ReadFloat(numbers[1]).value_or(0)};
}

}  // namespace game
