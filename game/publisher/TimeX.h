// A clock for logs and waits beside the frames. It never jumps within a second: it runs on a steady counter
// and is led back to the wall clock by its heartbeat.
#pragma once

#include <cstdint>
#include <functional>
#include <utility>

#include "engine/base/Date.h"
#include "game/publisher/Event.h"

namespace game::publisher {

// The arithmetic of the clock, in ticks of 100 nanoseconds.
class SteeredClock {
 public:
  SteeredClock(std::int64_t wall, std::int64_t watch) : m_Start(wall - watch), m_StartTicks(m_Start) {}

  // The steady counter, at most a millisecond a heartbeat faster or slower than its watch.
  std::int64_t Elapsed(std::int64_t watch) const { return watch + m_Adjust * ADJUST_AMOUNT; }
  std::int64_t Now(std::int64_t watch) const { return m_StartTicks + Elapsed(watch); }
  void Beat(std::int64_t wall, std::int64_t watch);

 private:
  static constexpr std::int64_t ADJUST_AMOUNT = 10'000, ADJUST_THRESHOLD = 10'000;

  std::int64_t m_Start;       // where the counter began on the wall clock
  std::int64_t m_StartTicks;  // the same, as the last heartbeat saw it
  std::int64_t m_Adjust = 0;
};

struct TimeX {
  // Replaces the clock for Now; none gives it back.
  static void SetGetNow(std::function<engine::DateTime()> getNow);
  // How late the heartbeat was, in ticks, and how many actions the timer has under way. On the timer's
  // thread.
  static Event<std::int64_t, int>& OnHeartbeat();

  static engine::DateTime StartTime();
  static std::int64_t Elapsed();  // ticks since the start
  static engine::DateTime Now();  // on the device's wall clock
  static engine::DateTime UtcNow() { return Now().ToUniversal(); }
  static std::pair<engine::DateTime, std::int64_t> OffsetNow();  // with its offset
  // How far the zone of a date is ahead of universal time, in seconds.
  static std::int64_t OffsetOf(const engine::DateTime& date);

  static std::int64_t ToUnixTimeSeconds(const engine::DateTime& date);
  static std::int64_t ToUnixTimeMilliseconds(const engine::DateTime& date);
  static std::int64_t ToUnixTimeNanoseconds(const engine::DateTime& date);
  static engine::DateTime FromUnixTimeSeconds(std::int64_t seconds);
  static engine::DateTime FromUnixTimeMilliseconds(std::int64_t milliseconds);

 private:
  friend struct Foundation;
  static void SetUp();
};

struct DateTimeExtension {
  static std::int64_t ToNumber(const engine::DateTime& date);  // 202401020304050000
};

}  // namespace game::publisher
