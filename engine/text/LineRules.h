// Where a line may end.
#pragma once

namespace engine::text {

// Chinese and Japanese texts break between any two signs, but closing marks never begin a line and opening
// ones never end it. Other scripts break at blanks. A no-break space holds both sides together.
bool MayBreakBetween(char32_t left, char32_t right);

}  // namespace engine::text
