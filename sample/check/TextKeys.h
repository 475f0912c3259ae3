// Looks for keys of texts and constants that MUtility.h spells out and the built-in table lacks. All other
// accessors are made from the table, so a missing one does not compile.
#pragma once

#include "sample/check/Report.h"

namespace sample {

void CheckTextKeys(Report& report);

}  // namespace sample
