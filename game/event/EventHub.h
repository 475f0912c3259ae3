// What the entrances of all kinds of events have in common: the run that the player has chosen, its opening
// story and explanation, the lists of its rewards, and the presents of an event for two.
#pragma once

#include "game/event/EventSceneBase.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/SubScene.h"
#include "game/master/ConstText.h"

namespace game {

class EventHub : public SubScene, public EventSceneBase {
 public:
  void FromHome() override { m_bFromHome = true; }
  void SetFadeCompleteFunc(SimpleFunc func) override { m_FadeCompleteFunc = std::move(func); }

 protected:
  static constexpr float FADE_RATE = 3;  // alpha a second

  bool FindEvent();  // that of TemporaryData::m_SelectEventSchedule
  void SetTitle();
  bool AreQuestsOver() const;

  bool CheckStartStory() const;  // it is due
  Step StartStoryStep();         // if so
  Step PlayStartStory();
  int StartStoryID() const;
  Step EventHowToStep();  // once for each event

  Step RewardStep();
  Step RewardCardStep();
  // The picker of the duet, and the story tab if the player wants to read on. Sets m_CommonStatus.
  Step DuetStep();
  Step StoryMenuStep(int event_id);

  Row<MEventSchedule::One> m_EventSchedule;
  Row<MEventList::One> m_EventListOne;
  std::string m_Music;  // comes back after a story
  bool m_bFromHome = false;
  SimpleFunc m_FadeCompleteFunc;
};

// Says that the time of an event is over.
SubScene::DialogText EventOverText();

}  // namespace game
