// How many, the last look at the purse, the server's answer.
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/server/calls/ShopCalls.h"
#include "game/shop/buy/ShopDialog.h"
#include "game/ui/CountStepper.h"
#include "game/ui/TextExtensions.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// Text colours for the price in UpdateText.
constexpr char TOO_DEAR[] = "C40300", AFFORDABLE[] = "FFFFF9";
constexpr int NOT_BOUGHT = 333;  // the code that the player is told

}  // namespace

// The whole purchase in order: choose a count, confirm it, buy. The && stops at the first refusal,
// so the server is not asked unless both windows were answered with OK.
Step ShopDialog::ItemCheckDialogStep() {
  m_Goods = MasterData::Find(&MasterData::mPaymentItem, dialogParam.Param1);
  if (!m_Goods) co_return co_await ConnectErrorDialogStep(ConstText::ConnectError());
  InitItemBuyDialog();
  if (co_await ChooseCountStep() && co_await FinalCheckStep()) co_await BuyStep();
}

// Built afresh on each call, so a balance that changed while a window was open is seen at once. A
// price in jewels is looked at first, then gold; with neither, price stays 0 and BuyStep ends
// without buying.
BuyCount ShopDialog::Terms() const {
  const UserData& user = *UserData::Get();
  BuyCount terms{.limit = m_Goods->buy_limit,
                 .bought = user.GetItemShopLimit(m_Goods->id, m_Goods->reset_month, m_Goods->reset_day)};
  if (m_Goods->price > 0) {
    terms.price = m_Goods->price;
    terms.balance = user.coin();
  } else if (m_Goods->gold > 0) {
    terms.price = m_Goods->gold;
    terms.balance = user.money;
  }
  return terms;
}

void ShopDialog::ShowCurrency(const Node& window, std::string_view part) const {
  window.Need<Image>(part)->SetPicture(LoadPicture(m_Goods->price > 0 ? "art/icon/gem" : "art/icon/coin"));
}

// --- How many ---

void ShopDialog::InitItemBuyDialog() {
  const Node& window = *buyConfirm.tf;
  // The callbacks turn a wish into a count through BuyCount. With 3 left and 3 chosen, a step up
  // gives 3 again, and SetCount reads the unchanged count as PLUS_ERR. With 1 chosen, a step down
  // also stays at 1 and gives MINUS_ERR.
  m_Stepper->Bind(
      [this](int add) {
        SetCount(Terms().Stepped(ItemCnt, add), add > 0 ? STEP::PLUS_ERR : STEP::MINUS_ERR);
      },
      [this] { SetCount(Terms().Most(), STEP::PLUS_ERR); }, [this] { m_Step = STEP::PLUS_ERR; });
  BindButton(&window, "Btn_Cancel/button_038_normal", m_Step, STEP::END);
  // Whether the purse suffices is decided at the press, with the count of that moment.
  // ChooseCountStep then either closes the window or explains the lack.
  window.Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick([this] {
    m_Step = Terms().Affords(ItemCnt) ? STEP::ITEM_BUY : STEP::ITEM_BUY_ERR;
  });

  buyConfirm.SetText("ItemPack/txt_ItemName", m_Goods->name);
  buyConfirm.SetText("ItemPack/txt_Info", m_Goods->comment);
  LoadAddressableTexture(m_DialogSvrAssetMgr, window.Need<RawImage>("ItemPack/icon"),
                         Address::ShopIcon(m_Goods->icon));
  ShowCurrency(window, "Price/KakinIcon");
  window.Need("Deadline")->SetActive(m_Goods->end_date.has_value());
  if (m_Goods->end_date)
    buyConfirm.SetText("Deadline/txt_DeadkineNum", m_Goods->end_date->ToYMDhmString() + "為止");
  // Without a limit, Left() is 0 minus what was bought, a number that means nothing, so the plate
  // is hidden then.
  window.Need("Quantity")->SetActive(m_Goods->buy_limit > 0);
  buyConfirm.SetText("Quantity/txt_QuantityNum", Format("{0}次", Terms().Left()));
  UpdateText();
}

// std::exchange stores the new count and returns the old one. If they are equal the step was
// refused, and whenSame says which message follows; otherwise the sound of a changed count plays.
void ShopDialog::SetCount(int count, STEP whenSame) {
  if (std::exchange(ItemCnt, count) == count) {
    m_Step = whenSame;
  } else {
    Sound::Get()->LoadAndPlaySe(m_DialogSvrAssetMgr, Se::ADD_ITEM_BUTTON, false);
  }
  UpdateText();
}

// Must follow each change of the count or of the balance: it renews the stepper's buttons and the
// total price. At a price of 100 and a balance of 250, a count of 2 is affordable, and CanAdd
// refuses the third.
void ShopDialog::UpdateText() {
  const BuyCount terms = Terms();
  m_Stepper->Show(ItemCnt, ItemCnt > 1, terms.CanAdd(ItemCnt));
  const Ref<Label> price = buyConfirm.tf->Need<Label>("Price/txt_PriceNum");
  const bool affords = terms.Affords(ItemCnt);
  price->SetOutline(affords ? 0 : 3, price->OutlineColor());  // red alone is hard to read on the night plate
  TextExtensions::SetScaledText(*price, Util::SetRichTextColor(Util::CommaString(terms.Cost(ItemCnt)),
                                                               affords ? AFFORDABLE : TOO_DEAR));
}

// Polls once a frame until the player buys or leaves; the back key goes before whatever a button
// has recorded. Gives true only for ITEM_BUY, and m_Step still holds that value afterwards.
StepOf<bool> ShopDialog::ChooseCountStep() {
  co_await buyConfirm.SetWindowInAnim();
  for (;; co_await NextFrame()) {
    const STEP step = Util::IsPressEscape() ? STEP::END : m_Step;
    if (step == STEP::NONE) continue;
    PlaySe(step == STEP::ITEM_BUY ? Se::CHOICE : Se::CANCEL);
    if (step == STEP::ITEM_BUY || step == STEP::END) {
      co_await buyConfirm.Leave();
      co_return step == STEP::ITEM_BUY;
    }
    if (step == STEP::PLUS_ERR) co_await RefuseCountStep(STR_TABLE::SYS_CONTENT_ERR_PLUS());
    if (step == STEP::MINUS_ERR) co_await RefuseCountStep(STR_TABLE::SYS_CONTENT_ERR_MINUS());
    if (step == STEP::ITEM_BUY_ERR) co_await LackStep();
    // The player chose in a message to go elsewhere, so the purchase is given up.
    if (m_CommonStatus > 0) co_return false;
    // Cleared only after the message has closed, which also drops presses recorded meanwhile.
    // Without it the same message would open again on the next frame.
    m_Step = STEP::NONE;
  }
}

Step ShopDialog::RefuseCountStep(std::string why) {
  // Stops the stepper before the message opens, so that a button held down does not go on asking
  // for steps behind it.
  m_Stepper->StopRepeating();
  return NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), std::move(why));
}

// Goods for gold get a plain message over the open window. For jewels the count window makes room
// for another dialog and comes back afterwards, unless the player goes elsewhere.
Step ShopDialog::LackStep() {
  if (m_Goods->gold > 0) co_return co_await SimpleDialogStep(ConstText::NotEnoughMoney());
  co_await buyConfirm.SetWindowOutAnim();
  const int jewels = UserData::Get()->coin();
  // The second number is what would remain, below zero here: 50 jewels at a cost of 120 give -70.
  // The cost has 64 bits, hence the clamp.
  co_await GachaLackJewelSceneDialog(jewels, ClampToInt(jewels - Terms().Cost(ItemCnt)));
  if (m_CommonStatus > 0) co_return;
  // The balance may have changed in the dialog, so price colour and buttons are renewed before the
  // window returns.
  UpdateText();
  co_await buyConfirm.SetWindowInAnim();
}

// --- Before and after ---

StepOf<bool> ShopDialog::FinalCheckStep() {
  Window& window = itemPacBuyCheckDialog;
  const BuyCount terms = Terms();
  for (const char* part : {"Balance/Icon", "Price/KakinIcon"}) ShowCurrency(*window.tf, part);
  window.tf->Need("txt_Info")->SetActive(m_Goods->price > 0);
  window.SetText("txt_ItemName", ReplaceAll(m_Goods->name, "|", ""));
  window.SetText("Balance/txt_Num_1", Util::CommaString(terms.balance));
  window.SetText("Balance/txt_Num_2", Util::CommaString(terms.balance - terms.Cost(ItemCnt)));
  TextExtensions::SetScaledText(*window.tf->Need<Label>("Price/txt_PriceNum"),
                                Util::CommaString(terms.Cost(ItemCnt)));
  window.ShowLines(GoodsContents(m_Goods->id, ItemCnt));
  BindButton(window.tf, "Btn_OK/button_036_normal", m_Step, STEP::ITEM_BUY);
  BindButton(window.tf, "Btn_Cancel/button_038_normal", m_Step, STEP::END);

  // ChooseCountStep left ITEM_BUY here. Without the reset the wait below would end at once and
  // count as a yes.
  m_Step = STEP::NONE;
  co_await window.SetWindowInAnim();
  co_await Until([this] { return m_Step != STEP::NONE || Util::IsPressEscape(); });
  const bool isYes = m_Step == STEP::ITEM_BUY;
  PlaySe(isYes ? Se::CHOICE : Se::CANCEL);
  co_await window.Leave();
  co_return isYes;
}

// --- The purchase ---

Step ShopDialog::BuyStep() {
  const MUtility& texts = MasterData::Texts();
  const BuyCount terms = Terms();
  if (terms.price < 1) co_return;
  if (!m_Goods->IsValid(UserData::Get()->Customer()))
    co_return co_await SimpleDialogStep(ConstText::DiaPastPeriod(), false);
  if (!terms.Affords(ItemCnt)) {
    const std::string unit = m_Goods->gold > 0 ? texts.unit_text_money() : texts.unit_text_dia();
    co_return co_await SimpleDialogStep(ConstText::NotEnoughPrice(unit), false);
  }
  // With a limit of 5 and 3 bought, 2 more pass and 3 are refused.
  if (terms.IsOverLimit(ItemCnt)) co_return co_await SimpleDialogStep(ConstText::DiaBuyLimit(), false);
  if (!co_await BuyItemConnect()) co_return;
  // TakeGoods brings in the goods and balances but not the number of purchases, so that is
  // recorded here, and only after a success.
  UserData::Get()->AddItemShop(m_Goods->id, ItemCnt);
  isBuy = true;
  co_await ContentsStep(&compPackDialog, m_Goods->name + "已購買。", GoodsContents(m_Goods->id, ItemCnt));
}

// Gives true only when the server completed the purchase and its goods have been taken over. On
// failure the player has already been told when this returns, so BuyStep just ends.
StepOf<bool> ShopDialog::BuyItemConnect() {
  using Code = DBConnect::ResultCode;
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->BuyGemGoods(m_Goods->id, ItemCnt));
  if (connect->IsCompleted()) {
    const JSON2Object reply = connect->m_ResponseJson;
    ThirdPartyEventHandler::BuyItemFromShop();
    SendAchievement(reply, false);
    co_await TakeGoods(reply);
    co_return true;
  }
  // The sale ended by the server's reckoning, although IsValid still held on the device; this has
  // its own message.
  if (connect->m_ResultCode == Code::NotMatchSellTimeCondition) {
    co_await SimpleDialogStep(ConstText::DiaPastPeriod(), false);
    co_return false;
  }
  // MaxItem and MaxMoney are refusals rather than failures of the connection, so they skip this
  // dialog. Both ways then go on to the two messages below.
  if (connect->m_ResultCode != Code::MaxItem && connect->m_ResultCode != Code::MaxMoney)
    co_await ConnectErrorDialogStep(connect);
  const MUtility& texts = MasterData::Texts();
  co_await SimpleDialogStep(DialogText(texts.common_confirmation(), texts.impossible_buy_item()));
  co_await SimpleDialogStep(ConstText::PaymentError2(NOT_BOUGHT), false);
  co_return false;
}

// The reply's balances and item quantities go to setters as they are; the count bought is not
// added to them here. Avatars are awaited one after another, so the step ends only when the last
// is dealt with.
Step ShopDialog::TakeGoods(JSON2Object json) {
  const DBConnect::BuyGemGoodsRecevie reply(json);
  UserData& user = *UserData::Get();
  user.SetPayment(reply.pgem);
  user.SetMc(reply.fgem);
  user.SetMoney(reply.mny);
  user.SetFriendPoint(reply.frpt);
  for (const auto& item : reply.items) user.SetItem(item.id, item.qty);
  for (const auto& total : reply.itemaddups) user.SetTotalItem(total.id, total.addup);
  for (const int avatar : reply.avatarIDs) co_await user.AddAvatarWithConnectCheck(avatar);
  for (const int music : reply.musicIDs) user.AddGalleryMusic(music);
  user.AddPosters(reply.posterIDs);
}

}  // namespace game
