/*
 * Changes the player at once and keeps notes of what has changed, so that one reply can tell it at
 * the end. Gifts and withdrawals go straight into the player's record, while ids, slots and blooms
 * gather in the members. What does not fit in the purse or bag becomes a present. `Tell` comes
 * last: it first runs `Open`, which compares trust with the levels taken in the constructor and
 * may itself give rewards, and then writes the notes out. A `Gains` therefore has to exist before
 * trust is raised.
 */
#include "sample/server/rules/Gains.h"

#include <limits>

#include "engine/base/Number.h"
#include "game/assets/data/MCharaVoiceListCSV.h"
#include "game/card/data/MAssistCard.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCardBloomingItemList.h"
#include "game/card/data/MCharaTrustRewardCSV.h"
#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "game/util/TableParts.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Items.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/Purse.h"
#include "sample/server/rules/Stories.h"

namespace sample {

using namespace engine;
using game::Row;
namespace Kind = game::ItemType;

namespace {

constexpr int DAY = 86400;
// Cards and assist cards share this text on purpose of `GiveOrKeep`, which joins presents only
// when their comments are equal: the same leftover item from either source can wait in one
// present.
constexpr char LEFTOVER_COMMENT[] = "重複的卡片換來的東西。";

Json Pairs(const std::map<int, int>& items) {
  Json list = Json::array();
  for (const auto& [id, count] : items) list.push_back({{"id", id}, {"qty", count}});
  return list;
}

// An empty list leaves its key out of the reply altogether, so a key's absence means that nothing
// of the sort has changed.
void Put(Json& reply, const char* key, Json list) {
  if (!list.empty()) reply[key] = std::move(list);
}

Json TellPresent(int slot, const Present& present) {
  return {{"slid", slot},           {"type", present.kind},   {"itid", present.thing},
          {"itqty", present.count}, {"cmt", present.comment}, {"lmdt", present.until}};
}

}  // namespace

// Notes the trust level in each character as it is now. Trust raised before this point counts as
// old, and `Open` would tell no voices for it.
Gains::Gains(const Turn& turn) : m_Turn(turn) {
  for (const auto& [id, character] : turn.tables.characters->GetAll())
    m_Trust[id] = TrustInCharacter(turn, id);
}

int Gains::MostOf(int kind, int thing) const {
  const game::MUtility& constants = *m_Turn.tables.constants;
  if (kind == Kind::MONEY) return constants.money_max();
  if (kind == Kind::DIA) return constants.mc_max();
  if (kind == Kind::PAIDDIA) return constants.payment_max();
  // Kinds without a limit here, such as cards, get the largest int, and since `RoomFor` counts 0
  // of them as held, any count fits. An item that no table knows gets 0 below, so nothing of it
  // fits.
  if (kind != Kind::ITEM) return std::numeric_limits<int>::max();
  const Row<game::MItem::One> item = m_Turn.tables.items->Get(thing);
  return item ? item->limit : 0;
}

int Gains::RoomFor(int kind, int thing) const {
  const Player& me = m_Turn.me;
  const int have = kind == Kind::MONEY     ? me.money
                   : kind == Kind::DIA     ? me.jewels
                   : kind == Kind::PAIDDIA ? me.paid_jewels
                   : kind == Kind::ITEM    ? HeldItems(m_Turn, thing)
                                           : 0;
  // More than the limit may be held already. With a limit of 100 and 120 held this would be -20,
  // and `GiveOrKeep` would turn a gift of 5 into a present of 25.
  return std::max(MostOf(kind, thing) - have, 0);
}

bool Gains::Fits(int kind, int thing, int count) const {
  return count <= RoomFor(kind, thing);
}

// Checks no room: what goes over the limit of an item or of paid jewels is cut off, so callers who
// want to keep the rest use `GiveOrKeep`. For avatars, music, backgrounds, posters and titles
// `count` plays no part, and a kind without a case does nothing.
void Gains::Give(int kind, int thing, int count) {
  Player& me = m_Turn.me;
  const auto own = [&](Collection& collection, std::vector<int>& gained) {
    if (collection.Add(thing)) gained.push_back(thing);
  };
  switch (kind) {
    case Kind::MONEY:
      return AddMoney(m_Turn, count);
    case Kind::DIA:
      return AddJewels(m_Turn, count);
    case Kind::PAIDDIA:
      me.paid_jewels = std::min(me.paid_jewels + count, m_Turn.tables.constants->payment_max());
      return;
    case Kind::FRIEND_POINT:
      return AddFriendPoints(m_Turn, count);
    case Kind::STAMINA:
      return AddLp(m_Turn, count);
    case Kind::ITEM:
      return AddItem(thing, count);
    case Kind::CARD:
      for (int i = 0; i < count; ++i) GiveCard(thing);
      return;
    case Kind::ASSIST_CARD:
      for (int i = 0; i < count; ++i) GiveAssistCard(thing);
      return;
    case Kind::AVATAR:
      return own(me.avatars, m_Avatars);
    case Kind::MUSIC:
      return own(me.music, m_Music);
    case Kind::BACKGROUND:
      return own(me.backgrounds, m_Backgrounds);
    case Kind::POSTER:
      return own(me.posters, m_Posters);
    case Kind::ACHIEVEMENT:
      return own(me.titles, m_Titles);
  }
}

void Gains::GiveOrKeep(int kind, int thing, int count, const std::string& comment) {
  // With room for 3, a gift of 10 gives 3 now and leaves 7 for the presents. A count of 0 or less
  // leaves nothing over and ends below without a trace.
  const int fitting = std::min(count, RoomFor(kind, thing));
  if (fitting > 0) Give(kind, thing, fitting);
  const int left = count - fitting;
  if (left < 1) return;
  // A full bag leaves the same things after each performance: they wait as one present, but only up to a
  // tenth of a bag, since a present can only be taken whole.
  for (auto& [slot, other] : m_Turn.me.presents) {
    if (std::tie(other.kind, other.thing, other.comment) != std::tie(kind, thing, comment)) continue;
    // With a limit of 1000 a present grows to 100 at most: 90 waiting and 7 more are joined, 95
    // and 7 are not, and the search goes on to the next one. The cap holds for joining alone; a
    // fresh present takes the whole rest, however large.
    if (IsOver(other, m_Turn.now) || std::int64_t{other.count} + left > MostOf(kind, thing) / 10) continue;
    other.count += left;
    // The slot is noted once however often the present grows, because `Tell` reads its count from
    // the player at the end.
    if (!std::ranges::count(m_Presents, slot)) m_Presents.push_back(slot);
    return;
  }
  AddPresent(kind, thing, left, comment);
}

void Gains::GiveOrKeep(const game::RewardBase& reward, const std::string& comment) {
  GiveOrKeep(Kind::MONEY, 0, reward.money, comment);
  GiveOrKeep(Kind::DIA, 0, reward.dia, comment);
  if (reward.item_id > 0) GiveOrKeep(Kind::ITEM, reward.item_id, reward.item_num, comment);
  if (reward.card_id > 0) GiveCard(reward.card_id);
}

// --- Items ---

void Gains::AddItem(int item_id, int count) {
  const Row<game::MItem::One> row = m_Turn.tables.items->Get(item_id);
  if (!row || count < 1) return;
  const int held = HeldItems(m_Turn, item_id);
  Item& item = m_Turn.me.items[item_id];
  // The sum starts from `HeldItems` and not from the stored count, since the two can differ once
  // an item's time is over, as the two checks in `TakeItem` show. The sum is made in 64 bits and
  // then cut at the limit: 95 held and 10 more make 99 if the limit is 99.
  item.count = ClampToInt(std::min<std::int64_t>(std::int64_t{held} + count, row->limit));
  if (row->expire) item.until = UnixOf(*row->expire);
  m_Items.insert(item_id);
  // Missions, and the lifetime total below, count everything that was handed over, even the part
  // that the limit has just cut off.
  CountForMissions(m_Turn, Task::Item_get, count, item_id);
  if (!row->add_up) return;
  item.ever = ClampToInt(std::int64_t{item.ever} + count);
  m_Totals.insert(item_id);
}

void Gains::TakeItem(int item_id, int count) {
  const auto place = m_Turn.me.items.find(item_id);
  const bool is_there = place != m_Turn.me.items.end() && place->second.count >= count;
  Require(is_there || count == 0, INVALID_INPUT, "the player has not so many of an item");
  Require(HeldItems(m_Turn, item_id) >= count, EXPIRED_ITEM, "the time of the item is over");
  // A count of 0 passes the checks even for an item the player has never had. It has to leave
  // here, since `place` may then be the end of the map.
  if (count == 0) return;
  place->second.count -= count;
  CountForMissions(m_Turn, Task::Item_use, count, item_id);
  m_Items.insert(item_id);
}

// --- Cards ---

// The first copy takes a slot, further ones bloom it, and then they turn into items.
int Gains::GiveCard(int card_id) {
  Player& me = m_Turn.me;
  const Row<game::MCard::One> row = m_Turn.tables.cards->Get(card_id);
  Require(row != nullptr, INVALID_INPUT, "no table knows the card");
  CountForMissions(m_Turn, Task::Card_get, 1, card_id);
  const auto held = std::ranges::find_if(me.cards, [=](const auto& one) { return one.second.id == card_id; });
  if (held == me.cards.end()) {
    // Slots go up from the highest one in use, so cards in slots 1, 2 and 5 put the next in slot
    // 6. Gaps are not filled.
    const int slot = me.cards.empty() ? 1 : me.cards.rbegin()->first + 1;
    me.cards[slot] = Card{.id = card_id, .since = m_Turn.now};
    // `try_emplace` leaves trust that is already noted for this card as it was.
    me.trust.try_emplace(card_id, 0);
    if (row->avatar_id > 0) me.avatars.Add(row->avatar_id);
    m_Cards.push_back({slot, card_id, 0, 0, true});
    return slot;
  }
  auto& [slot, card] = *held;
  if (card.blooms < MaxBlooms(m_Turn, card)) {
    ++card.blooms;
    TellBloom(slot, card);
    CountForMissions(m_Turn, Task::Card_bloom, 1, card_id);
    return slot;
  }
  ++m_Surplus[card_id];
  for (const auto& leftover : m_Turn.tables.bloom_leftovers->GetList(row->blooming_get_item_type)) {
    GiveOrKeep(Kind::ITEM, leftover->item_id, leftover->item_cnt, LEFTOVER_COMMENT);
    // Notes the full number per card, including any that `GiveOrKeep` has put among the presents.
    m_Leftovers[card_id][leftover->item_id] += leftover->item_cnt;
  }
  return slot;
}

// The client counts the copies of a card on from the first, so that each card is told once.
void Gains::TellBloom(int slot, const Card& card) {
  const auto told = std::ranges::find(m_Cards, slot, &Blooming::slot);
  if (told == m_Cards.end()) {
    // The card has bloomed already when this runs, hence the 1 taken off. Two copies for a card at
    // 1 give 1 to 2 first, and then the same entry is stretched to 1 to 3. A card first received
    // in this call keeps its entry from `GiveCard`, with 0 before and marked as new.
    m_Cards.push_back({slot, card.id, card.blooms - 1, card.blooms, false});
  } else {
    told->after = card.blooms;
  }
}

// Works like `GiveCard`, with one bloom limit for all assist cards. It notes no card for `Tell`:
// of an assist card the reply shows just the leftover items.
void Gains::GiveAssistCard(int card_id) {
  std::map<int, Card>& cards = m_Turn.me.assist_cards;
  const Row<game::MAssistCard::One> row = m_Turn.tables.assist_cards->Get(card_id);
  Require(row != nullptr, INVALID_INPUT, "no table knows the assist card");
  const auto held = std::ranges::find(cards, card_id, [](const auto& one) { return one.second.id; });
  if (held == cards.end()) {
    cards[cards.empty() ? 1 : cards.rbegin()->first + 1] = Card{.id = card_id, .since = m_Turn.now};
  } else if (held->second.blooms < m_Turn.tables.constants->assist_card_blooming_max()) {
    ++held->second.blooms;
  } else {
    for (const auto& leftover : m_Turn.tables.assist_bloom_leftovers->GetList(row->blooming_item_type))
      GiveOrKeep(Kind::ITEM, leftover->item_id, leftover->item_cnt, LEFTOVER_COMMENT);
  }
}

void Gains::AddTrust(int card_id, int trust) {
  // The prefix is needed: the bare name would find this very method, which hides the free
  // function.
  sample::AddTrust(m_Turn, card_id, trust);
}

// --- Presents ---

void Gains::AddPresent(int kind, int thing, int count, std::string comment, int days) {
  Player& me = m_Turn.me;
  std::int64_t until = days > 0 ? m_Turn.now + std::int64_t{days} * DAY : FOR_GOOD;
  const Row<game::MItem::One> item = kind == Kind::ITEM ? m_Turn.tables.items->Get(thing) : nullptr;
  if (item && item->expire) {
    const std::int64_t end = UnixOf(*item->expire);
    // A present never outlasts the item in it: given for 7 days, an item that ends in 3 waits for
    // 3. `FOR_GOOD` is a mark and not a time, so it is not compared with one.
    until = until == FOR_GOOD ? end : std::min(until, end);
  }
  me.presents[++me.last_present] = {kind, thing, count, std::move(comment), until};
  m_Presents.push_back(me.last_present);
}

void Gains::AddJewelsInstead(const std::string& comment) {
  constexpr int JEWELS = 30;
  AddPresent(Kind::DIA, 0, JEWELS, comment + "|已經有了，換成寶石。");
}

Json PresentList(const Player& me) {
  Json list = Json::array();
  for (const auto& [slot, present] : me.presents) list.push_back(TellPresent(slot, present));
  return list;
}

// --- Telling ---

void Gains::Open() {
  constexpr int FIRST_REWARDS = 5;  // some players had passed the higher levels before these had rewards
  for (const auto& [id, before] : m_Trust) {
    const int trust = TrustInCharacter(m_Turn, id);
    // Voices follow the level before this call, rewards the level paid so far. A player met here
    // for the first time at level 8 starts as paid up to 5 and gets the rewards of 6 to 8 now,
    // without any voices. The new level is stored at once, so no reward is paid twice.
    const auto known = m_Turn.me.trust_paid.try_emplace(id, std::min(before, FIRST_REWARDS)).first;
    const int paid = std::exchange(known->second, trust);
    if (trust <= std::min(before, paid)) continue;
    for (const auto& [voice_id, voice] : m_Turn.tables.voices->GetAll()) {
      if (voice->chara_id == id && voice->param_a > before && voice->param_a <= trust)
        m_Voices.push_back(voice_id);
    }
    for (const auto& [reward_id, reward] : m_Turn.tables.trust_rewards->GetAll()) {
      if (reward->chara_id != id || reward->trust_lv <= paid || reward->trust_lv > trust) continue;
      GiveOrKeep(Kind::DIA, 0, reward->dia, reward->comment);
      GiveOrKeep(Kind::ITEM, reward->item_id, reward->item_qty, reward->comment);
      m_TrustRewards.push_back(reward_id);
    }
  }
  m_Stories = OpenStories(m_Turn);
}

void Gains::Tell(Json& reply) {
  // Has to come first: its rewards add items, jewels and presents, which the lists below must
  // already contain.
  Open();
  Player& me = m_Turn.me;
  std::map<int, int> items, leftovers;
  for (const int id : m_Items) items[id] = me.items[id].count;
  Put(reply, "items", Pairs(items));
  Json totals = Json::array(), cards = Json::array(), surplus = Json::array();
  for (const int id : m_Totals) totals.push_back({{"id", id}, {"addup", me.items[id].ever}});
  Put(reply, "itemaddups", std::move(totals));
  for (const Blooming& card : m_Cards) {
    cards.push_back({{"slid", card.slot},
                     {"cdid", card.card},
                     {"bflmov", card.before},
                     {"aflmov", card.after},
                     {"new", card.is_new ? 1 : 0}});
  }
  Put(reply, "limitOverList", std::move(cards));
  for (const auto& [card, given] : m_Leftovers) {
    surplus.push_back({{"cdid", card}, {"cnt", m_Surplus[card]}, {"items", Pairs(given)}});
    // The same items are told twice, per card above and summed over the cards here: two cards that
    // leave 5 of one item each make 10.
    for (const auto& [id, count] : given) leftovers[id] += count;
  }
  Put(reply, "limitOverItemInfos", std::move(surplus));
  Put(reply, "limitOverItems", Pairs(leftovers));

  Put(reply, "avatarIDs", m_Avatars);
  Put(reply, "musicIDs", m_Music);
  Put(reply, "bgIDs", m_Backgrounds);
  Put(reply, "posterIDs", m_Posters);
  Put(reply, "achievementIDs", m_Titles);
  Json presents = Json::array(), stories = Json::array();
  for (const int slot : m_Presents) presents.push_back(TellPresent(slot, me.presents[slot]));
  Put(reply, "gifts", std::move(presents));
  // Each key holds both parts in one number: the type times `STORY_KIND`, plus the id.
  for (const std::int64_t key : m_Stories)
    stories.push_back({{"type", key / STORY_KIND}, {"id", key % STORY_KIND}});
  Put(reply, "unlockedStories", std::move(stories));
  Put(reply, "unlockedVoiceIDs", m_Voices);
  Put(reply, "rcvcrtstrwdids", m_TrustRewards);
  reply.update(PurseOf(me));
}

}  // namespace sample
