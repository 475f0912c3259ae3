/*
 * Keeps the player's currencies, stamina, item counts and experience within their limits. Free
 * gems (mc) and paid ones (payment) together form the coins, and spending uses the free ones
 * first. Stamina is not ticked by a timer: StaminaPastTime works out what has been regained since
 * staminaLastUpdate, and changes to stamina call it first. Gaining a level raises the stamina
 * limit and refills through the same path.
 */
#include "game/card/data/MExp.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/ScreenCalls.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

constexpr int FRIEND_POINT_MAX = 99'999'999;

// Sums are made in 64 bits and capped afterwards.
int Plus(int amount, int n, int most) {
  // For example, 90 plus 20 with a cap of 100 gives 100.
  return ClampToInt(std::min<std::int64_t>(std::int64_t{amount} + n, most));
}
// Stops at 0: taking 50 from 30 leaves 0, not -20.
int Minus(int amount, int n) {
  return ClampToInt(std::max<std::int64_t>(std::int64_t{amount} - n, 0));
}

int HealTerm() {
  return MasterData::Texts().stamina_heal_term();
}

}  // namespace

int UserData::coin() const {
  return ClampToInt(std::int64_t{mc} + payment);
}
void UserData::SetMoney(int value) {
  money = std::min(value, MasterData::Texts().money_max());
}
void UserData::SetMc(int value) {
  mc = std::min(value, MasterData::Texts().mc_max());
}
void UserData::SetPayment(int value) {
  payment = std::min(value, MasterData::Texts().payment_max());
}
void UserData::SetFriendPoint(int value) {
  friendPoint = std::min(value, FRIEND_POINT_MAX);
}

int UserData::AddMoney(int n) {
  return money = Plus(money, n, MasterData::Texts().money_max());
}
int UserData::SubMoney(int n) {
  return money = Minus(money, n);
}
void UserData::AddMc(int n) {
  mc = Plus(mc, n, MasterData::Texts().mc_max());
}
void UserData::SubMc(int n) {
  // The shortfall has to be worked out before mc changes. With mc 30 and payment 100, spending 50
  // takes 20 from payment and then brings mc to 0.
  if (mc < n) SubPayment(ClampToInt(std::int64_t{n} - mc));
  mc = Minus(mc, n);
}
void UserData::AddPayment(int n) {
  payment = Plus(payment, n, MasterData::Texts().payment_max());
}
void UserData::SubPayment(int n) {
  payment = Minus(payment, n);
}
int UserData::AddCoin(int n) {
  AddMc(n);
  return coin();
}
int UserData::SubCoin(int n) {
  SubMc(n);
  return coin();
}
void UserData::AddFriendPoint(int n) {
  friendPoint = Plus(friendPoint, n, FRIEND_POINT_MAX);
}
void UserData::SubFriendPoint(int n) {
  friendPoint = Minus(friendPoint, n);
}

int UserData::MaxStamina() const {
  const int base = MasterData::Texts().lp_base();
  const std::shared_ptr<MExp> ranks = MasterData::Get()->mExp;
  // Without the rank table the base value serves as the limit.
  return ranks ? ranks->MaxLp(playerLv, base) : base;
}

// The server counts LP as seconds of recovery, those towards the next one included.
void UserData::UpdateStamina(const JSON2Object& json) {
  const int term = HealTerm();
  const int gathered = json.getInt("stsc");
  // Set before StaminaPastTime, which uses it as its ceiling.
  staminaMax = MaxStamina();
  stamina = term > 0 ? gathered / term : 0;
  // Moves the clock back by the part already gathered. With a term of 300, 1000 seconds give 3
  // points, and the other 100 count towards the fourth.
  staminaLastUpdate = Date(json.getLong("stscu") - (term > 0 ? gathered % term : 0));
  StaminaPastTime();
  ScreenCalls::Get().UpdateStamina();
}

void UserData::StaminaPastTime() {
  const int term = HealTerm();
  // At or above the limit nothing is regained, and a term below 1 would break the division.
  if (stamina >= staminaMax || term < 1) return;
  const std::int64_t gained = (Util::SvrDate().TickSecond() - staminaLastUpdate.TickSecond()) / term;
  if (gained < 1) return;
  stamina = ClampToInt(std::min<std::int64_t>(stamina + gained, staminaMax));
  // Advances by whole terms and not to the present, so the remainder is kept: after 700 seconds at
  // a term of 300, 2 points are added and 100 seconds stay on the clock.
  staminaLastUpdate = Date(staminaLastUpdate.datetime.AddSeconds(gained * term));
}

void UserData::AddStamina(int n) {
  StaminaPastTime();
  // Capped by stamina_max and not by staminaMax, so healing can go past the level at which
  // recovery stops.
  stamina = Plus(stamina, n, MasterData::Texts().stamina_max());
}

void UserData::SubStamina(int n) {
  StaminaPastTime();
  // The clock stands still while stamina is full. Without this restart, all the time spent full
  // would be paid out as recovery after the next spend.
  if (stamina >= staminaMax) staminaLastUpdate = Util::SvrDate();
  stamina = Minus(stamina, n);
}

std::int64_t UserData::NextUpdateStaminaSec() const {
  return staminaLastUpdate.TickSecond() + HealTerm() - Util::SvrDate().TickSecond();
}

void UserData::UpdateRecoverStaminaDB(const JSON2Object& json, int benefit_id, int goods_id) {
  UpdateStamina(json);
  SetPayment(json.getInt("pgem"));
  SetMc(json.getInt("fgem"));
  if (benefit_id > 0) nowSubscriptionList->AddItem(goods_id, benefit_id, json.getInt("bnfcnt"));
  SetItems(json);
}

void UserData::SetItems(const JSON2Object& json) {
  for (const JSON2Object& item : ReadObjects(json, "items")) {
    // The quantities are totals that replace the held counts.
    SetItem(item.getInt("id"), item.getInt("qty"));
  }
}

void UserData::SetItem(int item_id, int num, const std::optional<Date>& limit) {
  std::shared_ptr<HaveItem>& item = haveItem[item_id];
  if (!item) {
    item = std::make_shared<HaveItem>(item_id, num, limit);
  } else {
    item->SetNum(num);
    // An existing expiry is kept when the caller gives none.
    if (limit) item->limit = limit;
  }
  const Row<MItem::One> row = MasterData::Find(&MasterData::mItem, item_id);
  if (!row) return;
  // The cap needs the master row; an item without one keeps the number it was given.
  item->SetNum(std::min(item->num, row->limit));
  if (row->item_type == UseItemType::LUCKY_BAG) UpdateLuckyBagNum();
}

int UserData::PlayerNextFullExp() const {
  const std::shared_ptr<MExp> ranks = MasterData::Get()->mExp;
  return ranks ? ranks->Next(playerLv) : 0;
}
int UserData::PlayerNextExp() const {
  return std::max(0, PlayerNextFullExp() - playerExp);
}

int UserData::AddPlayerExp(int n) {
  int next = PlayerNextFullExp();
  if (next < 1) return 0;
  std::int64_t exp = std::int64_t{playerExp} + n;
  // One gain can cross several levels: with 80 held, needs of 100 and 150 and a gain of 200, 280
  // drops to 180, then to 30.
  while (next > 0 && exp >= next) {
    exp -= next;
    ++playerLv;
    next = PlayerNextFullExp();
    staminaMax = MaxStamina();
    // Adds a full bar on top of what is left, after the new limit is set.
    AddStamina(staminaMax);
  }
  // At the last level there is no next need, so the experience rests at 0.
  return playerExp = next > 0 ? ClampToInt(exp) : 0;
}

void UserData::DebugSetPlayerLv(int lv) {
  const std::shared_ptr<MExp> ranks = MasterData::Get()->mExp;
  playerLv = Util::Range(lv, 1, ranks ? ranks->maxLv : 1);
}
void UserData::DebugSetPlayerExp(int exp) {
  const int next = PlayerNextFullExp();
  // Stays one below the next level's need, so the value never stands for a level-up still owed.
  playerExp = next < 1 ? 0 : Util::Range(exp, 0, next - 1);
}

}  // namespace game
