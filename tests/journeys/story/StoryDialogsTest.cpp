// What players are told about stories: what has opened, what a story has brought, who comes along.
#include "game/event/data/MEventDuet.h"
#include "game/event/data/MEventDuetStory.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SubScene.h"
#include "game/master/MasterData.h"
#include "game/player/CardStatus.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/select/MissionStoryDialog.h"
#include "game/story/select/SpoilerCheck.h"
#include "game/story/select/StoryCharaSelect.h"
#include "game/story/select/StoryRewardDialog.h"
#include "game/story/select/StorySelect.h"
#include "game/story/select/StoryUnlock.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Stories.h"
#include "tests/journeys/GameVisit.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {
namespace {

// Opens windows as any screen does.
class Desk : public SubScene {
 public:
  // The desk does nothing by itself. The tests start routines on it and drive the windows from
  // there.
  Step Drive() override { co_return; }
  using SubScene::CreateSubScene;
  using SubScene::ReleaseSubScene;
  using SubScene::StoryStep;
  using SubScene::StoryUnlockDialog;
  // Goes through the steps by which a story selection is opened, one after the other, and ends
  // when the player leaves the screen. The reference is taken by value, so it lives in the
  // coroutine for as long as that runs.
  static Step Show(Ref<StorySelect> screen) {
    co_await screen->StartDrive();
    co_await screen->SlideIn_();
    co_await screen->Drive();
  }
  // With the header and footer of another screen.
  void TakeCommon(const SubScene& other) { SetCommon((other.*&Desk::m_Common).Get()); }
};
ENGINE_COMPONENT(Desk);

// Starts from the home screen of a player and opens story windows either through the menus or from
// a Desk. The paths below name the parts to wait for. The helpers go together in a fixed order:
// open the list, choose a story, skip it, then close the reward that follows.
class StoryDialogsTest : public GameVisit {
 protected:
  using Category = UserData::ReleaseCategory;
  using Gift = UserData::CharaTrustRange::ITEM_TYPE;
  static constexpr char NEWS[] = "StoryUnlock/UICanvas/RectMask/OpenStoryDialog/window_011";
  static constexpr char MISSIONS[] = "MissionStoryDialog/UICanvas/RectMask/OpenStoryDialog/window_011";
  // The reward window has two layouts: this one for a single reward, and the next for several or
  // for none.
  static constexpr char REWARD[] = "StoryRewardDialog/UICanvas/Safe/SingleGet_Reward1/window_001";
  static constexpr char REWARDS[] = "StoryRewardDialog/UICanvas/Safe/AllGet_Reward1/window_001";
  static constexpr char SKIP[] = "SubEvent/FrontCanvas/safe_area/BottomRight/Menu/SkipButton/button";

  // A path that fits every candidate in the row. A tap on it reaches the first, which the tests
  // rely on.
  static constexpr char CANDIDATE[] = "FixScroll/CandidateRow/Candidate";

  // The part exists before its opening movement is over, so a second passes before the picture is
  // taken.
  static void Open(pilot::Journey& journey, const std::string& window, const std::string& shot) {
    journey.WaitForPart(window);
    journey.Wait(1);
    journey.Shot(shot);
  }
  // Takes header and footer from the home screen, so GoHome must have come first.
  static Ref<Desk> SitDown() {
    const Ref<Desk> desk = Node::Create("Desk")->Add<Desk>();
    desk->TakeCommon(*Home());
    return desk;
  }
  // Taps the row that offers reading. With several such rows the choice is left to RowWith, and
  // the caller finds out afterwards which story was read.
  static void TapStory(pilot::Journey& journey, const std::string& window) {
    journey.WaitForPart(window);
    journey.Tap(RowWith(window + "/ScrollV/ScrollV/Scroll/Content", "閱讀"));
  }
  static void SkipStory(pilot::Journey& journey) {
    // Loading a story may take long, hence the limit of 60 seconds here and again for its end.
    journey.WaitForPart(SKIP, 60);
    journey.Wait(2);
    journey.Tap(SKIP);
    journey.Wait(0.5);
    journey.Tap("SkipDialog/Window/OK");
    // The camera of the story is taken as the sign that it is still there. The cover is checked in
    // the same moment, before the pause below could hide a flicker.
    journey.WaitFor("the story's end", [] { return !IsShown("SubEvent/Camera/BaseCamera"); }, 60);
    EXPECT_FALSE(Root::Get()->IsTitleFade()) << "another cover flickers up";
    journey.Wait(1);
  }
};

// Follows the news of opened stories three times: read at home, kept back until the end of a
// quest, and read while the server does not answer.
TEST_F(StoryDialogsTest, WhatHasOpenedIsReadAtOnce) {
  pilot::Journey journey("opened", Start("done"));
  GoHome(journey);
  UserData* user = UserData::Get();
  // Two stories, a voice and two items are announced together. Only the stories can be read from
  // the list.
  user->AddReleaseElement(Category::CARD_STORY, 13001);
  user->AddReleaseElementCharaTrust(2, 0, 0, Gift::STORY, 2001, StoryType::CHARA);
  user->AddReleaseElementCharaTrust(1, 0, 0, Gift::VOICE, 1001, 1);
  user->AddReleaseElementCharaTrust(1, 0, 0, Gift::ITEM, 11, 1);
  user->AddReleaseElementCharaTrust(1, 0, 0, Gift::ITEM, 12, 1);
  // The news is shown on arriving at the home screen, so the player has to leave it and come back.
  journey.Tap("BottomMiddle/MenuButton");
  journey.Wait(2);
  journey.Tap("BottomMiddle/HomeButton");
  Open(journey, NEWS, "news");
  // Noted before reading, as the story brings 30 jewels.
  const int jewels = user->mc;
  TapStory(journey, NEWS);
  SkipStory(journey);
  Open(journey, REWARD, "jewels");
  EXPECT_EQ(user->mc, jewels + 30);
  // The character's story is the one that was tapped, although the card's story had been added
  // first.
  EXPECT_TRUE(user->IsReadStory(StoryType::CHARA, 2001));
  journey.Tap(std::string(REWARD) + "/Btn_OK");
  journey.Wait(1);
  journey.Shot("one-left");
  journey.Back();
  journey.WaitFor("home", [] { return !IsShown("StoryUnlock"); });
  // Closing the window uses up the news, including the card's story that was not read.
  EXPECT_TRUE(user->releaseElement.IsEmpty());

  // At the end of a quest the choice waits until the result screens have closed.
  const Ref<Desk> desk = SitDown();
  user->AddReleaseElement(Category::CARD_STORY, 13001);
  // With this status the routine ends once a story is chosen. The choice is kept under the cover
  // and nothing is played yet.
  Routine news =
      desk->StartRoutine(desk->StoryUnlockDialog(static_cast<int>(StoryUnlock::KeepStatus::QUEST_END)));
  journey.WaitForPart(NEWS);
  journey.Wait(1);
  TapStory(journey, NEWS);
  journey.WaitFor("the cover", [&] { return !news.IsRunning(); });
  EXPECT_TRUE(StoryUnlock::IsKeepStatus());
  EXPECT_FALSE(user->IsReadStory(StoryType::CARD, 13001));
  // The second call, without a status, finds the kept choice and plays it without asking again.
  news = desk->StartRoutine(desk->StoryUnlockDialog());
  SkipStory(journey);
  // The window still exists but is invisible, because the only story on its list has just been
  // read.
  EXPECT_EQ(scenes::FindAnywhere(NEWS)->Get<CanvasGroup>()->Alpha(), 0) << "nothing is left to read";
  journey.Tap(std::string(REWARD) + "/Btn_OK");
  journey.WaitFor("home", [&] { return !news.IsRunning(); });
  EXPECT_TRUE(user->IsReadStory(StoryType::CARD, 13001));
  // The kept choice has to be used up, or the next call would play the story once more.
  EXPECT_FALSE(StoryUnlock::IsKeepStatus());
  EXPECT_FALSE(Root::Get()->IsFade());

  // What the server has not heard of does not pass for read.
  user->AddReleaseElementCharaTrust(2, 0, 0, Gift::STORY, 2002, StoryType::CHARA);
  // Drops three of the requests with this number, so the report that the story was read does not
  // get through.
  m_World.Fail(sample::Fault::DROP, "prot=20201", 3);
  news = desk->StartRoutine(desk->StoryUnlockDialog());
  TapStory(journey, NEWS);
  SkipStory(journey);
  // Confirms the messages about the lost connection until the start button is there. The story
  // must not count as read on the player's side alone.
  AgreeUntil(journey, "Safe/Start");
}

// The second of two is offered only together with the first.
TEST_F(StoryDialogsTest, AStoryIsReadInItsTurn) {
  pilot::Journey journey("in-turn", Start("done"));
  GoHome(journey);
  UserData* user = UserData::Get();
  // Only the second story is announced, while the first has not been read yet.
  user->AddReleaseElementCharaTrust(2, 0, 0, Gift::STORY, 2002, StoryType::CHARA);
  const Ref<Desk> desk = SitDown();
  const Routine news = desk->StartRoutine(desk->StoryUnlockDialog());
  // The question is refused once and then accepted. After the refusal the list must be usable
  // again, because the story is tapped a second time.
  for (const bool isSure : {false, true}) {
    TapStory(journey, NEWS);
    Open(journey, "PlayInductionDialog/window_011", "sure");
    journey.Tap(std::string("PlayInductionDialog/window_011/") + (isSure ? "Btn_OK" : "Btn_Cancel"));
    journey.Wait(1);
  }
  // One consent plays both, the first before the second, and each brings its own reward.
  for (const int story : {2001, 2002}) {
    SkipStory(journey);
    EXPECT_TRUE(user->IsReadStory(StoryType::CHARA, story));
    journey.Tap(std::string(REWARD) + "/Btn_OK");
    journey.Wait(1);
    if (story == 2001) journey.Tap(DIALOG_OK);  // goes on
  }
  journey.WaitFor("home", [&] { return !news.IsRunning(); });
}

TEST_F(StoryDialogsTest, StoriesThatNeedPracticeAreAnnouncedOnce) {
  pilot::Journey journey("practice-story", Start("done"));
  GoHome(journey);
  MasterData& master = *MasterData::Get();
  // The card's level of trust is raised to 3, which is enough for both lessons, at levels 2 and 3.
  // What is still lacking is the practice.
  CardStatus& card = *UserData::Get()->cardStatus.At(0).second;
  card.m_TrustLv = 3;
  // Both rows belong to the character of that card, whoever it is, and carry the mark that
  // practice is needed.
  const auto stories = MStorySubEventData::Create(
      Format("id,sub_event_name,story_sub_title,chara_id,lv,chara_story_need_voluntary\n"
             "2000000701,a,第一課,{0},2,1\n2000000702,b,第二課,{0},3,1\n",
             card.m_MCardOne->chara_id));
  // An empty table, filled again by Link with the two lessons, so that no other story of a
  // character can be announced.
  master.mCharaStory = std::make_shared<MCharaStory>();
  stories->Link(nullptr, *master.mMainStory, *master.mCharaStory, *master.mCardStory);
  const Ref<Desk> desk = SitDown();
  // Each call announces one lesson, the lower first. The empty name stands for a third call, which
  // must find nothing new.
  for (const char* lesson : {"第一課", "第二課", ""}) {
    const Routine news = desk->StartRoutine(desk->StoryUnlockDialog());
    journey.Wait(1);
    EXPECT_EQ(IsShown(DIALOG), *lesson != 0) << lesson;
    // No window has opened in this round, so there is nothing to confirm.
    if (*lesson == 0) break;
    journey.Shot("notice");
    journey.Tap(DIALOG_OK);
    journey.WaitFor("the end", [&] { return !news.IsRunning(); });
  }
}

TEST_F(StoryDialogsTest, RewardsAndQuestions) {
  pilot::Journey journey("story-windows", Start("done"));
  GoHome(journey);
  const Ref<Desk> desk = SitDown();
  // Drives a window, photographs it, closes it by going back and releases it. The release comes
  // after the routine has ended, since that still uses the window.
  const auto show = [&](const auto& window, const char* part, const char* shot) {
    const Routine routine = desk->StartRoutine(window->Drive());
    Open(journey, part, shot);
    journey.Back();
    journey.WaitFor("the end", [&] { return !routine.IsRunning(); });
    desk->ReleaseSubScene(window);
  };
  // Makes a new reward window for each case, because its content is set before it is driven.
  const auto rewards = [&](const auto& set, const char* part, const char* shot) {
    const Ref<StoryRewardDialog> window = desk->CreateSubScene<StoryRewardDialog>();
    set(*window);
    show(window, part, shot);
  };
  // Without any reward the layout for several is used, not the one for a single item.
  rewards([](StoryRewardDialog& window) { window.Set(OrderedMap<int, int>()); }, REWARDS, "nothing");
  OrderedMap<int, int> items;
  items[8105] = 1;
  rewards([&](StoryRewardDialog& window) { window.Set(items); }, REWARD, "item");
  // Adds six items to the first one. The amounts differ, 20 for item 2001 and 90 for item 9001, so
  // that a mix-up can be seen in the picture.
  for (const int item : {2001, 2002, 3201, 9001, 1001, 5001}) items[item] = item / 100;
  rewards([&](StoryRewardDialog& window) { window.Set(items); }, REWARDS, "items");
  // A costume is set in its own way, but shown in the layout for a single reward.
  rewards([](StoryRewardDialog& window) { window.SetAvatar(2); }, REWARD, "costume");

  const Ref<SpoilerCheck> check = desk->CreateSubScene<SpoilerCheck>();
  show(check, "SpoilerCheck/UICanvas", "spoiler");

  const Ref<MissionStoryDialog> stories = desk->CreateSubScene<MissionStoryDialog>();
  // One story each of a card, a character and a campaign, so that the list has to handle three
  // kinds.
  stories->SetUnlockStory({{StoryType::CARD, 13001}, {StoryType::CHARA, 2001}, {StoryType::CANPAIGN, 901}});
  const Routine routine = desk->StartRoutine(stories->Drive());
  Open(journey, MISSIONS, "missions");
  TapStory(journey, MISSIONS);
  SkipStory(journey);
  journey.Tap(std::string(REWARD) + "/Btn_OK");
  journey.Wait(1);
  journey.Shot("two-left");
  // The story that was read has left the list, while the other two can still be chosen.
  EXPECT_FALSE(IsShown(RowWith(std::string(MISSIONS) + "/ScrollV/ScrollV/Scroll/Content", "燈塔的小號")));
}

TEST_F(StoryDialogsTest, PeopleWhoMayBeChosen) {
  pilot::Journey journey("candidates", Start("done"));
  GoHome(journey);
  const Ref<Desk> desk = SitDown();
  // Prepares the window but doesn't start it. The caller keeps the reference, as the choice is
  // read after the routine has ended.
  const auto ask = [&](std::vector<int> people) {
    const Ref<StoryCharaSelect> picker = desk->CreateSubScene<StoryCharaSelect>();
    picker->SetData("誰一起上屋頂？", "梯子還可以站一個人", std::move(people));
    return picker;
  };
  // Three people fit into one row, and the first of them is number 3.
  Ref<StoryCharaSelect> picker = ask({3, 6, 7});
  Routine routine = desk->StartRoutine(picker->Drive());
  Open(journey, "StoryCharaSelect/UICanvas/Window", "few");
  journey.Tap(CANDIDATE);
  Open(journey, "Front/Canvas/partner_check", "sure");
  // Refusing returns to the row of people, with the choice still open.
  journey.Tap("partner_check/Btn_Cancel");
  journey.Wait(1);
  // A long press shows the profile and must not count as a choice, which a short tap would be.
  journey.Hold(CANDIDATE, 1.2);
  Open(journey, "Front/Canvas/partner_profile", "profile");
  journey.Tap("partner_profile/Btn_OK");
  journey.Wait(1);
  journey.Tap(CANDIDATE);
  journey.Wait(1);
  journey.Tap("partner_check/Btn_OK");
  // The chosen person bows before the window closes, and the picture is taken in between.
  journey.Wait(0.6);
  journey.Shot("bow");
  journey.WaitFor("the choice", [&] { return !routine.IsRunning(); });
  EXPECT_EQ(picker->GetSelectCharaID(), 3);
  desk->ReleaseSubScene(picker);

  // Two sizes of crowd, which go different ways below: 15 people are looked at, 25 are scrolled.
  for (const int count : {15, 25}) {
    std::vector<int> people;
    // The numbers repeat after ten: 15 people are 1 to 9, 0 and 1 to 5. The window has to cope
    // with doubles and with number 0.
    for (int i = 1; i <= count; ++i) people.push_back(i % 10);
    picker = ask(people);
    routine = desk->StartRoutine(picker->Drive());
    Open(journey, "StoryCharaSelect/UICanvas/Window", "many");
    if (count > 20) {
      journey.Drag("StoryCharaSelect/UICanvas/Window/ScrollV", {0, 90});
      journey.Shot("more");
    } else {
      journey.Tap(CANDIDATE);
      journey.Wait(1);
      journey.Tap("partner_check/Btn_Cancel");
      journey.Wait(1);
    }
    journey.Back();
    journey.WaitFor("the way back", [&] { return !routine.IsRunning(); });
    // Number 0 stands for no choice. A candidate that was tapped and refused must not remain as
    // the answer.
    EXPECT_EQ(picker->GetSelectCharaID(), 0) << "nobody, not even who was looked at";
    desk->ReleaseSubScene(picker);
  }
}

TEST_F(StoryDialogsTest, AStoryAsksWhoComesAlong) {
  // The full path, unlike the short one above, so that nothing in the running story can be taken
  // for the window.
  static constexpr char PICKER[] = "StoryCharaSelect/UICanvas/Window/FixScroll/CandidateRow/Candidate";
  pilot::Journey journey("who-comes", Start("done"));
  GoHome(journey);
  const Ref<Desk> desk = SitDown();
  // Runs beside the journey, which reads on by tapping until the story asks its question.
  desk->StartRoutine(desk->StoryStep(StoryType::EVENT, 101));
  journey.WaitForPart("SubEvent/Camera/BaseCamera", 60);
  // Stops as soon as the question is there, so that no further tap chooses someone. The limit of
  // 1000 taps is about 500 seconds.
  for (int taps = 0; taps < 1000 && !IsShown(PICKER); ++taps) {
    journey.TapAt({667, 300});
    journey.Wait(0.5);
  }
  journey.Wait(1);
  journey.Shot("picker");
  journey.Tap(PICKER);
  journey.Wait(1);
  journey.Shot("sure");
  journey.Tap("partner_check/Btn_OK");
  journey.WaitFor("the answer", [] { return !IsShown("StoryCharaSelect"); });
  // The answer is stored by the story itself, which first has to go on after the window has
  // closed.
  journey.Wait(6);
  const Ref<StorySubEvent> host = scenes::FindAnywhere("StorySubEvent")->Get<StorySubEvent>();
  // The chosen number arrives as text under the name that the script has given to the question.
  EXPECT_EQ(host->conditionData_->tempDict_.Get("上屋頂的人"), "3");
  journey.Shot("story");
}

TEST_F(StoryDialogsTest, PresentsInAnEventForTwo) {
  pilot::Journey journey("duet", Start("done"));
  // Removes the mark that the help has been read, so that it opens by itself.
  WithPlayer([](sample::Player& me) { me.guides.erase(Tutorial::DUET_EVENT); });
  GoHome(journey);
  const Ref<Desk> desk = SitDown();
  // Stories exist for characters 1 and 2 only, all under schedule 4. Character 1 has two, numbered
  // 1 and 2, and the second is marked as the last.
  MasterData::Get()->mEventDuetStory = MEventDuetStory::Create(
      "id,event_schedule_id,story_id,chara_id,episode,last_episode\n"
      "1,4,2000002001,2,0,1\n2,4,3000013001,1,1,0\n3,4,2000001001,1,2,1\n");
  UserData::Get()->m_OneTimeDuetEventStep = Tutorial::OneTimeStep::START;
  const Ref<StoryCharaSelect> picker = desk->CreateSubScene<StoryCharaSelect>();
  // The number of the event matches the schedule in the table above. With another number nobody
  // would have a story.
  picker->SetDuetData("送同座的禮物", "", MasterData::Get()->mEventDuet->Get(4));
  const Routine routine = desk->StartRoutine(picker->Drive());
  Open(journey, "HowToPlay2/UICanvas/SafeArea/Window", "help");
  journey.Tap("HowToPlay2/UICanvas/SafeArea/Window/SkipButton");
  journey.Wait(1);
  journey.Shot("people");
  // The server's copy of the player is asked, because the mark has to survive this visit.
  WithPlayer([](sample::Player& me) { EXPECT_GT(me.guides[Tutorial::DUET_EVENT], 0) << "told once"; });

  const auto offer = [&](const std::string& name) {
    journey.Tap(RowWith("FixScroll/CandidateRow", name));
    journey.Wait(1);
  };
  // Three kinds of answer: no window for a person without a story, then a lack of presents, then a
  // person whose stories have been told.
  offer("鍾曼");
  EXPECT_FALSE(IsShown(DIALOG)) << "has no story for two";
  offer("丁亮");
  journey.Shot("no-present");
  // After this message the people stay open, so the next one can be offered.
  journey.Tap(DIALOG_OK);
  journey.Wait(1);
  offer("阮大海");
  journey.Shot("all-told");
  journey.Tap(DIALOG_OK);
  journey.WaitFor("the last story", [&] { return !routine.IsRunning(); });
  // Confirming closes the window with a request for the caller, which is to play the last story.
  // The window does not play it itself.
  EXPECT_EQ(picker->m_StoryExec, StoryCharaSelect::StoryExec::STORY);
}

// Adds the story selection with its lists of events and episodes. The conditions of a locked story
// open in a window of their own, with or without a button that leads to the place.
class EventStoriesTest : public StoryDialogsTest {
 protected:
  static constexpr char TOP[] = "StorySelect/UICanvas/safe/StoryTop/StoryTop1/";
  static constexpr char EVENTS[] = "MainStory/MainStory_Chapter/ScrollV/ScrollV/Scroll/Content";
  static constexpr char EPISODES[] = "MainStoryEp/MainStory_Episode/ScrollV/ScrollV/Scroll/Content";
  static constexpr char TERMS[] = "SimpleDialog/UICanvas/UIO_Dialog/ReqOpenStory/window_011";

  // A locked story tells what it waits for, and leads there.
  static void GoThere(pilot::Journey& journey) {
    Open(journey, EPISODES, "episodes");
    // Needs the list of episodes to be open already. The row is a locked story, so the tap brings
    // its conditions instead of the story.
    journey.Tap(RowWith(EPISODES, "誰請妳算的"));
    Open(journey, TERMS, "locked");
    journey.Tap(std::string(TERMS) + "/Btn_Release");
  }
};

TEST_F(EventStoriesTest, TheStoryTabLeadsToTheEvent) {
  pilot::Journey journey("story-events", Start("done"));
  GoHome(journey);
  journey.Tap("BottomMiddle/StoryButton");
  // Messages may lie over the menu on arrival and are confirmed until the button can be seen.
  AgreeUntil(journey, std::string(TOP) + "Btn_Event");
  while (Agree(journey)) journey.Wait(1);
  journey.Tap(std::string(TOP) + "Btn_Event/door");
  Open(journey, EVENTS, "events");
  EXPECT_FALSE(IsShown(RowWith(EVENTS, "千瓦祭再開"))) << "its story is for sale";
  journey.Tap(RowWith(EVENTS, "千瓦祭"));
  GoThere(journey);
  // The number of the event is handed over as text and has to be there before the event's screen
  // opens.
  journey.WaitFor("the event's number", [] { return JumpData::Get()->banner_jump_param_str == "1"; });
  journey.WaitForPart("RankingEventTop");
  QuestRoad::Settle(journey, 3);
  // The way back has a varying number of screens, so it is walked until the event's screen is
  // gone, eight steps at most.
  for (int tries = 0; tries < 8 && scenes::FindAnywhere("RankingEventTop"); ++tries) {
    journey.Back();
    QuestRoad::Settle(journey);
  }
  Open(journey, "QuestSelect/UICanvas", "quests");
  // The jump has to be used up on the way. A number left behind would be read by the next screen
  // that looks for one.
  EXPECT_LT(JumpData::Get()->banner_jump_param, 1) << "the news would take it for their own";
}

TEST_F(EventStoriesTest, EventScreensGetTheirPlayersBack) {
  pilot::Journey journey("stories-of-event", Start("done"));
  GoHome(journey);
  const Ref<Desk> desk = SitDown();
  const Ref<StorySelect> stories = desk->CreateSubScene<StorySelect>();
  // Set before the screen is shown, so that it opens with the episodes of event 1 and not with the
  // tabs.
  stories->JumpFromEvent(1);
  const Routine routine = desk->StartRoutine(Desk::Show(stories));
  GoThere(journey);
  // Here the button ends the selection instead of opening a new screen, since the event's screen
  // is the one that called it.
  journey.WaitFor("the event's screen", [&] { return !routine.IsRunning(); });
  // Header and footer must not be left in a special state for the screen that gets the player
  // back.
  EXPECT_EQ(stories->m_CommonStatus, Common::Status::NONE);
  desk->ReleaseSubScene(stories);

  // The stories of the event for two do not wait for one another.
  WithPlayer([](sample::Player& me) { me.stories[StoryType::EVENT * sample::STORY_KIND + 402]; });
  // Marks the story as one that opens after the event, for the check of the lock below.
  MasterData::Get()->mStorySubEventData->Get(StoryType::EVENT, 402)->release_event_end = true;
  const Ref<StorySelect> pair = desk->CreateSubScene<StorySelect>();
  pair->JumpFromEvent(4);
  const Routine second = desk->StartRoutine(Desk::Show(pair));
  Open(journey, EPISODES, "pair");
  const std::string row = RowWith(EPISODES, "海景座");
  // Without the row, the missing lock below would prove nothing.
  ASSERT_TRUE(IsShown(row)) << row;
  EXPECT_FALSE(IsShown(row + "/Node_Episode/window_013_a/icon_001_lock"));
  journey.Tap(row);  // it is over, so that nothing is kept back
  journey.WaitForPart("SubEvent/Camera/BaseCamera", 60);
}

TEST_F(EventStoriesTest, WhatLockedStoriesWaitFor) {
  pilot::Journey journey("locked-stories", Start("done"));
  GoHome(journey);
  const Ref<Desk> desk = SitDown();
  // The cases drop one condition after another, and so show which is named first. With all set it
  // is the full audience, then the quest, the points, the end of the event and at last the story
  // before.
  const struct {
    const char* columns;  // quest, quest with all listeners, points, after the event, story before
    const char* text;
    bool leads_there;
  } CASES[] = {
      {"1,2,5,1,4000000007", "讓「下車鈴」坐滿聽眾之後開放。", true},
      {"1,,5,1,4000000007", "完成「售票亭前」之後開放。", true},
      {",,5,1,4000000007", "在「千瓦祭」收集更多彩繪瓦之後開放。", true},
      {",,,1,", "活動結束之後開放。", true},
      {",,,1,4000000008", "讀完「開場 上篇」，\n活動結束之後開放。", true},
      {",,,,4000000007", "第一次走進「千瓦祭」的會場就會開放。", true},
      {",,,,4000000008", "讀完「開場 上篇」之後開放。", false},
      {",,,,", "這段故事還在路上。", false},
  };
  for (const auto& one : CASES) {
    // The text of a case fills the last five columns of the first story, from open_area to
    // parent_id. The second story belongs to another event and serves as the one to be read
    // before.
    MasterData::Get()->mStorySubEventData = MStorySubEventData::Create(
        Format("id,event_id,story_main_title,story_sub_title,open_area,open_fan_area,event_point,"
               "release_event_end,parent_id\n4000000007,1,故事,下篇,{0}\n4000000008,2,開場,上篇,,,,,\n",
               one.columns));
    // Made anew for each case and after the table has been replaced, so that it is built from the
    // new conditions.
    const Ref<StorySelect> stories = desk->CreateSubScene<StorySelect>();
    stories->JumpFromEvent(1);
    const Routine routine = desk->StartRoutine(Desk::Show(stories));
    journey.WaitForPart(EPISODES);
    journey.Wait(1);
    journey.Tap(RowWith(EPISODES, "下篇"));
    journey.Wait(1);
    const std::string message = std::string(DIALOG) + "/basewin/thissentence";
    const std::string terms = std::string(TERMS) + "/Requirement/txt_Info2";
    // Conditions with a place to go to have their own window, the others a plain message. The text
    // is read from whichever is shown.
    const Ref<Label> text = scenes::FindAnywhere(IsShown(terms) ? terms : message)->Get<Label>();
    EXPECT_EQ(text->Text(), one.text);
    // The button belongs to the first kind alone: a story that is still to come, or one to be read
    // elsewhere, leads nowhere.
    EXPECT_EQ(IsShown(std::string(TERMS) + "/Btn_Release/button_036_normal"), one.leads_there) << one.text;
    // The first step back closes the message and the second leaves the episodes, which ends the
    // routine.
    journey.Back();
    journey.Wait(1);
    journey.Back();
    journey.WaitFor("the event's screen", [&] { return !routine.IsRunning(); });
    // Released before the next round, as that searches for the same paths and must not find the
    // old window.
    desk->ReleaseSubScene(stories);
  }
}

}  // namespace
}  // namespace game
