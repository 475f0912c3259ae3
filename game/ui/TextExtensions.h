// Names and numbers of any length in a place of fixed width.
#pragma once

#include <string_view>

#include "engine/ui/Label.h"

namespace game::TextExtensions {

// Narrows the signs when the text is wider than the label, which then fills its place.
void SetScaledText(engine::Label& label, std::string_view text);

}  // namespace game::TextExtensions
