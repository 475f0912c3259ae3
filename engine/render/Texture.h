// Textures and the parts of them that are shown as pictures. Whoever shows one shares it, so a released
// picture never leaves freed memory on the screen. Pixels are premultiplied inside.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

enum class TextureFilter { SMOOTH, SHARP };

// Decoded pixels: red, green, blue, alpha, not premultiplied; rows run from the top.
struct Pixels {
  int width = 0, height = 0;
  std::vector<std::uint8_t> bytes;
};

// PNG, JPEG or WebP. The size is read from the header first: more than 8,192 a side is refused. None when
// damaged.
std::optional<Pixels> DecodePicture(std::string_view bytes, const std::string& name);
std::string EncodePng(const Pixels& pixels);
std::string EncodeJpeg(const Pixels& pixels, int quality = 90);

class Texture {
 public:
  // Reaches the graphics card when first drawn.
  static std::shared_ptr<Texture> Create(Pixels pixels, TextureFilter filter = TextureFilter::SMOOTH);
  virtual ~Texture();

  int Width() const { return m_Width; }
  int Height() const { return m_Height; }
  TextureFilter Filter() const { return m_Filter; }
  void SetFilter(TextureFilter filter);
  // Of any size, but for a render texture, which keeps its own. Without bytes it becomes transparent. Films
  // do this for each picture.
  void Update(const Pixels& pixels);
  // What it shows now, for files and tests. Reads back from the graphics card where only that knows it.
  virtual Pixels Read() const;

 protected:
  friend class GraphicsDevice;
  friend struct TextureAccess;
  Texture(int width, int height, TextureFilter filter);

  struct Content;
  std::unique_ptr<Content> m_Content;
  int m_Width, m_Height;
  TextureFilter m_Filter;
};
using TexturePtr = std::shared_ptr<Texture>;

// A texture that cameras draw into. New ones are transparent.
class RenderTexture : public Texture {
 public:
  static std::shared_ptr<RenderTexture> Create(int width, int height, bool withDepth = false);
  void Clear();
  Pixels Read() const override;

 private:
  RenderTexture(int width, int height, bool withDepth);
};
using RenderTexturePtr = std::shared_ptr<RenderTexture>;

// A part of a texture, with what a picture needs to be placed.
struct Picture {
  TexturePtr texture;
  Rect area;  // in pixels from the lower left
  Vec2 pivot{0.5f, 0.5f};
  Vec4 border{0};             // left, bottom, right, top: what a sliced picture leaves unstretched
  float pixelsPerUnit = 100;  // of sprites in the world
  std::string name;

  float Width() const { return area.width; }
  float Height() const { return area.height; }
};
using PicturePtr = std::shared_ptr<const Picture>;

PicturePtr WholePicture(TexturePtr texture, std::string name = {});
PicturePtr PartOf(TexturePtr texture, Rect area, Vec2 pivot = {0.5f, 0.5f});

// Built-in pictures by their path below content/, without ending ("Default/white"). Loaded once, shared, none
// when missing. Their insets stand in the folder's pictures.xml.
PicturePtr LoadPicture(std::string_view path);
TexturePtr LoadTexture(std::string_view path);

}  // namespace engine
