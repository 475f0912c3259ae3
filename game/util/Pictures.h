// Pictures made from the bytes of a file, and files made from what a camera has drawn.
#pragma once

#include <string>
#include <string_view>

#include "engine/render/Texture.h"

namespace game::Util {

// PNG, JPEG, and TGA with 32 bits a pixel, told apart by their first bytes. None when damaged.
engine::TexturePtr CreateTexture2D(std::string_view data,
                                   engine::TextureFilter filterMode = engine::TextureFilter::SMOOTH);
engine::TexturePtr CreateTexture2DTga(std::string_view data, engine::TextureFilter filterMode);
engine::PicturePtr Texture2DToSprite(engine::TexturePtr texture);
engine::PicturePtr Texture2DToSprite(engine::TexturePtr texture, float x, float y, float w, float h);
engine::PicturePtr CreateSprite(std::string_view data,
                                engine::TextureFilter filterMode = engine::TextureFilter::SMOOTH);

engine::PicturePtr LoadDefaultSprite();  // invisible, but it catches touches
engine::PicturePtr LoadWhiteSprite();

// Into the game's files, under the path. False when it could not be written.
bool SaveRenderTextureToPng(const engine::RenderTexture& texture, const std::string& path);
bool SaveRenderTextureToJpg(const engine::RenderTexture& texture, const std::string& path);

}  // namespace game::Util
