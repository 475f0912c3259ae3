// Pictures of one moment that fill the screen. A new one fades in over the former; commands wait for one
// another.
#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/ui/Image.h"
#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryStillManager {
 public:
  static constexpr float FADE_TIME_DEFAULT = 0.5f, FADE_TIME_SLOW = 1;

  explicit StoryStillManager(SubEvent& scene);

  void Update();  // once a frame

  // The picture must have been asked for. A place is accepted, but stills fill the screen.
  void CommandDispStill(std::string_view stillNumber, std::string_view effect, std::string_view brightness,
                        std::string_view position);
  void CommandEraseStill(std::string_view effect);

  bool ShouldWaitStillOperation() const { return isShouldWaitMainOperation; }  // the script has to wait
  bool GetProc() const { return !operationElems_.empty(); }

 private:
  enum class OPERATION {
    SET_STILL,
    UNSET_STILL,
    STILL_CLEAR_TO_DISP,
    STILL_DISP_TO_CLEAR,
    FILTER_CLEAR_TO_DISP,
    FILTER_DISP_TO_CLEAR,
    ABORT_MAIN_OPERATION_WAIT,  // the script goes on, while the flash still fades
  };
  struct OperationElem {
    OPERATION operation_;
    float fadeTime_ = 0;
    engine::Color color_ = {};
    int stillNumber_ = 0;
  };

  bool Run(const OperationElem& step, float frame);  // true when it is done
  void ShowStill(int stillNumber);
  void FrontForBack();

  SubEvent& scene_;
  Ref<engine::RawImage> stillBackRawImage_, stillFrontRawImage_;  // the settled one, and the one that comes
  Ref<engine::Image> filterImage_;
  std::deque<OperationElem> operationElems_;
  float currentStillAlpha_ = 0, currentFilterAlpha_ = 0;
  engine::Color currentStillBrightness_;
  bool isShouldWaitMainOperation = false;
};

}  // namespace game
