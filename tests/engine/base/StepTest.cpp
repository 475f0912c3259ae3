/*
 * Runs coroutines frame by frame and compares the text they leave in one shared trace. Tests start
 * routines on two hosts, root and screen, let frames pass and take the trace, which empties it, so
 * an expectation covers only what happened since the last one. Marks with ~ come from Local's
 * destructor and show when a coroutine's frame is freed, relative to the other entries. After each
 * test the scenes end, and no routine may be left.
 */
#include "engine/base/Step.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

// Teardown may still add marks here, so SetUp clears it before the next test.
std::string trace;

// Tells when a routine's locals are freed.
struct Local {
  std::string name;
  explicit Local(std::string text) : name(std::move(text)) {}
  // Emptying the source keeps a moved-from Local silent, so a name handed into a coroutine is
  // reported once.
  Local(Local&& other) noexcept : name(std::exchange(other.name, {})) {}
  ~Local() {
    if (!name.empty()) trace += "~" + name + " ";
  }
};

class Host : public Component {
 public:
  Step Wait(std::string name, int frames) {
    const Local local(name);
    // With 0 frames there is no wait, and the routine finishes inside the call that starts it.
    for (int i = 0; i < frames; ++i) co_await NextFrame();
    trace += name + " ";
  }
  Step Outer(Ref<Host> inner) {
    const Local local("outer");
    co_await inner->Wait("inner", 3);
    trace += "outer ";
  }
  // After Destroy the body touches only the global trace and nothing of its own object.
  Step EndSelf() {
    Destroy(GetNode());
    trace += "released ";
    co_return;
  }
  // Takes the step by value, so the awaited coroutine lives in this one's frame.
  Step Await(Step step) {
    co_await std::move(step);
    trace += "went on ";
  }
};

// A free function, so unlike Host's methods it is tied to no object.
Step Plain(std::string name, int frames) {
  for (int i = 0; i < frames; ++i) co_await NextFrame();
  trace += name + " ";
}

class StepTest : public testing::Test {
 protected:
  void SetUp() override {
    // From a virtual zero, waits in seconds depend only on the frames a test runs.
    clock::UseVirtual(0);
    trace.clear();
    m_Root = Node::Create("root")->Add<Host>();
    m_Screen = Node::Create("screen")->Add<Host>();
  }
  void TearDown() override {
    scenes::End();
    // Holds also for routines that wait forever or whose waiter was never resumed.
    EXPECT_EQ(routines::Count(), 0u);
    ListenToLog({});
  }
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) frame::Run(1.0f / 30);
  }
  static std::string Take() { return std::exchange(trace, {}); }

  Ref<Host> m_Root, m_Screen;
};

TEST_F(StepTest, RunsAtOnceAndItsWaiterGoesOnInTheSameFrame) {
  // The screen comes as a parameter, not a capture: parameters are copied into the coroutine's
  // frame, while captures would stay in the lambda, which dies at the end of this statement.
  m_Root->StartRoutine([](Ref<Host> screen) -> Step {
    co_await Plain("a", 0);
    co_await screen->Wait("b", 1);
    co_await Plain("c", 0);
    const int number = co_await []() -> StepOf<int> {
      co_await Seconds(0.1);
      co_return 7;
    }();
    trace += std::to_string(number) + " ";
  }(m_Screen));
  m_Root->StartRoutine(Plain("other", 1));
  EXPECT_EQ(Take(), "a ");
  Frames(1);
  EXPECT_EQ(Take(), "b ~b c other ");
  // The wait of 0.1 seconds began in the first frame, at 1/30. It ends at 4/30, so two frames pass
  // in silence and the next one brings the 7.
  Frames(2);
  EXPECT_EQ(Take(), "");
  Frames(1);
  EXPECT_EQ(Take(), "7 ");
}

TEST_F(StepTest, AMadeRoutineIsAValueThatNeedNotRun) {
  {
    const Step stored = [](Local) -> Step {
      trace += "ran ";
      co_return;
    }(Local("argument"));
    // The temporary is gone by now, but its name moved into the coroutine's frame. The frame is
    // freed with the unused step, and "ran" never appears.
    EXPECT_EQ(trace.find("~argument"), std::string::npos);
  }
  EXPECT_EQ(Take(), "~argument ");
}

TEST_F(StepTest, EndsWithTheObjectItIsAMethodOfAtEveryLevel) {
  // On the root, in a plain function, below a method of the screen.
  Routine routine = m_Root->StartRoutine([](Ref<Host> screen) -> Step {
    const Local local("root");
    co_await screen->Outer(screen);
    trace += "root ";
  }(m_Screen));
  Frames(1);
  // Destroying the object does not unwind the chain at once: the handle still runs until the next
  // frame. Then the frames are freed from the inside out, and even the part on the living root
  // does not go on.
  Destroy(m_Screen->GetNode());
  EXPECT_TRUE(routine.IsRunning());
  Frames(1);
  EXPECT_EQ(Take(), "~inner ~outer ~root ");
  EXPECT_FALSE(routine.IsRunning());
}

TEST_F(StepTest, ARoutineThatReleasesItsOwnObjectEndsNormallyForItsWaiter) {
  m_Root->StartRoutine([](Ref<Host> screen) -> Step {
    // The awaited method reaches its end, and its waiter belongs to the root, which still lives,
    // so the waiter goes on.
    co_await screen->EndSelf();
    trace += "filter off ";
  }(m_Screen));
  EXPECT_EQ(Take(), "released filter off ");
}

TEST_F(StepTest, NobodyGoesOnWhomTheAwaitedRoutineHasReleased) {
  // Here the waiter is the screen's own method. The awaited lambda destroys the screen, so "went
  // on" is never written and the routine is over before any frame.
  const Routine routine = m_Root->StartRoutine(m_Screen->Await([](Ref<Host> screen) -> Step {
    Destroy(screen->GetNode());
    trace += "released ";
    co_return;
  }(m_Screen)));
  EXPECT_EQ(Take(), "released ");
  EXPECT_FALSE(routine.IsRunning());
}

TEST_F(StepTest, HidingEndsWhatWasStartedThereButNotWhatOthersAwait) {
  // These two are crossed: a root method started on the screen, and a screen method started on the
  // root. Only the host that started a routine counts when it is hidden.
  m_Screen->StartRoutine(m_Root->Wait("started", 2));
  m_Root->StartRoutine(m_Screen->Wait("awaited", 2));
  m_Screen->GetNode()->SetActive(false);
  // An inactive host does not even run the part before the first wait; otherwise "refused" would
  // be in the trace.
  EXPECT_FALSE(m_Screen->StartRoutine(Plain("refused", 0)).IsRunning());
  m_Screen->GetNode()->SetActive(true);
  Frames(3);
  EXPECT_EQ(Take(), "~started awaited ~awaited ");
}

TEST_F(StepTest, HandlesStopAndAreAwaited) {
  Routine first = m_Root->StartRoutine(m_Root->Wait("first", 5));
  const auto waitFor = [](Routine routine, std::string name) -> Step {
    co_await routine;
    trace += name + " ";
  };
  Routine before = m_Root->StartRoutine(waitFor(first, "before"));
  first.Stop();
  // Stopping twice is harmless: the frame is freed once, by the first call.
  first.Stop();
  EXPECT_EQ(Take(), "~first ");
  m_Root->StartRoutine(waitFor(first, "after"));  // goes on at once
  // An empty handle counts as one that has ended.
  m_Root->StartRoutine(waitFor(Routine(), "none"));
  EXPECT_EQ(Take(), "after none ");
  // A waiter already suspended on a routine when it is stopped is not woken, unlike "after", which
  // came to it later.
  Frames(3);
  EXPECT_TRUE(before.IsRunning());  // never resumes

  Routine second = m_Root->StartRoutine(m_Root->Wait("second", 1));
  Routine waiter = m_Root->StartRoutine(waitFor(second, "waiter"));
  waiter.Stop();  // leaves alone whose handle it waited for
  m_Root->StartRoutine(waitFor(second, "third"));
  m_Root->StartRoutine(Plain("last", 1));
  Frames(1);
  EXPECT_EQ(Take(), "second ~second third last ");
}

TEST_F(StepTest, StoppedFromInsideItRunsOnToItsNextWait) {
  // Static, so that the lambda can reach it without a capture.
  static Routine self;
  for (const bool waits : {true, false}) {
    // The handle is assigned only after StartRoutine returns, so the body must wait a frame before
    // it uses self.
    self = m_Root->StartRoutine([](bool again) -> Step {
      const Local local("frame");
      co_await NextFrame();
      self.Stop();
      trace += "still ";
      // Stop does not interrupt running code. With another wait the routine ends there and
      // "returned" is missing; without one it reaches its end.
      if (again) co_await NextFrame();
      trace += "returned ";
    }(waits));
    Frames(3);
    EXPECT_EQ(Take(), waits ? "still ~frame " : "still returned ~frame ");
  }
  // The test of a condition may end its own routine as well.
  m_Screen->StartRoutine([](Ref<Host> screen) -> Step {
    const Local local("tested");
    co_await Until([screen, number = 0]() mutable {
      // The second test destroys the screen, and a third would return true. "wrong" would appear
      // if the condition were still tested after its owner is gone.
      if (++number == 2) Destroy(screen->GetNode());
      return number > 2;
    });
    trace += "wrong ";
  }(m_Screen));
  Frames(3);
  EXPECT_EQ(Take(), "~tested ");
}

TEST_F(StepTest, ErrorsReachTheWaiterFirstAndElseEndTheChain) {
  std::vector<std::string> lines;
  ListenToLog([&lines](LogLevel, std::string_view line) { lines.emplace_back(line); });
  const auto fail = []() -> Step {
    const Local local("failing");
    co_await NextFrame();
    throw std::runtime_error("no ticket");
  };
  const auto call = [](Step step, bool catches) -> Step {
    try {
      co_await std::move(step);
    } catch (const std::runtime_error&) {
      // Passes the error on to the next waiter outwards.
      if (!catches) throw;
      trace += "caught ";
    }
  };
  m_Root->StartRoutine(call(call(fail(), false), true));
  // Nobody catches this one, so the chain ends with one log line that names the component and its
  // node. "next" shows that the other routines of the frame still run.
  m_Root->StartRoutine(call(call(fail(), false), false));
  m_Root->StartRoutine(Plain("next", 1));
  Frames(1);
  EXPECT_EQ(Take(), "~failing caught ~failing next ");
  EXPECT_THAT(lines, testing::ElementsAre("a routine of Host on root ended: no ticket"));
}

// At 100,000 levels, finishing or freeing one coroutine inside another's call would exhaust the
// stack. The three runs cover resuming after a wait, freeing by Stop, and running through without
// any wait.
TEST_F(StepTest, NestingNeedsNoStack) {
  struct Deep {
    static Step Go(int levels, bool waits) {
      if (levels > 0)
        co_await Go(levels - 1, waits);
      else if (waits)
        co_await NextFrame();
      // Deeper levels finish first, so the marks come as 0, 50000, 100000.
      if (levels % 50'000 == 0) trace += std::to_string(levels) + " ";
    }
  };
  m_Root->StartRoutine(Deep::Go(100'000, true));
  Frames(1);
  EXPECT_EQ(Take(), "0 50000 100000 ");
  Routine freed = m_Root->StartRoutine(Deep::Go(100'000, true));
  freed.Stop();
  m_Root->StartRoutine(Deep::Go(100'000, false));
  EXPECT_EQ(Take(), "0 50000 100000 ");
}

TEST_F(StepTest, WaitsEndInTheirPartOfTheFrame) {
  m_Root->StartRoutine([]() -> Step {
    co_await EndOfFrame();
    trace += frame::IsIn(FramePart::END_OF_FRAME) ? "complete " : "wrong ";
    co_await EndOfFrame();
    trace += "next ";
    co_await Seconds(0);
    trace += frame::IsIn(FramePart::ROUTINES) ? "routines " : "wrong ";
    co_await Until([] { return true; });
    trace += "at once ";
    co_await RealSeconds(0.05);
    trace += "real ";
    co_await Forever();
    trace += "wrong ";
  }());
  // One entry per frame. Seconds(0) still waits for the next frame's routine part, whereas a
  // condition that already holds costs no frame. At 1/30 second a frame, 0.05 real seconds take
  // two, hence the empty fourth entry.
  const char* expected[] = {"complete ", "next ", "routines at once ", "", "real ", ""};
  for (const char* part : expected) {
    Frames(1);
    EXPECT_EQ(Take(), part);
  }
}

TEST_F(StepTest, SteppedByHandItPassesErrorsOn) {
  HandRoutine routine([]() -> Step {
    co_await Plain("inner", 1);
    co_await Until([] { return false; });
    throw std::runtime_error("over");
  }());
  EXPECT_TRUE(routine.Next());
  EXPECT_FALSE(routine.IsWaitOver());
  // Next goes on whether or not the wait is over: no frame has run, and the condition below never
  // holds. It returns false once nothing is left to run.
  EXPECT_TRUE(routine.Next());
  EXPECT_FALSE(routine.IsWaitOver());
  EXPECT_THROW(routine.Next(), std::runtime_error);
  EXPECT_FALSE(routine.IsWaiting());
  EXPECT_FALSE(routine.Next());
}

}  // namespace
}  // namespace engine
