// What the shop's rules ask about the player.
#pragma once

#include <cstdint>

#include "engine/base/Callable.h"
#include "game/util/Date.h"

namespace game {

struct ShopPurchases {  // of one of the goods
  int cnt = 0;          // ever
  int m_cnt = 0;        // this month
  int d_cnt = 0;        // today
};

struct ShopPlayer {
  std::int64_t game_start_time = 0;  // unix seconds, as the next two are
  // When it began for the player, and when the player reached the rank; below 1: not.
  engine::Callable<std::int64_t(int campaign_id)> CheckCampaign;
  engine::Callable<std::int64_t(int rank)> GetRankUpTime;
  engine::Callable<ShopPurchases(int goods_id)> GetItemShop;

  Date GetStartTimePlus_N_Day(int days) const { return CalendarDate(game_start_time) + days * Date::DAY; }
  static Date CalendarDate(std::int64_t unix_seconds) { return Date(unix_seconds + Date::JAPANESE_TIMEZONE); }
};

}  // namespace game
