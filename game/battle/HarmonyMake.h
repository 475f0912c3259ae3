// Plays a piece as one track for each instrument, so that parts can join and fall silent while it runs.
//
//   co_await m_Music.LoadBattle(hms_id);
//   m_Music.Volume(0);
//   m_Music.VolumeSelect(this, {0, 5}, volume);
//   m_Music.Play(0.2f);
//
// Parts go by the number of their instrument; 0 is the heroine's. Volumes go from 0 to 1. Where the player
// has switched the stems off, one mixed track follows the loudest part. Nothing happens before the piece is
// loaded.
#pragma once

#include <string>
#include <vector>

#include "engine/audio/SoundSource.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"
#include "game/util/Callbacks.h"

namespace game {

class HarmonyMake {
 public:
  using Step = engine::Step;
  using Parts = std::vector<int>;
  using Owner = engine::Component;  // on which fades run

  HarmonyMake() = default;
  HarmonyMake(const HarmonyMake&) = delete;
  virtual ~HarmonyMake() { Release(); }

  Step LoadBattle(int hms_id, SimpleFunc endFunc = {});  // the instruments of the active deck
  Step LoadFreePractice(int hmsID);
  bool m_IsLoaded = false;  // also when stems are missing; those stay silent

  void Play(float delay);  // all on the same sample
  void Stop();
  float Position() const;  // in seconds of the piece
  void Volume(float volume);
  void VolumeSelect(Owner* owner, const Parts& partList, float volume);
  void FadeInSelect(Owner* owner, const Parts& partList, float volume, float sec);  // from silence
  void FadeOut(Owner* owner, float sec);
  void FadeOutSelect(Owner* owner, const Parts& partList, float sec);
  void StopAllFadeIn();
  void StopAllFadeOut();

  void Release();       // the clips stay for the next use of the same piece
  static void Reset();  // and go with this

  static std::string StemAddress(int hms_id, int part);  // empty for a part that is none
  engine::OrderedMap<int, engine::Ref<engine::SoundSource>> m_CharaAudioSource;  // by part

 protected:
  // The rig has the sources "Player" and "Chara1", "Chara2" ..., one for each of `parts`, which are the
  // instruments of the cast with the heroine's in front if `withHeroine`.
  Step Load(int hms_id, Parts instruments, bool withHeroine, std::string rig);

 private:
  using Sources = std::vector<engine::Ref<engine::SoundSource>>;
  Sources SourcesOf(const Parts& partList) const;
  Sources AllSources() const;
  float Request(const Parts& partList, float volume);  // gives the loudest of all parts
  void StartFadeOut(Owner* owner, const Sources& sources, float sec);

  engine::Ref<engine::Node> m_HarmonyMakeObj;
  bool m_EnableHarmonyMake = false;
  float m_Volume = 1;
  engine::OrderedMap<int, float> m_PlayTracks;  // what each part is asked to sound like
  std::vector<engine::Routine> m_FadeIns, m_FadeOuts;
};

}  // namespace game
