#pragma once

#include "game/server/calls/GiftCalls.h"

namespace game {

// How often goods were bought: ever, this month, today.
struct DBConnect::Gdscnts {
  int id = 0;
  int tol = 0, mon = 0, day = 0;
};

struct DBConnect::GetGemGoodsListReceive {
  explicit GetGemGoodsListReceive(const JSON2Object& json);

  List<int> gdsids;  // on sale
  List<Gdscnts> gdscnts;
  List<int> rcmdids;                               // recommended
  engine::OrderedMap<int, std::int64_t> ranktime;  // when the player reached each rank, unix seconds
};

// What is sold for real money.
struct DBConnect::GetGemLineUpReceive {
  struct Card {
    int id = 0;
    int days = -1;             // still to be received
    std::int64_t resetdt = 0;  // when it can be bought again, unix seconds; 0: now
  };
  explicit GetGemLineUpReceive(const JSON2Object& json);

  List<int> lineUps;  // packs of jewels
  List<Gdscnts> gdscnts;
  List<Card> cards;  // passes for a number of days
};

struct DBConnect::BuyGemGoodsRecevie {
  struct Items {
    int id = 0;
    int qty = 0;
  };
  struct Itemaddups {
    int id = 0;
    int addup = 0;
  };
  explicit BuyGemGoodsRecevie(const JSON2Object& json);

  int pgem = 0, fgem = 0, mny = 0, frpt = 0;
  List<Items> items;
  List<Itemaddups> itemaddups;
  List<int> avatarIDs, musicIDs, posterIDs;
};

// A pass that the player holds. Times are unix seconds.
struct DBConnect::SubscriptionList {
  struct bnf {
    int id = 0;
    int cnt = 0;  // how often it was used
    void AddCnt(int num) { cnt += num; }
  };
  explicit SubscriptionList(const JSON2Object& one);

  int gdsid = 0;
  std::int64_t opndt = 0, lmdt = 0;
  std::int64_t usinglmdt = 0;     // the end of the time that is paid for
  std::int64_t nextmonbnfdt = 0;  // when the benefits of the next month begin
  List<bnf> bnfs;
};

struct DBConnect::CheckSubscriptionLoginBenefitList {
  struct benefitList {
    int id = 0;
  };
  using gifts = SendReceiveGifts;
  explicit CheckSubscriptionLoginBenefitList(const JSON2Object& json);

  List<benefitList> benefitLists;
  List<gifts> itemList;
};

struct DBConnect::CheckSubscriptionStaminaBenefitList {
  struct benefitList {
    int id = 0;
    int cnt = 0;
  };
  explicit CheckSubscriptionStaminaBenefitList(const JSON2Object& json);

  List<benefitList> benefitLists;
};

struct DBConnect::SubscriptionStatusList {
  struct SubscriptionStatus {
    int gdsid = 0;
    bool expire = false;
    bool renew = false;  // goes on by itself
  };
  explicit SubscriptionStatusList(const JSON2Object& json);

  List<SubscriptionStatus> sbscstatList;
};

}  // namespace game
