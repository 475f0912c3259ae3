// The numbers of the calls, by their names: Prot::News_ReadNews.
#pragma once

namespace sample {

namespace Prot {
#define PROT(entry, number, ...) inline constexpr int entry = number;
#include "game/server/Protocols.inc"
#undef PROT
}  // namespace Prot

}  // namespace sample
