/*
 * Covers the supporters a player can take along: how their strength is worked out, whom a quest
 * offers and in what order they are recommended. A SupportUser is built from the server's reply or
 * from a table row for a guest. SetQuestSupporters collects them in m_SupportUserDict of
 * TemporaryData, and the choice and the recommendation draw on that collection. TemporaryData is
 * shared between tests, so the fixture empties it first.
 */
#include "game/event/data/MEventBonusCard.h"
#include "game/friend/data/MTempSupportUser.h"
#include "game/player/SupportUser.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/util/Kinds.h"
#include "sample/check/FolderTables.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

class SupportersTest : public CardTest {
 protected:
  SupportersTest() {
    run->ResetSupportUser();  // it outlives a player
    run->m_TempSupportUser = nullptr;
    Texts({{"friend_support_fp", 50}, {"no_friend_support_fp", 10}});
    ConstData::ServerVersion = 12599;  // one title each
    tables->mCard = MCard::Create(
        "card_id,chara_id,attr,limit_over_type,passive_skill,melody,melody_grow,rhythm,harmony\n"
        "100,1,1,7,1,1000,2.5,100,999\n200,2,2,0,2,500,0,500,500\n300,1,3,0,0,500,0,500,500\n");
    tables->mCardLimitOverParam = MCardLimitOverParam::Create(
        "type,limitover,max_lv,param1_add_rate,param2_add_rate,param3_add_rate,param3_add\n7,1,20,10,5,0,"
        "5\n");
    Skills("id,skill_factor,target,attr\n1,1,0,0\n2,1,0,1\n", "id,melody_rate,melody_rate_grow\n1,10,1\n");
    Road(100,
         "panel_id,param1_plus,lvup_passive_skill,lvup_active_skill,level_limit_plus,change_image\n"
         "1,20,1,0,5,0\n2,0,0,2,0,1\n");
    tables->mTempSupportUser = MTempSupportUser::Create(
        "id,user_name,card_id,card_lv,limitover,image_no,tutorial,general\n3,鍾曼,100,1,0,2,1,0\n"
        "4,甲,100,1,0,1,0,1\n5,乙,200,1,0,1,0,1\n6,丙,200,1,0,1,0,0\n");
  }
  // Whom the call offers, by their codes.
  std::string Offered(int quest_id, const std::string& reply = "") {
    // The reply has to be queued before the call that fetches it. Without one the test expects
    // that nothing is sent.
    if (!reply.empty()) Reply(reply);
    std::string offered;
    // The callback writes "told", so its absence shows that the offer failed.
    Run(run->SetQuestSupporters(quest_id, [&] { offered = "told "; }));
    for (const auto& [id, one] : run->m_SupportUserDict) offered += id + " ";
    return offered;
  }

  TemporaryData* run = TemporaryData::Get();
};

TEST_F(SupportersTest, AreWorkedOutInSinglePrecision) {
  // Level 11 is ten steps of 2.5, which gives the 25. Panel 1 is listed twice and counts twice: 40
  // for melody, 10 levels on top of 20, and two more passive levels. Panel 2 adds two active
  // levels, and 9 has no row. The skill at level 3 gives 10 + 2 × 1 = 12 per cent, and 1172 × 1.12
  // is cut to 1312.
  const SupportUser user(Json(
      R"({"showID":"A","isFriend":1,"cdid":100,"lv":11,"lmov":1,"thmnum":2,"pnids":[1,1,2,9],"perfbonus":25,
          "acvid":1001,"dt":60,"ascdid":5})"));
  // Melody 1000 + 25, × 1.1 + 5 = 1132, panels 1172, × 1.12 by the skill at level 3
  // Rhythm 100 × 1.05 + 5 are 110; the server, too, counts 109
  EXPECT_EQ(user.m_MelodyBase, 1172);
  EXPECT_EQ(user.m_Melody, 1312);
  EXPECT_EQ(user.m_Rhythm, 109);
  EXPECT_EQ(user.m_Harmony, 1004);
  EXPECT_EQ(user.m_TotalPracticeBonus(), 29 + 2 + 25);
  EXPECT_EQ(std::tuple(user.m_CardLvMax, user.m_ActiveSkillLv, user.m_PassiveSkillLv), std::tuple(30, 3, 3));
  EXPECT_TRUE(user.m_EnableImageChange);
  EXPECT_EQ(std::tuple(user.m_Fp, user.m_ImageNo, user.m_Achievements), std::tuple(50, 2, std::vector{1001}));
  EXPECT_EQ(user.GetAssistTotalWithBonusCheck(), 0);

  // With this setting off a player's card falls back from image 2 to 1, while the guest below
  // keeps the image of its row. The guest's melody is 1000 raised by the 10 per cent of its skill
  // at level 1.
  this->user->config.image_bloom = false;
  const SupportUser stranger(Json(R"({"cdid":200,"lv":1,"thmnum":2})"));
  EXPECT_EQ(stranger.m_ImageNo, 1);
  EXPECT_EQ(stranger.m_Total(), 1500) << "its skill wants a deck";
  EXPECT_EQ(stranger.m_PassiveSkillParam.MelodyRate, 10);
  const SupportUser guest(*tables->mTempSupportUser->GetAll()[0]);
  EXPECT_EQ(std::tuple(guest.m_ShowID, guest.m_ImageNo, guest.m_Fp, guest.m_Melody),
            std::tuple(std::string("NPC:3"), 2, 10, 1100));
}

// The first lesson prints what the team with its guest is worth.
TEST_F(SupportersTest, TheFirstGuestsAreWorthTwoThousand) {
  // Replaces the small tables of the fixture with the sample ones. The path is relative, so the
  // test has to run from a directory that contains it.
  Run(tables->LoadAssetCsv(std::make_shared<sample::FolderTables>("sample/tables")));
  for (const int quest_id : {1, 2, 3, 101}) {
    const auto guests = tables->mTempSupportUser->GetTutorialNPC(quest_id);
    // Stops here when a quest has no guest, since front() on an empty list is undefined.
    ASSERT_FALSE(guests.empty()) << quest_id;
    EXPECT_EQ(SupportUser(*guests.front()).m_Total(), 2000) << quest_id;
  }
}

TEST_F(SupportersTest, GuestsFillTheOffer) {
  tables->mMainQuest = MMainQuest::Create("type,stage_id\n1,1\n");
  tables->mMainQuestArea = MMainQuestArea::Create("quest_id,stage_id,area_id\n101,1,1\n");
  // Lesson 1 takes its guest from the table by the tutorial column and asks no server. Quest 101
  // is not cleared yet and brings nobody, also without a request.
  EXPECT_EQ(Offered(1), "told NPC:3 ");
  EXPECT_EQ(Offered(2), "told ") << "a lesson without its guest";
  EXPECT_EQ(Offered(101), "told ");
  EXPECT_TRUE(Requests().empty());

  user->ClearMap(101, 0, 1);
  // B is dropped because card 999 has no row, and the second A replaces the first.
  const std::string reply = R"({"code":0,"supporters":[{"showID":"A","cdid":100},{"showID":"B","cdid":999},
                                                       {"showID":"A","cdid":200}]})";
  const std::string offered = Offered(101, reply);
  // Guests 4 and 5 join because of their general column, in either order; guest 6 has 0 there.
  EXPECT_TRUE(offered == "told A NPC:4 NPC:5 " || offered == "told A NPC:5 NPC:4 ") << offered;
  EXPECT_EQ(run->m_SupportUserDict.Get("A")->m_CardID, 200);
  // An unknown code leaves nobody selected. Choosing A also sets m_IsOrderableFriend again, and
  // clearing the supporters afterwards keeps the selection.
  run->ChoiceSupportUser("B");
  EXPECT_FALSE(run->m_SelectSupportUser);
  run->m_IsOrderableFriend = false;
  run->ChoiceSupportUser("A");
  EXPECT_TRUE(run->m_SelectSupportUser && run->m_IsOrderableFriend);
  run->ClearSupportUser();
  EXPECT_EQ(run->m_SelectSupportUser->m_ShowID, "A");

  screen.calls.clear();
  // After an error the callback is not called and the supporters of the last offer are gone.
  EXPECT_EQ(Offered(101, R"({"code":30000})"), "");
  EXPECT_FALSE(screen.ended.empty());
  EXPECT_EQ(screen.calls, (std::vector<std::string>{"connecting", "connected"}));
}

TEST_F(SupportersTest, RecommendsTheMostUsefulFirst) {
  tables->mMainQuest = MMainQuest::Create("type,stage_id\n2,5\n1,1\n");
  tables->mEventBonusCard =
      MEventBonusCard::Create("event_id,card_id,bonus_rate,bonus_limitover_rate\n7,200,5,9\n");
  // Card 100 is worth 1100 + 100 + 999 = 2199 at level 1 and the other two cards 1500, so e leads
  // and the rest tie. Limit over 1 adds no strength to d, as its card has no row for it.
  const std::string players[] = {
      R"("showID":"a","cdid":200,"lv":1)", R"("showID":"b","cdid":300,"lv":1,"isFriend":1)",
      R"("showID":"c","cdid":300,"lv":1)", R"("showID":"d","cdid":200,"lv":1,"lmov":1)",
      R"("showID":"e","cdid":100,"lv":1)"};
  for (const std::string& one : players) {
    const auto player = std::make_shared<SupportUser>(Json("{" + one + "}"));
    run->m_SupportUserDict.Set(player->m_ShowID, player);
  }
  const auto order = [&](int type, int attr, int event_id, int quest_type, int stage) {
    std::string ids;
    for (const auto& [id, one] :
         run->RecommendSupportUserList(type, attr, 50, event_id, quest_type, stage, 0)) {
      ids += id;
    }
    return ids;
  };
  using Type = records::RecommendType;
  EXPECT_EQ(order(Type::All, 0, 0, QuestType::Main, 1), "eabcd") << "by strength, then as they were offered";
  // 50 per cent on attribute 2 lifts a and d to 2250, just above the 2199 of e.
  EXPECT_EQ(order(Type::All, 2, 0, QuestType::Main, 1), "adebc") << "the music strengthens an attribute";
  EXPECT_EQ(order(Type::Attr3, 0, 0, QuestType::Main, 1), "bcead");
  EXPECT_EQ(order(Type::All, 0, 7, QuestType::Event, 1), "eabcd");
  user->config.guest_recommend_event = true;
  // d has 5 + 1 × 9 = 14 and a has 5. Then comes b as a friend, and e and c follow by strength.
  EXPECT_EQ(order(Type::All, 0, 7, QuestType::Event, 1), "dabec") << "bonuses, then friends";

  user->LoadGeneralCampaignListDB(
      Json(Format(R"({"generalCampaignList":[{"type":5,"param1":2,"param2":300,"param5":1,"enddt":{0}}]})",
                  Util::SvrDate().GetUnixTime() + 60)));
  // For this stage the campaign puts card 300 first, ahead of the stronger e.
  EXPECT_EQ(order(Type::All, 0, 0, QuestType::Local, 5), "bcead");
  run->RecommendSupportUser(Type::All, 0, 0, 0, QuestType::Local, 5, 0);
  EXPECT_EQ(run->m_SelectSupportUser->m_ShowID, "b");
}

}  // namespace
}  // namespace game
