/*
 * Shows one window until OK is pressed. The click handlers only raise flags, which the loop reads
 * once a frame, so the page can be opened again and again before OK.
 */
#include "game/title/ATTDialog.h"

#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/master/StrTable.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

ENGINE_COMPONENT(ATTDialog);

void ATTDialog::SetUp() {
  DialogScene::SetUp();
  m_Window = Need<Animator>("UICanvas/TrackingDialog");
  m_BtnOK = m_Window->Need<UIOCommonButton>("Btn_OK/button_036_normal");
  m_BtnDetail = m_Window->Need<UIOCommonButton>("Btn_Info/button_077");
  // Only the default: SetDetailURL has to come after this, or its address is overwritten.
  m_detailURL = STR_TABLE::SYS_URL_PRIVACY();
}

void ATTDialog::SetDetailURL(const std::string& address) {
  if (!address.empty()) m_detailURL = address;
}

Step ATTDialog::Drive() {
  return MainStep();
}

Step ATTDialog::MainStep() {
  bool isPushOK = false, isPushDetail = false;
  m_BtnOK->SetOnClick([&isPushOK] { isPushOK = true; });
  m_BtnDetail->SetOnClick([&isPushDetail] { isPushDetail = true; });
  co_await Open(m_Window);
  while (!isPushOK) {
    if (std::exchange(isPushDetail, false)) {
      PlaySe(Se::CHOICE);
      Util::OpenURL(m_detailURL);
    }
    co_await NextFrame();
  }
  PlaySe(Se::CHOICE);
  // The handlers refer to flags that live in this coroutine, so they are taken off before it ends.
  m_BtnOK->SetOnClick(nullptr);
  m_BtnDetail->SetOnClick(nullptr);
  co_await Close(m_Window);
}

}  // namespace game
