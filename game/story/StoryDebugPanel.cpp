/*
 * Wires the buttons of a debug overlay to the story player above it and refreshes its readings
 * after each frame. OnCreated either hides the panel or finds the player and binds the buttons.
 * OnAfterFrame relies on that player and does nothing without it.
 */
#include "game/story/StoryDebugPanel.h"

#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/SubEventParts.h"
#include "game/story/script/ConditionData.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/util/ConstData.h"
#include "game/util/DebugFlag.h"

namespace game {

ENGINE_COMPONENT(StoryDebugPanel);

Ref<StoryDebugPanel> StoryDebugPanel::Of(const SubEvent& player) {
  return player.Need<StoryDebugPanel>("FrontCanvas/safe_area/Debug");
}

void StoryDebugPanel::OnCreated() {
  constexpr int AUTO_SPEEDS = 5;
  // Leaving here keeps m_Player empty and the buttons unbound.
  if (!ConstData::AppMode_DebugOn() || DebugFlag::Value(DebugFlag::Type::HIDE_DEBUG))
    return GetNode()->SetActive(false);

  m_Player = GetNode()->GetAbove<SubEvent>();
  Need<UIOCommonButton>("EndButton")->SetOnClick([this] {
    m_Player->StoryFin();
    m_Player->SetSkip(true, true);
  });
  BindSwitch("DebugButton", m_TitleSwitch, [this] { m_Player->StartRoutine(m_Player->StartEffect(0)); });
  BindSwitch("DebugButton2", m_ClearsSkipFade);
  BindSwitch("DebugButton4", m_SpareSwitch);
  Need<UIOCommonButton>("DebugButton3")->SetOnClick([this] {
    int& speed = UserData::Get()->config.auto_speed;
    // Runs through 0 to 4 and then back to 0, changing the player's own setting.
    speed = (speed + 1) % AUTO_SPEEDS;
    Need<Label>("DebugButton3/Text")->SetText(Format("速度{0}", speed));
  });
}

// The click handler keeps a reference to isOn, so the flag must live as long as the button can be
// pressed; the callers pass members of this panel. The callback runs after each flip, whether it
// turns the switch on or off.
void StoryDebugPanel::BindSwitch(std::string_view path, bool& isOn, Callable<void()> flipped) {
  static constexpr Color ON{0.8f, 0.25f, 0.25f, 1}, OFF{0.2f, 0.29f, 0.55f, 1};
  const Ref<UIOCommonButton> button = Need<UIOCommonButton>(path);
  Image* face = button->Need<Image>("Button/Normal");
  face->SetColor(isOn ? ON : OFF);
  button->SetOnClick([&isOn, face, then = std::make_shared<Callable<void()>>(flipped)] {
    isOn = !isOn;
    face->SetColor(isOn ? ON : OFF);
    (*then)();
  });
}

void StoryDebugPanel::SetCaption(std::string_view text) {
  Need<Label>("CaptionWindow/TextMessage")->SetText(text);
}

void StoryDebugPanel::OnAfterFrame() {
  if (!m_Player || !m_Player->parent_) return;
  // An active pause button is taken as the sign that a film is running, and the caption then gives
  // way even if it has text.
  const bool isFilm = GetNode()->Parent()->Need("MiddleMiddle/PauseButton")->Active();
  Need("CaptionWindow")->SetActive(!isFilm && !Need<Label>("CaptionWindow/TextMessage")->Text().empty());
  Need<Label>("BGMTime")->SetText(Format("{0:0.00}", m_Player->soundManager_->GetPlayTimeBGM()));
  Need<Label>("ConcertTime")->SetText(Format("{0:0.00}", m_Player->parent_->conditionData_->concertTime_));
}

}  // namespace game
