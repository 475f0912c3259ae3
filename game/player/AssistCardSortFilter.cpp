/*
 * Filters and sorts assist cards for two lists: GetSortFilterList goes through the whole table and
 * returns card ids, GetSortHaveAssistCard goes through the player's own cards and returns their
 * slots. Both ask IsApplicableCard first, give each card that passes a tuple of keys, and let
 * InOrder sort by it in ascending order. The keys of a tuple count from left to right, so each
 * later one only settles ties.
 */
#include "game/player/AssistCardSortFilter.h"

#include <limits>
#include <tuple>

#include "game/card/data/MAssistSkill.h"
#include "game/master/MasterData.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/UserData.h"

namespace game {
namespace {

using Sort = AssistCardSortFilter::SortType;
using Filter = AssistCardSortFilter::FilterType;

constexpr int OWNED = 1, NOT_OWNED = 2;

engine::OrderedMap<int, Row<MAssistSkill::One>> SkillsOf(int assist_card_id) {
  const std::shared_ptr<MAssistSkill> skills = MasterData::Get()->mAssistSkill;
  // Without the table a card simply has no skills, and the filters still work.
  return skills ? skills->GetCardDict(assist_card_id) : engine::OrderedMap<int, Row<MAssistSkill::One>>();
}
void AddType(std::vector<int>& types, const Row<MAssistSkill::One>& skill) {
  if (skill && skill->factor) types.push_back(skill->factor->type);
}

int FirstKey(Sort type, const HaveAssistCard& card) {
  switch (type) {
    case Sort::LEVEL:
      return card.Level;
    case Sort::PERFORMANCE:
      return card.Total();
    case Sort::HARMONY:
      return card.Harmony();
    case Sort::RHYTHM:
      return card.Rhythm();
    case Sort::MELODY:
      return card.Melody();
    case Sort::BLOOMING:
      return card.limitOver;
    case Sort::SKILLROAD:
      return card.m_UnlockSkillPanelNum;
    case Sort::CARD_SLOT:
      return card.slot_;
    // A sort without a case of its own goes by rarity.
    default:
      return card.master->rarity;
  }
}

// What comes before the order of the table: by slot the owned ones first, by release those without a date.
std::pair<std::int64_t, int> FirstKeys(Sort type, const MAssistCard::One& row) {
  switch (type) {
    case Sort::CARD_SLOT: {
      const UserData& user = *UserData::Get();
      const bool is_owned = user.IsHaveAssistCard(row.assist_card_id);
      // Ascending order puts the largest number last, so cards the player lacks follow all owned
      // ones and are then ordered by sort_id.
      return {is_owned ? user.GetAssistSlotIdFromCardId(row.assist_card_id)
                       : std::numeric_limits<std::int64_t>::max(),
              0};
    }
    case Sort::PROPERTY:
      return {row.instruments_type, row.rarity};
    case Sort::IMPLEMENT:
      // A card without a date gets -1 and so comes before those with one.
      return {row.implementation ? row.implementation->Tick() : -1, row.rarity};
    default:
      return {0, row.rarity};
  }
}

template <class Order>
struct Place {
  Order order;
  int id;
};
template <class Order>
std::vector<int> InOrder(std::vector<Place<Order>> places) {
  // Compares the keys alone. Cards whose keys are all equal stay in the order they were collected
  // in.
  std::ranges::stable_sort(places, {}, &Place<Order>::order);
  std::vector<int> ids;
  for (const auto& place : places) ids.push_back(place.id);
  return ids;
}

}  // namespace

AssistCardSortFilter::AssistCardSortFilter()
    : SortFilterBase({Filter::RARITY, Filter::PROPERTY, Filter::PASSIVE_SKILL}) {}

bool AssistCardSortFilter::IsMatchFilter(FilterType type, const HaveAssistCard& card) const {
  return Matches(type, [&]() -> std::vector<int> {
    if (type == Filter::RARITY) return {card.master->rarity};
    if (type == Filter::PROPERTY) return {card.master->instruments_type};
    std::vector<int> types;
    if (type != Filter::PASSIVE_SKILL) return types;
    const auto skills = SkillsOf(card.card_id);
    // For a card the player owns only unlocked skills count: with the first and third unlocked,
    // the types of those two are compared. Skills count from 1, the array from 0.
    const bool is_unlocked[] = {card.m_bUnlockSkill1(), card.m_bUnlockSkill2(), card.m_bUnlockSkill3(),
                                card.m_bUnlockSkill4()};
    for (int order = 1; order <= 4; ++order) {
      if (is_unlocked[order - 1]) AddType(types, skills.Get(order));
    }
    return types;
  });
}

bool AssistCardSortFilter::IsMatchFilter(FilterType type, const MAssistCardOne& row) const {
  return Matches(type, [&]() -> std::vector<int> {
    switch (type) {
      case Filter::RARITY:
        return {row.rarity};
      case Filter::PROPERTY:
        return {row.instruments_type};
      case Filter::IS_HAVE:
        return {UserData::Get()->IsHaveAssistCard(row.assist_card_id) ? OWNED : NOT_OWNED};
      case Filter::PASSIVE_SKILL: {
        std::vector<int> types;
        const auto skills = SkillsOf(row.assist_card_id);
        // A card from the table counts with all its skills. They must be numbered without a gap:
        // after 1, 2 and 4 the loop would end at 3.
        for (int order = 1; skills.Contains(order); ++order) AddType(types, skills.Get(order));
        return types;
      }
      default:
        return {};
    }
  });
}

bool AssistCardSortFilter::IsApplicableCard(const HaveAssistCard& card) const {
  // Whether the card is owned is not asked here, as the version for table rows does, since this
  // one comes from the player's cards.
  return IsMatchFilter(Filter::RARITY, card) && IsMatchFilter(Filter::PROPERTY, card) &&
         IsMatchFilter(Filter::PASSIVE_SKILL, card);
}
bool AssistCardSortFilter::IsApplicableCard(const MAssistCardOne& row) const {
  return IsMatchFilter(Filter::RARITY, row) && IsMatchFilter(Filter::PROPERTY, row) &&
         IsMatchFilter(Filter::PASSIVE_SKILL, row) && IsMatchFilter(Filter::IS_HAVE, row);
}

std::vector<int> AssistCardSortFilter::GetSortFilterList() const {
  std::vector<Place<std::tuple<std::pair<std::int64_t, int>, int, int>>> places;
  if (const std::shared_ptr<MAssistCard> cards = MasterData::Get()->mAssistCard) {
    for (const auto& [id, row] : cards->GetAll()) {
      // The id closes the tuple, so no two rows are equal and the order is always the same.
      if (IsApplicableCard(*row)) places.push_back({{FirstKeys(sortState_, *row), row->sort_id, id}, id});
    }
  }
  return InOrder(std::move(places));
}

std::vector<int> HaveAssistCard::GetSortHaveAssistCard(
    const AssistCardSortFilter& filter,
    const engine::OrderedMap<int, std::shared_ptr<HaveAssistCard>>& haveAssistCard,
    const std::vector<int>& exclude_slot) {
  // A sort outside this range gives an empty list, not an unsorted one.
  if (filter.sortState_ < Sort::RARITY || filter.sortState_ > Sort::CARD_SLOT) return {};
  std::vector<Place<std::tuple<int, int, int, int>>> places;
  for (const auto& [slot, card] : haveAssistCard) {
    // The check of master must stay in front: the filters and keys read through it without
    // looking. The slots to leave out are compared with the key of the map.
    if (!card->master || !filter.IsApplicableCard(*card) ||
        std::ranges::find(exclude_slot, slot) != exclude_slot.end())
      continue;
    const MAssistCard::One& row = *card->master;
    // Sorted by LEVEL, two cards of level 10 go by rarity, then by sort_id, then by card_id. Two
    // copies of one card can tie in all four and then keep the order of the map.
    places.push_back({{FirstKey(filter.sortState_, *card), row.rarity, row.sort_id, card->card_id}, slot});
  }
  return InOrder(std::move(places));
}

}  // namespace game
