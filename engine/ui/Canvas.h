// Canvases: planes before a camera on which the interface lies. The design is 1334 × 750 units.
#pragma once

#include "engine/render/Renderable.h"
#include "engine/scene/Component.h"
#include "engine/scene/Registered.h"

namespace engine {

class Camera;

// The node's rectangle fills the view rectangle of its camera and follows it within the call. A canvas inside
// another one that names no camera keeps its own rectangle and only brings an order.
class Canvas : public Component {
 public:
  Canvas();

  enum class Scaling {
    EXPAND = 1,  // the whole design shows; the canvas grows along the other side
    COVER = 2,   // the design covers the view
    HEIGHT = 3,  // by the height alone
  };
  static constexpr float DESIGN_WIDTH = 1334, DESIGN_HEIGHT = 750;

  static void Describe(Description& description);

  Ref<Camera> GetCamera() const;  // the one that it names, else the nearest at or above its node
  void SetCamera(Ref<Camera> camera);
  int Order() const { return m_Order; }
  void SetOrder(int order) { m_Order = order; }
  Scaling GetScaling() const { return m_Scaling; }
  void SetScaling(Scaling scaling);
  float ScaleFactor() const;  // screen pixels a canvas unit
  bool IsNested() const;      // inside another canvas, whose camera and plane it shares

  static Ref<Canvas> Of(const Node* node);  // the nearest at or above it
  static std::vector<Ref<Canvas>> All();

 private:
  Ref<Camera> NamedCamera() const { return m_Camera; }

  Ref<Camera> m_Camera;
  mutable Ref<Camera> m_Found;  // above it, as of that state of the tree
  mutable std::uint32_t m_FoundAt = 0;
  int m_Order = 0;
  Scaling m_Scaling = Scaling::EXPAND;
  Registered<Canvas> m_Registered{this};
};

// Works on all canvas parts below its node.
class CanvasGroup : public Component {
 public:
  static void Describe(Description& description);
  float Alpha() const { return m_Alpha; }  // multiplies downwards; 0 alone stops no touch
  void SetAlpha(float alpha) { m_Alpha = alpha; }
  bool TakesInput() const { return m_TakesInput; }  // off: everything below blocks touches but stays silent
  void SetTakesInput(bool takes) { m_TakesInput = takes; }
  bool CatchesTouches() const { return m_CatchesTouches; }  // off: touches fall through to what lies behind
  void SetCatchesTouches(bool catches) { m_CatchesTouches = catches; }
  bool IgnoresGroupsAbove() const { return m_IgnoresAbove; }

 private:
  float m_Alpha = 1;
  bool m_TakesInput = true;
  bool m_CatchesTouches = true;
  bool m_IgnoresAbove = false;
};

// A visible part of a canvas. Everything that catches touches is one.
class Graphic : public Renderable {
 public:
  static void Describe(Description& description);
  const Color& GetColor() const { return m_Color; }
  void SetColor(const Color& color);
  float Alpha() const { return m_Color.a; }
  void SetAlpha(float alpha) { SetColor(m_Color.WithAlpha(alpha)); }
  // An invisible picture still catches touches; a group or a mask above may not let them come.
  bool CatchesTouches() const { return m_CatchesTouches; }
  void SetCatchesTouches(bool catches) { m_CatchesTouches = catches; }
  bool FollowsGroups() const { return m_FollowsGroups; }  // their alpha; off where code multiplies by hand
  void SetFollowsGroups(bool follows) { m_FollowsGroups = follows; }
  float GroupAlpha() const;  // of all groups above

  bool IsCanvasPart() const override { return true; }
  virtual Vec2 PreferredSize() const { return {0, 0}; }  // for layout
  virtual bool GivesWay() const { return false; }        // may become narrower than that where room is short

 protected:
  void MarkChanged() { m_Changed = true; }  // the mesh is built anew before the next drawing
  // Whether that is due, for a mark or for a new size; asked once each frame.
  bool TakeChange();
  bool m_Changed = true;
  Rect m_Area;  // of the node, when the mesh was built

 private:
  Color m_Color;
  bool m_CatchesTouches = true;
  bool m_FollowsGroups = true;
};

}  // namespace engine
