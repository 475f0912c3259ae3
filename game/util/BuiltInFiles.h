// What ships inside the application, by its path below content/ without an ending. What is missing reads as
// none.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include "engine/audio/SoundClip.h"
#include "engine/render/Texture.h"

namespace game {

namespace Util {

std::optional<std::string> LoadResourceBinary(std::string_view path);
std::string LoadResourceText(std::string_view path);
inline engine::SoundClipPtr LoadResourceAudio(std::string_view path) {
  return engine::LoadSound(path);
}
inline engine::PicturePtr LoadResourceSprite(std::string_view path) {
  return engine::LoadPicture(path);
}

// Below "var/", by a file's name with or without its ending. A missing one is logged.
std::optional<std::string> LoadCacheResource(std::string_view path);
engine::TexturePtr CreateTexture2DCache(std::string_view name, engine::TextureFilter filterMode);
engine::PicturePtr CreateSpriteCache(std::string_view name, engine::TextureFilter filterMode);

}  // namespace Util

namespace StoryDataUtil {
std::optional<std::string> LoadCacheResource(
    std::string_view path);  // the same below "Story/", without a word
}

// The bytes of a file that is either built in or the player's own.
struct GetByteArr {
  std::optional<std::string> zipData;

  void Init() { zipData.reset(); }
  void CreateGetResourceByteArr(std::string_view name);
  void CreateGetLocalCacheByteArr(std::string_view name);
};

}  // namespace game
