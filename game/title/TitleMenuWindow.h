// What a player may need before the game begins: the opening film, an account from another device, the
// downloaded files, rules and questions.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "game/server/calls/LinkCalls.h"
#include "game/title/AccountScreen.h"

namespace game {

class ClientKey;
class FlexibleScrollView;
class UIOCommonButton;

class TitleMenuWindow : public AccountScreen {
 public:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    MENU_OPENING = 2,
    MENU_DATA_SHIFT = 3,
    MENU_DATA_REPAIR = 4,
    MENU_DOWNLOAD_ALL = 5,
    MENU_RULE = 6,
    MENU_QUESTION_DESK = 7,
    MENU_DELETE_ACCOUNT = 8,
    MENU_OK = 9
  };
  static constexpr int MENU_BUTTON_TOP = 2;  // what the first button of the menu orders
  enum class RULE_STEP { CONVENTION = 0, RIGHT = 1, OK = 2, NONE = 3 };
  enum class DATA_SHIFT_STEP {
    NONE = 0,
    INIT = NONE,
    CLOSE = 1,
    CODE = 2,
    MENU_TOP = CODE,
    STORE = 3,
    FACEBOOK = 4,
    TWITTER = 5,
    DELETEACCOUNT = 6,
    GOOGLE = 7,
    PHONE = 8,
    APPLE = 9,
    LINE = 10
  };
  enum class DATASHIFT_ERROR {
    NO_INPUT = 0,
    CODE_INCORRECT = 1,
    ACCOUNT_INCORRECT = 2,
    ACCOUNT_NOT_EXIST = 3
  };
  enum class DELETE_STEP { DELETE_ACCOUNT = 0, INIT_PINFO = 1, NOT_IMPLEMENT = 2, OK = 3, NONE = 4 };

  // A row of the list of rights.
  class RightsNode {
   public:
    explicit RightsNode(Node& row);
    void SetLineActive(bool isActive);
    void SetText(const std::string& text);

   private:
    Ref<Node> LineObj;
    Ref<engine::Label> DetailText;
  };

  bool bUserLogin = false;      // the account has changed, so the title signs in again
  bool bReturnToTitle = false;  // the menu ends without coming back

  // --- TitleMenuWindow.cpp ---

  Step Drive() override { return MainStep(); }
  Step FadeIn();
  Step FadeOut();

 protected:
  void SetUp() override;

 private:
  Step MainStep();
  void InitMain();
  void InitMenu();
  void InitDialog();
  Step ItemStep(MainExec item);
  Step StepOpening();
  Step StepDownloadAll();
  Step StepRule() { return ConventionAndRightDlg(); }
  Step ConventionAndRightDlg();
  Step RightsNotationDlg();
  Step CreateRightsScroll();
  void SetRightsNodeItems();
  void ResetRightsScrollPosition();
  Step StepQuestionDesk();

  // The menu's own dialogs: see LastPressState afterwards.
  Step OpeningErrorDlg() { return PanelStep("Opening_error", PRESS_STATE::DECISION); }
  Step OpeningDLoffDlg() { return PanelStep("Opening_DLoff", PRESS_STATE::CANCEL); }
  Step DataRepairDlg() { return PanelStep("DataRepair", PRESS_STATE::CANCEL); }
  Step DataShiftCheckDlg(DBConnect::AccountData account) { return AccountStep("DataShift_Check", account); }
  Step DataShiftCompleteDlg() { return PanelStep("DataShift_Complete", PRESS_STATE::DECISION); }

  Ref<engine::Animator> m_Veil, m_Menu;
  MainExec m_MainExec = MainExec::NONE;
  std::vector<Ref<UIOCommonButton>> MenuButtons;
  RULE_STEP m_RuleStep = RULE_STEP::NONE;
  Ref<FlexibleScrollView> m_Rights;
  std::vector<std::string> RightsItems;
  std::vector<RightsNode> RightsNodes;

  // --- TitleMenuTransfer.cpp: an account comes to this device ---

  void InitDataShiftDlg();
  Step StepDataShift();
  Step TransferStep(DATA_SHIFT_STEP choice);
  Step CodeDataShift();
  Step StepDataShiftStore();
  Step StepDataShiftGooglePlay();
  Step ThirdPartyDataShift(LoginWay way);
  Step PhoneLoginDataShift();
  Step AuthCenterDataShift();
  Step DeleteAccount();
  Step DataShiftErrorDlg(DATASHIFT_ERROR error);
  // Whether the player wants the account that the last call found; without one an error is shown.
  Step ConfirmAccount(std::shared_ptr<bool> isConfirmed, DATASHIFT_ERROR missing);
  Step TakeOverAccount(std::shared_ptr<ClientKey> key);  // the one that the last call has handed over
  Step DataShift(std::shared_ptr<ClientKey> key, DBConnect::MigrationData data);

  DATA_SHIFT_STEP DataShiftStep = DATA_SHIFT_STEP::NONE;

  // --- TitleMenuData.cpp: downloaded files, and the end of an account ---

  Step StepChacheClear();
  Step CheckOldAssetVersion();
  Step LocalClean();
  Step StepDeleteUser() { return DeleteDlg(); }
  Step DeleteDlg();
  void InitDeleteDlg();
  Step StepDeleteAccount();
  Step StepInitPinfo();
  Step NotImplementDialog(std::string title);

  DELETE_STEP m_DeleteStep = DELETE_STEP::NONE;
};

}  // namespace game
