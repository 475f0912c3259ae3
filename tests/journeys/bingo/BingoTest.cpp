// The bingo night: its entrance, spins by hand and by the driver, and its end.
#include <deque>

#include "game/assets/Sound.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/home/data/MypageBanner.h"
#include "game/master/MasterData.h"
#include "game/player/JumpData.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/bingo/BingoVisit.h"
#include "tests/journeys/quest/DetailVisit.h"

namespace game {
namespace {

// Plays the bingo event through its screens against a sample server, where the server's record of
// the player is read and written with WithPlayer and the client's own state through UserData and
// MasterData. A test prepares points and drawn prizes with StartWith, queues the coming prizes in
// m_Prizes, goes to the hub and the wheel, and then compares what the screens show with what the
// server has booked. Prizes have to be queued before the press on the spin button, as the draw
// takes the front of the queue. A spin costs 30 points, and the expected sums rest on that.
class BingoTest : public BingoVisit {
 protected:
  static constexpr char WINDOW[] = "Canvas/SystemEventreward", NEXT[] = "Btn_NextSheet/Button/Normal";
  static constexpr int FILL_A_SHEET = 60000005,
                       GUIDES[] = {Tutorial::BINGO_EVENT_TOP, Tutorial::BINGO_ROULETTE};

  // Gives back the preparation for a Journey instead of running it. The closure holds its own
  // copies of points and drawn, so they outlive this call.
  std::function<void()> StartWith(int points, std::map<int, int> drawn = {}) {
    return [=, this] {
      Start("done")();
      WithPlayer([&](sample::Player& player) {
        player.items[POINT].count = points;
        player.bingo[RUN].drawn = drawn;
        // Without their records both guides run again, which lets the first test check that
        // playing brings them to their end.
        for (const int guide : GUIDES) player.guides.erase(guide);
      });
    };
  }

  // Hurries a spin, and counts the windows that it opens.
  static int HurriedSpin(pilot::Journey& journey) {
    journey.Tap(SPIN);
    journey.WaitForPart(SKIP);
    journey.Tap(SKIP);
    return Hurry(journey);
  }
  // Goes on for as long as the cover lies over the wheel, at most 60 rounds of 0.6 seconds or
  // more. A reward window is confirmed and counted, a dialog is agreed to without being counted,
  // and otherwise a tap on the foreground hastens the show. Without a cover at the start it gives
  // back 0 at once, so call it after the spin has begun.
  static int Hurry(pilot::Journey& journey) {
    int windows = 0;
    for (int tries = 0; tries < 60 && IsShown("BingoPlayScene/FrontCanvas/Cover"); ++tries) {
      journey.Wait(0.6);
      if (IsShown(WINDOW)) {
        journey.Wait(0.4);
        journey.Tap(std::string(WINDOW) + "/Btn_OK");
        ++windows;
      } else if (!Agree(journey) && IsShown("FrontCanvas/Fore")) {
        journey.Tap("FrontCanvas/Fore");
      }
    }
    return windows;
  }
  // The server takes the price although the client gets no usable reply: 50 - 30 leaves 20. A
  // second request would leave fewer points and raise the count, so the two checks together show
  // that the spin was sent once and that the client went back to the title.
  void ExpectFailedSpinIsPaidOnce(const char* name, sample::Fault fault) {
    pilot::Journey journey(name, StartWith(50));
    GoToHub(journey);
    OpenWheel(journey);
    m_World.Fail(fault, "prot=22310");
    journey.Tap(SPIN);
    AgreeUntil(journey, "Safe/Start");
    EXPECT_EQ(m_World.RequestCount("prot=22310"), 1);
    WithPlayer([](sample::Player& player) { EXPECT_EQ(player.items[POINT].count, 20); });
  }
  // Counts on the server's side, so a prize shows up here without the client fetching its presents
  // again.
  int Presents() {
    int count = 0;
    WithPlayer([&](const sample::Player& player) { count = static_cast<int>(player.presents.size()); });
    return count;
  }

  std::deque<int> m_Prizes;
  // Answers the server's draws. A draw among 8 is taken for the wheel and gets the next queued
  // prize, counted from zero, so a queued 6 is answered with 5. Other draws, and the wheel once
  // the queue is empty, get 0, which on the wheel is prize 1. It is declared after m_Prizes and so
  // is destroyed before the queue that it reads.
  sample::FixedChance m_Luck{[this](int choices) {
    if (choices != 8 || m_Prizes.empty()) return 0;
    const int prize = m_Prizes.front();
    m_Prizes.pop_front();
    return prize - 1;
  }};
};

TEST_F(BingoTest, SpinsMakeALineThenTwoAtOnceAndANewSheetFollows) {
  // Enough for six spins with a rest too small for a seventh: 185 - 6 * 30 = 5.
  pilot::Journey journey("bingo", StartWith(185));
  GoToHub(journey);
  EXPECT_TRUE(UserData::Get()->IsReadStory(std::int64_t{4'000'000'201}));
  journey.Shot("hub");
  ExpectPictures("BingoEventTop");
  EXPECT_FALSE(IsShown("AreaScrollWindow/QuestCampaign/LpCamp")) << "no campaign is on";
  EXPECT_FALSE(IsShown(RowWith(std::string(TOP) + "/AreaScrollWindow/List/ScrollV/Scroll/Content", "前門") +
                       "/Button/Lock"));
  // A settings file from another time has to be there before the wheel opens, since opening is
  // what replaces it.
  const std::string settings = LocalSave::BINGO_EVENT_FILE_PATH(RUN), old = R"({"date":1,"FreeOpen":1})";
  Util::SaveGameFile(settings, old);
  OpenWheel(journey);
  EXPECT_NE(Util::LoadGameFile(settings), old) << "the middle opens anew each season";
  journey.Shot("wheel");
  ExpectPictures("BingoPlayScene");
  // Neither button is open yet: the driver needs three spins by hand, and the next sheet needs
  // lines. A press has to bring up a dialog, which Agree closes before the next one is tried.
  for (const char* sealed : {"SafeArea/Btn_Auto", "SafeArea/Btn_NextSheet"}) {
    journey.Tap(sealed);
    journey.Wait(0.7);
    EXPECT_TRUE(Agree(journey)) << sealed;
    journey.Wait(0.7);
  }
  const int presents = Presents();
  // The second 2 is a repeat and makes no line. The 5 completes the first line, 8 and 3 complete
  // none, and the 6 completes two at once.
  m_Prizes = {2, 2, 5, 8, 3, 6};
  journey.Tap(SPIN);
  journey.WaitForPart("SafeArea/GetItem");
  journey.Wait(1);
  journey.Shot("prize");
  journey.WaitForPart(WINDOW);
  journey.Wait(0.5);
  journey.Shot("window");
  EXPECT_EQ(Hurry(journey), 1);
  EXPECT_EQ(HurriedSpin(journey), 1) << "the same prize again";
  // One window for the prize and one for the line.
  EXPECT_EQ(HurriedSpin(journey), 2) << "a diagonal";
  EXPECT_TRUE(IsShown("Btn_Auto/Button/Normal")) << "after three spins by hand";
  EXPECT_EQ(HurriedSpin(journey), 1);
  EXPECT_EQ(HurriedSpin(journey), 1);

  // The sixth spin is not skipped, so that the show of the lines can be pictured. Its prize window
  // is confirmed here by hand, which leaves two windows, one for each line, to the Hurry below.
  journey.Tap(SPIN);
  journey.WaitForPart(WINDOW, 30);
  journey.Wait(0.5);
  journey.Tap(std::string(WINDOW) + "/Btn_OK");
  journey.WaitForPart("BingoLightSpine");
  journey.Wait(0.3);
  journey.Shot("line");
  journey.WaitForPart("BingoSpine/Bus/2");
  journey.Wait(0.7);
  journey.Shot("two-lines");
  EXPECT_EQ(Hurry(journey), 2);
  // Six prizes, the repeated one included, and three lines.
  EXPECT_EQ(Presents(), presents + 6 + 3);
  EXPECT_EQ(TextOf("Sheet/txt_SpinNum"), "6");

  journey.Tap(SPIN);
  journey.Wait(0.7);
  EXPECT_TRUE(Agree(journey)) << "five points are too few";
  // Still six: the client refuses the seventh spin by itself, without asking the server.
  EXPECT_EQ(m_World.RequestCount("prot=22310"), 6);
  journey.Wait(0.7);
  journey.Tap("SafeArea/Btn_DropList");
  journey.Wait(1);
  journey.Shot("lines");
  journey.Tap("PageNum/Next");
  journey.Wait(0.5);
  EXPECT_TRUE(IsShown("BingoRewardList/Info"));
  journey.Shot("last-sheet");
  journey.Back();
  journey.Wait(1);
  journey.Back();
  journey.Wait(2);
  // The hub has to show the new sum after the way back, not the 185 from its first opening.
  EXPECT_EQ(TextOf(std::string(TOP) + "/Point/txt_pointNum"), "5");
  WithPlayer([](sample::Player& player) {
    for (const int guide : GUIDES) EXPECT_EQ(player.guides[guide], Tutorial::OneTimeStep::END) << guide;
  });
}

TEST_F(BingoTest, TheDriverSpinsUntilTheSheetIsFullAndEnoughLinesOpenTheNext) {
  // With five of the eight prizes already drawn, 6, 7 and 8 are what is missing.
  pilot::Journey journey("bingo-auto", StartWith(500, {{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}}));
  GoToHub(journey);
  OpenWheel(journey);
  EXPECT_TRUE(IsShown("Sheet/Item_1/icon_000_itemget")) << "what has been won is marked";
  journey.Tap("SafeArea/Btn_Auto");
  Settle(journey);
  // The driver draws 6, 6, 7 and 8. With the 8 the sheet is full and it stops, so the 1 stays in
  // the queue.
  m_Prizes = {6, 6, 7, 8, 1};
  journey.Tap(SPIN);
  journey.WaitForPart("RouletteAutoResult");
  // Back is pressed again and again, as one press may come while the result is still being shown.
  for (int tries = 0; tries < 40 && IsShown("RouletteAutoResult"); ++tries) {
    journey.Wait(1);
    journey.Back();
  }
  journey.WaitForPart("BingoCompleteSpine");
  journey.Wait(0.8);
  journey.Shot("full");
  journey.Wait(3);
  Hurry(journey);
  journey.Shot("second-sheet");
  EXPECT_EQ(TextOf("Sheet/txt_SheetNum"), "卡2");
  // Four spins were paid: 500 - 4 * 30 = 380. A fifth would have left 350.
  EXPECT_EQ(UserData::Get()->HaveItemNum(POINT), 380);
  // Asked twice: after the full sheet, and again after a sheet was left with seven prizes of
  // eight, which must not count as filled.
  const auto expectOneFull = [this] {
    WithPlayer([](sample::Player& player) { EXPECT_EQ(player.missions[FILL_A_SHEET].progress, 1); });
  };
  expectOneFull();
  WithPlayer([](const sample::Player& player) {
    // The presents are ordered by key, so the last entry is the newest one.
    EXPECT_EQ(player.presents.rbegin()->second.kind, ItemType::DIA)
        << "of the last line, not of the one before";
  });

  // The mode is kept, and a sheet with its required lines may be left.
  WithPlayer([](sample::Player& player) {
    for (int prize = 1; prize < 8; ++prize) player.bingo[RUN].drawn[prize] = 1;
  });
  // The drawn prizes were changed on the server behind the client's back. Leaving the wheel and
  // the hub and entering anew makes the client fetch them.
  for (int screens = 0; screens < 2; ++screens) {
    journey.Back();
    journey.Wait(2.5);
  }
  EnterEvent(journey);
  OpenWheel(journey);
  journey.Tap("SafeArea/Btn_NextSheet");
  Settle(journey, 3);
  EXPECT_EQ(TextOf("Sheet/txt_SheetNum"), "卡3");
  expectOneFull();
  journey.Tap(SPIN);
  // The driver's result comes without another press on its button.
  journey.WaitForPart("RouletteAutoResult");
}

TEST_F(BingoTest, AfterTheQuestsOnlyTheWheelIsLeftAndThenNotEvenThat) {
  pilot::Journey journey("bingo-end",
                         StartWith(50, {{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}, {6, 1}, {7, 1}}));
  GoToHub(journey);
  journey.Tap(RowWith(std::string(TOP) + "/AreaScrollWindow/List/ScrollV/Scroll/Content", "前門"));
  journey.WaitForPart("QuestDetail");
  EXPECT_EQ(UserData::Get()->m_SelectQuest, 200201);
  // Back from the quest's detail to the hub, and from there to the tab where EnterEvent begins.
  for (int screens = 0; screens < 2; ++screens) {
    Settle(journey);
    journey.Back();
  }
  Settle(journey);

  // Changes the client's table alone. With the end set to the start the quests are over, while the
  // time for rewards still runs, so entering leads on to the wheel without a press on its button.
  auto& run = const_cast<MEventSchedule::One&>(*MasterData::Get()->mEventSchedule->Get(RUN));
  run.event_end = run.event_start;
  EnterEvent(journey);
  journey.WaitForPart("BingoPlayScene");
  // The server has its own table. At first only the server knows that the time for rewards is
  // over.
  m_World.WithWorld([](sample::World& world) {
    auto& known = const_cast<MEventSchedule::One&>(*world.AllTables().event_runs->Get(RUN));
    known.reward_end = known.event_start;
  });
  // In the first round the client still believes in the event, sends one spin and one change of
  // sheet, and is refused by the server. In the second it knows better and shows its dialog
  // without a request, so both counts stay at 1.
  for (const bool doesClientKnow : {false, true}) {
    if (doesClientKnow) run.reward_end = run.event_start;
    for (const char* button : {SPIN, "SafeArea/Btn_NextSheet"}) {
      journey.Tap(button);
      journey.Wait(1);
      EXPECT_TRUE(Agree(journey));
      Settle(journey);
    }
    EXPECT_EQ(m_World.RequestCount("prot=22310"), 1);
    EXPECT_EQ(m_World.RequestCount("prot=22312"), 1);
  }
  // The refused spin has cost nothing.
  WithPlayer([](sample::Player& player) { EXPECT_EQ(player.items[POINT].count, 50); });
  // A single Back leaves the event, as there is no hub to return to once the quests are over.
  journey.Back();
  journey.WaitFor("the hub to go", [] { return !scenes::FindAnywhere("BingoEventTop"); });
}

TEST_F(BingoTest, AReplyWithoutResultsIsAFailedCall) {
  ExpectFailedSpinIsPaidOnce("bingo-empty", sample::Fault::EMPTY);
}

TEST_F(BingoTest, ASpinWhoseReplyIsLostIsNotSentAgain) {
  ExpectFailedSpinIsPaidOnce("bingo-lost", sample::Fault::CUT);
}

TEST_F(BingoTest, AnEventWithoutItsStoryKeepsNobodyOut) {
  constexpr int FRONT_DOOR = 200201;
  pilot::Journey journey("bingo-story", StartWith(50));
  WithPlayer([=](sample::Player& me) {
    me.show_id = "1";  // for whom no story has been tried
    me.quests[FRONT_DOOR].cleared = true;
  });
  // The count is far above the number of tries, so the story's texts fail to load throughout the
  // test.
  m_World.Fail(sample::Fault::DROP, "story_text_40", 1000);
  GoHome(journey);
  const auto enter = [&] {
    // Ties the second story to the quest marked as cleared above, so that both stories are due. It
    // is set before every entry, since the rounds in between pass through the title.
    MasterData::Get()->mStorySubEventData->Get(StoryType::EVENT, 402)->openArea_ = FRONT_DOOR;
    OpenTab(journey);
    EnterEvent(journey);
  };
  for (int tries = 0; tries < 4; ++tries) {  // two for the opening, two for what the quest has opened
    enter();
    AgreeUntil(journey, "Safe/Start");
    journey.Tap(TITLE);
    AgreeUntilHome(journey);
  }
  // After two failures for each story the fifth entry goes through, and the wheel can be reached.
  enter();
  OpenWheel(journey);
}

TEST_F(BingoTest, AQuestBringsPointsAndTheQuestsEndDuringTheNext) {
  pilot::Journey journey("bingo-quest", StartWith(0));
  // Starts the quest of the given row and runs meanwhile once the battle is on. Then it presses
  // its way through dialogs and result pages until the quest's detail is gone, for at most 240
  // rounds.
  const auto play = [&](const std::string& area, const std::function<void()>& meanwhile) {
    journey.Tap(RowWith(std::string(TOP) + "/AreaScrollWindow/List/ScrollV/Scroll/Content", area));
    DetailRoad::StartBattle(journey);
    journey.WaitForPart("AutoSkip/AutoButton", 60);
    meanwhile();
    for (int tries = 0; tries < 240 && scenes::FindAnywhere("QuestDetail"); ++tries) {
      journey.Wait(1);
      // A dialog comes first, as it lies over the pages that the taps below are meant for.
      if (Agree(journey)) continue;
      if (IsShown("BattleResult")) journey.TapAt({200, 500});  // hurries a page
      if (IsShown("BattleResult") || IsShown("QuestAfterFriendOrder")) journey.Back();
    }
    Settle(journey, 4);
  };
  GoToHub(journey);
  play("前門", [&] {
    Settle(journey, 8);
    journey.Tap("AutoSkip/AutoButton");  // and stays on
  });
  journey.Shot("cleared");
  const int points = UserData::Get()->HaveItemNum(POINT);
  EXPECT_GT(points, 0);
  EXPECT_EQ(TextOf(std::string(TOP) + "/Point/txt_pointNum"), std::to_string(points));

  // The event ends while the battle is running, so the way out of the result has to lead to the
  // wheel instead of the hub's quests.
  play("博愛座", [] {
    auto& run = const_cast<MEventSchedule::One&>(*MasterData::Get()->mEventSchedule->Get(RUN));
    run.event_end = run.event_start;
  });
  journey.Shot("over");
  EXPECT_TRUE(IsShown(SPIN));
  journey.Back();
  journey.WaitFor("the hub to go", [] { return !scenes::FindAnywhere("BingoEventTop"); });
}

TEST_F(BingoTest, AMissionLeadsStraightToTheWheel) {
  // The five drawn prizes do not make enough lines for the next sheet; the 6 drawn below does.
  pilot::Journey journey("bingo-mission", StartWith(50, {{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}}));
  GoHome(journey);
  JumpData::MissionJump(MMission::Transition::BINGO_ROULETTE);
  journey.Tap("BottomMiddle/QuestButton");
  // The wheel opens over the hub by itself, so OpenWheel is not called here.
  journey.WaitForPart("BingoEventTop");
  Settle(journey, 5);
  journey.Shot("wheel");
  EXPECT_TRUE(IsShown(SPIN));
  EXPECT_FALSE(IsShown(NEXT));
  m_Prizes = {6};
  HurriedSpin(journey);
  journey.Shot("enough-lines");
  EXPECT_TRUE(IsShown(NEXT));
  // The explanation of the next sheet is noted in the device's file.
  EXPECT_THAT(*Util::LoadGameFile(LocalSave::BINGO_EVENT_FILE_PATH(RUN)),
              testing::HasSubstr(R"("NextSheet":1)"))
      << "explained once";
  journey.Back();
  journey.WaitForPart("MissionWindow");
}

TEST_F(BingoTest, TheHomeScreensBannerLeadsThereAndBack) {
  pilot::Journey journey("bingo-home", StartWith(50));
  GoHome(journey);
  // All runs in the client's table are pointed at this event, so it does not matter which one the
  // banner shows.
  for (const auto& run : MasterData::Get()->mEventSchedule->Rows()) {
    const_cast<MEventSchedule::One&>(*run).schedule_id = RUN;
    const_cast<MEventSchedule::One&>(*run).event_id = RUN;
  }
  const_cast<MEventList::One&>(*MasterData::Get()->mEventList->Get(RUN)).duet_icon = 1;
  // Kept to check at the end that the home screen's music is back after the event.
  const std::string music = Sound::Get()->GetPlayBgm();
  journey.Tap("EventBanner/Mask");
  journey.WaitForPart("BingoEventTop");
  Settle(journey, 3);
  journey.Shot("hub");
  journey.Tap("SystemEventTop/Btn_Item");  // it has no presents for two, so the hub comes back
  journey.Wait(2);
  OpenWheel(journey);
  journey.Shot("wheel");
  journey.Back();
  journey.Wait(2);
  journey.Back();
  journey.WaitFor("the hub to go", [] { return !scenes::FindAnywhere("BingoEventTop"); });
  journey.Wait(2);
  journey.Shot("home");
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), music);

  // The press on a banner of the strip does not make her speak again, over her greeting.
  for (const auto& banner : MasterData::Get()->mMypageBanner->Rows()) {
    const_cast<MypageBanner::One&>(*banner).jump = MypageBanner::Jump::EVENT;
    const_cast<MypageBanner::One&>(*banner).val.clear();
  }
  journey.Tap("banner_mask");
  journey.WaitForPart("BingoEventTop");
  Settle(journey, 3);
  // The voice has to stop first, or the wait for her greeting below could be met by words begun
  // earlier.
  journey.WaitFor("silence", [] { return !Sound::Get()->IsPlayingVoice(); });
  journey.Back();
  journey.WaitFor("her greeting", [] { return Sound::Get()->IsPlayingVoice(); });
  const auto words = [] { return TextOf("base_hukidashi/txt_hukidashi"); };
  const std::string greeting = words();
  journey.Wait(1);
  // A second speech would have replaced the words in the bubble within this second.
  EXPECT_EQ(words(), greeting);
}

}  // namespace
}  // namespace game
