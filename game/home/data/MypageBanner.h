// Banners of the home screen: small ones in a strip, big ones in a window once after signing in.
#pragma once

#include <cstdint>

#include "game/util/Table.h"

namespace game {

struct MypageBannerOne {
  int banner_id = 0;
  std::string banner_name;  // the picture's address
  int jump = 0;             // a MypageBanner::Jump
  std::string val;          // what the jump needs to know
  // Without an end a banner never shows.
  Date start_time{std::int64_t{0}}, end_time{std::int64_t{0}};
  std::int64_t start_time_val = 0, end_time_val = 0;  // unix seconds; 0 for an empty field
  int campaign = 0;                                   // 0 or less: of none
  bool is_big = false;
  int sort_id = 0;

  static void Columns(ColumnList<MypageBannerOne>& columns);
};

class MypageBanner : public KeyedTable<MypageBanner, MypageBannerOne, &MypageBannerOne::banner_id> {
 public:
  using One = MypageBannerOne;

  struct Jump {
    static constexpr int GACHA = 1, EVENT = 2, NOTICE = 3, MISSION = 4, QUEST_GOTOCHI_TOP = 5,
                         QUEST_GOTOCHI = 6, SHOP_TOP = 7, DIA_TOP = 8, SHOP = 9, DIA = 10, QUEST_TOP = 11,
                         MEMBERTOP = 12, QUEST_MAIN = 13, CHANGE_CHAPTER = 14, PRACTICE_MEMBER = 15,
                         BROWSER = 16, SKILLROAD = 17, MEMBER_GIFT = 18, OPEN_LUCKY_BAG = 19;
  };
  struct ShopJump {  // the `val` of banners that lead to the shop
    static constexpr int RECOMMEND = 1, DIA = 2, SET = 3, ITEM = 4, PASS = 5;
  };

  // Those that show now, in their order. Neither end counts.
  std::vector<Row<One>> GetOpenBanner() const;
  std::vector<Row<One>> GetOpenBigBanner() const;
};

}  // namespace game
