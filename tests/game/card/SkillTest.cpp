/*
 * Follows skills from their factors to the sums shown for a card. Factors supply rates by level,
 * and passive and link skills must be linked to them before use. The road tables derive routes and
 * flags while they are built, and the status classes add up the panels that are open. Where the
 * date matters, the calendar is set before the query so that the result does not depend on the day
 * of the run.
 */
#include <gtest/gtest.h>

#include "game/card/data/MAssistSkillRoad.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MLinkSkill.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/card/data/MSkillRoadMessage.h"
#include "game/card/data/MSkillRoadTalk.h"
#include "game/card/data/PassiveSkillParam.h"
#include "game/card/data/SkillRoadStatus.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

TEST(MSkillFactor, GrowsWithTheSkillLevel) {
  const auto table = MSkillFactor::Create(
      "id,attract_rate,finale_rate,melody_rate,melody_rate_grow,melody_fix,melody_fix_grow,turn_order,"
      "melody_rate_turn_add\n1,12.5,8,10,2.5,10,0.5,6,4\n2,,,,,-1.5,,7,4\n");
  const MSkillFactor::One &rising = *table->Get(1), &falling = *table->Get(2);
  EXPECT_EQ(rising.AttractRate(9), 0) << "whole numbers only";
  // Growth starts above level 1, and level 0 counts as 1. At level 4 the rate keeps its fraction,
  // 10 + 3 * 2.5 = 17.5, while the fixed part 11.5 becomes 11.
  const std::tuple<int, float, int> levels[] = {{0, 10, 10}, {1, 10, 10}, {2, 12.5f, 10}, {4, 17.5f, 11}};
  for (const auto& [level, rate, fix] : levels) {
    EXPECT_EQ(rising.MelodyRate(level), rate);
    EXPECT_EQ(rising.MelodyFix(level), fix);
  }
  // Fixed values round downwards, not towards zero: -1.5 gives -2.
  EXPECT_EQ(falling.MelodyFix(1), -2);
  // With turn_order 6 the addition of 4 is doubled in turn 1, single in turn 2 and gone from turn
  // 3. Turn 0 gets none.
  const float additions[] = {0, 8, 4, 0, 0};
  for (int turn = 0; turn <= 4; ++turn) {
    EXPECT_EQ(rising.MelodyRateTurnAdd(turn, 1), additions[turn]) << "turn " << turn;
    EXPECT_EQ(falling.MelodyRateTurnAdd(turn, 1), 0);
  }
  EXPECT_EQ(rising.FactorMagnitude(), 8);
  EXPECT_EQ(falling.FactorMagnitude(), 4);
}

TEST(MLinkSkill, NeedsAllItsMembersAndItsSeason) {
  SetCalendar("2024/05/10 12:00:00");
  // Each row tests one condition at the very minute set above. Row 1 needs characters 1 and 2,
  // with the gap between them ignored; row 2 names nobody and never applies. Row 3 ends now and is
  // already over, row 4 starts now and is in force, and row 5 has a factor that Link does not
  // find.
  const auto skills = MLinkSkill::Create(
      "id,skill_factor,chara_id_1,chara_id_2,chara_id_3,start_date,end_date\n"
      "1,5,1,,2,0,\n2,5,,,,,\n3,5,1,,,,2024/05/10 12:00:00\n4,5,1,,,2024/05/10 12:00:00,\n5,6,1,,,,\n");
  skills->Link(*MSkillFactor::Create("id\n5\n"));
  const auto ids = [](const auto& rows) {
    std::vector<int> result;
    for (const auto& row : rows) result.push_back(row->skill_id());
    return result;
  };
  EXPECT_EQ(ids(skills->EffectiveSkillByChara({2, 3, 1})), (std::vector{1, 4}));
  EXPECT_EQ(ids(skills->EffectiveSkillByChara({1})), (std::vector{4}));
  const auto cards = MCard::Create("card_id,chara_id\n10,1\n11,1\n12,0\n");
  // Slot 0, the unknown card 99 and card 12 without a character are passed over. Two cards of
  // character 1 still give the skill once.
  EXPECT_EQ(ids(skills->EffectiveSkillByCard({0, 99, 12, 10, 11}, *cards)), (std::vector{4}));
}

TEST(PassiveSkillParam, AddsUpWithoutTouchingItsParts) {
  const auto skills = MPassiveSkill::Create("id,skill_factor\n1,5\n2,6\n");
  skills->Link(*MSkillFactor::Create("id,melody_rate,harmony_fix\n5,10,3\n"));
  PassiveSkillParam one, two;
  one.AddPassiveStatus(skills->Get(1), 1);
  // Skill 2 has no linked factor and skill 3 has no row; neither may enter the list or the sums.
  one.AddPassiveStatus(skills->Get(2), 1);
  one.AddPassiveStatus(skills->Get(3), 1);
  two.AddPassiveStatus(skills->Get(1), 7);
  // The sum lists the left skills first, then the right ones. Neither factor grows, so level 7
  // adds the same 10 and 3 as level 1.
  const PassiveSkillParam sum = one + two;
  EXPECT_EQ(one.m_SkillList.size(), 1u);
  ASSERT_EQ(sum.m_SkillList.size(), 2u);
  EXPECT_EQ(sum.m_SkillList[1].m_SkillLv, 7);
  EXPECT_EQ(sum.MelodyRate, 20);
  EXPECT_EQ(sum.HarmonyFix, 6);
}

TEST(MSkillRoad, FindsItsRoutes) {
  const auto road = MSkillRoad::Create(
      "panel_id,parent,sheet_id,main_root,master_road,change_image,limit_break\n"
      "1,0,1,1,,,3\n2,1,1,,1,,\n3,2,2,2,,1,2\n4,1,1,,,,\n9,99,1,,1,,\n10,9,2,,,,\n");
  // The cost counts the panels left on the main route, the panel itself included: 3 ends it with
  // 1, and its parents 2 and 1 follow with 2 and 3. Panels 2 and 9 are gatekeepers because a child
  // of theirs lies on another sheet.
  const std::tuple<int, int, bool, bool> panels[] = {{1, 3, false, false}, {2, 2, true, true},
                                                     {3, 1, true, false},  {4, 0, false, false},
                                                     {9, 0, true, true},   {10, 0, false, false}};
  for (const auto& [id, cost, maestro, gatekeeper] : panels) {
    const Row<MSkillRoad::One> panel = road->Get(id);
    EXPECT_EQ(panel->goal_cost, cost) << id;
    EXPECT_EQ(panel->main_flag, cost > 0) << id;
    EXPECT_EQ(panel->master_road_flag, maestro) << id;
    EXPECT_EQ(panel->sheet_gatekeeper, gatekeeper) << id;
  }
  EXPECT_EQ(road->LimitNumberOfImageChangePanel(), 3);
}

TEST(MSkillRoad, EndsWhereParentsRunInARing) {
  // Panel 3 closes the ring 1, 3, 2. Building the table has to finish all the same, and the image
  // change then reports 0 in spite of the limit_break of 2.
  const auto road = MSkillRoad::Create(
      "panel_id,parent,sheet_id,main_root,master_road,change_image,limit_break\n"
      "1,3,1,1,,,\n2,1,1,,1,,\n3,2,1,2,,1,2\n");
  EXPECT_TRUE(road->Get(3)->main_flag);
  EXPECT_EQ(road->LimitNumberOfImageChangePanel(), 0);
}

TEST(SkillRoadStatus, CountsOpenPanelsOnce) {
  MCardOne card;
  card.card_id = 5;
  card.movie_id = 1;
  MSkillRoadGroup roads;
  roads.Load(card,
             "panel_id,lvup_active_skill,param1_plus,skill_slot_plus,change_image,skill_id\n"
             "1,1,50,3,,\n2,,,1,1,\n3,,7,,,\n4,,,,,9\n");
  const Row<MSkillRoad> road = roads.Get(5);
  // Panel 1 raises several things at once and shows the text of the active skill. A panel with
  // nothing but a skill_id has no key.
  EXPECT_EQ(road->Get(1)->InfoKey(), "SKILL_TXT_LIVE_SKILL");
  EXPECT_EQ(road->Get(2)->InfoKey(), "SKILL_TXT_SLOT_PLUSE");
  EXPECT_EQ(road->Get(4)->InfoKey(), "");
  EXPECT_EQ(road->Get(2)->open_movie, 1);
  SkillRoadStatus status;
  // The repeated 1 counts once and the unknown 77 is ignored, so Melody is 50 and not 100.
  // SkillSlot comes to 2, not to the 3 + 1 written in the cells.
  status.Update(road, {2, 1, 1, 77});
  EXPECT_EQ(status.ActiveSkillLv, 2);
  EXPECT_EQ(status.PassiveSkillLv, 1);
  EXPECT_EQ(status.Melody, 50);
  EXPECT_EQ(status.SkillSlot, 2);
  EXPECT_TRUE(status.imageChange);
  // Update starts afresh each time: with no road for card 6, the active skill is back at 1.
  status.Update(roads.Get(6), {1});
  EXPECT_EQ(status.ActiveSkillLv, 1);
}

TEST(AssistSkillRoadStatus, StartsOnlyTheLastSkillGained) {
  const auto table = MAssistSkillRoad::Create(
      "type,panel_id,add_assist_skill,lvup_assist_skill3\n3,1,2,\n3,2,1,\n3,3,1,\n3,4,,1\n");
  AssistSkillRoadStatus status;
  // The count begins at 1, so adding 2 gives 3 skills. Skill 3 starts at level 1, while skill 2,
  // passed on the way, stays at 0.
  status.Update(table->GetTypeDict(3), {1});
  EXPECT_EQ(std::tuple(status.AssistSkillNum, status.AssistSkill2Lv, status.AssistSkill3Lv),
            std::tuple(3, 0, 1));
  // Nothing is carried over from the first call: 1 + 2 + 1 + 1 = 5. Panel 4 then lifts skill 3
  // from 1 to 2.
  status.Update(table->GetTypeDict(3), {1, 2, 3, 4});
  EXPECT_EQ(std::tuple(status.AssistSkillNum, status.AssistSkill3Lv, status.AssistSkill4Lv),
            std::tuple(5, 2, 1));
}

TEST(MSkillRoadMessage, FitsTheTrust) {
  const auto table = MSkillRoadMessage::Create(
      "id,chara_id,card_id,st_nexus_lv,ed_nexus_lv\n1,1,7,,\n2,1,0,3,5\n3,1,0,,\n4,1,8,,\n");
  // Both ends of 3 to 5 count, and empty limits fit any trust. A trust of -1 switches the range
  // off, but the line of card 8 still stays out.
  const std::pair<int, std::size_t> cases[] = {{2, 2}, {3, 3}, {5, 3}, {6, 2}, {-1, 3}};
  for (const auto& [trust, lines] : cases) EXPECT_EQ(table->Get(1, 7, trust).size(), lines) << trust;
  EXPECT_EQ(table->Get(1, 7, -1).back()->id, 1) << "the card's lines come last";
  EXPECT_TRUE(table->Get(2, 0, -1).empty());
}

TEST(MSkillRoadTalk, StandsAsLongAsItsTextNeeds) {
  // A wait of 0 is worked out from the text, which gives 2.8 for ten characters and 0 for an empty
  // one. A wait from the table, 1.5 here, is kept however short the text is.
  const auto table =
      MSkillRoadTalk::Create("talk_id,message,wait\n1,一二三四五六七八九十,0\n1,,0\n1,好,1.5\n");
  const float waits[] = {2.8f, 0, 1.5f};
  for (int step = 0; step < 3; ++step) EXPECT_FLOAT_EQ(table->Get(1)[step]->wait_, waits[step]);
}

}  // namespace
}  // namespace game
