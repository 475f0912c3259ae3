/*
 * Compares files on the device with a listing and queues those that differ for download.
 * RegisterDLs has to come first, since a path that is not listed is neither checked nor queued
 * without a FileInfo of its own. Verify and VerifyAllAsync fill the queue, StartDownload lets the
 * derived class's Run work through it, and Store checks each file against the listing before it is
 * written. Requests that were not finished stay queued for another StartDownload.
 */
#include "game/assets/FileCache3.h"

#include <atomic>

#include "engine/base/Worker.h"
#include "engine/device/Files.h"
#include "game/util/Checksums.h"
#include "game/util/GameFiles.h"
#include "game/util/Zip.h"

namespace game::FileCache3 {
namespace {

// The size is compared first, so a checksum is only computed over bytes of the right length.
bool IsAsListed(std::string_view bytes, const FileInfo& info, CheckSumMethod checksum) {
  if (static_cast<std::int64_t>(bytes.size()) != info.size) return false;
  return checksum == CheckSumMethod::FNV1 ? FNV1::Compute(bytes) == info.fnv1
                                          : Md5::Compute(bytes) == info.md5;
}

// A path of the listing ends up in writes and deletions.
bool IsSafe(std::string_view path) {
  // Backslashes and colons separate folders and drives on Windows, so they are refused on top of
  // what IsInnerName rules out.
  return files::IsInnerName(path) && path.find_first_of("\\:") == std::string_view::npos;
}

}  // namespace

// --- Its life ---

void Workspace::Init(std::string key) {
  Dispose();
  m_Key = std::move(key);
}

void Workspace::Dispose() {
  m_Listing.Clear();
  m_IsRegistered = false;
  m_Requests.clear();
  m_Requested.clear();
  ClearMemory();
}

// Also forgets the file that came in part. Both ways of verifying call this, so a download resumes
// in the middle of a file only if StartDownload is repeated without verifying in between.
void Workspace::ClearMemory() {
  m_LastFile = {};
  m_Partial = {};
}

std::string Workspace::CachePath(std::string_view path) const {
  return Util::CacheFilePath(m_Folder + std::string(path));
}

void Workspace::ClearCache() {
  Util::RemoveDirectory(CachePath(""));
}

// --- The listing ---

void Workspace::RegisterDLs(std::string_view zip) {
  Zip::Files files;
  // Leaves before anything is cleared, which keeps the old listing in force.
  if (!Zip::Load(files, zip) || files.IsEmpty()) return;
  m_Listing.Clear();
  // A line that ends in both characters turns into one line and an empty one, which is skipped
  // below.
  const std::string text = ReplaceAll(ReplaceAll(files.At(0).second, "\r", "\n"), "\t", " ");
  for (const std::string& line : Split(text, "\n")) {
    std::vector<std::string> fields = Split(line, " ");
    // Fields that are missing become empty, so a line without the fourth one is read with an fnv1
    // of 0.
    fields.resize(4);
    const std::string& path = fields[0];
    if (path.empty()) continue;
    if (!IsSafe(path)) {
      LogWarning("The listing of {0} names a file outside of its folder: {1}", m_ServerUrl, path);
      continue;
    }
    const auto fnv1 = static_cast<std::uint32_t>(ReadLong(fields[3]).value_or(0));
    m_Listing.Set(path, {ReadInt(fields[1]).value_or(0), fields[2], fnv1});
  }
  m_IsRegistered = true;
}

int Workspace::TellFileSize(std::string_view path) const {
  const FileInfo* info = m_Listing.Find(path);
  return info ? info->size : -1;
}

// --- What is missing ---

void Workspace::RequestLatestFile(std::string_view path, const FileInfo* info) {
  if (!info) info = m_Listing.Find(path);
  // The set refuses a path that is queued already, so asking twice gives one request.
  if (!info || !m_Requested.emplace(path).second) return;
  // Only the first request of a fresh queue resets the figures. After an interruption the queue is
  // not empty, and the count of files that have come goes on.
  if (m_Requests.empty()) {
    m_Progress = m_ProgressAll = 0;
    m_FileCount = 0;
  }
  m_Requests.push_back({std::string(path), info->size});
}

FileState Workspace::Verify(std::string_view path, CheckSumMethod checksum) {
  ClearMemory();
  const FileInfo* info = m_Listing.Find(path);
  if (!info) return FileState::Ignored;
  const std::string file = CachePath(path);
  if (Util::GetFileSize(file) < 0) {
    RequestLatestFile(path);
    return FileState::NoExist;
  }
  std::optional<std::string> bytes = Util::LoadFile(file);
  // A file that is there but cannot be read is reported and not queued.
  if (!bytes) return FileState::Error;
  // Kept whether or not it matches, so GetLastFile also returns the bytes of an outdated file.
  m_LastFile = std::move(*bytes);
  if (IsAsListed(m_LastFile, *info, checksum)) return FileState::Exist;
  RequestLatestFile(path);
  return FileState::OldExist;
}

// Workers only mark the items; the queue is filled after all have finished, in the order of the
// paths. The number of threads has to be at least 1: with 0 the wait ends at once and nothing is
// checked.
Step Workspace::VerifyAllAsync(std::vector<std::string> paths, CheckSumMethod checksum, int threadCount) {
  ClearMemory();
  struct Item {
    std::string path, file;
    FileInfo info;
    bool isWanted = false;
  };
  // Owned jointly by the workers and this step, so it lasts as long as any of them. Only the index
  // is atomic: the finished count must be raised on the thread that reads it.
  struct Shared {
    std::vector<Item> items;
    std::atomic<std::size_t> next = 0;
    int finished = 0;
  };
  const auto shared = std::make_shared<Shared>();
  for (const std::string& path : paths) {
    const FileInfo* info = m_Listing.Find(path);
    if (info) shared->items.push_back({path, CachePath(path), *info});
  }
  const auto work = [shared, checksum] {
    // The atomic step gives each index to one worker, so no two of them write the same item.
    for (std::size_t i; (i = shared->next++) < shared->items.size();) {
      Item& item = shared->items[i];
      const std::int64_t size = files::Size(item.file);
      item.isWanted = size != item.info.size;
      if (item.isWanted) continue;
      const std::optional<std::string> bytes = files::Read(item.file);
      // A file that cannot be read is left alone, as in Verify.
      item.isWanted = bytes && !IsAsListed(*bytes, item.info, checksum);
    }
  };
  for (int i = 0; i < threadCount; ++i) RunInBackground(work, [shared] { ++shared->finished; });
  co_await Until([shared, threadCount] { return shared->finished >= threadCount; });
  for (const Item& item : shared->items) {
    if (item.isWanted) RequestLatestFile(item.path);
  }
}

// --- Downloads ---

Step Workspace::StartDownload(CheckSumMethod checksum) {
  m_CheckSum = checksum;
  // Visible to GetDownloadState while Run is waiting, since the assignment below takes effect only
  // when Run has ended.
  m_State = DownloadState::Running;
  m_State = m_Requests.empty() ? DownloadState::Success : co_await Run();
  if (m_State == DownloadState::Success) m_Progress = m_ProgressAll = 1;
}

Workspace::DownloadState Workspace::GetDownloadState(float& progress, float& progressAll,
                                                     int& fileCount) const {
  progress = m_Progress;
  progressAll = m_ProgressAll;
  fileCount = m_FileCount;
  return m_State;
}

Workspace::DownloadState Workspace::Store(const std::string& path, std::string_view bytes) const {
  const FileInfo* info = m_Listing.Find(path);
  if (!info) return DownloadState::Error;
  if (!IsAsListed(bytes, *info, m_CheckSum)) return DownloadState::NeedUpdateDLList;
  return Util::SaveFile(CachePath(path), bytes) ? DownloadState::Success : DownloadState::StorageError;
}

void Workspace::DropRequests(std::size_t count) {
  // Frees the paths while the requests still hold them; from then on they can be asked for again.
  for (std::size_t i = 0; i < count; ++i) m_Requested.erase(m_Requests[i].path);
  m_Requests.erase(m_Requests.begin(), m_Requests.begin() + static_cast<std::ptrdiff_t>(count));
}

}  // namespace game::FileCache3
