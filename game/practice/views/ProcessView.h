// A practice that runs, with the items that shorten it; and one whose time is up.
#pragma once

#include "game/practice/data/PracticeRules.h"
#include "game/practice/views/BaseView.h"

namespace game {

class FreePractice::ProcessView : public BaseView {
 public:
  ProcessView(FreePractice& parent, engine::Node& root);

  void Init() override;
  void Update() override;
  engine::OrderedMap<int, int> GetUseItem() const { return _nodeGroup.GetUseItem(); }
  void InitUseItem();  // nothing is picked, and the bag is counted anew

 private:
  using NumberPickerNode = NumberPickerNodeGroup::NumberPickerNode;

  void BindPicker(int index);
  void UpdatePicker(int index);
  void UpdateTime();
  void ShowGauges(float spent, float expected, bool isFull);
  void ShowAreas(bool showsTime, bool showsControls);

  NumberPickerNodeGroup _nodeGroup;
  std::vector<Ref<engine::Node>> _nodeTfList;
  Ref<UIOCommonButton> _resetButton, _skipButton;
};

class FreePractice::EndView : public BaseView {
 public:
  EndView(FreePractice& parent, engine::Node& root);
  void Init() override;
};

}  // namespace game
