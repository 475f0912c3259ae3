// The lists of keys that animations and skeletons are written in: "0 -24, 8 0 out-back", each a time, a value
// and, for numbers and colours, how the value arrives.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/base/Geometry.h"

namespace engine {

enum class KeyValue { NUMBERS, COLOR, TEXT };

struct WrittenKey {
  float time = 0;
  Vec4 value{0};
  std::size_t count = 0;  // of the numbers that were written
  std::string text;
  std::optional<Ease> ease;
};

// The fault, or an empty text. Times must rise.
std::string ReadKeys(std::string_view text, KeyValue kind, std::size_t least, std::size_t most,
                     std::vector<WrittenKey>& keys);

// The part of the way from one key to the next: which key comes next, and how far it is. `keys` have a member
// `seconds` and rise.
template <class Key>
std::size_t NextKey(const std::vector<Key>& keys, float seconds) {
  return std::upper_bound(keys.begin(), keys.end(), seconds,
                          [](float time, const Key& key) { return time < key.seconds; }) -
         keys.begin();
}

template <class Key>
Vec4 ValueAt(const std::vector<Key>& keys, float seconds) {
  std::size_t next = NextKey(keys, seconds);
  if (next == 0) return keys.front().value;
  const Key& from = keys[next - 1];
  if (next == keys.size()) return from.value;
  const Key& to = keys[next];
  if (from.value == to.value) return from.value;
  float part = Eased(to.ease, (seconds - from.seconds) / (to.seconds - from.seconds));
  return from.value + (to.value - from.value) * part;
}

}  // namespace engine
