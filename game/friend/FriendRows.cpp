/*
 * Fills a row of the friend lists with a player's card, titles, texts and buttons. OnNodeUpdate is
 * the way in: it reads the player from FriendItems by index and hands the parts to its helpers,
 * with FocusTabID deciding which buttons and which time are shown. The buttons do no work
 * themselves; they leave SendFriendIndex and m_MainExec for the window to act on.
 */
#include "game/card/data/MCard.h"
#include "game/friend/FriendWindow.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Texts.h"

namespace game {

namespace {

using Exec = FriendWindow::MainExec;
using Tab = FriendWindow::TabID;

// Tabs count from 0, so -1 cannot be mistaken for one of them.
constexpr int EVERY_TAB = -1;
constexpr struct {
  const char* path;
  int tab;
  Exec exec;
} BUTTONS[] = {{"Btn_Detail/button_021_normal", EVERY_TAB, Exec::DETAIL_FRIEND},
               {"Btn_Remove/button_021_normal", Tab::FRIEND, Exec::REMOVE_FRIEND},
               {"Btn_FriendCancel/button_021_normal", Tab::PENDING, Exec::CANCEL_ORDER_FRIEND},
               {"Btn_Approve/button_019_normal", Tab::UNAPPROVED, Exec::ACCEPT_FRIEND},
               {"Btn_Reject/button_021_normal", Tab::UNAPPROVED, Exec::REJECT_FRIEND},
               {"Btn_Apply/button_019_normal", Tab::SEARCH, Exec::ORDER_FRIEND}};

// Older servers tell of the card that leads the player's team, and not how far it has grown.
bool ShowsSupportCard() {
  constexpr int SINCE = ConstData::Version_1_11_00;
  return !Tutorial::IsOlder(SINCE);
}

}  // namespace

// Layout is chosen first and the other parts are looked up beneath it. Members are initialised in
// the order of their declaration, so it must also be declared before them.
FriendWindow::NodeFriendList::NodeFriendList(Node& node)
    : Layout(ChooseLayout(node, "New", "Old")),
      NewBadge(Layout->Need("Badge")),
      LvParent(Layout->Need("chara/Lv")),
      Assist(Layout->Need("chara/AssistCard")),
      FaceIcon(Layout->Need<RawImage>("chara/icon_chara")),
      FaceFrame(Layout->Need<ImageControl>("chara/icon_waku")),
      Attr(Layout->Need<ImageControl>("chara/attr")),
      AchievementIcons(TitlePlates(*Layout, "Achievement")),
      Name(Layout->Need<Label>("txt_playerName")),
      Rank(Layout->Need<Label>("txt_rank")),
      LastLoginTime(Layout->Need<Label>("loginTime/txt_loginTime_Time")),
      PerformanceValue(Layout->Find<Label>("Value")) {
  // Without support card data, the attribute and level are hidden for good when the row is built.
  Attr->GetNode()->SetActive(ShowsSupportCard());
  LvParent->SetActive(ShowsSupportCard());
}

// Who wants to see every card before it blooms sees those of others so, too.
int FriendWindow::ImageNo(int chosen) {
  return UserData::Get()->config.image_bloom ? chosen : 1;
}

void FriendWindow::OnNodeUpdate(NodeFriendList& row, int index) {
  const FriendData& player = FriendItems[index];
  ShowRowsCard(row, player);
  ShowAssistCard(*row.Assist, player.supascdid);
  ShowTitles(row.AchievementIcons, player.acvids);
  row.NewBadge->SetActive(player.nwfrapp > 0);
  row.Name->SetText(player.name);
  row.Rank->SetText(Format(STR_TABLE::FRIEND_FMT_RANK(), player.rnk));
  row.LastLoginTime->SetText(
      FriendLists::ElapsedText(FriendLists::TimeOf(player, FocusTabID, FriendFilterID, ServerTime)));
  // This label is looked up with Find, not Need, and a layout may do without it.
  if (row.PerformanceValue) row.PerformanceValue->SetText(Util::CommaString(player.supPerf));
  BindRowsButtons(row, index);
}

void FriendWindow::ShowRowsCard(NodeFriendList& row, const FriendData& player) {
  const ShownCard shown = ShowsSupportCard() ? ShownCard{player.supcdid, player.supcdthmnum, player.supcdlv}
                                             : ShownCard{player.cdid, player.cdthmnum, player.cdlv};
  const auto card = MasterData::Find(&MasterData::mCard, shown.card_id);
  // Cleared before loading, so that no earlier player's face stays while the new one loads, or
  // when the card is not in the master data.
  ClearPicture(row.FaceIcon);
  if (card) LoadAddressableCardIcon(OwnLoader(), row.FaceIcon, shown.card_id, ImageNo(shown.image_no));
  // Rarities count from 1 and the frames from 0, so rarity 3 takes frame 2. An unknown card gets
  // frame 0.
  row.FaceFrame->Change(card ? card->rarity - 1 : 0);
  row.Attr->Change(card ? card->attr : 0);
  for (const Ref<Label>& level : row.LvParent->GetAllBelow<Label>())
    level->SetText(card ? Format(STR_TABLE::SYS_FMT_LEVEL(), shown.level) : "");
}

void FriendWindow::BindRowsButtons(const NodeFriendList& row, int index) {
  for (const auto& one : BUTTONS) {
    const Ref<UIOCommonButton> button = row.Layout->Need<UIOCommonButton>(one.path);
    button->GetNode()->SetActive(one.tab == EVERY_TAB || one.tab == FocusTabID);
    // The index is captured by value, so the buttons must be bound anew whenever the row comes to
    // show another player. Index and wish are written together, and a later tap replaces both.
    button->SetDragDistance(true).SetOnClick([this, index, exec = one.exec] {
      SendFriendIndex = index;
      m_MainExec = exec;
    });
  }
}

}  // namespace game
