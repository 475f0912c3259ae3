/*
 * Walks through the windows that greet a returning player: login bonuses, cards with a stamp, and
 * birthdays. Time passes by moving the sample player's last visit back, or is bypassed by queueing
 * bonuses in UserData; either is done away from the home screen, so that going home counts as a
 * fresh visit. The windows are then closed one after another, so the order of the See calls is
 * itself part of what is tested.
 */
#include "engine/ui/ScrollArea.h"
#include "game/assets/Sound.h"
#include "game/master/MasterData.h"
#include "game/mission/data/MLoginBonusPrize.h"
#include "game/player/LocalSave.h"
#include "tests/journeys/CardReveal.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

class LoginBonusTest : public GameVisit {
 protected:
  static constexpr char DAYS[] = "UICanvas/LoginBonusDaily", CARD[] = "UICanvas/LoginBonus_sdcb",
                        ANNIVERSARY[] = "UICanvas/LoginBonusAnniversary",
                        CARD_LIST[] = "LoginBonus_sdcb/window_036/Mask/ScrollV/ScrollV/Scroll",
                        STAMP[] = "GetCanvas/SafeArea/Mask/Stamp";

  // Waits for the stamp, takes the picture and closes it.
  static void See(pilot::Journey& journey, const std::string& layout, const std::string& shot) {
    // The wait is for the button and not for the layout, since a card can be on screen well before
    // its button is.
    const std::string ok = layout + "/Btn_OK/button_036_normal";
    journey.WaitForPart(ok, 60);
    journey.Wait(1.8);
    journey.Shot(shot);
    // CARD is the one layout that must come without the greeter. As layout is a std::string, this
    // compares the text and not two addresses.
    EXPECT_EQ(IsShown("CharaCanvas/Chara/NewStoryChara"), layout != CARD) << shot << ": who greets";
    journey.Tap(ok);
    journey.Wait(0.6);
  }

  // The day of the card on which the stamp lies.
  static std::string StampedDay() {
    // Stamp and slots hang under different parents, so each icon is first brought into the space
    // of the canvas. With the stamp at x = 120, an icon at 120.4 matches and one at 121.5 does
    // not. An empty string means that no active slot lies under the stamp.
    const float x = scenes::FindAnywhere(STAMP)->AnchoredPosition().x;
    const Ref<Node> canvas = scenes::FindAnywhere("LoginBonus2/UICanvas");
    for (const Ref<Node>& slot : scenes::FindAnywhere(CARD_LIST)->Need("Content")->Children()) {
      if (slot->Active() && std::abs(canvas->ToLocal(slot->Need("icon_000_itemget")->Position()).x - x) < 1)
        return slot->Need<Label>("day/txt_day")->Text();
    }
    return "";
  }

  static void Leave(pilot::Journey& journey) {
    journey.Tap("BottomMiddle/MenuButton");
    journey.WaitForPart("MenuTop/UICanvas");
    journey.Wait(1);
  }
  void ComeBackAfter(pilot::Journey& journey, int days) {
    Leave(journey);
    WithPlayer([=](sample::Player& me) {
      // Only the last visit moves by the whole absence; the login counts move by a single day. An
      // absence of 20 days is therefore seen as one by the visit, while each count is just one day
      // older.
      me.visits.last -= days * Date::DAY;
      for (auto& [id, count] : me.logins) count.last -= Date::DAY;
    });
    journey.Tap("BottomMiddle/HomeButton");
  }
  // Shows these at the next visit of the home screen, whatever the server says.
  static void Queue(pilot::Journey& journey, const std::vector<std::pair<int, int>>& days) {
    Leave(journey);
    for (const auto& [id, day] : days) UserData::Get()->AddLoginBonus(id, day, true);
    journey.Tap("BottomMiddle/HomeButton");
  }
};

TEST_F(LoginBonusTest, DayAfterDay) {
  pilot::Journey journey("login-days", Start("done"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  // Dialogs may come before the first bonus, so each round agrees to what is there and looks
  // again. Running out of rounds is not reported here; the next See then has nothing to close.
  for (int seconds = 0; seconds < 60 && !IsShown("LoginBonus2"); ++seconds) {
    Agree(journey);
    journey.Wait(1);
  }
  See(journey, CARD, "first-days");
  See(journey, DAYS, "event");
  journey.WaitForPart(CARD);
  EXPECT_FALSE(IsShown(std::string(CARD) + "/Btn_OK/button_036_normal"))
      << "until it has rolled back to today";
  journey.WaitForPart(std::string(CARD) + "/Btn_OK/button_036_normal");
  journey.Wait(0.3);
  journey.Shot("falling");
  journey.Wait(1.2);
  EXPECT_EQ(StampedDay(), "第1天");
  journey.Tap("Btn_sendR/button_036_normal");
  journey.Shot("second-week");
  // 1 is the right end of the list, so the button leading further right has to be gone as well.
  EXPECT_EQ(journey.WaitForPart(CARD_LIST)->Get<ScrollArea>()->HorizontalPosition(), 1);
  EXPECT_FALSE(IsShown("Btn_sendR/button_036_normal"));
  // The drag pulls the earlier days back in. Once the left button has been tapped, the stamp must
  // lie on the first day again, although the slots have scrolled away and back.
  journey.Drag(CARD_LIST, {400, 0});
  journey.Wait(1);
  journey.Tap("Btn_sendL/button_064_normal");
  EXPECT_EQ(StampedDay(), "第1天");
  journey.Back();
  journey.Wait(0.6);
  See(journey, DAYS, "daily");
  const int greeter = UserData::Get()->login.pre_chara_id;
  AgreeUntilHome(journey);

  ComeBackAfter(journey, 1);
  See(journey, CARD, "first-days-2");
  See(journey, DAYS, "event-2");
  See(journey, CARD, "card-2");
  journey.WaitForPart(DAYS);
  // Looked at as soon as the window is up: the first day already bears its mark, the second does
  // not yet.
  EXPECT_TRUE(IsShown("Itemset_7/Day1/icon_000_itemget"));
  EXPECT_FALSE(IsShown("Itemset_7/Day2/icon_000_itemget"));
  journey.WaitFor("a greeting", [] { return Sound::Get()->IsPlayingVoice(); }, 3);
  See(journey, DAYS, "daily-2");
  EXPECT_NE(UserData::Get()->login.pre_chara_id, greeter);
  AgreeUntilHome(journey);

  ComeBackAfter(journey, 20);
  for (const char* layout : {CARD, DAYS, CARD}) See(journey, layout, "third-day");
  journey.WaitForPart("Title/label_CB_b");
  See(journey, CARD, "welcome-back");
  AgreeUntilHome(journey);
  WithPlayer([](sample::Player& me) {
    EXPECT_EQ(UserData::Get()->money, me.money);
    EXPECT_EQ(UserData::Get()->mc, me.jewels);
  });
}

TEST_F(LoginBonusTest, RareDaysAndDaysThatTheTablesLack) {
  pilot::Journey journey("login-rare", Start("done"));
  GoHome(journey);
  MLoginBonusPrize& prizes = *MasterData::Get()->mLoginBonusPrize;
  // The record of day 1 is copied before its day is changed, so the table keeps its own entry.
  // This adds sixteen days, 15 to 30.
  for (int day = 15; day <= 30; ++day) {
    auto prize = std::make_shared<MLoginBonusPrize::One>(*prizes.ItemOne(302, 1));
    prize->day = day;
    prizes.Put(prize);
  }
  const auto late = std::make_shared<MLoginBonusPrize::One>(*prizes.ItemOne(301, 1));
  late->day = 9;  // behind a gap, and there is no slot for it
  prizes.Put(late);
  // Eight bonuses go in, but only five windows are closed below. The others must not hold up the
  // row, and IsExistLoginBonus has to say at the end that none is left.
  Queue(journey, {{101, 0}, {999, 1}, {201, 8}, {401, 7}, {302, 12}, {301, 9}, {502, 1}, {701, 3}});
  See(journey, std::string(ANNIVERSARY) + "_Last", "last-day");

  journey.WaitForPart("chara_birthday");
  journey.Wait(2.3);
  journey.Shot("cake");
  journey.Tap("BirthdayEFCanvas/ScreenButton");
  EXPECT_EQ(journey.WaitForPart("window_011/txt_charaBD")->Get<Label>()->Text(), "2/8 ");
  See(journey, "LoginBonus_BD/window_011", "birthday");

  journey.WaitForPart(CARD);
  journey.Wait(0.6);
  journey.Tap(std::string(CARD) + "/ScreenButton");
  journey.Wait(1.5);
  EXPECT_EQ(StampedDay(), "第12天") << "the tap has spared the wait";
  See(journey, CARD, "long-card");
  See(journey, DAYS, "late");
  See(journey, CARD, "a-card");
  const Ref<Node> words = journey.WaitForPart("CardComment/CommentText");
  journey.Wait(2);
  journey.Shot("its-words");
  EXPECT_NE(words->Get<Label>()->Text(), "") << "it would be revealed in the dark";
  WatchReveal(journey);
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("where-it-is");
  journey.Tap(DIALOG_OK);
  EXPECT_FALSE(UserData::Get()->IsExistLoginBonus());
  AgreeUntilHome(journey);

  Queue(journey, {{701, 1}});
  See(journey, ANNIVERSARY, "anniversary");
}

TEST_F(LoginBonusTest, ThePlayersBirthday) {
  pilot::Journey journey("player-birthday", Start("edge"));
  GoToTitle(journey);
  // Added before the title is tapped, because the start has to drop it: IsRead(2) is expected to
  // be false once home is reached.
  UserData::Get()->player_bd.Add(2, true);  // a year ago
  journey.Tap(TITLE);
  AgreeUntil(journey, "PlayerBirthday/BDCanvas3/chara_birthday");
  Sound::Get()->StopBgm();  // as long as a piece has not arrived, none plays
  journey.Tap("PlayerBirthday/UICanvas/ScreenButton");
  journey.Wait(0.7);
  journey.Shot("cake");
  EXPECT_TRUE(IsShown("BDCanvas3/chara_birthday")) << "the first one cannot be skipped";
  AgreeUntilHome(journey);
  EXPECT_TRUE(UserData::Get()->player_bd.IsRead(1));
  EXPECT_FALSE(UserData::Get()->player_bd.IsRead(2));

  journey.Tap("btn_birthday");
  journey.WaitForPart("MemberList/UICanvas/Safe/MemberTop");
  journey.Wait(2);
  journey.Shot("list");
  journey.Tap(RowWith("MemberTop/window_011/ScrollV/ScrollV/Scroll/Content", "海線") +
              "/Node/Line/Node_MemberTop0_2");
  journey.TapAt({1259, 702});  // a golden +, too late: it must not wait for the next list
  journey.WaitForPart("BDCanvas3/chara_birthday");
  journey.Wait(0.6);
  // Unlike the first cake, this one can be skipped, so a single tap has to lead on to the story.
  journey.Tap("PlayerBirthday/UICanvas/ScreenButton");
  journey.WaitForPart("SubEvent");
  journey.Wait(3);
  journey.Shot("story");
  // The number of taps ends the loop if the story hangs: 900 waits of 0.1 come to about 90
  // seconds.
  for (int taps = 0; taps < 900 && IsShown("SubEvent"); ++taps) {
    journey.TapAt({667, 300});
    journey.Wait(0.1);
  }
  EXPECT_TRUE(IsShown("StorySubEvent/UICanvas/RectMask/Black")) << "the street behind the cake flashes up";
  journey.WaitForPart("MemberList/UICanvas/Safe/MemberTop");
  journey.Wait(1);
  journey.Shot("list-again");
  EXPECT_TRUE(Sound::Get()->IsPlayingBgm());
  // This settles the late tap on the golden + above: had it been kept, its dialog would be open by
  // now.
  EXPECT_FALSE(IsShown("ShopDiaBuyDialog"));
  // Emptying the copy in memory first makes the load prove that the mark had reached the save.
  UserData::Get()->player_bd = {};
  LocalSave::LoadPlayerBirthdayInfo();  // as the next start does
  EXPECT_TRUE(UserData::Get()->player_bd.IsRead(2));
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("MenuTop/UICanvas");
}

}  // namespace
}  // namespace game
