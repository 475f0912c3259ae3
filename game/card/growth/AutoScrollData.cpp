/*
 * Scrolls a board smoothly to a group or by a distance. SetInit measures the content and must come
 * first; the two scroll methods turn their goal into a position from 0 to 1, and Update moves
 * there frame by frame.
 */
#include "game/card/growth/AutoScrollData.h"

#include <numbers>

namespace game::growth {

void AutoScrollData::SetInit(ScrollArea& scroll, float nodeWidth, int shownGroups) {
  const Ref<LineLayout> layout = scroll.Need<LineLayout>("Content");
  scroll_ = &scroll;
  isMoveFlag_ = false;
  m_NodeWidth = nodeWidth;
  m_Left = layout->Padding().x;
  m_Spacing = layout->Spacing();
  m_View = scroll.GetNode()->Width();
  scrollNodeNum_ = shownGroups;
  const auto groups = static_cast<float>(shownGroups);
  // The width that lies outside the view: 5 groups of 100, paddings of 20, gaps of 10 and a view
  // of 400 leave 180.
  maxScrollSize_ = nodeWidth * groups + m_Left + layout->Padding().z + m_Spacing * (groups - 1) - m_View;
}

// The group comes to stand a little right of the middle, with the way that leads there in view.
void AutoScrollData::ScrollToGroup(int group, float seconds) {
  const auto n = static_cast<float>(std::min(scrollNodeNum_, std::max(group, 1)));
  // Puts the group's centre one node width right of the middle. With those sizes group 4 gives 450
  // - 150 - 200 = 100, or 0.56 of the range.
  const float distance = m_NodeWidth * n + m_Left + m_Spacing * (n - 1) - 1.5f * m_NodeWidth - 0.5f * m_View;
  MoveTo(maxScrollSize_ > 0 ? std::clamp(distance / maxScrollSize_, 0.0f, 1.0f) : 0, seconds);
}

bool AutoScrollData::ScrollBy(float distance, float seconds) {
  constexpr float LEAST = 0.01f;
  if (!scroll_ || maxScrollSize_ <= 0) return false;
  const float start = scroll_->HorizontalPosition();
  const float target = std::clamp(start + distance / maxScrollSize_, 0.0f, 1.0f);
  if (std::abs(start - target) < LEAST) return false;
  MoveTo(target, seconds);
  return true;
}

void AutoScrollData::MoveTo(float target, float seconds) {
  if (!scroll_) return;
  // Starting from the present position lets a new move replace a running one without a jump.
  startPos_ = scroll_->HorizontalPosition();
  targetPos_ = target;
  moveTimer_ = 0;
  moveTime_ = seconds;
  isMoveFlag_ = true;
}

void AutoScrollData::Update(float dt) {
  if (!isMoveFlag_ || !scroll_) return;
  moveTimer_ = std::min(moveTimer_ + dt, moveTime_);
  // A quarter sine wave: half the time covers about 0.71 of the way.
  const float share = std::sin(moveTimer_ / moveTime_ * std::numbers::pi_v<float> / 2);
  scroll_->SetHorizontalPosition(startPos_ + (targetPos_ - startPos_) * share);
  isMoveFlag_ = moveTimer_ < moveTime_;
}

}  // namespace game::growth
