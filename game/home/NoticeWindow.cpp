/*
 * Runs the news window from the request for the news to the report of what was read. Taps do no
 * work themselves: they leave a scene through Request, and the loop in MainStep carries it out and
 * then asks for NONE. ConnectNews must come first, as the lists and the unread count are made from
 * newsListData. Opened items gather in isRead and go to the server together when the window
 * closes.
 */
#include "game/home/NoticeWindow.h"

#include "game/assets/SvrAssetManager.h"
#include "game/frame/ScreenParts.h"
#include "game/home/data/MypageBanner.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/UserData.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(NoticeWindow);

// Serves both the tabs and the category shown in a row; an unknown category gives an empty text.
const char* NoticeWindow::NoticeType::Name(int type) {
  switch (type) {
    case ALL:
      return "全部";
    case UPDATE:
      return "更新";
    case EVENT:
      return "活動";
    case BUG:
      return "維護";
    default:
      return "";
  }
}

// --- The parts ---

NoticeWindow::NoticeDialogWindow::NoticeDialogWindow(Node* panel)
    : DialogWindowAnim(panel),
      CancelBtn(panel->Need<UIOCommonButton>("Btn_Cancel/button_038_normal")),
      AllReadBtn(panel->Need<UIOCommonButton>("Btn_AllRead/button_036_normal")) {
  InitAnim("");
  SetActive(false);
}

NoticeWindow::NoticeTab::NoticeTab(Node& tabs) {
  // In the order of NoticeType::TABS, because one index is used for the path, the button, the mark
  // and the type. Moving an entry here alone would put a wrong name and filter on a tab.
  static constexpr std::array<std::pair<const char*, const char*>, NoticeType::TABS.size()> PATHS{
      {{"Btn_All", "tab_002_inactive"},
       {"Btn_Update", "tab_003_inactive"},
       {"Btn_Limit", "tab_003_inactive"},
       {"Btn_Bug", "tab_004_inactive"}}};
  for (std::size_t i = 0; i < PATHS.size(); ++i) {
    const Ref<Node> tab = tabs.Need(PATHS[i].first);
    TabButton[i] = tab->Need<UIOCommonButton>(PATHS[i].second);
    TabNew[i] = tab->Need("icon_001_new");
    TabNew[i]->SetActive(false);
    for (const char* face : {"Button/Normal/Text", "Button/Press/Text", "Button/Disable/Text"}) {
      TabButton[i]->Need<Label>(face)->SetText(NoticeType::Name(NoticeType::TABS[i]));
    }
  }
}

void NoticeWindow::NoticeTab::SetTab(int type) {
  // Hides the button of the chosen tab and shows the others.
  for (std::size_t i = 0; i < TabButton.size(); ++i) TabButton[i]->SetActive(NoticeType::TABS[i] != type);
}

void NoticeWindow::SetUp() {
  DialogScene::SetUp();
  m_BannerSvrAssetMgr = std::make_shared<SvrAssetManager>();
  const Ref<Canvas> canvas = Need<Canvas>("UICanvas");
  noticeDialogWindow = std::make_unique<NoticeDialogWindow>(canvas->Need("Notice"));
  noticeTab = std::make_unique<NoticeTab>(*canvas->Need("Notice/tab_1"));
  notice_Detail = std::make_unique<Notice_Detail>(canvas->Need("Notice_Detail"), canvas);
}

void NoticeWindow::Release() {
  SvrAssetManager::Release(m_BannerSvrAssetMgr);
  DialogScene::Release();
}

void NoticeWindow::InitTab() {
  for (std::size_t i = 0; i < NoticeType::TABS.size(); ++i) {
    noticeTab->TabButton[i]->SetOnClick([this, type = NoticeType::TABS[i]] {
      if (noticeType == type || !IsWaiting()) return;
      // The type changes at once, but the rows still show the old tab until the loop reaches
      // TAB_CHANGE and calls UpdateList.
      noticeType = type;
      Request(NoticeWindowScene::TAB_CHANGE);
    });
  }
  noticeTab->SetTab(noticeType);
}

void NoticeWindow::SetButton() {
  noticeDialogWindow->CancelBtn->SetOnClick([this] {
    if (IsWaiting()) Request(NoticeWindowScene::END);
  });
  noticeDialogWindow->AllReadBtn->SetOnClick([this] {
    if (IsWaiting()) Request(NoticeWindowScene::ALL_READ);
  });
}

// --- The server ---

Step NoticeWindow::ConnectNews() {
  newsListData = std::make_unique<DBConnect::NewsListData>(co_await Checked(DBConnect::Get()->GetNewsList()));
}

Step NoticeWindow::ConnectRead(std::vector<int> ids) {
  co_await Checked(DBConnect::Get()->ReadNews(ids));
  // A banner also reports an item that was read long ago.
  const auto wasUnread = [this](int id) {
    const auto* news = newsListData->GetNews(id);
    return news && news->read == 0;
  };
  // The count goes down just by those that the server had as unread. If 5 was unread and 9 already
  // read, reporting both subtracts 1.
  UserData::Get()->SubtractNewsUnreadCount(static_cast<int>(std::ranges::count_if(ids, wasUnread)));
}

// --- The way through the window ---

Step NoticeWindow::Drive() {
  InitTab();
  co_await ConnectNews();
  if (JumpData::BannerCheck(MypageBanner::Jump::NOTICE)) {
    Request(NoticeWindowScene::BANNER_DIALOG);
    co_await BannerMainStep();
    // Cleared after the page, since BannerMainStep takes its address from JumpData.
    JumpData::bannerParamInit();
  }
  co_await MainStep();
}

// The page that a banner of the home screen has asked for comes before the list.
Step NoticeWindow::BannerMainStep() {
  if (Util::IsPressEscape()) {
    // Returns without asking for NONE, so END is still pending when MainStep reaches its loop, and
    // the window closes again after its opening animation.
    Request(NoticeWindowScene::END);
    co_return;
  }
  co_await ShowPage(JumpData::Get()->banner_jump_param_str, Notice_Detail::DummyType::none);
  Request(NoticeWindowScene::NONE);
}

Step NoticeWindow::ShowPage(std::string url, int dummyType) {
  notice_Detail->SetWebUrl(std::move(url));
  notice_Detail->SetDummyImage(dummyType);
  notice_Detail->SetScrollMoveMode(ScrollArea::Movement::ELASTIC);
  co_await notice_Detail->PageStep();
}

Step NoticeWindow::MainStep() {
  CreateBannerList();
  CreateNoticeList();
  noticeDialogWindow->SetActive(true);
  CreateBannerScroll();
  SetTabList();
  CreateNoticeScroll();
  SetButton();
  PlaySe(Se::MENU);
  co_await noticeDialogWindow->InAnim();
  for (;;) {
    // Asked before the scene is read, so Escape takes the place of a tap that has not been carried
    // out yet.
    if (Util::IsPressEscape()) Request(NoticeWindowScene::END);
    const NoticeWindowScene scene = noticeWindowScene;
    if (scene == NoticeWindowScene::END) break;
    if (scene != NoticeWindowScene::NONE) {
      co_await ExecStep(scene);
      // Ends the busy state once the step is through, so that the buttons, which check
      // IsWaiting(), take taps again.
      Request(NoticeWindowScene::NONE);
    }
    co_await NextFrame();
  }
  co_await EndStep();
}

// Scenes that need time hand back their own step. The others do their work right here and return
// an empty one, so the caller can await both alike.
Step NoticeWindow::ExecStep(NoticeWindowScene scene) {
  switch (scene) {
    case NoticeWindowScene::WEB_DIALOG:
      return WebDialogStep();
    case NoticeWindowScene::TAB_CHANGE:
      PlaySe(Se::TAB);
      UpdateList(true);
      break;
    case NoticeWindowScene::READ_MORE:
      // Built again from the news already held, with no new request. UpdateList then takes the
      // marks off what has been read since.
      CreateNoticeList();
      UpdateList(false);
      break;
    case NoticeWindowScene::ALL_READ:
      return AllReadStep();
    case NoticeWindowScene::NONE:
    case NoticeWindowScene::NOTICE:
    case NoticeWindowScene::BANNER_DIALOG:
    case NoticeWindowScene::END:
      break;
  }
  return {};
}

Step NoticeWindow::WebDialogStep() {
  PlaySe(Se::CHOICE);
  // The window leaves before the page comes and returns after it; the rows are repainted in
  // between, while it is out.
  co_await noticeDialogWindow->OutAnim();
  co_await ShowPage(selectUrl, select_DummyType);
  NoticeScrollV.Repaint();  // without the mark of what has been read
  PlaySe(Se::MENU);
  co_await noticeDialogWindow->InAnim();
}

Step NoticeWindow::AllReadStep() {
  PlaySe(Se::CHOICE);
  co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::SYS_CONTENT_ALL_READ(),
                            NormalDialogKinds::TYPE::CHECK);
  if (LastPressState != PRESS_STATE::DECISION) co_return;
  bool hasChanged = false;
  // Goes through noticeLists, so just the items of the chosen tab are marked as read. With the tab
  // EVENT open, unread items of type BUG keep their marks.
  for (NoticeList& notice : noticeLists) {
    if (!notice.isnew) continue;
    notice.isnew = false;
    isRead[notice.notice_id] = true;
    hasChanged = true;
  }
  if (!hasChanged) co_return;
  NoticeScrollV.Repaint();
  UpdateNew();
}

Step NoticeWindow::EndStep() {
  PlaySe(Se::CANCEL);
  std::vector<int> ids;
  // Only the keys count: an id gets into isRead when its item is read. With none there is no
  // request.
  for (const auto& [id, isIt] : isRead) ids.push_back(id);
  if (!ids.empty()) co_await ConnectRead(std::move(ids));
  // Emptied after the report, so the same ids are not sent again if the window is driven once
  // more.
  isRead.Clear();
  m_Veil->Play("Out", 0);
  co_await noticeDialogWindow->OutAnim();
}

}  // namespace game
