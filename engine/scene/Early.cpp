// Gives way to the real ones as soon as those are linked in.
#include <filesystem>

#include "engine/assets/Resources.h"
#include "engine/render/Layers.h"

namespace engine {

// All endings are tried in the first folder before the second, so a file under
// build/media/content/ wins whatever its ending. Endings come without their dot.
__attribute__((weak)) std::string resources::FindFile(std::string_view path, const std::vector<std::string>& endings) {
  for (const char* root : {"build/media/content/", "content/"}) {
    for (const std::string& ending : endings) {
      std::string file = root + std::string(path) + "." + ending;
      if (std::filesystem::is_regular_file(file)) return file;
    }
  }
  return {};
}

__attribute__((weak)) int layers::Number(std::string_view name) {
  static std::vector<std::string> names{"Default", "UI"};
  const auto place = std::ranges::find(names, name);
  const int number = static_cast<int>(place - names.begin());
  // The number is taken before this, as growing the vector can invalidate place. The first unknown
  // name gets 2.
  if (place == names.end()) names.emplace_back(name);
  return number;
}

}  // namespace engine
