// Every story of the index, on a shelf for each chapter, character, event and campaign: what the testers'
// story player lists.
#pragma once

#include <vector>

#include "game/util/Table.h"

namespace game {

class MCampaign;
class MChapterTitle;
class MChara;
class MEventList;
class MEventSchedule;
class MStorySubEventData;

struct StoryShelves {
  static constexpr int NO_CAMPAIGN = 0;

  const MStorySubEventData& stories;
  const MChapterTitle& chapters;
  const MChara& charas;
  const MEventSchedule& runs;
  const MEventList& events;
  const MCampaign& campaigns;

  // `kind` is a StoryType.
  std::vector<int> Shelves(int kind) const;
  std::vector<int> StoriesOn(int kind, int shelf) const;  // by their subEventID_
  int FirstCardOf(int chara_id) const;                    // that has a story; 0 for none
};

}  // namespace game
