// One value of one part over the length of a state.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/base/Geometry.h"

namespace engine {

struct AnimationKey {
  float seconds = 0;
  Vec4 value{0};          // as many numbers as the field has
  std::string text;       // of pictures and other fields that are no numbers; these jump
  Ease ease = Ease::OUT;  // on the way to this key
};

struct AnimationTrack {
  std::string part;                // a path from the animator's node; empty for the node itself
  std::string field;               // "y", "alpha", "picture", or a component's own: "Blur.size"
  std::vector<AnimationKey> keys;  // by time; never empty

  Vec4 At(float seconds) const;  // before the first key its value, after the last one that of the last
  const std::string& TextAt(float seconds) const;
};

}  // namespace engine
