// What a draw has brought: read from a reply, or drawn here in the first run.
#pragma once

#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/util/JSON2.h"

namespace game::recruit {

inline constexpr int NO_CARD_RARITY = 100;
inline constexpr int BEYOND_BLOOM = 100;  // the blooming of a copy that has turned into items

struct GetGacha {
  int prize_id = 0;  // only in the first run
  int card_id = 0;
  int item_id = 0, item_num = 0;
  int mny = 0;
  int rare = NO_CARD_RARITY;
  int bloomin = 0;        // of the card, after this copy
  bool new_open = false;  // this copy is the player's first
  bool to_giftbox = false;
};

// The same as the show and the result need it.
struct GachaCard {
  int card_id = 0;
  bool is_new = false;
  int item_id = 0, item_num = 0;
  bool new_open = false, to_giftbox = false;
  int mny = 0;
  int prize_id = 0;
  int BloomingVal = 0;
};

// Passes over what no table knows.
std::vector<GetGacha> ReadDropList(const JSON2Object& reply, bool takesMoney);
// A reply tells of each card only where it began and how far it came: its copies count on from there, and
// those beyond have turned into items.
void CountBlooms(std::vector<GetGacha>& prizes, int card_id, int before, int after, bool isNew);
void MarkBeyondBloom(std::vector<GetGacha>& prizes, int card_id);
std::vector<GachaCard> ResultCardsOf(const std::vector<GetGacha>& prizes);

// Seven R, two SR and an SSR in any order. Empty when a table lacks the rows for that.
std::vector<GetGacha> DrawFirstRun(int gacha_id);
// As it would be if the player kept them; `start_blooming` gets how far each card is now.
std::vector<GachaCard> ForeseeResultCards(std::vector<GetGacha>& prizes,
                                          engine::OrderedMap<int, int>& start_blooming);

}  // namespace game::recruit
