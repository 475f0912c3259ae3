/*
 * Builds the tabs from the server's list and answers questions about them. Fill joins each mission
 * with its table row, puts it into a tab and counts it; Ordered then gives a sorted list for
 * display. Time limits are measured from ServerTime, which Fill sets, so Fill must run before
 * IsRecieveLimitTime can mean anything.
 */
#include "game/mission/MissionTabs.h"

#include <numeric>
#include <tuple>

#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using State = DBConnect::MISSION_STATE;
using Type = DBConnect::MISSION_TYPE;

int TabOf(int type) {
  using TabID = MissionTabs::TabID;
  switch (static_cast<Type>(type)) {
    case Type::LIMITED:
      return TabID::LIMITED;
    case Type::BEGINNER:
      return TabID::BEGINNER;
    case Type::MAIN:
      return TabID::MAIN;
    case Type::CHARA:
      return TabID::CHARA;
    default:
      // Daily missions land here, and so does a type that has no case above.
      return TabID::DAILY;
  }
}

int PriorityOf(State state) {
  switch (state) {
    case State::UNACHIEVED:
      return 1;
    case State::RECEIVED_REWARD:
      return 2;
    case State::UNRECEIVED_REWARD:
      return 3;
    case State::UNACHIEVED_EXPIRED:
      return 4;
    default:
      // ACHIEVED has no case and gets 0, the smallest value, which puts collectable rewards on
      // top.
      return 0;
  }
}

auto OrderOf(const std::shared_ptr<MissionTabs::MissionData>& mission) {
  // A mission without an end date counts as 0 and so comes before dated ones with the same
  // priority and SortID. MissionID settles what is still equal.
  const std::int64_t end = mission->EventEndDate ? mission->EventEndDate->Tick() : 0;
  return std::tuple(mission->SortPriority, mission->SortID, end, mission->MissionID);
}

}  // namespace

// SortPriority is worked out from State, so State must stay declared before it in the struct. A
// later change of State does not move the mission by itself.
MissionTabs::MissionData::MissionData(const DBConnect::Mission& mission, const MMission::One& row)
    : Type(mission.type),
      MissionID(mission.miid),
      Progress(mission.prg),
      State(static_cast<DBConnect::MISSION_STATE>(mission.stat)),
      RemainingTime(mission.rest),
      SortPriority(PriorityOf(State)),
      SortID(row.sort_id),
      EventEndDate(row.event_end_date) {}

void MissionTabs::Fill(const std::vector<DBConnect::Mission>& missions) {
  *this = {};
  ServerTime = Util::SvrDate();
  for (const DBConnect::Mission& mission : missions) {
    const Row<MMission::One> row = MasterData::Find(&MasterData::mMission, mission.miid);
    if (!row) {
      LogWarning("No table knows mission {0}", mission.miid);
      continue;
    }
    const int tab = TabOf(mission.type);
    const auto data = std::make_shared<MissionData>(mission, *row);
    MissionLists[tab].push_back(data);
    // Achieved includes rewards already collected, NewCount only those still waiting: one ACHIEVED
    // and two RECEIVED_REWARD missions give 3 and 1.
    if (data->State == State::ACHIEVED || data->State == State::RECEIVED_REWARD) ++Achieved[tab];
    if (data->State == State::ACHIEVED) ++NewCount[tab];
  }
}

auto MissionTabs::Ordered(int tab) const -> List {
  // Copies the pointers, not the missions: the tab keeps its own order, but a change to an entry
  // is seen through both lists. A tab out of range throws.
  List missions = MissionLists.at(tab);
  std::ranges::stable_sort(missions, {}, OrderOf);
  return missions;
}

int MissionTabs::NewTotal() const {
  return std::accumulate(NewCount.begin(), NewCount.end(), 0);
}

bool MissionTabs::IsRecieveLimitTime(const MissionData* mission) const {
  if (!mission) return false;
  const auto type = static_cast<DBConnect::MISSION_TYPE>(mission->Type);
  if (type != Type::DAILY && type != Type::LIMITED) return false;
  // RemainingTime was true at ServerTime, so it is compared with the seconds passed since. With 60
  // left, the mission still counts as running after 60 seconds and as over after 61.
  return mission->RemainingTime < Util::SvrDate().SubSecond(ServerTime);
}

std::string MissionTabs::RemainingText(int seconds) {
  std::string text;
  const auto add = [&](const std::string& pattern, int number) {
    if (number > 0) text += Format(pattern, number);
  };
  // Parts that are 0 are left out. 93780 seconds give 1 day, 2 hours and 3 minutes, while 3600
  // give the hour alone.
  add(STR_TABLE::SYS_FMT_DAY(), seconds / Date::DAY);
  add(STR_TABLE::SYS_FMT_HOUR(), seconds % Date::DAY / Date::HOUR);
  add(STR_TABLE::SYS_FMT_MINUTE(), seconds % Date::HOUR / Date::MINUTE);
  return text.empty() ? text : STR_TABLE::SYS_TXT_ATO() + text;
}

bool MissionTabs::IsDisableLimitedTAB() {
  return !UserData::Get()->IsReadStory(Tutorial::Story::MAIN_1_14);
}

}  // namespace game
