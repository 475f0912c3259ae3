/*
 * Builds held items and gifts with their end dates on the calendar clock, and tells when an item
 * has run out, by its own date or by its master row.
 */
#include "game/player/HaveItem.h"

#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/GiftItem.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {

HaveItem::HaveItem(int item_id, int num, const std::optional<Date>& limit)
    : item_id(item_id), num(num), limit(limit.value_or(Util::PERMANENT_MEAN_TIME)) {}

bool HaveItem::IsExpire() const {
  if (limit && !Util::IsPermanentMeanDate(limit) && *limit < Util::JapaneseDate()) return true;
  const Row<MItem::One> row = MasterData::Find(&MasterData::mItem, item_id);
  return row && row->IsExpire();
}

// An absent limit must stay absent through the time zone shift, so that HaveItem can put the
// permanent date in its place.
GiftItem::GiftItem(int type, int item_id, int num, std::string_view comment, const std::optional<Date>& limit,
                   const Date& get_time)
    : HaveItem(item_id, num, limit ? std::optional(*limit + Date::JAPANESE_TIMEZONE) : std::nullopt),
      type(type),
      comment(Util::ParseNumberTag(comment, "<#>", "</#>")),
      getTime(get_time + Date::JAPANESE_TIMEZONE) {}

}  // namespace game
