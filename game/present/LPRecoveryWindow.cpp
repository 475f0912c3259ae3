/*
 * Drives the window in which the player picks a source of LP. The current event drinks decide
 * which of three panels is shown, and the panel's rows are built from them. A press on a row only
 * stores a MainExec value, worked out by Choose; the loop in Drive picks it up, runs the matching
 * step through ExecStep and clears it. After a change of drinks, jewels or pass, UpdateState must
 * run, because the rows and Choose both rely on the bSubscription it sets.
 */
#include "game/present/LPRecoveryWindow.h"

#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/shop/MonthlyPassUtils.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// By the number of event drinks.
constexpr const char* PANELS[] = {"UICanvas/LPRecovery_Dialog", "UICanvas/LPRecovery_Event_Dialog",
                                  "UICanvas/LPRecovery_EventDouble_Dialog"};
// Each panel has room for as many event drinks as its index, so three panels allow for two.
constexpr std::size_t MAX_EVENT_DRINKS = std::size(PANELS) - 1;
constexpr float MUTED = 0.6f;  // words on a grey button

// Whole hours are cut off and left to the caller: 3725 seconds give 62 minutes, 62 % 60 is 2, and
// the text is "02:05".
std::string MinutesAndSeconds(std::int64_t seconds) {
  return Format("{0:00}:{1:00}", seconds / Date::MINUTE % 60, seconds % Date::MINUTE);
}

}  // namespace

ENGINE_COMPONENT(LPRecoveryWindow);

void LPRecoveryWindow::SetUp() {
  DialogScene::SetUp();
  // One above the UI camera, so that the dialogs on this camera are drawn over the panel.
  Need<Camera>("Camera/DLGCamera")->SetDepth(m_UICamera->Depth() + 1);
}

Step LPRecoveryWindow::Drive() {
  // The pass must be known before InitMain, which asks it whether a recovery is free and prices
  // the jewel row by that.
  if (!UserData::Get()->m_IsLoadSubscInfo()) co_await UserData::Get()->nowSubscriptionList->Connect();
  InitMain();
  PlaySe(Se::MENU);
  co_await Open(FadeAnimator);
  // Kept for CheckSubscriptionVersion, which compares it with the version valid at the time of
  // use.
  m_SubscVersion = MonthlyPassUtils::GetValidVerisonID();

  while (true) {
    UpdateStaminaTime();
    if (ProcCommon() || m_MainExec == MainExec::CLOSE) break;
    if (m_MainExec != MainExec::NONE) {
      // Runs before the step, since a new day can turn a choice of jewels into another one.
      co_await FollowTheDay();
      co_await ExecStep();
      // The panel is already faded out after a recovery, so Close is passed over.
      if (m_IsHeal) co_return;
      // Cleared after the step, so a press made while it ran does not start another one.
      m_MainExec = MainExec::NONE;
      if (m_CommonStatus > 0) break;
    }
    co_await NextFrame();
  }
  if (m_MainExec == MainExec::CLOSE) PlaySe(Se::CANCEL);
  co_await Close(FadeAnimator);
}

// At five the pass pays again, however long the window has been open.
Step LPRecoveryWindow::FollowTheDay() {
  // Nothing to do while the pass information still counts as loaded; otherwise it is fetched again
  // and the rows are priced anew.
  if (UserData::Get()->m_IsLoadSubscInfo()) co_return;
  co_await Connecting(UserData::Get()->nowSubscriptionList->Connect());
  UpdateState();
  // The stored choice was made with the old bSubscription. A player short of jewels may now be
  // covered by the pass, so DIA_LESS can become USE_DIA.
  if (m_MainExec == MainExec::USE_DIA || m_MainExec == MainExec::DIA_LESS)
    m_MainExec = Choose(RECOVERY_TYPE::JEWEL, 0);
}

// --- The sources ---

std::string LPRecoveryWindow::NameOf(RECOVERY_TYPE type) {
  const MUtility& texts = MasterData::Texts();
  if (type == RECOVERY_TYPE::JEWEL) return texts.unit_text_dia();
  if (type == RECOVERY_TYPE::HEALTH_DRINK) return texts.item_lp_recovery();
  return ReplaceAll(texts.item_limited_lp_recovery(), "|", "\n");
}

// Gives the LP of one use. An id without an item heals 0.
int LPRecoveryWindow::HealValueOf(RECOVERY_TYPE type, int item_id) {
  if (type == RECOVERY_TYPE::JEWEL) return MasterData::Texts().stamina_heal_dia_value();
  const auto item = MasterData::Find(&MasterData::mItem, item_id);
  return item ? item->stamina_heal : 0;
}

LPRecoveryWindow::RecoveryNode::RecoveryNode(Node& node, RECOVERY_TYPE type, int item_id)
    : Type(type),
      ItemID(item_id),
      Button(node.Need<UIOCommonButton>("Btn_LPRecovery")),
      Icon(node.Need<RawImage>("icon/icon_000_present")),
      Verb(node.Need<Label>("ItemNum_lp/Verb")),
      UseNum(node.Need<Label>("ItemNum_lp/txt_ItemAfterNum")),
      HaveNum(node.Need<Label>("ItemNum_lp/txt_ItemNum")) {
  node.Need("icon/icon_005_kakinseki")->SetActive(type == RECOVERY_TYPE::JEWEL);
  // The jewel has a picture of its own in the row; for drinks AddNode loads one into Icon.
  Icon->GetNode()->SetActive(type != RECOVERY_TYPE::JEWEL);
  node.Need<Label>("txt_Title/txt_lp")->SetText(NameOf(type));
  node.Need<Label>("txt_Info")->SetText(Format(STR_TABLE::LPR_FMT_RECOVERY(), HealValueOf(type, item_id)));
  node.Need<Label>("ItemNum_lp/txt_ItemArrow_2")->SetText(MasterData::Texts().common_have());
  // The date label is looked up for event drinks alone, and their expiry date is present because
  // UpdateEventDrinkList demands it.
  if (type != RECOVERY_TYPE::EVENT_DRINK) return;
  const std::string end = MasterData::Find(&MasterData::mItem, item_id)->expire->ToYMDhmString();
  node.Need<Label>("label_date/txt_datetime")->SetText(Format(STR_TABLE::SYS_FMT_MADE(), end + " "));
}

// The order matters: the list of drinks picks the panel, the panel fills NodeList, and UpdateState
// writes into those rows.
void LPRecoveryWindow::InitMain() {
  UpdateEventDrinkList();
  SwitchRecoveryDialog();
  InitDialog();
  UpdateState();
}

// Collects the LP drinks of the events now open. Drinks already expired are passed over, and one
// without an expiry date is logged and left out, since sorting and the labels read that date.
void LPRecoveryWindow::UpdateEventDrinkList() {
  std::vector<Row<MItem::One>> drinks;
  for (const auto& run : OrEmpty(MasterData::Get()->mEventSchedule).GetOpendSchedule(Util::JapaneseDate())) {
    const auto event = MasterData::Find(&MasterData::mEventList, run->event_id);
    const auto item =
        event && event->lpitem_id > 0 ? MasterData::Find(&MasterData::mItem, event->lpitem_id) : nullptr;
    if (!item || item->IsExpire()) continue;
    if (item->expire) {
      drinks.push_back(item);
    } else {
      Util::Err(Format("EventDrink {0} has no expiration date.", item->item_id));
    }
  }
  // Drinks with the same date keep the order of the schedule. As the rows take the first two, the
  // ones that expire last are left out when there are more.
  std::ranges::stable_sort(drinks, {}, [](const auto& drink) { return *drink->expire; });
  EventDrinkIDs.clear();
  for (const auto& drink : drinks) EventDrinkIDs.push_back(drink->item_id);
  if (drinks.size() > MAX_EVENT_DRINKS)
    Util::Err(Format("The number of EventDrinks({0}) has exceeded the Maximum(2).", drinks.size()));
}

void LPRecoveryWindow::SwitchRecoveryDialog() {
  // With three drinks the index is min(3, 2) = 2, the panel with two event rows.
  const char* shown = PANELS[std::min(EventDrinkIDs.size(), MAX_EVENT_DRINKS)];
  // Comparing the pointers is enough, because shown is itself taken from PANELS.
  for (const char* panel : PANELS) Need(panel)->SetActive(panel == shown);
  InitRecoveryDialog(*Need(shown));
}

// Ties the window to one panel: animator, cancel button, rows and clock labels. It runs again when
// a drink has expired, so the members that point into the former panel are all replaced here.
void LPRecoveryWindow::InitRecoveryDialog(Node& panel) {
  FadeAnimator = panel.Get<Animator>();
  BindButton(&panel, "Btn_Cancel/button_038_normal", m_MainExec, MainExec::CLOSE);
  NodeList.clear();
  if (EventDrinkIDs.size() > 0) AddNode(panel, "Event", RECOVERY_TYPE::EVENT_DRINK, EventDrinkIDs[0]);
  if (EventDrinkIDs.size() > 1) AddNode(panel, "Event_2", RECOVERY_TYPE::EVENT_DRINK, EventDrinkIDs[1]);
  AddNode(panel, "1", RECOVERY_TYPE::HEALTH_DRINK, HEALTH_DRINK_ID);
  AddNode(panel, "2", RECOVERY_TYPE::JEWEL, 0);

  const MUtility& texts = MasterData::Texts();
  const auto write = [&panel](std::string_view path, const std::string& text) {
    panel.Need<Label>(path)->SetText(text);
    return panel.Need(path);
  };
  OneRecoveryTimeText = panel.Need<Label>("txt_1LPRecoveryTime_num");
  AllRecoveryTimeText = panel.Need<Label>("txt_FullLPRecoveryTime_num");
  m_CountdownObjs = {write("txt_1LPRecoveryTime", texts.lprecovery_until_one()),
                     write("txt_FullLPRecoveryTime", texts.lprecovery_until_all()), panel.Need("txt_Slash"),
                     OneRecoveryTimeText->GetNode(), AllRecoveryTimeText->GetNode()};
  FullLPObj = write("txt_FullLP", texts.lprecovery_full());
  write("label/txt_Title", texts.lprecovery_title());
  // Find is asked first because this label need not be on the panel.
  if (panel.Find("txt_Info")) write("txt_Info", ReplaceAll(texts.lprecovery_info_disappear(), "|", "\n"));
  UpdateStaminaTime();
}

void LPRecoveryWindow::AddNode(Node& panel, std::string_view name, RECOVERY_TYPE type, int item_id) {
  const RecoveryNode& node = NodeList.emplace_back(
      *panel.Need(Format("Node_List_LPRecovery/Node_LPRecovery_{0}", name)), type, item_id);
  // The handler copies type and id and does not hold the node, as NodeList may move its elements
  // when the next row is added.
  const auto choose = [this, type, item_id] { m_MainExec = Choose(type, item_id); };
  node.Button->SetOnClick(choose).SetOnDisableClick(choose);  // which says what is lacking
  if (type != RECOVERY_TYPE::JEWEL) LoadAddressableItemIcon(OwnLoader(), node.Icon, item_id);
}

// Brings the held numbers, costs and buttons up to date. A greyed button can still be pressed, and
// Choose then finds the message.
void LPRecoveryWindow::UpdateState() {
  const UserData& user = *UserData::Get();
  bSubscription = user.nowSubscriptionList->CheckStamina();
  // Indexed by RECOVERY_TYPE, so the order must follow that enum. With the pass the jewel cost is
  // 0, and held < 0 leaves the button enabled even for a player without jewels.
  const int costs[] = {COST_EVENT_DRINK, COST_HEALTH_DRINK,
                       bSubscription ? 0 : MasterData::Texts().stamina_heal_dia_cost()};
  for (const RecoveryNode& node : NodeList) {
    const int held = node.Type == RECOVERY_TYPE::JEWEL ? user.coin() : user.HaveItemNum(node.ItemID);
    node.HaveNum->SetText(Util::CommaString(held));
    const int cost = costs[static_cast<int>(node.Type)];
    node.UseNum->SetText(Format(STR_TABLE::LPR_FMT_COST(), cost));
    node.Button->SetDisable(held < cost);
    for (const Ref<Label>& words : {node.Verb, node.UseNum}) words->SetAlpha(held < cost ? MUTED : 1);
  }
}

// Shows either the countdown or the text for full LP, depending on whether LP is missing.
void LPRecoveryWindow::UpdateStaminaTime() {
  UserData& user = *UserData::Get();
  // Must come before stamina is read, so that the time passed is taken into account.
  user.StaminaPastTime();
  const int missing = user.staminaMax - user.stamina;
  FullLPObj->SetActive(missing <= 0);
  for (const Ref<Node>& part : m_CountdownObjs) part->SetActive(missing > 0);
  if (missing <= 0) return;
  const std::int64_t next = user.NextUpdateStaminaSec();
  // The next point comes after the rest of the current term, the others after a full term each.
  // With 3 missing, 100 seconds left and a term of 300, this is 100 + 300 * 2 = 700, shown as
  // "00:11:40".
  const std::int64_t full = next + std::int64_t{MasterData::Texts().stamina_heal_term()} * (missing - 1);
  OneRecoveryTimeText->SetText(MinutesAndSeconds(next));
  AllRecoveryTimeText->SetText(Format("{0:00}:{1}", full / Date::HOUR, MinutesAndSeconds(full)));
}

// --- What the player asks for ---

LPRecoveryWindow::MainExec LPRecoveryWindow::Choose(RECOVERY_TYPE type, int item_id) {
  const UserData& user = *UserData::Get();
  if (user.stamina >= DISABLE_HEAL_LP) return MainExec::ERROR_LIFE;
  if (type == RECOVERY_TYPE::JEWEL) {
    const bool canPay = bSubscription || user.coin() >= MasterData::Texts().stamina_heal_dia_cost();
    return canPay ? MainExec::USE_DIA : MainExec::DIA_LESS;
  }
  const bool isEvent = type == RECOVERY_TYPE::EVENT_DRINK;
  // An event drink that is counted only when expiry is ignored has run out, which gets another
  // message than having none.
  if (user.HaveItemNum(item_id) < 1)
    return isEvent && user.HaveItemNum_NoExpireCheck(item_id) > 0 ? MainExec::ITEM_EXPIRE
                                                                  : MainExec::ITEM_LESS;
  // MainExec carries no id, so RecoveryCheckDlg reads it from here.
  UseDrinkItemId = item_id;
  return isEvent ? MainExec::USE_EVENT_ITEM : MainExec::USE_ITEM;
}

Step LPRecoveryWindow::ExecStep() {
  switch (m_MainExec) {
    case MainExec::USE_EVENT_ITEM:
      PlaySe(Se::CHOICE);
      return RecoveryCheckDlg(RECOVERY_TYPE::EVENT_DRINK);
    case MainExec::USE_ITEM:
      PlaySe(Se::CHOICE);
      return RecoveryCheckDlg(RECOVERY_TYPE::HEALTH_DRINK);
    case MainExec::USE_DIA:
      return StepUseDia();
    case MainExec::ERROR_LIFE:
      return RefuseStep(STR_TABLE::LPR_CONTENT_ERROR());
    case MainExec::ITEM_LESS:
      return RefuseStep(STR_TABLE::SYS_CONTENT_NO_ITEM());
    case MainExec::ITEM_EXPIRE:
      return ExpiredItemDlg();
    case MainExec::DIA_LESS:
      return StepErrorDiaLess();
    default:
      return {};
  }
}

Step LPRecoveryWindow::StepUseDia() {
  // Maintenance of jewels stops only those who would pay with them; the pass goes on.
  if (TemporaryData::Get()->m_IsSubGemMaintenance && !bSubscription)
    co_return co_await MaintenanceRestrictionDialog();
  PlaySe(Se::CHOICE);
  if (bSubscription) co_await CheckSubscriptionVersion();
  co_await RecoveryCheckDlg(RECOVERY_TYPE::JEWEL);
}

// After the refusal the player is led on to buying jewels, unless purchases are under maintenance.
// The rows are refreshed because the number held may have changed.
Step LPRecoveryWindow::StepErrorDiaLess() {
  co_await RefuseStep(STR_TABLE::SYS_CONTENT_LESS_DIA());
  if (TemporaryData::Get()->m_IsPurchaseMaintenance) co_return;
  co_await BuyDialog();
  UpdateState();
}

// Not a coroutine itself: the sound is played at the call, and the caller awaits the dialog that
// is returned.
Step LPRecoveryWindow::RefuseStep(std::string content) {
  PlaySe(Se::CANCEL);
  return NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), std::move(content));
}

// Tells the player that the drink has run out and rebuilds the panel without it.
Step LPRecoveryWindow::ExpiredItemDlg() {
  co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::LPR_CONTENT_ERROR_TIMEOUT());
  // A press on an expired drink arrives with the panel still on show, TakeAnswer with the panel
  // already faded out.
  if (!FadeAnimator->IsIn("Out")) co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
  UseDrinkItemId = 0;
  UpdateEventDrinkList();
  SwitchRecoveryDialog();
  UpdateState();
  // SwitchRecoveryDialog may have set FadeAnimator to another panel, so this can fade in a
  // different one than was faded out.
  co_await UIHelper::WaitAnimation(FadeAnimator, "In");
}

Step LPRecoveryWindow::CheckSubscriptionVersion() {
  if (MonthlyPassUtils::GetValidVerisonID() != m_SubscVersion) co_await PassChangedStep();
}

Step LPRecoveryWindow::PassChangedStep() {
  // The message may follow a call to the server, so the connecting effect is switched off before
  // it shows.
  Root::Get()->SetConnectingEffect(false);
  const MUtility& texts = MasterData::Texts();
  return ConnectErrorDialogStep(DialogText(texts.common_confirmation(), texts.error_lirrapass()));
}

}  // namespace game
