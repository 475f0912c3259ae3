// Drawing layers: up to 64, by name. A camera shows the layers of its mask.
#pragma once

#include <cstdint>
#include <string_view>

namespace engine::layers {

inline constexpr int DEFAULT = 0;
inline constexpr int UI = 1;

int Number(std::string_view name);  // a new name gets the next free number
std::string_view Name(int number);
inline std::uint64_t Bit(int number) {
  return std::uint64_t{1} << number;
}
inline constexpr std::uint64_t ALL = ~std::uint64_t{0};

}  // namespace engine::layers
