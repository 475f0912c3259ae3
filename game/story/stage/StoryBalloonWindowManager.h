// A speech balloon anywhere on the stage. It pops up with all of its text.
#pragma once

#include <string_view>

#include "engine/ui/Image.h"
#include "game/story/SubEvent.h"

namespace game {

class TextMessage;

class SubEvent::StoryBalloonWindowManager {
 public:
  explicit StoryBalloonWindowManager(SubEvent& scene);

  void Update();  // once a frame

  bool activeFlag_ = false;

  // As scripts write them: "x y" from the middle, y down; signs a line, 1 to 20; lines, 1 to 9.
  void SetText(std::string_view text, std::string_view position, std::string_view columns,
               std::string_view lines);
  void Close();

 private:
  SubEvent& scene_;
  Ref<engine::Node> balloonMessagePanel_;
  Ref<TextMessage> balloonMessageText_;
  Ref<engine::Image> balloonNextIconImg_;
  float scale_ = 1;
};

}  // namespace game
