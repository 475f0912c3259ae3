/*
 * Shows the banners of a list one at a time and remembers which one the player follows. SetUp
 * finds the parts of the window; MainStep then awaits BigBannerDialogStep for one banner after the
 * other and stops at the first that is followed and not turned down by RefuseEventStep. The
 * buttons do no work themselves: they leave a command in m_MainExec, which the loop of the open
 * banner reads once a frame. At the end CountStep reports the banners gone through, unless the
 * tutorial seals it.
 */
#include "game/home/BigBannerDialog.h"

#include "game/event/EventHub.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/calls/HomeCalls.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Clocks.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(BigBannerDialog);

void BigBannerDialog::SetUp() {
  DialogScene::SetUp();
  m_BlurCamera->SetEnabled(false);
  m_SvrAssetMgr = Root::Get()->m_HomeSvrAssetMgr;
  m_WindowAnim = Need<Animator>("UICanvas/BigBannerDialog/win_var9_rinkskil_01");
  m_CloseButton = m_WindowAnim->Need<UIOCommonButton>("Btn_Close/button_036_normal");
  m_CheckButton = m_WindowAnim->Need<Button>("IsNextDisplay/Button");
  m_CheckObject = m_WindowAnim->Need("IsNextDisplay/Check");
  m_BannerImage = m_WindowAnim->Need<RawImage>("BigBanner");
  m_BannerButton = m_WindowAnim->Need<Button>("BigBanner");
}

Step BigBannerDialog::MainStep() {
  if (m_BigBannerList.empty()) co_return;
  m_CloseButton->SetOnClick([this] { m_MainExec = MainExec::CLOSE; });
  m_CheckButton->SetOnClick([this] { m_MainExec = MainExec::CHECK; });
  m_BannerButton->SetOnClick([this] { m_MainExec = MainExec::JUMP; });
  clearTexture = LoadTexture("Default/clear");
  m_DisplayedBigBannerList.clear();
  m_isJump = false;
  m_JumpIndex = -1;
  for (const Banner& banner : m_BigBannerList) {
    co_await BigBannerDialogStep(banner);
    m_DisplayedBigBannerList.push_back(banner);
    if (m_isJump) co_await RefuseEventStep(banner);
    // Tested a second time because RefuseEventStep may have withdrawn the jump.
    if (m_isJump) break;
  }
  if (!Tutorial::SealBigBannerCounter()) co_await CountStep();
}

// Without an event there is nowhere to go, and the next banner follows.
Step BigBannerDialog::RefuseEventStep(Banner banner) {
  if (banner->jump != MypageBanner::Jump::EVENT) co_return;
  if (Tutorial::SealEvent() && ConstData::ServerVersion < ConstData::Version_1_13_00) {
    PlaySe(Se::CATEGORY_OK);
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TUTORIAL_CONTENT_ERROR3());
  } else if (OrEmpty(MasterData::Get()->mEventSchedule).GetSchedule(Util::JapaneseDate()).empty()) {
    PlaySe(Se::CATEGORY_OK);
    co_await SimpleDialogStep(EventOverText());
  } else {
    co_return;
  }
  // With the jump undone, MainStep goes on to the next banner and CountStep reports no click for
  // this one.
  m_isJump = false;
  m_JumpIndex = -1;
}

// Tells which banners were seen; nothing depends on the answer.
Step BigBannerDialog::CountStep() {
  std::vector<DBConnect::BigBannerData> seen;
  for (const Banner& banner : m_DisplayedBigBannerList) seen.push_back({.id = banner->banner_id});
  // There is a last entry, as MainStep leaves early when it has no banners. A followed banner ends
  // the loop, so a click belongs to the last one.
  seen.back().click = m_isJump;
  Root::Get()->SetConnectingEffect(true);
  co_await DBConnect::Get()->BigBannerCounter(seen);
  Root::Get()->SetConnectingEffect(false);
}

// --- One banner ---

void BigBannerDialog::InitBigBannerDialog(const MypageBanner::One& banner) {
  // Keeps the previous banner from showing while the next picture loads.
  m_BannerImage->SetTexture(clearTexture);
  LoadAddressableTexture(m_SvrAssetMgr, m_BannerImage, banner.banner_name, "BigBanner");
  m_bSkip = false;
  m_CheckObject->SetActive(false);
  // A press left over from the banner before must not act on this one.
  m_MainExec = MainExec::NONE;
}

void BigBannerDialog::StayAway() {
  m_bSkip = !m_bSkip;
  m_CheckObject->SetActive(m_bSkip);
  PlaySe(Se::CURSOR);
}

Step BigBannerDialog::BigBannerDialogStep(Banner banner) {
  // Counted before the test, so that it stays the place in the list: if the second of three
  // banners is not big, the third still gets 2.
  ++m_Index;
  if (!banner->is_big) co_return;
  InitBigBannerDialog(*banner);
  if (m_Reserve.Any()) co_await NextFrame();
  m_BlurCamera->SetEnabled(true);
  PlaySe(Se::OPEN);
  co_await Open(m_WindowAnim);
  for (;;) {
    // Wins over a button pressed in the same frame.
    if (Util::IsPressEscape()) m_MainExec = MainExec::CLOSE;
    if (m_MainExec == MainExec::CLOSE) {
      PlaySe(Se::CHOICE);
      break;
    }
    // On a banner without a target the click falls through and is dropped below.
    if (m_MainExec == MainExec::JUMP && banner->jump >= 1) {
      m_isJump = true;
      m_JumpIndex = m_Index;
      break;
    }
    if (m_MainExec == MainExec::CHECK) StayAway();
    // Cleared once handled, or a single click on the box would toggle it again in the next frame.
    m_MainExec = MainExec::NONE;
    co_await NextFrame();
  }
  co_await Close(m_WindowAnim);
  m_BlurCamera->SetEnabled(false);
  // Saved after closing, so a tick that was taken back leaves nothing behind. It holds for a
  // followed banner too.
  if (m_bSkip) UserData::Get()->bigbanner_info.SetSkip(banner->banner_id);
}

}  // namespace game
