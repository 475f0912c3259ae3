// Several pictures laid over one another in one texture, so that they are drawn, tinted and faded as one.
// Only what has changed is painted again, and only when the texture is on the screen.
#pragma once

#include <vector>

#include "engine/render/GraphicsDevice.h"

namespace engine {

class Collage {
 public:
  // The lowest line of the canvas goes on for `below` more pixels.
  Collage(int width, int height, int below = 0);
  ~Collage();
  Collage(const Collage&) = delete;
  Collage& operator=(const Collage&) = delete;

  TexturePtr GetTexture() const { return m_Texture; }
  // Layers lie by their number, 0 at the back. The place is in pixels from the canvas's lower left; no
  // picture takes the layer away. A material must stay as it is.
  void Set(std::size_t layer, TexturePtr picture, const Rect& place, MaterialPtr material = nullptr);

  static void PaintThoseSeen(GraphicsDevice& device);  // for the renderer

 private:
  struct Layer {
    TexturePtr picture;
    Rect place;
    MaterialPtr material;
    bool operator==(const Layer&) const = default;
  };

  PixelRect AreaOf(const Layer& layer) const;
  void Paint(GraphicsDevice& device);
  void Paint(GraphicsDevice& device, const Layer& layer) const;

  RenderTexturePtr m_Texture;
  float m_Below;
  std::vector<Layer> m_Layers;
  PixelRect m_Stale;  // what the texture does not show yet
};

}  // namespace engine
