/*
 * Runs one frame as a fixed sequence of parts, each a list of functions sorted by order. The
 * engine's own services are entered when the table is first used, others come through Register,
 * and Run walks the table from the first part to FREE. While it does so, current names the running
 * part for IsIn; outside a frame it is -1. The pause, focus and quit states stand beside this and
 * tell components when they change.
 */
#include "engine/scene/Frame.h"

#include <algorithm>
#include <array>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Failures.h"
#include "engine/base/Log.h"
#include "engine/base/Step.h"
#include "engine/scene/SceneAccess.h"

namespace engine::frame {
namespace {

constexpr int FIRST = std::numeric_limits<int>::min();

struct Service {
  int order;
  void (*function)();
};

// Other services register before main begins, in any order of their files.
struct Parts {
  // Indexed by the value of the part, so FREE must remain the last one.
  std::array<std::vector<Service>, static_cast<std::size_t>(FramePart::FREE) + 1> services;

  Parts() {
    Add(FramePart::FIXED_STEP, 0, &SceneAccess::RunFixedSteps);
    Add(FramePart::UPDATE, FIRST, &SceneAccess::RunStarts);
    Add(FramePart::UPDATE, 0, &SceneAccess::RunUpdates);
    Add(FramePart::ROUTINES, 0, &routines::Resume);
    Add(FramePart::AFTER, FIRST, &SceneAccess::RunStarts);
    Add(FramePart::AFTER, 0, &SceneAccess::RunAfterFrames);
    Add(FramePart::LAYOUT, FIRST, &SceneAccess::RunStarts);
    Add(FramePart::END_OF_FRAME, 0, &routines::ResumeEndOfFrame);
    Add(FramePart::FREE, 0, &routines::FreeEnded);
    Add(FramePart::FREE, 0, &SceneAccess::FreeDestroyed);
    Add(FramePart::FREE, 0, &SceneAccess::LoadOrdered);
  }
  void Add(FramePart part, int order, void (*function)()) {
    auto& list = services[static_cast<std::size_t>(part)];
    // The upper bound puts a service behind those of equal order. The three of FREE therefore run
    // as listed above, while one with order -5 would go before them.
    const auto place = std::ranges::upper_bound(list, order, {}, &Service::order);
    list.insert(place, {order, function});
  }
};

Parts& AllParts() {
  // Built on first use, so a static initialiser elsewhere can register before this file's own have
  // run.
  static Parts parts;
  return parts;
}

int current = -1;
bool drawing = true;
bool quitting = false;
bool paused = false;
bool focused = true;

}  // namespace

void Register(FramePart part, int order, void (*function)()) {
  AllParts().Add(part, order, function);
}

void Run(float seconds) {
  if (clock::IsVirtual()) clock::AdvanceVirtual(seconds);
  clock::BeginFrame(seconds);
  const auto& parts = AllParts().services;
  for (std::size_t part = 0; part < parts.size(); ++part) {
    current = static_cast<int>(part);
    for (const Service& service : parts[part]) {
      // Each service has its own try, so a failure does not keep the later ones from running.
      try {
        service.function();
      } catch (const std::exception& exception) {
        LogError("a service of the frame failed: {0}", exception.what());
      }
    }
  }
  current = -1;
}

bool IsIn(FramePart part) {
  return current == static_cast<int>(part);
}

void SetDrawing(bool on) {
  drawing = on;
}
bool IsDrawing() {
  return drawing;
}

void Guard(const std::string& origin, const std::function<void()>& callback) {
  try {
    callback();
  } catch (const std::exception& exception) {
    ReportFailure(origin, exception.what());
  } catch (...) {
    ReportFailure(origin, "an unknown error");
  }
}

void SetPaused(bool now) {
  // The state changes before the callbacks run, and setting the same state again tells nobody.
  if (std::exchange(paused, now) == now) return;
  SceneAccess::TellAll("pause callback", [now](Component& component) { component.OnPaused(now); });
}

void SetFocused(bool now) {
  if (std::exchange(focused, now) == now) return;
  SceneAccess::TellAll("focus callback", [now](Component& component) { component.OnFocus(now); });
}

void Quit() {
  // The flag is set first, so a callback that calls Quit returns here at once. Only ForgetQuit
  // lets the callbacks run again.
  if (std::exchange(quitting, true)) return;
  SceneAccess::TellAll("quit callback", [](Component& component) { component.OnQuit(); });
}

void ForgetQuit() {
  quitting = false;
}

bool IsQuitting() {
  return quitting;
}

}  // namespace engine::frame
