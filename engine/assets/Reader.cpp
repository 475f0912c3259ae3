/*
 * Keeps one reader for each kind of asset, the latest registered, and registers the one for plain
 * bytes.
 */
#include "engine/assets/Reader.h"

#include <map>

namespace engine {
namespace detail {

// Made at first use, because registrations run while static variables are initialized, in no fixed
// order across source files.
static std::map<AssetKind, AnyReader>& Readers() {
  static std::map<AssetKind, AnyReader> readers;
  return readers;
}

bool AddReader(AssetKind kind, AnyReader reader) {
  Readers().insert_or_assign(kind, std::move(reader));
  return true;
}

const AnyReader* FindReader(AssetKind kind) {
  auto place = Readers().find(kind);
  return place == Readers().end() ? nullptr : &place->second;
}

}  // namespace detail

static const bool BYTES_REGISTERED = RegisterReader<Bytes>({
    .endings = {"bytes", "txt", "csv", "json", ""},
    .read = [](AssetFile& file) { return std::make_shared<Bytes>(std::move(file.bytes)); },
});

}  // namespace engine
