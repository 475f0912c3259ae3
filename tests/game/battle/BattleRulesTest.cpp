// The expected numbers are worked out by hand. Rates are such that single precision cannot tip them.
#include "game/battle/data/MEnemyType.h"
#include "game/battle/rules/BattleState.h"
#include "game/battle/rules/MobPositionSlot.h"
#include "game/player/SupportUser.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/quest/data/MMainQuestScore.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

constexpr int M = CommandType::MELODY, R = CommandType::RHYTHM, H = CommandType::HARMONY;
using Order = std::vector<CommandSkillSet>;

// One battle with four cards. The first number of an entry in an Order is the card's place in
// m_Cards, 0 to 3, and the second is the command it is played with. The battle shares area, so a
// test that changes target_style there changes what the battle reads.
class BattleRules : public CardTest {
 protected:
  BattleRules() {
    Texts({{"finale_damage_rate_100", 2},
           {"finale_damage_rate_200", 3},
           {"target_style_rhythm_debuff", 50},
           {"target_style_rhythm_buff", 20},
           {"target_style_harmony_buff", 50},
           {"rank_S_score", 4},
           {"rank_A_score", 3},
           {"rank_B_score", 2},
           {"rank_C_score", 1},
           {"fan_rate_rank_B", 40},
           {"fan_rate_rank_A", 60},
           {"fan_rate_rank_S", 80},
           {"finale_gauge_rank_B", 100},
           {"finale_gauge_rank_S", 150}});
    Tutorial::SetPlayer([] { return Tutorial::Step::END; }, [](int) { return true; });
    tables->mSkillFactor = MSkillFactor::Create(
        "id,finale_rate,ferver_rate,damage_rate,def_down_rate,melody_rate,rhythm_rate\n"
        "1,0.8,0,0,0,0,0\n2,0.9,0,0,25,0,0\n3,0.9,0,0,0,0,0\n"
        "10,45,25,50,0,0,0\n11,40,25,0,0,0,0\n13,30,50,0,0,0,0\n"
        "100,0.8,0,0,25,50,0\n101,0,0,0,0,0,100\n");
    tables->mActiveSkill = MActiveSkill::Create(
        "id,skill_factor,target,target_type,style_condition,style_condition_type1\n"
        "100,100,1,0,0,0\n101,101,0,0,1,5\n");
    // Joins the skills to their factors, so both tables have to be there first. Skill 100, on card
    // 2, raises melody by 50 and lowers defence by 25 each time it fires; skill 101, on card 3,
    // raises rhythm by 100 on a condition.
    tables->mActiveSkill->Link(*tables->mSkillFactor);
    tables->mEnemyType = MEnemyType::Create("id,type1,type2\n1,1,0\n2,0,1\n");
    battle.m_MainQuestArea = area;
    Add({.card_id = 30, .chara_id = 1, .instruments = 1}, 1001, 803, 601);
    Add({.card_id = 20, .chara_id = 1, .instruments = 4}, 501, 803, 701);
    Add({.card_id = 10, .chara_id = 2, .instruments = 9, .active_skill = 100}, 401, 301, 701);
    Add({.card_id = 40, .chara_id = 1, .instruments = 5, .active_skill = 101}, 101, 201, 301);
  }

  void Add(MCard::One row, int melody, int rhythm, int harmony) {
    row.command_skill = {M, R, H, R};
    // Taken before the card is added, so that it equals the card's place in the battle.
    const int index = static_cast<int>(battle.m_Cards.size());
    const auto card = std::make_shared<StageCard>(index, index, std::make_shared<MCard::One>(row));
    card->m_BaseMelody = melody, card->m_BaseRhythm = rhythm, card->m_BaseHarmony = harmony;
    battle.AddCard(card);
  }
  static Listener Hearer(int def, int type = 1, int style = 0) {
    return {0, {.type = type, .hp = 200, .def = def}, 1, style};
  }

  std::shared_ptr<MMainQuestArea::One> area = std::make_shared<MMainQuestArea::One>();
  BattleState battle;
};

TEST_F(BattleRules, RatesAddWithinASourceAndMultiplyAcrossSources) {
  using namespace BuffType;
  // A buff of 99 turns outlasts the test, while one of a single turn is gone after the first
  // PastTurn.
  const StatusBuff tenth{.m_Turn = 99, .m_MelodyRate = 10}, brief{.m_Turn = 1, .m_MelodyRate = 50},
      flat{.m_Turn = 99, .m_MelodyFix = 40};
  // Two tenths from one source give 1001 × 1.2 = 1201, from two sources 1001 × 1.1 × 1.1 = 1211.
  // Fixed amounts come after the rates: 1001 × 1.5 + 40 = 1541, and 1041 once the brief buff has
  // run out. A value pressed down to nothing still counts as 1, unless a fixed amount lifts it.
  // Types 0 and 9 belong to no source and change nothing.
  const struct {
    std::vector<std::pair<int, StatusBuff>> buffs;
    int melody, nextTurn;
  } cases[] = {{{}, 1001, 1001},
               {{{Passive, tenth}, {Passive, tenth}}, 1201, 1201},
               {{{Passive, tenth}, {Link, tenth}}, 1211, 1211},
               {{{Passive, flat}, {Active, brief}}, 1541, 1041},
               {{{Music, StatusBuff::Buff(-100.f)}}, 1, 1},
               {{{Music, StatusBuff::Buff(-100.f)}, {AssistStatus, flat}}, 40, 40},
               {{{0, tenth}, {9, tenth}}, 1001, 1001}};
  for (const auto& one : cases) {
    // A copy, so the buffs of one case do not reach the next.
    StageCard card = *battle.m_Cards[0];
    for (const auto& [type, buff] : one.buffs) card.AddSatatusBuff(type, buff);
    EXPECT_EQ(card.m_Melody(), one.melody);
    card.PastTurn();
    EXPECT_EQ(card.m_Melody(), one.nextTurn);
  }
}

TEST_F(BattleRules, AnOrderIsWorthItsFeverBonusesAndFinalePoints) {
  using namespace StyleBonus;
  // A melody bonus raises fever by 25 per cent, a solo by 50, and both together by 75: 1001 × 1.75
  // = 1751. The cards' own points are 0.8 for a melody and 0.9 for a rhythm or harmony, added up
  // and then floored. A solo adds its 30 to them, 2 + 30 = 32, but with the melody bonus they do
  // not come on top: 45 alone, and 45 + 30 = 75 with a solo.
  const struct {
    Order order;
    int bonus, fever, points;
  } cases[] = {
      {{}, Normal, 0, 0},
      {{{0, M}, {1, R}, {1, H}}, Normal, 1001 + 803 + 701, 2},
      {{{0, M}, {1, M}}, Normal, 1502, 1},
      {{{0, M}, {1, M}, {3, M}}, Melody, 1251 + 626 + 126, 45},
      {{{0, M}, {0, R}, {0, H}}, Solo, 1501 + 1204 + 901, 32},
      {{{0, M}, {0, M}, {0, M}}, Melody | Solo, 3 * 1751, 75},
      {{{0, H}, {1, H}, {1, H}}, Normal, 601 + 2 * 701, 2},  // the tables have no such bonus
      // The skill fires once for each card and also helps who came before; 2.6 and 1.6 points are floored
      // apart.
      {{{0, M}, {2, R}, {2, H}}, Normal, 2002 + 301 + 701, 2 + 1},
      // This one fires only among three of its school.
      {{{3, R}, {0, M}, {1, H}}, Normal, 402 + 1001 + 701, 2},
      {{{3, R}, {0, M}}, Normal, 201 + 1001, 1},
      {{{3, R}, {0, R}, {2, H}}, Normal, 201 + 803 + 701, 2},
  };
  for (const auto& one : cases) {  // in one battle: nothing of an order may be left in the next
    battle.Evaluate(one.order);
    EXPECT_EQ(std::tuple(battle.m_StyleOrder.m_StyleBonus, battle.m_AddFever, battle.m_StyleOrder.m_AddTp),
              std::tuple(one.bonus, one.fever, one.points));
  }
}

TEST_F(BattleRules, DamageIsSoftenedByWhatIsLeftOfTheDefence) {
  // Damage is value ÷ (1 + defence ÷ 100), times the roll, and floored. A rhythm takes 25 per cent
  // off the defence, and the defence is floored before it is used: 201 × 0.75 = 150.75 counts as
  // 150, hence the 2.5. For a listener who asks for rhythm the cut grows by half, to 37.5 per
  // cent, and 125.6 counts as 125. Command 0 does no damage.
  const struct {
    Order order;
    int targetStyle, def;
    float roll;
    int damage;
  } cases[] = {{{{0, M}}, 0, 0, 1, 1001},
               {{{0, M}}, 0, 100, 1, 500},
               {{{0, M}}, 0, 100, 0.95f, 475},
               {{{0, M}}, 0, 100, 1.05f, 525},
               {{{0, R}}, 0, 201, 1, 321},                  // 803 ÷ 2.5
               {{{0, R}}, R, 201, 1, 356},                  // 37.5 per cent less: 803 ÷ 2.25
               {{{0, M}}, R, 201, 1, 332},                  // 1001 ÷ 3.01
               {{{0, M}, {1, M}, {3, M}}, 0, 100, 1, 750},  // 1501 ÷ 2
               {{{0, H}, {2, H}}, 0, 201, 1, 240},          // the skill lowers the listener's own: 601 ÷ 2.5
               {{{0, 0}}, 0, 100, 1, 0}};
  for (const auto& one : cases) {
    // The listeners have to be in place before Evaluate, since a skill in the order may lower
    // their defence.
    battle.m_Listeners = {std::make_shared<Listener>(Hearer(one.def))};
    area->target_style = one.targetStyle;
    battle.Evaluate(one.order);
    EXPECT_EQ(battle.Phase1Damage(battle.m_StyleOrder.m_Styles[0], *battle.m_Listeners[0], one.roll),
              one.damage);
  }
}

TEST_F(BattleRules, TheFinaleHitsWithTheLeadersTotalAndTags) {
  StageCard& leader = *battle.m_Cards[0];  // 2405 in all
  leader.AddSatatusBuff(BuffType::Passive, {.m_DamageRate = 25, .m_CrtType = 2, .m_CrtTypeValue = 25});
  leader.AddSatatusBuff(BuffType::Link, {.m_DamageRate = -50});
  // The total of 2405 is doubled below a gauge of 200 and tripled from there on, and a defence of
  // 300 divides it by 4: 1202 and 1803. Types 1 and 7 take a quarter more, 1503. Type 2, the one
  // named by m_CrtType, takes half as much again: 1803, or 2705 with a full gauge.
  const struct {
    int gauge, type, damage;
  } cases[] = {{199, 0, 1202}, {200, 0, 1803}, {100, 1, 1503},
               {100, 7, 1503}, {100, 2, 1803}, {200, 2, 2705}};
  for (const auto& one : cases) {
    battle.m_FinaleGauge = one.gauge;
    EXPECT_EQ(battle.Phase2Damage(leader, Hearer(300, one.type), 1), one.damage)
        << one.gauge << " " << one.type;
  }
}

TEST_F(BattleRules, ListenersAnswerToWhatTheyAskedForAndAreWonOnce) {
  // Asking for rhythm raises defence by 20 per cent, 55 × 1.2 = 66; asking for harmony raises the
  // 200 hit points by half.
  EXPECT_EQ(Hearer(55, 1, R).m_Def(), 66);
  EXPECT_EQ(Hearer(55, 1, H).m_Hp, 300);
  Listener listener = Hearer(55);
  // Together 110 per cent, more than there is to take; the defence stops at 0 and does not turn
  // negative.
  for (const float rate : {30.f, 80.f}) listener.AddSatatusBuff(BuffType::Active, {.m_DefDownRate = rate});
  EXPECT_EQ(listener.m_Def(), 0);
  // One point is left after this. The next hit crosses zero and answers true; a later one finds
  // the listener already won, so nobody is counted twice.
  EXPECT_FALSE(listener.SubHpAttract(199));
  EXPECT_TRUE(listener.SubHpAttract(10));
  EXPECT_FALSE(listener.SubHpAttract(10));
}

TEST_F(BattleRules, MelodiesDrawListenersWhileThereIsRoom) {
  // The melodies alone draw: (1001 + 501) / 500 gives 3. With the rhythm's 803 it would have been
  // 4, for which there is room as well.
  battle.m_GetFanMax = 10, battle.m_MobCount = 6, battle.m_AttractRate = 500;
  battle.Evaluate(Order{{0, M}, {1, M}, {1, R}});
  battle.CommitTempFever();
  EXPECT_EQ(battle.UpdateMobCount(), 3);
  // Three would come, but 10 - 8 leaves room for two.
  battle.m_MobCount = 8;
  EXPECT_EQ(battle.UpdateMobCount(), 2);
  battle.m_BossEnemy = std::make_shared<MBossEnemy::One>();
  // A boss takes up one of the two places left.
  EXPECT_EQ(battle.RoomFor(5), 1);
  // With a rate of 0 nobody is drawn, and nothing may be divided by it.
  battle.m_AttractRate = 0;
  EXPECT_EQ(battle.UpdateMobCount(), 0);

  MobPositionSlot places;
  places.ResetPhase1();
  std::vector<int> levels;
  while (const auto place = places.NextPosition(1)) levels.push_back(place->m_MFLevel);
  // Ten places from the front level to the back, after which NextPosition gives none and ends the
  // loop.
  EXPECT_EQ(levels, (std::vector{1, 1, 1, 2, 2, 2, 2, 3, 3, 3}));
}

TEST_F(BattleRules, TheTrumpetsNumberAlsoNamesViolinAndBass) {
  MActiveSkill::One skill;
  // The cards carry instruments 1, 4, 9 and 5. Type 5 finds 1 and 4 besides its own number, but
  // not the 9 of the card that has the skill.
  skill.target = SkillTarget::INST, skill.target_type = 5;
  const BattleState::Cards& cards = battle.m_Cards;
  EXPECT_EQ(battle.CheckActiveSkillTarget(*cards[2], skill),
            (BattleState::Cards{cards[0], cards[1], cards[3]}));
}

TEST_F(BattleRules, TheRecommendationPrefersASoloThenAStyleThenStrength) {
  // The answers are places in the hand, strongest first. In the first hand card 2 appears three
  // times and wins with 701, 401 and 301, although 1001 lies beside it. The second has no solo but
  // three rhythms: 803, 301, 201. The third has neither, so the highest values count: 1001, 803,
  // 601. Of two equals the lower card_id goes first: 20 before 30 in the fourth hand, 10 before 20
  // in the last.
  const struct {
    Order hand;
    int targetStyle;
    std::vector<int> places;
  } cases[] = {{{{2, M}, {0, M}, {2, R}, {1, M}, {2, H}}, 0, {4, 0, 2}},
               {{{3, R}, {0, H}, {2, R}, {1, H}, {0, R}}, 0, {4, 2, 0}},
               {{{3, M}, {0, H}, {2, R}, {0, M}, {1, R}}, 0, {3, 4, 1}},
               {{{0, R}, {1, R}, {3, M}, {3, H}, {2, M}}, 0, {1, 0, 4}},  // equals by their card's number
               {{{0, M}, {3, M}, {3, R}, {1, H}, {2, H}}, H, {0, 4, 3}}};
  for (const auto& one : cases) {
    area->target_style = one.targetStyle;
    EXPECT_EQ(battle.RecommendedOrder(one.hand), one.places);
  }
  // Two cards now stand at 701. Card 2 has the lower card_id, but its melody is the style asked
  // for, so the harmony of card 1 goes before it.
  battle.m_Cards[2]->m_BaseMelody = 701;  // as its harmony; the style that is asked for comes last
  area->target_style = M;
  EXPECT_EQ(battle.RecommendedOrder(Order{{2, M}, {1, H}, {3, R}, {3, H}, {0, M}}), (std::vector{4, 1, 0}));
}

TEST_F(BattleRules, ThePileIsLaidOutForLessonsAndNeverRunsDry) {
  // Makes the fourth card a helper's. The three others bring four commands each and a stranger's
  // card one, 3 × 4 + 1 = 13.
  battle.m_Cards[3]->m_SupportUser = std::make_shared<SupportUser>();
  battle.m_Cards[3]->m_SupportUser->m_CardOne = battle.m_Cards[3]->m_Card;
  battle.m_SelectQuest = Tutorial::QUEST_4;
  EXPECT_TRUE(battle.InitStyleOrder(Tutorial::Step::BATTLE_4));  // whose places 14 and 18 do not exist here
  ASSERT_EQ(battle.m_StyleCardDeck.size(), 13u) << "a stranger brings one card";
  // The lesson puts the harmonies of the first three members on top, in their order.
  for (int member = 0; member < 3; ++member) {
    const CommandSkillSet card = battle.DrawCard();
    EXPECT_EQ(std::pair(card.m_CharaIndex, card.m_CommandType), std::pair(member, H));
  }
  // Forty draws are more than the pile holds, so it has to be filled up again before fewer than a
  // hand are left.
  for (int drawn = 0; drawn < 40; ++drawn, battle.DrawCard())
    EXPECT_GE(std::ssize(battle.m_StyleCardDeck), BattleState::HAND);

  battle.m_Cards[3]->m_SupportUser->m_Type = SupportUser::Type::FRIEND;
  // This step does not belong to the chosen quest, so nothing is laid out. A friend's card brings
  // all its four commands: 4 × 4 = 16.
  EXPECT_FALSE(battle.InitStyleOrder(Tutorial::Step::BATTLE_1_1));
  EXPECT_EQ(battle.m_StyleCardDeck.size(), 16u);
}

TEST_F(BattleRules, RanksAndStarsFollowTheThreeScores) {
  using namespace ScoreRank;
  // The lowest sum of rank points for each total rank, with S worth 4, A 3, B 2 and C 1. Below 6
  // there is no total rank at all.
  tables->mMainQuestScore = MMainQuestScore::Create("id,total_score\n2,6\n3,8\n4,10\n5,11\n6,12\n");
  tables->mMainQuestMission = MMainQuestMission::Create("id,mission_type,value\n1,1,4\n2,2,8\n3,4,0\n");
  area->mission = {1, 2, 3};
  // B begins at 100 and S at 201; A begins halfway, at 150 in whole numbers.
  battle.m_ClearFever = 100, battle.m_GreatFever = 201;
  // Fans go by their share: 4 of 10 is B, 6 is A, 8 is S, and 0 of 0 counts as C instead of
  // dividing by zero. On the finale gauge A begins at 125, halfway from 100 to 150. The ranks add
  // up: S, A, S is 4 + 3 + 4 = 11, an SS. The first case misses the 100 fever for clearing, so the
  // finale and the total stay at C despite a full gauge.
  const struct {
    int fever, fans, fanMax, finale, bonuses;
    std::array<int, 4> ranks;  // fever, fans, finale, total
    int stars;
  } cases[] = {{99, 10, 10, 200, 3, {C, S, C, C}, 0},    {100, 3, 10, 99, 0, {B, C, C, 0}, 0},
               {149, 4, 10, 100, 3, {B, B, B, B}, 4},    {150, 6, 10, 124, 2, {A, A, B, A}, 0},
               {200, 8, 10, 125, 0, {A, S, A, S}, 3},    {201, 7, 10, 150, 0, {S, A, S, SS}, 1},
               {201, 10, 10, 200, 3, {S, S, S, SSS}, 7}, {201, 0, 0, 150, 0, {S, C, S, A}, 0}};
  for (const auto& one : cases) {
    battle.m_GetFever = one.fever, battle.m_GetFan = one.fans, battle.m_GetFanMax = one.fanMax;
    battle.m_FinaleGauge = one.finale, battle.m_BonusCount = one.bonuses;
    battle.ScoreCalculation();
    const QuestScore& score = battle.m_Score;
    EXPECT_EQ((std::array{score.m_Fever.m_Rank, score.m_FanRate.m_Rank, score.m_FinaleGauge.m_Rank,
                          score.m_TotalRank}),
              one.ranks);
    // One bit for each mission: 1 for a total of S or better, 2 for eight fans, 4 for the three
    // bonuses. The last full case has them all, 1 + 2 + 4 = 7, and a battle that was not cleared
    // earns none.
    EXPECT_EQ(battle.AchievedMissions(0), one.stars) << one.fever;
  }
}

}  // namespace
}  // namespace game
