// What goods, packs and passes hold, as the lines of a list.
#pragma once

#include <string>
#include <vector>

namespace game {

struct MPaymentOne;

struct ContentLine {
  std::string name, number;
  bool isHeading = false;  // without a name it is a gap

  bool operator==(const ContentLine&) const = default;
};

std::vector<ContentLine> GoodsContents(int goods_id, int count);
std::vector<ContentLine> PackContents(const MPaymentOne& pack);
std::vector<ContentLine> CardContents(int card_id);

}  // namespace game
