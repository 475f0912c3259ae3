/*
 * Walks through the friend screens of the running client and checks them against a sample server
 * whose data the tests can read and change. A test usually plants ties in the server's player
 * after Start and before the client goes home, then moves from tab to tab by node paths. The
 * fixture remembers the open page and the row layout and builds its paths from both, so a change
 * of tab has to go through GoToTab. Faults and delays are laid on a request just before the tap
 * that sends it.
 */
#include "engine/net/Http.h"
#include "engine/ui/ScrollArea.h"
#include "game/player/SupportUser.h"
#include "sample/server/Protocols.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/friend/FriendVisit.h"

namespace game {
namespace {

using sample::Friendship;

class FriendsTest : public FriendVisit {
 protected:
  static constexpr std::int64_t DAY = Date::DAY;

  // A tie's time is START less ago less the islander's number, so the ties of one call differ in
  // age: with 600, islander 4 dates from START - 604 and islander 12 from START - 612. The third
  // member is true for even numbers. A later call for the same number replaces the tie.
  void Know(std::initializer_list<int> islanders, int state, std::int64_t ago = 600) {
    WithPlayer([&](sample::Player& me) {
      for (const int id : islanders)
        me.friends.ties[id] = {state, pilot::Journey::START - ago - id, id % 2 == 0};
    });
  }
  // The tab is pressed on the page that is still open, so m_Page may change only after the press.
  // The new page's name is taken on trust; a wrong one shows later, in paths that lead nowhere.
  void GoToTab(pilot::Journey& journey, const std::string& tab, const std::string& page) {
    Press(journey, m_Page + "/tab_1/" + tab);
    m_Page = page;
  }
  // Built from m_Page at the time of the call, so a result kept from before a change of tab still
  // points into the old page.
  std::string Rows() const { return m_Page + "/ScrollV/ScrollV/Scroll/Content"; }
  std::string Count() const { return TextOf(m_Page + "/txt_FriendNum"); }
  void PressInRow(pilot::Journey& journey, const std::string& name, const std::string& button) {
    Press(journey, RowWith(Rows(), name) + m_Layout + button, 1.5);
  }
  // Answers two windows in turn, the question and the notice of how it went. Naming the second is
  // itself a check: a request that the server turns down ends in another window, such as
  // Approval_Failure_1.
  static void Confirm(pilot::Journey& journey, const std::string& question, const std::string& answer) {
    Press(journey, "friend_" + question + "/Btn_OK");
    Press(journey, "friend_" + answer + "/Btn_OK", 1.5);
  }

  // The first page is the one that the menu's Btn_Friend opens. The layout has a slash at both
  // ends because it stands between a row and a button's name.
  std::string m_Page = "friendList", m_Layout = "/New/";
};

TEST_F(FriendsTest, SomebodyIsFoundAskedAndThenComesAsAGuest) {
  pilot::Journey journey("friends-search", Start("done"));
  GoHome(journey);
  // Set on the client once it is home: with the step at zero the friend screen opens with its
  // guide, and closing that has to raise the step again.
  UserData::Get()->m_OneTimeFriendStep = 0;
  OpenFromMenu(journey, "Btn_Friend");
  Press(journey, "HowToPlay2/UICanvas/SafeArea/Window/SkipButton");
  EXPECT_GT(UserData::Get()->m_OneTimeFriendStep, 0) << "told once";
  EXPECT_TRUE(IsShown("friendList/txt_noFriend"));
  GoToTab(journey, "Btn_Search", "friendSearch");
  journey.Shot("recommended");

  const std::string field = "PlayerID/label_033_normal/InputField";
  Write(journey, field, "123");
  Press(journey, "PlayerID/Btn_Search");
  Press(journey, "friend_Search_Failure/Btn_OK");
  EXPECT_TRUE(IsShown("friendSearch/Recommend"));
  // Four digits too many. The row is found only if 7310000249999 is cut to its first nine,
  // 731000024, which belongs to islander 24.
  Write(journey, field, "7310000249999");
  Press(journey, "PlayerID/Btn_Search");
  PressInRow(journey, "末班車常客", "Btn_Detail");
  journey.Shot("details");
  Press(journey, "PlayerDetail/tab_1/Btn_Play");
  journey.Shot("progress");
  // The space at the end is part of the node's name and must stay in the path.
  Press(journey, "header/Btn_Apply ");
  journey.Shot("request");
  // Going back from the question sends nothing, so it has to be asked a second time, and the
  // pending count below is 1.
  GoBack(journey);
  Press(journey, "header/Btn_Apply ");
  Confirm(journey, "Request", "Request_Complete");
  EXPECT_FALSE(IsShown("PlayerDetail"));
  EXPECT_TRUE(IsShown("friendSearch/Recommend"));
  GoToTab(journey, "Btn_Pending", "friendPending");
  EXPECT_EQ(TextOf("txt_PendingNum"), "1");

  // Makes the request an hour older in place of waiting. The lookup with at() needs the tie to
  // exist, so it also shows that the request reached the server.
  WithPlayer([](sample::Player& me) { me.friends.ties.at(24).since -= Date::HOUR; });
  GoToTab(journey, "Btn_FriendList", "friendList");
  EXPECT_TRUE(IsShown(RowWith(Rows(), "末班車常客") + "/New/Badge"));
  Press(journey, "BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  OpenDetail(journey, 1);
  DetailRoad::GoToEditor(journey);
  ExpectPictures("LiveDeck/1");
  Press(journey, DetailRoad::Seat(6), 1.5);
  Press(journey, RowWith("SupportUserList/UICanvas/SafeArea/Window/ScrollWindow/ScrollV/Scroll/Content",
                         "末班車常客"));
  EXPECT_EQ(TemporaryData::Get()->m_SelectSupportUser->m_UserName, "末班車常客");
}

TEST_F(FriendsTest, RequestsAreAnsweredAndFriendshipsEnded) {
  pilot::Journey journey("friends-answers", Start("done"));
  // Three kinds of tie for three tabs: four friends, one whom she has asked (Btn_Pending) and five
  // who ask her (Btn_Unapproved). The counts further down follow from these numbers.
  Know({4, 12, 14, 22}, Friendship::FRIENDS);
  Know({9}, Friendship::ASKED);
  Know({1, 2, 5, 6, 19}, Friendship::ASKING);
  GoHome(journey);
  OpenFromMenu(journey, "Btn_Friend");
  journey.Shot("friends");
  ExpectPictures(Rows());
  Press(journey, "friendList/Btn_Filter");
  Press(journey, "friendFilter/tab_1/Btn_rank", 0.3);
  journey.Shot("sort");
  Press(journey, "friendFilter/Btn_OK");
  Press(journey, "friendList/Btn_StoL");
  // The path names no player, so it rests on the order that the sort and the button before it have
  // made.
  EXPECT_EQ(TextOf(Rows() + "/FriendRow/New/txt_playerName"), "安可三次");
  // The answer is held for a second so that the second tap comes before it. Both are bare taps,
  // since Press would wait long enough for the answer to arrive.
  http::HoldBack("prot=20310", 1);
  journey.Tap(RowWith(Rows(), "安可三次") + "/New/Btn_Detail");
  journey.Tap(Rows() + "/FriendRow/New/Btn_Remove");  // another row, while the answer is on its way
  journey.Wait(3);
  http::StopHoldingBack();
  Press(journey, "header/Btn_Remove");
  EXPECT_NE(TextOf("txt_RemoveInfo").find("安可三次"), std::string::npos) << "who is shown";
  GoBack(journey);
  GoBack(journey, 2);
  PressInRow(journey, "安可三次", "Btn_Remove");
  Confirm(journey, "Remove", "Remove_Complete");
  EXPECT_TRUE(Count().starts_with("好友\n3/")) << Count();

  GoToTab(journey, "Btn_Pending", "friendPending");
  // The tie goes on the server while the open list still shows it, so the cancelling finds nothing
  // to cancel. The player gets a notice and the row has to vanish.
  WithPlayer([](sample::Player& me) { me.friends.ties.erase(9); });  // refused meanwhile
  PressInRow(journey, "休止符", "Btn_FriendCancel");
  Press(journey, "friend_Cancel/Btn_OK");
  Press(journey, "One_Btn/Btn_OK");
  EXPECT_TRUE(IsShown("friendPending/txt_noFriend"));

  GoToTab(journey, "Btn_Unapproved", "friendUnapproved");
  journey.Shot("requests");
  const Ref<ScrollArea> requests = scenes::FindAnywhere(Rows())->Parent()->Get<ScrollArea>();
  // A place that is neither end of the range, so that a list which jumps to its start or end after
  // the approval is noticed.
  requests->SetVerticalPosition(0.9f);
  const float place = requests->Content()->AnchoredPosition().y;
  PressInRow(journey, "剛下渡輪", "Btn_Approve");
  Confirm(journey, "Approval", "Approval_Complete");
  EXPECT_NEAR(requests->Content()->AnchoredPosition().y, place, 1) << "the list stays where it was";
  PressInRow(journey, "忘了帶傘", "Btn_Reject");
  Confirm(journey, "Refusal", "Refusal_Complete");
  Press(journey, "Btn_AllApprove");
  journey.Shot("accept-all");
  Press(journey, DIALOG_OK);
  Press(journey, "One_Btn/Btn_OK");
  // Four friends less one removed, plus one approved, makes 4. One of the five requests was
  // refused, and of the three left two are accepted together, which gives 6; the last has no room
  // and stays.
  EXPECT_TRUE(Count().starts_with("好友\n6/")) << Count();
  PressInRow(journey, "全島都認識", "Btn_Approve");  // who has no room
  Confirm(journey, "Approval", "Approval_Failure_1");
  // The first three taps clear the request that is left. With nobody to approve, Btn_AllApprove
  // then leads straight to a window with one button.
  for (const char* tap :
       {"Btn_AllCancel", "Two_Btn/Btn_OK", "One_Btn/Btn_OK", "Btn_AllApprove", "One_Btn/Btn_OK"})
    Press(journey, tap);
  EXPECT_EQ(TextOf("txt_UnapprovedNum"), "0");
  GoBack(journey, 2);
  EXPECT_FALSE(IsShown("menutop/Btn_Friend/icon_001_new")) << "she has seen them all";
}

// Nor does one that says that the session is over.
TEST_F(FriendsTest, ALostAnswerPassesForNoOther) {
  namespace Prot = sample::Prot;
  pilot::Journey journey("friends-lost", Start("done"));
  GoHome(journey);
  const auto goToSearch = [&] {
    OpenFromMenu(journey, "Btn_Friend");
    // The round before has left m_Page on the search page, while the menu opens the list again;
    // GoToTab would look for the tab on the wrong page.
    m_Page = "friendList";
    GoToTab(journey, "Btn_Search", "friendSearch");
  };
  const auto search = [&] {
    Write(journey, "PlayerID/label_033_normal/InputField", "731000024");
    journey.Tap("PlayerID/Btn_Search");
  };
  const auto ask = [&] {
    Press(journey, Rows() + "/FriendRow/New/Btn_Apply");
    journey.Tap("friend_Request/Btn_OK");
  };
  const auto goToProfile = [&] { OpenFromMenu(journey, "Btn_Profile"); };
  const auto openTitles = [&] { journey.Tap("myProfile/window_014/Achievement/Btn_change"); };
  const struct {
    std::function<void()> go, use;
    int lost;  // 0: the session is over
  } cases[] = {{goToSearch, search, Prot::Friend_SearchFriendPickList},
               {goToSearch, search, 0},
               {goToSearch, ask, Prot::Friend_OrderFriends},
               {goToSearch, ask, 0},
               {goToProfile, openTitles, Prot::Achievement_List}};
  // The screen is opened before the trouble is arranged, so that it strikes the request made by
  // use. Each round ends at home, where the next one starts.
  for (const auto& [go, use, lost] : cases) {
    go();
    if (lost == 0) DBConnect::Get()->m_Sid = "over";
    // A single loss can be made good by a repeated request, so three in a row are lost.
    if (lost > 0) m_World.Fail(sample::Fault::DROP, Format("prot={0}", lost), 3);
    use();
    journey.WaitForPart(DIALOG);
    journey.Wait(0.5);
    journey.Shot("told");
    // Exactly one window: the loss must not also be told as an empty search or a failed request to
    // a friend.
    EXPECT_EQ(scenes::All<SimpleDialog>().size(), 1u);
    journey.Tap(DIALOG_OK);
    journey.WaitForPart("Safe/Start", 60);
    journey.Wait(0.5);
    journey.Tap(TITLE);
    AgreeUntilHome(journey);
  }
}

TEST_F(FriendsTest, AnotherPlayersNameIsNeverReadAsTags) {
  pilot::Journey journey("friends-old", Start("done"));
  UseDataVersion(11099);
  m_Layout = "/Old/";
  const std::string name = "<size=90>大";
  m_World.WithWorld([&](sample::World& world) {
    sample::Player& other = world.CreatePlayer(pilot::Journey::START);
    other.name = name;
    other.worn_titles = {1001};
    // The other player asks through the server's own protocol, as a client would, so the row under
    // test comes about in the ordinary way. The first of the world's players is the one Start has
    // made.
    world.Play(other, sample::Prot::Friend_OrderFriends,
               {{"showIDs", {world.AllPlayers().All().begin()->second->show_id}}});
  });
  GoHome(journey);
  OpenFromMenu(journey, "Btn_Friend");
  GoToTab(journey, "Btn_Unapproved", "friendUnapproved");
  journey.Shot("row");
  EXPECT_FALSE(IsShown(RowWith(Rows(), name) + "/Old/chara/Lv"));
  PressInRow(journey, name, "Btn_Detail");
  journey.Shot("details");
  EXPECT_FALSE(IsShown("header/Btn_Remove/button_091_normal"));
  GoBack(journey, 1.5);
  PressInRow(journey, name, "Btn_Approve");
  EXPECT_EQ(TextOf("txt_ApprovalInfo").find("<size"), std::string::npos);
}

TEST_F(FriendsTest, TheBonusComesOnArrival) {
  pilot::Journey journey("friends-bonus", Start("done"));
  Know({1, 2, 4}, Friendship::FRIENDS, 4 * DAY);
  GoToTitle(journey);
  journey.Tap(TITLE);
  // Other windows may come first and need an answer. After 180 rounds of a second the loop gives
  // up and the checks below fail.
  for (int tries = 0; tries < 180 && !IsShown("FriendBonusWindow"); ++tries) {
    Agree(journey);
    journey.Wait(1);
  }
  journey.Wait(3);
  journey.Shot("bonus");
  EXPECT_FALSE(IsShown("Reward_Present_60"));
  EXPECT_TRUE(IsShown("Reward_Present_100"));
  EXPECT_EQ(TextOf("Reward_Item_1/txt_ItemNum"), "×1440");
  EXPECT_TRUE(IsShown("FriendBonus/txt_Present"));
  Press(journey, "1dan/Btn_Info");
  journey.Shot("steps");
  GoBack(journey);
  Press(journey, "FriendBonus/Btn_OK");
  EXPECT_FALSE(IsShown("FriendBonusWindow"));
}

}  // namespace
}  // namespace game
