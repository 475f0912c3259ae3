// The game's own files on the device. Names are joined to one of these folders:
//
//   Game        persistent/fc/      settings and marks of the application
//   LocalUser   persistent/local/   what belongs to one player
//   Cache       cache/fc/
//   Temp        cache/fc/temp/
//
// What is missing or empty in the first two can be read from its copy in the cache.
// Saving makes missing folders and replaces the file whole, or leaves the old one as it was and gives false.
// Removing what is missing is harmless.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game::Util {

std::string GameFilePath(std::string_view name);
std::string CacheFilePath(std::string_view name);
std::string TempFilePath(std::string_view name);
std::string LocalUserFilePath(std::string_view name);
std::string LocalUserFileCachePath(std::string_view name);
std::string PersistentPath(std::string_view name);
std::string WWWPath(std::string_view path);  // as an address

bool SaveFile(const std::string& path, std::string_view data);
std::optional<std::string> LoadFile(const std::string& path);
std::string LoadTextFile(const std::string& path);  // empty when it cannot be read
std::int64_t GetFileSize(const std::string& path);  // -1 when there is none
bool IsExistFile(const std::string& path);          // an empty one exists
void RemoveFile(const std::string& path);
void RemoveDirectory(const std::string& path);

bool SaveGameFile(std::string_view name, std::string_view data);
std::optional<std::string> LoadGameFile(std::string_view name);
std::optional<std::string> LoadCacheToGameFile(std::string_view name);  // or its cache copy
std::int64_t GetGameFileSize(std::string_view name);
void RemoveGameFile(std::string_view name);

bool SaveCacheFile(std::string_view name, std::string_view data);
std::optional<std::string> LoadCacheFile(std::string_view name);
std::int64_t GetCacheFileSize(std::string_view name);
void RemoveCacheFile(std::string_view name);

bool SaveTempFile(std::string_view name, std::string_view data);
bool IsExistTempFile(std::string_view name);
void RemoveTempFile(std::string_view name);

bool SaveLocalUserFile(std::string_view name, std::string_view data);
std::optional<std::string> LoadLocalUserFile(std::string_view name);  // or its cache copy
std::int64_t GetLocalUserFileSize(std::string_view name);
void RemoveLocalUserFile(std::string_view name);
void RemoveAllLocalUserFiles();

// A file of this name below Game tells that the stored assets are of this build's kind.
inline constexpr char CURRENT_BUILD_MARK[] = "uv2020338";

// --- The account file, the only copy of the key that signs in ---
//
// It lies enciphered, under a key of this device that is kept outside the folders of the game. A plain one of
// an earlier release is read as it is.

inline constexpr char USER_REGIST_FILE[] = "regist";
bool SavePersistentFile(std::string_view data);  // false: the old one is still there
std::optional<std::string> LoadPersistentFile(std::string_view name = USER_REGIST_FILE);  // or a copy of it
void RemovePersistentFile();

}  // namespace game::Util
