/*
 * Keeps a tester's choice of panels in the form of a road and words what a panel gives. A place is
 * the node times 10 plus the step, so the sorted set runs along the road and comparing two places
 * tells which comes later. Toggle uses this to fill in what a panel needs or to drop what depends
 * on it.
 */
#include "game/debug/cards/data/PanelChoice.h"

namespace game::cardtools {

Row<road::Panel> PanelAt(const MSkillRoad& board, int place) {
  constexpr int SHEET = 1;
  return board.Get(SHEET, place);
}

int NodeCount(const MSkillRoad& board) {
  return static_cast<int>(road::MakeLinkMap(board).size());
}

bool PanelChoice::IsStory(int place) const {
  const Row<road::Panel> panel = PanelAt(m_Board, place);
  return panel && road::IsStory(*panel);
}

void PanelChoice::Toggle(const road::Panel& panel) {
  const int place = panel.pos_id;
  const bool isMiddle = panel.GetStepID() == MIDDLE, isStory = isMiddle && road::IsStory(panel);
  if (!places.contains(place)) {
    // Choosing the story at 32 adds 11, 21 and 31, and those of 12, 22 and 32 that are stories.
    for (int node = 1; node <= std::min(m_Nodes, panel.GetPanelNodeID()); ++node) {
      if (PanelAt(m_Board, PlaceOf(node, TOP))) places.insert(PlaceOf(node, TOP));
      if (isStory && IsStory(PlaceOf(node, MIDDLE))) places.insert(PlaceOf(node, MIDDLE));
    }
    // The loop adds just stories on the middle step, so any other middle panel has to be added
    // here.
    if (isMiddle) places.insert(place);
    return;
  }
  // Removing top panel 31 also drops whatever lies behind it, such as 32 and 41. A middle panel
  // takes nothing with it unless it is a story, which also drops the later stories.
  std::erase_if(places, [&](int other) {
    if (other <= place) return other == place;
    return !isMiddle || (isStory && other % 10 == MIDDLE && IsStory(other));
  });
}

void PanelChoice::ChooseUpTo(int level) {
  places.clear();
  for (const auto& [id, lines] : road::MakeLinkMap(m_Board)) {
    const Row<road::Panel> panel = m_Board.Get(id);
    if (panel->level > level) return;
    places.insert(panel->pos_id);
    for (const auto& [line, linked] : lines) {
      // Linked middle panels come along with their node; their own level isn't compared.
      if (m_Board.Get(linked)->GetStepID() == MIDDLE) places.insert(m_Board.Get(linked)->pos_id);
    }
  }
}

std::string PanelLabel(const road::Panel& panel, const PanelWords& words) {
  const std::pair<int, const char*> effects[] = {
      {panel.skill_id, words.skill},
      {panel.lvup_passive_skill, words.passiveUp},
      {panel.lvup_active_skill, words.activeUp},
      {panel.lvup_concert_skill, words.concertUp},
      {panel.item_skill_id, words.skillItem},
      {panel.skill_slot_plus, words.skillSlot},
      {panel.param1_plus, words.melody},
      {panel.param2_plus, words.rhythm},
      {panel.param3_plus, words.harmony},
      {std::max({panel.param4_plus, panel.param5_plus, panel.param6_plus}), ""},
      {panel.level_limit_plus, words.levelCap},
      {panel.nexus_limit_plus, words.trustCap},
      {panel.partner_chara_trust, words.bondCap},
      {panel.open_chara_story, words.story},
      {panel.open_movie, words.movie},
      {panel.change_image, words.picture},
      {panel.partner_chara_story, words.talk}};
  // The first effect with an amount of 1 or more gives the label, so the order of the table is the
  // priority. The entry with the empty pattern ends the search too, ahead of the caps and stories
  // below it.
  for (const auto& [amount, pattern] : effects) {
    if (amount >= 1) return Format(pattern, amount);
  }
  return {};
}

}  // namespace game::cardtools
