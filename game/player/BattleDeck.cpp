/*
 * Keeps one battle team of five members plus a friend's place, and works out its strength. Loading
 * and the setters change the places in m_CardSlot; the strength methods read them together with
 * two shared sources, the owned cards in UserData and the friend chosen in TemporaryData. Both
 * GetPassiveSkill and GetTotal gather the skills of the whole team anew, so a result follows a
 * change of slots or of the chosen friend without any refresh.
 */
#include "game/player/BattleDeck.h"

#include "game/player/DeckParts.h"
#include "game/player/SupportUser.h"
#include "game/player/TemporaryData.h"

namespace game {
namespace {

// Serves both as the number of own members and as the index of the friend's place, because that
// place comes last: 5 of 6.
constexpr int MEMBERS = BattleDeck::SLOT_MAX - 1;

DeckSkills SkillsInForce(const BattleDeck& deck) {
  DeckSkills skills;
  std::vector<int> attributes;
  int support_attribute = 0;
  const std::shared_ptr<SupportUser>& guest = TemporaryData::Get()->m_SelectSupportUser;
  for (int position = 0; position < BattleDeck::SLOT_MAX; ++position) {
    const BattleDeck::One& slot = deck.m_CardSlot[position];
    // The friend has no slot id among the owned cards, so the skills come from the chosen guest.
    // The guest's attribute stays out of `attributes`, which must count own members only.
    if (slot.IsSupporter() && guest) {
      skills.Add(position, *guest);
      if (guest->m_CardOne) support_attribute = guest->m_CardOne->attr;
    } else if (const auto card = UserData::Get()->GetHave(slot.m_SlotID)) {
      skills.Add(position, *card, slot.m_AssistSlotID);
      attributes.push_back(card->master->attr);
    }
  }
  // The attribute conditions ask about the whole team, so skills can be dropped only once all
  // places have been gone through.
  skills.KeepIf([&](const auto& skill) {
    return BattleDeck::CheckPassiveSkillAttr(attributes, support_attribute, skill);
  });
  return skills;
}

}  // namespace

BattleDeck::One::One(int slot_id, int deck_id, int avatar_id) : DeckMember(deck_id, slot_id) {
  SetAvatarId(avatar_id);
}

bool BattleDeck::One::operator==(const One& other) const {
  return m_SlotID == other.m_SlotID && m_AssistSlotID == other.m_AssistSlotID &&
         GetAvatarId() == other.GetAvatarId();
}

BattleDeck::BattleDeck(int index) : m_DeckIndex(index), m_Name(DeckName(index)) {
  m_CardSlot.assign(MEMBERS, One(0, m_DeckID(), 0));
  m_CardSlot.emplace_back(-1, m_DeckID(), 0);
}

void BattleDeck::LoadDB(const JSON2Object& json) {
  m_Name = DeckName(m_DeckIndex, json.getString("name"));
  const JSON2Array cards = json.getJSON2Array("cdslids");
  const JSON2Array assist_cards = json.getJSON2Array("ascdslids");
  const JSON2Array avatars = json.getJSON2Array("avids");
  if (!cards) return;
  for (int position = 0; position < MEMBERS; ++position) {
    One& slot = m_CardSlot[position];
    const int card = cards.getInt(position);
    // A list shorter than five empties the places it doesn't reach: with three ids, positions 3
    // and 4 are reset to slot 0.
    if (position >= cards.size()) slot.Reset(m_DeckID(), 0, 0);
    if (position >= cards.size() || card < 0) continue;  // the friend's mark follows the last member
    slot.m_SlotID = card;
    if (assist_cards) slot.m_AssistSlotID = assist_cards.getInt(position);
    if (!avatars) continue;
    slot.SetServerAvatarID(avatars.getInt(position));
    // Asked after the server's costume is set, so that a costume lent for this deck wins over it.
    const int lent = UserData::Get()->GetTempAvatarInDeck(m_DeckID(), card, false);
    if (lent > 0) slot.SetAvatarId(lent);
  }
  m_CardSlot[MEMBERS].Supporter(m_DeckID());
}

void BattleDeck::SetCardSlot(int position, int slot_id) {
  // The swap moves whole places, so assist card and costume travel with their member. Resetting
  // instead would leave the same card in the deck twice.
  if (const auto copy = FindCopy(m_CardSlot, slot_id); copy != m_CardSlot.end()) {
    std::swap(*copy, m_CardSlot[position]);
  } else {
    // Reset builds a new place, so the assist card of the member who leaves is dropped as well.
    m_CardSlot[position].Reset(m_DeckID(), slot_id, DeckMember::ForcedAvatar(m_DeckID(), slot_id));
  }
}

void BattleDeck::SetAssistCardSlot(int position, int assist_slot_id) {
  PutAssistCard(m_CardSlot, position, assist_slot_id);
}

std::vector<int> BattleDeck::ToCardList() const {
  return ListOf(ToHaveCardList(), &HaveCard::card_id);
}
std::vector<std::shared_ptr<HaveCard>> BattleDeck::ToHaveCardList() const {
  return CardsIn(m_CardSlot);
}
std::vector<int> BattleDeck::ToCharaList() const {
  return ListOf(ToHaveCardList(), &HaveCard::chara_id);
}
bool BattleDeck::EmptySlot() const {
  // The friend's place holds -1, not 0, and so doesn't count as empty.
  return std::ranges::any_of(m_CardSlot, &One::IsEmpty);
}

// --- Strength ---

PassiveSkillParam BattleDeck::GetPassiveSkill(int position) const {
  return SkillsInForce(*this).Sum(position);
}

bool BattleDeck::CheckPassiveSkillAttr(const std::vector<int>& attributes, int support_attribute,
                                       const Row<MPassiveSkill::One>& skill) {
  if (!skill) return false;
  // An attribute below 1 sets no condition, so such a skill holds even in an incomplete team.
  if (skill->attr < 1) return true;
  const auto bears = [&](int attribute) { return DeckSkills::Bears(skill->attr, attribute); };
  const bool asks_guest = skill->attr <= PassiveSkillAttr::ATTR_0111;
  // The size check comes first because all_of is true for an empty list. With four members the
  // skill fails even if all four bear the attribute.
  return attributes.size() >= MEMBERS && std::ranges::all_of(attributes, bears) &&
         (!asks_guest || bears(support_attribute));
}

bool BattleDeck::CheckPassiveSkillTarget(const Row<MCardOne>& card, const Row<MPassiveSkill::One>& skill,
                                         bool is_own) {
  return DeckSkills::WorksOn(card, skill, is_own);
}

int BattleDeck::GetTotal(bool is_battle) const {
  const DeckSkills skills = SkillsInForce(*this);
  const std::shared_ptr<SupportUser>& guest = TemporaryData::Get()->m_SelectSupportUser;
  int total = 0;
  const auto add = [&](const auto& member, const PassiveSkillParam& passive) {
    total += member.GetPassiveCalcMelody(passive) + member.GetPassiveCalcRhythm(passive) +
             member.GetPassiveCalcHarmony(passive);
  };
  for (int position = 0; position < SLOT_MAX; ++position) {
    const One& slot = m_CardSlot[position];
    // is_battle decides only whether the guest's own values are added. The guest's skills are in
    // `skills` either way and can raise the members' values.
    if (slot.IsSupporter() && is_battle && guest) {
      add(*guest, skills.Sum(position));
    } else if (const auto card = UserData::Get()->GetHave(slot.m_SlotID)) {
      add(*card, skills.Sum(position));
    }
  }
  return total;
}

}  // namespace game
