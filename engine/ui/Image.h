// Pictures on a canvas.
#pragma once

#include "engine/ui/Canvas.h"

namespace engine {

class Image : public Graphic {
 public:
  enum class Mode { SIMPLE, SLICED, FILLED, TILED };
  enum class Fill { RIGHT, LEFT, UP, DOWN, CLOCKWISE };  // the way in which it grows

  static void Describe(Description& description);

  const PicturePtr& GetPicture() const { return m_Picture; }
  void SetPicture(
      PicturePtr picture);  // never changes the rectangle; none draws nothing but still catches touches
  Mode GetMode() const { return m_Mode; }
  void SetMode(Mode mode);
  float FillAmount() const { return m_FillAmount; }
  void SetFillAmount(float amount);  // clamped to 0 to 1; not-a-number counts as 0
  bool KeepsAspect() const { return m_KeepsAspect; }
  void SetKeepsAspect(bool keeps);
  void TakePictureSize();

  Vec2 PreferredSize() const override;
  void Prepare() override;
  void Draw(DrawList& list) override;

 private:
  PicturePtr m_Picture;
  Mode m_Mode = Mode::SIMPLE;
  Fill m_Fill = Fill::RIGHT;
  float m_FillAmount = 1;
  bool m_KeepsAspect = false;
  Mesh m_Mesh;
};

// Any texture, films and render textures included.
class RawImage : public Graphic {
 public:
  static void Describe(Description& description);
  const TexturePtr& GetTexture() const { return m_Texture; }
  void SetTexture(TexturePtr texture);
  const Rect& TextureArea() const { return m_TextureArea; }  // in fractions from the lower left
  void SetTextureArea(const Rect& area);
  void TakePictureSize();

  Vec2 PreferredSize() const override;
  void Prepare() override;
  void Draw(DrawList& list) override;

 private:
  TexturePtr m_Texture;
  Rect m_TextureArea{0, 0, 1, 1};
  Mesh m_Mesh;
};

// A blurred copy of what has been drawn behind it.
class Glass : public Graphic {
 public:
  static void Describe(Description& description);
  float Factor() const { return m_Factor; }  // as the size of a Blur
  void SetFactor(float factor) { m_Factor = factor; }
  void Prepare() override;
  void Draw(DrawList& list) override;

 private:
  float m_Factor = 1;
  MaterialPtr m_Glass;
  Mesh m_Mesh;
};

// Clips everything below it to its rectangle, touches included; nested ones intersect.
class RectMask : public Component {
 public:
  static void Describe(Description& description);
  const Vec4& Insets() const { return m_Insets; }  // left, bottom, right, top; may be negative
  void SetInsets(const Vec4& insets) { m_Insets = insets; }

 private:
  Vec4 m_Insets{0};
};

// Clips everything below it to the shape of the picture on its own node; that picture switched off means no
// clipping.
class PictureMask : public Component {
 public:
  static void Describe(Description& description);
  bool ShowsPicture() const { return m_ShowsPicture; }
  void SetShowsPicture(bool shows) { m_ShowsPicture = shows; }

 private:
  bool m_ShowsPicture = true;
};

}  // namespace engine
