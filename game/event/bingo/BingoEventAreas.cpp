/*
 * Lists the areas of the event's stage and takes the player through the one that is tapped. A tap
 * only notes the area and MainExec::QUEST; the loop in MainStep sees that and runs QuestStep,
 * which refreshes the quest data, hands over to QuestDetail and tells the loop whether the quests
 * are over. Rows, taps and scroll position all go by m_AreaList, so they hold only as long as it
 * matches what was last shown.
 */
#include "game/assets/Sound.h"
#include "game/event/bingo/BingoEventTop.h"
#include "game/frame/QuestData.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/QuestFare.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/detail/QuestDetail.h"
#include "game/quest/map/FirstRewards.h"
#include "game/server/DBConnect.h"
#include "game/story/select/StoryUnlock.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {

// --- The list ---

BingoEventTop::AreaListNode::AreaListNode(Node& row)
    : m_Button(row.Get<UIOCommonButton>()),
      m_StageText(row.Need<Label>("Button/StageText")),
      m_LpLabelText(row.Need<Label>("Button/Fare/Lp")),
      m_LpText(row.Need<Label>("Button/Fare/LpText")),
      m_LvText(row.Need<Label>("Button/Lv/TargetLvText")),
      m_FanRateText(row.Need<Label>("Button/txt_FanRate")),
      m_FanRateGauge(row.Need("Button/GaugeFrame/Gauge")),
      m_FanRateMaxObj(row.Need("Button/GaugeFrame/Max")),
      m_LockObj(row.Need("Button/Lock")),
      m_Reward{row.Need<RewardIcon>("Button/Reward1"), row.Need<RewardIcon>("Button/Reward2")} {
  m_Button->SetDragDistance(true);
}

// Takes a fraction: 0.456 is written as 45 and scales the gauge to 0.456 of its width. Rounding
// down keeps 0.999 at 99, in step with the Max mark, which needs a full 1.
void BingoEventTop::AreaListNode::SetFanRate(float fanRate) const {
  m_FanRateText->GetNode()->SetActive(true);
  m_FanRateGauge->Parent()->SetActive(true);
  m_FanRateText->SetText(Format(STR_TABLE::EVENT_BINGO_AREA_FAN_RATE(), FloorToInt(fanRate * 100)));
  m_FanRateGauge->SetLocalScale(Vec3(fanRate, 1, 1));
  m_FanRateMaxObj->SetActive(fanRate >= 1);
}

// Hiding the gauge's parent takes the Max mark along, as it hangs under the same frame.
void BingoEventTop::AreaListNode::HideFanRate() const {
  m_FanRateText->GetNode()->SetActive(false);
  m_FanRateGauge->Parent()->SetActive(false);
}

void BingoEventTop::CreateAreaScroll() {
  const bool isFirst = m_AreaListNode.empty();
  // Read before the rows are shown anew and put back at the end, so a refresh leaves the player
  // where they had scrolled to.
  const float position = isFirst ? 0 : m_AreaListScrollView.NormalizedPosition();
  m_AreaList.clear();
  if (m_MainQuest) m_AreaList = Nodes().GetStageAreaList(m_MainQuest->stage_id, false);
  std::erase_if(m_AreaList, [](const auto& area) { return !area->IsImplementation(); });
  // The last area gets index 0 and the top row. InitScrollPosition counts on this order, and
  // CheckOpenStory walks the list backwards to undo it.
  std::ranges::reverse(m_AreaList);
  // The callback looks its area up by index each time it runs, so any change to m_AreaList has to
  // be followed by Show with the new size.
  m_AreaListScrollView.Show(m_Top->Need("AreaScrollWindow/List/ScrollV"), m_AreaListNode, m_AreaList.size(),
                            [this](AreaListNode& row, int item) { ShowArea(row, *m_AreaList[item]); });
  if (!isFirst) m_AreaListScrollView.SetNormalizedPosition(position);
}

void BingoEventTop::ShowArea(const AreaListNode& row, const MMainQuestArea::One& area) {
  const UserData& user = *UserData::Get();
  row.m_StageText->SetText(area.name);
  row.m_LpLabelText->SetText(MasterData::Texts().unit_text_stamina());
  row.m_LpText->SetText(Format("{0}", QuestFare(area).Of(1)));
  row.m_LvText->SetText(Format("{0}", area.target_lv));
  row.SetFanRate(user.GetQuestFanCompleteRate(area.quest_id));
  ShowFirstRewards(row.m_Reward, OwnLoader(), area.quest_id);

  const bool isOpen = user.IsAreaOpened(area.stage_id, area.area_id);
  row.m_Button->SetActive(isOpen);
  // Keeps the id by value, because the reference to the area need not outlive this call.
  row.m_Button->SetOnClick([this, area_id = area.area_id] {
    m_SelectArea = area_id;
    m_MainExec = MainExec::QUEST;
  });
  row.m_LockObj->SetActive(!isOpen);
}

// The area played last comes second from the top; without one the list shows its first areas, at the bottom.
void BingoEventTop::InitScrollPosition() {
  constexpr float ROWS_IN_VIEW = 3.2f;
  const UserData& user = *UserData::Get();
  const auto last = std::ranges::find_if(m_AreaList, [&](const auto& area) {
    return area->stage_id == user.m_LastEventStage && area->area_id == user.m_LastEventArea;
  });
  // Position 1 is the top and 0 the bottom. With 10 areas 6.8 rows are out of view; if the last
  // played has index 4, 3 rows go above the view and the position is 1 - 3 / 6.8, about 0.56.
  // Index 0 gives more than 1 and index 9 less than 0, hence the clamp. A list that fits the view
  // gets 0, which also avoids dividing by zero.
  const float hidden = static_cast<float>(m_AreaList.size()) - ROWS_IN_VIEW;
  const float above = static_cast<float>(last - m_AreaList.begin() - 1);
  m_AreaListScrollView.SetNormalizedPosition(
      last != m_AreaList.end() && hidden > 0 ? std::clamp(1 - above / hidden, 0.0f, 1.0f) : 0);
}

// --- What the server knows better ---

void BingoEventTop::UpdateCampaign() {
  m_Campaigns->Update(QuestType::Event, 0);
}

Step BingoEventTop::UpdateConnect() {
  // After a failed fetch the list and the campaigns stay as they were.
  if (!co_await FetchQuestData()) co_return;
  CreateAreaScroll();
  UpdateCampaign();
}

// --- Playing an area ---

StepOf<bool> BingoEventTop::QuestStep() {
  using QuestResult = QuestDetail::QuestResult;
  UserData* user = UserData::Get();
  m_Cover->SetActive(true);
  // The event can leave the schedule while this screen stands open. The player is told so and
  // returns to the list; m_IsRetry is cleared so that the next tap sounds again.
  if (!m_EventSchedule->IsListed(Util::JapaneseDate())) {
    m_IsRetry = false;
    co_await SimpleDialogStep(EventOverText());
    m_Cover->SetActive(false);
    co_return false;
  }
  co_await UpdateConnect();
  // m_MainQuest needs no check: without it the list is empty and there is no row to tap.
  // InitScrollPosition later finds the area through the m_LastEvent pair.
  user->m_LastEventStage = user->m_SelectStage = m_MainQuest->stage_id;
  user->m_LastEventArea = user->m_SelectArea = m_SelectArea;
  user->m_SelectQuest = Nodes().GetStageArea(m_MainQuest->stage_id, m_SelectArea, false)->quest_id;

  const Ref<QuestDetail> detail = CreateSubScene<QuestDetail>();
  detail->m_StartFunc = [this] { ReleaseSDCharas(); };
  co_await detail->Drive();
  // Copied out before the release, after which the detail is no longer there to ask.
  const FormationEdit::Result start = detail->m_QuestStartResult;
  const QuestResult result = detail->m_QuestResult;
  m_CommonStatus = detail->m_CommonStatus;
  ReleaseSubScene(detail);
  // The main loop ends on this status too, so nothing is refreshed and the cover stays up.
  if (m_CommonStatus > 0) co_return false;

  UpdateCampaign();
  m_IsRetry = result == QuestResult::RETRY;
  // On a retry the loop finds QUEST again in its next round and replays the same m_SelectArea
  // without a tap.
  m_NextMainExec = m_IsRetry ? MainExec::QUEST : MainExec::NONE;
  const bool wasPerformed = start == FormationEdit::Result::START;
  bool isOver = result == QuestResult::EVENT_END;
  if (isOver) {
    Sound::Get()->PlayBgm(m_Music);
    UpdateItemNum();
    co_await Root::Get()->FadeIn();
  } else if (result != QuestResult::CANCEL) {
    isOver = co_await AfterPlayStep(wasPerformed);
  }
  // Fetched a second time, since playing may have changed what is cleared; CheckOpenStory reads
  // that next. On a retry the stories wait until the player stops.
  co_await UpdateConnect();
  if (!m_IsRetry) co_await CheckOpenStory();
  m_Cover->SetActive(false);
  if (!m_IsRetry && (wasPerformed || start == FormationEdit::Result::SKIP)) co_await AskForReviewAfterQuest();
  co_return isOver;
}

StepOf<bool> BingoEventTop::AfterPlayStep(bool wasPerformed) {
  CreateAreaScroll();
  UpdateItemNum();
  if (wasPerformed) {
    Sound::Get()->PlayBgm(m_Music);
    SetTitle();
    // As in InitMain, a frame passes between building the list and scrolling it.
    co_await NextFrame();
    InitScrollPosition();
    if (!StoryUnlock::IsKeepStatus()) co_await Root::Get()->FadeIn();
  }
  const bool isOver = AreQuestsOver();
  // Figures are made only if this screen stays; otherwise EventEndQuestStep would take them
  // straight down again.
  if (!isOver) {
    CreateSDCharas();
    StartEntrance();
  }
  co_await StoryUnlockDialog();
  co_return isOver;
}

}  // namespace game
