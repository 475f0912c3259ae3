#include "engine/base/Random.h"

#include <openssl/rand.h>

#include <algorithm>
#include <random>
#include <stdexcept>

namespace engine::random {
namespace {

std::mt19937_64& Generator() {
  static std::mt19937_64 generator(std::random_device{}());
  return generator;
}

}  // namespace

void Seed(std::uint64_t seed) {
  Generator().seed(seed);
}

std::uint32_t Bits() {
  return static_cast<std::uint32_t>(Generator()() >> 32);
}

int Between(int lowest, int highest) {
  if (lowest > highest) std::swap(lowest, highest);
  const std::uint64_t choices = static_cast<std::int64_t>(highest) - lowest + 1;
  // The standard distributions differ between libraries; a seed has to give the same run everywhere. With 64
  // bits for at most 2^32 choices the unevenness cannot be noticed.
  const auto chosen =
      static_cast<std::int64_t>(static_cast<unsigned __int128>(Generator()()) * choices >> 64);
  return static_cast<int>(lowest + chosen);
}

float Between(float lowest, float highest) {
  if (lowest > highest) std::swap(lowest, highest);
  const float part = static_cast<float>(Bits() >> 8) / 16777215.0f;
  return std::min(lowest + (highest - lowest) * part, highest);
}

std::string SecureBytes(std::size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1) {
    throw std::runtime_error("the system gives no secure random bytes");
  }
  return bytes;
}

}  // namespace engine::random
