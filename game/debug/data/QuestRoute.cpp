/*
 * Lists the quests on the way to a node, from the earliest stage to the node itself. StagesBefore
 * collects the stages that come first, walking backwards, and CheckQuestRoot turns them round and
 * puts their nodes ahead of those of the target's own stage.
 */
#include "game/debug/data/QuestRoute.h"

#include "game/util/Kinds.h"

namespace game {
namespace {

// The nearest first.
std::vector<int> StagesBefore(const MMainQuest::One& stage, const MMainQuest& stages) {
  std::vector<int> before;
  if (stage.type == QuestType::Event) {
    // An event stage needs at most its base stage; the ids below it don't count.
    if (stage.hard_base_stage > 0 && stages.Get(stage.hard_base_stage))
      before.push_back(stage.hard_base_stage);
    return before;
  }
  const auto walkDown = [&](int from, bool withHard) {
    for (int id = from; id >= 1; --id) {
      const Row<MMainQuest::One> other = stages.Get(id);
      if (!other || other->type != stage.type || (!withHard && other->hard_base_stage > 0)) return;
      before.push_back(id);
    }
  };
  walkDown(stage.stage_id - 1, true);
  // A base below 1 adds nothing. With normal stages 1 to 3, hard stages 11 and 12 on bases 1 and
  // 2, and no stage 10, stage 12 gives 11, 2, 1.
  walkDown(stage.hard_base_stage, false);
  return before;
}

}  // namespace

std::vector<int> CheckQuestRoot(int quest_id, const MMainQuest& stages, const MMainQuestArea& nodes) {
  const Row<MMainQuestArea::One> target = nodes.Get(quest_id);
  const Row<MMainQuest::One> stage = target ? stages.Get(target->stage_id) : nullptr;
  if (!stage) return {};

  std::vector<int> route;
  const std::vector<int> before = StagesBefore(*stage, stages);
  for (auto id = before.rbegin(); id != before.rend(); ++id) {
    for (const auto& node : nodes.GetStageAreaList(*id, false)) route.push_back(node->quest_id);
  }
  const bool is_pickup = target->is_pickup && stage->type != QuestType::Event;
  for (const auto& node : nodes.GetStageAreaList(stage->stage_id, is_pickup)) {
    // Nodes of the target's own stage count up to its area, the target included.
    if (node->area_id <= target->area_id) route.push_back(node->quest_id);
  }
  return route;
}

}  // namespace game
