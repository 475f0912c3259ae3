// What this application and the system below it are, as the server asks.
#pragma once

#include <string>

namespace game::Util {

std::string GetOperatingVersion();  // the system's level: "33"; "undefined" when it tells none
std::string GetVersion();           // of the application: "1.26.00"

}  // namespace game::Util
