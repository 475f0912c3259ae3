// Where the parts of a waist-up lie on its canvas.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"

namespace game {

struct JsonSkeletonData {
  float width = 0, height = 0;
  std::string images;
};

// A part's middle, seen from the middle of the canvas.
struct JsonData {
  std::string name;
  float x = 0, y = 0;
  int width = 0, height = 0;
};

struct JsonChara {
  JsonSkeletonData skeleton;
  engine::OrderedMap<std::string, JsonData> parts;  // "body", "e0", ... "acce5_headgear"

  static std::optional<JsonChara> Parse(std::string_view text);  // none for a damaged text
};

}  // namespace game
