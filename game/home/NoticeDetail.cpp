/*
 * Shows a web page in a panel, with a placeholder picture or text behind it. The address and the
 * placeholder are set first; PageStep then opens the panel, loads the page, waits for its end and
 * clears up. Placeholder pictures are kept by type in DummyImg and given back after the closing
 * animation, or by the destructor.
 */
#include "game/home/NoticeDetail.h"

#include "game/assets/MaterialData.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/util/ScreenPoints.h"

namespace game {

Notice_Detail::Notice_Detail(Node* panel, Canvas* canvas)
    : DialogWindowAnim(panel),
      button(panel->Need<UIOCommonButton>("Btn_Cancel/button_038_normal")),
      WebRect(panel->Need("webview")),
      WebCanvas(canvas),
      webDImg(panel->Need<RawImage>("TextPanel_1/1")),
      Scroll(panel->Need<ScrollArea>("TextPanel_1")),
      Text1Obj(panel->Need("TextPanel_1")),
      Text2Obj(panel->Need("TextPanel_2")) {
  InitAnim("");
  SetActive(false);
}

// --- The placeholder ---

void Notice_Detail::SetDummyImage(int type) {
  const bool isPicture = type != DummyType::none && type != DummyType::text;
  Text1Obj->SetActive(isPicture);
  Text2Obj->SetActive(type == DummyType::text);
  // The velirapass type switches the picture panel on but leaves its texture as it is. For none
  // and text the panel is off, so nothing is loaded.
  if (!isPicture || type == DummyType::velirapass_detail_dummy) return;
  webDImg->SetTexture(GetWebDummy(type));
  webDImg->TakePictureSize();
}

void Notice_Detail::SetScrollMoveMode(ScrollArea::Movement mode) {
  Scroll->SetMovement(mode);
  Scroll->SetVerticalPosition(1);
}

TexturePtr Notice_Detail::GetWebDummy(int type) {
  if (!DummyImg.Contains(type)) DummyImg[type] = MaterialData::Get()->GetWebDummy(type);
  return DummyImg[type];
}

void Notice_Detail::ReleaseWebDummy(int type) {
  if (!DummyImg.Contains(type)) return;
  MaterialData::Get()->ReleaseWebDummy(type);
  DummyImg.Remove(type);
}

void Notice_Detail::ReleaseWebDummy() {
  for (const auto& [type, picture] : DummyImg) MaterialData::Get()->ReleaseWebDummy(type);
  DummyImg.Clear();
}

// --- The page ---

Step Notice_Detail::Web() {
  const std::array<float, 4> margins = Util::CalcurateScreenSpaceRect(*WebRect);
  return Util::CreateWebView3(WebUrl, ToInt(margins[0]), ToInt(margins[1]), ToInt(margins[2]),
                              ToInt(margins[3]));
}

Step Notice_Detail::PageStep() {
  isOk = false;
  button->SetOnClick([this] { isOk = true; });
  PlaySe(Se::MENU);
  co_await InAnim();
  if (!WebUrl.empty()) co_await Web();
  const auto isClosed = [this] { return isOk || Util::IsPressEscape(); };
  // The button works from before the opening animation, so a tap made during it or while the page
  // loads closes the panel here without entering the loop.
  bool closes = isClosed();
  while (!closes && Util::WebViewErr >= 0) {
    co_await NextFrame();
    closes = isClosed();
  }
  if (closes) PlaySe(Se::CHOICE);
  Util::ReleaseWebView();
  co_await OutAnim();
  ReleaseWebDummy();
  if (Util::WebViewErr >= 0) co_return;
  // Cleared before the dialog, because a later page with an empty address never loads anything and
  // would end at once on the old error.
  Util::WebViewErr = 0;
  co_await SceneBase::m_CurrentScene->ConnectErrorDialogStep();
}

}  // namespace game
