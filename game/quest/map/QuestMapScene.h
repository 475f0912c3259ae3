// What the maps below the quest tab have in common. Their cameras lie below the part "Camera".
#pragma once

#include <string>

#include "engine/ui/ScrollArea.h"
#include "game/frame/SubScene.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/map/QuestSelect.h"

namespace game {

class QuestMapScene : public SubScene {
 public:
  SimpleFunc m_FadeCompleteFunc;        // it has opened
  PressSlideBarFunc m_SlideBarTapFunc;  // asked while it waits for the player

  void SetFadeCompleteFunc(SimpleFunc func) { m_FadeCompleteFunc = std::move(func); }
  void SetSlideBarTapFunc(PressSlideBarFunc func) { m_SlideBarTapFunc = std::move(func); }
  // What is added to the depths of its template; unless this is called it lies in front of everything.
  void SetCameraDepth(float depth);

 protected:
  static constexpr float DRAG_DISTANCE = 20;  // a longer way is no tap
  static constexpr float PAUSE = 0.5f;        // before a story, a notice or the guide
  static constexpr float FADE_RATE = 3;       // alpha a second

  void SetUp() override;
  void ShowTitle(std::string title);
  bool IsLeaving(QuestSelect::SlideBarExec own) const;  // by the footer or the slide bar
  Step WaitReserved();                                  // for all that it has asked to be loaded
  // Lets a list stretch only when it is longer than its view, which is what it answers.
  static bool FitMovement(engine::ScrollArea& area);

  float m_BaseDepth = 0;
};

// Whether the day's runs are used up. On some days a local node has a copy that is played in its place.
bool IsPlayedOut(const MMainQuestArea::One& node);
// Why a node does not open, in the words of a dialog.
std::string LockedNodeText(int stage_id, int area_id);
std::string PlayedOutText();

}  // namespace game
