// Plays the sample world's music: an intro, and from its last sample on the loop.
#pragma once

#include <string>

#include "engine/assets/Assets.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/scene/Component.h"

namespace game {

class Jukebox : public engine::Component {
 public:
  static engine::Ref<Jukebox> Current();

  void Play(std::string piece);  // "BGM002"; the one that plays goes on undisturbed
  void Stop();
  const std::string& Piece() const { return m_Piece; }
  void SetVolume(float volume);
  float Volume() const { return m_Volume; }

  bool IsInLoop() const;
  float Position() const;  // in the part that plays, 0 to 1

  void OnCreated() override;
  void OnUpdate() override;

 private:
  engine::Ref<engine::SoundSource> m_Intro, m_Loop;
  engine::assets::Asset<engine::SoundClip> m_IntroClip, m_LoopClip;
  std::string m_Piece;
  float m_Volume = 0.8f;
  bool m_Waiting = false;
  double m_LoopStart = 0;  // of the audio clock
};

}  // namespace game
