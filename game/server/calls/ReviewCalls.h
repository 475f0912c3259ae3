#pragma once

#include "game/server/DBConnect.h"

namespace game {

struct DBConnect::Surveys {
  int survey_id = 0;
  std::int64_t enddt = 0;  // unix seconds
};

}  // namespace game
