// How often a lesson is a great success, and how much more it teaches then.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// One set of rates for lessons. The experience factors are whole thousandths: 1500 means one and a
// half times.
struct MPracticeInfoOne {
  int id = 0;
  int magnification = 0;  // of the experience, in thousandths
  int probability = 0;
  int event_normal_magnification = 0;
  int event_magnification = 0;
  int event_probability = 0;
  // Kept as plain text. GetExp looks neither at these nor at event_flag, so its caller has to
  // decide whether an event is on.
  std::string event_start_time, event_end_time;
  bool event_flag = false;
  int voluntary_magnification1 = 0, voluntary_probability1 = 0;
  int voluntary_magnification2 = 0, voluntary_probability2 = 0;

  static void Columns(ColumnList<MPracticeInfoOne>& columns) {
    using One = MPracticeInfoOne;
    columns("id", &One::id)("magnification", &One::magnification)("probability", &One::probability);
    columns("event_normal_magnification", &One::event_normal_magnification);
    columns("event_magnification", &One::event_magnification)("event_probability", &One::event_probability);
    columns("event_start_time", &One::event_start_time)("event_end_time", &One::event_end_time);
    columns.Flag("event_flag", &One::event_flag);
    columns("voluntary_magnification1", &One::voluntary_magnification1);
    columns("voluntary_probability1", &One::voluntary_probability1);
    columns("voluntary_magnification2", &One::voluntary_magnification2);
    columns("voluntary_probability2", &One::voluntary_probability2);
  }
};

class MPracticeInfo : public KeyedTable<MPracticeInfo, MPracticeInfoOne, &MPracticeInfoOne::id> {
 public:
  using One = MPracticeInfoOne;
  static constexpr int SUCCESS = 1, GREAT_SUCCESS = 2;

  // The first row is the one GetExp works with; null when the table is empty.
  Row<One> GetTopOne() const { return dict.IsEmpty() ? nullptr : dict.At(0).second; }
  // What a lesson of `exp` teaches; -1 for another result.
  int GetExp(int exp, int result, bool isEvent) const {
    const Row<One> top = GetTopOne();
    // A plain success outside an event teaches `exp` unchanged and needs no row. During an event
    // it falls back to the same when the table is empty.
    if (result == SUCCESS && (!isEvent || !top)) return exp;
    // A great success has no such fallback: without a row it gives -1, like an unknown result.
    if ((result != SUCCESS && result != GREAT_SUCCESS) || !top) return -1;
    // `top` is known to exist from here on. A factor of 1500 turns 300 experience into 1500 * 300
    // / 1000 = 450.
    const int factor = result == SUCCESS ? top->event_normal_magnification
                       : isEvent         ? top->event_magnification
                                         : top->magnification;
    return ToInt(static_cast<float>(factor) * static_cast<float>(exp) / 1000);
  }
};

}  // namespace game
