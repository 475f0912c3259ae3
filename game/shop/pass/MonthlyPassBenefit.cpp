/*
 * Fills the strip of benefits and explains the one whose button was pressed. OnActivated starts
 * Drive as a routine, so no caller has to wait for it. The buttons write their index to
 * selectIndex, Drive waits for that, and InfoStep reads it to pick the title and text.
 */
#include "game/shop/pass/MonthlyPassBenefit.h"

#include "game/shop/MonthlyPassUtils.h"
#include "game/shop/pass/MonthlyPassInfoDialog.h"

namespace game {

ENGINE_COMPONENT(MonthlyPassBenefit);

void MonthlyPassBenefit::OnActivated() {
  const auto pictures = MonthlyPassUtils::GetMonthlyPassImagePartsAddress();
  const auto titles = MonthlyPassUtils::GetMonthlyPassTitle();
  for (int index = 0; index < BENEFIT_COUNT; ++index) {
    // The nodes count from 1: index 0 fills Benefit1.
    const Ref<Node> slot = Need(Format("Benefit{0}", index + 1));
    if (pictures) slot->Need<Image>("Icon")->SetPicture(LoadPicture((*pictures)[index]));
    if (titles) slot->Need<Label>("Title")->SetText((*titles)[index]);
    BindButton(slot, "InfoButton/button_036_normal", selectIndex, index);
  }
  StartRoutine(Drive());
}

void MonthlyPassBenefit::OnDestroyed() {
  ReleaseAllSubScenes();
}

Step MonthlyPassBenefit::Drive() {
  for (;;) {
    // Without this reset the same dialog would open again as soon as it was closed.
    selectIndex = -1;
    co_await Until([this] { return IsExplaining(); });
    co_await InfoStep();
  }
}

Step MonthlyPassBenefit::InfoStep() {
  const auto titles = MonthlyPassUtils::GetMonthlyPassTitle();
  const auto texts = MonthlyPassUtils::GetMonthlyPassInfo();
  // Without texts nothing opens, and Drive goes back to waiting.
  if (!titles || !texts) co_return;
  const Ref<MonthlyPassInfoDialog> dialog = CreateSubSceneNoUpdateDepth<MonthlyPassInfoDialog>();
  dialog->SetTitle((*titles)[selectIndex]);
  dialog->SetContent((*texts)[selectIndex]);
  co_await dialog->Drive();
  ReleaseSubSceneNoUpdateDepth(dialog);
}

}  // namespace game
