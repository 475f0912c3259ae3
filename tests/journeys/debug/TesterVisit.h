// Journeys of a tester: game and server have their tools open.
//
//   pilot::Journey journey("debug-stills", StartAsTester("rich"));
//   GoToMenu(journey);
//   OpenCommand(journey, "still test");
//   ...
//   WaitForMenu(journey);   // after the tool's back button
//   LeaveMenu(journey);     // to a new home screen
#pragma once

#include "game/debug/menu/DebugMenu.h"
#include "game/util/Util.h"
#include "tests/journeys/GameVisit.h"

namespace game {

class TesterVisit : public GameVisit {
 protected:
  static constexpr char DEBUG_BUTTON[] = "Mypage/UICanvas/RectMask/Debug/DebugButton";
  static constexpr char MENU[] = "DebugMenu/UICanvas/RectMask/TopMenu";

  ~TesterVisit() override {
    for (int flag = 0; flag <= static_cast<int>(DebugFlag::Type::STAGE9_TEST); ++flag)
      DebugFlag::Off(static_cast<DebugFlag::Type>(flag));
    Util::UseReporter = false;
  }

  std::function<void()> StartAsTester(const std::string& start = "") {
    return [this, begin = Start(start)] {
      begin();
      m_World.WithWorld([](sample::World& world) { world.switches.testers = true; });
      publisher::WebConfigSetting::Instance()->WebConfigIndexFileUrl =
          m_World.Address() + "config/testers.json";
    };
  }

  // From the logos.
  static void GoToMenu(pilot::Journey& journey) {
    GoHome(journey);
    OpenMenu(journey);
  }
  // From the home screen.
  static void OpenMenu(pilot::Journey& journey) {
    journey.Tap(DEBUG_BUTTON);
    WaitForMenu(journey);
  }
  static bool IsMenuIdle() {
    const Ref<Node> menu = scenes::FindAnywhere("DebugMenu");
    return menu && IsShown(MENU) && menu->Get<DebugMenu>()->IsIdle();
  }
  static void WaitForMenu(pilot::Journey& journey) {
    journey.Run(2);
    journey.WaitFor("the debug menu to wait for a command", IsMenuIdle);
    journey.Wait(0.5);  // or a tap where the tool was closed would pass for half a double click
  }
  static void LeaveMenu(pilot::Journey& journey) {
    WaitForMenu(journey);
    journey.Tap(std::string(MENU) + "/BackButton");
    AgreeUntilHome(journey);
  }

  // By how its label begins, without the line breaks: "親密度リセット".
  static void OpenCommand(pilot::Journey& journey, const std::string& label) {
    WaitForMenu(journey);
    const DebugCommandRows rows = ListDebugCommands();
    for (std::size_t row = 0; row < rows.size(); ++row) {
      for (std::size_t i = 0; i < rows[row].size(); ++i) {
        const DebugExecPair& command = rows[row][i];
        if (!OneLine(command.buttonName).starts_with(OneLine(label))) continue;
        const std::string path = ScrollToRow(journey, std::string(MENU) + "/Window", command.Caption());
        journey.Tap(path + "/Button" + std::to_string(i + 1));
        return journey.Run(2);
      }
    }
    journey.Fail("the debug menu has no command " + label);
  }

  // Scrolls an EditList until a row shows this text, and gives that row's path.
  static std::string ScrollToRow(pilot::Journey& journey, const std::string& list, const std::string& text) {
    const Ref<EditList> rows = journey.WaitForPart(list)->Get<EditList>();
    for (int item = 0; item < rows->Count(); ++item) {
      rows->ScrollTo(item);
      journey.Run();
      const Ref<Node> content = rows->Need("Scroll/Content");
      for (const Ref<Node>& row : content->Children()) {
        const float top = row->AnchoredPosition().y + content->AnchoredPosition().y;
        if (top > 0 || top - row->Height() < -rows->GetNode()->Height()) continue;
        for (const Ref<Label>& one : row->GetAllBelow<Label>(false)) {
          if (one->Text() == text) return list + "/Scroll/Content/" + row->Name();
        }
      }
    }
    journey.Fail("no row of " + list + " shows " + text);
  }

  // Taps a DigitPicker's plus or minus, digit by digit, until it has gone by `amount`.
  static void StepPicker(pilot::Journey& journey, const std::string& picker, std::int64_t amount) {
    const std::string button = amount < 0 ? "/MinusButton" : "/PlusButton";
    std::int64_t left = std::abs(amount);
    for (std::int64_t place = 1; left > 0; place *= 10, left /= 10) {
      for (int i = 0; i < left % 10; ++i) journey.Tap(picker + "/Digit" + std::to_string(place) + button);
    }
  }

  static std::string OneLine(std::string text) {
    std::erase(text, '\n');
    return text;
  }
};

}  // namespace game
