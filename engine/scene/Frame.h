// One frame of the game. One thread runs it; the order of its parts is part of what screens rely on.
#pragma once

#include <functional>
#include <string>

namespace engine {

// Services take their turn by registering a function for a part of the frame (ENGINE_IN_FRAME). Those of a
// lower order come first; the components' callbacks of a part have the order 0 and come before others of that
// order.
enum class FramePart {
  HAND_OVER,   // replies, loads and workers' results reach the main thread
  INPUT,       // pointer, key and text events; handlers run here
  FIXED_STEP,  // at least once a frame
  UPDATE,      // start callbacks that are due, then updates
  ROUTINES,    // waiting step routines go on
  ADVANCE,     // animators, skeletons, particles, videos, in this order (0, 10, 20, 30)
  AFTER,       // after-frame callbacks: code has the last word over what animations wrote
  LAYOUT,      // start callbacks and layout that are still due
  DRAW,
  END_OF_FRAME,  // routines that wait for the complete picture
  FREE,          // destroyed objects go; an ordered scene is loaded
};

namespace frame {

void Register(FramePart part, int order, void (*function)());
// All parts of one frame. A virtual clock advances by its length.
void Run(float seconds);
bool IsIn(FramePart part);

// A frame without drawing still does everything but the graphics calls.
void SetDrawing(bool drawing);
bool IsDrawing();

// Runs one callback. What it throws is logged with its origin and ends only this callback.
void Guard(const std::string& origin, const std::function<void()>& callback);

// The application was sent to the background, or came back; lost or regained the keyboard; is about to end.
void SetPaused(bool paused);
void SetFocused(bool focused);
void Quit();  // sets the quitting flag first, then tells everybody
bool IsQuitting();
void ForgetQuit();  // for tests, which start the game many times in one process

}  // namespace frame

#define ENGINE_IN_FRAME(part, order, function)             \
  [[maybe_unused]] static const bool in_frame_##function = \
      (::engine::frame::Register(::engine::FramePart::part, order, &function), true)

}  // namespace engine
