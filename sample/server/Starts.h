#pragma once

namespace sample {

// The steps of the first run at which world and player are worth a look: each has a start "step-N".
inline constexpr int START_STEPS[] = {0,   10,   100,  310,  320,  402,  501,  601,  710,  900,  950,
                                      990, 1020, 1110, 1300, 1610, 1620, 1720, 1730, 1801, 1900, 2000};

}  // namespace sample
