// Grows one card: by lessons, along its skill road, or by blooming.
#pragma once

#include "engine/render/Camera.h"
#include "game/card/list/Node_card.h"
#include "game/frame/NamePage.h"

namespace game {

class CardScene : public NameTab {
 public:
  engine::Callable<Step(int page)> changeFunc;  // brings the scenery of a page of the growth hub

  void SetInitCardScene(CardMode mode) { m_Mode = mode; }
  void SetVoskTf(engine::Node* vosk, engine::Camera* camera) {
    m_Vosk = vosk;
    m_VoskCamera = camera;
  }
  Step Drive() override {
    co_await SlideIn_();
    co_await NameTab::Drive();
  }

 private:
  CardMode m_Mode = CardMode::NONE;
  Ref<engine::Node> m_Vosk;
  Ref<engine::Camera> m_VoskCamera;
};

}  // namespace game
