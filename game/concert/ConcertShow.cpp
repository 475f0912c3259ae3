// The frame of a concert's show, and the four ways out of it: the button, the back key, the script's own
// skip, and a tap while the music ends.
#include "engine/audio/SoundOutput.h"
#include "game/concert/Concert.h"
#include "game/event/data/MEventSchedule.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/story/StorySubEvent.h"
#include "game/story/script/ConditionData.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr bool STOPPABLE = true, STEADY = false;

}  // namespace

Step Concert::ConcertStep() {
  constexpr float BEFORE_BOW = 1.5f, INSTEAD_OF_SKILLS = 3, BEFORE_LAST_BOW = 1;
  if (!m_EnableSkip()) co_await PrepareScript();
  co_await LoadStage();
  co_await OpenStage();
  co_await WaitUnlessSkipped(BEFORE_BOW, STOPPABLE);
  co_await AllCharaBow(IsPerformanceOnly());
  co_await (IsPerformanceOnly() ? WaitUnlessSkipped(INSTEAD_OF_SKILLS, STEADY) : ConcertSkillStep());
  co_await TakeUpInstruments();
  if (!m_Skip) co_await StartMusic();
  if (!m_Skip && StorySubEventScript) co_await RunScript();
  co_await WaitMusicEnd();

  StopMotionGrap();
  if (m_IsResultSkipCancel) m_Skip = false;
  if (m_Skip) co_return;
  co_await WaitForSeconds(BEFORE_LAST_BOW, STOPPABLE);
  co_await AllCharaBow(false);
}

// --- Behind the cover ---

// A revival and a hard twin speak of the stage that they repeat.
int Concert::ScriptStage() const {
  int event_id = Tutorial::SealDualRevivalEvent() ? 0 : m_MainQuest->revival_event_id;
  const auto run = MasterData::Find(&MasterData::mEventSchedule, m_MainQuest->event_id);
  if (event_id < 1 && run) event_id = run->revival_id;
  const auto revived = event_id > 0 ? Stages().GetFromEvent(event_id) : nullptr;
  const MMainQuestOne& stage = revived ? *revived : *m_MainQuest;
  return stage.hard_base_stage > 0 ? stage.hard_base_stage : stage.stage_id;
}

Step Concert::PrepareScript() {
  SubEvent::Arguments args{"0", "0", "0", "0", "0"};
  if (m_IsEvent()) {
    SetMotionGrapCard();
    for (std::size_t i = 0; i < m_MotionGrapCardIDs.size(); ++i)
      args[i] = std::to_string(m_MotionGrapCardIDs[i]);
    args[ConcertRules::CUTIN_CARDS] = std::to_string(ScriptStage());
  }
  StorySubEventScript = CreateSubScene<StorySubEvent>();
  StorySubEventScript->SetStory(m_ConcertMain->script_type, m_ConcertMain->script, args,
                                {.isStopBgm = false});
  StorySubEventScript->SetConcertFunc(
      [this] { StartMF(); }, [this] { EndMF(); }, [this] { PlayMotion(); }, [this] { StopMotion(); },
      [this](int card_id) { PlayMotionGrap(card_id); }, m_IsClearQuest || m_IsDebugMode);
  return StorySubEventScript->BeforeConnect(true, false);
}

// Nothing is left to load while the music plays.
Step Concert::LoadStage() {
  constexpr float SETTLE = 0.1f;
  LoadBg();
  LoadSound();
  if (HasBowCast()) {
    CreateBowChara();
  } else {
    CreateConcertChara();
    if (!m_EnableSkip()) LoadMotionGrap();
    co_await WaitLoads();
    ShowConductor(false);
  }
  if (IsRated()) {
    PreConcertSkill();
    CheckResult();
  }
  co_await GetComment();
  co_await Sound::Get()->LoadWait();
  co_await WaitLoads();
  co_await Seconds(SETTLE);
}

// --- The show ---

Step Concert::OpenStage() {
  constexpr float MUSIC_FADE = 1;
  StartRoutine(Sound::Get()->FadeOutBgm(MUSIC_FADE));
  Need<Canvas>("UICanvas")->SetEnabled(true);
  if (m_IsClearQuest) {
    m_SkipButton->GetNode()->SetActive(true);
    m_SkipButton->SetOnClick([this] { Skip(); });
    m_BackKeyWatcher = StartRoutine(SkipButtonCoroutine());
  }
  return Root::Get()->FadeIn();
}

Step Concert::TakeUpInstruments() {
  constexpr float AFTER_CHANGE = 3, WITHOUT_CHANGE = 1;
  if (HasBowCast()) {
    co_await MiniCharaChange();
    co_await WaitUnlessSkipped(AFTER_CHANGE, STEADY);
  } else if (!m_Skip) {
    ShowConductor(true);
    SetInstrumentMotion(false);
    co_await WaitUnlessSkipped(WITHOUT_CHANGE, STOPPABLE);
  }
}

// The conductor gives a beat in advance.
Step Concert::StartMusic() {
  constexpr float UPBEAT = 1, BEFORE_SCRIPT = 2;
  m_MusicStart = sound::Now() + UPBEAT;
  if (!m_ConcertMain->bgm.empty()) Sound::Get()->PlayBgmScheduled(m_ConcertMain->bgm, m_MusicStart, false);
  Conduct();
  co_await WaitUnlessSkipped(UPBEAT, STEADY);
  SetInstrumentMotion(true);
  co_await WaitUnlessSkipped(BEFORE_SCRIPT, STOPPABLE);
}

Step Concert::RunScript() {
  m_SkipButton->GetNode()->SetActive(false);
  m_BackKeyWatcher.Stop();
  co_await StorySubEventScript->Drive();
  m_Skip = StorySubEventScript->conditionData_->isSkipFlag_;
  ReleaseSubScene(std::exchange(StorySubEventScript, nullptr));
  if (m_Skip) {
    ReleaseMotionGrap();
    StopMF();
  }
  Root::Get()->FadeActive(false);
}

Step Concert::WaitMusicEnd() {
  constexpr float WITHOUT_MUSIC = 3, REST = 2;
  const auto fadeOut = [this] {
    m_Skip = true;
    StartRoutine(Sound::Get()->FadeOutBgm(Sound::FADEOUT_BGM));
  };
  if (m_Skip) {
    fadeOut();
  } else {
    OfferTap(fadeOut);
    if (m_ConcertMain->bgm.empty()) co_await WaitForSeconds(WITHOUT_MUSIC, STOPPABLE);
    while (!m_Skip && !m_ConcertMain->bgm.empty() && Sound::Get()->IsPlayingBgm(m_ConcertMain->bgm))
      co_await NextFrame();
    OfferTap({});
    m_SkipButton->GetNode()->SetActive(false);
    if (!m_Skip) PlaySe(Se::CONCERT_REST);
  }
  StopMotion();
  co_await WaitUnlessSkipped(REST, STOPPABLE);
  ShowConductor(false);
  SetAllCharaIdle();
}

// --- Skipping ---

void Concert::Skip() {
  m_Skip = true;
  m_SkipButton->GetNode()->SetActive(false);
  if (!StorySubEventScript) return;
  StorySubEventScript->Releasesubevent();
  ReleaseSubScene(std::exchange(StorySubEventScript, nullptr));
}

Step Concert::SkipButtonCoroutine() {
  co_await Until([] { return Util::IsPressEscape(); });
  Skip();
}

// Anywhere on the screen; an empty handler ends the offer.
void Concert::OfferTap(SimpleFunc onTap) {
  m_SkipBackButton->GetNode()->SetActive(static_cast<bool>(onTap));
  m_SkipBackButton->SetOnClick(std::move(onTap));
}

}  // namespace game
