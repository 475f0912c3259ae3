// The story so far, for players who skip the guides.
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/frame/SubScene.h"

namespace game {

// Declares a sub-scene with its own picture, texts and button, which answers no to all four
// questions about the common title, header and footer.
class UIOCommonButton;

class TutorialOutlineScene : public SubScene {
 public:
  enum class MainExec { NONE = 0, OK = 1 };

  Step Drive() override;
  void Release() override;
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 protected:
  void SetUp() override;

 private:
  void InitMain();
  Step MainStep();

  // Held by value, so it lives exactly as long as the scene; members are destroyed in reverse
  // order, so the references below go before it.
  AssetLoader m_SvrAssetMgr;
  Ref<engine::CanvasGroup> m_UICanvasGroup;
  Ref<engine::RawImage> m_StillImage;
  Ref<engine::Label> m_TextTitle, m_TextOutline;
  Ref<UIOCommonButton> m_OKButton;
  MainExec m_MainExec = MainExec::NONE;
};

}  // namespace game
