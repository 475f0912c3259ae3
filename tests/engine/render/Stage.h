// A small screen without a window, for tests that look at pixels.
#pragma once

#include <ostream>

#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace engine {

// A pixel as "#RRGGBB", for messages that can be read.
struct Shade {
  int r, g, b;
  bool operator==(const Shade& other) const;  // within a few steps
};
std::ostream& operator<<(std::ostream& out, const Shade& shade);

inline constexpr Shade BLACK{0, 0, 0}, RED{255, 0, 0}, GREEN{0, 255, 0}, BLUE{0, 0, 255}, PALE{255, 255, 255};
Color ColorOf(const Shade& shade);

class Stage {
 public:
  // A canvas unit is a pixel as long as the height is 750.
  explicit Stage(int width = 1334, int height = 750);
  ~Stage();

  Ref<Node> canvas;                  // of the first camera
  Ref<Node> AddCanvas(float depth);  // with a camera of its own

  // A plain rectangle; x and y from the middle of its parent.
  static Ref<Image> AddArea(Node* parent, const Rect& area, const Shade& shade, TexturePtr texture = nullptr);
  static TexturePtr Plain(int width, int height, const Color& color);

  void Draw();                   // one frame
  Shade At(int x, int y) const;  // in pixels from the lower left
  const Pixels& Picture() const { return m_Picture; }

 private:
  Pixels m_Picture;
};

}  // namespace engine
