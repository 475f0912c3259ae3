/*
 * Decodes one film on its own thread, which holds up to four pictures ready while the owner takes
 * them out by step. Take also reports the step wanted, from which Run leaves out pictures that are
 * already late. The readers live inside Run, so the join in the destructor closes them.
 */
#include "engine/video/FilmFeed.h"

#include <chrono>

#include "engine/base/Log.h"

namespace engine {

namespace {
constexpr std::size_t AHEAD = 4;                             // pictures
constexpr auto SOUND_PAUSE = std::chrono::milliseconds(20);  // while enough pictures are ready
}  // namespace

FilmFeed::FilmFeed(Order order) : m_Order(std::move(order)), m_Thread([this] { Run(); }) {}

FilmFeed::~FilmFeed() {
  {
    const std::lock_guard lock(m_Lock);
    m_IsEnding = true;
  }
  m_Changed.notify_all();
  m_Thread.join();
}

bool FilmFeed::HasFirst() {
  const std::lock_guard lock(m_Lock);
  return m_HasFirst;
}

std::shared_ptr<SoundStream> FilmFeed::Sound() {
  const std::lock_guard lock(m_Lock);
  return m_Sound;
}

bool FilmFeed::Take(std::int64_t step, Pixels& pixels) {
  const std::lock_guard lock(m_Lock);
  m_Wanted = step;
  bool isNew = false;
  // The last one due wins: with 3, 4 and 5 ready, step 4 gives picture 4, drops 3 and keeps 5.
  while (!m_Ready.empty() && m_Ready.front().step <= step) {
    pixels = std::move(m_Ready.front().pixels);
    m_Ready.pop_front();
    isNew = true;
  }
  if (isNew) m_Changed.notify_all();
  return isNew;
}

void FilmFeed::FeedSound(SoundReader& reader) {
  SoundStream& stream = *m_Sound;
  while (!m_IsEnding) {
    // m_Rest looks into the reader's own buffer, so no new Read may come before it is used up.
    if (m_Rest.empty()) m_Rest = reader.Read();
    if (m_Rest.empty() && m_Order.loops) {
      reader.Seek(0);
      m_Rest = reader.Read();
    }
    if (m_Rest.empty()) return stream.End();
    m_Rest = m_Rest.subspan(stream.Push(m_Rest) * 2);
    // The stream is full; the rest waits for the next round, and pictures get their turn.
    if (!m_Rest.empty()) return;
  }
}

void FilmFeed::Run() {
  std::string error;
  const auto pictures = PictureReader::Open(m_Order.source, error);
  const auto sound = m_Order.withSound ? SoundReader::Open(m_Order.source) : nullptr;
  if (pictures && sound) {
    // Sound starts with the first picture: number 50 at 25 a second is 2 seconds.
    sound->Seek(static_cast<double>(m_Order.start) / pictures->Facts().picturesPerSecond);
    const std::lock_guard lock(m_Lock);
    m_Sound = std::make_shared<SoundStream>(1);
  }
  if (!pictures) LogWarning("a film stopped: {0}", error);

  std::int64_t step = 0;
  while (pictures && !m_IsEnding) {
    if (sound) FeedSound(*sound);
    {
      std::unique_lock lock(m_Lock);
      if (m_Ready.size() >= AHEAD) {
        m_Changed.wait_for(lock, SOUND_PAUSE);
        continue;
      }
      // A slow machine leaves pictures out.
      step = std::max(step, m_Wanted);
    }
    const std::int64_t count = pictures->Facts().pictureCount;
    const std::int64_t number = m_Order.start + step;
    Ready ready{step, {}};
    const bool isPastEnd = number >= count && !m_Order.loops;
    const bool isRead =
        !isPastEnd && pictures->Read(number % count, ready.pixels, m_Order.width, m_Order.height);
    ++step;
    std::unique_lock lock(m_Lock);
    // Set after a failed read too, so nobody waits for a first picture that will not come.
    m_HasFirst = true;
    if (isRead) {
      m_Ready.push_back(std::move(ready));
    } else {
      // Without this pause, the loop would spin at the end of a film.
      m_Changed.wait_for(lock, SOUND_PAUSE);
    }
  }
  const std::lock_guard lock(m_Lock);
  m_HasFirst = true;
}

}  // namespace engine
