/*
 * Collects the passive skills that the cards of a deck bring and sums them for one place. Each
 * entry keeps the place and the card it came from, because Sum decides anew for each place asked
 * about which entries work there. KeepIf drops only what is in the list at that moment, so it
 * belongs after the last Add and before the first Sum.
 */
#include "game/player/DeckParts.h"

#include "game/card/data/MAssistSkill.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/SupportUser.h"

namespace game {

// Assist skills are entered with the position and master row of the card they stand beside, so the
// target test treats them as skills of that card.
void DeckSkills::Add(int position, const HaveCard& card, int assist_slot_id) {
  Add(position, card.master, card.master->passive_skill, card.m_PassiveSkillParam);
  if (card.m_EquipSkill > 0) Add(position, card.master, card.m_EquipSkill, card.m_EquipSkillParam);
  const auto assist = UserData::Get()->GetHaveAssistCardFromSlotId(assist_slot_id);
  if (!assist) return;
  const auto add = [&](int order, bool unlocked, const PassiveSkillParam& param) {
    if (unlocked) AddAssist(position, card.master, assist->card_id, order, param);
  };
  add(1, assist->m_bUnlockSkill1(), assist->m_AssistSkill1Param);
  add(2, assist->m_bUnlockSkill2(), assist->m_AssistSkill2Param);
  add(3, assist->m_bUnlockSkill3(), assist->m_AssistSkill3Param);
  add(4, assist->m_bUnlockSkill4(), assist->m_AssistSkill4Param);
}

void DeckSkills::Add(int position, const SupportUser& guest) {
  const Row<MCardOne>& card = guest.m_CardOne;
  if (!card) return;
  Add(position, card, card->passive_skill, guest.m_PassiveSkillParam);
  if (guest.m_EquipSkill > 0) Add(position, card, guest.m_EquipSkill, guest.m_EquipSkillParam);
  if (!guest.m_AssistCardOne) return;
  for (int order = 1; order <= 4; ++order) {
    // For a guest, a skill level above 0 decides what the unlock flags decide for an owned assist
    // card.
    if (guest.m_AssistSkillLevel.Get(order) > 0)
      AddAssist(position, card, guest.m_AssistCardID, order, guest.m_AssistSkillParam.Get(order));
  }
}

void DeckSkills::Add(int position, const Row<MCardOne>& holder, int skill_id,
                     const PassiveSkillParam& param) {
  // An id without a row adds nothing, so Sum meets no entry without a skill.
  if (auto skill = MasterData::Find(&MasterData::mPassiveSkill, skill_id))
    m_Skills.push_back({position, holder, std::move(skill), param});
}

void DeckSkills::AddAssist(int position, const Row<MCardOne>& holder, int assist_card_id, int order,
                           const PassiveSkillParam& param) {
  const std::shared_ptr<MAssistSkill>& table = MasterData::Get()->mAssistSkill;
  if (const auto skill = table ? table->Get(assist_card_id, order) : nullptr)
    m_Skills.push_back({position, holder, skill, param});
}

PassiveSkillParam DeckSkills::Sum(int position) const {
  PassiveSkillParam sum;
  for (const One& one : m_Skills) {
    // An entry counts as own only for the place it came from. For position 2, a skill from place 2
    // is tested as own and one from place 0 as another member's.
    if (WorksOn(one.holder, one.skill, one.position == position)) sum = sum + one.param;
  }
  return sum;
}

// Works by exclusion: each case names the attributes it refuses. ATTR_1100 refuses only 3, while
// ATTR_1000 refuses 2 and 3. The last digit of a name makes no difference, and an attribute above
// 3 passes every case.
bool DeckSkills::Bears(int wanted, int attribute) {
  if (attribute == 0) return false;
  switch (wanted) {
    case PassiveSkillAttr::ATTR_1001:
    case PassiveSkillAttr::ATTR_1000:
      return attribute != 2 && attribute != 3;
    case PassiveSkillAttr::ATTR_0101:
    case PassiveSkillAttr::ATTR_0100:
      return attribute != 1 && attribute != 3;
    case PassiveSkillAttr::ATTR_0011:
    case PassiveSkillAttr::ATTR_0010:
      return attribute != 1 && attribute != 2;
    case PassiveSkillAttr::ATTR_1101:
    case PassiveSkillAttr::ATTR_1100:
      return attribute != 3;
    case PassiveSkillAttr::ATTR_1011:
    case PassiveSkillAttr::ATTR_1010:
      return attribute != 2;
    case PassiveSkillAttr::ATTR_0111:
    case PassiveSkillAttr::ATTR_0110:
      return attribute != 1;
    default:
      return true;
  }
}

bool DeckSkills::WorksOn(const Row<MCardOne>& holder, const Row<MPassiveSkill::One>& skill, bool is_own) {
  // Takes the place of the character table while that is not loaded, since the check wants a
  // reference.
  static const MChara NONE;
  const std::shared_ptr<MChara>& characters = MasterData::Get()->mChara;
  return holder && holder->CheckPassiveSkillTarget(skill, is_own, characters ? *characters : NONE);
}

}  // namespace game
