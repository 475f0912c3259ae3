/*
 * Spends tickets on draws, from the choice of the ticket to the booking of the server's reply.
 * TicketStep gathers the usable tickets of the case on show and passes the chosen one to
 * SelectTicketStep, where the player names the card, or to OrdinaryTicketStep, where the draw
 * decides. Both ask for consent and then use TicketGacha, which leaves the call and its errors to
 * IsStillOffered and updates the local data on success. IsStillOffered serves the point exchange
 * too.
 */
#include "game/assets/data/Address.h"
#include "game/card/data/MCard.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/Gacha3.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/util/ConstData.h"

namespace game {

using namespace recruit;

Step Gacha3::TicketStep() {
  if (!co_await TakeTodaysSelection()) co_return;
  const GachaPurse purse = UserData::Get()->Purse();
  bool isOnSale = false;
  std::vector<Ticket> tickets;
  for (const int goods_id : gachaGoodsIDs_.Get(selectGachaID_)) {
    const Row<Goods> goods = FindGoods(goods_id);
    if (!goods->IsValid()) continue;
    // Noted apart from the tickets, so that a case whose sale is over can be told from a player
    // who holds no ticket.
    isOnSale = true;
    const bool isForSale = UserData::Get()->CheckLimitGachaInfo(goods_id) && IsBelowLimit(*goods);
    // Goods that are used up or not paid by ticket count as 0 held and so stay off the list.
    const int held = isForSale && goods->IsTicket(purse) ? purse.HaveItemNum(goods->TicketItemID()) : 0;
    if (held > 0) tickets.push_back({goods->TicketItemID(), held, goods->TicketItemQty(purse), goods_id});
  }
  if (!isOnSale) {
    co_await OutOfDateStep();
    co_return OpenAnew();
  }
  if (tickets.empty()) {
    const Row<Goods> tapped = FindGoods(selectGachaGoodsID_);
    // The optional can be dereferenced at once: RefusalOf tests the limit first and returns a
    // dialog whenever the goods are not below it.
    if (tapped && !IsBelowLimit(*tapped)) co_return co_await *RefusalOf(*tapped);
    co_return co_await SimpleDialogStep(DialogText("未持有票券", "未持有票券。"));
  }

  DialogActive(true);
  backGroundObj->SetActive(true);
  if (co_await ChooseTicket(std::move(tickets))) {
    const Ticket ticket = gachaTicketSelect->SelectTicket;
    // Must be set before the draw, because TicketGacha counts the draw for the selected goods.
    selectGachaGoodsID_ = ticket.goods_id;
    co_await (FindGoods(ticket.goods_id)->select_gacha > 0 ? SelectTicketStep(ticket)
                                                           : OrdinaryTicketStep(ticket));
  }
  UpdateGachaIDAndGoods();
  DialogActive(false);
  backGroundObj->SetActive(false);
}

StepOf<bool> Gacha3::ChooseTicket(std::vector<Ticket> tickets) {
  GachaTicketSelect& window = *gachaTicketSelect;
  window.SetActive(true);
  window.CreateScroll(std::move(tickets));
  window.Init();
  co_await window.In();
  co_await HowToSelectGachaStep();
  co_await window.WaitForAnswer();
  const bool isChosen = window.ButtonRes == ChoiceDialog::Answer::OK;
  PlaySe(isChosen ? Se::CHOICE : Se::CANCEL);
  co_await window.Out();
  window.SetActive(false);
  co_return isChosen;
}

// Once, after the first run.
Step Gacha3::HowToSelectGachaStep() {
  int& step = UserData::Get()->m_OneTimeSelectGachaStep;
  if (Tutorial::SealTransition() || step != Tutorial::OneTimeStep::START) co_return;
  co_await Seconds(0.5);
  co_await HowToPlayStep(Tutorial::HowTo::SELECT_GACHA, true);
  co_await SetTutorialStep(Tutorial::SELECT_GACHA, UserData::CheckOneTimeTutorialNext(step));
}

Step Gacha3::OrdinaryTicketStep(Ticket ticket) {
  const bool asksCount = ticket.AsksCount();
  if (!co_await (asksCount ? ConfirmTicketCount(ticket) : ConfirmTicket(ticket))) co_return;
  // Taken before the call, whose reply overwrites the points.
  const int pointsBefore = HeldPoints(selectGachaID_);
  const int draws = asksCount ? gachaSpendCountTicketCheck->ScoutCnt : 1;
  // The two zeros stand where PlayStep's draw sends the pass and its benefit: a ticket pays here,
  // so neither is used.
  if (!co_await TicketGacha(DBConnect::Get()->RunGacha(ticket.goods_id, SvrUnixTime, 0, 0, draws), true))
    co_return;
  co_await GachaOutEffect(true);
  co_await CheckCeilScoutPt(selectGachaID_, pointsBefore);
  co_await ResultPointStep();
}

Step Gacha3::SelectTicketStep(Ticket ticket) {
  co_await CardPointSelectStep(
      SelectTicketCards(selectGachaID_, Date(SvrUnixTime + ConstData::JAPANESE_TIMEZONE)), true);
  if (point_select_card < 1 || !co_await ConfirmTicket(ticket)) co_return;
  const auto prizes = MasterData::Get()->mGachaDrop->GetList(selectGachaID_);
  const auto prize = std::ranges::find_if(
      prizes, [this](const auto& one) { return one->card_id == point_select_card && one->pick_up < 1; });
  if (prize == prizes.end() || (*prize)->prize_id < 1) co_return;
  if (!co_await TicketGacha(
          DBConnect::Get()->RunSelectGacha(ticket.goods_id, (*prize)->prize_id, SvrUnixTime), false))
    co_return;
  co_await GachaOutEffect(true);
  co_await ResultPointStep();
}

StepOf<bool> Gacha3::ConfirmTicket(Ticket ticket) {
  const Row<Goods> goods = FindGoods(ticket.goods_id);
  blurCamera_->SetActive(true);  // the list of cards has switched it off
  // For an ordinary ticket the id is 0 rather than a card picked earlier, and the line naming card
  // and character is left empty if no character is found.
  const auto card = MasterData::Find(&MasterData::mCard, goods->select_gacha > 0 ? point_select_card : 0);
  const auto character = MasterData::Find(&MasterData::mChara, card ? card->chara_id : 0);
  // Holding 12 tickets with a use of 10 shows 12 before and 2 after.
  gachaSpendTicketCheck->SetMoney(ticket.num, ticket.num - ticket.use);
  gachaSpendTicketCheck->SetText(goods->ticket->name, ticket.use, goods->LotCount(UserData::Get()->Purse()),
                                 character ? Format("【{0}】{1}\n", card->name, character->name) : "");
  Pictures()(gachaSpendTicketCheck->icon, Address::ItemIcon(ticket.id));
  return Ask(&*gachaSpendTicketCheck);
}

StepOf<bool> Gacha3::ConfirmTicketCount(Ticket ticket) {
  constexpr int WITHOUT_WARNING[] = {4002, 4003, 4006, 4007};
  GachaSpendCountTicketCheck& dialog = *gachaSpendCountTicketCheck;
  dialog.SetItemNum(ticket.num);
  dialog.SetText(std::ranges::count(WITHOUT_WARNING, ticket.id) > 0);
  // With fewer than LOT_COUNT_10 tickets the button is out of use, and Ask answers a tap on it
  // with the texts below.
  dialog.SetOkActive(ticket.num >= LOT_COUNT_10);
  Pictures()(dialog.icon, Address::ItemIcon(ticket.id));
  const MUtility& texts = MasterData::Texts();
  return Ask(&dialog, Se::CHOICE, texts.ticket_together_insufficient(),
             texts.ticket_together_insufficient_info());
}

StepOf<bool> Gacha3::IsStillOffered(Step call, bool mayExpire) {
  using Code = DBConnect::ResultCode;
  DBConnect* connect = DBConnect::Get();
  // Clears the results of the last draw before the call, so that a failure cannot leave old cards
  // behind.
  BeginDraw();
  co_await Connecting(std::move(call));
  if (connect->IsCompleted()) co_return true;
  const int code = connect->m_ResultCode;
  const MUtility& texts = MasterData::Texts();
  if (mayExpire && code == Code::ExpiredItem)
    co_await ConnectErrorDialogStep(DialogText(texts.common_confirmation(), texts.error_expiration_date()));
  // For these two codes the notice of OutOfDateStep says enough, so the general dialog is left
  // out.
  if (code != Code::UpdateRequired && code != Code::NotMatchSellTimeCondition)
    co_await ConnectErrorDialogStep(connect);
  // All failures end here with the screen opened anew. The caller gets false and must stop without
  // reading a reply.
  co_await OutOfDateStep();
  OpenAnew();
  co_return false;
}

StepOf<bool> Gacha3::TicketGacha(Step call, bool mayExpire) {
  if (!co_await IsStillOffered(std::move(call), mayExpire)) co_return false;
  const JSON2Object reply = DBConnect::Get()->m_ResponseJson;
  ThirdPartyEventHandler::GachaTicket(selectGachaID_);
  TakeReply(reply);
  TakePurse(reply);
  SetGachaResult(reply);
  ReportBlooms(reply, true);
  // Comes last because it may make another call, which replaces the response held by DBConnect.
  co_await CountDraw(FindGoods(selectGachaGoodsID_));
  co_return true;
}

}  // namespace game
