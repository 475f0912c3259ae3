// A player who knows nothing of the game and does what its screens point at, from the logos on.
#pragma once

#include <random>
#include <regex>

#include "engine/host/Screen.h"
#include "game/frame/SubScene.h"
#include "game/player/Tutorial.h"
#include "tests/journeys/Controls.h"
#include "tests/journeys/GameVisit.h"

namespace game {

class Newcomer : public GameVisit {
 protected:
  ~Newcomer() override { screen::SetSize(screen::DESIGN_WIDTH, screen::DESIGN_HEIGHT); }

  static int GuideStep() { return UserData::Get() ? UserData::Get()->m_TutorialStep : 0; }

  // `goal` is asked before each thing she does.
  void PlayUntil(pilot::Journey& journey, const std::function<bool()>& goal) {
    constexpr double PATIENCE = 420;  // three battles and a story fit in
    int step = GuideStep();
    for (double since = clock::GameSeconds(); !goal(); journey.Wait(0.6)) {
      if (std::exchange(step, GuideStep()) != GuideStep()) since = clock::GameSeconds();
      if (clock::GameSeconds() > since + PATIENCE) {
        std::string paths;
        for (const Control& control : ReachableControls()) paths += "\n  " + control.path;
        journey.Fail(Format("stuck at step {0}, where she can tap{1}", step, paths));
      }
      Act(journey);
    }
  }

  bool m_ReadsStories = false;  // or skips them
  bool m_SkipsGuide = false;    // where the game offers it

 private:
  // What she likes best comes first; among equals she follows a whim.
  std::vector<std::string> Likings() const {
    // The golden button goes on with the guide.
    const bool skips = m_SkipsGuide && GuideStep() == Tutorial::Step::HOME_FIRST;
    return {skips ? "SimpleDialog/.*Btn_Cancel|SkipDialog/Window/OK" : "SkipDialog/Window/OK",
            "Navigation/.*StartButton",
            "Navigation/|Tutorial_black/|Tuto(rial)?Canvas/|FacialMessage",
            m_ReadsStories ? "SelectPanel/Select|HowToPlay2/.*SkipButton" : "SkipButton(/button)?$|Btn_Skip$",
            "[Bb]tn_OK|btn_ok$|Done/btn_cancel2|OkButton|Btn_Close|Notice/Btn_Cancel|RecommendDialog_.*/"
            "Btn_Cancel",
            "UnderFrame/RecommendButton|CommandOrder/StartButton",
            "NextButton|Window/StartButton|Candidate$|ScreenButton|LogoCanvas/Button",
            "Tools/RecommendButton",
            Format("Content/Point{0}/Button", NextArea()),
            "MainQuestButton"};
  }

  void Act(pilot::Journey& journey) {
    if (IsShown("PartsFinger")) return journey.Drag("BusCanvas/ScreenButton", {440, 0});
    if (IsShown("ConventionCheck_Dialog")) return AcceptTerms(journey);
    std::vector<Control> controls = ReachableControls();
    std::erase_if(controls,
                  [](const Control& one) { return one.path.find("AutoSkip/") != std::string::npos; });
    for (const std::string& liking : Likings()) {
      const std::regex& pattern = m_Patterns.try_emplace(liking, liking).first->second;
      std::vector<Control> liked = controls;
      std::erase_if(liked, [&](const Control& one) { return !std::regex_search(one.path, pattern); });
      if (liked.empty()) continue;
      const Control& control = liked[m_Whim() % liked.size()];
      m_Idle = 0;
      journey.TapAt(control.place);
      if (control.path.starts_with("Navigation")) journey.Wait(1);  // she sees what it does
      return;
    }
    // She leaves what the guide only wanted her to see.
    if (++m_Idle % 10 == 0 && (IsShown("WalkScene") || IsShown("LocalQuestTop") || IsShown("MissionWindow")))
      return journey.Back();
    if (m_Idle % 20 == 0) {
      const auto tab = std::ranges::find_if(
          controls, [](const Control& one) { return one.path.ends_with("/QuestButton"); });
      if (tab != controls.end()) return journey.TapAt(tab->place);
    }
    journey.TapAt(screen::Size() * HARMLESS);
  }

  static void AcceptTerms(pilot::Journey& journey) {
    journey.Tap("Btn_Skip/check_002_on", {0.1f, 0.5f});
    journey.Tap("ConventionCheck_Dialog/Btn_OK");
    journey.WaitForPart("NameChange/window_011");
  }

  static int NextArea() {
    constexpr int MOST_AREAS = 20;
    const UserData* user = UserData::Get();
    int area = 1;
    while (user && area < MOST_AREAS && user->IsAreaOpened(user->m_SelectStage, area + 1)) ++area;
    return area;
  }

  static constexpr Vec2 HARMLESS{0.015f, 0.75f};  // of the screen
  std::minstd_rand m_Whim;
  int m_Idle = 0;
  std::map<std::string, std::regex> m_Patterns;
};

}  // namespace game
