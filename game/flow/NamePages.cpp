// The screens that only show their name.
#include "game/frame/Root.h"
#include "game/menu/GalleryScene.h"
#include "game/menu/MusicFilterDialog.h"
#include "game/player/JumpData.h"
#include "game/player/UserData.h"

namespace game {

ENGINE_COMPONENT(GalleryScene);
ENGINE_COMPONENT(MusicFilterDialog);

}  // namespace game
