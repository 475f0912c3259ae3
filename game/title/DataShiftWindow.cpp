/*
 * Asks the server what is bound, builds the list from the answer and then carries out the player's
 * wishes one at a time. Buttons only write m_MainExec; the loop in MainStep hands the value to
 * ExecStep, waits for that step and clears it. DataShiftStatus and LinkButtons are shared with the
 * binding steps, so the status must be loaded first, then the rows built, before a step may run.
 */
#include "game/title/DataShiftWindow.h"

#include "engine/ui/ScrollArea.h"
#include "game/frame/Common.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/publisher/WebConfig.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {

ENGINE_COMPONENT(DataShiftWindow);

namespace {

constexpr float DRAG_DISTANCE = 20;
// In the order of LINK_ID.
constexpr const char* ROWS[] = {"GameCenter_GooglePlay", "Twitter", "Facebook", "Google",
                                "PhoneNumber",           "Apple",   "Line"};

// The list goes on scrolling under a finger that began on a button.
void LetScroll(UIOCommonButton& button, ScrollArea* list) {
  button.SetDragDistance(true, DRAG_DISTANCE);
  button.SetScrollRect(list);
}

}  // namespace

DataShiftWindow::LinkButton::LinkButton(Ref<engine::Node> row, ScrollArea* list)
    : Link(row->Need<UIOCommonButton>("Btn_link/button_076_normal")),
      Unlink(row->Need<UIOCommonButton>("Btn_linkCancel/button_077_normal")),
      m_Row(row) {
  LetScroll(*Link, list);
  LetScroll(*Unlink, list);
  // Gives the row a definite state at once, with one button shown and the other hidden.
  SetLink(false);
}

// The visible button is the only record of the state: IsLink reads whether Unlink is active.
void DataShiftWindow::LinkButton::SetLink(bool isLinked) {
  Link->GetNode()->SetActive(!isLinked);
  Unlink->GetNode()->SetActive(isLinked);
}

void DataShiftWindow::SetUp() {
  AccountScreen::SetUp();
  DLGBlurCamera = Need<Camera>("Camera/DLGBlurCamera");
  DLGCamera = Need<Camera>("Camera/DLGCamera");
  DLGBlur = DLGBlurCamera->GetNode()->Need<Blur>("");
  DLGBlur->SetEnabled(false);
  Need("UICanvas/DataShiftTop")->SetActive(false);  // until the server has told what is bound
}

Step DataShiftWindow::MainStep() {
  DBConnect* connect = DBConnect::Get();
  co_await Checked(connect->SendLinkStatus());
  // InitMain takes the state of the rows and the code from this, so it has to come first.
  DataShiftStatus = DBConnect::LinkData(connect->m_ResponseJson);
  InitMain();
  PlaySe(Se::MENU);
  // There may be no common header, so each use of m_Common is guarded.
  if (m_Common) m_Common->HeaderLeftAnimIN();
  co_await UIHelper::WaitAnimation(FadeAnimator, "In");
  while (!ProcCommon() && m_MainExec != MainExec::CLOSE) {
    if (m_MainExec == MainExec::NONE) {
      co_await NextFrame();
    } else {
      co_await ExecStep(m_MainExec);
      // Cleared after the step, so a button pressed while it ran is forgotten. The loop then
      // checks ProcCommon again before anything else is done.
      m_MainExec = MainExec::NONE;
    }
  }
  // When ProcCommon ended the loop, the cancel sound is left out.
  if (m_MainExec == MainExec::CLOSE) PlaySe(Se::CANCEL);
  if (m_Common) m_Common->HeaderLeftAnimOUT();
  Need<Animator>("Ground")->Play("Out");
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
}

void DataShiftWindow::InitMain() {
  m_MainExec = MainExec::NONE;
  if (m_Common) {
    m_Common->SetSceneName(STR_TABLE::DATASHFIT_TXT_NAME(), true);
    m_Common->HeaderLeftAnimDefaultOUT();
    m_Common->InitSelect();
  }
  FadeAnimator = Need<Animator>("UICanvas/DataShiftTop");
  FadeAnimator->GetNode()->SetActive(true);
  CopyDlgAnimator = Need<Animator>("DLGCanvas/copy_dialog");

  const Ref<ScrollArea> list = Need<ScrollArea>("UICanvas/DataShiftTop/ScrollV/ScrollV/Scroll");
  const Ref<Node> top = list->GetNode()->Need("Content/Node_DataShiftTop");
  // Captures by reference, which is fine as it is called only within this function. The click
  // handler outlives the function and therefore takes a copy of exec.
  const auto bind = [&](const char* path, MainExec exec) {
    const Ref<UIOCommonButton> button = top->Need<UIOCommonButton>(path);
    button->SetOnClick([this, exec] { m_MainExec = exec; });
    LetScroll(*button, list);
    return button;
  };
  CopyButton = bind("GameAccount/ShiftCode/Btn_Copy/button_090_normal", MainExec::SHIFTCODE_COPY);
  InputButton = bind("GameAccount/Composer/Btn_Input/button_104_normal", MainExec::INPUT_PASSWORD);
  CopyButton->GetNode()->SetActive(false);  // players note the code when they get it
  InitLinkButtons(*top->Need("SocialAccount"), list);
  bind("SocialAccount/DeleteAccount/btn_Delete", MainExec::ACCOUNT_DELETE);
  bind("SocialAccount/Privacy/btn_Privacy", MainExec::ACCOUNT_PRIVACY);
  DataShiftCode = DataShiftPassword = DataShiftStatus.migrationCode;

  const Ref<Node> unbind = GetNode()->FindByName("DebugUnbind");
  if (publisher::WebConfigSetting::Current().UseReporter) {
    // A click handler cannot wait, so the unbinding is started as a routine of its own and does
    // not pass through m_MainExec.
    unbind->Need<UIOCommonButton>("")->SetOnClick([this] { StartRoutine(DebugUnBind()); });
  } else {
    unbind->SetActive(false);
  }
  InitDialog();
}

void DataShiftWindow::InitLinkButtons(Node& rows, ScrollArea* list) {
  const Ref<Node> store = rows.Need(ROWS[STORE]);
  store->Need("btn_Apple")->SetActive(false);
  store->Need("btn_Google")->SetActive(true);

  const DBConnect::LinkData& status = DataShiftStatus;
  // The order has to match LINK_ID and ROWS, since one index serves all three. The store row takes
  // its state from playGame.
  const int states[] = {status.playGame,    status.twitter, status.facebook, status.Google,
                        status.PhoneNumber, status.Apple,   status.Line};
  LinkButtons.clear();
  for (int i = 0; i < NUM; ++i) {
    // The reference holds only for this turn, as the vector may move its elements when it grows.
    // The handler below therefore captures exec and not the button.
    LinkButton& button = LinkButtons.emplace_back(rows.Need(ROWS[i]), list);
    button.SetLink(states[i] == LINK_ON);
    // Works because MainExec lists the rows in the order of LINK_ID from ACCOUNT_STORE on: APPLE
    // is 5, and 5 + 4 gives ACCOUNT_APPLE, 9. A new row must be added at the same place in both.
    const auto exec = static_cast<MainExec>(i + static_cast<int>(MainExec::ACCOUNT_STORE));
    // Only Link gets a handler here; Unlink merely shows that the row is bound.
    button.Link->SetOnClick([this, exec] {
      PlaySe(Se::CHOICE);
      m_MainExec = exec;
    });
  }
  LinkButtons[APPLE].SetActive(false);
  LinkButtons[TWITTER].SetActive(false);
  // The rows are placed by hand, 100 apart, and their order on the screen differs from LINK_ID:
  // Google, Line, telephone.
  rows.Need(ROWS[GOOGLESIGNIN])->SetLocalY(-260);
  rows.Need(ROWS[LINE])->SetLocalY(-360);
  rows.Need(ROWS[PHONENUMBERSIGNIN])->SetLocalY(-460);
}

// The window's own dialogs lie over header and footer.
void DataShiftWindow::InitDialog() {
  if (SceneBase::m_CurrentScene) {
    // With a largest depth of 5, the blur camera gets 5 and the dialog camera 6, so the dialogs
    // are drawn after the blur and stay sharp.
    const float front = Util::LargestCameraDepth();
    DLGBlurCamera->SetDepth(front);
    DLGCamera->SetDepth(front + 1);
  }
  BackgroundImg->SetColor(UIHelper::INIT_COLOR);
  BackgroundImg->GetNode()->SetActive(false);
}

// Steps that show something are awaited, which keeps MainStep from taking the next wish before
// they end. A value without a case does nothing.
Step DataShiftWindow::ExecStep(MainExec exec) {
  switch (exec) {
    case MainExec::SHIFTCODE_COPY:
      StepDataShiftCodeCopy();
      break;
    case MainExec::INPUT_PASSWORD:
      co_await StepPassword();
      break;
    case MainExec::ACCOUNT_STORE:
      co_await StepLinkStore();
      break;
    case MainExec::ACCOUNT_GOOGLE:
      co_await GoogleBindOrUnbind();
      break;
    case MainExec::ACCOUNT_PHONE:
      co_await PhoneNumberSiginIn();
      break;
    case MainExec::ACCOUNT_APPLE:
      co_await AppleBindOrUnbind();
      break;
    case MainExec::ACCOUNT_LINE:
      co_await LineBindOrUnbind();
      break;
    case MainExec::ACCOUNT_DELETE:
      co_await DeleteAccount();
      break;
    case MainExec::ACCOUNT_PRIVACY:
      co_await Privacy();
      break;
    default:
      break;
  }
}

Step DataShiftWindow::DeleteAccount() {
  return ShowPage(STR_TABLE::SYS_HEADING_DELETE_ACCOUNT, STR_TABLE::SYS_URL_DELETE_ACCOUNT());
}

Step DataShiftWindow::Privacy() {
  return ShowPage(STR_TABLE::SYS_HEADING_PRIVACY, STR_TABLE::SYS_URL_PRIVACY());
}

}  // namespace game
