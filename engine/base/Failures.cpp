/*
 * Logs a failure first, then passes it to the one listener, if any, whose own standard exceptions
 * are only logged.
 */
#include "engine/base/Failures.h"

#include <mutex>

#include "engine/base/Log.h"

namespace engine {
namespace {

using Listener = Callable<void(std::string_view, std::string_view)>;

struct Failures {
  std::mutex lock;
  Listener listener;
};
Failures& TheFailures() {
  // Never destroyed, so failures can still be reported while static objects are torn down.
  static Failures& failures = *new Failures;
  return failures;
}

}  // namespace

void ReportFailure(std::string_view origin, std::string_view message) {
  LogError("{0} ended: {1}", origin, message);
  Listener listener;
  {
    const std::lock_guard guard(TheFailures().lock);
    // Copied so that it runs outside the lock; a listener may then report or replace the listener
    // without a deadlock.
    listener = TheFailures().listener;
  }
  try {
    listener(message, origin);
  } catch (const std::exception& failure) {
    LogError("A listener to failures failed: {0}", failure.what());
  }
}

void ListenToFailures(Listener listener) {
  const std::lock_guard guard(TheFailures().lock);
  TheFailures().listener = std::move(listener);
}

}  // namespace engine
