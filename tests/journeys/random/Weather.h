// The random player's connection: fair for long stretches, then slow or broken for a while.
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "sample/server/Server.h"
#include "tests/journeys/random/Dice.h"

namespace game {

class Weather {
 public:
  Weather(sample::Server& server, std::uint64_t seed) : m_Server(server), m_Dice(seed) {}
  ~Weather() { Clear(); }

  void Pass() {
    if (engine::clock::GameSeconds() < m_Until) return;
    Clear();
    const int roll = m_Dice.Between(1, 10);
    if (roll <= 4) {
      Last("fair", m_Dice.Between(20, 90));
    } else if (roll <= 8) {
      Slow();
    } else {
      Break();
    }
  }

 private:
  static constexpr char CALLS[] = "start.php", FILES[] = "/assets/", ALL[] = "/";

  void Clear() {
    m_Server.Mend();
    engine::http::StopHoldingBack();
  }

  void Last(const std::string& kind, double seconds) {
    engine::LogInfo("random: the connection is {0}", kind);
    m_Until = engine::clock::GameSeconds() + seconds;
  }

  void Slow() {
    static constexpr const char* PARTS[] = {CALLS, FILES, ALL, ALL};
    static constexpr double DELAYS[] = {0.1, 0.2, 0.5, 1, 3};
    const char* part = m_Dice.Among(PARTS);
    const double delay = m_Dice.Among(DELAYS);
    engine::http::HoldBack(part, delay);
    Last(engine::Format("late by {0} s for {1}", delay, part), m_Dice.Between(20, 60));
  }

  // Calls go out one by one, so some of them can be lost. Files are fetched side by side: only the loss of
  // all comes out the same way each time.
  void Break() {
    using sample::Fault;
    static constexpr std::pair<Fault, const char*> LOSSES[] = {
        {Fault::DROP, "losing requests"}, {Fault::CUT, "losing replies"}, {Fault::ERROR, "refusing"}};
    constexpr int EVERY_ONE = 1'000'000;
    const auto& [fault, name] = m_Dice.Among(LOSSES);
    const int roll = m_Dice.Between(1, 10);
    if (roll <= 6) {
      const int times = m_Dice.Between(1, 4);
      m_Server.Fail(fault, CALLS, times);
      Last(engine::Format("{0} of {1} calls", name, times), 30);
    } else if (roll <= 9) {
      m_Server.Fail(fault, m_Dice.OneIn(2) ? FILES : ALL, EVERY_ONE);
      Last(name, m_Dice.Between(2, 12));
    } else {
      engine::http::HoldBack(ALL, 2 * engine::http::NO_PROGRESS_LIMIT);
      Last("silent", m_Dice.Between(35, 100));
    }
  }

  sample::Server& m_Server;
  Dice m_Dice;
  double m_Until = 0;
};

}  // namespace game
