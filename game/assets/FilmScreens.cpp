/*
 * Stands in with screens that do nothing until Set names real ones: fades end at once and every
 * question gets a no.
 */
#include "game/assets/FilmScreens.h"

namespace game {

static FilmScreens* chosen = nullptr;

FilmScreens& FilmScreens::Get() {
  static FilmScreens none;
  return chosen ? *chosen : none;
}

void FilmScreens::Set(FilmScreens* screens) {
  chosen = screens;
}

Step FilmScreens::FadeIn(float) {
  co_return;
}

Step FilmScreens::TitleFadeOut(float) {
  co_return;
}

StepOf<bool> FilmScreens::YesNoDialogStep(std::string, std::string) {
  co_return false;
}

}  // namespace game
