// Explains one benefit of the pass. Only its button closes it.
#pragma once

#include <string_view>

#include "game/ui/DialogScene.h"

namespace game {

class MonthlyPassInfoDialog : public DialogScene {
 public:
  void SetTitle(std::string_view title);
  void SetContent(std::string_view text);  // "|" breaks the line
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Ref<engine::Animator> m_Animator;
  bool m_IsClosed = false;
};

}  // namespace game
