// Shows big banners one after the other, once after signing in. The player may follow one, or have it stay
// away from now on.
//
//   dialog->SetBigBannerList(banners);
//   co_await dialog->Drive();
//   if (dialog->m_JumpIndex >= 0) ...               // the one to follow
#pragma once

#include <vector>

#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "game/home/data/MypageBanner.h"
#include "game/ui/DialogScene.h"

namespace game {

class UIOCommonButton;

class BigBannerDialog : public DialogScene {
 public:
  using Banner = Row<MypageBanner::One>;
  enum class MainExec { NONE = 0, CLOSE = 1, CHECK = 2, JUMP = 3 };

  std::vector<Banner> m_BigBannerList;
  int m_JumpIndex = -1;  // in that list

  void SetBigBannerList(std::vector<Banner> banners) { m_BigBannerList = std::move(banners); }
  void SetBigBannerList(const Banner& banner) { m_BigBannerList = {banner}; }
  Step Drive() override { return MainStep(); }

 protected:
  void SetUp() override;

 private:
  Step MainStep();
  Step BigBannerDialogStep(Banner banner);
  void InitBigBannerDialog(const MypageBanner::One& banner);
  void StayAway();  // or no longer
  Step RefuseEventStep(Banner banner);
  Step CountStep();

  AssetLoader m_SvrAssetMgr;
  Ref<engine::Animator> m_WindowAnim;
  Ref<UIOCommonButton> m_CloseButton;
  Ref<engine::Button> m_CheckButton;
  Ref<engine::Node> m_CheckObject;
  Ref<engine::RawImage> m_BannerImage;
  Ref<engine::Button> m_BannerButton;
  std::vector<Banner> m_DisplayedBigBannerList;
  MainExec m_MainExec = MainExec::NONE;
  bool m_isJump = false;
  int m_Index = -1;      // of the banner in view
  bool m_bSkip = false;  // it stays away from now on
  engine::TexturePtr clearTexture;
};

}  // namespace game
