/*
 * Runs the shop's small windows as coroutine steps. SetUp ties five windows to their nodes, and
 * Drive closes the veil, awaits the one job that JobStep picks by `type`, and opens the veil
 * again. Telling what a pack or a pass holds ends in ContentsStep, which the buying half of the
 * class also uses for its closing window. Buttons do not act by themselves: they write a STEP into
 * m_Step, and the running step polls it. Results are left in isBuy and confirmResult for the
 * caller to read after Drive.
 */
#include "game/shop/buy/ShopDialog.h"

#include "game/master/MUtility.h"
#include "game/shop/Offers.h"
#include "game/ui/Caption.h"
#include "game/ui/CountStepper.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIHelper.h"
#include "game/ui/WaitForOk.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(ShopDialog);

// --- A window, and the list in it ---

void ShopDialog::Window::Bind(Node& node) {
  tf = &node;
  SetAnimComponent(node);
  SetActive(false);
}

// Master texts mark line breaks with "|", so "a|b" comes out on two lines. Text that must stay on
// one line has its bars removed by the caller first.
void ShopDialog::Window::SetText(std::string_view path, std::string_view text) const {
  tf->Need<Label>(path)->SetText(ReplaceAll(std::string(text), "|", "\n"));
}

// The row callback holds its own copy of the lines, so rows can still be filled after this method
// has returned.
void ShopDialog::Window::ShowLines(std::vector<ContentLine> lines) {
  SetActive(true);
  Scroll.Show(tf->Need("ScrollV/ScrollV"), buyScrollLists, lines.size(),
              [lines](const BuyScrollList& row, int line) { row.Show(lines[line]); });
}

// Hides the node only once the closing animation has ended; the other way round the animation
// would not be seen.
Step ShopDialog::Window::Leave() {
  co_await SetWindowOutAnim();
  SetActive(false);
}

ShopDialog::Window::BuyScrollList::BuyScrollList(Node& node)
    : Ground(node.Need("Ground")),
      ItemName(node.Need<Label>("Ground/txt_ItemName")),
      ItemNum(node.Need<Label>("Ground/txt_ItemNum")),
      Info(node.Need<Label>("txt_Category")) {}

// A heading uses Info and hides Ground with the name and number in it; an item line does the
// reverse. Both sides are set on each call, so a row that showed a heading before keeps nothing of
// it. A heading without a name leaves the row blank.
void ShopDialog::Window::BuyScrollList::Show(const ContentLine& line) const {
  Ground->SetActive(!line.isHeading);
  Info->SetText(line.isHeading ? line.name : "");
  TextExtensions::SetScaledText(*ItemName, Util::NoBreakSpace(line.name));
  TextExtensions::SetScaledText(*ItemNum, line.number);
}

// --- The jobs ---

void ShopDialog::SetUp() {
  DialogScene::SetUp();
  buyConfirm.Bind(*Need("UICanvas/BuyConfirm"));
  itemPacBuyCheckDialog.Bind(*Need("UICanvas/PackBuyCheck"));
  compPackDialog.Bind(*Need("UICanvas/PackBuyComplete"));
  passPackDialog.Bind(*Need("UICanvas/PassComplete"));
  m_ConfirmMonthlyPassDialog.Bind(*Need("UICanvas/ConfirmMonthlyPassDialog"));
  // Needs buyConfirm.tf, so it comes after that window's Bind.
  m_Stepper = buyConfirm.tf->Need<CountStepper>("UseNum");
}

// The veil stays while one window follows another.
Step ShopDialog::Drive() {
  // Only a purchase that goes through sets this again, in BuyStep.
  isBuy = false;
  m_Veil->Play("In", 0);
  co_await JobStep();
  co_await UIHelper::WaitAnimation(m_Veil, "Out");
}

// Not a coroutine itself: it hands the chosen step to Drive, which awaits it.
Step ShopDialog::JobStep() {
  switch (type) {
    case Type::ITEMBUY:
    case Type::SPBUY:
      return ItemCheckDialogStep();
    case Type::DIAINFO:
      return DiaInfoDialogStep();
    case Type::CARDINFO:
      return CardInfoDialogStep();
    case Type::CONFIRMMONTHLYPASS:
      return ConfirmMonthlyPassStep();
    case Type::NONE:
      break;
  }
  // Reached with NONE or a value without a case: a cancel sound, and no window opens.
  PlaySe(Se::CANCEL);
  return {};
}

// Takes the name and the lines by value, because its callers may be plain functions whose locals
// are gone while this step still runs. The window is a member of the dialog and can be passed as a
// pointer.
Step ShopDialog::ContentsStep(Window* window, std::string name, std::vector<ContentLine> lines) {
  // The title stays on one line: "A|B" becomes "AB", where SetText alone would break it.
  window->SetText("txt_ItemName", ReplaceAll(name, "|", ""));
  window->ShowLines(std::move(lines));
  co_await window->SetWindowInAnim();
  co_await WaitForOk(window->tf->Need<UIOCommonButton>("Btn_OK/button_036_normal"));
  PlaySe(Se::CHOICE);
  co_await window->Leave();
}

// An unknown pack gives an empty step, so nothing is shown. Packs and passes share passPackDialog,
// so both jobs set txt_Info anew.
Step ShopDialog::DiaInfoDialogStep() {
  const Row<MPaymentOne> pack = FindPack(dialogParam.Param1);
  if (!pack) return {};
  passPackDialog.SetText("txt_Info", pack->buy_info);
  return ContentsStep(&passPackDialog, pack->name, PackContents(*pack));
}

Step ShopDialog::CardInfoDialogStep() {
  const Row<MPaymentCardOne> card = MasterData::Get()->mPaymentCard->Get(dialogParam.Param1);
  if (!card) return {};
  passPackDialog.SetText("txt_Info", "※購買後在指定天數內，可獲得以下道具");
  return ContentsStep(&passPackDialog, card->name, CardContents(card->payment_id));
}

// The back key does not answer this one.
Step ShopDialog::ConfirmMonthlyPassStep() {
  const MUtility& texts = MasterData::Texts();
  Window& window = m_ConfirmMonthlyPassDialog;
  window.SetText("label/txt_Title", texts.common_confirmation());
  window.SetText("txt_Info", texts.jewel_LirraPass_only());
  // The buttons only record the choice in m_Step; the wait below sees it and goes on.
  BindButton(window.tf, "Btn_Cancel/button_038_normal", m_Step, STEP::END, Se::CANCEL);
  BindButton(window.tf, "Btn_OK/button_036_normal", m_Step, STEP::ITEM_BUY, Se::DECISION)
      ->Need<Caption>("")
      ->SetText(texts.monthly_pass());
  co_await window.SetWindowInAnim();
  co_await Until([this] { return m_Step != STEP::NONE; });
  confirmResult = m_Step == STEP::ITEM_BUY;
  co_await window.Leave();
}

}  // namespace game
