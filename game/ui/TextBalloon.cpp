/*
 * Runs a balloon through four states: shut, opening, open and closing. SetText lays out the parts
 * around the text and starts the opening; OnUpdate then moves on by the clock, and Go puts the
 * timer back to 0 at each change. A text that comes before the balloon is shut waits in a single
 * slot, where a later one replaces it.
 */
#include "game/ui/TextBalloon.h"

#include "engine/base/Clock.h"

namespace game {
namespace {

constexpr Vec2 MARGIN{40, 20};  // around the text

}  // namespace

ENGINE_COMPONENT(TextBalloon);

void TextBalloon::OnCreated() {
  // A text set before this has started the opening already, which must not be undone.
  if (nowState_ == STATE_NONE) Flip(1);
}

void TextBalloon::Flip(float closed) {
  GetNode()->SetLocalAngles({90 * closed, 0, 0});
}

void TextBalloon::Go(State state) {
  nowState_ = state;
  timer_ = 0;
}

void TextBalloon::Set(Vec3 position, int tipDirection, int tipPosition) {
  GetNode()->SetLocalPosition(position);
  if (tipDirection >= 0) nowTipDir_ = tipDirection;
  if (tipPosition >= 0) nowTipPos_ = tipPosition;
}

void TextBalloon::SetText(const std::string& text, float time) {
  if (nowState_ != STATE_NONE) {
    nextFlag_ = true;
    nextStr_ = text;
    nextTime_ = time;
    return;
  }
  const Ref<Node> base = Need("Base"), tip = Need("Tip");
  const Ref<Label> label = Need<Label>("Base/Text");
  if (!base || !tip || !label) return;
  label->SetText(text);
  label->GetNode()->SetWidth(label->PreferredWidth());
  const Vec2 size(label->PreferredWidth(), label->PreferredHeight());
  label->GetNode()->SetHeight(size.y);
  const float width = std::max(size.x + MARGIN.x, MIN_WIDTH);
  base->SetWidth(width);
  base->SetHeight(std::max(size.y + MARGIN.y, MIN_HEIGHT));
  tip->SetLocalAngles({0, nowTipDir_ == TIP_DIR_LEFT ? 180.0f : 0.0f, 0});
  // With a width of 200 the base shifts by 200 / 2 - 60 = 40 to one side.
  const float aside = width / 2 - NICHE_SPACE;
  base->SetLocalX(nowTipPos_ == TIP_POS_LEFT ? aside : nowTipPos_ == TIP_POS_RIGHT ? -aside : 0);
  time_ = time;
  endFlag_ = false;
  Go(STATE_ST);
}

void TextBalloon::OnUpdate() {
  timer_ += clock::FrameSeconds();
  switch (nowState_) {
    case STATE_ST:
      Flip(1 - std::min(timer_ / TIME_OPEN, 1.0f));
      if (timer_ >= TIME_OPEN) Go(STATE_ACTIVE);
      break;
    case STATE_ACTIVE:
      // SetEnd during the opening is remembered and closes the balloon as soon as it is open.
      if (endFlag_ || (time_ > 0 && timer_ >= time_)) Go(STATE_FIN);
      break;
    case STATE_FIN:
      Flip(std::min(timer_ / TIME_CLOSE, 1.0f));
      if (timer_ >= TIME_CLOSE) Go(STATE_NONE);
      break;
    case STATE_NONE:
      if (std::exchange(nextFlag_, false)) SetText(nextStr_, nextTime_);
      break;
  }
}

}  // namespace game
