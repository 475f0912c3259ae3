/*
 * Binds the parts of the card window by their paths and switches them to match the list. The
 * constructor does the lookups and leaves the window transparent, Play runs the in and out
 * animations, and the setters fill in texts, visibility and click handlers.
 */
#include "game/card/list/UiCardList.h"

#include "game/ui/UIHelper.h"

namespace game {

UiCardList::UiCardList(Node& root) : m_Root(&root), m_Window(root.Need("Safe/window_011")) {
  WindowAnim = m_Window->Get<Animator>();
  canvasGroup = m_Window->Get<CanvasGroup>();
  ButtonMoveAnim = m_Window->Need<Animator>("ButtonMove");
  DialogTitle = m_Window->Need<Label>("label/txt_CardList");
  txt_CardNum = m_Window->Need<Label>("txt_Num");
  txt_own = m_Window->Need<Label>("txt_own");
  txt_noCard = m_Window->Need<Label>("txt_noCard");
  txt_GachaScoutInfo = m_Window->Need<Label>("txt_GachaScoutInfo");
  txt_SpecialAttack = m_Window->Need<Label>("txt_SpecialAttack");
  ElavatingBtnUp = m_Window->Need<UIOCommonButton>("ButtonMove/btn_Ascending/button_004_normal");
  ElavatingBtnDown = m_Window->Need<UIOCommonButton>("ButtonMove/btn_Descending/button_003_normal");
  Filtter_button_005 = m_Window->Need<UIOCommonButton>("ButtonMove/btn_Filter/button_005_normal");
  CancelButton = m_Window->Need<UIOCommonButton>("ButtonMove/Btn_Cancel/button_038_normal");
  // Goes through canvasGroup, so it has to come after the lookup above.
  SetAlpha(0);
}

// The state is taken by value because the coroutine can outlive the temporary string that its
// callers make from a literal. Only the window's animator is awaited, not that of the buttons.
Step UiCardList::Play(std::string state) {
  ButtonMoveAnim->Play(state, 0);
  co_await UIHelper::WaitAnimation(WindowAnim, state);
}

void UiCardList::SetCardNum(int count) {
  txt_CardNum->SetText(std::to_string(count));
  txt_noCard->GetNode()->SetActive(count < 1);
}

void UiCardList::SetSortButton(bool isAscending) {
  ElavatingBtnUp->GetNode()->SetActive(isAscending);
  ElavatingBtnDown->GetNode()->SetActive(!isAscending);
}

void UiCardList::SetFilterName(std::string_view sortName) {
  Filtter_button_005->Need<Label>("Button/txt_Filter")->SetText(sortName);
}

// This switches the parents of the order buttons, while SetSortButton switches the buttons below
// them, so the chosen direction is still right when the parts come back.
void UiCardList::SetScoutInfo(bool isShown) {
  txt_GachaScoutInfo->GetNode()->SetActive(isShown);
  for (const char* part : {"label_004", "txt_Num", "txt_own", "ButtonMove/btn_Ascending",
                           "ButtonMove/btn_Descending", "ButtonMove/btn_Filter"})
    m_Window->Need(part)->SetActive(!isShown);
}

// Only one of the two order buttons shows at a time, so one handler serves both.
void UiCardList::SetButton(const SimpleFunc& order, SimpleFunc filter) {
  ElavatingBtnUp->SetOnClick(order);
  ElavatingBtnDown->SetOnClick(order);
  Filtter_button_005->SetOnClick(std::move(filter));
}

}  // namespace game
