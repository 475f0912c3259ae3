/*
 * Plays a tapped node and carries the map on from there. SelectAreaStep sends a one-time node to
 * OnceQuestStep and others to QuestDetailStep, which shows the detail screen, reads its result and
 * passes a played node to AfterPlayStep. A first clear rebuilds the belt, plays the closing story
 * and, at the last node, goes through StageClear into the next stage. The clear state is read
 * before playing and compared afterwards. m_IsRetry runs through it all: it keeps the panels
 * hidden and selects the same node again.
 */
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/ConcertDeck.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/ScoreRank.h"
#include "game/quest/detail/QuestDetail.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/server/DBConnect.h"
#include "game/story/select/StoryUnlock.h"
#include "game/ui/BandText.h"

namespace game {
namespace {

constexpr char NOTICE[] = "公告";

bool IsFirstRun() {
  return Tutorial::IsBefore(Tutorial::Step::END);
}

bool IsUnreadMainStory(int story_id) {
  // An id below 1 stands for no story and so is never unread.
  return story_id >= 1 && !UserData::Get()->IsReadStory(StoryType::MAIN, story_id);
}

}  // namespace

// --- A node is tapped ---

StepOf<MainQuestTop::AfterExec> MainQuestTop::SelectAreaStep() {
  UserData& user = *UserData::Get();
  const Area node = Nodes().GetStageArea(user.m_SelectStage, m_SelectArea, false);
  if (!node) co_return AfterExec::GO_ON;
  // On a retry the node was chosen by the program, so there is no tap to answer with a sound.
  if (!m_IsRetry) PlaySe(Se::CATEGORY_OK);
  const float deceleration = m_ScrollRect->Deceleration();
  // Stops the belt from gliding on under the detail screen; the old value is put back once the
  // node is done.
  m_ScrollRect->SetDeceleration(0);
  bool hasEventEnded = false;
  if (node->is_one_time) {
    co_await OnceQuestStep(node->quest_id);
  } else {
    // Set for ordinary nodes only, since QuestDetailStep reads its node from here; a one-time node
    // leaves the user's selected area as it was.
    user.m_SelectArea = m_SelectArea;
    co_await QuestDetailStep([&hasEventEnded] { hasEventEnded = true; });
  }
  m_ScrollRect->SetDeceleration(deceleration);

  if (hasEventEnded || m_CommonStatus >= 1) user.EventServiceTimeNavigationOff();
  if (hasEventEnded) {
    m_Result = Result::EVENT_END;
    co_return AfterExec::END;
  }
  co_return m_IsRetry && !node->is_one_time ? AfterExec::GO_ON : AfterExec::CHECK_LABEL;
}

Step MainQuestTop::QuestDetailStep(SimpleFunc eventEndFunc) {
  using QuestResult = QuestDetail::QuestResult;
  constexpr float RATE = 4;
  const UserData& user = *UserData::Get();
  const Area node = Nodes().GetStageArea(user.m_SelectStage, user.m_SelectArea, false);
  // Has to be read now: after the detail screen the clear map may already hold this quest, and a
  // first clear could no longer be told apart.
  const bool wasCleared = user.IsClearMap(node->quest_id);
  if (IsFirstRun()) {
    co_await QuestStartStory(node->quest_id);
  } else if (IsUnreadMainStory(node->start_story)) {
    co_await CheckStoryStep(StoryType::MAIN, node->start_story, true);
  }
  if (m_MainQuest->event_id < 1) UpdateInfo(node->stage_id, node->area_id);

  const Ref<QuestDetail> detail = CreateSubScene<QuestDetail>();
  // On a retry the panels are still hidden from the round before, so there is nothing to fade.
  if (m_BeltCanvasGroup->Alpha() == 1) StartRoutine(FadePanelsOut(RATE));
  detail->m_CloseFunc = [this] { StartRoutine(FadePanelsIn(RATE)); };
  co_await detail->Drive();
  const FormationEdit::Result start = detail->m_QuestStartResult;
  const QuestResult result = detail->m_QuestResult;
  // The results are copied out before the detail screen is released.
  m_CommonStatus = detail->m_CommonStatus;
  ReleaseSubScene(detail);
  co_await UpdateConnect();
  UpdateCampaign();
  if (m_CommonStatus >= 1) co_return;

  m_IsRetry = result == QuestResult::RETRY;
  // A retry queues the same node as the next action; otherwise anything queued is dropped.
  m_NextMainExec = m_IsRetry ? MainExec::SELECT_AREA : MainExec::NONE;
  if (result == QuestResult::EVENT_END) eventEndFunc();
  if (result != QuestResult::NORMAL && result != QuestResult::RETRY) co_return;
  // START means that it was really performed. SKIP also counts as played, but there the music,
  // panels and title need no restoring.
  const bool wasPerformed = start == FormationEdit::Result::START;
  co_await AfterPlayStep(node, wasCleared, wasPerformed);
  if (!m_IsRetry && (wasPerformed || start == FormationEdit::Result::SKIP)) co_await AskForReviewAfterQuest();
}

// --- It has been played ---

Step MainQuestTop::AfterPlayStep(Area node, bool wasCleared, bool wasPerformed) {
  if (wasPerformed) {
    Sound::Get()->PlayBgm(m_MainQuest->bgm);
    if (!m_IsRetry) SetPanelsAlpha(1);
    SetTitle();
  }
  UpdateEvent();
  if (!wasCleared && UserData::Get()->IsClearMap(node->quest_id)) {
    co_await ShowReleasedNode(node);
    // In the first run the guide decides what comes next, so closing stories and the move to
    // another stage are left to it.
    if (IsFirstRun()) co_return;
    co_await AfterFirstClear(node);
  } else {
    UpdateFanRate(node->quest_id);
    UpdateStageFanRate();
    if (IsExistWalk()) UpdateWalkData();
    // With StoryUnlock's keep status the fade is left out here, and the unlock dialog below
    // follows directly.
    if (wasPerformed && !StoryUnlock::IsKeepStatus()) co_await Root::Get()->FadeIn();
  }
  co_await StoryUnlockDialog();
}

Step MainQuestTop::ShowReleasedNode(Area node) {
  DebugOpenStories(node->quest_id);
  SelectNextArea(true);
  // SelectNextArea may have changed the user's area, so it is read afresh instead of taken from
  // the node just played.
  UpdateInfo(node->stage_id, UserData::Get()->m_SelectArea);
  co_await CreateMapPoint();
  if (StoryUnlock::IsKeepStatus()) {
    ShowBeltAtOnce();
    co_await StoryUnlockDialog();
  } else if (node == m_MainQuestAreaList.back() || m_IsRetry) {
    PlayOnAllPoints("Default");
    co_await Root::Get()->FadeIn();
    m_BeltCanvasGroup->SetCatchesTouches(true);
  } else {
    co_await Root::Get()->FadeIn();
    co_await MapPointAnim();
  }
}

Step MainQuestTop::AfterFirstClear(Area node) {
  if (IsUnreadMainStory(node->end_story)) co_await CheckStoryStep(StoryType::MAIN, node->end_story, true);
  if (node == m_MainQuestAreaList.back()) {
    // Having cleared quest 120, this looks up 121: a row that exists but is not yet implemented
    // brings the notice, while no row at all brings nothing.
    co_await StageClear();
  } else if (const Area next = Nodes().Get(node->quest_id + 1); next && !next->IsImplementation()) {
    co_await Seconds(PAUSE);
    co_await LastQuestInDeliveryStep();
  }
}

// It is over with the tap. The screen stays covered for the stories that it opens.
Step MainQuestTop::OnceQuestStep(int quest_id) {
  constexpr int FIRST_CONCERT_DECK = 51;
  UserData& user = *UserData::Get();
  DBConnect* connect = DBConnect::Get();
  m_CoverObj->SetActive(true);
  co_await Root::Get()->FadeOut();

  const ConcertDeckList& decks = *user.m_ConcertDecks;
  // The decks are numbered from 51 for the server: active index 0 is sent as 51, and index 2 as
  // 53.
  const JSON2Object start = co_await Checked(
      connect->StartConcert(quest_id, decks.m_Deck, decks.m_ActiveIndex + FIRST_CONCERT_DECK, 1, false));
  // Has to precede ClearMap below, after which the quest would no longer count as new.
  if (!user.IsClearMap(quest_id)) DebugOpenStories(quest_id);
  user.SaveTempAvatarDeckInfo();
  user.SaveAvatarForceCancelFlags();

  const JSON2Object finish = co_await Checked(
      connect->FinishQuest(quest_id, start.getInt("key"), true, 0, 0, 0, false, ScoreRank::B, nullptr));
  user.FinishQuestDB(quest_id, finish);
  user.ClearMap(quest_id, 0, ScoreRank::B);
  SendAchievement(finish, false);
  co_await CreateMapPoint();
  ShowBeltAtOnce();
}

// --- The end of a stage ---

Step MainQuestTop::StageClear() {
  constexpr float BAND_TIME = 2.5f;
  m_CoverObj->SetActive(true);
  BandText::CreatePlay(m_BandRect, Format("{0}通關", m_MainQuest->clear_name));
  co_await Seconds(BAND_TIME);
  m_CoverObj->SetActive(false);
  // A hard twin ends here, so clearing one never leads on to another stage by itself.
  if (m_MainQuest->hard_base_stage > 0) co_return;

  const Row<MMainQuest::One> twin = Stages().Get(Stages().ChangeHardStage(m_MainQuest->stage_id));
  if (IsEventStage() && twin && !twin->hard_release_flag) {
    co_await Seconds(PAUSE);
    co_await SimpleDialogStep(
        DialogText(NOTICE, Lines{Format("{0}的", STR_TABLE::QUEST_TXT_EVENT_QUEST()), "HARD模式已解放。"}));
  }
  if (IsFirstRun()) co_return;
  co_await HardModeHowToStep();
  co_await NextStageStep();
}

Step MainQuestTop::NextStageStep() {
  UserData& user = *UserData::Get();
  const Row<MMainQuest::One> next = Stages().Get(m_MainQuest->stage_id + 1);
  // A next stage counts only if it has a first area and both are implemented; otherwise the player
  // stays on this map.
  const Area first = next ? Nodes().GetStageArea(next->stage_id, 1, false) : nullptr;
  if (!first || !next->IsImplementation() || !first->IsImplementation()) co_return;
  // The ids of different events follow one another too.
  if (next->event_id != m_MainQuest->event_id) co_return;
  co_await CheckMapAsset(next->stage_id, {});

  m_IsRetry = false;  // the node to be played again is not on the new map
  m_NextMainExec = MainExec::NONE;
  user.m_SelectStage = next->stage_id;
  user.m_SelectArea = 1;
  SetMap();
  SetTitle();
  co_await UpdateConnect();
  UpdateCampaign();
  // The picture still on show has to be copied behind before LoadQuestAsset brings in the new one.
  m_BgImageBack->SetTexture(m_BgImage->GetTexture());
  co_await LoadQuestAsset();
  co_await ShowNewStage();
  if (next->start_story >= 1 && !IsUnreadMainStory(next->start_story)) {
    co_await Seconds(PAUSE);
    co_await CheckStoryStep(StoryType::MAIN, next->start_story, true);
  }
  co_await ReadEventStoryIfUnread();
}

Step MainQuestTop::LastQuestInDeliveryStep() {
  return SimpleDialogStep(
      DialogText(NOTICE, Lines{"目前開放的故事到此。", "後續的故事，敬請期待今後的發布。"}));
}

}  // namespace game
