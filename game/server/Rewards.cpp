/*
 * Reads what the player was given out of replies. Most of these records hold columns, not rows:
 * each vector takes one key from every object of the same list, so the values at one index belong
 * together and the vectors have equal lengths. Sorting or filtering one vector alone would break
 * that match.
 */
#include "game/server/calls/Rewards.h"

#include "game/server/ReplyLists.h"

namespace game {

DBConnect::Items::Items(const JSON2Object& json)
    : id(ReadColumn(json, "items", "id")), qty(ReadColumn(json, "items", "qty")) {}

DBConnect::DropList::DropList(const JSON2Object& json)
    : cdid(ReadColumn(json, "dropList", "cdid")),
      newcd(ReadColumn(json, "dropList", "newcd")),
      itid(ReadColumn(json, "dropList", "itid")),
      itqty(ReadColumn(json, "dropList", "itqty")),
      mny(ReadColumn(json, "dropList", "mny")) {}

DBConnect::LimitOverList::LimitOverList(const JSON2Object& json)
    : slid(ReadColumn(json, "limitOverList", "slid")),
      cdid(ReadColumn(json, "limitOverList", "cdid")),
      bflmov(ReadColumn(json, "limitOverList", "bflmov")),
      aflmov(ReadColumn(json, "limitOverList", "aflmov")),
      isNwe(ReadColumn(json, "limitOverList", "new")) {}

DBConnect::LimitOverItems::LimitOverItems(const JSON2Object& json)
    : id(ReadColumn(json, "limitOverItems", "id")), qty(ReadColumn(json, "limitOverItems", "qty")) {}

// Both kinds of card share this layout, and the flag only picks the list. Each object has an items
// list of its own, which Items reads, so items[i] and cnt[i] belong to cdid[i].
DBConnect::limitOverItemInfos::limitOverItemInfos(const JSON2Object& json, bool isAssistCard) {
  const char* const key = isAssistCard ? "assistCardLimitOverItemInfos" : "limitOverItemInfos";
  cdid = ReadColumn(json, key, "cdid");
  cnt = ReadColumn(json, key, "cnt");
  items = ReadList<Items>(json, key);
}

DBConnect::TotalItem::TotalItem(const JSON2Object& one) : id(one.getInt("id")), addup(one.getInt("addup")) {}

}  // namespace game
