/*
 * Buttons do not act themselves: they write a command into m_MainExec, which Drive picks up on its
 * next pass, runs to its end through ExecStep and then clears. A tab command fetches that tab's
 * list from the server, and UpdateResizeList sorts it, keeps it in FriendItems and hands it to the
 * tab's scroll view. FriendItems, FocusTabID, the sort key and the direction always describe the
 * tab on show, so they change together there. SetUp must have bound the pages before Drive starts,
 * and badges and counts are painted after the list is stored.
 */
#include "game/friend/FriendWindow.h"

#include "game/card/data/MExp.h"
#include "game/frame/Common.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(FriendWindow);

namespace {

using Exec = FriendWindow::MainExec;
using SortKey = FriendLists::FILTER_ID;

// Indexed by TabID, and also by a tab command less FIRST_TAB, so the rows must keep the order of
// both enums.
constexpr struct {
  const char *page, *tab, *button;
  int key;  // by which it is sorted at first
} TABS[] = {{"friendList", "tab_1/Btn_FriendList", "tab_002_inactive", SortKey::LAST_LOGIN},
            {"friendPending", "tab_1/Btn_Pending", "tab_003_inactive", SortKey::SEND_TIME},
            {"friendUnapproved", "tab_1/Btn_Unapproved", "tab_003_inactive", SortKey::RECEIVE_TIME},
            {"friendSearch", "tab_1/Btn_Search", "tab_004_inactive", SortKey::RANK}};

// Indexed by FILTER_ID. A cover is the node shown in place of a key the tab does not offer; the
// first two keys have none.
constexpr struct {
  const char *button, *cover;
} SORT_KEYS[] = {
    {"tab_1/Btn_LastLogin/tab_005_active", nullptr},
    {"tab_1/Btn_rank/tab_005_inactive", nullptr},
    {"tab_1/Btn_registration/tab_005_inactive", "tab_1/Btn_registration/DisableBtn_registration"},
    {"tab_1/Btn_send/tab_005_inactive", "tab_1/Btn_send/DisableBtn_send"},
    {"tab_1/Btn_receive/tab_005_inactive", "tab_1/Btn_receive/DisableBtn_receive"}};

// Turns a tab command into an index and back: UNAPPROVED_TAB is 4, and 4 - 2 gives row 2 of TABS.
constexpr int FIRST_TAB = static_cast<int>(Exec::FRIEND_TAB);
constexpr float GUIDE_WAIT = 0.5f;

}  // namespace

// Only the ground lies behind header and footer; the other cameras get their depths when those have theirs.
void FriendWindow::SetUp() {
  Util::RaiseCameras({Need<Camera>("Camera/BlurCamera")});
  UIBlur = Need<Blur>("Camera/UICamera");
  DlgBlur = Need<Blur>("Camera/DlgBlurCamera");
  BackgroundImg = Need<Image>("DLGCanvas/Background");
  // Has to come before the lines below, which read the ListObject that BindPage stores.
  for (int tab = 0; tab < TabID::NUM; ++tab) BindPage(tab);
  const Ref<Node> requests = ListTab[TabID::UNAPPROVED].ListObject;
  AcceptAllButton = BindButton(requests, "Btn_AllApprove/button_076", m_MainExec, Exec::ACCEPT_FRIEND_ALL);
  RejectAllButton = BindButton(requests, "Btn_AllCancel/button_077", m_MainExec, Exec::REJECT_FRIEND_ALL);
  BindSearch();
  BindDetails();

  FilterWin = Need("DLGCanvas/friendFilter");
  BindButton(FilterWin, "Btn_OK/button_036_normal", m_MainExec, Exec::DECISION_SORT_FILTER);
  BindButton(FilterWin, "Btn_Cancel/button_038_normal", m_MainExec, Exec::CANCEL_SORT_FILTER);
  for (int key = 0; key < FILTER_ID::FILTER_NUM; ++key) {
    // A click here merely moves the mark in the window. The list keeps its order until OK is
    // pressed.
    FilterWin->Need<UIOCommonButton>(SORT_KEYS[key].button)->SetOnClick([this, key] {
      PlaySe(Se::CURSOR);
      SelectSortKey(key);
    });
  }
}

void FriendWindow::BindPage(int tab) {
  const Ref<Node> page = ListTab[tab].ListObject = Need("UICanvas/SafeArea/Window")->Need(TABS[tab].page);
  ListTab[tab].FadeAnimator = page->Get<Animator>();
  // Every page carries its own copy of the four tab buttons. The one leading to the page itself is
  // disabled, so the tab on show cannot be fetched again by its own button.
  for (int other = 0; other < TabID::NUM; ++other) {
    BindButton(page->Need(TABS[other].tab), TABS[other].button, m_MainExec,
               static_cast<Exec>(FIRST_TAB + other))
        ->SetDisable(other == tab);
  }
  BindButton(page, "Btn_Filter/button_005_normal", m_MainExec, Exec::SHOW_SORT_FILTER);
  // Both buttons give the same command, which flips the direction; ShowOrder leaves one of the two
  // visible.
  for (const char* order : {"Btn_StoL/button_004_normal", "Btn_LtoS/button_003_normal"})
    BindButton(page, order, m_MainExec, Exec::LIST_SORT);
}

void FriendWindow::InitDepths() {
  if (!SceneBase::m_CurrentScene) return;
  float depth = SceneBase::m_CurrentScene->m_CommonDepth();
  // The list runs from back to front, and the depth is raised before each use: with a common depth
  // of 10, UICamera gets 11 and DlgCamera 14.
  for (const char* camera : {"UICamera", "SDCamera", "DlgBlurCamera", "DlgCamera"})
    Need("Camera")->Need<Camera>(camera)->SetDepth(++depth);
}

// --- Its life ---

Step FriendWindow::Drive() {
  co_await OpenStep();
  // The wait for the next frame stands in the loop header, so the continue below still gives up
  // the frame instead of spinning.
  for (; m_CommonStatus < 1; co_await NextFrame()) {
    // The shop and stamina dialogs are served here and the window stays open. Any other request
    // from the common frame ends the loop.
    if (ProcCommon()) {
      if (m_CommonLocalState == Common::LocalState::DIA_SHOP) {
        co_await BuyDialog();
      } else if (m_CommonLocalState == Common::LocalState::HEAL_STAMINA) {
        co_await HealStaminaStep();
      } else {
        break;
      }
    }
    if (m_MainExec == Exec::NONE) continue;
    co_await ExecStep();
    // Cleared after the step, not before it, so a press that arrived while the step ran is dropped
    // as well.
    m_MainExec = Exec::NONE;
  }
  m_Common->HeaderLeftAnimOUT();
  if (Page().ListObject->Active()) co_await UIHelper::WaitAnimation(Page().FadeAnimator, "Out");
}

Step FriendWindow::OpenStep() {
  UserData& user = *UserData::Get();
  m_Common->InitSelect();
  InitDepths();
  // Set before the first fetch, because that fetch ends by painting the badges on the page.
  arbNewIcon[TabID::UNAPPROVED] = user.newFriendOrder > 0;
  // Starting with the friends also fills FriendNum, which the other tabs show and compare with the
  // limit without fetching it.
  co_await UpdataListContents(TabID::FRIEND);
  PlaySe(Se::MENU);
  m_Common->SetSceneNameAndAnimIn(STR_TABLE::FRIEND_TXT_NAME());
  co_await UIHelper::WaitAnimation(Page().FadeAnimator, "In");
  // The guide runs just while the stored step is still START; afterwards the step moves on, so
  // later visits end here.
  if (user.m_OneTimeFriendStep != Tutorial::OneTimeStep::START) co_return;
  co_await Seconds(GUIDE_WAIT);
  co_await HowToPlayStep(Tutorial::HowTo::FRIEND, true);
  co_await SetTutorialStep(Tutorial::FRIEND, UserData::CheckOneTimeTutorialNext(user.m_OneTimeFriendStep));
}

Step FriendWindow::ExecStep() {
  switch (m_MainExec) {
    case Exec::FRIEND_TAB:
    case Exec::PENDING_TAB:
    case Exec::UNAPPROVED_TAB:
    case Exec::SEARCH_TAB:
      PlaySe(Se::TAB);
      // SEARCH_TAB, for example, is 5 and becomes tab 3.
      return UpdataListContents(static_cast<int>(m_MainExec) - FIRST_TAB);
    case Exec::SHOW_SORT_FILTER:
      return SortWindowStep();
    case Exec::LIST_SORT:
      PlaySe(Se::START);
      // Flips the direction first, since both the buttons and the sort below read it. The rows
      // already held are sorted again without a call to the server.
      bAscendingOrder = !bAscendingOrder;
      ShowOrder();
      UpdateListSort();
      // Commands that finish at once return an empty Step, so Drive can await every command alike.
      return {};
    case Exec::PICKUP_RECOMMENDED:
      PlaySe(Se::START);
      return PickRecommendedSearch();
    case Exec::PICKUP_SEARCH:
      return PickPlayerIDSearch();
    case Exec::DETAIL_FRIEND:
      PlaySe(Se::CHOICE);
      return DetailFriendDlg();
    case Exec::ORDER_FRIEND:
    case Exec::CANCEL_ORDER_FRIEND:
    case Exec::ACCEPT_FRIEND:
    case Exec::REJECT_FRIEND:
    case Exec::REMOVE_FRIEND:
      return EntryStep(m_MainExec);
    case Exec::ACCEPT_FRIEND_ALL:
      return AcceptFriendAll();
    case Exec::REJECT_FRIEND_ALL:
      return RejectFriendAll();
    case Exec::ACCEPT_FRIEND_ALL_ERR01:
      return NoticeDlg(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::FRIEND_CONTENT_ACCEPT_ALL_ERR01());
    case Exec::ACCEPT_FRIEND_ALL_ERR02:
      return NoticeDlg(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::FRIEND_CONTENT_ACCEPT_ALL_ERR02());
    case Exec::REJECT_FRIEND_ALL_ERR01:
      return NoticeDlg(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::FRIEND_CONTENT_REJECT_ALL_ERR01());
    default:
      return {};
  }
}

// --- The tabs ---

Step FriendWindow::UpdataListContents(int tab) {
  DBConnect* connect = DBConnect::Get();
  UserData& user = *UserData::Get();
  SendFriendIndex.reset();
  FriendList list;
  // Stays 0 for every tab but the friends, so choosing another tab also resets newFriendCount and
  // takes the badge off the friend tab.
  int newFriends = 0;
  if (tab == TabID::FRIEND) {
    newFriends = DBConnect::GetFriendListReceive(co_await Checked(connect->PickFriendList()), list);
    FriendNum = static_cast<int>(list.size());
  } else if (tab == TabID::PENDING) {
    DBConnect::GetOrderingFriendListReceive(co_await Checked(connect->PickOrderingFriendList()), list);
  } else if (tab == TabID::UNAPPROVED) {
    DBConnect::GetOrderedFriendListReceive(co_await Checked(connect->PickOrderedFriendList()), list);
    // Fetching the requests counts as having seen them, so the badge and the user's counter go out
    // together.
    arbNewIcon[tab] = false;
    user.newFriendOrder = 0;
  } else {
    // The search tab has no list of its own to begin with and opens on the recommended players.
    DBConnect::GetRecommendedListReceive(co_await Checked(connect->PickRecommendedList()), list);
    ShowSearchMode(false);
  }
  user.newFriendCount = newFriends;
  arbNewIcon[TabID::FRIEND] = newFriends > 0;

  for (int page = 0; page < TabID::NUM; ++page) ListTab[page].ListObject->SetActive(page == tab);
  // Must precede UpdateResizeList, which sorts by it. The search tab starts descending, the others
  // ascending, whatever was chosen before.
  bAscendingOrder = tab != TabID::SEARCH;
  UpdateResizeList(tab, std::move(list), TABS[tab].key);
  // Reads FriendItems, and ShowOrder reads FocusTabID through Page(), so both have to follow
  // UpdateResizeList.
  UpdateState(tab);
  ShowOrder();
  Page().FadeAnimator->Play("Appear", 0);
}

// Takes the list by value, so a caller may pass FriendItems itself: the copy is sorted and moved
// back in its place.
void FriendWindow::UpdateResizeList(int tab, FriendList list, int key) {
  ServerTime = Util::SvrDate().GetUnixTime();
  // From here on Page() means the new tab; the texts and the scroll view below depend on it.
  FocusTabID = tab;
  FriendFilterID = key;
  FriendItems = std::move(list);
  FriendLists::Sort(FriendItems, key, bAscendingOrder);

  const Ref<Node> page = Page().ListObject;
  page->Need<Label>("Btn_Filter/button_005_normal/Button/txt_Filter")->SetText(FriendLists::SortName(key));
  const std::string count = std::to_string(FriendItems.size());
  if (tab == TabID::PENDING) page->Need<Label>("PendingNum/txt_PendingNum")->SetText(count);
  if (tab == TabID::UNAPPROVED) page->Need<Label>("UnapprovedNum/txt_UnapprovedNum")->SetText(count);
  Page().ScrollView.Show(page->Need("ScrollV/ScrollV"), Page().Nodes, FriendItems.size(),
                         [this, tab](NodeFriendList& row, int index) {
                           // The callback stays with the scroll view of its tab. Once another tab
                           // has the focus, FriendItems holds other players and the index would no
                           // longer fit this row, so the update is skipped.
                           if (tab == FocusTabID) OnNodeUpdate(row, index);
                         });
}

int FriendWindow::FriendLimit() {
  return MasterData::Get()->mExp->MaxFriend(UserData::Get()->playerLv);
}

void FriendWindow::UpdateState(int tab) {
  const Ref<Node> page = ListTab[tab].ListObject;
  page->Need("txt_noFriend")->SetActive(FriendItems.empty());
  page->Need<Label>("txt_FriendNum")
      ->SetText(Format(STR_TABLE::FRIEND_FMT_COUNT(), FriendNum, FriendLimit()));
  for (int other = 0; other < TabID::NUM; ++other)
    page->Need(TABS[other].tab)->Need("icon_001_new")->SetActive(arbNewIcon[other]);
  if (tab == TabID::UNAPPROVED) UpdateAllButtons();
}

void FriendWindow::UpdateAllButtons() {
  const bool isEmpty = FriendItems.empty();
  // A disabled button still answers a press: it gives a command that shows the reason. Rejecting
  // has one possible reason, an empty list.
  RejectAllButton->SetOnDisableClick([this] { m_MainExec = Exec::REJECT_FRIEND_ALL_ERR01; })
      .SetDisable(isEmpty);
  // An empty list is named before a full one. With 30 friends of 30 and no requests the notice is
  // ERR01, with three requests it is ERR02; at 29 of 30 the button works, even if the requests
  // outnumber the free place.
  const Exec refusal = isEmpty ? Exec::ACCEPT_FRIEND_ALL_ERR01 : Exec::ACCEPT_FRIEND_ALL_ERR02;
  AcceptAllButton->SetOnDisableClick([this, refusal] { m_MainExec = refusal; })
      .SetDisable(isEmpty || FriendNum >= FriendLimit());
}

// --- The order ---

void FriendWindow::ShowOrder() {
  Page().ListObject->Need("Btn_StoL")->SetActive(bAscendingOrder);
  Page().ListObject->Need("Btn_LtoS")->SetActive(!bAscendingOrder);
}

// The choice waits in m_SelectedKey and reaches FriendFilterID through UpdateResizeList when OK is
// pressed, so cancelling needs no undoing.
void FriendWindow::SelectSortKey(int key) {
  m_SelectedKey = key;
  for (int other = 0; other < FILTER_ID::FILTER_NUM; ++other) {
    const bool isOffered = FriendLists::IsOffered(FocusTabID, other);
    const Ref<UIOCommonButton> button = FilterWin->Need<UIOCommonButton>(SORT_KEYS[other].button);
    // The chosen key is marked by disabling its button.
    button->SetDisable(other == key);
    button->GetNode()->SetActive(isOffered);
    if (const char* cover = SORT_KEYS[other].cover) FilterWin->Need(cover)->SetActive(!isOffered);
  }
}

Step FriendWindow::SortWindowStep() {
  const auto show = [this](bool isShown) {
    UIBlur->SetEnabled(isShown);
    BackgroundImg->GetNode()->SetActive(isShown);
    FilterWin->SetActive(isShown);
  };
  PlaySe(Se::START);
  show(true);
  // Starts from the key in use, which also discards a choice left over from a cancelled visit.
  SelectSortKey(FriendFilterID);
  PlaySe(Se::MENU);
  co_await UIHelper::WaitAnimation(FilterWin->Get<Animator>(), "In");
  // SHOW_SORT_FILTER is still set, as Drive clears it after this step. Without this line the wait
  // below would end at once.
  m_MainExec = Exec::NONE;
  co_await Until([this] { return m_MainExec != Exec::NONE || Util::IsPressEscape(); });
  // Escape leaves the command at NONE, so it counts as cancel.
  const bool isOk = m_MainExec == Exec::DECISION_SORT_FILTER;
  PlaySe(isOk ? Se::CHOICE : Se::CLOSE);
  // Sorts while the window still lies over the page, keeping the direction.
  if (isOk) UpdateResizeList(FocusTabID, FriendItems, m_SelectedKey);
  co_await UIHelper::WaitAnimation(FilterWin->Get<Animator>(), "Out");
  show(false);
}

}  // namespace game
