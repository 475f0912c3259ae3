/*
 * Finds a character's concert bonus row for an event and multiplies its rate for the card's rarity
 * by the number of blooms.
 */
#include "game/event/data/MEventConcertBlooming.h"

#include "game/card/data/CardRarity.h"
#include "game/event/data/MEventBonusCard.h"

namespace game {

Row<MEventConcertBloomingOne> MEventConcertBlooming::Get(int chara_id, int event_id) const {
  // The whole list is searched for the event's own row before the general one with 0, so their
  // order in the table doesn't matter.
  for (const int wanted : {event_id, 0}) {
    for (const Row<One>& row : GetList(chara_id)) {
      if (row->event_id == wanted) return row;
    }
  }
  return nullptr;
}

int MEventConcertBlooming::GetBloomBonusValue(int chara_id, int rarity, int limitover, int event_id,
                                              const MEventBonusCard& bonuses) const {
  const bool isBonusChara = std::ranges::any_of(
      bonuses.GetCharaList(event_id), [=](const auto& bonus) { return bonus->chara_id == chara_id; });
  // Even a general row gives nothing unless the character has a currently valid bonus in this
  // event.
  const Row<One> row = isBonusChara ? Get(chara_id, event_id) : nullptr;
  if (!row) return 0;
  switch (rarity) {
    case CardRarity::N:
      return limitover * row->bonus_n;
    case CardRarity::R:
      return limitover * row->bonus_r;
    case CardRarity::SR:
      return limitover * row->bonus_sr;
    case CardRarity::SSR:
      return limitover * row->bonus_ssr;
    default:
      return 0;
  }
}

}  // namespace game
