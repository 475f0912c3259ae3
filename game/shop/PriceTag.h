// What stands on the tag of something on a shelf. Each list words its tags a little differently.
#pragma once

#include <optional>
#include <string>

#include "game/player/data/SeenMarks.h"
#include "game/shop/Offers.h"

namespace game {

struct PriceTag {
  enum class Currency { JEWELS = 1, REAL_MONEY = 2, COINS = 3 };
  struct Jewels {
    int paid = 0, free = 0;
  };

  int type = -1;  // of MPaymentRecommended; -1 on the tabs of goods
  int id = 0;
  records::PaymentType seenAs = records::PaymentType::NONE;  // NONE: it is never new

  std::string name;
  bool isLongName = false;  // set in two lines
  std::string icon;         // an address
  std::string ribbon;
  bool isBargain = false;  // the ribbon tells per cent
  std::string deadline;
  bool endsToday = false;
  std::string remaining;
  int price = 0;
  Currency currency = Currency::JEWELS;
  std::optional<Jewels> jewels;
  bool hasInfo = false;
  bool isLocked = false;  // for members, and the player is none

  records::ShopCheckFlag Flag() const { return {seenAs, id}; }

  static PriceTag OfGoods(const MPaymentItemOne& goods);
  static PriceTag OfPack(const MPaymentOne& pack);
  static PriceTag OfMembersPack(const MPaymentOne& pack);
  static PriceTag OfPackInWindow(const MPaymentOne& pack);
  static PriceTag OfCard(const MPaymentCardOne& card);
  // What is no longer to be had keeps its place, without a count.
  static PriceTag OfRecommended(const MPaymentRecommendedOne& entry, bool isToBeHad);
};

std::string GetEndDateLabel(const std::optional<Date>& end);

}  // namespace game
