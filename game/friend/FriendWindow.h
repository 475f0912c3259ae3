// Friends, requests sent and received, and the search for more. The server keeps all four lists; each is
// fetched anew when its tab is chosen.
#pragma once

#include <array>
#include <optional>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/InputField.h"
#include "game/friend/FriendLists.h"
#include "game/friend/ProfileScene.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// Keeps the players of one tab at a time; the entries of ListTab hold nodes and scroll views, not
// data. All work runs inside Drive, one command after another, so a step that waits for buttons of
// its own has to read m_MainExec itself.
class FriendWindow : public ProfileScene {
 public:
  using TabID = FriendLists::TabID;
  using FILTER_ID = FriendLists::FILTER_ID;
  // The four tab values must stay consecutive and in the order of TabID, since FriendWindow.cpp
  // subtracts FRIEND_TAB from them to get the index.
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    FRIEND_TAB = 2,
    PENDING_TAB = 3,
    UNAPPROVED_TAB = 4,
    SEARCH_TAB = 5,
    SHOW_SORT_FILTER = 6,
    // Neither this nor CANCEL_SORT_FILTER has a case in ExecStep: SortWindowStep waits for them
    // itself.
    DECISION_SORT_FILTER = 7,
    CANCEL_SORT_FILTER = 8,
    LIST_SORT = 9,
    PICKUP_RECOMMENDED = 10,
    PICKUP_SEARCH = 11,
    DETAIL_FRIEND = 12,
    ORDER_FRIEND = 13,
    CANCEL_ORDER_FRIEND = 14,
    ACCEPT_FRIEND = 15,
    REJECT_FRIEND = 16,
    REMOVE_FRIEND = 17,
    ACCEPT_FRIEND_ALL = 18,
    REJECT_FRIEND_ALL = 19,
    // The three ERR commands come from pressing a disabled button and lead to a notice.
    ACCEPT_FRIEND_ALL_ERR01 = 20,
    ACCEPT_FRIEND_ALL_ERR02 = 21,
    REJECT_FRIEND_ALL_ERR01 = 22,
    // ExecStep has no case for the last two either; there they would fall through to its default
    // and do nothing.
    PROFILE_TAB = 23,
    PROGRESS_TAB = 24,
  };

  Step Drive() override;

 private:
  using FriendData = DBConnect::FriendData;
  using FriendList = std::vector<FriendData>;
  using Result = DBConnect::FRIEND_RESULT;

  // Handles to the parts of one row, looked up from its node so that an update can fill them
  // directly. They hold no player; the index given to OnNodeUpdate picks one from FriendItems.
  struct NodeFriendList {
    explicit NodeFriendList(Node& node);
    Ref<Node> Layout, NewBadge, LvParent, Assist;
    Ref<engine::RawImage> FaceIcon;
    Ref<ImageControl> FaceFrame, Attr;
    Plates AchievementIcons;
    Ref<engine::Label> Name, Rank, LastLoginTime, PerformanceValue;
  };
  // BindPage fills the first two fields; the scroll view and Nodes are passed their content in
  // UpdateResizeList.
  struct FriendListTab {
    Ref<Node> ListObject;
    Ref<engine::Animator> FadeAnimator;
    UIOScrollViewWrapper ScrollView;
    std::vector<NodeFriendList> Nodes;
  };
  // One of the window's own dialogs. {0} in the content is the other player's name.
  struct FriendDialog {
    const char* object;
    const char* infoText = nullptr;
    std::string content;
    bool isOverDetails = false;  // and blurs them too
  };

  // --- FriendWindow.cpp: its life, the commands, the tabs ---

  void SetUp() override;
  void BindPage(int tab);
  void InitDepths();
  Step OpenStep();
  Step ExecStep();
  Step UpdataListContents(int tab);
  void UpdateResizeList(int tab, FriendList list, int key);
  // Sorts a copy of the rows already held by the present key and direction. Call it after changing
  // bAscendingOrder.
  void UpdateListSort() { UpdateResizeList(FocusTabID, FriendItems, FriendFilterID); }
  void UpdateState(int tab);
  void UpdateAllButtons();
  void ShowOrder();
  Step SortWindowStep();
  void SelectSortKey(int key);
  // Follows FocusTabID, so while a newly chosen tab is still being fetched this is the old one.
  FriendListTab& Page() { return ListTab[FocusTabID]; }
  static int FriendLimit();

  // --- FriendRows.cpp ---

  void OnNodeUpdate(NodeFriendList& row, int index);
  void ShowRowsCard(NodeFriendList& row, const FriendData& player);
  void BindRowsButtons(const NodeFriendList& row, int index);
  static int ImageNo(int chosen);

  // --- FriendSearch.cpp ---

  void BindSearch();
  void OnEndEdit(const std::string& typed);
  Step PickRecommendedSearch();
  Step PickPlayerIDSearch();
  void ShowSearchMode(bool isResult);

  // --- FriendActions.cpp: becoming friends and parting ---

  Step EntryStep(MainExec exec);
  // This and the four steps below take the player by value. The copy lives as long as the
  // coroutine does, so it outlasts a change to FriendItems during a wait, which a reference to a
  // row would not.
  Step OrderFriend(FriendData player);
  Step CancelOrderFriend(FriendData player);
  Step AcceptFriend(FriendData player);
  Step RejectFriend(FriendData player);
  Step RemoveFriend(FriendData player);
  Step AcceptFriendAll();
  Step RejectFriendAll();
  engine::StepOf<int> ResultOf(Step call);
  engine::StepOf<bool> Withdraw(Step call);
  Step FriendRequestFailureDlg(int result, std::string name);
  Step FriendApprovalFailureDlg(int result, std::string name);
  Step FriendsFullDlg(const char* dialog, int tab);
  Step GoneDlg();
  Step NoticeDlg(std::string heading, std::string content);
  engine::StepOf<bool> FriendDlg(FriendDialog dialog, std::string name = {});
  void DropEntry(const FriendData& player);
  std::vector<std::string> AllShowIDs() const;

  // --- FriendDetails.cpp: one player ---

  void BindDetails();
  Step DetailFriendDlg();
  engine::StepOf<bool> ServeDetailsStep();
  void SetData(const FriendData& player, const DBConnect::FriendDetail& detail);
  void CreateSDChara(int avatar_id);
  Step FadeDetails(bool isIn);
  void UpdateTab(MainExec tab);
  void ShowHeader(bool isShown);

  // One slot, not a queue: a second press before Drive looks replaces the first.
  MainExec m_MainExec = MainExec::NONE;
  std::array<FriendListTab, TabID::NUM> ListTab;
  // By tab, and painted on every page by UpdateState. FriendWindow.cpp raises it for friends and
  // for requests received.
  std::array<bool, TabID::NUM> arbNewIcon{};
  int FocusTabID = TabID::INIT;
  // Taken from the size of the friend list when that tab is fetched, and compared with FriendLimit
  // before accepting everyone is allowed.
  int FriendNum = 0;
  FriendList FriendItems;  // of the tab on show, in its order
  // Emptied each time UpdataListContents starts to fetch a tab.
  std::optional<int> SendFriendIndex;
  // The key FriendItems is sorted by now, whereas the next field may hold a choice not yet
  // confirmed.
  int FriendFilterID = FILTER_ID::LAST_LOGIN;
  int m_SelectedKey = FILTER_ID::LAST_LOGIN;  // in the sort window
  // Shared by all tabs and set anew whenever one is fetched.
  bool bAscendingOrder = true;
  std::int64_t ServerTime = 0;  // when the list was sorted
  std::string SearchPlayerID;

  Ref<Node> FilterWin, FriendDetailsDlg;
  Ref<UIOCommonButton> AcceptAllButton, RejectAllButton, PlayerIDSearchButton;
  Ref<engine::InputField> PlayerIDInput;
  Ref<engine::Image> BackgroundImg;
  Ref<engine::Blur> UIBlur, DlgBlur;
};

}  // namespace game
