// What the shop recommends once a month: the pass.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class RecommendDialog : public NamePage {
 public:
  SimpleDialogKinds::Result m_Result = SimpleDialogKinds::Result::NONE;
};

}  // namespace game
