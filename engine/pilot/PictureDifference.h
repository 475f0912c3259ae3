// Whether two pictures look the same.
#pragma once

#include "engine/render/Texture.h"

namespace engine::pilot {

struct Tolerance {
  int level = 12;         // of a colour channel, from 0 to 255: what nobody sees
  float share = 0.0001f;  // of the pixels that may differ by more
};

struct PictureDifference {
  float share = 0;  // of the pixels beyond the tolerated level; 1 when the sizes differ
  Pixels picture;   // the expected one, dimmed, with those pixels in red
};

PictureDifference ComparePictures(const Pixels& actual, const Pixels& expected,
                                  const Tolerance& tolerance = {});

}  // namespace engine::pilot
