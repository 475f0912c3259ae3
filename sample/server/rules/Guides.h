// The first run and the guides of single features. What the player does under guidance moves a guide on with
// the same call.
#pragma once

#include "sample/server/Calls.h"

namespace sample {

// To the step that the request names ("tutchn", "tutstep"), if it names one.
void MoveGuide(Call& call);

}  // namespace sample
