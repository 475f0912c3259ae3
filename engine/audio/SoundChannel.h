// One voice of a mixer: plays one clip at a time.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/audio/SoundClip.h"

namespace engine {

class Mixer;
class SoundStream;

struct Echo {
  int delay = 500;     // milliseconds between two repeats, up to 5000
  float decay = 0.5f;  // how loud each repeat is against the one before
  float wet = 1;       // how loud the repeats are
  float dry = 1;       // how loud the sound itself is

  bool operator==(const Echo&) const = default;
};

class SoundChannel {
 public:
  explicit SoundChannel(Mixer& mixer);
  ~SoundChannel();
  SoundChannel(const SoundChannel&) = delete;
  SoundChannel& operator=(const SoundChannel&) = delete;

  // Another clip, or none, stops the one before. A stream takes the place of a clip; it has no position and
  // no loop.
  SoundClipPtr Clip() const { return m_Clip; }
  void SetClip(SoundClipPtr clip);
  void SetStream(std::shared_ptr<SoundStream> stream);

  float Volume() const { return m_Volume; }
  void SetVolume(float volume);  // from 0 to 1; heard at once, over a few milliseconds
  bool IsLooping() const { return m_IsLooping; }
  void SetLooping(bool isLooping);

  // In seconds of the clip: 0 until a scheduled start has come and after the end. Writable at any time; a
  // stopped channel then starts there.
  double Position() const;
  void SetPosition(double seconds);

  // A busy channel starts anew from the front. A time on the audio clock is met to the sample; when it has
  // passed, the clip starts at the place that it would have reached.
  void Play();
  void PlayAt(double time);
  void Stop();  // back to the front
  void Pause();
  void Resume();

  // True from the start on, also while only scheduled, up to the last sample. False without a clip and while
  // paused.
  bool IsPlaying() const;
  bool IsPaused() const;

  // What has been said keeps ringing after the clip has ended.
  const std::optional<Echo>& GetEcho() const { return m_Echo; }
  void SetEcho(std::optional<Echo> echo);

  // The clip's own next samples (the mean of left and right), whatever the volume: lips follow them. Zeros
  // past the end and while nothing plays.
  void CopySamples(std::span<float> samples) const;

 private:
  friend class Mixer;
  class EchoRing;
  enum class State { STOPPED, PLAYING, PAUSED };

  // All of these are called with the mixer's lock held.
  bool HasSound() const;
  void StartAt(std::int64_t clock);
  void BreakOff();  // what sounds now ends in mid-wave
  void ClampPosition();
  void Mix(float* output, std::size_t count, std::int64_t clock);
  std::size_t AddClip(float* output, std::size_t count);
  float NextGain();

  Mixer& m_Mixer;
  // Written by the game under the lock, read by the mixer.
  SoundClipPtr m_Clip;
  std::shared_ptr<SoundStream> m_Stream;
  float m_Volume = 1;
  bool m_IsLooping = false;
  std::optional<Echo> m_Echo;
  std::unique_ptr<EchoRing> m_Ring;

  // Changed by both.
  State m_State = State::STOPPED;
  std::int64_t m_Start = 0;     // on the audio clock, in samples
  std::int64_t m_Position = 0;  // the next sample
  float m_Gain = 1;             // follows the volume
  float m_Last[2] = {0, 0};     // what sounded last
  bool m_HasSounded = false;    // since the start
  bool m_IsMidWave = false;     // the next sample does not follow on silence by itself
};

}  // namespace engine
