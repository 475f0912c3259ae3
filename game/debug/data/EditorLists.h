// What the editors of the debug menu list, and in which order.
#pragma once

#include <string_view>
#include <vector>

#include "game/event/data/MEventSchedule.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/master/data/MItem.h"

namespace game::EditorLists {

// A step up stops at `most`, one down at `least`.
int Stepped(int value, int step, int least, int most);

// --- Items ---

// Items without a kind of their own are told apart by their ids.
enum class OtherItemType { BIRTHDAY_PT = 0, BIRTHDAY_ITEM = 1, EVENT_ITEM = 2, BINGO_PT = 3, OTHER = 4 };
inline constexpr int OTHER_KIND = 0;

bool IsEventTicket(int item_id);
bool IsEventPoint(int item_id);
OtherItemType OtherTypeOf(const MItem::One& item);
std::vector<Row<MItem::One>> ItemsOfTab(const MItem& items, int kind, OtherItemType other);

// --- Draw points ---

enum class GachaType { ALL = 0, NOW = 1, BIRTHDAY = 2, EVENT = 3, OTHER = 4 };

struct CeilingCard {
  static constexpr int NO_RATE = -1;
  int card_id = 0, rarity = 0;
  int points = NO_RATE;
};

std::vector<int> CeilingCases(const MGachaGoods& goods, const MGachaCase& cases, GachaType filter,
                              const Date& now);
std::vector<CeilingCard> CeilingCards(const MGachaCase::One& gacha, const MGachaDrop& drops);

// --- Events and friends ---

bool IsRunning(const MEventSchedule::One& run, const Date& now);  // both ends count
// By their first days, in a ring that begins near today.
std::vector<Row<MEventSchedule::One>> FromToday(std::vector<Row<MEventSchedule::One>> runs, const Date& now);

std::string_view BonusRankLabel(int friendCount);

}  // namespace game::EditorLists
