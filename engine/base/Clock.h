// The clocks of a frame. Tests drive all of them from a virtual clock.
#pragma once

#include <cstdint>

namespace engine::clock {

inline constexpr int FRAMES_PER_SECOND = 30;

float FrameSeconds();        // the true length of the last frame, time in the background left out
double GameSeconds();        // since the start, the sum of all frames
std::int64_t FrameNumber();  // counts from 1 in the first frame

// Since the start, runs on inside a frame and while the device sleeps. It carries the server clock, work
// slices and waits that keep to the wall clock.
double RealSeconds();
std::int64_t UnixSeconds();  // of the device, which the player may have set to anything
std::int64_t UnixMilliseconds();

// From here on the clocks stand still but for what Advance gives them; real seconds stand within a frame. All
// of them begin anew, so that a test does not depend on those before it.
void UseVirtual(std::int64_t unixSeconds);
bool IsVirtual();

// For the frame loop.
void BeginFrame(float seconds);
void AdvanceVirtual(double seconds);

}  // namespace engine::clock
