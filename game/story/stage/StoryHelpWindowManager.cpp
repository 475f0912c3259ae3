/*
 * Shows one page of help at a time. Set fills in title, text and picture and picks one of two
 * layouts, depending on whether a picture could be loaded; Update only blinks the next icon, and
 * Close hides the window. Set can be called again without Close to turn the page, as it sets every
 * part anew.
 */
#include "game/story/stage/StoryHelpWindowManager.h"

#include "game/story/stage/NextIcon.h"
#include "game/story/stage/TextMessage.h"

namespace game {
namespace {

// Below a picture the window is lower and stands deeper.
constexpr engine::Vec2 SIZE{750, 500}, SIZE_BELOW_PICTURE{800, 300};
constexpr float BELOW_PICTURE = -160;
// Left and right together: a title 200 wide gets a panel of 284.
constexpr float TITLE_MARGIN = 84;

}  // namespace

SubEvent::StoryHelpWindowManager::StoryHelpWindowManager(SubEvent& scene) : scene_(scene) {
  helpWindowObject_ = scene.Need("FrontCanvas/RectMask/HelpWindow");
  helpTitlePanel_ = helpWindowObject_->Need("MessagePanel/TitlePanel");
  helpTitleTextMessage_ = helpTitlePanel_->Need<TextMessage>("TextMessage");
  helpMessagePanel_ = helpWindowObject_->Need("MessagePanel");
  helpMessageText_ = helpMessagePanel_->Need<TextMessage>("TextMessage");
  helpNextIconImg_ = helpMessagePanel_->Need<engine::Image>("NextIcon");
  helpImage_ = helpWindowObject_->Need<engine::RawImage>("HelpImage");
  helpWindowObject_->SetActive(false);
}

void SubEvent::StoryHelpWindowManager::Set(std::string_view title, std::string_view text,
                                           std::string_view picture) {
  activeFlag_ = true;
  helpWindowObject_->SetActive(true);
  // The script's word is first exchanged for the name used in the file path.
  const std::string name = Exchange(picture);
  // An empty name is a page without a picture and gives no warning. A name that can't be loaded is
  // logged, and the page takes the same layout as one without.
  const engine::TexturePtr texture =
      name.empty() ? nullptr : engine::LoadTexture("Story/ms_help/ms_help_" + name);
  if (!texture && !name.empty()) engine::LogWarning("There is no help picture {0}", name);
  helpImage_->GetNode()->SetActive(texture != nullptr);
  if (texture) helpImage_->SetTexture(texture);
  const engine::Vec2 size = texture ? SIZE_BELOW_PICTURE : SIZE;
  helpMessagePanel_->SetWidth(size.x);
  helpMessagePanel_->SetHeight(size.y);
  helpMessagePanel_->SetAnchoredPosition({0, texture ? BELOW_PICTURE : 0});

  helpTitleTextMessage_->SetText(title, false);
  // Measured after the title is set, or the panel would fit the page before.
  helpTitlePanel_->SetWidth(helpTitleTextMessage_->GetWidth() + TITLE_MARGIN);
  helpTitlePanel_->SetActive(!title.empty());
  helpMessageText_->SetText(text, false);
}

void SubEvent::StoryHelpWindowManager::Update() {
  if (activeFlag_) helpNextIconImg_->SetAlpha(NextIconAlpha(scene_.sceneTime_));
}

void SubEvent::StoryHelpWindowManager::Close() {
  activeFlag_ = false;
  helpWindowObject_->SetActive(false);
  // Lets go of the help picture, so that the hidden window doesn't keep it in memory.
  helpImage_->SetTexture(scene_.clearTexture_);
}

}  // namespace game
