/*
 * Paths for the game's data are built from one home folder, and files below them are read,
 * replaced, listed and deleted with failures told by the return value. Write fills a hidden
 * neighbour of the file and renames it over the old one. Remove first asks MayRemove, which
 * resolves links and compares the result with the three folders. SetHome changes a plain string
 * that the folder functions read without a lock, so it has to come before other threads use them.
 */
#include "engine/device/Files.h"

#include <fcntl.h>
#include <fnmatch.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace engine::files {
namespace {

namespace fs = std::filesystem;

// Empty until SetHome; after that it ends in a separator, which the folder functions rely on when
// they append to it.
std::string home;
// -1 means that nothing is pretended, so 0 can stand for a full volume.
std::atomic<std::int64_t> pretendedBytes = -1;

// Owns one descriptor. Close gives it up even when it reports failure, so the destructor cannot
// close the same number twice.
class OpenFile {
 public:
  OpenFile(const std::string& path, int flags) : m_Number(open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
  ~OpenFile() { Close(); }
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;

  explicit operator bool() const { return m_Number >= 0; }
  int Number() const { return m_Number; }
  bool Close() {
    const int number = std::exchange(m_Number, -1);
    return number < 0 || close(number) == 0;
  }

 private:
  int m_Number;
};

// Compares whole parts of the paths, so "/home/me/cache2" is not below "/home/me/cache". The
// folder itself counts as below, which lets Remove delete it whole.
bool IsBelow(const fs::path& path, const fs::path& folder) {
  const auto [end, place] = std::mismatch(folder.begin(), folder.end(), path.begin(), path.end());
  return end == folder.end();
}

bool MayRemove(const std::string& path) {
  if (path.empty()) return false;
  std::error_code error;
  // With every link followed.
  const fs::path real = fs::weakly_canonical(path, error);
  if (error) return false;
  for (const std::string& folder : {PersistentFolder(), CacheFolder(), AssetFolder()}) {
    // Without its last character, the separator: a path that ends in one has an empty last part,
    // which IsBelow would look for in vain.
    const fs::path root = fs::weakly_canonical(folder.substr(0, folder.size() - 1), error);
    if (!error && IsBelow(real.has_filename() ? real : real.parent_path(), root)) return true;
  }
  return false;
}

// write may take fewer bytes than offered: of 10 bytes it takes 4, and the next round offers the
// other 6. The fsync puts the content on the disk before Write renames the file.
bool WriteAll(OpenFile& file, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t count = write(file.Number(), bytes.data(), bytes.size());
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) return false;
    bytes.remove_prefix(count);
  }
  return fsync(file.Number()) == 0;
}

template <class Wanted>
std::vector<std::string> NamesIn(const std::string& folder, Wanted wanted) {
  std::vector<std::string> names;
  std::error_code error;
  // The forms with an error code do not throw; a missing folder gives an empty list. The system
  // lists names in no fixed order, hence the sort afterwards.
  for (fs::directory_iterator place(folder, error), end; !error && place != end; place.increment(error)) {
    if (wanted(*place)) names.push_back(place->path().filename().string());
  }
  std::sort(names.begin(), names.end());
  return names;
}

}  // namespace

void SetHome(const std::string& folder) {
  std::error_code error;
  home = fs::absolute(folder, error).lexically_normal().string();
  if (!home.ends_with('/')) home += '/';
}

std::string UserFolder(std::string_view application) {
  // Never in a folder that all users share: another one could lay links there.
  static const std::string REGISTERED = [] {
    const passwd* entry = getpwuid(getuid());
    return std::string(entry && entry->pw_dir ? entry->pw_dir : "");
  }();
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* user = std::getenv("HOME");
  // XDG_DATA_HOME counts only as an absolute path. Otherwise HOME "/home/me" and the application
  // "game" give "/home/me/.local/share/game/", and without HOME the registered folder takes its
  // place.
  const std::string base =
      data && *data == '/' ? data : (user && *user ? user : REGISTERED) + "/.local/share";
  return base + "/" + std::string(application) + "/";
}

std::string Home() {
  return home.empty() ? UserFolder(program_invocation_short_name) : home;
}
std::string PersistentFolder() {
  return Home() + "persistent/";
}
std::string CacheFolder() {
  return Home() + "cache/";
}
std::string AssetFolder() {
  return Home() + "assets/";
}

std::optional<std::string> Read(const std::string& path) {
  OpenFile file(path, O_RDONLY);
  struct stat status{};
  // The open descriptor is asked, not the path, so type and size belong to the very file that is
  // read.
  if (!file || fstat(file.Number(), &status) != 0 || !S_ISREG(status.st_mode)) return std::nullopt;
  std::string bytes(static_cast<std::size_t>(status.st_size), '\0');
  std::size_t done = 0;
  while (done < bytes.size()) {
    const ssize_t count = read(file.Number(), bytes.data() + done, bytes.size() - done);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return std::nullopt;
    // The file has become shorter since its size was taken; the string is cut to what was read.
    if (count == 0) break;
    done += count;
  }
  bytes.resize(done);
  return bytes;
}

std::int64_t Size(const std::string& path) {
  struct stat status{};
  return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode)
             ? static_cast<std::int64_t>(status.st_size)
             : -1;
}

bool Write(const std::string& path, std::string_view bytes) {
  const fs::path place(path);
  const std::string name = place.filename().string();
  if (name.empty() || name == "." || name == "..") return false;
  std::error_code error;
  if (place.has_parent_path()) fs::create_directories(place.parent_path(), error);
  // The dot keeps an unfinished file out of every pattern; the next write replaces it.
  const std::string unfinished = (place.parent_path() / ("." + name + ".new")).string();
  OpenFile file(unfinished, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW);
  // Closed before the rename, because close can still report a failed write.
  const bool written = file && WriteAll(file, bytes) && file.Close();
  if (written && rename(unfinished.c_str(), path.c_str()) == 0) return true;
  LogWarning("the file {0} cannot be written: {1}", path, std::system_category().message(errno));
  if (file || written) unlink(unfinished.c_str());
  return false;
}

bool Remove(const std::string& path) {
  if (!MayRemove(path)) {
    LogWarning("refused to delete \"{0}\"", path);
    return false;
  }
  std::error_code error;
  fs::path place(path);
  // With a separator at its end a link would stand for its target.
  if (!place.has_filename()) place = place.parent_path();
  fs::remove_all(place, error);
  return !error;
}

std::vector<std::string> FilesIn(const std::string& folder, const std::string& pattern) {
  return NamesIn(folder, [&](const fs::directory_entry& entry) {
    std::error_code error;
    // With FNM_PERIOD a "*" does not match a leading dot, so the unfinished files of Write stay
    // out of the list.
    return fnmatch(pattern.c_str(), entry.path().filename().c_str(), FNM_PERIOD) == 0 &&
           entry.is_regular_file(error);
  });
}

std::vector<std::string> FoldersIn(const std::string& folder) {
  return NamesIn(folder, [](const fs::directory_entry& entry) {
    std::error_code error;
    return entry.is_directory(error);
  });
}

bool IsInnerName(std::string_view name) {
  if (name.empty() || name[0] == '/' || name.find('\0') != std::string_view::npos) return false;
  // Backslashes count as separators: "a\..\b" is judged as "a/../b" and refused, and "\a" as "/a".
  // The second call finds none left, so it goes no deeper. A name such as "a..b" passes, since
  // only whole parts are compared.
  if (name.find('\\') != std::string_view::npos) return IsInnerName(ReplaceAll(std::string(name), "\\", "/"));
  const std::vector<std::string> parts = Split(name, "/");
  return std::find(parts.begin(), parts.end(), "..") == parts.end();
}

std::int64_t FreeBytes() {
  if (pretendedBytes >= 0) return pretendedBytes;
  std::error_code error;
  // The cache folder may not have been made yet, so the nearest existing folder above it is asked;
  // it tells the volume where the cache would be made.
  fs::path place = CacheFolder();
  while (!fs::exists(place, error) && place.has_relative_path()) place = place.parent_path();
  const fs::space_info space = fs::space(place, error);
  return error ? 0 : static_cast<std::int64_t>(space.available);
}

void PretendFreeBytes(std::optional<std::int64_t> bytes) {
  pretendedBytes = bytes.value_or(-1);
}

}  // namespace engine::files
