// Clock, timer, object pools and loggers lean on one another: the timer reads the clock and keeps its lists
// in a pool, the pools shrink on the timer, and whatever fails is logged with the time. None of them sets up
// another one; this does, in one place.
#pragma once

namespace game::publisher {

struct Foundation {
  // With the first line of a log or the first action of the timer; later calls do nothing. For any thread.
  static void Start();

 private:
  // When the process exits, whatever it is in the middle of: the threads are gone before the statics are.
  static void End();
};

}  // namespace game::publisher
