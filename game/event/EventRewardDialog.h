// Tells what a quest has brought in an event: tickets, points, or the rewards that the points have reached.
// Whoever opens it makes one of the Set calls, then drives it. It only shows: all is the player's already.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "game/player/QuestReward.h"
#include "game/ui/DialogScene.h"
#include "game/ui/RewardRow.h"
#include "game/ui/UIOScrollViewWrapper.h"
#include "game/util/Table.h"

namespace game {

class QuestSkipReward;
struct ConcertScore;
struct MEventPointRewardOne;
struct MMainQuestAreaOne;

class EventRewardDialog : public DialogScene {
 public:
  enum class RewardType { CONCERT_TICKET, EVENT_POINT, EVENT_REWARD };
  static constexpr std::size_t NUM_REWARD_LIST = 4;  // so many rewards share one window

  struct RewardInfo {
    int Type = 0;  // an ItemType; 0 for what no table knows
    std::string name;
    int number = 0;
    int id = 0;
  };

  void SetConcertTicket(int item_id, int item_num, int base_num);
  void SetTicketDialogTitle(const std::string& titleText);
  void SetEventPoint(int event_id, Row<MMainQuestAreaOne> area, const ConcertScore& score,
                     const QuestReward& reward);
  void SetEventReward(int event_id, const QuestReward& reward);
  void SetEventReward(int event_id, const QuestSkipReward& reward);
  void SetEventReward(int event_id, std::vector<int> rewardIDs);
  Step Drive() override;

  // Of a reward that is one card of several: the player's choice, or the other one. 0 when there is none.
  static int SelectedCard(int event_id, const MEventPointRewardOne& one);
  static std::vector<RewardInfo> SetRewardInfo(int event_id, const std::vector<int>& rewardIDs);

 protected:
  void SetUp() override;

 private:
  using Reward = Row<MEventPointRewardOne>;

  using ResultList = RewardRow;

  std::string PointName() const;
  int ExpectedPoints() const;
  Ref<engine::Node> Window(std::string_view name) const;
  Ref<engine::Node> RewardWindow(std::string_view name, const Reward& one) const;
  Ref<engine::RawImage> EmptyIcon(engine::Node& window, std::string_view path = "Icon/Picture");
  Step WindowStep(Ref<engine::Node> window);

  Step ConcertTicketStep();
  Step EventPointStep(QuestRewardItem points);
  Step EventRewardStep(Reward one);
  Step EventRewardItemGetStep(Reward one);
  Step EventRewardAvatarGetStep(Reward one);
  Step EventRewardCoinGetStep(Reward one);
  Step EventRewardCardGetStep(Reward one, bool isSelectable);
  Step EventRewardListStep();

  RewardType m_RewardType = RewardType::CONCERT_TICKET;
  int m_ItemID = 0, m_ItemNum = 0;
  int m_ItemBaseNum = 0;  // tickets without any boost
  int m_EventID = 0;
  Row<MMainQuestAreaOne> m_MainQuestArea;
  int m_TotalRank = 0;
  QuestReward m_Reward;
  std::vector<int> m_RewardList;
  std::vector<RewardInfo> rewardInfo;
  std::vector<ResultList> resultList;
  UIOScrollViewWrapper m_ScrollV;
};

}  // namespace game
