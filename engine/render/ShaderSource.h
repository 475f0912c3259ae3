// Shaders as they are written: a few declared properties and a function that paints one pixel.
//
//   // Shows a picture in one plain colour.
//   property float _FillPhase = 1;
//   property vec4 _FillColor = 1 1 1 1;
//   property texture _Shape = white;             // or clear: what it is until one is set
//   vec4 Paint() {
//     vec4 pixel = texture(Picture, Place);      // colours are premultiplied everywhere
//     return mix(pixel, vec4(_FillColor.rgb, 1.0) * pixel.a, _FillPhase) * Tint;
//   }
//
// Given to each: Picture (the part's texture), Place in it from 0 to 1, Tint (the part's colour), Extra (a second
// place), Time in seconds. A shader that mentions Behind gets a copy of what has been drawn so far, blurred by its
// property _Factor; BehindHere() reads it at this pixel.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Material.h"

namespace engine {

struct ShaderProperty {
  std::string name;
  Material::Value initial;
  bool clear = false;  // a texture that is transparent, not white, until one is set
};

struct ShaderSource {
  std::string name;
  std::vector<ShaderProperty> properties;
  std::string code;  // GLSL, the properties as uniforms
  bool readsBehind = false;

  const ShaderProperty* Find(std::string_view property) const;
};

// Built-in ones and those of content/Shader. The plain one, after a log line, when it is missing or damaged.
const ShaderSource& FindShader(std::string_view name);
// Adds faults as "line: what was expected".
ShaderSource ReadShader(std::string name, std::string_view text, std::vector<std::string>& faults);

}  // namespace engine
