// Values over the life of a particle, written as "time value" pairs parted by commas; time runs from 0 to 1.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

struct LifeCurve {
  std::vector<std::pair<float, float>> keys;  // by time; straight lines between them; none counts as 1
  float At(float time) const;
  static bool Parse(std::string_view text, LifeCurve& curve);
};

struct ColorCurve {
  std::vector<std::pair<float, Color>> keys;  // none counts as white
  Color At(float time) const;
  static bool Parse(std::string_view text, ColorCurve& curve);
};

}  // namespace engine
