/*
 * Checks how an owned card gets its values, gains experience, blooms and is read from the server's
 * records. Master tables are set first, then cards are made from JSON, and the results are
 * compared with numbers worked out by hand. Changes to a card also reach the player's status for
 * that kind of card, which several cases look up afterwards. Values are built in layers: level,
 * bloom and panels give the base, and passive and equipped skills come on top.
 */
#include "game/player/FreePracticeData.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

class HaveCardTest : public CardTest {
 protected:
  HaveCardTest() {
    tables->mCard = MCard::Create(
        "card_id,chara_id,rarity,limit_over_count,limit_over_type,passive_skill,melody,melody_grow,rhythm,"
        "rhythm_grow,harmony,harmony_grow\n"
        "100,1,3,4,7,1,100,2.5,80,0.3,200,7.7\n"
        "200,2,2,4,8,,90,0,90,0,90,0\n");
    tables->mCardLimitOverParam = MCardLimitOverParam::Create(
        "type,limitover,max_lv,param1_add_rate,param2_add_rate,param3_add_rate,param3_add\n"
        "7,0,10,0,0,0,0\n7,1,20,10,12.5,20,5\n8,0,10,30,10,0,0\n8,4,12,0,0,0,0\n");
    tables->mCardInfo = CardInfo::Create("rarity,level,next\n2,9,30\n2,10,40\n2,11,50\n2,12,0\n3,1,100\n");
  }
  static std::array<int, 3> Values(const HaveCard& card) {
    return {card.Melody(), card.Rhythm(), card.Harmony()};
  }
};

TEST_F(HaveCardTest, WorksOutItsValuesInSinglePrecision) {
  using Three = std::array<int, 3>;
  Skills("id,skill_factor,target,target_type,attr\n1,1,0,0,0\n2,2,3,5,0\n3,2,3,6,0\n4,2,1,0,1\n",
         "id,melody_rate,melody_rate_grow,melody_fix,harmony_fix\n1,10,2,7,-9\n2,0,0,1000,0\n");
  // Only panels 1 and 2 get opened below. Panel 3 has values so large that counting it by mistake
  // would show at once.
  Road(100,
       "panel_id,sheet_id,param1_plus,param2_plus,param3_plus,lvup_passive_skill,level_limit_plus\n"
       "1,1,3,4,0,1,2\n2,2,0,0,41,0,3\n3,2,500,500,500,5,50\n4,3\n");
  HaveCard* card = Own(R"({"slid":1,"cdid":100,"lv":11,"lmov":1,"pnids":[2,1,2]})");
  // 125, 83 and 277 at the level; 10, 12.5 and 20 % more, + 5, + panels; 12 % more for melody, + 7, 0 and -9.
  EXPECT_EQ((Three{card->MelodyBase(), card->RhythmBase(), card->HarmonyBase()}), (Three{145, 102, 378}));
  EXPECT_EQ(Values(*card), (Three{169, 102, 369}));
  EXPECT_EQ(card->Total(), 169 + 102 + 369);
  // The extra 30 joins the base before the skill is applied: 145 + 30 = 175, 12 % more is 196, and
  // 7 make 203.
  EXPECT_EQ(card->GetMelody(11, 30), 203);
  // The bloom allows 20, and the two opened panels add 2 and 3.
  EXPECT_EQ(card->MaxLevel(), 25);
  EXPECT_EQ(card->MaxLevel(2), 0) << "no such row";
  // The first number counts the entries sent, the repeated 2 included. The others are the panels
  // up to the second sheet, 1 + 2, and up to the third, one more.
  EXPECT_EQ((Three{card->m_UnlockSkillPanelNum, card->m_NowSkillPanelNum, card->m_NextSkillPanelNum}),
            (Three{3, 3, 4}));

  Three after;
  // Bloom 0 takes the rates and the fixed 5 away, and a level of 0 stands for the card's own 11:
  // melody is 125 + 3 = 128, 12 % more is 143.36, and 7 make 150.
  card->GetLimitoverParam(0, after[0], after[1], after[2], 0);
  EXPECT_EQ(after, (Three{150, 87, 309}));
  card->GetLimitoverParam(1, after[0], after[1], after[2], 11);
  EXPECT_EQ(after, Values(*card));

  // Only an equipped skill that works on the card itself, in any deck, counts.
  for (const auto& [skill, melody] : {std::pair{2, 1169}, {3, 169}, {4, 169}, {0, 169}}) {
    card->SetEquipSkill(skill);
    // The equipped skill works on the values through this call. Skill 2 adds its fixed 1000 to
    // 169; the last round, with 0, takes the skill off.
    card->UpdatePassiveStatus();
    EXPECT_EQ(card->Melody(), melody) << "skill " << skill;
  }
  EXPECT_EQ(card->GetPassiveCalcMelody({}), 145);

  tables->mFreePracticeLv =
      MFreePracticeLv::Create("id,lv,chara_id,status_bonus\n1,1,1,5\n2,2,1,10\n3,3,1,90\n");
  EXPECT_EQ(card->TotalPracticeBonus(), 0 + 0 + 1) << "before any practice";
  FreePracticeData::Get()->m_CharaStatus.Set(1, {2, 0, 3});
  // The bonuses of levels 1 and 2 add up to 15 thousandths, which give 2 of 169, 1 of 102 and 5 of
  // 369. The 90 of level 3 is not reached.
  EXPECT_EQ(card->TotalPracticeBonus(), 2 + 1 + 5);
  // The practice data is shared between tests, so the entry must not stay behind.
  FreePracticeData::Get()->m_CharaStatus.Clear();

  // 30 per cent more than 90 are 117; the server, too, counts 116.
  EXPECT_EQ(Values(*Own(R"({"slid":2,"cdid":200,"lv":1})")), (Three{116, 99, 90}));
}

TEST_F(HaveCardTest, GainsExperienceUpToItsHighestLevel) {
  struct Case {
    int lv, exp, blooming, add;
    int level, left;
  };
  // Levels 9, 10 and 11 need 30, 40 and 50 points; bloom 0 stops at level 10 and bloom 4 at 12. In
  // the third case 25 + 50 = 75 pays for two levels and leaves 5. In the sixth 39 + 95 = 134 is
  // simply kept.
  const Case cases[] = {
      {9, 25, 4, 4, 9, 29},           {9, 25, 4, 5, 10, 0},  {9, 25, 4, 50, 11, 5},
      {9, 25, 4, 95, 12, 0},          {9, 25, 0, 95, 10, 0},  // what is left at the highest level is lost,
      {10, 39, 0, 95, 10, 134},                               // but one who stands there goes on gathering
      {12, 0, 4, 95, 12, 0},          {8, 7, 4, 95, 8, 0},    // levels without a row
      {9, 0, 4, 2'147'483'647, 12, 0}};
  for (const Case& one : cases) {
    HaveCard* card =
        Own(Format(R"({"slid":2,"cdid":200,"lv":{0},"exp":{1},"lmov":{2}})", one.lv, one.exp, one.blooming));
    int before = 0, after = 0;
    // This only forecasts: the card's level is unchanged afterwards, and the real call below must
    // arrive at the same numbers.
    EXPECT_EQ(card->ResultAddCardExp(one.add, before, after, -1, -1), one.left);
    EXPECT_EQ(after, one.level);
    EXPECT_EQ(card->Level, one.lv);
    EXPECT_EQ(card->AddCardExp(one.add, before, after), one.left) << one.lv << " + " << one.add;
    EXPECT_EQ(before, one.lv);
    EXPECT_EQ(after, one.level);
    EXPECT_EQ(card->Level, one.level);
    // Without a row for level 8 the call returns 0 but does not touch the 7 points the card has.
    EXPECT_EQ(card->Exp, one.lv == 8 ? 7 : one.left);
  }
  EXPECT_EQ(user->GetCardStatus(200)->m_CardLv, 12);
}

TEST_F(HaveCardTest, BloomsUpToItsFullBloom) {
  HaveCard* card = Own(R"({"slid":1,"cdid":100,"lv":1,"lmov":0})");
  EXPECT_EQ(card->AddLimitOver(1), 0);
  // At level 1 the first bloom gives 100 × 1.1 + 5.
  EXPECT_EQ(card->MelodyBase(), 115);
  EXPECT_EQ(card->AddLimitOver(2), 0);
  // The card stands at 3 of 4, so one step fits and two are left over; once it is full the answer
  // is -1.
  EXPECT_EQ(card->AddLimitOver(3), 2);
  EXPECT_EQ(card->AddLimitOver(1), -1);
  EXPECT_TRUE(card->IsMaestroRoad());
  // Setting, unlike adding, may also lower the bloom, here from 4 to 1. Asking for 10 then stops
  // at 4 and returns the 6 beyond it.
  EXPECT_EQ(card->SetLimitOver(1), 0);
  EXPECT_EQ(card->SetLimitOver(10), 6);
  EXPECT_EQ(card->limitOver, 4);
  EXPECT_EQ(user->GetCardStatus(100)->m_Blooming, 4);
}

TEST_F(HaveCardTest, ReadsTheRecordsOfTheServer) {
  HaveCard* card = Own(
      R"({"slid":3,"cdid":100,"lv":5,"lmov":1,"lock":1,"thmcnt":2,"thmnum":2,"regdt":60,"tlv":2,"texp":30,
          "eskid1":5,"eskid2":0})");
  EXPECT_TRUE(card->is_lock && card->imageChange() && card->enableImageChange());
  EXPECT_EQ(card->m_EquipSkill, 5);
  EXPECT_EQ(card->registed_.GetUnixTime(), 60);
  EXPECT_EQ(user->GetCardStatus(100)->m_CardLv, 5);
  EXPECT_EQ(card->TrustLv(), 2);
  EXPECT_TRUE(user->GetCharaStartus(1)->m_Get);
  // A quest's result carries only some of the fields; level, experience and trust are taken from
  // it.
  card->UpdateFinishQuest(Json(R"({"slid":3,"lv":6,"exp":7,"tlv":3,"texp":1})"));
  EXPECT_EQ(card->Exp, 7);
  EXPECT_EQ(card->TrustLv(), 3);

  // A full record for the same slot replaces the card, so the picture, which it does not mention,
  // goes back to 0.
  EXPECT_EQ(Own(R"({"slid":3,"cdid":100,"eskid1":5,"eskid2":7})")->imageNo, 0);
  // The second skill id wins when it is set; above it was 0, and the first one counted.
  EXPECT_EQ(user->GetHave(3)->m_EquipSkill, 7);

  // A card that no table knows leaves nothing behind, and one from a reply is dropped.
  user->LoadCardListDB(Json(R"({"cardList":[{"slid":4,"cdid":999,"tlv":9},{"slid":5,"cdid":200}]})"));
  // The list replaces all cards: slot 3 is gone, slot 4 was dropped for its unknown card, and slot
  // 5 remains.
  EXPECT_EQ(user->haveCard.Count(), 1u);
  EXPECT_FALSE(user->getCardCheck(999));
}

}  // namespace
}  // namespace game
