#pragma once

#include <string>

#include "engine/base/Step.h"

namespace game {

class ScreenCapture {
 public:
  // The picture of this frame, once it is complete, as a PNG file.
  static engine::Step Capture(std::string filePath);
};

}  // namespace game
