// Sound that is made while it plays, such as that of a film: one thread pushes, the mixer takes.
#pragma once

#include <atomic>
#include <cstddef>
#include <span>
#include <vector>

#include "engine/audio/SoundClip.h"

namespace engine {

// A ring without locks for one writer. When it runs dry the channel is silent and goes on with the next
// samples.
class SoundStream {
 public:
  explicit SoundStream(double seconds = 1);  // how much it holds

  // For the writer. Push takes as many pairs as there is room for and returns their number.
  std::size_t Room() const;
  std::size_t Push(std::span<const float> interleaved);
  void End() { m_IsEnded = true; }  // once the rest has been heard, the channel no longer plays

  // For any thread: the pairs that were taken by the mixer.
  std::size_t Taken() const { return m_Taken; }

  // For the mixer: writes up to `count` pairs, or drops them without an output, and returns their number.
  std::size_t Take(float* output, std::size_t count);
  bool IsOver() const;  // it has ended, and nothing is left

 private:
  std::vector<float> m_Ring;
  std::atomic<std::size_t> m_Pushed = 0, m_Taken = 0;  // in pairs, ever growing
  std::atomic<bool> m_IsEnded = false;
};

}  // namespace engine
