// What the sample world promises of its battles, tried on its tables in many of them without a stage.
#include "game/card/data/MSkillRoadGroup.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "tests/journeys/battle/BattleVisit.h"

namespace game {
namespace {

using Hand = std::vector<CommandSkillSet>;

// WORST plays the cards that add the least fever, RANDOM any three, and PLANNED what the battle
// itself recommends.
enum class Play { WORST, RANDOM, PLANNED };

Hand CardsAt(const Hand& hand, const std::vector<int>& places) {
  Hand cards;
  // The order of the places is kept: {2, 0} gives hand[2] and then hand[0]. Places are not checked
  // against the size of the hand.
  for (const int place : places) cards.push_back(hand[place]);
  return cards;
}

std::vector<int> Choose(Play play, BattleState& battle, const Hand& hand) {
  if (play == Play::PLANNED) return battle.RecommendedOrder(hand);
  std::vector<std::vector<int>> orders;
  // All ten ways to take three of five, from {0, 1, 2} to {2, 3, 4}. Places only rise, so other
  // orders of the same three are not tried. The fives rely on a hand of at least that size.
  for (int first = 0; first < 5; ++first) {
    for (int second = first + 1; second < 5; ++second) {
      for (int third = second + 1; third < 5; ++third) orders.push_back({first, second, third});
    }
  }
  // Draws from the battle's own generator, so the same seed leads to the same choice.
  if (play == Play::RANDOM) return orders[battle.m_Chance() % orders.size()];
  // Evaluate leaves its result in the battle, which afterwards holds that of the last order tried
  // and not of the one chosen. Rehearse therefore evaluates again.
  return std::ranges::min(orders, {}, [&](const std::vector<int>& order) {
    battle.Evaluate(CardsAt(hand, order));
    return battle.m_AddFever;
  });
}

void Invite(BattleState& battle, const MMainQuestArea::Enemy& kind) {
  battle.m_Listeners.push_back(std::make_shared<Listener>(battle.m_MobCount++,
                                                          *MasterData::Get()->mEnemy->Get(kind.enemy_id),
                                                          kind.lv, battle.m_MainQuestArea->target_style));
}

// The total rank; 0 for a lost battle.
int Rehearse(int quest, int guest, Play play, unsigned luck) {
  BattleState battle;
  // Seeded before anything is drawn, so that a battle can be repeated with the same luck.
  battle.m_Chance.seed(luck);
  battle.InitQuest(quest, 0);
  for (const std::shared_ptr<HaveCard>& card : UserData::Get()->GetBattleDeck()->ToHaveCardList())
    battle.AddCard(std::make_shared<StageCard>(battle.m_Cards.size(), battle.m_Cards.size(), card, nullptr));
  // The guest gets 5 as its second number however many cards the deck has. `guest` is a place in
  // the list from GetAll(), not an id.
  battle.AddCard(std::make_shared<StageCard>(
      battle.m_Cards.size(), 5,
      std::make_shared<SupportUser>(*MasterData::Get()->mTempSupportUser->GetAll()[guest])));
  const std::vector<MMainQuestArea::Enemy>& kinds = battle.m_MainQuestArea->enemy;
  for (const MMainQuestArea::Enemy& kind : kinds) {
    for (int count = 0; count < kind.cnt; ++count) Invite(battle, kind);
  }
  battle.AddFinalePoints(battle.AddPassiveBuffs(*UserData::Get()->GetBattleDeck()).finale);
  battle.InitStyleOrder(Tutorial::Step::END);

  Hand hand(BattleState::HAND);
  // The first turn fills all five places; later ones refill only those just played. After {0, 2,
  // 4} the cards at 1 and 3 stay in the hand.
  for (std::vector<int> played = {0, 1, 2, 3, 4}; battle.m_Turn <= battle.m_MaxTurn; battle.PastTurn()) {
    for (const int place : played) hand[place] = battle.DrawCard();
    played = Choose(play, battle, hand);
    // Must come before CommitTempFever, since Choose may have left the values of another order
    // behind.
    battle.Evaluate(CardsAt(hand, played));
    battle.CommitTempFever();
    // Newcomers take the kinds in turn: with two kinds and m_MobCount at 3, the next is kinds[1].
    // Invite raises m_MobCount itself, so only m_AttractMobCount is counted here. They join before
    // the damage below and take their share of it in the same turn.
    for (int left = battle.UpdateMobCount(); left > 0; --left, ++battle.m_AttractMobCount)
      Invite(battle, kinds[battle.m_MobCount % kinds.size()]);
    battle.AddFinalePoints(battle.m_StyleOrder.m_AddTp);
    for (const std::shared_ptr<Listener>& listener : battle.m_Listeners) {
      for (const StyleOrder::One& style : battle.m_StyleOrder.m_Styles)
        battle.AddFans(listener->SubHpAttract(battle.Phase1Damage(style, *listener, battle.DamageRoll())));
    }
  }
  for (const std::shared_ptr<Listener>& listener : battle.m_Listeners) {
    // The second phase comes once, after the last turn, and card 0 alone performs it.
    if (battle.m_CanActivePhase2())
      battle.AddFans(
          listener->SubHpAttract(battle.Phase2Damage(*battle.m_Cards[0], *listener, battle.DamageRoll())));
  }
  // Waits until the last fans are added, and comes before the total rank is read.
  battle.ScoreCalculation();
  return battle.IsCleared() ? battle.m_Score.m_TotalRank : 0;
}

class BattleBalance : public BattleVisit {
 protected:
  static constexpr int BATTLES = 100, WEAKEST_GUEST = 0;

  static void GrowTo(int level) {
    // Changes the player's own cards, so the level stays for later battles until it is set again.
    for (const auto& [slot, card] : UserData::Get()->haveCard) card->SetLevel(level, 0);
  }
  // Every panel that cards of this level can reach without a bloom.
  static void OpenRoads(int level) {
    for (const auto& [slot, card] : UserData::Get()->haveCard) {
      for (const auto& [id, panel] : MasterData::Get()->mSkillRoad->Get(card->card_id)->GetAll()) {
        if (panel->level <= level && panel->limit_break == 0 && !panel->master_road_flag)
          card->AddUnLockSkillRoad(id);
      }
      card->UpdateSkillRoadStatus();
    }
  }
  // Of a hundred.
  static int Wins(int quest, int level, Play play) {
    GrowTo(level);
    int wins = 0;
    // Each call runs the same seeds, 0 to 99, so two results differ by level, roads or play and
    // not by luck. Rank 0 is a loss and is not counted.
    for (unsigned luck = 0; luck < BATTLES; ++luck) wins += Rehearse(quest, WEAKEST_GUEST, play, luck) > 0;
    return wins;
  }
};

TEST_F(BattleBalance, NobodyLosesInChapterOneAndPlanningPays) {
  constexpr int LAST_BATTLE = 15, FIRST_GUEST = 15;
  pilot::Journey journey("battle-balance", Start("done"));
  GoHome(journey);
  // Kept now because the lessons below replace the deck.
  const std::vector<int> firstFive = UserData::Get()->GetBattleDeck()->ToCardList();
  GrowTo(1);

  // The index is the rank. Index 0 stays empty, since a lost battle ends the test before it is
  // counted.
  std::map<Play, std::array<int, ScoreRank::SSS + 1>> ranks{};
  for (int quest = 1; quest <= LAST_BATTLE; ++quest) {
    // Quests 1 to 3 are played with two cards and another guest. They must be won too, but stay
    // out of the ranks.
    const bool isLesson = quest <= 3;
    SetDeck(isLesson ? std::vector{10000, 40000} : firstFive);
    for (const Play play : {Play::WORST, Play::RANDOM, Play::PLANNED}) {
      for (unsigned luck = 0; luck < BATTLES; ++luck) {
        const int rank = Rehearse(quest, isLesson ? FIRST_GUEST : WEAKEST_GUEST, play, luck);
        ASSERT_GT(rank, 0) << "quest " << quest << " is lost";
        if (!isLesson) ++ranks[play][rank];
      }
    }
  }
  const auto &random = ranks[Play::RANDOM], &planned = ranks[Play::PLANNED];
  // Quests 4 to 15 with 100 battles each make 1200, so more than 900 planned ones have to reach S
  // or above.
  const int all = std::reduce(planned.begin(), planned.end());
  EXPECT_EQ(std::ranges::max_element(random) - random.begin(), ScoreRank::A);
  EXPECT_GT(std::reduce(planned.begin() + ScoreRank::S, planned.end()), all * 3 / 4);

  // Later roads ask for grown cards: the star road for level 10, the one against the wind for 20 and a plan.
  SetDeck(firstFive);
  constexpr int STAR_ROAD = 201, AGAINST_THE_WIND = 5002;
  EXPECT_LT(Wins(STAR_ROAD, 1, Play::RANDOM), 20);
  EXPECT_GT(Wins(STAR_ROAD, 10, Play::PLANNED), 90);
  EXPECT_EQ(Wins(AGAINST_THE_WIND, 1, Play::PLANNED), 0);
  EXPECT_LT(Wins(AGAINST_THE_WIND, 20, Play::RANDOM), 10);
  EXPECT_GT(Wins(AGAINST_THE_WIND, 20, Play::PLANNED), 30);
  // Opened panels stay with the cards, so the battles without them had to come first.
  OpenRoads(20);
  EXPECT_LT(Wins(AGAINST_THE_WIND, 20, Play::RANDOM), 30);
}

// Three cards of one style, and a member who is equally good at each.
TEST_F(BattleBalance, WhatListenersAskForWinsThem) {
  constexpr int MELODY_STOP = 4, RHYTHM_STOP = 5, HARMONY_STOP = 6, STRENGTH = 1000;
  pilot::Journey journey("battle-wishes", Start("done"));
  GoHome(journey);
  const auto member = UserData::Get()->GetHaveCard_id(10000);
  const auto perform = [&](int quest, int style) {
    BattleState battle;
    battle.InitQuest(quest, 0);
    const auto card = std::make_shared<StageCard>(0, 0, member, nullptr);
    // Equal strength in all three, so that a difference in damage comes from the style played and
    // the listener.
    card->m_BaseMelody = card->m_BaseRhythm = card->m_BaseHarmony = STRENGTH;
    battle.AddCard(card);
    Invite(battle, battle.m_MainQuestArea->enemy[0]);
    battle.Evaluate(Hand(StyleOrder::SLOTS, {.m_CommandType = style}));
    battle.CommitTempFever();
    // A fixed 1 stands where Rehearse passes DamageRoll(), which keeps chance out of the
    // comparison.
    return std::pair(battle.Phase1Damage(battle.m_StyleOrder.m_Styles[0], *battle.m_Listeners[0], 1),
                     battle.UpdateMobCount());
  };
  const auto damage = [&](int quest, int style) { return perform(quest, style).first; };
  using namespace CommandType;
  EXPECT_GT(damage(RHYTHM_STOP, RHYTHM), std::max(damage(RHYTHM_STOP, MELODY), damage(RHYTHM_STOP, HARMONY)));
  EXPECT_GT(damage(HARMONY_STOP, HARMONY),
            std::max(damage(HARMONY_STOP, MELODY), damage(HARMONY_STOP, RHYTHM)));
  // The same style before two different quests, compared by how many new listeners UpdateMobCount
  // reports.
  EXPECT_GT(perform(MELODY_STOP, MELODY).second, perform(RHYTHM_STOP, MELODY).second)
      << "it calls more of them";
}

}  // namespace
}  // namespace game
