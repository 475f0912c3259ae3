// Work that would hold up a frame runs on a few background threads; its results come back to the main thread
// at one place of the frame, never in the middle of a callback or a routine's step.
//
//   RunInBackground([bytes] { return Decode(bytes); },          // on another thread, with what it was given
//                   [this](Pixels pixels) { Show(pixels); });   // on the main thread
//
// Both functions are destroyed on the main thread, so they may hold a Ref, which only the second one looks
// at.
#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Living.h"

namespace engine {

namespace worker {

// One piece of work with its two halves.
class Job {
 public:
  virtual ~Job() = default;
  virtual void DoWork() = 0;      // on another thread
  virtual void HandResult() = 0;  // on the main thread, also after the work has thrown
};

void Start(std::unique_ptr<Job> job);

// From any thread: `function` runs on the main thread with the next results.
void HandToMainThread(std::function<void()> function);

// A service with threads of its own (HTTP) takes part in the two questions below.
struct Service {
  void (*handOver)();
  bool (*isIdle)();
  void (*stop)();
};
void Join(const Service& service);

// The frame does this before its input: delivers everything that has arrived, of every service, in the order
// of arrival.
void HandOver();

// For the pilot: whether everything under way has been handed over, except the replies that a test holds
// back.
bool IsIdle();
// Sleeps until there is something to hand over, at most so many seconds of the steady clock. False when none
// came.
bool WaitForResults(double seconds);

// Before the window closes: waits for what runs, and drops it with everything that was to follow.
void Stop();

}  // namespace worker

// Runs `work` in the background, then hands its result to `then`. Work that throws is logged and gives an
// empty result, so `then` always runs.
template <class Work, class Then>
void RunInBackground(Work work, Then then) {
  using Result = std::invoke_result_t<Work&>;
  constexpr bool SILENT = std::is_void_v<Result>;
  struct BothHalves final : worker::Job {
    BothHalves(Work&& first, Then&& second) : work(std::move(first)), then(std::move(second)) {}
    void DoWork() override {
      if constexpr (SILENT) {
        work();
      } else {
        result = work();
      }
    }
    void HandResult() override {
      if constexpr (SILENT) {
        then();
      } else {
        then(std::move(result));
      }
    }
    Work work;
    Then then;
    std::conditional_t<SILENT, char, Result> result{};
  };
  worker::Start(std::make_unique<BothHalves>(std::move(work), std::move(then)));
}

// The same for an object that may go in the meantime: then the result is dropped.
template <class Work, class Then>
void RunInBackground(Living& owner, Work work, Then then) {
  RunInBackground(std::move(work),
                  [owner = Ref<Living>(&owner), then = std::move(then)](auto&&... result) mutable {
                    if (owner) then(std::forward<decltype(result)>(result)...);
                  });
}

}  // namespace engine
