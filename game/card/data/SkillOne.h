// What the rows of all skill tables have in common: a skill is a name, a picture and a row of factors that
// holds its numbers.
#pragma once

#include "game/card/data/MSkillFactor.h"

namespace game {

// Whom a skill acts on.
namespace SkillTarget {
inline constexpr int SELF = 0, ALL = 1;
inline constexpr int ATTR = 2, SCHOOL = 3, INST = 4;  // those whose number is the skill's target_type
}  // namespace SkillTarget

struct SkillOne {
  int id = 0;
  int icon = 0;
  std::string name;
  std::string info;  // "|" breaks the line
  int skill_factor = 0;
  Row<MSkillFactorOne> factor;  // none: the skill has no effect

  std::string LineInfo() const { return ReplaceAll(info, "|", "\n"); }

  static void Columns(auto& columns) {
    columns("id", &SkillOne::id)("icon", &SkillOne::icon)("name", &SkillOne::name)("info", &SkillOne::info);
    columns("skill_factor", &SkillOne::skill_factor);
  }
};

template <class Self, class One>
class SkillTable : public KeyedTable<Self, One, &SkillOne::id> {
 public:
  void Link(const MSkillFactor& factors) {
    for (const auto& [id, one] : this->dict) one->factor = factors.Get(one->skill_factor);
  }
};

}  // namespace game
