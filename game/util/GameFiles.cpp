/*
 * Builds paths for the folders of the game and passes the reading, writing and removing to the
 * files module. The functions for one folder only join the path and call the general ones, so a
 * change to SaveFile, LoadFile or GetFileSize reaches them all. No state is kept here;
 * LoadCacheToGameFile and LoadLocalUserFile choose between two copies by asking the size each
 * time.
 */
#include "game/util/GameFiles.h"

#include "engine/base/Text.h"
#include "engine/device/Files.h"

namespace game::Util {

// Nothing is put between folder and "fc/", so the folder must end with a slash.
std::string GameFilePath(std::string_view name) {
  return files::PersistentFolder() + "fc/" + std::string(name);
}
std::string CacheFilePath(std::string_view name) {
  return files::CacheFolder() + "fc/" + std::string(name);
}
// This lies inside the cache folder: the cache name "temp/a" and the temp name "a" are the same
// file.
std::string TempFilePath(std::string_view name) {
  return files::CacheFolder() + "fc/temp/" + std::string(name);
}
std::string LocalUserFilePath(std::string_view name) {
  return files::PersistentFolder() + "local/" + std::string(name);
}
std::string LocalUserFileCachePath(std::string_view name) {
  return files::CacheFolder() + "local/" + std::string(name);
}
std::string PersistentPath(std::string_view name) {
  return files::PersistentFolder() + std::string(name);
}
std::string WWWPath(std::string_view path) {
  return "file://" + std::string(path);
}

bool SaveFile(const std::string& path, std::string_view data) {
  return files::Write(path, data);
}
std::optional<std::string> LoadFile(const std::string& path) {
  return files::Read(path);
}
// A missing file and an empty one look the same to the caller.
std::string LoadTextFile(const std::string& path) {
  return engine::CleanText(LoadFile(path).value_or(""));
}

std::int64_t GetFileSize(const std::string& path) {
  return files::Size(path);
}
// A size of 0 still exists; only -1 means none.
bool IsExistFile(const std::string& path) {
  return GetFileSize(path) >= 0;
}
void RemoveFile(const std::string& path) {
  files::Remove(path);
}
void RemoveDirectory(const std::string& path) {
  files::Remove(path);
}

bool SaveGameFile(std::string_view name, std::string_view data) {
  return SaveFile(GameFilePath(name), data);
}
std::optional<std::string> LoadGameFile(std::string_view name) {
  return LoadFile(GameFilePath(name));
}
// Below 1 covers both a missing file (-1) and an empty one (0). The choice rests on the size
// alone: if a game file with content fails to load, the cache is not tried.
std::optional<std::string> LoadCacheToGameFile(std::string_view name) {
  return GetGameFileSize(name) < 1 ? LoadCacheFile(name) : LoadGameFile(name);
}
std::int64_t GetGameFileSize(std::string_view name) {
  return GetFileSize(GameFilePath(name));
}
void RemoveGameFile(std::string_view name) {
  RemoveFile(GameFilePath(name));
}

bool SaveCacheFile(std::string_view name, std::string_view data) {
  return SaveFile(CacheFilePath(name), data);
}
std::optional<std::string> LoadCacheFile(std::string_view name) {
  return LoadFile(CacheFilePath(name));
}
std::int64_t GetCacheFileSize(std::string_view name) {
  return GetFileSize(CacheFilePath(name));
}
void RemoveCacheFile(std::string_view name) {
  RemoveFile(CacheFilePath(name));
}

bool SaveTempFile(std::string_view name, std::string_view data) {
  return SaveFile(TempFilePath(name), data);
}
bool IsExistTempFile(std::string_view name) {
  return IsExistFile(TempFilePath(name));
}
void RemoveTempFile(std::string_view name) {
  RemoveFile(TempFilePath(name));
}

bool SaveLocalUserFile(std::string_view name, std::string_view data) {
  return SaveFile(LocalUserFilePath(name), data);
}
std::optional<std::string> LoadLocalUserFile(std::string_view name) {
  const bool is_there = GetLocalUserFileSize(name) >= 1;
  return LoadFile(is_there ? LocalUserFilePath(name) : LocalUserFileCachePath(name));
}
std::int64_t GetLocalUserFileSize(std::string_view name) {
  return GetFileSize(LocalUserFilePath(name));
}
void RemoveLocalUserFile(std::string_view name) {
  RemoveFile(LocalUserFilePath(name));
}
// The empty name leaves the folder itself. Copies in the cache stay, and LoadLocalUserFile finds
// them afterwards.
void RemoveAllLocalUserFiles() {
  RemoveDirectory(LocalUserFilePath(""));
}

}  // namespace game::Util
