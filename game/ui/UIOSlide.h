// A page with one on its left and one on its right, of which a window shows the one in the middle.
#pragma once

#include <array>

#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"

namespace game {

class UIOSlide : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  enum Slot { left = 0, center = 1, right = 2 };

  engine::TemplatePtr page;
  std::array<engine::Ref<engine::Node>, 3> goNode;

  bool Initialize();  // false without a template for the pages
};

}  // namespace game
