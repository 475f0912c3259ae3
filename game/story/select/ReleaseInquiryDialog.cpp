/*
 * Shows the question whether to spend an item and records the reply. The constructor finds the
 * parts of the window and leaves the dialog hidden; InAnim and OutAnim move the window but do not
 * switch the dialog on or off. The buttons only set Result, which keeps its answer until Reset.
 */
#include "game/story/select/ReleaseInquiryDialog.h"

#include "game/assets/SvrAssetManager.h"
#include "game/master/StrTable.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

ReleaseInquiryDialog::ReleaseInquiryDialog(Node& dialog)
    : SvrAssetMgr(std::make_shared<SvrAssetManager>()), DialogObj(&dialog) {
  const Ref<Node> window = dialog.Need("window_011");
  FadeAnim = window->Get<Animator>();
  ItemIcon = window->Need<RawImage>("Info/itemicon");
  ReleaseInfoText = window->Need<Label>("Info/txt_Info");
  BeforeItemNumText = window->Need<Label>("Info/txt_BeforeNum");
  AfterItemNumText = window->Need<Label>("Info/txt_AfterNum");
  window->Need<Label>("label/txt_Title")->SetText(STR_TABLE::SYS_HEADING_CHECK());
  // The handlers hold this object's address, so it must outlive the buttons' use.
  window->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick([this] { Result = Answer::OK; });
  window->Need<UIOCommonButton>("Btn_Cancel/button_038_normal")->SetOnClick([this] {
    Result = Answer::CANCEL;
  });
  dialog.SetActive(false);
}

void ReleaseInquiryDialog::Release() {
  SvrAssetMgr->Release();
}

Step ReleaseInquiryDialog::InAnim() {
  co_await UIHelper::WaitAnimation(FadeAnim, "In");
  FadeAnim->Play("Appear");
}

Step ReleaseInquiryDialog::OutAnim() {
  co_await UIHelper::WaitAnimation(FadeAnim, "Out");
  FadeAnim->Play("Default");
}

}  // namespace game
