// What the random player does. She prefers what she has seldom touched, and the ways that led to news.
#pragma once

#include <deque>
#include <map>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/host/Screen.h"
#include "engine/ui/InputField.h"
#include "tests/journeys/Controls.h"
#include "tests/journeys/random/Dice.h"

namespace game {

using namespace engine;

class Hands {
 public:
  // Controls with one of the favourite words in their path come first.
  Hands(std::uint64_t seed, std::vector<std::string> favourites, std::function<void(int frames)> run)
      : m_Dice(seed), m_Favourites(std::move(favourites)), m_Run(std::move(run)) {}

  // One deed and the pause after it.
  void Act() {
    if (m_Dice.OneIn(25)) m_IsHasty = m_Dice.OneIn(3);
    if (m_Dice.OneIn(100)) m_IsBold = m_Dice.OneIn(2);
    const std::vector<Control> controls = Look();
    const int roll = m_Dice.Between(1, 100);
    if (InputField::Current() && roll <= 70) {
      Type();
    } else if (const Control* on = WayIn(controls); on && !m_Dice.OneIn(10)) {
      Touch(*on);
    } else if (roll <= 3) {
      Back();
    } else if (roll <= 10 || controls.empty()) {
      Touch({"the screen", Anywhere()});
    } else {
      Touch(Choose(controls));
    }
    // The quickest second deed comes in the frame after the first.
    m_Run(m_IsHasty || m_Dice.OneIn(8) ? m_Dice.Between(0, 4) : m_Dice.Between(8, 30));
  }

  std::size_t ControlsSeen() const { return m_Touches.size(); }

 private:
  static constexpr int FINGER = 0;
  static constexpr std::size_t WAY_REMEMBERED = 6;

  // Whatever takes touches: buttons, also those that refuse, lists, sliders and fields.
  std::vector<Control> Look() {
    std::vector<Control> controls;
    bool is_news = false;
    for (const Ref<Node>& top : scenes::Tops()) Gather(*top, controls);
    for (const Control& control : controls) is_news |= m_Touches.emplace(control.path, 0).second;
    if (is_news) {
      for (const std::string& path : std::exchange(m_Way, {})) m_Touches[path] /= 3;
    }
    return controls;
  }

  static void Gather(const Node& node, std::vector<Control>& controls) {
    if (!node.ActiveInTree()) return;
    const bool takes = std::ranges::any_of(node.Components(), [](const auto& component) {
      return component->Enabled() && dynamic_cast<const PointerReceiver*>(component.get());
    });
    if (const std::optional<Vec2> place = takes ? ReachablePlace(node) : std::nullopt)
      controls.push_back({node.Path(), *place});
    for (const auto& child : node.OwnedChildren()) Gather(*child, controls);
  }

  // Every lost call ends at the title. Mostly she goes straight in again, or she would spend her days there.
  static const Control* WayIn(const std::vector<Control>& controls) {
    if (scenes::Current() == "Main") return nullptr;
    const auto way = std::ranges::find_if(controls, [](const Control& control) {
      return control.path.ends_with("BgCanvas/Movie") || control.path.find("/Btn_OK") != std::string::npos;
    });
    return way == controls.end() ? nullptr : &*way;
  }

  // The deep screens lie behind a row of buttons that say yes, each beside many others and the footer.
  float Appeal(const std::string& path) {
    static constexpr std::string_view ONWARD[] = {"OK",     "Ok",         "Start", "Next", "RecommendButton",
                                                  "/Point", "QuestButton"};
    const auto has = [&](std::string_view word) { return path.find(word, path.find('/')) != path.npos; };
    const float touches = 1 + m_Touches[path];
    for (const std::string& word : m_Favourites) {
      if (path.find(word) != path.npos) return 20 / std::sqrt(touches);
    }
    if (m_IsBold && std::ranges::any_of(ONWARD, has)) return 3 / std::sqrt(touches);
    return (path.starts_with("Main/") ? 0.2f : 1) / (touches * std::sqrt(touches));
  }

  const Control& Choose(const std::vector<Control>& controls) {
    std::map<std::string_view, int> namesakes;  // the rows of a list share their chance
    for (const Control& control : controls) ++namesakes[control.path];
    std::vector<float> weights;
    for (const Control& control : controls) weights.push_back(Appeal(control.path) / namesakes[control.path]);
    const Control& chosen = controls[m_Dice.Weighted(weights)];
    ++m_Touches[chosen.path];
    m_Way.push_back(chosen.path);
    if (m_Way.size() > WAY_REMEMBERED) m_Way.pop_front();
    return chosen;
  }

  Vec2 Anywhere() {
    const float x = m_Dice.Fraction(), y = m_Dice.Fraction();
    return screen::Size() * Vec2(x, y);
  }

  void Touch(const Control& control) {
    const int roll = m_Dice.Between(1, 100);
    const bool drags = roll <= 12, turns = roll > 92 && roll <= 95, holds = roll > 95;
    if (turns) return Turn(control);
    Note(Format("{0} {1} at {2:0},{3:0}",
                drags   ? "drags"
                : holds ? "holds"
                        : "taps",
                control.path, control.place.x, control.place.y));
    pointer::FeedDown(FINGER, control.place);
    m_Run(holds ? m_Dice.Between(20, 60) : m_Dice.Between(1, 2));
    const Vec2 end = drags ? Drag(control.place) : control.place;
    if (m_Dice.OneIn(150)) Back();  // under the finger, or in one frame with its lifting
    if (m_Dice.OneIn(150)) {
      Note("loses the touch");
      pointer::FeedLost(FINGER);
    } else {
      pointer::FeedUp(FINGER, end);
    }
    m_Run(1);
  }

  // The mouse's wheel.
  void Turn(const Control& control) {
    const int notches = m_Dice.Between(1, 8) * (m_Dice.OneIn(2) ? 1 : -1);
    Note(Format("turns the wheel by {0} over {1}", notches, control.path));
    pointer::FeedScroll(control.place, {0, notches});
    m_Run(1);
  }

  Vec2 Drag(Vec2 start) {
    Vec2 end = Anywhere();
    if (!m_Dice.OneIn(3)) {
      const int axis = m_Dice.Between(0, 1);
      end[axis] = start[axis];
    }
    const int steps = m_Dice.Between(2, 15);
    for (int step = 1; step <= steps; ++step) {
      pointer::FeedMove(FINGER, glm::mix(start, end, static_cast<float>(step) / static_cast<float>(steps)));
      m_Run(1);
    }
    return end;
  }

  void Back() {
    Note("presses back");
    pointer::FeedBack(true);
    m_Run(1);
    pointer::FeedBack(false);
  }

  void Type() {
    static constexpr const char* TEXTS[] = {
        "小路",      "[路|",
        "林",        "Aria",
        "7",         "1990",
        "123456789", "99999999999999999999",
        "-1",        " ",
        "{0}{",      "<b>\"\\%s",
        "🎻𠮷",      "夜曲夜曲夜曲夜曲夜曲夜曲夜曲夜曲夜曲夜曲夜曲夜曲夜曲夜曲夜曲夜曲"};
    const std::string text = m_Dice.Among(TEXTS);
    Note("types " + text);
    for (int erased = m_Dice.OneIn(2) ? 40 : 0; erased > 0; --erased) typing::FeedKey(typing::Key::BACKSPACE);
    typing::FeedText(text);
    if (!m_Dice.OneIn(3)) typing::FeedKey(typing::Key::RETURN);
    m_Run(1);
  }

  static void Note(const std::string& deed) { LogInfo("random: frame {0}: {1}", clock::FrameNumber(), deed); }

  Dice m_Dice;
  std::vector<std::string> m_Favourites;
  std::function<void(int frames)> m_Run;
  bool m_IsHasty = false, m_IsBold = true;
  std::map<std::string, float> m_Touches;  // by path; fewer count for one that led to news
  std::deque<std::string> m_Way;           // touched last
};

}  // namespace game
