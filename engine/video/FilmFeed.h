// Decodes a film ahead of its showing, on a thread of its own. Private to the video player.
#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/audio/SoundStream.h"
#include "engine/video/FilmReader.h"

namespace engine {

class FilmFeed {
 public:
  struct Order {
    FilmSource source;
    std::int64_t start = 0;  // a picture's number
    bool loops = false;
    bool withSound = false;
    int width = 0, height = 0;  // 0: those of the film
  };
  explicit FilmFeed(Order order);
  ~FilmFeed();  // the file is closed on return

  bool Loops() const { return m_Order.loops; }
  bool HasFirst();  // also once it is clear that none will come
  // Steps count from the start, over the end of a looping film. Gives the newest picture up to `step`, unless
  // that was given before.
  bool Take(std::int64_t step, Pixels& pixels);
  // None for a silent film. It holds the sound from the start on.
  std::shared_ptr<SoundStream> Sound();

 private:
  struct Ready {
    std::int64_t step;
    Pixels pixels;
  };

  void Run();
  void FeedSound(SoundReader& reader);

  const Order m_Order;
  std::mutex m_Lock;
  std::condition_variable m_Changed;
  std::deque<Ready> m_Ready;
  std::shared_ptr<SoundStream> m_Sound;
  std::int64_t m_Wanted = 0;
  bool m_HasFirst = false;
  std::atomic<bool> m_IsEnding = false;
  std::span<const float> m_Rest;  // of the sound that did not fit in
  std::thread m_Thread;           // last: it uses all of the above
};

}  // namespace engine
