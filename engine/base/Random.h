// Chances of the game. Tests seed them; secrets take their bytes from SecureBytes.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace engine::random {

void Seed(std::uint64_t seed);
int Between(int lowest, int highest);        // both ends included; swapped ends are put right
float Between(float lowest, float highest);  // both ends included
std::uint32_t Bits();

template <class T>
void Shuffle(std::vector<T>& list) {
  for (int i = static_cast<int>(list.size()) - 1; i > 0; --i) std::swap(list[i], list[Between(0, i)]);
}

std::string SecureBytes(std::size_t count);

}  // namespace engine::random
