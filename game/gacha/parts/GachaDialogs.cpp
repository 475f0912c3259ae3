/*
 * Runs the small windows that ask the player to confirm a draw or an exchange. A NormalDialog does
 * its whole turn in Update: it opens, waits until a button has set dialogScene or the back key is
 * pressed, calls the matching function and closes. A ChoiceDialog only waits, and leaves its
 * answer in ButtonRes and ScoutCnt for the caller to read. Texts go through Write to labels below
 * the window's animator, so the paths have to match the template.
 */
#include "game/gacha/parts/GachaDialogs.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/rules/GachaOffer.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game::recruit {

namespace {

constexpr char CANCEL_BUTTON[] = "Btn_Cancel/button_038_normal", OK_BUTTON[] = "Btn_OK/button_036_normal";

}  // namespace

gachaDialogBase::gachaDialogBase(Node& tf, std::string_view windowStr)
    : Obj(&tf), anim(tf.Need<Animator>(windowStr)) {
  SetActive(false);
}

// A plain function that hands on the animation's step: the sound plays at the call, and the caller
// has to await the step to wait for the window.
Step gachaDialogBase::In() {
  PlaySe(Se::MENU);
  return UIHelper::WaitAnimation(anim, "In");
}

Step gachaDialogBase::Out() {
  return UIHelper::WaitAnimation(anim, "Out");
}

void gachaDialogBase::Write(std::string_view path, std::string_view text) {
  anim->Need<Label>(path)->SetText(text);
}

// --- Two buttons, and an amount before and after ---

NormalDialog::NormalDialog(Node& tf, DialogScene left, std::string_view rightPath, DialogScene right)
    : gachaDialogBase(tf) {
  BindButton(anim->GetNode(), CANCEL_BUTTON, dialogScene, left);
  BindButton(anim->GetNode(), rightPath, dialogScene, right);
}

void NormalDialog::SetMoney(int Before, int AfterNum, bool isFriend) {
  const char* unit = isFriend ? "Pt" : "";
  Write("Info/txt_BeforeNum", Util::CommaString(Before) + unit);
  Write("Info/txt_AfterNum", Util::CommaString(AfterNum) + unit);
}

void NormalDialog::SetTokusho(std::string_view path, Callable<Step()> notice) {
  // Stored before its button can answer TOKUSHO, the one answer that makes Update call it.
  EnumeratorTokusho = std::move(notice);
  BindButton(anim->GetNode(), path, dialogScene, DialogScene::TOKUSHO);
}

Step NormalDialog::Update(SimpleFunc funcOk, SimpleFunc funcCancel, SimpleFunc funcShop) {
  // Cleared before the opening animation, so a tap while the window opens already counts.
  dialogScene = DialogScene::NONE;
  co_await In();
  const auto isAnswered = [this] { return dialogScene != DialogScene::NONE || Util::IsPressEscape(); };
  co_await Until(isAnswered);
  // The notice may be opened again and again; after each time the answer is cleared and the wait
  // starts over. The back key ends the loop even if the notice button was tapped in the same
  // frame.
  while (dialogScene == DialogScene::TOKUSHO && !Util::IsPressEscape()) {
    co_await EnumeratorTokusho();
    dialogScene = DialogScene::NONE;
    co_await NextFrame();  // the key that closed the notice is not meant for this window
    co_await Until(isAnswered);
  }
  // The back key beats a button tapped in the same frame, so no function is called then.
  switch (Util::IsPressEscape() ? DialogScene::NONE : dialogScene) {
    case DialogScene::NONE:
    case DialogScene::TOKUSHO:
      PlaySe(Se::CANCEL);
      break;
    case DialogScene::OK:
    case DialogScene::OK_OK_SE:
      PlaySe(dialogScene == DialogScene::OK ? Se::CHOICE : Se::CATEGORY_OK);
      funcOk();
      break;
    case DialogScene::CANCEL:
      PlaySe(Se::CANCEL);
      funcCancel();
      break;
    case DialogScene::SHOP:
      PlaySe(Se::CHOICE);
      funcShop();
      break;
  }
  // The chosen function has run by now, with the window still on screen.
  co_await Out();
}

GachaLackJewel::GachaLackJewel(Node& tf)
    : NormalDialog(tf, DialogScene::OK, "Btn_Shop/button_037_normal", DialogScene::SHOP) {}

StepOf<bool> GachaLackJewel::OfferShop(int Before, int AfterNum) {
  bool wantsShop = false;
  SetActive(true);
  SetMoney(Before, AfterNum);
  // The reference stays valid because this step keeps wantsShop alive until Update has ended.
  co_await Update({}, {}, [&wantsShop] { wantsShop = true; });
  SetActive(false);
  co_return wantsShop;
}

// OK_OK_SE calls the same funcOk as OK but plays CATEGORY_OK instead of CHOICE.
GachaSpendJewelCheck::GachaSpendJewelCheck(Node& tf)
    : NormalDialog(tf, DialogScene::CANCEL, OK_BUTTON, DialogScene::OK_OK_SE) {}

void GachaSpendJewelCheck::SetText(int Dia, int Cnt) {
  Write("Info/txt_InfoDia", Format("消費{0}個寶石，進行{1}次招募。", Dia, Cnt));
}

GachaSpendPaidJewelCheck::GachaSpendPaidJewelCheck(Node& tf)
    : NormalDialog(tf, DialogScene::CANCEL, OK_BUTTON, DialogScene::OK) {}

void GachaSpendPaidJewelCheck::SetText(int Dia, int Cnt) {
  Write("Info/txt_InfoPaidDia", Format("消費{0}個付費寶石，進行{1}次招募。", Dia, Cnt));
}

GachaSpendFriendPtCheck::GachaSpendFriendPtCheck(Node& tf)
    : NormalDialog(tf, DialogScene::CANCEL, OK_BUTTON, DialogScene::OK) {}

void GachaSpendFriendPtCheck::SetFriendPt(int price, int Cnt) {
  Write("Info/txt_InfoPaidDia", Format("消費{0}Pt，進行{1}次招募。", price, Cnt));
}

GachaSpendTicketCheck::GachaSpendTicketCheck(Node& tf)
    : NormalDialog(tf, DialogScene::CANCEL, OK_BUTTON, DialogScene::OK),
      icon(anim->Need<RawImage>("Info/icon_ticket")) {}

void GachaSpendTicketCheck::SetText(const std::string& ticketName, int num, int Cnt,
                                    const std::string& wanted) {
  // wanted goes in front with nothing between, so it has to bring its own line break.
  Write("Info/txt_InfoTicket", wanted + Format("消費{0}{1}張，進行{2}次招募。", ticketName, num, Cnt));
}

// --- Windows whose answer the screen waits for by itself ---

ChoiceDialog::ChoiceDialog(Node& tf) : gachaDialogBase(tf) {
  BindButton(anim->GetNode(), CANCEL_BUTTON, ButtonRes, Answer::CANCEL);
}

// Each button keeps its own count and stores it only on OK. A refusal leaves ScoutCnt as it was,
// so read it only after OK.
Ref<UIOCommonButton> ChoiceDialog::BindOk(std::string_view path, int count) {
  const Ref<UIOCommonButton> button = ButtonAt(path);
  button->SetOnClick([this, count] {
    ButtonRes = Answer::OK;
    ScoutCnt = count;
  });
  button->SetOnDisableClick([this] { ButtonRes = Answer::REFUSED; });
  return button;
}

Step ChoiceDialog::WaitForAnswer() {
  // ButtonRes is not cleared here: without Init an old answer, REFUSED included, would end the
  // next wait at once. The back key turns an answer given in the same frame into CANCEL.
  co_await Until([this] { return ButtonRes != Answer::NONE || Util::IsPressEscape(); });
  if (Util::IsPressEscape()) ButtonRes = Answer::CANCEL;
}

GachaSpendCountTicketCheck::GachaSpendCountTicketCheck(Node& tf)
    : ChoiceDialog(tf), icon(anim->Need<RawImage>("Info/icon_ticket")) {
  BindOk("Btn_OneUse/button_036_normal", LOT_COUNT_01);
  // Kept because SetOkActive switches only the ten draws; the single one is left alone.
  Right_1 = BindOk("Btn_TenUse/button_036_normal", LOT_COUNT_10);
}

void GachaSpendCountTicketCheck::SetText(bool hidesWarning) {
  const MUtility& texts = MasterData::Texts();
  Write("label/txt_Title", texts.ticket_together_title());
  Write("Info/txt_InfoTicket", texts.ticket_together_info());
  Write("txt_InfoTicket_1", texts.ticket_together_warning());
  Write("Info/Label/txt_TotalPt", texts.common_have());
  anim->Need("txt_InfoTicket_1")->SetActive(!hidesWarning);
}

void GachaSpendCountTicketCheck::SetItemNum(int Before) {
  Write("Info/txt_BeforeNum", Util::CommaString(Before));
}

GachaPointSelectCheck::GachaPointSelectCheck(Node& tf)
    : ChoiceDialog(tf), icon(anim->Need("GachaResultIcon_check")), Right(BindOk(OK_BUTTON)) {}

void GachaPointSelectCheck::SetPoint(int cost) {
  Write("txt_Info", Format("消費{0}點數，與上列卡片交換。", cost));
}

GachaPointExchangeDialog::GachaPointExchangeDialog(Node& tf) : gachaDialogBase(tf) {
  Write("label/txt_Title", STR_TABLE::SYS_HEADING_CHECK());
  // A bar in the text marks a line break: a|b becomes two lines.
  Write("txt_Info", ReplaceAll(STR_TABLE::GACHA_CONTENT_EXCHANGE_PT(), "|", "\n"));
  Write("Dia/txt_Possesstion", MasterData::Texts().GACHA_TEXT_POINTNAME());
  BindButton(anim->GetNode(), OK_BUTTON, m_IsOk, true);
}

Step GachaPointExchangeDialog::Update(int beforeNum, int afterNum) {
  SetActive(true);
  Write("Dia/txt_DiaNum", Util::CammaText(beforeNum));
  TextExtensions::SetScaledText(*anim->Need<Label>("Dia_BuyAfter/txt_AfterDiaNum"),
                                Util::CammaText(afterNum));
  co_await In();
  // Cleared after the opening, unlike in NormalDialog, so a tap during the animation is dropped.
  // Only OK ends the wait; the back key is not asked.
  m_IsOk = false;
  co_await Until([this] { return m_IsOk; });
  PlaySe(Se::CATEGORY_OK);
  co_await Out();
  SetActive(false);
}

}  // namespace game::recruit
