// Presents that the server has handed over: what they change, and what there is to show of them.
//
//   ReceivedGifts gifts;
//   co_await gifts.Apply(ReceiveGiftsList(connect->m_ResponseJson), slots);
//   // the present box then plays gifts.reveals, dialogDrawList and linkSkillLevels, in this order
#pragma once

#include <set>
#include <vector>

#include "engine/base/Living.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"
#include "game/server/calls/Rewards.h"

namespace game {

class TrainingElemBase;

// The reply of the calls that receive presents. Amounts are what the player has now.
struct ReceiveGiftsList {
  explicit ReceiveGiftsList(const JSON2Object& json);

  std::vector<DBConnect::limitOverList> limitOverLists_, assistCardLimitOverLists_;
  // What came in place of cards that cannot bloom any further.
  std::vector<DBConnect::limitOverItems> limitOverItems_, assistCardLimitOverItems_;
  DBConnect::limitOverItemInfos limitOverItemInfos, assistCardLimitOverItemInfos;
  int mny = 0, fgem = 0, pgem = 0, frpt = 0;
  int stsc = 0;
  std::int64_t stscu = 0;
  int missionCount = 0;
  DBConnect::Items items;
  std::vector<int> unreceivedId;  // presents that the server has kept
};

// What the result window shows of cards that have bloomed or turned into items.
struct DialogDrawList {
  struct DrawOne {
    int card_id = 0;
    int num = 0;                                    // copies that turned into items ...
    engine::OrderedMap<int, int> itemNum;           // ... and how many of which
    int before_blooming_val = 0, blooming_val = 0;  // how far it had bloomed, and has now
    bool isAssist = false;
  };
  engine::OrderedMap<int, DrawOne> drawOnes;  // by card
};

class ReceivedGifts : public engine::Living {
 public:
  struct Reveal {
    static constexpr int FULL_BLOOM = 100;  // before and after: the copy turned into items

    int card_id = 0;
    bool is_new = false;
    int before = 0, after = 0;  // bloomings
  };

  // Places in the present box. Those that are in no list stay there, as the refused ones do.
  std::vector<int> received;
  std::vector<int> blooming;  // cards that the player had already
  std::vector<int> refused;

  std::vector<Reveal> reveals;
  DialogDrawList dialogDrawList;
  engine::OrderedMap<int, int> linkSkillLevels;  // gained, by skill

  // `slots` are the places that were asked for, in this order.
  engine::Step Apply(ReceiveGiftsList reply, std::vector<int> slots);

 private:
  void TakeCard(int slot, int card_id, const ReceiveGiftsList& reply);
  void TakeAssistCard(int slot, int card_id, const ReceiveGiftsList& reply);
  void Bloom(TrainingElemBase* card, const DBConnect::limitOverList& entry, bool isAssist);
  void DrawItems(const DBConnect::limitOverItemInfos& infos, bool isAssist);

  engine::OrderedMap<int, int> m_Tally;  // how far each card has bloomed before its next copy
  std::set<int> m_NewAssistCards;
};

}  // namespace game
