// Benchmarks: each measures one figure and has a goal for it. `./check --bench` prints a line for each, and
// `./check --bench NAME...` for the named ones: "list_scrolled", "frame_cost", "frame_cost/home". Those that
// play the game are written with Visits.h.
//
//   BENCH(routines_10000, "ms", 0.1) {
//     ...                                             // set up; scenes end by themselves afterwards
//     return bench::Milliseconds([] { frame::Run(FRAME); });
//   }
#pragma once

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstddef>
#include <functional>
#include <string>
#include <vector>

namespace bench {

inline constexpr float FRAME = 1.0f / 30;

struct Figure {
  double value;
  const char* unit;
  double goal;  // infinite for none
};

bool AddRow(std::string name, std::function<std::vector<Figure>()> measure);
bool Add(const char* name, const char* unit, double goal, double (*measure)());
[[noreturn]] void ShowFirstPage();  // of the game, then ends the process
std::size_t Allocations();          // since the start, of the whole program
double ResidentMegabytes();         // of the whole program
bool RunFirst(const char* name);    // for those that must find the heap young
std::size_t LiveBytes();            // taken and not given back

// One run in ten is quicker: the machine has other work too, which must not count. `after` clears away what a
// run has made and is not measured.
template <class Work, class After>
double Milliseconds(Work work, After after, int runs = 300) {
  std::vector<double> times;
  for (int i = 0; i < runs; ++i) {
    const auto start = std::chrono::steady_clock::now();
    work();
    const std::chrono::duration<double, std::milli> length = std::chrono::steady_clock::now() - start;
    times.push_back(length.count());
    after();
  }
  std::ranges::nth_element(times, times.begin() + runs / 10);
  return times[static_cast<std::size_t>(runs / 10)];
}
template <class Work>
double Milliseconds(Work work, int runs = 300) {
  return Milliseconds(work, [] {}, runs);
}

// The most that one of several runs allocates, after a few that do not count.
template <class Work>
double MostAllocations(Work work, int runs = 30) {
  std::size_t most = 0;
  for (int i = -10; i < runs; ++i) {
    const std::size_t before = Allocations();
    work();
    if (i >= 0) most = std::max(most, Allocations() - before);
  }
  return static_cast<double>(most);
}

// What so many rounds leave behind. The first ones fill what is kept on purpose, and later the lists of the
// server in this process grow now and then: a leak shows in each of three spans.
template <class Round>
double KilobytesLeftByRounds(Round round, int rounds = 10, int warmingRounds = 13) {
  for (int i = 0; i < warmingRounds; ++i) round();
  double least = HUGE_VAL;
  for (int span = 0; span < 3; ++span) {
    const auto before = static_cast<double>(LiveBytes());
    for (int i = 0; i < rounds; ++i) round();
    least = std::min(least, static_cast<double>(LiveBytes()) - before);
  }
  return std::max(least, 0.0) / 1024;
}

}  // namespace bench

#define BENCH(name, unit, goal)                                                    \
  static double Measure_##name();                                                  \
  static const bool added_##name = bench::Add(#name, unit, goal, &Measure_##name); \
  static double Measure_##name()
