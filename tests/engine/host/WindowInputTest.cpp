#include "engine/host/WindowInput.h"

#include <SDL.h>

#include "engine/host/Host.h"
#include "tests/engine/ui/Stage.h"

namespace engine {
namespace {

class WindowInputTest : public StageTest {
 protected:
  WindowInputTest() {
    host::DrawOffScreen();  // or there are no windows
    window = SDL_CreateWindow("", 0, 0, screen::DESIGN_WIDTH, screen::DESIGN_HEIGHT, SDL_WINDOW_HIDDEN);
  }
  ~WindowInputTest() override { SDL_DestroyWindow(window); }

  SDL_Window* window;
};

// Where a mouse comes to rest that is pushed to the edge of a full screen, and fingers that slide in.
TEST_F(WindowInputTest, TheOutermostPointsCanBeTouched) {
  Listen(AddPlate(canvas, {0, 0}, {screen::DESIGN_WIDTH, screen::DESIGN_HEIGHT}), "", {PointerKind::CLICK});
  WindowInput input(window);
  for (const int x : {0, 1}) {
    for (const int y : {0, 1}) {
      SDL_Event event{};
      event.button.button = SDL_BUTTON_LEFT;
      event.button.x = x * (screen::DESIGN_WIDTH - 1);
      event.button.y = y * (screen::DESIGN_HEIGHT - 1);
      for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
        event.type = type;
        input.Take(event);
        Run();
      }
      EXPECT_EQ(Listener::Take(), "click") << "mouse at " << x << ", " << y;
      event = {};
      event.tfinger.x = static_cast<float>(x);
      event.tfinger.y = static_cast<float>(y);
      for (const Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
        event.type = type;
        input.Take(event);
        Run();
      }
      EXPECT_EQ(Listener::Take(), "click") << "finger at " << x << ", " << y;
    }
  }
}

}  // namespace
}  // namespace engine
