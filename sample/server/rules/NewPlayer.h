#pragma once

#include "sample/server/Turn.h"

namespace sample {

void BeginPlayer(const Turn& turn);  // gives a new player what every account begins with

}  // namespace sample
