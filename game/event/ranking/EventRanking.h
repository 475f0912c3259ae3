// The standings of an event, around the player or around a border between two rewards.
#pragma once

#include <array>
#include <map>
#include <optional>

#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/event/data/RankingBorders.h"
#include "game/frame/SubScene.h"
#include "game/server/calls/EventCalls.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class UIOCommonButton;

class EventRanking : public SubScene {
 public:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    ADD_DIA = 2,
    HEAL_STAMINA = 3,
    REWARD = 4,
    UPDATE = 5,
    TAB_RANKER = 6,
    TAB_MYRANK = 7,
    SSN_TAB_ALL = 8,
    SSN_TAB_SSN1 = 9,
    SSN_TAB_SSN2 = 10,
    SSN_TAB_SSN3 = 11,
    SSN_RANKER_ONOFF = 12,
    PREVIOUS_BORDER,
    NEXT_BORDER,
  };

  // --- EventRanking.cpp: its life, and the lists that it asks for ---

  void SetEvent(int schedule_id);
  int m_MyRank() const { return m_Seasons[0].myRank.value_or(0); }
  Step Drive() override;
  bool IsCommonHeaderActive() const override { return false; }

 protected:
  void SetUp() override { RaiseCameras(); }

 private:
  using Node = engine::Node;
  using Pivot = DBConnect::GetEventRankingListPivot;
  using Standings = DBConnect::GetEventRankingListOne;
  static constexpr int SEASONS = 3;

  // What is known of the whole run (0) or of one of its seasons.
  struct Season {
    std::optional<Standings> aroundMe, aroundBorder, aroundNextBorder;
    int border = 0;  // at which `aroundBorder` was fetched
    std::optional<int> myRank, myPoint;
  };
  struct RankingNode {
    explicit RankingNode(Node& node) : m_Obj(&node) {}
    Ref<Node> m_Obj;
    int m_Shown = -1;
  };

  Step ExecStep(MainExec exec);
  Step RewardStep();
  Step ListStep();
  engine::StepOf<std::optional<Standings>> Fetch(int place);
  Step FetchAroundBorder();
  Step FetchMySeasons();

  // --- EventRankingView.cpp ---

  void InitMain();
  void BindTabs();
  void UpdateTab();
  void UpdateActiveBorder();
  void UpdateSeasonPeriod();
  void UpdateOwnBlock();
  Step ShowList();
  std::string EmptyListText() const;
  void SetRankingNode(Node& node, int index);
  std::optional<Date> SeasonStart() const;
  std::optional<Date> SeasonEnd() const;

  Row<MEventSchedule::One> m_EventSchedule;
  Row<MEventList::One> m_EventList;
  bool m_isSeasonRanking = false;
  Pivot m_Tab = Pivot::MYSELF;
  int m_SsnTab = 0;
  std::array<Season, SEASONS + 1> m_Seasons;
  RankingBorders m_Borders;
  bool m_ActivateNextBorder = false;  // somebody has come that far down
  std::vector<Standings::One> m_RankingList;
  std::optional<Date> m_LastUpdate;
  bool m_RankingUpdate = false;  // the first list is there
  MainExec m_MainExec = MainExec::NONE;

  Ref<Node> m_Layout;
  std::vector<Ref<UIOCommonButton>> m_TabButtons;
  std::vector<RankingNode> m_Nodes;
  UIOScrollViewWrapper m_ScrollV;
};

}  // namespace game
