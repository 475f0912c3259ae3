// The member list and a member's profile.
#include "engine/net/Http.h"
#include "game/assets/Sound.h"
#include "game/character/CharaGiftDialog.h"
#include "game/character/profile/CharaListTest.h"
#include "game/player/HaveCard.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/people/HubVisit.h"

namespace game {
namespace {

class MemberProfileTest : public HubVisit {
 protected:
  static constexpr char GROUPS[] = "MemberTop/window_011/ScrollV/ScrollV/Scroll/Content";
  static constexpr char VOICES[] = "VoiceWindow/Window/Anim/ScrollV/ScrollV/Scroll/Content";
  static inline const std::string TRUST = "RewardWindow/Window/Anim/";

  // Asks the profile screen itself which member it shows, so the screen must be open.
  static int Shown() { return scenes::FindAnywhere("CharaListTest")->Get<CharaListTest>()->DisplayedCharaID; }
  static void OpenFirstMember(pilot::Journey& journey) {
    Tap(journey, RowWith(GROUPS, "本期焦點") + "/Node/Line/Node_MemberTop0_1", 4);
  }
};

TEST_F(MemberProfileTest, PagesNeighboursAndRewards) {
  pilot::Journey journey("member-profile", Start("rich"));
  journey.Run();
  WithPlayer([](sample::Player& player) {
    // Set before the hub is entered, so that the game loads these values. The first member still
    // has a reward ahead and the neighbour has none, which the checks on the next reward need.
    player.trust = {{10000, 500}, {20000, 750}, {21000, 750}, {22000, 1400}};  // level 4, and all there is
  });
  GoToHub(journey);
  Tap(journey, MEMBERS, 2.5);
  journey.Shot("list");
  ExpectPictures(GROUPS);
  // Set back so that the introduction appears once more; it is skipped below and the step must
  // have risen.
  UserData::Get()->m_OneTimeMemberListStep = 0;
  OpenFirstMember(journey);
  Tap(journey, "HowToPlay2/UICanvas/SafeArea/Window/SkipButton");
  EXPECT_GT(UserData::Get()->m_OneTimeMemberListStep, 0) << "told once";
  ASSERT_EQ(Shown(), 1);
  EXPECT_EQ(TextOf(TRUST + "Btn_TrustRewardList/Button/txt_nextRewardNum"), "1");
  journey.Shot("trust");
  const bool order = UserData::Get()->cardSortOrder;
  Tap(journey, TRUST + (order ? "Btn_StoL" : "Btn_LtoS"), 0.5);
  UserData::Get()->LoadCardSort();  // as the next list does
  EXPECT_NE(UserData::Get()->cardSortOrder, order);

  for (const char* ladder : {"Btn_TrustRewardList", "Btn_PracticeRewardList"}) {
    Tap(journey, TRUST + ladder);
    journey.Shot("rewards");
    Back(journey);
  }
  Tap(journey, "tab_1/Btn_Voice");
  // Still locked, so a tap must stay silent. It comes before the free voice, as a voice already
  // playing would hide the difference. The short waits look while the voice would still be
  // sounding.
  Tap(journey, RowWith(VOICES, "羈絆Lv.6解放"), 0.3);
  EXPECT_FALSE(Sound::Get()->IsPlayingVoice());
  Tap(journey, RowWith(VOICES, "丁亮的招呼"), 0.3);
  EXPECT_TRUE(Sound::Get()->IsPlayingVoice());
  journey.Shot("voices");
  Tap(journey, "tab_1/Btn_Profile");
  journey.Shot("person");
  ExpectWords("ProfileTop/ProfileWindow");

  // One step back from the first member goes round to the end of the list, and one step forward
  // returns to the first.
  Tap(journey, "LeftButton/Btn_Prev");
  EXPECT_NE(Shown(), 1);
  journey.Shot("last");
  journey.Drag("LeftButton/Btn_Next", {-150, 0});  // which lies on the member
  journey.Wait(1.5);
  EXPECT_EQ(Shown(), 1);
  Tap(journey, "tab_1/Btn_Bond");
  // The answer is held back for 4 seconds and the tap waits only 3, so the next checks see the
  // page without it: the trust is already there, the next reward isn't. After 4 seconds more the
  // rewards have come, and the trust must read the same.
  http::HoldBack("prot=21702", 4);  // what trust in a member brings
  Tap(journey, "LeftButton/Btn_Next", 3);
  const std::string trust = TextOf(TRUST + "label_Num/txt_Num");
  EXPECT_FALSE(IsShown(TRUST + "Btn_TrustRewardList/Button/txt_nextRewardNum")) << "somebody else's";
  journey.Wait(4);
  EXPECT_EQ(trust, TextOf(TRUST + "label_Num/txt_Num")) << "the cards don't wait for it";
  journey.Shot("all-rewards");
  EXPECT_TRUE(IsShown(TRUST + "Btn_TrustRewardList/Button/NoneLeft"));
  EXPECT_FALSE(IsShown(TRUST + "Btn_TrustRewardList/Button/txt_nextRewardNum"));
  Tap(journey, "tab_1/Btn_Voice");
  // The hold is still on, so the voices of the member just left would show here if the list
  // weren't cleared.
  Tap(journey, "LeftButton/Btn_Prev", 3);
  EXPECT_FALSE(IsShown(VOICES)) << "nobody else's voices";
  http::StopHoldingBack();
  journey.Wait(1);

  journey.Drag("TabSlide/Tab", {-60, 0});
  journey.Wait(1.5);
  Back(journey);
  EXPECT_TRUE(IsShown("CharaListTest")) << "the back key closes the side bar first";
  Tap(journey, "TabSlide/Tab");
  journey.Shot("side");
  Tap(journey, "slideButton2");
  Back(journey);  // without a card it stays
  Tap(journey, "slideButton2");
  TapCard(journey, 1);
  const int slot = journey.WaitForPart("CardScene")->Get<ParallelScene>()->selectPracticeCardSlot_;
  // The picker opened from a profile offers that member's cards, so whatever stands first must
  // belong to member 1.
  EXPECT_EQ(UserData::Get()->GetHave(slot)->chara_id(), 1);
}

TEST_F(MemberProfileTest, SchoolsStandInThePlayersOrder) {
  pilot::Journey journey("member-order", Start("done"));
  GoToHub(journey);
  Tap(journey, MEMBERS, 2.5);
  Tap(journey, "MemberTop/window_011/Btn_Sort");
  Tap(journey, "Node_SchoolLine_1/Node_School_3", 0.2);
  journey.Shot("order");
  Tap(journey, "SortSchool/Btn_OK");
  // Three visits to the window: a changed order confirmed, the same order confirmed again, and a
  // reset that is cancelled. Only the first may have an effect, which the school's name shows
  // below.
  Tap(journey, "MemberTop/window_011/Btn_Sort");
  Tap(journey, "SortSchool/Btn_OK");  // as it stands
  Tap(journey, "MemberTop/window_011/Btn_Sort");
  Tap(journey, "SortSchool/Btn_Reset", 0.2);
  Tap(journey, "SortSchool/Btn_Cancel");
  Tap(journey, RowWith(GROUPS, "本期焦點") + "/Node/Line/Node_MemberTop0_2", 4);
  EXPECT_EQ(Shown(), 5) << "whom she has chosen";
  http::HoldBack("prot=21702", 2);
  // Pages on until a member without a card comes up. Tap waits 1.5 seconds, less than the 2 the
  // answer is held back, so the window seen afterwards can't have waited for it.
  while (UserData::Get()->IsHaveCard_CharaID(Shown())) {
    journey.Wait(1);
    Tap(journey, "LeftButton/Btn_Next");
  }
  EXPECT_TRUE(IsShown("ProfileWindow/Window")) << "there are no cards to wait for";
  http::StopHoldingBack();
  journey.Wait(1);
  Back(journey);
  journey.Wait(1);
  // Child 0 is the line of members in focus, so child 1 is the first school.
  EXPECT_EQ(scenes::FindAnywhere(GROUPS)->Child(1)->Need<Label>("School/txt_SchoolName")->Text(), "車廠");
  const Ref<Graphic> dark = scenes::FindAnywhere("MemberList/UICanvas/Dark")->Get<Graphic>();
  const float darkness = dark->Alpha();
  // The bare step back, without the helper's wait, as the fading has to be caught while it runs.
  journey.Back();
  journey.WaitFor("the list to uncover the hub", [&] { return dark->Alpha() < darkness; });
  // Held from the moment the hub is uncovered. If the hub built its walkers again afterwards, this
  // reference would be empty at the check.
  const Ref<Node> walker = scenes::FindAnywhere("SDCanvas/RectMask/Object")->Child(0);
  journey.Wait(2);
  journey.Shot("hub");
  EXPECT_FALSE(IsShown("MemberList"));
  EXPECT_TRUE(walker) << "all would jump elsewhere";
  // With the order gone from memory, the list has to fetch it from where it was saved.
  UserData::Get()->member_index.clear();  // as at the next start
  Tap(journey, MEMBERS, 2.5);
  EXPECT_EQ(scenes::FindAnywhere(GROUPS)->Child(1)->Need<Label>("School/txt_SchoolName")->Text(), "車廠");
  for (int click = 0; click < 2; ++click) journey.TapAt({80, 702});
  journey.Wait(2.5);
  EXPECT_TRUE(IsShown("CardDeckMenu")) << "a double click leads one step back";

  // The bar is dropped and 17 characters fit: 8 + 9 = 17 stay whole, while 8 + 10 = 18 are cut to
  // 17 and given dots.
  EXPECT_EQ(CharaListTest::VoiceDetail("12345678|012345678"), "12345678012345678");
  EXPECT_EQ(CharaListTest::VoiceDetail("12345678|0123456789"), "12345678012345678...");
  // Less than a minute still counts as 1 minute. 86460 seconds are 86400 + 60, a day and a minute,
  // with the empty hours written out; from 7 * 86400 = 604800 on, only "7 days or more" is said.
  for (const auto& [seconds, text] : {std::pair(30, "還有1分"),
                                      {3600, "還有1小時0分"},
                                      {86460, "還有1日0小時1分"},
                                      {604800, "還有7日以上"}})
    EXPECT_EQ(CharaGiftDialog::LimitText(seconds), text);
}

}  // namespace
}  // namespace game
