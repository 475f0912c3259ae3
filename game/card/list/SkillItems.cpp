/*
 * Orders the passive skill items that the player holds and plans the moves that put one on a card.
 * Both read the player's state from UserData and change nothing in it; carrying out the moves is
 * left to the caller.
 */
#include "game/card/list/SkillItems.h"

#include "game/card/data/MSkillType.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveCard.h"
#include "game/player/HaveSkillItem.h"
#include "game/player/UserData.h"

namespace game::SkillItems {
namespace {

// Those that no card carries come last, by their ids.
std::tuple<bool, int, float, int, std::int64_t, int> OrderOf(int item_id) {
  // Tuples compare field by field, and false comes before true. The magnitude is negated so that
  // the strongest comes first, a missing type goes to the back, and item_id settles ties. Items
  // without a skill row or factor join the last group too.
  const MasterData& tables = *MasterData::Get();
  const Row<MCardOne> card =
      tables.mCard->First([=](const MCardOne& one) { return one.passive_skill == item_id; });
  const Row<MPassiveSkillOne> skill = tables.mPassiveSkill->Get(item_id);
  if (!card || !skill || !skill->factor) return {true, 0, 0, 0, 0, item_id};
  const Row<MSkillTypeOne> type = MasterData::Find(&MasterData::mSkillType, skill->factor->type);
  const Row<MCharaOne> chara = tables.mChara->Get(card->chara_id);
  return {false,
          type ? type->sort_id : std::numeric_limits<int>::max(),
          -skill->factor->FactorMagnitude(),
          chara ? chara->sort_id : card->chara_id,
          card->implementation ? card->implementation->TickSecond() : 0,
          item_id};
}

}  // namespace

std::vector<int> Sorted() {
  std::vector<int> ids;
  for (const auto& [id, item] : UserData::Get()->m_HaveSkillItem) {
    if (item->all_num() > 0) ids.push_back(id);
  }
  std::ranges::sort(ids, {}, OrderOf);
  return ids;
}

std::shared_ptr<HaveCard> FirstWearer(int item_id) {
  for (const auto& [slot, card] : UserData::Get()->haveCard) {
    if (card->m_EquipSkill == item_id) return card;
  }
  return nullptr;
}

std::vector<Move> MovesToEquip(const HaveCard& card, int item_id) {
  if (item_id == 0 || UserData::Get()->HaveSkillItemNum(item_id) > 0) return {{card.slot_, item_id}};
  const std::shared_ptr<HaveCard> wearer = FirstWearer(item_id);
  if (!wearer) return {};
  // The wearer must let go before the card can take the copy, and that in turn frees the card's
  // old skill for the wearer. If slot 5 wears 20, and slot 2, wearing 30, wants 20, the moves are
  // {5, 0}, {2, 20}, {5, 30}.
  std::vector<Move> moves{{wearer->slot_, 0}, {card.slot_, item_id}};
  if (card.m_EquipSkill > 0) moves.push_back({wearer->slot_, card.m_EquipSkill});
  return moves;
}

}  // namespace game::SkillItems
