// The entrance of an event that only shows its name.
#pragma once

#include "game/event/EventSceneBase.h"
#include "game/frame/NamePage.h"

namespace game {

class EventNamePage : public NamePage, public EventSceneBase {
 public:
  Step Drive() override;
  void FromHome() override {}
  Step CanvasGroupFadeOut() override;
  void SetFadeCompleteFunc(SimpleFunc func) override { m_FadeComplete = std::move(func); }

 private:
  SimpleFunc m_FadeComplete;
};

}  // namespace game
