// The parts of replies that hand out cards and items. The lists of one record belong together: the same index
// stands for the same thing in each.
#pragma once

#include "game/server/DBConnect.h"

namespace game {

struct DBConnect::Items {
  explicit Items(const JSON2Object& json);

  List<int> id, qty;  // how many the player has now
};

// What was drawn: a card, an item or money.
struct DBConnect::DropList {
  explicit DropList(const JSON2Object& json);

  List<int> cdid, newcd;  // newcd above 0: the player's first
  List<int> itid, itqty;
  List<int> mny;
};

// Cards that were given, and how far they had bloomed before and after.
struct DBConnect::LimitOverList {
  explicit LimitOverList(const JSON2Object& json);

  List<int> slid, cdid;
  List<int> bflmov, aflmov;
  List<int> isNwe;
};

// What came in place of cards that cannot bloom any further.
struct DBConnect::LimitOverItems {
  explicit LimitOverItems(const JSON2Object& json);

  List<int> id, qty;
};
struct DBConnect::limitOverItemInfos {
  limitOverItemInfos(const JSON2Object& json, bool isAssistCard);

  List<int> cdid, cnt;
  List<Items> items;
};

struct DBConnect::TotalItem {
  explicit TotalItem(const JSON2Object& one);

  int id = 0;
  int addup = 0;  // how many the player ever got
};

struct DBConnect::Drops {
  int cdid = 0;
  int itid = 0, itqty = 0;
  int mny = 0;
};
struct DBConnect::limitOverItems {
  int itemID = 0;
  int itemQty = 0;
};
struct DBConnect::limitOverList {
  int slotID = 0, cardID = 0;
  int beforeLimitOver = 0, afterLimitOver = 0;
  int isNew = 0;
};

}  // namespace game
