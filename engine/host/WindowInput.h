// From the system's events to those of the game.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Living.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

class InputField;

class WindowInput {
 public:
  explicit WindowInput(SDL_Window* window) : m_Window(window) {}

  void Take(const SDL_Event& event);
  // Once a frame: shows the input method beside the field that is being edited, and hides it again.
  void FollowField();
  void LoseTouches();  // the window no longer hears of them

 private:
  Vec2 ToScreen(float x, float y) const;  // from the window's points, which count from the upper left
  float Scale() const;                    // window points a screen pixel
  int FingerOf(long long id);
  void TakeKey(const SDL_Event& event);

  SDL_Window* m_Window;
  bool m_Pressed = false;            // the mouse
  std::vector<long long> m_Fingers;  // by our own number, less one; the mouse is number 0
  bool m_Typing = false;
  Ref<InputField> m_Field;  // into which it goes
  bool m_BackDown = false;
};

}  // namespace engine
