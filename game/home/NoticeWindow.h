// The news: everything that the publisher tells the players, by category, with marks on what is unread. Each
// item opens its page; what has been read is reported when the window closes.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/home/NoticeDetail.h"
#include "game/server/calls/HomeCalls.h"
#include "game/ui/DialogScene.h"
#include "game/ui/Marquee.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

// Keeps the news window's state in one object: the pending action, the chosen tab, the item picked
// last and the ids read so far. Request() writes the pending action into noticeWindowScene, and
// IsWaiting() is true only while that is NONE. The dialog, the tabs, the detail page and the
// server's answer are held by unique_ptr, so each is null until it is made and goes with the
// window.
class NoticeWindow : public DialogScene {
 public:
  using Node = engine::Node;
  using Label = engine::Label;

  struct NoticeType {  // categories, which are the tabs
    static constexpr int ALL = 0, UPDATE = 20, EVENT = 30, BUG = 40;
    // The arrays in NoticeTab take their size from this one, so a category added here also needs a
    // button and a mark in the tabs.
    static constexpr std::array<int, 4> TABS{ALL, UPDATE, EVENT, BUG};
    static const char* Name(int type);  // empty for an unknown one
  };
  // There is one slot and no queue: a second Request() before the first is handled replaces it.
  enum class NoticeWindowScene {
    NONE = 0,
    NOTICE = 1,
    WEB_DIALOG = 2,
    BANNER_DIALOG = 3,
    TAB_CHANGE = 4,
    READ_MORE = 5,
    END = 6,
    ALL_READ = 7
  };

  struct NoticeList {
    static constexpr int NEWS = 0, MORE = 1;
    int notice_id = 0;
    // The default 1 equals none of the NoticeType constants, so an item belongs to no category
    // until this is filled in.
    int title = 1;  // its category
    std::string notice_url, info, date;
    int type = NEWS;
    int DummyType = Notice_Detail::DummyType::none;
    bool isnew = false;
  };
  struct BannerList {
    int banner_id = 0;
    int notice_id = 0;
    int DummyType = Notice_Detail::DummyType::none;
    std::string notice_str, notice_url;
  };

  // Only stores the number: it neither checks it against TABS nor rebuilds a list, so call it
  // before the window sets itself up.
  void SetNoticeType(int type) { noticeType = type; }  // the tab to begin with
  Step Drive() override;
  void Release() override;

 protected:
  void SetUp() override;

 private:
  struct NoticeDialogWindow : DialogWindowAnim {
    explicit NoticeDialogWindow(Node* panel);
    Ref<UIOCommonButton> CancelBtn, AllReadBtn;
  };
  struct NoticeTab {
    explicit NoticeTab(Node& tabs);
    void SetTab(int type);
    std::array<Ref<UIOCommonButton>, NoticeType::TABS.size()> TabButton;
    std::array<Ref<Node>, NoticeType::TABS.size()> TabNew;
  };
  struct Node_Banner {
    Node_Banner(Node& node, engine::ScrollArea* list);
    Ref<engine::RawImage> banner;
    Ref<UIOCommonButton> bannerButton;
    Ref<Label> text;
  };
  struct Node_Notice {
    Node_Notice(Node& node, engine::ScrollArea* list);
    void SetNodeDraw(bool readMore) const;
    Ref<Node> ButtonObj, NodeObj;
    Ref<Label> txt_NoticeTitle;
    Ref<Marquee> mrq_noticeInfo;
    Ref<Label> txt_NoticeDate;
    Ref<Node> newIcon;
    Ref<UIOCommonButton> ReadButton, NodeButton;
  };

  // --- NoticeWindow.cpp ---

  void Request(NoticeWindowScene scene) { noticeWindowScene = scene; }
  bool IsWaiting() const { return noticeWindowScene == NoticeWindowScene::NONE; }  // taps count
  void InitTab();
  void SetButton();
  Step ConnectNews();
  // The ids come by value, so the step keeps its own copy even if the caller's list changes
  // meanwhile.
  Step ConnectRead(std::vector<int> ids);
  Step BannerMainStep();
  Step MainStep();
  Step ExecStep(NoticeWindowScene scene);
  Step WebDialogStep();
  Step ShowPage(std::string url, int dummyType);
  Step AllReadStep();
  Step EndStep();

  // --- NoticeLists.cpp ---

  void CreateBannerList();
  void CreateNoticeList();
  void SetTabList();
  void UpdateNew();
  void UpdateList(bool top);
  void SetRead(int id);
  // Only the presence of the key counts; an id stored with false would be read as well.
  bool IsRead(int id) const { return isRead.Contains(id); }
  void OpenNotice(NoticeList& notice, NoticeWindowScene scene);
  void OpenBanner(const BannerList& banner);
  void CreateBannerScroll();
  void CreateNoticeScroll(int first = 0);
  void onNodeBannerUpdate(int baseID, int nodeID);
  void onNodeNoticeUpdate(int baseID, int nodeID);

  std::vector<BannerList> bannerLists;
  UIOScrollViewWrapper BannerScrollV, NoticeScrollV;
  std::unique_ptr<DBConnect::NewsListData> newsListData;
  std::vector<Node_Banner> node_Banners;
  std::vector<Node_Notice> node_Notices;
  engine::OrderedMap<int, bool> isRead;  // the items read since the window opened
  // Holds copies, as noticeDicts does. A change to an item here, such as clearing isnew, does not
  // reach the entry with the same id there.
  std::vector<NoticeList> noticeLists;   // those of the tab
  engine::OrderedMap<int, NoticeList> noticeDicts;
  int noticeType = NoticeType::ALL;
  AssetLoader m_BannerSvrAssetMgr;
  NoticeWindowScene noticeWindowScene = NoticeWindowScene::NONE;
  std::string selectUrl;
  int select_id = 0, select_DummyType = Notice_Detail::DummyType::none;
  std::unique_ptr<NoticeDialogWindow> noticeDialogWindow;
  std::unique_ptr<Notice_Detail> notice_Detail;
  std::unique_ptr<NoticeTab> noticeTab;
};

}  // namespace game
