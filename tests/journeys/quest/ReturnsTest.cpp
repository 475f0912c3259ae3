// Ways that lead to a map from elsewhere, and back to it after a performance.
#include "engine/net/Http.h"
#include "game/assets/data/Address.h"
#include "game/master/MasterData.h"
#include "game/player/JumpData.h"
#include "game/player/SupportUser.h"
#include "game/player/TemporaryData.h"
#include "game/walk/data/MWalkMapInit.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/quest/DetailVisit.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {
namespace {

using DetailRoad::Editor, DetailRoad::Seat, DetailRoad::TapWhenIn;

// Shared steps for the tests below. PlayBattle runs GoToLastPage, answers what comes and ends in
// LeaveBy; a test that has something to do on the result's third page calls GoToLastPage itself.
class QuestReturns : public QuestRoad {
 protected:
  static constexpr char ENCORE[] = "BattleResult/UICanvas/Page3/EncoreButton",
                        AREAS[] = "AreaWindow/List/ScrollV/Scroll/Content";

  // Gives the journey a function that first sets up the "rich" player and then applies the change,
  // since an edit made before Start would have no player to act on. The change is copied into the
  // function, so a lambda written in place at the call is fine.
  std::function<void()> Rich(std::function<void(sample::Player&)> change) {
    return [=, this] {
      Start("rich")();
      WithPlayer(change);
    };
  }
  // Answers whatever follows a performance or a skip until `button` has been there for a while, and taps it.
  static void LeaveBy(pilot::Journey& journey, const std::string& button) {
    // Calm counts seconds in a row. If the button shows for three seconds and a window is answered
    // in the fourth, the count falls to 0 and four new seconds are needed. Past 300 tries the
    // journey fails instead of hanging.
    for (int tries = 0, calm = 0; calm < 4; ++tries) {
      if (tries > 300) journey.Fail("no way to " + button);
      journey.Wait(1);
      calm = IsShown(button) ? calm + 1 : 0;
      // Comes after the count, so that an answered window resets it even while the button shows.
      // Agree goes first, and Dismiss is tried only when there was nothing to agree to.
      if (Agree(journey) || Dismiss(journey)) calm = 0;
    }
    journey.Tap(button);
  }
  // Closes at most one window per call and tells whether it did. LeaveBy relies on that answer to
  // begin its count anew, because another window may follow the closed one.
  static bool Dismiss(pilot::Journey& journey) {
    for (const char* window :
         {"EventRewardDialog", "RankUP_Dialog", "QuestAfterFriendOrder", "CampaignLinkDialog"}) {
      if (!IsShown(window)) continue;
      journey.Back();
      return true;
    }
    return false;
  }
  static void PlayBattle(pilot::Journey& journey, const std::string& leave) {
    GoToLastPage(journey);
    Settle(journey, 6);
    LeaveBy(journey, leave);
  }
  // Ends with the third page of the result in view and nothing tapped there, which is where ENCORE
  // stands.
  static void GoToLastPage(pilot::Journey& journey) {
    DetailRoad::StartBattle(journey);
    journey.WaitForPart("AutoSkip/AutoButton", 60);
    Settle(journey, 8);
    // The battle can be over by the time the questions have settled, and then the result covers
    // the button.
    if (!IsShown("BattleResult")) journey.Tap("AutoSkip/AutoButton");
    journey.WaitForPart("BattleResult", 180);
    // Settles before the hurrying tap and after it, as a window that comes up in between would
    // take the tap meant for the page or for its button.
    for (const int page : {1, 2}) {
      Settle(journey, 8);
      journey.TapAt({200, 500});  // hurries the page
      Settle(journey, 8);
      journey.Tap(Format("BattleResult/UICanvas/Page{0}/NextButton", page));
    }
  }
};

TEST_F(QuestReturns, AnEncoreAfterTheDaysLastRunMeetsTheLimit) {
  static constexpr int SCALES = 102;
  pilot::Journey journey("return-encore", Rich([](sample::Player& me) {
                           me.quests[SCALES].rank = 4;
                           me.quests[SCALES].fans = 0;
                         }));
  GoHome(journey);
  OpenNode(journey, 2, 2);
  DetailRoad::Skip(journey, "MaxButton");
  LeaveBy(journey, "QuestSkip/UICanvas/Window/Btn_Encore");
  journey.Wait(3);
  journey.Shot("again");
  TapWhenIn(journey, DetailRoad::Ticket("NextButton"));
  TapWhenIn(journey, DIALOG_OK);
  // Still three after the encore was asked for and the dialog confirmed: the attempt past the
  // limit adds no run to the count.
  EXPECT_EQ(UserData::Get()->QuestPlayCount(SCALES), 3);
  TapWhenIn(journey, DetailRoad::Ticket("CancelButton"));
  WaitForMap(journey);
  journey.Shot("map");
  const UserData& user = *UserData::Get();
  // The label holds whole percents, rounded down: a rate of 0.479 reads "47%". The gauge below is
  // compared with the unrounded rate.
  EXPECT_EQ(TextOf("Left/Column/FanRate/Text"),
            Format("{0}%", FloorToInt(user.GetStageFanCompleteRate(user.m_SelectStage) * 100)));
  // Point() already ends in "/Button", so the path goes through a second Button nested in the
  // first.
  EXPECT_EQ(scenes::FindAnywhere(Point(2) + "/Button/Normal/GaugeFrame/Gauge")->Get<Image>()->FillAmount(),
            user.GetQuestFanCompleteRate(SCALES));
  TapPoint(journey, 1);
  journey.WaitForPart("QuestDetail");
}

TEST_F(QuestReturns, AnOfferForTheRankThatASkipBringsLeadsToTheShop) {
  static constexpr int SCALES = 102;
  pilot::Journey journey("return-offer", Rich([](sample::Player& me) {
                           me.quests[SCALES].rank = 4;
                           // Rank and experience are set together so that the single skip below is
                           // enough to bring the next rank, and with it the offer.
                           std::tie(me.rank, me.exp) = std::pair(4, 49);
                         }));
  GoHome(journey);
  OpenNode(journey, 2, 2);
  DetailRoad::Skip(journey);
  // The rank's own window may come first. LeaveBy closes it through Dismiss and goes on until the
  // offer's button has stayed.
  LeaveBy(journey, "RankUpResult_Shop/Btn_OK");
  journey.WaitForPart("ShopTop/MainCanvas");
}

TEST_F(QuestReturns, TheTabDoesNotWaitForItsFilm) {
  pilot::Journey journey("return-film", Rich([](sample::Player&) {}));
  GoHome(journey);
  // Held back only once the home screen is there, so the start is not slowed. The first visit to
  // the map and the way back to the tab both happen while the film is missing.
  http::HoldBack("progress_movie", 1000);
  OpenTab(journey);
  OpenMap(journey, 2);
  journey.Back();
  journey.WaitForPart(TAB, 5);
  journey.Wait(1);
  journey.Shot("tab");
  // Does by hand what OpenMap does, because the film has to be released between the tap and the
  // wait for the map.
  journey.Tap(Ticket("MainQuest"));
  http::StopHoldingBack();
  WaitForMap(journey);
  journey.Shot("map");
}

TEST_F(QuestReturns, TheCriticIsAnnouncedAndHisConcertOpens) {
  static constexpr int PAINTED_TILES = 200101;
  // A draw that gives 0 whatever the number of choices makes the outcome of the skip the same in
  // each run, so the critic can be counted on.
  const sample::FixedChance luck([](int) { return 0; });
  pilot::Journey journey("return-critic",
                         Rich([](sample::Player& me) { me.quests[PAINTED_TILES].rank = 4; }));
  GoHome(journey);
  OpenTab(journey);
  // The event's stage is opened through the ticket of the main quest, so its schedule is chosen by
  // hand before the map opens.
  TemporaryData::Get()->m_SelectEventSchedule = 1;
  OpenMap(journey, 200001);
  TapPoint(journey, 1);
  DetailRoad::Skip(journey);
  LeaveBy(journey, "QuestSkip/UICanvas/Window/Btn_OK");
  journey.WaitForPart(DIALOG_OK);
  journey.Wait(1);
  journey.Shot("question");
  journey.Tap(DIALOG_OK);
  TapWhenIn(journey, Editor("CancelButton"));
  // The skip was at area 1. Accepting the question has moved the selection to the critic's area 3,
  // and leaving the editor must not move it back.
  EXPECT_EQ(UserData::Get()->m_SelectArea, 3);
  WaitForMap(journey);
  journey.Shot("map");
  EXPECT_TRUE(IsShown(Point(3) + "/Button/Normal/VisitIcon"));
  journey.Tap("BottomMiddle/CardButton");
  journey.WaitForPart("QuestButton/Button/Visit");  // every tab's own screen tells of him
}

TEST_F(QuestReturns, TheLastNodeOfAStageLeadsToTheNextStage) {
  pilot::Journey journey("return-stage", Rich([](sample::Player& me) {
                           // Quest 102 is area 2 of stage 2, so 104 is the node opened below.
                           // Without its record the concert is a first clear, which is what leads
                           // on to another stage.
                           for (const int quest : {104, 201, 228}) me.quests.erase(quest);
                         }));
  GoHome(journey);
  OpenNode(journey, 2, 4);
  DetailRoad::StartConcert(journey);
  // The change of the selected stage ends the loop, not a certain screen, as the number of stories
  // and questions on the way is not fixed. After 400 tries it gives up, and the checks below tell
  // of it.
  for (int tries = 0; tries < 400 && UserData::Get()->m_SelectStage == 2; ++tries) {
    journey.Wait(1);
    if (IsShown(DIALOG_OK)) {
      journey.Tap(DIALOG_OK);  // a first hearing asks before it is skipped
    } else if (!AnswerStory(journey) && !Agree(journey) && IsShown("ConcertResult")) {
      // Reached only when no story and no question was answered in this second, so Back goes to
      // the result and not to a window above it.
      journey.Back();
    }
  }
  WaitForMap(journey);
  journey.Shot("next");
  EXPECT_EQ(UserData::Get()->m_SelectStage, 3);
  TapPoint(journey, 1);
  DetailRoad::GoToEditor(journey);
}

TEST_F(QuestReturns, ALocalBattleUsesUpTheFreeRunOfTheDay) {
  pilot::Journey journey("return-local", Start("rich"));
  GoHome(journey);
  OpenTab(journey);
  const UserData& user = *UserData::Get();
  // The stamina is copied before the battle, while `user` is a reference and shows the later
  // values.
  const int stop = user.m_PickupStageID.at(0), lp = user.stamina;
  // The last argument picks the piece of a day on which the stop is featured; with false, as
  // further down, it is the one of other days.
  const Row<MMainQuestArea::One> node = Nodes().GetStageArea(stop, 1, true);
  // Set before the battle, because the run is what fetches the piece's harmony data that is
  // checked afterwards.
  UserData::Get()->config.enable_harmony_make = true;
  journey.Tap(Ticket("LocalQuest"));
  journey.Wait(3);
  journey.Tap(Format("Stage{0}/Button", stop));
  journey.Wait(3);
  journey.Tap(RowWith(AREAS, node->name));
  PlayBattle(journey, ENCORE);
  const auto missing = [](const Row<MMainQuestArea::One>& one) {
    return assets::MissingBytes(
        Address::Label::HarmonyMake(MasterData::Get()->mMainQuestBgm->Get(one->bgm)->hms_id));
  };
  EXPECT_EQ(missing(node), 0);
  // The counterpart to the zero above: without it, a count that is 0 for whatever piece is asked
  // would pass too.
  EXPECT_GT(missing(Nodes().GetStageArea(stop, 1, false)), 0) << "on other days another piece is played";
  journey.WaitForPart(DetailRoad::Ticket("NextButton"));
  Settle(journey, 3);
  journey.Shot("again");
  // The first run was free, so nothing may be missing. More than before is allowed, as stamina can
  // grow in the meantime.
  EXPECT_GE(user.stamina, lp);
  // The encore has its price again: with 50 left and a fare of 8 the ticket reads "42".
  EXPECT_EQ(TextOf(DetailRoad::Ticket("Cost/txt_Num_2")), Format("{0}", user.stamina - node->stamina));
  journey.Tap(DetailRoad::Ticket("CancelButton"));
  journey.Wait(2);
  journey.Shot("stop");
  EXPECT_EQ(TextOf(RowWith(AREAS, node->name) + "/Button/Legend/Last"), "2");
  // Marks the stop's areas as played in the game's own data, without playing them. The sign of a
  // free run must then be gone from the stop in the list one step back.
  for (const auto& other : Nodes().GetStageAreaList(stop, true)) UserData::Get()->PlayPickup(other->quest_id);
  journey.Back();
  journey.Wait(2);
  EXPECT_FALSE(IsShown(Format("Stage{0}/Button/Button/FreeLp", stop)));
  journey.Back();
  TapWhenIn(journey, Ticket("MainQuest"));
}

TEST_F(QuestReturns, AStoryChosenAfterALocalBattleBeginsUnderOneCover) {
  constexpr char NEWS[] = "StoryUnlock/UICanvas/RectMask/OpenStoryDialog/window_011";
  pilot::Journey journey("return-local-story", Start("rich"));
  GoHome(journey);
  OpenTab(journey);
  const int stop = UserData::Get()->m_PickupStageID.at(0);
  journey.Tap(Ticket("LocalQuest"));
  journey.Wait(3);
  journey.Tap(Format("Stage{0}/Button", stop));
  journey.Wait(3);
  journey.Tap(RowWith(AREAS, Nodes().GetStageArea(stop, 1, true)->name));
  GoToLastPage(journey);
  // Released by hand while the result's last page is still up, so that the news of the story comes
  // on the way out of it.
  UserData::Get()->AddReleaseElement(UserData::ReleaseCategory::CARD_STORY, 13001);
  for (int tries = 0; tries < 60 && !IsShown(NEWS); ++tries) {
    journey.Wait(1);
    // Looks for the news again after the wait, since Agree or Back could otherwise answer the very
    // window that is awaited.
    if (!IsShown(NEWS) && !Agree(journey)) Dismiss(journey);
  }
  journey.Wait(1);
  journey.Tap(RowWith(std::string(NEWS) + "/ScrollV/ScrollV/Scroll/Content", "閱讀"));
  // The cover must be down before the watch below begins, or the uncovered list would count as a
  // gap at once.
  journey.WaitFor("the cover", [] { return Root::Get()->IsFade(); });
  bool isLit = false;
  journey.WaitFor(
      "the story",
      [&] {
        // One uncovered look is enough and is not forgotten: covered, clear, covered, story still
        // gives true. It is noted before the story is looked for, so the look that finds the story
        // counts as well.
        isLit |= !Root::Get()->IsFade();
        return scenes::FindAnywhere("SubEvent");
      },
      30);
  EXPECT_FALSE(isLit) << "the stop shows in between";
  journey.WaitForPart("Menu/SkipButton/button", 30);
  journey.Wait(1);
  journey.Tap("Menu/SkipButton/button");
  journey.Wait(0.5);
  journey.Tap("SkipDialog/Window/OK");
  journey.WaitFor("its end", [] { return !scenes::FindAnywhere("SubEvent"); }, 30);
  Settle(journey, 3);
  journey.Shot("stop");
  EXPECT_TRUE(Sound::Get()->IsPlayingBgm());
  EXPECT_FALSE(Root::Get()->IsFade());
  EXPECT_TRUE(IsShown(AREAS));
}

TEST_F(QuestReturns, RecoveredLpPayTheStartAndARefusalLeadsBackToTheTab) {
  pilot::Journey journey("return-lp", Rich([](sample::Player& me) {
                           me.lp = 0;
                           me.passes.clear();
                         }));
  GoHome(journey);
  OpenNode(journey, 3, 1);
  TapWhenIn(journey, DetailRoad::Ticket("NextButton"));
  TapWhenIn(journey, "Node_List_LPRecovery/Node_LPRecovery_2/Btn_LPRecovery");
  TapWhenIn(journey, "LPRecoverySelect_Dialog/window_011/Btn_OK");
  TapWhenIn(journey, "LPRecovery_Complete/Btn_OK");
  journey.Wait(1.5);
  // The text is what would be left after paying. With 0 LP and a fare of 8 it would be "-8", so a
  // leading minus means that the recovery has not reached the ticket.
  EXPECT_FALSE(TextOf(DetailRoad::Ticket("Cost/txt_Num_2")).starts_with("-"));
  DetailRoad::GoToEditor(journey);

  // Empties only the server's side. The game still believes that she can pay and sends the start,
  // which the server then refuses.
  WithPlayer([](sample::Player& me) { me.lp = 0; });
  journey.Tap(Editor("StartButton"));
  Settle(journey, 4);
  EXPECT_FALSE(IsShown("MainQuestTop"));
  // The refused start must not leave a performance open on the server.
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.performance.quest, 0); });
  journey.Shot("refused");
  // This works from the tab alone, so it also proves that she has landed there.
  OpenMap(journey, 3);
}

// Whatever she opens from the place to which a refused start has sent her leads back there first.
TEST_F(QuestReturns, ARefusalEndsTheWayThatAMissionHasChosen) {
  using To = MMission::Transition;
  // For each mission: the node that is played, and what is tapped on the place to which the
  // refusal has sent her.
  const struct {
    int mission;
    std::string node, next;
  } ways[] = {{To::MAIN_QUEST, Point(1), Ticket("MainQuest")},
              {To::LOCAL_QUEST_MITO, std::string(AREAS) + "/Area", "StageWindow/Scroll"},
              {To::EVENT_NORMAL, Point(1), "EventTop/Right/QuestButton"}};
  pilot::Journey journey("return-mission", Start("rich"));
  GoHome(journey);
  for (const auto& way : ways) {
    SCOPED_TRACE(way.mission);
    // Sets both sides to the same 50, as the way before has left the server at 0.
    WithPlayer([](sample::Player& me) { UserData::Get()->stamina = me.lp = 50; });
    constexpr int FIVE_PLAYS = 60000002;  // at the festival
    // The jump itself is told only the kind of transition, so the data of a festival mission is
    // handed over beforehand.
    if (way.mission == To::EVENT_NORMAL)
      JumpData::MissionData(MasterData::Get()->mMission->Get(FIVE_PLAYS), 0);
    JumpData::MissionJump(way.mission);
    journey.Tap("BottomMiddle/QuestButton");
    Settle(journey, 6);
    journey.Tap(way.node);
    DetailRoad::GoToEditor(journey);
    WithPlayer([](sample::Player& me) { me.lp = 0; });
    journey.Tap(Editor("StartButton"));
    Settle(journey, 4);
    journey.Tap(way.next);
    Settle(journey, 4);
    journey.Back();
    Settle(journey, 3);
    journey.Shot(Format("{0}", way.mission));
    // The first Back only undoes the step taken after the refusal. The missions come with the
    // second one.
    EXPECT_FALSE(IsShown("MissionWindow"));
    journey.Back();
    journey.WaitForPart("MissionWindow");
    journey.Wait(1);
    // Closes the missions, so that the next way begins at the home screen too.
    journey.Back();
    journey.Wait(1);
  }
}

TEST_F(QuestReturns, TheEditorsSideRoomsLeadBackToIt) {
  constexpr char GUESTS[] = "SupportUserList/UICanvas/SafeArea/Window/";
  pilot::Journey journey("return-editor", Start("rich"));
  GoHome(journey);
  OpenNode(journey, 3, 1);
  // Read on the detail, before the editor opens. The same title must stand again once the shop and
  // the closet are closed.
  const std::string title = TextOf("TitleBase/TextMask/Text");
  DetailRoad::GoToEditor(journey);
  // Expects the screen to be on its way already and closes it with one Back. Nested screens are
  // therefore visited from the inside out, such as the card first and then the list it was opened
  // from.
  const auto visit = [&](const char* screen) {
    journey.WaitForPart(screen);
    Settle(journey);
    journey.Shot(screen);
    journey.Back();
    journey.Wait(2);
    EXPECT_FALSE(IsShown(screen)) << screen;
  };
  for (const int seat : {1, 6}) {
    journey.Hold(Seat(seat), 1.3);
    visit("CardDetail");
  }
  journey.Tap(Seat(6));
  TapWhenIn(journey, std::string(GUESTS) + "UpdateButton");
  journey.Wait(1);
  // One request for opening the list and one for its update button.
  EXPECT_EQ(m_World.RequestCount("prot=20803"), 2);
  journey.Hold(std::string(GUESTS) + "ScrollWindow/ScrollV", 1.3, {0.5f, 0.85f});
  visit("CardDetail");
  visit("SupportUserList");
  journey.Tap(Editor("Tools/ClosetButton"));
  TapWhenIn(journey, "CharaChange_1/Heroine/Change");
  TapWhenIn(journey, "ClosetWindow/window_001/Btn_Trade");
  visit("TradeShop");
  visit("ClosetWindow");
  EXPECT_EQ(TextOf("TitleBase/TextMask/Text"), title);
  journey.Tap("CharaChange_1/Member1/Change");
  visit("ChangeCostumeWindow");
  journey.Tap(Editor("ArrowR"));
  TapWhenIn(journey, Editor("ArrowL"));
  journey.Wait(1);
  journey.Shot("costumes");
  journey.Tap(Editor("CardEditButton"));
  journey.TapAt(pointer::Position());  // a double click is no start
  TapWhenIn(journey, Editor("Tools/ClosetButton"));
  journey.Wait(1);
  journey.Back();  // to the cards, too
  DetailRoad::Depart(journey, Editor("StartButton"));
}

TEST_F(QuestReturns, FaresForTheFirstClearAndForSomeRunsStandBesideTheFullOne) {
  constexpr int COUNTED = 1, FIRST_CLEAR = 2;
  pilot::Journey journey("return-fares", Rich([](sample::Player& me) {
                           // In stage 1 the quest's number is the area's, so areas 1 to 3 stay
                           // cleared and 4 is the first that is not. That is why 4 shows the first
                           // clear's fare and 3 does not.
                           std::erase_if(me.quests, [](const auto& quest) { return quest.first >= 4; });
                         }));
  GoHome(journey);
  OpenTab(journey);
  UserData& user = *UserData::Get();
  const auto shows = [](int area, const char* offer) {
    return IsShown(Format("{0}/Button/Normal/{1}", Point(area), offer));
  };
  user.generalCampaignLists.at(0).param4 = FIRST_CLEAR;
  OpenMap(journey, 1);
  journey.Shot("first");
  EXPECT_TRUE(shows(4, "Lp_First"));
  EXPECT_FALSE(shows(3, "Lp_First"));
  // The map is left and opened anew, as the changed campaign has to be there when its points are
  // built.
  journey.Back();
  journey.Wait(2);

  user.generalCampaignLists.at(0).param4 = COUNTED;
  // Pairs of a quest and a number of runs: 0 gives no sign, 3 gives the first and 12 the second.
  user.generalCampaignQuestLists = {{2, 0}, {3, 3}, {4, 12}};
  OpenMap(journey, 1);
  journey.Shot("counted");
  EXPECT_FALSE(shows(2, "Lp_Limit_1"));
  EXPECT_TRUE(shows(3, "Lp_Limit_1"));
  EXPECT_TRUE(shows(4, "Lp_Limit_2"));
  EXPECT_EQ(TextOf(Point(3) + "/Button/Normal/Lp/LpText"), Format("{0}", Nodes().Get(3)->stamina));
}

struct Errand {
  int mission, lastStage;
  const char* part;  // where it leads
  // With 0 the selected stage is not checked.
  int stage = 0;     // that is selected then
};

class MissionErrands : public QuestReturns, public testing::WithParamInterface<Errand> {};

TEST_P(MissionErrands, LeadToTheirPlaceAndBackToTheMissions) {
  constexpr int WITHOUT_STREETS = 3;  // a stage, as long as this test lasts
  const Errand errand = GetParam();
  pilot::Journey journey(Format("errand-{0}-{1}", errand.mission, errand.lastStage), Start("rich"));
  GoHome(journey);
  // Taking the stage's walks out of its chapter leaves it without streets, so an errand to a walk
  // has to choose another stage.
  for (const auto& half : MasterData::Get()->mWalkMap->GetChapterList(WITHOUT_STREETS))
    const_cast<MWalkMapInit::One&>(*half).chapter = 0;
  UserData::Get()->m_LastStage = errand.lastStage;
  journey.Tap("BottomMiddle/QuestButton");
  // Given after the tap on the quest button, so the errand meets a change of screen that is
  // already under way.
  JumpData::MissionData(MasterData::Get()->mMission->Get(errand.mission), -1);
  AgreeUntil(journey, errand.part);
  Settle(journey, 4);
  journey.Shot("there");
  if (errand.stage > 0) EXPECT_EQ(UserData::Get()->m_SelectStage, errand.stage);
  journey.Back();
  AgreeUntil(journey, "MissionWindow");
}

// The last two are one mission from different places: from stage 3, which has no streets here, it
// leads to stage 2, and from 1001 to stage 1.
INSTANTIATE_TEST_SUITE_P(
    Missions, MissionErrands,
    testing::Values(Errand{10000005, 2, "MainQuestTop", 1001}, Errand{10000004, 1, "MainQuestMap"},
                    Errand{10000008, 1, "AreaWindow/Title"}, Errand{30000003, 1, "TradeShop"},
                    Errand{50000003, 3, "WalkScene", 2}, Errand{50000003, 1001, "WalkScene", 1}));

}  // namespace
}  // namespace game
