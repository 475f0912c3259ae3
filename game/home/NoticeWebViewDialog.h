// A page of the publisher under a title, as large as the screen allows: surveys.
//
//   dialog->SetURL(address).SetTitle("問卷");
//   co_await dialog->Drive();
#pragma once

#include <string>

#include "game/ui/DialogScene.h"

namespace game {

class NoticeWebViewDialog : public DialogScene {
 public:
  NoticeWebViewDialog& SetURL(std::string url);
  NoticeWebViewDialog& SetTitle(std::string_view title);
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  struct Margins {
    float left, top, right, bottom;
  };
  static constexpr Margins ConstMargin{30, 40, 30, 25};  // to the edges of the safe area, on the canvas

  void ResizeWindowArea();
  Step OpenPage();

  Ref<engine::Node> m_UICanvas;
  Ref<engine::Animator> m_DialogAnim;
  Ref<engine::Label> m_TitleText;
  Ref<engine::Node> m_LabelRect, m_WindowRect, m_WebViewRect, m_CloseButton;
  std::string m_URL;
  bool m_IsClosed = false;
};

}  // namespace game
