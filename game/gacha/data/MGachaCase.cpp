/*
 * Reads the banner rows and answers what a card costs in draw points under a given banner. The
 * price comes either from the banner itself or from a shared price row, which MGachaCase::Link
 * must have attached beforehand. The lookups by id treat an unknown banner as one without prices
 * or steps.
 */
#include "game/gacha/data/MGachaCase.h"

#include "game/card/data/CardRarity.h"

namespace game {

void MGachaCaseOne::Columns(ColumnList<MGachaCaseOne>& columns) {
  using One = MGachaCaseOne;
  columns("id", &One::id)("name", &One::name)("date_description", &One::date_description);
  columns("description", &One::description)("rate_webpage", &One::rate_webpage);
  columns("webpage_send_gacha_id", &One::webpage_send_gacha_id)("m_point", &One::m_point);
  columns("m_point_group", &One::m_point_group)("trade_rarity", &One::trade_rarity);
  columns("trade_type", &One::trade_type)("change_mny", &One::change_mny);
  columns.Flag("ticket_flag", &One::ticket_flag);
  columns("icon", &One::icon)("type", &One::type)("priority", &One::index_priority);
  columns("gallery_priority", &One::gallery_priority)("bd_item_id", &One::bd_item_id);
  columns("bd_item_big_size", &One::bd_item_big_size)("bd_item_big_offset_x", &One::bd_item_big_offset_x);
  columns("bd_item_small_size", &One::bd_item_small_size);
  columns("bd_item_small_offset_x", &One::bd_item_small_offset_x)("step_group", &One::step_group);
}

int MGachaCaseOne::GetPointGage(int rarity) const {
  // Without a shared price list the rarity plays no part, and a negative m_point counts as 0.
  if (trade_type < 1) return std::max(m_point, 0);
  // The banner names a price list that Link did not find, so nothing can be bought.
  if (!trade) return 0;
  switch (rarity) {
    case CardRarity::R:
      return trade->r_rate;
    case CardRarity::SR:
      return trade->sr_rate;
    case CardRarity::SSR:
      return trade->ssr_rate;
    default:
      return 0;
  }
}

int MGachaCase::GetPointGage(int gacha_id, int rarity) const {
  const Row<One> one = Get(gacha_id);
  return one ? one->GetPointGage(rarity) : 0;
}

bool MGachaCase::CheckPointGage(int gacha_id) const {
  // The SSR price stands for the whole banner: a list that prices only SR or R cards yields false
  // here.
  return GetPointGage(gacha_id, CardRarity::SSR) > 0;
}

bool MGachaCase::StepCacha(int gacha_id) const {
  const Row<One> one = Get(gacha_id);
  return one && one->step_group > 0;
}

}  // namespace game
