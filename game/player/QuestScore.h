// How well a battle went.
#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/quest/data/ScoreRank.h"

namespace game {

class HaveCard;

// What one owned card has contributed, by turn and style.
class DamageHistory {
 public:
  struct Turn {
    int m_Melody = 0, m_Rhythm = 0, m_Harmony = 0;

    void Reset() { *this = {}; }
    void Add(int melody, int rhythm, int harmony) {
      m_Melody += melody;
      m_Rhythm += rhythm;
      m_Harmony += harmony;
    }
  };

  engine::OrderedMap<int, Turn> m_DamageTurn;
  std::shared_ptr<HaveCard> m_HaveCard;

  DamageHistory() = default;
  explicit DamageHistory(std::shared_ptr<HaveCard> card) : m_HaveCard(std::move(card)) {}

  void Add(int turn, int melody, int rhythm, int harmony) { m_DamageTurn[turn].Add(melody, rhythm, harmony); }
  void AddMelody(int turn, int value) { Add(turn, value, 0, 0); }
  void AddRhythm(int turn, int value) { Add(turn, 0, value, 0); }
  void AddHarmony(int turn, int value) { Add(turn, 0, 0, value); }
  void Reset(int turn) {
    if (Turn* entry = m_DamageTurn.Find(turn)) entry->Reset();
  }
  int Melody() const { return Sum(&Turn::m_Melody); }
  int Rhythm() const { return Sum(&Turn::m_Rhythm); }
  int Harmony() const { return Sum(&Turn::m_Harmony); }
  int Total() const { return Melody() + Rhythm() + Harmony(); }

 private:
  int Sum(int Turn::* style) const {
    int sum = 0;
    for (const auto& [turn, entry] : m_DamageTurn) sum += entry.*style;
    return sum;
  }
};

struct QuestScoreStyle {
  int m_Rank = 0;  // a ScoreRank, 0 until it is judged
  int m_Total = 0;
};

struct QuestScore {
  int m_FanCount = 0;
  QuestScoreStyle m_Fever;
  QuestScoreStyle m_FanRate;  // per cent of the fans who could be won
  QuestScoreStyle m_FinaleGauge;
  engine::OrderedMap<int, std::shared_ptr<DamageHistory>> m_DamageHistory;  // by card slot
  std::vector<int> m_StyleFactor;                                           // bonuses that came, StyleFactor
  int m_TotalRank = ScoreRank::C;
};

}  // namespace game
