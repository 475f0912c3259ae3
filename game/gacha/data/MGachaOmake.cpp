/*
 * Collects the gifts that accompany goods, either tied to them directly or through a group they
 * share, and finds where a series of steps ends. The goods table is passed in by the caller
 * because only it knows which group goods belong to and which goods a case offers.
 */
#include "game/gacha/data/MGachaOmake.h"

#include "game/gacha/data/MGachaGoods.h"

namespace game {
namespace {

// Gives 0 for an empty list, which GetLastStep passes on for goods without gifts.
int LastOf(const std::vector<Row<MGachaOmakeOne>>& rows) {
  int last = 0;
  for (const Row<MGachaOmakeOne>& row : rows) last = std::max(last, row->step_order);
  return last;
}

}  // namespace

void MGachaOmakeOne::Columns(ColumnList<MGachaOmakeOne>& columns) {
  using One = MGachaOmakeOne;
  columns("id", &One::id)("gacha_id", &One::gacha_id)("omake_group_id", &One::omake_group_id);
  columns("step_order", &One::step_order)("money", &One::money)("dia", &One::dia)("fp", &One::fp);
  columns("item_id", &One::item_id)("item_num", &One::item_num)("card_id", &One::card_id);
  columns("avatar_id", &One::avatar_id)("achievement_id", &One::achievement_id)("comment", &One::comment);
  columns("limit_day", &One::limit_day);
}

std::vector<Row<MGachaOmakeOne>> MGachaOmake::InSteps(std::vector<Row<One>> rows) {
  // Sorting by id first settles ties between equal steps, which relies on SortedBy leaving equal
  // rows in their order.
  return SortedBy(SortedBy(std::move(rows), &One::id), &One::step_order);
}

std::vector<Row<MGachaOmakeOne>> MGachaOmake::Get(int goods_id, const MGachaGoods& goods) const {
  const Row<MGachaGoods::One> of = goods.Get(goods_id);
  const int group = of ? of->omake_group_id : 0;
  std::vector<Row<One>> steps = InSteps(Where([=](const One& one) { return one.gacha_id == goods_id; }));
  // The check for a group above 0 keeps goods without one from collecting every row that has none
  // either. A row that names both these goods and their group appears twice.
  for (Row<One>& step :
       InSteps(Where([=](const One& one) { return group > 0 && one.omake_group_id == group; })))
    steps.push_back(std::move(step));
  return steps;
}

std::vector<Row<MGachaOmakeOne>> MGachaOmake::GetByGachaCase(int gacha_id, const MGachaGoods& goods) const {
  const std::vector<Row<MGachaGoods::One>> offered = goods.GetList(gacha_id);
  // Each row is tested once against all goods on offer, so a group shared by several of them does
  // not repeat its gifts. The outer sort then gathers the rows by goods, with the steps in order
  // inside.
  return SortedBy(InSteps(Where([&](const One& one) {
                    return std::ranges::any_of(offered, [&](const Row<MGachaGoods::One>& of) {
                      return of->goods_id == one.gacha_id ||
                             (of->omake_group_id > 0 && of->omake_group_id == one.omake_group_id);
                    });
                  })),
                  &One::gacha_id);
}

// The step is measured against its goods' and its group's steps together: step 3 of goods whose
// group runs to 5 is not the last.
bool MGachaOmake::IsLastStep(const One& one, const MGachaGoods& goods) const {
  std::vector<Row<One>> steps;
  if (one.gacha_id > 0) steps = Get(one.gacha_id, goods);
  for (const auto& [id, other] : dict) {
    if (one.omake_group_id > 0 && other->omake_group_id == one.omake_group_id) steps.push_back(other);
  }
  return !steps.empty() && one.step_order == LastOf(steps);
}

int MGachaOmake::GetLastStep(int goods_id, const MGachaGoods& goods) const {
  return LastOf(Get(goods_id, goods));
}

}  // namespace game
