// A place from which sounds are played.
//
//   <SoundSource clip="Sound/Se/SESY0056" volume="0.8" loop="true" echo="true" echoDelay="300" echoDecay="0.4"/>
//
// It sounds only while its node is active: hiding that stops it, and starting a hidden one plays nothing.
#pragma once

#include "engine/audio/Mixer.h"
#include "engine/audio/SoundChannel.h"
#include "engine/audio/SoundOutput.h"
#include "engine/scene/Component.h"

namespace engine {

class SoundSource : public Component {
 public:
  static void Describe(Description& description);

  SoundClipPtr Clip() const { return m_Channel.Clip(); }
  void SetClip(SoundClipPtr clip) {
    m_Channel.SetClip(std::move(clip));
  }  // another one, or none, ends the sound
  float Volume() const { return m_Channel.Volume(); }
  void SetVolume(float volume) { m_Channel.SetVolume(volume); }  // 0 to 1; heard in the same frame
  bool Loops() const { return m_Channel.IsLooping(); }
  void SetLoops(bool loops) { m_Channel.SetLooping(loops); }

  // In seconds of the clip; 0 until a scheduled start has come. Writable at any time.
  float Position() const { return static_cast<float>(m_Channel.Position()); }
  void SetPosition(float seconds) { m_Channel.SetPosition(seconds); }

  void Play();               // from the front when it is busy
  void PlayAt(double time);  // of sound::Now(), exact to the sample; what has passed of it is skipped
  void Stop() { m_Channel.Stop(); }
  void Pause() { m_Channel.Pause(); }
  void Resume() { m_Channel.Resume(); }
  // From the call on, also while only scheduled, up to the last sample. Never without a clip.
  bool IsPlaying() const { return m_Channel.IsPlaying(); }

  bool HasEcho() const { return m_HasEcho; }
  void SetHasEcho(bool hasEcho);
  const Echo& GetEcho() const { return m_Echo; }
  void SetEcho(const Echo& echo);

  // The clip's own next samples, signed, before volume and echo: for lips. Zeros past the end.
  void CopySamples(std::span<float> samples) const { m_Channel.CopySamples(samples); }

  void OnDeactivated() override { m_Channel.Stop(); }

 private:
  void ApplyEcho() { m_Channel.SetEcho(m_HasEcho ? std::optional(m_Echo) : std::nullopt); }
  template <class Value, Value Echo::* FIELD>
  Value EchoValue() const {
    return m_Echo.*FIELD;
  }
  template <class Value, Value Echo::* FIELD>
  void SetEchoValue(Value value);

  SoundChannel m_Channel{sound::MainMixer()};
  Echo m_Echo;
  bool m_HasEcho = false;
};

}  // namespace engine
