// How the game works, by topic; the guide's pages once more; and the terms of use.
#pragma once

#include "game/menu/QuestionListWindow.h"

namespace game {

class HelpWindow : public QuestionListWindow {
 public:
  static constexpr int CATEGORY_TUTORIAL_ID = 2000;  // its questions open pages of the guide

  HelpWindow() : QuestionListWindow("Help") {}

 protected:
  void InitMain() override;
  std::vector<Question> GetContentItems(int category_id) const override;
  Step StepJump() override;
  Step StepHowtToDialog(int question_id) override;
};

}  // namespace game
