#include "game/quest/detail/QuestDetail.h"

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/battle/Battle.h"
#include "game/concert/Concert.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Common.h"
#include "game/frame/QuestData.h"
#include "game/friend/SupportUserList.h"
#include "game/player/ConcertDeck.h"
#include "game/player/QuestSkipReward.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/quest/detail/QuestSkip.h"
#include "game/ui/CountStepper.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {

ENGINE_COMPONENT(QuestDetail);

void QuestDetail::SetUp() {
  DepartureScene::SetUp();
  m_Window = Need("UICanvas/Window");
  m_WindowFadeAnim = m_Window->Get<Animator>();
  m_QuestAttrParticleObj = m_Window->Need("Title/AttrParticle");
  m_SkipStepper = m_Window->Need<CountStepper>("Skip/Ticket");
  m_PlayStepper = m_Window->Need<CountStepper>("EventCost/Ticket");
  m_DropRow = DropRow(*m_Window->Need("Drop"));
}

void QuestDetail::SetActiveThisScene(bool isActive) {
  m_UICamera->SetEnabled(isActive);
  m_EffectCamera->SetEnabled(isActive);
  m_QuestAttrParticleObj->SetActive(isActive && m_IsCurrentSubScene());
}

void QuestDetail::OnAfterFrame() {
  DepartureScene::OnAfterFrame();
  if (!m_MainQuest || !IsConcert()) return;
  const Ref<Node> icon = m_Window->Need("Title/VisitIcon");
  UserData::Get()->SetEventServiceTimeObj(m_MainQuest->stage_id, icon, icon->Need<Label>("txt_time"));
}

bool QuestDetail::IsConcert() const {
  return m_MainQuestArea->area_type == AreaType::CONCERT;
}

bool QuestDetail::IsEventConcert() const {
  return IsConcert() && m_MainQuest->type == QuestType::Event;
}

// --- The order of the screens ---

Step QuestDetail::Drive() {
  co_await FetchQuestData();
  if (!FindNode()) {
    m_CloseFunc();
    co_return;
  }
  TemporaryData& run = *TemporaryData::Get();
  UserData::Get()->m_SelectQuest = QuestID();
  SelectEventRun();
  run.m_SelectQuestBgm = m_MainQuestArea->bgm;
  run.m_UseSkipTicket = 0;
  run.m_QuestStartLpRate = LpRate();

  if (co_await (IsConcert() ? PrepareConcertStep() : PrepareBattleStep())) co_await PerformStep();
  run.ResetSupportUser();  // or the guest would count wherever a deck is shown
}

bool QuestDetail::FindNode() {
  const UserData& user = *UserData::Get();
  const Row<MMainQuest::One> stage = Stages().Get(user.m_SelectStage);
  const bool isPickup = stage && stage->type == QuestType::Local && user.IsPickupStage();
  m_MainQuestArea = Nodes().GetStageArea(user.m_SelectStage, user.m_SelectArea, isPickup);
  if (!stage || !m_MainQuestArea) {
    LogWarning("No table knows the node {0} of stage {1}", user.m_SelectArea, user.m_SelectStage);
    return false;
  }
  m_MainQuest = stage;
  m_MainQuestBgm = MasterData::Find(&MasterData::mMainQuestBgm, m_MainQuestArea->bgm);
  return true;
}

// An event's hub has selected the run. Who comes from an item's list of nodes may have seen no hub, or
// another.
void QuestDetail::SelectEventRun() const {
  int& selected = TemporaryData::Get()->m_SelectEventSchedule;
  const MEventSchedule& runs = OrEmpty(MasterData::Get()->mEventSchedule);
  const auto run = runs.Get(selected);
  if (run && run->event_id == m_MainQuest->event_id) return;
  const auto open = runs.GetOpenRun(m_MainQuest->event_id, Util::JapaneseDate());
  selected = open ? open->schedule_id : 0;
}

StepOf<bool> QuestDetail::PrepareBattleStep() {
  using Result = FormationEdit::Result;
  co_await ForceSetSupportUser(QuestID());
  do {
    if (!co_await DetailStep()) co_return false;
    co_await FormationEditStep();
    if (m_CommonStatus > 0) co_return false;
  } while (m_QuestStartResult == Result::CANCEL);

  if (m_QuestStartResult == Result::EVENT_END) m_QuestResult = QuestResult::EVENT_END;
  if (m_QuestStartResult == Result::SKIP) co_await SkipStep();
  co_return m_QuestStartResult == Result::START;
}

StepOf<bool> QuestDetail::PrepareConcertStep() {
  while (m_CommonStatus < 1 && m_QuestResult != QuestResult::EVENT_END) {
    co_await FormationEditStep();
    if (m_CommonStatus > 0 || m_QuestStartResult != FormationEdit::Result::START) break;
    if (co_await DetailStep()) co_return true;
  }
  co_return false;
}

Step QuestDetail::FormationEditStep() {
  SetActiveThisScene(false);
  m_BlurCamera->SetEnabled(false);
  const Ref<FormationEdit> editor = CreateSubScene<FormationEdit>();
  editor->SetQuest(m_MainQuestArea, bItemQuest && !IsConcert());
  if (IsConcert()) editor->SetCloseFunc(m_CloseFunc);
  co_await editor->Drive();
  m_QuestStartResult = editor->m_Result;
  if (editor->m_CommonStatus > 0) m_CommonStatus = editor->m_CommonStatus;
  ReleaseSubScene(editor);
  m_BlurCamera->SetEnabled(true);
}

Step QuestDetail::PerformStep() {
  SetActiveThisScene(false);
  if (co_await CampaignChangeStep()) co_return;
  m_StartFunc();
  RememberPlace();
  co_await BattleStep();
  if (m_CommonStatus < 1 && m_QuestResult == QuestResult::CANCEL) m_QuestResult = QuestResult::NORMAL;
}

Step QuestDetail::BattleStep() {
  m_BlurCamera->SetEnabled(false);
  if (IsConcert()) {
    const std::shared_ptr<ConcertDeck> deck = UserData::Get()->GetConcertDeck();
    const ConcertDeck whole = std::exchange(*deck, deck->Seated(ConcertSeats()));
    const Ref<Concert> concert = CreateSubScene<Concert>();
    co_await concert->Drive();
    *deck = whole;
    if (concert->m_Result == Concert::Result::EVENT_END) m_QuestResult = QuestResult::EVENT_END;
    ReleaseSubScene(concert);
  } else {
    const Ref<Battle> battle = CreateSubScene<Battle>();
    // Header and footer lie behind the stage, which lets some touches through.
    const bool tookTaps = m_Common && std::exchange(m_Common->isButtonActive, false);
    co_await battle->Drive();
    if (m_Common) m_Common->isButtonActive = tookTaps;
    const bool hasEventEnded = battle->m_Result == Battle::Result::EVENT_END;
    const bool wantsMore = battle->m_EndStatus == Battle::EndStatus::RETRY;
    const int status = battle->m_Status;
    ReleaseSubScene(battle);
    if (hasEventEnded) {
      m_QuestResult = QuestResult::EVENT_END;
    } else if (status > 0) {
      m_CommonStatus = status;
    } else {
      Sound::Get()->PlayBgm(m_MainQuest->type == QuestType::Local ? Sound::Address::QUEST_1
                                                                  : m_MainQuest->bgm);
      if (wantsMore) m_QuestResult = QuestResult::RETRY;
    }
  }
}

Step QuestDetail::SkipStep() {
  const Ref<QuestSkip> skip = CreateSubScene<QuestSkip>();
  skip->SetCloseFunc(m_CloseFunc);
  co_await skip->Drive();
  m_CommonStatus = skip->m_CommonStatus;
  m_QuestResult = skip->m_Result == QuestSkip::Result::RETRY ? QuestResult::RETRY : QuestResult::NORMAL;
  ReleaseSubScene(skip);
  TemporaryData::Get()->m_UseSkipTicket = 0;
  TemporaryData::Get()->m_QuestSkipReward->Reset();
  RememberPlace();
}

void QuestDetail::RememberPlace() const {
  if (m_MainQuest->type != QuestType::Main) return;
  UserData& user = *UserData::Get();
  user.m_LastStage = user.m_SelectStage;
  user.m_LastArea = user.m_SelectArea;
}

// --- The guest ---

Step QuestDetail::ForceSetSupportUser(int quest_id) {
  TemporaryData::Get()->ResetSupportUser();
  co_await TemporaryData::Get()->SetQuestSupporters(quest_id, {});
  SetDefaultRecommendUser();
}

void QuestDetail::SetDefaultRecommendUser() {
  if (!CheckRecommendEvent()) RecommendGuest(0);
}

bool QuestDetail::CheckRecommendEvent() {
  const auto schedule = TemporaryData::Get()->SelectedEventRun();
  const bool byEvent = UserData::Get()->config.guest_recommend_event && schedule &&
                       schedule->event_id == m_MainQuest->event_id && schedule->IsOpen(Util::JapaneseDate());
  if (byEvent) RecommendGuest(m_MainQuest->event_id);
  return byEvent;
}

void QuestDetail::RecommendGuest(int event_id) {
  DeckConditions music;
  music.SetMusic(m_MainQuestBgm);
  TemporaryData::Get()->RecommendSupportUser(UserData::RecommendType::All, music.attr, music.boost, event_id,
                                             m_MainQuest->type, m_MainQuest->stage_id,
                                             m_MainQuest->campaign_id);
}

StepOf<bool> QuestDetail::SupportSelectStep() {
  const Ref<SupportUserList> list = CreateSubScene<SupportUserList>();
  co_await list->Drive();
  const bool isChosen = list->m_Result == SupportUserList::Result::SELECT;
  ReleaseSubScene(list);
  co_return isChosen;
}

// --- A fare that changes while the player prepares ---

int QuestDetail::LpRate() const {
  return TemporaryData::Get()->m_LiveLpCampaignRate(m_MainQuest->type, m_MainQuest->stage_id, QuestID());
}

StepOf<bool> QuestDetail::CampaignChangeStep() {
  if (LpRate() == TemporaryData::Get()->m_QuestStartLpRate) co_return false;
  co_await FadeIn();
  co_await CampaignStatusChangeErrorStep();
  co_await FadeOut();
  m_QuestResult = QuestResult::EVENT_END;
  co_return true;
}

}  // namespace game
