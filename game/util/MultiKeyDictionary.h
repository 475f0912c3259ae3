// A map with two keys.
#pragma once

#include "engine/base/OrderedMap.h"

namespace game {

// Nests one map per first key, so a look-up needs the first key before the second; an unknown
// first key gives false.
template <class FirstKey, class SecondKey, class Value>
class MultiKeyDictionary : public engine::OrderedMap<FirstKey, engine::OrderedMap<SecondKey, Value>> {
 public:
  bool ContainsKey(const FirstKey& first, const SecondKey& second) const {
    const auto* inner = this->Find(first);
    return inner && inner->Contains(second);
  }
};

}  // namespace game
