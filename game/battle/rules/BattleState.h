// A battle as numbers: the counters, the deck, and every rule that changes them. It needs no window; the
// screen Battle puts it on the stage.
//
// One class over several topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <memory>
#include <random>
#include <span>
#include <vector>

#include "engine/base/Random.h"
#include "game/battle/rules/Listener.h"
#include "game/battle/rules/StyleOrder.h"
#include "game/card/data/MActiveSkill.h"
#include "game/card/data/MLinkSkill.h"
#include "game/player/QuestScore.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"

namespace game {

class BattleDeck;

class BattleState {
 public:
  using Commands = std::span<const CommandSkillSet>;
  using Cards = std::vector<std::shared_ptr<StageCard>>;
  using LinkSkills = std::vector<Row<MLinkSkill::One>>;
  static constexpr int HAND = 5;  // cards

  // --- BattleState.cpp: the node, the counters, the damage ---

  int m_SelectQuest = 0;
  Row<MMainQuest::One> m_MainQuest;
  Row<MMainQuestArea::One> m_MainQuestArea;
  Row<MMainQuestBgm::One> m_MainQuestBgm;
  Row<MBossEnemy::One> m_BossEnemy;  // the critic, if one comes

  Cards m_Cards;  // each at its m_Index
  std::vector<std::shared_ptr<Listener>> m_Listeners;

  int m_Turn = 1, m_MaxTurn = 3;
  int m_BonusCount = 0;                                          // turns that earned one
  int m_ClearFever = 0, m_GreatFever = 0;                        // to pass; to fill the gauge
  int m_GetFever = 0, m_AddFever = 0;                            // earned; what the present order would add
  int m_Attract = 0, m_AttractAdd = 0;                           // likewise
  int m_AttractRate = 100;                                       // so much of it brings one more listener
  int m_MobCount = 0, m_AttractMobCount = 0;                     // asked to come; of them by attraction
  int m_FinaleGauge = 0, m_FinaleRate = 100, m_FinaleMax = 200;  // gathered; opens it; the most
  int m_GetFan = 0, m_GetFanMax = 0;
  QuestScore m_Score;

  // Decides the deal, the damage and who comes. Nothing that is only seen draws from it, so the speed at
  // which a battle is watched never changes how it ends.
  std::mt19937 m_Chance{engine::random::Bits()};

  void InitQuest(int quest_id, int bgm_id);  // the node's row must exist
  void AddCard(std::shared_ptr<StageCard> card);
  void AddMusicAndCampaignBuffs();

  int m_TempGetFever() const { return engine::ClampToInt(std::int64_t{m_GetFever} + m_AddFever); }
  float m_GetFanRate() const;
  float m_GetAttractRate() const;
  bool m_CanActivePhase2() const;
  bool IsCleared() const { return m_GetFever >= m_ClearFever; }
  bool IsFullFinale() const { return m_FinaleGauge >= m_FinaleMax; }
  bool FitsMusic(const StageCard& card) const {
    return m_MainQuestBgm && card.m_Attr == m_MainQuestBgm->attr;
  }
  int LeaderCharaID() const;

  void InitTurn();
  void ResetTempFever();
  void CommitTempFever();  // with the attraction of the order's melodies
  void PastTurn();
  bool AddFinalePoints(int points);  // false while the first lessons keep the finale closed
  bool AddFans(int fans);            // whether there are more now

  int UpdateMobCount() const;       // how many attraction brings now
  int RoomFor(int audience) const;  // how many of those whom skills bring; the critic keeps a place

  // `roll` lies between 0.95 and 1.05.
  float DamageRoll() { return std::uniform_real_distribution(0.95f, 1.05f)(m_Chance); }
  int Phase1Damage(const StyleOrder::One& style, const Listener& defense, float roll) const;
  int Phase2Damage(const StageCard& offense, const Listener& defense, float roll) const;

  // --- BattleDeal.cpp: the pile ---

  std::vector<CommandSkillSet> m_StyleCardBase;  // every card once
  std::vector<CommandSkillSet> m_StyleCardDeck;  // the next one comes first

  bool InitStyleOrder(int tutorialStep);  // true when a lesson has laid out the pile
  CommandSkillSet DrawCard();             // the pile never runs dry
  void Tutorial_InputDeck(std::span<const int> positions, bool remove);

  // --- BattleEvaluation.cpp: what an order is worth ---

  StyleOrder m_StyleOrder;

  void Evaluate(Commands order);  // in place of the order before
  // Places in the hand: a solo, else three of one style, else the strongest.
  std::vector<int> RecommendedOrder(Commands hand) const;
  int SortRecommend(const CommandSkillSet& card) const;

  // --- BattleSkillRules.cpp ---

  struct SkillGains {
    int finale = 0, audience = 0;
  };
  SkillGains AddPassiveBuffs(const BattleDeck& deck);
  SkillGains AddLinkBuffs(const LinkSkills& skills);
  static LinkSkills LinkSkillsOf(const BattleDeck& deck);
  static int LinkSkillLevel(const MLinkSkill::One& skill);
  Row<MActiveSkill::One> FiringSkill(const StageCard& card) const;  // none unless it fires with this order
  bool CheckActiveSkillCondition(const MActiveSkill::One& skill) const;
  Cards CheckActiveSkillTarget(const StageCard& baseChara, const MActiveSkill::One& skill) const;

  // --- BattleRanks.cpp: the outcome ---

  void ScoreCalculation();
  int RankFans() const;                        // that the total rank brings on top
  int AchievedMissions(int fanPerCent) const;  // as bits
  // These give the points of the rank.
  static int CheckScoreRank(int value, int rankB, int rankA, int rankS, int& rank);
  static int CheckScoreRank(int value, int rankB, int rankS, int& rank);
  static int CheckScoreRankA(int value, int min, int max, int& rank);

 private:
  void AddToPile(std::vector<CommandSkillSet> cards);  // shuffled
  float AddActiveBuffs(const StageCard& card);         // these give finale points
  float AddBonuses(float orderRate);
  void CountFever(const StyleOrder::One& style);
  std::vector<int> RecommendSolo(Commands hand) const;
  std::vector<int> RecommendStyleBonus(Commands hand) const;
  std::vector<int> RecommendParam(Commands hand, std::vector<int> places) const;
};

}  // namespace game
