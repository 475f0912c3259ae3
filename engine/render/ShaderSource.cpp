/*
 * Turns shader text into a ShaderSource and keeps one for each name asked for. FindShader takes
 * the text from a constant or a file and hands it to ReadShader, which goes through it line by
 * line. Property lines go on to ReadProperty, which makes uniforms of them; the rest is copied as
 * GLSL, apart from the two lines that only set a flag. Faults are gathered in a list, and a single
 * one puts the plain shader in place of the text.
 */
#include "engine/render/ShaderSource.h"

#include <fstream>
#include <map>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace engine {
namespace {

// Compared with whole lines, so one blank more turns the words into ordinary code.
constexpr std::string_view PLAIN_AT_FIRST = "plain until changed;", SHRINKS = "shrinks pictures;";

constexpr std::string_view PLAIN = R"(
plain until changed;
property vec4 _Color = 1 1 1 1;
vec4 Paint() { return Main() * Tint * vec4(_Color.rgb * _Color.a, _Color.a); }
)";

constexpr std::string_view GLASS = R"(
property float _Factor = 1;
vec4 Paint() { return BehindHere() * Tint; }
)";

// Reads "property float NAME = 1;" into a uniform. False when it is not well formed.
bool ReadProperty(std::string_view line, ShaderSource& source) {
  line.remove_prefix(std::string_view("property ").size());
  const std::size_t end = line.find(';');
  if (end == std::string_view::npos) return false;
  line = line.substr(0, end);
  const std::size_t equals = line.find('=');
  // Without an equals sign, find gives npos and substr keeps the whole line: "float _Factor" is
  // then declared without numbers and starts at 0.
  const std::string_view declared = TrimBlanks(line.substr(0, equals));
  std::vector<float> numbers;
  std::string_view colour;
  if (equals != std::string_view::npos) {
    for (const std::string& word : Split(TrimBlanks(line.substr(equals + 1)), " ")) {
      if (word.empty()) continue;
      const std::optional<float> number = ReadFloat(word);
      if (number)
        numbers.push_back(*number);
      else if (word == "white" || word == "clear")
        colour = word == "clear" ? "clear" : "white";
      else
        return false;
    }
  }
  const std::size_t blank = declared.find(' ');
  if (blank == std::string_view::npos) return false;
  const std::string_view type = declared.substr(0, blank);
  ShaderProperty property{std::string(TrimBlanks(declared.substr(blank))), 0};
  // ReadShader has entered _MainTex and _MainTexOffset before, so those names are refused as well
  // as repeated ones.
  if (source.Find(property.name)) return false;
  const auto number = [&](std::size_t i) { return i < numbers.size() ? numbers[i] : 0.0f; };
  if (type == "int" && numbers.size() < 2) {
    property.initial = ToInt(number(0));
  } else if (type == "float" && numbers.size() < 2) {
    property.initial = number(0);
  } else if (type == "vec4" && (numbers.empty() || numbers.size() == 4)) {
    property.initial = Vec4(number(0), number(1), number(2), number(3));
  } else if (type == "texture" && !colour.empty()) {
    property.initial = TexturePtr();
    property.clear = colour == "clear";
  } else {
    return false;
  }
  // Reached only when all checks have passed, so a refused line leaves neither code nor a property
  // behind.
  source.code +=
      "uniform " + std::string(type == "texture" ? "sampler2D" : type) + " " + property.name + ";\n";
  source.properties.push_back(std::move(property));
  return true;
}

}  // namespace

const ShaderProperty* ShaderSource::Find(std::string_view property) const {
  for (const ShaderProperty& one : properties) {
    if (one.name == property) return &one;
  }
  return nullptr;
}

ShaderSource ReadShader(std::string name, std::string_view text, std::vector<std::string>& faults) {
  ShaderSource source;
  source.name = std::move(name);
  // A search of the whole text: BehindHere() in GLASS is enough, and so is the word in a comment.
  source.readsBehind = text.find("Behind") != std::string_view::npos;
  source.readsTime = text.find("Time") != std::string_view::npos;
  // These two get no uniform here, as only ReadProperty writes those.
  source.properties = {{"_MainTex", TexturePtr()}, {"_MainTexOffset", Vec4(0)}};
  int number = 0;
  for (const std::string& line : Split(text, "\n")) {
    ++number;
    if (line == PLAIN_AT_FIRST || line == SHRINKS) {
      source.isPlainAtFirst |= line == PLAIN_AT_FIRST;
      source.shrinks |= line == SHRINKS;
      source.code += "\n";
    } else if (!line.starts_with("property ")) {
      source.code += line + "\n";
    } else if (!ReadProperty(line, source)) {
      source.code += "\n";
      faults.push_back(
          Format("{0}: expected \"property int|float|vec4|texture NAME = VALUE;\" with a new name", number));
    }
  }
  if (text.find("vec4 Paint()") == std::string_view::npos)
    faults.push_back("1: expected a function \"vec4 Paint()\"");
  return source;
}

namespace {
std::string FileOf(std::string_view shader) {
  return resources::FindFile("Shader/" + std::string(shader), {"glsl"});
}
}  // namespace

// For a file this tells only that it was found, not that its text is well formed; FindShader may
// still fall back to the plain one.
bool HasShader(std::string_view name) {
  return name == "Plain" || name == "Glass" || !FileOf(name).empty();
}

const ShaderSource& FindShader(std::string_view name) {
  // Results stay here until the program ends, so the returned references remain valid. A failed
  // name is kept as well, which limits its log lines to the first call.
  static std::map<std::string, std::unique_ptr<ShaderSource>, std::less<>> known;
  if (const auto place = known.find(name); place != known.end()) return *place->second;

  std::string text;
  if (name == "Plain") {
    text = PLAIN;
  } else if (name == "Glass") {
    text = GLASS;
  } else if (const std::string file = FileOf(name); !file.empty()) {
    std::ifstream stream(file, std::ios::binary);
    text.assign(std::istreambuf_iterator<char>(stream), {});
  }
  std::vector<std::string> faults;
  ShaderSource source;
  if (text.empty()) {
    LogError("There is no shader {0}", name);
  } else {
    source = ReadShader(std::string(name), text, faults);
    for (const std::string& fault : faults) LogError("Shader/{0}.glsl:{1}", name, fault);
  }
  // The result keeps the name asked for but has the code and properties of PLAIN. An empty file
  // counts as missing.
  if (text.empty() || !faults.empty()) source = ReadShader(std::string(name), PLAIN, faults);
  return *known.emplace(name, std::make_unique<ShaderSource>(std::move(source))).first->second;
}

}  // namespace engine
