/*
 * Draws numbers from one generator for the whole process, or from a test's function while one is
 * set, under a single lock.
 */
#include "sample/server/rules/Chance.h"

#include <mutex>
#include <random>

namespace sample {
namespace {

std::mutex lock;  // tests and the server run on different threads
std::function<int(int)> fixed;
std::mt19937 generator(std::random_device{}());

}  // namespace

int Chance(int choices) {
  if (choices < 2) return 0;
  const std::lock_guard guard(lock);
  // fixed runs with the lock held, so it must not call Chance itself.
  return fixed ? fixed(choices) : std::uniform_int_distribution(0, choices - 1)(generator);
}

void SeedChance(unsigned seed) {
  const std::lock_guard guard(lock);
  generator.seed(seed);
}

FixedChance::FixedChance(std::function<int(int)> answer) {
  const std::lock_guard guard(lock);
  fixed = std::move(answer);
}

FixedChance::~FixedChance() {
  const std::lock_guard guard(lock);
  fixed = nullptr;
}

}  // namespace sample
