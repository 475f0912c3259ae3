// Lessons, skill roads and blooming, as a player reaches them from the members' hub.
#include "game/assets/Sound.h"
#include "game/card/data/MLinkSkill.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MCampaign.h"
#include "game/util/GameFiles.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/CardReveal.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/growth/GrowthVisit.h"

namespace game {
namespace {

// Plays lessons, skill roads and blooming through the screen, then checks labels, user data and
// the server's player against each other. A test starts with a prepared player, goes to a card in
// one of the modes, chooses items, panels or blooms, and acknowledges each window with Confirm.
// The guide's tests go in from the title instead, with FollowGuideToCard and ListenUntil answering
// the talk on the way. Chance is fixed by m_Luck, which asks m_IsLucky at each lot, so a test can
// change its luck between two lessons: of 100 choices it takes the last, 99, or the first, 0.
class GrowthTest : public GrowthVisit {
 protected:
  static constexpr char START[] = "PersonalPractice/btn_Start", OPEN[] = "SkillRoad/btn_Open";
  static constexpr char LESSON_RESULT[] = "PersonalPracticeResult";
  static constexpr char TAB[] = "CardTab/SlideObj/Slide3/TabSlide/Tab";

  static std::string Item(int row, const char* button) {
    return Format("UpItem{0}/btn_Item{1}", row, button);
  }
  static std::string Panel(int id) {
    // The tens and above give the group, and a last digit of 1 the top panel. So 31 becomes
    // Group3/TopPanel and 102 becomes Group10/MiddlePanel.
    return Format("Group{0}/{1}/PanelButton", id / 10, id % 10 == 1 ? "TopPanel" : "MiddlePanel");
  }
  static void Confirm(pilot::Journey& journey, const std::string& window, const std::string& shot) {
    journey.WaitForPart(window, 30);
    // Gives the window time to come to rest before the picture is taken and the button touched.
    journey.Wait(1.2);
    journey.Shot(shot);
    Tap(journey, window + OK);
  }
  static void SwitchTo(pilot::Journey& journey, int tab) {
    Tap(journey, TAB);
    journey.Shot("modes");
    // The numbers are those of the side bar: 1 leads to the skill road and 3 to blooming.
    Tap(journey, Format("slideButton{0}", tab), 2);
  }
  // Pages of explanation, and the guide's words, until this is shown.
  static void ListenUntil(pilot::Journey& journey, const std::string& part) {
    // At most 60 rounds, at least 36 seconds of waiting. If the part has not come by then, the
    // wait after the loop has the last word.
    for (int taps = 0; taps < 60 && !IsShown(part); ++taps) {
      // A window is answered first. The screen itself is touched only while the guide speaks, so
      // that no stray touch lands on a button.
      if (!Agree(journey) && scenes::FindAnywhere("FacialMessage")) journey.TapAt({667, 120});
      journey.Wait(0.6);
    }
    journey.WaitForPart(part);
  }

  // From the title, by the hub's button and the card that the guide points at.
  static void FollowGuideToCard(pilot::Journey& journey, const std::string& button) {
    GoToTitle(journey);
    journey.Tap(TITLE);
    // The guide's own layer is part of the path, so the ordinary button of the same name does not
    // end the waiting too early.
    ListenUntil(journey, "Tutorial_black/" + button);
    journey.Wait(2);
    Tap(journey, "Tutorial_black/" + button);
    ListenUntil(journey, "Tutorial_black/Node_card_1");
    // The same holds for the card: the one under the guide's layer is touched, not the one in the
    // list.
    Tap(journey, "Tutorial_black/Node_card_1/card_000_dummy");
  }

  // Read at the moment of each lot, so setting it affects the lots that follow.
  bool m_IsLucky = false;
  sample::FixedChance m_Luck{[this](int choices) { return m_IsLucky ? 0 : choices - 1; }};
};

TEST_F(GrowthTest, ALessonOverSeveralLevelsAndOneToTheCap) {
  pilot::Journey journey("lesson", StartWith(53000));
  GoToCard(journey, LESSON);
  journey.Shot("nothing-chosen");
  ExpectPictures("CardScene");
  Tap(journey, START);
  EXPECT_TRUE(Agree(journey)) << "nothing is chosen";
  // Two of the first item, one of the second and three of the third, of which the next line takes
  // one back. The price below is for two, one and two.
  for (const int row : {1, 1, 2, 3, 3, 3}) Tap(journey, Item(row, "Plus"), 0.3);
  Tap(journey, Item(3, "Minus"));
  EXPECT_THAT(TextOf("PersonalPractice/NeedBP/txt_NeedBpNum"), testing::HasSubstr("2,300"));
  journey.Shot("chosen");
  // The two pauses are set to catch different moments of the show, so changing one moves the later
  // pictures as well.
  Tap(journey, START, 1.3);
  journey.Shot("scales");
  journey.Wait(1.8);
  journey.Shot("success");
  journey.WaitFor("thanks", [] { return Sound::Get()->IsPlayingVoice(); });
  Confirm(journey, LESSON_RESULT, "result");
  EXPECT_GT(Card()->Level, 3);
  ExpectOneCardEverywhere();

  // From here on the lots fall well, for the second picture of success.
  m_IsLucky = true;
  Tap(journey, Item(1, "Max"));
  Tap(journey, Item(4, "Max"));
  journey.Tap(START);
  journey.WaitForPart("icon_000_txt_levelup/Badge");
  journey.Wait(0.3);
  journey.Shot("level-up");
  Confirm(journey, LESSON_RESULT, "great");
  // More was given than the card could use up to its cap, and this window comes after the result.
  Confirm(journey, "BG/RewardList", "too-many-items");
  EXPECT_EQ(Card()->Level, Card()->MaxLevel());
  ExpectOneCardEverywhere();
  Tap(journey, Item(1, "Plus"));
  EXPECT_TRUE(Agree(journey)) << "no more";
  journey.Wait(1);
  Tap(journey, TAB);
  // The side bar is open, so this Back closes it and the next one leaves the card.
  Back(journey);
  EXPECT_TRUE(IsShown(START)) << "the back key closes the side bar first";
  Back(journey);
  journey.WaitForPart(CARDS);
}

TEST_F(GrowthTest, OneCardAfterTheOtherStaysBehindTheCovers) {
  pilot::Journey journey("many-cards", StartWith(53000));
  GoToCard(journey, LESSON);
  // With the first visit that makes five cards in a row. A camera whose depth grew with each of
  // them would in the end be drawn over the fade, which a single visit would not show.
  for (int more = 0; more < 4; ++more) {
    Back(journey);
    journey.WaitForPart(CARDS);
    journey.Wait(1);
    PickCard(journey);
  }
  const auto depthOf = [](const char* camera) {
    return scenes::FindAnywhere(camera)->Get<Camera>()->Depth();
  };
  EXPECT_LT(depthOf("CardScene/Camera/EffectCamera"), depthOf("Main/FadeCamera"));
}

TEST_F(GrowthTest, AMissingCardIsToldOfBeforeTheCover) {
  pilot::Journey journey("missing-card", Start("done"));
  GoHome(journey);
  JumpData::MissionJump(MMission::Transition::PRACTICE_CARD);
  // Set after the jump is prepared, so that the mission points at a slot for which there is no
  // card.
  JumpData::Get()->mission.slotID = 9999;
  journey.Tap("BottomMiddle/CardButton");
  journey.WaitForPart(DIALOG, 30);
  journey.Wait(0.5);
  journey.Shot("told");
  Tap(journey, DIALOG_OK);
  journey.WaitForPart("LogoCanvas/Button", 30);
}

TEST_F(GrowthTest, ADiscountThatEndsMeanwhileCostsNothing) {
  pilot::Journey journey("discount", StartWith(13000));
  GoToCard(journey, LESSON);
  Tap(journey, Item(4, "Plus"));
  // The number stands between two tags of the label's markup. Looking for the brackets as well
  // keeps 1,900 or 9,000 from passing.
  EXPECT_THAT(TextOf("PersonalPractice/NeedBP/txt_NeedBpNum"), testing::HasSubstr(">900<"));
  journey.Shot("half-price");
  // Only the device's copy is changed, which brings the price down to nothing.
  for (auto& campaign : UserData::Get()->generalCampaignLists) campaign.rate = 0;
  Tap(journey, Item(4, "Plus"));  // free of charge, it is a lesson all the same
  EXPECT_FALSE(IsShown(std::string(START) + "/button_001_normal/Button/Disable"));
  m_World.WithWorld([](sample::World& world) {
    // The tables are handed out as const, so the cast is needed to end the campaign while the
    // server runs.
    auto& campaign = const_cast<MCampaign::One&>(*world.AllTables().campaigns->Get(6));
    // An end that equals the beginning closes the campaign on the server, while the device still
    // counts on it.
    campaign.loginMaxDate = campaign.loginMinDate;
  });
  // Taken before the attempt, to show that the refusal changed neither the level nor the server's
  // money.
  const int level = Card()->Level, money = UserData::Get()->money;
  Tap(journey, START);
  journey.WaitForPart(DIALOG);
  Tap(journey, DIALOG_OK, 4);
  EXPECT_FALSE(scenes::FindAnywhere("CardScene"));
  EXPECT_EQ(Card()->Level, level);
  WithPlayer([=](const sample::Player& player) { EXPECT_EQ(player.money, money); });
  EXPECT_FALSE(IsShown(std::string(LESSON) + "/cardbtn/Button/Marks/parts_txt_cphangen"));
}

TEST_F(GrowthTest, PanelsOneByOneAndSeveralAtOnce) {
  pilot::Journey journey("skill-road", StartWith(20000, [](sample::Player&, sample::Card& card) {
                           // Level, experience and panels are all set, so that the gain and the
                           // prices below do not depend on the named start.
                           card.level = 12;
                           card.exp = 0;
                           card.panels.clear();
                         }));
  GoToCard(journey, SKILL_ROAD);
  const int melody = Card()->Melody();
  Tap(journey, Panel(11));
  journey.Tap(OPEN);
  Confirm(journey, "OpenStatusPanel", "values");
  // Compared with the value from before the opening, so the card's own strength does not matter.
  EXPECT_EQ(Card()->Melody(), melody + 30);

  journey.Hold(Panel(12), 0.8);
  journey.Wait(0.5);
  journey.Shot("info");
  ExpectWords("SkillRoadPanelInfo", "txt_Text");
  journey.Back();
  journey.Wait(0.5);
  Tap(journey, Panel(31));
  EXPECT_TRUE(Agree(journey)) << "too high; the way there is chosen";
  journey.Wait(1);
  Tap(journey, Panel(12));
  Tap(journey, Panel(22));
  // The price covers all panels chosen by now, those of the suggested way included.
  EXPECT_THAT(TextOf("SkillRoad/NeedBP/txt_NeedBpNum"), testing::HasSubstr("3,800"));
  journey.Shot("chosen");
  Tap(journey, OPEN, 0.7);
  journey.Shot("opening");
  Confirm(journey, "OpenPluralPanel", "others");
  journey.WaitForPart("StoryUnlock");
  journey.Wait(1);
  Tap(journey, RowWith("OpenStoryDialog/window_011/ScrollV/ScrollV/Scroll/Content", "閱讀"));
  journey.WaitForPart("SubEvent/FrontCanvas/safe_area/BottomRight/Menu/SkipButton", 60);
  // Skipping a story asks twice, once for the skip and once to confirm it.
  for (const char* answer : {"skip", "yes"}) {
    EXPECT_TRUE(Agree(journey)) << answer;
    journey.Wait(1);
  }
  journey.WaitForPart("SingleGet_Reward1/window_001");
  journey.Wait(1);
  Tap(journey, std::string("SingleGet_Reward1/window_001") + OK);
  // How many windows come before the new picture is left open; each is agreed to.
  AgreeUntil(journey, "PictureReleaseDialog/CardCanvas/AfterCard");
  journey.Wait(0.5);
  journey.Shot("second-picture");
  EXPECT_TRUE(IsShown("AfterCard/NRCanvas"));
  journey.Tap("AfterCard/Btn_Skip");
  Confirm(journey, "OpenIllustPanel", "released");
  journey.Shot("walked");
  ExpectOneCardEverywhere();
  WithPlayer([](const sample::Player& player) {
    EXPECT_TRUE(player.stories.contains(3'000'020'001));
    // The first story was unlocked by the panels and read, but the one after it must stay closed.
    EXPECT_FALSE(player.stories.contains(3'000'020'002));
  });

  // A mission that names no card led to the choice of one: it comes first on the way back.
  JumpData::MissionJump(MMission::Transition::SKIL_ROAD);
  // The panel's window is open when the next touch comes, so leaving has to work from under it as
  // well.
  journey.Hold(Panel(12), 0.8);
  journey.Wait(0.5);
  journey.TapAt({80, 702});
  journey.WaitForPart("CardSelectScene");
  // The way back has not used up the mission, which is still there for the card to be chosen.
  EXPECT_TRUE(JumpData::IsValidMission());
}

TEST_F(GrowthTest, AFilmThatCannotBePlayedHoldsNobodyUp) {
  pilot::Journey journey("damaged-film", StartWith(33000, [](sample::Player&, sample::Card& card) {
                           card.level = 5;
                           // These three leave panel 22 as the next one to open, and with it the
                           // film.
                           card.panels = {11, 12, 21};
                         }));
  GoToCard(journey, SKILL_ROAD);
  // Stored under the name of this card's film before the panel is opened, so that the broken file
  // is what the game finds.
  Util::SaveTempFile("card_0033000_LP.mp4", "cut short");
  Tap(journey, Panel(22));
  journey.Tap(OPEN);
  Confirm(journey, "OpenPluralPanel", "film");
  journey.WaitForPart(DIALOG, 30);  // tells of it
  AgreeUntil(journey, "NormalDialog");
}

TEST_F(GrowthTest, WhatIsLackingLeadsToItsQuests) {
  pilot::Journey journey("lacking", StartWith(20000, [](sample::Player& player, sample::Card& card) {
                           card.panels = {11};
                           card.level = 20;
                           // One piece of the item is there, which is too few for the panel chosen
                           // below.
                           player.items[3202].count = 1;
                         }));
  GoToCard(journey, SKILL_ROAD);
  const Ref<Node> road = scenes::FindAnywhere("SkillRoad/ScrollH/Scroll/Content");
  const float place = road->AnchoredPosition().x;
  journey.Drag("SkillRoad/btn_SendRight", {-200, 0});
  // A drag that begins on an arrow must still move the road, so its content ends up further left.
  EXPECT_LT(road->AnchoredPosition().x, place) << "the arrow lies on the road";
  journey.Drag("SkillRoad/btn_SendLeft", {200, 0});
  EXPECT_EQ(TextOf("Group3/TopPanel/Lock/txt_Lock"), "先走前篇") << "the card's level is high enough";
  Tap(journey, Panel(21));
  journey.Shot("short");
  journey.Tap("localItem_1/Btn", {0.8f, 0.5f});  // on its numbers
  journey.WaitForPart("ItemQuestList");
  journey.Wait(1.5);
  Back(journey);
  Tap(journey, OPEN);
  journey.Shot("lacks");
  ExpectWords("cardItemlack_1");
  // A short drag that begins on an item moves the list and must not count as a touch on it. The
  // touch that follows does lead to the quests.
  journey.Drag("cardItemlack_1/ScrollV/ScrollV/Scroll/Content/Item", {0, 30});
  journey.Wait(0.5);
  EXPECT_FALSE(scenes::FindAnywhere("ItemQuestList")) << "the list was only moved";
  Tap(journey, "cardItemlack_1/ScrollV/ScrollV/Scroll/Content/Item");
  journey.WaitForPart("ItemQuestList");
  journey.Shot("quests");
  Back(journey);
  Tap(journey, std::string("cardItemlack_1") + OK);
  Tap(journey, Panel(21));
  Tap(journey, Panel(31));
  EXPECT_TRUE(Agree(journey)) << "the story before it was never paid for";
  // Counted over the whole test: neither the lacking items nor the unpaid story let a request
  // through.
  EXPECT_EQ(m_World.RequestCount("prot=20010"), 0);
}

TEST_F(GrowthTest, TooFewCoinsAreToldAndNothingIsSent) {
  pilot::Journey journey("no-coins",
                         StartWith(53000, [](sample::Player& player, sample::Card&) { player.money = 7; }));
  GoToCard(journey, BLOOMING);
  SwitchTo(journey, 2);
  Tap(journey, TAB);
  journey.Tap("slideButton3");
  // Touched without a pause, before the panel has arrived. The checks below show that the touch
  // counted: there is a price, and the level shown is the cap after one bloom.
  journey.Tap("AwakeSetting/btn_plus");  // while the panel comes in
  journey.Wait(2);
  EXPECT_THAT(TextOf("Blooming/NeedBP/txt_NeedBpNum"), testing::Not(testing::HasSubstr(">0<")));
  EXPECT_THAT(TextOf("Status/Lv/txt_AfterLv"), testing::HasSubstr(std::to_string(Card()->MaxLevel(1))));
  // Holding the button runs up to the highest bloom, and reaching it must pass without a word.
  journey.Hold("AwakeSetting/btn_plus", 1);  // to the end, and no window tells of it
  Tap(journey, "Blooming/btn_Awake");
  ExpectWords("cardcoinlack");
  // Thousands are set apart by commas, and 7 stays "7".
  EXPECT_EQ(TextOf("cardcoinlack/coin/txt_coinNum_1"), Format("{0:#,0}", UserData::Get()->money));
  Confirm(journey, "cardcoinlack", "coins");
  EXPECT_EQ(m_World.RequestCount("prot=20013"), 0);
  ExpectOneCardEverywhere();
}

TEST_F(GrowthTest, BloomingInFullOpensTheMaestroRoad) {
  constexpr int LIFEBUOY = 206, TEN_MINUTES_LATE = 205;
  pilot::Journey journey("blooming", StartWith(53000, [=](sample::Player& player, sample::Card& card) {
                           // Replaces the whole list, so one lifebuoy is all she has and the gifts
                           // can be counted later.
                           player.skill_items = {{LIFEBUOY, 1}};
                           card.blooms = 5;
                           card.level = 45;
                           card.panels = {11, 21, 31, 41, 51, 61, 71, 81, 91, 101};
                         }));
  GoToHub(journey);
  // The explanation comes once and is remembered in this counter. Set to zero, it has to come
  // again and raise the counter.
  UserData::Get()->m_OneTimeBloomingStepStep = 0;
  Tap(journey, BLOOMING, 2.5);
  PickCard(journey);
  EXPECT_GT(UserData::Get()->m_OneTimeBloomingStepStep, 0) << "told once";
  // This link skill now has the card's character as its single member, so it can grow by this
  // card's blooming alone.
  const_cast<MLinkSkill::One&>(*MasterData::Get()->mLinkSkill->Get(401)).member = {Card()->chara_id()};
  // Two blooms on top of the five from the start make the seven expected below.
  for (int i = 0; i < 2; ++i) Tap(journey, "AwakeSetting/btn_plus", 0.4);
  journey.Shot("chosen");
  Tap(journey, "Blooming/btn_Awake", 0.4);
  journey.Shot("sparks");
  journey.Wait(0.9);
  journey.Shot("watering");
  WatchReveal(journey);
  Confirm(journey, "UICanvas/BloomingResult", "result");
  // Forgets the windows agreed to so far, so that what is found afterwards came after the result.
  m_Agreed.clear();
  while (Agree(journey)) journey.Wait(1);
  EXPECT_FALSE(m_Agreed.empty()) << "a link skill has grown";
  EXPECT_EQ(Card()->limitOver, 7);
  ExpectOneCardEverywhere();

  SwitchTo(journey, 1);
  journey.Shot("maestro");
  // The show runs by itself. The pauses let it reach the far end and finish before the card is
  // asked.
  journey.Wait(4.5);
  journey.Shot("far-end");
  journey.Wait(5);
  EXPECT_EQ(Card()->opnmst, 1);
  // The device's mark alone would not prove that the server has stored it.
  WithPlayer([this](const sample::Player& player) { EXPECT_TRUE(player.cards.at(m_Slot).maestro); });

  Tap(journey, Panel(92));
  Tap(journey, Panel(102));
  journey.Tap(OPEN);
  Confirm(journey, "OpenPluralPanel", "gifts");
  EXPECT_EQ(UserData::Get()->HaveSkillItemNum(LIFEBUOY), 2) << "she had one";
  EXPECT_EQ(UserData::Get()->HaveSkillItemNum(TEN_MINUTES_LATE), 1);
  journey.Wait(1);
  // The blooms left the view at the far end, and the third group lies near the beginning.
  scenes::FindAnywhere("SkillRoad/ScrollH/Scroll")->Get<ScrollArea>()->SetHorizontalPosition(0);
  journey.Hold(Panel(32), 0.8);
  journey.Wait(0.5);
  journey.Shot("skill");
  ExpectWords("SkillRoadPanelInfo", "txt_Text");
  journey.Back();
  journey.Wait(0.5);
  SwitchTo(journey, 4);
  journey.WaitForPart("CharaListTest");
}

TEST_F(GrowthTest, TheGuideLeadsThroughTheFirstLesson) {
  pilot::Journey journey("first-lesson", Start("step-900"));
  FollowGuideToCard(journey, "Button2");
  // The longer path waits for the guide's pointer on the card screen, after the words that come
  // before it.
  ListenUntil(journey, "FrontCanvas/safe/Tutorial_black/tuto_push");
  journey.Shot("plus");
  Tap(journey, Item(1, "Plus"));
  journey.Shot("start");
  journey.Tap("btn_Start");
  Confirm(journey, LESSON_RESULT, "result");
  ListenUntil(journey, "QuestSelect");
  // At least 950, since the guide may have gone further by the time the quests are shown.
  WithPlayer([](const sample::Player& player) { EXPECT_GE(player.guides.at(Tutorial::CHANNEL_MAIN), 950); });
}

TEST_F(GrowthTest, TheGuideLeadsToTheFirstPanel) {
  pilot::Journey journey("first-panel", Start("step-1620"));
  FollowGuideToCard(journey, "Button1");
  ListenUntil(journey, "Tutorial_black/TopPanel");
  journey.Wait(1);
  journey.Shot("panel");
  Tap(journey, "Tutorial_black/TopPanel");
  journey.Shot("costs");
  // The costs are explained first, so the talk is heard out until the guide points at the opening
  // button.
  ListenUntil(journey, "Tutorial_black/btn_Open");
  journey.Shot("open");
  journey.Tap("btn_Open");
  Confirm(journey, "OpenStatusPanel", "values");
  EXPECT_EQ(UserData::Get()->m_TutorialStep, Tutorial::Step::SKILL_ROAD_OPENED_PANEL);
  ListenUntil(journey, "Navigation/Canvas/Arrow");
  journey.Shot("back-to-the-map");
  journey.TapAt({858, 50});
  // The scene goes some time after the touch, so this waits for it instead of looking once.
  journey.WaitFor("the card scene to go", [] { return !scenes::FindAnywhere("CardScene"); });
}

TEST_F(GrowthTest, TheGuideGoesOnWhenATesterHasOpenedThePanel) {
  pilot::Journey journey("open-panel", [this] {
    Become("step-1620");
    // Opened on the server before the game starts, so the guide meets a panel that needs no touch.
    WithPlayer([](sample::Player& player) { player.cards.at(Tutorial::GACHA_1_CARD_SLOT).panels = {11}; });
    Start()();
  });
  FollowGuideToCard(journey, "Button1");
  ListenUntil(journey, "Navigation/Canvas/Arrow");
  WithPlayer([](const sample::Player& player) {
    // The same step as after opening the panel by hand, reached here without touching it.
    EXPECT_EQ(player.guides.at(Tutorial::CHANNEL_MAIN), Tutorial::Step::SKILL_ROAD_OPENED_PANEL);
  });
}

}  // namespace
}  // namespace game
