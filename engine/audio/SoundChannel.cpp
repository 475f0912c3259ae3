#include "engine/audio/SoundChannel.h"

#include "engine/audio/Mixer.h"
#include "engine/audio/SoundStream.h"

namespace engine {

namespace {
// The volume nears what it shall be by a share of the distance, so that a fade, which sets it in each frame,
// has no steps; it arrives within the frame.
constexpr float RAMP = 1.0f / 240, LAST_RAMP = 1.0f / 9600;  // a sample
constexpr float SCALE = 1.0f / 32768;
constexpr float INAUDIBLE = 1e-4f;
constexpr int LONGEST_ECHO = 5000;
// An echo that repeats without loss would never end and pile up.
constexpr float LARGEST_DECAY = 0.97f;

std::int64_t SamplesOf(double seconds) {
  constexpr double LONGEST = 1e9;
  return std::isnan(seconds) ? 0 : std::llround(std::clamp(seconds, -LONGEST, LONGEST) * SOUND_RATE);
}

// The next sample of a sound that was cut off: gone within 10 ms, and then truly 0.
float Fading(float last) {
  constexpr float DECAY = 0.99f, NOTHING = 1e-5f;
  return std::abs(last) > NOTHING ? last * DECAY : 0;
}
}  // namespace

class SoundChannel::EchoRing {
 public:
  explicit EchoRing(const Echo& echo)
      : m_Samples(static_cast<std::size_t>(std::clamp(echo.delay, 1, LONGEST_ECHO)) * SOUND_RATE / 1000 * 2),
        m_Decay(DecayOf(echo)) {}

  // Adds sound and echo to the output. Returns at once when both are silent.
  void Mix(const float* sound, float* output, std::size_t count, const Echo& echo, bool isSounding) {
    if (isSounding) {
      m_Quiet = 0;
    } else if (m_Quiet >= m_Samples.size()) {
      return;
    }
    const float decay = DecayOf(echo);
    // Rarely so, and it costs more than all the rest.
    const bool isChanging = m_Gain != 1 || m_Decay != decay || m_Cut[0] != 0 || m_Cut[1] != 0;
    for (std::size_t i = 0; i < count * 2; ++i) {
      const std::size_t side = i % 2;
      float own = sound[i];
      if (isChanging) {
        own += m_Cut[side] = Fading(m_Cut[side]);
        m_Gain = std::min(m_Gain + STEP, 1.0f);
        m_Decay += std::clamp(decay - m_Decay, -STEP, STEP);
      }
      const float late = m_Late[side] = m_Samples[m_At];
      const float next = own * m_Gain + late * m_Decay;
      m_Samples[m_At] = next;
      m_Quiet = std::abs(next) > INAUDIBLE ? 0 : m_Quiet + 1;
      if (++m_At == m_Samples.size()) m_At = 0;
      output[i] += own * echo.dry + late * echo.wet;
    }
  }

  // A sound that was cut off in mid-wave fades here: the echo would repeat the click.
  void Cut(std::size_t side, float last) {
    m_Cut[side] += last;
    m_Quiet = 0;
  }
  void RiseFromSilence() { m_Gain = 0; }  // for a sound that plays already
  // What came out last, of a sound that was at `last` itself.
  float Last(std::size_t side, float last, const Echo& echo) const {
    return (last + m_Cut[side]) * echo.dry + m_Late[side] * echo.wet;
  }
  void Clear() {
    if (m_Quiet >= m_Samples.size()) return;
    std::ranges::fill(m_Samples, 0.0f);
    m_Quiet = m_Samples.size();
    m_Cut = m_Late = {};
  }

 private:
  static float DecayOf(const Echo& echo) { return std::clamp(echo.decay, 0.0f, LARGEST_DECAY); }
  static constexpr float STEP = 1.0f / 960;  // from 0 to 1 in 10 ms

  std::vector<float> m_Samples;
  std::size_t m_At = 0;
  std::size_t m_Quiet = std::numeric_limits<std::size_t>::max() / 2;  // so many samples in a row were silent
  float m_Gain = 1;                                                   // of what enters
  float m_Decay;
  std::array<float, 2> m_Cut{}, m_Late{};
};

SoundChannel::SoundChannel(Mixer& mixer) : m_Mixer(mixer) {
  const std::lock_guard lock(m_Mixer.m_Lock);
  m_Mixer.m_Channels.push_back(this);
}

SoundChannel::~SoundChannel() {
  SetEcho(std::nullopt);
  const std::lock_guard lock(m_Mixer.m_Lock);
  BreakOff();
  std::erase(m_Mixer.m_Channels, this);
}

bool SoundChannel::HasSound() const {
  return m_Stream || (m_Clip && m_Clip->Length() > 0);
}

void SoundChannel::BreakOff() {
  for (std::size_t side = 0; side < 2; ++side) {
    const float last = std::exchange(m_Last[side], 0.0f);
    if (m_Ring) {
      m_Ring->Cut(side, last);
    } else {
      m_Mixer.m_Cut[side] += last;
    }
  }
}

// The old clip is freed after the lock, by the arguments' end.
void SoundChannel::SetClip(SoundClipPtr clip) {
  std::shared_ptr<SoundStream> stream;
  const std::lock_guard lock(m_Mixer.m_Lock);
  if (m_Clip == clip && !m_Stream) return;
  BreakOff();
  m_State = State::STOPPED;
  m_Position = 0;
  m_Clip.swap(clip);
  m_Stream.swap(stream);
}

void SoundChannel::SetStream(std::shared_ptr<SoundStream> stream) {
  SoundClipPtr clip;
  const std::lock_guard lock(m_Mixer.m_Lock);
  BreakOff();
  m_State = State::STOPPED;
  m_Position = 0;
  m_Clip.swap(clip);
  m_Stream.swap(stream);
}

void SoundChannel::SetVolume(float volume) {
  volume = volume > 0 ? std::min(volume, 1.0f) : 0.0f;
  if (volume == m_Volume) return;
  const std::lock_guard lock(m_Mixer.m_Lock);
  m_Volume = volume;
}

void SoundChannel::SetLooping(bool isLooping) {
  const std::lock_guard lock(m_Mixer.m_Lock);
  m_IsLooping = isLooping;
}

double SoundChannel::Position() const {
  const std::lock_guard lock(m_Mixer.m_Lock);
  return static_cast<double>(m_Position) / SOUND_RATE;
}

void SoundChannel::ClampPosition() {
  const std::int64_t length = m_Clip ? m_Clip->Length() : 0;
  m_Position = std::max<std::int64_t>(m_Position, 0);
  if (m_Position >= length) m_Position = m_IsLooping && length > 0 ? m_Position % length : length;
}

void SoundChannel::SetPosition(double seconds) {
  const std::lock_guard lock(m_Mixer.m_Lock);
  BreakOff();
  m_Position = SamplesOf(seconds);
  ClampPosition();
  m_IsMidWave = true;
}

void SoundChannel::StartAt(std::int64_t start) {
  BreakOff();
  if (m_State != State::STOPPED) m_Position = 0;
  m_State = State::STOPPED;
  m_HasSounded = false;
  if (!HasSound()) return;
  m_State = State::PLAYING;
  m_Start = start;
  const std::int64_t late = m_Mixer.m_Clock - start;
  if (late > 0 && m_Clip) {
    m_Position += late;
    ClampPosition();
    if (m_Position == m_Clip->Length()) {
      m_State = State::STOPPED;
      m_Position = 0;
    }
  }
  m_IsMidWave = m_Position > 0 || m_Stream;  // a film may begin anywhere
}

void SoundChannel::Play() {
  const std::lock_guard lock(m_Mixer.m_Lock);
  StartAt(m_Mixer.m_Clock);
}

void SoundChannel::PlayAt(double time) {
  const std::lock_guard lock(m_Mixer.m_Lock);
  StartAt(SamplesOf(time));
}

void SoundChannel::Stop() {
  const std::lock_guard lock(m_Mixer.m_Lock);
  BreakOff();
  m_State = State::STOPPED;
  m_Position = 0;
}

void SoundChannel::Pause() {
  const std::lock_guard lock(m_Mixer.m_Lock);
  if (m_State != State::PLAYING) return;
  BreakOff();
  m_State = State::PAUSED;
}

void SoundChannel::Resume() {
  const std::lock_guard lock(m_Mixer.m_Lock);
  if (m_State != State::PAUSED) return;
  m_State = State::PLAYING;
  m_IsMidWave = m_IsMidWave || m_HasSounded;
}

bool SoundChannel::IsPlaying() const {
  const std::lock_guard lock(m_Mixer.m_Lock);
  return m_State == State::PLAYING && HasSound();
}

bool SoundChannel::IsPaused() const {
  const std::lock_guard lock(m_Mixer.m_Lock);
  return m_State == State::PAUSED && HasSound();
}

void SoundChannel::SetEcho(std::optional<Echo> echo) {
  if (echo == m_Echo) return;
  // The ring of another delay starts empty. It is made before the lock and the old one freed after it.
  std::unique_ptr<EchoRing> ring;
  const bool isNew = !echo || !m_Echo || echo->delay != m_Echo->delay;
  if (isNew && echo) ring = std::make_unique<EchoRing>(*echo);
  const std::lock_guard lock(m_Mixer.m_Lock);
  // What would jump now fades instead.
  const auto addLast = [this](float sign) {
    for (std::size_t side = 0; side < 2; ++side)
      m_Mixer.m_Cut[side] += sign * (m_Ring ? m_Ring->Last(side, m_Last[side], *m_Echo) : m_Last[side]);
  };
  addLast(1);
  m_Echo = echo;
  if (isNew) {
    m_Ring.swap(ring);
    if (m_Ring && m_State == State::PLAYING && m_HasSounded) m_Ring->RiseFromSilence();
  }
  addLast(-1);
}

void SoundChannel::CopySamples(std::span<float> samples) const {
  std::ranges::fill(samples, 0.0f);
  const std::lock_guard lock(m_Mixer.m_Lock);
  if (m_State != State::PLAYING || !m_Clip || !HasSound()) return;
  SoundClip::Block room;
  for (std::size_t at = 0; at < samples.size();) {
    const std::span<const std::int16_t> next =
        m_Clip->Unpack(m_Position + static_cast<std::int64_t>(at), room);
    if (next.empty()) break;
    for (std::size_t i = 0; i < next.size() && at < samples.size(); i += 2)
      samples[at++] = (next[i] + next[i + 1]) * 0.5f * SCALE;
  }
}

float SoundChannel::NextGain() {
  const float rest = m_Volume - m_Gain, step = std::max(std::abs(rest) * RAMP, LAST_RAMP);
  m_Gain += std::clamp(rest, -step, step);
  return m_Gain;
}

// Adds what follows in the clip, up to the end of a block, and returns how much that was.
std::size_t SoundChannel::AddClip(float* output, std::size_t count) {
  count = std::min<std::size_t>(count, m_Clip->Length() - m_Position);
  if (!output || count == 0) {
    m_Position += static_cast<std::int64_t>(count);
    return count;
  }
  SoundClip::Block room;
  const std::span<const std::int16_t> next = m_Clip->Unpack(m_Position, room);
  count = std::min(count, next.size() / 2);
  m_Position += static_cast<std::int64_t>(count);

  if (std::exchange(m_IsMidWave, false)) {
    m_Last[0] = -next[0] * SCALE * m_Gain;
    m_Last[1] = -next[1] * SCALE * m_Gain;
    BreakOff();
  }
  std::size_t i = 0;
  for (; i < count && m_Gain != m_Volume; ++i) {
    const float gain = NextGain() * SCALE;
    output[i * 2] += next[i * 2] * gain;
    output[i * 2 + 1] += next[i * 2 + 1] * gain;
  }
  const float gain = m_Gain * SCALE;
  if (gain != 0) {
    for (i *= 2; i < count * 2; ++i) output[i] += next[i] * gain;
  }
  m_Last[0] = next[count * 2 - 2] * gain;
  m_Last[1] = next[count * 2 - 1] * gain;
  return count;
}

void SoundChannel::Mix(float* output, std::size_t count, std::int64_t clock) {
  const bool hasEcho = output && m_Echo && m_Ring;
  const std::int64_t wait = m_Start - clock;
  std::size_t at = wait > 0 ? static_cast<std::size_t>(wait) : 0;
  const bool isSounding = m_State == State::PLAYING && at < count;
  if (!output) {
    m_Last[0] = m_Last[1] = 0;
    if (m_Ring) m_Ring->Clear();
    m_IsMidWave = m_IsMidWave || isSounding;
  }
  if (!isSounding && !hasEcho) return;

  float own[Mixer::BLOCK * 2];
  float* target = output;
  if (hasEcho || (output && m_Stream)) {
    target = own;
    std::fill(own, own + count * 2, 0.0f);
  }
  if (isSounding) {
    if (!m_HasSounded || !output) m_Gain = m_Volume;
    m_HasSounded = true;
    if (m_Stream) {
      float* part = target ? target + at * 2 : nullptr;
      const std::size_t ready = m_Stream->Take(part, count - at);
      if (part && ready > 0 && std::exchange(m_IsMidWave, false)) {
        BreakOff();
        m_Last[0] = -part[0] * m_Gain;
        m_Last[1] = -part[1] * m_Gain;
        BreakOff();
      }
      // One that runs dry fades from where it is, and comes back as it does after a pause.
      m_IsMidWave = m_IsMidWave || ready < count - at;
      for (std::size_t i = 0; part && i < count - at; ++i) {
        const float gain = NextGain();
        for (std::size_t side = 0; side < 2; ++side) {
          float& sample = part[i * 2 + side];
          sample = m_Last[side] = i < ready ? sample * gain : Fading(m_Last[side]);
        }
      }
      if (m_Stream->IsOver() && std::abs(m_Last[0]) + std::abs(m_Last[1]) < INAUDIBLE)
        m_State = State::STOPPED;
    }
    while (m_Clip && at < count) {
      at += AddClip(target ? target + at * 2 : nullptr, count - at);
      if (m_Position < m_Clip->Length()) continue;
      m_Position = 0;
      if (m_IsLooping) continue;
      m_State = State::STOPPED;
      m_Last[0] = m_Last[1] = 0;
      break;
    }
  }
  if (hasEcho) {
    m_Ring->Mix(own, output, count, *m_Echo, isSounding);
  } else if (target == own) {
    for (std::size_t i = 0; i < count * 2; ++i) output[i] += own[i];
  }
}

}  // namespace engine
