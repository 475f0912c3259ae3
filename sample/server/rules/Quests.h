#pragma once

#include "sample/server/Turn.h"

namespace sample {

class Gains;

// As if the player had cleared it, with what the first clear pays.
void ClearOnce(const Turn& turn, Gains& gains, int quest_id);

}  // namespace sample
