// Restores LP with drinks, jewels or the monthly pass. m_CommonStatus says where the player wants to go.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "game/present/data/RecoveryCount.h"
#include "game/ui/CountStepper.h"
#include "game/ui/DialogScene.h"

namespace game {

class LPRecoveryWindow : public DialogScene {
 public:
  enum class RECOVERY_TYPE { EVENT_DRINK, HEALTH_DRINK, JEWEL };
  static constexpr int HEALTH_DRINK_ID = 1001, COST_EVENT_DRINK = 1, COST_HEALTH_DRINK = 1;

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class MainExec {
    NONE,
    DECISION,
    CLOSE,
    USE_EVENT_ITEM,
    USE_ITEM,
    USE_DIA,
    ERROR_LIFE,
    ITEM_LESS,
    ITEM_EXPIRE,
    DIA_LESS,
    ERROR_PLUS,
    ERROR_MINUS,
  };

  // --- LPRecoveryWindow.cpp: the sources and the clock ---

  struct RecoveryNode {
    RecoveryNode(engine::Node& node, RECOVERY_TYPE type, int item_id);

    RECOVERY_TYPE Type;
    int ItemID;  // 0 for jewels
    Ref<UIOCommonButton> Button;
    Ref<engine::RawImage> Icon;
    Ref<engine::Label> Verb, UseNum, HaveNum;  // the first two on the button
  };

  static std::string NameOf(RECOVERY_TYPE type);
  static int HealValueOf(RECOVERY_TYPE type, int item_id);

  Step FollowTheDay();
  void InitMain();
  void UpdateEventDrinkList();
  void SwitchRecoveryDialog();
  void InitRecoveryDialog(engine::Node& panel);
  void AddNode(engine::Node& panel, std::string_view name, RECOVERY_TYPE type, int item_id);
  void UpdateState();
  void UpdateStaminaTime();
  MainExec Choose(RECOVERY_TYPE type, int item_id);
  Step ExecStep();
  Step StepUseDia();
  Step StepErrorDiaLess();
  Step RefuseStep(std::string content);
  Step ExpiredItemDlg();
  Step CheckSubscriptionVersion();
  Step PassChangedStep();

  MainExec m_MainExec = MainExec::NONE;
  bool m_IsHeal = false;           // the server has answered: the window ends
  int m_SubscVersion = -1;         // of the pass, when the window had opened
  std::vector<int> EventDrinkIDs;  // the first to expire first
  int UseDrinkItemId = 0;
  bool bSubscription = false;  // the pass still pays
  std::vector<RecoveryNode> NodeList;
  Ref<engine::Animator> FadeAnimator;  // of the panel on show
  std::vector<Ref<engine::Node>> m_CountdownObjs;
  Ref<engine::Node> FullLPObj;
  Ref<engine::Label> OneRecoveryTimeText, AllRecoveryTimeText;

  // --- LPRecoveryDialogs.cpp: how much, and the call ---

  class LPRecoverySelectDialog {
   public:
    LPRecoverySelectDialog() = default;
    LPRecoverySelectDialog(LPRecoveryWindow& window, engine::Node& dialog);
    Step Proc(RECOVERY_TYPE type, int item_id);

    bool IsDecision = false;
    RecoveryCount Count;

   private:
    void Describe(RECOVERY_TYPE type, int item_id);
    void Take(RecoveryCount::Answer answer);
    void UpdateInfo();

    LPRecoveryWindow* LPRecoveryWin = nullptr;
    MainExec Exec = MainExec::NONE;
    Ref<engine::Node> Dialog;
    Ref<engine::Animator> FadeAnimator;
    Ref<CountStepper> Stepper;
  };

  void InitDialog();
  Step RecoveryCheckDlg(RECOVERY_TYPE type);
  engine::StepOf<bool> ConfirmBenefit(int heal);
  Step TakeAnswer(int bnfid, int gdsid, int heal);
  Step RecoveryCompleteDlg(int heal);

  LPRecoverySelectDialog SelectDialog;
  Ref<engine::Image> BackgroundImg;
};

}  // namespace game
