/*
 * Shows a web page under a title in a window that is first stretched towards the edges of the safe
 * area. Drive resizes the window, opens it, loads the page into the stretched rectangle and waits
 * for the close button. SetURL and SetTitle come before it.
 */
#include "game/home/NoticeWebViewDialog.h"

#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(NoticeWebViewDialog);

void NoticeWebViewDialog::SetUp() {
  DialogScene::SetUp();
  m_UICanvas = Need("UICanvas");
  m_DialogAnim = m_UICanvas->Need<Animator>("Notice_Detail");
  m_LabelRect = m_DialogAnim->Need("label");
  m_TitleText = m_LabelRect->Need<Label>("txt_Title");
  m_WindowRect = m_DialogAnim->Need("window_011");
  m_WebViewRect = m_DialogAnim->Need("webview");
  m_CloseButton = m_DialogAnim->Need("Btn_Close");
}

NoticeWebViewDialog& NoticeWebViewDialog::SetURL(std::string url) {
  m_URL = std::move(url);
  return *this;
}

NoticeWebViewDialog& NoticeWebViewDialog::SetTitle(std::string_view title) {
  // Written straight into the label that SetUp has found, so SetUp must have run; the address is
  // merely stored until Drive.
  m_TitleText->SetText(title);
  return *this;
}

void NoticeWebViewDialog::ResizeWindowArea() {
  const Rect safe = Util::SafeArea();
  const auto onCanvas = [&](Vec2 screen) {
    return Util::ScreenToCanvasPostion(screen, *m_UICamera, *m_UICanvas);
  };
  const Vec2 topLeft = onCanvas({safe.x, safe.Max().y}), bottomRight = onCanvas({safe.Max().x, safe.y});
  const Rect window = m_WindowRect->Area();
  const Vec2 middle(m_WindowRect->LocalPosition());
  const Vec2 low = middle + Vec2(window.x, window.y), high = middle + window.Max();
  // The free space on each side beyond the fixed margin, or 0, so the window never shrinks. With
  // the window's left edge at -300, the safe area's at -400 and a margin of 30, left is 70.
  const Margins room{std::max(0.0f, low.x - topLeft.x - ConstMargin.left),
                     std::max(0.0f, topLeft.y - high.y - ConstMargin.top),
                     std::max(0.0f, bottomRight.x - high.x - ConstMargin.right),
                     std::max(0.0f, low.y - bottomRight.y - ConstMargin.bottom)};
  for (const Ref<Node>& rect : {m_WindowRect, m_WebViewRect}) {
    rect->SetSizeDelta(rect->SizeDelta() + Vec2(room.left + room.right, room.top + room.bottom));
    // Half the difference keeps both edges right for a centred pivot. With 70 free on the left and
    // 50 on the right, the width grows by 120 and the centre moves by -10: the left edge goes 70
    // outwards, the right one 50.
    rect->SetAnchoredPosition(rect->AnchoredPosition() +
                              Vec2(room.right - room.left, room.top - room.bottom) / 2.0f);
  }
  m_CloseButton->SetAnchoredPosition(m_CloseButton->AnchoredPosition() + Vec2(room.right, -room.bottom));
  m_LabelRect->SetAnchoredY(m_LabelRect->AnchoredPosition().y + room.top);
}

Step NoticeWebViewDialog::OpenPage() {
  const std::array<float, 4> margins = Util::CalcurateScreenSpaceRect(*m_WebViewRect);
  return Util::CreateWebView3(m_URL, ToInt(margins[0]), ToInt(margins[1]), ToInt(margins[2]),
                              ToInt(margins[3]));
}

Step NoticeWebViewDialog::Drive() {
  PlaySe(Se::MENU);
  ResizeWindowArea();
  co_await Open(m_DialogAnim);
  co_await OpenPage();
  // Set after the page has been loaded, so a tap during loading does not close the window.
  m_IsClosed = false;
  m_CloseButton->Need<UIOCommonButton>("button_036_normal")->SetOnClick([this] { m_IsClosed = true; });
  while (!m_IsClosed) co_await NextFrame();
  PlaySe(Se::CANCEL);
  Util::ReleaseWebView();
  Util::WebViewErr = 0;  // or the next page without an address would take it for its own
  co_await Close(m_DialogAnim);
}

}  // namespace game
