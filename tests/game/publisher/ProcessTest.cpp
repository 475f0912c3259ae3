// Events, sequences of states, queues of work, and who this device is.
#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/device/Store.h"
#include "engine/host/Host.h"
#include "game/publisher/Concurrency.h"
#include "game/publisher/Event.h"
#include "game/publisher/Loggers.h"
#include "game/publisher/StateProcess.h"
#include "game/publisher/TaskSchedulers.h"
#include "game/publisher/TulUtility.h"

namespace game::publisher {
namespace {

// Keeps the messages in one string, a line for each call, and drops the level, so a test can
// compare the wording and order of what was logged.
struct Memory : LoggerBase {
  void Write(LogLevel, std::string_view message) override { text += std::string(message) + "\n"; }
  std::string text;
};

struct Trip : StateProcess<Trip> {
  std::string log;
};

// A state that takes one frame. When it fails, it throws after that frame and before "out " is
// written, so a log that stops at "in " shows where the run broke off.
struct Stop : Trip::IState {
  explicit Stop(int exit, bool fails = false) : exit(exit), fails(fails) {}
  void OnEnter(Trip& trip) override { trip.log += "in "; }
  Step OnUpdate(Trip* trip) override {
    co_await NextFrame();
    if (fails) throw std::runtime_error("the bus broke down");
    trip->log += "out ";
  }
  int OnExit(Trip&) override { return exit; }
  int exit;
  bool fails;
};

// The listener removes itself in the middle of the first Raise, and the one after it must still be
// heard in that same round. The id is captured by reference because Add returns it only after the
// lambda exists.
TEST(Event, AListenerMayLeaveWhileItHears) {
  Event<> event;
  std::string heard;
  int first = 0;
  first = event.Add([&] {
    heard += "first ";
    event.Remove(first);
  });
  event.Add([&heard] { heard += "second "; });
  event.Raise();
  event.Raise();
  EXPECT_EQ(heard, "first second second ");
}

// Exit code 0 leads on to the next state and any other ends the run, so {0, 5, 0} never enters its
// third stop. A state that throws ends the run as well, with the largest int, 2147483647, as its
// code.
TEST(StateProcess, EndsWithTheFirstCodeThatIsNotNull) {
  const LoggerPtr before = ShareLogger::Instance()->Logger();
  const auto logger = std::make_shared<Memory>();
  // The logger is shared by the whole process, so the earlier one is kept and put back at the end.
  ShareLogger::SetInstance(logger);
  const auto run = [](Trip::StateList stops) {
    Trip trip;
    trip.OnFinish.Add([](int code, Trip& self) { self.log += std::to_string(code); });
    // Drives the coroutine by hand, without a scene or a clock: each Next is one step, until
    // nothing is left to run.
    HandRoutine routine(trip.Start(std::move(stops)));
    while (routine.Next()) {
    }
    EXPECT_FALSE(trip.CurrentState);
    return trip.log;
  };
  // One object may stand in the list several times, as a stop keeps nothing from one visit to the
  // next.
  const auto sound = std::make_shared<Stop>(0);
  EXPECT_EQ(run({sound, sound, sound}), "in out in out in out 0");
  EXPECT_EQ(run({sound, std::make_shared<Stop>(5), sound}), "in out in out 5");
  logger->text.clear();
  EXPECT_EQ(run({sound, std::make_shared<Stop>(0, true), sound}), "in out in 2147483647");
  // The text is cut at the last "An", so the wording of the error report after it is not compared.
  EXPECT_EQ(logger->text.substr(0, logger->text.rfind("An")),
            "[StateProcess.Start] Enter Stop.\n[StateProcess.Start] Exit Stop StatusCode : 0.\n"
            "[StateProcess.Start] Enter Stop.\n[StateProcess.Start] Stop ");
  ShareLogger::SetInstance(before);
  // An empty list is refused by the call to Start itself, before anyone advances a routine.
  EXPECT_THROW(static_cast<void>(Trip().Start({})), std::invalid_argument);
}

// A work that throws still has its follow-up run, hence the "-". The one that hangs is passed over
// after the time limit, so "b" is done while "h" is still missing.
TEST(TaskSchedulers, PassAWorkThatHangs) {
  std::promise<void> release;
  std::mutex lock;
  std::string order;
  // The sign is captured by value, since this parameter is gone when the work runs. The lock is
  // needed because the late work may write while the test reads.
  const auto note = [&](const char* sign) {
    return [&, sign] {
      const std::lock_guard guard(lock);
      order += sign;
    };
  };
  {
    SequentialTaskScheduler scheduler("test", 0, 1);  // a second, the least
    scheduler.Add({"a", note("a"), note("A")});
    scheduler.Add({"broken", [] { throw std::runtime_error("thrown on purpose"); }, note("-")});
    scheduler.Add({"hangs", [&] { release.get_future().wait(); }, note("h")});
    scheduler.Add({"b", note("b")});
  }  // waits until all but the hanging one are done
  EXPECT_EQ(order, "aA-b");
  release.set_value();
  // The work that was passed over still refers to locals of this test, so the test may not return
  // before its follow-up has written "h".
  TaskExtension::WaitUntil([&] {
    const std::lock_guard guard(lock);
    return order.ends_with("h");
  }).wait();
}

// Update runs what was queued when it began. The work added from inside the first one waits for
// the next call, so the count goes 1, then 2, and a work that queues itself again could not keep
// Update from returning.
TEST(TaskSchedulers, RunByHandLeaveWhatCameMeanwhile) {
  int count = 0;
  ManualTaskScheduler scheduler;
  scheduler.Add({"first", [&] {
                   ++count;
                   scheduler.Add({"second", [&] { ++count; }});
                 }});
  scheduler.Update();
  EXPECT_EQ(count, 1);
  scheduler.Update();
  EXPECT_EQ(count, 2);
}

TEST(TaskSchedulers, AreWatchedWhileTheyLive) {
  std::string slow;
  const int listener =
      TaskSchedulerHelper::OnTaskOverTime().Add([&](const std::string& scheduler, const std::string& work,
                                                    int, int) { slow = scheduler + " " + work; });
  // Keeps the address beyond the scheduler's life. It is only compared afterwards, to see that the
  // destructor took the scheduler off the list.
  TaskSchedulerBase* place = nullptr;
  {
    ManualTaskScheduler scheduler(1);
    place = &scheduler;
    EXPECT_TRUE(TaskSchedulerHelper::TaskSchedulers().Contains(place));
    std::string running;
    scheduler.Add({"quick", [&] { running = scheduler.LastExecuteAction(); }});
    scheduler.Add({"broken", [] { throw std::runtime_error("thrown on purpose"); }});
    scheduler.Update();
    EXPECT_EQ(running, "quick");
    // The name is cleared after a run, even when the last work threw.
    EXPECT_EQ(scheduler.LastExecuteAction(), "");
    scheduler.Add({"long", [] { std::this_thread::sleep_for(std::chrono::milliseconds(5)); }});
  }  // runs what is left
  EXPECT_EQ(slow, "ManualTaskScheduler long");
  EXPECT_FALSE(TaskSchedulerHelper::TaskSchedulers().Contains(place));
  // The listener writes to a local string and the event outlives this test, so it has to be taken
  // off here.
  TaskSchedulerHelper::OnTaskOverTime().Remove(listener);
}

TEST(TulUtility, TheDeviceKeepsItsId) {
  const std::string home =
      (std::filesystem::temp_directory_path() / ("id-" + std::to_string(getpid()))).string();
  files::SetHome(home);
  host::FindContent();
  std::string& platform = device::Facts().uniqueId;
  // With "n/a" as the platform's id, the utility has to make up one of its own: 14 characters,
  // "0000", a dot, then 16 more that end in a capital letter, 35 in all.
  const std::string before = std::exchange(platform, "n/a");

  const std::string id = TulUtility::DeviceId();
  ASSERT_EQ(id.size(), 35u);
  EXPECT_TRUE(id[18] == '.' && id.substr(14, 4) == "0000" && id.back() >= 'A' && id.back() <= 'Z') << id;
  store::Restore();  // a new start
  EXPECT_EQ(TulUtility::DeviceId(), id);
  // The id survives a restart through the store, but does not stand there in plain text.
  EXPECT_EQ(store::Text("DeviceId").find(id), std::string::npos);

  // A real platform id goes before the stored one, whatever the store holds by then.
  platform = "phone";
  store::SetText("DeviceId", "altered");
  EXPECT_EQ(TulUtility::DeviceId(), "phone");
  platform = before;
  std::filesystem::remove_all(home);

  EXPECT_EQ(TulUtility::EncryptDES("").size(), 12u);
  EXPECT_EQ(TulUtility::DecryptDES(TulUtility::EncryptDES("晚安")), "晚安");
  // Codes without a visible sign, such as 10, 127, 129 and 173, give a dot. Larger values wrap at
  // 256: 321 - 256 = 65, which is "A".
  const std::pair<int, std::string> symbols[] = {{128, "€"}, {129, "."}, {159, "Ÿ"}, {173, "."},
                                                 {233, "é"}, {321, "A"}, {127, "."}, {10, "."}};
  for (const auto& [value, symbol] : symbols) EXPECT_EQ(StringHelper::GetAsciiSymbol(value), symbol) << value;
}

}  // namespace
}  // namespace game::publisher
