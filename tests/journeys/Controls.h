// What a finger can reach on the screen, for players who are not told where to tap.
#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Pointer.h"
#include "game/ui/ButtonHold.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

// The place is a point on the screen as it was when measured, so it must be used before the screen
// moves on.
struct Control {
  std::string path;
  engine::Vec2 place;
};

// The middle of a part, if a touch there arrives at it.
inline std::optional<engine::Vec2> ReachablePlace(const engine::Node& part) {
  using namespace engine;
  const Ref<Canvas> canvas = Canvas::Of(&part);
  // Without a canvas and its camera there is no way from the part to a point on the screen.
  if (!part.ActiveInTree() || !canvas || !canvas->GetCamera()) return std::nullopt;
  const Rect area = part.Area();
  const Vec2 place(
      canvas->GetCamera()->WorldToScreen(part.ToWorld(Vec3(area.Min() + area.Size() * 0.5f, 0))));
  const std::vector<pointer::Hit> hits = pointer::HitsAt(place);
  // Only the foremost hit counts: a button whose middle is covered by a dialog is left out, even
  // if its edge is free.
  if (hits.empty() || !hits.front().node->IsBelow(&part)) return std::nullopt;
  return place;
}

// Collects three kinds of control from each top node. A node that bears two of these kinds is
// listed twice, as nothing removes duplicates.
inline std::vector<Control> ReachableControls() {
  using namespace engine;
  std::vector<Control> controls;
  const auto add = [&](const Node& part) {
    if (const std::optional<Vec2> place = ReachablePlace(part)) controls.push_back({part.Path(), *place});
  };
  for (const Ref<Node>& top : scenes::Tops()) {
    for (const Ref<PressControl>& control : top->GetAllBelow<PressControl>()) {
      const Ref<UIOCommonButton> button = control->GetNode()->Get<UIOCommonButton>();
      // A control without a common button counts as usable; one that has it must also be in its
      // active state.
      if (!button || button->IsNormalBottunActive()) add(*control->GetNode());
    }
    for (const Ref<ButtonHoldDC>& card : top->GetAllBelow<ButtonHoldDC>()) add(*card->GetNode());
    for (const Ref<Button>& button : top->GetAllBelow<Button>()) {
      if (button->Enabled()) add(*button->GetNode());
    }
  }
  return controls;
}

}  // namespace game
