/*
 * Carries out what a player can do with a friend or a request: ask, cancel, accept, reject and
 * remove. EntryStep picks the action for the selected entry. The actions mostly run alike: a
 * question, a call to the server through ResultOf or Withdraw, a change to FriendItems and
 * FriendNum, and a closing dialog. UpdateState follows where the tab has to show the change. Since
 * the list shrinks while these steps run, they work on a copy of the player and not on an entry of
 * the list.
 */
#include "engine/base/Text.h"
#include "game/frame/ScreenParts.h"
#include "game/friend/FriendWindow.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/ui/InnerDialog.h"
#include "game/util/Texts.h"

namespace game {

namespace {

// FriendDlg puts the player's name in place of {0}.
constexpr char ASK_REQUEST[] = "向 <color=\"#feffba\">{0}</color> 發出好友申請嗎？",
               REQUESTED[] = "已向 <color=\"#feffba\">{0}</color> 發送好友邀請。",
               OTHER_IS_FULL[] = "<color=\"#feffba\">{0}</color> 的好友數已達上限\n無法發送好友申請。",
               ASK_REMOVE[] = "確定要與 <color=\"#feffba\">{0}</color> \n解除好友關係嗎？",
               ASK_CANCEL[] = "要取消 <color=\"#feffba\">{0}</color> 的\n好友申請嗎？",
               ASK_APPROVE[] = "要接受 <color=\"#feffba\">{0}</color> 的好友申請嗎？",
               APPROVED[] = "與 <color=\"#feffba\">{0}</color> 變為好友。",
               REFUSED[] = "已拒絕 <color=\"#feffba\">{0}</color> 的好友申請。";
// Gives a name to the last field of FriendDialog, which makes FriendDlg use DlgBlur instead of
// UIBlur.
constexpr bool OVER_DETAILS = true;

}  // namespace

Step FriendWindow::EntryStep(MainExec exec) {
  // Nothing may be selected, or the list may have become shorter since the selection; both end the
  // step quietly.
  if (!SendFriendIndex || *SendFriendIndex >= std::ssize(FriendItems)) co_return;
  PlaySe(Se::CHOICE);
  // This has to be a copy: DropEntry erases the entry from FriendItems while the action is still
  // using the player.
  const FriendData player = FriendItems[*SendFriendIndex];
  if (exec == MainExec::ORDER_FRIEND) co_await OrderFriend(player);
  if (exec == MainExec::CANCEL_ORDER_FRIEND) co_await CancelOrderFriend(player);
  if (exec == MainExec::ACCEPT_FRIEND) co_await AcceptFriend(player);
  if (exec == MainExec::REJECT_FRIEND) co_await RejectFriend(player);
  if (exec == MainExec::REMOVE_FRIEND) co_await RemoveFriend(player);
  // After an entry is dropped the same index would point to the next player, so the selection is
  // cleared.
  SendFriendIndex.reset();
}

// --- Asking ---

Step FriendWindow::OrderFriend(FriendData player) {
  if (!co_await FriendDlg({"friend_Request", "txt_RequestInfo", ASK_REQUEST, OVER_DETAILS}, player.name))
    co_return;
  const int result = co_await ResultOf(DBConnect::Get()->SendOrderFriends(player.showID));
  if (result != Result::NORMAL_TERMINATION) {
    co_await FriendRequestFailureDlg(result, player.name);
    co_return;
  }
  // Only a request that went through takes the player off the list; after a failure the entry
  // stays.
  DropEntry(player);
  co_await FriendDlg({"friend_Request_Complete", "txt_Approval_Request_Info", REQUESTED, OVER_DETAILS},
                     player.name);
  // When the last entry of the search tab has been used up, new recommendations are fetched so
  // that the tab is not left empty.
  if (FriendItems.empty() && FocusTabID == TabID::SEARCH) co_await PickRecommendedSearch();
}

Step FriendWindow::FriendRequestFailureDlg(int result, std::string name) {
  switch (result) {
    case Result::ALREADY_FRIEND:
    case Result::ALREADY_ORDERING_FRIEND:
    case Result::ORDER_FRIENDT_OOWN:
      co_await NoticeDlg(STR_TABLE::FRIEND_HEADING_ERROR(), STR_TABLE::FRIEND_CONTENT_ERROR0());
      break;
    case Result::OWN_FRIEND_COUNT_OVER:
      co_await FriendsFullDlg("friend_Request_Failure_2", TabID::SEARCH);
      break;
    case Result::TARGET_FRIEND_COUNT_OVER:
      co_await FriendDlg(
          {"friend_Request_Failure_1", "txt_Request_Failure_1_Info", OTHER_IS_FULL, OVER_DETAILS}, name);
      break;
    case Result::NOT_FOUND_ORDERED_FRIEND:
    case Result::NOT_FOUND_REMOVE_FRIEND:
      co_await GoneDlg();
      break;
  }
}

Step FriendWindow::CancelOrderFriend(FriendData player) {
  if (!co_await FriendDlg({"friend_Cancel", "txt_CancelInfo", ASK_CANCEL}, player.name)) co_return;
  const bool wasThere = co_await Withdraw(DBConnect::Get()->SendCancelOrderFriends(player.showID));
  // The entry goes in either case: the request was withdrawn now or had already gone.
  DropEntry(player);
  if (wasThere) co_await FriendDlg({"friend_Cancel_Complete"});
  if (!wasThere) co_await GoneDlg();
  UpdateState(TabID::PENDING);
}

// --- Answering ---

Step FriendWindow::AcceptFriend(FriendData player) {
  if (!co_await FriendDlg({"friend_Approval", "txt_ApprovalInfo", ASK_APPROVE}, player.name)) co_return;
  const int result = co_await ResultOf(DBConnect::Get()->SendAcceptFriends(player.showID));
  // A request that no longer exists is dropped like an accepted one. After other failures, such as
  // a full friend list, it stays and can be answered later.
  if (result == Result::NORMAL_TERMINATION || result == Result::NOT_FOUND_ORDERED_FRIEND) DropEntry(player);
  if (result == Result::NORMAL_TERMINATION) {
    co_await FriendDlg({"friend_Approval_Complete", "txt_Approval_Complete_Info", APPROVED}, player.name);
    // Raised before UpdateState, which follows for both outcomes.
    ++FriendNum;
  } else {
    co_await FriendApprovalFailureDlg(result, player.name);
  }
  UpdateState(TabID::UNAPPROVED);
}

Step FriendWindow::AcceptFriendAll() {
  using T = STR_TABLE;
  PlaySe(Se::CHOICE);
  // The dialog's callback only ever sets DECISION. A value left by an earlier dialog, as NoticeDlg
  // leaves one, would otherwise count as a yes.
  LastPressState = PRESS_STATE::NONE;
  const std::string question =
      Util::ImplodeString({T::FRIEND_CONTENT_ACCEPT_ALL_L1(), T::FRIEND_CONTENT_ACCEPT_ALL_L2(),
                           T::FRIEND_CONTENT_ACCEPT_ALL_L3(), T::FRIEND_CONTENT_ACCEPT_ALL_L4(),
                           T::FRIEND_CONTENT_ACCEPT_ALL_L5(), T::FRIEND_CONTENT_ACCEPT_ALL_L6()},
                          "\n");
  co_await YesNoDialogStep({T::FRIEND_HEADING_ACCEPT_ALL(), question},
                           [] { LastPressState = PRESS_STATE::DECISION; });
  // With an empty list there is nobody to accept, so no call is made.
  if (LastPressState != PRESS_STATE::DECISION || FriendItems.empty()) co_return;

  DBConnect* connect = DBConnect::Get();
  const int result = co_await ResultOf(connect->SendAcceptFriends(AllShowIDs()));
  if (result != Result::NORMAL_TERMINATION) {
    // The name is copied first because the next line may empty the list. The failure dialog has
    // room for one name, so the first player stands for all.
    const std::string first = FriendItems.front().name;
    if (result == Result::NOT_FOUND_ORDERED_FRIEND) UpdateResizeList(FocusTabID, {}, FriendFilterID);
    UpdateState(FocusTabID);
    co_await FriendApprovalFailureDlg(result, first);
    co_return;
  }
  std::vector<std::string> accepted;
  // Read before the next request is sent, as m_ResponseJson belongs to the connection and holds
  // the last reply.
  DBConnect::GetAcceptFriendsReceive(connect->m_ResponseJson, &accepted);
  // Counts those the server reports as accepted, not those that were asked for, and stops at the
  // limit: 48 friends and 5 accepted with a limit of 50 give 50.
  FriendNum = std::min(FriendNum + static_cast<int>(accepted.size()), FriendLimit());
  // The remaining requests are fetched again instead of being worked out here, so the tab shows
  // what the server still holds.
  FriendList left;
  DBConnect::GetOrderedFriendListReceive(co_await Checked(connect->PickOrderedFriendList()), left);
  UpdateResizeList(FocusTabID, std::move(left), FriendFilterID);
  UpdateState(FocusTabID);
  co_await NoticeDlg(T::FRIEND_HEADING_ACCEPT_ALL_DONE(), T::FRIEND_CONTENT_ACCEPT_ALL_DONE());
}

Step FriendWindow::FriendApprovalFailureDlg(int result, std::string name) {
  if (result == Result::OWN_FRIEND_COUNT_OVER)
    co_await FriendsFullDlg("friend_Approval_Failure_2", TabID::UNAPPROVED);
  if (result == Result::NOT_FOUND_ORDERED_FRIEND) co_await GoneDlg();
  // The last dialog is only for the case that the other player's list is full; the two cases above
  // have shown their own by now.
  if (result != Result::TARGET_FRIEND_COUNT_OVER) co_return;
  co_await FriendDlg(
      {"friend_Approval_Failure_1", "txt_Approval_FailureInfo", STR_TABLE::FRIEND_FMT_APPROVAL_FAILURE()},
      name);
}

Step FriendWindow::RejectFriend(FriendData player) {
  if (!co_await FriendDlg({"friend_Refusal", "txt_RefusalInfo", STR_TABLE::FRIEND_FMT_REFUSAL()},
                          player.name))
    co_return;
  const bool wasThere = co_await Withdraw(DBConnect::Get()->SendRejectFriends(player.showID));
  DropEntry(player);
  UpdateState(FocusTabID);
  // When the last entry was rejected, the tab is loaded again, which can bring in requests that
  // arrived in the meantime.
  if (FriendItems.empty()) co_await UpdataListContents(TabID::UNAPPROVED);
  if (wasThere)
    co_await FriendDlg({"friend_Refusal_Complete", "txt_Refusal_Complete_Info", REFUSED}, player.name);
  if (!wasThere) co_await GoneDlg();
}

Step FriendWindow::RejectFriendAll() {
  using T = STR_TABLE;
  PlaySe(Se::CHOICE);
  co_await NormalDialogStep(T::FRIEND_HEADING_REJECT_ALL(), T::FRIEND_CONTENT_REJECT_ALL(),
                            NormalDialogKinds::TYPE::CHECK);
  if (LastPressState != PRESS_STATE::DECISION) co_return;
  const bool wereThere = co_await Withdraw(DBConnect::Get()->SendRejectFriends(AllShowIDs()));
  // Loaded again whether or not the requests were still there, so the list needs no changes by
  // hand.
  co_await UpdataListContents(TabID::UNAPPROVED);
  co_await (wereThere ? NoticeDlg(T::FRIEND_HEADING_REJECT_ALL_DONE(), T::FRIEND_CONTENT_REJECT_ALL_DONE())
                      : GoneDlg());
}

// --- Parting ---

Step FriendWindow::RemoveFriend(FriendData player) {
  if (!co_await FriendDlg({"friend_Remove", "txt_RemoveInfo", ASK_REMOVE, OVER_DETAILS}, player.name))
    co_return;
  const bool wasThere = co_await Withdraw(DBConnect::Get()->SendRemoveFriends(player.showID));
  DropEntry(player);
  // On this tab the entries are the friends themselves, so the count is taken from the list after
  // the entry was dropped.
  FriendNum = static_cast<int>(FriendItems.size());
  UpdateState(TabID::FRIEND);
  if (wasThere) co_await FriendDlg({.object = "friend_Remove_Complete", .isOverDetails = true});
  if (!wasThere) co_await GoneDlg();
}

// --- What they share ---

// The server's code. Without an answer, or a session, it ends in the title.
StepOf<int> FriendWindow::ResultOf(Step call) {
  co_await std::move(call);
  DBConnect* connect = DBConnect::Get();
  // The code is kept in a variable because DBConnect is shared, and a later call may replace
  // m_ResultCode.
  const int result = connect->m_ResultCode;
  if (connect->m_Status != DBConnect::Status::SUCCESSED || result == DBConnect::ResultCode::InvalidSession)
    co_await ConnectErrorDialogStep(connect);
  co_return result;
}

// Ends a request or a friendship. False when the other side had done so already.
StepOf<bool> FriendWindow::Withdraw(Step call) {
  const int result = co_await ResultOf(std::move(call));
  // Tests a range, so it depends on the order of the codes: whatever lies between these two must
  // also mean that the request or friendship was not found. A new code placed there would be
  // treated as gone too.
  if (result >= Result::NOT_FOUND_ORDERING_FRIEND && result <= Result::NOT_FOUND_REMOVE_FRIEND)
    co_return false;
  if (result != Result::NORMAL_TERMINATION) co_await ConnectErrorDialogStep(DBConnect::Get());
  co_return true;
}

// Finds the player by showID, since positions may have changed during the dialogs. The argument
// must not refer to an entry of FriendItems, which is being erased from. The scroll position is
// saved before sorting and set again afterwards, so the list does not jump.
void FriendWindow::DropEntry(const FriendData& player) {
  std::erase_if(FriendItems, [&](const FriendData& one) { return one.showID == player.showID; });
  const float place = Page().ScrollView.Place();
  UpdateListSort();
  Page().ScrollView.GoOnAt(place);
}

std::vector<std::string> FriendWindow::AllShowIDs() const {
  std::vector<std::string> ids;
  for (const FriendData& player : FriendItems) ids.push_back(player.showID);
  return ids;
}

// Shows one of the windows under DLGCanvas and gives the player's answer. Without infoText the
// window keeps its own wording, so dialogs that only name an object need no player name. Otherwise
// the name goes through PlainName before it is put into the text, which has markup of its own.
StepOf<bool> FriendWindow::FriendDlg(FriendDialog dialog, std::string name) {
  const Ref<Node> window = Need("DLGCanvas")->Need(dialog.object);
  if (dialog.infoText)
    window->Need<Label>(dialog.infoText)->SetText(Format(dialog.content, Util::PlainName(name)));
  return RunInnerDialog(BackgroundImg, window, dialog.isOverDetails ? DlgBlur : UIBlur);
}

Step FriendWindow::FriendsFullDlg(const char* dialog, int tab) {
  // The server has said that the player's own list is full, so the local count is set to the limit
  // even if it was lower.
  FriendNum = FriendLimit();
  UpdateState(tab);
  // Only requests from the search tab are made over the details of a player, hence the other blur.
  co_await FriendDlg({.object = dialog, .isOverDetails = tab == TabID::SEARCH});
}

Step FriendWindow::GoneDlg() {
  return NoticeDlg(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::FRIEND_CONTENT_ERROR1());
}

// However it is closed, the view of a player that lies behind it closes too.
Step FriendWindow::NoticeDlg(std::string heading, std::string content) {
  co_await NormalDialogStep(std::move(heading), std::move(content));
  LastPressState = PRESS_STATE::DECISION;
}

}  // namespace game
