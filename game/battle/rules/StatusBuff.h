// What skills, assist cards, music and campaigns add to a card or take from a listener.
#pragma once

#include <array>
#include <vector>

#include "game/card/data/MSkillFactor.h"

namespace game {

class HaveAssistCard;
class HaveCard;
class SupportUser;
struct PowerupOne;

// Where a buff comes from. The rates of one source add up, different sources multiply.
namespace BuffType {
inline constexpr int Passive = 1, Music = 2, Player = 3, Link = 4, Active = 5, Powerup = 6, AssistStatus = 7,
                     PracticeBonus = 8;
}

struct StatusBuff {
  using Factor = Row<MSkillFactor::One>;
  static constexpr int WHOLE_BATTLE = 99;  // turns

  int m_Turn = 0;  // that are left
  // Rates are per cent.
  float m_AttractRate = 0, m_FeverRate = 0, m_DamageRate = 0;
  float m_MelodyRate = 0, m_RhythmRate = 0, m_HarmonyRate = 0;
  int m_MelodyFix = 0, m_RhythmFix = 0, m_HarmonyFix = 0;
  float m_DefDownRate = 0;
  int m_CrtType = 0;  // listeners with this tag take m_CrtTypeValue more
  float m_CrtTypeValue = 0;

  void PastTurn() { --m_Turn; }

  // Without a factor these three do nothing and end with the turn.
  static StatusBuff Buff(const Factor& factor, int skillLv, int turns, int battleTurn);
  static StatusBuff Passive(const Factor& factor, int skillLv, int turns);
  static StatusBuff Debuff(const Factor& factor, int skillLv, int turns);

  static StatusBuff Buff(float rate);
  static StatusBuff Buff(const PowerupOne& powerup);
  static StatusBuff Buff(const HaveAssistCard& assist, int chara_id);
  static StatusBuff Buff(const SupportUser& support);  // of the assist card
  static StatusBuff PracticeBonus(const HaveCard& card);
  static StatusBuff PracticeBonus(const SupportUser& support);
};

template <class Value>
Value SumOf(const std::vector<StatusBuff>& buffs, Value StatusBuff::* field) {
  Value sum = 0;
  for (const StatusBuff& buff : buffs) sum += buff.*field;
  return sum;
}

constexpr float PerCentMore(float rate) {
  return 1 + 0.01f * rate;
}

// A card or a listener, with a list of buffs for each BuffType.
class BuffHolder {
 public:
  // A type that is none changes nothing.
  void AddSatatusBuff(int type, const StatusBuff& buff);
  void ResetSatatusBuff(int type);
  void PastTurn();

 protected:
  template <class Value>
  Value Sum(Value StatusBuff::* field) const {
    Value sum = 0;
    for (const std::vector<StatusBuff>& source : m_StatusBuff) {
      for (const StatusBuff& buff : source) sum += buff.*field;
    }
    return sum;
  }
  float Product(float StatusBuff::* rate) const;

  std::array<std::vector<StatusBuff>, BuffType::PracticeBonus> m_StatusBuff;  // type 1 comes first
};

}  // namespace game
