/*
 * Answers from the board, the card and the current choice which panels can be taken and why not,
 * how links are drawn, and what a choice costs. The walks to parents and children carry the other
 * rules. Story states and the list of chosen panels belong to the caller; UpdateStoryChain and
 * ChooseWayTo change them in place, the rest just reads.
 */
#include "game/card/data/SkillRoadRules.h"

#include <algorithm>
#include <ranges>

namespace game::road {
namespace {

using enum RoadState;

bool Holds(const PanelIDs& ids, int id) {
  return std::ranges::find(ids, id) != ids.end();
}

// Goes depth first and scans the whole board for the children of one panel. Ids already in the
// list are skipped, which ends the recursion on a ring of parents.
void AddChildren(const MSkillRoad& board, int panel_id, PanelIDs& below) {
  for (const auto& [id, panel] : board.GetAll()) {
    if (panel->parent != panel_id || Holds(below, id)) continue;
    below.push_back(id);
    AddChildren(board, id, below);
  }
}

// The nearest panel from this one upwards that asks for a level.
Row<Panel> LevelGate(const MSkillRoad& board, int panel_id) {
  // If no panel asks for a level, the last one of the walk comes back with level 0. The result is
  // empty only for an unknown panel.
  Row<Panel> gate;
  for (const int id : CheckPanelParentID(board, panel_id)) {
    gate = board.Get(id);
    if (gate->level != 0) break;
  }
  return gate;
}

// One link of the chain of stories that is not chosen; `before` is what the links ahead of it allow.
RoadState NextStoryState(RoadState state, RoadState& before, bool hasParent, bool isDue, bool& isHeadOpen) {
  const RoadState ifDue = isDue ? UNLOCKABLE : LOCK;
  if (state == UNLOCK) return before = UNLOCK;
  // After an opened story, a due one with a parent becomes UNLOCKABLE and `before` follows, so the
  // next unopened story is locked.
  if (state == LOCK) return before == UNLOCK && hasParent ? before = ifDue : LOCK;
  if (before == LOCK || before == UNLOCKABLE) return before = LOCK;
  if (before == NONE) {
    if (!hasParent) return UNLOCKABLE;
    isHeadOpen = isHeadOpen || isDue;
    return before = ifDue;
  }
  if (!hasParent) return before = LOCK;
  // A story that is not due also leaves as UNLOCKABLE. The caller then locks it, because
  // CheckPanelOpenable tests both the date and the parent's level.
  if (isDue) before = UNLOCKABLE;
  return UNLOCKABLE;
}

}  // namespace

bool Walker::HasOpened(int panel_id) const {
  return Holds(opened, panel_id);
}

// --- Links ---

int GetLineID(const Panel& source, const Panel& target) {
  // Expects the source to be the panel with the lower position. Steps 1, 2 and 3 run straight on
  // as 3, 4 and 5; the other numbers change the row. Position 21 to 22 gives 1, 21 to 31 gives 3,
  // 21 to 32 gives 6, and 0 means no line.
  const int from = source.GetStepID(), to = target.GetStepID();
  if (source.GetPanelNodeID() == target.GetPanelNodeID()) return from == 1 || from == 2 ? from : 0;
  if (from == 1) return to == 1 ? 3 : to > 1 ? 6 : 0;
  if (from == 2) return to == 2 ? 4 : to == 1 ? 7 : to > 2 ? 8 : 0;
  if (from == 3) return to == 3 ? 5 : to < 3 ? 9 : 0;
  return 0;
}

LinkMap MakeLinkMap(const MSkillRoad& board) {
  LinkMap links;
  int farthest = 0, lastTop = 0;
  for (const auto& [id, panel] : board.GetAll()) {
    if (panel->pos_id > farthest) {
      if (panel->GetStepID() == 1) lastTop = id;
      farthest = panel->pos_id;
    }
    const Row<Panel> parent = panel->parent >= 1 ? board.Get(panel->parent) : nullptr;
    if (!parent) continue;
    const bool isForward = parent->pos_id < panel->pos_id;
    const Panel &source = isForward ? *parent : *panel, &target = isForward ? *panel : *parent;
    // If two links share a source and a line number, the first one stays.
    links[source.panel_id].try_emplace(GetLineID(source, target), target.panel_id);
  }
  // Gives this panel an entry even if no line begins there; existing lines are kept.
  if (lastTop >= 1) links.try_emplace(lastTop);
  return links;
}

PanelIDs CheckPanelParentID(const MSkillRoad& board, int panel_id) {
  PanelIDs chain;
  // The ids come from rows just found, so callers use board.Get(id) on them without a check. An
  // unknown panel gives an empty chain.
  for (Row<Panel> panel = board.Get(panel_id); panel && !Holds(chain, panel->panel_id);) {
    chain.push_back(panel->panel_id);
    panel = panel->parent >= 1 ? board.Get(panel->parent) : nullptr;
  }
  return chain;
}

PanelIDs CheckPanelChildID(const MSkillRoad& board, int panel_id) {
  PanelIDs below;
  AddChildren(board, panel_id, below);
  return below;
}

// --- States ---

bool CheckPanelOpenable(const MSkillRoad& board, const Walker& card, int panel_id) {
  const Row<Panel> panel = board.Get(panel_id);
  // Date and full bloom are asked of this panel alone, level and limit_break of the whole way up.
  // With limitOver 3 of 4 a maestro panel stays shut.
  if (!panel || panel->start_date_time() > card.now || (panel->master_road_flag && card.CanBloom()))
    return false;
  return std::ranges::all_of(CheckPanelParentID(board, panel_id), [&](int id) {
    return card.level >= board.Get(id)->level && card.limitOver >= board.Get(id)->limit_break;
  });
}

RoadState StateOf(const MSkillRoad& board, const Walker& card, int panel_id) {
  // Comes first, so an opened panel stays UNLOCK whatever the conditions now say.
  if (card.HasOpened(panel_id)) return UNLOCK;
  return CheckPanelOpenable(board, card, panel_id) ? UNLOCKABLE : LOCK;
}

std::vector<StoryChange> UpdateStoryChain(const MSkillRoad& board, const Walker& card, StoryStates& states,
                                          PanelIDs& chosen) {
  std::vector<StoryChange> changes;
  RoadState before = NONE;
  bool isHeadOpen = false, showsReason = true;
  // The map is sorted by panel id, and that is the order of the stories. `before` carries the
  // result of one to the next.
  for (auto& [id, state] : states) {
    const Row<Panel> panel = board.Get(id);
    if (!panel || !IsStory(*panel)) continue;
    RoadState next = state;
    if (!Holds(chosen, id)) {
      const Row<Panel> parent = panel->parent >= 1 ? board.Get(panel->parent) : nullptr;
      showsReason = panel->start_date_time() <= card.now;
      const bool isDue = showsReason && (!parent || card.level >= parent->level);
      next = NextStoryState(state, before, parent != nullptr, isDue, isHeadOpen);
      // The chain asks only for the parent's level, but a story that is too high itself cannot be paid for.
      if (next == UNLOCKABLE && !CheckPanelOpenable(board, card, id)) next = before = LOCK;
    } else if (before == LOCK || before == UNLOCKABLE || isHeadOpen) {
      std::erase(chosen, id);
      for (const int below : CheckPanelChildID(board, id)) std::erase(chosen, below);
      next = before = LOCK;
    } else {
      // A chosen story counts as opened for those after it.
      before = UNLOCK;
    }
    if (std::exchange(state, next) != next) changes.push_back({id, showsReason});
  }
  return changes;
}

Warning WarningOf(const MSkillRoad& board, const Walker& card, const StoryStates& stories, const Panel& panel,
                  bool checkParent) {
  const auto forLevel = [&](int level) {
    // Training alone cannot reach a level above the present maximum. At a maximum of 50 a panel
    // for level 60 gives BLOOM while the card can still bloom; at a maximum of 70 it gives LEVEL.
    if (level > card.maxLevel && card.CanBloom()) return Warning::BLOOM;
    return card.level < level ? Warning::LEVEL : Warning::NONE;
  };
  // The order of the checks decides which reason is shown when several apply.
  if (panel.start_date_time() > card.now) return Warning::DATE;
  if (const auto story = stories.find(panel.panel_id); story != stories.end()) {
    if (story->second != LOCK) return Warning::NONE;
    // The panel itself could be opened, so it is the chain of stories that holds it back.
    if (CheckPanelOpenable(board, card, panel.panel_id)) return Warning::STORY;
  }
  if (card.level < panel.level) return forLevel(panel.level);
  if (checkParent && panel.parent >= 1 && !card.HasOpened(panel.parent)) {
    const Row<Panel> gate = LevelGate(board, panel.parent);
    if (const Warning warning = gate ? forLevel(gate->level) : Warning::NONE; warning != Warning::NONE)
      return warning;
  }
  if (panel.limit_break > card.limitOver) return Warning::BLOOM;
  return stories.contains(panel.panel_id) ? Warning::STORY : Warning::NONE;
}

void ChooseWayTo(const MSkillRoad& board, const Walker& card, const StoryStates& stories, int panel_id,
                 PanelIDs& chosen) {
  const PanelIDs way = CheckPanelParentID(board, panel_id);
  // From the root down, so that a parent is chosen before its child. The first obstacle ends the
  // walk, and what was added before it stays.
  for (const int id : way | std::views::reverse) {
    if (card.HasOpened(id)) continue;
    // Parents need no check here, since the walk has just passed them.
    if (WarningOf(board, card, stories, *board.Get(id), false) != Warning::NONE) return;
    // A repeated id would be charged twice by BillOf.
    if (!Holds(chosen, id)) chosen.push_back(id);
  }
}

// --- Costs ---

Bill BillOf(const MSkillRoad& board, const PanelIDs& chosen, int rate) {
  Bill bill;
  std::int64_t coin = 0;
  for (const int id : chosen) {
    const Row<Panel> panel = board.Get(id);
    if (!panel) continue;
    coin += std::max(panel->bp, 0);
    for (const auto& [item, count] :
         {std::pair(panel->item1_id, panel->item1_num), std::pair(panel->item2_id, panel->item2_num),
          std::pair(panel->item3_id, panel->item3_num), std::pair(panel->item4_id, panel->item4_num),
          std::pair(panel->item5_id, panel->item5_num), std::pair(panel->item6_id, panel->item6_num)}) {
      if (item > 0) bill.items[item] = ClampToInt(std::int64_t{bill.items[item]} + count);
    }
    bill.melody += std::max(panel->param1_plus, 0);
    bill.rhythm += std::max(panel->param2_plus, 0);
    bill.harmony += std::max(panel->param3_plus, 0);
  }
  // The rate applies to the total, so rounding happens once: two panels of 55 at 50 per cent cost
  // 55, not 27 + 27 = 54.
  bill.coin = ClampToInt(coin * rate / 100);
  return bill;
}

// --- Signs ---

Sign SignOnBoard(const Panel& panel) {
  // The first match wins. A panel that raises both passive and active skill shows the passive one
  // here, but the live one in GetPanelImgType.
  if (panel.skill_id > 0) return {PANEL_IMG_LIVE_SKILL_UP};
  if (panel.lvup_passive_skill > 0) return {PANEL_IMG_PASSIVE_SKILL_UP};
  if (panel.lvup_active_skill > 0) return {PANEL_IMG_LIVE_SKILL_UP};
  if (panel.lvup_concert_skill > 0) return {PANEL_IMG_CONCERT_SKILL_UP};
  if (panel.item_skill_id > 0) return {PANEL_IMG_PASSIVE_SKILL_GET};
  if (panel.skill_slot_plus > 0) return {PANEL_IMG_SKILL_SLOT};
  if (panel.param1_plus > 0) return {PANEL_IMG_PARAM1_UP, 2, panel.param1_plus};
  if (panel.param2_plus > 0) return {PANEL_IMG_PARAM2_UP, 1, panel.param2_plus};
  if (panel.param3_plus > 0) return {PANEL_IMG_PARAM3_UP, 3, panel.param3_plus};
  // An empty sign has the kind PANEL_IMG_PICT_CHANGE, not PANEL_IMG_NONE.
  if (panel.param4_plus > 0 || panel.param5_plus > 0 || panel.param6_plus > 0) return {};
  if (panel.level_limit_plus > 0) return {PANEL_IMG_LV_UP, 4, panel.level_limit_plus};
  if (panel.nexus_limit_plus > 0) return {PANEL_IMG_TRUST_UP};
  if (panel.partner_chara_trust > 0) return {PANEL_IMG_CHARA_TRUST_UP, 4, panel.partner_chara_trust};
  if (panel.open_chara_story > 0) return {PANEL_IMG_STORY};
  if (panel.open_movie > 0) return {PANEL_IMG_MOVIE};
  if (panel.change_image <= 0 && panel.partner_chara_story > 0) return {PANEL_IMG_STORY};
  return {};
}

PanelImage GetPanelImgType(const Panel& panel) {
  const std::pair<int, PanelImage> gifts[] = {{panel.skill_id, PANEL_IMG_LIVE_SKILL_UP},
                                              {panel.lvup_active_skill, PANEL_IMG_LIVE_SKILL_UP},
                                              {panel.lvup_passive_skill, PANEL_IMG_PASSIVE_SKILL_UP},
                                              {panel.lvup_concert_skill, PANEL_IMG_CONCERT_SKILL_UP},
                                              {panel.item_skill_id, PANEL_IMG_PASSIVE_SKILL_GET},
                                              {panel.skill_slot_plus, PANEL_IMG_SKILL_SLOT},
                                              {panel.param1_plus, PANEL_IMG_PARAM1_UP},
                                              {panel.param2_plus, PANEL_IMG_PARAM2_UP},
                                              {panel.param3_plus, PANEL_IMG_PARAM3_UP},
                                              {panel.level_limit_plus, PANEL_IMG_LV_UP},
                                              {panel.nexus_limit_plus, PANEL_IMG_TRUST_UP},
                                              {panel.partner_chara_trust, PANEL_IMG_CHARA_TRUST_UP},
                                              {panel.open_chara_story, PANEL_IMG_STORY},
                                              {panel.open_movie, PANEL_IMG_MOVIE},
                                              {panel.change_image, PANEL_IMG_PICT_CHANGE}};
  // The order of the table is the precedence.
  for (const auto& [amount, kind] : gifts) {
    if (amount > 0) return kind;
  }
  return PANEL_IMG_NONE;
}

}  // namespace game::road
