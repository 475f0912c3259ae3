/*
 * Governs looks of the whole screen: colour filters and blurs on cameras, bars, a dark cover and
 * fades of one full-screen image. Tones and negatives switch at once, while blurs and the cover
 * advance in Update towards their direction. Transitions are different: a command only prepares
 * them, and ShouldWaitScreenTrasition does the fading, using the times that Update has stored. It
 * therefore has to be asked once a frame for a transition to progress and end.
 */
#include "game/story/stage/StoryScreenFilterManager.h"

#include "game/story/stage/PictureEffect.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {

SubEvent::StoryScreenFilterManager::StoryScreenFilterManager(SubEvent& scene) : scene_(scene) {
  const auto bars = [&scene](const char* canvas, const char* name) {
    // "FilterCanvas" and "CineSco" give FilterCanvas/RectMask/CineScoTop and its Bottom.
    return Bars{scene.Need(Format("{0}/RectMask/{1}Top", canvas, name)),
                scene.Need(Format("{0}/RectMask/{1}Bottom", canvas, name))};
  };
  cineSco_ = bars("FilterCanvas", "CineSco");
  cineScoWhite_ = bars("BackFilterCanvas", "CineScoWhite");
  filterImage_ = scene.Need<Image>("FilterCanvas/RectMask/ScreenFilter");
  filterBlackImg_ = scene.Need<Image>("MiniStillCanvas/RectMask/MiniStill_Mask");

  toneAll_ = scene.Need<ColorFilter>("Camera/Sepia1Camera");
  toneBack_ = scene.Need<ColorFilter>("Camera/Sepia2Camera");
  negativeAll_ = scene.Need<ColorFilter>("Camera/FilterCamera");
  negativeBack_ = scene.Need<ColorFilter>("Camera/BackCamera");
  bgBlur_ = {scene.Need<Blur>("Camera/BackCamera"), 1, 2};
  frontBlur_ = {scene.Need<Blur>("Camera/EffectCamera"), 2, 1.5f};

  for (const auto& effect : {toneAll_, toneBack_, negativeAll_, negativeBack_}) effect->SetEnabled(false);
  for (const BlurFade* fade : {&bgBlur_, &frontBlur_}) fade->blur->SetEnabled(false);
  CommandCineScoOff();
  CommandCineScoWhiteOff();
  filterImage_->GetNode()->SetActive(false);
  filterBlackImg_->GetNode()->SetActive(false);
}

// --- Tones ---

void SubEvent::StoryScreenFilterManager::SetTone(ColorFilter::Kind kind, bool isOn, bool is_wu) {
  for (const auto& tone : {toneAll_, toneBack_}) {
    // Both filters get the kind, also the one that stays off, so toneAll_ alone can tell which
    // tone was set last.
    tone->SetKind(kind);
    // When a tone goes on, one filter is enabled and the other disabled. Sepia and grey share the
    // pair, so each replaces the other.
    tone->SetEnabled(isOn && tone == (is_wu ? toneAll_ : toneBack_));
  }
}

void SubEvent::StoryScreenFilterManager::CommandSepiaOn(bool is_wu) {
  SetTone(ColorFilter::Kind::SEPIA, true, is_wu);
  scene_.talkWindowManager_->SetSepiaMiniFace();
}

void SubEvent::StoryScreenFilterManager::CommandMonotoneOn(bool is_wu) {
  SetTone(ColorFilter::Kind::GREY, true, is_wu);
  scene_.talkWindowManager_->SetGrayMiniFace();
}

void SubEvent::StoryScreenFilterManager::CommandSepiaOff() {
  // Only a tone of its own kind is switched off; after a change to grey, this leaves the grey
  // filter running.
  if (toneAll_->GetKind() == ColorFilter::Kind::SEPIA) SetTone(ColorFilter::Kind::SEPIA, false, false);
  scene_.talkWindowManager_->ClearMiniFaceFilter();
}

void SubEvent::StoryScreenFilterManager::CommandMonotoneOff() {
  if (toneAll_->GetKind() == ColorFilter::Kind::GREY) SetTone(ColorFilter::Kind::GREY, false, false);
  scene_.talkWindowManager_->ClearMiniFaceFilter();
}

void SubEvent::StoryScreenFilterManager::CommandReversedFilmOn(bool is_wu) {
  // One of the two is on at a time. They are separate from the tone filters, so a negative can go
  // together with a tone.
  negativeAll_->SetEnabled(is_wu);
  negativeBack_->SetEnabled(!is_wu);
}

void SubEvent::StoryScreenFilterManager::CommandReversedFilmOff() {
  negativeAll_->SetEnabled(false);
  negativeBack_->SetEnabled(false);
}

// --- Bars, blurs and the dark cover ---

void SubEvent::StoryScreenFilterManager::ShowBars(const Bars& bars, bool isShown) {
  bars.top->SetActive(isShown);
  bars.bottom->SetActive(isShown);
}

void SubEvent::StoryScreenFilterManager::BlurFade::Update(float frame) {
  if (direction == 0) return;
  // The timer runs between 0 and 1, and 1 / speed is the time for the whole way: a speed of 2
  // takes 0.5.
  if (direction > 0 ? RaiseAlpha(timer, frame, 1 / speed) : LowerAlpha(timer, frame, 1 / speed))
    direction = 0;
  // At 0 the blur is disabled altogether, not just set to size 0.
  blur->SetEnabled(timer > 0);
  blur->SetSize(fullSize * timer);
}

void SubEvent::StoryScreenFilterManager::CommandBlackOn(bool is_flash) {
  filterBlackDirection_ = 1;
  // A single frame as long as the whole fade brings the cover to its end now, without waiting for
  // Update.
  if (is_flash) UpdateBlack(FILTER_BLACK_TIME);
}

void SubEvent::StoryScreenFilterManager::CommandBlackOff(bool is_flash) {
  filterBlackDirection_ = -1;
  if (is_flash) UpdateBlack(FILTER_BLACK_TIME);
}

void SubEvent::StoryScreenFilterManager::UpdateBlack(float frame) {
  if (filterBlackDirection_ == 0) return;
  // The timer is not reset when the direction changes, so a cover called off halfway fades back
  // from where it stands.
  if ((filterBlackDirection_ > 0 ? RaiseAlpha : LowerAlpha)(filterBlackTimer_, frame, FILTER_BLACK_TIME))
    filterBlackDirection_ = 0;
  filterBlackImg_->GetNode()->SetActive(filterBlackTimer_ > 0);
  filterBlackImg_->SetColor({0, 0, 0, filterBlackTimer_ * FILTER_BLACK_ALPHA});
}

// --- Transitions ---

void SubEvent::StoryScreenFilterManager::CommandScreenTransition(std::string_view effectOnScript) {
  using enum FILTER_COLER;
  using enum FILTER_DIRECTION;
  // A name that is not in this table changes nothing, and a running transition goes on.
  static const struct {
    std::string_view name;
    FILTER_COLER color;
    FILTER_DIRECTION direction;
    float time;
  } TRANSITIONS[] = {
      {"ホワイトアウト", WHITE, FADE_OUT, 0.25f}, {"ホワイトイン", WHITE, FADE_IN, 0.25f},
      {"ブラックアウト", BLACK, FADE_OUT, 0.25f}, {"ブラックイン", BLACK, FADE_IN, 0.25f},
      {"遅ホワイトアウト", WHITE, FADE_OUT, 1},   {"遅ホワイトイン", WHITE, FADE_IN, 1},
      {"遅ブラックアウト", BLACK, FADE_OUT, 1},   {"遅ブラックイン", BLACK, FADE_IN, 1},
      {"フラッシュ", WHITE, FADE_OUT, 0.6f},
  };
  for (const auto& transition : TRANSITIONS) {
    if (transition.name != effectOnScript) continue;
    // Set for each transition found, so a plain one that interrupts a flash also cancels the
    // second half of that flash.
    isFilterFlap_ = effectOnScript == "フラッシュ";
    StartTransition(transition.color, transition.direction, transition.time);
  }
}

void SubEvent::StoryScreenFilterManager::StartTransition(FILTER_COLER color, FILTER_DIRECTION direction,
                                                         float time) {
  isEnableFilter_ = true;
  filterColor_ = color;
  filterDirection_ = direction;
  filterOperationTime_ = time;
  // The end is a point on the clock that Update advances: begun at 5 with a time of 0.25, it ends
  // once passedTime_ is beyond 5.25. The alpha is kept, so the fade starts from what is on the
  // screen.
  filterFinishTime_ = passedTime_ + time;
  filterImage_->GetNode()->SetActive(true);
}

bool SubEvent::StoryScreenFilterManager::ShouldWaitScreenTrasition() {
  if (!isEnableFilter_) return false;
  // Once over, the fade is called with a time of 0, to bring the alpha to its end whatever the
  // frames added up to.
  const bool isOver = passedTime_ > filterFinishTime_;
  (filterDirection_ == FILTER_DIRECTION::FADE_OUT ? RaiseAlpha : LowerAlpha)(
      currentFilterAlpha_, lastDeltaTime_, isOver ? 0 : filterOperationTime_);
  const float light = filterColor_ == FILTER_COLER::WHITE ? 1 : 0;
  filterImage_->SetColor({light, light, light, currentFilterAlpha_});
  if (!isOver) return true;
  isEnableFilter_ = false;
  // The flag is cleared as it is read, so a flash fades back in just once. That second half
  // enables the filter again, and the caller keeps waiting.
  if (std::exchange(isFilterFlap_, false))
    StartTransition(FILTER_COLER::WHITE, FILTER_DIRECTION::FADE_IN, FILTER_FLASH_FADE_IN_TIME);
  return isEnableFilter_;
}

void SubEvent::StoryScreenFilterManager::Update() {
  lastDeltaTime_ = scene_.GetTime(1, true);
  passedTime_ += lastDeltaTime_;
  // A finished fade-out leaves the alpha up, so the image goes on covering the screen until a
  // fade-in has brought it to 0.
  if (!isEnableFilter_ && currentFilterAlpha_ <= 0) filterImage_->GetNode()->SetActive(false);
  bgBlur_.Update(lastDeltaTime_);
  frontBlur_.Update(lastDeltaTime_);
  UpdateBlack(lastDeltaTime_);
}

}  // namespace game
