/*
 * Shows the player's items on three tabs and opens lucky bags. Buttons note a command in
 * m_MainExec, and Drive carries it out between frames. PickHaveItemList sorts the holdings into
 * m_Lists, and UpdateListContents shows one of those lists. A bag can also be opened by a jump
 * from elsewhere: TakeBagJump turns it into the same OPEN_BAG command that a tap gives.
 */
#include "game/present/ItemListWindow.h"

#include "engine/base/Text.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/bag/RouletteDialog.h"
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/ui/UIHelper.h"
#include "game/util/Kinds.h"
#include "game/util/Texts.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(ItemListWindow);

namespace {

// In the order of TabID, as SetUp pairs each path with the tab of the same index.
constexpr const char* TABS[] = {"tab_1/Btn_Raise/tab_002_inactive", "tab_1/Btn_Gift/tab_003_inactive",
                                "tab_1/Btn_Other/tab_004_inactive"};
// Links commands to tab indexes: GIFT_TAB is 4, and 4 - 3 gives TabID::GIFT, 1.
constexpr int FIRST_TAB = static_cast<int>(ItemListWindow::MainExec::TAB_TOP);

// Null when the table is absent or no lottery is found for the bag; callers treat both as a bag
// that cannot be opened.
Row<MItemGachaGroup::One> RunningLottery(int bag) {
  const auto lotteries = MasterData::Get()->mItemGachaGroup;
  return lotteries ? lotteries->GetItemGachaByLotItem(bag) : nullptr;
}

}  // namespace

// Decides the tab from the item type. A type without a case of its own lands on OTHER, so a new
// type is listed unless it is excluded here.
std::optional<int> ItemListWindow::TabOf(const MItemOne& item) {
  switch (item.item_type) {
    case UseItemType::GROW_CARD:
    case UseItemType::GROW_SKILL:
    case UseItemType::LIMIT_OVER:
      return TabID::RAISE;
    case UseItemType::NEXUS_UP:
      return TabID::GIFT;
    case UseItemType::LUCKY_BAG:
      // A bag is left out, though the player holds it, while the tutorial seals the lottery or
      // none is found for it.
      if (Tutorial::SealItemGacha() || !RunningLottery(item.item_id)) return {};
      return TabID::OTHER;
    case 0:
    case UseItemType::BIRTHDAY_CAKE:
      return {};
    default:
      return TabID::OTHER;
  }
}

void ItemListWindow::SetUp() {
  RaiseCameras();
  const Ref<Node> window = Need("UICanvas/itemList");
  FadeAnimator = window->Get<Animator>();
  ScrollObj = window->Need("window_001/window_014/ScrollV/ScrollV");
  NoItemText = window->Need<Label>("window_001/window_014/txt_noItem");
  OtherTabBadgeObj = window->Need("tab_1/Btn_Other/icon_001_new");
  for (int tab = 0; tab < TabID::NUM; ++tab)
    TabButtons[tab] = BindButton(window, TABS[tab], m_MainExec, static_cast<MainExec>(FIRST_TAB + tab));
}

void ItemListWindow::InitMain() {
  m_Common->SetSceneName(STR_TABLE::HAVEITEM_TXT_NAME(), false);
  m_Common->HeaderLeftAnimDefaultOUT();
  m_Common->InitSelect();
  OtherTabBadgeObj->SetActive(UserData::Get()->isDisplayLuckyBagBadge());
  NoItemText->SetText(MasterData::Texts().impossible_display_item());
  // This just looks at the jump; TakeBagJump uses it up later, so InitMain has to run before it.
  FocusTabID = JumpData::BannerCheck(JumpData::LUCKY_BAG) ? TabID::OTHER : TabID::RAISE;
}

// Common commands come first; a window command stays in m_MainExec until a frame in which
// ProcCommon has nothing to do.
Step ItemListWindow::Drive() {
  co_await OpenStep();
  for (;; co_await NextFrame()) {
    if (ProcCommon()) {
      if (m_CommonLocalState == Common::LocalState::DIA_SHOP) {
        co_await BuyStep();
      } else if (m_CommonLocalState == Common::LocalState::HEAL_STAMINA) {
        co_await HealStaminaStep();
      } else {
        break;
      }
      // A status of 1 or more leaves the window. BuyStep resets it when the jump leads to a bag in
      // this very window.
      if (m_CommonStatus >= 1) break;
      co_await UpdateHaveItemList();
    } else if (m_MainExec != MainExec::NONE) {
      co_await ExecStep();
      // Cleared after the step, so taps made while it ran are dropped. The branch above does not
      // clear it, which lets an OPEN_BAG set by BuyStep survive until the next pass.
      m_MainExec = MainExec::NONE;
    }
  }
  m_Common->HeaderLeftAnimOUT();
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
}

Step ItemListWindow::OpenStep() {
  InitMain();
  co_await PickHaveItemList();
  UpdateListContents(FocusTabID);
  m_Common->HeaderLeftAnimIN();
  // With a bag to open, the window appears without the menu sound and without waiting for the
  // animation, so the bag follows at once.
  if (TakeBagJump()) {
    FadeAnimator->Play("In", 0);
    UpdateBadge();
  } else {
    PlaySe(Se::MENU);
    co_await UIHelper::WaitAnimation(FadeAnimator, "In");
  }
}

Step ItemListWindow::ExecStep() {
  if (m_MainExec != MainExec::OPEN_BAG) co_return StepChangeList(static_cast<int>(m_MainExec) - FIRST_TAB);
  // The exchange silences the sound for the jump alone; the next bag that is tapped has it again.
  if (!std::exchange(m_IsBagJump, false)) PlaySe(Se::CHOICE);
  co_await OpenBagStep();
  co_await UpdateHaveItemList();
}

// --- Lucky bags ---

bool ItemListWindow::TakeBagJump() {
  // Uses up a pending jump. If no lottery is found for the bag, the jump is gone all the same and
  // the result is false.
  if (!JumpData::BannerCheck(JumpData::LUCKY_BAG)) return false;
  // The id must be read before bannerParamInit resets the jump.
  m_OpenBagItemId = Util::ParseInt(JumpData::Get()->banner_jump_param_str);
  JumpData::bannerParamInit();
  m_IsBagJump = RunningLottery(m_OpenBagItemId) != nullptr;
  if (m_IsBagJump) m_MainExec = MainExec::OPEN_BAG;
  return m_IsBagJump;
}

// A bag may have come with the jewels, and the player may want to open it at once.
Step ItemListWindow::BuyStep() {
  co_await BuyDialog();
  if (TakeBagJump()) {
    m_CommonStatus = Common::Status::NONE;  // the jump ends here
    StepChangeList(TabID::OTHER);
  }
  UpdateBadge();
}

Step ItemListWindow::OpenBagStep() {
  // Looked up again because the lottery may have ended since the row was drawn. ExecStep then
  // refreshes the list, where TabOf drops such a bag.
  const auto lottery = RunningLottery(m_OpenBagItemId);
  if (!lottery) {
    Util::Err(Format("No ItemGachaGroup that requires ItemId {0} now.", m_OpenBagItemId));
    co_await SimpleDialogStep(
        {MasterData::Texts().common_confirmation(), STR_TABLE::CONNECT_ERROR_DATE_UPDATE()});
    co_return;
  }
  const Ref<RouletteDialog> dialog = CreateSubScene<RouletteDialog>();
  dialog->SetItemGacha(lottery->id);
  co_await DriveSubScene(dialog);
}

// The mark goes once the tab with the bags has been seen.
void ItemListWindow::UpdateBadge() {
  UserData& user = *UserData::Get();
  // Depends on FocusTabID, so UpdateListContents has to run before this when the tab changes.
  if (FocusTabID == TabID::OTHER && user.isDisplayLuckyBagBadge()) user.SetLuckyBagBadgeErasedFlag(true);
  OtherTabBadgeObj->SetActive(user.isDisplayLuckyBagBadge());
}

// --- The list ---

void ItemListWindow::StepChangeList(int tab) {
  PlaySe(Se::TAB);
  UpdateListContents(tab);
  UpdateBadge();
}

Step ItemListWindow::PickHaveItemList() {
  co_await GetItemList();
  // Cleared once the reply is in, so the old lists stay usable during the wait.
  for (std::vector<HaveItem>& list : m_Lists) list.clear();
  for (const auto& held : UserData::Get()->GetHaveItemsSort()) {
    const auto item = MasterData::Find(&MasterData::mItem, held->item_id);
    // Items without master data stop here, which is why OnNodeUpdate can use its master entry
    // without a check.
    if (!item || held->num == 0) continue;
    if (const std::optional<int> tab = TabOf(*item)) m_Lists[*tab].push_back(*held);
  }
}

// Refreshes the current tab and keeps its scroll position. The clamp brings a list pulled past its
// end back into range, such as 1.2 to 1.0.
Step ItemListWindow::UpdateHaveItemList() {
  const float position = ScrollView.NormalizedPosition();
  co_await PickHaveItemList();
  UpdateListContents(FocusTabID);
  ScrollView.SetNormalizedPosition(std::clamp(position, 0.0f, 1.0f));
}

// Disabling the tab's own button marks it as the current one and frees the others.
void ItemListWindow::UpdateListContents(int tab) {
  FocusTabID = tab;
  for (int i = 0; i < TabID::NUM; ++i) TabButtons[i]->SetDisable(i == tab);
  const std::vector<HaveItem>& items = m_Lists[tab];
  NoItemText->GetNode()->SetActive(items.empty());
  // The callback refers to the list in m_Lists, not to a copy, so any change to m_Lists must be
  // followed by a call here to bring the row count into line.
  ScrollView.Show(ScrollObj, Nodes, items.size(),
                  [this, &items](NodeHaveItem& row, int index) { OnNodeUpdate(row, items[index]); });
}

ItemListWindow::NodeHaveItem::NodeHaveItem(Node& node) {
  const Ref<Node> row = node.Need("window_005_a");
  Icon = row->Need<RawImage>("Icon/icon_000_present");
  Name = row->Need<Label>("txt_ItemTitle");
  HaveNum = row->Need<Label>("txt_ItemNum");
  ExplanationMrq = row->Need<Marquee>("txt_ItemBody");
  ExplanationMrqBtn = row->Need<Marquee>("txt_ItemBody_btn");
  OpenButton = row->Need<UIOCommonButton>("Btn_Open/button_036_normal");
  OpenButton->SetDragDistance(true);
  OpenButton->Get<Caption>()->SetText(MasterData::Texts().lucky_bag_open());
}

// Rows are reused, so each part is set on every call, including those that are switched off.
void ItemListWindow::OnNodeUpdate(NodeHaveItem& row, const HaveItem& held) {
  const auto item = MasterData::Find(&MasterData::mItem, held.item_id);
  // Cleared first so that the icon of the row's former item does not stay while the new one loads.
  ClearPicture(row.Icon);
  LoadAddressableItemIcon(OwnLoader(), row.Icon, held.item_id);
  row.Name->SetText(Util::NoBreakSpace(item->name));
  row.HaveNum->SetText(Format(STR_TABLE::SYS_FMT_DIGIT(), held.num));
  const bool isBag = item->item_type == UseItemType::LUCKY_BAG;
  // Two places for the same text: bags use the one that goes with the open button.
  row.ExplanationMrq->GetNode()->SetActive(!isBag);
  row.ExplanationMrqBtn->GetNode()->SetActive(isBag);
  (isBag ? row.ExplanationMrqBtn : row.ExplanationMrq)->SetTexts(ReplaceAll(item->info, "|", "\n"));
  row.OpenButton->GetNode()->SetActive(isBag);
  // The id is captured by value, as held points into a list that the next refresh empties. Setting
  // the handler anew also replaces the one for the row's former item.
  row.OpenButton->SetOnClick([this, id = held.item_id] {
    m_OpenBagItemId = id;
    m_MainExec = MainExec::OPEN_BAG;
  });
}

}  // namespace game
