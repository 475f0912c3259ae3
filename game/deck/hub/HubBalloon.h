// The one speech balloon that the walkers of the hub share.
#pragma once

#include "engine/ui/Label.h"

namespace game {

class HubBalloon {
 public:
  explicit HubBalloon(engine::Node& area);  // which lies as the floor does

  // Over whoever stands there, as far as the screen allows.
  void Show(std::string_view name, const std::string& line, engine::Vec2 speaker);
  void Hide() { BalloonObj->SetActive(false); }
  void Clear();

 private:
  engine::Ref<engine::Node> BalloonObj, BalloonTriangle, BalloonHitObj;
  engine::Ref<engine::Label> BalloonText, BalloonNameText;
};

}  // namespace game
