/*
 * Keeps the values a shader is drawn with and reads materials from their markup. Create takes
 * names, types and first values from the shader, and after that every Set goes through Put, which
 * keeps the types and counts the changes. LoadMaterial finds the file, lets Read build the
 * material and shares the result by path. CheckMaterial runs the same Read but hands its faults
 * back instead of logging them.
 */
#include "engine/render/Material.h"

#include <pugixml.hpp>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/base/Markup.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"
#include "engine/render/ShaderSource.h"

namespace engine {

std::shared_ptr<Material> Material::Create(std::string_view shader) {
  auto material = std::make_shared<Material>();
  const ShaderSource& source = FindShader(shader);
  // Both names come from the source that was found, not from the argument. LoadMaterial later puts
  // the path in place of the first.
  material->m_Name = material->m_Shader = source.name;
  // This settles which properties there are and the type of each: Put neither adds one nor changes
  // its type.
  for (const ShaderProperty& property : source.properties)
    material->m_Values.Set(property.name, property.initial);
  return material;
}

std::shared_ptr<Material> Material::Copy() const {
  // Textures are shared with the copy, not doubled. The version is copied as well, so equal
  // versions do not mean that two materials are equal.
  return std::make_shared<Material>(*this);
}

bool Material::Has(std::string_view property) const {
  return m_Values.Contains(property);
}

// Numbers convert into one another; a texture does not.
void Material::Put(std::string_view property, Value value) {
  Value* own = m_Values.Find(property);
  if (!own) return;
  // The property's type wins: the whole number 1 set on a float property is stored as 1.0, while
  // four numbers set on it are dropped.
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
  // Setting the same value again leaves the version alone. Textures are compared by pointer, so
  // new pixels in the same texture are no change here.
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

// Converts like Put. A missing property, four numbers or a texture give 0.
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
TexturePtr Material::GetTexture(std::string_view property) const {
  const Value* value = m_Values.Find(property);
  const TexturePtr* texture = value ? std::get_if<TexturePtr>(value) : nullptr;
  return texture ? *texture : nullptr;
}

namespace {

// The names a file may use. The fault text in Read lists them, too, so both have to change
// together.
constexpr std::pair<std::string_view, Blend> BLENDS[] = {{"normal", Blend::NORMAL},
                                                         {"add", Blend::ADD},
                                                         {"multiply", Blend::MULTIPLY},
                                                         {"screen", Blend::SCREEN},
                                                         {"opaque", Blend::OPAQUE}};

// A colour, numbers apart by blanks, or a picture's path.
bool SetFromText(Material& material, const std::string& name, const std::string& text) {
  // A colour is tried first, so text that counts as one is never taken for a number or a path.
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
  // With any count but one or four, the text is taken for a picture's path.
  if (numbers.size() == 4) {
    material.Set(name, Vec4(numbers[0], numbers[1], numbers[2], numbers[3]));
    return true;
  }
  TexturePtr texture = LoadTexture(text);
  // Set even when the picture is missing: a texture property then holds none, and the false
  // returned here becomes a fault.
  material.Set(name, texture);
  return texture != nullptr;
}

// <material shader="Fill" blend="add" queue="3001"><set name="_FillPhase" value="1"/></material>
// What is wrong is left out and noted.
MaterialPtr Read(MarkupFile& file) {
  // Null only without the root element. Every other fault is noted in the file, and the default or
  // the shader's own value stays.
  const pugi::xml_node root = file.Root("material");
  if (!root) return nullptr;
  file.Allow(root, {"shader", "blend", "queue"});
  const std::string shader = file.Text(root, "shader", "Plain");
  if (!HasShader(shader)) file.Fault(root, Format("expected the name of a shader, found \"{0}\"", shader));
  // An unknown shader still gives a usable material, and the properties below are then checked
  // against those of Plain.
  MaterialPtr material = Material::Create(HasShader(shader) ? shader : "Plain");
  material->SetQueue(ToInt(static_cast<float>(file.Number(root, "queue", Material::BASE_QUEUE))));
  const std::string blend = file.Text(root, "blend", "normal");
  const auto match = std::ranges::find(BLENDS, blend, &std::pair<std::string_view, Blend>::first);
  if (match == std::end(BLENDS))
    file.Fault(root, Format("expected blend normal, add, multiply, screen or opaque, found \"{0}\"", blend));
  else
    material->SetBlendMode(match->second);
  for (const pugi::xml_node& set : root.children()) {
    if (std::string_view(set.name()) != "set") {
      file.Unknown(set, "set");
      continue;
    }
    file.Allow(set, {"name", "value"});
    const std::string property = file.Needed(set, "name"), value = file.Needed(set, "value");
    // Asked first, because Set passes over an unknown name without a word.
    if (!material->Has(property))
      file.Fault(
          set, Format("expected a property of the shader {0}, found \"{1}\"", material->Shader(), property));
    else if (!SetFromText(*material, property, value))
      file.Fault(set, Format("expected a colour, one or four numbers or a picture, found \"{0}\"", value));
  }
  return material;
}

}  // namespace

MaterialPtr LoadMaterial(std::string_view path) {
  // Everyone who asks for a path gets the same object, so whoever wants to change it for himself
  // has to Copy it first.
  static std::unordered_map<std::string, MaterialPtr> known;  // few and small: kept for the run
  // Done before the search, so that both spellings of a path lead to one entry.
  const std::string name = ReplaceAll(std::string(path), "\\", "/");
  if (const auto place = known.find(name); place != known.end()) return place->second;

  const std::string place = resources::FindFile(name, {"material.xml"});
  const std::optional<std::string> text = place.empty() ? std::nullopt : files::Read(place);
  if (!text) {
    // A missing file is not remembered: the next call looks for it again, but the warning comes
    // once.
    LogOnce(LogLevel::WARNING, Format("There is no material {0}", name));
    return nullptr;
  }
  MarkupFile file(*text, place);
  const MaterialPtr material = Read(file);
  // Faults do not stop the material from being kept and used with what could be read.
  for (const std::string& fault : file.Faults()) LogError("{0}", fault);
  if (!material) return nullptr;
  material->SetName(name);
  known.emplace(name, material);
  return material;
}

std::vector<std::string> CheckMaterial(std::string_view xml, const std::string& name) {
  MarkupFile file(xml, name);
  // The material is thrown away. Pictures that it names are still loaded, as that is how Read
  // learns whether they exist.
  Read(file);
  return file.Faults();
}

}  // namespace engine
