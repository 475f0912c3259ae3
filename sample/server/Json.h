#pragma once

#include <nlohmann/json.hpp>

namespace sample {

// Keeps the order in which keys were put: replies and files read the way they were written.
using Json = nlohmann::ordered_json;

}  // namespace sample
