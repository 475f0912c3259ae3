/*
 * Runs the screen as a loop over requests: a click merely stores a MainExec value, and Drive picks
 * it up, runs the matching step to its end and then clears it. A draw or a change of box goes to
 * the server, the reply is loaded into UserData, and Refresh redraws from there, so it has to come
 * after the loading. SetEvent must be called before Drive, since it looks up the box group that
 * the steps read. A status for the opener is left in m_CommonStatus.
 */
#include "game/gacha/box/BoxGachaTop.h"

#include "game/frame/Common.h"
#include "game/gacha/box/BoxGachaResultDialog.h"
#include "game/gacha/box/BoxGachaRewardDialog.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/server/DBConnect.h"
#include "game/server/ReplyLists.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(BoxGachaTop);

void BoxGachaTop::SetUp() {
  RaiseCameras();
  BindDisplay();
  for (int index = 0; index < NUM_GACHA_BUTTONS; ++index) {
    GachaButton& button = m_GachaButtons[index];
    button.Type = static_cast<GachaType>(index);
    button.m_Button =
        m_Top->Need<UIOCommonButton>(Format("BtnArea/Btn_Gacha_{0}/button_050_normal", index + 1));
    button.m_Button->SetOnClick([this, index] {
      if (m_MainExec != MainExec::NONE) return;  // a draw under way keeps its count
      selectedGahcaIndex_ = index;
      m_MainExec = MainExec::BOXGACHA_PLAY;
    });
  }
}

void BoxGachaTop::SetEvent(Row<MEventSchedule::One> eventSchedule) {
  const auto& groups = MasterData::Get()->mBoxGachaGroup;
  m_EventSchedule = std::move(eventSchedule);
  // Without the table or the schedule the group stays null, and Drive ends at once.
  m_BoxGachaGroup = groups && m_EventSchedule ? groups->Get_FromEvent(m_EventSchedule->event_id) : nullptr;
}

void BoxGachaTop::InitMain() {
  const Date& end = m_BoxGachaGroup->end_date;
  m_Required->Need<Label>("EventDate/txt_EventDay")
      ->SetText(end < Util::JapaneseDate() ? "活動結束" : Format("{0}為止", end.ToMDhmString()));
  LoadAddressableItemIcon(OwnLoader(), m_Points->Need<RawImage>("icon_point"),
                          m_BoxGachaGroup->lottery_item_id);
  if (m_BoxGachaGroup->howto_id > 0)
    BindButton(m_Top, "Btn_HowtoPlay/button_042_normal", m_MainExec, MainExec::HOW_TO_PLAY);
  BindButton(m_Points, "Btn_RewardList/button_040_normal", m_MainExec, MainExec::REWARD_LIST);
  m_NextBoxButton->SetOnClick([this] { m_MainExec = MainExec::NEXT_BOX; });
  // A disabled button still reports its click, as a request of its own, so that the player is told
  // why the next box is closed.
  m_NextBoxButton->SetOnDisableClick([this] { m_MainExec = MainExec::SEALED_NEXT_BOX; });
}

Step BoxGachaTop::Drive() {
  if (!m_BoxGachaGroup) {
    Util::Err("The event has no box");
    co_return;
  }
  // The header lies in front by now.
  Util::RaiseCameras({Need<Camera>("Camera/BlurCamera_1"), Need<Camera>("Camera/DialogCamera")});
  InitMain();
  Refresh();
  m_Common->SetSceneNameAndAnimIn(STR_TABLE::QUEST_TXT_EVENT_QUEST());
  m_Common->InitSelect();
  co_await TopFadeIn();

  while (true) {
    TakeCommonRequest(m_MainExec);
    // A copy, since clicks may change m_MainExec while the step runs; the assignment after the
    // step drops those. In an idle round nothing is cleared, so a click during the waited frame
    // survives to the next round.
    const MainExec exec = m_MainExec;
    if (exec == MainExec::CLOSE) break;
    co_await ExecStep(exec);
    if (exec == MainExec::NONE) continue;
    const bool needsEvent = exec == MainExec::BOXGACHA_PLAY || exec == MainExec::NEXT_BOX;
    // The period is tested again because the event may end while a dialog stands open. After its
    // end a draw or a box change closes the screen, whereas the reward list or the help returns to
    // it.
    m_MainExec = m_CommonStatus > 0 || (needsEvent && !IsInPeriod()) ? MainExec::CLOSE : MainExec::NONE;
  }
  PlaySe(Se::CANCEL);
  co_await m_Common->HeaderLeftAnimOUT2();
  co_await TopFadeOut();
}

Step BoxGachaTop::ExecStep(MainExec exec) {
  switch (exec) {
    case MainExec::ADD_DIA:
      co_return co_await BuyDialog();
    case MainExec::HEAL_STAMINA:
      co_return co_await HealStaminaStep();
    case MainExec::HOW_TO_PLAY:
      PlaySe(Se::CATEGORY_OK);
      co_return co_await HowToPlayStep(m_BoxGachaGroup->howto_id);
    case MainExec::REWARD_LIST:
      PlaySe(Se::CATEGORY_OK);
      co_return co_await RewardListStep();
    case MainExec::BOXGACHA_PLAY:
      co_return co_await (IsInPeriod() ? BoxGachaPlayStep() : EventEndStep());
    case MainExec::NEXT_BOX:
      co_return co_await (IsInPeriod() ? NextBoxStep() : EventEndStep());
    case MainExec::SEALED_NEXT_BOX:
      co_return co_await NoticeStep(MasterData::Texts().impossible_next_box());
    default:
      co_await NextFrame();
  }
}

bool BoxGachaTop::IsInPeriod() const {
  return Date::BetweenDate(Util::JapaneseDate(), m_BoxGachaGroup->start_date, m_BoxGachaGroup->end_date);
}

Step BoxGachaTop::NoticeStep(std::string text) {
  return SimpleDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(), text));
}

Step BoxGachaTop::EventEndStep() {
  return NoticeStep(STR_TABLE::EVENT_JUMP_ERROR_0() + "|" + STR_TABLE::EVENT_JUMP_ERROR_1());
}

// Waits for a server call and deals with its failure: the dialog about it has closed before false
// comes back, so callers need no message of their own. An ended event arrives as a successful
// connection with the result code EventEnd and gets its own notice; other failures go to the error
// dialog and also give false.
StepOf<bool> BoxGachaTop::Succeeds(Step call) {
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(std::move(call));
  if (connect->IsCompleted()) co_return true;
  const bool isOver = connect->m_Status == DBConnect::Status::SUCCESSED &&
                      connect->m_ResultCode == DBConnect::ResultCode::EventEnd;
  co_await (isOver ? EventEndStep() : ConnectErrorDialogStep(connect));
  co_return false;
}

Step BoxGachaTop::RewardListStep() {
  const Ref<BoxGachaRewardDialog> dialog = CreateSubScene<BoxGachaRewardDialog>();
  dialog->SetEvent(m_EventSchedule);
  co_await DriveSubScene(dialog);
}

// --- Drawing ---

Step BoxGachaTop::BoxGachaPlayStep() {
  m_Common->SetCommonActive(false);
  bool draws = co_await ConfirmDialogStep();
  m_Common->SetCommonActive(true);
  while (draws) {
    co_await BoxGachaPlayConnect();
    // Refresh has to precede the result: ResultStep asks IsRunGacha whether another draw is
    // possible, and that needs the counts left after this one.
    Refresh();
    draws = co_await ResultStep();
    if (m_NextSheet) co_await NextBoxStep();
  }
}

StepOf<bool> BoxGachaTop::ConfirmDialogStep() {
  if (!IsRunGacha(Selected())) {
    co_await NoticeStep(STR_TABLE::EVENT_NOT_ENOUGH_BOX_GACHA_PT());
    co_return false;
  }
  const Ref<Node> blur = Need("Camera/BlurCamera_1"), gachaDialogBg = Need("DialogCanvas/GachaDialog");
  for (const Ref<Node>& part : {blur, gachaDialogBg}) part->SetActive(true);
  const bool isAgreed = co_await AskToDraw();
  for (const Ref<Node>& part : {blur, gachaDialogBg}) part->SetActive(false);
  co_return isAgreed;
}

StepOf<bool> BoxGachaTop::AskToDraw() {
  const Ref<Animator> window = Need<Animator>("DialogCanvas/GachaDialog/BoxGachaPlayCheck/window_011");
  // IsRunGacha has just held for this button, so the price is at most Held(): the product fits an
  // int and the balance shown can't fall below 0. With 10 draws at 5 each and 120 held, the dialog
  // shows 50, 120 and 70.
  const int draws = Selected().lot_count, price = draws * m_BoxGachaGroup->lottery_item_qty;
  window->Need<Label>("label/txt_Title")->SetText(STR_TABLE::SYS_HEADING_CHECK());
  window->Need<Label>("Info/txt_Info")->SetText(Format("消耗{0}Pt抽{1}次轉蛋。", price, draws));
  window->Need<Label>("Info/txt_BeforeNum")->SetText(Util::CommaString(Held()) + "Pt");
  window->Need<Label>("Info/txt_AfterNum")->SetText(Util::CommaString(Held() - price) + "Pt");
  LoadAddressableItemIcon(OwnLoader(), window->Need<RawImage>("Info/icon_point"),
                          m_BoxGachaGroup->lottery_item_id);
  // An answer left from the last dialog would end the wait below at once. It is cleared before the
  // opening animation, so a click during that already counts.
  m_IsAgreed.reset();
  BindButton(window->GetNode(), "Btn_Cancel/button_038_normal", m_IsAgreed, false);
  BindButton(window->GetNode(), "Btn_OK/button_036_normal", m_IsAgreed, true);

  PlaySe(Se::MENU);
  co_await UIHelper::WaitAnimation(window, "In");
  while (!m_IsAgreed && !Util::IsPressEscape()) co_await NextFrame();
  // Escape leaves the answer empty, which counts as a refusal.
  const bool isAgreed = m_IsAgreed.value_or(false);
  PlaySe(isAgreed ? Se::CHOICE : Se::CANCEL);
  co_await UIHelper::WaitAnimation(window, "Out");
  co_return isAgreed;
}

Step BoxGachaTop::BoxGachaPlayConnect() {
  m_BoxGachaResult.clear();
  if (!co_await Succeeds(DBConnect::Get()->BoxGacha(m_BoxGachaGroup->event_id, Selected().lot_count)))
    co_return;
  const JSON2Object reply = DBConnect::Get()->m_ResponseJson;
  for (const JSON2Object& one : ReadObjects(reply, "boxgacharesults")) {
    m_BoxGachaResult.push_back({one.getInt("boxitid"), one.getInt("itqty")});
  }
  m_NextSheet = reply.getInt("nextsheet") > 0;
  UserData::Get()->LoadBoxGachaEventDB(reply);
  UserData::Get()->LoadBoxGachaEventDB_NotItem(reply);
}

StepOf<bool> BoxGachaTop::ResultStep() {
  const Ref<BoxGachaResultDialog> dialog = CreateSubScene<BoxGachaResultDialog>();
  dialog->SetReward(m_BoxGachaResult);
  dialog->SetDrawRunButton(IsRunGacha(Selected()) && !m_NextSheet);
  ResetAchievemetHold();
  co_await dialog->Drive();
  if (dialog->m_CommonStatus > 0) m_CommonStatus = dialog->m_CommonStatus;
  // Read before the dialog is released. A status above 0 beats the wish for another draw, because
  // Drive has to close the screen then.
  const bool wantsMore = dialog->m_CommonStatus <= 0 && dialog->result == BoxGachaResultDialog::Result::AGAIN;
  ReleaseSubScene(dialog);
  co_return wantsMore&& co_await ConfirmDialogStep();
}

// --- The next box ---

Step BoxGachaTop::NextBoxStep() {
  const Ref<Node> cover = Need("UICanvas/Cover");
  // An m_NextSheet reported by the last draw skips the question. If the call below fails, the flag
  // stays set, so the next attempt doesn't ask either.
  bool isWanted = m_NextSheet;
  if (!isWanted) {
    cover->SetActive(true);
    const std::string question =
        Format("要移至下一個箱子嗎？|前進到下一個箱子後，|便無法獲得第{0}箱中剩餘的獎勵。", m_SheetNum);
    co_await YesNoDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(), question),
                             [&isWanted] { isWanted = true; });
  }
  if (isWanted && co_await Succeeds(DBConnect::Get()->GoToNextBoxGachaSheetItem(m_BoxGachaGroup->event_id))) {
    UserData::Get()->LoadBoxGachaEventDB(DBConnect::Get()->m_ResponseJson);
    m_NextSheet = false;
    PlaySe(Se::TAB);
    // The redraw sits between the two fades, so the old box isn't seen turning into the new one.
    co_await TopFadeOut();
    Refresh();
    co_await TopFadeIn();
  }
  cover->SetActive(false);
}

}  // namespace game
