/*
 * Takes rewards and follows jumps in the mission window, then compares what the game shows and
 * holds with the sample server's player. A test sets up that player, opens the window, and works
 * through Tab, Mission and Confirm: choose a tab, scroll to a row, press one of its buttons, close
 * the result. Game and server keep separate copies of purse, cards and guide steps, so some tests
 * change one side on purpose and others have to set both. The jump tests also check that the way
 * back ends at the list.
 */
#include <gmock/gmock.h>

#include "engine/net/Http.h"
#include "engine/ui/Canvas.h"
#include "game/master/MasterData.h"
#include "game/mission/MissionRewards.h"
#include "game/player/GiftItem.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "sample/server/Protocols.h"
#include "tests/journeys/GameVisit.h"
#include "tests/journeys/NewDay.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {
namespace {

class MissionTest : public GameVisit {
 protected:
  static constexpr char LIST[] = "MissionTop3/ScrollV/ScrollV/Scroll", ALL[] = "Btn_All/button_036_normal",
                        CLOSE[] = "moveButton/Btn_Cancel/button_038_normal",
                        SINGLE_OK[] = "SingleGet_Reward1/window_001/Btn_OK",
                        ALL_OK[] = "AllGet_Reward1/window_001/Btn_OK",
                        NOTICE_OK[] = "NormalDialog/UICanvas/dialog/One_Btn/Btn_OK",
                        RECEIVE[] = "/window_005/Win_Recieve", MOVE[] = "/window_005/Btn_Move";

  static void OpenMissions(pilot::Journey& journey) {
    journey.Tap("btn_mission");
    journey.WaitForPart(LIST);
    journey.Wait(1);
  }
  static void Tab(pilot::Journey& journey, const std::string& name) {
    journey.Tap("moveButton/tab_1/" + name);
    journey.Wait(0.5);
  }
  // The row of a mission, brought into view.
  static std::string Mission(pilot::Journey& journey, int id) {
    // Rows are found by the mission's name in the master data. The search always starts at the top
    // and leaves the list where the row came into view, so a path is good only until the list
    // moves or is filled anew; callers ask again before the next tap.
    const std::string name = MasterData::Get()->mMission->Get(id)->name;
    const Ref<ScrollArea> area = journey.WaitForPart(LIST)->Get<ScrollArea>();
    // Goes from the top, 1, to the bottom, 0, in steps of 0.05. The bound lies below 0 because
    // repeated float subtraction need not hit 0 exactly, and the bottom must not be left out.
    for (float position = 1; position > -0.05f; position -= 0.05f) {
      area->SetVerticalPosition(position);
      journey.Run(2);
      for (const Ref<Node>& row : area->Content()->Children()) row->SetName("Row");
      const std::string row = RowWith(std::string(LIST) + "/Content", name);
      const Ref<Node> node = scenes::FindAnywhere(row);
      // A row that exists may still be cut off by the edge, so its position must lie at least 20
      // inside the list. In a list 600 high, a row at y = 270 is taken and one at 290 is not.
      if (node && std::abs(area->GetNode()->ToLocal(node->Position()).y) < area->GetNode()->Height() / 2 - 20)
        return row;
    }
    journey.Fail("no mission " + name);
  }
  static void Confirm(pilot::Journey& journey, const std::string& ok, const std::string& shot) {
    // The button given here also says which result is expected: SINGLE_OK for one reward, ALL_OK
    // for several, NOTICE_OK for a refusal.
    journey.WaitForPart(ok);
    journey.Wait(0.8);
    journey.Shot(shot);
    journey.Tap(ok);
    journey.Wait(1);
  }
  void ExpectSamePurse(int item) {
    // Compares the game's own counts with the server's, so a reward booked on one side only is
    // noticed.
    WithPlayer([=](sample::Player& me) {
      EXPECT_EQ(UserData::Get()->money, me.money);
      EXPECT_EQ(UserData::Get()->mc, me.jewels);
      EXPECT_EQ(UserData::Get()->friendPoint, me.friend_points);
      EXPECT_EQ(UserData::Get()->HaveItemNum(item), me.items[item].count);
    });
  }
};

TEST_F(MissionTest, AchievedByPlayingAndReceived) {
  constexpr int ITS_MUSIC = 5;
  pilot::Journey journey("missions", Start("done"));
  // Without this entry the mission starts from nothing, and the quest played further down has to
  // achieve it.
  WithPlayer([](sample::Player& me) { me.missions.erase(20000001); });
  GoHome(journey);
  const int waiting = UserData::Get()->missionCount;
  OpenMissions(journey);
  journey.Shot("daily");
  ExpectPictures("MissionWindow");
  const std::string reward = Mission(journey, 20000002) + RECEIVE;
  // The list is set moving just before the tap, which must then stop it and not press the button.
  scenes::FindAnywhere(LIST)->Get<ScrollArea>()->SetVelocity({0, 300});
  journey.Tap(reward);
  journey.Wait(1);
  EXPECT_FALSE(IsShown(SINGLE_OK)) << "she only stopped the list";
  journey.Tap(Mission(journey, 20000002) + RECEIVE);
  Confirm(journey, SINGLE_OK, "one-item");
  ExpectSamePurse(2001);
  // The same row once more: it has to give a notice and no second reward, and the count further
  // down may fall by only one.
  journey.Tap(Mission(journey, 20000002) + RECEIVE);
  Confirm(journey, NOTICE_OK, "already");
  journey.Tap(CLOSE);
  journey.Wait(1);
  EXPECT_EQ(UserData::Get()->missionCount, waiting - 1);

  // The quest is played on the server without its screens. Starting it returns the key that
  // finishing it has to send along, so the two calls cannot change places.
  m_World.WithWorld([](sample::World& world) {
    sample::Player& me = *world.AllPlayers().All().begin()->second;
    const int key = world.Play(me, sample::Prot::Quest_StartQuest, {{"quid", 4}})["key"];
    world.Play(me, sample::Prot::Quest_FinishQuest, {{"quid", 4}, {"key", key}, {"cl", 1}, {"scrrnk", 4}});
    // Six missions, 10000004 to 10000009, get their progress directly. The window is opened only
    // afterwards, so that it shows them.
    for (int id = 10000004; id < 10000010; ++id) me.missions[id].progress = 20;
  });
  OpenMissions(journey);
  journey.Tap(Mission(journey, 20000001) + RECEIVE);
  Confirm(journey, SINGLE_OK, "money");
  Tab(journey, "Main_btn_2");
  journey.Shot("main");
  EXPECT_TRUE(IsShown("Road/Done3") && !IsShown("Road/Done4")) << "8 of 11";
  const std::string lowest = Mission(journey, 10000009) + RECEIVE;
  const auto place = [] {
    return scenes::FindAnywhere(LIST)->Get<ScrollArea>()->Content()->AnchoredPosition().y;
  };
  const float before = place();
  // Were the list still at its top, the comparison after the reward would prove nothing about
  // keeping its place.
  EXPECT_GT(before, 0);
  journey.Tap(lowest);
  Confirm(journey, SINGLE_OK, "lowest");
  EXPECT_NEAR(place(), before, 1) << "the list stays where one was taken";
  // Read before everything is taken, since one of the remaining rewards has to raise it by exactly
  // one.
  const int titles = UserData::Get()->newAchievementCount;
  journey.Tap(ALL);
  Confirm(journey, ALL_OK, "all");
  journey.Shot("received");
  ExpectSamePurse(1001);
  EXPECT_TRUE(UserData::Get()->m_OpenGalleryMusicDict.Contains(ITS_MUSIC));
  EXPECT_EQ(UserData::Get()->newAchievementCount, titles + 1);
  journey.Tap(ALL);
  Confirm(journey, NOTICE_OK, "nothing-left");
  journey.Back();
  journey.Wait(2);
  EXPECT_EQ(UserData::Get()->missionCount, 0);
  EXPECT_TRUE(std::ranges::any_of(UserData::Get()->giftItem, [](const auto& gift) {
    return gift.second->item_id == 51000;
  })) << "the card waits in the present box";
}

TEST_F(MissionTest, AllThatOneMissionBringsIsNamed) {
  constexpr int DRESS_AND_CARD = 10000003, ITS_DRESS = 3, OWN_DRESS = 70000006, POINTS = 20000002,
                EVENT_POINT = 11012;
  pilot::Journey journey("missions-several", Start("done"));
  GoHome(journey);
  // The player is given the dress that the mission OWN_DRESS brings, so that its reward is a
  // duplicate when it is received.
  WithPlayer([=](sample::Player& me) {
    me.missions[OWN_DRESS].progress = 3;
    me.avatars.Add(MasterData::Get()->mMissionReward->Get(OWN_DRESS).front()->avatar_id);
  });
  OpenMissions(journey);
  Tab(journey, "Main_btn_2");
  journey.Tap(Mission(journey, DRESS_AND_CARD) + RECEIVE);
  // One mission with several rewards uses the window for many, although only a single row was
  // tapped.
  journey.WaitForPart(ALL_OK);
  journey.Wait(0.8);
  journey.Shot("both");
  const std::string window = "AllGet_Reward1/window_001/", rows = window + "ScrollV/ScrollV/Scroll/Content";
  for (const auto& reward : MasterData::Get()->mMissionReward->Get(DRESS_AND_CARD))
    EXPECT_TRUE(IsShown(RowWith(rows, RewardName(*reward)))) << reward->id;
  // Takes the window's path as its parameter, because the same text is read from both kinds of
  // reward window.
  const auto info = [](const std::string& window) {
    return scenes::FindAnywhere(window + "txt_Info")->Get<Label>()->Text();
  };
  EXPECT_THAT(info(window), testing::EndsWith("卡片已經送到禮物盒。"));
  journey.Tap(ALL_OK);
  journey.Wait(1);
  EXPECT_TRUE(UserData::Get()->IsHaveAvatar(ITS_DRESS));

  Tab(journey, "Chara_btn");
  journey.Tap(Mission(journey, OWN_DRESS) + RECEIVE);
  journey.WaitForPart(SINGLE_OK);
  journey.Wait(0.8);
  journey.Shot("had-already");
  EXPECT_THAT(info("SingleGet_Reward1/window_001/"),
              testing::EndsWith("\n重複獎勵換來的寶石已經送到禮物盒。"));
  journey.Tap(SINGLE_OK);
  journey.Wait(1);

  // The reward is exchanged in the server's tables before it is received: 700 event points take
  // the place of what POINTS brought.
  m_World.WithWorld([=](sample::World& world) {
    MMissionReward::One& reward = *world.AllTables().mission_rewards->Get(POINTS).front();
    std::tie(reward.item_id, reward.item_qty) = std::pair(EVENT_POINT, 700);
  });
  Tab(journey, "Main_btn");
  journey.Tap(Mission(journey, POINTS) + RECEIVE);
  journey.WaitForPart(SINGLE_OK);
  EXPECT_THAT(info("SingleGet_Reward1/window_001/"), testing::Not(testing::HasSubstr("寶石")))
      << "the event has given some, and says so itself";
  journey.Wait(0.8);
  journey.Tap(SINGLE_OK);
  journey.WaitForPart("EventRewardDialog/UICanvas");
  EXPECT_EQ(UserData::Get()->TotalItemNum(EVENT_POINT), 700);
}

TEST_F(MissionTest, AStoryAsRewardAndNoRoom) {
  pilot::Journey journey("missions-story", Start("done"), BEFORE_FIVE);
  GoHome(journey);
  WithPlayer([](sample::Player& me) {
    me.cards.at(3).level = 10;
    // So full a purse has no room for the reward of 20000002, which has to be refused.
    me.items[2001].count = 99'999'999;
  });
  OpenMissions(journey);
  journey.Tap(Mission(journey, 20000002) + RECEIVE);
  Confirm(journey, NOTICE_OK, "no-room");
  // A refusal must not use the mission up: its button still looks ready to be pressed.
  EXPECT_TRUE(IsShown(Mission(journey, 20000002) + RECEIVE + "/button_008_normal/Button/Normal"));
  // The journey began before five, and these ten minutes carry it into the next day while the
  // window stays open with yesterday's list.
  clock::AdvanceVirtual(TEN_MINUTES);
  journey.Tap(Mission(journey, 20000002) + RECEIVE);
  Confirm(journey, "mission_NotRecieve/Btn_OK", "of-yesterday");
  // The new day has begun the mission afresh, so the row offers the way to it instead of the
  // reward.
  EXPECT_TRUE(IsShown(Mission(journey, 20000002) + MOVE));
  Tab(journey, "Chara_btn");
  journey.Shot("members");
  // The story is taken away on the server and the game's record of read stories is reset, so that
  // the reward brings something new.
  WithPlayer([](sample::Player& me) { me.stories.erase(2'000'002'002); });
  UserData::Get()->ResetReadStory();
  journey.Tap(Mission(journey, 70000002) + RECEIVE);
  Confirm(journey, SINGLE_OK, "story");
  journey.WaitForPart("MissionStoryDialog");
  journey.Shot("opened");
  journey.Back();
  // The mark may come some time after the dialog has closed, so it is waited for and not checked
  // at once.
  journey.WaitFor("the story tab's mark", [] { return UserData::Get()->GetNewReadAllStory() > 0; });
}

TEST_F(MissionTest, AJumpAndBackToTheSameTab) {
  pilot::Journey journey("missions-jump", Start("done"));
  GoHome(journey);
  OpenMissions(journey);
  Tab(journey, "Chara_btn");
  // Only the game's own list loses the card; the server is not told. The jump then has no target
  // and must end in a notice, without leaving a jump behind in JumpData.
  UserData::Get()->haveCard.Remove(UserData::Get()->GetHaveSlotId(13000));
  journey.Tap(Mission(journey, 70000005) + MOVE);
  Confirm(journey, NOTICE_OK, "no-card");
  EXPECT_FALSE(JumpData::IsValidMission());

  Tab(journey, "Card_btn");
  journey.Shot("limited");
  Tab(journey, "Extra_btn");
  journey.Tap(Mission(journey, 50000005) + MOVE);
  AgreeUntil(journey, "FriendWindow");
  while (Agree(journey)) journey.Wait(1);
  journey.Back();
  AgreeUntil(journey, LIST);
  journey.Shot("back");
  // The open tab is the one whose button is disabled, so this says that the way back led to
  // Extra_btn.
  EXPECT_TRUE(IsShown("tab_1/Extra_btn/tab_004_inactive/Button/Disable"));
}

TEST_F(MissionTest, EachKindOfJumpArrivesAndLeadsBack) {
  struct Jump {
    const char* tab;
    int mission;
    const char* screen;
  };
  // Each entry names the tab, the mission whose jump is pressed and the part that shows where it
  // arrived. Together they cover all five tabs of the beginner's bar used here.
  constexpr Jump JUMPS[] = {
      {"Main_btn", 20000001, "MainQuestTop"},    {"Main_btn", 20000004, "LocalQuestTop"},
      {"Main_btn", 30000001, "Gacha3"},          {"Main_btn", 30000003, "TradeShop"},
      {"Main_btn_2", 10000008, "LocalQuestTop"}, {"Main_btn_2", 10000011, "CardSelectScene"},
      {"Chara_btn", 70000003, "CardScene"},      {"Chara_btn", 70000005, "StorySelect"},
      {"Card_btn", 60000002, "MainQuestTop"},    {"Card_btn", 60000004, "BingoPlayScene"},
      {"Card_btn", 60000006, "MainQuestTop"},    {"Extra_btn", 50000003, "WalkScene"},
  };
  pilot::Journey journey("missions-jumps", Start("done"));
  WithPlayer([](sample::Player& me) {
    // With no progress left, the rows offer the jump and not a reward.
    me.missions.clear();
    me.cards[999] = {.id = 53000};  // who has it is not sent to the draws for it
  });
  GoHome(journey);
  OpenMissions(journey);
  for (const Jump& jump : JUMPS) {
    // A failed check does not end the loop, so the trace has to name the mission it belongs to.
    SCOPED_TRACE(jump.mission);
    Tab(journey, jump.tab);
    journey.Tap(Mission(journey, jump.mission) + MOVE);
    QuestRoad::Settle(journey, 8);  // a stop's title card comes before its story
    journey.Shot(std::to_string(jump.mission));
    EXPECT_TRUE(IsShown(jump.screen));
    journey.Back();
    // Each round ends at the list, where the next one looks for its tab.
    AgreeUntil(journey, LIST);
  }
}

TEST_F(MissionTest, FourTabsOnceTheBeginnerHasGraduated) {
  pilot::Journey journey("missions-four", Start("done"));
  GoHome(journey);
  // Once every ROOKIE mission is paid, the window uses the bar tab_2 in place of tab_1.
  WithPlayer([](sample::Player& me) {
    for (const auto& mission : MasterData::Get()->mMission->MissionTypeOne(MMission::Type::ROOKIE))
      me.missions[mission->mission_id].paid = true;
  });
  // A focus left over from before; the window still has to open at Main_btn, as the last check
  // shows.
  JumpData::FocusTabID(4);
  // Holding back the answer keeps the window in its unfinished state long enough to be looked at.
  // It must be set up before the window is opened.
  http::HoldBack("prot=20700", 2);
  OpenMissions(journey);
  const Ref<CanvasGroup> window = scenes::FindAnywhere("MissionTop3")->Get<CanvasGroup>();
  EXPECT_EQ(window->Alpha(), 0) << "the list is still on its way";
  http::StopHoldingBack();
  journey.WaitFor("the window", [&] { return window->Alpha() == 1; });
  journey.Shot("four");
  EXPECT_TRUE(IsShown("tab_2/Main_btn/tab_002_active/Button/Disable"));
}

TEST_F(MissionTest, TheGuideShowsTheBeginnersTab) {
  pilot::Journey journey("missions-guide", Start("done"));
  GoHome(journey);
  // The step is set in the game and on the server alike, since both are expected to have moved on
  // together at the end.
  UserData::Get()->m_TutorialStep = Tutorial::Step::MISSION;
  WithPlayer([](sample::Player& me) { me.guides[Tutorial::CHANNEL_MAIN] = Tutorial::Step::MISSION; });
  journey.Tap("btn_mission");
  // The guide lays a copy of the tab over the screen, and the tap must go to that copy. Its name
  // is read from the node at run time.
  const std::string copy = "Canvas/Copy/" + journey.WaitForPart("Canvas/Copy")->Child(0)->Name();
  journey.Wait(1);
  journey.Shot("arrow");
  journey.Tap(copy);
  Confirm(journey, "HowToPlay2/UICanvas/SafeArea/Window/SkipButton", "pages");
  EXPECT_TRUE(IsShown("tab_1/Extra_btn/tab_004_inactive/Button/Disable"));
  journey.Tap("tab_1/Extra_btn");  // it has come back from behind its copy
  // Closing the pages has to advance the step on both sides, or the guide would differ between
  // game and server.
  EXPECT_EQ(UserData::Get()->m_TutorialStep, Tutorial::Step::MAP_4_DETAIL);
  WithPlayer(
      [](sample::Player& me) { EXPECT_EQ(me.guides[Tutorial::CHANNEL_MAIN], Tutorial::Step::MAP_4_DETAIL); });
}

}  // namespace
}  // namespace game
