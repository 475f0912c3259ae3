// From a chosen source to the LP: how much of it, the call, and its answer.
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/Tutorial.h"
#include "game/present/LPRecoveryWindow.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/UIHelper.h"

namespace game {
namespace {

enum Payment { BY_JEWELS = 1, BY_ITEM = 2, BY_PASS = 3 };
constexpr int LP_BENEFIT = 1;
constexpr char OK_BUTTON[] = "Btn_OK/button_036_normal", CANCEL_BUTTON[] = "Btn_Cancel/button_038_normal";

}  // namespace

// --- The counter ---

LPRecoveryWindow::LPRecoverySelectDialog::LPRecoverySelectDialog(LPRecoveryWindow& window, Node& dialog)
    : LPRecoveryWin(&window),
      Dialog(&dialog),
      FadeAnimator(dialog.Need<Animator>("window_011")),
      Stepper(dialog.Need<CountStepper>("window_011/UseNum")) {
  if (Tutorial::SealLPRecovery()) Stepper->HideButtons();
}

// Shows the picture, name and text of one source. Only an event drink has its expiry date written
// into the text.
void LPRecoveryWindow::LPRecoverySelectDialog::Describe(RECOVERY_TYPE type, int item_id) {
  const MUtility& texts = MasterData::Texts();
  const Ref<Node> item = FadeAnimator->Need("Item");
  const Ref<Node> pictures = item->Need("parts_var3_shopbase_02");
  pictures->Need("icon_kakinseki")->SetActive(type == RECOVERY_TYPE::JEWEL);
  pictures->Need("icon_present")->SetActive(type == RECOVERY_TYPE::EVENT_DRINK);
  pictures->Need("icon_drink")->SetActive(type == RECOVERY_TYPE::HEALTH_DRINK);
  if (const Ref<RawImage> drink = pictures->GetBelow<RawImage>(false))
    LPRecoveryWin->LoadAddressableItemIcon(LPRecoveryWin->OwnLoader(), drink, item_id);

  std::string info = type == RECOVERY_TYPE::JEWEL ? texts.lp_recovery_jewel() : texts.lp_recovery_drink();
  if (type == RECOVERY_TYPE::EVENT_DRINK) {
    // Neither the item nor its date is checked here: this relies on UpdateEventDrinkList, which
    // lists only drinks that exist and have an expiry date.
    const Date end = *MasterData::Find(&MasterData::mItem, item_id)->expire;
    info = Format(STR_TABLE::LPREC_FMT_INFO(), info, end.Year(), end.Month(), end.Day(), end.Hour(),
                  end.Minute());
  }
  item->Need<Label>("txt_ItemName")->SetText(NameOf(type));
  item->Need<Label>("txt_Info_1")->SetText(info);
}

// Turns the counter's answer into a sound or into an Exec value, for which the loop in Proc then
// shows a message. NOTHING leads to neither; the numbers are just drawn again.
void LPRecoveryWindow::LPRecoverySelectDialog::Take(RecoveryCount::Answer answer) {
  using Answer = RecoveryCount::Answer;
  if (answer == Answer::DONE)
    Sound::Get()->LoadAndPlaySe(LPRecoveryWin->OwnLoader(), Se::ADD_ITEM_BUTTON, false);
  if (answer == Answer::TOO_MANY) Exec = MainExec::ERROR_PLUS;
  if (answer == Answer::TOO_FEW) Exec = MainExec::ERROR_MINUS;
  if (answer == Answer::TOO_MUCH_LP) Exec = MainExec::ERROR_LIFE;
  // A button held down would otherwise go on counting behind the message.
  if (Exec != MainExec::NONE) Stepper->StopRepeating();
  UpdateInfo();
}

void LPRecoveryWindow::LPRecoverySelectDialog::UpdateInfo() {
  Stepper->Show(Count.UseNum, Count.CanTake(), Count.CanAdd(UserData::Get()->stamina));
}

// Runs the counter from opening to closing. RecoveryCheckDlg reads IsDecision and Count
// afterwards, so both must have their final values when this ends.
Step LPRecoveryWindow::LPRecoverySelectDialog::Proc(RECOVERY_TYPE type, int item_id) {
  const MUtility& texts = MasterData::Texts();
  const bool isJewel = type == RECOVERY_TYPE::JEWEL;
  // UseNum is left to its default, which reads the StepNum given here, so the counter starts at
  // one use. With a price of 50 jewels UseNum starts at 50 and Uses() gives 1; for drinks the step
  // is 1 and both are 1.
  Count = {.UseMax = isJewel ? UserData::Get()->coin() : UserData::Get()->HaveItemNum(item_id),
           .StepNum = isJewel ? texts.stamina_heal_dia_cost() : 1,
           .HealValue = HealValueOf(type, item_id),
           .LpCap = texts.stamina_max()};
  Exec = MainExec::NONE;
  Dialog->SetActive(true);
  Describe(type, item_id);
  // The current LP is read at each press and not kept from the opening.
  Stepper->Bind([this](int way) { Take(Count.Sum(way, UserData::Get()->stamina)); },
                [this] { Take(Count.Max(UserData::Get()->stamina)); },
                [this] { Exec = MainExec::ERROR_PLUS; });
  BindButton(FadeAnimator->GetNode(), CANCEL_BUTTON, Exec, MainExec::CLOSE);
  BindButton(FadeAnimator->GetNode(), OK_BUTTON, Exec, MainExec::DECISION);
  UpdateInfo();
  PlaySe(Se::MENU);
  co_await UIHelper::WaitAnimation(FadeAnimator, "In");

  while (!LPRecoveryWin->ProcCommon() && Exec != MainExec::DECISION && Exec != MainExec::CLOSE) {
    if (Exec == MainExec::ERROR_LIFE) co_await LPRecoveryWin->RefuseStep(STR_TABLE::LPR_CONTENT_ERROR());
    if (Exec == MainExec::ERROR_PLUS) co_await LPRecoveryWin->RefuseStep(STR_TABLE::SYS_CONTENT_ERR_PLUS());
    if (Exec == MainExec::ERROR_MINUS) co_await LPRecoveryWin->RefuseStep(STR_TABLE::SYS_CONTENT_ERR_MINUS());
    // Cleared after the message, so presses made meanwhile are dropped and the same message does
    // not come again in the next frame.
    Exec = MainExec::NONE;
    co_await NextFrame();
  }
  IsDecision = Exec == MainExec::DECISION;
  PlaySe(IsDecision ? Se::CHOICE : Se::CANCEL);
  const RecoveryCount chosen = Count;  // a touch while the dialog closes does not count
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
  Count = chosen;
  Dialog->SetActive(false);
}

// --- The recovery ---

void LPRecoveryWindow::InitDialog() {
  BackgroundImg = Need<Image>("DLGCanvas/Background");
  SelectDialog = LPRecoverySelectDialog(*this, *Need("DLGCanvas/LPRecoverySelect_Dialog"));
}

// Takes one recovery from the question to the server's answer. The panel fades out first; if the
// player declines, it fades back in and nothing is sent. When the pass pays there is nothing to
// count, so a plain confirmation replaces the counter and uses stays 0.
Step LPRecoveryWindow::RecoveryCheckDlg(RECOVERY_TYPE type) {
  NowSubscriptionList& passes = *UserData::Get()->nowSubscriptionList;
  const bool isJewel = type == RECOVERY_TYPE::JEWEL;
  const bool isBenefit = isJewel && passes.CheckStamina();
  const int item_id = isJewel ? 0 : UseDrinkItemId;
  int heal = HealValueOf(type, item_id), uses = 0;
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");

  bool isDecided = false;
  if (isBenefit) {
    isDecided = co_await ConfirmBenefit(heal);
  } else {
    co_await SelectDialog.Proc(type, item_id);
    isDecided = SelectDialog.IsDecision;
    uses = SelectDialog.Count.Uses();
    heal = SelectDialog.Count.HealNum();
  }
  // At five the pass pays again, also for a player who is still counting jewels.
  if (isDecided && isJewel && !isBenefit) {
    co_await FollowTheDay();
    // If the pass pays after the update, the decision to spend jewels is dropped and the panel
    // returns, so that the player can choose again.
    isDecided = !passes.CheckStamina();
  }
  if (!isDecided) {
    // Drive does not update the clock while it awaits this step, so the times are set right before
    // the panel shows again.
    UpdateStaminaTime();
    co_return co_await UIHelper::WaitAnimation(FadeAnimator, "In");
  }

  int gdsid = 0;
  // Both ids stay 0 unless the pass pays, and TakeAnswer then adds nothing to the list of passes.
  const int bnfid = isBenefit ? passes.GetBenefitId(LP_BENEFIT, gdsid) : 0;
  if (bnfid != 0) co_await CheckSubscriptionVersion();
  const Payment payment = isBenefit ? BY_PASS : isJewel ? BY_JEWELS : BY_ITEM;
  co_await Connecting(DBConnect::Get()->RecoverStaminaWithItem(payment, item_id, uses, gdsid, bnfid));
  co_await TakeAnswer(bnfid, gdsid, heal);
  UpdateState();
}

// Shows the LP before and after, such as 40 and 90 for a heal of 50, and gives true only if the
// last press was the decision.
StepOf<bool> LPRecoveryWindow::ConfirmBenefit(int heal) {
  const Ref<Node> dialog = Need("DLGCanvas/LPRecoveryCheck_Dialog");
  dialog->Need<UIOCommonButton>(OK_BUTTON)->SetOnClick(&DialogBehavior::OnClickOK);
  dialog->Need<UIOCommonButton>(CANCEL_BUTTON)->SetOnClick(&DialogBehavior::OnClickCancel);
  const int lp = UserData::Get()->stamina;
  dialog->Need<Label>("Info/txt_LP/txt_LPNum")->SetText(Format(STR_TABLE::LPR_FMT_BEFORE(), lp));
  dialog->Need<Label>("Info/txt_LP/txt_AfterLPNum")->SetText(std::to_string(lp + heal));
  co_await DialogBehavior{BackgroundImg, dialog->Get<CanvasGroup>(), dialog->Get<Animator>(),
                          dialog->Need<Label>("Info/txt_Info"),
                          Format(STR_TABLE::LPR_FMT_CHECK_SUBSCRIPTION(), heal)}
      .Processing(PRESS_STATE::CANCEL);
  co_return LastPressState == PRESS_STATE::DECISION;
}

// Sorts the server's answer. An expired drink comes first, as it alone lets the player choose
// again in the same window.
Step LPRecoveryWindow::TakeAnswer(int bnfid, int gdsid, int heal) {
  using Code = DBConnect::ResultCode;
  DBConnect* connect = DBConnect::Get();
  // Drive ends the window when this is true and does not close the panel itself, since
  // RecoveryCheckDlg has already faded it out.
  m_IsHeal = connect->m_ResultCode != Code::ExpiredItem;
  if (!m_IsHeal) co_return co_await ExpiredItemDlg();

  if (connect->m_ResultCode == Code::SubscErrLP) {
    const Lines lines{STR_TABLE::LP_ERR_DIALOG_TXT_1(), STR_TABLE::LP_ERR_DIALOG_TXT_2()};
    co_await ConnectErrorDialogStep(DialogText(STR_TABLE::LP_ERR_DIALOG_TITLE(), lines));
  }
  if (connect->m_ResultCode == Code::InvalidSubscriptionVersionBenefit) co_await PassChangedStep();
  if (!connect->IsCompleted()) co_await ConnectErrorDialogStep(connect);

  UserData::Get()->UpdateRecoverStaminaDB(connect->m_ResponseJson, bnfid, gdsid);
  if (bnfid > 0) UserData::Get()->nowSubscriptionList->AddItem(gdsid, bnfid, 1);
  co_await RecoveryCompleteDlg(heal);
}

// The heal shown is the amount worked out before the call, not a number read from the answer.
Step LPRecoveryWindow::RecoveryCompleteDlg(int heal) {
  const Ref<Node> dialog = Need("DLGCanvas/LPRecovery_Complete");
  dialog->Need<Label>("txt_Info")->SetText(Format(STR_TABLE::LPR_FMT_RESULT(), heal));
  dialog->Need<UIOCommonButton>("Btn_OK/button_019_normal")->SetOnClick(&DialogBehavior::OnClickOK);
  return DialogBehavior{BackgroundImg, dialog->Get<CanvasGroup>(), dialog->Get<Animator>()}.Processing(
      PRESS_STATE::DECISION);
}

}  // namespace game
