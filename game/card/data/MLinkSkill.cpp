/*
 * Finds the link skills that a group sets off at present. EffectiveSkillByCard only turns cards
 * into characters; the conditions themselves stand in EffectiveSkillByChara.
 */
#include "game/card/data/MLinkSkill.h"

#include "game/card/data/MCard.h"
#include "game/util/Clocks.h"

namespace game {

bool MLinkSkillOne::EnableDate() const {
  return Date::BetweenDate(Util::JapaneseDate(), start_date, end_date);
}

std::vector<Row<MLinkSkillOne>> MLinkSkill::EffectiveSkillByChara(const std::vector<int>& chara_ids) const {
  const auto is_there = [&](int member) { return std::ranges::find(chara_ids, member) != chara_ids.end(); };
  std::vector<Row<One>> skills;
  for (const auto& [id, one] : dict) {
    // all_of is true for an empty list, so without the test for members a skill that names nobody
    // would count for every group.
    if (one->factor && !one->member.empty() && one->EnableDate() &&
        std::ranges::all_of(one->member, is_there))
      skills.push_back(one);
  }
  return skills;
}

std::vector<Row<MLinkSkillOne>> MLinkSkill::EffectiveSkillByCard(const std::vector<int>& card_ids,
                                                                 const MCard& cards) const {
  std::vector<int> chara_ids;
  for (const int card_id : card_ids) {
    // Cards without a row or a character drop out. A character who comes twice changes nothing, as
    // only presence is tested.
    if (const Row<MCard::One> card = cards.Get(card_id); card && card->chara_id > 0)
      chara_ids.push_back(card->chara_id);
  }
  return EffectiveSkillByChara(chara_ids);
}

}  // namespace game
