/*
 * Changes names, cards, costume and titles on the player's own profile and checks the result three
 * ways: on screen, in the client's UserData and in the sample server's player. Values that a
 * change is measured against are copied before it, because UserData is read live through a
 * reference. The server's player is prepared before the client goes home, whereas the step of the
 * guide is reset on the client afterwards.
 */
#include "sample/server/Protocols.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/friend/FriendVisit.h"

namespace game {
namespace {

class MyProfileTest : public FriendVisit {
 protected:
  // Ends in a slash, so that a node's name can follow directly.
  static inline const std::string PAGE = "myProfile/window_014/";

  // The tap on the card is the choice; no confirmation follows. The column counts within the row
  // that the path finds, so two calls with different columns pick different cards.
  static void PickCard(pilot::Journey& journey, const std::string& button, int column) {
    Press(journey, button + "/Btn_change", 2);
    Press(journey,
          Format("CardList1/Safe/window_011/ScrollV/ScrollV/Scroll/Content/Row/Node_card_{0}/card_000_dummy",
                 column),
          2);
  }
  // Stops after the OK button, because what comes next differs: a refusal or a loss brings a
  // dialog, a good name is simply shown.
  static void Rename(pilot::Journey& journey, const std::string& name) {
    Press(journey, PAGE + "Player_Name/Btn_change");
    Write(journey, "player_name/InputField", name);
    Press(journey, "player_name_change/Btn_OK");
  }
};

TEST_F(MyProfileTest, NamesAreCheckedAndChanged) {
  pilot::Journey journey("profile-names", Start("done"));
  GoHome(journey);
  UserData& user = *UserData::Get();
  user.m_OneTimePlayerProfileStep = 0;
  Press(journey, "btn_rank", 2);
  Press(journey, "HowToPlay2/UICanvas/SafeArea/Window/SkipButton");
  EXPECT_GT(user.m_OneTimePlayerProfileStep, 0) << "told once";
  const std::string before = user.user_name;
  // The first name is an ordinary space and a wide one, so it is not empty and yet has nothing to
  // read. Agree returns whether there was a window to answer, which makes it the check that the
  // refusal was told.
  for (const char* refused : {" 　", "站務員"}) {
    Rename(journey, refused);
    EXPECT_TRUE(Agree(journey)) << refused;
    journey.Wait(1);
    EXPECT_EQ(user.user_name, before);
  }
  Rename(journey, "喆 Nguyễn♡José");
  // Ten characters are kept, with ễ and ♡ counting as one each, so the cut falls after the J and
  // not inside a character's bytes.
  EXPECT_EQ(TextOf(PAGE + "Player_Name/txt_Player_Name"), "喆 Nguyễn♡J");
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.name, "喆 Nguyễn♡J"); });

  Press(journey, PAGE + "Heroine_Name/Btn_change");
  Write(journey, "last_name/InputField", "林");
  Write(journey, "first_name/InputField", "小小山水");
  journey.Shot("heroine");
  Press(journey, "heroine_name_change/Btn_OK");
  // The given name is cut to three characters, 小小山水 to 小小山. The screen puts a space between the
  // two names, while the server keeps them apart, as the joined text below shows.
  EXPECT_EQ(TextOf(PAGE + "Heroine_Name/txt_Heroine_Name"), "林 小小山");
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.family_name + me.given_name, "林小小山"); });
  Press(journey, "Btn_copy", 0.6);
  journey.Shot("copied");
  Press(journey, "Profile/tab_1/Btn_Play");
  journey.Shot("progress");
  EXPECT_TRUE(TextOf("txt_QuestNormal_Num").starts_with("16/")) << TextOf("txt_QuestNormal_Num");
  // The two texts are joined for one comparison: "2" and "0" pass, two equal numbers could not.
  EXPECT_EQ(TextOf("Chara_2/txt_StoryNum") + TextOf("Chara_5/txt_StoryNum"), "20") << "each line has its own";
  GoBack(journey, 2);
  EXPECT_TRUE(IsShown(HOME));
  EXPECT_EQ(TextOf("btn_rank/rank_base/txt_name"), user.user_name);

  Press(journey, "btn_rank", 2);
  m_World.Fail(sample::Fault::DROP, Format("prot={0}", sample::Prot::Account_SetUserName), 3);
  Rename(journey, "lost");
  journey.WaitForPart(DIALOG, 60);  // a name that never arrives is not the new one
}

TEST_F(MyProfileTest, CardsCostumeAndTitlesAreChanged) {
  pilot::Journey journey("profile-cards", Start("rich"));
  // Four places for titles, where 0 is an empty one. The second title is there to be taken off
  // later.
  WithPlayer([](sample::Player& me) { me.titles.owned = {1001, 2001}, me.worn_titles = {1001, 2001, 0, 0}; });
  GoHome(journey);
  OpenFromMenu(journey, "Btn_Profile");
  const UserData& user = *UserData::Get();
  EXPECT_TRUE(IsShown(PAGE + "Achievement/icon_point_new"));
  const int rewards = user.missionCount;
  PickCard(journey, PAGE + "Support", 2);
  EXPECT_EQ(user.missionCount, rewards + 1) << "a beginner's mission asks for it";
  const std::string favourite = TextOf("Front/FavoriteCard/cardName/txt_CardName");
  PickCard(journey, "Front/FavoriteCard", 3);
  EXPECT_NE(TextOf("Front/FavoriteCard/cardName/txt_CardName"), favourite);
  // Both picks must have reached the server, and must not have overwritten one another: the
  // support card and the favourite are separate fields.
  WithPlayer([&](sample::Player& me) {
    EXPECT_EQ(me.support_card, user.m_RentalCardSlot);
    EXPECT_EQ(me.profile_card, user.m_FavoriteCardSlot);
    EXPECT_NE(me.profile_card, me.support_card);
  });

  const std::string costume = TextOf("Closet/txt_Costume");
  Press(journey, PAGE + "Closet/Btn_change", 2.5);
  Press(journey, "Node_Closet_2/base_closet", 2.5);
  Press(journey, "ClosetWindow/window_001/Btn_OK", 2);
  // The closet may still stand open after OK. Going back without this check could leave the
  // profile itself.
  if (IsShown("ClosetWindow")) GoBack(journey, 2);
  EXPECT_NE(TextOf("Closet/txt_Costume"), costume);
  journey.Shot("changed");
  ExpectPictures("MyProfileWindow");
  Press(journey, PAGE + "Achievement/Btn_change", 2);
  if (Agree(journey)) journey.Wait(1.5);
  Press(journey, "NowSetting/Icon_2");
  Press(journey, "Content/TitleRow/Node_Achievement_1/Icon");  // takes it off
  Press(journey, DIALOG_OK);
  Press(journey, "NowSetting/Icon_3");
  Press(journey, "Content/TitleRow/Node_Achievement_3/Icon");
  journey.Shot("title");
  Press(journey, "AchievementDialog_bar_3/window_001/Btn_OK");
  Press(journey, "AchievementTop/window_001/Btn_OK", 2);
  journey.Shot("titles");
  // From 1001, 2001, 0, 0 the second place is emptied and the third filled with 1011. The gap
  // stays, since a title belongs to its place.
  EXPECT_EQ(user.AchievementIDs, (std::vector{1001, 0, 1011, 0}));
  EXPECT_TRUE(scenes::FindAnywhere(PAGE + "Achievement/AchievementIcon_1")->Get<RawImage>()->GetTexture());
  WithPlayer([&](sample::Player& me) { EXPECT_EQ(me.worn_titles, user.AchievementIDs); });

  // Who leaves the cards by the footer does not stay behind the fade.
  Press(journey, PAGE + "Support/Btn_change", 2);
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  EXPECT_FALSE(Root::Get()->IsFade());
}

TEST_F(MyProfileTest, TheOlderLayoutShowsTheHeroine) {
  pilot::Journey journey("profile-old", Start("done"));
  UseDataVersion(12599);
  GoHome(journey);
  OpenFromMenu(journey, "Btn_Profile");
  journey.Shot("old");
  EXPECT_TRUE(IsShown("window_014_Old/Achievement/AchievementIcon"));
  // One child means that the figure has been loaded, and not twice.
  EXPECT_EQ(scenes::FindAnywhere("MyProfileWindow/SDChara")->ChildCount(), 1);
}

}  // namespace
}  // namespace game
