#include "engine/assets/BundleStore.h"

#include <filesystem>
#include <map>

#include "engine/assets/BundleHash.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"

namespace engine::assets {
namespace {

namespace fs = std::filesystem;

// Gives a fetched file its name and removes what it replaces. The text of what went wrong, or none.
std::string Accept(const Bundle& bundle, const std::string& fetched) {
  std::error_code error;
  BundleHash hash;
  if (fs::file_size(fetched, error) != static_cast<std::uintmax_t>(bundle.size) || error ||
      !hash.AddFile(fetched) || hash.Finish() != bundle.hash) {
    fs::remove(fetched, error);
    return "what came is not what the catalog promises";
  }
  const fs::path file = FileOf(bundle);
  const std::lock_guard lock(bundle.examination->mutex);  // an examiner may be removing the damaged one
  fs::rename(fetched, file, error);
  if (error) {
    std::error_code ignored;
    fs::remove(fetched, ignored);
    return error.message();
  }
  std::vector<fs::path> old;
  for (fs::directory_iterator place(file.parent_path(), error), end; !error && place != end;
       place.increment(error)) {
    if (place->path() != file) old.push_back(place->path());
  }
  for (const fs::path& path : old) fs::remove(path, error);
  bundle.examination->isWhole = true;
  return "";
}

}  // namespace

std::string FileOf(const Bundle& bundle) {
  return CacheFolder() + bundle.name + "/" + bundle.hash;
}

bool IsOnDevice(const Bundle& bundle) {
  std::error_code error;
  const std::uintmax_t size = fs::file_size(FileOf(bundle), error);
  return !error && size == static_cast<std::uintmax_t>(bundle.size);
}

bool IsWhole(const Bundle& bundle) {
  Examination& known = *bundle.examination;
  const std::lock_guard lock(known.mutex);  // a second examiner could remove what has been fetched again
  if (known.isWhole) return true;
  const std::string file = FileOf(bundle);
  BundleHash hash;
  if (hash.AddFile(file) && hash.Finish() == bundle.hash) return known.isWhole = true;
  std::error_code ignored;
  if (fs::remove(file, ignored)) LogWarning("The bundle {0} was damaged on the device", bundle.name);
  return false;
}

std::shared_ptr<Fetch> FetchBundle(const Bundle& bundle, const std::string& address) {
  static std::map<std::string, std::weak_ptr<Fetch>> running;  // by name and hash
  std::erase_if(running, [](const auto& entry) { return entry.second.expired(); });
  std::weak_ptr<Fetch>& known = running[bundle.name + "/" + bundle.hash];
  if (std::shared_ptr<Fetch> fetch = known.lock(); fetch && fetch->Status() == AssetStatus::REQUESTED)
    return fetch;
  auto fetch = std::make_shared<Fetch>();
  fetch->m_Bundle = bundle;
  fetch->m_Self = fetch;
  known = fetch;
  fetch->Start(address);
  return fetch;
}

Fetch::~Fetch() {
  m_Transfer.Release();
}

void Fetch::Start(const std::string& address) {
  // A name of its own: an earlier fetch that was let go may still be under examination.
  static int number = 0;
  const std::string file = m_File = FileOf(m_Bundle) + "." + std::to_string(++number);
  std::error_code ignored;  // the transfer reports a folder that cannot be made
  fs::create_directories(fs::path(file).parent_path(), ignored);
  m_Transfer = http::Save(nullptr, address, file, m_Bundle.size, [self = m_Self, file](http::Reply& reply) {
    std::shared_ptr<Fetch> fetch = self.lock();
    if (!fetch) return;
    if (!reply.IsSuccess()) {
      std::error_code none;
      fs::remove(file, none);
      fetch->End(reply.error.empty() ? Format("status {0}", reply.status) : reply.error);
      return;
    }
    RunInBackground([bundle = fetch->m_Bundle, file] { return Accept(bundle, file); },
                    [self](const std::string& error) {
                      if (std::shared_ptr<Fetch> accepted = self.lock()) accepted->End(error);
                    });
  });
}

void Fetch::End(std::string_view error) {
  // Another fetch of the same version may have been faster.
  const bool isHere = IsOnDevice(m_Bundle);
  if (!isHere) LogWarning("The bundle {0} did not arrive: {1}", m_Bundle.name, error);
  m_Status = isHere ? AssetStatus::COMPLETE : AssetStatus::FAILED;
  for (const std::function<void()>& callback : std::exchange(m_OnEnd, {})) callback();
}

std::int64_t Fetch::ReceivedBytes() const {
  return m_Status == AssetStatus::COMPLETE ? m_Bundle.size
                                           : std::min(m_Transfer.ReceivedBytes(), m_Bundle.size);
}

}  // namespace engine::assets
