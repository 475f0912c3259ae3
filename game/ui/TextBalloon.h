// A balloon that flips open, says a line for a while, and flips shut. Its tip stands where the balloon is
// placed. Its parts are "Base", with "Text" in it, and "Tip".
#pragma once

#include <string>

#include "engine/ui/Label.h"

namespace game {

class TextBalloon : public engine::Component {
 public:
  enum TipDirection { TIP_DIR_LEFT = 0, TIP_DIR_RIGHT = 1 };
  enum TipPosition { TIP_POS_CENTER = 0, TIP_POS_LEFT = 1, TIP_POS_RIGHT = 2 };
  enum State { STATE_NONE = 0, STATE_ST = 1, STATE_ACTIVE = 2, STATE_FIN = 3 };
  static constexpr float TIME_OPEN = 0.2f, TIME_CLOSE = 0.1f;

  float MIN_WIDTH = 124, MIN_HEIGHT = 84;
  float NICHE_SPACE = 60;  // from the tip to the near end of the balloon

  // The tip as it is from the next line on; a number below 0 leaves it.
  void Set(engine::Vec3 position, int tipDirection = -1, int tipPosition = -1);
  // For some seconds, or until SetEnd for 0. A balloon that is open takes it as its next line.
  void SetText(const std::string& text, float time);
  void SetEnd() { endFlag_ = true; }
  void Reset() { nextFlag_ = false; }
  State GetState() const { return nowState_; }

  void OnCreated() override;
  void OnUpdate() override;

 private:
  void Flip(float closed);  // 0 open, 1 shut
  void Go(State state);

  int nowTipDir_ = TIP_DIR_RIGHT;
  int nowTipPos_ = TIP_POS_CENTER;
  State nowState_ = STATE_NONE;
  bool nextFlag_ = false;
  std::string nextStr_;
  float nextTime_ = 0;
  float time_ = 0, timer_ = 0;
  bool endFlag_ = false;
};

}  // namespace game
