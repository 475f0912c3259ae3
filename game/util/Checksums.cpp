/*
 * Hands each checksum to the engine's digest functions; Md5 alone turns its digest into
 * hexadecimal text.
 */
#include "game/util/Checksums.h"

#include "engine/base/Digest.h"

namespace game {

std::string Md5::Compute(std::string_view bytes) {
  return engine::ToHex(engine::Md5(bytes));
}
std::uint32_t FNV1::Compute(std::string_view bytes) {
  return engine::Fnv1(bytes);
}
std::uint32_t Crc32::Compute(std::string_view bytes) {
  return engine::Crc32(bytes);
}

}  // namespace game
