/*
 * Adds up the channels into stereo and drives the clock they start by. Render goes block by block:
 * under the lock the channels add their sound, FadeCut adds the remains of broken-off ones and the
 * clock moves on.
 */
#include "engine/audio/Mixer.h"

#include "engine/audio/SoundChannel.h"

namespace engine {

namespace {
constexpr float CUT_DECAY = 0.99f;  // a sample: gone within 10 ms
constexpr float INAUDIBLE = 1e-5f;
}  // namespace

Mixer::Mixer() = default;
Mixer::~Mixer() = default;

double Mixer::Now() const {
  return static_cast<double>(m_Clock) / SOUND_RATE;
}

void Mixer::Render(float* output, std::size_t count) {
  if (!output) {
    const std::lock_guard lock(m_Lock);
    // Needs no blocks, as channels fill their block-sized buffer only for an output.
    for (SoundChannel* channel : m_Channels) channel->Mix(nullptr, count, m_Clock);
    m_Clock += static_cast<std::int64_t>(count);
    m_Cut[0] = m_Cut[1] = 0;
    return;
  }
  std::fill(output, output + count * 2, 0.0f);
  while (count > 0) {
    // 1200 pairs go as 512, 512 and 176; the lock is free in between.
    const std::size_t block = std::min(count, BLOCK);
    {
      const std::lock_guard lock(m_Lock);
      for (SoundChannel* channel : m_Channels) channel->Mix(output, block, m_Clock);
      FadeCut(output, block);
      m_Clock += static_cast<std::int64_t>(block);
    }
    for (std::size_t i = 0; i < block * 2; ++i) output[i] = std::clamp(output[i], -1.0f, 1.0f);
    output += block * 2;
    count -= block;
  }
}

void Mixer::FadeCut(float* output, std::size_t count) {
  for (int side = 0; side < 2; ++side) {
    // A reference, so the fade goes on in the next block.
    float& rest = m_Cut[side];
    for (std::size_t i = 0; i < count && std::abs(rest) > INAUDIBLE; ++i) {
      rest *= CUT_DECAY;
      output[i * 2 + side] += rest;
    }
    if (std::abs(rest) <= INAUDIBLE) rest = 0;
  }
}

void Mixer::TakeAway(const SoundClip& clip) {
  // Only the main thread adds, removes and dresses channels, so it may look at them without the lock.
  for (SoundChannel* channel : m_Channels) {
    // SetClip takes the lock itself, so holding it here would deadlock.
    if (channel->m_Clip.get() == &clip) channel->SetClip(nullptr);
  }
}

}  // namespace engine
