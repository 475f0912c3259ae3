// How a card walks its skill road: which panels are linked, which can be taken, and what a choice costs.
// Roads come from tables, so every walk along parents ends at a missing row or at one that it has seen.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/card/data/MSkillRoad.h"

namespace game::road {

using Panel = MSkillRoadOne;
using PanelIDs = std::vector<int>;

enum class RoadState { NONE = 0, LOCK = 1, UNLOCKABLE = 2, UNLOCK = 3 };

// What the rules ask of the card, and when.
struct Walker {
  int level = 1, maxLevel = 1;
  int limitOver = 0, limitOverCount = 0;
  PanelIDs opened;
  std::int64_t now = 0;  // as Panel::start_date_time counts

  bool CanBloom() const { return limitOver < limitOverCount; }
  bool HasOpened(int panel_id) const;
};

// --- Links ---

inline constexpr int LINE_DOWN = 1, LINE_ON = 3;  // to the lower panel of a column, and to the next column
using Lines = std::map<int, int>;                 // the panel at the end of each line
using LinkMap = std::map<int, Lines>;             // by the panel where they begin

int GetLineID(const Panel& source, const Panel& target);
LinkMap MakeLinkMap(const MSkillRoad& board);
PanelIDs CheckPanelParentID(const MSkillRoad& board, int panel_id);  // itself first, the root last
PanelIDs CheckPanelChildID(const MSkillRoad& board, int panel_id);   // all below it

// --- States ---

bool CheckPanelOpenable(const MSkillRoad& board, const Walker& card, int panel_id);
RoadState StateOf(const MSkillRoad& board, const Walker& card, int panel_id);
inline bool IsStory(const Panel& panel) {
  return panel.open_chara_story > 0;
}

// Stories are read in order: of those that are neither opened nor chosen only the first can be taken.
using StoryStates = std::map<int, RoadState>;
struct StoryChange {
  int panel_id;
  bool showsReason;
};
// Brings the states up to date with the choice, which loses the stories that come too early.
std::vector<StoryChange> UpdateStoryChain(const MSkillRoad& board, const Walker& card, StoryStates& states,
                                          PanelIDs& chosen);

enum class Warning { NONE, DATE, STORY, LEVEL, BLOOM };
Warning WarningOf(const MSkillRoad& board, const Walker& card, const StoryStates& stories, const Panel& panel,
                  bool checkParent);
// Adds the way from the root to a panel, as far as it can be walked.
void ChooseWayTo(const MSkillRoad& board, const Walker& card, const StoryStates& stories, int panel_id,
                 PanelIDs& chosen);

// --- What a choice costs and brings ---

struct Bill {
  int coin = 0;
  engine::OrderedMap<int, int> items;
  int melody = 0, rhythm = 0, harmony = 0;
};
Bill BillOf(const MSkillRoad& board, const PanelIDs& chosen, int rate);  // rate: per cent of the coins

// --- Signs. Board and list of results do not agree on every panel ---

enum PanelImage {
  PANEL_IMG_NONE = -1,
  PANEL_IMG_PICT_CHANGE = 0,
  PANEL_IMG_MOVIE = 1,
  PANEL_IMG_STORY = 2,
  PANEL_IMG_TRUST_UP = 3,
  PANEL_IMG_CHARA_TRUST_UP = 4,
  PANEL_IMG_LIVE_SKILL_UP = 5,
  PANEL_IMG_CONCERT_SKILL_UP = 6,
  PANEL_IMG_PASSIVE_SKILL_UP = 7,
  PANEL_IMG_PASSIVE_SKILL_GET = 8,
  PANEL_IMG_SKILL_SLOT = 9,
  PANEL_IMG_PARAM2_UP = 10,
  PANEL_IMG_PARAM1_UP = 11,
  PANEL_IMG_PARAM3_UP = 12,
  PANEL_IMG_LV_UP = 13,
};

struct Sign {
  PanelImage kind = PANEL_IMG_PICT_CHANGE;
  int slot = 0;  // of the four texts on it, from 1; 0 for no number
  int value = 0;
};
Sign SignOnBoard(const Panel& panel);
PanelImage GetPanelImgType(const Panel& panel);  // in the list of results

}  // namespace game::road
