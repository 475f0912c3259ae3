/*
 * Brings angles into one turn and finds points on a quadratic Bézier curve.
 */
#include "game/util/Maths.h"

#include <algorithm>

namespace game::Util {

// The remainder keeps the sign of the angle: -90 becomes 270, 720 becomes 360.
float InRangeDegree360(float degrees) {
  const float rest = std::fmod(degrees, 360.0f);
  if (rest < 0) return rest + 360;
  return rest == 0 && degrees > 0 ? 360 : rest;
}

Vec3 GetPoint(Vec3 start_pos, Vec3 comp_pos_1, Vec3 target_pos, float t) {
  t = std::clamp(t, 0.0f, 1.0f);
  return glm::mix(glm::mix(start_pos, comp_pos_1, t), glm::mix(comp_pos_1, target_pos, t), t);
}

}  // namespace game::Util
