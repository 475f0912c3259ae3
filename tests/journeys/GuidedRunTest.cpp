// The whole first run, by a player who knows nothing and does what the screens point at. Each stretch begins
// where the server would take her back to, so they also show that the run can be taken up again.
#include <random>
#include <regex>

#include "engine/ui/Pointer.h"
#include "game/player/Tutorial.h"
#include "game/ui/ButtonHold.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

// Steps of the tutorial: the run starts at the first and is over once the player's step reaches
// the second.
struct Stretch {
  int from, to;
};

// Plays by looking at the screen: LeadsOn calls Act again and again, which lists the reachable
// controls, takes the first liking that matches one of them and taps it. The player's tutorial
// step tells whether this leads on.
class GuidedRunTest : public GameVisit, public testing::WithParamInterface<Stretch> {
 protected:
  struct Control {
    std::string path;
    Vec2 place;
  };

  // The middle of the part on the screen, even if something covers it; Controls sorts out the
  // covered ones.
  static std::optional<Vec2> PlaceOf(const Node& part) {
    const Ref<Canvas> canvas = Canvas::Of(&part);
    if (!part.ActiveInTree() || !canvas || !canvas->GetCamera()) return std::nullopt;
    const Rect area = part.Area();
    return Vec2(canvas->GetCamera()->WorldToScreen(part.ToWorld(Vec3(area.Min() + area.Size() * 0.5f, 0))));
  }
  // All that a finger can reach.
  static std::vector<Control> Controls() {
    std::vector<Control> controls;
    const auto add = [&](const Node& part) {
      const std::optional<Vec2> place = PlaceOf(part);
      const std::vector<pointer::Hit> hits = place ? pointer::HitsAt(*place) : std::vector<pointer::Hit>();
      if (!hits.empty() && hits.front().node->IsBelow(&part)) controls.push_back({part.Path(), *place});
    };
    for (const Ref<Node>& top : scenes::Tops()) {
      for (const Ref<PressControl>& control : top->GetAllBelow<PressControl>()) {
        const Ref<UIOCommonButton> button = control->GetNode()->Get<UIOCommonButton>();
        if (!button || button->IsNormalBottunActive()) add(*control->GetNode());
      }
      for (const Ref<ButtonHoldDC>& card : top->GetAllBelow<ButtonHoldDC>()) add(*card->GetNode());
      for (const Ref<Button>& button : top->GetAllBelow<Button>()) {
        if (button->Enabled()) add(*button->GetNode());
      }
    }
    return controls;
  }

  // One path to a line, for the message of a run that is stuck.
  static std::string Offers() {
    std::string paths;
    for (const Control& control : Controls()) paths += "\n  " + control.path;
    return paths;
  }

  // What she likes best comes first; among equals she follows a whim.
  static std::vector<std::string> Likings() {
    // At this one step the question is turned down with Cancel; at other steps that liking falls
    // back to the OK of the skip dialog.
    const bool isAskedToSkip = UserData::Get()->m_TutorialStep == Tutorial::Step::HOME_FIRST;
    // The order decides, as a later pattern counts only if none before it matches. So the guide's
    // own start button comes before the other parts of Navigation, and those before ordinary
    // buttons. The patterns are searched for anywhere in a path unless they end in $.
    return {isAskedToSkip ? "SimpleDialog/.*Btn_Cancel|SkipDialog/Window/OK" : "SkipDialog/Window/OK",
            "Navigation/.*StartButton",
            "Navigation/|Tutorial_black/|Tuto(rial)?Canvas/|FacialMessage",
            "SkipButton(/button)?$|Btn_Skip",
            "Btn_OK|btn_ok$|Done/btn_cancel2|OkButton|Btn_Close",
            "UnderFrame/RecommendButton|CommandOrder/StartButton",
            "NextButton|Window/StartButton|Candidate$|ScreenButton",
            "Tools/RecommendButton",
            Format("Content/Point{0}/Button", NextArea()),
            "MainQuestButton"};
  }

  // Does one thing for each call, so that the next call sees the screen as it has become.
  void Act(pilot::Journey& journey) {
    // Here a drag is asked for, which no tap could replace.
    if (IsShown("PartsFinger")) return journey.Drag("BusCanvas/ScreenButton", {400, 0});
    std::vector<Control> controls = Controls();
    // Taken out before the likings are tried, as some of their patterns could match these paths
    // too.
    std::erase_if(controls,
                  [](const Control& one) { return one.path.find("AutoSkip/") != std::string::npos; });
    for (const std::string& liking : Likings()) {
      // Compiles a pattern when its text first appears and keeps it. The text with the area's
      // number changes as areas open, so the text itself is the key.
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
    // Reached when nothing has been liked for 20 rounds, about 12 seconds at 0.6 each, and none of
    // the three screens above is showing. The quest tab then offers a new way on.
    if (m_Idle % 20 == 0) {
      const auto tab = std::ranges::find_if(
          controls, [](const Control& one) { return one.path.ends_with("/QuestButton"); });
      if (tab != controls.end()) return journey.TapAt(tab->place);
    }
    journey.TapAt(HARMLESS);
  }
  // Gives the last area of the unbroken row of open ones: with 2 and 3 open and 4 closed it is 3.
  // Area 1 is taken as open, and the search ends at 20.
  static int NextArea() {
    const UserData& user = *UserData::Get();
    int area = 1;
    while (area < 20 && user.IsAreaOpened(user.m_SelectStage, area + 1)) ++area;
    return area;
  }

  static constexpr Vec2 HARMLESS{20, 560};
  // Starts from its default seed, so that equal screens lead to equal choices in each run.
  std::minstd_rand m_Whim;
  // Rounds in a row in which no liking matched; a liked control sets it back to 0.
  int m_Idle = 0;
  std::map<std::string, std::regex> m_Patterns;
};

TEST_P(GuidedRunTest, LeadsOn) {
  constexpr double PATIENCE = 240;  // a battle and a story fit in
  const auto [from, to] = GetParam();
  pilot::Journey journey(Format("guided-{0}", from), Start(Format("step-{0}", from)));
  GoToTitle(journey);
  journey.Tap(TITLE);
  int step = 0;
  for (double since = clock::GameSeconds(); step < to; journey.Wait(0.6)) {
    // Reads the new step and keeps the former one for comparison. A change restarts the clock, so
    // the patience holds for a single step and not for the whole stretch.
    const int before = std::exchange(step, UserData::Get()->m_TutorialStep);
    if (step != before) since = clock::GameSeconds();
    if (clock::GameSeconds() > since + PATIENCE)
      journey.Fail(Format("stuck at step {0}, where she can tap{1}", step, Offers()));
    Act(journey);
  }
}

// Each stretch ends where the next begins, so together they cover the run from 320 to the end. The
// first step names the test and therefore must not occur twice.
INSTANTIATE_TEST_SUITE_P(FirstRun, GuidedRunTest,
                         testing::Values(Stretch{320, 710}, Stretch{710, 1110}, Stretch{1110, 1610},
                                         Stretch{1610, 1900}, Stretch{1900, Tutorial::Step::END}),
                         [](const auto& info) { return std::to_string(info.param.from); });

}  // namespace
}  // namespace game
