/*
 * Takes a typed name from the call and hands it back just as typed once it has passed the checks.
 */
#include "sample/server/rules/Names.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace sample {
namespace {

constexpr std::string_view FORBIDDEN_SIGNS[] = {"\"", "\\", "</"};
constexpr std::string_view STAFF[] = {"站務員", "公車處", "客服", "管理員", "官方"};

}  // namespace

std::string NameIn(const Call& call, const char* key) {
  std::string name = call.Text(key);
  // Length is counted in the units of ToUnits, not in bytes. Blanks are trimmed only for the test
  // for emptiness, so outer ones count.
  const std::size_t longest = std::string_view(key) == "name" ? 10 : 3;
  const auto holds = [&name](std::string_view part) { return name.find(part) != std::string::npos; };
  Require(!engine::TrimBlanks(name).empty() && engine::ToUnits(name).size() <= longest &&
              std::ranges::none_of(FORBIDDEN_SIGNS, holds),
          INVALID_INPUT, "a name that nobody can have");
  Require(std::ranges::none_of(STAFF, holds), FORBIDDEN_WORD, "a name that sounds like the staff");
  return name;
}

}  // namespace sample
