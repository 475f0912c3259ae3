// The picture of a musician who plays, across the stage of a concert.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Image.h"
#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryConcertWUManager {
 public:
  static constexpr float FADE_TIME_DEFAULT = 0.8f, FADE_TIME_SLOW = 1.6f;

  explicit StoryConcertWUManager(SubEvent& scene);

  void Update();  // once a frame

  // The picture must have been asked for as a sprite. An alpha is accepted, but the effect decides.
  void CommandDisp(std::string fileName, std::string_view alpha, std::string_view effect,
                   std::string_view position);
  void CommandMove(std::string_view position, std::string_view time);
  void CommandErase(std::string_view effect);

 private:
  enum class OPERATION {
    SET,
    UNSET,
    CLEAR_TO_DISP,
    DISP_TO_CLEAR,
    FILTER_CLEAR_TO_DISP,
    FILTER_DISP_TO_CLEAR
  };
  struct OperationElem {
    OPERATION operation_;
    float fadeTime_ = 0;
    engine::Color color_ = {};
    std::string fileName_ = {};
    engine::Vec2 pos_{0};
  };

  void Queue(std::function<void()> command);
  bool Run(const OperationElem& step, float frame);  // true when it is done
  void Move(float frame);

  SubEvent& scene_;
  std::vector<std::function<void()>> commandQueue_;
  int nCommandWaitFrames_ = 0;
  Ref<engine::Image> picture_, filter_;  // the filter is cut to the shape of the picture
  std::deque<OperationElem> operationElems_;
  float currentAlpha_ = 0, currentFilterAlpha_ = 0;
  engine::Vec2 pos_{0}, moveStartPos_{0}, moveTargetPos_{0};
  float moveTime_ = 0, currentMoveTime_ = 0;
  bool isMoveProcess_ = false;
};

}  // namespace game
