// A level with its experience, as a tester steps them, and the lessons that lead there.
#pragma once

#include <functional>
#include <vector>

#include "game/master/data/MItem.h"

namespace game::cardtools {

inline constexpr int LEVEL_LIM = 105, EXP_LIM = 99999;

struct Growth {
  int level = 1, exp = 0;
  auto operator<=>(const Growth&) const = default;
};
using NextExp = std::function<int(int level)>;  // from that level to the next; 0 ends the table

int LastLevel(const NextExp& next);  // of the table

// Experience is carried into the level, and borrowed from it.
Growth StepLevel(Growth from, int step, const NextExp& next);
Growth StepExp(Growth from, int step, const NextExp& next);
Growth Held(Growth wanted, const NextExp& next);  // with no more experience than the level can hold
int ExpBetween(int from, int to, const NextExp& next);

struct Lesson {
  engine::OrderedMap<int, int> items;
  int exp = 0, money = 0;
};
// Each item in turn as often as it fits. `isOver`: what is left for the last one gets one more of it.
Lesson LessonFor(int exp, bool isOver, const std::vector<Row<MItem::One>>& items);

}  // namespace game::cardtools
