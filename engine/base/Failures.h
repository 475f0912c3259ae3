// Exceptions that ended a callback or a routine of the game. Each is a line of the log, "ORIGIN ended:
// MESSAGE", and one listener may hear of it, too.
#pragma once

#include <string_view>

#include "engine/base/Callable.h"

namespace engine {

void ReportFailure(std::string_view origin, std::string_view message);
// Until it is replaced. Null for none.
void ListenToFailures(Callable<void(std::string_view message, std::string_view origin)> listener);

}  // namespace engine
