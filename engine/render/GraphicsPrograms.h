// What the sources of the graphics device share.
#pragma once

#include <GLES3/gl3.h>

#include "engine/render/GraphicsDevice.h"

namespace engine {

struct GraphicsDevice::Program {
  unsigned id = 0;
  int time = -1, behind = -1, behindArea = -1;
  const ShaderSource* source = nullptr;
  std::vector<int> locations;  // of the source's properties

  int At(const char* name) const { return glGetUniformLocation(id, name); }
};

inline constexpr std::uint32_t RECT_INDICES[] = {0, 1, 2, 2, 3, 0};  // of corners that go round

// Makes or replaces the picture of a handle, with room for it at half of its size if that will follow.
void MakeTexture(unsigned& handle, int width, int height, TextureFilter filter, bool hasHalf = false);

}  // namespace engine
