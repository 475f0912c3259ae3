/*
 * Files the lines under character and card, and answers a query by joining those under card 0 with
 * those under the asked card, keeping what fits the trust level.
 */
#include "game/card/data/MSkillRoadMessage.h"

namespace game {

void MSkillRoadMessage::Put(Row<One> one) {
  std::vector<Row<One>>& lines = dict[one->chara_id][one->card_id];
  lines.push_back(std::move(one));
}

std::vector<Row<MSkillRoadMessageOne>> MSkillRoadMessage::Get(int chara_id, int card_id, int nexus_lv) const {
  const auto is_said = [=](const One& line) {
    // Both bounds are inclusive: from 3 to 5 admits 3, 4 and 5.
    return nexus_lv < 0 || ((line.st_nexus_lv <= 0 || line.st_nexus_lv <= nexus_lv) &&
                            (line.ed_nexus_lv <= 0 || line.ed_nexus_lv >= nexus_lv));
  };
  std::vector<Row<One>> result;
  const OrderedMap<int, std::vector<Row<One>>>* cards = dict.Find(chara_id);
  const auto add = [&](int card) {
    const std::vector<Row<One>>* lines = cards ? cards->Find(card) : nullptr;
    if (!lines) return;
    for (const Row<One>& line : *lines) {
      if (is_said(*line)) result.push_back(line);
    }
  };
  // Card 0 is added here, so the next step skips it and no line comes twice.
  add(0);
  if (card_id > 0) add(card_id);
  return result;
}

}  // namespace game
