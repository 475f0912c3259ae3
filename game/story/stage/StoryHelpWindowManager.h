// Pages of help with a title and perhaps a picture.
#pragma once

#include <string_view>

#include "engine/ui/Image.h"
#include "game/story/SubEvent.h"

namespace game {

class TextMessage;

class SubEvent::StoryHelpWindowManager {
 public:
  explicit StoryHelpWindowManager(SubEvent& scene);

  void Update();  // once a frame

  bool activeFlag_ = false;

  void Set(std::string_view title, std::string_view text,
           std::string_view picture);  // none for an empty name
  void Close();

 private:
  SubEvent& scene_;
  Ref<engine::Node> helpWindowObject_, helpTitlePanel_, helpMessagePanel_;
  Ref<TextMessage> helpTitleTextMessage_, helpMessageText_;
  Ref<engine::RawImage> helpImage_;
  Ref<engine::Image> helpNextIconImg_;
};

}  // namespace game
