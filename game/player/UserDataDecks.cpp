/*
 * Holds the active battle and concert decks and fills them with recommended cards. A
 * recommendation gathers the bonus rows of an event and a campaign, ranks all held cards by bonus,
 * preferred attribute and strength, and writes the chosen slots into the deck. Battle decks match
 * bonuses by card and concert decks by character. Decks store slot ids, not cards, so a place is
 * resolved through haveCard. The versions without a deck index work on the active deck, and an
 * index outside the list changes nothing.
 */
#include <set>

#include "engine/base/Number.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/event/data/MEventConcertBlooming.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/BattleDeck.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/HomeDecks.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MCampaignBonusCard.h"

namespace game {
namespace {

template <class Deck>
std::shared_ptr<Deck> DeckAt(const std::vector<std::shared_ptr<Deck>>& decks, int index) {
  // An index outside the list gives null, which the recommendation methods take as a reason to
  // stop.
  return index >= 0 && index < static_cast<int>(decks.size()) ? decks[index] : nullptr;
}

void Turn(int& index, int by) {
  const int count = MasterData::Texts().card_deck_max();
  // Adding count first keeps the sum from going negative when stepping back. With 10 decks, index
  // 0 and a step of -1 give (0 + 10 - 1) % 10 = 9.
  if (count > 0) index = (index + count + by) % count;
}

// --- Recommended decks ---

using BonusRows = std::vector<Row<BonusCardOne>>;

// Kept apart because both sources can match the same card, and each is searched on its own before
// the results are added.
struct Bonuses {
  BonusRows event, campaign;
};

// What is in force now, for cards or for characters. An event or a campaign of 0 gives none.
Bonuses BonusesOf(int event_id, int campaign_id, bool for_characters) {
  const MasterData& tables = *MasterData::Get();
  Bonuses bonuses;
  if (event_id > 0 && tables.mEventBonusCard) {
    const auto& table = *tables.mEventBonusCard;
    const auto rows = for_characters ? table.GetCharaList(event_id) : table.GetCardList(event_id);
    bonuses.event.assign(rows.begin(), rows.end());
  }
  // Campaign rows also need the campaign table itself, so both have to be loaded.
  if (campaign_id > 0 && tables.mCampaignBonusCard && tables.mCampaign) {
    const auto& table = *tables.mCampaignBonusCard;
    const auto rows = for_characters ? table.GetCharaList(campaign_id, *tables.mCampaign)
                                     : table.GetCardList(campaign_id, *tables.mCampaign);
    bonuses.campaign.assign(rows.begin(), rows.end());
  }
  return bonuses;
}

// With is_sum all rows for the card are added up; without it only the first counts.
int CardBonus(const BonusRows& rows, const HaveCard& card, bool is_sum) {
  int bonus = 0;
  for (const Row<BonusCardOne>& row : rows) {
    if (row->card_id != card.card_id) continue;
    // The second part grows with blooming: a rate of 20 with 5 per step gives 20 + 5 * 3 = 35 for
    // a card bloomed 3 times.
    bonus += row->bonus_rate + row->bonus_limitover_rate * card.limitOver;
    if (!is_sum) break;
  }
  return bonus;
}

Row<BonusCardOne> FindCharacter(const BonusRows& rows, int chara_id) {
  const auto row = std::ranges::find(rows, chara_id, &BonusCardOne::chara_id);
  return row == rows.end() ? nullptr : *row;
}

// Returns 0 while the tutorial seals the bonus or the blooming table is not loaded.
int BloomBonus(const HaveCard& card, int event_id) {
  const MasterData& tables = *MasterData::Get();
  if (Tutorial::SealBloomConcertBonus() || !tables.mEventConcertBlooming) return 0;
  return tables.mEventConcertBlooming->GetBloomBonusValue(
      card.chara_id(), card.master->rarity, card.limitOver, event_id, OrEmpty(tables.mEventBonusCard));
}

// With music that raises an attribute by a share in per cent.
int BuffedStrength(const HaveCard& card, int attr, float buffRate) {
  const auto buffed = [&](int value) {
    // Each value is rounded down on its own, before the sum. At a buffRate of 10, three values of
    // 55 give 60 each, so 180, while raising their sum of 165 would give 181.
    return FloorToInt((buffRate + 100) * static_cast<float>(value) / 100);
  };
  const int strength = card.master->attr == attr
                           ? buffed(card.Melody()) + buffed(card.Rhythm()) + buffed(card.Harmony())
                           : card.Total();
  // The practice bonus is added after the buff and is not raised by it.
  return strength + card.TotalPracticeBonus();
}

bool IsPreferred(int type, int attr) {
  // Apart from All, type is a bit mask with attribute 1 in the lowest bit. Type 5 (binary 101)
  // prefers attributes 1 and 3 but not 2. Attributes outside 1 to 3 are preferred only under All.
  return type == UserData::RecommendType::All || (attr >= 1 && attr <= 3 && (type >> (attr - 1) & 1));
}

// The slots of the best cards, none of them twice: by bonus, then preferred attributes, then strength.
template <class Bonus, class Strength>
std::vector<int> BestCards(int count, int type, Bonus bonus, Strength strength) {
  struct Candidate {
    // Compared from left to right, smallest first, which is why bonus and strength are negated. A
    // card with bonus 30 and strength 900 ranks {-30, 0, -900} and comes before one with {-20, 0,
    // -5000}.
    std::array<int, 3> rank;
    const HaveCard* card;
  };
  std::vector<Candidate> candidates;
  for (const auto& [slot, card] : UserData::Get()->haveCard) {
    const int other_attribute = !IsPreferred(type, card->master->attr);
    candidates.push_back({{-bonus(*card), other_attribute, -strength(*card)}, card.get()});
  }
  // Stable, so cards of equal rank keep their order in the collection and the choice is
  // repeatable.
  std::ranges::stable_sort(candidates, {}, &Candidate::rank);

  std::vector<int> slots;
  std::set<int> taken;
  for (const Candidate& candidate : candidates) {
    if (static_cast<int>(slots.size()) >= count) break;
    // Only the first copy of a card id gets in, and after the sort that is the best ranked one.
    // The result is shorter than count if too few different cards are held.
    if (taken.insert(candidate.card->card_id).second) slots.push_back(candidate.card->slot_);
  }
  return slots;
}

template <class Strength>
void FillBattleDeck(BattleDeck& deck, int type, const Bonuses& bonuses, bool is_sum, Strength strength) {
  // The last place is not filled from the ranking; it is set up as the supporter below.
  constexpr int MEMBERS = BattleDeck::SLOT_MAX - 1;
  const auto bonus = [&](const HaveCard& card) {
    return CardBonus(bonuses.event, card, is_sum) + CardBonus(bonuses.campaign, card, is_sum);
  };
  std::vector<int> slots = BestCards(MEMBERS, type, bonus, strength);
  // Pads with slot 0 when there are fewer cards than places, so leftovers of the old deck are
  // overwritten too.
  slots.resize(MEMBERS);
  for (int position = 0; position < MEMBERS; ++position) {
    const int slot = slots[position];
    deck.m_CardSlot[position].Reset(deck.m_DeckID(), slot, DeckMember::ForcedAvatar(deck.m_DeckID(), slot));
  }
  deck.m_CardSlot[MEMBERS].Supporter(deck.m_DeckID());
}

}  // namespace

// --- The decks in use ---

std::shared_ptr<BattleDeck> UserData::GetBattleDeck() const {
  return GetBattleDeck(m_BattleDecks->m_ActiveIndex);
}
std::shared_ptr<BattleDeck> UserData::GetBattleDeck(int index) const {
  return DeckAt(m_BattleDecks->m_Deck, index);
}
// The index is stored unchecked. One outside the list makes GetBattleDeck return null.
void UserData::SetBattleDeckIndex(int index) {
  m_BattleDecks->m_ActiveIndex = index;
}
void UserData::PrevBattleDeck() {
  Turn(m_BattleDecks->m_ActiveIndex, -1);
}
void UserData::NextBattleDeck() {
  Turn(m_BattleDecks->m_ActiveIndex, 1);
}

std::shared_ptr<ConcertDeck> UserData::GetConcertDeck() const {
  return GetConcertDeck(m_ConcertDecks->m_ActiveIndex);
}
std::shared_ptr<ConcertDeck> UserData::GetConcertDeck(int index) const {
  return DeckAt(m_ConcertDecks->m_Deck, index);
}
void UserData::SetConcertDeckIndex(int index) {
  m_ConcertDecks->m_ActiveIndex = index;
}
void UserData::PrevConcertDeck() {
  Turn(m_ConcertDecks->m_ActiveIndex, -1);
}
void UserData::NextConcertDeck() {
  Turn(m_ConcertDecks->m_ActiveIndex, 1);
}

// Looks through the home deck, m_SDDeck and all battle and concert decks, not just the active
// ones. The comparison is by slot, so another copy of the same card does not count.
bool UserData::CheckJoinDeck(const HaveCard& card) const {
  const auto holds = [&](const auto& slots) {
    return std::ranges::any_of(slots, [&](const auto& slot) { return slot.m_SlotID == card.slot_; });
  };
  return std::ranges::find(m_HomeDeck->m_CardSlot, card.slot_) != m_HomeDeck->m_CardSlot.end() ||
         holds(m_SDDeck->m_CardSlot) ||
         std::ranges::any_of(m_BattleDecks->m_Deck,
                             [&](const auto& deck) { return holds(deck->m_CardSlot); }) ||
         std::ranges::any_of(m_ConcertDecks->m_Deck, [&](const auto& deck) { return holds(deck->m_Slots); });
}

// --- Recommended decks ---

void UserData::SetRecommendBattleDeck(int type, int event_id, int campaign_id) {
  SetRecommendBattleDeck(m_BattleDecks->m_ActiveIndex, type, event_id, campaign_id);
}
void UserData::SetRecommendBattleDeck(int deckIndex, int type, int event_id, int campaign_id) {
  const std::shared_ptr<BattleDeck> deck = GetBattleDeck(deckIndex);
  if (!deck) return;
  const auto strength = [](const HaveCard& card) { return card.Total(); };
  // Here all matching bonus rows are added up, whereas the version with an attribute buff takes
  // the first row of each source.
  FillBattleDeck(*deck, type, BonusesOf(event_id, campaign_id, false), true, strength);
}

void UserData::SetRecommendBattleDeckAttrBuff(int type, int attr, float buffRate, int event_id,
                                              int campaign_id) {
  SetRecommendBattleDeckAttrBuff(m_BattleDecks->m_ActiveIndex, type, attr, buffRate, event_id, campaign_id);
}
void UserData::SetRecommendBattleDeckAttrBuff(int deckIndex, int type, int attr, float buffRate, int event_id,
                                              int campaign_id) {
  const std::shared_ptr<BattleDeck> deck = GetBattleDeck(deckIndex);
  if (!deck) return;
  const auto strength = [=](const HaveCard& card) { return BuffedStrength(card, attr, buffRate); };
  FillBattleDeck(*deck, type, BonusesOf(event_id, campaign_id, false), false, strength);
}

void UserData::SetRecommendConcertDeck(int concert_member, int type, int attr, float buffRate, int event_id,
                                       int campaign_id) {
  // The parameter order differs between the two versions: concert_member comes first here, but
  // after type in the one with a deck index. All three leading values are ints, so a swap would
  // compile.
  SetRecommendConcertDeck(m_ConcertDecks->m_ActiveIndex, type, concert_member, attr, buffRate, event_id,
                          campaign_id);
}
void UserData::SetRecommendConcertDeck(int deckIndex, int type, int concert_member, int attr, float buffRate,
                                       int event_id, int campaign_id) {
  const std::shared_ptr<ConcertDeck> deck = GetConcertDeck(deckIndex);
  if (!deck) return;
  const Bonuses bonuses = BonusesOf(event_id, campaign_id, true);
  const auto bonus = [&](const HaveCard& card) {
    int sum = 0;
    // Blooming adds to the event bonus only for characters the event lists. The campaign adds its
    // plain rate.
    if (const auto row = FindCharacter(bonuses.event, card.chara_id()))
      sum += row->bonus_rate + BloomBonus(card, event_id);
    if (const auto row = FindCharacter(bonuses.campaign, card.chara_id())) sum += row->bonus_rate;
    return sum;
  };
  const auto strength = [=](const HaveCard& card) { return BuffedStrength(card, attr, buffRate); };
  const std::vector<int> best = BestCards(concert_member, type, bonus, strength);
  // Whoever has no seat in this hall keeps the place in the ensemble, unless called to the front.
  for (int position = 0; position < ConcertDeck::SLOT_MAX; ++position) {
    ConcertDeck::One& place = deck->m_Slots[position];
    // Seats in the hall are emptied first, as is any later place whose card moves to the front, so
    // no card stands twice. With 2 seats, best cards 7 and 4, and a deck of 1, 2, 7, 3, the result
    // is 7, 4, empty, 3.
    if (position < concert_member || std::ranges::count(best, place.m_SlotID) > 0) place = {};
    if (position < std::ssize(best)) place.m_SlotID = best[position];
  }
}

}  // namespace game
