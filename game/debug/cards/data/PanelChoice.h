// The panels of a skill road that a tester wants open, by their places. A choice is always a road: it has no
// gaps along the top row, and its stories come in order.
#pragma once

#include <set>
#include <string>

#include "game/card/data/SkillRoadRules.h"

namespace game::cardtools {

inline constexpr int TOP = 1, MIDDLE = 2;  // the steps of a node
inline int PlaceOf(int node, int step) {
  return node * 10 + step;
}
Row<road::Panel> PanelAt(const MSkillRoad& board, int place);
int NodeCount(const MSkillRoad& board);

class PanelChoice {
 public:
  explicit PanelChoice(const MSkillRoad& board) : m_Board(board), m_Nodes(NodeCount(board)) {}

  std::set<int> places;

  void Toggle(const road::Panel& panel);
  void ChooseUpTo(int level);  // ends at the first node that asks for more

 private:
  bool IsStory(int place) const;

  const MSkillRoad& m_Board;
  int m_Nodes;
};

// What a panel gives, in an editor's own words. Those for amounts have the place {0}.
struct PanelWords {
  const char *skill, *passiveUp, *activeUp, *concertUp, *skillItem, *skillSlot;
  const char *melody, *rhythm, *harmony, *levelCap;
  const char *trustCap, *bondCap, *story, *movie, *picture, *talk;
};
std::string PanelLabel(const road::Panel& panel, const PanelWords& words);

}  // namespace game::cardtools
