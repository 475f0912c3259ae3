// The window of choices: up to four buttons over a blurred stage.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "game/story/SubEvent.h"

namespace game {

class TextMessage;

class SubEvent::StorySelectWindowManager {
 public:
  static constexpr int MAX_OPTIONS = 4;
  static constexpr float FADE_TIME = 0.3f;
  enum { ENTER = 0, FADE_IN = 9, WAIT_SELECT = 10, FLASH = 15, LEAVE = 20 };

  explicit StorySelectWindowManager(SubEvent& scene);

  void Update();  // once a frame

  bool procFlag_ = false;  // from the start until the buttons have left; the answer is scene.selectButtonNo_
  int procNo_ = ENTER;     // WAIT_SELECT while the reader may choose

  void StartProc(const child& node, const std::vector<std::string>& options);
  void SetNonActive();  // while the reader has hidden everything
  void SetActive();
  void SetStageBlur(bool isOn);

 private:
  // A button's three looks carry the same text.
  struct Option {
    Ref<engine::Node> place;
    Ref<engine::CanvasGroup> group;
    Ref<engine::Animator> anim;
    std::vector<Ref<TextMessage>> texts;
    Ref<engine::Image> face;
  };

  void Flash(float blue);

  SubEvent& scene_;
  Ref<engine::Node> selectWindow_, m_SkipButton;
  Ref<engine::Image> selectPanel_;
  std::array<Option, MAX_OPTIONS> options_;
  Ref<engine::Blur> blur_;
  int select_item_num_ = 0;
  int m_Moved = 0;  // buttons that have begun to enter or leave, one a frame
  float timer_ = 0;
};

}  // namespace game
