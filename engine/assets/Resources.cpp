/*
 * Finds resources below a list of root folders and turns them into objects. Each path is cleaned
 * before it is joined to a root, then the roots are tried in order. Load takes the endings from
 * the reader of the asked kind, and remembers objects weakly by kind and found file, so that
 * holders share one while it lives.
 */
#include "engine/assets/Resources.h"

#include <filesystem>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"

namespace engine::resources {
namespace {

namespace fs = std::filesystem;

std::vector<std::string>& Roots() {
  static std::vector<std::string> roots = {"content", "build/media/content"};
  return roots;
}

// The path below a root, or none when it would lead out of it.
std::optional<std::string> Clean(std::string_view path) {
  // "Widget\\./Button" becomes "Widget/Button". Any ".." refuses the path, even one that would
  // stay inside, such as "a/../b".
  std::string clean;
  for (const std::string& part : Split(ReplaceAll(std::string(path), "\\", "/"), "/")) {
    if (part.empty() || part == ".") continue;
    if (part == ".." || part.find('\0') != std::string::npos) return std::nullopt;
    if (!clean.empty()) clean += '/';
    clean += part;
  }
  return clean;
}

// "Button.min.png" gives "min.png", not "png".
std::string EndingOf(const std::string& file) {
  const std::size_t dot = file.find('.');
  return dot == std::string::npos ? "" : file.substr(dot + 1);
}

// A file of any ending; the first by name, so that the answer does not hang on the disk.
std::string FindAny(const fs::path& path) {
  std::string found;
  std::error_code error;
  for (fs::directory_iterator place(path.parent_path(), error), end; !error && place != end;
       place.increment(error)) {
    std::error_code ignored;
    const std::string file = place->path().filename().string();
    // The name must match up to its first dot: "Button" takes Button.xml but not Button2.xml.
    if (file.substr(0, file.find('.')) != path.filename() || !place->is_regular_file(ignored)) continue;
    if (std::string name = place->path().string(); found.empty() || name < found) found = std::move(name);
  }
  return found;
}

}  // namespace

void AddRoot(std::string folder) {
  Roots().push_back(std::move(folder));
}
void ClearRoots() {
  Roots().clear();
}

std::string FindFile(std::string_view path, const std::vector<std::string>& endings) {
  const std::optional<std::string> clean = Clean(path);
  if (!clean || clean->empty()) return "";
  for (const std::string& root : Roots()) {
    const std::string start = root + "/" + *clean;
    // An earlier root wins over a better ending: with "png" and "jpg" asked, a jpg in the first
    // root hides a png in the second.
    for (const std::string& ending : endings) {
      std::error_code ignored;
      std::string file = ending.empty() ? FindAny(start) : start + "." + ending;
      if (!file.empty() && fs::is_regular_file(file, ignored)) return file;
    }
  }
  return "";
}

std::vector<std::string> Folders(std::string_view path) {
  std::vector<std::string> names;
  const std::optional<std::string> clean = Clean(path);
  if (!clean) return names;
  for (const std::string& root : Roots()) {
    std::error_code error;
    for (fs::directory_iterator place(root + "/" + *clean, error), end; !error && place != end;
         place.increment(error)) {
      std::error_code ignored;
      if (place->is_directory(ignored)) names.push_back(place->path().filename().string());
    }
  }
  // A folder that exists below several roots is named once; unique needs the sorted order to see
  // that.
  std::sort(names.begin(), names.end());
  names.erase(std::unique(names.begin(), names.end()), names.end());
  return names;
}

namespace detail {

std::shared_ptr<void> Load(AssetKind kind, std::string_view path) {
  const engine::detail::AnyReader* reader = engine::detail::FindReader(kind);
  if (!reader) {
    LogOnce(LogLevel::ERROR, Format("No reader for the kind of resource that {0} is asked as", path));
    return nullptr;
  }
  std::string name = FindFile(path, reader->endings);
  if (name.empty()) return nullptr;

  using Loaded = std::unordered_map<std::string, std::weak_ptr<void>, TextHash, std::equal_to<>>;
  static std::map<AssetKind, Loaded> loaded;
  // The reference survives even if the reader loads other resources meanwhile, since neither map
  // moves its elements when it grows.
  std::weak_ptr<void>& known = loaded[kind][name];
  if (std::shared_ptr<void> shared = known.lock()) return shared;

  // A file that cannot be read reaches the reader as empty bytes.
  AssetFile file{name, EndingOf(fs::path(name).filename().string()), files::Read(name).value_or("")};
  std::shared_ptr<void> object = reader->finish(reader->read(file), name);
  // A null object leaves nothing to share, so the next request reads the file again.
  known = object;
  return object;
}

}  // namespace detail
}  // namespace engine::resources
