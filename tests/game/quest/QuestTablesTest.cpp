/*
 * Checks the quest and campaign tables on small comma-separated texts, whose first line names the
 * columns and whose fields may be empty. The tests look at what a table makes of its rows, such as
 * defaults, sums and caps, and at lookups that need a second table passed in, such as nodes for
 * rewards or campaigns for bonuses. Rules about dates go by the calendar that SetCalendar sets, so
 * it has to be set before they are asked.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MCampaignBonusCard.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/quest/data/MMainQuestDrop.h"
#include "game/quest/data/MMainQuestFirstReward.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/quest/data/MMainQuestScore.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

TEST(MMainQuest, PairsNormalAndHardStages) {
  SetCalendar("2024/05/10 12:00:00");
  // Implementation id 2 is released in 2099, which keeps hard stage 1002 closed. The function is
  // taken away again right after Create, so the table must have read the dates by then.
  SetReleaseDates([](int id) { return id == 2 ? std::optional(Date("2099/01/01")) : std::nullopt; });
  const auto stages = MMainQuest::Create(
      "stage_id,type,hard_base_stage,event_id,implementation_id,asset_id,local_top_image\n"
      "1,1,,,,12,\n1001,1,1,,,a,\n2,1,,,,7,5\n1002,1,2,,2,,\n11,3,,4,,,\n12,3,11,4,,,\n13,3,,5,,,\n");
  SetReleaseDates(nullptr);
  EXPECT_EQ(stages->ChangeHardStage(1), 1001);
  EXPECT_EQ(stages->ChangeHardStage(2), 0) << "not out yet";
  // The way back from hard to normal does not ask for the release, and a normal stage gives
  // itself.
  EXPECT_EQ(stages->ConvertNormalStage(1002), 2);
  EXPECT_EQ(stages->ConvertNormalStage(2), 2);
  // Stages 11 and 12 both belong to event 4; the hard one, which stands later, is found.
  EXPECT_EQ(stages->GetFromEvent(4)->stage_id, 12);
  EXPECT_EQ(stages->GetFromEvent(5)->stage_id, 13);
  EXPECT_TRUE(stages->IsMainHardQuest(1001));
  EXPECT_FALSE(stages->IsEventHardQuest(1001));
  // Without an image of its own a stage uses its asset id, 12; stage 2 has its own 5, which goes
  // before its asset id 7.
  EXPECT_EQ(stages->Get(1)->local_top_image, 12);
  EXPECT_EQ(stages->Get(2)->local_top_image, 5);
}

TEST(MMainQuestArea, ReadsNodes) {
  const auto nodes = MMainQuestArea::Create(
      "quest_id,stage_id,area_id,is_pickup,live_bg,live_bg_top,live_bg_sky,time_zone,total_rank_B,total_rank_"
      "S,"
      "clear_rank_B,concert_member,enemy1_id,enemy1_cnt,enemy2_id,enemy2_cnt\n"
      "1,1,2,,,,,,100,201,2501,15,101,6,102,4\n2,1,1,,98,4,5,1,,,,,0,,5,3\n3,1,2,1,,,,,,,,,,,,\n4,9,1,1,,,,,,"
      ",,,,,,\n");
  const MMainQuestArea::One &plain = *nodes->Get(1), &borrowed = *nodes->Get(2);
  EXPECT_EQ(std::tuple(plain.live_bg, plain.live_bg_top, plain.live_bg_bot), std::tuple(-1, 1, 1));
  // Rank A lies halfway between B and S, rounded down: (100 + 201) / 2 = 150. The live target 5002
  // is twice the 2501 of clear_rank_B.
  EXPECT_EQ(plain.concert_deck_rank_A, 150);
  EXPECT_EQ(plain.ConvertLiveTarget(), 5002);
  EXPECT_EQ(plain.enemy_count, 10);
  // Enemy groups are read until the first one without an id, so the 3 of the second group are not
  // added.
  EXPECT_EQ(borrowed.enemy_count, 0) << "nothing after an empty group";
  EXPECT_EQ(std::tuple(borrowed.live_bg_top, borrowed.live_bg_sky), std::tuple(4, 0));
  // A slip in the table must not fill the stage with enemies, so the count is capped.
  const auto slip = MMainQuestArea::Create("quest_id,enemy1_id,enemy1_cnt\n1,101,2147483647\n");
  EXPECT_LE(slip->Get(1)->enemy_count, 1000);

  // The list goes by area and not by row: quest 2 in area 1 comes before quest 1 in area 2.
  EXPECT_EQ(nodes->GetStageAreaList(1, false).front()->quest_id, 2);
  // The twin of a pickup node is the plain node with the same stage and area. Quest 4 has none, so
  // the answer is empty.
  EXPECT_EQ(nodes->GetNoPickup(3)->quest_id, 1);
  EXPECT_FALSE(nodes->GetNoPickup(4));

  const auto event = std::make_shared<MMainQuest::One>();
  event->event_id = 1;
  // Without an event the full 15 members count. In an event it is the number owned, but at least 5
  // and at most 15.
  const std::tuple<Row<MMainQuest::One>, int, int> members[] = {
      {nullptr, 3, 15}, {event, 3, 5}, {event, 8, 8}, {event, 20, 15}};
  for (const auto& [stage, owned, counted] : members)
    EXPECT_EQ(plain.ConcertLimitMember(stage, owned), counted);
}

TEST(MMainQuestArea, BorrowsStagesFromStories) {
  const std::tuple<const char*, int, int> names[] = {{"livebg_top_01_016_00_20", 16, 20},
                                                     {"livebg_top_01_016", 16, 0},
                                                     {"livebg_top", 1, 0},
                                                     {"bg_talk_000010000", 9, 2}};
  for (const auto& [name, top, time] : names) {
    MMainQuestArea::One node;
    // Starting from 9 and 2 shows what is written: a stage name without numbers resets them to 1
    // and 0, while a name of another kind leaves both alone.
    node.live_bg_top = 9;
    node.time_zone = 2;
    node.BorrowStage(name);
    EXPECT_EQ(std::tuple(node.live_bg_top, node.time_zone), std::tuple(top, time)) << name;
  }
}

// A pickup node keeps its own reward for rank 0 and takes the others from its twin, so the 99 in
// its own row for rank 1 is ignored. The result is sorted by rank, whatever the order of the rows.
TEST(MMainQuestFirstReward, GivesPickupNodesTheStarsOfTheirTwins) {
  const auto nodes = MMainQuestArea::Create("quest_id,stage_id,area_id,is_pickup\n1,1,1,\n51,1,1,1\n");
  const auto rewards =
      MMainQuestFirstReward::Create("quest_id,rank,dia\n1,3,30\n1,0,20\n1,1,10\n51,0,5\n51,1,99\n");
  std::vector<int> jewels;
  for (const auto& reward : rewards->Get(51, *nodes)) jewels.push_back(reward->dia);
  EXPECT_EQ(jewels, (std::vector{5, 10, 30}));
  EXPECT_EQ(rewards->Get(1, *nodes).size(), 3u);
  EXPECT_TRUE(rewards->Get(2, *nodes).empty());
}

TEST(MMainQuestDrop, DrawsByTheirChances) {
  const auto drops =
      MMainQuestDrop::Create("quest_id,item_id,basis_point\n1,2001,3000\n1,2002,2000\n2,2001,\n");
  // The chances are in ten-thousandths: 3000 and 2000 leave 5000 for no drop at all. The seed is
  // fixed, and the margin of 200 is at least four standard deviations wide.
  random::Seed(5);
  int first = 0, nothing = 0;
  for (int i = 0; i < 10000; ++i) {
    const Row<MMainQuestDrop::One> drop = drops->Get(1)->RandamDrop();
    if (!drop) ++nothing;
    if (drop && drop->item_id == 2001) ++first;
    // The minimum drop gives something whenever the quest has a row with a chance; quest 2 has a
    // row but no chance, and gives nothing.
    ASSERT_TRUE(drops->Get(1)->MinimumDrop());
  }
  EXPECT_NEAR(first, 3000, 200);
  EXPECT_NEAR(nothing, 5000, 200);
  EXPECT_FALSE(drops->Get(2)->MinimumDrop());
  EXPECT_EQ(drops->Get_ItemID(2001).Count(), 2u);
}

TEST(QuestResults, RankAndDescribe) {
  // The rows are out of order on purpose. Reaching a score exactly earns its rank, so 8 gives 3,
  // and anything below the lowest gives 0.
  const auto scores = MMainQuestScore::Create("id,total_score\n1,3\n2,6\n4,10\n3,8\n");
  const std::pair<int, int> ranks[] = {{2, 0}, {3, 1}, {8, 3}, {9, 3}, {99, 4}};
  for (const auto& [score, rank] : ranks) EXPECT_EQ(scores->GetRank(score), rank) << score;

  const auto missions =
      MMainQuestMission::Create("id,mission_type,value,info\n1,1,5,總評{0}\n2,3,80,{0}％\n3,4,9,{0}\n");
  // Type 1 turns the value into the name of a rank, type 3 puts in the number, and other text
  // stays as it is, braces included.
  EXPECT_EQ(missions->Get(1)->info, "總評SS");
  EXPECT_EQ(missions->Get(2)->info, "80％");
  EXPECT_EQ(missions->Get(3)->info, "{0}");

  const auto music = MMainQuestBgm::Create(
      "id,name,max_exp,buff_rate,buff_rate_max\n1,一二三四五六七八九十|一二三四,1000,0,20\n2,"
      "一二三四五六七八九十一二三四五,0,3,20\n");
  // The bar that marks a line break is removed before counting. Fourteen characters fit; of
  // fifteen, thirteen stay and an ellipsis takes the last place. Characters are counted, not
  // bytes.
  EXPECT_EQ(music->Get(1)->Name14(), "一二三四五六七八九十一二三四");
  EXPECT_EQ(music->Get(2)->Name14(), "一二三四五六七八九十一二三…");
  // The rate grows evenly with experience: 250 of 1000 is a quarter of the way from 0 to 20, so 5.
  // With a maximum of 0 there is nothing to divide by and the base rate holds.
  EXPECT_EQ(music->Get(1)->BuffRate(250), 5);
  EXPECT_EQ(music->Get(2)->BuffRate(250), 3);
}

TEST(MCampaign, RunsBetweenItsDates) {
  const auto campaigns = MCampaign::Create(
      "id,type,val1,ticket_id,start_date,login_min_date,login_max_date\n"
      "1,3,7,9,2024/05/01,2024/05/01 05:00:00,2024/05/10 12:00:00\n2,3,8,,,2024/05/02 "
      "05:00:00,0\n3,4,5,,,,\n4,4,5,,,,\n");
  const auto stages = MMainQuest::Create("stage_id,campaign_id\n1,1\n2,\n3,9\n");
  const auto bonus = MCampaignBonusCard::Create(
      "campaign_id,card_id,chara_id,bonus_rate,bonus_limitover_rate\n1,53000,,20,5\n1,,5,7,\n9,53000,,20,"
      "5\n");
  // This is the last second of campaign 1: logins and card bonuses still count, while its stage is
  // already closed. One second later the bonus is gone too.
  SetCalendar("2024/05/10 12:00:00");
  EXPECT_TRUE(campaigns->Get(1)->IsNowWithinLoginDate());
  EXPECT_FALSE(stages->Get(1)->IsWithinCampaignPeriod(*campaigns)) << "a stage closes at the very end";
  EXPECT_FALSE(stages->Get(3)->IsWithinCampaignPeriod(*campaigns));
  // Campaigns 1 and 2 both run and the later one wins. An end date of 0 does not close it.
  EXPECT_EQ(campaigns->GetForceChangeAvatarSDId(), 8);
  // Campaigns 3 and 4 name the same avatar, which is listed once; with no dates they count as
  // running.
  EXPECT_EQ(campaigns->GetTempAvailableAvatarSDIds(), (std::vector{5}));
  EXPECT_EQ(campaigns->GetCampaignTime(-1).size(), 1u);
  EXPECT_EQ(campaigns->GetNowDropTicketCampaign({}).size(), 1u);
  // The bonus is the base plus a step for each level: 20 + 4 * 5 = 40. Campaign 9 has a bonus row
  // but is not in the campaign table, so it gives 0.
  EXPECT_EQ(bonus->GetCardBonusValue(1, 53000, 4, *campaigns), 40);
  EXPECT_EQ(bonus->GetCharaBonusValue(1, 5, *campaigns), 7);
  EXPECT_EQ(bonus->GetCardBonusValue(9, 53000, 4, *campaigns), 0);
  SetCalendar("2024/05/10 12:00:01");
  EXPECT_EQ(bonus->GetCardBonusValue(1, 53000, 4, *campaigns), 0);
  SetCalendar("2024/05/10 11:59:59");
  EXPECT_TRUE(stages->Get(1)->IsWithinCampaignPeriod(*campaigns));
}

}  // namespace
}  // namespace game
