// Unpacks a zip archive that lies in memory. It is read from the front, record by record, so that an archive
// behind foreign bytes, or without its directory, still opens.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"

namespace game {

struct Zip {
  using Files = engine::OrderedMap<std::string, std::string>;

  // Adds the archive's files in its order; names that are there already stay as they are. Folders and empty
  // files are left out. False at the first damage; what was read before it stays.
  static bool Load(Files& files, std::string_view data);
};

}  // namespace game
