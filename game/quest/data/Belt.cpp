/*
 * Lays out the road by walking the nodes in the order of their quest ids and stopping at the first
 * that may not be seen yet.
 */
#include "game/quest/data/Belt.h"

#include <algorithm>

#include "game/util/Kinds.h"

namespace game {

Belt::Belt(std::vector<Stop> nodes, const IsCleared& isCleared) {
  constexpr std::size_t POINTS_IN_VIEW = 4;
  // A one-time node leaves the road once it is cleared.
  std::erase_if(nodes, [&](const Stop& node) { return node->is_one_time && isCleared(node->quest_id); });
  std::ranges::stable_sort(nodes, {}, [](const Stop& node) { return node->quest_id; });
  for (const Stop& node : nodes) {
    const bool isFirst = points.empty();
    // A locked or waiting point is the last one shown.
    if (!isFirst && !points.back().IsPlayable()) return;
    const bool waits = !isFirst && !points.back().isCleared;
    if (waits && node->area_type != AreaType::CONCERT) {
      hasFiller = points.size() >= POINTS_IN_VIEW;
      return;
    }
    // The first point is never locked or waiting, so a road has a playable start.
    points.push_back({node, isCleared(node->quest_id), !isFirst && !node->IsImplementation(), waits});
  }
}

// Takes the nodes in the order given, without sorting them.
int Belt::NextArea(const std::vector<Stop>& nodes, const IsCleared& isCleared, bool withOneTime) {
  int area = 1;
  for (const Stop& node : nodes) {
    if (node->is_one_time && !withOneTime) continue;
    area = node->area_id;
    if (!isCleared(node->quest_id)) break;
  }
  return area;
}

}  // namespace game
