/*
 * Reads the panels of the assist cards' skill roads, finds the road of a card and adds up what its
 * opened panels give. Cards share a road by rarity, so the lookups by card go through MAssistCard
 * first. AssistSkillRoadStatus then combines such a road with the ids of the opened panels.
 */
#include "game/card/data/MAssistSkillRoad.h"

#include "game/card/data/MAssistCard.h"

namespace game {

void MAssistSkillRoadOne::Columns(ColumnList<MAssistSkillRoadOne>& columns) {
  using One = MAssistSkillRoadOne;
  MSkillRoadOneBase::Columns(columns);
  columns("type", &One::type)("add_assist_skill", &One::add_assist_skill);
  columns("lvup_assist_skill1", &One::lvup_assist_skill1)("lvup_assist_skill2", &One::lvup_assist_skill2);
  columns("lvup_assist_skill3", &One::lvup_assist_skill3)("lvup_assist_skill4", &One::lvup_assist_skill4);
}

std::string_view MAssistSkillRoadOne::InfoKey() const {
  // The first match wins: a panel that adds a skill and also raises param1 is described by the
  // skill alone.
  if (add_assist_skill > 0) return "add_assist_skill";
  if (lvup_assist_skill1 > 0) return "lvup_assist_skill1";
  if (lvup_assist_skill2 > 0) return "lvup_assist_skill2";
  if (lvup_assist_skill3 > 0) return "lvup_assist_skill3";
  if (lvup_assist_skill4 > 0) return "lvup_assist_skill4";
  if (param1_plus > 0) return "SKILL_TXT_PARAM1_UP";
  if (param2_plus > 0) return "SKILL_TXT_PARAM2_UP";
  if (param3_plus > 0) return "SKILL_TXT_PARAM3_UP";
  if (level_limit_plus > 0) return "SKILL_TXT_LEVEL_UP";
  return "";
}

void MAssistSkillRoad::Finish() {
  // Each type is a road of its own, so routes are marked within one at a time.
  for (const auto& [type, road] : dict) MarkRoutes(road);
}

const OrderedMap<int, Row<MAssistSkillRoadOne>>& MAssistSkillRoad::GetCardDict(
    int assist_card_id, const MAssistCard& cards) const {
  const Row<MAssistCard::One> card = cards.Get(assist_card_id);
  // An unknown card is looked up under rarity 0.
  return GetTypeDict(card ? card->rarity : 0);
}

Row<MAssistSkillRoadOne> MAssistSkillRoad::GetFromCardId(int assist_card_id, int panel_id,
                                                         const MAssistCard& cards) const {
  return GetCardDict(assist_card_id, cards).Get(panel_id);
}

void AssistSkillRoadStatus::Update(const OrderedMap<int, Row<MAssistSkillRoadOne>>& road,
                                   const std::vector<int>& unLockSkillRoad) {
  // Starts again from the base values, so repeated updates do not add the same panels twice.
  Reset();
  for (const auto& [id, panel] : road) {
    // Walking the road rather than the list makes an id that is listed twice count once and
    // ignores ids of other roads.
    if (std::ranges::find(unLockSkillRoad, id) == unLockSkillRoad.end()) continue;
    LimitLv += panel->level_limit_plus;
    Melody += panel->param1_plus;
    Rhythm += panel->param2_plus;
    Harmony += panel->param3_plus;
    // Raised before the checks below, which read the new number: the first added skill makes it 2
    // and lifts AssistSkill2Lv from 0 to 1. Level-ups from other panels add to that, in whatever
    // order they come.
    AssistSkillNum += panel->add_assist_skill;
    if (panel->add_assist_skill > 0) {  // only the last one gained begins at once
      if (AssistSkillNum == 2) ++AssistSkill2Lv;
      if (AssistSkillNum == 3) ++AssistSkill3Lv;
      if (AssistSkillNum == 4) ++AssistSkill4Lv;
    }
    AssistSkill1Lv += panel->lvup_assist_skill1;
    AssistSkill2Lv += panel->lvup_assist_skill2;
    AssistSkill3Lv += panel->lvup_assist_skill3;
    AssistSkill4Lv += panel->lvup_assist_skill4;
  }
}

}  // namespace game
