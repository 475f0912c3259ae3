// The help desk: common questions, which ship inside the application, and the support's page for all others.
#pragma once

#include "game/menu/QuestionListWindow.h"

namespace game {

class QuestionDeskWindow : public QuestionListWindow {
 public:
  QuestionDeskWindow() : QuestionListWindow("Question") {}

  bool bTitleMenu = false;  // opened before the game has begun

 protected:
  void InitMain() override;
  std::vector<Question> GetContentItems(int category_id) const override;
  Step StepJump() override;
};

}  // namespace game
