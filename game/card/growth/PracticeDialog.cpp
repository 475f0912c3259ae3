/*
 * Runs one of two windows, the one before a lesson or the one after it, and leaves the player's
 * answer in ReturnDialog. SetUp finds and binds both, so the setters can fill them before Drive is
 * awaited; m_IsStart then decides which one Drive opens. Buttons and back key end the wait by
 * making ReturnDialog non-zero, and nothing here sets it back to 0, so an object serves for one
 * showing.
 */
#include "game/card/growth/PracticeDialog.h"

#include "game/card/growth/ValueRows.h"
#include "game/player/Tutorial.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(PracticeDialog);

void PracticeDialog::SetUp() {
  DialogScene::SetUp();
  startDialog = Need<Animator>("UICanvas/PersonalPracticeStart");
  resultDialog = Need<Animator>("UICanvas/PersonalPracticeResult");
  BindButton(startDialog->GetNode(), "Btn_OK/button_036_normal", ReturnDialog, OK);
  BindButton(startDialog->GetNode(), "Btn_Cancel/button_038_normal", ReturnDialog, CANCEL);
  BindButton(resultDialog->GetNode(), "Btn_OK/button_036_normal", ReturnDialog, OK);
}

void PracticeDialog::SetBp(int before, int after) {
  growth::ShowValueRow(*startDialog->Need("BP"), std::to_string(before), std::to_string(after));
}

void PracticeDialog::SetResultParam(const Values& before, const Values& after) {
  // Only the old level carries the prefix: from 5 to 6 the row gets "Lv5" and "6".
  growth::ShowValueRow(*resultDialog->Need("Lv"), Format("Lv{0}", before.level), std::to_string(after.level));
  for (const auto& [row, value] : {std::pair("Melody", &Values::melody), std::pair("Rhythm", &Values::rhythm),
                                   std::pair("Harmony", &Values::harmony)}) {
    growth::ShowValueRow(*resultDialog->Need(Format("StatusUp/{0}", row)), std::to_string(before.*value),
                         std::to_string(after.*value));
  }
}

void PracticeDialog::ShowItems() {
  constexpr int MOST = 999;
  const std::vector<Ref<Node>> places = startDialog->Need("Item")->Children();
  // Items beyond the places in the window are dropped, and places beyond the items stay as they
  // were.
  for (std::size_t i = 0; i < std::min(places.size(), useItems.size()); ++i) {
    LoadAddressableItemIcon(OwnLoader(), places[i]->Get<RawImage>(), useItems[i].itemImageId);
    places[i]->Need<Label>("txt_itemNum")->SetText(Format("×{0}", std::min(MOST, useItems[i].itemUseNum)));
  }
}

Step PracticeDialog::Drive() {
  UserData& user = *UserData::Get();
  const Ref<Animator> window = m_IsStart ? startDialog : resultDialog;
  const bool isGuided = user.m_TutorialStep ==
                        (m_IsStart ? Tutorial::Step::PRACTICE_RESULT_START : Tutorial::Step::PRACTICE_RESULT);
  window->GetNode()->SetActive(true);
  window->Need("Btn_OK/tuto_push")->SetActive(isGuided);
  if (m_IsStart) {
    window->Need("Btn_Cancel")->SetActive(!isGuided);
    ShowItems();
  }
  PlaySe(Se::MENU);
  co_await Open(window);
  while (ReturnDialog == 0) {
    co_await NextFrame();
    // The result window has no cancel button bound, so there the back key counts as OK.
    if (Util::IsPressEscape()) ReturnDialog = m_IsStart ? CANCEL : OK;
  }
  window->Need("Btn_OK/tuto_push")->SetActive(false);
  // Only OK moves the guide on; backing out of the start window leaves the tutorial at its step.
  if (isGuided && ReturnDialog == OK) user.TutorialNext();
  PlaySe(ReturnDialog == OK ? Se::CATEGORY_OK : Se::CANCEL);
  co_await Close(window);
}

}  // namespace game
