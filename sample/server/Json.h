#pragma once

#include <nlohmann/json.hpp>
#include <string_view>

namespace sample {

// Keeps the order in which keys were put: replies and files read the way they were written.
using Json = nlohmann::ordered_json;

// For what comes from outside. No object when it is damaged, nested too deeply, or holds a number that no
// rule could reckon with.
Json ReadUntrusted(std::string_view text);

}  // namespace sample
