/*
 * Keeps frame values that stand still until BeginFrame changes them, and real time that is read
 * anew on each call. UseVirtual replaces the source of real time with a counter and zeroes the
 * frame values. BeginFrame does not move that counter and AdvanceVirtual leaves the frame values
 * alone, so a full virtual frame needs both.
 */
#include "engine/base/Clock.h"

#include <time.h>

#include <atomic>
#include <cmath>

namespace engine::clock {
namespace {

float frameSeconds = 0;
double gameSeconds = 0;
std::int64_t frameNumber = 0;

// Workers read these too: transfers count their limits on this clock.
std::atomic<bool> isVirtual = false;
std::atomic<double> virtualSeconds = 0;
std::atomic<std::int64_t> virtualStart = 0;

double Read(clockid_t clock) {
  timespec now{};
  clock_gettime(clock, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

const double START = Read(CLOCK_BOOTTIME);

}  // namespace

float FrameSeconds() {
  return frameSeconds;
}
double GameSeconds() {
  return gameSeconds;
}
std::int64_t FrameNumber() {
  return frameNumber;
}

double RealSeconds() {
  return isVirtual ? virtualSeconds.load() : Read(CLOCK_BOOTTIME) - START;
}

std::int64_t UnixMilliseconds() {
  // Rounded: thirty frames of a thirtieth are a whole second.
  if (isVirtual) return virtualStart * 1000 + std::llround(virtualSeconds * 1000);
  timespec now{};
  clock_gettime(CLOCK_REALTIME, &now);
  return static_cast<std::int64_t>(now.tv_sec) * 1000 + now.tv_nsec / 1'000'000;
}

std::int64_t UnixSeconds() {
  const std::int64_t milliseconds = UnixMilliseconds();
  // Division cuts toward zero, so a negative remainder takes one more off: -1 ms gives 0 - 1 = -1,
  // while -1000 ms stays at -1.
  return milliseconds / 1000 - (milliseconds % 1000 < 0);
}

void UseVirtual(std::int64_t unixSeconds) {
  frameSeconds = 0;
  gameSeconds = 0;
  frameNumber = 0;
  virtualStart = unixSeconds;
  virtualSeconds = 0;
  // Set last, so that a worker that first sees the switch also sees the new start and the zeroed
  // seconds.
  isVirtual = true;
}

bool IsVirtual() {
  return isVirtual;
}

void BeginFrame(float seconds) {
  frameSeconds = seconds;
  gameSeconds += seconds;
  ++frameNumber;
}

void AdvanceVirtual(double seconds) {
  virtualSeconds = virtualSeconds + seconds;
}

}  // namespace engine::clock
