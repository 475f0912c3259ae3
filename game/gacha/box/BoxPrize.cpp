/*
 * Turns a drop row into what the screens show of it: the first column above 0 decides, in the
 * order item, card, money, dia. Without a row the fields keep their defaults, and the empty icon
 * makes IsKnown false.
 */
#include "game/gacha/box/BoxPrize.h"

#include "game/assets/ItemLooks.h"
#include "game/assets/data/Address.h"
#include "game/card/data/MCard.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/util/Kinds.h"

namespace game {

BoxPrize::BoxPrize(const Row<MBoxGachaDropOne>& drop) {
  if (!drop) return;
  if (drop->item_id >= 1) {
    std::tie(kind, id, count) = std::tuple(ItemType::ITEM, drop->item_id, drop->item_num);
    // Kind, id and count are set already; name and icon stay empty for a missing item.
    if (!MasterData::Find(&MasterData::mItem, id)) return;
  } else if (drop->card_id >= 1) {
    std::tie(kind, id, count) = std::tuple(ItemType::CARD, drop->card_id, 1);
    if (const Row<MCardOne> card = MasterData::Find(&MasterData::mCard, id))
      std::tie(name, rarity, icon) = std::tuple(card->name, card->rarity, Address::CardIcon(id, 1));
    return;
  } else if (drop->money >= 1) {
    std::tie(kind, count) = std::tuple(ItemType::MONEY, drop->money);
  } else if (drop->dia >= 1) {
    std::tie(kind, count) = std::tuple(ItemType::DIA, drop->dia);
  }
  name = ItemType::GetItemName(kind, id);
  icon = ItemType::GetIconAddress(kind, id);
}

bool BoxPrize::IsCard() const {
  return kind == ItemType::CARD;
}

}  // namespace game
