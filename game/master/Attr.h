// The three attributes of cards and quests, and what they do to each other.
#pragma once

#include <string_view>

#include "game/master/MUtility.h"
#include "game/master/MasterData.h"

namespace game::Attr {

inline float DEFAULT_RATE() {
  return MasterData::Texts().damage_attr_default();
}
inline float WEAK_RATE() {
  return MasterData::Texts().damage_attr_weak();
}
inline float RESIST_RATE() {
  return MasterData::Texts().damage_attr_resist();
}
// Listeners are weak against their own attribute.
inline float AttrDamageRate(int offense, int defense) {
  return offense == defense ? WEAK_RATE() : DEFAULT_RATE();
}

constexpr std::string_view ToString(int attribute) {
  constexpr std::string_view NAMES[] = {"", "清麗", "彩華", "愁情"};
  return attribute >= 1 && attribute <= 3 ? NAMES[attribute] : NAMES[0];
}

}  // namespace game::Attr
