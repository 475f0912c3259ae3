/*
 * Runs the window in which the player picks which presents are listed. A press changes the working
 * copy inside m_Filter, and SetFilterButton redraws the controls from that copy. FilterStep waits
 * for OK, cancel or Escape and then adopts the copy or drops it. The lists are not touched here;
 * ExecStep rebuilds the shown one afterwards.
 */
#include "game/frame/ScreenParts.h"
#include "game/present/Gift.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonSwitchButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

// In the order of their choices; the last control of each stands for all.
constexpr const char* KIND_BOXES[] = {"Other/btn_Othe/check_001_on",
                                      "Item/btn_Item/check_001_on",
                                      "FriendPt/btn_FriendP/check_001_on",
                                      "Present/btn_Present/check_001_on",
                                      "BP/btn_BP/check_001_on",
                                      "Dia/btn_Dia/check_001_on",
                                      "checkbtn_All/check_on"};
// Three controls for the two choices of m_Filter.limits, as there are seven above for the six
// kinds. A new choice needs both the array and the number in GiftFilter changed, or the last
// control no longer stands for all.
constexpr const char* LIMIT_BUTTONS[] = {"btn_NoLimit/button_010_normal", "btn_Limit/button_010_normal",
                                         "btn_All/button_009_normal"};

Ref<UIOCommonSwitchButton> KindBox(const Node& filter, int control) {
  return filter
      .Need("window_001/window_014/ScrollV/ScrollV/Scroll/Content/Node_PBType1/Check1/Type_CheckBox")
      ->Need<UIOCommonSwitchButton>(KIND_BOXES[control]);
}

Ref<UIOCommonButton> LimitButton(const Node& filter, int control) {
  return filter.Need("window_001/window_014/tab1")->Need<UIOCommonButton>(LIMIT_BUTTONS[control]);
}

}  // namespace

void Gift::FillterInit() {
  // The status refers to a member of m_Filter and the control is copied, so the handlers stay
  // valid after this method has returned.
  const auto press = [this](PBFilterStatus& status, int control) {
    return [this, &status, control] {
      PlaySe(Se::CHOICE);
      status.Press(control);
      // All controls are redrawn, because one press can change several: with only the second limit
      // chosen the status is 2, pressing that one gives 0, and Press turns this into 3, so both
      // are on.
      SetFilterButton();
    };
  };
  for (int i = 0; i < std::ssize(KIND_BOXES); ++i)
    KindBox(*pBFilter2, i)->SetOnClick(press(m_Filter.kinds, i));
  for (int i = 0; i < std::ssize(LIMIT_BUTTONS); ++i)
    LimitButton(*pBFilter2, i)->SetOnClick(press(m_Filter.limits, i));
  BindButton(pBFilter2, "window_001/btn_OK/button_019_normal", m_FilterExec, FilterExec::OK);
  BindButton(pBFilter2, "window_001/btn_Cancel/button_019_normal", m_FilterExec, FilterExec::CLOSE);
  SetFilterButton();
}

void Gift::SetFilterButton() {
  for (int i = 0; i < std::ssize(KIND_BOXES); ++i)
    KindBox(*pBFilter2, i)->setSwitchFlag(m_Filter.kinds.IsOn(i), false);
  for (int i = 0; i < std::ssize(LIMIT_BUTTONS); ++i)
    LimitButton(*pBFilter2, i)->SetActive(m_Filter.limits.IsOn(i));
}

Step Gift::FilterStep() {
  const Ref<Animator> window = pBFilter2->Get<Animator>();
  m_SortLayer->SetActive(true);
  FillterInit();
  co_await UIHelper::WaitAnimation(window, "In");
  // Reset only after the opening animation, so a button pressed during it decides nothing.
  m_FilterExec = FilterExec::NONE;
  co_await Until([this] { return m_FilterExec != FilterExec::NONE || Util::IsPressEscape(); });
  const bool isOk = m_FilterExec == FilterExec::OK;
  PlaySe(isOk ? Se::TAB : Se::CANCEL);
  if (isOk) {
    // Has to come before the Cancel calls below, which overwrite the working copy with the adopted
    // choice.
    m_Filter.kinds.Decision();
    m_Filter.limits.Decision();
  }
  co_await UIHelper::WaitAnimation(window, "Out");
  m_Filter.kinds.Cancel();  // also what was touched while it closed
  m_Filter.limits.Cancel();
  m_SortLayer->SetActive(false);
}

}  // namespace game
