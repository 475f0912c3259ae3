// How a value goes from one key to the next.
#pragma once

#include <optional>
#include <string_view>

namespace engine {

enum class Ease {
  LINEAR,
  HOLD,  // stays, and jumps at the next key
  IN,    // cubic, as the two below
  OUT,
  IN_OUT,
  IN_QUAD,
  OUT_QUAD,
  IN_OUT_QUAD,
  IN_OUT_SINE,
  IN_BACK,
  OUT_BACK,  // a little too far, then back
};

float Eased(Ease ease, float part);  // 0 and 1 stay what they are; outside of them the part is clamped
// "linear", "hold", "in", "out", "in-out", "in-quad", "out-quad", "in-out-quad", "sine", "in-back",
// "out-back"
std::optional<Ease> FindEase(std::string_view name);

}  // namespace engine
