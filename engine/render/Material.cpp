#include "engine/render/Material.h"

#include <pugixml.hpp>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/render/ShaderSource.h"

namespace engine {

std::shared_ptr<Material> Material::Create(std::string_view shader) {
  auto material = std::make_shared<Material>();
  const ShaderSource& source = FindShader(shader);
  material->m_Name = material->m_Shader = source.name;
  for (const ShaderProperty& property : source.properties)
    material->m_Values.Set(property.name, property.initial);
  return material;
}

std::shared_ptr<Material> Material::Copy() const {
  return std::make_shared<Material>(*this);
}

bool Material::Has(std::string_view property) const {
  return m_Values.Contains(property);
}

// Numbers convert into one another; a texture does not.
void Material::Put(std::string_view property, Value value) {
  Value* own = m_Values.Find(property);
  if (!own) return;
  if (own->index() != value.index()) {
    const float* number = std::get_if<float>(&value);
    const int* whole = std::get_if<int>(&value);
    if (std::holds_alternative<float>(*own) && whole)
      value = static_cast<float>(*whole);
    else if (std::holds_alternative<int>(*own) && number)
      value = ToInt(*number);
    else
      return;
  }
  if (*own == value) return;
  *own = std::move(value);
  ++m_Version;
}

void Material::Set(std::string_view property, int value) {
  Put(property, value);
}
void Material::Set(std::string_view property, float value) {
  Put(property, value);
}
void Material::Set(std::string_view property, Vec4 value) {
  Put(property, value);
}
void Material::Set(std::string_view property, const Color& value) {
  Put(property, Vec4(value.r, value.g, value.b, value.a));
}
void Material::Set(std::string_view property, TexturePtr value) {
  Put(property, std::move(value));
}

int Material::GetInt(std::string_view property) const {
  const Value* value = m_Values.Find(property);
  if (!value) return 0;
  if (const float* number = std::get_if<float>(value)) return ToInt(*number);
  const int* whole = std::get_if<int>(value);
  return whole ? *whole : 0;
}
float Material::GetFloat(std::string_view property) const {
  const Value* value = m_Values.Find(property);
  if (!value) return 0;
  if (const int* whole = std::get_if<int>(value)) return static_cast<float>(*whole);
  const float* number = std::get_if<float>(value);
  return number ? *number : 0;
}
Vec4 Material::GetVector(std::string_view property) const {
  const Value* value = m_Values.Find(property);
  const Vec4* vector = value ? std::get_if<Vec4>(value) : nullptr;
  return vector ? *vector : Vec4(0);
}
TexturePtr Material::GetTexture(std::string_view property) const {
  const Value* value = m_Values.Find(property);
  const TexturePtr* texture = value ? std::get_if<TexturePtr>(value) : nullptr;
  return texture ? *texture : nullptr;
}

namespace {

constexpr std::pair<std::string_view, Blend> BLENDS[] = {{"normal", Blend::NORMAL},
                                                         {"add", Blend::ADD},
                                                         {"multiply", Blend::MULTIPLY},
                                                         {"screen", Blend::SCREEN},
                                                         {"opaque", Blend::OPAQUE}};

// A colour, numbers apart by blanks, or a picture's path.
bool SetFromText(Material& material, const std::string& name, const std::string& text) {
  if (Color color; Color::Parse(text, color)) {
    material.Set(name, color);
    return true;
  }
  std::vector<float> numbers;
  for (const std::string& word : Split(text, " ")) {
    if (const std::optional<float> number = ReadFloat(word)) numbers.push_back(*number);
  }
  if (numbers.size() == 1) {
    material.Set(name, numbers[0]);
    return true;
  }
  if (numbers.size() == 4) {
    material.Set(name, Vec4(numbers[0], numbers[1], numbers[2], numbers[3]));
    return true;
  }
  TexturePtr texture = LoadTexture(text);
  material.Set(name, texture);
  return texture != nullptr;
}

}  // namespace

// <material shader="Fill" blend="add" queue="3001"><set name="_FillPhase" value="1"/></material>
MaterialPtr LoadMaterial(std::string_view path) {
  static std::unordered_map<std::string, MaterialPtr> known;  // few and small: kept for the run
  const std::string name = ReplaceAll(std::string(path), "\\", "/");
  if (const auto place = known.find(name); place != known.end()) return place->second;

  const std::string file = resources::FindFile(name, {"material.xml"});
  pugi::xml_document document;
  if (file.empty()) {
    LogOnce(LogLevel::WARNING, Format("There is no material {0}", name));
    return nullptr;
  }
  const pugi::xml_parse_result result = document.load_file(file.c_str());
  const pugi::xml_node root = document.child("material");
  if (!result || !root) {
    LogError("{0}: expected an element \"material\" ({1})", file, result.description());
    return nullptr;
  }
  MaterialPtr material = Material::Create(root.attribute("shader").as_string("Plain"));
  material->m_Name = name;
  material->m_Queue = root.attribute("queue").as_int(Material::BASE_QUEUE);
  const std::string_view blend = root.attribute("blend").as_string("normal");
  const auto* match =
      std::find_if(std::begin(BLENDS), std::end(BLENDS), [&](auto& one) { return one.first == blend; });
  if (match == std::end(BLENDS))
    LogError("{0}: expected blend normal, add, multiply, screen or opaque, not {1}", file, blend);
  else
    material->m_Blend = match->second;
  for (const pugi::xml_node& set : root.children("set")) {
    const std::string property = set.attribute("name").value();
    if (!material->Has(property))
      LogError("{0}: the shader {1} has no property {2}", file, material->Shader(), property);
    else if (!SetFromText(*material, property, set.attribute("value").value()))
      LogError("{0}: {1} cannot be read from \"{2}\"", file, property, set.attribute("value").value());
  }
  known.emplace(name, material);
  return material;
}

}  // namespace engine
