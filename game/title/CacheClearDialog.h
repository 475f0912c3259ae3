// Offers to drop all downloaded files when there is no room for new ones. It always ends in the title.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "game/frame/SubScene.h"

namespace game {

class CacheClearDialog : public SubScene {
 public:
  Step Drive() override;

  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 protected:
  void SetUp() override;

 private:
  Step StepChacheClear();
  Step Tell(std::string text);
  Step TitleBackDialogStep();

  Ref<engine::Image> BackgroundImg;
  Ref<engine::Blur> m_Blur;
  Ref<engine::CanvasGroup> m_Dialog;
};

}  // namespace game
