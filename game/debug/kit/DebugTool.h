// The base of the testers' tools. Each lies in front of all that is open, comes and goes without a fade, and
// serves one command at a time.
//
//   <use template="Widget/Debug/Frame" name="DebugStill">
//     <DebugStill/>
//     <set part="UICanvas">
//       <use template="Widget/Debug/Controls" name="UI" text="插畫測試"> its controls </use>
//     </set>
//   </use>
//
//   Step DebugStill::MainStep() {
//     InitMain();
//     BindButton(m_UIObj, "CloseButton", m_MainExec, MainExec::CLOSE);
//     co_await ServeCommands(m_MainExec, [this] { return MainStepLoop(); }, BackKey::CLOSES);
//   }
//
// The rest of content/Widget/Debug/: Button and MainButton (UIOCommonButtons with a label "Text"), Check,
// Label, Panel, Field, Stepper and Stepper10, Window and Question.
#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "game/frame/SubScene.h"
#include "game/util/ScreenPoints.h"

namespace game {

class DebugTool : public SubScene {
 public:
  Step Drive() override { return MainStep(); }
  bool IsFullScreen() const override { return false; }

  static std::string InRed(std::string_view text);  // marks what is loaded, playing or missing

 protected:
  enum class BackKey { IGNORED, CLOSES };

  // Raises the cameras and finds the canvas. A tool with more to bind calls this first.
  void SetUp() override;
  virtual Step MainStep() = 0;
  static Step LoadFigureTables();  // and what small figures need of the assets, also on the title

  // Until `exec` is `close`: calls `serve` for any other command, and waits for it if it gives a routine.
  // What is asked for meanwhile is lost.
  template <class Exec, class Serve>
  Step ServeCommands(Exec& exec, Serve serve, BackKey backKey = BackKey::IGNORED, Exec close = Exec::CLOSE) {
    return ServeCommands_(&exec, std::move(serve), backKey, close);
  }

  Step ShowDialog(std::string text);                    // the message box, until it is tapped
  Step ShowDialogFor(std::string text, float seconds);  // or for a time

  // Sets cards' trust, by slot, and shows what that has opened. The connecting indicator is off afterwards.
  Step SendTrustLevels(engine::OrderedMap<int, int> levels);

  Ref<engine::Node> m_Canvas;  // "UICanvas"
  Ref<engine::Node> m_UIObj;   // "UI" on it, if there is one

 private:
  template <class Exec, class Serve>
  Step ServeCommands_(Exec* command, Serve serve, BackKey backKey, Exec close);
  Ref<engine::Node> OpenMessage(std::string_view text);
};

template <class Exec, class Serve>
engine::Step DebugTool::ServeCommands_(Exec* command, Serve serve, BackKey backKey, Exec close) {
  Exec& exec = *command;
  exec = Exec::NONE;
  while (exec != close && !(backKey == BackKey::CLOSES && Util::IsPressEscape())) {
    if (exec != Exec::NONE) {
      if constexpr (std::is_void_v<decltype(serve())>) {
        serve();
      } else {
        co_await serve();
      }
      exec = Exec::NONE;
    }
    co_await engine::NextFrame();
  }
}

}  // namespace game
