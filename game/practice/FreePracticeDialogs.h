// The two dialogs of the practice screen.
#pragma once

#include "game/player/FreePracticeSettings.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// By what the menus are sorted. It stores nothing: the caller does.
class FreePracticeSortFilterDialog : public DialogScene {
 public:
  bool IsResultOK = false;
  FreePracticeMenuSort Result = FreePracticeMenuSort::MenuGroup;

  Step Drive() override;

 private:
  enum class MainExec { None, Cancel, OK };

  void SetUp() override;
  void Choose(FreePracticeMenuSort type);

  MainExec _mainExec = MainExec::None;
  Ref<engine::Animator> _animator;
};

// What the members' new levels have brought.
class FreePracticeRewardListDialog : public DialogScene {
 public:
  std::vector<Row<MFreePracticeLv::One>> DataList;

  Step Drive() override;

 private:
  struct ScrollNode {
    explicit ScrollNode(engine::Node& row) : line(row.Need("window_005_a")) {}
    Ref<engine::Node> line;
  };

  void SetUp() override;
  void SetData(engine::Node& line, const MFreePracticeLv::One& reward);

  bool _isClosed = false;
  Ref<engine::Animator> _animator;
  UIOScrollViewWrapper _scrollWrapper;
  std::vector<ScrollNode> _nodeList;
};

}  // namespace game
