// Cameras draw by rising depth, each its own layers and canvases; the later one lies on top when depths are
// equal. A camera looks along +z.
#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Geometry.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "engine/scene/Registered.h"

namespace engine {

class Camera : public Component {
 public:
  static void Describe(Description& description);

  float Depth() const { return m_Depth; }  // read afresh each frame
  void SetDepth(float depth) { m_Depth = depth; }
  std::uint64_t Mask() const { return m_Mask; }
  void SetMask(std::uint64_t layers) { m_Mask = layers; }
  // The part of the screen that it fills, in fractions from the lower left.
  const Rect& View() const { return m_View; }
  void SetView(const Rect& view);
  bool IsPerspective() const { return m_Perspective; }
  void SetPerspective(bool perspective);
  float HalfHeight() const { return m_HalfHeight; }  // orthographic, in world units
  void SetHalfHeight(float units);
  float FieldOfView() const {
    return m_FieldOfView;
  }  // of a perspective camera, in degrees from top to bottom
  void SetFieldOfView(float degrees);
  const std::optional<Color>& ClearColor() const { return m_ClearColor; }  // none keeps the picture below
  void SetClearColor(std::optional<Color> color) { m_ClearColor = color; }
  // Draws into a texture, cleared to transparent, before the cameras that show it. None for the screen.
  RenderTexturePtr Target() const { return m_Target; }
  void SetTarget(RenderTexturePtr target);
  bool IsMain() const { return m_Main; }

  static Ref<Camera> Main();              // the one that the scene marks; else the first
  static std::vector<Ref<Camera>> All();  // on active nodes, switched on or not, by age

  // Screen points are pixels from the lower left.
  Vec3 WorldToScreen(Vec3 world) const;  // z is the distance along the view
  Vec3 ScreenToWorld(Vec2 screen, float distance) const;
  Vec2 ScreenToView(Vec2 screen) const;  // fractions of its view
  // Where the ray through a screen point meets a node's plane, in the world. None when it does not.
  std::optional<Vec3> ScreenToPlane(Vec2 screen, const Node& plane) const;
  // The point, in a node's own space; (0, 0) when the ray misses its plane.
  Vec2 ScreenToLocal(Vec2 screen, const Node& plane) const;

  const Matrix& ViewMatrix() const;
  const Matrix& Projection() const;
  Rect PixelArea() const;  // of its target
  Vec2 TargetSize() const;
  float HalfHeightAt(float distance) const;  // of what it sees there, in world units
  // As ScreenToLocal, for many planes in a row: the matrix is Projection() * ViewMatrix().
  std::optional<Vec2> ScreenToPlaneOf(Vec2 screen, const Matrix& screenFromWorld, const Node& plane) const;

 private:
  friend class Renderer;
  std::string LayerNames() const;
  void SetLayerNames(const std::string& names);

  float m_Depth = 0;
  std::uint64_t m_Mask = ~std::uint64_t{0};
  Rect m_View{0, 0, 1, 1};
  bool m_Perspective = false;
  float m_HalfHeight = 3.75f;
  float m_FieldOfView = 60;
  std::optional<Color> m_ClearColor;
  RenderTexturePtr m_Target;
  bool m_Main = false;
  mutable Matrix m_ViewMatrix{1};
  mutable Matrix m_Projection{1};
  Registered<Camera> m_Registered{this};
};

// On a camera's node: work on everything drawn so far in the frame, this camera included; cameras above stay
// sharp.
class Blur : public Component {
 public:
  static void Describe(Description& description);
  float Size() const { return m_Size; }  // 0 is sharp; the standard deviation is 6 × size design pixels
  void SetSize(float size) { m_Size = size; }

 private:
  float m_Size = 1;
};

class ColorFilter : public Component {
 public:
  enum class Kind { GREY, SEPIA, NEGATIVE };
  static void Describe(Description& description);
  Kind GetKind() const { return m_Kind; }
  void SetKind(Kind kind) { m_Kind = kind; }
  float Strength() const { return m_Strength; }
  void SetStrength(float strength) { m_Strength = strength; }

 private:
  Kind m_Kind = Kind::GREY;
  float m_Strength = 1;
};

}  // namespace engine
