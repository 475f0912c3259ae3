// Shaders as they are written: a few declared properties and a function that paints one pixel.
// docs/materials.md says what they are given.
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
  bool readsTime = false;
  bool isPlainAtFirst = false;  // shows the picture as it is while no property has been changed
  bool shrinks = false;  // its pictures may be drawn at a fraction of their size, and without their margins

  const ShaderProperty* Find(std::string_view property) const;
};

// Built-in ones and those of content/Shader. The plain one, after a log line, when it is missing or damaged.
const ShaderSource& FindShader(std::string_view name);
bool HasShader(std::string_view name);
// Adds faults as "line: what was expected".
ShaderSource ReadShader(std::string name, std::string_view text, std::vector<std::string>& faults);

}  // namespace engine
