// The menus that the player may start, and those that open next.
#pragma once

#include "game/practice/views/BaseView.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// A badge for each kind of campaign that runs.
class FreePracticeCampaignLabel : public engine::Component {
 public:
  void SetActive(const engine::OrderedMap<FreePracticeData::CampaignType, bool>& running);
};

class FreePractice::SelectView : public BaseView {
 public:
  SelectView(FreePractice& parent, engine::Node& root);

  void Init() override;
  void Term() override { _scrollWrapper.Release(); }
  void ApplySettings();  // of the order: saves them, and shows the list by them

 private:
  struct ScrollNode {
    explicit ScrollNode(engine::Node& row) : node(&row) {}
    Ref<engine::Node> node;
  };

  void UpdatePracticeIDList();
  void Fill(engine::Node& row, const MFreePracticeMenu::One& menu);
  void ShowSelectedMenu();

  UIOScrollViewWrapper _scrollWrapper;
  std::vector<ScrollNode> _nodeList;
  std::vector<Row<MFreePracticeMenu::One>> _menus;
};

}  // namespace game
