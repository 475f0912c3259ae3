/*
 * Decides which skills take effect, at what level and on whom. AddPassiveBuffs and AddLinkBuffs
 * put buffs for the whole battle on the cards and return what the skills add to finale and
 * audience, leaving it to the caller to apply. FiringSkill and CheckActiveSkillTarget change
 * nothing and serve the evaluation of an order. Conditions look at the styles in m_StyleOrder, so
 * these must be listed before a skill is asked for.
 */
#include "game/battle/rules/BattleState.h"
#include "game/card/data/MInstruments.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/BattleDeck.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"

namespace game {

namespace {

bool Holds(const std::vector<int>& list, int value) {
  return std::ranges::find(list, value) != list.end();
}

// The finale rate is rounded down for each skill, so two skills of 1.5 add 2, not 3.
void Count(BattleState::SkillGains& gains, const MSkillFactor::One& factor, int level) {
  gains.finale += FloorToInt(factor.FinaleRate(level));
  gains.audience += factor.Audience(level);
}

bool MeetsCondition(const StageCard& card, const MActiveSkill::One& skill) {
  const std::vector<int>& wanted = skill.style_condition_type;
  switch (skill.style_condition) {
    case ActiveSkillCondition::SCHOOL:
      // The school counts only if the tables know the character.
      return MasterData::Find(&MasterData::mChara, card.m_Card->chara_id) && Holds(wanted, card.m_School);
    case ActiveSkillCondition::INST:
      return Holds(wanted, card.m_Instruments);
    case ActiveSkillCondition::INST_TYPE: {
      const Row<MInstruments::One> instrument =
          MasterData::Find(&MasterData::mInstruments, card.m_Instruments);
      // An instrument that the tables lack has type 0 and fits only a list that holds 0.
      return Holds(wanted, instrument ? instrument->type : 0);
    }
    // An unknown condition counts as met, whereas an unknown target below matches nobody.
    default:
      return true;
  }
}

bool IsTarget(const StageCard& card, const StageCard& holder, const MActiveSkill::One& skill) {
  constexpr int VIOLIN = 1, DOUBLE_BASS = 4, TRUMPET = 5;
  switch (skill.target) {
    case SkillTarget::SELF:
      // Compares addresses, so the holder must be the very object in m_Cards; a copy would match
      // nobody.
      return &card == &holder;
    case SkillTarget::ALL:
      return true;
    case SkillTarget::ATTR:
      return card.m_Attr == skill.target_type;
    case SkillTarget::SCHOOL:
      return card.m_School == skill.target_type;
    case SkillTarget::INST:  // the tables name these three together by the trumpet's number
      // Target 5 takes in instruments 1, 4 and 5, but target 1 takes in only 1.
      return card.m_Instruments == skill.target_type ||
             (skill.target_type == TRUMPET &&
              (card.m_Instruments == VIOLIN || card.m_Instruments == DOUBLE_BASS));
    default:
      return false;
  }
}

}  // namespace

// --- Once, at the beginning ---

BattleState::SkillGains BattleState::AddPassiveBuffs(const BattleDeck& deck) {
  SkillGains gains;
  for (const std::shared_ptr<StageCard>& card : m_Cards) {
    for (const auto& [skill, level] : deck.GetPassiveSkill(card->m_DeckIndex).m_SkillList) {
      // The buff goes only to the card that has the skill.
      card->AddSatatusBuff(BuffType::Passive,
                           StatusBuff::Passive(skill->factor, level, StatusBuff::WHOLE_BATTLE));
      Count(gains, *skill->factor, level);
    }
  }
  return gains;
}

BattleState::LinkSkills BattleState::LinkSkillsOf(const BattleDeck& deck) {
  return MasterData::Get()->mLinkSkill->EffectiveSkillByChara(deck.ToCharaList());
}

int BattleState::LinkSkillLevel(const MLinkSkill::One& skill) {
  // Skills that can level up take the player's level, the others the level in their row.
  return skill.lvup ? UserData::Get()->GetLinkSkillLv(skill.skill_id()) : skill.skill_lv;
}

BattleState::SkillGains BattleState::AddLinkBuffs(const LinkSkills& skills) {
  SkillGains gains;
  for (const Row<MLinkSkill::One>& skill : skills) {
    if (!skill->factor) continue;
    const int level = LinkSkillLevel(*skill);
    // Counted once for each skill, outside the loop over the cards, however many members receive
    // the buff.
    Count(gains, *skill->factor, level);
    for (const std::shared_ptr<StageCard>& card : m_Cards) {
      if (Holds(skill->member, card->m_Card->chara_id))
        card->AddSatatusBuff(BuffType::Link,
                             StatusBuff::Buff(skill->factor, level, StatusBuff::WHOLE_BATTLE, 0));
    }
  }
  return gains;
}

// --- With each order ---

Row<MActiveSkill::One> BattleState::FiringSkill(const StageCard& card) const {
  if (Tutorial::SealBattleSkill()) return nullptr;
  const Row<MActiveSkill::One> skill = MasterData::Find(&MasterData::mActiveSkill, card.ActiveSkill());
  // A skill without a factor counts as none, so callers may use the factor of the result
  // unchecked.
  return skill && skill->factor && CheckActiveSkillCondition(*skill) ? skill : nullptr;
}

bool BattleState::CheckActiveSkillCondition(const MActiveSkill::One& skill) const {
  // Without a condition a skill fires in an incomplete order too; with one, all three places must
  // be filled and each member must meet it.
  if (skill.style_condition <= 0) return true;
  return m_StyleOrder.m_Styles.size() == StyleOrder::SLOTS &&
         std::ranges::all_of(m_StyleOrder.m_Styles, [&](const StyleOrder::One& style) {
           return MeetsCondition(*style.m_Chara, skill);
         });
}

BattleState::Cards BattleState::CheckActiveSkillTarget(const StageCard& baseChara,
                                                       const MActiveSkill::One& skill) const {
  // Copies the list but not the cards: erasing leaves m_Cards whole, and buffs given to the
  // targets reach the real members.
  Cards targets = m_Cards;
  std::erase_if(targets,
                [&](const std::shared_ptr<StageCard>& card) { return !IsTarget(*card, baseChara, skill); });
  return targets;
}

}  // namespace game
