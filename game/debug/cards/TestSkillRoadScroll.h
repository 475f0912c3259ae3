// Scroll areas that come to rest on a page. The content has a grid layout with one cell for each page.
#pragma once

#include "engine/ui/ScrollArea.h"

namespace game {

class PagedScrollArea : public engine::ScrollArea {
 public:
  int GetPageIndex() const { return prevPageIndex_; }
  void SetScroll(int pageNumber, bool is_scroll);  // counted from 1; it glides there, or jumps

  void OnCreated() override;
  void OnUpdate() override;
  void BeginDrag(engine::PointerEvent& event) override;
  void Drag(engine::PointerEvent& event) override;
  void EndDrag(engine::PointerEvent& event) override;

 protected:
  struct Way {
    int axis;
    float direction;     // in which the content moves towards later pages
    float gain;          // the share of the way that is left, a second
    float snapDistance;  // a smaller move ends on the page
  };
  explicit PagedScrollArea(Way way) : m_Way(way) {}

  bool isDecidedFlag_ = true;  // it stands on its page

 private:
  void TurnTo(int page);
  float Place() const;
  float PagePlace() const;
  void MoveTo(float place);

  Way m_Way;
  bool isDrag_ = false;
  float m_LastMove = 0;  // the event that ends a drag tells of none
  double m_LastMoveTime = 0;
  float pageSize_ = 0;
  int pageNum_ = 0;
  int prevPageIndex_ = 0;
};

class TestSkillRoadScrollRect : public PagedScrollArea {
 public:
  TestSkillRoadScrollRect() : PagedScrollArea({.axis = 1, .direction = 1, .gain = 5, .snapDistance = 1}) {}
};

// Follows one finger by itself, also one that went down on a button which takes the events of its drag.
class TestSkillRoadScrollHRect : public PagedScrollArea {
 public:
  TestSkillRoadScrollHRect()
      : PagedScrollArea({.axis = 0, .direction = -1, .gain = 10, .snapDistance = 0.1f}) {}

  bool CheckMove() const { return !isDecidedFlag_; }

  void OnFixedStep() override { UpdateTouchInfo(); }
  void BeginDrag(engine::PointerEvent&) override {}
  void Drag(engine::PointerEvent&) override {}
  void EndDrag(engine::PointerEvent&) override {}

 private:
  static constexpr int NO_FINGER = -1;
  void UpdateTouchInfo();
  bool IsOnArea(engine::Vec2 screen) const;

  int touchFingure = NO_FINGER;
};

}  // namespace game
