// Assets that come over the network: pictures, sounds, tables, films.
//
// The server publishes a catalog. A label names a group of bundles that are fetched together; a bundle is one
// file that holds many assets; an asset is asked for by its address and its kind. Bundles stay on the device
// in the asset cache, a folder for each with its name, until they are cleared or replaced by a newer version.
//
//   assets::SetServer("https://.../assets/");
//   assets::Task check = assets::CheckForUpdates();              // once a run, then Update()
//   if (assets::MissingBytes("item") > 0) download = assets::Download("item");
//   assets::Asset<Texture> icon = assets::Load<Texture>("item/item_1001");
//
// Everything here is for the main thread, and every task and load ends, as failed if need be.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Reader.h"

namespace engine::assets {

enum class AssetStatus { NONE = 0, REQUESTED = 1, COMPLETE = 2, FAILED = 3, RELEASED = 4 };

namespace detail {
struct TaskState;
struct Record;
std::shared_ptr<Record> Load(AssetKind kind, std::string_view address);
bool IsPublished(AssetKind kind, std::string_view address);
AssetStatus StatusOf(const Record& record);
const std::shared_ptr<void>& ObjectOf(const Record& record);
}  // namespace detail

// Something that the service was asked to do. It goes on as long as somebody holds it.
class [[nodiscard]] Task {
 public:
  Task() = default;
  explicit Task(std::shared_ptr<detail::TaskState> state) : m_State(std::move(state)) {}

  AssetStatus Status() const;
  bool IsDone() const { return Status() != AssetStatus::REQUESTED; }
  float Progress() const;  // 0 to 1
  void Release() { *this = {}; }

 private:
  std::shared_ptr<detail::TaskState> m_State;
};

// --- The catalog ---

void SetServer(std::string base_address);
// Forgets the catalog; the cache and what is loaded stay.
void Reset();
// Asks for the server's catalog. Afterwards Updates() names those that are newer than the ones in use.
Task CheckForUpdates();
std::vector<std::string> Updates();
Task Update();
bool HasCatalog();

// --- Downloads ---

// What is still to fetch for a label; 0 when it is complete, none when the catalog does not know it. It looks
// at the disk each time.
std::optional<std::int64_t> MissingBytes(std::string_view label);
// Any number may run at once. Bundles that have arrived stay when others fail.
Task Download(std::string_view label);

// --- The cache ---

std::string CacheFolder();                 // ends in a separator
std::vector<std::string> CachedBundles();  // the names of its folders
bool ClearBundle(std::string_view name);   // every version of it
void ClearLabel(std::string_view label);
bool ClearCache();  // what is in memory stays usable

// --- Loading ---

// Holds one asset. It is loaded once for all holders of the same kind and address, and freed when the last
// one lets go, also in the middle of a load.
template <class T>
class Asset {
 public:
  Asset() = default;

  // REQUESTED right after the request, even for an address that does not exist.
  AssetStatus Status() const { return m_Record ? detail::StatusOf(*m_Record) : m_Without; }
  std::shared_ptr<T> Get() const {
    return m_Record ? std::static_pointer_cast<T>(detail::ObjectOf(*m_Record)) : nullptr;
  }
  void Release() {
    if (m_Record) m_Without = AssetStatus::RELEASED;
    m_Record.reset();
  }

 private:
  template <class U>
  friend Asset<U> Load(std::string_view address);

  std::shared_ptr<detail::Record> m_Record;
  AssetStatus m_Without = AssetStatus::NONE;
};

// Fetches the asset's bundle first when it is not on the device. A failed address is tried again at the next
// request.
template <class T>
Asset<T> Load(std::string_view address) {
  Asset<T> asset;
  asset.m_Record = detail::Load(KIND_OF<T>, address);
  return asset;
}

// Whether the catalog in use has it; for what a world may leave out.
template <class T>
bool IsPublished(std::string_view address) {
  return detail::IsPublished(KIND_OF<T>, address);
}

}  // namespace engine::assets
