// Which nodes of a stage its map shows, from left to right. The road ends with the node to be played next; a
// concert right behind that one can be seen waiting, and a node that is not released yet bars the road.
#pragma once

#include <vector>

#include "engine/base/Callable.h"
#include "game/quest/data/MMainQuestArea.h"

namespace game {

struct Belt {
  using Stop = Row<MMainQuestArea::One>;
  using IsCleared = engine::Callable<bool(int quest_id)>;

  struct Point {
    Stop node;
    bool isCleared = false;
    bool isLocked = false;         // not released yet
    bool isSealedConcert = false;  // waits for the node before it
    bool IsPlayable() const { return !isLocked && !isSealedConcert; }
  };

  Belt(std::vector<Stop> nodes, const IsCleared& isCleared);

  // The area of the first node that is not cleared, else of the last one, else 1.
  static int NextArea(const std::vector<Stop>& nodes, const IsCleared& isCleared, bool withOneTime);

  std::vector<Point> points;
  bool hasFiller = false;  // room behind the last point, for the road that goes on
};

}  // namespace game
