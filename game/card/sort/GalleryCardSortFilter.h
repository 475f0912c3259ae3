// How the gallery sorts and narrows all cards of the game. Each category is a mask over its buttons: button 0
// is "all", button k stands for bit k - 1.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/card/sort/GCard.h"

namespace game {

class GalleryCardSortFilter {
 public:
  enum class SortType { RARITY = 0, ATTR = 1, ADD_CARD = 2, GET_INDEX = 3, CHARA_ID = 4, NUM = 5, INIT = 0 };
  static constexpr int SORT_BUTTON_NUM = 5;
  static constexpr int NODE_STATE = 0, NODE_RARITY = 1, NODE_PROPERTY = 2, NODE_CHARA = 3, NODE_TYPE_NUM = 4;

  // The button of each character, with 0 for "all" and one for the "others". Every dialog fills it anew; a
  // filter made before the first one takes all 32 bits for "all".
  static inline std::map<int, int> FilterCharaDict;

  SortType sortState_ = SortType::RARITY;
  std::array<std::int32_t, NODE_TYPE_NUM> filterState_;

  GalleryCardSortFilter();

  static std::string SortName(SortType type);
  SortType GetSortType() const { return sortState_; }
  void Set(const GalleryCardSortFilter& other);  // keeps its own number of buttons
  bool Compare(const GalleryCardSortFilter& other) const;

  // The first value after "all" stands alone; without any value it is "all" again.
  void SetFlag(int category, int button);
  bool GetFlag(int category, int button) const;

  bool ApplicableCard(const GCard& card) const;
  bool isGet(bool is_get) const { return Passes(NODE_STATE, is_get ? 2 : 1); }
  bool isRarity(int rarity) const { return Passes(NODE_RARITY, rarity); }
  bool isAttr(int attr) const { return Passes(NODE_PROPERTY, attr); }
  bool isChara(int chara_id) const;

 private:
  std::int32_t All(int category) const;
  bool ShowsAll(int category) const;
  bool HasBit(int category, int button) const;
  bool Passes(int category, int button) const;

  std::array<int, NODE_TYPE_NUM> FILTER_BUTTON_NUM;  // without "all"
};

// The ids of the characters' cards that pass, the lowest key first.
std::vector<int> GetSortAllCard(const GalleryCardSortFilter& filter,
                                const engine::OrderedMap<int, GCard>& cards);

}  // namespace game
