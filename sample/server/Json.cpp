#include "sample/server/Json.h"

#include <cmath>
#include <limits>

namespace sample {

Json ReadUntrusted(std::string_view text) {
  constexpr int DEEPEST = 32;
  constexpr double LARGEST = 9e15;  // whole numbers are exact up to here, and sums of them fit
  struct Unfit {};
  try {
    const auto look = [](int depth, Json::parse_event_t, Json& value) {
      const double most = value.is_number_float() ? std::numeric_limits<int>::max() : LARGEST;
      if (depth > DEEPEST || (value.is_number() && std::abs(value.get<double>()) > most)) throw Unfit();
      return true;
    };
    return Json::parse(text, look, false);
  } catch (const Unfit&) {
    return nullptr;
  }
}

}  // namespace sample
