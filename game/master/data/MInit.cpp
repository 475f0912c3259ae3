/*
 * Folds the lines of the starting table into one object: keys listed in NUMBERS set a single
 * field, the others handled in Put append to a list.
 */
#include "game/master/data/MInit.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::pair<std::string_view, int MInit::*> NUMBERS[] = {
    {"lv", &MInit::lv},
    {"exp", &MInit::exp},
    {"money", &MInit::money},
    {"coin", &MInit::coin},
    {"fp", &MInit::fp},
    {"lp", &MInit::lp},
    {"birthday", &MInit::birthday},
    {"equip_avatar", &MInit::equip_avatar},
};

}  // namespace

void MInit::Put(Row<MInitOne> line) {
  const int value = line->value1;
  // Lifts a missing count or level to 1: value2 = 0 gives 1, 3 stays 3. A deck takes value2 as it
  // stands.
  const int at_least_one = std::max(1, line->value2);
  for (const auto& [key, number] : NUMBERS) {
    // When a key comes twice, the later line wins here, while the list keys below keep both.
    if (line->key == key) this->*number = value;
  }
  if (line->key == "card") card.push_back({value, at_least_one});
  if (line->key == "deck") deck.push_back({value, line->value2, line->value3});
  if (line->key == "avatar") avatar.push_back(value);
  if (line->key == "item") items.push_back({value, at_least_one});
  if (line->key == "battle_bgm") battleBgms.push_back({value, at_least_one});
}

}  // namespace game
