/*
 * Finds the camera of a canvas, tells nested canvases from those with their own plane, and derives
 * the scale from the target size. A named camera wins over a searched one, and the search result
 * is kept while SceneAccess::treeVersion stays the same. Changes that affect the scale or the
 * camera mark the canvases for layout.
 */
#include "engine/ui/Canvas.h"

#include "engine/host/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Description.h"
#include "engine/scene/SceneAccess.h"
#include "engine/ui/Layout.h"

namespace engine {

Canvas::Canvas() {
  layout::MarkCanvases();
}

void Canvas::Describe(Description& description) {
  // Reads the named camera, not GetCamera, so one that was merely found is not taken for a named
  // one.
  description.Field("camera", &Canvas::NamedCamera, &Canvas::SetCamera);
  description.Field("order", &Canvas::m_Order);
  description.Choice("scaling", &Canvas::GetScaling, &Canvas::SetScaling,
                     {{"expand", Scaling::EXPAND}, {"cover", Scaling::COVER}, {"height", Scaling::HEIGHT}});
}

void Canvas::SetCamera(Ref<Camera> camera) {
  if (m_Camera == camera) return;
  m_Camera = camera;
  // Canvases below may have remembered a camera found through this one; the new version makes them
  // search again.
  ++SceneAccess::treeVersion;
  layout::MarkCanvases();
}

void Canvas::SetScaling(Scaling scaling) {
  if (m_Scaling == scaling) return;
  m_Scaling = scaling;
  layout::MarkCanvases();
}

Ref<Camera> Canvas::GetCamera() const {
  if (m_Camera) return m_Camera;
  // Finding none is remembered as well.
  if (m_FoundAt == SceneAccess::treeVersion) return m_Found;
  m_FoundAt = SceneAccess::treeVersion;
  m_Found = nullptr;
  const Node* own = SceneAccess::NodeOf(*this);
  for (const Node* node = own; node && !m_Found; node = SceneAccess::ParentOf(*node)) {
    if (node != own) {
      // The outer canvas has the last word, even if it has no camera. Its own node is left out, as
      // the canvas would otherwise ask itself.
      if (const Ref<Canvas> outer = node->Get<Canvas>()) return m_Found = outer->GetCamera();
    }
    m_Found = node->Get<Camera>();
  }
  return m_Found;
}

bool Canvas::IsNested() const {
  if (m_Camera) return false;
  const Node* own = SceneAccess::NodeOf(*this);
  for (const Node* node = own; node; node = SceneAccess::ParentOf(*node)) {
    if (node != own && node->Get<Canvas>()) return true;
    // A camera met before any outer canvas gives this one a plane of its own.
    if (node->Get<Camera>()) return false;
  }
  return false;
}

float Canvas::ScaleFactor() const {
  if (IsNested()) {
    const Ref<Canvas> outer = SceneAccess::NodeOf(*this)->GetAbove<Canvas>();
    return outer ? outer->ScaleFactor() : 1;
  }
  const Ref<Camera> camera = GetCamera();
  const Vec2 size = camera ? camera->TargetSize() : screen::Size();
  // A target of 2001 × 900 gives 1.5 and 1.2: COVER takes 1.5, EXPAND and HEIGHT take 1.2.
  const float byWidth = size.x / DESIGN_WIDTH, byHeight = size.y / DESIGN_HEIGHT;
  switch (m_Scaling) {
    case Scaling::COVER:
      return std::max(byWidth, byHeight);
    case Scaling::HEIGHT:
      return byHeight;
    case Scaling::EXPAND:
      break;
  }
  return std::min(byWidth, byHeight);
}

Ref<Canvas> Canvas::Of(const Node* node) {
  for (; node; node = SceneAccess::ParentOf(*node)) {
    if (Ref<Canvas> canvas = node->Get<Canvas>()) return canvas;
  }
  return nullptr;
}

std::vector<Ref<Canvas>> Canvas::All() {
  std::vector<Ref<Canvas>> canvases;
  for (Canvas* canvas : Registered<Canvas>::All()) {
    if (canvas->IsGone()) continue;
    const Node* node = SceneAccess::NodeOf(*canvas);
    if (node && node->ActiveInTree()) canvases.emplace_back(canvas);
  }
  return canvases;
}

void CanvasGroup::Describe(Description& description) {
  description.Field("alpha", &CanvasGroup::m_Alpha);
  description.Field("takesInput", &CanvasGroup::m_TakesInput);
  description.Field("catchesTouches", &CanvasGroup::m_CatchesTouches);
  description.Field("ignoresGroupsAbove", &CanvasGroup::m_IgnoresAbove);
}

ENGINE_COMPONENT(Canvas);
ENGINE_COMPONENT(CanvasGroup);

}  // namespace engine
