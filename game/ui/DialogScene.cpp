#include "game/ui/DialogScene.h"

#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {

void DialogScene::SetUp() {
  m_Veil = Need<Animator>("Camera");
  m_BlurCamera = Need<Camera>("Camera/BlurCamera");
  m_UICamera = Need<Camera>("Camera/UICamera");
  const float front = Util::LargestCameraDepth();
  for (const Ref<Camera>& camera : {m_BlurCamera, m_UICamera}) camera->SetDepth(camera->Depth() + front);
}

Step DialogScene::Open(Ref<Animator> window, std::string state) {
  m_Veil->Play("In", 0);
  co_await UIHelper::WaitAnimation(window, state);
}

Step DialogScene::Close(Ref<Animator> window) {
  m_Veil->Play("Out", 0);
  co_await UIHelper::WaitAnimation(window, "Out");
}

void DialogScene::MakeRoom(Node& window, const Label& text) {
  const float missing = text.PreferredHeight() - text.GetNode()->Height();
  if (missing > 0) window.SetHeight(window.Height() + missing);
}

}  // namespace game
