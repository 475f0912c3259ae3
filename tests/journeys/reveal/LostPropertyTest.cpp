/*
 * Plays the box draws, the prize wheel and a bingo list from the home screen, with the server's
 * chance fixed where the prize matters, so that counts, angles and sums can be foretold. StartWith
 * prepares the player on the server, the test goes home and opens a dialog, and what the screen
 * shows is held against known numbers or the server's own record of the player. A FixedChance is
 * declared before the journey, so it outlives every draw it decides.
 */
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Root.h"
#include "game/gacha/bag/RouletteAutoResult.h"
#include "game/gacha/bag/RouletteDialog.h"
#include "game/gacha/box/BoxGachaTop.h"
#include "game/master/MasterData.h"
#include "game/player/TemporaryData.h"
#include "game/server/DBConnect.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/reveal/ShowVisit.h"

namespace game {
namespace {

class LostPropertyTest : public ShowVisit {
 protected:
  static constexpr int EVENT = 3, NUMBER = 11034, BAG = 12001;
  static constexpr char AGREE[] = "BoxGachaPlayCheck/window_011/Btn_OK/button_036_normal";
  static constexpr char NEXT_BOX[] = "Btn_NextBox/button_042_normal",
                        BOX_NUMBER[] = "ScrollWindow/Title/txt_BoxNum";

  // The returned function runs only when the journey calls it, so item and count are copied into
  // it. Start has to come first, because it sets up the player that the other lines change. The
  // present box is emptied so that a test can count its prizes from zero.
  std::function<void()> StartWith(int item, int count) {
    return [=, this] {
      Start("rich")();
      WithPlayer([&](sample::Player& me) {
        me.items[item] = {count, count};
        me.presents.clear();
        me.passes.clear();  // or the day would bring new ones
      });
    };
  }
  // Opens the box without the button that leads to it, so the sheet is fetched here first. The
  // routine gets its reply during the one-second wait; without that, m_ResponseJson might still
  // hold the answer to an earlier call.
  void OpenBox(pilot::Journey& journey) {
    DBConnect* connect = DBConnect::Get();
    Root::Get()->StartRoutine(connect->GetBoxGachaSheetItem(EVENT));
    journey.Wait(1);
    UserData::Get()->LoadBoxGachaEventDB(connect->m_ResponseJson);
    Open<BoxGachaTop>(
        [](BoxGachaTop& box) { box.SetEvent(MasterData::Find(&MasterData::mEventSchedule, EVENT)); });
    journey.Wait(1);
  }
  // Stops once the agreement is given. What follows is up to the caller: Answer for a result
  // window, or a dialog if the draw is refused.
  static void Draw(pilot::Journey& journey, int button) {
    journey.Tap(Format("Btn_Gacha_{0}/button_050_normal", button));
    journey.Wait(0.5);
    journey.Shot("agree");
    ExpectWords("BoxGachaPlayCheck");
    journey.Tap(AGREE);
  }
  // The layout depends on the draw: BoxGachaResultSingle after button 1, BoxGachaResult after
  // button 2, BoxGachaResultList after button 3. Waiting for the full path therefore also checks
  // that the right window came.
  static void Answer(pilot::Journey& journey, const std::string& layout, const std::string& button) {
    const std::string path = Format("RectMask/{0}/window_011/{1}", layout, button);
    journey.WaitForPart(path);
    journey.Wait(0.5);
    journey.Shot("prizes");
    journey.Tap(path);
    journey.Wait(1.2);
  }
};

// The 52 items are used up step by step: two draws of ten leave 32, button 3 takes the 30 still in
// the first box, and a single draw from the second leaves 1. Each item spent brings one present,
// hence 51.
TEST_F(LostPropertyTest, ABoxIsEmptiedAndTheNextOneOpens) {
  const sample::FixedChance keyPrizesFirst([](int) { return 0; });
  pilot::Journey journey("box", StartWith(NUMBER, 52));
  GoHome(journey);
  OpenBox(journey);
  journey.Shot("full");
  // Nothing has been drawn yet, so the button brings only a notice to confirm, and the first box
  // stays.
  journey.Tap(NEXT_BOX);
  journey.Tap(DIALOG_OK);
  journey.Tap("Btn_RewardList/button_040_normal");
  journey.Tap("PageNum/NextButton");
  journey.Wait(0.5);
  EXPECT_EQ(Words("window_005_a/txt_ItemBody"), "1/1");
  journey.Shot("all-boxes");
  journey.Tap("window_001/Btn_OK/button_036_normal");

  Draw(journey, 2);
  Answer(journey, "BoxGachaResult", "Btn_Again/button_037_normal");
  journey.Tap(AGREE);
  Answer(journey, "BoxGachaResult", "Btn_OK/button_036_normal");
  EXPECT_EQ(Words("Point/txt_pointNum"), "32");
  journey.Shot("key-prize-out");
  // Now the same button asks whether to move on. Back declines, so the box number must still be 1.
  journey.Tap(NEXT_BOX);
  journey.Wait(1);
  journey.Back();
  journey.Wait(1);
  EXPECT_EQ(Words(BOX_NUMBER), "1");

  Draw(journey, 3);
  Answer(journey, "BoxGachaResultList", "Btn_OK_2/button_036_normal");
  EXPECT_EQ(Words(BOX_NUMBER), "2");
  journey.Shot("second");
  Draw(journey, 1);
  Answer(journey, "BoxGachaResultSingle", "Btn_OK/button_036_normal");
  // One item cannot pay for ten, so a dialog comes up in place of the agreement and the item is
  // kept.
  journey.Tap("Btn_Gacha_2/button_050_normal");
  journey.Tap(DIALOG_OK);
  WithPlayer([](sample::Player& me) {
    EXPECT_EQ(me.items[NUMBER].count, 1);
    EXPECT_EQ(me.presents.size(), 51);
  });
  journey.Wait(0.5);
  journey.Back();
  Close(journey);
}

TEST_F(LostPropertyTest, ABoxIsLeftEarlyButNotOnceTheEventIsOver) {
  const sample::FixedChance keyPrizesFirst([](int) { return 0; });
  pilot::Journey journey("box-left", StartWith(NUMBER, 30));
  GoHome(journey);
  OpenBox(journey);
  // The given step runs after the prizes are confirmed and before the move. An event that ends
  // there lets the draw through and stops only the change of box.
  const auto drawAndMoveOn = [&](auto meanwhile) {
    Draw(journey, 2);
    Answer(journey, "BoxGachaResult", "Btn_OK/button_036_normal");
    meanwhile();
    journey.Tap(NEXT_BOX);
    journey.Wait(1);
    journey.Shot("question");
    EXPECT_TRUE(Agree(journey));
    journey.Wait(2);
  };
  drawAndMoveOn([] {});
  EXPECT_EQ(Words(BOX_NUMBER), "2");

  drawAndMoveOn([this] {
    m_World.WithWorld([](sample::World& world) {
      // A date this close to the start of Unix time is long past. It is changed in the server's
      // tables alone, so the open screen learns of it from the refusal.
      world.AllTables().boxes->Get_FromEvent(EVENT)->end_date = Date(std::int64_t{1});
    });
  });
  journey.Shot("over");
  journey.Tap(DIALOG_OK);
  journey.Wait(1);
  EXPECT_EQ(Words(BOX_NUMBER), "2");
  Draw(journey, 1);  // no cover is in the way
  journey.Tap(DIALOG_OK);
  journey.Wait(1);
  // 30 less two draws of ten; the single draw after the end took nothing.
  EXPECT_EQ(Words("Point/txt_pointNum"), "10");
  journey.Back();
  Close(journey);
}

TEST_F(LostPropertyTest, ADrawThatBringsNothingHasFailed) {
  pilot::Journey journey("box-empty", StartWith(NUMBER, 30));
  GoHome(journey);
  OpenBox(journey);
  const int money = UserData::Get()->money;
  // Set only now, so that the box itself could still be fetched. Neither the money nor the 30
  // items may change after a draw without a result.
  m_World.Fail(sample::Fault::EMPTY, "prot=22320");
  Draw(journey, 1);
  journey.WaitForPart(DIALOG);
  journey.Shot("lost");
  EXPECT_EQ(UserData::Get()->money, money);
  EXPECT_EQ(Words("Point/txt_pointNum"), "30");
}

TEST_F(LostPropertyTest, TheWheelStopsOnThePrizeThatWasPaid) {
  static constexpr int TICKET = 4001;
  // Captured by reference in luck, so a new value steers the spins that come after it.
  int lot = 50;  // of the fifth place
  const sample::FixedChance luck([&](int) { return lot; });
  pilot::Journey journey("lucky-bag", StartWith(BAG, 8));
  GoHome(journey);
  Open<RouletteDialog>([](RouletteDialog& bag) { bag.SetItemGacha(1); });
  const auto angle = [] { return scenes::FindAnywhere("RouletteRotate")->LocalAngles().z; };
  journey.WaitForPart("LightSpine");
  journey.Shot("waiting");
  ExpectWords("RouletteDialog", "ItemNum");
  journey.Tap("Btn_Provide/button_089_normal");
  journey.Wait(1.5);
  journey.Shot("rates");
  journey.Back();

  journey.Tap("Roulette/PlayButton");
  journey.WaitForPart("GetItem/GetText");
  journey.Wait(0.3);
  journey.Shot("prize");
  // The places are 45 degrees apart: lot 0 stops at 22.5, the fifth place at 22.5 + 4 * 45 =
  // 202.5.
  EXPECT_EQ(angle(), 202.5f);
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.presents.rbegin()->second.thing, TICKET); });

  lot = 0;
  // A spin that is cut short must still end at the angle of its prize.
  journey.Tap("Roulette/PlayButton");
  journey.Tap("UICanvas2/SkipButton");
  journey.Tap("UICanvas3/FullScreen");
  journey.WaitForPart("LightSpine", 0.2);
  EXPECT_EQ(angle(), 22.5f);

  // Two of the eight bags are gone, so the most is 6. With lot still 0 they all win the same, 100
  // each, shown as a sum of 600.
  journey.Tap("btn_ItemMax/button_059_normal");
  journey.Run();
  EXPECT_EQ(Words("ItemNum/txt_ItemNum"), "6");
  journey.Tap("Roulette/PlayButton");
  journey.Tap("UICanvas/Fore");
  journey.WaitForPart("Window/Btn_OK/button_036_normal", 0.5);
  journey.Wait(0.5);
  EXPECT_EQ(Words("RewardItem_Roulette/1/Num/Text"), "600");
  journey.Shot("six");
  journey.Tap("Window/Btn_OK/button_036_normal");
  Close(journey);  // no bag is left
}

TEST_F(LostPropertyTest, ABagStaysShutWhileThePresentBoxIsFull) {
  pilot::Journey journey("lucky-bag-full", StartWith(BAG, 8));
  GoHome(journey);
  WithPlayer([](sample::Player& me) {
    // Filled only here because StartWith empties the box. The refusal must come before the bag is
    // spent, so all 8 remain at the end.
    while (me.presents.size() < 999)
      me.presents[++me.last_present] = {ItemType::MONEY, 0, 1, "", clock::UnixSeconds() + Date::DAY};
  });
  Open<RouletteDialog>([](RouletteDialog& bag) { bag.SetItemGacha(1); });
  journey.WaitForPart("LightSpine");
  journey.Tap("Roulette/PlayButton");
  journey.WaitForPart(DIALOG_OK);
  journey.Shot("full");
  journey.Tap(DIALOG_OK);
  Close(journey);
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.items[BAG].count, 8); });
}

TEST_F(LostPropertyTest, TurnsOfABingoAreListedWithTheirLines) {
  pilot::Journey journey("bingo-turns", Start("rich"));
  GoHome(journey);
  TemporaryData::Get()->m_SelectEventSchedule = 2;
  // The list is filled directly, with no spin before it. The 8 that ends the second turn has to
  // appear as its number of lines, in a full-width digit.
  Open<RouletteAutoResult>([](RouletteAutoResult& list) { list.SetReward(1, {{2, 0, 0}, {5, 5, 8}}, 4, 0); });
  journey.WaitForPart("Window/Btn_OK/button_036_normal");
  journey.Shot("totals");
  EXPECT_TRUE(IsShown("RewardItem/Bingo_3"));
  EXPECT_EQ(Words("RewardItem_Bingo/3/Text"), "８條線");
  journey.Back();
  Close(journey);
}

}  // namespace
}  // namespace game
