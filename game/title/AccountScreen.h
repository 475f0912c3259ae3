// The base of the two screens that tie an account to something outside the game, or move it. Their own
// dialogs are panels below "DLGCanvas", shown one at a time.
#pragma once

#include <string>

#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "game/frame/SubScene.h"
#include "game/server/DBConnect.h"

namespace game {

class AccountScreen : public SubScene {
 public:
  // For the sign-in by telephone, which asks the player on the screen that began it.
  using SubScene::NormalDialogStep;
  using SubScene::PhoneNumberSignInInputWindowStep;

 protected:
  using Node = engine::Node;

  void SetUp() override;

  Ref<Node> Panel(const std::string& name) { return Need("DLGCanvas/" + name); }
  // Shows it until one of its buttons or the back key answers: see LastPressState.
  Step PanelStep(std::string name, PRESS_STATE EscapeState);
  Step AccountStep(std::string name, DBConnect::AccountData account);  // asks whether it is this one
  Step ShowPage(std::string title, std::string address);
  static void Clean(Ref<engine::InputField> field, int limit);  // of signs that no entry may hold, at its end

  Ref<engine::Image> BackgroundImg;
  Ref<engine::Blur> DLGBlur;  // may be missing
};

}  // namespace game
