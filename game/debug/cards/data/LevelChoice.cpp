/*
 * Steps a level and its experience within a table of needs, and fills a lesson with items. Both
 * step functions limit their input first and leave it to Carried to bring level and experience
 * back into agreement, while Held cuts the excess off instead of carrying it.
 */
#include "game/debug/cards/data/LevelChoice.h"

#include <algorithm>

namespace game::cardtools {
namespace {

// With 100 needed for each level, level 3 with 250 becomes level 5 with 50, and level 3 with -30
// becomes level 2 with 70. Borrowing below level 1 ends at level 1 with 0, and the last level
// holds no experience.
Growth Carried(Growth growth, const NextExp& next) {
  const int last = LastLevel(next);
  while (growth.level < last && growth.exp >= next(growth.level)) growth.exp -= next(growth.level++);
  while (growth.exp < 0) {
    if (--growth.level < 1) return {};
    growth.exp += next(growth.level);
  }
  if (growth.level >= last) growth.exp = 0;
  return growth;
}

}  // namespace

int LastLevel(const NextExp& next) {
  // An empty table gives level 1, and LEVEL_LIM ends the search in a table without a 0.
  int level = 1;
  while (level < LEVEL_LIM && next(level) > 0) ++level;
  return level;
}

Growth StepLevel(Growth from, int step, const NextExp& next) {
  return Carried({std::clamp(from.level + step, 1, LastLevel(next)), from.exp}, next);
}

Growth StepExp(Growth from, int step, const NextExp& next) {
  return Carried({from.level, std::min(from.exp + step, EXP_LIM)}, next);
}

Growth Held(Growth wanted, const NextExp& next) {
  const int last = LastLevel(next);
  // With a need of 100, a wanted 250 becomes 99, so the level stays as chosen.
  return wanted.level >= last ? Growth{last, 0}
                              : Growth{wanted.level, std::min(wanted.exp, next(wanted.level) - 1)};
}

int ExpBetween(int from, int to, const NextExp& next) {
  int sum = 0;
  for (int level = from; level < to; ++level) sum += next(level);
  return sum;
}

Lesson LessonFor(int exp, bool isOver, const std::vector<Row<MItem::One>>& items) {
  Lesson lesson;
  for (const Row<MItem::One>& item : items) {
    if (!item) continue;
    const int rest = exp - lesson.exp;
    // Each item sees what the ones before it left, so the order of the list matters. For 1250 with
    // items worth 1000 and 100 the counts are 1 and 2, and `isOver` makes the second 3, which
    // gives 1300. Items worth nothing are kept out of the division.
    int count = item->compose_exp > 0 ? rest / item->compose_exp : 0;
    if (isOver && item == items.back() && rest > 0) ++count;
    if (count < 1) continue;
    lesson.items.Set(item->item_id, count);
    lesson.exp += item->compose_exp * count;
    lesson.money += item->compose_cost * count;
  }
  return lesson;
}

}  // namespace game::cardtools
