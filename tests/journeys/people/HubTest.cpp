// The members' hub: who walks about in it, presents, posters, clothes, and the way to a card's growth.
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "game/assets/Sound.h"
#include "game/card/growth/CardScene.h"
#include "game/player/HaveCard.h"
#include "game/player/JumpData.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MCampaign.h"
#include "game/util/Clocks.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/people/HubVisit.h"

namespace game {
namespace {

// The parts of a path are joined with +, so the prefixes are std::string while whole paths stay
// char arrays. Taps, the way back and the choice of a card come from HubVisit and wait after each
// step.
class HubTest : public HubVisit {
 protected:
  static constexpr char GIFTS[] = "Charagift/window_001/ScrollV/ScrollV/Scroll/Content";
  static constexpr char CAKES[] = "Charagift_Birthday/window_001/ScrollV/ScrollV/Scroll/Content";
  static inline const std::string NUM = "Charagift_ItemNum/window_001/", PANEL = "CharaChange_Poster/";
  static inline const std::string CLOSET = "ClosetWindow/window_001/",
                                  COSTUME = "ChangeCostumeWindow/window_001/";

  // Gives the row a name of its own first, so that the path meets no other row. Row counts
  // children from 0, column is the number in the node's name: (1, 3) taps
  // "Outfits1/Node_Closet_3/base_closet". The closet must be open, and the new name stays on the
  // row afterwards.
  static void TapOutfit(pilot::Journey& journey, int row, int column,
                        const std::string& part = "base_closet") {
    const Ref<Node> line = scenes::FindAnywhere(CLOSET + "ScrollV_1/ScrollV/Scroll/Content")->Child(row);
    line->SetName(Format("Outfits{0}", row));
    Tap(journey, Format("{0}/Node_Closet_{1}/{2}", line->Name(), column, part));
  }
  // From that step of the first run, through hub and picker, to the card's growth.
  void FollowGuide(pilot::Journey& journey, int step, const std::string& button) {
    // The step goes both into the sample player and into UserData, so that the two agree when the
    // hub comes up. Callers then check how far m_TutorialStep has moved on from it.
    GoHome(journey);
    WithPlayer([&](sample::Player& player) { player.guides[Tutorial::CHANNEL_MAIN] = step; });
    journey.Tap("BottomMiddle/CardButton");
    UserData::Get()->m_TutorialStep = step;
    journey.Wait(3);
    journey.Shot("hub");
    Tap(journey, "Tutorial_black/" + button, 3);
    while (!IsShown("CardSelectScene/TutoCanvas/Tutorial_black/tuto_push")) Tap(journey, "FacialMessage", 1);
    journey.Shot("picker");
    journey.Tap("Tutorial_black/Node_card_1/card_000_dummy");
    journey.WaitForPart("CardScene");
  }
  // Starts from the open hub and returns a moment after the dialog's OK, without waiting for the
  // thanks to end. One caller waits for the end, one breaks in, and one meets a second dialog
  // instead.
  static void GiveCake(pilot::Journey& journey, const std::string& cake) {
    Tap(journey, CAKE);
    journey.Shot("cakes");
    Tap(journey, RowWith(CAKES, cake));
    Tap(journey, DIALOG_OK);
  }
};

TEST_F(HubTest, FiguresWalkAboutAndTalk) {
  pilot::Journey journey("hub", Start("rich"));
  GoHome(journey);
  // Set back to the start so that the introduction opens with the hub; its skip button is tapped
  // below, and the step must have risen by then.
  UserData::Get()->m_OneTimeMemberStepStep = Tutorial::OneTimeStep::START;
  // Going through the menu first makes the music change, so the check for MYPAGE can't pass merely
  // because home was playing it already.
  Tap(journey, "BottomMiddle/MenuButton", 2);
  Tap(journey, "BottomMiddle/CardButton", 3);
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Sound::Address::MYPAGE) << "the menu has its own";
  Tap(journey, "HowToPlay2/UICanvas/SafeArea/Window/SkipButton");
  EXPECT_GT(UserData::Get()->m_OneTimeMemberStepStep, Tutorial::OneTimeStep::START) << "told once";
  ASSERT_EQ(Hub().GetWalkers().Count(), 5u);
  journey.Shot("hub");
  // Steps sound only now and then, so this looks again and again at the list of playing sounds
  // instead of once.
  journey.WaitFor(
      "a step to be heard",
      [] { return Sound::Get()->PlayingSoundList().find("SESY1913") != std::string::npos; }, 120);
  // One walker in the state is enough, and it may be a different one each time. TALK comes last
  // because the balloon looked for below belongs to it.
  for (const SDChara::SDState state : {SDChara::SDState::WALK, SDChara::SDState::TALK}) {
    journey.WaitFor(
        "a walker",
        [&] {
          return std::ranges::any_of(Hub().GetWalkers(),
                                     [&](const auto& one) { return one.second->State() == state; });
        },
        120);
  }
  journey.Wait(0.5);
  EXPECT_TRUE(IsShown("BalloonArea/Balloon"));
  journey.Shot("talk");

  // Opening another screen from the hub clears the walkers, and coming back fills in all five
  // again. Both halves are checked for each button, so a leftover or doubled figure would show.
  for (const char* button : {"ButtonObj/LeftDown/Button7", "ButtonObj/CenterRight/Button4"}) {
    Tap(journey, button, 3);
    EXPECT_TRUE(Hub().GetWalkers().IsEmpty());
    Back(journey);
    EXPECT_EQ(Hub().GetWalkers().Count(), 5u);
  }
  journey.Shot("back");
  Back(journey);
  journey.WaitForPart(HOME);
}

TEST_F(HubTest, AGiftRaisesTrustAndOpensAStory) {
  pilot::Journey journey("hub-gift", Start("rich"));
  GoToHub(journey);
  constexpr int FROM_LEVEL_3 = 9009;
  // Both counts are taken before anything is given; the checks at the end are differences from
  // them, not fixed amounts.
  const int held = UserData::Get()->HaveItemNum(7001), badges = UserData::Get()->HaveItemNum(FROM_LEVEL_3);
  Tap(journey, GIFT);
  journey.Shot("gifts");
  ExpectWords(GIFTS, "txt_RecieveDay");
  ExpectPictures(GIFTS);
  const Ref<ScrollArea> gifts = scenes::FindAnywhere(GIFTS)->Parent()->Get<ScrollArea>();
  gifts->SetVerticalPosition(0.95f);
  // Read back rather than taken as 0.95, so the later comparison is with the place the list really
  // took.
  const float place = gifts->VerticalPosition();
  Tap(journey, RowWith(GIFTS, "海苔飯糰"));
  Back(journey);
  EXPECT_NEAR(gifts->VerticalPosition(), place, 0.01f) << "the choice goes on where it was";
  gifts->SetVerticalPosition(1);
  Tap(journey, RowWith(GIFTS, "熱可可"));
  TapCard(journey, 1);
  Tap(journey, NUM + "Btn_OK");  // none is chosen
  // Pressing OK with a count of nothing brings up a dialog with a single button, which has to be
  // closed before the count can be raised.
  Tap(journey, "NormalDialog/UICanvas/dialog/One_Btn/Btn_OK");
  const std::string count = NUM + "Item/UseNum/label_UseNum/txt_UseNum";
  // How far the count runs in 0.7 seconds depends on the frames, so only more than four is
  // expected. The loop below then takes it down to exactly four, on which all later numbers rest.
  journey.Hold(NUM + "Item/UseNum/Btn_Plus", 0.7);
  EXPECT_GT(std::stoi(TextOf(count)), 4) << "one in every frame after half a second";
  while (std::stoi(TextOf(count)) > 4) Tap(journey, NUM + "Item/UseNum/Btn_Minus", 0.1);
  EXPECT_EQ(TextOf(NUM + "Chara/gauge_BondHeart/txt_BondNum"), "3");
  journey.Shot("four");
  // A wait shorter than usual, to catch the gauge while it still moves.
  Tap(journey, NUM + "Btn_OK", 0.45);
  journey.Shot("gauge");
  journey.WaitFor("the thanks", [] { return Hub().GetShow().EffectOnState == HubShow::LEAVE; });
  journey.Wait(0.4);
  journey.Shot("thanks");
  // The card is found through the show's own record of whom it thanks, so the test needn't know
  // which card stood in the first place of the picker.
  const auto card = UserData::Get()->GetHaveCard_id(Hub().GetShow().EffectCardId);
  // Four presents bring 400, that is 100 each. Level 1 takes 50, level 2 takes 100 and level 3
  // takes 150, which leaves 400 - 300 = 100 towards the next level.
  EXPECT_EQ(std::pair(card->TrustLv(), card->TrustExp()), std::pair(3, 100));  // 400, less 50, 100 and 150
  EXPECT_EQ(UserData::Get()->HaveItemNum(7001), held - 4);
  EXPECT_EQ(UserData::Get()->HaveItemNum(FROM_LEVEL_3), badges + 1);

  journey.WaitForPart("StoryUnlock");
  journey.Wait(1);
  journey.Shot("opened");
  for (const char* reward : {"看吧", "寶石", "雷晴的招呼"})
    EXPECT_TRUE(IsShown(RowWith("OpenStoryDialog/window_011/ScrollV/ScrollV/Scroll/Content", reward)));
  // Jewels are among the rewards: the balance the game shows must equal the free and paid jewels
  // of the player's record together.
  WithPlayer([](sample::Player& me) { EXPECT_EQ(UserData::Get()->coin(), me.jewels + me.paid_jewels); });
  while (Agree(journey)) journey.Wait(1);
  // A member's first story has the member's number times 1000, plus 1: for member 1 that is 1001.
  EXPECT_TRUE(UserData::Get()->IsOpenStory(StoryType::CHARA, card->chara_id() * 1000 + 1));
  EXPECT_FALSE(Hub().GetShow().IsRunning());
}

TEST_F(HubTest, CakesAreEatenOnTheFloor) {
  pilot::Journey journey("hub-cake", Start("rich"));
  GoToHub(journey);
  GiveCake(journey, "燈塔蛋糕");
  // The way back is shut while the show runs and opens again at its end. The checks before and
  // after the wait belong together.
  EXPECT_FALSE(Hub().IsEnableBackButton);
  journey.WaitForPart("BalloonArea/Balloon");
  journey.Wait(0.5);
  journey.Shot("thanks");
  journey.WaitFor("the end", [] { return !Hub().GetShow().IsRunning(); });
  EXPECT_TRUE(Hub().IsEnableBackButton);
  EXPECT_EQ(UserData::Get()->HaveItemNum(8101), 9);

  // Another command cuts the thanks short, and the way back is open again.
  GiveCake(journey, "燈塔蛋糕");
  // The count goes on from the first cake, so the second giving makes it 2, not 1.
  EXPECT_EQ(Hub().GetShow().GivenCakeNum, 2);
  Tap(journey, LESSON, 3);
  EXPECT_TRUE(Hub().IsEnableBackButton);
  Back(journey);

  // A cake that the server refuses costs nothing and thanks nobody.
  WithPlayer([](sample::Player& player) { player.items.erase(8101); });
  GiveCake(journey, "燈塔蛋糕");
  // GiveCake has already confirmed once; this OK closes the refusal. The list of cakes is still
  // open behind it and is cancelled next.
  Tap(journey, DIALOG_OK);
  Tap(journey, "Charagift_Birthday/window_001/Btn_Cancel");
  EXPECT_FALSE(Hub().GetShow().IsRunning());
  EXPECT_EQ(UserData::Get()->HaveItemNum(8101), 8);
}

TEST_F(HubTest, ClothesPosterAndWalkersAreKept) {
  pilot::Journey journey("hub-arrange", Start("rich"));
  // One outfit has to be missing for the closet to show 7/8, and for the purchase below to bring
  // it to 8/8.
  WithPlayer([](sample::Player& player) { player.avatars.owned.erase(7); });
  GoToHub(journey);
  Tap(journey, ARRANGE, 2.5);
  Tap(journey, PANEL + "btn_Display");
  journey.Shot("row");

  Tap(journey, PANEL + "btn_Change_Heroine", 2);
  TapOutfit(journey, 1, 3);
  EXPECT_EQ(TextOf(CLOSET + "CostumeNum/txt_Num"), "7/8");
  Tap(journey, CLOSET + "Btn_Trade", 3);
  UserData::Get()->AddAvatar(7);  // as she buys it
  Back(journey);
  EXPECT_EQ(TextOf(CLOSET + "CostumeNum/txt_Num"), "8/8");
  Back(journey);  // what was tried on is not taken
  Tap(journey, PANEL + "btn_Change_Heroine", 2);
  TapOutfit(journey, 1, 2);
  journey.Shot("closet");
  ExpectPictures("ClosetWindow");
  Tap(journey, CLOSET + "Btn_OK");
  // The outfits checked here fit three to a row: row 1, column 2 is 1 * 3 + 2 = 5, and the lent
  // one in row 2, column 2 is 2 * 3 + 2 = 8.
  EXPECT_EQ(UserData::Get()->m_EquipPlayerAvatar(), 5);

  // The server never hears that a lent outfit is worn.
  Tap(journey, PANEL + "btn_Change_Heroine", 2);
  TapOutfit(journey, 2, 2, "Btn_Info");
  Tap(journey, DIALOG_OK);
  TapOutfit(journey, 2, 2);
  Tap(journey, CLOSET + "Btn_OK");
  // Reads back what was stored on the device, so the checks below fail if the lent outfit was only
  // kept in memory.
  UserData::Get()->LoadTempAvatarDeckInfo();  // as the next start does
  EXPECT_EQ(UserData::Get()->m_EquipPlayerAvatar(), 8);
  EXPECT_TRUE(UserData::Get()->ContainsTempAvatarCheckFlag({8}));

  const std::string posters = "gallery_still/window_011/ScrollV/ScrollV/Scroll/Content";
  const Ref<RawImage> poster = scenes::FindAnywhere("Easel/PosterImage")->Get<RawImage>();
  // The texture is kept, not just the node, because the same easel image is given another one when
  // the poster changes.
  const TexturePtr first = poster->GetTexture();
  Tap(journey, "Easel/Button");
  EXPECT_TRUE(IsShown(posters));
  journey.Shot("posters");
  // This window opens above the posters. One step back may close only the upper one, so the
  // posters are looked for again before the second step.
  Tap(journey, "AddStaminaButton");
  EXPECT_TRUE(IsShown("LPRecoveryWindow"));
  Back(journey);
  EXPECT_TRUE(IsShown(posters));
  Back(journey);
  Tap(journey, PANEL + "btn_ChangePoster");
  Tap(journey, RowWith(posters, "關燈前的一首") + "/Poster2");
  journey.Shot("sure");
  Tap(journey, "Btn_OK/button_036_normal");
  EXPECT_NE(poster->GetTexture(), first);
  EXPECT_FALSE(IsShown("Easel/new"));

  // The first card of the list is the place's own, after the entry that removes it.
  const int leaving = UserData::Get()->m_SDDeck->m_CardSlot[0].m_SlotID;
  Tap(journey, PANEL + "btn_Change1");
  TapCard(journey, 3);
  journey.Wait(1);
  journey.Shot("costume");
  Tap(journey, COSTUME + "Btn_OK", 2);
  Tap(journey, "Btn_OK/button_036_normal");
  const int coming = UserData::Get()->m_SDDeck->m_CardSlot[0].m_SlotID;
  EXPECT_NE(coming, leaving);
  // A copy of the places, so trying PutIntoDeck leaves the player's own deck alone. The card of
  // place 1 is put into place 0, and the one that stood there must turn up in place 1, so no card
  // stands twice.
  std::vector<SDDeck::One> places = UserData::Get()->m_SDDeck->m_CardSlot;
  CardDeckMenu::PutIntoDeck(places, 0, places[1].m_SlotID, 0, 0);
  EXPECT_EQ(places[1].m_SlotID, coming) << "they change places";
  Back(journey);
  EXPECT_EQ(Hub().GetWalkers().Count(), 6u);
  journey.Shot("hub");
  Tap(journey, "Easel/Button");
  journey.Shot("poster");
  Tap(journey, "PosterCanvas/Poster/Button");

  // Out to the title and in again, so that what follows is checked against what was saved and
  // loaded, not against what the screens left in memory.
  Tap(journey, "BottomMiddle/MenuButton", 2);
  Tap(journey, "menutop/Btn_Title");
  Tap(journey, DIALOG_OK);
  journey.WaitForPart("Safe/Start", 60);
  journey.Wait(1);
  journey.Tap(TITLE);
  AgreeUntilHome(journey);
  LocalSave::LoadConfig();  // as the next start does
  Tap(journey, "BottomMiddle/CardButton", 2);
  EXPECT_EQ(Hub().GetWalkers().Count(), 6u) << "with the heroine";
  const UserData& user = *UserData::Get();
  EXPECT_EQ(user.PosterId, 2);
  EXPECT_EQ(user.m_SDDeck->m_CardSlot[0].m_SlotID, coming);
  // The game wears the lent outfit 8, while the server still holds 5, the last one that was the
  // player's own.
  EXPECT_EQ(std::pair(user.m_EquipPlayerAvatar(), user.m_ServerPlayerAvatar), std::pair(8, 5));
  // Outfits 5 and 6 were touched in the closet and lose their mark as new; 4 was never tapped and
  // must keep it.
  EXPECT_FALSE(user.isNewPlayerAvatar(5) || user.isNewPlayerAvatar(6));
  EXPECT_TRUE(user.isNewPlayerAvatar(4));
  EXPECT_FALSE(user.m_NonplayerAvatar.Get(user.GetHave(coming)->chara_id()).back().m_IsNew);
  EXPECT_FALSE(user.isExistNewPoster());
}

TEST_F(HubTest, ThePickerLeadsToGrowth) {
  pilot::Journey journey("hub-picker", Start("rich"));
  GoToHub(journey);
  Tap(journey, LESSON, 3);
  EXPECT_TRUE(IsShown(RowWith(CARDS, "25%"))) << "an event favours one that has bloomed once";
  const bool order = UserData::Get()->cardSortOrder;
  // The button on show is named after the order in force, so the present order decides which one
  // can be tapped. Tapping it turns the order round.
  Tap(journey, order ? "ButtonMove/btn_Ascending" : "ButtonMove/btn_Descending");
  UserData::Get()->LoadCardSort();  // as the next list does
  EXPECT_NE(UserData::Get()->cardSortOrder, order);
  journey.Shot("picker");
  ExpectPictures(CARDS);
  TapCard(journey, 2);
  const Ref<CardScene> growth = journey.WaitForPart("CardScene")->Get<CardScene>();
  // The picker leaves the chosen slot in card_top_select_slot, and the growth screen must have
  // opened with that very slot.
  EXPECT_EQ(growth->selectPracticeCardSlot_, UserData::Get()->card_top_select_slot);
  journey.Wait(2);
  Tap(journey, "BottomMiddle/HomeButton", 3);

  // A banner that names a card passes hub and picker by.
  JumpData::Get()->banner_jump_param = 17;
  // The text holds a card's id, whereas the growth screen works with slots, hence the translation
  // through GetHaveSlotId in the check.
  JumpData::Get()->banner_jump_param_str = "20000";
  journey.Tap("BottomMiddle/CardButton");
  EXPECT_EQ(journey.WaitForPart("CardScene")->Get<CardScene>()->selectPracticeCardSlot_,
            UserData::Get()->GetHaveSlotId(20000));
  // The jump is used up by then; if it still counted, the next tap on the button would lead away
  // from the hub again.
  EXPECT_FALSE(JumpData::BannerCheck(17));
  journey.Wait(3);
  Tap(journey, "BottomMiddle/HomeButton", 3);
  JumpData::Get()->banner_jump_param = 17;
  JumpData::Get()->banner_jump_param_str = "1";  // nobody's: she picks another
  Tap(journey, "BottomMiddle/CardButton", 4);
  TapCard(journey, 2);
  EXPECT_EQ(journey.WaitForPart("CardScene")->Get<CardScene>()->selectPracticeCardSlot_,
            UserData::Get()->card_top_select_slot);
}

TEST_F(HubTest, MissionsLeadToGrowthAndBack) {
  using To = MMission::Transition;
  pilot::Journey journey("hub-missions", Start("rich"));
  GoHome(journey);
  const int slot = UserData::Get()->GetHaveSlotId(20000);
  // Makes a mission with nothing but its transition, hands it over with a card's slot, or -1 for
  // none, and then enters by the ordinary card button. The jump has to be set before the tap,
  // which is what acts on it.
  const auto follow = [&](int transition, int card) {
    const auto mission = std::make_shared<MMission::One>();
    mission->transition = transition;
    JumpData::MissionData(mission, card);
    Tap(journey, "BottomMiddle/CardButton", 4);
  };
  // Used from the last screen before the missions. The first step back must skip the hub and use
  // up the jump; the second one closes the missions, so the next follow can start from home.
  const auto leave = [&] {
    Back(journey);
    journey.Wait(2);
    EXPECT_FALSE(scenes::FindAnywhere("CardDeckMenu"));
    EXPECT_FALSE(JumpData::IsValidMission());
    journey.Shot("missions");
    Back(journey);
  };

  follow(To::PRACTICE_CARD, slot);
  EXPECT_EQ(journey.WaitForPart("CardScene")->Get<CardScene>()->selectPracticeCardSlot_, slot);
  journey.Shot("card");
  leave();

  // Without a card the player picks one, and comes past the picker on the way back.
  follow(To::PRACTICE_CARD, -1);
  journey.Shot("picker");
  TapCard(journey, 1);
  journey.Wait(3);
  Back(journey);
  journey.WaitForPart("CardSelectScene");
  leave();
}

TEST_F(HubTest, AnOutfitWhoseLoanHasEndedIsNotTriedOn) {
  pilot::Journey journey("hub-loan", Start("rich"));
  GoToHub(journey);
  Tap(journey, ARRANGE, 2.5);
  Tap(journey, PANEL + "btn_Display");

  // While another campaign lends it for good, nothing is said of an end.
  const MCampaign& campaigns = *MasterData::Get()->mCampaign;
  // The campaigns are changed in place, since the game reads the same objects; the const_casts are
  // there for that.
  auto& loan =
      const_cast<MCampaign::One&>(*campaigns.GetCampaignType(MCampaign::CAMPAIGN_AVATAR_GET).front());
  auto& other = const_cast<MCampaign::One&>(*campaigns.Get(1));
  // The other campaign becomes a copy of the loan, and its former self is kept in before, to be
  // put back once the endless case has been seen. Without a loginMaxDate the copy has no end.
  const MCampaign::One before = std::exchange(other, loan);
  other.loginMaxDate.reset();
  Tap(journey, PANEL + "btn_Change_Heroine", 2);
  TapOutfit(journey, 2, 2);
  // "Outfits2" is the name TapOutfit has just given the row, so the path works only after that
  // call.
  const std::string about = "Outfits2/Node_Closet_2/Btn_Info/button_058_normal";
  EXPECT_FALSE(IsShown(about));
  journey.Shot("endless");
  Back(journey);
  other = before;

  // The closet is opened afresh because the campaigns have changed since it was last built.
  Tap(journey, PANEL + "btn_Change_Heroine", 2);
  TapOutfit(journey, 2, 2);
  EXPECT_TRUE(IsShown(about));
  // The end is moved into the past while the closet is open with the outfit tried on. The game has
  // to notice it on the next tap: the outfit is gone and OK is disabled.
  loan.loginMaxDate = Util::JapaneseDate() - 1;
  TapOutfit(journey, 2, 2, "Btn_Info");
  Tap(journey, DIALOG_OK, 3);
  journey.Shot("ended");
  EXPECT_FALSE(UserData::Get()->IsHaveAvatar(8));
  EXPECT_TRUE(scenes::FindAnywhere(CLOSET + "Btn_OK/button_036_normal/Button/Disable")->Active());
}

TEST_F(HubTest, TheGuidePointsAtTheLesson) {
  pilot::Journey journey("hub-guide-lesson", Start("done"));
  FollowGuide(journey, Tutorial::Step::PRACTICE_START, "Button2");
  EXPECT_GE(UserData::Get()->m_TutorialStep, Tutorial::Step::PRACTICE_SELECT);
}

TEST_F(HubTest, TheGuidePointsAtTheSkillRoadAndPaysForAPanel) {
  pilot::Journey journey("hub-guide-road", Start("done"));
  int money = 0;
  journey.Run();
  // The money is noted before the guide starts. It has to be more afterwards, because the guide
  // hands out what the panel costs.
  WithPlayer([&](sample::Player& player) { money = player.money; });
  FollowGuide(journey, Tutorial::Step::SKILL_ROAD_ROOT, "Button1");
  EXPECT_GE(UserData::Get()->m_TutorialStep, Tutorial::Step::SKILL_ROAD_PUSHED_COST);
  EXPECT_GT(UserData::Get()->money, money);
}

}  // namespace
}  // namespace game
