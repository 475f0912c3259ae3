// The server's list of labels, bundles and assets. A JSON text:
//
//   {
//     "bundles": [{
//       "name": "item",                 its folder in the cache
//       "file": "item-5d41.bundle",     its address, below that of the catalog
//       "size": 5120, "hash": "5d41…",  SHA-256 of the file
//       "assets": [["item/item_1001", "png", 0, 2048], …]   address, ending, place and length in the file
//     }, …],
//     "labels": {"item": ["item"], …}   the bundles of each
//   }
#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace engine::assets {

// What is known of a bundle's file on this device. All copies of the bundle share it.
struct Examination {
  std::mutex mutex;
  bool isWhole = false;
};

struct Bundle {
  std::string name;
  std::string file;
  std::int64_t size = 0;
  std::string hash;
  std::shared_ptr<Examination> examination = std::make_shared<Examination>();
};

struct CatalogAsset {
  int bundle = 0;
  std::string ending;
  std::int64_t offset = 0;
  std::int64_t size = 0;
};

class Catalog {
 public:
  // Any thread. One fault refuses the whole catalog, since it means that the text is damaged; `error` says
  // which.
  static std::shared_ptr<const Catalog> Read(std::string_view text, std::string& error);

  const std::vector<Bundle>& Bundles() const { return m_Bundles; }
  const Bundle* FindBundle(std::string_view name) const;
  // Null for an unknown label.
  const std::vector<int>* FindLabel(std::string_view label) const { return m_Labels.Find(label); }
  // The asset at the address with the first of these endings that it has; an empty one takes any.
  const CatalogAsset* Find(std::string_view address, const std::vector<std::string>& endings) const;

 private:
  std::vector<Bundle> m_Bundles;
  std::unordered_map<std::string, int, TextHash, std::equal_to<>> m_ByName;
  OrderedMap<std::string, std::vector<int>> m_Labels;
  std::unordered_multimap<std::string, CatalogAsset, TextHash, std::equal_to<>> m_Assets;
};

}  // namespace engine::assets
