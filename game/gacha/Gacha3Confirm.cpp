/*
 * Decides whether the selected goods may be bought and gets the player's consent before a draw is
 * requested. ConfirmDialogStep looks up the goods, lets RefusalOf pick the dialog for an obstacle,
 * and otherwise goes on to ConfirmSpending, which shows the balance before and after. The two Ask
 * overloads open a window and turn its closing into a yes or no. The balances shown are worked out
 * from the local purse; the draw itself is sent later, by the caller.
 */
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/Gacha3.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/shop/MonthlyPassUtils.h"

namespace game {

using namespace recruit;

// The pass's terms may have changed while the screen was open.
Step Gacha3::CheckSubscriptionVersion(Row<Goods> master) {
  const bool holdsPass = UserData::Get()->nowSubscriptionList->CheckSubscription(
      NowSubscriptionList::CheckSubscriptionType::BEN);
  // The version counts only for a pass holder on PREMIUM goods. master is dereferenced as soon as
  // a pass is held, so callers must have found the row.
  if (holdsPass && master->gacha_type == MGachaGoods::Type::PREMIUM &&
      MonthlyPassUtils::GetValidVerisonID() != m_SubscVersion)
    co_await PassErrorStep();
}

Step Gacha3::PassErrorStep() {
  Root::Get()->SetConnectingEffect(false);
  const MUtility& texts = MasterData::Texts();
  return ConnectErrorDialogStep(DialogText(texts.common_confirmation(), texts.error_lirrapass()));
}

StepOf<bool> Gacha3::ConfirmDialogStep() {
  if (isTutorialGachaMode_) {
    PlaySe(Se::MENU);
    co_return true;
  }
  const Row<Goods> goods = FindGoods(selectGachaGoodsID_);
  // A refusal ends the attempt with false even if the player buys jewels from within it, so the
  // goods must then be tapped again.
  if (std::optional<Step> refusal = RefusalOf(*goods)) {
    co_await std::move(*refusal);
    co_return false;
  }
  co_return co_await ConfirmSpending(goods);
}

// The dialog that tells why the goods cannot be bought now.
std::optional<Step> Gacha3::RefusalOf(const Goods& goods) {
  const GachaPurse purse = UserData::Get()->Purse();
  const bool canPay = goods.IsRunnable(purse);
  // The limit comes before any question of payment, so goods that are used up are refused even
  // when the pass would pay. An empty result means the purchase may go on.
  if (!IsBelowLimit(goods))
    return SimpleDialogStep(goods.is_daily_reset ? ConstText::GachaDailyLimit()
                                                 : ConstText::GachaCountLimit());
  if (PassPaysFor(goods)) return {};

  // Tickets and friend points are settled before the maintenance check, which therefore holds back
  // only purchases in jewels.
  const bool takesTickets = goods.IsTicket(purse);
  if (takesTickets || goods.IsFP(purse)) {
    if (canPay) return {};
    return SimpleDialogStep(takesTickets ? ConstText::GachaNotEnoughTicket() : ConstText::GachaNotEnoughFP());
  }

  if (TemporaryData::Get()->m_IsSubGemMaintenance) return MaintenanceRestrictionDialog();
  if (canPay) return {};
  if (goods.IsRM(purse)) return LackStep(&*gachaLackPaidJewel, purse.payment, goods.PriceRM(purse));
  return LackStep(&*gachaLackJewel, purse.coin, goods.PriceMC(purse));
}

StepOf<bool> Gacha3::ConfirmSpending(Row<Goods> goods) {
  const GachaPurse purse = UserData::Get()->Purse();
  const bool isFree = PassPaysFor(*goods);
  // A draw covered by the pass is shown at price 0: with 500 coins the dialog reads 500 before and
  // 500 after, where a price of 300 would give 200.
  const int draws = goods->LotCount(purse), price = isFree ? 0 : goods->Price(purse);
  recruit::NormalDialog* dialog = nullptr;
  if (goods->IsFP(purse)) {
    dialog = &*gachaSpendFriendPtCheck;
    dialog->SetMoney(purse.friendPoint, purse.friendPoint - price, true);
    gachaSpendFriendPtCheck->SetFriendPt(price, draws);
  } else if (goods->IsRM(purse)) {
    dialog = &*gachaSpendPaidJewelCheck;
    dialog->SetMoney(purse.payment, purse.payment - price);
    gachaSpendPaidJewelCheck->SetText(price, draws);
  } else {
    dialog = &*gachaSpendJewelCheck;
    dialog->SetMoney(purse.coin, purse.coin - price);
    gachaSpendJewelCheck->SetText(price, draws);
  }
  DialogActive(true);
  const bool isOk = co_await Ask(dialog);
  DialogActive(false);
  if (isOk && isFree && !PassPaysFor(*goods)) co_await PassErrorStep();  // it has ended meanwhile
  co_return isOk;
}

Step Gacha3::LackStep(GachaLackJewel* dialog, int held, int price) {
  DialogActive(true);
  // The subtraction is done in 64 bits and then clamped to int. Holding 100 against a price of 250
  // passes -150, so a negative number is the shortfall.
  const bool wantsShop = co_await dialog->OfferShop(held, ClampToInt(std::int64_t{held} - price));
  DialogActive(false);
  if (wantsShop) co_await BuyDialog();
}

StepOf<bool> Gacha3::Ask(recruit::NormalDialog* dialog) {
  bool isOk = false;
  dialog->SetActive(true);
  // The callback writes to a local of this coroutine, which lives on while Update is awaited. If
  // the callback does not run, the answer stays false.
  co_await dialog->Update([&isOk] { isOk = true; });
  dialog->SetActive(false);
  co_return isOk;
}

// A button that is out of use tells why, and the window stays.
StepOf<bool> Gacha3::Ask(ChoiceDialog* dialog, const char* okSound, std::string heading,
                         std::string refusal) {
  using Answer = ChoiceDialog::Answer;
  // heading and refusal are held by value because callers return this coroutine without awaiting
  // it, and their temporaries are gone when it resumes.
  dialog->SetActive(true);
  dialog->Init();
  co_await dialog->In();
  for (co_await dialog->WaitForAnswer(); dialog->ButtonRes == Answer::REFUSED;
       co_await dialog->WaitForAnswer()) {
    PlaySe(Se::CHOICE);
    co_await NormalDialogStep(heading, refusal);
    dialog->Init();
  }
  const bool isOk = dialog->ButtonRes == Answer::OK;
  PlaySe(isOk ? okSound : Se::CANCEL);
  co_await dialog->Out();
  dialog->SetActive(false);
  co_return isOk;
}

}  // namespace game
