// The numbers of a card that performs, in a battle or a concert. They are worked out from its buffs at each
// reading. SpineChara adds the figure.
#pragma once

#include <memory>
#include <vector>

#include "game/battle/rules/StatusBuff.h"
#include "game/card/data/MCard.h"

namespace game {

class StageCard : public BuffHolder {
 public:
  // The card's row must exist.
  StageCard(int index, int deckIndex, Row<MCard::One> card);  // with no status yet
  StageCard(int index, int deckIndex, std::shared_ptr<HaveCard> card,
            const std::shared_ptr<HaveAssistCard>& assist);
  StageCard(int index, int deckIndex, std::shared_ptr<SupportUser> support);

  int m_Index;                           // among the cards on the stage
  int m_DeckIndex;                       // its place in the deck, where there may be gaps
  std::shared_ptr<HaveCard> m_HaveCard;  // one of these two
  std::shared_ptr<SupportUser> m_SupportUser;
  Row<MCard::One> m_Card;
  int m_ImageNo = 1;
  int m_Rarity, m_Attr, m_Instruments, m_School = 0;
  int m_StyleCount = 0;
  int m_BaseMelody = 0, m_BaseRhythm = 0, m_BaseHarmony = 0;

  bool IsSupportUser() const { return m_SupportUser != nullptr; }
  std::vector<int> StyleCard() const { return {m_Card->command_skill.begin(), m_Card->command_skill.end()}; }
  void AddStyleCount() { ++m_StyleCount; }

  // With all buffs, never below 1.
  int m_Melody() const;
  int m_Rhythm() const;
  int m_Harmony() const;
  int m_Total() const { return m_Melody() + m_Rhythm() + m_Harmony(); }
  int Status(int commandType) const;  // the one of that style; 0 for a style that is none

  int FeverRate(int baseParam, float styleBuff) const;  // the fever that a command earns
  float DamageRate(int enemyType) const;                // 1 or more

  int ActiveSkill() const { return m_Card->active_skill; }
  int PassiveSkill() const { return m_Card->passive_skill; }
  int ConcertSkill() const { return m_Card->concert_skill; }
  int EquipSkill() const;
  int ActiveSkillLv() const;
  int PassiveSkillLv() const;
  int ConcertSkillLv() const;
  int EquipSkillLv() const { return 1; }

 private:
  int Buffed(int base, float StatusBuff::* rate, int StatusBuff::* fix) const;
};

}  // namespace game
