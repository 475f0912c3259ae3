// Values over the life of a particle, written as keys "time value [ease]" parted by commas; time runs from 0
// to 1.
#pragma once

#include <string_view>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/base/Geometry.h"

namespace engine {

struct LifeKey {
  float seconds = 0;
  Vec4 value{1};
  Ease ease = Ease::LINEAR;
};

struct LifeCurve {
  std::vector<LifeKey> keys;  // none counts as 1
  float At(float time) const;
  static bool Parse(std::string_view text, LifeCurve& curve);
};

struct ColorCurve {
  std::vector<LifeKey> keys;  // none counts as white
  Color At(float time) const;
  static bool Parse(std::string_view text, ColorCurve& curve);
};

}  // namespace engine
