// Numbers from texts, and floats made whole: total functions, so that no table value and no division by zero
// can bring anything into disorder.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

// Cut toward zero, or down. Not-a-number gives 0; what lies beyond 32 bits gives the nearest end.
int ToInt(float value);
int ToInt(double value);
int FloorToInt(float value);
int FloorToInt(double value);
int CeilToInt(float value);
int RoundToInt(float value);  // halves go to the even neighbour

// The whole text must be a number; blanks around it and a sign are allowed, the decimal point is "."
// everywhere, and overflow is a failure.
std::optional<int> ReadInt(std::string_view text);
std::optional<std::int64_t> ReadLong(std::string_view text);
std::optional<float> ReadFloat(std::string_view text);
std::optional<double> ReadDouble(std::string_view text);

int ClampToInt(std::int64_t value);  // amounts are added in 64 bits and capped afterwards

}  // namespace engine
