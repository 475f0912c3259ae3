/*
 * Runs the search tab, which shows either recommended players or the result of a search by player
 * ID. Buttons and the input field only set m_MainExec; the two Pick steps then ask the server,
 * pass the list to UpdateResizeList and switch the mode. A search without a result ends in the
 * recommended list again.
 */
#include "game/frame/ScreenParts.h"
#include "game/friend/FriendWindow.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/ui/UIHelper.h"

namespace game {

namespace {

constexpr int PLAYER_ID_LENGTH = 9;

}  // namespace

void FriendWindow::BindSearch() {
  const Ref<Node> page = ListTab[TabID::SEARCH].ListObject;
  page->Need<Label>("txt_noFriend")->SetText(MasterData::Texts().impossible_recommend_friend());
  // Both modes have their own update button, and either one leads back to recommended players.
  for (const char* mode : {"Recommend", "SearchResult"})
    BindButton(page->Need(mode), "Btn_Update/button_005_normal", m_MainExec, MainExec::PICKUP_RECOMMENDED);
  PlayerIDSearchButton =
      BindButton(page, "PlayerID/Btn_Search/button_005_normal", m_MainExec, MainExec::PICKUP_SEARCH);
  // Starts disabled, as there is no ID yet; OnEndEdit enables it once one is typed.
  PlayerIDSearchButton->SetOnDisableClick([] { PlaySe(Se::CANCEL); }).SetDisable(true);
  PlayerIDInput = page->Need<InputField>("PlayerID/label_033_normal/InputField");
  PlayerIDInput->SetKeyboard(InputField::Keyboard::PHONE);
  PlayerIDInput->SetOnEnd([this](const std::string& typed) { OnEndEdit(typed); });
}

// A tap on the search button ends the edit first, and so asks for the same search in the same frame.
void FriendWindow::OnEndEdit(const std::string& typed) {
  SearchPlayerID = UIHelper::InputField_OnEndEdit(typed, PLAYER_ID_LENGTH, false);
  // The field shows the ID as the helper returned it, so the player sees exactly what will be
  // searched for.
  PlayerIDInput->SetText(SearchPlayerID);
  PlayerIDSearchButton->SetDisable(SearchPlayerID.empty());
  if (!SearchPlayerID.empty()) m_MainExec = MainExec::PICKUP_SEARCH;
}

void FriendWindow::ShowSearchMode(bool isResult) {
  ListTab[TabID::SEARCH].ListObject->Need("Recommend")->SetActive(!isResult);
  ListTab[TabID::SEARCH].ListObject->Need("SearchResult")->SetActive(isResult);
}

Step FriendWindow::PickRecommendedSearch() {
  FriendList list;
  DBConnect::GetRecommendedListReceive(co_await Checked(DBConnect::Get()->PickRecommendedList()), list);
  UpdateResizeList(TabID::SEARCH, std::move(list), FriendFilterID);
  UpdateState(TabID::SEARCH);
  ShowSearchMode(false);
}

Step FriendWindow::PickPlayerIDSearch() {
  PlaySe(Se::START);
  DBConnect* connect = DBConnect::Get();
  co_await ResultOf(connect->PickSearchFriendList(SearchPlayerID));
  FriendList list;
  DBConnect::GetSearchFriendListReceive(connect->m_ResponseJson, list);
  UpdateResizeList(FocusTabID, std::move(list), FriendFilterID);
  // Tested only after UpdateResizeList, which is what brings the received list into FriendItems.
  if (!FriendItems.empty()) {
    UpdateState(TabID::SEARCH);
    ShowSearchMode(true);
    co_return;
  }
  const MUtility& texts = MasterData::Texts();
  Need<Label>("DLGCanvas/friend_Search_Failure/label/txt_SearchFailure")
      ->SetText(texts.common_confirmation());
  co_await FriendDlg({"friend_Search_Failure", "txt_FailureInfo", texts.impossible_find_player()});
  // Waits until the player has closed the message, then fills the page, which the failed search
  // had left empty.
  co_await PickRecommendedSearch();
}

}  // namespace game
