#include "sample/server/rules/Chance.h"

#include <mutex>
#include <random>

namespace sample {
namespace {

std::mutex lock;  // tests and the server run on different threads
std::function<int(int)> fixed;

}  // namespace

int Chance(int choices) {
  static std::mt19937 generator(std::random_device{}());
  if (choices < 2) return 0;
  const std::lock_guard guard(lock);
  return fixed ? fixed(choices) : std::uniform_int_distribution(0, choices - 1)(generator);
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
