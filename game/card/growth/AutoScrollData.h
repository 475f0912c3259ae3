// Moves the board of a skill road by itself, fast at first and gently at the end.
#pragma once

#include "engine/ui/ScrollArea.h"

namespace game::growth {

class AutoScrollData {
 public:
  static constexpr float MOVE_TIME = 0.3f;

  void SetInit(engine::ScrollArea& scroll, float nodeWidth, int shownGroups);
  void ScrollToGroup(int group, float seconds);
  bool ScrollBy(float distance, float seconds);  // false when it is at that end already
  void Update(float dt);

  bool isMoveFlag_ = false;

 private:
  void MoveTo(float target, float seconds);

  engine::Ref<engine::ScrollArea> scroll_;
  float m_NodeWidth = 0, m_Left = 0, m_Spacing = 0, m_View = 0, maxScrollSize_ = 0;
  int scrollNodeNum_ = 0;
  float moveTimer_ = 0, moveTime_ = MOVE_TIME, startPos_ = 0, targetPos_ = 0;
};

}  // namespace game::growth
