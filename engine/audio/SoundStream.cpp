/*
 * A ring of stereo pairs between one who pushes and one who takes. m_Pushed and m_Taken only grow;
 * their difference is what waits, and the remainder by the ring's size is the place. Each is
 * stored after the copying that it covers.
 */
#include "engine/audio/SoundStream.h"

namespace engine {

// At least 480 pairs, so the remainders never divide by zero.
SoundStream::SoundStream(double seconds)
    : m_Ring(static_cast<std::size_t>(std::max(seconds, 0.01) * SOUND_RATE) * 2) {}

std::size_t SoundStream::Room() const {
  return m_Ring.size() / 2 - (m_Pushed - m_Taken);
}

std::size_t SoundStream::Push(std::span<const float> interleaved) {
  const std::size_t room = m_Ring.size() / 2;
  const std::size_t pushed = m_Pushed;
  const std::size_t count = std::min(interleaved.size() / 2, Room());
  const std::size_t start = pushed % room;
  // In a ring of 480 with 470 pushed, 20 pairs split into 10 at the end and 10 at the front.
  const std::size_t first = std::min(count, room - start);
  std::copy_n(interleaved.data(), first * 2, m_Ring.data() + start * 2);
  std::copy_n(interleaved.data() + first * 2, (count - first) * 2, m_Ring.data());
  m_Pushed = pushed + count;
  return count;
}

std::size_t SoundStream::Take(float* output, std::size_t count) {
  const std::size_t room = m_Ring.size() / 2;
  const std::size_t taken = m_Taken;
  const std::size_t ready = std::min(count, m_Pushed - taken);
  // Without an output the pairs are still used up.
  if (output) {
    const std::size_t start = taken % room;
    const std::size_t first = std::min(ready, room - start);
    std::copy_n(m_Ring.data() + start * 2, first * 2, output);
    std::copy_n(m_Ring.data(), (ready - first) * 2, output + first * 2);
  }
  m_Taken = taken + ready;
  return ready;
}

bool SoundStream::IsOver() const {
  // Asked before counting: what was pushed ahead of the end is still seen.
  const bool isEnded = m_IsEnded;
  return isEnded && m_Taken == m_Pushed;
}

}  // namespace engine
