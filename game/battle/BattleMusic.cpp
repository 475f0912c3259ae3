/*
 * Plays the battle's song part by part, so that the heroine and the members in the current order
 * are heard. At each turn the wanted parts are compared with m_BackupInstList, the parts of the
 * turn before, and only the difference is faded. The other methods dim the song, keep figures in
 * time with it and play voices.
 */
#include "engine/base/Clock.h"
#include "game/battle/Battle.h"
#include "game/figure/Rounds.h"

namespace game {

namespace {

using Instruments = HarmonyMake::Parts;
constexpr int HEROINE = 0;

// {0, 2, 5} without {0, 2} gives {5}; the copy taken by value leaves the caller's list as it was.
Instruments Without(Instruments parts, const Instruments& others) {
  std::erase_if(parts, [&](int part) { return std::ranges::count(others, part) > 0; });
  return parts;
}

}  // namespace

Step Battle::PlayMarmonyMake() {
  const UserData::Config& config = UserData::Get()->config;
  Instruments playing = {HEROINE};
  for (const StyleOrder::One& style : m_StyleOrder.m_Styles) {
    if (std::ranges::count(playing, style.m_Chara->m_Instruments) == 0)
      playing.push_back(style.m_Chara->m_Instruments);
  }

  if (m_Turn == 1) {
    while (!m_HarmonyMake.m_IsLoaded) co_await NextFrame();
    co_await Sound::Get()->FadeOutBgm(1);
    // Silences the whole song first, so that Play starts with only the chosen parts audible.
    m_HarmonyMake.Volume(0);
    m_HarmonyMake.VolumeSelect(this, playing, config.bgm_volume_rate());
    m_HarmonyMake.Play(0.2f);
    co_await WaitForSeconds(0.5f);
  } else if (config.enable_harmony_make) {
    // From {0, 1, 2} to {0, 2, 3}, part 1 fades out and part 3 comes in; 0 and 2 are left alone.
    m_HarmonyMake.FadeOutSelect(this, Without(m_BackupInstList, playing), 1);
    co_await WaitForSeconds(0.5f);
    m_HarmonyMake.FadeInSelect(this, Without(playing, m_BackupInstList), config.bgm_volume_rate(), 1);
    co_await WaitForSeconds(0.5f);
  } else {
    co_await WaitForSeconds(1);
  }
  m_BackupInstList = std::move(playing);
}

Step Battle::HarmonyMakeQuiet(float volumeRate, float sec) {
  const UserData::Config& config = UserData::Get()->config;
  for (float time = 0; time < sec; co_await NextFrame()) {
    // Capped at sec, so the last pass lands exactly on volumeRate. Halfway to 0.6 with a set
    // volume of 0.5 gives 0.5 * 0.8 = 0.4.
    time = std::min(time + clock::FrameSeconds(), sec);
    const float volume = config.bgm_volume_rate() * std::lerp(1.f, volumeRate, time / sec);
    if (config.enable_harmony_make && m_Phase == 1) {
      m_HarmonyMake.VolumeSelect(this, m_BackupInstList, volume);
    } else {
      m_HarmonyMake.Volume(volume);  // since the finale everybody plays
    }
  }
}

float Battle::Pace() const {
  return m_MainQuestBgm ? m_MainQuestBgm->Pace() : 1;
}

void Battle::PlayAlong(SpineUnit& figure, int place) {
  figure.TimeScale(Pace());
  game::PlayAlong(*figure.m_Spine, Pace() * m_HarmonyMake.Position(), place);
}

void Battle::PlayVoice(int type) {
  PlayVoice(LeaderCharaID(), type);
}

void Battle::PlayVoice(int chara_id, int type) {
  PlayVoice(MasterData::Get()->mSystemVoice->Get(chara_id, type));
}

void Battle::PlayVoice(const Voice& voice) {
  if (voice) Sound::Get()->LoadAndPlayVoice(OwnLoader(), voice->address(), false);
}

}  // namespace game
