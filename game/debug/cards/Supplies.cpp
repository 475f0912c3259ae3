/*
 * Gives the player money and items through the debug calls, and sends the calls that spend them. A
 * caller supplies first and spends afterwards. Both sides keep UserData in step with the server:
 * supplies are entered locally and sent as totals, and the replies to spending overwrite the local
 * numbers.
 */
#include "game/debug/cards/Supplies.h"

#include "game/player/HaveCard.h"
#include "game/player/TemporaryData.h"
#include "game/server/ReplyLists.h"
#include "game/server/calls/CardCalls.h"
#include "game/server/calls/DebugCalls.h"
#include "game/util/Clocks.h"

namespace game::cardtools {
namespace {

Step GiveItems(Items items) {
  std::vector<DBConnect::DebugItem> counts;
  for (const auto& [id, count] : items) {
    // Entered locally first, because the server is told the new total and not the gain: 5 held and
    // 3 given sends 8.
    UserData::Get()->GetItem(id, count);
    counts.push_back({id, UserData::Get()->HaveItemNum(id)});
  }
  co_await Checked(DBConnect::Get()->DebugSetItems(std::move(counts)));
}

void TakePayment(const JSON2Object& reply) {
  // The reply carries amounts that remain, so they replace the local ones and nothing is
  // subtracted here.
  UserData::Get()->SetMoney(reply.getInt("mny"));
  for (const auto& [id, count] : ReadMap(reply, "items", "id", "qty")) UserData::Get()->SetItem(id, count);
}

}  // namespace

road::Walker WalkerOf(const HaveCard& card) {
  // Filled by position, so the order has to follow the fields of road::Walker.
  return {card.Level,           card.MaxLevel(),
          card.limitOver,       card.master->limit_over_count,
          card.unLockSkillRoad, Util::JapaneseDate().GetUnixTime()};
}

int CoinRate(records::TRAINING_TYPE kind, const HaveCard& card) {
  return TemporaryData::Get()->m_TrainingCoinDownRate(kind, card.chara_id(), card.card_id);
}

Step Supply(int money, Items items) {
  UserData::Get()->AddMoney(money);
  co_await Checked(DBConnect::Get()->DebugSetMoney(UserData::Get()->money));
  co_await GiveItems(std::move(items));
}

Step TopUpItems(Items items) {
  Items missing;
  for (const auto& [id, count] : items) {
    const int held = UserData::Get()->HaveItemNum(id);
    // Only the shortfall is given: 30 held of 50 wanted adds 20, and an item held in sufficient
    // number is left out.
    if (held < count) missing.Set(id, count - held);
  }
  co_await GiveItems(std::move(missing));
  UserData::Get()->LoadItemListDB(co_await Checked(DBConnect::Get()->GetItemList()));
}

Step TopUpMoney(int money) {
  UserData* user = UserData::Get();
  const int before = user->money;
  if (before < money) user->AddMoney(money - before);
  // Awaited without Checked, so that a refusal reaches the next line, which restores the earlier
  // amount.
  co_await DBConnect::Get()->DebugSetMoney(user->money);
  if (!DBConnect::Get()->IsCompleted()) user->SetMoney(before);
}

Step SendPanels(int slot, road::PanelIDs panels, road::Bill bill) {
  const JSON2Object reply = co_await Checked(DBConnect::Get()->OpenCardPanels(
      {.cardSlot = slot, .panelIDs = std::move(panels), .useMoney = bill.coin, .useItems = bill.items}));
  TakePayment(reply);
  // Panels can also bring skill items, which the reply lists apart from the ordinary ones.
  for (const auto& [id, count] : ReadMap(reply, "skillItems", "id", "qty"))
    UserData::Get()->SetSkillItemNum(id, count);
}

Step SendLesson(int slot, Items items, int exp, int money, int forceEffect) {
  DBConnect::GrowCardsSend lesson{.baseSlotID = slot, .spendItems = {}, .spendMoney = money, .gainExp = exp};
  for (const auto& [id, count] : items) lesson.spendItems.push_back({id, count});
  TakePayment(co_await Checked(DBConnect::Get()->GrowCard(std::move(lesson), forceEffect)));
}

}  // namespace game::cardtools
