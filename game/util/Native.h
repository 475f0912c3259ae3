// What the game asks about other applications on the device.
#pragma once

#include <string_view>

namespace game::Native {

// On a desktop, a package is installed when it has an entry among the system's or the user's applications.
bool IsInstalledApp(std::string_view package);
inline bool IsInstalledTwitterApp() {
  return IsInstalledApp("com.twitter.android");
}

}  // namespace game::Native
