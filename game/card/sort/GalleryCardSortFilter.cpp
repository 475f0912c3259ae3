#include "game/card/sort/GalleryCardSortFilter.h"

#include <algorithm>

#include "game/card/data/MCard.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/CardSortFilter.h"

namespace game {
namespace {

constexpr unsigned MASK_BITS = 32;

// Counts modulo 32, also from below 0.
std::uint32_t Bit(int index) {
  return 1u << (static_cast<unsigned>(index) % MASK_BITS);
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
  const std::uint32_t buttons = Bit(FILTER_BUTTON_NUM[category]) - 1;
  return static_cast<std::int32_t>(category == NODE_CHARA ? buttons | Bit(MASK_BITS - 1) : buttons);
}

bool GalleryCardSortFilter::HasBit(int category, int button) const {
  return (static_cast<std::uint32_t>(filterState_[category]) & Bit(button - 1)) != 0;
}

bool GalleryCardSortFilter::ShowsAll(int category) const {
  if (category != NODE_CHARA) return filterState_[category] == All(category);
  return std::ranges::all_of(FilterCharaDict, [this](const auto& chara) {
    return chara.first == 0 || HasBit(NODE_CHARA, chara.second);
  });
}

void GalleryCardSortFilter::SetFlag(int category, int button) {
  std::int32_t& mask = filterState_[category];
  const auto bit = static_cast<std::int32_t>(Bit(button - 1));
  if (button > 0) mask = ShowsAll(category) ? bit : mask ^ bit;
  if (button == 0 || mask == 0) mask = All(category);
}

bool GalleryCardSortFilter::GetFlag(int category, int button) const {
  return ShowsAll(category) ? button == 0 : button > 0 && HasBit(category, button);
}

bool GalleryCardSortFilter::Passes(int category, int button) const {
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

bool GalleryCardSortFilter::ApplicableCard(const MCardOne& card, bool is_get) const {
  return isGet(is_get) && isRarity(card.rarity) && isAttr(card.attr) && isChara(card.chara_id);
}

}  // namespace game
