/*
 * Takes free practice through its whole course: starting, running out, finishing with rewards, and
 * the decks, campaigns and menu settings around it. The practice state is one shared object, so
 * the fixture empties it before and after each case. Finishing involves two objects: the practice
 * compares its own and the player's old values with the reply and returns a snapshot, and only
 * then does the player take over the new values. Time is moved by setting the test calendar.
 */
#include "game/card/data/MExp.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/FreePracticeData.h"
#include "game/player/Tutorial.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "game/quest/data/MCampaign.h"
#include "game/util/GameFiles.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

class FreePracticeTest : public CardTest {
 protected:
  FreePracticeTest() { Begin(); }
  // The object outlives the fixture, so without this a later test would start with this one's
  // practice and decks.
  ~FreePracticeTest() override { *practice = {}; }
  void Begin() { *practice = {}; }

  static std::string At(const char* date) { return std::to_string(CalendarTime(date)); }

  FreePracticeData* practice = FreePracticeData::Get();
};

TEST_F(FreePracticeTest, RunsUntilItsEnd) {
  // With status 0 the menu id and the end time are ignored, but the list of available menus is
  // still read.
  practice->LoadFreePracticeDB(Json(R"({"status":0,"menuid":5,"enddt":99,"practiceMenu":[3]})"));
  EXPECT_TRUE(practice->IsIdle());
  EXPECT_EQ(practice->MenuID + practice->LeftTime() + practice->ElapsedTime() + practice->ActualTime(), 0);
  EXPECT_TRUE(practice->IsAvailableMenuID(3));

  const auto times = [&] {
    return Format("{0}{1} {2} {3} {4}", practice->IsWorking() ? "working" : "",
                  practice->IsEnded() ? "ended" : "", practice->LeftTime(), practice->ElapsedTime(),
                  practice->ActualTime());
  };
  practice->Start(5, Json(R"({"startdt":)" + At("2024/03/05 12:00:00") + R"(,"enddt":)" +
                          At("2024/03/05 13:00:00") + "}"));
  EXPECT_EQ(times(), "working 3600 0 3600");
  SetCalendar("2024/03/05 12:59:59");
  EXPECT_EQ(times(), "working 1 3599 3600");
  // Two seconds past the end the time left turns negative and the elapsed time grows on, 3600 + 2,
  // while the actual time stays at the planned 3600.
  SetCalendar("2024/03/05 13:00:02");
  EXPECT_EQ(times(), "ended -2 3602 3600");
  practice->ReduceTime(Json(R"({"status":2})"));
  EXPECT_TRUE(practice->IsEnded());
  practice->Cancel();
  EXPECT_TRUE(practice->IsIdle());
}

TEST_F(FreePracticeTest, ToldBeforeThePlayersStateLearnsOfIt) {
  Texts({{"stamina_heal_term", 300}, {"lp_base", 50}});
  // Sorted by sort_id the characters stand as 2, 3, 1, which is the order the snapshot lists them
  // in.
  tables->mChara = MChara::Create("id,sort_id\n1,30\n2,10\n3,20\n");
  tables->mExp = MExp::Create("lv,next,lp\n1,100,0\n2,50,0\n3,0,0\n");
  tables->mFreePracticeMenu = MFreePracticeMenu::Create("id,bgm\n5,12\n");
  tables->mFreePracticeLv = MFreePracticeLv::Create(
      "id,lv,chara_id,status_bonus\n1,1,1,0\n2,2,1,5\n3,1,2,0\n4,2,2,0\n5,1,3,0\n6,2,3,5\n");
  practice->LoadFreePracticeDB(Json(
      R"({"status":2,"menuid":5,"charaData":[{"id":1,"lv":1,"exp":8,"maxlv":9},{"id":3,"lv":2,"exp":0,"maxlv":9}]})"));
  user->playerLv = 1;
  user->playerExp = 30;
  user->SetItem(40, 7);
  user->m_HaveBattleBgm.Update(12, 60);

  const JSON2Object reply = Json(
      R"({"eft":2,"addexp":500,"rwdmny":70,"bonuses":[4,4,9],"rnk":2,"exp":10,"afbgmexp":65,"mny":1070,"fgem":3,
          "stsc":900,"stscu":1709611200,"items":[{"id":40,"qty":0},{"id":41,"qty":2}],
          "charaData":[{"id":1,"lv":2,"exp":1,"maxlv":9},{"id":3,"lv":2,"exp":5,"maxlv":9},{"id":2,"lv":2,"exp":0,"maxlv":9}]})");
  // Finish must come first: it reads rank 1, 30 points and 60 for the music from the player, and
  // the next call overwrites all of them.
  const FreePracticeData::Snapshot result = practice->Finish(reply);
  user->LoadFinishFreePracticeResponse(reply);

  // Of the 500 points offered, 100 - 30 = 70 fill the first rank and 50 the second; the third
  // takes none, which makes 120.
  EXPECT_EQ(result.RewardPlayerExp, 120) << "all that the last rank can take";
  EXPECT_EQ(result.RewardIDList, (std::vector{4, 4, 9}));
  EXPECT_EQ(Format("{0}>{1} {2}>{3} {4}>{5}", result.BeforePlayerLevel, result.AfterPlayerLevel,
                   result.BeforePlayerExp, result.AfterPlayerExp, result.BeforeBgmExp, result.AfterBgmExp),
            "1>2 30>10 60>65");
  const auto text = [](const std::vector<FreePracticeSnapshot::Rise>& rises) {
    std::string all;
    for (const auto& rise : rises) all += Format("{0}:{1}>{2} ", rise.CharaID, rise.Before, rise.After);
    return all;
  };
  // Character 2 was unknown before and counts from level 1. Character 3 only gained experience,
  // from 0 to 5 at level 2, so it is missing here.
  EXPECT_EQ(text(result.GetLevelUpCharaIDList()), "2:1>2 1:1>2 ");
  // Character 2 rose as well, but its bonus is 0 at both levels.
  EXPECT_EQ(text(result.GetBonusUpCharaIDList()), "1:0>5 ");
  int level = 0, exp = 0, most = 0;
  // The answer is false for a character without an earlier record, yet the outputs are written all
  // the same: both were 0 before the call and now add up to 2.
  EXPECT_FALSE(result.GetBeforeCharaStatus(2, level, exp, most));
  EXPECT_EQ(level + most, 2);
  EXPECT_TRUE(practice->GetCharaStatus(2, level, exp, most));
  EXPECT_EQ(level, 2);

  EXPECT_TRUE(practice->IsIdle());
  // Finishing ends the work but keeps the menu id.
  EXPECT_EQ(practice->MenuID, 5);
  // The last 3 is the stamina: stsc 900 divided by the 300 of stamina_heal_term.
  EXPECT_EQ(
      Format("{0} {1} {2} {3} {4}", user->playerLv, user->playerExp, user->money, user->mc, user->stamina),
      "2 10 1070 3 3");
  EXPECT_EQ(user->m_HaveBattleBgm.Get(12)->m_Exp, 65);
  // A quantity in the reply replaces the old one, so the 7 become 0.
  EXPECT_EQ(user->HaveItemNum_NoExpireCheck(40), 0);
  EXPECT_EQ(user->HaveItemNum_NoExpireCheck(41), 2);
}

// Character 1 wears 1001 and may borrow 1011 in March; character 2 wears 1002.
TEST_F(FreePracticeTest, DecksShowLentCostumes) {
  using Deck = FreePracticeData::Deck;
  user->m_TutorialStep = Tutorial::Step::END;
  tables->mNonplayerAvatar = MNonplayerAvatar::Create("id,chara_id,sd_id\n1001,1,10\n1011,1,20\n1002,2,10\n");
  // The campaign's val1 of 20 matches the sd_id of costume 1011, which is not in the list of
  // costumes the player owns.
  tables->mCampaign = MCampaign::Create(
      "id,type,val1,login_min_date,login_max_date\n1,4,20,2024/03/01 00:00:00,2024/03/31 00:00:00\n");
  user->LoadAvatarDB(Json(R"({"avatarList":[1001,1002]})"));
  const JSON2Object reply = Json(
      R"({"acdkid":5,"decks":[{"deckID":2,"avatarIDs":[1002,1001]},{"deckID":5,"avatarIDs":[1001,0,0,0,0,9]}]})");
  practice->LoadFreePracticeDeckDB(reply);
  // Deck 5 was sent with six entries and is cut to five.
  EXPECT_EQ(practice->GetActiveDeck(), (Deck{1001, 0, 0, 0, 0}));
  // Deck 10 was not sent but exists with five empty places; 11 is no deck at all and gives an
  // empty list.
  EXPECT_EQ(practice->GetDeckByDeckID(10), Deck(5));
  EXPECT_TRUE(practice->GetDeckByDeckID(11).empty());
  EXPECT_EQ(practice->GetDeckCharaByDeckID(2), (std::vector{2, 1}));

  // The first list is what is shown, with the lent 1011; the second is what the player really
  // owns, with 1001 in the same place.
  practice->SetDeckByDeckID(2, {1002, 1011, 0, 0, 0}, {1002, 1001, 0, 0, 0});
  user->SaveTempAvatarFreePracticeDeckInfo();
  Begin();
  user->m_TempAvatarFreePracticeDeckInfo.Clear();  // as at the next start
  // The reply knows only the owned costumes, and both the practice and the player's copy in memory
  // were emptied, so the lent one can only come back from what was saved.
  practice->LoadFreePracticeDeckDB(reply);
  EXPECT_EQ(practice->GetDeckByDeckID(2), (Deck{1002, 1011, 0, 0, 0}));
  EXPECT_EQ(practice->GetDeckByDeckIDInActual(2), (Deck{1002, 1001, 0, 0, 0}));
  SetCalendar("2024/04/01 00:00:00");
  // The campaign ended on 31 March; this call puts the owned costume back into the deck shown.
  practice->UpdateCampaignAvatars();
  EXPECT_EQ(practice->GetDeckByDeckID(2), (Deck{1002, 1001, 0, 0, 0}));
}

TEST_F(FreePracticeTest, ADateBeyondAllCalendarsIsLongPast) {
  // The end is the largest signed 64-bit number, far beyond what a calendar date can hold, and the
  // campaign must count as over instead of running forever.
  practice->LoadFreePracticeCampaignDB(
      Json(R"({"practiceCampaignList":[{"type":1,"rate":5,"enddt":9223372036854775807}]})"));
  EXPECT_FALSE(practice->GetCampaignStatus().Get(FreePracticeData::CampaignType::GreatSuccessRateUp));
}

TEST_F(FreePracticeTest, CampaignsGrowOld) {
  using Type = FreePracticeData::CampaignType;
  EXPECT_TRUE(practice->IsNeededUpdateCampaignList());
  practice->LoadFreePracticeCampaignDB(
      Json(R"({"practiceCampaignList":[{"type":1,"rate":5,"enddt":)" + At("2024/03/05 12:20:00") + "}]}"));
  EXPECT_TRUE(practice->GetCampaignStatus().Get(Type::GreatSuccessRateUp));
  // The list was loaded at 12:00 and is renewed after thirty minutes, so one second is missing
  // here. The campaign itself ended at 12:20 and is gone without a new list.
  SetCalendar("2024/03/05 12:29:59");
  EXPECT_FALSE(practice->IsNeededUpdateCampaignList());
  EXPECT_FALSE(practice->GetCampaignStatus().Get(Type::GreatSuccessRateUp));
  SetCalendar("2024/03/05 12:30:00");
  EXPECT_TRUE(practice->IsNeededUpdateCampaignList());
}

TEST_F(FreePracticeTest, RemembersTheOrderOfMenus) {
  const char* const file = "free_practice_settings.dat";
  FreePracticeSettings settings;
  settings.Load();
  // Loading without a file writes one with the defaults. The flag is stored as a string, not as a
  // JSON boolean.
  EXPECT_EQ(Util::LoadGameFile(file), R"({"MenuSortType":0,"IsMenuAscending":"true"})");
  settings.MenuSortType = FreePracticeMenuSort::RequiredTime;
  settings.IsMenuAscending = false;
  settings.Save();
  settings = {};
  settings.Load();
  EXPECT_EQ(settings.MenuSortType, FreePracticeMenuSort::RequiredTime);
  EXPECT_FALSE(settings.IsMenuAscending);
  Util::SaveGameFile(file, "<html>");
  // The settings still hold false from the last load, so the true below shows that unreadable
  // contents bring the defaults back.
  settings.Load();
  EXPECT_TRUE(settings.IsMenuAscending);
}

}  // namespace
}  // namespace game
