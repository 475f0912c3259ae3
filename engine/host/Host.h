// The program around the game: its window, its input and its main loop.
//
//   int main() { return host::Run({.title = "Game"}, [] { scenes::Load("Root"); }); }
//
// The picture takes the monitor's shape and keeps its size; the window may have any and shows it with bars.
// F11 fills the screen. With SDL_VIDEODRIVER=offscreen it runs without a display, at the size of the design.
#pragma once

#include <functional>
#include <string>

namespace engine::host {

struct Settings {
  std::string title;
  std::string name;               // in ASCII, by which the desktop groups and finds its windows
  std::string version = "1.0.0";  // of the application
  std::string icon;               // a built-in picture
};

// Until the window is closed or the game quits. `start` runs once everything is there. Gives what the process
// should return.
int Run(const Settings& settings, const std::function<void()>& start);

// Where the application's own files lie: beside the program or above it. For programs that have no window,
// too.
void FindContent();

// For tests and tools without a window: makes the one context that a process draws with, on the first call.
// False when there is none to be had.
bool DrawOffScreen();

// Ends scenes, background work and sound, in the order in which they lean on one another.
void End();

}  // namespace engine::host
