// When anything in the trade shop opens or closes: counts that were fetched before such a moment are stale.
#pragma once

#include <vector>

#include "game/util/Date.h"

namespace game {

struct TradeDates {
  std::vector<Date> m_StartDateList, m_EndDateList;

 protected:
  void ReadDates(const auto& rows) {
    for (const auto& [id, one] : rows) {
      if (one->start_date) m_StartDateList.push_back(*one->start_date);
      if (one->end_date) m_EndDateList.push_back(*one->end_date);
    }
  }
};

}  // namespace game
