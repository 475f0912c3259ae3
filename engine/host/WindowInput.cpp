/*
 * Turns SDL's events into pointer and typing calls, with places converted from window points to
 * the game's screen. The main loop hands each event to Take, calls FollowField after every frame
 * and LoseTouches when the window loses the focus. FollowField sets `m_Typing`, by which TakeKey
 * decides whether keys go to a field. The mouse is pointer 0 and fingers count from 1.
 */
#include "engine/host/WindowInput.h"

#include <SDL.h>

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/host/Screen.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"

namespace engine {
namespace {

constexpr int MOUSE = 0;
constexpr long long NOBODY = -1;

}  // namespace

float WindowInput::Scale() const {
  int width = 0, height = 0;
  SDL_GetWindowSize(m_Window, &width, &height);
  const Vec2 size = screen::Size();
  // Window points for each pixel of the screen; the tighter side rules, and the other gets bars.
  // The lower bound keeps ToScreen from dividing by zero when the window has no size.
  return std::max(std::min(static_cast<float>(width) / size.x, static_cast<float>(height) / size.y), 0.001f);
}

Vec2 WindowInput::ToScreen(float x, float y) const {
  int width = 0, height = 0;
  SDL_GetWindowSize(m_Window, &width, &height);
  const Vec2 middle(static_cast<float>(width) * 0.5f, static_cast<float>(height) * 0.5f);
  constexpr float HALF = 0.5f;  // to the middle of a point: the outermost ones belong to the picture, too
  // Measured from the middle, which window and screen share whatever the bars. The y turns round,
  // as the screen counts upwards: with both at 1334x750, the point (0, 0) becomes (0.5, 749.5).
  // Places in the bars fall outside the screen.
  return screen::Size() * 0.5f + Vec2(x + HALF - middle.x, middle.y - y - HALF) / Scale();
}

int WindowInput::FingerOf(long long id) {
  auto place = std::ranges::find(m_Fingers, id);
  // A known finger keeps its number, and a new one takes the first free slot before the list
  // grows. When finger 1 of two is lifted, the next to come down is 1 again, while the other stays
  // 2.
  if (place == m_Fingers.end()) place = std::ranges::find(m_Fingers, NOBODY);
  if (place == m_Fingers.end()) place = m_Fingers.insert(place, id);
  *place = id;
  return static_cast<int>(place - m_Fingers.begin()) + 1;
}

void WindowInput::Take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      if (event.button.button != SDL_BUTTON_LEFT) break;
      const Vec2 place = ToScreen(static_cast<float>(event.button.x), static_cast<float>(event.button.y));
      m_Pressed = event.type == SDL_MOUSEBUTTONDOWN;
      // A drag may leave the window and still ends where the button is let go.
      SDL_CaptureMouse(m_Pressed ? SDL_TRUE : SDL_FALSE);
      m_Pressed ? pointer::FeedDown(MOUSE, place) : pointer::FeedUp(MOUSE, place);
      break;
    }
    case SDL_MOUSEMOTION:
      pointer::FeedMove(MOUSE,
                        ToScreen(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)));
      break;
    case SDL_MOUSEWHEEL: {
      int x = 0, y = 0;
      SDL_GetMouseState(&x, &y);
      // Already turned the way that she has chosen for her desktop.
      pointer::FeedScroll(ToScreen(static_cast<float>(x), static_cast<float>(y)),
                          {event.wheel.preciseX, event.wheel.preciseY});
      break;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      int width = 0, height = 0;
      SDL_GetWindowSize(m_Window, &width, &height);
      // SDL gives fingers as shares from 0 to 1; the 1 must land on the last point, not one beyond
      // it.
      const Vec2 place = ToScreen(event.tfinger.x * static_cast<float>(width - 1),
                                  event.tfinger.y * static_cast<float>(height - 1));
      const int finger = FingerOf(event.tfinger.fingerId);
      if (event.type == SDL_FINGERDOWN) pointer::FeedDown(finger, place);
      if (event.type == SDL_FINGERMOTION) pointer::FeedMove(finger, place);
      if (event.type == SDL_FINGERUP) {
        pointer::FeedUp(finger, place);
        m_Fingers[static_cast<std::size_t>(finger) - 1] = NOBODY;
      }
      break;
    }
    case SDL_TEXTINPUT:
      typing::FeedText(event.text.text);
      break;
    case SDL_TEXTEDITING:
      typing::FeedComposition(event.edit.text);
      break;
    case SDL_TEXTEDITING_EXT:
      typing::FeedComposition(event.editExt.text ? event.editExt.text : "");
      // SDL leaves this text to whoever takes the event, so nobody may read it after this.
      SDL_free(event.editExt.text);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      TakeKey(event);
      break;
    default:
      break;
  }
}

void WindowInput::TakeKey(const SDL_Event& event) {
  const SDL_Keycode key = event.key.keysym.sym;
  const bool down = event.type == SDL_KEYDOWN;
  // `m_BackDown` is set only by a press that went to the pointer. The release after a press that
  // ended typing is therefore passed over, and FeedBack(false) always follows a FeedBack(true).
  if (key == SDLK_ESCAPE || key == SDLK_AC_BACK) {
    if (down && event.key.repeat == 0) {
      // As on a phone, it first puts the keyboard away and only then leaves the screen.
      m_BackDown = !m_Typing;
      m_Typing ? typing::FeedKey(typing::Key::RETURN) : pointer::FeedBack(true);
    } else if (!down && m_BackDown) {
      m_BackDown = false;
      pointer::FeedBack(false);
    }
    return;
  }
  if (!down) return;
  // Repeats are left out, or a held key would switch to and fro.
  if (key == SDLK_F11 && event.key.repeat == 0) {
    const bool full = SDL_GetWindowFlags(m_Window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(m_Window, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    return;
  }
  if (!m_Typing) return;
  using enum typing::Key;
  // Only keys that edit are handled here, repeats included, so a held backspace goes on deleting.
  // Letters arrive as SDL_TEXTINPUT, which is why a V without Ctrl does nothing.
  switch (key) {
    case SDLK_BACKSPACE:
      typing::FeedKey(BACKSPACE);
      break;
    case SDLK_DELETE:
      typing::FeedKey(DELETE);
      break;
    case SDLK_LEFT:
      typing::FeedKey(LEFT);
      break;
    case SDLK_RIGHT:
      typing::FeedKey(RIGHT);
      break;
    case SDLK_HOME:
      typing::FeedKey(HOME);
      break;
    case SDLK_END:
      typing::FeedKey(END);
      break;
    case SDLK_TAB:
      typing::FeedKey(TAB);
      break;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      typing::FeedKey(RETURN);
      break;
    case SDLK_v:
      if (event.key.keysym.mod & KMOD_CTRL) typing::FeedText(device::Clipboard());
      break;
    default:
      break;
  }
}

void WindowInput::FollowField() {
  Rect place;
  const bool wanted = typing::IsWanted(place);
  if (wanted) {
    int width = 0, height = 0;
    SDL_GetWindowSize(m_Window, &width, &height);
    const float scale = Scale();
    // The field's upper left corner, from the middle and in window points. On a screen of 1334x750
    // in a window of 667x375, a field at (667, 375) that is 50 high gives (0, 25), so the area
    // begins at y = 162.
    const Vec2 corner = (Vec2(place.x, place.y + place.height) - screen::Size() * 0.5f) * scale;
    const SDL_Rect area{static_cast<int>(static_cast<float>(width) * 0.5f + corner.x),
                        static_cast<int>(static_cast<float>(height) * 0.5f - corner.y),
                        static_cast<int>(place.width * scale), static_cast<int>(place.height * scale)};
    SDL_SetTextInputRect(&area);
  }
  const Ref<InputField> field = InputField::Current();
  // The area above follows a moving field in every frame, but input restarts only for another
  // field or state: a restart each frame would cut off what is being composed.
  if (wanted == m_Typing && field == m_Field) return;
  m_Typing = wanted;
  m_Field = field;
  SDL_StopTextInput();  // what was being composed ends with its field
  if (wanted) SDL_StartTextInput();
}

void WindowInput::LoseTouches() {
  if (std::exchange(m_Pressed, false)) pointer::FeedLost(MOUSE);
  SDL_CaptureMouse(SDL_FALSE);
  for (std::size_t i = 0; i < m_Fingers.size(); ++i) {
    // The exchange frees the slot as it tests it, so each finger is reported lost once, under the
    // number that FingerOf gave it.
    if (std::exchange(m_Fingers[i], NOBODY) != NOBODY) pointer::FeedLost(static_cast<int>(i) + 1);
  }
}

}  // namespace engine
