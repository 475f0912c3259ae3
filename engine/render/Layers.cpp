/*
 * Turns layer names into the numbers whose bits make up a camera's mask, and back, through one
 * list in which a name's place is its number.
 */
#include "engine/render/Layers.h"

#include "engine/base/Log.h"

namespace engine::layers {
namespace {

std::vector<std::string>& Names() {
  // The order has to match DEFAULT and UI in the header.
  static std::vector<std::string> names{"Default", "UI"};
  return names;
}

}  // namespace

int Number(std::string_view name) {
  std::vector<std::string>& names = Names();
  const auto place = std::find(names.begin(), names.end(), name);
  if (place != names.end()) return static_cast<int>(place - names.begin());
  // Bit has room for numbers 0 to 63. Later names share the default layer.
  if (names.size() == 64) {
    LogOnce(LogLevel::ERROR, Format("There is no room for the layer {0}", name));
    return DEFAULT;
  }
  names.emplace_back(name);
  return static_cast<int>(names.size()) - 1;
}

std::string_view Name(int number) {
  const std::vector<std::string>& names = Names();
  return number >= 0 && number < static_cast<int>(names.size()) ? names[number] : std::string_view{};
}

}  // namespace engine::layers
