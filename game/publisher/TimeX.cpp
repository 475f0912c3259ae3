/*
 * Keeps one clock for the process, guarded by a mutex, and converts dates to and from Unix time.
 * SetUp arms AccurateTimer with BeginToBeat, which hands over to Beat; Beat then schedules itself
 * again, steers the SteeredClock by the system clock and raises OnHeartbeat. Now reads that clock
 * unless SetGetNow has put a function in its place, while Elapsed and the heartbeat stay on the
 * clock.
 */
#include "game/publisher/TimeX.h"

#include <chrono>
#include <mutex>

#include "game/publisher/AccurateTimer.h"
#include "game/publisher/Foundation.h"

namespace game::publisher {
namespace {

constexpr std::int64_t TICKS_PER_SECOND = DateTime::TICKS_PER_SECOND;
constexpr std::int64_t TICKS_PER_MILLISECOND = TICKS_PER_SECOND / 1000;
constexpr std::int64_t FIRST_BEAT = 10'000, BEAT = 1000;  // milliseconds

const std::int64_t UNIX_START = DateTime::FromUnix(0).Ticks();

template <class Clock>
std::int64_t TicksOf() {
  using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, TICKS_PER_SECOND>>;
  return std::chrono::duration_cast<Ticks>(Clock::now().time_since_epoch()).count();
}
std::int64_t Wall() {
  return UNIX_START + TicksOf<std::chrono::system_clock>();
}

// Never destroyed: other threads read it to the last.
struct Clock {
  // Members are initialised in this order: Watch needs watchStart, and clock needs startWall.
  const std::int64_t watchStart = TicksOf<std::chrono::steady_clock>();
  const std::int64_t startWall = Wall();
  std::mutex lock;
  SteeredClock clock{startWall, 0};
  std::int64_t lastElapsed = 0;
  std::shared_ptr<const std::function<DateTime()>> getNow;

  std::int64_t Watch() const { return TicksOf<std::chrono::steady_clock>() - watchStart; }
};
// The first call fixes StartTime and the zero of Elapsed.
Clock& TheClock() {
  static Clock& clock = *new Clock;
  return clock;
}

void Beat() {
  Clock& clock = TheClock();
  std::int64_t lateness = 0;
  {
    const std::lock_guard guard(clock.lock);
    clock.clock.Beat(Wall(), clock.Watch());
    const std::int64_t elapsed = clock.clock.Elapsed(clock.Watch());
    // 10,120,000 ticks since the last beat give a lateness of 120,000, or 12 ms. A beat that comes
    // early gives a negative number.
    lateness = elapsed - clock.lastElapsed - TICKS_PER_SECOND;
    clock.lastElapsed = elapsed;
  }
  // Scheduled before the listeners run, so their time is not added to the interval. Both calls
  // stay outside the lock, which is not recursive: a listener may ask TimeX for the time.
  AccurateTimer::Schedule(Beat, BEAT);
  TimeX::OnHeartbeat().Raise(lateness, AccurateTimer::ConcurrentTaskCount());
}

void BeginToBeat() {
  Clock& clock = TheClock();
  {
    const std::lock_guard guard(clock.lock);
    // Without this the first beat would count the whole wait since the start as lateness.
    clock.lastElapsed = clock.clock.Elapsed(clock.Watch());
  }
  AccurateTimer::Schedule(Beat, BEAT);
}

}  // namespace

// Elapsed moves by at most 1 ms a beat, but Now meets the wall clock at once. With the wall 5 ms
// ahead, m_Adjust rises by one, and m_StartTicks is then taken with the new Elapsed, so that both
// add up to wall. Within 1 ms either way m_Adjust rests.
void SteeredClock::Beat(std::int64_t wall, std::int64_t watch) {
  const std::int64_t ahead = wall - (m_Start + Elapsed(watch));
  if (ahead > ADJUST_THRESHOLD) ++m_Adjust;
  if (ahead < -ADJUST_THRESHOLD) --m_Adjust;
  m_StartTicks = wall - Elapsed(watch);
}

Event<std::int64_t, int>& TimeX::OnHeartbeat() {
  static auto& event = *new Event<std::int64_t, int>;
  return event;
}

DateTime TimeX::StartTime() {
  return DateTime::FromTicks(TheClock().startWall, DateKind::UNIVERSAL).ToLocal();
}

std::int64_t TimeX::Elapsed() {
  Clock& clock = TheClock();
  const std::lock_guard guard(clock.lock);
  return clock.clock.Elapsed(clock.Watch());
}

void TimeX::SetUp() {
  AccurateTimer::Schedule(BeginToBeat, FIRST_BEAT);
}

void TimeX::SetGetNow(std::function<DateTime()> getNow) {
  const std::lock_guard guard(TheClock().lock);
  TheClock().getNow = getNow ? std::make_shared<const std::function<DateTime()>>(std::move(getNow)) : nullptr;
}

DateTime TimeX::Now() {
  Foundation::Start();
  Clock& clock = TheClock();
  std::unique_lock lock(clock.lock);
  // The copy keeps the function alive if SetGetNow replaces it meanwhile, and it is called
  // unlocked so that it may use TimeX itself.
  if (const auto getNow = clock.getNow) {
    lock.unlock();
    return (*getNow)();
  }
  return DateTime::FromTicks(clock.clock.Now(clock.Watch()), DateKind::UNIVERSAL).ToLocal();
}

std::int64_t TimeX::OffsetOf(const DateTime& date) {
  return (date.Ticks() - date.ToUniversal().Ticks()) / TICKS_PER_SECOND;
}
std::pair<DateTime, std::int64_t> TimeX::OffsetNow() {
  const DateTime now = Now();
  return {now, OffsetOf(now)};
}

std::int64_t TimeX::ToUnixTimeMilliseconds(const DateTime& date) {
  const std::int64_t ticks = date.ToUniversal().Ticks() - UNIX_START;
  // Division truncates towards zero, so a negative remainder takes one off: one tick before 1970
  // is millisecond -1, not 0.
  return ticks / TICKS_PER_MILLISECOND - (ticks % TICKS_PER_MILLISECOND < 0);
}
std::int64_t TimeX::ToUnixTimeSeconds(const DateTime& date) {
  const std::int64_t milliseconds = ToUnixTimeMilliseconds(date);
  return milliseconds / 1000 - (milliseconds % 1000 < 0);
}
std::int64_t TimeX::ToUnixTimeNanoseconds(const DateTime& date) {
  return ToUnixTimeMilliseconds(date) * 1'000'000;
}
DateTime TimeX::FromUnixTimeSeconds(std::int64_t seconds) {
  return DateTime::FromUnix(seconds).ToLocal();
}
DateTime TimeX::FromUnixTimeMilliseconds(std::int64_t milliseconds) {
  return DateTime::FromTicks(UNIX_START, DateKind::UNIVERSAL)
      .AddSeconds(milliseconds / 1000)
      .AddTicks(milliseconds % 1000 * TICKS_PER_MILLISECOND)
      .ToLocal();
}

// Each part takes two digits, and the two zeros fill the last four. The 18 digits fit into 64
// bits, and later dates give larger numbers.
std::int64_t DateTimeExtension::ToNumber(const DateTime& date) {
  std::int64_t number = date.Year();
  for (const int part : {date.Month(), date.Day(), date.Hour(), date.Minute(), date.Second(), 0, 0}) {
    number = number * 100 + part;
  }
  return number;
}

}  // namespace game::publisher
