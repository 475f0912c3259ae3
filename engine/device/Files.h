// Files on the device. One folder, the home, holds four separate places:
//
//   PersistentFolder()   what the player would miss: the account, saves, settings
//   CacheFolder()        what can be made again: temporary files, films under way
//   AssetFolder()        downloaded assets, a folder for each bundle
//   the key/value store  (Store.h)
//
// The game deletes the first two whole when a player deletes the account, so the engine keeps nothing of its
// own there. They are made again by the next write.
//
// A file is always replaced whole: whoever reads it, after a crash too, finds the old bytes or the new ones.
// Nothing here throws. All of it may run on any thread, but not two writers on the same file.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::files {

// To be set before anything else runs. Without it the home is the player's data folder for this program.
void SetHome(const std::string& folder);
std::string UserFolder(std::string_view application);

// These end in a separator.
std::string Home();
std::string PersistentFolder();
std::string CacheFolder();
std::string AssetFolder();

std::optional<std::string> Read(const std::string& path);  // none when it is missing or cannot be read
std::int64_t Size(const std::string& path);  // -1 when there is no such file; an empty one exists
// Makes missing folders. On failure the old file stays as it was.
bool Write(const std::string& path, std::string_view bytes);

// Deletes a file, or a folder with all that it holds. True when nothing is left at that place. Refused
// outside of the three folders, whichever way a path or a link leads out, and for an empty path.
bool Remove(const std::string& path);

// Names in order, without their folder. A pattern may hold "*" and "?".
std::vector<std::string> FilesIn(const std::string& folder, const std::string& pattern = "*");
std::vector<std::string> FoldersIn(const std::string& folder);

// Whether a name from a table, a script or a reply stays inside the folder that it is joined to: relative,
// and without "..".
bool IsInnerName(std::string_view name);

std::int64_t FreeBytes();                                  // on the volume of the cache folder
void PretendFreeBytes(std::optional<std::int64_t> bytes);  // for tests

}  // namespace engine::files
