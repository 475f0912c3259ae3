// The two lists of the news window: banners, and the items of the chosen tab.
#include "game/assets/data/Address.h"
#include "game/home/NoticeWindow.h"
#include "game/util/Date.h"

namespace game {
namespace {

constexpr float DRAG_DISTANCE = 20;
// How many row nodes the scroll views are given. In the update callbacks baseID is the index of
// such a node and nodeID, in spite of its name, the index of the entry it has to show.
constexpr int BANNER_NODES = 6, NOTICE_NODES = 8;
constexpr int MORE_NODE = 20;  // where the list goes on after "read more"

}  // namespace

NoticeWindow::Node_Banner::Node_Banner(Node& node, ScrollArea* list)
    : banner(node.Need<RawImage>("banner/Button/Normal")),
      bannerButton(node.Need<UIOCommonButton>("banner")),
      text(node.Need<Label>("banner/Button/Normal/Rect/Text")) {
  bannerButton->SetScrollRect(list);
  bannerButton->SetDragDistance(true, DRAG_DISTANCE);
}

NoticeWindow::Node_Notice::Node_Notice(Node& node, ScrollArea* list)
    : ButtonObj(node.Need("ReadButton")),
      NodeObj(node.Need("Node_Notice_1")),
      txt_NoticeTitle(node.Need<Label>("Node_Notice_1/window_013_a/txt_NoticeTitle")),
      mrq_noticeInfo(node.Need<Marquee>("Node_Notice_1/window_013_a/txt_NoticeInfo")),
      txt_NoticeDate(node.Need<Label>("Node_Notice_1/window_013_a/txt_NoticeDate")),
      newIcon(node.Need("Node_Notice_1/window_013_a/icon_new")),
      ReadButton(node.Need<UIOCommonButton>("ReadButton/Btn_moreRead/button_036_normal")),
      NodeButton(node.Need<UIOCommonButton>("Node_Notice_1/window_013_a")) {
  for (const Ref<UIOCommonButton>& button : {ReadButton, NodeButton}) {
    button->SetScrollRect(list);
    button->SetDragDistance(true, DRAG_DISTANCE);
  }
}

// Shows either the "read more" button or the item itself, as both lie in the same row node.
void NoticeWindow::Node_Notice::SetNodeDraw(bool readMore) const {
  ButtonObj->SetActive(readMore);
  NodeObj->SetActive(!readMore);
}

// --- What the server has told ---

void NoticeWindow::CreateBannerList() {
  bannerLists.clear();
  for (const DBConnect::BannerList& banner : newsListData->bannerLists) {
    const DBConnect::NewsList* news = newsListData->GetNews(banner.newsid);
    // A banner can point to an item that is not among the news. It is still listed, but with an
    // empty address, for which Notice_Detail loads no page.
    bannerLists.push_back({.banner_id = banner.bannerid,
                           .notice_id = banner.newsid,
                           .notice_str = banner.description,
                           .notice_url = news ? news->url : ""});
  }
}

void NoticeWindow::CreateNoticeList() {
  noticeDicts.Clear();
  for (const DBConnect::NewsList& news : newsListData->newsLists) {
    // The first item with an id wins; a later one with the same id is dropped.
    if (noticeDicts.Contains(news.id)) continue;
    // The names shift here: title takes the category number, which the tabs compare with and
    // NoticeType::Name turns into words, while info takes the headline.
    noticeDicts[news.id] = {.notice_id = news.id,
                            .title = news.cat,
                            .notice_url = news.url,
                            .info = news.title,
                            .date = (Date(news.opndt) + Date::JAPANESE_TIMEZONE).ToYMDhmString(),
                            .isnew = news.read == 0};
  }
}

// Fills noticeLists with copies of the items that belong to the chosen tab. isRead is applied to
// noticeDicts first, since CreateNoticeList sets isnew from the server's answer, which knows
// nothing of what was opened since.
void NoticeWindow::SetTabList() {
  noticeLists.clear();
  noticeDicts.ForEach([&](int id, NoticeList& notice) {
    if (IsRead(id)) notice.isnew = false;
    if (noticeType == NoticeType::ALL || noticeType == notice.title) noticeLists.push_back(notice);
  });
  UpdateNew();
}

// Goes through noticeDicts and not noticeLists, so that tabs other than the chosen one get their
// mark too. With one unread item of type EVENT, the marks of ALL and EVENT are on and the other
// two off.
void NoticeWindow::UpdateNew() {
  for (std::size_t i = 0; i < NoticeType::TABS.size(); ++i) {
    const int type = NoticeType::TABS[i];
    bool hasNew = false;
    for (const auto& [id, notice] : noticeDicts) {
      hasNew |= notice.isnew && !IsRead(id) && (type == NoticeType::ALL || type == notice.title);
    }
    noticeTab->TabNew[i]->SetActive(hasNew);
  }
}

void NoticeWindow::UpdateList(bool top) {
  noticeTab->SetTab(noticeType);
  SetTabList();
  // A change of tab starts at row 0, "read more" at row 20, so that the reader goes on below what
  // was there.
  CreateNoticeScroll(top ? 0 : MORE_NODE);
}

// Changes the copies in the chosen tab; an id that is not among them is no error. The entry in
// noticeDicts may keep isnew, because SetTabList and UpdateNew ask IsRead as well.
void NoticeWindow::SetRead(int id) {
  for (NoticeList& notice : noticeLists) {
    if (notice.notice_id == id) notice.isnew = false;
  }
}

// --- Taps ---

void NoticeWindow::OpenNotice(NoticeList& notice, NoticeWindowScene scene) {
  // A tap while the window is busy is dropped before anything is changed. The select members are
  // read later, when WebDialogStep shows the page.
  if (!IsWaiting()) return;
  Request(scene);
  selectUrl = notice.notice_url;
  select_id = notice.notice_id;
  select_DummyType = notice.DummyType;
  // Comes after the select members are set, so an item that has been read still opens. An unread
  // one is noted in isRead, which EndStep reports to the server; its row is repainted when the
  // page closes.
  if (IsRead(select_id) || !notice.isnew) return;
  isRead[select_id] = true;
  notice.isnew = false;
  UpdateNew();
}

void NoticeWindow::OpenBanner(const BannerList& banner) {
  if (!IsWaiting()) return;
  Request(NoticeWindowScene::WEB_DIALOG);
  selectUrl = banner.notice_url;
  select_id = banner.notice_id;
  select_DummyType = banner.DummyType;
  // Unlike OpenNotice, this does not look at the server's read flag. An item read in an earlier
  // session is therefore noted again, and ConnectRead keeps it out of the count.
  if (!newsListData->GetNews(select_id) || IsRead(select_id)) return;
  isRead[select_id] = true;
  SetRead(select_id);
  UpdateNew();
}

// --- The rows ---

void NoticeWindow::CreateBannerScroll() {
  const Ref<Node> list = noticeDialogWindow->tf->Need("Banner/ScrollV_2/ScrollV");
  const int count = static_cast<int>(bannerLists.size());
  const auto update = [this](int baseID, int nodeID, Node&) { onNodeBannerUpdate(baseID, nodeID); };
  // The scroll view is set up once. Later calls just give it the new count and callback, so the
  // nodes and the entries in node_Banners stay.
  if (BannerScrollV.mUIOScrollView) return BannerScrollV.resize(count, update, BANNER_NODES);
  const Ref<ScrollArea> area = list->Need<ScrollArea>("Scroll");
  BannerScrollV.mUIOScrollView = area->Get<UIOScrollView>();
  // The first callback empties node_Banners, the second adds an entry for the node it is given.
  // onNodeBannerUpdate relies on the nodes coming in the order of their baseID.
  BannerScrollV.Initialize(
      list, count, update, [this](int) { node_Banners.clear(); },
      [this, area](int, Node& obj) { node_Banners.emplace_back(obj, area); }, BANNER_NODES);
}

// first is the row the list starts with, both when it is built and when it is resized. Otherwise
// this works as CreateBannerScroll does.
void NoticeWindow::CreateNoticeScroll(int first) {
  const Ref<Node> list = noticeDialogWindow->tf->Need("ScrollV_1/ScrollV");
  const int count = static_cast<int>(noticeLists.size());
  const auto update = [this](int baseID, int nodeID, Node&) { onNodeNoticeUpdate(baseID, nodeID); };
  if (NoticeScrollV.mUIOScrollView) return NoticeScrollV.resize(count, update, NOTICE_NODES, first);
  const Ref<ScrollArea> area = list->Need<ScrollArea>("Scroll");
  NoticeScrollV.mUIOScrollView = area->Get<UIOScrollView>();
  NoticeScrollV.Initialize(
      list, count, update, [this](int) { node_Notices.clear(); },
      [this, area](int, Node& obj) { node_Notices.emplace_back(obj, area); }, NOTICE_NODES, first);
}

void NoticeWindow::onNodeBannerUpdate(int baseID, int nodeID) {
  const Node_Banner& node = node_Banners[static_cast<std::size_t>(baseID)];
  const BannerList& banner = bannerLists[static_cast<std::size_t>(nodeID)];
  LoadAddressableTexture(m_BannerSvrAssetMgr, node.banner, Address::BannerName(banner.banner_id));
  node.text->SetText(banner.notice_str);
  // Set again with each update, because the node may have shown another banner before. The index
  // is captured rather than a reference, which would dangle once bannerLists is filled anew.
  node.bannerButton->SetOnClick(
      [this, nodeID] { OpenBanner(bannerLists[static_cast<std::size_t>(nodeID)]); });
}

void NoticeWindow::onNodeNoticeUpdate(int baseID, int nodeID) {
  const Node_Notice& node = node_Notices[static_cast<std::size_t>(baseID)];
  const NoticeList& notice = noticeLists[static_cast<std::size_t>(nodeID)];
  const bool isMore = notice.type == NoticeList::MORE;
  node.SetNodeDraw(isMore);
  // Makes the tap handler for a scene. The entry is looked up at the time of the tap, since
  // SetTabList replaces the contents of noticeLists.
  const auto open = [this, nodeID](NoticeWindowScene scene) {
    return [this, nodeID, scene] { OpenNotice(noticeLists[static_cast<std::size_t>(nodeID)], scene); };
  };
  if (isMore) {
    node.ReadButton->SetOnClick(open(NoticeWindowScene::READ_MORE));
    // The remaining parts belong to NodeObj, which SetNodeDraw has just hidden, so they can keep
    // their old contents.
    return;
  }
  node.newIcon->SetActive(notice.isnew);
  node.txt_NoticeDate->SetText(notice.date);
  // A bar in the headline marks a line break: "A|B" becomes two lines.
  node.mrq_noticeInfo->SetTexts(ReplaceAll(notice.info, "|", "\n"), true);
  node.txt_NoticeTitle->SetText(NoticeType::Name(notice.title));
  node.NodeButton->SetOnClick(open(NoticeWindowScene::WEB_DIALOG));
}

}  // namespace game
