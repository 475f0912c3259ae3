// What all players have gathered together in an event, and what it brings them.
#pragma once

#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/event/data/MEventSumpointReward.h"
#include "game/frame/SubScene.h"
#include "game/util/JSON2.h"

namespace game {

// The count of the server.
struct EventTotal {
  std::int64_t m_TotalPoint = 0;
  std::optional<Date> m_TotalPointLastUpdate;

  engine::StepOf<bool> Fetch(int schedule_id);  // a failure changes nothing and is not told
  int RewardsReached(const MEventSchedule::One& schedule) const;
};

class TotalHappinessPointTop : public SubScene {
 public:
  enum class MainExec { NONE = 0, CLOSE = 1, ADD_DIA = 2, HEAL_STAMINA = 3, UPDATE = 4, HOW_TO_PLAY = 5 };

  EventTotal m_Total;  // perhaps newer afterwards

  void SetEvent(const EventTotal& total);  // of TemporaryData::m_SelectEventSchedule
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void InitMain();
  void ShowReward(engine::Node& row, const MEventSumpointReward::One& reward);
  void UpdateTotalPoint();
  Step LoadBackground();
  Step ExecStep();

  Row<MEventSchedule::One> m_EventSchedule;
  Row<MEventList::One> m_EventListOne;
  std::vector<Row<MEventSumpointReward::One>> m_EventSumPointRewardList;  // those that have a row
  MainExec m_MainExec = MainExec::NONE;
  Ref<engine::Node> m_Page;
};

}  // namespace game
