/*
 * Records clears, stars, ranks and fans for each map node and finds where the main map should
 * open. LoadDB replaces all records, while the update methods merge a new result into what is
 * there. Fans are limited by the node's master data, so the node tables must be loaded before
 * records are filled.
 */
#include "game/player/ClearMapInfo.h"

#include "game/player/Tables.h"

namespace game {

ClearMapInfoOne::ClearMapInfoOne(int quest_id, bool isClear, int clearMission, int bestRank, int addFan)
    : m_QuestID(quest_id), m_IsClear(isClear), m_ClearMission(clearMission), m_BestRank(bestRank) {
  // Goes through UpdateFan rather than an initializer so that the node's limit applies; m_QuestID
  // must be set by then, as the node is found by it.
  UpdateFan(addFan);
}

void ClearMapInfoOne::Update(int clearMission, int clearRank, int addFan, bool isClear) {
  UpdateMission(clearMission, isClear);
  UpdateRank(clearRank);
  UpdateFan(addFan);
}
void ClearMapInfoOne::UpdateMission(int clearMission, bool isClear) {
  m_IsClear = m_IsClear || isClear;
  // Stars add up over several runs: 1 from an earlier run and 4 from this one give 5.
  m_ClearMission |= clearMission;
}
void ClearMapInfoOne::UpdateRank(int clearRank) {
  m_BestRank = std::max(m_BestRank, clearRank);
}
void ClearMapInfoOne::UpdateFan(int addFan) {
  SetFan(ClampToInt(std::int64_t{m_Fan} + addFan));
}
void ClearMapInfoOne::SetFan(int fan) {
  // With a limit of 100, 90 fans and 20 more end at 100. For an unknown node the number stays as
  // it was.
  if (const auto node = Nodes().Get(m_QuestID)) m_Fan = std::min(fan, node->max_fan);
}

void ClearMapInfo::LoadDB(const JSON2Array& jsonArray) {
  Reset();
  for (int i = 0; i < jsonArray.size(); ++i) {
    const JSON2Object one = jsonArray.getJSON2Object(i);
    const int id = one.getInt("quid");
    const int stars =
        (one.getInt("star1") & 1) | (one.getInt("star2") & 1) << 1 | (one.getInt("star3") & 1) << 2;
    m_ClearMap.Set(id, std::make_shared<One>(id, one.getInt("cl") > 0, stars, one.getInt("scrrnk"),
                                             one.getInt("fancnt")));
  }
}

bool ClearMapInfo::IsClear(int quest_id) const {
  const auto one = m_ClearMap.Get(quest_id);
  return one && one->m_IsClear;
}
int ClearMapInfo::GetClearMission(int quest_id) const {
  const auto one = m_ClearMap.Get(quest_id);
  return one ? one->m_ClearMission : 0;
}
int ClearMapInfo::AllFan(int quest_id) const {
  const auto one = m_ClearMap.Get(quest_id);
  return one ? one->m_Fan : 0;
}

void ClearMapInfo::UpdateClearMission(int quest_id, int clearMission, int clearRank, int fan, bool isClear) {
  // A reference into the map, so that a record made here is stored too. The id is used as given,
  // without OfTwin.
  std::shared_ptr<One>& one = m_ClearMap[quest_id];
  if (!one) one = std::make_shared<One>(quest_id);
  one->Update(clearMission, clearRank, fan, isClear);
}
void ClearMapInfo::UpdateFan(int quest_id, int addFan) {
  if (const auto one = OfTwin(quest_id)) one->UpdateFan(addFan);
}
void ClearMapInfo::SetFan(int quest_id, int fan) {
  if (const auto one = OfTwin(quest_id)) one->SetFan(fan);
}
std::shared_ptr<ClearMapInfoOne> ClearMapInfo::OfTwin(int quest_id) {
  const auto node = Nodes().GetNoPickup(quest_id);
  // Checked before the map is touched, because operator[] would leave an empty entry for an
  // unknown id.
  if (!node) return nullptr;
  std::shared_ptr<One>& one = m_ClearMap[node->quest_id];
  if (!one) one = std::make_shared<One>(node->quest_id);
  return one;
}

int ClearMapInfo::LatestQuest() const {
  Row<MMainQuestArea::One> latest;
  for (const auto& [id, one] : m_ClearMap) {
    const auto node = Nodes().Get(id);
    // Any record counts, cleared or not, and the highest id wins.
    if (node && node->IsImplementation() && Stages().IsMainNormalQuest(node->stage_id) &&
        (!latest || id > latest->quest_id)) {
      latest = node;
    }
  }
  if (!latest) return 0;
  // Moves on only from the cleared last area of a stage. After area 5 of stage 3, with no area 6,
  // the map opens at area 1 of stage 4; if that isn't released yet, it stays at area 5.
  if (IsClear(latest->quest_id) && !Nodes().GetStageArea(latest->stage_id, latest->area_id + 1, false)) {
    const auto next = Nodes().GetStageArea(latest->stage_id + 1, 1, false);
    if (next && next->IsImplementation()) return next->quest_id;
  }
  return latest->quest_id;
}

}  // namespace game
