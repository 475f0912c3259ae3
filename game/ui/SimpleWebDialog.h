// A page of the publisher in a window: rates, rules, terms.
#pragma once

#include <string>
#include <string_view>

#include "game/ui/DialogScene.h"

namespace game {

class SimpleWebDialog : public DialogScene {
 public:
  using FedeType = SimpleDialogKinds::FedeType;
  using SubTitleType = SimpleDialogKinds::SubTitleType;

  std::string url;
  bool m_isBlurActive = false;
  bool m_isOutside = false;                  // somebody else's page: when it does not come, the game goes on
  FedeType FedeType_ = FedeType::IN_NORMAL;  // an important page comes with more weight
  SubTitleType SubTitleType_ = SubTitleType::SUBTITLE;

  void SetTitle(std::string_view title);
  void SetFront();  // before everything else

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Step OpenPage();

  Ref<engine::Animator> WinAnim;
  Ref<engine::Node> WebRect;
  bool m_IsClosed = false;
};

}  // namespace game
