// Looks over the whole stage: tones, blurs, bars, a dark cover, and the ways in which a scene goes and comes.
#pragma once

#include <string_view>

#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryScreenFilterManager {
 public:
  enum class FILTER_COLER { BLACK = 0, WHITE = 1 };
  enum class FILTER_DIRECTION { FADE_OUT = 0, FADE_IN = 1 };  // of the scene

  static constexpr float FILTER_FLASH_FADE_IN_TIME = 0.4f;
  static constexpr float FILTER_BLACK_TIME = 0.5f, FILTER_BLACK_ALPHA = 0.5f;

  explicit StoryScreenFilterManager(SubEvent& scene);

  void Update();  // once a frame

  // Over the characters too, or the place alone.
  void CommandSepiaOn(bool is_wu);
  void CommandSepiaOff();
  void CommandMonotoneOn(bool is_wu);
  void CommandMonotoneOff();
  void CommandReversedFilmOn(bool is_wu);
  void CommandReversedFilmOff();

  void CommandCineScoOn() { ShowBars(cineSco_, true); }  // black bars, before everything
  void CommandCineScoOff() { ShowBars(cineSco_, false); }
  void CommandCineScoWhiteOn() { ShowBars(cineScoWhite_, true); }  // a soft shade behind the characters
  void CommandCineScoWhiteOff() { ShowBars(cineScoWhite_, false); }
  void CommandBgBlurOn() { bgBlur_.direction = 1; }
  void CommandBgBlurOff() { bgBlur_.direction = -1; }
  void CommandFrontBlurOn() { frontBlur_.direction = 1; }
  void CommandFrontBlurOff() { frontBlur_.direction = -1; }
  bool IsFrontBlurOn() const {
    return frontBlur_.direction > 0 || (frontBlur_.direction == 0 && frontBlur_.timer > 0);
  }
  void CommandBlackOn(bool is_flash);  // at once
  void CommandBlackOff(bool is_flash);

  // "ホワイトアウト", "遅ブラックイン" and the like. It moves on as long as somebody asks whether to wait.
  void CommandScreenTransition(std::string_view effectOnScript);
  bool ShouldWaitScreenTrasition();

 private:
  struct BlurFade {
    Ref<engine::Blur> blur;
    float speed, fullSize;
    float timer = 0;    // 0 to 1
    int direction = 0;  // 1 while it comes, -1 while it goes

    void Update(float frame);
  };
  struct Bars {
    Ref<engine::Node> top, bottom;
  };

  static void ShowBars(const Bars& bars, bool isShown);
  void SetTone(engine::ColorFilter::Kind kind, bool isOn, bool is_wu);
  void StartTransition(FILTER_COLER color, FILTER_DIRECTION direction, float time);
  void UpdateBlack(float frame);

  SubEvent& scene_;
  float lastDeltaTime_ = 0, passedTime_ = 0;
  Ref<engine::ColorFilter> toneAll_, toneBack_;          // sepia or grey
  Ref<engine::ColorFilter> negativeAll_, negativeBack_;  // the film reversed
  Bars cineSco_, cineScoWhite_;
  BlurFade bgBlur_, frontBlur_;

  Ref<engine::Image> filterBlackImg_;
  float filterBlackTimer_ = 0;
  int filterBlackDirection_ = 0;

  Ref<engine::Image> filterImage_;
  float currentFilterAlpha_ = 0;
  bool isEnableFilter_ = false;
  FILTER_COLER filterColor_ = FILTER_COLER::BLACK;
  FILTER_DIRECTION filterDirection_ = FILTER_DIRECTION::FADE_OUT;
  bool isFilterFlap_ = false;  // a flash that has yet to fade
  float filterFinishTime_ = 0, filterOperationTime_ = 0;
};

}  // namespace game
