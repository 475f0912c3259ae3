#include "game/assets/SvrAssetManager.h"
#include "game/frame/Root.h"
#include "game/home/Mypage.h"
#include "game/master/MasterData.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"

namespace game {

void Mypage::SetBannerData() {
  banner_idx = 0;
  BannerData = MasterData::Get()->mMypageBanner->GetOpenBanner();
}
void Mypage::SetBigBannerData() {
  LocalSave::LoadBigBannerSkipInfo();
  BigBannerData = MasterData::Get()->mMypageBanner->GetOpenBigBanner();
}
void Mypage::BuildUpBannerPageMarks() {}
void Mypage::UpdateBannerPageMarks() {}
void Mypage::upDateBannerBuckImg() {}
void Mypage::SetNextBannerScene(int, bool) {}
void Mypage::InitEventBanner() {}
void Mypage::CheckEventBanner() {}

}  // namespace game
