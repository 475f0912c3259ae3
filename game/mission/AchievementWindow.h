// The player's titles, and which of them are worn. Changes UserData::AchievementIDs and newAchievementCount.
#pragma once

#include <array>
#include <vector>

#include "game/mission/TitleTabs.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class ButtonHoldDC;

class AchievementWindow : public DialogScene {
 public:
  using TabID = TitleTabs::TabID;

  Step Drive() override { return MainStep(); }

 private:
  using Node = engine::Node;

  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    BAR1DLG = 2,  // with a gauge or without; 1 for a title that is not earned yet, 3 for one that is
    BAR2DLG = 3,
    BAR3DLG = 4,
    NOBA1RDLG = 5,
    NOBA2RDLG = 6,
    NOBA3RDLG = 7,
    DECIDE = 8,
    CHANGE = 9,
    CANCEL = 10,
    CHECK = 11,
    ERROR = 12,
    ERROR_EMPTY = 13,
    REMOVE = 14,
    MAIN_TAB = 15,
    TAB_TOP = MAIN_TAB,
    CHARA_TAB = 16,
    EVENT_TAB = 17,
  };

  static constexpr int COLUMNS = 3;

  struct NodeAchievement {
    struct Achievement {
      Ref<Node> GObject, New, Setting;
      Ref<ButtonHoldDC> Button;
      Ref<engine::RawImage> Plate;
    };
    explicit NodeAchievement(Node& node);
    std::array<Achievement, COLUMNS> Rows;
  };

  // --- AchievementWindow.cpp: its life, its slots, its grid ---

  void SetUp() override;
  void InitMain();
  void BindSlots();
  Step MainStep();
  Step PickList();
  Step MovedNoticeStep();
  engine::StepOf<bool> ClosingStep();
  Step StepDecide();
  Step ClearNewStep();

  void OnSlot(int slot);
  void OnTab(int tab);
  void OnCell(int index);
  void UpdateListContents(int tab);
  void UpdateWindow();
  void UpdateCursol();
  void FillCell(const NodeAchievement::Achievement& cell, int index);

  // --- AchievementWindowDialogs.cpp ---

  void BindDialogs();
  Step ExecStep();
  std::shared_ptr<ItemAchievement> TappedItem() const;
  void FillDialog(Node& window, const ItemAchievement& title);
  Step OpenDetailDialog(Ref<Node> dialog);
  Step CloseDetailDialog();
  Step StepDismiss(const char* effect);
  Step StepChange(bool isPlaySe);
  Step StepRemove();
  void ShowBackground(bool isShown);

  MainExec m_MainExec = MainExec::NONE;
  std::vector<int> SettingAcvIDs;  // by slot, until the player decides
  int SelectingAcvSlot = 0;
  std::vector<int> idxSelectItems;  // by slot: the cell that was last tapped for it
  TitleTabs m_Tabs;
  TitleTabs::List Items;  // on show; an empty one in front takes the title off
  int FocusTabID = TabID::INIT;

  Ref<Node> m_Window;
  Ref<engine::Animator> FadeAnimator;
  Ref<UIOCommonButton> DecideButton;
  std::vector<Ref<UIOCommonButton>> TabButtons;
  std::vector<Ref<Node>> TabNews, NowSettingCursols;
  std::vector<Ref<engine::RawImage>> NowSettingPlates;
  UIOScrollViewWrapper ScrollView;
  std::vector<NodeAchievement> Nodes;
  std::vector<Ref<Node>> m_Dialogs;  // in the order of their commands
  Ref<Node> DetailsDlg;              // the open one
};

}  // namespace game
