// An OpenGL ES 3 context: that of a window, or without a display one that draws into memory.
#pragma once

#include <memory>
#include <string>

#include "engine/base/Geometry.h"

struct SDL_Window;

namespace engine {

class GraphicsContext {
 public:
  struct Settings {
    std::string title;
    // Off: no window, whether there is a display or not. A window that cannot be made is left out, too.
    bool hasWindow = true;
  };
  // Current on return. None, with a log line, when the system offers no such context.
  static std::unique_ptr<GraphicsContext> Create(const Settings& settings);
  ~GraphicsContext();

  SDL_Window* Window() const { return m_Window; }
  bool HasWindow() const { return m_HasWindow; }
  Vec2 MonitorSize() const;  // in pixels, as are the next two
  // Opens the window, which stays hidden until then: as large as the picture, where the monitor has room.
  void ShowWindow(Vec2 picture);
  void Size(int& width, int& height) const;
  void Present();  // what has been drawn into the window

 private:
  GraphicsContext() = default;
  bool Open(const Settings& settings);
  float PixelsPerPoint() const;  // of the system's own measure for windows
  SDL_Window* m_Window = nullptr;
  void* m_Context = nullptr;
  bool m_HasWindow = false;
};

}  // namespace engine
