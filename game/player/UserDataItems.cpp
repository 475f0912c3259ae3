/*
 * Manages held items, lifetime item totals, skill items and battle music. Held items are reached
 * by two routes: GetHaveItem hides expired ones, while the raw map lookup still sees them.
 * Spending goes through Take, which removes a record once it is empty, and gains go through
 * SetItem, which applies the table's limit. Skill items move between a free count and the cards
 * that wear them.
 */
#include <algorithm>
#include <limits>

#include "game/card/data/MPassiveSkill.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/HaveCard.h"
#include "game/player/HaveSkillItem.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {
namespace {

Row<MItem::One> ItemRow(int id) {
  return MasterData::Find(&MasterData::mItem, id);
}

std::vector<Row<MItem::One>> SkipTickets() {
  const std::shared_ptr<MItem> items = MasterData::Get()->mItem;
  if (!items) return {};
  return items->Where([](const MItem::One& one) { return one.item_type == UseItemType::SKIP_TICKET; });
}

// The record of the key, a new one when there is none.
template <class Record>
Record& Provide(engine::OrderedMap<int, std::shared_ptr<Record>>& records, int id) {
  // Taken by reference, so the new record lands in the map itself. It starts with a count of 0.
  std::shared_ptr<Record>& record = records[id];
  if (!record) record = std::make_shared<Record>(id, 0);
  return *record;
}

void Take(engine::OrderedMap<int, std::shared_ptr<HaveItem>>& items, int id, std::int64_t count) {
  const std::shared_ptr<HaveItem> item = items.Get(id);
  if (!item) return;
  item->num = ClampToInt(item->num - count);
  // Used-up items leave the map, so lists built from it show no empty entries.
  if (item->num < 1) items.Remove(id);
}

int Sum(int count, int more) {
  // Adds in 64 bits and then clamps, so large counts cannot wrap around.
  return ClampToInt(std::int64_t{count} + more);
}

}  // namespace

// --- Held items ---

std::shared_ptr<HaveItem> UserData::GetHaveItem(int item_id) const {
  const std::shared_ptr<HaveItem> item = haveItem.Get(item_id);
  return item && !item->IsExpire() ? item : nullptr;
}
int UserData::HaveItemNum(int item_id) const {
  const std::shared_ptr<HaveItem> item = GetHaveItem(item_id);
  return item ? item->num : 0;
}
int UserData::HaveItemNum_NoExpireCheck(int item_id) const {
  const std::shared_ptr<HaveItem> item = haveItem.Get(item_id);
  return item ? item->num : 0;
}

std::vector<std::shared_ptr<HaveItem>> UserData::GetHaveItems() const {
  std::vector<std::shared_ptr<HaveItem>> items;
  for (const auto& [id, item] : haveItem) {
    if (!item->IsExpire()) items.push_back(item);
  }
  return items;
}
std::vector<std::shared_ptr<HaveItem>> UserData::GetHaveItemsSort() const {
  std::vector<std::shared_ptr<HaveItem>> items = GetHaveItems();
  std::ranges::stable_sort(items, {}, [](const std::shared_ptr<HaveItem>& item) {
    const Row<MItem::One> row = ItemRow(item->item_id);
    // Items without a master row go last. The sort is stable, so equal sort_id values keep the
    // order of the map.
    return row ? row->sort_id : std::numeric_limits<int>::max();
  });
  return items;
}

void UserData::GetItem(int item_id, int num) {
  // Builds on the raw count, so what is left of an expired item is included. SetItem then caps the
  // sum at the item's limit.
  SetItem(item_id, Sum(HaveItemNum_NoExpireCheck(item_id), num));
}

// What one list takes of an item in several places counts together.
bool UserData::DropItem(const std::vector<ItemPair>& drop, bool isCheck) {
  Map<int, std::int64_t> needed;
  // Adds up repeated ids first: entries of 2 and 3 for the same item need 5, so holding 4 fails
  // although each entry alone would pass.
  for (const ItemPair& one : drop) needed[one.m_ItemID] += one.m_Count;
  for (const auto& [id, count] : needed) {
    // Every item is checked before the first Take, so a refusal leaves all counts as they were.
    // Expired items count as 0 here.
    if (HaveItemNum(id) < count) return false;
  }
  if (isCheck) return true;
  for (const auto& [id, count] : needed) Take(haveItem, id, count);
  return true;
}
bool UserData::DropItem(int item_id, int num, bool isCheck) {
  return DropItem(std::vector{ItemPair{item_id, num}}, isCheck);
}

// The server has allowed it, so an item that has expired since counts, too.
bool UserData::UseItem(int item_id, int num, int slot_id) {
  // Reads the map directly because GetHaveItem would hide an expired item.
  const std::shared_ptr<HaveItem> item = haveItem.Get(item_id);
  const Row<MItem::One> row = ItemRow(item_id);
  if (!item || item->num < num || !row) return false;
  if (row->item_type == UseItemType::GROW_CARD) {
    int before, after;
    if (const std::shared_ptr<HaveCard> card = GetHave(slot_id))
      card->AddCardExp(ClampToInt(std::int64_t{num} * row->compose_exp), before, after);
  } else if (row->stamina_heal > 0) {
    AddStamina(row->stamina_heal);
  } else if (row->stamina_heal_rate > 0) {
    AddStamina(ClampToInt(std::int64_t{staminaMax} * 100 / row->stamina_heal_rate));
  }
  Take(haveItem, item_id, num);
  return true;
}

int UserData::GetSkipTicketNum() const {
  int count = 0;
  // Goes through HaveItemNum, so expired tickets add nothing.
  for (const Row<MItem::One>& ticket : SkipTickets()) count = Sum(count, HaveItemNum(ticket->item_id));
  return count;
}
bool UserData::UseSkipTicket(int num) {
  for (const Row<MItem::One>& ticket : SkipTickets()) {
    if (num < 1) break;
    // Takes from each kind what it can give. For 5 tickets with 3 of the first kind and 4 of the
    // second, it takes 3, then 2, and num ends at 0.
    const int taken = std::min(num, HaveItemNum(ticket->item_id));
    DropItem(ticket->item_id, taken, false);
    num -= taken;
  }
  return num < 1;
}

int UserData::TotalItemNum(int item_id) const {
  const std::shared_ptr<HaveItem> total = m_TotalItem.Get(item_id);
  return total ? total->num : 0;
}
void UserData::SetTotalItem(int item_id, int num) {
  Provide(m_TotalItem, item_id).num = num;
}
void UserData::AddTotalItem(int item_id, int num) {
  SetTotalItem(item_id, Sum(TotalItemNum(item_id), num));
}

// --- Skill items ---

void UserData::LoadSkillItemListDB(const JSON2Object& json) {
  m_HaveSkillItem.Clear();
  for (const JSON2Object& one : ReadObjects(json, "skillItemList")) {
    const int id = one.getInt("id");
    // Ids that the passive skill table lacks are skipped.
    if (MasterData::Find(&MasterData::mPassiveSkill, id)) SetSkillItemNum(id, one.getInt("qty"));
  }
  // Runs once after the loop, when the records of the whole list are in place.
  RecalculationSkillItem();
}

void UserData::SetSkillItemNum(int item_id, int num) {
  Provide(m_HaveSkillItem, item_id).num = num;
}
// Counts the free ones: equipping lowers num, and unequipping raises it again.
int UserData::HaveSkillItemNum(int item_id) const {
  const std::shared_ptr<HaveSkillItem> item = m_HaveSkillItem.Get(item_id);
  return item ? item->num : 0;
}
int UserData::HaveSkillItemAllNum(int item_id) const {
  const std::shared_ptr<HaveSkillItem> item = m_HaveSkillItem.Get(item_id);
  return item ? item->all_num() : 0;
}
void UserData::GetSkillItem(int item_id, int num) {
  SetSkillItemNum(item_id, Sum(HaveSkillItemNum(item_id), num));
}
bool UserData::DropSkillItem(int item_id, int num, bool isCheck) {
  if (HaveSkillItemNum(item_id) < num) return false;
  // The Contains test keeps a drop of 0 from creating a record for an item the player does not
  // have.
  if (!isCheck && m_HaveSkillItem.Contains(item_id)) GetSkillItem(item_id, -num);
  return true;
}

void UserData::EquipSkillItem(int card_slot, int item_id) {
  const std::shared_ptr<HaveCard> card = GetHave(card_slot);
  if (!card) return;
  // Must come before SetEquipSkill, which replaces the id that tells which skill goes back into
  // stock.
  if (card->m_EquipSkill > 0) UnEquipSkillItem(card->m_EquipSkill, 1);
  card->SetEquipSkill(item_id);
  // An item_id of 0 just empties the slot, with nothing to take from stock.
  const std::shared_ptr<HaveSkillItem> item = item_id > 0 ? m_HaveSkillItem.Get(item_id) : nullptr;
  if (item) {
    item->Equip(1);
    --item->num;
  }
  // Comes last, once the card carries its new skill.
  card->UpdatePassiveStatus();
}
void UserData::UnEquipSkillItem(int item_id, int num) {
  // Provide makes a record when there is none, so a skill worn by a card can return to stock even
  // if the list did not name it.
  Provide(m_HaveSkillItem, item_id).UnEquip(num);
  GetSkillItem(item_id, num);
}

// --- Music of battles ---

void UserData::LoadBattleBgmDB(const JSON2Object& json) {
  m_HaveBattleBgm.Load(json);
  m_IsLoadBgmList = true;
}
std::shared_ptr<HaveBattleBgm::One> UserData::GetBattleBgm(int bgm_id) {
  return m_HaveBattleBgm.Get(bgm_id);
}
std::vector<std::shared_ptr<HaveBattleBgm::One>> UserData::GetBattleBgmList() const {
  return m_HaveBattleBgm.GetList();
}

}  // namespace game
