/*
 * Puts the same sleeping work, Heavy, into different places to compare them: directly in OnStart,
 * or behind RunInBackground. Components 4, 6 and 8 differ only in the text they pass to Measure,
 * the routine that waits and logs. Components 7 and 9 start their work and ignore its end.
 */
#include "game/util/ThreadTrials.h"

#include <chrono>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Worker.h"

namespace game {
namespace {

void LogTime(const char* moment) {
  LogInfo("[{0}] {1}", moment, clock::RealSeconds());
}

std::string Heavy(int seconds, const char* result) {
  std::this_thread::sleep_for(std::chrono::seconds(seconds));
  return result;
}

Step Measure(const char* result) {
  LogTime("Before");
  // Shared between the routine and the callback, so the string lives as long as either of them
  // still holds it.
  const auto returned = std::make_shared<std::string>();
  RunInBackground([result] { return Heavy(1, result); },
                  [returned](std::string text) { *returned = std::move(text); });
  // An empty string means "not yet", so `result` must not be empty or the wait would never end.
  co_await Until([returned] { return !returned->empty(); });
  LogInfo("{0}", *returned);
  LogTime("After");
}

}  // namespace

void UtillThread3::OnStart() {
  LogTime("Before");
  LogInfo("{0}", Heavy(1, "Complete3"));
  LogTime("After");
}

void UtillThread4::OnStart() {
  StartRoutine(Measure("Complete4"));
}
void UtillThread6::OnStart() {
  StartRoutine(Measure("Complete6"));
}
void UtillThread8::OnStart() {
  StartRoutine(Measure("Complete8"));
}

void UtillThread7::OnStart() {
  LogTime("Before");
  RunInBackground([] { return Heavy(10, "Complete7"); }, [](const std::string&) {});
}
void UtillThread7::OnDestroyed() {
  LogInfo("[UtillThread7_dispose] ");
}

void UtillThread9::OnStart() {
  RunInBackground(
      [] {
        worker::HandToMainThread([] {});
        Heavy(1, "");
      },
      [] {});
}

ENGINE_COMPONENT(UtillThread3);
ENGINE_COMPONENT(UtillThread4);
ENGINE_COMPONENT(UtillThread6);
ENGINE_COMPONENT(UtillThread7);
ENGINE_COMPONENT(UtillThread8);
ENGINE_COMPONENT(UtillThread9);

}  // namespace game
