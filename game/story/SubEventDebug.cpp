// The testers' buttons, caption and clocks on top of a story.
#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/SubEventParts.h"
#include "game/story/script/ConditionData.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/story/stage/TextMessage.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/DebugFlag.h"

namespace game {
namespace {

constexpr engine::Color ON{1, 0, 0, 1}, OFF{0, 0, 1, 1};
constexpr int AUTO_SPEEDS = 5;

void BindToggle(UIOCommonButton& button, bool& flag, bool* pressed = nullptr) {
  const Ref<Image> face = button.Need<Image>("Button/Normal");
  face->SetColor(flag ? ON : OFF);
  button.SetOnClick([face, &flag, pressed] {
    flag = !flag;
    face->SetColor(flag ? ON : OFF);
    if (pressed) *pressed = true;
  });
}

void BindAutoSpeed(UIOCommonButton& button) {
  const auto show = [label = button.Need<engine::Label>("Text")] {
    label->SetText(Format("速度{0}", UserData::Get()->config.auto_speed));
  };
  show();
  button.SetOnClick([show] {
    int& speed = UserData::Get()->config.auto_speed;
    speed = speed >= 0 && speed < AUTO_SPEEDS - 1 ? speed + 1 : 0;
    show();
  });
}

}  // namespace

bool SubEvent::DebugControls::IsWanted() {
  return ConstData::AppMode_DebugOn() && !DebugFlag::Value(DebugFlag::Type::HIDE_DEBUG);
}

SubEvent::DebugControls::DebugControls(SubEvent& scene) {
  const Ref<Node> corner = scene.Need("FrontCanvas/safe_area/TopLeft/Debug");
  const Ref<Node> times = scene.Need("FrontCanvas/RectMask/Debug");
  corner->SetActive(true);
  times->SetActive(true);
  caption = corner->Need("CaptionWindow");
  movie = scene.Need("MovieCanvas/RectMask/Movie");
  skipTime = times->Need<engine::Label>("SkipTime");
  bgmTime = times->Need<engine::Label>("BGMTime");
  concertTime = times->Need<engine::Label>("ConcertTime");

  corner->Need<UIOCommonButton>("EndButton")->SetOnClick([&scene] {
    scene.isFin_ = true;
    scene.SetSkip(true, true);
  });
  BindToggle(*corner->Need<UIOCommonButton>("DebugButton"), debugTempFlag_, &debugFlag1_);
  BindToggle(*corner->Need<UIOCommonButton>("DebugButton2"), debugTempFlag2_);
  BindAutoSpeed(*corner->Need<UIOCommonButton>("DebugButton3"));
  BindToggle(*corner->Need<UIOCommonButton>("DebugButton4"), debugTempFlag3_);
}

void SubEvent::DebugControls::Update(const SubEvent& scene) {
  caption->SetActive(hasCaption && !movie->ActiveInTree());
  bgmTime->SetText(Format("{0:0.00}", scene.soundManager_->GetPlayTimeBGM()));
  concertTime->SetText(Format("{0:0.00}", scene.parent_->conditionData_->concertTime_));

  // The length of the last skip stays on show.
  if (!scene.isSkipFade_ && !scene.CheckSkip()) return skipStart.reset();
  if (!skipStart) skipStart = Util::CurrentTimeMillis();
  skipTime->SetText(Format("{0} ms", Util::CurrentTimeMillis() - *skipStart));
}

void SubEvent::SetCaption(std::string_view text) {
  if (!m_Debug) return;
  m_Debug->hasCaption = !text.empty();
  m_Debug->caption->SetActive(true);
  m_Debug->caption->Need<TextMessage>("TextMessage")->SetText(text, false);
}

bool SubEvent::TakeDebugReplay() {
  return m_Debug && std::exchange(m_Debug->debugFlag1_, false);
}

}  // namespace game
