/*
 * Keeps the gallery's sort and its four filter masks, and turns the card table into a sorted list
 * of ids. SetFlag and GetFlag serve the buttons of a dialog, while ApplicableCard tests a card
 * against the same masks, and GetSortAllCard joins both with the sort key. The size of the
 * character mask depends on FilterCharaDict at the time of construction, so a filter made earlier
 * can have another idea of "all" than one made later.
 */
#include "game/card/sort/GalleryCardSortFilter.h"

#include <algorithm>
#include <tuple>

#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/CardSortFilter.h"

namespace game {
namespace {

constexpr unsigned MASK_BITS = 32;

// Counts modulo 32, also from below 0.
std::uint32_t Bit(int index) {
  // The cast wraps negative numbers, so Bit(-1) is bit 31, the highest. All() relies on this when
  // FILTER_BUTTON_NUM is -1.
  return 1u << (static_cast<unsigned>(index) % MASK_BITS);
}

int CharaOrder(const GCard& card) {
  const Row<MCharaOne> chara = MasterData::Find(&MasterData::mChara, card.chara_id);
  return chara ? chara->sort_id : card.chara_id;
}

std::int64_t SortKey(GalleryCardSortFilter::SortType type, const GCard& card) {
  using enum GalleryCardSortFilter::SortType;
  switch (type) {
    case RARITY:
      return card.rarity;
    case ATTR:
      return card.attr;
    case ADD_CARD:
      return card.implementation;
    case GET_INDEX:
      return card.get_id;
    case CHARA_ID:
      return CharaOrder(card);
    default:
      return 0;
  }
}

}  // namespace

GalleryCardSortFilter::GalleryCardSortFilter()
    : FILTER_BUTTON_NUM{2, 4, 3, static_cast<int>(FilterCharaDict.size()) - 1} {
  for (int category = 0; category < NODE_TYPE_NUM; ++category) filterState_[category] = All(category);
}

std::string GalleryCardSortFilter::SortName(SortType type) {
  constexpr const char* NAMES[SORT_BUTTON_NUM] = {"稀有度", "屬性", "追加順序", "獲得順序", "角色"};
  const auto index = static_cast<std::size_t>(type);
  return index < std::size(NAMES) ? NAMES[index] : "";
}

void GalleryCardSortFilter::Set(const GalleryCardSortFilter& other) {
  sortState_ = other.sortState_;
  filterState_ = other.filterState_;
}

bool GalleryCardSortFilter::Compare(const GalleryCardSortFilter& other) const {
  return sortState_ == other.sortState_ && filterState_ == other.filterState_;
}

// The highest bit stands for the characters without a button.
std::int32_t GalleryCardSortFilter::All(int category) const {
  // Four rarities give Bit(4) - 1 = 15, the lowest four bits. A character count of -1 gives
  // 0x7FFFFFFF, and the highest bit added below completes all 32.
  const std::uint32_t buttons = Bit(FILTER_BUTTON_NUM[category]) - 1;
  return static_cast<std::int32_t>(category == NODE_CHARA ? buttons | Bit(MASK_BITS - 1) : buttons);
}

bool GalleryCardSortFilter::HasBit(int category, int button) const {
  return (static_cast<std::uint32_t>(filterState_[category]) & Bit(button - 1)) != 0;
}

bool GalleryCardSortFilter::ShowsAll(int category) const {
  if (category != NODE_CHARA) return filterState_[category] == All(category);
  // The character mask may come from a filter with another number of buttons, so each button of
  // the present dictionary is looked up instead of comparing whole masks.
  return std::ranges::all_of(FilterCharaDict, [this](const auto& chara) {
    return chara.first == 0 || HasBit(NODE_CHARA, chara.second);
  });
}

void GalleryCardSortFilter::SetFlag(int category, int button) {
  std::int32_t& mask = filterState_[category];
  const auto bit = static_cast<std::int32_t>(Bit(button - 1));
  // With four rarities the mask starts at 15. Button 2 leaves 2 alone, button 3 then makes it 6,
  // button 2 again takes it to 4, and button 3 again to 0, which the next line turns back into 15.
  if (button > 0) mask = ShowsAll(category) ? bit : mask ^ bit;
  if (button == 0 || mask == 0) mask = All(category);
}

bool GalleryCardSortFilter::GetFlag(int category, int button) const {
  // While everything is shown only button 0 is lit, although the bits of the others are set too.
  return ShowsAll(category) ? button == 0 : button > 0 && HasBit(category, button);
}

bool GalleryCardSortFilter::Passes(int category, int button) const {
  // The first test lets a value without a button through as long as nothing is narrowed: a rarity
  // of 5 has bit 4, which is not in a mask of 15.
  return filterState_[category] == All(category) || HasBit(category, button);
}

bool GalleryCardSortFilter::isChara(int chara_id) const {
  if (filterState_[NODE_CHARA] == All(NODE_CHARA)) return true;
  const Row<MCharaOne> chara = MasterData::Find(&MasterData::mChara, chara_id);
  const auto button =
      FilterCharaDict.find(chara && chara->sort_other ? CardSortFilter::OTHER_CHARA_ID : chara_id);
  if (button != FilterCharaDict.end()) return HasBit(NODE_CHARA, button->second);
  // A dialog's "all" has another number of buttons than a filter that was made before it.
  return filterState_[NODE_CHARA] < 0;
}

bool GalleryCardSortFilter::ApplicableCard(const GCard& card) const {
  return isGet(card.is_get()) && isRarity(card.rarity) && isAttr(card.attr) && isChara(card.chara_id);
}

std::vector<int> GetSortAllCard(const GalleryCardSortFilter& filter, const OrderedMap<int, GCard>& cards) {
  std::vector<std::tuple<std::int64_t, int, int, std::int64_t, int>> keys;
  for (const auto& [id, card] : cards) {
    if (card.chara_id <= 0 || !filter.ApplicableCard(card)) continue;
    // Equal sort keys fall back to rarity, character order, release and at last the id, which
    // keeps the order fixed. When sorted by get_id, cards not owned come last, as NOT_GET is the
    // largest int.
    keys.emplace_back(SortKey(filter.GetSortType(), card), card.rarity, CharaOrder(card), card.implementation,
                      id);
  }
  std::ranges::sort(keys);
  std::vector<int> ids;
  for (const auto& key : keys) ids.push_back(std::get<4>(key));
  return ids;
}

}  // namespace game
