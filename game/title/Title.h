// The way into the game: a touch signs the player in, with a new account on a new device.
#pragma once

#include <string>

#include "game/frame/SceneBase.h"

namespace game {

class Title : public SceneBase {
 public:
  static inline std::string m_Server;  // where the publisher's services are; the program tells

  static void Describe(engine::Description& description);
  void OnStart() override;
  void OnTap() { m_IsTapped = true; }

 private:
  engine::Step MainStep();
  engine::Step LoginStep();
  static void LoadSounds();
  engine::Step CreateUser();
  engine::Step BeginFirstRun();

  bool m_IsTapped = false;
};

}  // namespace game
