// What decks for battles and for concerts have in common: looking up their cards, and the passive skills that
// these bring for each other.
#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "game/card/data/MCard.h"
#include "game/card/data/PassiveSkillParam.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/UserData.h"

namespace game {

class SupportUser;

// A standard one as long as the player has given none.
inline std::string DeckName(int index, std::string name = "") {
  return name.empty() ? Format("牌組{0}", index + 1) : name;
}

// Without places whose card is not, or no longer, owned.
template <class Slots>
std::vector<std::shared_ptr<HaveCard>> CardsIn(const Slots& slots) {
  std::vector<std::shared_ptr<HaveCard>> cards;
  for (const auto& slot : slots) {
    if (auto card = UserData::Get()->GetHave(slot.m_SlotID)) cards.push_back(std::move(card));
  }
  return cards;
}

template <class Value>
std::vector<int> ListOf(const std::vector<std::shared_ptr<HaveCard>>& cards, Value value) {
  std::vector<int> values;
  for (const auto& card : cards) values.push_back(std::invoke(value, *card));
  return values;
}

// The first place with this card or another copy of it, else the end.
template <class Slots>
auto FindCopy(Slots& slots, int slot_id) {
  const UserData& user = *UserData::Get();
  const std::shared_ptr<HaveCard> wanted = user.GetHave(slot_id);
  return std::ranges::find_if(slots, [&](const auto& slot) {
    const std::shared_ptr<HaveCard> card = user.GetHave(slot.m_SlotID);
    return wanted && card && card->card_id == wanted->card_id;
  });
}

// One that stands beside another member already changes places with the one that stood here.
template <class Slots>
void PutAssistCard(Slots& slots, int position, int assist_slot_id) {
  const UserData& user = *UserData::Get();
  const std::shared_ptr<HaveAssistCard> wanted = user.GetHaveAssistCardFromSlotId(assist_slot_id);
  const auto copy = std::ranges::find_if(slots, [&](const auto& slot) {
    const std::shared_ptr<HaveAssistCard> card = user.GetHaveAssistCardFromSlotId(slot.m_AssistSlotID);
    return slot.m_SlotID > 0 && wanted && card && card->card_id == wanted->card_id;
  });
  if (copy != slots.end()) copy->m_AssistSlotID = slots[position].m_AssistSlotID;
  slots[position].m_AssistSlotID = assist_slot_id;
}

// The passive skills of a deck, in the order in which they add up.
class DeckSkills {
 public:
  void Add(int position, const HaveCard& card, int assist_slot_id);
  void Add(int position, const SupportUser& guest);
  template <class Test>
  void KeepIf(Test test) {
    std::erase_if(m_Skills, [&](const One& one) { return !test(one.skill); });
  }
  PassiveSkillParam Sum(int position) const;  // of those that work on this place

  // Whether a skill that wants certain attributes, one of PassiveSkillAttr, bears a card of this one.
  static bool Bears(int wanted, int attribute);
  static bool WorksOn(const Row<MCardOne>& holder, const Row<MPassiveSkill::One>& skill, bool is_own);

 private:
  struct One {
    int position;
    Row<MCardOne> holder;
    Row<MPassiveSkill::One> skill;
    PassiveSkillParam param;
  };
  void Add(int position, const Row<MCardOne>& holder, int skill_id, const PassiveSkillParam& param);
  void AddAssist(int position, const Row<MCardOne>& holder, int assist_card_id, int order,
                 const PassiveSkillParam& param);

  std::vector<One> m_Skills;
};

}  // namespace game
