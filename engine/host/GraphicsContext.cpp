/*
 * Makes an OpenGL ES 3 context through SDL by trying ever humbler ways: a window as the system
 * offers it, a window drawn by the processor, then a hidden one on device after device. Create
 * runs these attempts and Open carries out each; a failed Open undoes its own steps, so that the
 * next starts afresh. The window stays hidden until ShowWindow fits it to the monitor.
 */
#include "engine/host/GraphicsContext.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/host/Screen.h"

namespace engine {

bool GraphicsContext::Open(const Settings& settings) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  // Attributes count only for windows and contexts made after them.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  const Uint32 look = settings.hasWindow ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0;
  m_Window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              screen::DESIGN_WIDTH, screen::DESIGN_HEIGHT,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN | look);
  m_Context = m_Window ? SDL_GL_CreateContext(m_Window) : nullptr;
  if (m_Context) {
    m_HasWindow = settings.hasWindow;
    return true;
  }
  if (m_Window) SDL_DestroyWindow(m_Window);
  m_Window = nullptr;
  // SDL chooses its driver when video starts: without this end, the "offscreen" hint in Create
  // would come too late.
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return false;
}

std::unique_ptr<GraphicsContext> GraphicsContext::Create(const Settings& settings) {
  std::unique_ptr<GraphicsContext> context(new GraphicsContext);
  if (settings.hasWindow && context->Open(settings)) return context;
  const std::string windowError = settings.hasWindow ? SDL_GetError() : "";
  if (settings.hasWindow) {
    // The processor can draw what an old graphics card, or a display far away, cannot.
    SDL_setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    const bool isOpen = context->Open(settings);
    unsetenv("LIBGL_ALWAYS_SOFTWARE");  // a browser that the game opens may well use the card
    if (isOpen) {
      LogWarning("Drawn without the graphics card: {0}", windowError);
      return context;
    }
  }
  Settings hidden = settings;
  hidden.hasWindow = false;
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  bool isOpen = context->Open(hidden);
  // Keeps the error of the first hidden attempt; those of devices 1 to 7 do not replace it.
  const std::string error = isOpen ? "" : SDL_GetError();
  // SDL takes the first device, a graphics card. The processor is the last.
  for (int device = 1; !isOpen && device < 8; ++device) {
    SDL_SetHint("SDL_HINT_EGL_DEVICE", std::to_string(device).c_str());
    isOpen = context->Open(hidden);
  }
  if (isOpen) {
    if (settings.hasWindow) LogWarning("Without a window: {0}", windowError);
    return context;
  }
  LogError("There is no OpenGL ES 3 to draw with: {0}", error);
  return nullptr;
}

GraphicsContext::~GraphicsContext() {
  if (m_Context) SDL_GL_DeleteContext(m_Context);
  if (!m_Window) return;
  SDL_DestroyWindow(m_Window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

float GraphicsContext::PixelsPerPoint() const {
  int pixels = 0, points = 0;
  SDL_GL_GetDrawableSize(m_Window, &pixels, nullptr);
  SDL_GetWindowSize(m_Window, &points, nullptr);
  // A drawable 2880 pixels wide in a window of 1440 points gives 2. An unknown size gives 1, since
  // ShowWindow divides by the result.
  return pixels > 0 && points > 0 ? static_cast<float>(pixels) / static_cast<float>(points) : 1;
}

Vec2 GraphicsContext::MonitorSize() const {
  SDL_Rect monitor{};
  // An unknown display counts as the first. Without bounds the size stays zero, for which
  // screen::SizeFor answers with the design's.
  SDL_GetDisplayBounds(std::max(SDL_GetWindowDisplayIndex(m_Window), 0), &monitor);
  return Vec2(monitor.w, monitor.h) * PixelsPerPoint();
}

void GraphicsContext::ShowWindow(Vec2 picture) {
  constexpr float SHARE = 0.95f;  // the rest is for the window's own frame and title
  SDL_Rect room{};
  SDL_GetDisplayUsableBounds(std::max(SDL_GetWindowDisplayIndex(m_Window), 0), &room);
  Vec2 size = picture / PixelsPerPoint();
  if (room.w > 0 && room.h > 0) {
    const Vec2 share = Vec2(room.w, room.h) * SHARE / size;
    // The smaller share rules, which keeps the shape, and the 1 stops a small picture from
    // growing. At one pixel a point, 2560x1440 in a room of 2560x1400 has shares of 0.95 and 0.924
    // and becomes 2364x1330.
    size *= std::min({share.x, share.y, 1.0f});
  }
  const int width = RoundToInt(size.x), height = RoundToInt(size.y);
  SDL_SetWindowSize(m_Window, width, height);
  SDL_SetWindowPosition(m_Window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
  SDL_ShowWindow(m_Window);
  // Its frame, which is only known now, has pushed it down, on a small monitor below the edge.
  SDL_PumpEvents();
  int top = 0, left = 0, bottom = 0, right = 0;
  SDL_GetWindowBordersSize(m_Window, &top, &left, &bottom, &right);
  // The position is that of the content without its frame. In a room 1400 high, content of 1330
  // under a title of 30 starts at 50: the frame then begins at 20 and leaves 20 below.
  if (top > 0 && room.h > 0)
    SDL_SetWindowPosition(m_Window, room.x + (room.w - width + left - right) / 2,
                          room.y + (room.h - height + top - bottom) / 2);
}

void GraphicsContext::Size(int& width, int& height) const {
  SDL_GL_GetDrawableSize(m_Window, &width, &height);
}
void GraphicsContext::Present() {
  SDL_GL_SwapWindow(m_Window);
}

}  // namespace engine
