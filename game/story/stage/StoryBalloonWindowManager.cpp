/*
 * Keeps a single balloon panel that is filled, popped up and hidden again. SetText sizes and
 * places the panel, sets the whole text and puts the scale back to 0; Update then grows it to full
 * size and keeps the next icon blinking. activeFlag_ joins the calls: SetText raises it, Close
 * lowers it, and Update does nothing without it.
 */
#include "game/story/stage/StoryBalloonWindowManager.h"

#include <algorithm>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/story/stage/NextIcon.h"
#include "game/story/stage/TextMessage.h"

namespace game {
namespace {

constexpr float MARGIN =
    200;  // left and right, or above and below together; the picture keeps some of it free
constexpr float POP_TIME = 0.2f;
constexpr int MOST_COLUMNS = 20, MOST_LINES = 9;

// An unreadable, too small or too large count falls back to the maximum: for columns, "0" and "25"
// both give 20.
float Count(std::string_view text, int most) {
  const int count = engine::ReadInt(text).value_or(0);
  return static_cast<float>(count < 1 || count > most ? most : count);
}

// Flips y, since scripts count it downwards: "100 50" becomes {100, -50}. With fewer than two
// parts the balloon stays in the middle.
engine::Vec2 Place(std::string_view text) {
  const std::vector<std::string> parts = engine::Split(text, " ");
  if (parts.size() < 2) return {0, 0};
  return {engine::ReadFloat(parts[0]).value_or(0), -engine::ReadFloat(parts[1]).value_or(0)};
}

}  // namespace

SubEvent::StoryBalloonWindowManager::StoryBalloonWindowManager(SubEvent& scene) : scene_(scene) {
  balloonMessagePanel_ = scene.Need("DialogCanvas/dialog/MiddleMiddle/BalloonWindow/MessagePanel");
  balloonMessageText_ = balloonMessagePanel_->Need<TextMessage>("TextMessage");
  balloonNextIconImg_ = balloonMessagePanel_->Need<engine::Image>("NextIcon");
  balloonMessagePanel_->SetActive(false);
}

void SubEvent::StoryBalloonWindowManager::SetText(std::string_view text, std::string_view position,
                                                  std::string_view columns, std::string_view lines) {
  activeFlag_ = true;
  balloonMessagePanel_->SetActive(true);
  const float sign = static_cast<float>(balloonMessageText_->GetFontSize());
  balloonMessagePanel_->SetWidth(sign * Count(columns, MOST_COLUMNS) + MARGIN);
  // Leaves the height of one sign between lines, so 3 lines take 5 signs and the margin.
  balloonMessagePanel_->SetHeight(sign * (2 * Count(lines, MOST_LINES) - 1) + MARGIN);
  balloonMessagePanel_->SetAnchoredPosition(Place(position));
  balloonMessageText_->SetText(text, false);
  scale_ = 0;
  // Applied at once, so that the balloon isn't seen at its old scale before the next Update.
  balloonMessagePanel_->SetLocalScale(engine::Vec3(0));
}

void SubEvent::StoryBalloonWindowManager::Update() {
  if (!activeFlag_) return;
  // Stands before the early return, because the icon goes on after the balloon has reached full
  // size.
  balloonNextIconImg_->SetAlpha(NextIconAlpha(scene_.sceneTime_));
  if (scale_ >= 1) return;
  // A frame of 0.05 s adds 0.25, so the balloon is open after four of them; the cap keeps it from
  // overshooting.
  scale_ = std::min(scale_ + scene_.GetTime(1, true) / POP_TIME, 1.0f);
  balloonMessagePanel_->SetLocalScale(engine::Vec3(scale_));
}

void SubEvent::StoryBalloonWindowManager::Close() {
  activeFlag_ = false;
  balloonMessagePanel_->SetActive(false);
}

}  // namespace game
