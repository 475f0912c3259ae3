// An OpenGL ES 3 context: that of a window, or without a display one that draws into memory.
#pragma once

#include <memory>
#include <string>

struct SDL_Window;

namespace engine {

class GraphicsContext {
 public:
  struct Settings {
    std::string title;
    int width = 1334, height = 750;
    // Off: no window, whether there is a display or not. A window that cannot be opened is made this way too.
    bool hasWindow = true;
  };
  // Current on return. None, with a log line, when the system offers no such context.
  static std::unique_ptr<GraphicsContext> Create(const Settings& settings);
  ~GraphicsContext();

  SDL_Window* Window() const { return m_Window; }
  bool HasWindow() const { return m_HasWindow; }
  void Size(int& width, int& height) const;  // in pixels
  void Present();                            // what has been drawn into the window

 private:
  GraphicsContext() = default;
  bool Open(const Settings& settings);
  SDL_Window* m_Window = nullptr;
  void* m_Context = nullptr;
  bool m_HasWindow = false;
};

}  // namespace engine
