#pragma once

namespace engine::pilot {

// For those who time the frames of a journey: its pictures take longer than any frame, and no player waits
// for them.
void SkipShots(bool skips);

}  // namespace engine::pilot
