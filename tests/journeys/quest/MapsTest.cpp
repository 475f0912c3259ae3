/*
 * Plays the quest tab and the maps behind it as a player would, by taps, waits and the back key,
 * and checks what the screen shows against what the client and the sample server hold. A journey
 * starts from a prepared player, WithPlayer edits that player on the server side, and changes to
 * UserData, TemporaryData or master rows act on the running client. Edits that must be loaded with
 * the player therefore come before the title or home screen is reached, while edits that a screen
 * should notice come later. Three fixtures build on one another: common map steps, then a list of
 * nodes for an item, and a follower for the first-run guide.
 */
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/SceneBase.h"
#include "game/master/StrTable.h"
#include "game/player/ClearMapInfo.h"
#include "game/player/JumpData.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/map/ItemQuestList.h"
#include "game/quest/map/LocalQuestTop.h"
#include "game/quest/map/QuestSelect.h"
#include "game/ui/ImageControl.h"
#include "game/util/Objects.h"
#include "sample/server/rules/Stories.h"
#include "tests/journeys/NewDay.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/WideScreen.h"
#include "tests/journeys/quest/DetailVisit.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {
namespace {

class MapsTest : public QuestRoad {
 protected:
  // Ends in a slash because Panel() appends the rest of the path directly. AREAS has none, since
  // RowWith and Look take it whole.
  static constexpr char PANELS[] = "MainQuestTop/UICanvas/SafeArea/Panels/";
  static constexpr char AREAS[] = "AreaWindow/List/ScrollV/Scroll/Content";

  // Has used up the day's runs of the second node at the lighthouse.
  std::function<void()> StartPlayedOut() {
    // Start("done") only makes the starter, so it is called here at once. The edit has to follow
    // it, as it changes the player that the starter has set up.
    return [this] {
      Start("done")();
      WithPlayer([](sample::Player& me) {
        me.quests[1101].cleared = true;
        // The three runs are booked at BEFORE_FIVE, the moment at which the journeys using this
        // also begin. They count as today's until a test moves the clock on by TEN_MINUTES, and
        // then the same node opens again.
        me.quests[1152].plays.Add(3, BEFORE_FIVE);
      });
    };
  }
  // For a node that must answer with a dialog and not with its detail. Agree has to find something
  // to close, and the last second lets the dialog go before the caller taps again.
  static void Refuse(pilot::Journey& journey, const std::string& node) {
    journey.Tap(node);
    Look(journey, "NormalDialog", "played-out");
    EXPECT_TRUE(Agree(journey));
    journey.Wait(1);
  }
  static std::string Panel(const std::string& path) { return PANELS + path; }
  // The two seconds between the part's arrival and the picture let the screen come to rest, so
  // later taps also find it in place.
  static void Look(pilot::Journey& journey, const std::string& part, const std::string& shot) {
    journey.WaitForPart(part);
    journey.Wait(2);
    journey.Shot(shot);
  }
  // A back key pressed while the window is still coming in may be lost, so it is pressed up to
  // five times with a pause on both sides, about 15 seconds in all. Running out of tries is not
  // reported here; the caller's next step has to notice it.
  static void LeaveDetail(pilot::Journey& journey) {
    journey.WaitForPart("QuestDetail");
    for (int tries = 0; tries < 5 && IsShown("QuestDetail"); ++tries) {
      journey.Wait(1.5);
      journey.Back();
      journey.Wait(1.5);
    }
  }
};

TEST_F(MapsTest, TheTabLeadsToTheMapAndANodeToItsDetail) {
  pilot::Journey journey("map-road", Start("done"));
  // Without this entry the player counts as one who has not had the tab explained. Opening the tab
  // must then write END for it on the server, which is checked below.
  WithPlayer([](sample::Player& me) { me.guides.erase(Tutorial::QUEST_SELECT); });
  GoHome(journey);
  OpenTab(journey);
  journey.Shot("tab");
  ExpectPictures("QuestSelect");
  WithPlayer([](sample::Player& me) {
    EXPECT_EQ(me.guides[Tutorial::QUEST_SELECT], Tutorial::OneTimeStep::END) << "explained once";
  });
  EXPECT_TRUE(IsShown(Ticket("EventQuest") + "/Button/Normal/Badge")) << "its story is unread";
  OpenMap(journey, 1);
  journey.Shot("stage-1");
  ExpectPictures("MainQuestTop");
  // The missions are bits, and the lowest one belongs to the first star. A value of 5 (binary 101)
  // expects picture 1 on Rank1, a value of 6 (binary 110) expects picture 0.
  const int stars = UserData::Get()->GetClearMapMission(4);
  EXPECT_EQ(scenes::FindAnywhere(Point(4) + "/Button/Normal/RankLabel/Rank1")->Get<ImageControl>()->m_Index,
            stars & 1);
  TapPoint(journey, 4);
  LeaveDetail(journey);
  EXPECT_EQ(UserData::Get()->m_SelectArea, 4);
  EXPECT_EQ(TextOf("NormalUI/PointInfo/Name"), "燈塔廣場");
  journey.Shot("back");

  // The hard road is still shut for this player. The tab may only explain that, and once the
  // dialog is gone stage 1 must still be the selected one.
  journey.Tap(Panel("Left/Column/Tabs/HardButton"));
  Look(journey, DIALOG, "hard-sealed");
  journey.Tap(DIALOG_OK);
  journey.Wait(1);
  EXPECT_EQ(UserData::Get()->m_SelectStage, 1);
  journey.Tap(Panel("Right/WalkButton"));
  journey.WaitForPart("WalkScene");
  Settle(journey, 3);
  journey.Back();
  WaitForMap(journey);
  journey.Shot("after-a-walk");
  // The map has to put its own stage's music back after the walk, whatever was playing there.
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Stages().Get(1)->bgm);
  journey.Back();
  journey.Wait(2);
  EXPECT_FALSE(IsShown("MainQuestTop"));
  EXPECT_EQ(UserData::Get()->m_LastArea, 4);
  journey.Tap(Ticket("PointShop"));
  journey.WaitForPart("TradeShop");
  journey.Wait(2);
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("MenuTop/UICanvas");
}

TEST_F(MapsTest, AFareThatChangesClosesTheMapUnderOneCover) {
  pilot::Journey journey("map-fare", Start("done"));
  GoHome(journey);
  OpenTab(journey);
  OpenMap(journey, 1);
  // Changes the fare behind the open map's back. No tap follows, so the dialog awaited next has to
  // come from the map itself.
  --TemporaryData::Get()->m_QuestStartLpRate;
  journey.WaitForPart(DIALOG_OK);
  journey.Wait(1);
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("UICanvas/Loading");
  // The group is looked up once and kept, so both waits watch the same cover: first until it is
  // fully opaque, then until the first moment it lets something through.
  const Ref<CanvasGroup> cover = scenes::FindAnywhere("UICanvas/Loading")->Get<CanvasGroup>();
  journey.WaitFor("the cover", [&] { return cover->Alpha() == 1; });
  journey.WaitFor("the tab", [&] { return cover->Alpha() < 1; });
  // This has to be asked right as the cover begins to lift. A map that returned only briefly would
  // be gone again after any further wait.
  EXPECT_FALSE(scenes::FindAnywhere("MainQuestTop")) << "it comes back for a moment";
}

TEST_F(MapsTest, TheHardRoadsStoryGoesOnIntoAConcert) {
  // The server keys a story by its kind times STORY_KIND plus its number, so this is main story
  // 14000. The client is asked for the same story by kind and number separately.
  constexpr std::int64_t STORY = StoryType::MAIN * sample::STORY_KIND + 14000;
  pilot::Journey journey("map-extra-story", Start("rich"));
  WithPlayer([&](sample::Player& me) {
    // Marks 14000, 13000 and 12000 as unread, which gives three stories in a row before the
    // concert.
    for (const int before : {0, 1000, 2000}) me.stories.at(STORY - before).read = false;
  });
  GoHome(journey);
  OpenTab(journey);
  journey.Tap(Ticket("MainQuest"));
  std::set<float> heights;  // of the stories, which come in a row
  for (int tries = 0; tries < 90 && !IsShown("Concert/FrontCanvas"); ++tries) {
    journey.Wait(1);
    if (const Ref<Node> story = scenes::FindAnywhere("SubEvent/Camera"))
      heights.insert(Util::LargestCameraDepth(*story));
    // A story gets the first chance to take the turn. Agree is tried only when there was no story
    // to answer, so one second does not serve both.
    if (!AnswerStory(journey)) Agree(journey);
  }
  // A set is sorted, so its two ends are the lowest and the highest depth seen. If every story
  // were put above the one before it, the gap between them would grow with the row.
  EXPECT_LT(*heights.rbegin() - *heights.begin(), 10) << "they climb past the dialogs";
  journey.WaitForPart("Concert/FrontCanvas");
  journey.Wait(8);
  journey.Shot("concert");
  journey.Tap("SkipButton/button");
  journey.Tap(DIALOG_OK);
  journey.WaitFor("its end", [] { return !scenes::FindAnywhere("Concert/FrontCanvas"); }, 30);
  Settle(journey, 6);
  journey.Shot("map");
  EXPECT_TRUE(Sound::Get()->IsPlayingBgm());
  EXPECT_FALSE(Root::Get()->IsFade());
  WithPlayer([&](sample::Player& me) { EXPECT_TRUE(me.stories.at(STORY).read); });
}

TEST_F(MapsTest, AStoryThatIsLostKeepsNobodyOffTheMap) {
  constexpr int STORY = 5000;
  pilot::Journey journey("map-story-lost", Start("done"));
  WithPlayer(
      [](sample::Player& me) { me.stories.at(StoryType::MAIN * sample::STORY_KIND + STORY).read = false; });
  // The fault is in place before the player gets home, so the story's text is already out of reach
  // at the first visit to the map.
  m_World.Fail(sample::Fault::DROP, "story_text_10", 1000);
  GoHome(journey);
  // Twice the attempt ends at the title and the player comes home again. At the third visit the
  // map has to open although the story is still unread, which is checked after the loop.
  for (int tries = 0; tries < 2; ++tries) {
    OpenTab(journey);
    journey.Tap(Ticket("MainQuest"));
    AgreeUntil(journey, "Safe/Start");
    journey.Tap(TITLE);
    AgreeUntilHome(journey);
  }
  OpenTab(journey);
  OpenMap(journey, 1);
  journey.Shot("map");
  EXPECT_FALSE(UserData::Get()->IsReadStory(StoryType::MAIN, STORY));
  TapPoint(journey, 4);
  journey.WaitForPart("QuestDetail");
}

TEST_F(MapsTest, ChaptersAndTheHardTwin) {
  pilot::Journey journey("map-chapters", [this] {
    Start("rich")();
    WithPlayer([](sample::Player& me) {
      // Makes the explanation of the hard road due again. All stories are marked as read beside
      // it, so that none of them plays in front of that page.
      me.guides.erase(Tutorial::CHANNEL_MAP2_CLEAR);
      for (auto& [id, story] : me.stories) story.read = true;
    });
  });
  GoHome(journey);
  OpenTab(journey);
  // The button opens the map at the last stage visited, so this has to be set before the tap to
  // arrive at stage 2.
  UserData::Get()->m_LastStage = 2;
  journey.Tap(Ticket("MainQuest"));
  Look(journey, "HowToPlay2", "hard-road-opens");
  EXPECT_EQ(TextOf("HowToPlay2/UICanvas/SafeArea/Window/Title/TitleText"), "困難模式");
  WaitForMap(journey);
  journey.Shot("stage-2");
  EXPECT_EQ(TextOf(Panel("Left/Column/BossProgress/Lv/Text")), "1") << "the critic's next visit";
  journey.Tap(Panel("Left/Beside/WorldMapButton"));
  Look(journey, "world_map", "island");
  ExpectPictures("MainQuestMap");
  journey.Tap(RowWith("ScrollWindow/Scroll/Content", "1章　燈塔街"));
  WaitForMap(journey);
  EXPECT_FALSE(IsShown("MainQuestMap"));
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Stages().Get(1)->bgm);
  journey.Tap(Panel("Left/Column/Tabs/HardButton"));
  WaitForMap(journey);
  journey.Shot("hard");
  // 1001 is the hard twin of stage 1. The normal tab must lead back from it to 1, not just to any
  // normal stage.
  EXPECT_EQ(UserData::Get()->m_SelectStage, 1001);
  journey.Tap(Panel("Left/Column/Tabs/NormalButton"));
  WaitForMap(journey);
  EXPECT_EQ(UserData::Get()->m_SelectStage, 1);
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);

  // A hard road that is longer than its list, from the first of its chapters.
  for (const auto& [id, stage] : MasterData::Get()->mMainQuest->GetAll()) {
    // Every event stage is turned into a hard twin of stage 1, only to lengthen the list until it
    // has to scroll. The rows are changed before the tab and the map are opened again.
    if (stage->type != QuestType::Event) continue;
    stage->type = QuestType::Main;
    stage->hard_base_stage = 1;
  }
  OpenTab(journey);
  OpenMap(journey, 1001);
  journey.Tap(Panel("Left/Beside/WorldMapButton"));
  Look(journey, "world_map", "hard-chapters");
  // 1 is the upper end of the scroll range. Coming from the first hard chapter, the window must
  // open at the top however long the list is.
  EXPECT_EQ(scenes::FindAnywhere("ScrollWindow/Scroll")->Get<ScrollArea>()->VerticalPosition(), 1);
  journey.Tap("AddDiaButton");
  journey.WaitForPart("ShopDiaBuyDialog");
  WithPlayer([](sample::Player& me) {
    EXPECT_EQ(me.guides[Tutorial::CHANNEL_MAP2_CLEAR], Tutorial::OneTimeStep::END) << "explained once";
  });
}

TEST_F(MapsTest, WhereTheHardTwinIsClosedItLeadsToTheEndOfTheHardRoad) {
  constexpr int TWIN = 200001, LAST_OF_CHAPTER_TWO = 104;  // a stage of an event, as long as this test lasts
  pilot::Journey journey("map-hard-closed", Start("rich"));
  GoHome(journey);
  // The table hands out const rows, so the cast is what lets the test alter one in place. With
  // type Main and base stage 2 the row becomes the hard twin of chapter two.
  auto& twin = const_cast<MMainQuest::One&>(*Stages().Get(TWIN));
  twin.type = QuestType::Main;
  twin.hard_base_stage = 2;
  // Takes a node of chapter two out of the cleared ones on the client, which keeps the new twin
  // shut. The hard tab then has to offer 1001, and not 200001.
  UserData::Get()->m_ClearMapInfo->m_ClearMap.Remove(LAST_OF_CHAPTER_TWO);
  OpenTab(journey);
  OpenMap(journey, 2);
  journey.Tap(Panel("Left/Column/Tabs/HardButton"));
  Look(journey, DIALOG, "offer");
  journey.Tap(DIALOG_OK);
  WaitForMap(journey);
  journey.Shot("there");
  EXPECT_EQ(UserData::Get()->m_SelectStage, 1001);
  journey.Tap(Panel("Left/Beside/WorldMapButton"));
  Look(journey, "world_map", "chapters");
  // RowWith answers with a text that begins with "no row" when nothing matches, so this checks
  // that the closed chapter is missing from the hard list.
  EXPECT_TRUE(RowWith("ScrollWindow/Scroll/Content", "2章　魚市場").starts_with("no row"));
}

TEST_F(MapsTest, ANodeThatIsPlayedOnceGoesWithItsTap) {
  pilot::Journey journey("map-once", [this] {
    Start("done")();
    WithPlayer([](sample::Player& player) {
      // Nodes 101 and 102 get a copy of the record of quest 1, so that the way to the third node
      // of stage 2 is open while 103 itself stays unplayed.
      for (const int quest : {101, 102}) player.quests[quest] = player.quests[1];
    });
  });
  GoHome(journey);
  OpenTab(journey);
  OpenMap(journey, 2);
  journey.Shot("waiting");
  // Taken before the taps, because the node that goes with its tap must leave the number of fans
  // as it was.
  const int before = UserData::Get()->GetAllFan(2);
  TapPoint(journey, 1);
  LeaveDetail(journey);
  // Points are numbered within their stage, so point 3 of stage 2 is node 103. No detail is
  // awaited here: the tap alone has to clear it and bring the map back.
  TapPoint(journey, 3);
  WaitForMap(journey);
  journey.Shot("gone");
  EXPECT_TRUE(UserData::Get()->IsClearMap(103));
  EXPECT_TRUE(UserData::Get()->IsReadStory(StoryType::MAIN, 102000)) << "its story is told at once";
  EXPECT_EQ(UserData::Get()->GetAllFan(2), before);
  WithPlayer([](sample::Player& me) {
    // Compares the experience the client shows for each piece with the server's own figure, so a
    // reward added twice or not at all on one side would show.
    for (const auto& [piece, exp] : me.pieces) EXPECT_EQ(UserData::Get()->GetBattleBgm(piece)->m_Exp, exp);
  });
  EXPECT_FALSE(IsShown(Point(3)));
  TapPoint(journey, 4);
  journey.WaitForPart("QuestDetail");
}

TEST_F(MapsTest, AFirstClearReleasesTheNextNode) {
  constexpr int BEFORE = 12000, AFTER = 13000;
  pilot::Journey journey("map-clear", [this] {
    Start("rich")();
    WithPlayer([](sample::Player& player) {
      // Leaves only quests 1 and 2, which makes node 3 the next one to play and keeps node 4 off
      // the map until it is cleared.
      std::erase_if(player.quests, [](const auto& quest) { return quest.first >= 3; });
      for (const int story : {BEFORE, AFTER})
        player.stories.erase(StoryType::MAIN * sample::STORY_KIND + story);
    });
  });
  GoHome(journey);
  // Hangs one story before and one after node 3 on the client's row. Both were erased from the
  // player above, so they are due in this run.
  auto& node = const_cast<MMainQuestArea::One&>(*Nodes().Get(3));
  node.start_story = BEFORE;
  node.end_story = AFTER;
  OpenTab(journey);
  OpenMap(journey, 1);
  EXPECT_FALSE(IsShown(Point(4)));
  TapPoint(journey, 3);
  Settle(journey, 3);
  DetailRoad::StartBattle(journey);
  journey.WaitForPart("AutoSkip/AutoButton", 60);
  Settle(journey, 8);
  journey.Tap("AutoSkip/AutoButton");
  for (int tries = 0; tries < 240 && !IsShown(Point(4)); ++tries) {
    journey.Wait(1);
    // An answered dialog uses up the turn, so Back is not pressed on a page that the answer is
    // just changing. Once the detail has gone, nothing more is pressed, because a Back on the map
    // would leave it.
    if (Agree(journey) || !IsShown("QuestDetail")) continue;
    if (IsShown("BattleResult")) journey.TapAt({200, 500});  // hurries a page
    if (IsShown("BattleResult") || IsShown("QuestAfterFriendOrder")) journey.Back();
  }
  WaitForMap(journey);
  journey.Shot("released");
  // The map has moved its selection on to the node just released: this is the name of node 4, not
  // of node 3.
  EXPECT_EQ(TextOf("NormalUI/PointInfo/Name"), "燈塔廣場");
  for (const int story : {BEFORE, AFTER})
    EXPECT_TRUE(UserData::Get()->IsReadStory(StoryType::MAIN, story)) << story;
  TapPoint(journey, 4);
  journey.WaitForPart("QuestDetail");
}

TEST_F(MapsTest, ACampaignThatChangesSendsThePlayerBackToTheTab) {
  pilot::Journey journey("map-campaign", Start("done"));
  GoHome(journey);
  OpenTab(journey);
  OpenMap(journey, 1);
  // An ASSERT, since the rest of the test means nothing unless the campaign's fare is showing at
  // the start.
  ASSERT_EQ(TextOf(Point(15) + "/Button/Normal/Lp/LpText"), "2");
  EXPECT_EQ(TextOf(Point(16) + "/Button/Normal/Lp/LpText"), "10") << "a concert has no part in it";
  // Moves the end of every campaign far into the past. The open map has to find that out by itself
  // and put up the dialog tapped next.
  for (auto& campaign : UserData::Get()->generalCampaignLists) campaign.enddt = 1;
  journey.Tap(DIALOG_OK);
  journey.WaitFor("the tab", [] { return !IsShown("MainQuestTop"); });
  journey.Tap(Ticket("MainQuest"));
  WaitForMap(journey);
  EXPECT_TRUE(IsShown(BELT));
}

TEST_F(MapsTest, EventsArePickedAndTheirMapHasAPanel) {
  constexpr int TILE = 11012;
  pilot::Journey journey("map-event", Start("done"));
  GoHome(journey);
  OpenTab(journey);
  const std::string picker = "SelectEventDialog_ThreeEvent/window_001/";
  journey.Tap(Ticket("EventQuest"));
  Look(journey, picker, "picker");
  journey.Back();
  journey.Wait(1);
  EXPECT_FALSE(IsShown(DIALOG));

  // The picker was closed without a choice, so the schedule it would have set is set by hand
  // before going straight to the event's stage.
  TemporaryData::Get()->m_SelectEventSchedule = 1;
  OpenMap(journey, 200001);
  journey.Shot("map");
  EXPECT_TRUE(UserData::Get()->IsReadEventStory(1, 101));
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.event_stories.size(), 1u); });
  EXPECT_TRUE(IsShown("PointTicket/Buttons/RankingButton"));
  EXPECT_TRUE(IsShown("PointTicket/Buttons/TradeButton/Badge"));
  journey.Tap("PointTicket/Buttons/TradeButton");
  Look(journey, "TradeShop/UICanvas/Goods", "counter");
  // Altered while the counter lies over the map. The map must read the count anew when it comes
  // back, or the 7 would not appear.
  UserData::Get()->SetItem(TILE, 7);  // what is left after a trade
  journey.Back();
  journey.Wait(2);
  EXPECT_EQ(TextOf("PointTicket/Point/Text"), "7");
  EXPECT_FALSE(IsShown("PointTicket/Buttons/TradeButton/Badge")) << "she has seen them";
  journey.Back();
  journey.Wait(2);
  EXPECT_EQ(UserData::Get()->m_LastEventStage, 200001);

  journey.Tap(Ticket("EventQuest"));
  // The picker's choice has to replace the schedule 1 set above; this banner stands for schedule
  // 2.
  journey.Tap(picker + "EventBanner_1/logo");
  journey.WaitForPart("BingoEventTop");
  journey.Wait(1);
  EXPECT_EQ(TemporaryData::Get()->m_SelectEventSchedule, 2);
}

TEST_F(MapsTest, ALocalStopIsFreeOnItsDayWhichBeginsAtFive) {
  // The row is searched again at every call, so the fare read is the one on show now and not one
  // from before a change of day or stop.
  const auto lpOf = [](const char* node) { return TextOf(RowWith(AREAS, node) + "/Button/Lp/Text"); };
  // The place among its siblings, so a smaller number stands further forward in the list of stops.
  const auto placeOf = [](const char* stop) { return scenes::FindAnywhere(stop)->Index(); };
  pilot::Journey journey("map-local", StartPlayedOut(), BEFORE_FIVE);
  GoHome(journey);
  OpenTab(journey);
  journey.Tap(Ticket("LocalQuest"));
  Look(journey, "Content/Stage100001", "stops");
  ExpectPictures("LocalQuestTop");
  EXPECT_TRUE(IsShown("Stage100001/Button/Button/FreeLp"));
  journey.Tap("Stage100001/Button");
  journey.Wait(2);
  Look(journey, AREAS, "stop");
  EXPECT_EQ(lpOf("金枝的售票亭"), "0");
  Refuse(journey, RowWith(AREAS, "關燈的騎樓"));

  // Carries the clock past five and so into the next day. The node refused a moment ago must open,
  // and the stop that cost 0 must cost 5 from now on.
  clock::AdvanceVirtual(TEN_MINUTES);
  journey.Tap(RowWith(AREAS, "關燈的騎樓"));
  LeaveDetail(journey);
  journey.Tap(RowWith(AREAS, "金枝的售票亭"));
  LeaveDetail(journey);
  EXPECT_EQ(UserData::Get()->m_SelectStage, 100001);
  EXPECT_EQ(lpOf("金枝的售票亭"), "5");

  journey.Back();
  journey.Wait(3);
  journey.Shot("next-day");
  // The stop that is free today moves to the front, so 100002 has to stand before 100001 after the
  // change of day.
  EXPECT_LT(placeOf("Stage100002"), placeOf("Stage100001"));
  journey.Tap("Stage100002/Button");  // brings it to the middle
  journey.Wait(1);
  journey.Tap("Stage100002/Button");
  journey.Wait(3);
  EXPECT_EQ(lpOf("冰塊舞台"), "0");
  journey.Back();
  journey.Wait(3);
  journey.Tap("Stage100002/Button");
  journey.Wait(0.7);  // the figures are still arriving
  journey.Tap(RowWith(AREAS, "冰塊舞台"));
  // The short limit is the point of the check: the tap was made while the row was still moving in,
  // and it must have been taken at once.
  journey.WaitForPart("QuestDetail", 2);
  journey.Shot("at-once");
  LeaveDetail(journey);
  journey.Tap(RowWith(AREAS, "貓的包廂"));
  Look(journey, "NormalDialog", "locked");
  EXPECT_TRUE(Agree(journey));
  journey.Wait(1);
  journey.Back();
  journey.Wait(3);
  // Two days on, the free day of this stop is over as well, and its fare goes from 0 back to 5.
  clock::AdvanceVirtual(2 * Date::DAY);
  journey.Tap("Stage100002/Button");
  journey.Wait(3);
  journey.Shot("days-later");
  EXPECT_EQ(lpOf("冰塊舞台"), "5");
}

TEST_F(MapsTest, AStopOfACampaignLeadsToItsCounterAndGoesWithIt) {
  constexpr int FISH_MARKET = 100002, BELL = 3204;
  constexpr char STOP[] = "Stage100002/Button", COUNTER[] = "TradeTicket/TradeButton";
  pilot::Journey journey("map-campaign-stop", Start("done"));
  GoHome(journey);
  // The campaign gets a ticket and the stop is tied to the campaign. Both happen before the tab is
  // opened, so the list of stops is built with them.
  auto& campaign = const_cast<MCampaign::One&>(*MasterData::Get()->mCampaign->Get(1));
  campaign.ticket_id = BELL;
  const_cast<MMainQuest::One&>(*Stages().Get(FISH_MARKET)).campaign_id = campaign.id;
  OpenTab(journey);
  journey.Tap(Ticket("LocalQuest"));
  journey.WaitForPart(STOP);
  journey.Wait(2);
  journey.Shot("stops");
  for (int taps = 0; taps < 2 && !IsShown(COUNTER); ++taps) {
    journey.Tap(STOP);  // the first may only bring it to the middle
    journey.Wait(3);
  }
  journey.Shot("stop");
  ExpectPictures("LocalQuestTop");
  journey.Tap(COUNTER);
  Look(journey, "TradeShop/UICanvas/Goods", "counter");
  journey.Back();
  journey.Wait(2);
  journey.Shot("back");
  EXPECT_EQ(TextOf("TitleBase/TextMask/Text"), STR_TABLE::QUEST_TXT_LOCAL_QUEST());
  // Closes the campaign's period by moving its end to its beginning. The list must drop the stop
  // on the way back, without being opened afresh from the tab.
  campaign.loginMaxDate = campaign.loginMinDate;
  journey.Back();
  journey.Wait(3);
  journey.Shot("over");
  EXPECT_FALSE(IsShown(STOP));
}

TEST_F(MapsTest, ABannerLeadsStraightToItsStopAndBackToTheButtons) {
  pilot::Journey journey("map-banner", Start("done"));
  GoHome(journey);
  journey.Tap("BottomMiddle/QuestButton");
  // Left in JumpData right after the tap on the footer, for the tab to find. The "2" has to lead
  // to stop 100002, whose title is checked below.
  JumpData::Get()->banner_jump_param = QuestSelect::BannerJump::LOCAL_CITY;
  JumpData::Get()->banner_jump_param_str = "2";
  journey.WaitForPart("LocalQuestTop");
  journey.Wait(4);
  EXPECT_EQ(TextOf("AreaWindow/Title/Text"), "魚市場");
  // The first Back leaves the stop for the list of stops, the second leaves the list for the tab's
  // buttons.
  for (int i = 0; i < 2; ++i) {
    journey.Back();
    journey.Wait(2);
  }
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Stages().Get(UserData::Get()->m_LastStage)->bgm);
  journey.Tap(Ticket("MainQuest"));
  journey.WaitForPart(BELT);
}

TEST_F(MapsTest, GreetingsStayBelowTheTitleAboveAHomeBar) {
  constexpr float HALF_OF_BOTH = 50;
  const auto heightOf = [](const char* part) {
    const Ref<Node> node = scenes::FindAnywhere(part);
    // The title and the greeting lie on different canvases, so each position goes through its own
    // canvas's camera. Only as screen heights can the two be subtracted.
    return Canvas::Of(node)->GetCamera()->WorldToScreen(node->ToWorld(Vec3(0))).y;
  };
  const auto expectRoom = [&](const char* name) {
    // Measured from one node's own point to the other's, not from edge to edge. The gap must
    // therefore exceed half the height of both together, or they would touch.
    EXPECT_GT(heightOf("TitleBaseObj/TitleBase/TextMask") - heightOf(name), HALF_OF_BOTH) << name;
  };
  // Declared before the journey, so it is destroyed after it and the wide screen lasts through the
  // whole visit.
  const WideScreen phone;
  device::Facts().safeArea = {88, 42, 1448, 708};
  LocalQuestTop::s_SelectLocalPlace = 2;  // where another player was
  pilot::Journey journey("map-home-bar", Start("done"));
  GoHome(journey);
  OpenTab(journey);
  journey.Tap(Ticket("LocalQuest"));
  const std::string stop = Format("Stage{0}/Button", UserData::Get()->m_PickupStageID.at(0));
  journey.WaitForPart(stop);
  journey.Wait(2);
  journey.Tap(stop);
  Look(journey, AREAS, "local");
  expectRoom("LocalQuestTop/FrontCanvas/Balloon/Plate");
  for (int screens = 0; screens < 2; ++screens) {
    journey.Back();
    journey.Wait(2);
  }
  journey.Tap(Ticket("EventQuest"));
  journey.Wait(1);
  journey.Tap("EventBanner_1/logo");
  journey.WaitForPart("BingoEventTop");
  Settle(journey, 5);
  journey.Shot("bingo");
  expectRoom("BingoEventTop/UICanvas/Balloon/Plate");
}

class ItemQuestsTest : public MapsTest {
 protected:
  // As the growth screens do.
  struct Opener : SubScene {
    static Step List(Ref<SubScene> parent, int item, int needed, int* quests) {
      // The call is protected in SubScene, so it is not open to a stranger. Named through Opener,
      // which derives from SubScene, it yields a pointer to member that works on any SubScene,
      // here the parent.
      const Ref<ItemQuestList> list = (parent.Get()->*&Opener::CreateSubScene<ItemQuestList>)();
      // The callback counts into the fixture's m_Quests through the pointer, so the counter has to
      // outlive this routine.
      list->Set(item, needed, true, [quests] { ++*quests; });
      co_await list->Drive();
      (parent.Get()->*&Opener::ReleaseSubScene)(list);
    }
    // The same way in through Opener, used here for a protected field. It tells whether the
    // screen's footer has been asked to go home.
    static bool WantsHome(const SubScene& screen) { return (screen.*&Opener::m_Common)->SelectMypage(); }
  };

  static constexpr char ROWS[] = "localItemDetail/window_011/ScrollV/ScrollV/Scroll/Content";

  void Open(pilot::Journey& journey, int item) {
    const Ref<SubScene> home = Home();
    SceneBase::m_CurrentScene->StopRoutines();  // or the home screen would answer the back key too
    // Asks for three more than the player has, so the list starts with a lack of 3 whatever the
    // saved amount is.
    home->StartRoutine(Opener::List(home, item, UserData::Get()->HaveItemNum(item) + 3, &m_Quests));
    Look(journey, ROWS, "list");
  }
  // Only for a row that must exist, since its node is used at once. A test for a missing row asks
  // RowWith directly.
  static std::string Row(const std::string& node) {
    const std::string row = RowWith(ROWS, node);
    scenes::FindAnywhere(row)->SetIndex(0);  // into view
    return row + "/window_013_a";
  }

  int m_Quests = 0;
};

TEST_F(ItemQuestsTest, OpenNodesLeadToTheirDetailAndLockedOnesTellWhy) {
  constexpr int ROSIN = 3201;
  pilot::Journey journey("map-item", Start("done"));
  GoHome(journey);
  Open(journey, ROSIN);
  // What the player has minus what is needed: n - (n + 3) = -3. One more piece, added below while
  // the detail is open, makes it -2.
  EXPECT_EQ(TextOf("window_011/txt_ItemlackNum"), "-3");
  EXPECT_TRUE(RowWith(ROWS, "逆風的售票亭").starts_with("no row")) << "the hard road has not begun";
  journey.Tap(Row("下車鈴"));
  journey.WaitForPart("QuestDetail");
  Sound::Get()->StopBgm();  // as a performance does, which brings some
  UserData::Get()->SetItem(ROSIN, UserData::Get()->HaveItemNum(ROSIN) + 1);
  LeaveDetail(journey);
  EXPECT_TRUE(Sound::Get()->IsPlayingBgm());
  EXPECT_EQ(TextOf("window_011/txt_ItemlackNum"), "-2");
  EXPECT_EQ(UserData::Get()->m_SelectArea, 2);
  // The list called back once for the one visit to a detail.
  EXPECT_EQ(m_Quests, 1);

  journey.Tap(Row("樂評席"));
  Look(journey, "NormalDialog", "locked");
  EXPECT_NE(RowWith("NormalDialog", "完成「上坡路」\n之後開放。").find("NormalDialog"), std::string::npos);
}

TEST_F(ItemQuestsTest, ANewDayAndARunningEventOpenTheirNodes) {
  constexpr int OLD_SCORE = 3202;
  pilot::Journey journey("map-item-day", StartPlayedOut(), BEFORE_FIVE);
  GoHome(journey);
  Open(journey, OLD_SCORE);
  Refuse(journey, Row("關燈的騎樓"));
  clock::AdvanceVirtual(TEN_MINUTES);
  journey.Tap(Row("關燈的騎樓"));
  LeaveDetail(journey);

  EXPECT_TRUE(RowWith(ROWS, "去年的畫瓦攤").starts_with("no row")) << "its event is not on";
  EXPECT_TRUE(IsShown(Row("積分板前") + "/Lock"));
  journey.Tap(Row("畫瓦攤"));
  DetailRoad::StartBattle(journey);
  EXPECT_EQ(TemporaryData::Get()->m_SelectEventSchedule, 1) << "of which the result will speak";
  journey.Wait(1.5);
  // The stage now covers the home screen, and this point lies over a tab of its footer. The tap
  // must not get through, which the next check reads from the footer itself.
  journey.TapAt({95, 40});  // through the stage, on a tab of the footer
  EXPECT_FALSE(Opener::WantsHome(*Home()));
}

// --- The first run ---

class MapGuideTest : public MapsTest {
 protected:
  // The guide puts a copy of the part it wants tapped below this node, so the copy shows both that
  // a tap is due and on what.
  static constexpr char LIT[] = "Navigation/Canvas/Copy";

  // Reads on, and taps what the guide points at, until `isThere`.
  static void Follow(pilot::Journey& journey, const std::function<bool()>& isThere) {
    for (int tries = 0; tries < 120 && !isThere(); ++tries) {
      journey.Wait(1);
      // The goal is asked for again after the wait, so nothing more is tapped once it has been
      // reached. Stories and dialogs come before the guide's own pointers.
      if (isThere() || AnswerStory(journey) || Agree(journey)) continue;
      if (IsShown("FacialMessage")) {
        journey.TapAt({1242, 598});  // where the walk waits below the last words
      } else if (IsShown(LIT)) {
        // The copy's first child carries the name of the part, which serves both as the picture's
        // name and as the target of the tap.
        const std::string name = scenes::FindAnywhere(LIT)->Child(0)->Name();
        journey.Shot(name);
        journey.Tap(Format("{0}/{1}", LIT, name));
      }
    }
    // Asked once more, because the loop also ends when its 120 turns are used up. The step in the
    // message tells where the guide stopped.
    if (!isThere())
      journey.Fail(Format("the guide stands still at step {0}", UserData::Get()->m_TutorialStep));
  }
  // Goes no further than the tap on the title. What comes next depends on the step the player had
  // reached, and Follow deals with it.
  static void Begin(pilot::Journey& journey) {
    GoToTitle(journey);
    journey.Tap(TITLE);
  }
};

TEST_F(MapGuideTest, LeadsFromTheTabToTheFirstNode) {
  pilot::Journey journey("map-guide-first", Start("step-402"));
  GoHome(journey);
  EXPECT_TRUE(IsShown("BottomMiddle/StoryButton/Button/Normal/OffButton/Filter")) << "not yet";
  // Set on the running client, after the check that the tab's neighbour is still dimmed and before
  // the tap that opens the tab.
  UserData::Get()->SetTutorial(Tutorial::Step::QUEST_SELECT);  // as the home screen's guide leaves it
  journey.Tap("BottomMiddle/QuestButton");
  journey.WaitForPart(Ticket("MainQuest"));
  journey.Wait(1);
  EXPECT_TRUE(IsShown(Ticket("LocalQuest") + "/Button/Disable"));
  EXPECT_FALSE(IsShown(Ticket("PointShop")));
  Follow(journey, [] { return IsShown("QuestDetail"); });
  EXPECT_EQ(UserData::Get()->m_TutorialStep, Tutorial::Step::MAP_1_DETAIL);
}

// One stretch of the guide. With from = 601 the player comes from the start "step-601" and the
// journey is called "map-guide-601", so a new row needs a start of that name.
struct GuidedWay {
  int from;
  const char* until;  // a part
  int step;           // by then
};

class MapGuideWays : public MapGuideTest, public testing::WithParamInterface<GuidedWay> {};

TEST_P(MapGuideWays, LeadsOn) {
  const GuidedWay way = GetParam();
  pilot::Journey journey(Format("map-guide-{0}", way.from), Start(Format("step-{0}", way.from)));
  Begin(journey);
  // The part alone is not enough, for it may be on show before the step has moved: from 1020 the
  // home screen counts only once step 1030 is reached. Accepting later steps lets a guide that
  // runs too far end the loop, and the exact comparison below then reports it.
  Follow(journey, [&] { return IsShown(way.until) && UserData::Get()->m_TutorialStep >= way.step; });
  EXPECT_EQ(UserData::Get()->m_TutorialStep, way.step);
}

INSTANTIATE_TEST_SUITE_P(Steps, MapGuideWays,
                         testing::Values(GuidedWay{601, "QuestDetail", 611},
                                         GuidedWay{710, "GachaEffect", 720}, GuidedWay{950, "Gacha3", 990},
                                         GuidedWay{1020, "Mypage", 1030}, GuidedWay{1110, "WalkScene", 1120},
                                         GuidedWay{1610, "CardDeckMenu", 1620},
                                         GuidedWay{1720, "Mypage", 1730},
                                         GuidedWay{1900, "Content/Point1", 2000}));

}  // namespace
}  // namespace game
