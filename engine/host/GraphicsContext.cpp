#include "engine/host/GraphicsContext.h"

#include <SDL.h>

#include "engine/base/Log.h"

namespace engine {

bool GraphicsContext::Open(const Settings& settings) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  const Uint32 look =
      settings.hasWindow ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
  m_Window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              settings.width, settings.height, SDL_WINDOW_OPENGL | look);
  m_Context = m_Window ? SDL_GL_CreateContext(m_Window) : nullptr;
  if (m_Context) {
    m_HasWindow = settings.hasWindow;
    return true;
  }
  if (m_Window) SDL_DestroyWindow(m_Window);
  m_Window = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return false;
}

std::unique_ptr<GraphicsContext> GraphicsContext::Create(const Settings& settings) {
  std::unique_ptr<GraphicsContext> context(new GraphicsContext);
  if (settings.hasWindow && context->Open(settings)) return context;
  const std::string windowError = settings.hasWindow ? SDL_GetError() : "";
  Settings hidden = settings;
  hidden.hasWindow = false;
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (context->Open(hidden)) {
    if (settings.hasWindow) LogWarning("Without a window: {0}", windowError);
    return context;
  }
  LogError("There is no OpenGL ES 3 to draw with: {0}", SDL_GetError());
  return nullptr;
}

GraphicsContext::~GraphicsContext() {
  if (m_Context) SDL_GL_DeleteContext(m_Context);
  if (!m_Window) return;
  SDL_DestroyWindow(m_Window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void GraphicsContext::Size(int& width, int& height) const {
  SDL_GL_GetDrawableSize(m_Window, &width, &height);
}
void GraphicsContext::Present() {
  SDL_GL_SwapWindow(m_Window);
}

}  // namespace engine
