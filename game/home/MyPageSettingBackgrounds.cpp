// The place behind the cards of the home screen.
#include "game/assets/data/Address.h"
#include "game/frame/ScreenParts.h"
#include "game/home/MyPageSettingWindow.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"

namespace game {
namespace {

constexpr float DRAG_DISTANCE = 20;

}  // namespace

MyPageSettingWindow::NodeBackground::Wallpaper::Wallpaper(Node& node, ScrollArea* list)
    : WindowObj(&node),
      Button(node.Need<UIOCommonButton>("UIOCommonButton")),
      SettingIcon(node.Need("icon_setting")),
      LockIcon(node.Need("icon_lock")),
      ThumbnailImg(node.Need<RawImage>("icon_still")) {
  Button->SetScrollRect(list);
  Button->SetDragDistance(true, DRAG_DISTANCE);
}

MyPageSettingWindow::NodeBackground::NodeBackground(Node& node, ScrollArea* list) {
  // The nodes are numbered from 1, so Wallpapers[0] is Node_mypage_bg_1.
  for (std::size_t i = 0; i < Wallpapers.size(); ++i) {
    Wallpapers[i] = Wallpaper(*node.Need(Format("Node_mypage_bg_{0}", i + 1)), list);
  }
}

void MyPageSettingWindow::InitBackground(Node& window) {
  BackgroundWin.WindowObj = window.Need("mypage_bg");
  BackgroundWin.ScrollObj = BackgroundWin.WindowObj->Need("ScrollV/ScrollV");
  BackgroundWin.ScrollRect = BackgroundWin.ScrollObj->Need<ScrollArea>("Scroll");
  // A click on a wallpaper changes this copy, not the value in UserData.
  SelectBackgroundID = UserData::Get()->mypageBackImageIdx;
  BackgroundList = MasterData::Get()->mMypageBg->Get();
}

// The chosen background is left out because UpdateBackground puts it in front itself. Another one
// has to be opened, or have its frame_id story read. IsUnlocked may ask for something else, so a
// listed background can still show its lock.
bool MyPageSettingWindow::IsListed(const MMypageBg::One& background) const {
  const UserData& user = *UserData::Get();
  return background.id != SelectBackgroundID &&
         (user.m_OpenMypageBgDict.Contains(background.id) || user.IsReadStory(background.frame_id));
}

// The seal decides which record counts: the story that was read, or the entry in
// m_OpenMypageBgDict.
bool MyPageSettingWindow::IsUnlocked(const MMypageBg::One& background) const {
  const UserData& user = *UserData::Get();
  return Tutorial::SealTradeMypageBg() ? user.IsReadStory(background.story_id)
                                       : user.m_OpenMypageBgDict.Contains(background.id);
}

// Also false when the chosen background is the sole one to show, since IsListed skips it.
bool MyPageSettingWindow::IsExistAnyBG() const {
  return std::ranges::any_of(BackgroundList, [&](const auto& background) { return IsListed(*background); });
}

// Rebuilds the items, the chosen one first and the rest in the order of BackgroundList, and has
// the scroll view draw them through OnNodeUpdate_BG. Items has to be complete before that, as the
// callback reads it.
void MyPageSettingWindow::UpdateBackground() {
  BackgroundWindow& pane = BackgroundWin;
  pane.Items.clear();
  // With 0, or an id without a master row, nothing is put in front.
  if (SelectBackgroundID > 0) {
    if (const auto chosen = MasterData::Get()->mMypageBg->Get(SelectBackgroundID)) {
      pane.Items.push_back(chosen);
    }
  }
  std::ranges::copy_if(BackgroundList, std::back_inserter(pane.Items),
                       [&](const auto& background) { return IsListed(*background); });
  constexpr int COLUMNS = NodeBackground::PROF_NUM;
  // Rounded up so that a row filled in part counts: with 3 columns, 7 items need (7 + 2) / 3 = 3
  // rows.
  const int rows = (static_cast<int>(pane.Items.size()) + COLUMNS - 1) / COLUMNS;
  const auto update = [this](int baseID, int nodeID, Node&) { OnNodeUpdate_BG(baseID, nodeID); };
  // A scroll view that is already set marks a later call, which changes the number of rows and
  // leaves the nodes' setup alone.
  if (pane.ScrollView.mUIOScrollView) return pane.ScrollView.resize(rows, update, NODE_NUM);
  pane.ScrollView.mUIOScrollView = pane.ScrollRect->Get<UIOScrollView>();
  pane.ScrollView.Initialize(
      pane.ScrollObj, rows, update, [this](int count) { OnInitialize_BG(count); },
      [this](int baseID, Node& obj) { OonNodeInitialize_BG(baseID, obj); }, NODE_NUM);
}

void MyPageSettingWindow::OnInitialize_BG(int) {
  // OonNodeInitialize_BG appends, while OnNodeUpdate_BG looks nodes up by baseID, so the list must
  // start empty and be filled in the order of those ids.
  BackgroundWin.Nodes.clear();
}

void MyPageSettingWindow::OonNodeInitialize_BG(int, Node& obj) {
  BackgroundWin.Nodes.emplace_back(obj, BackgroundWin.ScrollRect);
}

// baseID is the node being reused, nodeID the row of the list it shows now. With 3 columns, row 2
// and column 1 are item 2 * 3 + 1 = 7.
void MyPageSettingWindow::OnNodeUpdate_BG(int baseID, int nodeID) {
  constexpr int COLUMNS = NodeBackground::PROF_NUM;
  const auto& items = BackgroundWin.Items;
  for (int column = 0; column < COLUMNS; ++column) {
    const NodeBackground::Wallpaper& node =
        BackgroundWin.Nodes[static_cast<std::size_t>(baseID)].Wallpapers[static_cast<std::size_t>(column)];
    const auto place = static_cast<std::size_t>(nodeID * COLUMNS + column);
    // The last row may have fewer items than columns; its spare wallpapers are hidden.
    node.WindowObj->SetActive(place < items.size());
    if (place >= items.size()) continue;
    const MMypageBg::One& background = *items[place];
    const bool isUnlocked = IsUnlocked(background);
    node.LockIcon->SetActive(!isUnlocked);
    node.ThumbnailImg->GetNode()->SetActive(isUnlocked);
    node.SettingIcon->SetActive(isUnlocked && background.id == SelectBackgroundID);
    node.Button->SetDisable(!isUnlocked);
    if (!isUnlocked) {
      node.Button->SetOnDisableClick([this] { Request(MainExec::ERROR_BG); });
      continue;
    }
    // The number follows the node and column, not the item, so it stays the same when the node is
    // reused: with 3 columns, node 1 and column 0 give 4.
    LoadAddressableTexture(SvrAssetMgr, node.ThumbnailImg, Address::MypageBgThumb(background.bg_id),
                           COLUMNS * baseID + column + 1);
    // The id is copied into the handler, which outlives the local reference to the background.
    node.Button->SetOnClick([this, id = background.id] {
      // Checked before the choice is touched, so a click outside the waiting state leaves it as it
      // was.
      if (!IsWaiting()) return;
      SelectBackgroundID = id;
      Request(MainExec::SELECT_BG);
    });
  }
}

// The click has set SelectBackgroundID already, so a repaint is enough to move the mark. The order
// stays until the next UpdateBackground, which brings the chosen one to the front.
void MyPageSettingWindow::StepSelectBG() {
  PlaySe(Se::START);
  BackgroundWin.ScrollView.Repaint();
}

// Not a coroutine itself: the sound plays at the call, and the dialog's step is handed on to the
// caller.
Step MyPageSettingWindow::StepErrorBG() {
  PlaySe(Se::CANCEL);
  return NormalDialogStep(STR_TABLE::HOME_HEADING_ERROR0(), STR_TABLE::HOME_CONTENT_ERROR0());
}

}  // namespace game
