/*
 * Covers the tables that describe cards and their growth: defaults of a card row, its melody with
 * a passive skill, birthdays, experience, trust and timed boosts. Most tables stand alone, but a
 * card's melody needs skills already linked to their factors, plus the characters for the school.
 * The tables differ in whether a level's cost leads to it or away from it, so each sum has its own
 * boundary checks.
 */
#include <gtest/gtest.h>

#include "game/card/data/CardInfo.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCardPowerup.h"
#include "game/card/data/MCardTrustExp.h"
#include "game/card/data/MCharaTrustCap.h"
#include "game/card/data/MCharaTrustLvCsv.h"
#include "game/card/data/MExp.h"
#include "game/card/data/MPassiveSkill.h"
#include "game/master/data/MChara.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

TEST(MCard, FillsWhatTheTableLeavesOut) {
  // Zero or empty cells borrow from their neighbours: limit_over_type takes the rarity 3, and
  // bg_image_after takes bg_image 70. The position is turned round, 667 - 1 = 666 and 667 - 667 =
  // 0, and voice_name loses its underscores.
  const auto cards = MCard::Create(
      "card_id,rarity,limit_over_type,command_skill_1,bg_image,bg_image_after,card_bg_pos,voice_name\n"
      "1,3,0,2,70,,1,a_b_c\n2,4,7,,70,71,667,\n");
  const Row<MCard::One> plain = cards->Get(1), other = cards->Get(2);
  EXPECT_EQ(plain->limit_over_type, 3);
  EXPECT_EQ(plain->command_skill, (std::array{2, 0, 0, 0}));
  EXPECT_EQ(plain->bg_image_after, 70);
  EXPECT_EQ(plain->card_bg_pos, 666);
  EXPECT_EQ(plain->voice_name, "abc");
  EXPECT_TRUE(plain->IsBlur(2));
  EXPECT_FALSE(plain->IsBlur(0));
  EXPECT_EQ(other->limit_over_type, 7);
  EXPECT_EQ(other->bg_image_after, 71);
  EXPECT_EQ(other->card_bg_pos, 0);
  EXPECT_FALSE(other->IsBlur(1)) << "the background of an SSR card stays sharp";
}

TEST(MCard, CountsItsOwnSkillOnlyWhereItWorks) {
  // The cards differ in their skill alone, except card 5, whose character 8 has no row and
  // therefore no school to match. Card 7 names a skill that does not exist, which must leave the
  // plain value and not fail.
  const auto cards = MCard::Create(
      "card_id,chara_id,attr,instruments,melody,melody_grow,passive_skill\n"
      "1,1,2,9,100,1.5,201\n2,1,2,9,100,1.5,202\n3,1,2,9,100,1.5,203\n4,1,2,9,100,1.5,204\n5,8,2,9,100,1.5,"
      "204\n"
      "6,1,2,9,100,1.5,205\n7,1,2,9,100,1.5,999\n");
  const auto factors = MSkillFactor::Create("id,melody_rate,melody_rate_grow,melody_fix\n5,10,2.5,3\n");
  const auto skills = MPassiveSkill::Create(
      "id,skill_factor,target,target_type,attr\n201,5,0,0,0\n202,5,2,1,0\n203,5,4,9,0\n204,5,3,7,0\n205,5,1,"
      "0,11\n");
  // Link joins each skill to the factor its skill_factor names, so it has to run before Melody
  // asks for the rate.
  skills->Link(*factors);
  const auto characters = MChara::Create("id,school\n1,7\n");
  // Level 4: 100 + floor(4.5); skill level 3: 15 % and 3 more.
  const int plain = 104, raised = 122;
  const int expected[] = {raised, plain, raised, raised, plain, plain, plain};
  for (int card = 1; card <= 7; ++card)
    EXPECT_EQ(cards->Get(card)->Melody(4, 3, *skills, *characters), expected[card - 1]) << "card " << card;
}

TEST(MCard, CelebratesForAWeekAfterTheBirthday) {
  const auto cards = MCard::Create("card_id,chara_id,birthday_flag\n1,1,1\n2,1,0\n3,2,1\n");
  const auto characters = MChara::Create("id\n1\n");
  // Month and day are packed into one number, so 801 is the first of August.
  characters->Get(1)->birthday = 801;
  // The start counts and the end does not; the last day runs until 15:00, not until midnight.
  const std::pair<const char*, bool> cases[] = {{"2024/07/31 23:59:59", false},
                                                {"2024/08/01 00:00:00", true},
                                                {"2024/08/08 14:59:59", true},
                                                {"2024/08/08 15:00:00", false}};
  for (const auto& [now, celebrated] : cases) {
    SetCalendar(now);
    EXPECT_EQ(cards->Get(1)->Birthday(*characters), celebrated) << now;
    EXPECT_FALSE(cards->Get(2)->Birthday(*characters));
    EXPECT_FALSE(cards->Get(3)->Birthday(*characters)) << "nobody knows its character";
  }
}

TEST(CardGrowth, AddsUpWhatIsMissing) {
  const auto levels = CardInfo::Create("rarity,level,next\n1,1,60\n1,2,70\n1,3,80\n1,4,0\n7,1,5\n");
  // The starting level is not counted: from 1 to 4 the sum is 70 + 80 = 150. Starting at 0 adds
  // the 60 of level 1, and an end past the table stops at its last row.
  EXPECT_EQ(levels->GetMaxExp(1, 1, 4), 150);
  EXPECT_EQ(levels->GetMaxExp(1, 0, 99), 210);
  // Rarity 7 yields 0 in spite of its row, while rarity 5 has a list without having any row.
  EXPECT_EQ(levels->GetMaxExp(7, 0, 99), 0);
  EXPECT_TRUE(levels->GetRare(5));
  EXPECT_FALSE(levels->GetOne(5, 1));

  const auto ranks = MExp::Create("lv,next,lp,friend\n1,100,0,10\n2,200,2,11\n3,0,4,12\n");
  EXPECT_EQ(ranks->maxLv, 3);
  EXPECT_EQ(ranks->NextMaxLv(2, 50), 150);
  EXPECT_EQ(ranks->NextMaxLv(9, 50), 0);
  // The bonus is that of the one rank, 50 + 4, and not the sum over the ranks below; an unknown
  // rank leaves the base as it is.
  EXPECT_EQ(ranks->MaxLp(3, 50), 54);
  EXPECT_EQ(ranks->MaxLp(9, 50), 50);
}

TEST(CardGrowth, FindsTheLevelOfTrust) {
  const auto cards = MCardTrustExp::Create("type,lv,next\n2,1,0\n2,2,100\n2,3,150\n");
  // Here next is the cost of reaching its own row, so the thresholds are 0, 100 and 250. Trust
  // beyond the last one stays at level 3, and a type without rows has level 0.
  const std::pair<int, int> reached[] = {{0, 1}, {99, 1}, {100, 2}, {249, 2}, {250, 3}, {9999, 3}};
  for (const auto& [trust, level] : reached) EXPECT_EQ(cards->GetLv(2, trust), level) << trust;
  EXPECT_EQ(cards->GetLv(1, 500), 0);
  EXPECT_EQ(cards->GetNextVal(2, 3), 250);
  EXPECT_EQ(cards->GetNextVal(2, 4), 0);
  EXPECT_EQ(cards->GetTotalExp(2, 4), 250);
  EXPECT_EQ(cards->GetMaxLv(2), 3);

  // The first row's 50 counts too, which puts level 2 at 100 and leaves 20 of 120. Level 1 is the
  // floor even at 0.
  const auto characters = MCharaTrustLvCsv::Create("id,next\n1,50\n2,50\n3,50\n");
  EXPECT_EQ(characters->GetLv(0), 1);
  EXPECT_EQ(characters->GetLv(120), 2);
  EXPECT_EQ(characters->GetRemainingExp(120), 20);

  // Lookup goes by chara_id, not id. Character 1 gets 30 from its earlier row, and a cap of 0
  // reads as no cap, just like a missing row.
  const auto caps = MCharaTrustCap::Create("id,chara_id,trust_lv_cap\n1,1,30\n2,1,40\n3,2,0\n");
  EXPECT_EQ(caps->getCap(1), 30);
  EXPECT_EQ(caps->getCap(2), MCharaTrustCap::NO_CAP);
  EXPECT_EQ(caps->getCap(3), MCharaTrustCap::NO_CAP);
}

TEST(MCardPowerup, CountsTheLargestRateInForce) {
  // An empty or zero date leaves that side open. A quest or card of 0 in the query does not narrow
  // the list.
  const auto table = MCardPowerup::Create(
      "card_id,melody_rate,rhythm_rate,main_quest,start_date,end_date\n"
      "1,10,30,1,2024/05/10 10:00:00,2024/05/10 12:00:00\n1,20,5,0,,0\n2,-5,-5,1,,\n");
  const auto count = [&](const char* date, int quest, int card) {
    return table->GetEnableList(Date(date), quest, card).size();
  };
  EXPECT_EQ(count("2024/05/10 09:59:59", 0, 0), 2u);
  EXPECT_EQ(count("2024/05/10 10:00:00", 0, 0), 3u);
  EXPECT_EQ(count("2024/05/10 12:00:00", 0, 1), 1u) << "the end does not count";
  EXPECT_EQ(count("2024/05/10 11:00:00", 1, 1), 1u);
  EXPECT_EQ(count("2024/05/10 11:00:00", 9, 1), 2u) << "other kinds of quests know no campaigns of their own";
  PowerupOne boost;
  for (const auto& row : table->GetEnableList(Date("2024/05/10 11:00:00"), 0, 0)) boost.Update(*row);
  // Update keeps the larger value for each rate separately, so 20 and 30 come from different rows
  // and the -5 changes nothing.
  EXPECT_EQ(boost.melody_rate, 20);
  EXPECT_EQ(boost.rhythm_rate, 30);
}

}  // namespace
}  // namespace game
