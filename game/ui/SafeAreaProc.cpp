/*
 * Compares the safe area with the last one in each update and, on a change, sets the panel's
 * anchors to its corners as fractions of the screen. The other parts are then scaled by the
 * panel's right anchor.
 */
#include "game/ui/SafeAreaProc.h"

#include "engine/host/Screen.h"
#include "engine/scene/Description.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(SafeAreaProc);

void SafeAreaProc::Describe(Description& description) {
  description.Field("panel", &SafeAreaProc::panel);
  description.Field("scaled", &SafeAreaProc::SafeSclRect);
}

void SafeAreaProc::OnUpdate() {
  if (!panel) return;
  const Rect area = Util::SafeArea();
  if (area != lastSafeArea) ApplySafeArea(area);
  if (SafeSclRect.size() != lastSafeSclRectNum) ApplyScl();
}

void SafeAreaProc::ApplySafeArea(const Rect& area) {
  lastSafeArea = area;
  // Makes OnUpdate call ApplyScl right after this, since the scale depends on the new anchors.
  lastSafeSclRectNum = 0;
  panel->SetAnchorMin(area.Min() / screen::Size());
  panel->SetAnchorMax(area.Max() / screen::Size());
  panel->SetSizeDelta({0, 0});
  panel->SetAnchoredPosition({0, 0});
}

// An entry that is still missing is looked for again in the next frame.
void SafeAreaProc::ApplyScl() {
  // A safe area that ends at 1080 on a screen 1200 wide gives 0.9.
  const float scale = panel->AnchorMax().x;
  for (const Ref<Node>& rect : SafeSclRect) {
    if (!rect) return;
    rect->SetLocalScale(scale);
  }
  lastSafeSclRectNum = SafeSclRect.size();
}

}  // namespace game
