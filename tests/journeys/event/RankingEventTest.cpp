/*
 * Plays the event hub through a running game that talks to a sample server, mostly by taps. A test
 * sets up the server's player, goes to the home screen, enters the hub by the quest tab, a banner
 * or a mission, and compares the labels with what the two sides hold: UserData and MasterData in
 * the game, the sample::Player behind WithPlayer on the server. Either side can be changed alone,
 * which is how a fresh answer is told from a remembered one. Where a test needs another schedule
 * or story, it alters the loaded MasterData before the step that reads it.
 */
#include "game/assets/Sound.h"
#include "game/event/data/MEventDuet.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/MasterData.h"
#include "game/mission/data/MMission.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/util/Clocks.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Stories.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/event/EventVisit.h"
#include "tests/journeys/quest/DetailVisit.h"

namespace game {
namespace {

class RankingEventTest : public EventVisit {
 protected:
  static constexpr char BANNER[] = "EventBanner/Mask";
  static constexpr char CHOICE[] = "SelectRewardCardDialog/window";
  static constexpr char TALE[] = "SubEvent/Camera/BaseCamera";
  static constexpr char TALE_REWARD[] = "StoryRewardDialog/UICanvas/Safe/SingleGet_Reward1/window_001/Btn_OK";
  static constexpr char GIFTS[] =
      "CharaGiftDialog/UICanvas/BG/Charagift/window_001/ScrollV/ScrollV/Scroll/Content";
  // Twenty-two whole days after FIRST_DAY, so the second day of the fourth week in a season of 28
  // days.
  static constexpr std::int64_t WEEK_FOUR = FIRST_DAY + 22 * Date::DAY;

  // Holds for runs whose panel is the plain PointTicket. Runs with a box or without standings show
  // PointTicket_boxgacha or PointTicket_noRanking instead, and their tests spell out those paths.
  static std::string Panel(const std::string& part) { return Hub("Right/PointTicket/" + part); }
  static std::string Seasons(const std::string& part) { return "Event_Ranking_season/" + part; }
  // The fixed pause lets a window open or close but proves nothing about it. Where a whole screen
  // has to load, wait for one of its parts instead. Without a name for the shot, no picture is
  // taken.
  static void Press(pilot::Journey& journey, const std::string& part, const std::string& shot = "") {
    journey.Tap(part);
    journey.Wait(1.5);
    if (!shot.empty()) journey.Shot(shot);
  }
  static void Leave(pilot::Journey& journey) {
    journey.Back();
    journey.Wait(2);
  }
  // A running total since the world began, so compare two readings and not the number itself.
  int ListCalls() { return m_World.RequestCount(std::to_string(sample::Prot::Event_GetEventRankingList)); }

  // Through whatever follows a performance, until the map is back. Counts the reports of the event.
  static int CollectResults(pilot::Journey& journey) {
    int reports = 0;
    // Ends after four calm rounds in a row, six seconds in all, since the next window may be slow
    // to come. A busy round sets quiet to -1, which the loop's step makes 0, so the four are
    // counted afresh.
    for (int tries = 0, quiet = 0; quiet < 4; ++tries, ++quiet) {
      // Gives up after some 200 rounds, about five minutes, so that a window which nothing here
      // can close fails the test instead of hanging it.
      if (tries > 200) journey.Fail("the results do not end");
      journey.Wait(1.5);
      const Ref<Node> report = scenes::FindAnywhere("EventRewardDialog/UICanvas");
      if (report) {
        journey.Shot("report");
        // The count may be missing or hidden in a report, which is no error. Where it is shown, it
        // must not announce a gain of nothing.
        if (const Ref<Node> count = report->Find("Ticket/txt_Num"); count && count->ActiveInTree())
          EXPECT_NE(count->Get<Label>()->Text(), "×0");
        // The report has to be gone by the next round, 1.5 seconds later, or it would be counted a
        // second time.
        journey.Back();
        ++reports;
      } else if (IsShown(DIALOG_OK)) {
        journey.Tap(DIALOG_OK);  // a first hearing asks before it is skipped
      } else if (!AnswerStory(journey) && !Agree(journey)) {
        // One tap a round at most, and the first part that shows wins. The next round then looks
        // at the screen afresh, as a tap may have changed all of it.
        for (const char* part :
             {"RankUP_Dialog/Btn_OK", "FriendApplicationDialog/Btn_Cancel", "QuestSkip/UICanvas/Fore",
              "QuestSkip/UICanvas/Window/Btn_OK", "ConcertResult/UICanvas/Page1/NextButton"}) {
          if (!IsShown(part)) continue;
          journey.Tap(part);
          break;
        }
      }
      // Closing a small window over the map does not restart the count by itself. A report does,
      // and so does a detail window, a concert, or a screen without the belt, because more may
      // follow from those.
      if (report || scenes::FindAnywhere("QuestDetail") || scenes::FindAnywhere("Concert") || !IsShown(BELT))
        quiet = -1;
    }
    return reports;
  }
};

// With 1,860 points she stands between two rewards: the one at 1,500 is marked as received and the
// one at 2,500 comes next.
TEST_F(RankingEventTest, TheHubLeadsToRewardsTotalAndStories) {
  pilot::Journey journey("event-hub", StartWithTiles(1860));
  GoHome(journey);
  OpenHub(journey, FESTIVAL);
  journey.Shot("hub");
  ExpectPictures("RankingEventTop/UICanvas");
  ExpectPictures("CharaCanvas/Chara/Cards/Card1/Chara");
  EXPECT_EQ(TextOf(Panel("Point/Total")), "1,860");
  EXPECT_EQ(TextOf(Panel("NextReward/Point")), "2,500Pt");

  Press(journey, Panel("Buttons/RewardButton"), "rewards");
  EXPECT_TRUE(IsShown(RowWith("Lists/Point/ScrollV/Scroll/Content", "1,500Pt") + "/Icon/Get"));
  ExpectPictures("EventPointRewardDialog");
  EXPECT_FALSE(IsShown("Lists/Ranking")) << "one list at a time";
  Press(journey, "Tabs/Tab_1", "places");
  journey.Wait(1.5);
  journey.Shot("second-page");
  Leave(journey);
  Press(journey, Hub("Left/Tools/RewardCardButton"), "card");
  Leave(journey);

  Press(journey, Hub("Left/TotalButton"), "total");
  // The third tree is reached and the fourth is not, which leaves room to see progress below.
  EXPECT_TRUE(IsShown("Tree/Tree_3"));
  EXPECT_FALSE(IsShown("Tree/Tree_4"));
  const std::string total = TextOf("Progress/Total");
  // Raises the tiles ever gathered on the server alone. The game learns of them by the update
  // button, and the new total brings out the fourth tree.
  WithPlayer([](sample::Player& me) { me.items[TILE].ever += 200'000; });
  Press(journey, "Rewards/UpdateButton");
  EXPECT_NE(TextOf("Progress/Total"), total);
  EXPECT_TRUE(IsShown("Tree/Tree_4"));
  Leave(journey);

  journey.Tap(Hub("Right/StoryButton"));
  Settle(journey, 3);
  journey.Shot("stories");
  Leave(journey);
  Press(journey, Panel("Buttons/TradeButton"));
  Settle(journey);
  journey.Shot("trade");
  // Set in the game alone, without a trade. The hub must redraw its panel on return, or it would
  // still show the old number of tiles.
  UserData::Get()->SetItem(TILE, 7);  // what is left after a trade
  Leave(journey);
  journey.Shot("back");
  EXPECT_EQ(TextOf(Panel("Point/Text")), "7");
  journey.Tap(Hub("Right/StoryButton"));
  Settle(journey, 3);
  // The home button is pressed inside the stories, so it has to lead out past the hub that lies
  // between.
  Press(journey, "BottomMiddle/HomeButton");
  journey.WaitForPart(HOME);
}

TEST_F(RankingEventTest, AStoryThatIsLostKeepsNobodyOut) {
  pilot::Journey journey("event-story-lost", Start("done"));
  // Nothing in this test lifts the fault again, so the hub must open later although the story
  // still cannot be loaded.
  m_World.Fail(sample::Fault::DROP, "story_text_40", 1000);
  GoHome(journey);
  // Both visits end at the title, hence HeadForHub, which does not wait for a hub that will not
  // come. The third visit gets in without the story.
  for (int tries = 0; tries < 2; ++tries) {
    HeadForHub(journey, FESTIVAL);
    AgreeUntil(journey, "Safe/Start");
    journey.Tap(TITLE);
    AgreeUntilHome(journey);
  }
  OpenHub(journey, FESTIVAL);
  journey.Shot("hub");
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Stages().Get(200001)->bgm) << "the tab's own comes late";
  WithPlayer([](sample::Player& me) { EXPECT_TRUE(me.event_stories.empty()) << "it is still to be told"; });

  // One that no list holds has been told all the same.
  const_cast<MEventList::One&>(*MasterData::Get()->mEventList->Get(1)).start_story =
      StoryType::SYSTEM * sample::STORY_KIND + 80001;
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  OpenHub(journey, FESTIVAL);
  // The visit before left this set empty because the story was still owed. A story missing from
  // the lists is entered as told, so it cannot hold her up at each visit.
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.event_stories.size(), 1u); });

  // The map has the opening story of its own.
  journey.Tap(Hub("Right/QuestButton"));
  WaitForMap(journey);
  journey.Wait(3);
  TapPoint(journey, 1);
  journey.WaitForPart("QuestDetail");
}

TEST_F(RankingEventTest, StandingsBySeasonAndByBorder) {
  pilot::Journey journey("event-standings", StartWithTiles(1860));
  GoHome(journey);
  OpenHub(journey, FESTIVAL);
  // A remembered page far past the end must not leave the border view empty: the checks below
  // still find its entries.
  UserData::Get()->SetBorderPage(99);  // of a longer list
  Press(journey, Panel("Buttons/RankingButton"), "around-me");
  EXPECT_EQ(TextOf(Seasons("User/Rank")), TextOf(Panel("Rank/Text")) + "名");
  EXPECT_FALSE(IsShown(Seasons("BoderRanking")));
  const Ref<ScrollArea> list =
      scenes::FindAnywhere(Seasons("List/ScrollV/ScrollV/Scroll"))->Get<ScrollArea>();
  // Dragging the list upwards lowers its vertical position. If it stays the same, something lying
  // over the list has caught the touch.
  const float place = list->VerticalPosition();
  journey.Drag(Seasons("List/ScrollV"), {0, 100});
  EXPECT_LT(list->VerticalPosition(), place) << "the words for an empty list lie over it";

  Press(journey, Seasons("Btn_RankingAll"), "border");
  EXPECT_EQ(TextOf(Seasons("BoderRanking/Border_2/Text")), "11名～") << "nobody is 101st";
  EXPECT_FALSE(IsShown(Seasons("BoderRanking/Border_3")));
  Press(journey, Seasons("BoderRanking/Border_1"), "second");
  EXPECT_TRUE(IsShown(Seasons("BoderRanking/Border_3")));
  Press(journey, Seasons("Btn_RankingAll"));

  Press(journey, Seasons("tab_1/Btn_GenaralRanking_Middle"), "season");
  // StartWithTiles books her points under season 2, which is the middle tab. The place in the
  // whole run is shown there, but not under the early season.
  EXPECT_EQ(TextOf(Seasons("User/Rank")), "1名");
  EXPECT_TRUE(IsShown(Seasons("User/WholeRun")));
  Press(journey, Seasons("tab_1/Btn_GenaralRanking_Early"));
  EXPECT_FALSE(IsShown(Seasons("User/WholeRun")));
  Press(journey, Seasons("tab_1/Btn_GenaralRanking_End"), "to-come");
  // The late season has not begun, so its list gives the time of its start in place of names.
  EXPECT_TRUE(TextOf(Seasons("List/Empty")).starts_with("這一場從"));

  // Returning to a tab that was loaded before must be served from memory, with no new request. The
  // reload button then asks the server exactly once.
  const int calls = ListCalls();
  Press(journey, Seasons("tab_1/Btn_GenaralRanking"));
  EXPECT_EQ(ListCalls(), calls);
  Press(journey, Seasons("List/Btn_Reload"));
  EXPECT_EQ(ListCalls(), calls + 1);
  Leave(journey);
  // Leaving the standings puts the border back to 1, although another page was opened before.
  EXPECT_EQ(UserData::Get()->border, 1);
}

TEST_F(RankingEventTest, ARevivalBeginsWithItsStoryAndTheChoiceOfACard) {
  pilot::Journey journey("event-revival", Start("done"), WEEK_FOUR);
  GoHome(journey);
  OpenTab(journey);
  journey.Tap(Ticket("EventQuest"));
  journey.Tap("EventBanner_1/logo");
  AgreeUntil(journey, "SubEvent");
  Settle(journey, 3);
  journey.Shot("hub");
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.event_stories.size(), 1u); });

  // Without a chosen card the quest button leads to the choice and not to the map. Confirming with
  // nothing ticked brings a message, and the belt of the map stays away.
  Press(journey, Hub("Right/QuestButton"));
  Press(journey, CHOICE + std::string("/Btn_OK"), "nothing-ticked");
  Press(journey, DIALOG_OK);
  EXPECT_FALSE(IsShown(BELT));

  Press(journey, Hub("Left/Tools/RewardCardButton"));
  Press(journey, CHOICE + std::string("/Card/Check"));
  // A second tick after the first: the later one counts, so the server notes choice 2.
  Press(journey, CHOICE + std::string("/Card_1/Check"), "ticked");
  Press(journey, CHOICE + std::string("/Btn_OK"), "chosen");
  Press(journey, "ConfirmRewardCardDialog/window/Btn_OK", "both");
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.events[REVIVAL].choice, 2); });

  // Once the server has a point reward on record for this event, the choice is fixed. Ticking the
  // first card again is answered by a dialog, and 2 remains.
  WithPlayer([](sample::Player& me) { me.events[REVIVAL].point_rewards.insert(508); });
  Press(journey, "window_1/Btn_OK");
  Press(journey, CHOICE + std::string("/Card/Check"));
  Press(journey, CHOICE + std::string("/Btn_OK"), "too-late");
  Press(journey, DIALOG_OK);
  EXPECT_EQ(UserData::Get()->GetSelectedEventRewardChoice(REVIVAL), 2);

  // The game forgets the choice here while the server keeps it, so the 2 found after coming back
  // was fetched anew.
  UserData::Get()->ResetSelectedEventRewardChoice();  // as a restart does
  Leave(journey);
  journey.Tap(Ticket("EventQuest"));
  journey.Tap("EventBanner_1/logo");
  WaitForHub(journey);
  EXPECT_EQ(UserData::Get()->GetSelectedEventRewardChoice(REVIVAL), 2) << "she is not asked again";
}

TEST_F(RankingEventTest, AQuestAndAConcertBringPointsRewardsAndABetterPlace) {
  pilot::Journey journey("event-points", StartWithTiles(50));
  // Quest 200101 is already mastered, so it can be played by skip ticket, while 200103 is made new
  // for a real concert. The experience of 59 lets these two performances raise her rank, which the
  // last check expects.
  WithPlayer([](sample::Player& me) {
    me.quests[200101].rank = 4;
    me.quests.erase(200103);
    me.critics.concerts[200001].returns = pilot::Journey::START + Date::HOUR;  // nobody asks her to go on
    for (auto& [slot, card] : me.cards) card.level = 20;
    me.exp = 59;
  });
  GoHome(journey);
  const int rank = UserData::Get()->playerLv;
  Press(journey, "EventBanner/swipe/btn_swipe_r");  // past the latest event
  journey.Tap(BANNER);
  WaitForHub(journey);
  // Place and next reward are read before playing, as the end of the test compares them with the
  // new ones.
  const int place = std::stoi(TextOf(Panel("Rank/Text")));
  const std::string reward = TextOf(Panel("NextReward/Point"));
  journey.Tap(Hub("Right/StoryButton"));
  Settle(journey, 3);
  Leave(journey);
  UserData::Get()->m_LastEventStage = 200001;
  journey.Tap(Hub("Right/QuestButton"));
  WaitForMap(journey);
  journey.Shot("map");
  EXPECT_TRUE(IsShown("BottomMiddle/QuestButton/Button/Normal/OnButton"));
  TapPoint(journey, 1);
  // With a skip ticket added, the start button asks about tickets instead of beginning a concert.
  DetailRoad::TapWhenIn(journey, DetailRoad::Ticket("Skip/Ticket/PlusButton"));
  DetailRoad::GoToEditor(journey);
  journey.Tap(DetailRoad::Editor("StartButton"));
  DetailRoad::TapWhenIn(journey, "skipticket/Btn_OK");
  EXPECT_GE(CollectResults(journey), 2) << "tickets and a reward";

  TapPoint(journey, 3);
  DetailRoad::StartConcert(journey);
  EXPECT_GE(CollectResults(journey), 2) << "points and a reward";
  EXPECT_EQ(UserData::Get()->m_SelectStage, 200001) << "the next number is another event's";
  EXPECT_EQ(TextOf("EventUI/PointTicket/Point/Text"), std::to_string(UserData::Get()->HaveItemNum(TILE)));
  Leave(journey);
  WaitForHub(journey);
  journey.Shot("hub");
  EXPECT_NE(TextOf(Panel("NextReward/Point")), reward);
  // std::stoi stops at a comma and would read "1,250" as 1. Starting from 50 tiles keeps the total
  // short enough to be read whole.
  EXPECT_GE(std::stoi(TextOf(Panel("Point/Total"))), 250);
  // A better place is a smaller number.
  EXPECT_LT(std::stoi(TextOf(Panel("Rank/Text"))), place);
  Leave(journey);
  journey.Shot("home");
  EXPECT_GT(std::stoi(TextOf("btn_rank/rank_base/txt_rank")), rank);
}

TEST_F(RankingEventTest, AnEventThatIsOverKeepsItsBoxAndItsStandings) {
  pilot::Journey journey("event-box", StartWithTiles(0));
  GoHome(journey);
  OpenHub(journey, LOST_PROPERTY);
  journey.Shot("hub");
  const Ref<RawImage> card = scenes::FindAnywhere("CharaCanvas/Chara/Cards/Card1/Chara")->Get<RawImage>();
  EXPECT_TRUE(IsShown("CharaCanvas/Chara/StoryBG") || card->GetTexture()) << "its place, or its card";
  EXPECT_TRUE(IsShown("PointTicket_boxgacha/BoxPrize"));
  // The run is over, so the quest button gives a message and she stays in the hub.
  Press(journey, Hub("Right/QuestButton"));
  Press(journey, DIALOG_OK);
  Press(journey, "PointTicket_boxgacha/Buttons/RankingButton", "without-a-place");
  EXPECT_EQ(TextOf("Event_Ranking/List/Empty"), "") << "she sees the end of the list";
  Press(journey, "Event_Ranking/tab_1/Btn_GenaralRanking", "standings");
  Leave(journey);
  journey.Tap("PointTicket_boxgacha/Buttons/BoxButton");
  journey.WaitForPart("BoxGachaTop");
  Settle(journey);
  Leave(journey);
  Press(journey, "PointTicket_boxgacha/Buttons/RewardButton", "rewards");
  Leave(journey);

  // A run without standings and without a goal has its box, too.
  auto& run = const_cast<MEventSchedule::One&>(*MasterData::Get()->mEventSchedule->Get(LOST_PROPERTY));
  // Altered in the loaded table, which the hub reads when it is opened anew. That is why the way
  // leads home first and the panel is then PointTicket_noRanking.
  run.exist_ranking = false;
  run.specialsite_target = 0;
  // Emptied so that the remaining total checked at the end must come from the box opened below and
  // not from the first visit.
  UserData::Get()->m_BoxGachaEventState.Reset();
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  OpenHub(journey, LOST_PROPERTY);
  journey.Shot("without-standings");
  journey.Tap("PointTicket_noRanking/Buttons/BoxButton");
  journey.WaitForPart("BoxGachaTop");
  Settle(journey);
  journey.Shot("box");
  EXPECT_GT(UserData::Get()->m_BoxGachaEventState.Remain_total, 0);
}

TEST_F(RankingEventTest, TheHomeBannerOpensALaterRunWhichEndsInMidVisit) {
  constexpr int LATER_RUN = 44;
  pilot::Journey journey("event-later-run", StartWithTiles(0), WEEK_FOUR);
  GoHome(journey);
  const auto run = std::make_shared<MEventSchedule::One>(*MasterData::Get()->mEventSchedule->Get(DUET));
  // Replaces the whole table by a single run that ends sixty seconds from now. Its id 44 differs
  // from its event id 4, whereas the other tests use one number for both, so mixing up the two
  // shows here.
  MasterData::Get()->mEventSchedule = MEventSchedule::Create(
      Format("id,event_id,name,event_start,event_end,reward_end\n{0},{1},again,{2},{3},{4}\n", LATER_RUN,
             DUET, run->event_start.ToFormattedString(), (Util::JapaneseDate() + 60).ToFormattedString(),
             run->reward_end.ToFormattedString()));
  // Leaving the home screen and coming back lets its banner follow the new table.
  Press(journey, "BottomMiddle/MenuButton");
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  journey.Shot("home");
  journey.Tap(BANNER);
  WaitForHub(journey);
  journey.Shot("hub");
  EXPECT_EQ(TemporaryData::Get()->m_SelectEventSchedule, LATER_RUN);
  EXPECT_TRUE(IsShown(Hub("Left/Tools/DuetButton")));

  // The steps since the table was made have taken time too, so sixty seconds more are surely past
  // the end.
  journey.Wait(60);
  Press(journey, Hub("Right/QuestButton"), "over");
  Press(journey, DIALOG_OK);
  Leave(journey);
  // Leaving a run that has ended goes straight home and must not keep the hub loaded.
  EXPECT_FALSE(scenes::FindAnywhere("RankingEventTop"));
  EXPECT_TRUE(IsShown(HOME));
}

TEST_F(RankingEventTest, ASeasonEndsWhileTheGameIsOpen) {
  constexpr std::int64_t END = FIRST_DAY + 28 * Date::DAY - 3 * Date::HOUR;  // at five
  pilot::Journey journey("event-next-season", StartWithTiles(1860), END - 60);
  GoHome(journey);
  // Copied as a value, since entering again after the change of season brings a new schedule.
  const Date last = MasterData::Get()->mEventSchedule->Get(FESTIVAL)->event_start;
  // Going home must take less than the minute left, or the season would have changed before the
  // test could watch it.
  ASSERT_LT(clock::UnixSeconds(), END);
  journey.WaitFor("five o'clock", [] { return clock::UnixSeconds() > END; }, 60);
  // The first step after the change sends her back to the title. Entering again loads a schedule
  // that starts 28 days later.
  journey.Tap("BottomMiddle/QuestButton");
  AgreeUntil(journey, "Safe/Start");
  journey.Tap(TITLE);
  AgreeUntilHome(journey);
  journey.Shot("home");
  EXPECT_EQ(MasterData::Get()->mEventSchedule->Get(FESTIVAL)->event_start, last + 28 * Date::DAY);
  OpenHub(journey, FESTIVAL);
  journey.Shot("hub");
  // The 1,860 points belong to the season that ended. The new one begins at nothing, and a present
  // with the festival's comment has arrived for the old one.
  EXPECT_EQ(TextOf(Panel("Point/Total")), "0");
  WithPlayer([](sample::Player& me) {
    EXPECT_TRUE(std::ranges::any_of(
        me.presents, [](const auto& one) { return one.second.comment.starts_with("千瓦祭第"); }));
  });
}

TEST_F(RankingEventTest, TheHubOfADuetLeadsToItsPicker) {
  MayLack({"nowhere.html"});
  pilot::Journey journey("event-duet", StartWithTiles(0), WEEK_FOUR);
  GoHome(journey);
  auto& run = const_cast<MEventSchedule::One&>(*MasterData::Get()->mEventSchedule->Get(DUET));
  run.banner_name = "banner/sc_ban_0004";
  // Emptied so that what it holds afterwards was agreed to on the way into this hub.
  m_Agreed.clear();
  OpenHub(journey, DUET);
  EXPECT_THAT(m_Agreed, testing::Contains(testing::StartsWith("HowToPlay2"))) << "no story opens this event";
  WithPlayer([](sample::Player& me) {
    EXPECT_EQ(me.guides[Tutorial::EVENT(DUET)], Tutorial::OneTimeStep::END) << "explained once";
  });
  journey.Tap(Hub("Left/Tools/DuetButton"));
  journey.WaitForPart("StoryCharaSelect");
  journey.Wait(2);
  Agree(journey);
  journey.Wait(1);
  journey.Shot("picker");
  const std::string partners = "StoryCharaSelect/UICanvas/Window/FixScroll/CandidateRow";
  // Both gifts go to the same partner, so the picker must be usable again after the first tale and
  // its reward.
  for (const char* gift : {"雙棒冰", "一雙手套"}) {
    Press(journey, RowWith(partners, "鍾曼"), "gifts");
    Press(journey, RowWith(GIFTS, gift) + "/window_005_a");
    AgreeUntil(journey, TALE);
    journey.Shot("tale");
    AgreeUntil(journey, TALE_REWARD);
    Press(journey, TALE_REWARD);
    journey.Wait(3);
    journey.Shot("told");
  }
  WithPlayer([](sample::Player& me) {
    // Giving takes an item away on both sides, and the game's count must match the server's for
    // each gift of this duet.
    for (const int gift : MasterData::Get()->mEventDuet->Get(DUET)->duet_item_list)
      EXPECT_EQ(UserData::Get()->HaveItemNum(gift), me.items[gift].count) << gift;
  });
  Leave(journey);
  Press(journey, Hub("Right/PointTicket_noRanking/Buttons/RewardButton"), "rewards");
  EXPECT_FALSE(IsShown("Column/Tabs"));
  Leave(journey);

  // The link leads to somebody else's page, which may be gone.
  for (const char* page : {"news_festival.html", "nowhere.html"}) {
    // The link is changed while the hub is open, so the button has to read it when pressed.
    // Whether the page exists or not, closing its window must lead back to the hub.
    run.banner_link = m_World.Address() + "web/" + page;
    Press(journey, Hub("Left/Tools/LinkButton"), page);
    Press(journey, "SimpleWebDialog/UICanvas/dialog_base/basewin/Btn_OK");
    EXPECT_TRUE(IsShown(Hub("Right")));
  }
  journey.Tap(Hub("Right/QuestButton"));
  WaitForMap(journey);
  EXPECT_EQ(UserData::Get()->m_SelectStage, 200004) << "it has no hard twin";
}

TEST_F(RankingEventTest, AMissionLeadsStraightToTheQuests) {
  constexpr int FIVE_PLAYS = 60000002;  // at the festival
  pilot::Journey journey("event-mission", StartWithTiles(0));
  GoHome(journey);
  // Sets the target of the jump, which the tap on the quest tab then follows, as from the list of
  // missions.
  JumpData::MissionData(MasterData::Get()->mMission->Get(FIVE_PLAYS), 0);
  journey.Tap("BottomMiddle/QuestButton");
  WaitForMap(journey);
  journey.Shot("map");
  // The hub need not be visible, just loaded, while the map is in front.
  EXPECT_TRUE(scenes::FindAnywhere("RankingEventTop"));
}

}  // namespace
}  // namespace game
