// The screens that only show their name.
#include "game/frame/Root.h"
#include "game/menu/GalleryScene.h"
#include "game/menu/HelpWindow.h"
#include "game/menu/MusicFilterDialog.h"
#include "game/menu/OptionMenu.h"
#include "game/player/JumpData.h"
#include "game/player/UserData.h"

namespace game {

ENGINE_COMPONENT(GalleryScene);
ENGINE_COMPONENT(MusicFilterDialog);
ENGINE_COMPONENT(HelpWindow);
ENGINE_COMPONENT(OptionMenu);

}  // namespace game
