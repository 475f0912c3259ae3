// What the player has reached at each node of the maps. What is bound to the day lies beside it in UserData.
//
// A pickup node has no record: its fans and clears belong to its twin.
#pragma once

#include <memory>

#include "engine/base/OrderedMap.h"
#include "game/util/JSON2.h"

namespace game {

struct ClearMapInfoOne {
  int m_QuestID = 0;
  bool m_IsClear = false;
  int m_ClearMission = 0;  // stars as bits 1, 2, 4
  int m_BestRank = 0;      // a ScoreRank
  int m_Fan = 0;           // never more than the node has

  explicit ClearMapInfoOne(int quest_id) : m_QuestID(quest_id) {}
  ClearMapInfoOne(int quest_id, bool isClear, int clearMission, int bestRank, int addFan);

  // Nothing that was reached is ever taken back.
  void Update(int clearMission, int clearRank, int addFan, bool isClear);
  void UpdateMission(int clearMission, bool isClear);
  void UpdateRank(int clearRank);
  void UpdateFan(int addFan);
  void SetFan(int fan);
};

class ClearMapInfo {
 public:
  using One = ClearMapInfoOne;

  engine::OrderedMap<int, std::shared_ptr<One>> m_ClearMap;  // by node

  void LoadDB(const JSON2Array& jsonArray);
  void Reset() { m_ClearMap.Clear(); }
  bool IsClear(int quest_id) const;
  int GetClearMission(int quest_id) const;
  int AllFan(int quest_id) const;
  void UpdateClearMission(int quest_id, int clearMission, int clearRank, int fan, bool isClear);
  void UpdateFan(int quest_id, int addFan);
  void SetFan(int quest_id, int fan);
  int LatestQuest() const;  // where the map of the main road opens, 0 for its start

 private:
  std::shared_ptr<One> OfTwin(int quest_id);  // made when it is missing; none for an unknown node
};

}  // namespace game
