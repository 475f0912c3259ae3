/*
 * Loads assets by address out of bundles that are fetched from a server and kept on the device. A
 * catalog says which bundle holds an asset and where; CheckForUpdates downloads its text, and
 * Update parses that text and puts it in use, so both must have ended, in this order, before
 * anything can be found. Download fetches the bundles of a label ahead of time, while Load fetches
 * the one it needs, reads the asset in the background and ends its record. Work in flight holds
 * tasks and records weakly, so whoever wants the result must keep them.
 */
#include "engine/assets/Assets.h"

#include <fstream>
#include <map>

#include "engine/assets/BundleStore.h"
#include "engine/assets/Catalog.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/device/Files.h"

namespace engine::assets {
namespace {

constexpr char CATALOG_FILE[] = "catalog.json";

struct Service {
  // Put directly in front of file names, so it has to bring its own separator at the end.
  std::string server;
  std::shared_ptr<const Catalog> catalog;
  std::string catalogText;
  std::string newText;  // a catalog that the last check found and that is not in use yet
};

Service& TheService() {
  static Service service;
  return service;
}

// The result points into the catalog in use and is good only until that is replaced; null stands
// for no catalog or no such label.
const std::vector<int>* FindLabel(std::string_view label) {
  const std::shared_ptr<const Catalog>& catalog = TheService().catalog;
  return catalog ? catalog->FindLabel(label) : nullptr;
}

// Needs a catalog, and the indexes must come from the one in use. The bundles are copied, so the
// list does not depend on it afterwards.
std::vector<Bundle> MissingBundles(const std::vector<int>& label) {
  std::vector<Bundle> missing;
  for (const int index : label) {
    const Bundle& bundle = TheService().catalog->Bundles()[index];
    if (!IsOnDevice(bundle)) missing.push_back(bundle);
  }
  return missing;
}

std::shared_ptr<Fetch> FetchFromServer(const Bundle& bundle) {
  return FetchBundle(bundle, TheService().server + bundle.file);
}

}  // namespace

namespace detail {

struct TaskState {
  AssetStatus status = AssetStatus::REQUESTED;
  http::Transfer transfer;
  std::vector<std::shared_ptr<Fetch>> fetches;  // when there are some, they tell the status

  TaskState() = default;
  // A copy would release the same transfer twice.
  TaskState(const TaskState&) = delete;
  ~TaskState() { transfer.Release(); }
};

struct Record {
  AssetKind kind;
  std::string address;
  AssetStatus status = AssetStatus::REQUESTED;
  std::shared_ptr<void> object;
  std::shared_ptr<Fetch> fetch;
  bool isLastTry = false;  // since what lay on the device could not be read
};

}  // namespace detail

// --- The catalog ---

void SetServer(std::string base_address) {
  TheService().server = std::move(base_address);
  // The catalog belongs to the old server, so it goes too and has to be fetched again.
  Reset();
}

void Reset() {
  Service& service = TheService();
  service.catalog = nullptr;
  service.catalogText.clear();
  service.newText.clear();
}

static void TakeCatalog(detail::TaskState& task, http::Reply& reply) {
  Service& service = TheService();
  if (!reply.IsSuccess()) {
    LogWarning("No catalog from {0}: {1} {2}", service.server, reply.status, reply.error);
    task.status = AssetStatus::FAILED;
    return;
  }
  // A text equal to the one in use leaves newText empty, and Updates then reports nothing.
  const bool isNew = !service.catalog || reply.body != service.catalogText;
  service.newText = isNew ? std::move(reply.body) : "";
  task.status = AssetStatus::COMPLETE;
}

Task CheckForUpdates() {
  auto state = std::make_shared<detail::TaskState>();
  const auto answer = [weak = std::weak_ptr(state)](http::Reply& reply) {
    // Once the task is let go the answer is dropped, and no new text is noted.
    if (std::shared_ptr<detail::TaskState> task = weak.lock()) TakeCatalog(*task, reply);
  };
  state->transfer =
      http::Get(nullptr, TheService().server + CATALOG_FILE, {{"Cache-Control", "no-cache"}}, answer);
  return Task(std::move(state));
}

bool HasCatalog() {
  return TheService().catalog != nullptr;
}

std::vector<std::string> Updates() {
  return TheService().newText.empty() ? std::vector<std::string>{} : std::vector<std::string>{CATALOG_FILE};
}

Task Update() {
  auto state = std::make_shared<detail::TaskState>();
  // Taken out at once, so a second Update does not parse it again. A damaged text is gone with it,
  // and the catalog in use stays.
  std::string text = std::exchange(TheService().newText, {});
  if (text.empty()) {
    state->status = TheService().catalog ? AssetStatus::COMPLETE : AssetStatus::FAILED;
    return Task(std::move(state));
  }
  struct Outcome {
    std::shared_ptr<const Catalog> catalog;
    std::string text;
    std::string error;
  };
  RunInBackground(
      [text = std::move(text)]() mutable {
        Outcome outcome;
        outcome.catalog = Catalog::Read(text, outcome.error);
        outcome.text = std::move(text);
        return outcome;
      },
      [weak = std::weak_ptr(state)](Outcome outcome) {
        std::shared_ptr<detail::TaskState> task = weak.lock();
        // Letting the task go also discards the parsed catalog.
        if (!task) return;
        task->status = outcome.catalog ? AssetStatus::COMPLETE : AssetStatus::FAILED;
        if (!outcome.catalog) {
          LogError("The catalog of {0} is damaged: {1}", TheService().server, outcome.error);
          return;
        }
        TheService().catalog = std::move(outcome.catalog);
        TheService().catalogText = std::move(outcome.text);
      });
  return Task(std::move(state));
}

AssetStatus Task::Status() const {
  if (!m_State) return AssetStatus::NONE;
  if (m_State->fetches.empty()) return m_State->status;
  AssetStatus status = AssetStatus::COMPLETE;
  // One running fetch decides at once; a failure shows only after the others have ended as well.
  for (const std::shared_ptr<Fetch>& fetch : m_State->fetches) {
    if (fetch->Status() == AssetStatus::REQUESTED) return AssetStatus::REQUESTED;
    if (fetch->Status() == AssetStatus::FAILED) status = AssetStatus::FAILED;
  }
  return status;
}

float Task::Progress() const {
  if (!m_State) return 0;
  if (m_State->fetches.empty()) {
    return m_State->status == AssetStatus::COMPLETE ? 1.0f : m_State->transfer.Progress();
  }
  std::int64_t received = 0, all = 0;
  for (const std::shared_ptr<Fetch>& fetch : m_State->fetches) {
    // Weighed by size, not by number: 300 of 400 bytes and 100 of 600 make 0.4.
    received += fetch->ReceivedBytes();
    all += fetch->What().size;
  }
  return all == 0 ? 1.0f : static_cast<float>(static_cast<double>(received) / static_cast<double>(all));
}

// --- Downloads ---

std::optional<std::int64_t> MissingBytes(std::string_view label) {
  const std::vector<int>* bundles = FindLabel(label);
  // No catalog or no such label is told apart from 0, which means that nothing of the label is
  // missing on the device.
  if (!bundles) return std::nullopt;
  std::int64_t bytes = 0;
  for (const Bundle& bundle : MissingBundles(*bundles)) bytes += bundle.size;
  return bytes;
}

Task Download(std::string_view label) {
  auto state = std::make_shared<detail::TaskState>();
  const std::vector<int>* bundles = FindLabel(label);
  if (!bundles) {
    LogWarning("The catalog has no label {0}", label);
    state->status = AssetStatus::FAILED;
    return Task(std::move(state));
  }
  // Stands when nothing is missing, as no fetch then decides the status.
  state->status = AssetStatus::COMPLETE;
  for (const Bundle& bundle : MissingBundles(*bundles)) state->fetches.push_back(FetchFromServer(bundle));
  return Task(std::move(state));
}

// --- The cache ---

std::string CacheFolder() {
  return files::AssetFolder();
}

std::vector<std::string> CachedBundles() {
  return files::FoldersIn(CacheFolder());
}

bool ClearBundle(std::string_view name) {
  // An empty name or "." would mean the cache folder itself, so the name must be that of one
  // folder inside it.
  const bool isFolder = !name.empty() && name != "." && name.find_first_of("/\\") == std::string_view::npos;
  return isFolder && files::IsInnerName(name) && files::Remove(CacheFolder() + std::string(name));
}

void ClearLabel(std::string_view label) {
  const std::vector<int>* bundles = FindLabel(label);
  if (!bundles) return;
  for (const int index : *bundles) ClearBundle(TheService().catalog->Bundles()[index].name);
}

bool ClearCache() {
  return files::Remove(CacheFolder());
}

// --- Loading ---

namespace detail {
namespace {

// Closes a record, with null standing for failure. When the record is gone, the object is let go
// on return.
void End(const std::weak_ptr<Record>& weak, std::shared_ptr<void> object) {
  if (std::shared_ptr<Record> record = weak.lock()) {
    record->status = object ? AssetStatus::COMPLETE : AssetStatus::FAILED;
    record->object = std::move(object);
    record->fetch = nullptr;
  }
}

std::shared_ptr<void> ReadFromBundle(const engine::detail::AnyReader& reader, AssetFile& file,
                                     const std::string& bundle, const CatalogAsset& asset) {
  std::ifstream stream(bundle, std::ios::binary);
  if (!stream) return nullptr;  // found damaged a moment ago, and removed
  stream.seekg(asset.offset);
  file.bytes.resize(static_cast<std::size_t>(asset.size));
  if (!stream.read(file.bytes.data(), asset.size)) {
    LogError("{0}: cannot read {1}", file.name, bundle);
    return nullptr;
  }
  return reader.read(file);
}

// Their readers notice damage by the checksums inside. Any other file may say anything.
bool HasChecksums(AssetKind kind, std::string_view ending) {
  // A png asked for as Bytes counts as unchecked, so its bundle is tested before reading.
  return kind != KIND_OF<Bytes> && (ending == "png" || ending == "flac");
}

// Read and Begin call each other: a failed read starts over once.
void Begin(const std::shared_ptr<Record>& record);

void Read(const std::shared_ptr<Record>& record, const engine::detail::AnyReader& reader,
          const Bundle& bundle, const CatalogAsset& asset) {
  // The record may be let go meanwhile; what arrives for it then is freed at once.
  RunInBackground(
      [&reader, kind = record->kind, address = record->address, bundle, asset]() -> std::shared_ptr<void> {
        if (!HasChecksums(kind, asset.ending) && !IsWhole(bundle)) return nullptr;
        AssetFile file{address, asset.ending, {}};
        std::shared_ptr<void> raw = ReadFromBundle(reader, file, FileOf(bundle), asset);
        // Testing the bundle here removes a damaged one, so the next Begin fetches it anew.
        if (!raw) IsWhole(bundle);  // or it goes
        return raw;
      },
      [&reader, weak = std::weak_ptr(record)](std::shared_ptr<void> raw) {
        const std::shared_ptr<Record> waiting = weak.lock();
        if (!waiting) return;
        // Once more: the bundle may have been fetched again for another asset by now.
        if (raw || std::exchange(waiting->isLastTry, true)) {
          End(weak, reader.finish(std::move(raw), waiting->address));
        } else {
          Begin(waiting);
        }
      });
}

const CatalogAsset* FindAsset(const Catalog* catalog, const engine::detail::AnyReader* reader,
                              std::string_view address) {
  return catalog && reader ? catalog->Find(address, reader->endings) : nullptr;
}

void Begin(const std::shared_ptr<Record>& record) {
  // Held here and in the callback below, because asset points into this catalog and Update may
  // replace it before the fetch ends.
  const std::shared_ptr<const Catalog> catalog = TheService().catalog;
  const engine::detail::AnyReader* reader = engine::detail::FindReader(record->kind);
  const CatalogAsset* asset = FindAsset(catalog.get(), reader, record->address);
  if (!asset) {
    // Lists ask for what is missing in every frame.
    const char* reason = !reader ? "no reader for its kind" : !catalog ? "no catalog" : "not in the catalog";
    LogOnce(LogLevel::WARNING, Format("The asset \"{0}\" cannot be loaded: {1}", record->address, reason));
    worker::HandToMainThread([weak = std::weak_ptr(record)] { End(weak, nullptr); });
    return;
  }
  const Bundle& bundle = catalog->Bundles()[asset->bundle];
  if (IsOnDevice(bundle)) {
    Read(record, *reader, bundle, *asset);
    return;
  }
  record->fetch = FetchFromServer(bundle);
  // The record is caught weakly: it owns the fetch that holds this callback, and a strong pointer
  // would keep both alive.
  record->fetch->OnEnd([weak = std::weak_ptr(record), reader, catalog, asset] {
    std::shared_ptr<Record> waiting = weak.lock();
    if (!waiting) return;
    if (waiting->fetch->Status() == AssetStatus::COMPLETE) {
      Read(waiting, *reader, catalog->Bundles()[asset->bundle], *asset);
    } else {
      End(weak, nullptr);
    }
  });
}

}  // namespace

bool IsPublished(AssetKind kind, std::string_view address) {
  // A kind without a reader counts as not published, whatever the catalog says.
  return FindAsset(TheService().catalog.get(), engine::detail::FindReader(kind), address) != nullptr;
}

// Shares one record for a kind and address as long as somebody holds it. A failed one is replaced
// and tried again by the next call, while its holders keep the failure.
std::shared_ptr<Record> Load(AssetKind kind, std::string_view address) {
  using Records = std::unordered_map<std::string, std::weak_ptr<Record>, TextHash, std::equal_to<>>;
  static std::map<AssetKind, Records> records;
  Records& ofKind = records[kind];
  auto place = ofKind.find(address);
  if (place != ofKind.end()) {
    std::shared_ptr<Record> known = place->second.lock();
    if (known && known->status != AssetStatus::FAILED) return known;
  } else {
    place = ofKind.emplace(std::string(address), std::weak_ptr<Record>()).first;
  }
  std::shared_ptr<Record> record(new Record{kind, std::string(address)});
  place->second = record;
  Begin(record);
  return record;
}

AssetStatus StatusOf(const Record& record) {
  return record.status;
}
const std::shared_ptr<void>& ObjectOf(const Record& record) {
  return record.object;
}

}  // namespace detail
}  // namespace engine::assets
