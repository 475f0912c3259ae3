/*
 * Asks for a yes or no before spoilers and leaves the answer in Result. The buttons set mainScene,
 * and Drive waits for it frame by frame before it closes the window.
 */
#include "game/story/select/SpoilerCheck.h"

#include "game/frame/ScreenParts.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(SpoilerCheck);

void SpoilerCheck::SetUp() {
  DialogScene::SetUp();
  m_Window = Need<Animator>("UICanvas/RectMask/UIO_Dialog/SpoilerCheck/window_011");
  const auto answer = [this](const char* button, MainScene scene) {
    m_Window->Need<UIOCommonButton>(button)->SetOnClick([this, scene] { mainScene = scene; });
  };
  answer("Btn_OK/button_036_normal", MainScene::OK);
  answer("Btn_Cancel/button_038_normal", MainScene::CANCEL);
}

Step SpoilerCheck::Drive() {
  co_await Open(m_Window);
  while (mainScene == MainScene::NONE) {
    // An answer already tapped ends the loop before Escape is looked at, so Escape cannot overrule
    // it.
    if (Util::IsPressEscape())
      mainScene = MainScene::CANCEL;
    else
      co_await NextFrame();
  }
  Result = mainScene;
  PlaySe(Result == MainScene::OK ? Se::CHOICE : Se::CANCEL);
  co_await Close(m_Window);
}

}  // namespace game
