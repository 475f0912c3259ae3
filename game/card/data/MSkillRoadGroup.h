// The skill roads of all cards, each from a file of its own.
#pragma once

#include "game/card/data/MCard.h"
#include "game/card/data/MSkillRoad.h"

namespace game {

class MSkillRoadGroup {
 public:
  void Load(const MCard::One& card, std::string bytes) {
    const Row<MSkillRoad> road = MSkillRoad::Create(std::move(bytes));
    road->Link(card);
    dict.Set(card.card_id, road);
  }
  Row<MSkillRoad> Get(int card_id) const { return dict.Get(card_id); }

 private:
  OrderedMap<int, Row<MSkillRoad>> dict;
};

}  // namespace game
