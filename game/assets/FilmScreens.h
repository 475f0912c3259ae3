// What a film needs of the screens above it. The frame of the game answers; without it a film plays without
// covers, and nobody is asked.
#pragma once

#include <string>

#include "engine/base/Step.h"

namespace game {

class FilmScreens {
 public:
  static FilmScreens& Get();
  static void Set(FilmScreens* screens);  // not owned; null takes it back

  virtual ~FilmScreens() = default;

  virtual engine::Step FadeIn(float seconds);
  virtual engine::Step TitleFadeOut(float seconds);                                   // to black
  virtual engine::StepOf<bool> YesNoDialogStep(std::string title, std::string text);  // true for yes
  virtual void ShowWaiting(bool isOn) {}
  virtual void ApplicationQuit() {}
};

}  // namespace game
