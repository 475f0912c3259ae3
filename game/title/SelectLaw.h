// The pages of law: those on paid items to choose from, or one page alone.
#pragma once

#include <string>

#include "game/ui/DialogScene.h"

namespace game {

class SelectLaw : public DialogScene {
 public:
  std::string Title;
  int GachaInfo = 0;             // shows the rates of this case
  bool isPrivacyPolicy = false;  // shows that page

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class Notice { NONE, TOKUTEI, SHIKIN };

  Step SelectScene();
  Step PageScene(std::string title, std::string address);

  Notice m_Notice = Notice::NONE;
};

}  // namespace game
