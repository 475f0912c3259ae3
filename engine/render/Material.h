// How a part is drawn: a shader with named properties and a place in the render queue. Users share a material
// until they copy it; a change of a shared one reaches all of them.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/OrderedMap.h"
#include "engine/render/Texture.h"

namespace engine {

enum class Blend { NORMAL, ADD, MULTIPLY, SCREEN, OPAQUE };

class Material {
 public:
  using Value = std::variant<int, float, Vec4, TexturePtr>;

  // By the shader's name; Plain and Glass stand in ShaderSource.cpp, the others in content/Shader.
  static std::shared_ptr<Material> Create(std::string_view shader);
  std::shared_ptr<Material> Copy() const;  // with the values of this moment

  const std::string& Name() const { return m_Name; }
  void SetName(std::string name) { m_Name = std::move(name); }
  const std::string& Shader() const { return m_Shader; }
  bool Has(std::string_view property) const;
  // A name that the shader lacks changes nothing.
  void Set(std::string_view property, int value);
  void Set(std::string_view property, float value);
  void Set(std::string_view property, Vec4 value);
  void Set(std::string_view property, const Color& value);
  void Set(std::string_view property, TexturePtr value);
  int GetInt(std::string_view property) const;
  float GetFloat(std::string_view property) const;
  TexturePtr GetTexture(std::string_view property) const;

  int Queue() const { return m_Queue; }
  void SetQueue(int queue) { m_Queue = queue; }
  Blend BlendMode() const { return m_Blend; }
  void SetBlendMode(Blend blend) { m_Blend = blend; }
  std::uint32_t Version() const { return m_Version; }  // rises with each change

  static constexpr int BASE_QUEUE = 3000;

 private:
  friend class GraphicsDevice;

  void Put(std::string_view property, Value value);

  std::string m_Name;
  std::string m_Shader;
  OrderedMap<std::string, Value> m_Values;
  int m_Queue = BASE_QUEUE;
  Blend m_Blend = Blend::NORMAL;
  std::uint32_t m_Version = 1;
};
using MaterialPtr = std::shared_ptr<Material>;

// Built-in materials by path; "\" counts as "/". None when missing.
MaterialPtr LoadMaterial(std::string_view path);
// Every fault, as "file:line: what was expected", for the checker.
std::vector<std::string> CheckMaterial(std::string_view xml, const std::string& name);

}  // namespace engine
