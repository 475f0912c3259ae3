// The home screen itself: what the day brings, the cards, and where its buttons lead.
#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/device/Files.h"
#include "engine/net/Http.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/card/data/MCard.h"
#include "game/master/MasterData.h"
#include "game/player/HomeDecks.h"
#include "game/player/JumpData.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Clocks.h"
#include "game/util/GameFiles.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Stories.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

// Drives the home screen the way a player does, by taps, swipes and the back key, and checks what
// is shown afterwards. Each test starts a journey from a named save. Most then change UserData,
// MasterData or the sample server directly, since the game reads these when it next enters the
// screen. LookAway and ComeBack make that new entry, so a change has to be made before they are
// called. The tests that begin at the title instead set their faults before going there, because
// the story is loaded on the way in.
class MypageTest : public GameVisit {
 protected:
  static constexpr char CARD[] = "Mypage/Background/Canvas2", PERSON[] = "Canvas2/NCanvas/Chara/Chara";

  // Returns right after the tap on the home button, without waiting for the home screen. A caller
  // can thus look at a dialog that comes up on the way, which ComeBack would agree to and close.
  static void LookAway(pilot::Journey& journey) {
    journey.Tap("BottomMiddle/MenuButton");
    journey.WaitForPart("MenuTop/UICanvas");
    journey.Wait(1);
    journey.Tap("BottomMiddle/HomeButton");
  }
  // Ends only when the home screen is there and whatever asked for an answer on the way has got
  // one.
  static void ComeBack(pilot::Journey& journey) {
    LookAway(journey);
    AgreeUntilHome(journey);
  }
  // The bubble has to be in the scene already, since the result of the search is used unchecked.
  static std::string Words() {
    return scenes::FindAnywhere("base_hukidashi/txt_hukidashi")->Get<Label>()->Text();
  }
  // The home deck holds slots, not card ids, so ids have to go through this before they are put
  // into it.
  static int SlotOf(int card_id) { return UserData::Get()->GetCardSlot(card_id); }
};

TEST_F(MypageTest, CardsComeAndSpeak) {
  pilot::Journey journey("cards", Start("rich"));
  GoHome(journey);
  // The order matters: 10000 is shown first, and the four swipes below then bring 20000, 13000,
  // 53000 and 3093000, one for each name in the loop.
  UserData::Get()->m_HomeDeck->m_CardSlot = {SlotOf(10000), SlotOf(20000), SlotOf(13000), SlotOf(53000),
                                             SlotOf(3093000)};
  ComeBack(journey);
  journey.Shot("first");
  std::string before = Words();
  for (const char* name : {"same-place", "own-place", "layers", "one-picture"}) {
    journey.Drag(CARD, {-300, 0});
    // A voice shows that the new card has arrived and begun to speak. Only then is it worth
    // comparing her words.
    journey.WaitFor("her voice", [] { return Sound::Get()->IsPlayingVoice(); });
    journey.Wait(2);
    journey.Shot(name);
    EXPECT_NE(Words(), before) << name;
    if (name == std::string("same-place"))
      EXPECT_GT(scenes::FindAnywhere(PERSON)->LocalScale().y, 1) << "whoever stands there breathes";
    // Each card is compared with the one just before it, so a swipe that changes nothing fails
    // even late in the loop.
    before = Words();
  }
  // Without this the voice from the last swipe might still be playing, and the wait after the tap
  // would end at once without any answer to it.
  Sound::Get()->StopVoice();
  journey.Tap(CARD);
  journey.WaitFor("her answer", [] { return Sound::Get()->IsPlayingVoice(); });
  journey.Tap("btn_right_arrow");  // round to the first one
  journey.Wait(2);
  // A width of 8 marks the first card's background in this test. The check at the end uses the
  // same number to show that another card is up.
  EXPECT_EQ(scenes::FindAnywhere("Canvas2/SSRCanvas/Chara/Bg")->Get<RawImage>()->GetTexture()->Width(), 8);
  // From the first card the left arrow goes round to the last one. The deck now stands away from
  // its start, which the return at the end needs to prove anything.
  journey.Tap("btn_left_arrow");
  journey.Wait(2);
  journey.Shot("back");

  journey.Tap("btn_zenga");
  journey.Wait(1);
  journey.Shot("view");
  EXPECT_FALSE(IsShown("BottomMiddle/HomeButton"));
  // In this view the back key only brings the buttons back. On the plain home screen it would ask
  // whether to quit, hence the check that no dialog has come.
  journey.Back();
  journey.Wait(0.5);
  EXPECT_TRUE(IsShown("BottomMiddle/HomeButton"));
  EXPECT_FALSE(IsShown("SimpleDialog"));
  journey.Tap("btn_zenga");
  journey.Wait(1);
  journey.TapAt({200, 702});  // where the rank was
  journey.Wait(0.5);
  EXPECT_TRUE(IsShown("BottomMiddle/HomeButton"));
  ComeBack(journey);
  journey.Shot("kept");
  EXPECT_NE(scenes::FindAnywhere("Canvas2/SSRCanvas/Chara/Bg")->Get<RawImage>()->GetTexture()->Width(), 8)
      << "not to the first one, but to the same";
}

// One film goes round and round under the character's words. Another ends, and the card's picture takes its
// place.
TEST_F(MypageTest, CardsMove) {
  pilot::Journey journey("films", Start("rich"));
  GoHome(journey);
  // The card with the film stands in the middle, so one tap on the right arrow reaches it and the
  // next one leaves it.
  UserData::Get()->m_HomeDeck->m_CardSlot = {SlotOf(10000), SlotOf(33000), SlotOf(13000)};
  ComeBack(journey);
  journey.Tap("btn_right_arrow");
  journey.Wait(3);
  EXPECT_TRUE(IsShown("Canvas2/SSRCanvas/Video"));
  EXPECT_TRUE(IsShown("base_hukidashi"));
  journey.Shot("round");
  const Ref<Node> film = scenes::FindAnywhere("Canvas2/SSRCanvas/Video/movie");
  // Size and opacity are checked in one product: a film of full size at half opacity would give
  // 667 by 375 and fail, as would an opaque one that is too small.
  EXPECT_EQ(film->Area().Size() * film->Get<Graphic>()->Alpha(), Vec2(1334, 750)) << "it covers the still";
  // Together with the wait above this makes 15 seconds, and a film that goes round must still be
  // there.
  journey.Wait(12);
  EXPECT_TRUE(IsShown("Canvas2/SSRCanvas/Video"));

  // The same film as one that plays once.
  std::string cards = files::Read("sample/tables/csv/card.csv").value();
  // Only the third number changes, from 1 to 0. The words behind the numbers tie the match to this
  // card's row. If the text were not in the table, find would give npos and replace would throw.
  const std::string loops = "0,1,1,春天還沒開口";
  cards.replace(cards.find(loops), loops.size(), "0,1,0,春天還沒開口");
  MasterData::Get()->mCard = MCard::Create(cards);
  const std::string round = Util::TempFilePath("card_0033000_LP.mp4");
  // The film that plays once is kept under another name, ending in _long. The loop already saved
  // by the first half of the test is copied there, so that file has to exist by now.
  ASSERT_TRUE(files::Write(Util::TempFilePath("card_0033000_long.mp4"), *files::Read(round)));
  ComeBack(journey);
  journey.Wait(1);
  journey.Shot("once");
  // While this film plays the words stay away, and they come once it has ended and the picture is
  // back. The looping film above shows both together.
  EXPECT_TRUE(IsShown("Canvas2/SSRCanvas/Video"));
  EXPECT_FALSE(IsShown("base_hukidashi"));
  journey.Wait(12);
  journey.Shot("after");
  EXPECT_FALSE(IsShown("Canvas2/SSRCanvas/Video"));
  EXPECT_TRUE(IsShown("base_hukidashi"));
  // The next card has no film, and nothing of the last one may stay on the screen.
  journey.Tap("btn_right_arrow");
  journey.Wait(3);
  EXPECT_FALSE(IsShown("Canvas2/SSRCanvas/Video"));
  journey.Shot("still");
}

// The card is there all the same, and the home screen waits for nothing.
TEST_F(MypageTest, AFilmMayComeLateOrNever) {
  constexpr char LABEL[] = "card_33000_movie", FILM[] = "Canvas2/SSRCanvas/Video";
  pilot::Journey journey("film-late", Start("rich"));
  GoHome(journey);
  m_World.Fail(sample::Fault::DROP, LABEL, 4);
  UserData::Get()->m_HomeDeck->m_CardSlot = {SlotOf(33000), SlotOf(10000)};
  // Not ComeBack, which would agree to the message before its words could be read.
  LookAway(journey);
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("told");
  EXPECT_EQ(scenes::FindAnywhere(DIALOG)->Need<Label>("basewin/thissentence")->Text(),
            "影片沒有順利下載。\n晚一點再來看吧。");
  AgreeUntilHome(journey);
  EXPECT_FALSE(IsShown(FILM));

  http::HoldBack(LABEL, 8);
  // With two cards, two taps on the right arrow lead away from the film's card and round to it
  // again, so that it is shown anew while the film is held back.
  for (int swipe = 0; swipe < 2; ++swipe) {
    journey.Tap("btn_right_arrow");
    journey.Wait(2);
  }
  EXPECT_TRUE(IsShown("base_hukidashi") && !IsShown(FILM));
  journey.Shot("still");
  // The card is already on the screen when its film arrives. The film has to take its place there
  // without another swipe.
  journey.WaitForPart(FILM);
  http::StopHoldingBack();
  journey.Wait(1);
  journey.Shot("late");
}

// A file with the film's name but other contents is put where the game keeps its films. Coming
// home must not leave it as it was. Whether it is replaced or just removed is not asked.
TEST_F(MypageTest, ADamagedFilmIsNotKept) {
  constexpr char FILM[] = "card_0033000_LP.mp4";
  pilot::Journey journey("film-damaged", Start("rich"));
  GoHome(journey);
  // An assertion, because without the planted file the check at the end would pass and show
  // nothing.
  ASSERT_TRUE(Util::SaveTempFile(FILM, "no film"));
  UserData::Get()->m_HomeDeck->m_CardSlot = {SlotOf(33000)};
  ComeBack(journey);
  EXPECT_NE(Util::LoadFile(Util::TempFilePath(FILM)), "no film");
}

// m_Agreed gathers what AgreeUntil and its kin have tapped. The first way home must contain the
// login bonus, the skip dialog and the big banner, the second nothing at all, and a third just the
// one thing released in between.
TEST_F(MypageTest, TheDayBeginsOnce) {
  pilot::Journey journey("day", Start("edge"));
  GoHome(journey);
  journey.Shot("home");
  EXPECT_THAT(m_Agreed,
              testing::IsSupersetOf({"LoginBonusDaily/Btn_OK/button_036_normal", "SkipDialog/Window/OK",
                                     "BigBannerDialog/win_var9_rinkskil_01/Btn_Close"}));
  // Emptied so that the next check sees only what the coming return brings.
  m_Agreed.clear();
  ComeBack(journey);
  EXPECT_THAT(m_Agreed, testing::IsEmpty());
  UserData::Get()->AddReleaseElement(UserData::ReleaseCategory::CARD_STORY, 13001);
  ComeBack(journey);
  EXPECT_THAT(m_Agreed, testing::SizeIs(1)) << "what has opened is told";
  // Searches anew at each call, because the screen is left and entered again between the two
  // readings.
  const auto waiting = [] {
    return scenes::FindAnywhere("btn_birthday/badge_count/Label")->Get<Label>()->Text();
  };
  const std::string all = waiting();
  journey.Tap("btn_birthday");
  journey.WaitForPart("MemberList");
  journey.Wait(1);
  journey.Tap("Node_MemberTop0_2/CharaImage");
  // The first call goes on until the story's scene is there, the second until it is over and the
  // list is back.
  AgreeUntil(journey, "SubEvent");
  AgreeUntil(journey, "MemberList");
  EXPECT_FALSE(IsShown("PlayerBirthday/BgCanvas/StoryBG")) << "the street of the cake flashes up";
  journey.Back();
  AgreeUntilHome(journey);
  // Only a change is asked for, not a certain number, so the test does not depend on how many
  // stories the save has waiting.
  EXPECT_NE(waiting(), all);
}

TEST_F(MypageTest, ABirthdayWithoutItsStoryKeepsNobodyOut) {
  // The clock starts on the first of January, and 31 + 28 = 59 days later it is the first of March
  // in a year without a 29th of February.
  constexpr std::int64_t FIRST_OF_MARCH = pilot::Journey::START + 59 * Date::DAY;
  pilot::Journey journey("birthday-lost", Start("edge"), FIRST_OF_MARCH);
  // Month and day are written as one number: 229 is the 29th of February. The journey takes place
  // on the day after the 28th, when this birthday is kept.
  WithPlayer([](sample::Player& me) { me.birthday = 229; });  // a day that this year lacks
  m_World.Fail(sample::Fault::DROP, "story_text_41", 1000);
  GoToTitle(journey);
  journey.Tap(TITLE);
  AgreeUntil(journey, "PlayerBirthday");
  JumpData::MissionJump(MMission::Transition::FRIEND);  // a way that ends here, too
  // The missing story sends the player back to the title. The second tap on it has to lead home
  // although the story still cannot be loaded.
  AgreeUntil(journey, "Safe/Start");
  journey.Tap(TITLE);
  AgreeUntilHome(journey);
  EXPECT_FALSE(JumpData::IsValidMission());
}

TEST_F(MypageTest, ACampaignWithoutItsStoryKeepsNobodyOut) {
  pilot::Journey journey("campaign-lost", Start("done"), pilot::Journey::START + 10 * Date::DAY);
  WithPlayer([](sample::Player& me) {  // for whom an event has kept its last story, too
    me.stories[StoryType::EVENT * sample::STORY_KIND + 101].read = true;
    me.event_stories.insert(sample::STORY_KIND + 101);
  });
  m_World.Fail(sample::Fault::DROP, "story_text_4", 1000);
  GoToTitle(journey);
  // Four tries may end at the title again. The fifth, after the loop, has to come through without
  // the story.
  for (int tries = 0; tries < 4; ++tries) {
    journey.Tap(TITLE);
    // Until the start button has gone, the title just tapped is still there, and AgreeUntil would
    // take it for the return.
    journey.WaitFor("the way in", [] { return !IsShown("Safe/Start"); });
    AgreeUntil(journey, "Safe/Start");
  }
  journey.Tap(TITLE);
  AgreeUntilHome(journey);
  // Leaves time for a late message to come up before its absence is checked.
  journey.Wait(5);
  EXPECT_FALSE(IsShown(DIALOG)) << "it would lead to the title again";
}

TEST_F(MypageTest, ButtonsLeadThereAndBack) {
  pilot::Journey journey("buttons", Start("done"));
  GoHome(journey);
  const std::pair<const char*, const char*> doors[] = {
      {"btn_mission", "MissionWindow"},    {"btn_present", "Gift"},
      {"btn_news", "NoticeWindow"},        {"btn_okini", "MyPageSettingWindow"},
      {"btn_rank", "MyProfileWindow"},     {"AddStaminaButton", "LPRecoveryWindow"},
      {"AddDiaButton", "ShopDiaBuyDialog"}};
  for (const auto& [button, window] : doors) {
    journey.Tap(button);
    journey.WaitForPart(window);
    journey.Wait(1);
    journey.Back();
    // Waits until the window has left the scene altogether, not just until it is hidden, so that
    // the next button does not meet the remains of the last one.
    journey.WaitFor(std::string(window) + " to close", [&] { return !scenes::FindAnywhere(window); });
    journey.Wait(1.5);
    EXPECT_TRUE(IsShown(HOME)) << window;
  }
  journey.Shot("home");
  UserData& user = *UserData::Get();
  // With the payment at 0, the Dia label has to show the 1234 of SetMc alone. 56789 goes to the Bp
  // label, and both are written with a comma before the thousands.
  user.SetPayment(0);
  user.SetMc(1234);
  user.SetMoney(56789);
  // Takes away exactly what is there, so that anything above 0 after the clock has moved on has
  // come by itself.
  user.SubStamina(user.stamina);
  clock::AdvanceVirtual(600);
  journey.Wait(0.2);
  EXPECT_GT(user.stamina, 0) << "she need do nothing for it";
  const Ref<Node> header = scenes::FindAnywhere("HeaderBaseMemberObj/HeaderBase");
  EXPECT_EQ(header->Need<Label>("Dia")->Text() + " " + header->Need<Label>("Bp")->Text(), "1,234 56,789");
  // With no window open the back key asks whether to quit. The second press declines, and the test
  // goes on.
  journey.Back();
  journey.WaitForPart(DIALOG);
  journey.Wait(0.6);
  journey.Shot("quit");
  journey.Back();
  journey.Wait(1);

  JumpData::MissionJump(MMission::Transition::FRIEND);  // who was sent away by a mission comes back to it
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("FriendWindow/UICanvas");
  journey.Wait(1);
  journey.Back();
  journey.WaitForPart("MissionWindow");
  journey.Wait(1);
  journey.Back();
  journey.Wait(1);

  // The flag is looked at on the way home. LookAway is used because the offer's own button is to
  // be tapped, not its dialog agreed to.
  user.login.is_disp_monthly_recom = true;
  LookAway(journey);
  journey.Tap("RecommendDialog_MonthlyPass/Btn_toShop");
  journey.WaitForPart("ShopSubscDialog");
}

// What lies behind a window is drawn anew only when something moves there.
TEST_F(MypageTest, AllHoldTheirBreathBehindAWindow) {
  constexpr char WINDOW[] = "LPRecoveryWindow";
  pilot::Journey journey("breath", Start("rich"));
  GoHome(journey);
  // Tells whether anything on the screen moves: two pictures taken half a second apart are
  // compared byte by byte, so a single changed pixel counts.
  const auto moves = [&journey] {
    journey.Picture();  // a full page of small pictures is then put in order, which changes a few pixels
    journey.Run();
    const Pixels before = journey.Picture();
    journey.Wait(0.5);
    return journey.Picture().bytes != before.bytes;
  };
  // Asks three times: the place moves, it stands still behind the window, and it moves again once
  // the window has gone. The first and last show that the stillness comes from the window.
  const auto look = [&](const char* what) {
    EXPECT_TRUE(moves()) << what;
    journey.Tap("AddStaminaButton");
    journey.WaitForPart(WINDOW);
    journey.Wait(1);
    EXPECT_FALSE(moves()) << what;
    journey.Back();
    journey.WaitFor("the window to close", [&] { return !scenes::FindAnywhere(WINDOW); });
    EXPECT_TRUE(moves()) << what;
  };
  for (const auto& [card, what] : {std::pair(10000, "a person"), std::pair(13000, "a rare card's sparks")}) {
    // With one card in the deck no other can take its place while the pictures are compared.
    UserData::Get()->m_HomeDeck->m_CardSlot = {SlotOf(card)};
    ComeBack(journey);
    scenes::FindAnywhere("EventBanner")->SetActive(false);  // goes on to the next event by itself
    look(what);
  }
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("MenuTop/UICanvas");
  journey.Wait(1);
  look("the menu");
}

TEST_F(MypageTest, TheBackKeyOffersToEndTheGame) {
  pilot::Journey journey("quit", Start("done"));
  GoHome(journey);
  const Ref<Animator> strip = scenes::FindAnywhere("banner/banner_mask")->Get<Animator>();
  // The keys are to be pressed in the middle of the banner's turn, so the test waits for that
  // state and then goes on without a pause.
  journey.WaitFor("the banner to turn", [&] { return strip->IsIn("banner_anim_left"); });
  journey.Tap("btn_news");
  journey.Back();  // is answered first, not when that window has closed
  journey.Tap(DIALOG_OK);
  journey.WaitFor("the end of the program", [] { return frame::IsQuitting(); });
}

TEST_F(MypageTest, TheGuidePointsAtTheFirstStage) {
  pilot::Journey journey("guide", Start("done"));
  GoHome(journey);
  // The save is of a player who has finished the guide. Setting the step back makes it begin when
  // the home screen is entered the next time.
  UserData::Get()->m_TutorialStep = Tutorial::Step::HOME_FIRST;
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("MenuTop/UICanvas");
  journey.Wait(1);
  journey.Tap("BottomMiddle/HomeButton");
  journey.WaitForPart(HOME);
  journey.Wait(2);
  journey.Shot("face");
  // The number of taps that the words need is left open: the loop stops as soon as the arrow is
  // there and gives up after nine.
  for (int taps = 0; taps < 9 && !IsShown("Navigation/Canvas/Copy"); ++taps) {
    journey.TapAt({600, 350});
    journey.Wait(0.7);
  }
  journey.Wait(0.5);
  journey.Shot("arrow");
  // This is the button under Navigation, not the one in the footer. Tapping it must open the
  // quests and also move the guide on by a step.
  journey.Tap("Navigation/Canvas/Copy/QuestButton");
  journey.WaitForPart("QuestSelect/UICanvas");
  EXPECT_EQ(UserData::Get()->m_TutorialStep, Tutorial::Step::QUEST_SELECT);
}

TEST_F(MypageTest, ALostAnswerLeadsBackToTheTitle) {
  pilot::Journey journey("home-lost", Start("done"));
  GoHome(journey);
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("MenuTop/UICanvas");
  journey.Wait(1);
  // Set only once the menu is open, so that it is the way home that fails and not the way here.
  m_World.Fail(sample::Fault::DROP, "prot=21000", 9);
  // Moves the game's date 40 days ahead, counted in seconds. Both this and the event below must be
  // gone once the title is reached.
  Util::UpdateLocalTime(Util::SvrDate().GetUnixTime() + 40 * 86'400);  // a tester's day, which ends here too
  TemporaryData::Get()->m_SelectEventSchedule = 1;                     // as does a visit of an event
  journey.Tap("BottomMiddle/HomeButton");
  journey.WaitForPart(DIALOG, 60);
  journey.Wait(0.6);
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("LogoCanvas/Button", 30);
  EXPECT_FALSE(Util::IsLocalTime() || TemporaryData::Get()->m_SelectEventSchedule > 0);
}

}  // namespace
}  // namespace game
