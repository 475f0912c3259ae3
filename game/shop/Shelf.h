// A row of the shop's lists: a board with places for goods (Prefab/Shop/Goods), and the purse below the lists
// of what costs real money.
#pragma once

#include <vector>

#include "engine/ui/Image.h"
#include "game/shop/PriceTag.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

struct ShelfPlace {
  explicit ShelfPlace(engine::Node& node);
  void Show(const PriceTag& tag) const;  // but for the picture and the mark

  engine::Ref<engine::Node> tf, NewIcon;
  engine::Ref<UIOCommonButton> BuyButton, InfoButton;
  engine::Ref<engine::RawImage> icon;
};

struct Shelf {
  explicit Shelf(engine::Node& node);

  // Hides the places of row `row` that no tag is left for, and gives the others to `fill`.
  void Show(const std::vector<PriceTag>& tags, std::size_t row, const auto& fill) const {
    std::size_t index = row * places.size();
    for (const ShelfPlace& place : places) {
      place.tf->SetActive(index < tags.size());
      if (index < tags.size()) {
        place.Show(tags[index]);
        fill(place, tags[index]);
      }
      ++index;
    }
  }

  std::vector<ShelfPlace> places;
};

// The jewels that the player holds, on Prefab/Shop/Purse.
void ShowPurse(const engine::Node& purse, bool withCommas);

}  // namespace game
