#include "game/master/MUtility.h"
#include "game/player/ClearMapInfo.h"
#include "game/player/QuestFare.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using Stage = MMainQuest::One;
using Node = MMainQuestArea::One;

Row<Stage> ReleasedStage(int stage_id) {
  const Row<Stage> stage = Stages().Get(stage_id);
  return stage && stage->IsImplementation() ? stage : nullptr;
}

Row<Node> LastNode(int stage_id) {
  const std::vector<Row<Node>> nodes = Nodes().GetStageAreaList(stage_id, false);
  return nodes.empty() ? nullptr : nodes.back();
}

}  // namespace

// --- Cleared ---

// Of a local node either the daily copy or the ordinary one will do.
bool UserData::IsClearMap(int stage_id, int area_id) const {
  const auto is_clear = [&](bool is_pickup) {
    const Row<Node> node = Nodes().GetStageArea(stage_id, area_id, is_pickup);
    return node && m_ClearMapInfo->IsClear(node->quest_id);
  };
  const Row<Stage> stage = ReleasedStage(stage_id);
  return stage && (is_clear(false) || (stage->type == QuestType::Local && is_clear(true)));
}
bool UserData::IsClearMap(int quest_id) const {
  const Row<Node> node = Nodes().Get(quest_id);
  return node && node->IsImplementation() && IsClearMap(node->stage_id, node->area_id);
}
bool UserData::IsClearStage(int stage_id) const {
  const Row<Node> last = LastNode(stage_id);
  return last && IsClearMap(last->quest_id);
}

// --- Open ---

bool UserData::IsOpenedQuest(int quest_id) const {
  if (quest_id == Tutorial::QUEST_1) return true;
  const Row<Node> node = Nodes().Get(quest_id);
  if (!node) return false;
  if (node->area_id > 1) {
    const Row<Node> before = Nodes().GetStageArea(node->stage_id, node->area_id - 1, false);
    return before && IsClearMap(before->quest_id);
  }
  const Row<Stage> stage = Stages().Get(node->stage_id);
  if (stage && stage->hard_base_stage > 0) {
    const bool is_event = stage->type == QuestType::Event;
    if (!Tutorial::SealDualRevivalEvent() && stage->hard_release_flag && is_event) return true;
    if (Tutorial::SealHard() && !is_event) return false;
    if (LastNode(stage->hard_base_stage) && !IsClearStage(stage->hard_base_stage)) return false;
  }
  return IsClearStage(node->stage_id - 1);
}

bool UserData::IsStageOpened(int stage_id) const {
  const Row<Stage> stage = ReleasedStage(stage_id);
  if (!stage) return false;
  return stage->type != QuestType::Main || !LastNode(stage_id - 1) || IsClearStage(stage_id - 1);
}

bool UserData::IsAreaOpened(int stage_id, int area_id) const {
  if (!ReleasedStage(stage_id)) return false;
  if (area_id > 1 && Nodes().GetStageArea(stage_id, area_id - 1, false)) {
    return IsClearMap(stage_id, area_id - 1);
  }
  return IsStageOpened(stage_id);
}

bool UserData::IsOpenHardStage(int stage_id) const {
  const Row<Stage> stage = ReleasedStage(stage_id);
  if (!stage) return false;
  const bool is_event = stage->type == QuestType::Event;
  if (!Tutorial::SealDualRevivalEvent() && is_event) {
    const Row<Stage> hard =
        stage->hard_base_stage > 0 ? stage : Stages().Get(Stages().ChangeHardStage(stage_id));
    if (hard && hard->hard_release_flag) return true;
  }
  if (Tutorial::SealHard() && !is_event) return false;
  const int normal = Stages().ConvertNormalStage(stage_id);
  const int before = Stages().ChangeHardStage(normal) - 1;
  return IsClearStage(normal) && (!Stages().Get(before) || IsClearStage(before));
}

int UserData::GetProgressStage() const {
  int reached = 1;
  const auto stages = Stages().Where(
      [](const Stage& stage) { return stage.type == QuestType::Main && stage.hard_base_stage <= 0; });
  for (const Row<Stage>& stage : SortedBy(stages, &Stage::stage_id)) {
    const int before = stage->stage_id - 1;
    if (stage->stage_id > reached && (!LastNode(before) || IsClearStage(before))) reached = stage->stage_id;
  }
  return reached;
}

// --- LP ---

bool UserData::CalcLPCostAndSkipTicketNum(const Row<MMainQuestAreaOne>& area, int tries, int& lpCost,
                                          int& actual) const {
  lpCost = actual = 0;
  if (!area) return false;
  const int tickets = GetSkipTicketNum();
  int most = std::min({std::max(1, tickets), MasterData::Texts().max_skip_count(), std::max(1, tries)});
  if (area->day_limit > 0) most = std::min(most, area->day_limit - QuestPlayCount(area->quest_id));

  const QuestFare fare(*area);
  int runs = 0;
  while (runs < most && fare.Of(runs + 1) <= stamina) ++runs;
  lpCost = fare.Of(std::max(1, runs));
  actual = std::min({runs, tickets, tries});
  return runs > 0;
}

}  // namespace game
