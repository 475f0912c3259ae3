/*
 * Runs the trade shop from the list of groups to the goods of one of them. Buttons merely note a
 * wish in m_MainExec or, in the dialogs, in m_TradeCheckExec; the loop in MainStep acts on the
 * former frame by frame. Drive starts with the groups, or straight with the goods if a shortcut
 * set m_TradeGroup before it. A positive m_CommonStatus means that the player is bound for another
 * scene, so the steps return early and Drive fades out.
 */
#include "game/shop/trade/TradeShop.h"

#include "game/event/data/MEventSchedule.h"
#include "game/frame/Common.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/shop/trade/TradeReward.h"
#include "game/ui/CountStepper.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(TradeShop);

namespace {

constexpr std::size_t NODE_GROUP_COUNT = 4;
constexpr float ICON_SIZE = 36;  // of a counter's item, unless its row says otherwise

// An end date outweighs a weekly or monthly reset. Once it has passed the text is empty, and
// ShowGroup puts up its closed sign instead.
std::string PeriodOf(const MTradeGroupOne& group, const Date& now) {
  if (group.end_date) return *group.end_date < now ? "" : TradePeriodText(group.end_date, now);
  if (group.limit_reset_type == TradeResetType::WEEK) return STR_TABLE::TRADE_WEEKEND_RESET();
  if (group.limit_reset_type == TradeResetType::MONTH) return STR_TABLE::TRADE_RESET_MONTH();
  return STR_TABLE::SYS_TXT_KIGENNASHI();
}

bool IsEventHeld(int event_id, const Date& now) {
  const auto& runs = MasterData::Get()->mEventSchedule;
  // An event id of 0 means that the group belongs to no event. The table is tested before use, as
  // it may be absent.
  return event_id > 0 && runs && std::ranges::any_of(runs->GetOpendSchedule(now), [=](const auto& run) {
           return run->event_id == event_id;
         });
}

}  // namespace

void TradeShop::SetUp() {
  RaiseCameras();
  m_GroupPanel = Need<Animator>("UICanvas/Groups");
  m_GoodsPanel = Need<Animator>("UICanvas/Goods");
  m_DialogLayer = Need("Dialogs");
  m_Veil = m_DialogLayer->Need<Animator>("Camera");
  m_Check = m_DialogLayer->Need<Animator>("Canvas/TradeCheck");
  m_Complete = m_DialogLayer->Need<Animator>("Canvas/TradeComplete");
  m_Stepper = m_Check->Need<CountStepper>("UseNum");
  m_TradeButton =
      BindButton(m_Check->GetNode(), "Btn_OK/button_036_normal", m_TradeCheckExec, TradeCheckExec::SELECT);
  // A disabled button still reports the tap, so the player can be told what is lacking.
  m_TradeButton->SetOnDisableClick([this] { m_TradeCheckExec = TradeCheckExec::ERROR_LACK; });
  // A tap beside the dialog, its cancel button and the OK after a trade all mean the same: go
  // back.
  for (const char* way_out :
       {"Tap", "TradeCheck/Btn_Cancel/button_038_normal", "TradeComplete/Btn_OK/button_036_normal"})
    BindButton(m_DialogLayer->Need("Canvas"), way_out, m_TradeCheckExec, TradeCheckExec::BACK);
}

// An unknown or closed group leaves m_TradeGroup alone, so that Drive falls back on the list of
// groups if none was set. Must be called before Drive.
void TradeShop::Shortcut(int group_id) {
  const auto group = MasterData::Find(&MasterData::mTradeGroup, group_id);
  if (group && trade::IsOpen(*group, Util::JapaneseDate())) m_TradeGroup = group;
}

// Groups hang on the event and not on one of its runs, so the schedule's row is first turned into
// its event id. Shortcut then tests whether the group is open.
void TradeShop::ShortcutEvent(int schedule_id) {
  const auto run = MasterData::Find(&MasterData::mEventSchedule, schedule_id);
  const auto group = run ? MasterData::Get()->mTradeGroup->GetEventGroup(run->event_id) : nullptr;
  if (group) Shortcut(group->group_id);
}

Step TradeShop::Drive() {
  // After a shortcut the list of groups does not follow: when the goods step ends, so does the
  // scene.
  co_await (m_TradeGroup ? TradeItemListStep() : MainStep());
  if (m_CommonStatus > 0) co_await Root::Get()->FadeOut();
}

void TradeShop::SetTitle(std::string title) {
  m_Common->SetSceneNameAndAnimIn(std::move(title));
  m_Common->InitSelect();
}

Step TradeShop::MainStep() {
  co_await ShowGroupsStep();
  // A reference, so the step is read from UserData as it stands and not from a copy.
  int& guide = UserData::Get()->m_OneTimeTradeShopStep;
  if (guide == Tutorial::OneTimeStep::START) {
    co_await HowToPlayStep(Tutorial::HowTo::TRADE_SHOP);
    co_await SetTutorialStep(Tutorial::TRADE_SHOP, UserData::CheckOneTimeTutorialNext(guide));
  }
  for (;; co_await NextFrame()) {
    TakeCommonRequest(m_MainExec);
    // A copy, because the steps below last many frames and a button may write m_MainExec
    // meanwhile. Such late taps are dropped when it is set back to NONE.
    const MainExec exec = m_MainExec;
    if (exec == MainExec::ADD_DIA) co_await BuyDialog();
    if (exec == MainExec::HEAL_STAMINA) co_await HealStaminaStep();
    if (exec == MainExec::SELECT) co_await SelectStep();
    m_MainExec = MainExec::NONE;
    // Tested before CLOSE: on the way to another scene the panel does not slide out, as Drive
    // fades the whole screen.
    if (m_CommonStatus > 0) co_return;
    if (exec == MainExec::CLOSE) break;
  }
  m_Common->HeaderLeftAnimOUT();
  co_await UIHelper::WaitAnimation(m_GroupPanel, "Out");
}

Step TradeShop::ShowGroupsStep() {
  m_GroupPanel->GetNode()->SetActive(true);
  m_GroupList = trade::OpenGroups(*MasterData::Get()->mTradeGroup, Util::JapaneseDate());
  // Rounded up: 9 groups make (9 + 3) / 4 = 3 rows.
  const std::size_t rows = (m_GroupList.size() + NODE_GROUP_COUNT - 1) / NODE_GROUP_COUNT;
  m_GroupScroll.Show(m_GroupPanel->Need("ScrollV/ScrollV"), m_GroupListNode, rows,
                     [this](const TradeGroupNode& node, int row) {
                       // Row 2 of 9 groups starts at index 8: its first cell shows the last group,
                       // the index becomes 9 and the other three cells are switched off.
                       for (std::size_t index = row * NODE_GROUP_COUNT; const Ref<Node>& cell : node.m_Node) {
                         cell->SetActive(index < m_GroupList.size());
                         if (cell->Active()) ShowGroup(*cell, m_GroupList[index++]);
                       }
                     });
  SetTitle(STR_TABLE::QUEST_TXT_FATA_SHOP());
  co_await UIHelper::WaitAnimation(m_GroupPanel, "In");
}

void TradeShop::ShowGroup(const Node& cell, const Row<MTradeGroupOne>& group) {
  const Date now = Util::JapaneseDate();
  const bool isOver = group->end_date && *group->end_date < now;
  const Ref<RawImage> icon = cell.Need<RawImage>("Icon");
  const float size = group->group_icon_size > 0 ? static_cast<float>(group->group_icon_size) : ICON_SIZE;
  icon->GetNode()->SetWidth(size);
  icon->GetNode()->SetHeight(size);
  LoadAddressableItemIcon(OwnLoader(), icon, group->src_item_id);
  LoadAddressableTradeThumb(OwnLoader(), cell.Need<RawImage>("Banner"), group->group_id);
  cell.Need<Label>("Category/txt_Title")->SetText(group->category);
  cell.Need<Label>("txt_ItemNum")
      ->SetText(Util::CommaString(UserData::Get()->HaveItemNum(group->src_item_id)));
  cell.Need<Label>("txt_LimitDate")->SetText(PeriodOf(*group, now));
  cell.Need("Closed")->SetActive(isOver);
  // The last day, as long as the hour has not passed; after that just the closed sign shows.
  cell.Need("Few")->SetActive(!isOver && group->end_date && group->end_date->IsSameDay(now));
  cell.Need("Event")->SetActive(IsEventHeld(group->event_id, now));
  const Ref<UIOCommonButton> button = cell.Need<UIOCommonButton>("Button");
  button->SetInteractable(!isOver);
  // The group is captured by value, so the tap does not depend on m_GroupList, which
  // ShowGroupsStep replaces.
  button->SetDragDistance(true).SetOnClick([this, group] {
    m_TempSelectGroup = group;
    m_MainExec = MainExec::SELECT;
  });
}

// Shows the goods of the tapped group and then brings the groups back. The counts are refreshed
// both before the goods and before the groups are drawn again, because ShowGroup prints what the
// player holds.
Step TradeShop::SelectStep() {
  PlaySe(Se::CHOICE);
  m_TradeGroup = m_TempSelectGroup;
  co_await RefreshCountsStep();
  m_Common->HeaderLeftAnimOUT();
  co_await UIHelper::WaitAnimation(m_GroupPanel, "Out");
  m_GroupPanel->GetNode()->SetActive(false);
  // Put aside while the goods are open and taken up again on return. If the player leaves for
  // another scene it is not taken up, and MainStep ends on the same status.
  const JumpData::Mission jump = JumpData::PutAside();
  co_await TradeItemListStep();
  if (m_CommonStatus > 0) co_return;
  JumpData::TakeUp(jump);
  co_await RefreshCountsStep();
  co_await ShowGroupsStep();
}

Step TradeShop::RefreshCountsStep() {
  // Asks the server just when the trade data is not loaded, so calling this often costs little.
  if (!UserData::Get()->m_IsLoadTradeItem()) co_await CheckTradeShop();
}

}  // namespace game
