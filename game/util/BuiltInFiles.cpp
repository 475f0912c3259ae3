/*
 * Loads built-in files as bytes, text, textures or pictures. The cache and story loaders cut the
 * ending off a path and put their folder in front, then go through LoadResourceBinary. A missing
 * file travels on as an empty optional, and ends as a null texture or picture or as empty text.
 */
#include "game/util/BuiltInFiles.h"

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "game/util/GameFiles.h"
#include "game/util/Pictures.h"

namespace game {
namespace {

// Only the last ending goes, so "a.b.png" becomes "a.b". Without a dot the whole path stays, and
// so does a name whose only dot is its first character, of which nothing would be left.
std::string WithoutEnding(std::string_view path) {
  const std::size_t dot = path.rfind('.');
  return std::string(dot == 0 ? path : path.substr(0, dot));
}

}  // namespace

std::optional<std::string> Util::LoadResourceBinary(std::string_view path) {
  const auto bytes = engine::resources::Load<engine::Bytes>(path);
  return bytes ? std::optional(*bytes) : std::nullopt;
}

// A missing file and an empty one look the same here; LoadResourceBinary tells them apart.
std::string Util::LoadResourceText(std::string_view path) {
  return LoadResourceBinary(path).value_or("");
}

std::optional<std::string> Util::LoadCacheResource(std::string_view path) {
  const std::string resource = "var/" + WithoutEnding(path);
  std::optional<std::string> bytes = LoadResourceBinary(resource);
  if (!bytes) engine::LogError("LoadCacheResource ERROR : {0}", resource);
  return bytes;
}

engine::TexturePtr Util::CreateTexture2DCache(std::string_view name, engine::TextureFilter filterMode) {
  const std::optional<std::string> bytes = LoadCacheResource(name);
  return bytes ? CreateTexture2D(*bytes, filterMode) : nullptr;
}

engine::PicturePtr Util::CreateSpriteCache(std::string_view name, engine::TextureFilter filterMode) {
  const std::optional<std::string> bytes = LoadCacheResource(name);
  return bytes ? CreateSprite(*bytes, filterMode) : nullptr;
}

std::optional<std::string> StoryDataUtil::LoadCacheResource(std::string_view path) {
  return Util::LoadResourceBinary("Story/" + WithoutEnding(path));
}

// Replaces whatever zipData held, also when the file is missing, which leaves it empty.
void GetByteArr::CreateGetResourceByteArr(std::string_view name) {
  zipData = Util::LoadCacheResource(name);
}

void GetByteArr::CreateGetLocalCacheByteArr(std::string_view name) {
  zipData = Util::LoadLocalUserFile(name);
}

}  // namespace game
