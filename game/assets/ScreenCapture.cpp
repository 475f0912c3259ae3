#include "game/assets/ScreenCapture.h"

#include "engine/device/Files.h"
#include "engine/render/Renderer.h"

namespace game {

Step ScreenCapture::Capture(std::string filePath) {
  co_await EndOfFrame();
  if (!files::Write(filePath, EncodePng(renderer::ReadScreen())))
    LogWarning("The screen cannot be written to {0}", filePath);
}

}  // namespace game
