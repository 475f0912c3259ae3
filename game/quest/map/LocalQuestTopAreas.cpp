/*
 * Lists the nodes of the chosen stop and plays the one that is tapped. CreateAreaScroll collects
 * the ids and ShowArea turns each into a row whose tap stores the node and a request for Drive.
 * SelectAreaStep then opens the quest detail, and QuestDetailStep turns its result into the next
 * request and restores the screen after a performance. Rows keep the state they were built with,
 * so the list is rebuilt after a play, on new data and when the LP rate changes.
 */
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/QuestFare.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/detail/QuestDetail.h"
#include "game/quest/map/FirstRewards.h"
#include "game/quest/map/LocalQuestTop.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/shop/trade/TradeShop.h"
#include "game/story/select/StoryUnlock.h"
#include "game/ui/RewardIcon.h"
#include "game/util/Texts.h"

namespace game {

// --- The list ---

LocalQuestTop::AreaListNode::AreaListNode(Node& row)
    : m_Button(row.Get<UIOCommonButton>()),
      m_StageText(row.Need<Label>("Button/Name")),
      m_LpText(row.Need<Label>("Button/Lp/Text")),
      m_LvText(row.Need<Label>("Button/Lv/Text")),
      m_LegendLimitText(row.Need<Label>("Button/Legend/Limit")),
      m_LegendLastText(row.Need<Label>("Button/Legend/Last")),
      m_LockObj(row.Need("Button/Lock")),
      m_LockIconObj(row.Need("Button/Lock/Icon")),
      m_LegendObj(row.Need("Button/Legend")) {
  // The nodes are numbered from 1: index 0 binds Button/Reward1, index 2 Button/Reward3.
  for (std::size_t i = 0; i < m_Reward.size(); ++i)
    m_Reward[i] = row.Need<RewardIcon>(Format("Button/Reward{0}", i + 1));
  m_Button->SetDragDistance(true, DRAG_DISTANCE);
}

void LocalQuestTop::CreateAreaScroll() {
  // Stores the rate this list is built under, so that SelectAreaStep can later tell whether it has
  // changed.
  CheckLpRate();
  m_AreaList.clear();
  for (const Row<MMainQuestArea::One>& node : Nodes().GetStageAreaList(m_SelectStage, m_IsPickupStage)) {
    if (node->IsImplementation()) m_AreaList.push_back(node->area_id);
  }
  // Nodes delivered as 1, 2, 3 are listed as 3, 2, 1. This has to happen before Show, whose item
  // numbers index m_AreaList.
  std::ranges::reverse(m_AreaList);
  m_AreaScroll.Show(m_AreaObj->Need("List/ScrollV"), m_AreaNodes, m_AreaList.size(),
                    [this](AreaListNode& row, int item) { ShowArea(row, m_AreaList[item]); });
}

void LocalQuestTop::ShowArea(AreaListNode& row, int area_id) {
  const UserData& user = *UserData::Get();
  const Row<MMainQuestArea::One> node = Nodes().GetStageArea(m_SelectStage, area_id, m_IsPickupStage);
  // A node that can't be found leaves the row untouched.
  if (!node) return;
  row.m_StageText->SetText(node->name);
  row.m_LvText->SetText(Format("{0}", node->target_lv));
  row.m_LpText->SetText(Format("{0}", QuestFare(*node).Of(1)));
  ShowFirstRewards(row.m_Reward, OwnLoader(), node->quest_id);

  // With a limit of 3 and one play, 2 are left. Without a limit the difference can fall below 0,
  // but then the legend is hidden, and the text stops at 0 in any case.
  const int left = node->day_limit - user.QuestPlayCount(node->quest_id);
  row.m_LegendObj->SetActive(node->day_limit >= 1);
  row.m_LegendLimitText->SetText(Format("{0}", node->day_limit));
  row.m_LegendLastText->SetText(Format("{0}", std::max(left, 0)));

  // A node can be both locked and played out; locked wins, so the player is told how to open it.
  const bool isLocked = !user.IsAreaOpened(m_SelectStage, area_id), isLimited = IsPlayedOut(*node);
  const MainExec exec = isLocked    ? MainExec::SELECT_AREA_LOCKED
                        : isLimited ? MainExec::SELECT_AREA_LIMITED
                                    : MainExec::SELECT_AREA;
  // Holds the node's id rather than its place in the list. The request is fixed when the row is
  // built, which is why PlayedOutStep looks at the limit again.
  const auto tap = [this, area_id, exec] {
    m_SelectArea = area_id;
    m_MainExec = exec;
  };
  // The same tap serves a disabled row, so that it can answer with a dialog instead of staying
  // silent.
  row.m_Button->SetOnClick(tap).SetOnDisableClick(tap).SetDisable(isLocked || isLimited);
  row.m_LockObj->SetActive(isLocked || isLimited);
  // A played-out node gets the cover without the icon.
  row.m_LockIconObj->SetActive(isLocked);
}

void LocalQuestTop::ReleaseAreaScroll() {
  m_AreaScroll.resize(0, [](int, int, Node&) {});
  m_AreaList.clear();
}

// --- Campaigns ---

bool LocalQuestTop::CheckLpRate() {
  // The exchange stores the new rate and yields the old one: going from 100 to 50 returns true,
  // and a second call at 50 returns false.
  const int before =
      std::exchange(m_LpRate, TemporaryData::Get()->m_LiveLpCampaignRate(QuestType::Local, m_SelectStage, 0));
  return before != m_LpRate;
}

// Has to be repeated when m_SelectStage changes, because the node lookups take this flag along
// with the stop.
void LocalQuestTop::CheckPickup() {
  m_IsPickupStage = UserData::Get()->IsPickupStage(m_SelectStage);
}

void LocalQuestTop::UpdateCampaign() {
  m_AreaObj->Need("Title/FreeLp")->SetActive(HasFreePlay(m_SelectStage));
  m_StageCampaignObj->Update(m_CampaignUpdate);
  m_AreaCampaignObj->Update(QuestType::Local, m_SelectStage);
}

void LocalQuestTop::SetupTradeShopJump() {
  const Row<MCampaign::One> campaign =
      MasterData::Find(&MasterData::mCampaign, Stages().Get(m_SelectStage)->campaign_id);
  // The box shows only if the stop has a campaign, the campaign has a ticket and today is within
  // its dates. The rest needs the campaign row, hence the return below.
  m_TradeObj->SetActive(campaign && campaign->ticket_id > 0 && campaign->IsNowWithinLoginDate());
  if (!m_TradeObj->Active()) return;
  m_TradeTicketId = campaign->ticket_id;
  // Reads m_TradeTicketId, so the id must be set first.
  UpdateTradeTicketNum();
  LoadAddressableItemIcon(OwnLoader(), m_TradeObj->Need<RawImage>("Icon"), m_TradeTicketId);
}

void LocalQuestTop::UpdateTradeTicketNum() {
  m_TradeObj->Need<Label>("Num")->SetText(Util::CommaString(UserData::Get()->HaveItemNum(m_TradeTicketId)));
}

Step LocalQuestTop::TradeShopStep() {
  PlaySe(Se::CATEGORY_OK);
  if (!UserData::Get()->m_IsLoadTradeItem()) co_await CheckTradeShop();
  const Ref<TradeShop> shop = CreateSubScene<TradeShop>();
  const Row<MTradeGroup::One> group = OrEmpty(MasterData::Get()->mTradeGroup).GetItemGroup(m_TradeTicketId);
  if (group && group->group_id > 0) shop->Shortcut(group->group_id);
  // The pending jump is set aside while the shop runs. It is taken up again only if the player
  // comes back here; with a status of 1 or more it is dropped.
  const JumpData::Mission jump = JumpData::PutAside();
  co_await shop->Drive();
  m_CommonStatus = shop->m_CommonStatus;
  if (m_CommonStatus < 1) JumpData::TakeUp(jump);
  // Only after the status has been copied, as the shop is gone from here on.
  ReleaseSubScene(shop);
  if (m_CommonStatus == 0) ShowTitle(STR_TABLE::QUEST_TXT_LOCAL_QUEST());
  UpdateTradeTicketNum();
}

// --- Playing a node ---

Step LocalQuestTop::SelectAreaStep() {
  // A retry comes without a tap, so it makes no sound.
  if (!m_IsRetry) PlaySe(Se::DECISION);
  UserData::Get()->m_SelectStage = m_SelectStage;
  UserData::Get()->m_SelectArea = m_SelectArea;
  co_await QuestDetailStep();
  // The rate may have changed while the detail was open, and the LP on the rows would then be out
  // of date.
  if (CheckLpRate()) CreateAreaScroll();
}

// The list may be yesterday's; a new day brings new runs.
Step LocalQuestTop::PlayedOutStep() {
  co_await UpdateConnect();
  // Looked up again after the connection, because the row's tap was set with the older counts. If
  // runs are left now, the node opens as if it had been tapped normally.
  const Row<MMainQuestArea::One> node = Nodes().GetStageArea(m_SelectStage, m_SelectArea, m_IsPickupStage);
  if (node && !IsPlayedOut(*node)) {
    co_await SelectAreaStep();
  } else {
    PlaySe(Se::CANCEL);
    co_await NormalDialogStep(MasterData::Texts().common_confirmation(), PlayedOutText());
  }
}

Step LocalQuestTop::QuestDetailStep() {
  using QuestResult = QuestDetail::QuestResult;
  co_await UpdateConnect();
  if (UserData::Get()->m_IsNeedLoadAvatarDB()) co_await Connecting(GetAvatarList());
  const Ref<QuestDetail> detail = CreateSubScene<QuestDetail>();
  // Lets the figures go when a quest starts; AfterPlayStep makes new ones after a performance.
  detail->m_StartFunc = [this] { ReleaseSDCharas(); };
  co_await detail->Drive();
  // The results are copied before the detail is released.
  const FormationEdit::Result start = detail->m_QuestStartResult;
  const QuestResult result = detail->m_QuestResult;
  m_CommonStatus = detail->m_CommonStatus;
  ReleaseSubScene(detail);
  // Drive leaves the scene on such a status, so nothing here is refreshed.
  if (m_CommonStatus > 0) co_return;

  UpdateCampaign();
  UpdateTradeTicketNum();
  m_IsRetry = result == QuestResult::RETRY;
  // Goes through m_NextMainExec because Drive replaces m_MainExec after this step. RETRY opens the
  // node again, EVENT_END returns to the stops, and other results wait for the player.
  m_NextMainExec = m_IsRetry                          ? MainExec::SELECT_AREA
                   : result == QuestResult::EVENT_END ? MainExec::CLOSE
                                                      : MainExec::NONE;
  const bool wasPerformed = start == FormationEdit::Result::START;
  if (m_IsRetry || result == QuestResult::NORMAL) co_await AfterPlayStep(wasPerformed);
  co_await UpdateConnect();
  // A skipped quest counts as played here, though not for restoring the screen; a retry puts the
  // question off.
  if (!m_IsRetry && (wasPerformed || start == FormationEdit::Result::SKIP)) co_await AskForReviewAfterQuest();
}

Step LocalQuestTop::AfterPlayStep(bool wasPerformed) {
  // Play counts and opened nodes may have changed, even when nothing was performed.
  CreateAreaScroll();
  // Only a performance has taken away the figures, the music and the title; otherwise they are
  // still in place.
  if (wasPerformed) {
    Sound::Get()->PlayBgm(Sound::Address::QUEST_1);
    ShowTitle(STR_TABLE::QUEST_TXT_LOCAL_QUEST());
    CreateMainSDChara();
    CreateSubSDChara();
    ShowSDCharas();
    ShowGreeting();
    if (!StoryUnlock::IsKeepStatus()) co_await Root::Get()->FadeIn();
  }
  co_await StoryUnlockDialog();
}

}  // namespace game
