// Tells why the system is about to ask the player about tracking.
#pragma once

#include <string>

#include "game/ui/DialogScene.h"

namespace game {

class UIOCommonButton;

class ATTDialog : public DialogScene {
 public:
  void SetDetailURL(const std::string& address);  // an empty one keeps the page about privacy
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Step MainStep();

  Ref<engine::Animator> m_Window;
  Ref<UIOCommonButton> m_BtnOK, m_BtnDetail;
  std::string m_detailURL;
};

}  // namespace game
