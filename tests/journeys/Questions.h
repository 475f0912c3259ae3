// What the game may ask between its title and the home screen.
#pragma once

#include "engine/scene/Scenes.h"
#include "game/ui/SimpleDialog.h"

namespace game {

// The part that says yes to what is asked now, or null.
inline const char* ShownQuestion() {
  // The order matters when several parts show at once, as the first usable one is returned. The
  // paths are literals, so the caller may keep the pointer and frees nothing.
  static constexpr const char* ANSWERS[] = {
      "SkipDialog/Window/OK",
      "SubEvent/FrontCanvas/safe_area/BottomRight/Menu/SkipButton/button",
      "SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_OK",
      "NormalDialog/UICanvas/dialog/One_Btn/Btn_OK",
      "NormalDialog/UICanvas/dialog/Two_Btn/Btn_OK",
      "TutorialOutline/Btn_OK",
      "LoginBonusDaily/Btn_OK/button_036_normal",
      "LoginBonus_sdcb/Btn_OK/button_036_normal",
      "LoginBonus_BD/window_011/Btn_OK/button_036_normal",
      "LoginBonusAnniversary/Btn_OK/button_036_normal",
      "LoginBonusAnniversary_Last/Btn_OK/button_036_normal",
      "FriendBonusWindow/UICanvas/FriendBonus/Btn_OK",
      "BigBannerDialog/win_var9_rinkskil_01/Btn_Close",
      "StoryUnlock/UICanvas/RectMask/OpenStoryDialog/window_011/Btn_OK",
      "HowToPlay2/UICanvas/SafeArea/Window/SkipButton",
      "RecommendDialog_LimitedPack/Btn_Cancel",
      "RecommendDialog_MonthlyPass/Btn_Cancel",
  };
  const engine::Ref<engine::Node> top = engine::scenes::FindAnywhere("SimpleDialog");
  const engine::Ref<SimpleDialog> dialog = top ? top->Get<SimpleDialog>() : nullptr;
  // Comes before the list, whose entry for this same dialog would answer with Btn_OK.
  if (dialog && dialog->isNoGolden) return "SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_Cancel";
  for (const char* yes : ANSWERS) {
    const engine::Ref<engine::Node> part = engine::scenes::FindAnywhere(yes);
    if (!part || !part->ActiveInTree()) continue;
    // Once its Button/Disable is active, a part is passed over, so that a later one in the list
    // can be answered instead of the same one again. A part without such a child counts as
    // unspent.
    const engine::Ref<engine::Node> spent =
        part->Find("Button/Disable");  // a login bonus stays for its stamp
    if (!spent || !spent->Active()) return yes;
  }
  // The caller has to check for null before it taps.
  return nullptr;
}

}  // namespace game
