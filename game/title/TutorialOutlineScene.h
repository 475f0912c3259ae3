// The story so far, for players who skip the guides.
#pragma once

#include "engine/ui/Canvas.h"
#include "game/frame/SubScene.h"

namespace game {

class TutorialOutlineScene : public SubScene {
 public:
  Step Drive() override;
  void Release() override;
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 protected:
  void SetUp() override;

 private:
  AssetLoader m_SvrAssetMgr;
  Ref<engine::CanvasGroup> m_UICanvasGroup;
  bool m_IsDone = false;
};

}  // namespace game
