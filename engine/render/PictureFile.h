// What the start of a picture file tells.
#pragma once

#include <optional>
#include <string_view>

namespace engine {

struct PictureSize {
  int width = 0, height = 0;
};

inline constexpr std::size_t PNG_HEADER_SIZE = 33;
// None for what is no PNG, or one of a size that `DecodePicture` refuses.
std::optional<PictureSize> SizeOfPng(std::string_view header);

}  // namespace engine
