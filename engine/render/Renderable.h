// What can be drawn. A renderable hands meshes to the draw list of a camera; the renderer sorts and batches
// them.
//
// What one camera draws is sorted by: sorting order (a sorting group counts as one part), render queue,
// distance along the view in steps of a thousandth of a world unit (far first), hierarchy. Canvas parts come
// with their canvas's order and the distance of its plane, so hierarchy decides among them.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace engine {

class Canvas;

struct Vertex {
  Vec3 position;        // in the renderable's own space
  Vec2 place;           // in the texture, 0 to 1, from the lower left
  std::uint32_t color;  // Color::Packed
  Vec2 extra{0};        // a second place, for shaders that want one
};

struct Mesh {
  std::vector<Vertex> vertices;
  std::vector<std::uint16_t> indices;

  void Clear() { vertices.clear(), indices.clear(); }
  // Lower left, upper left, upper right, lower right.
  void AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d);
  void AddRect(const Rect& place, const Rect& texture, std::uint32_t color);
};

struct Picture;
// A picture as it stands in the world, around its pivot.
void AddSpriteMesh(Mesh& mesh, const Picture& picture, bool flipX);

// Takes the meshes of one renderable in one camera. The alpha of canvas groups comes on top of `tint` by
// itself.
class DrawList {
 public:
  virtual ~DrawList() = default;
  // `mesh` must stay as it is until the frame has been drawn. No material means the plain one for pictures.
  virtual void Add(const Mesh& mesh, const Matrix& toWorld, const TexturePtr& texture,
                   const MaterialPtr& material, const Color& tint = WHITE, Blend blend = Blend::NORMAL) = 0;
};

enum class MaskInteraction { NONE, INSIDE, OUTSIDE };

class Renderable : public Component {
 public:
  static void Describe(Description& description);

  // Of sprites, figures and particles. Below a canvas it counts from the order of that canvas; pictures and
  // texts have just that.
  int SortingOrder() const { return m_SortingOrder; }
  void SetSortingOrder(int order) { m_SortingOrder = order; }
  const MaterialPtr& GetMaterial() const { return m_Material; }
  void SetMaterial(MaterialPtr material) {
    m_OwnsMaterial = m_OwnsMaterial && m_Material == material;
    m_Material = std::move(material);
  }
  MaterialPtr OwnMaterial();  // a copy that only this one uses, made on first call
  MaskInteraction GetMaskInteraction() const { return m_MaskInteraction; }
  void SetMaskInteraction(MaskInteraction interaction) { m_MaskInteraction = interaction; }

  // True for parts that lie in a canvas and take their rank among its pictures.
  virtual bool IsCanvasPart() const { return false; }
  // Whether the masks of a canvas cut it.
  virtual bool FollowsMasks() const { return IsCanvasPart(); }
  // Whether it is moved to whole pixels where it stands unscaled and upright, as sharp texts want.
  virtual bool SnapsToPixels() const { return false; }
  // Rebuilds what has changed; runs each frame, with or without drawing.
  virtual void Prepare() {}
  virtual void Draw(DrawList& list) = 0;

 protected:
  MaterialPtr m_Material;

 private:
  int m_SortingOrder = 0;
  MaskInteraction m_MaskInteraction = MaskInteraction::NONE;
  bool m_OwnsMaterial = false;
};

// A picture in the world, 100 pixels a unit.
class Sprite : public Renderable {
 public:
  static void Describe(Description& description);
  const PicturePtr& GetPicture() const { return m_Picture; }
  void SetPicture(PicturePtr picture);
  const Color& GetColor() const { return m_Color; }
  void SetColor(const Color& color) { m_Color = color; }
  bool FlipX() const { return m_FlipX; }
  void SetFlipX(bool flip);
  Vec2 Size() const;  // in units; 0 without a picture

  void Draw(DrawList& list) override;

 private:
  PicturePtr m_Picture;
  Color m_Color;
  bool m_FlipX = false;
  Mesh m_Mesh;
  bool m_Changed = true;
};

// Cuts sprites and particles that ask for it by the alpha of its picture.
class SpriteMask : public Component {
 public:
  static void Describe(Description& description);
  const PicturePtr& GetPicture() const { return m_Picture; }
  void SetPicture(PicturePtr picture) { m_Picture = std::move(picture); }
  float Threshold() const { return m_Threshold; }
  void SetThreshold(float alpha) { m_Threshold = alpha; }

 private:
  PicturePtr m_Picture;
  float m_Threshold = 0.2f;
};

// All renderables below it are sorted among themselves and enter their camera's list as one part.
class SortingGroup : public Component {
 public:
  static void Describe(Description& description);
  int Order() const { return m_Order; }
  void SetOrder(int order) { m_Order = order; }

 private:
  int m_Order = 0;
};

}  // namespace engine
