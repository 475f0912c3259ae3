// Skills that certain characters play together.
#pragma once

#include "game/card/data/SkillOne.h"

namespace game {

class MCard;

struct MLinkSkillOne : SkillOne {
  std::vector<int> member;  // characters
  int skill_lv = 0;
  bool lvup = false;  // the level comes from the player's cards instead
  std::optional<Date> start_date, end_date;

  int skill_id() const { return id; }
  bool EnableDate() const;  // now; the end does not count

  static void Columns(ColumnList<MLinkSkillOne>& columns) {
    using One = MLinkSkillOne;
    SkillOne::Columns(columns);
    columns.Numbered("chara_id_{0}", &One::member, 5);
    columns("skill_lv", &One::skill_lv).Flag("lvup", &One::lvup);
    columns("start_date", &One::start_date)("end_date", &One::end_date);
  }
};

class MLinkSkill : public SkillTable<MLinkSkill, MLinkSkillOne> {
 public:
  using One = MLinkSkillOne;

  // Those whose members are all there.
  std::vector<Row<One>> EffectiveSkillByChara(const std::vector<int>& chara_ids) const;
  std::vector<Row<One>> EffectiveSkillByCard(const std::vector<int>& card_ids, const MCard& cards) const;
};

}  // namespace game
