/*
 * Reads the panels of a skill road and derives what their rows do not state. Finish needs the full
 * table, as it follows parents to mark routes and gatekeepers. Link then adds what depends on the
 * card. The remaining methods search the panels, or climb from a panel through its parents.
 */
#include "game/card/data/MSkillRoad.h"

#include <limits>
#include <unordered_set>

#include "game/card/data/MCard.h"

namespace game {

// A panel without a start date gets the smallest number there is, so it sorts before every dated
// one.
std::int64_t MSkillRoadOneBase::start_date_time() const {
  return start_date ? start_date->datetime.As(DateKind::UNIVERSAL).UnixSeconds()
                    : std::numeric_limits<std::int64_t>::min();
}

void MSkillRoadOne::Columns(ColumnList<MSkillRoadOne>& columns) {
  using One = MSkillRoadOne;
  // Columns of this struct hides that of the base, so the base's columns have to be added by name.
  MSkillRoadOneBase::Columns(columns);
  columns("sheet_id", &One::sheet_id)("limit_break", &One::limit_break)("skill_id", &One::skill_id);
  columns("skill_category", &One::skill_category)("lvup_passive_skill", &One::lvup_passive_skill);
  columns("lvup_active_skill", &One::lvup_active_skill)("lvup_concert_skill", &One::lvup_concert_skill);
  columns("item_skill_id", &One::item_skill_id)("skill_slot_plus", &One::skill_slot_plus);
  columns("param4_plus", &One::param4_plus)("param5_plus", &One::param5_plus)("param6_plus",
                                                                              &One::param6_plus);
  columns("nexus_limit_plus", &One::nexus_limit_plus)("open_chara_story", &One::open_chara_story);
  columns("change_image", &One::change_image)("partner_chara_id", &One::partner_chara_id);
  // partner_chara_story is filled from a column with a different name, chara_friend_talk_id.
  columns("chara_friend_talk_id", &One::partner_chara_story)("partner_chara_trust",
                                                             &One::partner_chara_trust);
  columns("pos_y", &One::pos_y)("pos_x", &One::pos_x)("icon_type", &One::icon_type);
}

// The order of the tests decides for panels with several effects. open_movie stands before
// change_image because Link sets it only on panels that change the image; the other way round the
// film's text would never appear.
std::string_view MSkillRoadOne::InfoKey() const {
  if (lvup_passive_skill > 0) return "SKILL_TXT_PASSIVE_SKILL";
  if (lvup_active_skill > 0) return "SKILL_TXT_LIVE_SKILL";
  if (lvup_concert_skill > 0) return "SKILL_TXT_CONCERT_SKILL";
  if (item_skill_id > 0) return "SKILL_TXT_PASSIVE_SKILL_GET";
  if (skill_slot_plus > 0) return "SKILL_TXT_SLOT_PLUSE";
  if (param1_plus > 0) return "SKILL_TXT_PARAM1_UP";
  if (param2_plus > 0) return "SKILL_TXT_PARAM2_UP";
  if (param3_plus > 0) return "SKILL_TXT_PARAM3_UP";
  if (level_limit_plus > 0) return "SKILL_TXT_LEVEL_UP";
  if (nexus_limit_plus > 0) return "SKILL_TXT_TRUST_UP";
  if (open_chara_story > 0) return "SKILL_TXT_STORY";
  if (open_movie > 0) return "SKILL_TXT_MOVIE";
  if (change_image > 0) return "SKILL_TXT_IMAGE";
  return "";
}

void MSkillRoad::Finish() {
  MarkRoutes(dict);
  for (const auto& [id, panel] : dict) {
    // A parent below 1 means that the road starts here. Otherwise a parent on another sheet is a
    // gatekeeper: a panel on sheet 2 whose parent lies on sheet 1 marks that parent.
    const Row<One> parent = panel->parent >= 1 ? Get(panel->parent) : nullptr;
    if (parent && parent->sheet_id != panel->sheet_id) parent->SetGateKeeper(true);
  }
}

void MSkillRoad::Link(const MCardOne& card) {
  // Not read from the table, so until this has run open_movie is 0 and InfoKey names the image
  // alone.
  for (const auto& [id, panel] : dict) panel->open_movie = panel->change_image > 0 && card.movie_id > 0;
}

Row<MSkillRoadOne> MSkillRoad::Get(int sheet_id, int pos_id) const {
  return First([=](const One& panel) { return panel.sheet_id == sheet_id && panel.pos_id == pos_id; });
}

// Ignores the sheet, so the first panel with this position on any sheet is taken.
Row<MSkillRoadOne> MSkillRoad::Get_ToPos(int pos_id) const {
  return First([=](const One& panel) { return panel.pos_id == pos_id; });
}

// Expects an id above 0, since panels that open no story hold 0.
Row<MSkillRoadOne> MSkillRoad::GetOneStoryId(int story_id) const {
  return First([=](const One& panel) { return panel.open_chara_story == story_id; });
}

// Climbs from the first panel that changes the image to the start of the road. Every panel on the
// way must be open, so the highest limit_break counts: 3, 1 and 4 give 4.
int MSkillRoad::LimitNumberOfImageChangePanel() const {
  std::unordered_set<int> visited;
  int most = 0;
  Row<One> panel = First([](const One& one) { return one.change_image > 0; });
  // insert reports false for a panel already seen, which ends the climb when parents form a
  // circle.
  while (panel && visited.insert(panel->panel_id).second) {
    most = std::max(most, panel->limit_break);
    // Only a climb that reaches the start gives a number; a parent without a row ends the loop and
    // gives 0.
    if (panel->parent < 1) return most;
    panel = Get(panel->parent);
  }
  return 0;  // no such panel, or a road that leads nowhere
}

// Makes a new row at each call and does not put it into the table. With an id above 0 InfoKey
// names it as a skill item, since no earlier effect is set.
Row<MSkillRoadOne> MSkillRoad::MakeSkillItem(int SkillItemID) {
  auto panel = std::make_shared<One>();
  panel->item_skill_id = SkillItemID;
  panel->panel_id = 1000;
  panel->parent = 210;
  panel->bp = 140;
  panel->item1_id = 3001;
  panel->item1_num = 2;
  panel->item2_id = 3002;
  panel->item2_num = 1;
  panel->sheet_id = 1;
  return panel;
}

}  // namespace game
