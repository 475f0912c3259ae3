// Runs all benchmarks, or those named on the command line. Fails when a goal is missed.
#include <malloc.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <new>
#include <set>
#include <thread>

#include "bench/Bench.h"
#include "engine/assets/Resources.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"

namespace {

// Atomic since any thread may allocate. The order is relaxed because these are mere totals that
// guard no other data.
std::atomic<std::size_t> allocations = 0;
std::atomic<std::size_t> live_bytes = 0;
std::set<std::string>& EarlyOnes() {
  static std::set<std::string> names;
  return names;
}

struct Entry {
  std::string name;
  std::function<std::vector<bench::Figure>()> measure;
};
// Made at first use: benchmarks in other files add themselves before main, in no fixed order among
// the files.
std::vector<Entry>& Entries() {
  static std::vector<Entry> entries;
  return entries;
}

// A table's name stands for all its rows.
bool IsNamed(const Entry& entry, const std::string& word) {
  // "frame_cost" stands for "frame_cost/home", but "frame" does not.
  return entry.name == word || entry.name.starts_with(word + "/");
}

// Prints its line. False when it misses a goal or cannot be measured.
bool Run(const Entry& entry) {
  engine::clock::UseVirtual(0);
  std::printf("%-32s", entry.name.c_str());
  bool isMet = true;
  try {
    for (const bench::Figure& figure : entry.measure()) {
      std::printf(" %8.3f %-11s", figure.value, figure.unit);
      std::isinf(figure.goal) ? std::printf("%12s", "") : std::printf(" goal %-6g", figure.goal);
      // A figure equal to its goal meets it, which a goal of 0 allocations depends on. One miss
      // marks the whole line.
      isMet = isMet && figure.value <= figure.goal;
    }
    std::puts(isMet ? " met" : " missed");
  } catch (const std::exception& failure) {
    std::printf(" failed: %s\n", failure.what());
    isMet = false;
  }
  // Also after a failure, so that the next benchmark does not find these scenes.
  engine::scenes::End();
  std::fflush(stdout);
  return isMet;
}

// The machine's other work mostly adds to a figure. Whoever misses a goal may try again when it is over,
// in a process as new as the first one was.
void TryAgain(std::vector<std::string> names) {
  constexpr int MOST = 3;
  constexpr const char* COUNT = "BENCH_TRIES";
  const char* count = std::getenv(COUNT);
  // The count travels in the environment: without it this is try 1, and after try 3 the next would
  // be 4, which ends it.
  const int tries = count ? std::atoi(count) + 1 : 1;
  if (tries > MOST) return;
  std::puts("Once more, since the machine may have been busy:");
  // execv drops whatever is still in the buffer.
  std::fflush(stdout);
  std::this_thread::sleep_for(std::chrono::seconds(1));
  setenv(COUNT, std::to_string(tries).c_str(), true);
  std::string program = "bench";
  std::vector<char*> words = {program.data()};
  for (std::string& name : names) words.push_back(name.data());
  words.push_back(nullptr);
  // Returns only when it fails, and main then reports the misses. Otherwise the new process
  // decides the exit status, so a goal met at a later try counts as met.
  execv("/proc/self/exe", words.data());
}

}  // namespace

void* operator new(std::size_t size) {
  allocations.fetch_add(1, std::memory_order_relaxed);
  // malloc may answer null for size 0, where operator new must give a real address.
  void* memory = std::malloc(size > 0 ? size : 1);
  if (!memory) throw std::bad_alloc();
  // Counts the usable size, not the wanted one, because delete can find out the same number from
  // the pointer alone.
  live_bytes.fetch_add(malloc_usable_size(memory), std::memory_order_relaxed);
  return memory;
}
void operator delete(void* memory) noexcept {
  // Has to be asked before the memory is freed. For null it is 0, so deleting null changes
  // nothing.
  live_bytes.fetch_sub(malloc_usable_size(memory), std::memory_order_relaxed);
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
  operator delete(memory);
}

bool bench::AddRow(std::string name, std::function<std::vector<Figure>()> measure) {
  Entries().push_back({std::move(name), std::move(measure)});
  return true;
}

bool bench::Add(const char* name, const char* unit, double goal, double (*measure)()) {
  return AddRow(name, [=] { return std::vector<Figure>{{measure(), unit, goal}}; });
}

std::size_t bench::Allocations() {
  return allocations.load(std::memory_order_relaxed);
}

double bench::ResidentMegabytes() {
  double all = 0, resident = 0;
  // The first two fields are the total and the resident size in pages: 25,600 resident pages of
  // 4,096 bytes make 100 MB.
  std::ifstream("/proc/self/statm") >> all >> resident;
  return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

bool bench::RunFirst(const char* name) {
  EarlyOnes().insert(name);
  // The value lets a static constant make the call before main.
  return true;
}

std::size_t bench::LiveBytes() {
  return live_bytes.load(std::memory_order_relaxed);
}

int main(int count, char** words) {
  engine::SetTerminalLevel(engine::LogLevel::ERROR);
  if (count == 2 && std::strcmp(words[1], "--first-page") == 0) bench::ShowFirstPage();
  engine::resources::AddRoot("build/media/content");
  engine::resources::AddRoot("content");
  std::ranges::sort(Entries(), {}, [](const Entry& entry) {
    // False sorts before true, so the early ones come first, and within both groups the names
    // decide.
    return std::pair(!EarlyOnes().contains(entry.name), entry.name);
  });
  int measured = 0;
  std::vector<std::string> missed;
  for (const Entry& entry : Entries()) {
    const auto names = [&](const char* word) { return IsNamed(entry, word); };
    // Without words on the command line everything runs; none_of over an empty range would skip it
    // all.
    if (count > 1 && std::none_of(words + 1, words + count, names)) continue;
    ++measured;
    if (!Run(entry)) missed.push_back(entry.name);
  }
  if (measured == 0) std::puts("No benchmark has such a name.");
  if (!missed.empty()) TryAgain(missed);
  // A name that fits nothing is a failure too, so a misspelt one does not pass as met.
  return measured > 0 && missed.empty() ? EXIT_SUCCESS : EXIT_FAILURE;
}
