/*
 * Turns the server's JSON text into a catalog that is looked up by name, label and address. Read
 * goes through the bundles first and the labels after them, and small helpers check each value as
 * they take it out. A helper that finds a fault throws, and Read alone catches it, so a caller
 * gets a complete catalog or none. Bundles are referred to by their index in the list, from names,
 * labels and assets alike.
 */
#include "engine/assets/Catalog.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/Format.h"

namespace engine::assets {
namespace {

using Json = nlohmann::json;

class Fault : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

const Json& Member(const Json& object, const char* name) {
  if (!object.is_object()) throw Fault(Format("an object with \"{0}\" is missing", name));
  auto place = object.find(name);
  if (place == object.end()) throw Fault(Format("\"{0}\" is missing", name));
  return *place;
}

const std::string& TextOf(const Json& value, const char* what) {
  if (!value.is_string()) throw Fault(Format("{0} must be a text", what));
  return value.get_ref<const std::string&>();
}

// Anything but a whole number becomes -1 and is refused together with negative ones. With both
// parts at most 2^40, a place plus a length stays within 2^41.
std::int64_t SizeOf(const Json& value, const char* what) {
  // Far above every file, far below what a sum could overflow.
  constexpr std::int64_t LARGEST = std::int64_t{1} << 40;
  const std::int64_t size = value.is_number_integer() ? value.get<std::int64_t>() : -1;
  if (size < 0 || size > LARGEST) throw Fault(Format("{0} must be a length in bytes", what));
  return size;
}

const Json& ListOf(const Json& value, const char* what) {
  if (!value.is_array()) throw Fault(Format("{0} must be a list", what));
  return value;
}

// Names become folders and files of the cache.
bool IsPlainName(std::string_view name) {
  // Refusing a leading dot also rules out "." and "..", which would lead out of the bundle's own
  // folder.
  return !name.empty() && name.size() <= 200 && name[0] != '.' &&
         std::all_of(name.begin(), name.end(), [](char letter) {
           // Without the cast, the bytes of letters beyond ASCII could count as negative and be
           // refused.
           return static_cast<unsigned char>(letter) > ' ' && letter != '/' && letter != '\\' &&
                  letter != 127;
         });
}

// The hash becomes a file name in the cache, so this also keeps separators out of the path.
bool IsHash(std::string_view hash) {
  return hash.size() == 64 && hash.find_first_not_of("0123456789abcdef") == std::string_view::npos;
}

Bundle ReadBundle(const Json& json) {
  Bundle bundle;
  bundle.name = TextOf(Member(json, "name"), "the name of a bundle");
  if (!IsPlainName(bundle.name)) throw Fault(Format("a bundle cannot be named \"{0}\"", bundle.name));
  bundle.file = TextOf(Member(json, "file"), "the file of a bundle");
  bundle.size = SizeOf(Member(json, "size"), "the size of a bundle");
  bundle.hash = TextOf(Member(json, "hash"), "the hash of a bundle");
  if (!IsHash(bundle.hash)) throw Fault(Format("the hash of {0} is none", bundle.name));
  return bundle;
}

CatalogAsset ReadAsset(const Json& json, int index, const Bundle& bundle) {
  if (!json.is_array() || json.size() != 4)
    throw Fault(Format("an asset of {0} must have four parts", bundle.name));
  CatalogAsset asset{index, TextOf(json[1], "an ending"), SizeOf(json[2], "a place"),
                     SizeOf(json[3], "a length")};
  // In a bundle of 5120 bytes, place 4096 with length 1024 ends exactly at the end and passes;
  // length 1025 is refused.
  if (asset.offset + asset.size > bundle.size) {
    throw Fault(Format("{0} lies outside of {1}", TextOf(json[0], "an address"), bundle.name));
  }
  return asset;
}

}  // namespace

std::shared_ptr<const Catalog> Catalog::Read(std::string_view text, std::string& error) {
  // With false, a text that cannot be parsed gives a discarded value instead of an exception of
  // the library.
  const Json json = Json::parse(text, nullptr, false);
  auto catalog = std::make_shared<Catalog>();
  try {
    if (json.is_discarded()) throw Fault("it is not JSON");
    for (const Json& part : ListOf(Member(json, "bundles"), "\"bundles\"")) {
      const int index = static_cast<int>(catalog->m_Bundles.size());
      // The reference holds for this round only: the next emplace_back may move the list.
      const Bundle& bundle = catalog->m_Bundles.emplace_back(ReadBundle(part));
      if (!catalog->m_ByName.emplace(bundle.name, index).second) {
        throw Fault(Format("there are two bundles {0}", bundle.name));
      }
      for (const Json& asset : ListOf(Member(part, "assets"), "\"assets\"")) {
        CatalogAsset read = ReadAsset(asset, index, bundle);
        // One address may occur several times, once for each ending, hence a multimap.
        catalog->m_Assets.emplace(TextOf(asset[0], "an address"), std::move(read));
      }
    }
    const Json& labels = Member(json, "labels");
    if (!labels.is_object()) throw Fault("\"labels\" must be an object");
    for (const auto& [label, names] : labels.items()) {
      std::vector<int>& bundles = catalog->m_Labels[label];
      for (const Json& name : ListOf(names, "a label")) {
        auto place = catalog->m_ByName.find(TextOf(name, "a bundle of a label"));
        if (place == catalog->m_ByName.end())
          throw Fault(Format("the label {0} names a missing bundle", label));
        bundles.push_back(place->second);
      }
    }
  } catch (const Fault& fault) {
    error = fault.what();
    return nullptr;
  }
  return catalog;
}

const Bundle* Catalog::FindBundle(std::string_view name) const {
  auto place = m_ByName.find(name);
  return place == m_ByName.end() ? nullptr : &m_Bundles[place->second];
}

// The endings form the outer loop, so the caller's order decides: for "png", "jpg" an address that
// has both gives the png, wherever it stands in the range. An empty ending takes whichever comes
// first there, in no fixed order.
const CatalogAsset* Catalog::Find(std::string_view address, const std::vector<std::string>& endings) const {
  const auto [first, last] = m_Assets.equal_range(address);
  for (const std::string& ending : endings) {
    for (auto place = first; place != last; ++place) {
      if (ending.empty() || place->second.ending == ending) return &place->second;
    }
  }
  return nullptr;
}

}  // namespace engine::assets
