// The box with a remark or a question, as large as its text.
#pragma once

#include <string_view>

#include "engine/scene/Node.h"
#include "game/story/SubEvent.h"

namespace game {

class TextMessage;

class SubEvent::StoryBoxWindowManager {
 public:
  explicit StoryBoxWindowManager(SubEvent& scene);

  void Update() {}  // it stands still

  bool activeFlag_ = false;

  void SetText(std::string_view text);
  void Close();

 private:
  Ref<engine::Node> boxMessagePanel_;
  Ref<TextMessage> boxMessageText_;
};

}  // namespace game
