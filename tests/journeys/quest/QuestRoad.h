// From the home screen to a node of the main road.
//
//   GoHome(journey);
//   OpenNode(journey, 1, 16);   // stage and area; ends when the node's detail is there
#pragma once

#include "engine/ui/ScrollArea.h"
#include "tests/journeys/GameVisit.h"

namespace game {

class QuestRoad : public GameVisit {
 public:
  static constexpr char TAB[] = "QuestSelect/UICanvas/SafeArea/MiddleRight";
  static constexpr char BELT[] = "MainQuestTop/UICanvas/Belt/Scroll";

  static std::string Ticket(const std::string& name) { return Format("{0}/{1}Button", TAB, name); }
  static std::string Point(int area) { return Format("{0}/Content/Point{1}/Button", BELT, area); }

  // What a story asks although it is skipped, and the reward at its end.
  static bool AnswerStory(pilot::Journey& journey) {
    for (const char* part :
         {"HowToPlayDialog/win_var9_004_2/Next/btn_ok", "HowToPlayDialog/win_var9_004_2/Done/btn_cancel2",
          "StoryCharaSelect/Front/Canvas/partner_check/Btn_OK",
          "StoryCharaSelect/UICanvas/Window/FixScroll/CandidateRow/Candidate",
          "StoryRewardDialog/UICanvas/Safe/SingleGet_Reward1/window_001/Btn_OK"}) {
      if (!IsShown(part)) continue;
      journey.Tap(part);
      return true;
    }
    return false;
  }

  // Says yes and skips stories until nothing more comes.
  static void Settle(pilot::Journey& journey, int calmSeconds = 2) {
    for (int quiet = 0, tries = 0; quiet < calmSeconds; ++quiet) {
      if (++tries > 120) journey.Fail("the questions do not end");
      journey.Wait(1);
      if (AnswerStory(journey) || Agree(journey) || IsShown("SubEvent")) quiet = -1;
    }
  }

  static void OpenTab(pilot::Journey& journey) {
    journey.Tap("BottomMiddle/QuestButton");
    journey.WaitForPart(TAB);
    Settle(journey);
  }

  // From the tab; the map opens where it was left.
  static void OpenMap(pilot::Journey& journey, int stage) {
    UserData::Get()->m_LastStage = stage;
    journey.Tap(Ticket("MainQuest"));
    WaitForMap(journey);
  }

  static void WaitForMap(pilot::Journey& journey) {
    journey.WaitForPart(BELT, 60);
    Settle(journey, 3);
  }

  // Brings the point into view first.
  static void TapPoint(pilot::Journey& journey, int area) {
    const Ref<Node> point = journey.WaitForPart(Point(area))->Parent();
    const Ref<Node> belt = journey.WaitForPart(BELT);
    const float way = std::max(point->Parent()->Width() - belt->Width(), 1.f);
    belt->Get<ScrollArea>()->SetHorizontalPosition(
        std::clamp((point->AnchoredPosition().x - belt->Width() / 2) / way, 0.f, 1.f));
    journey.Tap(Point(area));
  }

  static void OpenNode(pilot::Journey& journey, int stage, int area) {
    OpenTab(journey);
    OpenMap(journey, stage);
    TapPoint(journey, area);
    journey.WaitForPart("QuestDetail");
  }
};

}  // namespace game
