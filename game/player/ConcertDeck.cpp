/*
 * Keeps fifteen pairs of card and assist card for a concert, edits them and works out what they
 * are worth. A place holds only ids of the collection: whoever needs the card looks it up in
 * UserData anew, so one that is no longer found is passed over or shows as 0 without the deck
 * being changed. For strength, SkillsInForce gathers the passive skills of all places and drops
 * those whose demand the deck does not meet. GetPassiveSkill and GetTotal then sum what is left
 * for a place.
 */
#include "game/player/ConcertDeck.h"

#include "engine/base/Number.h"
#include "game/card/data/MCardPowerup.h"
#include "game/master/MasterData.h"
#include "game/player/DeckParts.h"
#include "game/player/TemporaryData.h"

namespace game {
namespace {

constexpr int FRONT = 5;  // only these may have an assist card

// The members behind the counted ones bring their skills, too.
DeckSkills SkillsInForce(const ConcertDeck& deck, int member_count) {
  // The attribute test judges the deck as a whole, so every place has to be read before KeepIf
  // runs. A card behind the counted ones can therefore also break the demand of a skill.
  DeckSkills skills;
  std::vector<int> attributes;
  for (int position = 0; position < ConcertDeck::SLOT_MAX; ++position) {
    const ConcertDeck::One& slot = deck.m_Slots[position];
    const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(slot.m_SlotID);
    if (!card) continue;
    skills.Add(position, *card, slot.m_AssistSlotID);
    attributes.push_back(card->master->attr);
  }
  skills.KeepIf([&](const auto& skill) {
    return ConcertDeck::CheckPassiveSkillAttr(attributes, 0, skill, member_count);
  });
  return skills;
}

}  // namespace

ConcertDeck::ConcertDeck(int index) : m_DeckIndex(index), m_Slots(SLOT_MAX), m_Name(DeckName(index)) {}

std::vector<int> ConcertDeck::m_CardSlot() const {
  std::vector<int> slots;
  for (const One& slot : m_Slots) slots.push_back(slot.m_SlotID);
  return slots;
}
std::vector<int> ConcertDeck::m_AssistCardSlot() const {
  std::vector<int> slots;
  for (const One& slot : m_Slots) slots.push_back(slot.m_AssistSlotID);
  return slots;
}

// Without a card list only the name is taken and the places stay as they were. Otherwise all
// fifteen are overwritten, and an assist id counts only where the card list reaches: with ten
// cards and twelve assist ids, the last two are dropped.
void ConcertDeck::LoadDB(const JSON2Object& json) {
  m_Name = DeckName(m_DeckIndex, json.getString("name"));
  const JSON2Array cards = json.getJSON2Array("cdslids"), assist_cards = json.getJSON2Array("ascdslids");
  if (!cards) return;
  for (int position = 0; position < SLOT_MAX; ++position) {
    const bool named = position < cards.size();
    m_Slots[position] = {cards.getInt(position), named && assist_cards ? assist_cards.getInt(position) : 0};
  }
}

void ConcertDeck::SetCardSlot(int position, int slot_id) {
  const auto copy = FindCopy(m_Slots, slot_id);
  if (copy == m_Slots.end()) {
    // A card new to the deck starts without an assist card; the one that stood beside its
    // predecessor is not handed on.
    m_Slots[position] = {slot_id, 0};
    return;
  }
  std::swap(*copy, m_Slots[position]);
  // The swap moves an assist card together with its card, so the half that lands behind the front
  // has to lose it. With the copy at 7 and position 2, the pair from 2 goes to 7 and is stripped
  // there. Between two front places both pairs stay whole.
  if (copy - m_Slots.begin() >= FRONT) copy->m_AssistSlotID = 0;
  if (position >= FRONT) m_Slots[position].m_AssistSlotID = 0;
}

void ConcertDeck::SetAssistCardSlot(int position, int assist_slot_id) {
  PutAssistCard(m_Slots, position, assist_slot_id);
}

std::vector<int> ConcertDeck::ToCardList() const {
  std::vector<int> cards;
  for (const One& slot : m_Slots) {
    const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(slot.m_SlotID);
    cards.push_back(card ? card->card_id : 0);
  }
  return cards;
}
std::vector<std::shared_ptr<HaveCard>> ConcertDeck::ToHaveCardList() const {
  return CardsIn(m_Slots);
}
// Places without a card are left out, so an index here is no position in the deck, unlike in
// ToCardList.
std::vector<int> ConcertDeck::ToCharaList() const {
  return ListOf(ToHaveCardList(), &HaveCard::chara_id);
}

// Goes by the stored id alone, so an id whose card is gone still counts as filled. The clamp keeps
// the end within the deck: a count of 20 looks at all fifteen places, one below 1 at none and
// gives false.
bool ConcertDeck::EmptySlot(int count) const {
  const auto end = m_Slots.begin() + std::clamp(count, 0, SLOT_MAX);
  return std::any_of(m_Slots.begin(), end, [](const One& slot) { return slot.m_SlotID == 0; });
}
void ConcertDeck::TruncationSlot(int count) {
  // The assist id stays behind, but adds no strength: SkillsInForce and GetTotal skip a place
  // without a card before they look at its assist card.
  for (int position = std::max(count, 0); position < SLOT_MAX; ++position) m_Slots[position].m_SlotID = 0;
}
ConcertDeck ConcertDeck::Seated(int count) const {
  ConcertDeck seated = *this;
  seated.TruncationSlot(count);
  return seated;
}

// --- Strength ---

PassiveSkillParam ConcertDeck::GetPassiveSkill(int position, int member_count) const {
  return SkillsInForce(*this, member_count).Sum(position);
}

// A skill without an attribute demand is in force in any deck. One with a demand needs at least
// member_count cards and all of them fitting: four fitting cards fail where five are asked for,
// and so does a single card that does not fit.
bool ConcertDeck::CheckPassiveSkillAttr(const std::vector<int>& attributes, int /*support_attribute*/,
                                        const Row<MPassiveSkill::One>& skill, int member_count) {
  if (!skill) return false;
  if (skill->attr < 1) return true;
  return static_cast<int>(attributes.size()) >= member_count &&
         std::ranges::all_of(attributes, [&](int attr) { return DeckSkills::Bears(skill->attr, attr); });
}

bool ConcertDeck::CheckPassiveSkillTarget(const Row<MCardOne>& card, const Row<MPassiveSkill::One>& skill,
                                          bool is_own) {
  return DeckSkills::WorksOn(card, skill, is_own);
}

int ConcertDeck::GetTotal(int questType, int attr, float buffRate, int member_count) const {
  // The skills come from the whole deck, while the loop below adds up only the first member_count
  // places.
  const DeckSkills skills = SkillsInForce(*this, member_count);
  const auto powerups =
      MasterData::Get()->GetCardPowerupCampaign(TemporaryData::Get()->m_DeckEditDate, questType);
  int total = 0;
  for (int position = 0; position < std::min(member_count, SLOT_MAX); ++position) {
    const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(m_Slots[position].m_SlotID);
    if (!card) continue;
    const PassiveSkillParam passive = skills.Sum(position);
    const PowerupOne powerup = powerups.Get(card->card_id);
    // The campaign rate comes first and the attribute bonus works on its result, each rounded down
    // by itself. With 1009, a rate of 10 and a buffRate of 20, the steps give 1109 and then 1330;
    // one multiplication would give 1331.
    const auto add = [&](int value, float rate) {
      value += FloorToInt(rate * static_cast<float>(value) / 100);
      if (card->master->attr == attr) value = FloorToInt((100 + buffRate) * static_cast<float>(value) / 100);
      total += value;
    };
    add(card->GetPassiveCalcMelody(passive), powerup.melody_rate);
    add(card->GetPassiveCalcRhythm(passive), powerup.rhythm_rate);
    add(card->GetPassiveCalcHarmony(passive), powerup.harmony_rate);

    // Assist cards are added after both bonuses and get neither. Which character they stand beside
    // matters for their own bonus check.
    const auto assist = UserData::Get()->GetHaveAssistCardFromSlotId(m_Slots[position].m_AssistSlotID);
    if (!assist) continue;
    total += assist->GetMelodyWithBonusCheck(assist->Level, card->chara_id()) +
             assist->GetRhythmWithBonusCheck(assist->Level, card->chara_id()) +
             assist->GetHarmonyWithBonusCheck(assist->Level, card->chara_id());
  }
  return total;
}

}  // namespace game
