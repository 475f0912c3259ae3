// The base of dialogs with a template of their own. Their cameras (Widget/DialogCamera) blur and darken what
// lies behind, header and footer included; the window comes and goes with the states "In" and "Out".
#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "game/frame/SubScene.h"

namespace game {

class DialogScene : public SubScene {
 public:
  bool IsFullScreen() const override { return false; }
  bool IsCommonUpdateDepth() const override { return false; }

 protected:
  void SetUp() override;

  Step Open(Ref<engine::Animator> window, std::string state = "In");
  Step Close(Ref<engine::Animator> window);
  // Long texts make a window higher; the text must stretch with it.
  static void MakeRoom(engine::Node& window, const engine::Label& text);

  Ref<engine::Camera> m_BlurCamera, m_UICamera;
  Ref<engine::Animator> m_Veil;
};

}  // namespace game
