/*
 * Shows a web page in a window until the button or the back key closes it or the page fails. Drive
 * reads the url and the flags as it goes, so they are set before it runs. Failure comes through
 * Util::WebViewErr, shared by all web views, where a value below zero is an error.
 */
#include "game/ui/SimpleWebDialog.h"

#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(SimpleWebDialog);

void SimpleWebDialog::SetUp() {
  DialogScene::SetUp();
  WinAnim = Need<Animator>("UICanvas/dialog_base");
  WebRect = WinAnim->Need("basewin/Webrect");
  WinAnim->Need<UIOCommonButton>("basewin/Btn_OK/button_036_normal")->SetOnClick([this] {
    m_IsClosed = true;
  });
}

void SimpleWebDialog::SetTitle(std::string_view title) {
  WinAnim->Need<Label>("basewin/name/dialogTitle")->SetText(title);
}

void SimpleWebDialog::SetFront() {
  m_UICamera->SetDepth(99);
  Need<Canvas>("UICanvas")->SetOrder(100);
}

Step SimpleWebDialog::OpenPage() {
  // Measured after the opening animation, when WebRect has come to its place.
  const std::array<float, 4> margins = Util::CalcurateScreenSpaceRect(*WebRect);
  return Util::CreateWebView3(url, ToInt(margins[0]), ToInt(margins[1]), ToInt(margins[2]),
                              ToInt(margins[3]));
}

Step SimpleWebDialog::Drive() {
  m_BlurCamera->SetEnabled(m_isBlurActive);
  co_await Open(WinAnim, FedeType_ == FedeType::IN_IMPORTANT ? "In2" : "In");
  WebRect->SetActive(true);
  co_await OpenPage();
  const auto isClosed = [this] { return m_IsClosed || Util::IsPressEscape(); };
  // Kept, so that the tests after the loop go by the same reading of the back key as the loop.
  bool closes = isClosed();
  while (!closes && Util::WebViewErr >= 0) {
    co_await NextFrame();
    closes = isClosed();
  }
  if (!closes && m_isOutside) {
    Util::ReleaseWebView();
    WinAnim->Need("Missing")->SetActive(true);
    co_await Until(isClosed);
    closes = true;
  }
  if (closes) PlaySe(m_isOutside ? Se::CANCEL : Se::CHOICE);
  WebRect->SetActive(false);
  Util::ReleaseWebView();
  co_await Close(WinAnim);
  // The exchange stands first so that the error is cleared in either case and does not end the
  // next page at once.
  if (std::exchange(Util::WebViewErr, 0) >= 0 || m_isOutside) co_return;
  co_await ConnectErrorDialogStep();
}

}  // namespace game
