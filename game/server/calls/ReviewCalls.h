#pragma once

#include "game/server/DBConnect.h"

namespace game {

struct DBConnect::Surveys {
  int survey_id = 0;
  int enddt = 0;  // unix seconds
};

}  // namespace game
