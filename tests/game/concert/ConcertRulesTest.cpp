/*
 * Tries the rules of a concert on small tables: whom a skill reaches, what buffs make of the
 * cards, which missions are met, whose cut-ins are shown and how comments are picked and broken.
 * The fixture keeps six stage cards and hands out pointers to them. AddBuffs writes to the cards
 * behind those pointers, so a test reads the outcome from m_Cards, and Rate has to come after it.
 */
#include "game/concert/ConcertRules.h"

#include "game/card/data/MCardPowerup.h"
#include "game/player/ConcertDeck.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/quest/data/MMainQuestMission.h"
#include "tests/game/player/CardTest.h"

namespace game::ConcertRules {
namespace {

using testing::ElementsAre;

// Each card has 1000 of melody and 1 of the other two. Cards 1 and 6 raise everybody's melody by 10 %, card 2
// that of attribute 2 by 20 %.
class ConcertRulesTest : public CardTest {
 protected:
  ConcertRulesTest() {
    tables->mCard = MCard::Create(
        "card_id,chara_id,attr,instruments,rarity,concert_skill,melody\n"
        "1,1,1,1,2,1,1000\n2,1,2,2,4,2,1000\n3,2,2,3,3,9,1000\n4,2,1,2,4,0,1000\n5,1,3,5,2,0,1000\n6,1,2,6,4,"
        "1,1000\n");
    tables->mConcertSkill = MConcertSkill::Create("id,skill_factor,target,target_type\n1,1,1,0\n2,2,2,2\n");
    tables->mConcertSkill->Link(*MSkillFactor::Create("id,melody_rate\n1,10\n2,20\n"));
    tables->mMainQuestBgm = MMainQuestBgm::Create("id,max_exp,attr,buff_rate,buff_rate_max\n1,1000,2,0,50\n");
    user->m_ConcertDecks->m_Deck = {std::make_shared<ConcertDeck>(0)};
    for (int id = 1; id <= 6; ++id) {
      m_Stage.emplace_back(id - 1, id - 1, tables->mCard->Get(id)).m_BaseMelody = 1000;
      m_Cards.push_back(&m_Stage.back());
    }
  }
  template <class Value>
  static std::vector<int> Each(const Cards& cards, Value value) {
    std::vector<int> values;
    for (const StageCard* card : cards) values.push_back(std::invoke(value, card));
    return values;
  }

  // A deque, because emplace_back leaves its elements in place. A vector would move them as it
  // grew, and the pointers already in m_Cards would dangle.
  std::deque<StageCard> m_Stage;
  Cards m_Cards;
};

// The skill is used from card 2, at index 1. SCHOOL 6 reaches both cards of chara 2. INST 3
// reaches the cards with instruments 2 and not the one with 3, so these two numbers are not simply
// compared. Target 5 reaches nobody.
TEST_F(ConcertRulesTest, SkillsReachTheirTargets) {
  const std::tuple<int, int, std::vector<int>> cases[] = {
      {SkillTarget::SELF, 0, {1}},    {SkillTarget::ALL, 0, {0, 1, 2, 3, 4, 5}},
      {SkillTarget::ATTR, 1, {0, 3}}, {SkillTarget::SCHOOL, 6, {2, 3}},
      {SkillTarget::INST, 3, {1, 3}}, {5, 1, {}}};
  for (const auto& [target, type, reached] : cases) {
    MConcertSkill::One skill;
    skill.target = target;
    skill.target_type = type;
    EXPECT_EQ(Each(CheckConcertSkillTarget(m_Cards, *m_Cards[1], skill), &StageCard::m_Index), reached)
        << target;
  }
}

// Card 6 has the same skill as card 1 but stands sixth. If it counted, card 1 would end at 1200
// instead of 1100.
TEST_F(ConcertRulesTest, SkillsOfTheFirstFiveAddUpAndTheMusicMultiplies) {
  // 500 of 1000 experience gives half of the 50 % maximum.
  user->GetBattleBgm(1)->m_Exp = 500;
  AddBuffs(m_Cards, {.bgm = 1}, 1, 15);
  // 1000 × 1.1, and for attribute 2: 1000 × 1.25 × (1 + 0.1 + 0.2).
  EXPECT_THAT(Each(m_Cards, &StageCard::m_Melody), ElementsAre(1100, 1625, 1625, 1100, 1100, 1625));
  EXPECT_EQ(Rate(m_Cards, 0, 0).m_Total.m_Total, 3 * 1100 + 3 * 1625 + 12);
}

TEST_F(ConcertRulesTest, PassiveSkillsAndCampaignsCount) {
  tables->mCardPowerup = MCardPowerup::Create("card_id,melody_rate,main_quest\n4,100,1\n");
  Skills("id,skill_factor\n1,1\n", "id,melody_rate\n1,50\n");
  tables->mCard->Get(5)->passive_skill = 1;
  Own(R"({"slid":7,"cdid":5,"lv":1})");
  user->GetConcertDeck()->m_Slots[4].m_SlotID = 7;
  AddBuffs({m_Cards[3], m_Cards[4]}, {}, 1, 15);
  EXPECT_THAT(Each(m_Cards, &StageCard::m_Melody), ElementsAre(1000, 1000, 1000, 2000, 1500, 1000));
}

TEST_F(ConcertRulesTest, MissionsAskForAtLeastTheirValue) {
  tables->mMainQuestMission =
      MMainQuestMission::Create("id,mission_type,value\n1,1,2\n2,100,50\n3,101,50\n4,2,0\n");
  const MMainQuestAreaOne node{.mission = {1, 2, 3}};
  // Bit n belongs to the node's mission n, counted from 0. Mission 2 looks at the first pair and
  // fails at 49, mission 3 at the second and passes at 50; rank B meets mission 1, C does not.
  EXPECT_EQ(JudgeMissions(node, {{}, {0, 49}, {0, 50}, ScoreRank::B}), 0b101);
  EXPECT_EQ(JudgeMissions(node, {{}, {0, 50}, {0, 49}, ScoreRank::C}), 0b010);
  // A mission of type 2, one without a row and an empty place leave their bits at 0.
  EXPECT_EQ(JudgeMissions({.mission = {4, 99, 0}}, {{}, {0, 100}, {0, 100}, ScoreRank::SSS}), 0);
}

TEST_F(ConcertRulesTest, CardsOfTheEventComeFirstInTheCutins) {
  const auto deck = tables->mCard->Rows();
  // Card 6 is as rare as 2 and 4 but is the sixth of the deck, so it is passed over. Card 3
  // follows as the less rare one.
  EXPECT_THAT(ChooseCutinCards(deck, {1, 3, 4, 2, 6}), ElementsAre(2, 4, 3));
  const std::vector<int> withOne = ChooseCutinCards(deck, {5, 6});
  EXPECT_THAT(withOne, ElementsAre(5, testing::Lt(5), testing::Lt(5)));
  EXPECT_NE(withOne[1], withOne[2]);
  EXPECT_THAT(ChooseCutinCards({deck[0]}, {}), ElementsAre(1));
}

TEST(ConcertCommentsTest, MorePeopleSpeakOfABetterConcert) {
  const std::vector<std::string> all{"a", "b", "c", "d", "e"};
  EXPECT_THAT(CommentsToShow(all, ScoreRank::C, "critic"), ElementsAre("a", "b", "critic"));
  EXPECT_THAT(CommentsToShow(all, ScoreRank::A, ""), ElementsAre("a", "b", "c"));
  EXPECT_EQ(CommentsToShow(all, ScoreRank::S, ""), all);
  EXPECT_THAT(CommentsToShow(all, ScoreRank::S, "critic"),
              testing::AllOf(testing::SizeIs(5), testing::Contains("critic")));
}

TEST(ConcertCommentsTest, LongCommentsBreakWhereTheSpeakerPauses) {
  EXPECT_EQ(BreakAtPause("打了一個呵欠。這是稱讚。", 10), "打了一個呵欠。\n這是稱讚。");
  EXPECT_EQ(BreakAtPause("好，我坐著喔。敢不敢看……", 10), "好，我坐著喔。\n敢不敢看……");
  // The first has exactly 10 characters, counted as characters and not as bytes. Breaking the
  // second after its first stop would leave a line of 11, and the third already has a break.
  for (const char* whole :
       {"阿嬤，枕頭分我一半。", "不錯。跟我們那站的瓦差不多。", "我寫了\n三個字，又塗掉兩個。"})
    EXPECT_EQ(BreakAtPause(whole, 10), whole);
}

}  // namespace
}  // namespace game::ConcertRules
