// The game stays up under a player who touches anything at any time, over a bad connection. The same seed
// gives the same run. docs/architecture.md tells how to start a long one.
#include <cstdlib>

#include "engine/base/Random.h"
#include "engine/base/Worker.h"
#include "engine/device/Files.h"
#include "engine/scene/Frame.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/random/Hands.h"
#include "tests/journeys/random/Watch.h"
#include "tests/journeys/random/Weather.h"

namespace game {
namespace {

struct Outing {
  std::string start;
  int seed = 0;
  int minutes = 0;
  std::vector<std::string> favourites = {};
};

void PrintTo(const Outing& outing, std::ostream* stream) {
  *stream << outing.start << " " << outing.seed << " " << outing.minutes;
}

class RandomPlayTest : public GameVisit, public testing::WithParamInterface<Outing> {
 protected:
  RandomPlayTest() {
    SetTerminalLevel(LogLevel::ERROR);
    MayLack({"no push token yet"});
  }
  ~RandomPlayTest() override { SetTerminalLevel(LogLevel::DEBUG); }

  // The server reads the clock when a request reaches it, so time stands until it has, even for a late reply.
  static void Run(pilot::Journey& journey, int frames) {
    for (; frames > 0 && !frame::IsQuitting(); --frames) {
      while (!http::HaveAllArrived() || !worker::IsIdle()) {
        worker::WaitForResults(0.05);
        worker::HandOver();
      }
      journey.Run();
    }
  }

  // On the same device, as after the game has quit or the system has ended it.
  void StartAgain(pilot::Journey& journey) {
    LogInfo("random: starts the game again");
    scenes::End();
    worker::Stop();
    frame::ForgetQuit();
    Start()();
    journey.Run();
  }

  static void PutAside(double seconds) {
    LogInfo("random: puts the game aside for {0} s", seconds);
    frame::SetPaused(true);
    clock::AdvanceVirtual(seconds);
    frame::SetPaused(false);
  }
};

TEST_P(RandomPlayTest, TheGameStaysUp) {
  constexpr int DEEDS_TO_AN_END = 4000, DEEDS_TO_A_BREAK = 1500;
  static constexpr double BREAKS[] = {60, 3600, 86400};
  const auto& [start, seed, minutes, favourites] = GetParam();
  const std::string name = Format("random-{0}-{1}", start, seed);
  Dice fate(seed), luck(seed + 1'000'000);
  random::Seed(seed);
  const sample::FixedChance chance([&luck](int choices) { return luck.Between(0, choices - 1); });

  pilot::Journey journey(name, Start(start));
  // It outlasts a crash.
  const std::string log = "build/shots/" + name + "/log.txt";
  files::Write(log, "");
  KeepLogIn(log);
  Watch watch(journey, m_World);
  Weather weather(m_World, seed + 2'000'000);
  Hands hands(seed + 3'000'000, favourites, [&journey](int frames) { Run(journey, frames); });
  while (clock::GameSeconds() < minutes * 60.0) {
    weather.Pass();
    hands.Act();
    if (frame::IsQuitting() || fate.OneIn(DEEDS_TO_AN_END)) StartAgain(journey);
    if (fate.OneIn(DEEDS_TO_A_BREAK) && http::IsIdle()) PutAside(fate.Among(BREAKS));
    watch.Look();
  }

  std::cout << name << " saw " << hands.ControlsSeen() << " controls on " << watch.ScreensSeen().size()
            << " screens:";
  for (const std::string& screen : watch.ScreensSeen()) std::cout << " " << screen;
  std::cout << std::endl;
  KeepLogIn("");
}

// RANDOM_PLAY="START SEED MINUTES [FAVOURITE]..." takes the place of the short ones.
std::vector<Outing> Outings() {
  const char* wish = std::getenv("RANDOM_PLAY");
  if (!wish) return {{"new", 1, 12}, {"done", 2, 8}, {"rich", 3, 8}, {"edge", 4, 8}};
  Outing outing;
  std::istringstream words(wish);
  if (!(words >> outing.start >> outing.seed >> outing.minutes)) return {};  // reported as a failure
  for (std::string word; words >> word;) outing.favourites.push_back(word);
  return {outing};
}

INSTANTIATE_TEST_SUITE_P(From, RandomPlayTest, testing::ValuesIn(Outings()));

}  // namespace
}  // namespace game
