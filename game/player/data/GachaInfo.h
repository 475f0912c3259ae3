// What the player has drawn since the list of draws came, and the points of each gacha.
#pragma once

#include "game/util/Date.h"

namespace game {

class GachaInfo {
 public:
  GachaInfo(int goods_id, int gacha_id, const Date& day, int count)
      : id(goods_id), Gachaid(gacha_id), GetDay(day), LimitCnt(count) {}

  int id = 0;  // of the goods
  int Gachaid = 0;
  Date GetDay;       // of the last draw, by the device's clock
  int LimitCnt = 0;  // counted against the goods' limit
};

class GachaCaseInfo {
 public:
  GachaCaseInfo(int gacha_id, int points) : ceilpts(points), gacha_id(gacha_id) {}

  int ceilpts = 0;  // towards a card of one's choice
  int gacha_id = 0;
};

}  // namespace game
