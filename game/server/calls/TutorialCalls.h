/*
 * Plain records for calls that hand over cards, presents and the result of a draw; the reply alone
 * is read from JSON, by its constructor.
 */
#pragma once

#include "game/server/DBConnect.h"

namespace game {

struct DBConnect::PushMultiCardsOne {
  int m_cdid = 0;
  int m_cdlv = 0;
};

// A present for the present box.
struct DBConnect::TutorialPushGiftOne {
  int type = 0;
  int itemID = 0;
  int itemQty = 0;
  std::string comment;
};

struct DBConnect::TutorialRunGachaList {
  struct TutoLimitOverItems {
    int id = 0;
    int qty = 0;
  };
  struct TutoDropList {
    int cdid = 0, newcd = 0;
    int itid = 0, itqty = 0;
  };
  struct TutoLimitOverList {
    int slid = 0, cdid = 0;
    int bflmov = 0, aflmov = 0;
    int isNew = 0;
  };
  // Explicit, so a JSON object never turns into a reply unasked.
  explicit TutorialRunGachaList(const JSON2Object& json);

  int pgem = 0, fgem = 0, frpt = 0;
  List<TutoLimitOverItems> items;
  List<TutoDropList> tutoDropList;
  List<TutoLimitOverList> tutoLimitOverList;
};

}  // namespace game
