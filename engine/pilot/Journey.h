// Plays a running game through its front door, for tests: finds parts by path, touches them where they stand
// on the screen, types, waits, and takes pictures.
//
//   pilot::Journey journey("first-run", [] { scenes::Load("Root"); });
//   journey.Tap("Title/Start");
//   journey.WaitFor("the home screen", [] { return scenes::Current() == "Home"; });
//   journey.Shot("home");                     // build/shots/first-run/01-home.png
//
// No window is opened and the clock is virtual: a frame lasts a thirtieth of a second whatever it costs.
// Before each one everything under way has been handed over, except replies that the test holds back. Frames
// are drawn only when somebody takes their picture.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>

#include "engine/pilot/PictureDifference.h"
#include "engine/scene/Node.h"

namespace engine::pilot {

// What went wrong, the screen, the running routines and the last log lines.
class JourneyFailure : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

class Journey {
 public:
  static constexpr double PATIENCE = 20;  // virtual seconds, where no other time is given
  static constexpr std::int64_t START =
      1'767'225'600;  // of the device's clock: a Thursday, the first of January

  // `start` runs in a world without scenes.
  Journey(std::string name, const std::function<void()>& start, std::int64_t unixSeconds = START);
  ~Journey();
  Journey(const Journey&) = delete;
  Journey& operator=(const Journey&) = delete;

  // --- Time
  void Run(int frames = 1);
  void Wait(double seconds);
  void WaitFor(const std::string& what, const std::function<bool()>& condition, double seconds = PATIENCE);
  Ref<Node> WaitForPart(const std::string& path, double seconds = PATIENCE);  // until it is shown

  // --- Touches. A part is found by a path that begins anywhere. Each waits until the part can be seen and
  // a finger reaches it; `place` is where, in fractions from its lower left corner.
  void Tap(const std::string& path, Vec2 place = Vec2(0.5f));
  void Hold(const std::string& path, double seconds, Vec2 place = Vec2(0.5f));
  // By so many design units, and slowly enough for a list to follow; then the finger rests and lifts.
  void Drag(const std::string& path, Vec2 way, double seconds = 0.4);
  void TapAt(Vec2 screen);

  // --- Keys
  void Type(const std::string& text);  // into the focused field, which must be there
  void Return();
  void Write(const std::string& path, const std::string& text);  // into this field, and ends it with return
  void Back();

  // --- Pictures
  Pixels Picture();
  std::string Shot(const std::string& name);  // the file
  // Takes one and compares it with a file; a third picture beside the first shows where they differ.
  void Compare(const std::string& name, const std::string& expectedFile, const Tolerance& tolerance = {});

  [[noreturn]] void Fail(const std::string& message);

 private:
  Vec2 Reach(const std::string& path, Vec2 place);
  std::string FileFor(const std::string& name);

  std::string m_Name;
  int m_Shots = 0;
};

// The scene, what is shown on it, and what runs: for messages.
std::string DescribeScreen();

}  // namespace engine::pilot
