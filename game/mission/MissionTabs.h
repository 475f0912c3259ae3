// The player's missions as their screen shows them: sorted into tabs, ordered, and counted.
//
// The server decides how far each mission has come; its list replaces the old one as a whole.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "game/mission/data/MMission.h"
#include "game/server/calls/MissionCalls.h"
#include "game/util/Date.h"

namespace game {

class MissionTabs {
 public:
  struct TabID {
    static constexpr int DAILY = 0, MAIN = 1, CHARA = 2, LIMITED = 3, BEGINNER = 4, NUM = 5;
  };

  struct MissionData {
    MissionData(const DBConnect::Mission& mission, const MMission::One& row);

    int Type = 0;  // a DBConnect::MISSION_TYPE
    int MissionID = 0;
    int Progress = 0;
    DBConnect::MISSION_STATE State;  // set to RECEIVED_REWARD when its reward was collected here
    int RemainingTime = 0;           // seconds, at ServerTime
    int SortPriority = 0;
    int SortID = 0;
    std::optional<Date> EventEndDate;
  };
  using List = std::vector<std::shared_ptr<MissionData>>;

  std::array<List, TabID::NUM> MissionLists;
  std::array<int, TabID::NUM> Achieved{};  // collected or not
  std::array<int, TabID::NUM> NewCount{};  // their rewards wait
  Date ServerTime;                         // when the lists were built

  // Missions that the tables do not know are left out.
  void Fill(const std::vector<DBConnect::Mission>& missions);
  List Ordered(int tab) const;  // what can be collected comes first
  int NewTotal() const;

  // Whether the time of a daily or limited mission has run out since the lists were built.
  bool IsRecieveLimitTime(const MissionData* mission) const;
  static std::string RemainingText(int seconds);  // empty below a minute
  static bool IsDisableLimitedTAB();              // until the player has read far enough
};

}  // namespace game
