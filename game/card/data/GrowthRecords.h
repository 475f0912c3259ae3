// Small records of what a card has reached.
#pragma once

namespace game {

struct SkillPair {
  int m_SkillID = 0, m_SkillLv = 0;
};

struct LvupInfo {
  int beforeLv = 0, afterLv = 0;

  void LvUp() { ++afterLv; }
};

}  // namespace game
