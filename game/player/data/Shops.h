// What the player has bought, and what the store knows of reviews.
#pragma once

#include <optional>
#include <set>

#include "game/util/Date.h"

namespace game {

namespace Util {
// When the player may be asked for a review.
enum class StoreReviewType { NONE = 0, TUTORIAL_STORY = 1, COMEBACK_LOGIN = 2, AFTER_BATTLE = 3 };
}  // namespace Util

namespace records {

// How often goods or packs of jewels were bought: ever, this month, today.
struct ShopBuyInfo {
  int id = 0;
  int cnt = 0, m_cnt = 0, d_cnt = 0;
  bool isActive = false;          // on sale
  std::optional<Date> FirstTime;  // in the month and on the day that are counted
};

// A pass for a number of days that is on offer.
struct ShopCardInfo {
  int Id = 0;
  int DaysCount = -1;             // still to be received; below 0 while the player holds none
  std::optional<Date> ResetTime;  // when it can be bought again
};

struct StoreReviewInfo {
  std::optional<Date> LastCalled;  // by the calendar clock
  std::set<Util::StoreReviewType> CallableTypes;
  std::set<Util::StoreReviewType> CalledTypes;

  void Reset() { *this = {}; }
};

// Draw points that the server has added since the last visit to the home screen.
struct DistributedGachaPoint {
  int id = 0;  // of the gacha
  int pt = 0;
};

}  // namespace records
}  // namespace game
