// The windows around a lesson: what it will use, and what it has brought.
#pragma once

#include <vector>

#include "game/ui/DialogScene.h"

namespace game {

// Opens the start or the result window of a lesson: the caller picks one with a SetInit method,
// fills in its values, awaits Drive and then reads ReturnDialog.
class PracticeDialog : public DialogScene {
 public:
  struct UseItem {
    int itemImageId = 0, itemUseNum = 0;
  };
  struct Values {
    int level = 0, melody = 0, rhythm = 0, harmony = 0;
  };
  static constexpr int OK = 1, CANCEL = -1;

  // 0 while the window waits, then OK or CANCEL; a value set beforehand would end the wait at
  // once.
  int ReturnDialog = 0;

  void SetInitStartDialog() { m_IsStart = true; }
  void SetInitResultDialog() { m_IsStart = false; }
  void SetUserItems(std::vector<UseItem> items) { useItems = std::move(items); }
  void SetBp(int before, int after);
  void SetResultParam(const Values& before, const Values& after);

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void ShowItems();

  Ref<engine::Animator> startDialog, resultDialog;
  std::vector<UseItem> useItems;
  bool m_IsStart = false;
};

}  // namespace game
