/*
 * Wires the buttons of the panels below DLGCanvas once, then lets a derived screen show one panel
 * at a time and wait for its answer. AccountStep is such a wait with the labels filled in first,
 * while ShowPage runs a web page in a sub-scene of its own. OK and cancel go to the shared
 * handlers of DialogBehavior, so a panel needs no handlers of its own.
 */
#include "game/title/AccountScreen.h"

#include "game/frame/ScreenParts.h"
#include "game/server/calls/LinkCalls.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/SimpleWebDialog.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Objects.h"

namespace game {

void AccountScreen::SetUp() {
  Util::RaiseCameras(Need("Camera")->GetAllBelow<Camera>());
  BackgroundImg = Need<Image>("DLGCanvas/Background");
  for (const Ref<Node>& panel : Need("DLGCanvas")->Children()) {
    for (const char* path : {"Btn_OK/button_036_normal", "Btn_OK/button_019_normal"}) {
      // A panel may have both, one or none of these buttons, so a missing one is simply skipped.
      if (const Ref<UIOCommonButton> button = panel->Find<UIOCommonButton>(path))
        button->SetOnClick(&DialogBehavior::OnClickOK);
    }
    if (const Ref<UIOCommonButton> button = panel->Find<UIOCommonButton>("Btn_Cancel/button_038_normal"))
      button->SetOnClick(&DialogBehavior::OnClickCancel);
  }
}

Step AccountScreen::PanelStep(std::string name, PRESS_STATE EscapeState) {
  const Ref<Node> panel = Panel(name);
  const DialogBehavior dialog{
      BackgroundImg, panel->Need<CanvasGroup>(""), panel->Need<Animator>(""), nullptr, "", DLGBlur};
  return dialog.Processing(EscapeState);
}

Step AccountScreen::AccountStep(std::string name, DBConnect::AccountData account) {
  const Ref<Node> panel = Panel(name);
  panel->Need<Label>("Player_Id/txt_Player_Id")->SetText(account.showID);
  panel->Need<Label>("Player_Name/txt_Player_Name")->SetText(account.name);
  panel->Need<Label>("Heroine_Name/txt_Heroine_Name")->SetText(account.familyName + " " + account.givenName);
  panel->Need<Label>("Rank/txt_RankNum")->SetText(std::to_string(account.rnk));
  return PanelStep(std::move(name), PRESS_STATE::CANCEL);
}

Step AccountScreen::ShowPage(std::string title, std::string address) {
  PlaySe(Se::MENU);
  Ref<SimpleWebDialog> dialog = CreateSubScene<SimpleWebDialog>();
  dialog->SetTitle(title);
  dialog->url = address;
  co_await DriveSubScene(dialog);
}

void AccountScreen::Clean(Ref<InputField> field, int limit) {
  // The entry stays as typed until editing ends; only then does the helper's version replace it.
  field->SetOnEnd([field, limit](const std::string& text) {
    field->SetText(UIHelper::InputField_OnEndEdit(text, limit, false));
  });
}

}  // namespace game
