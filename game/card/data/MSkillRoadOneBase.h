// Skill roads are trees of panels that players open one by one. This is what a panel of any road has, and how
// the routes through a road are found.
#pragma once

#include <cstdint>

#include "game/util/Table.h"

namespace game {

struct MSkillRoadOneBase {
  int panel_id = 0;
  int parent = 0;  // opened before this one; 0 or less for a root
  int level = 0;   // that the card needs
  int bp = 0;      // the price in money
  int item1_id = 0, item1_num = 0, item2_id = 0, item2_num = 0, item3_id = 0, item3_num = 0;
  int item4_id = 0, item4_num = 0, item5_id = 0, item5_num = 0, item6_id = 0, item6_num = 0;
  int param1_plus = 0, param2_plus = 0, param3_plus = 0;  // melody, rhythm, harmony
  int level_limit_plus = 0;
  int pos_id = 0;  // the place on the screen: node × 10 + step
  bool main_start = false, main_goal = false;
  bool main_flag = false;         // lies on the way from the start to the goal
  bool master_road_flag = false;  // opens once the card is in full bloom
  int goal_cost = 0;              // panels from here to the goal, both counted
  std::optional<Date> start_date;

  int GetPanelNodeID() const { return pos_id / 10; }
  int GetStepID() const { return pos_id % 10; }
  std::int64_t start_date_time() const;  // as the calendar clock counts

  void SetMainFlag(bool main, int cost) {
    main_flag = main;
    goal_cost = cost;
  }
  void SetMasterFlag(bool f) { master_road_flag = f; }

  static void Columns(auto& columns) {
    using Base = MSkillRoadOneBase;
    columns("panel_id", &Base::panel_id)("parent", &Base::parent)("level", &Base::level)("bp", &Base::bp);
    columns("item1_id", &Base::item1_id)("item1_num", &Base::item1_num);
    columns("item2_id", &Base::item2_id)("item2_num", &Base::item2_num);
    columns("item3_id", &Base::item3_id)("item3_num", &Base::item3_num);
    columns("item4_id", &Base::item4_id)("item4_num", &Base::item4_num);
    columns("item5_id", &Base::item5_id)("item5_num", &Base::item5_num);
    columns("item6_id", &Base::item6_id)("item6_num", &Base::item6_num);
    columns("param1_plus", &Base::param1_plus)("param2_plus", &Base::param2_plus);
    columns("param3_plus", &Base::param3_plus)("level_limit_plus", &Base::level_limit_plus);
    columns("pos_id", &Base::pos_id)("start_date", &Base::start_date);
    columns.Add("main_root", &Base::main_start,
                [](bool& value, std::string_view text) { value = Util::ParseInt(text) == 1; });
    columns.Add("main_root", &Base::main_goal,
                [](bool& value, std::string_view text) { value = Util::ParseInt(text) == 2; });
    columns.Flag("master_road", &Base::master_road_flag);
  }
};

// Marks the main route, and as maestro panels all that lie below one which the table marks, as far as the
// start leads there. Tables come from outside: a missing parent or a ring of parents ends a walk.
template <class One>
void MarkRoutes(const OrderedMap<int, Row<One>>& road) {
  const auto above = [&](const One& panel) {
    const Row<One>* parent = panel.parent < 1 ? nullptr : road.Find(panel.parent);
    return parent ? parent->get() : nullptr;
  };
  One *start = nullptr, *goal = nullptr;
  bool has_maestro = false;
  for (const auto& [id, panel] : road) {
    if (panel->main_start) start = panel.get();
    if (panel->main_goal) goal = panel.get();
    has_maestro = has_maestro || panel->master_road_flag;
  }
  int cost = 1;
  for (One* panel = goal; panel && !panel->main_flag; panel = above(*panel)) panel->SetMainFlag(true, cost++);

  if (!start || !has_maestro) return;
  for (const auto& [id, panel] : road) {
    bool marked = false;
    std::size_t steps = 0;
    for (One* way = panel.get(); way && steps <= road.Count(); way = above(*way), ++steps) {
      marked = marked || way->master_road_flag;
      if (way != start) continue;
      if (marked) panel->SetMasterFlag(true);
      break;
    }
  }
}

}  // namespace game
