// Runs all benchmarks, or those named on the command line.
#include <malloc.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <new>

#include "bench/Bench.h"
#include "engine/assets/Resources.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scenes.h"

namespace {

std::atomic<std::size_t> allocations = 0;
std::atomic<std::size_t> live_bytes = 0;

struct Entry {
  const char* name;
  const char* unit;
  double goal;
  double (*measure)();
};
std::vector<Entry>& Entries() {
  static std::vector<Entry> entries;
  return entries;
}

}  // namespace

void* operator new(std::size_t size) {
  allocations.fetch_add(1, std::memory_order_relaxed);
  void* memory = std::malloc(size > 0 ? size : 1);
  if (!memory) throw std::bad_alloc();
  live_bytes.fetch_add(malloc_usable_size(memory), std::memory_order_relaxed);
  return memory;
}
void operator delete(void* memory) noexcept {
  live_bytes.fetch_sub(malloc_usable_size(memory), std::memory_order_relaxed);
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
  operator delete(memory);
}

bool bench::Add(const char* name, const char* unit, double goal, double (*measure)()) {
  Entries().push_back({name, unit, goal, measure});
  return true;
}

std::size_t bench::Allocations() {
  return allocations.load(std::memory_order_relaxed);
}

std::size_t bench::LiveBytes() {
  return live_bytes.load(std::memory_order_relaxed);
}

int main(int count, char** words) {
  if (count == 2 && std::strcmp(words[1], "--first-page") == 0) bench::ShowFirstPage();
  engine::resources::AddRoot("build/media/content");
  engine::resources::AddRoot("content");
  std::ranges::sort(Entries(),
                    [](const Entry& a, const Entry& b) { return std::strcmp(a.name, b.name) < 0; });
  for (const Entry& entry : Entries()) {
    const auto names = [&](const char* word) { return std::strcmp(word, entry.name) == 0; };
    if (count > 1 && std::none_of(words + 1, words + count, names)) continue;
    engine::clock::UseVirtual(0);
    const double figure = entry.measure();
    engine::scenes::End();
    std::printf("%-22s %8.3f %-12s goal %6.3f  %s\n", entry.name, figure, entry.unit, entry.goal,
                figure <= entry.goal ? "met" : "missed");
    std::fflush(stdout);
  }
}
