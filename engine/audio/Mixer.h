// Mixes any number of channels, exact to the sample.
#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <mutex>
#include <vector>

namespace engine {

class SoundChannel;
class SoundClip;

class Mixer {
 public:
  Mixer();
  ~Mixer();
  Mixer(const Mixer&) = delete;
  Mixer& operator=(const Mixer&) = delete;

  // The audio clock, in seconds: all that has been mixed so far, in whole samples.
  double Now() const;

  // Writes the next `count` pairs, left and right from -1 to 1. Without an output only time passes, at next
  // to no cost. Allocates and frees nothing, so a device may call it.
  void Render(float* output, std::size_t count);

  // For a clip that is released while channels still hold it: they fall silent and hold none.
  void TakeAway(const SoundClip& clip);

 private:
  friend class SoundChannel;
  static constexpr std::size_t BLOCK = 512;  // mixed at a time

  void FadeCut(float* output, std::size_t count);

  // Held for a few assignments by the game and for one block by the output.
  std::mutex m_Lock;
  std::vector<SoundChannel*> m_Channels;
  std::atomic<std::int64_t> m_Clock = 0;
  float m_Cut[2] = {
      0, 0};  // what is left of sounds that were cut off in mid-wave: it fades, so that nothing clicks
};

}  // namespace engine
