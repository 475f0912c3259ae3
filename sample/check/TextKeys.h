// Looks for keys of texts and constants that the code spells out and the built-in table lacks. Accessors are
// made from the table, so a missing one does not compile; a key in quotes does.
#pragma once

#include "sample/check/Report.h"

namespace sample {

void CheckTextKeys(Report& report);

}  // namespace sample
