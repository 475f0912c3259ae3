/*
 * Turns the player's owned cards into a sorted list of slot ids. GetSortHaveCard sends each card
 * through IsApplicableCard, which asks IsMatchFilter about one filter type after another, and then
 * sorts what is left by a key made from the chosen sort type and fixed tie-breakers. The bonuses
 * of a running event come in as functions from the caller, since they are not part of the card.
 * SetSortTypeIndex and SetFlagBits translate older settings into the present ones.
 */
#include "game/player/CardSortFilter.h"

#include <map>
#include <tuple>

#include "game/card/data/MActiveSkill.h"
#include "game/card/data/MPassiveSkill.h"
#include "game/concert/data/MConcertSkill.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"

namespace game {
namespace {

using Sort = CardSortFilter::SortType;
using Filter = CardSortFilter::FilterType;

Row<MChara::One> CharacterOf(const HaveCard& card) {
  return MasterData::Find(&MasterData::mChara, card.chara_id());
}

template <class Table>
std::vector<int> TypeOfSkill(std::shared_ptr<Table> MasterData::* table, int id) {
  // A card without such a skill, or a skill without a factor, gives an empty list rather than a
  // type of 0.
  const auto skill = MasterData::Find(table, id);
  return skill && skill->factor ? std::vector{skill->factor->type} : std::vector<int>();
}

std::vector<int> ValuesOf(Filter type, const HaveCard& card) {
  const MCard::One& row = *card.master;
  switch (type) {
    case Filter::RARITY:
      return {row.rarity};
    case Filter::PROPERTY:
      return {row.attr};
    case Filter::ADDITIONAL_STYLE:
      // Takes the last command, so the row must have at least one.
      return {row.command_skill.back()};
    case Filter::CHARA: {
      const Row<MChara::One> character = CharacterOf(card);
      // Characters marked as other share the value 32, so one choice in the filter covers them
      // all. If the character's row is missing, the card's own chara_id is used.
      return {character && character->sort_other ? CardSortFilter::OTHER_CHARA_ID : row.chara_id};
    }
    case Filter::ACTIVE_SKILL:
      return TypeOfSkill(&MasterData::mActiveSkill, row.active_skill);
    case Filter::PASSIVE_SKILL:
      return TypeOfSkill(&MasterData::mPassiveSkill, row.passive_skill);
    case Filter::CONCERT_SKILL:
      return TypeOfSkill(&MasterData::mConcertSkill, row.concert_skill);
    default:
      return {};
  }
}

int CharacterOrder(const HaveCard& card) {
  const Row<MChara::One> character = CharacterOf(card);
  return character ? character->sort_id : card.chara_id();
}

// `practiceRates` remembers each character's: finding one goes through a whole table.
int FirstKey(Sort type, const HaveCard& card, const CardBonus& eventBonus,
             std::map<int, int>& practiceRates) {
  // The rate is looked up only when a sort by values asks for it, and once per character:
  // try_emplace reports a new entry for the first card, and later cards of that character reuse
  // the stored rate. The map must therefore not outlive a change of the player's bonuses.
  const auto practice = [&](int base) {
    const auto [rate, isNew] = practiceRates.try_emplace(card.chara_id());
    if (isNew) rate->second = card.StatusBonus();
    return HaveCard::PracticeBonus(base, rate->second);
  };
  switch (type) {
    case Sort::RARITY:
      return card.master->rarity;
    case Sort::LEVEL:
      return card.Level;
    case Sort::PERFORMANCE:
      return card.Total() + practice(card.MelodyBase()) + practice(card.RhythmBase()) +
             practice(card.HarmonyBase());
    case Sort::HARMONY:
      return card.Harmony() + practice(card.HarmonyBase());
    case Sort::RHYTHM:
      return card.Rhythm() + practice(card.RhythmBase());
    case Sort::MELODY:
      return card.Melody() + practice(card.MelodyBase());
    case Sort::BLOOMING:
      return card.limitOver;
    case Sort::SKILLROAD:
      return card.m_UnlockSkillPanelNum;
    case Sort::TRUST_LEVEL:
      return card.TrustLv();
    case Sort::CARD_SLOT:
      return card.slot_;
    case Sort::CHARA:
      return CharacterOrder(card);
    case Sort::SPECIAL_ATTACK:
      return eventBonus(card.card_id);
    default:
      // With an equal first key for all cards, the order is left to the tie-breakers.
      return 0;
  }
}

}  // namespace

CardSortFilter::CardSortFilter()
    : SortFilterBase({Filter::RARITY, Filter::PROPERTY, Filter::ADDITIONAL_STYLE, Filter::CHARA,
                      Filter::ACTIVE_SKILL, Filter::PASSIVE_SKILL, Filter::CONCERT_SKILL,
                      Filter::SPECIAL_ATTACK}) {}

void CardSortFilter::SetSortTypeIndex(int index) {
  // There was no sort by the sum of all values yet, and its place stood for the rarity.
  static constexpr Sort SORTS[] = {Sort::RARITY,      Sort::LEVEL,     Sort::RARITY,   Sort::MELODY,
                                   Sort::RHYTHM,      Sort::HARMONY,   Sort::BLOOMING, Sort::SKILLROAD,
                                   Sort::TRUST_LEVEL, Sort::CARD_SLOT, Sort::CHARA};
  // The old indexes differ from the enum and can't simply be cast: 3 meant MELODY, while
  // CardSortType has HARMONY there. Anything outside the table falls back to RARITY.
  sortState_ = index >= 0 && index < std::ssize(SORTS) ? SORTS[index] : Sort::RARITY;
}

void CardSortFilter::SetFlagBits(FilterType type, unsigned bits) {
  Values values;
  for (int bit = 0; bit < 32; ++bit) {
    // Bits 0b101 become the values 1 and 3. The highest bit, 31, becomes 32, which among
    // characters is OTHER_CHARA_ID.
    if (bits >> bit & 1) values.insert(bit + 1);
  }
  SetFlag(type, std::move(values));
}

bool CardSortFilter::IsMatchFilter(FilterType type, const HaveCard& card, const CardBonus& eventBonus,
                                   const CardBonus& dropPlus, const CardBonus& coinUp) const {
  return Matches(type, [&] {
    if (type != Filter::SPECIAL_ATTACK) return ValuesOf(type, card);
    // A card can have several bonuses at once: with an event bonus and more coins it gives {1, 3}.
    // NONE is added only when the list is still empty, so 99 never stands beside another value.
    std::vector<int> bonuses;
    if (eventBonus(card.card_id) > 0) bonuses.push_back(CardFilterBonus::EVENT);
    if (dropPlus(card.card_id) > 0) bonuses.push_back(CardFilterBonus::DROP_PLUS);
    if (coinUp(card.card_id) > 0) bonuses.push_back(CardFilterBonus::COIN_UP);
    if (bonuses.empty()) bonuses.push_back(CardFilterBonus::NONE);
    return bonuses;
  });
}

bool CardSortFilter::IsApplicableCard(const HaveCard& card, const CardBonus& eventBonus,
                                      const CardBonus& dropPlus, const CardBonus& coinUp) const {
  const auto matches = [&](std::initializer_list<FilterType> types) {
    // The bonuses are not handed on here, because only SPECIAL_ATTACK reads them. That type must
    // stay out of these lists and is checked separately below.
    return std::ranges::all_of(types, [&](FilterType type) { return IsMatchFilter(type, card); });
  };
  return matches({Filter::RARITY, Filter::PROPERTY, Filter::ADDITIONAL_STYLE, Filter::CHARA}) &&
         (Tutorial::SealSkillSortFilter() ||
          matches({Filter::ACTIVE_SKILL, Filter::PASSIVE_SKILL, Filter::CONCERT_SKILL})) &&
         IsMatchFilter(Filter::SPECIAL_ATTACK, card, eventBonus, dropPlus, coinUp);
}

std::vector<int> HaveCard::GetSortHaveCard(const CardSortFilter& filter,
                                           const engine::OrderedMap<int, std::shared_ptr<HaveCard>>& haveCard,
                                           const std::vector<int>& exclude_slot, const CardBonus& eventBonus,
                                           const CardBonus& dropPlus, const CardBonus& coinUp) {
  struct Place {
    // Compared from left to right: the chosen sort, rarity, character, release time, card id.
    // Sorted by level, two cards of level 40 with rarities 4 and 3 come out with rarity 3 first,
    // as all parts ascend.
    std::tuple<int, int, int, std::int64_t, int> order;
    int slot;
  };
  std::vector<Place> places;
  // Lives for one call only, shared by all cards of the list.
  std::map<int, int> practiceRates;
  for (const auto& [slot, card] : haveCard) {
    if (card->chara_id() < 1 || !filter.IsApplicableCard(*card, eventBonus, dropPlus, coinUp) ||
        std::ranges::find(exclude_slot, slot) != exclude_slot.end())
      continue;
    const MCard::One& row = *card->master;
    places.push_back(
        {{FirstKey(filter.sortState_, *card, eventBonus, practiceRates), row.rarity, CharacterOrder(*card),
          row.implementation ? row.implementation->TickSecond() : 0, card->card_id},
         slot});
  }
  // The slot is not part of the key, so two copies of one card can tie completely. The stable sort
  // then keeps them in the order of haveCard.
  std::ranges::stable_sort(places, {}, &Place::order);
  std::vector<int> slots;
  for (const Place& place : places) slots.push_back(place.slot);
  return slots;
}

}  // namespace game
