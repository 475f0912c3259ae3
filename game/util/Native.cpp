/*
 * Looks for a desktop entry named after the package, in the user's data folder and then in the
 * system's.
 */
#include "game/util/Native.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/util/GameFiles.h"

namespace game::Native {
namespace {

// A variable that is set but empty counts as absent, as the XDG rules ask.
std::string Setting(const char* name, std::string absent) {
  const char* value = std::getenv(name);
  return value && *value ? value : std::move(absent);
}

}  // namespace

bool IsInstalledApp(std::string_view package) {
  // With a slash the name would point into another folder.
  if (package.find('/') != std::string_view::npos) return false;
  const std::string folders = Setting("XDG_DATA_HOME", Setting("HOME", "") + "/.local/share") + ":" +
                              Setting("XDG_DATA_DIRS", "/usr/local/share:/usr/share");
  return std::ranges::any_of(engine::Split(folders, ":"), [&](const std::string& folder) {
    return Util::IsExistFile(engine::Format("{0}/applications/{1}.desktop", folder, package));
  });
}

}  // namespace game::Native
