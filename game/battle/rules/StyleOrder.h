// The cards of a battle's deck, and what an order of three of them comes to.
#pragma once

#include <memory>
#include <vector>

#include "game/battle/rules/StageCard.h"

namespace game {

// One card to be played: a member in one style.
struct CommandSkillSet {
  int m_CharaIndex = 0;   // among the cards on the stage
  int m_CommandType = 0;  // a CommandType
  int m_Rarity = 0, m_Attr = 0, m_Inst = 0;
  bool m_IsSupportUser = false;

  bool operator==(const CommandSkillSet&) const = default;
};

// Bits, unlike CommandType.
namespace StyleBonus {
inline constexpr int Normal = 0, Melody = 1, Rhythm = 2, Harmony = 4, Solo = 8;
}

struct StyleOrder {
  static constexpr int SLOTS = 3;

  struct One {
    int m_CommandType = 0;
    std::shared_ptr<StageCard> m_Chara;
    std::vector<StatusBuff> m_StatusBuff;  // of its style or of the bonuses, for this turn

    int m_CharaIndex() const { return m_Chara->m_Index; }
    int Status() const { return m_Chara->Status(m_CommandType); }
    float m_AttractRate() const { return SumOf(m_StatusBuff, &StatusBuff::m_AttractRate); }
    float m_DamageRate() const { return SumOf(m_StatusBuff, &StatusBuff::m_DamageRate); }
    float m_FeverRate() const { return SumOf(m_StatusBuff, &StatusBuff::m_FeverRate); }
    float m_DefDownRate() const { return SumOf(m_StatusBuff, &StatusBuff::m_DefDownRate); }
  };

  int m_StyleBonus = StyleBonus::Normal;
  int m_AddTp = 0;            // finale points
  std::vector<One> m_Styles;  // as they perform

  void Reset() { *this = {}; }
  void Mode(int bonus) { m_StyleBonus |= bonus; }
  bool Has(int bonus) const { return (m_StyleBonus & bonus) != 0; }
  void AddTp(int points) { m_AddTp += points; }
  void ResetAddTp() { m_AddTp = 0; }
};

}  // namespace game
