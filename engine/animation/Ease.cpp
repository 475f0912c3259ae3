/*
 * Turns the linear part of the way between two keys into an eased one. Rising holds the curves
 * that start slowly; Mirrored and Doubled derive the out and in-out shapes from them, so the
 * cubic, quadratic and back families need one formula each. Names are looked up in a table.
 */
#include "engine/animation/Ease.h"

namespace engine {
namespace {

constexpr float OVERSHOOT = 1.70158f;  // ten per cent beyond the goal

constexpr std::pair<std::string_view, Ease> NAMES[] = {
    {"linear", Ease::LINEAR},
    {"hold", Ease::HOLD},
    {"in", Ease::IN},
    {"out", Ease::OUT},
    {"in-out", Ease::IN_OUT},
    {"in-quad", Ease::IN_QUAD},
    {"out-quad", Ease::OUT_QUAD},
    {"in-out-quad", Ease::IN_OUT_QUAD},
    {"sine", Ease::IN_OUT_SINE},
    {"in-back", Ease::IN_BACK},
    {"out-back", Ease::OUT_BACK},
};

float Rising(Ease ease, float t) {
  switch (ease) {
    case Ease::IN:
      return t * t * t;
    case Ease::IN_QUAD:
      return t * t;
    case Ease::IN_BACK:
      // Below 0 until t reaches about 0.63, which is the swing backwards before the start.
      return t * t * ((OVERSHOOT + 1) * t - OVERSHOOT);
    default:
      return t;
  }
}

float Mirrored(Ease rising, float t) {
  return 1 - Rising(rising, 1 - t);
}

// The rising curve at half size, then its mirror image: cubic gives 0.0625 at 0.25 and 0.9375 at
// 0.75.
float Doubled(Ease rising, float t) {
  return t < 0.5f ? Rising(rising, t * 2) / 2 : 0.5f + Mirrored(rising, t * 2 - 1) / 2;
}

}  // namespace

float Eased(Ease ease, float part) {
  // Written as a negation so that NaN also ends here.
  if (!(part > 0)) return 0;
  if (part >= 1) return 1;
  switch (ease) {
    case Ease::LINEAR:
      return part;
    case Ease::HOLD:
      return 0;
    case Ease::IN:
    case Ease::IN_QUAD:
    case Ease::IN_BACK:
      return Rising(ease, part);
    case Ease::OUT:
      return Mirrored(Ease::IN, part);
    case Ease::OUT_QUAD:
      return Mirrored(Ease::IN_QUAD, part);
    case Ease::OUT_BACK:
      return Mirrored(Ease::IN_BACK, part);
    case Ease::IN_OUT:
      return Doubled(Ease::IN, part);
    case Ease::IN_OUT_QUAD:
      return Doubled(Ease::IN_QUAD, part);
    case Ease::IN_OUT_SINE:
      return 0.5f - 0.5f * std::cos(part * 3.14159265f);
  }
  return part;
}

std::optional<Ease> FindEase(std::string_view name) {
  for (const auto& [known, ease] : NAMES) {
    if (known == name) return ease;
  }
  return std::nullopt;
}

}  // namespace engine
