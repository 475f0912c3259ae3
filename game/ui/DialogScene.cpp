/*
 * Opens, closes and sizes the windows of dialogs built on it. SetUp finds the veil, so it must
 * have run before Open or Close, which start the veil but wait only for the window's animation.
 * MakeRoom makes a window higher for a long text.
 */
#include "game/ui/DialogScene.h"

#include "engine/scene/Template.h"
#include "engine/ui/ScrollArea.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {
namespace {

void LetScroll(const Label& text) {
  const Ref<Node> words = text.GetNode();
  const Ref<Node> frame = Instantiate(LoadTemplate("Prefab/Dialog/LongText"), words->Parent());
  // The frame takes over the text's place, so this must come before the text's own anchors and
  // offsets are overwritten below.
  frame->SetAnchorMin(words->AnchorMin());
  frame->SetAnchorMax(words->AnchorMax());
  frame->SetOffsetMin(words->OffsetMin());
  frame->SetOffsetMax(words->OffsetMax());
  const Ref<Node> content = frame->Need<ScrollArea>("View")->Content();
  content->SetHeight(text.PreferredHeight());
  words->SetParent(content);
  // From here the text fills the content, which has the text's preferred height.
  words->SetAnchorMin({0, 0});
  words->SetAnchorMax({1, 1});
  words->SetOffsetMin({0, 0});
  words->SetOffsetMax({0, 0});
}

}  // namespace

void DialogScene::SetUp() {
  m_Veil = Need<Animator>("Camera");
  m_BlurCamera = Need<Camera>("Camera/BlurCamera");
  m_UICamera = Need<Camera>("Camera/UICamera");
  Util::RaiseCameras({m_BlurCamera, m_UICamera});
}

Step DialogScene::Open(Ref<Animator> window, std::string state) {
  m_Veil->Play("In");
  window->SetEnabled(true);  // templates can keep it away until its contents have come
  co_await UIHelper::WaitAnimation(window, state);
}

Step DialogScene::Close(Ref<Animator> window) {
  m_Veil->Play("Out", 0);
  co_await UIHelper::WaitAnimation(window, "Out");
}

// What the screen cannot hold scrolls.
void DialogScene::MakeRoom(Node& window, const Label& text) {
  constexpr float HIGHEST = Canvas::DESIGN_HEIGHT - 40;
  const float missing = text.PreferredHeight() - text.GetNode()->Height();
  // Windows only grow: a text 100 high that needs 250 turns a window of 400 into 550, if the limit
  // allows.
  if (missing <= 0) return;
  const float height = window.Height() + missing;
  window.SetHeight(std::min(height, HIGHEST));
  if (height > HIGHEST) LetScroll(text);
}

}  // namespace game
