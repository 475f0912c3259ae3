// Two small generators of chances, seeded by the time of day. For secrets there is
// engine::random::SecureBytes.
#pragma once

#include <cstdint>

namespace game {

class XorShift128 {
 public:
  XorShift128();
  explicit XorShift128(std::uint32_t seed);
  std::uint32_t Next();

 private:
  std::uint32_t x_ = 123456789, y_ = 362436069, z_ = 521288629, w_;
};

class XorShift128Plus {
 public:
  XorShift128Plus();
  explicit XorShift128Plus(std::uint64_t seed);
  std::uint64_t Next();

 private:
  std::uint64_t s_[2];
};

}  // namespace game
