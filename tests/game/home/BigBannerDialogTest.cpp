// What becomes of a tap on a big banner.
#include "game/home/BigBannerDialog.h"
#include "game/player/UserData.h"
#include "tests/game/ui/DialogStage.h"

namespace game {
namespace {

class BigBannerDialogTest : public DialogStage {
 protected:
  static constexpr char BANNER[] = "win_var9_rinkskil_01/BigBanner";

  BigBannerDialogTest() : DialogStage("big-banners") {}
  // Only the fields that the dialog test depends on are filled in; jump decides where a tap leads.
  static BigBannerDialog::Banner Banner(int id, int jump) {
    auto banner = std::make_shared<MypageBanner::One>();
    banner->banner_id = id;
    banner->jump = jump;
    banner->is_big = true;
    return banner;
  }
};

TEST_F(BigBannerDialogTest, TheNextOneFollowsUntilOneLeadsAway) {
  using Jump = MypageBanner::Jump;
  const Ref<BigBannerDialog> dialog = below->CreateSubScene<BigBannerDialog>();
  dialog->SetBigBannerList(
      {Banner(1, 0), Banner(2, Jump::EVENT), Banner(3, Jump::NOTICE), Banner(4, Jump::MISSION)});
  // Both start as not skipped, so the checks at the end show what the taps have changed.
  for (const int id : {1, 3}) UserData::Get()->bigbanner_info.Add(id, false);
  Ask(dialog->Drive(), [&] {
    journey.Tap(BANNER);  // leads nowhere
    // Ticks the box for banner 1, and Back then brings up banner 2.
    journey.Tap("IsNextDisplay/Button");
    journey.Back();
    journey.Wait(1);
    journey.Tap(BANNER);  // there is no event
    journey.WaitForPart("NormalDialog");
    journey.Wait(0.5);
    // Closes the message about the missing event; the third banner follows without another Back.
    journey.Back();
    journey.Wait(1.5);
    // Two taps cancel each other, so banner 3 stays unskipped.
    for (int i = 0; i < 2; ++i) journey.Tap("IsNextDisplay/Button");
    journey.Tap(BANNER);
  });
  // Counted from 0, this is banner 3, whose jump succeeded; banner 4 never gets its turn.
  EXPECT_EQ(dialog->m_JumpIndex, 2);
  const auto& skipped = UserData::Get()->bigbanner_info;
  EXPECT_TRUE(skipped.IsSkip(1));
  EXPECT_FALSE(skipped.IsSkip(3));
  below->ReleaseSubScene(dialog);
}

}  // namespace
}  // namespace game
