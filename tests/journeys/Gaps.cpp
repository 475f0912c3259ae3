/*
 * Picks the lines that tell of something missing or broken out of the logged errors and warnings.
 */
#include "tests/journeys/Gaps.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace game {

std::vector<std::string> LoggedGaps(const std::vector<std::string>& spared) {
  // The last one: the client counts an item differently than the server.
  static const std::vector<std::string> SIGNS = {
      " lacks the part ", " on the part ",        " ended: ",       "not in the catalog",
      "There is no ",     "there is no template", " has no label ", " has no motion ",
      " has no state ",   " to animate",          "No Match Item"};
  // Taking the lines also removes them from the log, so a second call does not report them again.
  // Errors come first, then warnings, whatever their order in time.
  std::vector<std::string> lines = engine::TakeLoggedErrors();
  std::ranges::move(engine::TakeLoggedWarnings(), std::back_inserter(lines));
  std::erase_if(lines, [&](const std::string& line) {
    const auto holds = [&](const std::string& words) { return line.find(words) != std::string::npos; };
    // A line stays if it holds at least one sign and no spared word.
    return std::ranges::none_of(SIGNS, holds) || std::ranges::any_of(spared, holds);
  });
  return lines;
}

}  // namespace game
