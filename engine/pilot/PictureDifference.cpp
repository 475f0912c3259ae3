/*
 * Compares two pictures of four bytes a pixel and counts the pixels in which at least one channel
 * is off by more than the tolerance, painting the outcome as it goes.
 */
#include "engine/pilot/PictureDifference.h"

#include <cstdlib>

namespace engine::pilot {

PictureDifference ComparePictures(const Pixels& actual, const Pixels& expected, const Tolerance& tolerance) {
  PictureDifference difference;
  difference.picture = expected;
  // An empty expected picture counts as wholly different too, which keeps the division at the end
  // from 0.
  if (actual.width != expected.width || actual.height != expected.height || expected.bytes.empty()) {
    difference.share = 1;
    return difference;
  }
  std::size_t count = 0;
  for (std::size_t i = 0; i + 3 < expected.bytes.size(); i += 4) {
    bool differs = false;
    for (std::size_t channel = i; channel < i + 4; ++channel) {
      differs |= std::abs(actual.bytes[channel] - expected.bytes[channel]) > tolerance.level;
    }
    std::uint8_t* shown = &difference.picture.bytes[i];
    const int grey = (shown[0] + shown[1] + shown[2]) / 3;
    // Runs from 160 for black to 245 for white, so red stands out.
    const auto dim = static_cast<std::uint8_t>(160 + grey / 3);
    shown[0] = differs ? 220 : dim;
    shown[1] = shown[2] = differs ? 0 : dim;
    shown[3] = 255;
    count += differs;
  }
  difference.share = static_cast<float>(count) / static_cast<float>(expected.bytes.size() / 4);
  return difference;
}

}  // namespace engine::pilot
