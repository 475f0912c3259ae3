/*
 * Checks how a player's timed campaigns are matched, combined and ended, and when their list has
 * to be fetched again. The fixture fills small quest, card and character tables, and Run turns
 * rows of numbers into the JSON that LoadGeneralCampaignListDB reads. The tests then ask the
 * user's check methods, whose answers depend on the loaded list, those tables, the calendar and,
 * for LP, the quests cleared so far.
 */
#include "game/card/data/MCard.h"
#include "game/master/data/MChara.h"
#include "game/player/ClearMapInfo.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/util/Kinds.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

using records::DROPITEM_TYPE;
using records::EXP_TYPE;
using records::TRAINING_TYPE;

// Stages 1 and 2 of the main road, 11 the hard twin of 1; local stage 5; 201 and its hard twin 211 of
// event 7.
class CampaignsTest : public PlayerTest {
 protected:
  CampaignsTest() {
    MasterData* tables = MasterData::Get();
    tables->mMainQuest = MMainQuest::Create(
        "type,stage_id,hard_base_stage,event_id\n1,1,0,0\n1,2,0,0\n1,11,1,0\n2,5,0,0\n3,201,0,7\n3,211,201,"
        "7\n");
    // Quests 1 to 3 belong to stage 1, in the order of their areas, and 3 is a concert. The LP
    // test relies on that order and on that concert.
    tables->mMainQuestArea = MMainQuestArea::Create(
        "quest_id,stage_id,area_id,concert_id\n1,1,1,0\n2,1,2,0\n3,1,3,9\n21,2,1,0\n51,5,1,0\n");
    tables->mCard = MCard::Create("card_id,chara_id\n100,1\n200,2\n");
    tables->mChara = MChara::Create("id\n1\n2\n");
  }

  // Each campaign as type, rate and its parameters. One with type 0 ends the list.
  struct One {
    int type, rate, param1, param2, param3, param4, param5;
  };
  // Loads the campaigns with an end 60 seconds after the calendar's present time, so a test that
  // wants another date has to set it before calling this. The text in more lands behind the list
  // but inside the outer object and therefore begins with a comma.
  void Run(const std::vector<One>& campaigns, std::string more = "") {
    const std::int64_t end = Util::SvrDate().GetUnixTime() + 60;
    std::string list;
    for (const One& one : campaigns) {
      list +=
          Format(
              R"({"type":{0},"rate":{1},"param1":{2},"param2":{3},"param3":{4},"param4":{5},"param5":{6},)",
              one.type, one.rate, one.param1, one.param2, one.param3, one.param4, one.param5) +
          Format(R"("enddt":{0}},)", end);
    }
    user->LoadGeneralCampaignListDB(Json(R"({"generalCampaignList":[)" + list + "]" + more + "}"));
  }
};

TEST_F(CampaignsTest, EachConcernsItsQuestsAndStages) {
  struct Case {
    int campaign_type, campaign_stage;
    int type, stage;
    bool matches;
  };
  // A campaign with stage 0 covers every stage of its kind, and a question with kind or stage 0
  // leaves that part open. Stages 1 and 11 stand for each other in both directions. For kind 3 the
  // campaign names the event and not the stage: 7 matches 201 and 211, while 201 itself matches
  // nothing.
  const Case cases[] = {
      {1, 0, 1, 2, true},      {1, 0, 2, 0, false},  {1, 0, 0, 0, true},   {1, 1, 1, 1, true},
      {1, 1, 1, 11, true},     {1, 11, 1, 1, true},  {1, 1, 1, 2, false},  {1, 1, 1, 99, false},
      {1, 99, 1, 1, false},    {3, 7, 3, 201, true}, {3, 7, 3, 211, true}, {3, 8, 3, 201, false},
      {3, 201, 3, 201, false}, {1, 1, 0, 2, false},  {1, 99, 1, 0, true},
  };
  for (const Case& one : cases) {
    Run({{3, 100, one.campaign_type, 0, one.campaign_stage, 3, 0}});
    EXPECT_EQ(user->CheckGeneralCampaignLpDown(one.type, one.stage).has_value(), one.matches)
        << one.campaign_type << "/" << one.campaign_stage << " asked for " << one.type << "/" << one.stage;
  }
}

TEST_F(CampaignsTest, MoneyAndExtraDropsAddUpWhileOthersTakeTheFirst) {
  // Rates of money campaigns are percentages of the normal amount, and only the part above 100 is
  // added up. Card 100 in stage 11 gets 50 + 20 + 30 = 100, card 200 just the 20 meant for all
  // cards.
  Run({{2, 150, 1, 100, 1, 0, 0},
       {2, 120, 1, 0, 0, 0, 0},
       {2, 130, 1, 100, 0, 0, 0},
       {2, 300, 1, 999, 0, 0, 0},
       {5, 0, 2, 200, 0, 0, 2},
       {5, 0, 2, 0, 5, 0, 1},
       {4, 200, 1, 3, 0, 0, 0},
       {4, 150, 1, 1, 0, 0, 0},
       {8, 110, 1, 3, 0, 0, 0},
       {1, 130, 0, 0, 0, 0, 0},
       {1, 190, 0, 0, 0, 0, 0}});
  EXPECT_EQ(user->CheckGeneralCampaignCoinUpRate(1, 100, 11), 100);
  EXPECT_EQ(user->CheckGeneralCampaignCoinUpRate(1, 200, 1), 20);
  EXPECT_EQ(user->CheckGeneralCampaignCoinUpRate(2, 100, 0), 0);
  EXPECT_TRUE(user->CheckGeneralCampaignCoinUpRate(1, 2));
  const auto money = user->GetGeneralCampaignCoinUpRateDict(0);
  ASSERT_EQ(money.Count(), 1u) << "neither for all cards nor for an unknown one";
  // Stage 1 has 50 + 30 from the two campaigns that name card 100. Stage 2 keeps the 30 that holds
  // in every stage, and stage 0 takes both again.
  EXPECT_EQ(money.Get(100).Get(1), 80);
  EXPECT_EQ(money.Get(100).Get(11), 80);
  EXPECT_EQ(money.Get(100).Get(2), 30);
  EXPECT_EQ(money.Get(100).Get(0), 80);
  // The check adds the 2 for card 200 and the 1 for all cards in stage 5; the dictionary holds
  // only what names the card, hence 2.
  EXPECT_EQ(user->CheckGeneralCampaignDropPlus(2, 200, 5), 3);
  EXPECT_EQ(user->GetGeneralCampaignDropPlusDict(2).Get(200).Get(5), 2);

  // NONE accepts every kind of item, so the first entry of the list wins with 200, although
  // another follows.
  EXPECT_EQ(user->CheckGeneralCampaignDropUpRate(1, DROPITEM_TYPE::NONE, 1), 200);
  EXPECT_EQ(user->CheckGeneralCampaignDropUpRate(1, DROPITEM_TYPE::SKILLROAD, 1), 150);
  EXPECT_EQ(user->CheckGeneralCampaignDropUpRate(1, DROPITEM_TYPE::PRACTICE, 1), 0);
  EXPECT_EQ(user->CheckGeneralCampaignExpUpRate(1, EXP_TYPE::PLAYER, 1), 0);
  EXPECT_EQ(user->CheckGeneralCampaignGrowBonusRate(), 130);
  const TemporaryData* run = TemporaryData::Get();
  EXPECT_TRUE(run->IsQuestCampaign(1, 2));
  EXPECT_TRUE(run->IsQuestCampaign(2, 99)) << "extra drops anywhere";
  EXPECT_FALSE(run->IsQuestCampaign(3, 201));

  // This is the very second that Run set as the end. The growth rate falls back to 100 and the
  // money to 0, yet the plain check for the kind still finds the entry.
  SetCalendar("2024/03/05 12:01:00");
  EXPECT_EQ(user->CheckGeneralCampaignGrowBonusRate(), 100) << "over in the second in which it ends";
  EXPECT_TRUE(user->CheckGeneralCampaign(records::GENERALCAMPAIGN_TYPE::GROWBONUS, 0));
  EXPECT_EQ(user->CheckGeneralCampaignCoinUpRate(1, 100, 1), 0);
}

TEST_F(CampaignsTest, LessLpAsLongAsAQuestHasAShare) {
  const auto rate = [&](int type, int stage, int quest) {
    return user->CheckGeneralCampaignLpDownRate(type, stage, quest);
  };
  const std::string one_left =
      R"(,"generalCampaignQuestList":[{"questID":2,"count":1},{"questID":1,"count":0}])";
  // The 50 depends on the count left for a quest and the 70 on the quest not being cleared. Quest
  // 1 has a count of 0 and gets 70, quest 2 has one left and gets 50. An answer of 100 is the full
  // price.
  Run({{3, 100, 1, 0, 0, 3, 0}, {3, 50, 1, 0, 1, 1, 0}, {3, 70, 1, 0, 1, 2, 0}}, one_left);
  EXPECT_EQ(rate(1, 1, 1), 70) << "not cleared yet";
  EXPECT_EQ(rate(1, 1, 2), 50) << "one left";
  EXPECT_EQ(rate(1, 1, 3), 100) << "a concert";
  EXPECT_EQ(rate(1, 1, 0), 70) << "the first quest decides";
  user->ClearMap(1, 0, 1);
  EXPECT_EQ(rate(1, 1, 1), 100);
  EXPECT_EQ(rate(1, 0, 0), 50);
  EXPECT_EQ(rate(1, 2, 0), 100);
  Run({{3, 80, 1, 0, 0, 3, 0}});
  EXPECT_EQ(rate(1, 2, 0), 100) << "stage 1 comes first";
  // Quest 3 is the last one of stage 1; once it is cleared, the 80 reaches stage 2.
  user->ClearMap(3, 0, 1);
  EXPECT_EQ(rate(1, 2, 0), 80);
}

TEST_F(CampaignsTest, CheaperTrainingForSome) {
  SetCalendar("2040/01/01 05:00:00");  // seconds need more than 32 bits
  struct Case {
    int chara, card;  // of the campaign
    int asked, asked_card;
    bool matches;
  };
  // A character of 0 in the campaign admits every known one, but 9 is in no table and fails. A
  // card asked for without its character fails as well, and so does card 200 together with
  // character 1, because it belongs to 2.
  const Case cases[] = {
      {0, 0, 0, 0, true},    {1, 0, 0, 0, true},     {1, 0, 0, 100, false},
      {0, 0, 9, 0, false},   {0, 200, 1, 100, true},  // without a character the card is not looked at
      {1, 0, 2, 0, false},   {1, 100, 1, 0, true},   {1, 100, 1, 100, true},
      {1, 0, 1, 200, false}, {1, 200, 1, 100, false}};
  for (const Case& one : cases) {
    Run({{6, 50, 2, one.chara, one.card, 0, 0}});
    EXPECT_EQ(user->CheckGeneralCampaignCoinDownRate(TRAINING_TYPE::SKILLROAD, one.asked, one.asked_card),
              one.matches ? 50 : 100)
        << one.chara << "/" << one.card << " asked for " << one.asked << "/" << one.asked_card;
  }
  // The campaign of the last case is still loaded, but it is for the other kind of training.
  EXPECT_EQ(user->CheckGeneralCampaignCoinDownRate(TRAINING_TYPE::PRACTICE, 0, 0), 100);
}

TEST_F(CampaignsTest, AreFetchedAgainAfterHalfAnHour) {
  EXPECT_TRUE(user->m_NeedUpdateGeneralCampaign());
  Run({{1, 130, 0, 0, 0, 0, 0}});
  EXPECT_FALSE(user->m_NeedUpdateGeneralCampaign());
  SetCalendar("2024/03/05 12:30:00");
  // An answer without a list empties the campaigns but does not count as a fetch, so the update
  // stays due until the quest list arrives.
  user->LoadGeneralCampaignListDB(Json("{}"));
  EXPECT_TRUE(user->generalCampaignLists.empty());
  EXPECT_TRUE(user->m_NeedUpdateGeneralCampaign());
  user->LoadGeneralCampaignQuestDB(Json(R"({"generalCampaignQuestList":[]})"));
  EXPECT_FALSE(user->m_NeedUpdateGeneralCampaign());
}

}  // namespace
}  // namespace game
