// Tells what a quest has brought in an event: tickets, points, or the rewards that the points have reached.
#pragma once

#include <string>
#include <vector>

#include "game/frame/NamePage.h"
#include "game/util/Table.h"

namespace game {

class QuestReward;
class QuestSkipReward;
struct ConcertScore;
struct MMainQuestAreaOne;

class EventRewardDialog : public NamePage {
 public:
  void SetConcertTicket(int item_id, int item_num, int base_num) {}
  void SetTicketDialogTitle(const std::string& titleText) {}
  void SetEventPoint(int event_id, Row<MMainQuestAreaOne> area, const ConcertScore& score,
                     const QuestReward& reward) {}
  void SetEventReward(int event_id, const QuestReward& reward) {}
  void SetEventReward(int event_id, const QuestSkipReward& reward) {}
  void SetEventReward(int event_id, std::vector<int> rewardIDs) {}
  bool IsFullScreen() const override { return false; }
};

}  // namespace game
