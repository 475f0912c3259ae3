// Clock, timer, pool and loggers, which lean on one another.
#include <gtest/gtest.h>

#include <thread>

#include "engine/base/Failures.h"
#include "game/publisher/AccurateTimer.h"
#include "game/publisher/ConsoleLogger.h"
#include "game/publisher/EngineLogger.h"
#include "game/publisher/LoggerExtension.h"
#include "game/publisher/ObjectPool.h"
#include "game/publisher/TaskSchedulers.h"
#include "game/publisher/TimeX.h"

namespace game::publisher {
namespace {

// Collects the tag and text of each admitted line in one string. Write itself asks Admits, so the
// string shows the effect of the level.
struct Memory : LoggerBase {
  void Write(LogLevel level, std::string_view message) override {
    if (Admits(level)) text += Format("{0}:{1};", TagOf(level), message);
  }
  std::string text;
};

TEST(SteeredClock, FollowsTheWallWithoutJumpingBetweenBeats) {
  // Times are in units of 100 nanoseconds.
  constexpr std::int64_t SECOND = 10'000'000, HOUR = 3600 * SECOND;
  SteeredClock clock(100 * HOUR, 0);
  EXPECT_EQ(clock.Now(SECOND), 100 * HOUR + SECOND);
  clock.Beat(99 * HOUR, SECOND);  // somebody set the wall clock back
  // Now follows the wall at once, but Elapsed must not jump: a beat corrects it by 10'000 units at
  // most, which is a millisecond. It is still far ahead at the second beat, which takes off
  // another 10'000.
  EXPECT_EQ(clock.Elapsed(SECOND), SECOND - 10'000);
  EXPECT_EQ(clock.Now(SECOND), 99 * HOUR);
  EXPECT_EQ(clock.Now(2 * SECOND), 99 * HOUR + SECOND);
  clock.Beat(99 * HOUR + SECOND, 2 * SECOND);
  EXPECT_EQ(clock.Elapsed(2 * SECOND), 2 * SECOND - 20'000);
}

TEST(TimeX, NumbersOfDates) {
  const DateTime date(2024, 1, 2, 3, 4, 5, DateKind::UNIVERSAL);
  EXPECT_EQ(DateTimeExtension::ToNumber(date), 202401020304050000);
  EXPECT_EQ(TimeX::ToUnixTimeSeconds(date), 1'704'164'645);
  // The 250 milliseconds are 2'500'000 ticks of 100 nanoseconds.
  EXPECT_EQ(TimeX::FromUnixTimeMilliseconds(1'704'164'645'250).ToUniversal(), date.AddTicks(2'500'000));
}

TEST(AccurateTimer, RunsWhatIsDueInOrderAndSurvivesFailures) {
  std::mutex lock;
  // Actions run on other threads, so both the notes and the check of their number take the lock.
  std::string order;
  const auto note = [&](const char* sign) {
    return [&, sign] {
      const std::lock_guard guard(lock);
      order += sign;
    };
  };
  const auto have = [&](std::size_t count) {
    return TaskExtension::WaitUntil([&, count] {
      const std::lock_guard guard(lock);
      return order.size() >= count;
    });
  };
  // The calls come in the order c, b, a, so "abc" can result only from the delays. The action that
  // throws is due together with a and must not keep it from running.
  AccurateTimer::Schedule(note("c"), 60);
  AccurateTimer::Schedule(note("b"), 30);
  AccurateTimer::Schedule([] { throw std::runtime_error("thrown on purpose"); }, 0);
  AccurateTimer::Schedule(note("a"), 0);
  have(3).wait();
  EXPECT_EQ(order, "abc");

  // One that takes its time holds up no other.
  std::promise<void> release;
  // This action blocks until the promise is kept, which happens only after d has been noted, so d
  // needs a thread of its own.
  AccurateTimer::Execute([&] { release.get_future().wait(); });
  AccurateTimer::Execute(note("d"));
  have(4).wait();
  release.set_value();
  // The blocked action refers to locals of this test, so the test waits for the count of running
  // tasks to fall before it returns.
  TaskExtension::WaitWhile([] { return AccurateTimer::ConcurrentTaskCount() > 1; }).wait();
}

TEST(ObjectPool, GrowsToThePeakAndShrinks) {
  IdleObjects<int> pool;
  auto first = pool.Spawn(), second = pool.Spawn();
  pool.Despawn(first);
  pool.Despawn(second);
  // Two objects were out at the same time, so two are kept; this third one is let go.
  pool.Despawn(std::make_shared<int>());
  EXPECT_EQ(pool.IdleCount(), 2u);
  EXPECT_TRUE(pool.Shrink());
  pool.Despawn(first);
  EXPECT_EQ(pool.IdleCount(), 1u);
  EXPECT_TRUE(pool.Shrink());
  // Shrink tells whether there was anything to give up, and now there is nothing.
  EXPECT_FALSE(pool.Shrink());

  struct Kind {};
  // A reset action may be set once for a type, and the second call throws. Kind is local to this
  // test, so no other pool is affected.
  const auto set = [] { ObjectPool<Kind>::SetResetAction([](Kind&) {}); };
  EXPECT_THROW((set(), set()), std::logic_error);
}

TEST(Loggers, WriteWhatTheirLevelAdmits) {
  const auto logger = std::make_shared<Memory>();
  // Each level from 1 to 4 admits one more kind of line, beginning with errors. Values outside the
  // range, such as 7 and -1, admit nothing, just like 0.
  const std::pair<int, std::string> cases[] = {{0, ""},
                                               {1, "EROR:e;"},
                                               {2, "WARN:w;EROR:e;"},
                                               {7, ""},
                                               {-1, ""},
                                               {3, "INFO:1 i;WARN:w;EROR:e;"},
                                               {4, "DBUG:d;INFO:1 i;WARN:w;EROR:e;"}};
  for (const auto& [level, expected] : cases) {
    logger->text.clear();
    logger->SetLevel(static_cast<LogLevel>(level));
    logger->Debug("d");
    logger->Info("{0} i", 1);
    logger->Warn("w");
    logger->Error("e");
    EXPECT_EQ(logger->text, expected) << level;
  }
}

TEST(Loggers, AddUpAndComeApart) {
  const LoggerPtr null = LoggerBase::NullLogger();
  const auto a = std::make_shared<Memory>(), b = std::make_shared<Memory>();
  const auto front = std::make_shared<InternalLogger>(a);
  EXPECT_EQ(null + null, null);
  // The front already leads to a, so adding a again must not write its lines twice: x arrives once
  // in a and once in b.
  const LoggerPtr both = (LoggerPtr(front) + b) + a;
  // Setting the sum to Debug does not open its members to debug lines.
  both->SetLevel(LogLevel::Debug);
  both->Debug("never passes");
  both->Info("x");
  EXPECT_EQ(a->text + b->text, "INFO:x;INFO:x;");
  (both - a)->Info("y");
  EXPECT_EQ(a->text + b->text, "INFO:x;INFO:x;INFO:y;");
  EXPECT_EQ(both - both, null);
  // A single logger is no sum, and taking it from itself leaves it as it is.
  EXPECT_EQ(LoggerPtr(a) - a, a);
}

TEST(Loggers, TheFrontNamesTheOriginAndTheCauses) {
  // The shared logger belongs to the whole process, so it is kept here and put back at the end.
  const LoggerPtr before = ShareLogger::Instance()->Logger();
  const auto logger = std::make_shared<Memory>();
  ShareLogger::SetInstance(logger);
  EXPECT_EQ(ShareLogger::NamedLogger(""), ShareLogger::Instance());
  EXPECT_EQ(ShareLogger::NamedLogger("net"), ShareLogger::NamedLogger("net"));
  ShareLogger::NamedLogger("net")->Warn("slow");
  EXPECT_EQ(std::exchange(logger->text, ""), "WARN:[net] slow;");

  try {
    try {
      throw std::runtime_error("inner");
    } catch (...) {
      // Wraps the exception being handled in a new one, so the log has a chain to follow: the
      // outer failure first, then its cause.
      std::throw_with_nested(std::logic_error("outer"));
    }
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(ShareLogger::Instance(), "saving", failure);
  }
  EXPECT_TRUE(logger->text.starts_with("EROR:[FoundationTest.TestBody] saving An exception occurs\n"));
  EXPECT_LT(logger->text.find("outer"), logger->text.find("runtime_error, inner"));
  // Both kinds of slash end a folder, and .cppx is not an extension that gets cut off.
  EXPECT_EQ(LoggerHelper::GetFileNameWithoutExtension("a\\b/Name.cppx"), "Name.cppx");
  ShareLogger::SetInstance(before);
}

TEST(Loggers, TheConsoleKeepsTheOrderOfTheCalls) {
  testing::internal::CaptureStdout();
  {
    // Two loggers take turns, so the order must hold across them and not just within one. Both end
    // with the block, before the captured output is read.
    ConsoleLogger first, second;
    for (int i = 0; i < 50; ++i) (i % 2 ? first : second).Info("{0}!", i);
  }
  const std::string text = testing::internal::GetCapturedStdout();
  std::size_t place = 0;
  for (int i = 0; i < 50; ++i) {
    // Each search starts where the last line was found, so a line that came too early is not
    // found.
    place = text.find(Format("] - {0}!\n", i), place);
    ASSERT_NE(place, std::string::npos) << i;
  }
}

TEST(Loggers, TheEnginesLogTakesOverAndTellsOfFailures) {
  const LoggerPtr before = ShareLogger::Instance()->Logger();
  EngineLogger::Initialize();
  ShareLogger::Instance()->Warn("slow");
  // The engine puts its own mark for the level in front of the logger's line.
  EXPECT_TRUE(LastLogLines(1).front().starts_with("warning: [")) << LastLogLines(1).front();
  EXPECT_TRUE(LastLogLines(1).front().ends_with("] [WARN] - slow"));
  std::string heard;
  // The handler receives the message first and the origin second, the reverse of ReportFailure. It
  // refers to a local, so it is removed before the test ends.
  const int listener = EngineLogger::OnException().Add(
      [&](const std::string& message, const std::string& origin) { heard = origin + "|" + message; });
  ReportFailure("a button", "no ticket");
  EngineLogger::OnException().Remove(listener);
  EXPECT_EQ(heard, "a button|no ticket");
  ShareLogger::SetInstance(before);
}

// The threads must be gone before the statics are, wherever the process ends.
TEST(FoundationDeathTest, TheProcessCanEndInTheMiddleOfAnything) {
  // In this style the child process runs the test binary anew instead of going on from a fork,
  // which would lack the threads that the timer and the pool have already started.
  testing::FLAGS_gtest_death_test_style = "threadsafe";
  // An hour is longer than any test may take, so a process that waited for this action at its end
  // would be noticed.
  const auto hang = [] { std::this_thread::sleep_for(std::chrono::hours(1)); };
  // The code 7 sets this ending apart from a crash or an ordinary return.
  const auto end = [] { std::exit(7); };
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"with work to come",
       [&] {
         AccurateTimer::Schedule(hang, 1000);
         ShareLogger::Instance()->Info("a last line");
         end();
       }},
      {"in an action of the timer",
       [&] {
         // Here std::exit runs on the timer's side while the main thread sleeps, so the timer
         // cannot simply wait for its own action to finish.
         AccurateTimer::Schedule(end, 0);
         hang();
       }},
      {"on a thread of the pool",
       [&] {
         AccurateTimer::Execute(end);
         hang();
       }},
      {"while an action hangs",
       [&] {
         AccurateTimer::Execute(hang);
         end();
       }},
      {"with a queue that dies later",
       [&] {
         // Being static, the scheduler is destroyed during std::exit, when its three jobs of 50
         // milliseconds can still be waiting or running.
         static SequentialTaskScheduler scheduler;
         for (int i = 0; i < 3; ++i) {
           scheduler.Add({"short", [] { std::this_thread::sleep_for(std::chrono::milliseconds(50)); }});
         }
         end();
       }},
      {"while somebody waits for what never comes",
       [&] {
         // The returned future is dropped at once, and that must not block, or end would never be
         // reached.
         TaskExtension::WaitUntil([] { return false; });
         end();
       }},
  };
  for (const auto& [name, run] : cases) {
    // Each case ends a child process of its own. The empty pattern accepts whatever it writes to
    // stderr, so only the exit code counts.
    EXPECT_EXIT(run(), testing::ExitedWithCode(7), "") << name;
  }
}

}  // namespace
}  // namespace game::publisher
