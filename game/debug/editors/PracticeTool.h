// What the testers' three dialogs about free practice share: a window with a list over the blurred menu, and
// a call to the server after it has been closed with OK.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/debug/kit/EditList.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOCommonSwitchButton.h"

namespace game {

class PracticeTool : public DialogScene {
 public:
  Step Drive() override;

 protected:
  // A character's row, or a third of one.
  struct Checkbox {
    explicit Checkbox(engine::Node& box);
    void SetText(std::string_view label, std::string_view text) const {
      node->Need<engine::Label>(label)->SetText(text);
    }

    Ref<engine::Node> node;
    Ref<UIOCommonSwitchButton> button;
  };

  void BindWindow(engine::Node* window);  // its list, OK and Cancel
  static void OnClick(engine::Node* window, std::string_view path, const char* effect,
                      std::function<void()> action);
  void ShowChara(const Checkbox& box, int charaID);
  Step Tell(std::string text, std::string title = "確認");
  static std::vector<int> PractisingCharas();

  virtual void InitMain() = 0;
  virtual Step Send() = 0;

  Ref<engine::Animator> _window;
  Ref<EditList> _list;
  Step _pending;  // what a button has asked for, until the dialog's routine takes it

 private:
  bool _isClose = false, _isOK = false;
};

}  // namespace game
