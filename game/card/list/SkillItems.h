// The passive skills that the player holds as items: their order, and how one gets onto a card.
#pragma once

#include <memory>
#include <vector>

namespace game {

class HaveCard;

namespace SkillItems {

// All that are held: by kind, the strongest first, then by the card that the skill comes from.
std::vector<int> Sorted();
std::shared_ptr<HaveCard> FirstWearer(int item_id);

struct Move {
  int slot, item_id;  // 0 takes it off
  bool operator==(const Move&) const = default;
};
// What the server has to be told, in turn. Without a free copy its first wearer gives it up, and gets what
// the card wore. Nothing when there is no copy at all.
std::vector<Move> MovesToEquip(const HaveCard& card, int item_id);

}  // namespace SkillItems

}  // namespace game
