// The parts of the sound player: clips that are ready to be played, and the channels that play them.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/audio/SoundSource.h"
#include "engine/base/OrderedMap.h"

namespace game {

// Clips by name, with the number of their users.
class AudioControl {
 public:
  struct AudioCount {
    engine::SoundClipPtr audio;
    int count = 1;
  };

  bool IsLoaded(std::string_view data_id) const { return dict.Contains(data_id); }
  const AudioCount* Data(std::string_view data_id) const { return dict.Find(data_id); }
  engine::SoundClipPtr Audio(std::string_view data_id) const;  // none when it is not there
  void Add(std::string_view data_id, engine::SoundClipPtr audio);
  void Use(std::string_view data_id);
  // A clip that goes falls silent at once, wherever it plays.
  void Release(std::string_view data_id);  // one user less
  void Remove(std::string_view data_id);   // whoever uses it
  void ReleaseAll();

 private:
  engine::OrderedMap<std::string, AudioCount> dict;
};

// What one channel of the player plays, by its name. Volumes go from 0 to 100.
class AudioSourceCtrl {
 public:
  explicit AudioSourceCtrl(engine::Ref<engine::SoundSource> source) : m_Source(std::move(source)) {}

  const std::string& sound_id() const { return m_SoundId; }  // empty when it is free
  // Without `alwaysPlay` a sound that is on the channel already goes on, and only takes the volume: false.
  bool Play(std::string_view sound_id, engine::SoundClipPtr audioClip, float volume, bool isLoop,
            bool alwaysPlay);
  void SetVolume(float volume);
  void Stop();
  void Pause();
  void UnPause();
  bool IsPlaying() const;
  float GetPlayTime() const { return m_Source->Position(); }
  const engine::Ref<engine::SoundSource>& GetAudioSource() const { return m_Source; }

 private:
  engine::Ref<engine::SoundSource> m_Source;
  std::string m_SoundId;
};

// A channel for sounds that lead into another one, which then repeats. Both starts are set on the audio clock
// from the beginning, so nothing can come between them.
class AudioSourceLoopCtrl {
 public:
  using Sources = std::array<engine::Ref<engine::SoundSource>, 2>;  // the sound or its intro; the loop
  explicit AudioSourceLoopCtrl(Sources sources) : m_Sources(std::move(sources)) {}

  const std::string& sound_id() const { return m_SoundId; }
  static constexpr double NOW = -1;
  bool Play(std::string_view sound_id, engine::SoundClipPtr audioClip, float volume, bool isLoop,
            bool alwaysPlay, double time = NOW);
  bool PlayLoop(std::string_view sound_id, engine::SoundClipPtr audioClip, engine::SoundClipPtr audioClipLoop,
                float volume, double time, bool alwaysPlay);
  void SetVolume(float volume);
  void Stop();
  void Pause();              // the place is lost
  void UnPause(float time);  // of a pair: in its loop
  bool IsPlaying() const;
  float GetPlayTime() const;  // of a pair: in its loop, 0 before

 private:
  const engine::Ref<engine::SoundSource>& Leading() const { return m_Sources[m_Sources[1]->Clip() ? 1 : 0]; }

  Sources m_Sources;
  std::string m_SoundId;
};

}  // namespace game
