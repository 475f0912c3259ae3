#include "engine/host/Host.h"

#include <SDL.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/assets/Resources.h"
#include "engine/audio/SoundOutput.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Worker.h"
#include "engine/device/Device.h"
#include "engine/host/GraphicsContext.h"
#include "engine/host/Screen.h"
#include "engine/host/WindowInput.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif
#endif

namespace engine::host {
namespace {

namespace fs = std::filesystem;
using SteadyClock = std::chrono::steady_clock;

constexpr auto FRAME = std::chrono::duration_cast<SteadyClock::duration>(
    std::chrono::duration<double>(1.0 / clock::FRAMES_PER_SECOND));

constexpr auto LONGEST_WATCH = std::chrono::minutes(20);  // a story that reads itself takes less

constexpr std::string_view UNSEEN = "offscreen";  // the driver whose pictures go nowhere

class MainLoop {
 public:
  MainLoop(GraphicsContext& context, bool isSeen)
      : m_Context(context), m_Input(context.Window()), m_IsSeen(isSeen) {}

  void Run() {
    SteadyClock::time_point last = SteadyClock::now(), due = last + FRAME;
    while (!frame::IsQuitting()) {
      std::this_thread::sleep_until(due);
      TakeEvents();
      KeepScreenOn();
      if (m_Paused) {
        // Nothing is to be done until the system has something to say.
        SDL_WaitEventTimeout(nullptr, 1000);
        last = SteadyClock::now();
        due = last + FRAME;
        continue;
      }
      const SteadyClock::time_point now = SteadyClock::now();
      // A frame that comes late by more than its length is not made good by a short one.
      due = (now - due < FRAME ? due : now) + FRAME;
      frame::Run(std::chrono::duration<float>(now - last).count());
      last = now;
      m_Input.FollowField();
      Show();
    }
  }

 private:
  void TakeEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
      if (event.type == SDL_QUIT) frame::Quit();
      // Keys, the mouse and fingers.
      if (event.type >= SDL_KEYDOWN && event.type < SDL_CLIPBOARDUPDATE) m_LastInput = SteadyClock::now();
      if (event.type == SDL_WINDOWEVENT) TakeWindowEvent(event.window.event);
      m_Input.Take(event);
    }
  }

  // Once nobody plays, the computer may darken and lock it.
  void KeepScreenOn() {
    const bool isWatched = !m_Paused && SteadyClock::now() - m_LastInput < LONGEST_WATCH;
    isWatched ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
  }

  void TakeWindowEvent(Uint8 what) {
    switch (what) {
      case SDL_WINDOWEVENT_FOCUS_LOST:
        m_Input.LoseTouches();
        frame::SetFocused(false);
        break;
      case SDL_WINDOWEVENT_FOCUS_GAINED:
        frame::SetFocused(true);
        break;
      case SDL_WINDOWEVENT_MINIMIZED:
      case SDL_WINDOWEVENT_HIDDEN:
        SetPaused(true);
        break;
      case SDL_WINDOWEVENT_RESTORED:
      case SDL_WINDOWEVENT_SHOWN:
        SetPaused(false);
        break;
      default:
        break;
    }
  }

  void SetPaused(bool paused) {
    if (m_Paused == paused || !m_IsSeen) return;
    m_Paused = paused;
    frame::SetPaused(paused);
    sound::SetPaused(paused);
  }

  void Show() {
    if (!m_IsSeen) return;
    int width = 0, height = 0;
    m_Context.Size(width, height);
    renderer::ShowIn(width, height);
    m_Context.Present();
  }

  GraphicsContext& m_Context;
  WindowInput m_Input;
  const bool m_IsSeen;
  bool m_Paused = false;
  SteadyClock::time_point m_LastInput = SteadyClock::now();
};

// Before the graphics driver is unloaded, whose own leaks would be reported without a name.
void CheckForLeaks() {
#if defined(__has_feature)
#if __has_feature(address_sanitizer)
  __lsan_do_leak_check();
#endif
#endif
}

void SetIcon(SDL_Window* window, const std::string& path) {
  const PicturePtr picture = path.empty() ? nullptr : LoadPicture(path);
  if (!picture) return;
  Pixels pixels = picture->texture->Read();
  SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.bytes.data(), pixels.width, pixels.height, 32,
                                                         pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
  if (icon) SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}

}  // namespace

void FindContent() {
  std::error_code error;
  char* base = SDL_GetBasePath();
  const fs::path starts[] = {base ? fs::path(base) : fs::path(), fs::current_path(error)};
  SDL_free(base);
  resources::ClearRoots();
  for (fs::path folder : starts) {
    for (int level = 0; level < 5 && !folder.empty(); ++level, folder = folder.parent_path()) {
      if (!fs::is_directory(folder / "content", error)) continue;
      // What is written by hand, and what the build makes: pictures, sounds, films.
      resources::AddRoot((folder / "content").string());
      resources::AddRoot((folder / "build/media/content").string());
      return;
    }
  }
  LogError("the folder \"content\" is missing beside the program");
}

bool DrawOffScreen() {
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody would hear of Ctrl+C
  // Never closed: the driver would be unloaded while much still refers to it.
  static const GraphicsContext* context =
      GraphicsContext::Create({.title = "Off screen", .hasWindow = false}).release();
  return context && renderer::Start();
}

void End() {
  scenes::End();
  worker::Stop();
  sound::Close();
}

int Run(const Settings& settings, const std::function<void()>& start) {
  device::Facts().version = settings.version;
  FindContent();
  // Touches and the mouse are told apart, and the input method may show what it offers.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
  // Or task bars and volume controls call the game by the name of its file.
  SDL_SetHint(SDL_HINT_APP_NAME, settings.title.c_str());
  if (!settings.name.empty()) {
    for (const char* variable : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"})
      SDL_setenv(variable, settings.name.c_str(), 0);
  }
  const char* driver = SDL_GetHint(SDL_HINT_VIDEODRIVER);
  const bool mayHide = driver && driver == UNSEEN;
  const std::unique_ptr<GraphicsContext> context = GraphicsContext::Create({.title = settings.title});
  if (!context) return 1;
  // Without a display the system offers windows that nobody can see.
  const bool isSeen = context->HasWindow() && SDL_GetCurrentVideoDriver() != UNSEEN;
  if (!isSeen && !mayHide) {
    LogError("There is no display.");
    return 1;
  }
  if (!renderer::Start()) return 1;
  if (isSeen) {
    const Vec2 size = screen::SizeFor(context->MonitorSize(), renderer::HasCard());
    screen::SetSize(RoundToInt(size.x), RoundToInt(size.y));
    SetIcon(context->Window(), settings.icon);
    context->ShowWindow(size);
  }
  SDL_StopTextInput();
  // Where nobody looks, a picture is drawn only when it is asked for.
  frame::SetDrawing(isSeen);
  sound::Open();
  frame::Guard("the start of the game", start);
  MainLoop(*context, isSeen).Run();
  End();
  renderer::Stop();
  CheckForLeaks();
  return 0;
}

}  // namespace engine::host
