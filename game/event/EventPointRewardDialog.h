// What an event brings: its rewards for points, and those for places in its ranking.
#pragma once

#include "game/event/data/EventPrize.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class UIOCommonButton;

class EventPointRewardDialog : public DialogScene {
 public:
  // The values run from 0 without gaps because m_TabButtons is kept by Tab. A tab inserted in the
  // middle shifts the later ones and must be matched by the buttons' order.
  enum class Tab { POINT = 0, RANKING = 1, RANKING_SSN1 = 2, RANKING_SSN2 = 3, RANKING_SSN3 = 4 };
  // The tab commands follow the order of Tab with an offset of 2: RANKING_SSN1 is 2 and
  // TAB_RANKING1 is 4. Keep both lists in step when one of them grows.
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    TAB_POINT = 2,
    TAB_RANKING = 3,
    TAB_RANKING1 = 4,
    TAB_RANKING2 = 5,
    TAB_RANKING3 = 6
  };

  void SetEvent(Row<MEventSchedule::One> eventSchedule, Tab defaultTab);
  Step Drive() override;

 private:
  using Node = engine::Node;
  struct PointNode {
    explicit PointNode(Node& node) : m_Obj(&node) {}
    Ref<Node> m_Obj;
    int m_Shown = -1;
  };
  struct RankingNode : PointNode {
    using PointNode::PointNode;
    engine::Routine m_ItemFadeCoroutine;
  };

  void InitMain();
  void UpdateTabState();
  Step CreateScroll();
  void SetPointNode(Node& node, const MEventPointRewardOne& reward);
  void SetRankingNode(RankingNode& row, const MEventRankingReward::RankingGroup& tier);
  void ShowItemPage(Node& slots, const std::vector<EventPrize>& items, std::size_t first);
  // Takes the node handle and the items by value, since a coroutine keeps such parameters in its
  // own frame. A reference to the caller's list could dangle once the step is suspended.
  Step UpdateNodeItems(Ref<Node> slots, std::vector<EventPrize> items);

  Row<MEventSchedule::One> m_EventSchedule;
  Row<MEventList::One> m_EventListOne;
  int m_EventPoint = 0;  // when the dialog was opened
  Tab m_Tab = Tab::POINT;
  MainExec m_MainExec = MainExec::NONE;

  Ref<Node> m_Window;
  std::vector<Ref<UIOCommonButton>> m_TabButtons;  // by Tab
  std::vector<Row<MEventPointRewardOne>> m_PointRewardList;
  std::vector<MEventRankingReward::RankingGroup> m_RankingRewardList;
  std::vector<PointNode> m_PointNode;
  std::vector<RankingNode> m_RankingNode;
  UIOScrollViewWrapper m_PointScroll, m_RankingScroll;
};

}  // namespace game
