#include "game/ui/DialogBehavior.h"

#include "game/frame/ScreenParts.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

void Show(const DialogBehavior& dialog, bool isShown) {
  if (dialog.BackBlur) dialog.BackBlur->SetEnabled(isShown);
  dialog.BackgroundImg->GetNode()->SetActive(isShown);
  dialog.DialogCGrp->GetNode()->SetActive(isShown);
}

// With a copy, since screens make the dialog just for the call.
Step Run(DialogBehavior dialog, PRESS_STATE escapeState) {
  PRESS_STATE& answer = SubScene::LastPressState;
  dialog.BackgroundImg->SetColor(UIHelper::INIT_COLOR);
  Show(dialog, true);
  if (dialog.InfoTxt) dialog.InfoTxt->SetText(dialog.ContentText);
  PlaySe(Se::MENU);
  co_await UIHelper::WaitAnimation(dialog.FadeAnim, "In");

  DialogBehavior::Reset();  // what was touched while it opened does not count
  while (answer == PRESS_STATE::NONE) {
    if (Util::IsPressEscape()) answer = escapeState;
    co_await NextFrame();
  }
  const PRESS_STATE first = answer;  // a second touch while it closes does not count either
  PlaySe(first == PRESS_STATE::CANCEL ? Se::CANCEL : Se::CHOICE);
  co_await UIHelper::WaitAnimation(dialog.FadeAnim, "Out");
  Show(dialog, false);
  answer = first;
}

}  // namespace

Step DialogBehavior::Processing(PRESS_STATE EscapeState) const {
  return Run(*this, EscapeState);
}

}  // namespace game
