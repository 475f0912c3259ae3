/*
 * Works out an assist card's values, skills and growth from small master tables, in which each row
 * was chosen so that its share can be told apart in the result. The values combine level, limit
 * over and opened panels, and may rise further for a character whose instrument is of the card's
 * type. Growth changes the card alone and must leave no entry in the player's record of cards.
 */
#include "game/card/data/MAssistCardExp.h"
#include "game/card/data/MAssistSkill.h"
#include "game/card/data/MInstruments.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveAssistCard.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class HaveAssistCardTest : public PlayerTest {
 protected:
  HaveAssistCardTest() {
    Texts({{"assist_card_blooming_max", 4}, {"instruments_type_bonus", 20}});
    MasterData* tables = MasterData::Get();
    tables->mAssistCard = MAssistCard::Create(
        "assist_card_id,rarity,instruments_type,melody,melody_grow,rhythm,rhythm_grow,harmony,harmony_grow\n"
        "1,3,2,100,7,50,1,10,0\n");
    tables->mAssistCardLimitOverParam = MCardLimitOverParam::Create(
        "type,limitover,max_lv,param1_add_rate,param2_add_rate,param3_add_rate,param3_add\n3,1,10,10,20,30,"
        "5\n");
    tables->mAssistCardExp = MAssistCardExp::Create("rarity,level,next\n3,9,20\n3,10,30\n3,11,40\n");
    tables->mAssistSkillRoad = MAssistSkillRoad::Create(
        "type,panel_id,param1_plus,level_limit_plus,add_assist_skill,lvup_assist_skill1\n"
        "3,1,20,1,,\n3,2,,,1,\n3,3,,,,2\n3,4,,,2,\n");
    tables->mAssistSkill = MAssistSkill::Create("id,assist_card_id,order,skill_factor\n1,1,1,1\n2,1,2,1\n");
    tables->mAssistSkill->Link(*MSkillFactor::Create("id,melody_rate,melody_rate_grow\n1,10,5\n"));
    tables->mInstruments = MInstruments::Create("id,type\n5,2\n6,3\n");
    tables->mChara = MChara::Create("id\n1\n2\n");
    tables->mChara->Get(1)->instruments = 5;
    tables->mChara->Get(2)->instruments = 6;
  }
};

TEST_F(HaveAssistCardTest, LendsItsValuesAndSkills) {
  // Panel 3 is sent twice but counts once.
  const HaveAssistCard card(Json(R"({"slid":1,"cdid":1,"lv":10,"lmov":1,"pnids":[3,1,2,3]})"));
  EXPECT_EQ(card.Melody(), 204);  // 163 × 1.1 + 5 + 20
  // 50 + 9 is 59; 20 % more and the fixed 5 make 75.8, cut to 75. No opened panel adds to it.
  EXPECT_EQ(card.Rhythm(), 75);
  EXPECT_EQ(card.Harmony(), 18);
  EXPECT_EQ(card.GetMelodyCalc(10, 1), 204);
  // There is no row for limit over 2, so neither rate nor fixed part applies: 163 + 20.
  EXPECT_EQ(card.GetMelodyCalc(10, 2), 183);
  // Character 1 plays instrument 5, of type 2 like the card: 204 × 1.2 is 244.8, cut to 244.
  EXPECT_EQ(card.GetMelodyWithBonusCheck(10, 1), 244);
  EXPECT_EQ(card.GetMelodyWithBonusCheck(10, 2), 204) << "another type of instrument";
  EXPECT_EQ(card.GetMelodyWithBonusCheck(10, 3), 204) << "nobody";

  // Panel 3 lifts the first skill by two levels, 10 + 2 × 5 = 20. Counted twice it would give 30.
  EXPECT_EQ(card.m_AssistSkill1Param.MelodyRate, 20);
  EXPECT_EQ(card.m_AssistSkill2Param.MelodyRate, 10);
  EXPECT_FALSE(card.m_bUnlockSkill3());
  EXPECT_EQ(card.m_AllSkillPanelNum, 4);
}

TEST_F(HaveAssistCardTest, GrowsWithoutLeavingAMark) {
  HaveAssistCard card(1, 1, 9, 1);
  int before, after;
  // Level 9 needs 20 points; the other 5 are lost at the highest level.
  EXPECT_EQ(card.AddCardExp(25, before, after), 0) << "10 is the highest level";
  EXPECT_EQ(card.Level, 10);
  card.AddUnLockSkillRoad(1);
  // The opened panel raises the highest level from 10 to 11, so there is room for experience
  // again.
  card.UpdateSkillRoadStatus();
  EXPECT_EQ(card.AddCardExp(29, before, after), 29);
  EXPECT_EQ(card.Next(), 1);
  EXPECT_EQ(card.AddCardExp(1, before, after), 0);
  EXPECT_EQ(after, 11);
  // From 1 there are three steps up to the maximum of 4, so two of the five are left over.
  EXPECT_EQ(card.AddLimitOver(5), 2);
  EXPECT_TRUE(user->cardStatus.IsEmpty());
}

}  // namespace
}  // namespace game
