// The board in the bus shelter: a card's skill road in columns of two panels, and below it what the chosen
// ones cost. It only shows and remembers; CardSceneRoad.cpp decides.
#pragma once

#include <map>
#include <vector>

#include "game/card/growth/AutoScrollData.h"
#include "game/card/growth/PanelButton.h"

namespace game::growth {

class SkillRoadUi : public ObjBase {
 public:
  struct PanelGroup {
    Ref<Node> panelGroup_;
    int topPanelID = 0;
    road::Lines lines;
    std::map<int, PanelButton> panelButton_;       // 1 above, 2 below
    std::map<int, Ref<engine::Image>> lineImage_;  // by line

    int PanelAt(int step) const;  // 0 for none
  };

  // The group and the loader are the scene's.
  SkillRoadUi(Node& tf_, ReserveFuncGroup& reserve, Loader mgr);

  Row<MSkillRoad> mSkillRoad;  // empty for a card without one
  int mSkillRoad_CardID = 0;
  road::PanelIDs selectPanelIDs_;  // in the order in which they were chosen
  int selectPanelID_ = 0;          // the last one touched
  int selectItemID = 0;
  road::Bill bill;  // of the chosen ones
  road::StoryStates StoryStates;
  int focusPaneiNodeID = -1;  // the last column with an opened panel
  std::vector<PanelGroup> panelGroup_;
  AutoScrollData autoScrollData_;
  Ref<engine::ScrollArea> scroll_;
  Ref<Node> nodeParent_;
  Ref<UIOCommonButton> btnOpen;
  std::vector<Ref<Node>> useItems;  // the places for what is needed
  SimpleFunc clickFunc_, holdFunc_, clearFunc_, itemFunc_;

  static road::Walker Walker();  // the card that is being trained, now

  void Init();
  void CreateRoadPanel();
  void Release();
  void SetPanelEnableAll(bool enable);
  bool isItemUse() const override { return !selectPanelIDs_.empty(); }

  void UpdateSelectPanel();
  void UpdateStoryPanel();
  void UpdatePanelState();  // after the card has changed
  void UpdateBill();
  void UpdateDisplayUseNum();
  void CheckOpenBtn();
  std::vector<std::pair<int, int>> LackingItems() const;  // with all that is needed of each
  void SetPanelNum(int open);

  PanelButton* ButtonOf(const road::Panel& panel);

 private:
  // What a layout gathers from panel to panel.
  struct Survey {
    road::Walker card;
    int panels = 0, groups = 0, firstMaestro = -1;
    road::RoadState chain = road::RoadState::UNLOCK;
  };

  void AddGroup(int topPanelID, const road::Lines& lines);
  void LayOut(int number, int step, Survey& survey);
  void ShowLine(const PanelGroup& group, int step, const road::Walker& card) const;
  void ShowPanel(PanelButton& button, const road::Panel& panel, road::RoadState state, bool showsReason);
  void Touch(int pos_id, const SimpleFunc& func);
  bool IsSelected(int panel_id) const;

  ReserveFuncGroup& m_Reserve;
  Loader m_Pictures;
  Ref<Node> m_Parts;
  road::LinkMap dictNode;
  CoinCost useCoinTxt;
  int m_TotalPanels = 0;
};

}  // namespace game::growth
