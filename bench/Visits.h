// Benchmarks that play the game by taps, with the helpers of the journeys. Each names the class whose helpers
// it uses (GameVisit, or one derived from it) and the player's start; its body gets `journey`, which stands
// at the first logo.
//
//   FRAME_COST(shop, GameVisit, "rich") {          // a row of frame_cost; own goals follow: , .cpu = 3
//     GoHome(journey);
//     bench::WayIn(journey);                       // from here on frames are drawn and timed
//     journey.Tap("BottomMiddle/ShopButton");
//     journey.WaitForPart("Shop");
//     journey.Wait(1);
//   }                                              // what is shown now is measured
//
//   VISIT_BENCH(shop_rounds_memory, "KB", 16, GameVisit, "rich") {
//     GoHome(journey);
//     return bench::KilobytesLeftByRounds([&] { ... });
//   }
#pragma once

#include "game/Precompiled.h"

#include "bench/Bench.h"
#include "tests/journeys/GameVisit.h"

namespace bench {

struct FrameGoals {
  static constexpr double NONE = HUGE_VAL;
  double cpu = 1.8;     // of all threads, as a multiple of the title's
  double screens = 7;   // of pixels filled
  double longest = 33;  // milliseconds of the main thread in one frame on the way in
};

struct FrameCost {
  double milliseconds, screens, longest;
};

void WayIn(engine::pilot::Journey& journey);
FrameCost MeasureFrames(engine::pilot::Journey& journey, const std::string& picture);
bool AddMoment(const char* name, FrameGoals goals, FrameCost (*measure)());

// The game of one player, outside of any test.
template <class Helpers>
class Visit : public Helpers {
 protected:
  engine::pilot::Journey Begin(const char* name, const char* start) {
    return {std::string("bench-") + name, this->Start(start)};
  }

 private:
  void TestBody() override {}
};

}  // namespace bench

#define FRAME_COST(name, Helpers, start, ...)                                           \
  namespace {                                                                           \
  struct Moment_##name : bench::Visit<Helpers> {                                        \
    void Reach(engine::pilot::Journey& journey);                                        \
    bench::FrameCost Measure() {                                                        \
      engine::pilot::Journey journey = Begin(#name, start);                             \
      Reach(journey);                                                                   \
      return bench::MeasureFrames(journey, #name);                                      \
    }                                                                                   \
  };                                                                                    \
  const bool added_##name =                                                             \
      bench::AddMoment(#name, {__VA_ARGS__}, [] { return Moment_##name().Measure(); }); \
  }                                                                                     \
  void Moment_##name::Reach(engine::pilot::Journey& journey)

#define VISIT_BENCH(name, unit, goal, Helpers, start)       \
  namespace {                                               \
  struct Visit_##name : bench::Visit<Helpers> {             \
    double Play(engine::pilot::Journey& journey);           \
    double Measure() {                                      \
      engine::pilot::Journey journey = Begin(#name, start); \
      return Play(journey);                                 \
    }                                                       \
  };                                                        \
  }                                                         \
  BENCH(name, unit, goal) {                                 \
    return Visit_##name().Measure();                        \
  }                                                         \
  double Visit_##name::Play(engine::pilot::Journey& journey)
