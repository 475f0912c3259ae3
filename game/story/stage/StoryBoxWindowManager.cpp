/*
 * Shows a box that SetText fits around its text and Close hides; there is nothing to do from frame
 * to frame.
 */
#include "game/story/stage/StoryBoxWindowManager.h"

#include "game/story/stage/TextMessage.h"

namespace game {
namespace {

// A text of 300 by 60 gets a box of 420 by 100.
constexpr engine::Vec2 MARGIN{120, 40};  // left and right, above and below together

}  // namespace

SubEvent::StoryBoxWindowManager::StoryBoxWindowManager(SubEvent& scene) {
  boxMessagePanel_ = scene.Need("FrontCanvas/RectMask/BoxWindow/MessagePanel");
  boxMessageText_ = boxMessagePanel_->Need<TextMessage>("TextMessage");
  boxMessagePanel_->SetActive(false);
}

void SubEvent::StoryBoxWindowManager::SetText(std::string_view text) {
  activeFlag_ = true;
  boxMessagePanel_->SetActive(true);
  boxMessageText_->SetText(text, false);
  // The text must be set before this, since the box takes its size from the measured text.
  boxMessagePanel_->SetWidth(boxMessageText_->GetWidth() + MARGIN.x);
  boxMessagePanel_->SetHeight(boxMessageText_->GetHeight() + MARGIN.y);
  boxMessageText_->SetCardinalType(TextMessage::CARDINAL_CENTER);
}

void SubEvent::StoryBoxWindowManager::Close() {
  activeFlag_ = false;
  boxMessagePanel_->SetActive(false);
}

}  // namespace game
