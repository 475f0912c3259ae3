#pragma once

#include "game/util/JSON2.h"

namespace game::records {

// How far the player has come against a critic.
struct ReviewerInfo {
  int m_BossID = 0;
  int m_CompleteLv = 0;

  ReviewerInfo() = default;
  ReviewerInfo(int boss_id, int lv) : m_BossID(boss_id), m_CompleteLv(lv) {}
  explicit ReviewerInfo(const JSON2Object& json) : ReviewerInfo(json.getInt("bossid"), json.getInt("lv")) {}
  void UpdateLv(int lv) { m_CompleteLv = lv; }
};

// Which attributes a recommended deck prefers, as bits.
struct RecommendType {
  static constexpr int Attr1 = 1, Attr2 = 2, Attr3 = 4, All = 7;
};

}  // namespace game::records
