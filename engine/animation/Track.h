// One value of one part over the length of a state.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/base/Geometry.h"

namespace engine {

enum class Animated {
  X,  // of a rectangle from its anchors, of other nodes in their parent
  Y,
  Z,
  POSITION,
  TURN,  // degrees about z
  ANGLES,
  SCALE,
  SCALE_X,
  SCALE_Y,
  WIDTH,
  HEIGHT,
  SIZE,
  ALPHA,  // of the part's canvas group if it has one, else of what it shows
  COLOR,
  ACTIVE,
  PICTURE,
  OWN,  // a number field of one of its components
};

struct AnimationKey {
  float seconds = 0;
  Vec4 value{0};          // as many numbers as the field has
  std::string picture;    // its path; these and ACTIVE jump
  Ease ease = Ease::OUT;  // on the way to this key
};

struct AnimationTrack {
  std::string part;  // a path from the animator's node; empty for the node itself
  Animated field = Animated::X;
  std::string component, own;  // of OWN: "Blur" and "size"
  int numbers = 1;
  std::vector<AnimationKey> keys;  // by time; never empty
};

}  // namespace engine
