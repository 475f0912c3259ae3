/*
 * Two generators that advance their state by shifts and exclusive-ors in Next; the same seed gives
 * the same sequence.
 */
#include "game/util/XorShift.h"

#include "game/util/Date.h"

namespace game {

XorShift128::XorShift128() : XorShift128(static_cast<std::uint32_t>(Date::NowMillSecond())) {}

XorShift128::XorShift128(std::uint32_t seed) : w_(seed) {
  // Four steps replace all four words, so none of the fixed starting numbers is left in the state.
  for (int i = 0; i < 4; ++i) Next();
}

std::uint32_t XorShift128::Next() {
  const std::uint32_t t = x_ ^ (x_ << 11);
  x_ = y_;
  y_ = z_;
  z_ = w_;
  return w_ = w_ ^ (w_ >> 19) ^ t ^ (t >> 8);
}

XorShift128Plus::XorShift128Plus() : XorShift128Plus(static_cast<std::uint64_t>(Date::NowMillSecond())) {}

// The 1 keeps the state from being all zero, where Next would return 0 for ever, even with seed 0.
XorShift128Plus::XorShift128Plus(std::uint64_t seed) : s_{1, seed} {
  for (int i = 0; i < 2; ++i) Next();
}

std::uint64_t XorShift128Plus::Next() {
  std::uint64_t s1 = s_[0];
  const std::uint64_t s0 = s_[1];
  s_[0] = s0;
  s1 ^= s1 << 23;
  s_[1] = s1 ^ s0 ^ (s1 >> 17) ^ (s0 >> 26);
  return s_[1] + s0;
}

}  // namespace game
