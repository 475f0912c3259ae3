// The windows that open on the home screen: what it shows, the news, and what its banners lead to.
#include <filesystem>

#include "engine/device/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/WebPages.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/home/NoticeWebViewDialog.h"
#include "game/home/data/MypageBanner.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/player/CardSortFilter.h"
#include "game/player/HomeDecks.h"
#include "game/player/JumpData.h"
#include "game/player/LocalSave.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/story/StorySubEvent.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Stories.h"
#include "tests/journeys/GameVisit.h"
#include "tests/journeys/ScreenContents.h"

namespace game {
namespace {

// Opens the windows of the home screen as a player would and checks three things: what is on the
// screen, what the client keeps in its shared objects, and what the server has recorded. Tests
// often put a state straight into the client's objects or tables, or into the server's player,
// before tapping. Parts without a fixed name are given one so that they can be tapped by path.
// Server values are compared after a window has been closed or its effect waited for.
class HomeWindowsTest : public GameVisit {
 protected:
  // Reads the first player of the server's world, so these checks see what has arrived there and
  // not what the client believes.
  const sample::Player& Known() {
    const sample::Player* player = nullptr;
    m_World.WithWorld([&](sample::World& world) { player = world.AllPlayers().All().begin()->second.get(); });
    return *player;
  }
  // The row of a list in which a label says so. It gets a name to be tapped by.
  static std::string Row(const std::string& list, const std::string& text) {
    // Only the rows present now are renamed, so the right tab has to be open first. The text comes
    // back even if no row has it; the tap that follows would then find no such name.
    for (const Ref<Node>& row : scenes::FindAnywhere(list + "/Scroll/Content")->Children()) {
      for (const Ref<Label>& label : row->GetAllBelow<Label>(false)) {
        if (label->Text() == text) row->SetName(text);
      }
    }
    return text;
  }
};

TEST_F(HomeWindowsTest, ChoosesWhatTheHomeScreenShows) {
  pilot::Journey journey("home-settings", Start("done"));
  GoHome(journey);
  // Gives the deck a known start. Slot 5 then joins it, moves to the front in exchange for 1, and
  // 4 is removed from the second place, which leaves the {5, 1} expected from the server below.
  UserData::Get()->m_HomeDeck->m_CardSlot = {1, 4};
  journey.Tap("btn_okini");
  journey.WaitForPart("mypage_tab_1");
  journey.Wait(1);
  // The cells are picked by number, so the order of the list must be fixed before the picker
  // opens.
  UserData::Get()->cardSortFilter->SetSortType(CardSortType::CARD_SLOT);
  UserData::Get()->cardSortOrder = true;
  UserData::Get()->SaveCardSort();
  // The place is one of the deck, the cell one of the list that opens for it; the cell's path also
  // says whether a card or the remove entry is tapped.
  const auto pick = [&](int place, const std::string& cell) {
    journey.Tap("Node_card_mypage_" + std::to_string(place));
    journey.Wait(1);
    journey.Shot("picker");
    journey.Tap("Favorite_CardList/Safe/window_011/ScrollV/ScrollV/Scroll/Content/Row/Node_card_fav_" + cell);
    journey.Wait(1);
  };
  // Somebody new, somebody who moves, and somebody who goes. A taken place puts two entries in front.
  pick(4, "5/card_000_dummy");
  journey.Shot("cards");
  pick(1, "6/card_000_dummy");
  pick(2, "1/Remove");

  journey.Tap("mypage_tab_1/Btn_BG");
  journey.Wait(1);
  const Ref<Node> places = scenes::FindAnywhere("mypage_bg/ScrollV/ScrollV/Scroll/Content");
  for (const Ref<Node>& row : places->Children()) {
    // Rows that are not active are passed over, since a name given there would lead the tap to
    // something that is not on the screen.
    if (!row->ActiveInTree()) continue;
    for (const Ref<Node>& place : row->Children()) {
      if (place->Need("icon_lock")->ActiveInTree()) place->SetName("Locked");
    }
  }
  journey.Tap("Locked");
  journey.WaitForPart("NormalDialog");
  journey.Wait(0.5);
  journey.Shot("locked");
  journey.Back();
  journey.Wait(1);
  // Chooses a place by its position on the screen; the background expected as 3 below comes from
  // this tap.
  journey.TapAt({860, 750 - 200});
  journey.Wait(1);
  journey.Shot("places");

  journey.Tap("mypage_tab_1/Btn_Music");
  journey.Wait(1);
  journey.Shot("music");
  // A choice that leaves nothing to list is taken back.
  journey.Tap("mypage_music/Window/Right/Btn_Filter");
  journey.WaitForPart("GalleryMusicFilter");
  journey.Wait(0.5);
  journey.Tap("StillMovie_CheckBox/Other");
  journey.Tap("GetStatus_CheckBox/Get");
  journey.Tap("GalleryMusicFilter/window_001/Btn_OK");
  journey.WaitForPart(DIALOG);
  journey.Wait(0.6);
  journey.Shot("nothing");
  journey.Tap(DIALOG_OK);
  journey.Wait(1);
  journey.Tap("mypage_music/Window/Right/Btn_StoL");
  journey.Wait(0.5);
  journey.Tap("mypage_music/Window/Right/Btn_LtoS");
  journey.Wait(0.5);
  // The row is looked up after the order has been switched there and back, so the name goes to the
  // list as it stands when tapped.
  journey.Tap(Row("mypage_music/Window/Right/ScrollV/ScrollV", "打烊進行曲"));
  journey.Wait(1);
  journey.Shot("song");
  const auto person = [] {
    return scenes::FindAnywhere("Canvas2/NCanvas/Chara/Chara")->Get<RawImage>()->GetTexture();
  };
  const auto place = [] {
    return scenes::FindAnywhere("Canvas2/BGCanvas/BG/StoryBG/BackGround")->Get<Image>()->GetPicture();
  };
  // Person and place are remembered before leaving, so that the later comparisons can tell new
  // pictures from those that were there.
  const TexturePtr replaced = person();
  const PicturePtr left = place();
  const Ref<Graphic> harbour = scenes::FindAnywhere("Camera/BackGround/Place")->Get<Graphic>();
  journey.Back();
  // The first moment of the fade is the one that counts: the new person must already be there when
  // the harbour starts to let the home screen through. The place is compared only after the fade.
  journey.WaitFor("the harbour to fade", [&] { return harbour->Alpha() < 1; });
  EXPECT_NE(person(), replaced) << "she would come back for a moment";
  journey.Wait(2);
  EXPECT_NE(place(), left);
  EXPECT_EQ(Known().decks.at(101).cards, (std::vector<int>{5, 1}));
  EXPECT_EQ(Known().home_background, 3);
  EXPECT_EQ(UserData::Get()->mypageBackImageIdx, 3);
  EXPECT_EQ(Known().home_music, 21);
  // Cleared in memory first, so that 21 can only come from what was stored on the device.
  UserData::Get()->mypageBgmIdx = 0;
  UserData::Get()->LoadLocalUserData();
  EXPECT_EQ(UserData::Get()->mypageBgmIdx, 21);

  // With one card left the same picker must not offer the remove entry that was used above.
  UserData::Get()->m_HomeDeck->m_CardSlot = {1};
  journey.Tap("btn_okini");
  journey.WaitForPart("mypage_tab_1");
  journey.Wait(1);
  journey.Tap("Node_card_mypage_1");
  journey.Wait(1);
  EXPECT_FALSE(IsShown("Node_card_fav_1/Remove")) << "somebody has to stay";
  journey.Back();
  journey.Wait(1);
  journey.Tap("mypage_tab_1/Btn_Music");
  journey.Wait(1);
  journey.Tap("mypage_music/Window/Right/Btn_default");
  journey.Wait(0.5);
  // Held from before the tap, because the check needs this very balloon while its screen goes
  // away. The reference turns false once the balloon is gone.
  const Ref<CanvasGroup> balloon = scenes::FindAnywhere("BottomLeft/Hukidashi")->Get<CanvasGroup>();
  bool isSeen = false;
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitFor("the home screen to go", [&] {
    // Looked at on each pass of the wait and never reset, so one visible moment on the way out is
    // enough to fail the check below.
    isSeen = isSeen || (balloon && balloon->Alpha() > 0);
    return !balloon;
  });
  EXPECT_FALSE(isSeen) << "her balloon has gone before";
  // The default button is recorded as 0, not as the number of some song.
  EXPECT_EQ(Known().home_music, 0);
}

TEST_F(HomeWindowsTest, TellsTheNews) {
  pilot::Journey journey("home-news", Start("done"));
  GoHome(journey);
  const int unread = UserData::Get()->newsNotReadCount;
  // Three items will be read below, so more than three must be unread for the badge to have a
  // number left to show.
  EXPECT_GT(unread, 3);
  journey.Tap("btn_news");
  journey.WaitForPart("Notice/tab_1");
  journey.Wait(1);
  journey.Shot("all");
  journey.Tap("Notice/tab_1/Btn_Update");
  journey.Wait(1);
  // The row keeps this name after the page is closed, and the path to its date below relies on
  // that.
  journey.Tap(Row("Notice/ScrollV_1/ScrollV", "首頁可以換風景和音樂了"));
  journey.Wait(1);
  journey.Shot("page");
  journey.Back();
  journey.Wait(1);
  journey.Shot("updates");
  const std::string date =
      journey.WaitForPart("首頁可以換風景和音樂了/Node_Notice_1/window_013_a/txt_NoticeDate")
          ->Get<Label>()
          ->Text();
  EXPECT_TRUE(date.ends_with(" 5:00")) << date;
  journey.Tap("Notice/tab_1/Btn_Bug");
  journey.Wait(1);
  // Marks only the tab that is open: the Bug tab loses its sign of news, while the Update tab
  // keeps its own.
  journey.Tap("Notice/Btn_AllRead");
  journey.Wait(1);
  journey.Shot("sure");
  journey.Tap("NormalDialog/UICanvas/dialog/Two_Btn/Btn_OK");
  journey.Wait(1);
  EXPECT_FALSE(IsShown("Notice/tab_1/Btn_Bug/icon_001_new"));
  EXPECT_TRUE(IsShown("Notice/tab_1/Btn_Update/icon_001_new"));
  journey.Back();
  journey.Wait(2);
  // One item was opened and the button marked two more. With 8 unread at first, the count and the
  // badge must both say 5.
  EXPECT_EQ(Known().news, (std::set<int>{2, 5, 6}));
  EXPECT_EQ(UserData::Get()->newsNotReadCount, unread - 3);
  EXPECT_EQ(scenes::FindAnywhere("btn_news/badge_count/Label")->Get<Label>()->Text(),
            std::to_string(unread - 3));
}

// What a banner has asked for comes before the list; a page that cannot be had ends in the title.
TEST_F(HomeWindowsTest, OpensPagesOfBanners) {
  pilot::Journey journey("home-news-page", Start("done"));
  GoHome(journey);
  // Set by hand to what a tapped banner would leave behind, so the news should open with the page
  // and not with the list.
  JumpData::Get()->banner_jump_param = MypageBanner::Jump::NOTICE;
  JumpData::Get()->banner_jump_param_str = m_World.Address() + "web/news_festival.html";
  journey.Tap("btn_news");
  journey.WaitForPart("Notice_Detail/Btn_Cancel");
  journey.Wait(1);
  EXPECT_FALSE(IsShown("Notice/tab_1"));
  journey.Tap("Notice_Detail/Btn_Cancel");
  journey.WaitForPart("Notice/tab_1");
  // The request must be used up by now, or the next visit to the news would open the page again.
  EXPECT_LT(JumpData::Get()->banner_jump_param, 1);
  journey.Wait(1);
  // Set only now, since the same page had to load once before.
  m_World.Fail(sample::Fault::DROP, "news_festival", 9);
  journey.Tap(Row("Notice/ScrollV_1/ScrollV", "千瓦祭開始了"));
  journey.WaitForPart(DIALOG, 60);
  journey.Wait(0.6);
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("LogoCanvas/Button", 30);
}

// A big banner comes once after signing in, and never again when the player says so.
TEST_F(HomeWindowsTest, BannersLeadToWhatTheyShow) {
  const std::string big = "BigBannerDialog/win_var9_rinkskil_01";
  pilot::Journey journey("home-banners", Start("done"), FIRST_DAY);
  GoToTitle(journey);
  journey.Tap(TITLE);
  // Gives the big banner up to 60 rounds to appear and agrees to whatever comes before it. It is
  // looked for again after the wait, so that Agree does not close the banner the test is waiting
  // for.
  for (int tries = 0; tries < 60 && !IsShown(big); ++tries) {
    journey.Wait(1);
    if (!IsShown(big)) Agree(journey);
  }
  journey.Wait(1);
  // Ticked before the banner itself is tapped, because that tap leaves the home screen.
  journey.Tap(big + "/IsNextDisplay/Button");
  journey.Wait(0.2);
  journey.Shot("big");
  journey.Tap(big + "/BigBanner");
  journey.WaitForPart("Gacha3/UICanvas");
  journey.Wait(1);
  // Emptied so that the skip of banner 101 can only come from the stored file.
  UserData::Get()->bigbanner_info = {};
  LocalSave::LoadBigBannerSkipInfo();  // as the next start does
  EXPECT_TRUE(UserData::Get()->bigbanner_info.IsSkip(101));
  // Changes a row of the client's own table in place. The two changes below are made while another
  // screen is open, so the home screen builds its strip from them on return.
  const auto banner = [](int id) -> MypageBanner::One& {
    return const_cast<MypageBanner::One&>(*MasterData::Get()->mMypageBanner->Get(id));
  };
  banner(2).val = "1000";  // not the draw that opens first
  banner(4).campaign = 999;
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  // The strip's marks count from zero: the shop's banner 3 has mark_2, so mark_3 would belong to
  // banner 4, which is now tied to a campaign she does not have.
  EXPECT_FALSE(scenes::FindAnywhere("mark_base/mark_3")) << "a campaign that is not hers";

  const auto shown = [] {
    return scenes::FindAnywhere("EventBanner/Mask/Banner_1")->Get<RawImage>()->GetTexture();
  };
  const TexturePtr first = shown();
  journey.Tap("EventBanner/swipe/btn_swipe_r");
  journey.Wait(1);
  journey.Shot("events");
  EXPECT_NE(shown(), first);
  ExpectWords("EventBanner");
  journey.Tap("EventBanner/swipe/btn_swipe_l");
  journey.Wait(1);
  EXPECT_EQ(shown(), first);
  // Pulling to the left must turn the strip just as the right arrow did, away from the first
  // picture.
  journey.Drag("EventBanner/Mask", {-200, 0});
  journey.Wait(1);
  EXPECT_NE(shown(), first);

  // Returns as soon as the shop's mark is lit, which is before the strip has finished turning.
  // Callers that mean the shop itself wait a second more.
  const auto waitForShop = [&] {
    journey.Tap("banner/swipe/btn_swipe_r");
    journey.WaitFor("the banner of the shop", [] { return IsShown("mark_base/mark_2/mark_on_2"); }, 60);
  };
  // Before the strip has turned she can still change her mind.
  for (const char* elsewhere : {"BottomMiddle/MenuButton", "AddDiaButton", "btn_present"}) {
    // There is no wait between the two taps below, so the second one falls before the banner has
    // led anywhere. One step back must then reach home, which shows that the banner's jump was
    // dropped.
    waitForShop();
    journey.Tap("banner_mask");
    journey.Tap(elsewhere);
    journey.Wait(3);
    journey.Back();
    AgreeUntilHome(journey);
    EXPECT_TRUE(IsShown(HOME)) << elsewhere;
  }

  waitForShop();
  journey.Tap("banner_mask");  // as it comes by itself: she means the draws, which still stood there
  journey.WaitForPart("Gacha3/UICanvas");
  journey.Wait(1);
  // The value 1000 given to banner 2 above must have chosen the draw; the one that opens by itself
  // would not prove it.
  EXPECT_FALSE(IsShown("PtExchange")) << "the draw of the banner has no points";
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  waitForShop();
  // This second makes the difference to the tap before: the strip now stands still, so the same
  // tap means the shop.
  journey.Wait(1);
  journey.Shot("strip");
  journey.Tap("banner_mask");  // a pass of the shop
  journey.WaitForPart("ShopTop/MainCanvas");
  journey.Wait(1);
  EXPECT_TRUE(IsShown("DevItem/MonthlyPass"));

  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  // The home screen already stands, so the jump has to be read from the row when the banner is
  // tapped. The value "1" is the stage awaited at the end.
  banner(3).jump = MypageBanner::Jump::QUEST_MAIN;
  banner(3).val = "1";
  waitForShop();
  journey.Wait(1);
  journey.Tap("banner_mask");
  journey.WaitForPart("MainQuestTop");
  journey.WaitFor("the first stage", [] { return UserData::Get()->m_SelectStage == 1; });
}

// Neither the jump of another banner nor a second look at an item is news.
TEST_F(HomeWindowsTest, TheNewsMindTheirOwnBusiness) {
  pilot::Journey journey("home-news-again", Start("done"));
  GoHome(journey);
  const int unread = UserData::Get()->newsNotReadCount;
  for (int visit = 0; visit < 2; ++visit) {
    // A jump meant for another screen is left waiting on purpose; the news must ignore it and open
    // with its list.
    JumpData::Get()->banner_jump_param = MypageBanner::Jump::QUEST_GOTOCHI_TOP;
    JumpData::Get()->banner_jump_param_str = "1";
    journey.Tap("btn_news");
    journey.WaitForPart("Notice/tab_1");
    journey.Wait(1);
    // The banner's button has no name of its own to go by, so the first one in the strip is given
    // one, anew on each visit.
    scenes::FindAnywhere("Notice/Banner/ScrollV_2/ScrollV")
        ->GetAllBelow<UIOCommonButton>(false)
        .at(0)
        ->GetNode()
        ->SetName("FirstBanner");
    journey.Tap("FirstBanner");
    journey.WaitForPart("Notice_Detail/Btn_Cancel");
    // The first step back closes the page, the second the list.
    for (int window = 0; window < 2; ++window) {
      journey.Wait(1);
      journey.Back();
    }
    journey.Wait(2);
    // Both visits expect the same number: with 8 unread, the first makes it 7 and the second
    // leaves it at 7.
    EXPECT_EQ(UserData::Get()->newsNotReadCount, unread - 1);
  }
}

TEST_F(HomeWindowsTest, AnEventIsOpenedByItsRun) {
  constexpr int RUN = 777;
  pilot::Journey journey("home-event-run", Start("done"));
  WithPlayer([](sample::Player& me) {
    for (const int event : {1, 2}) {
      // Gives 101 and 201. Each is entered twice, under the kind of story among the stories read
      // and under its event among the event stories, since the two sets use different keys.
      const int opening = event * 100 + 1;
      me.stories[StoryType::EVENT * sample::STORY_KIND + opening].read = true;
      me.event_stories.insert(event * sample::STORY_KIND + opening);
    }
  });
  GoHome(journey);
  journey.Wait(3);
  EXPECT_FALSE(IsShown("StorySubEvent")) << "its last story waits for its end";
  EXPECT_FALSE(IsShown("BottomMiddle/QuestButton/Button/Badge")) << "the openings have been read";
  journey.Tap("EventBanner/Mask");
  journey.WaitForPart("BingoEventTop");
  journey.Wait(3);
  journey.Back();
  // Waits until the event is really gone, as the music of the home screen can only be judged after
  // that.
  journey.WaitFor("the event to close", [] { return !scenes::FindAnywhere("BingoEventTop"); });
  journey.Wait(1);
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Sound::Address::MYPAGE);
  // Every run gets the number 777, which differs from the events' own 1 and 2, so the check can
  // tell a run's number from an event's.
  for (const auto& run : MasterData::Get()->mEventSchedule->Rows())
    const_cast<MEventScheduleOne&>(*run).schedule_id = RUN;
  journey.Tap("EventBanner/Mask");
  journey.WaitFor("the event", [] { return TemporaryData::Get()->m_SelectEventSchedule != 0; });
  EXPECT_EQ(TemporaryData::Get()->m_SelectEventSchedule, RUN);
}

TEST_F(HomeWindowsTest, ClosedEventsLeaveNoJumpBehind) {
  pilot::Journey journey("home-events-closed", Start("done"));
  GoHome(journey);
  ConstData::ServerVersion = ConstData::Version_1_12_00;
  // The second function answers false whatever it is asked, while the first still gives the
  // player's real step.
  Tutorial::SetPlayer([] { return UserData::Get()->m_TutorialStep; }, [](int) { return false; });
  JumpData::Get()->banner_jump_param = MypageBanner::Jump::EVENT;
  journey.Tap("EventBanner/Mask");
  // The jump has to go first: the zero below held before the tap too and would prove nothing by
  // itself.
  journey.WaitFor("the jump to be forgotten",
                  [] { return !JumpData::BannerCheck(MypageBanner::Jump::EVENT); });
  EXPECT_EQ(TemporaryData::Get()->m_SelectEventSchedule, 0);
}

TEST_F(HomeWindowsTest, ASurveyTakesItsErrorAlong) {
  pilot::Journey journey("home-survey-lost", Start("done"));
  GoHome(journey);
  m_World.Fail(sample::Fault::DROP, "survey", 9);
  // Built directly instead of through the survey's button, so the test needs no player who still
  // has a survey to answer.
  const Ref<NoticeWebViewDialog> page = SubScene::Create<NoticeWebViewDialog>();
  page->SetURL(m_World.Address() + "web/survey.html");
  // Kept so that the end of the page can be waited for; the error is checked only after the
  // routine has finished.
  const Routine routine = page->StartRoutine(page->Drive());
  journey.WaitFor("the error", [] { return Util::WebViewErr < 0; }, 60);
  journey.Wait(1);
  page->GetNode()->GetAllBelow<UIOCommonButton>(false).at(0)->GetNode()->SetName("CloseSurvey");
  journey.Tap("CloseSurvey");
  journey.WaitFor("its end", [&] { return !routine.IsRunning(); });
  // The error is shared through Util and outlives the page, so closing has to set it back to zero
  // or it would still be there for the next page.
  EXPECT_EQ(Util::WebViewErr, 0);
}

// Ten days after the season began an event has ended, a campaign tells its story, and another gives points.
TEST_F(HomeWindowsTest, DaysBringStoriesPointsAndAQuestion) {
  constexpr int DAYS = 10;
  // The clock starts ten days on, and the player's visits are set to the same number so that the
  // two agree.
  pilot::Journey journey("home-season", Start("done"), pilot::Journey::START + DAYS * Date::DAY);
  WithPlayer([](sample::Player& me) {
    me.visits.ever = DAYS;
    // Story 101 counts as read, which leaves 102 as the event's story still to be told.
    me.stories[StoryType::EVENT * sample::STORY_KIND + 101].read = true;
    me.event_stories.insert(sample::STORY_KIND + 101);  // at the event itself
    me.events[1] = {.has_played = true, .season_points = {{1, 500}}};
  });
  GoToTitle(journey);
  journey.Tap(TITLE);
  std::set<std::int64_t> stories;
  std::string words;
  // Ends after four calm rounds in a row, and not before both stories have been seen. Anything
  // that happens sets the count to -1, which the loop makes 0.
  for (int quiet = 0, seconds = 0; quiet < 4 || stories.size() < 2; ++quiet, ++seconds) {
    // Without this limit a story that never comes would keep the loop running for good.
    if (seconds > 200) journey.Fail("the home screen never comes");
    journey.Wait(1);
    if (IsShown("StoryRewardDialog/UICanvas")) journey.Back();
    if (const Ref<Node> host = scenes::FindAnywhere("StorySubEvent")) {
      const Ref<StorySubEvent> story = host->Get<StorySubEvent>();
      // Kind and number are packed into one value, and the set counts a story once though it is
      // seen on several rounds.
      stories.insert(story->storyType_ * sample::STORY_KIND + story->storyID_);
      quiet = -1;
    }
    if (const Ref<Node> dialog = scenes::FindAnywhere("SimpleDialog")) {
      // Collected before Agree is called below, which may close the dialog and take its words
      // away.
      for (const Ref<Label>& label : dialog->GetAllBelow<Label>()) words += label->Text();
    }
    if (Agree(journey) || !IsShown(HOME)) quiet = -1;
  }
  journey.Shot("home");
  EXPECT_EQ(stories, (std::set<std::int64_t>{StoryType::CANPAIGN * sample::STORY_KIND + 1,
                                             StoryType::EVENT * sample::STORY_KIND + 102}));
  EXPECT_NE(words.find("招募點數10點"), std::string::npos) << words;
  EXPECT_NE(words.find(STR_TABLE::EVENT_REWARED_GET_DIALOG()), std::string::npos) << words;
  EXPECT_TRUE(UserData::Get()->m_DistributedGachaPointList.empty()) << "told once";

  journey.Tap("Survey/SurveyButton");
  journey.WaitForPart("WebView/Canvas/Panel/Area/Rows/Link");
  journey.Wait(1);
  journey.Shot("question");
  journey.Tap("WebView/Canvas/Panel/Area/Rows/Link");
  // Waits for the server to know the answer, not just for the page to change.
  journey.WaitFor("the answer", [this] { return Known().surveys.contains(1); });
  journey.Wait(1);
  journey.Shot("answered");
  scenes::FindAnywhere("NoticeWebViewDialog")
      ->GetAllBelow<UIOCommonButton>(false)
      .at(0)
      ->GetNode()
      ->SetName("CloseSurvey");
  journey.Tap("CloseSurvey");
  // The button must go together with the window, since an answered survey is not offered again.
  journey.WaitFor("its end",
                  [] { return !IsShown("NoticeWebViewDialog") && !IsShown("Survey/SurveyButton"); });
}

// On the same day, when there is no story that she has not read.
TEST_F(HomeWindowsTest, ANewStartFindsAllAsItWas) {
  constexpr int DAYS = 10, LUCKY_BAG = 12001, LENT_COAT = 8, HER_MUSIC = 11, HER_PLACE = 7, LIFEBUOY = 206;
  const std::vector<int> SCHOOLS = {3, 1, 2};
  const std::filesystem::path device = std::filesystem::absolute("build/journeys/home-again");
  // Cleared at the beginning too, because a run that broke off would leave its folder and the
  // first start would not be new.
  std::filesystem::remove_all(device);
  const auto start = [&](const std::string& player) {
    // The folder is set before Start so that both journeys keep their files in the same place. The
    // name is copied because the argument is gone when this runs; the folder is only referred to
    // and has to outlive both journeys.
    return [&, player] {
      files::SetHome(device.string());
      Start(player)();
    };
  };
  {
    // The block ends the first journey before the second one begins, so what the second finds has
    // come from the device or the server.
    pilot::Journey journey("home-again-1", start("done"), pilot::Journey::START + DAYS * Date::DAY);
    WithPlayer([=](sample::Player& me) {
      me.visits.ever = DAYS;
      me.items[LUCKY_BAG].count = 1;
      for (const int story : {101, 102})
        me.stories[StoryType::EVENT * sample::STORY_KIND + story].read = true;
      me.stories[StoryType::CANPAIGN * sample::STORY_KIND + 1].read = true;
      me.event_stories.insert(sample::STORY_KIND + 101);
      // Takes these guides from those already seen, so the first start has something to show that
      // the second must not repeat.
      for (const int guide : {Tutorial::ITEM_GACHA, Tutorial::ACHIEVEMENT}) me.guides.erase(guide);
      me.music.Add(HER_MUSIC);
      me.backgrounds.Add(HER_PLACE);
      me.skill_items[LIFEBUOY] = 1;
      me.practice.menu = 1;
      // One day after the journey's clock, day 11 against day 10, so the practice is still running
      // at both starts.
      me.practice.end = pilot::Journey::START + (DAYS + 1) * Date::DAY;
    });
    GoHome(journey);
    journey.Wait(3);
    // Both stories were marked as read, so neither a story nor the question whether to skip one
    // may have appeared.
    EXPECT_FALSE(IsShown("StorySubEvent") || std::ranges::count(m_Agreed, "SkipDialog/Window/OK") > 0);
    UserData& user = *UserData::Get();
    // From here on each value is set and then saved by its own call, as they are kept separately.
    // A save left out would lose only its own part.
    user.member_school_id = SCHOOLS;
    user.member_index = {1, 1, 1};
    LocalSave::SaveMemberListNumber();
    user.mypageBgmIdx = HER_MUSIC;
    user.SaveLocalUserData();
    user.EquipPlayerAvatar(LENT_COAT);
    user.SaveTempAvatarDeckInfo();
    user.SetLuckyBagBadgeErasedFlag(true);
    // Marks each of the goods as seen, because a single one left out would count as new after the
    // second start.
    for (const auto& goods : MasterData::Get()->mGachaGoods->Rows())
      user.AddScoutCheckFlag({goods->goods_id});
    user.SaveScoutCheckFlag();
    for (const auto& goods : MasterData::Get()->mPaymentItem->Rows())
      user.AddShopCheckFlag({UserData::PaymentType::ITEM, goods->id});
    user.SaveShopCheckFlag();
  }
  // Drops what was agreed to in the first start, so that the counts below speak of the second
  // alone.
  m_Agreed.clear();
  pilot::Journey journey("home-again-2", start(""), pilot::Journey::START + DAYS * Date::DAY);
  GoHome(journey);
  journey.Shot("home");
  for (const std::string told :
       {"RecommendDialog_MonthlyPass/Btn_Cancel", "HowToPlay2/UICanvas/SafeArea/Window/SkipButton"}) {
    EXPECT_EQ(std::ranges::count(m_Agreed, told), 0) << told;
  }
  const UserData& user = *UserData::Get();
  // The song saved as a number must have led to its file, and that music must really be playing.
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), MasterData::Get()->mGalleryMusic->Get(HER_MUSIC)->file_name);
  EXPECT_EQ(user.m_EquipPlayerAvatar(), LENT_COAT);
  EXPECT_EQ(user.member_school_id, SCHOOLS);
  // These were put into the server's player only, so finding them here shows that the start
  // brought them over.
  EXPECT_TRUE(user.m_OpenGalleryMusicDict.Contains(HER_MUSIC) && user.m_OpenMypageBgDict.Contains(HER_PLACE));
  EXPECT_EQ(user.HaveSkillItemNum(LIFEBUOY), 1);
  EXPECT_TRUE(IsShown("CardButton/Button/Practice"));
  // One flag left behind by any of the three saves would make something look new again.
  EXPECT_FALSE(user.AnyNewScouts() || user.AnyNewShopGoods() || user.isDisplayLuckyBagBadge());
  std::filesystem::remove_all(device);
}

}  // namespace
}  // namespace game
