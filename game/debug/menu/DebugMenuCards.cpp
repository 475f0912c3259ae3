/*
 * Gives the player the released cards they lack, or sets the parameters of the cards they own to
 * their maximum or back to the start. Both actions collect numbers in groups by character and pass
 * them to SendInGroups, which returns the ones the server refused. The refused numbers become text
 * lines that TellRefused shows ahead of the outcome. The player's lists are loaded anew from the
 * server before that dialog, so the screens behind it show what was stored.
 */
#include "game/card/data/MCard.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"

namespace game {
namespace {

using Groups = std::vector<std::vector<int>>;

const MCard& AllCards() {
  return OrEmpty(MasterData::Get()->mCard);
}

// A group for each character of the card table, in its order.
Groups ValuesOf(const OrderedMap<int, std::vector<int>>& byCharacter) {
  Groups groups;
  for (const auto& [chara_id, group] : byCharacter) groups.push_back(group);
  return groups;
}

Groups MissingCards() {
  OrderedMap<int, std::vector<int>> missing;
  for (const auto& [id, card] : AllCards().GetAll()) {
    // The group is made before the test, so a character with nothing missing still gets one. The
    // erase below removes these, as there would be nothing to send for them.
    std::vector<int>& group = missing[card->chara_id];
    if (card->IsImplementation() && !UserData::Get()->GetHaveCardId(id)) group.push_back(id);
  }
  Groups groups = ValuesOf(missing);
  std::erase(groups, std::vector<int>());
  return groups;
}

Groups OwnedSlots() {
  OrderedMap<int, std::vector<int>> slots;
  // Creating the groups from the card table first fixes their order; the order of haveCard then
  // has no influence. The values are slots of owned cards, not card ids.
  for (const auto& [id, card] : AllCards().GetAll()) slots.PutIfAbsent(card->chara_id, {});
  for (const auto& [slot, card] : UserData::Get()->haveCard) slots[card->chara_id()].push_back(slot);
  return ValuesOf(slots);
}

std::string LineOf(const MCard::One& card) {
  return Format("cardID:{0} {1}", card.card_id, card.name);
}

}  // namespace

// One bad card must not keep the others from their change, so a refused group is tried again card by card.
StepOf<DebugMenu::Ids> DebugMenu::SendInGroups(CardCall call, Groups groups) {
  DBConnect& connect = *DBConnect::Get();
  Ids again, refused;
  // With groups {1, 2} and {3}, a refusal of the first puts 1 and 2 into `again`, while 3 is done.
  // The second loop then sends {1} and {2} by themselves, and just the ones that fail there are
  // returned.
  for (const Ids& group : groups) {
    if (!co_await Completes((connect.*call)(group))) again.insert(again.end(), group.begin(), group.end());
  }
  for (const int id : again) {
    if (!co_await Completes((connect.*call)({id}))) refused.push_back(id);
  }
  co_return refused;
}

// Page by page: a longer dialog would push its button off the screen.
Step DebugMenu::TellRefused(Lines cards, std::string outcome) {
  constexpr int PAGE_LINES = 8;
  // Twenty lines give pages of 8 and 8, and the last 4 share a page with the outcome. Exactly 8
  // lines make no page of their own, as the test is for more than PAGE_LINES.
  while (std::ssize(cards) > PAGE_LINES) {
    const Lines page(cards.begin(), cards.begin() + PAGE_LINES);
    cards.erase(cards.begin(), cards.begin() + PAGE_LINES);
    co_await Tell("確認", page);
  }
  // An empty line sets the refused cards apart from the outcome; without refusals the outcome
  // stands alone.
  if (!cards.empty()) cards.emplace_back();
  cards.push_back(outcome);
  co_await Tell("確認", cards);
}

Step DebugMenu::DebugAllCardGet() {
  if (!co_await Ask({"所持していない実装済みカードを全て入手しますか？"}, "確認", "はい", "いいえ"))
    co_return;
  Root::Get()->SetConnectingEffect(true);
  const Ids refused = co_await SendInGroups(&DBConnect::DebugPushCards, MissingCards());
  Lines errors;
  for (const int id : refused) errors.push_back(LineOf(*AllCards().Get(id)));
  UserData::Get()->LoadCardListDB(co_await Checked(Connecting(DBConnect::Get()->GetCardList())));
  co_await TellRefused(errors, errors.empty() ? "入手完了しました" : "以外を入手完了しました");
}

Step DebugMenu::DebugAllHaveCardGrow(bool toMax) {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  const CardCall call = toMax ? &DBConnect::DebugSetCardParamsMax : &DBConnect::DebugResetCardParams;
  if (!co_await Ask({"", "全所持カードのステータスを", toMax ? "MAXにしますか？" : "リセットしますか？"}))
    co_return;
  user.LoadCardPanelListDB(co_await Checked(Connecting(connect.GetCardPanelList())));

  Root::Get()->SetConnectingEffect(true);
  Ids slots, refused;
  for (const auto& [slot, card] : user.haveCard) slots.push_back(slot);
  std::ranges::sort(slots);
  // The cheapest way comes first: one call for all slots. When it is refused, the work starts over
  // by character and then, inside SendInGroups, card by card.
  if (!co_await Completes((connect.*call)(slots))) refused = co_await SendInGroups(call, OwnedSlots());
  Lines errors;
  // Here the refused numbers are slots, so the name is found through the owned card and its master
  // row.
  for (const int slot : refused) errors.push_back(LineOf(*user.GetHaveCard_Slot(slot)->master));

  user.LoadCardPanelListDB(co_await Checked(Connecting(connect.GetCardPanelList())));
  if (co_await Completes(Connecting(connect.GetSkillItemList())))
    user.LoadSkillItemListDB(connect.m_ResponseJson);
  const std::string done =
      toMax ? "全所持カードのステータスがMAXになりました。" : "全所持カードのステータスをリセットしました。";
  co_await TellRefused(errors, errors.empty() ? done : "以外の" + done);
}

}  // namespace game
