/*
 * Supplies the parts from which a result screen is put together: setup, the portrait with its
 * voice and text, the opening, waits that a tap can end, and event dialogs. SetUp finds the nodes
 * and leaves the cameras off, SetQuest stores the outcome, and a derived Drive then calls
 * WaitForWU, InitOpening and InitStep in that order before its pages. The steps share
 * m_ResultSkip, which the back button sets and which InitStep clears once loading is over. The
 * portrait is updated after each frame only while m_IsLoadEndWU is true.
 */
#include "game/concert/result/ResultScreen.h"

#include "engine/base/Clock.h"
#include "engine/particles/ParticleSystem.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/event/EventRewardDialog.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/util/DebugFlag.h"
#include "game/util/Maths.h"
#include "game/util/ScreenPoints.h"

namespace game {

void ResultScreen::ObjectList::Play() const {
  for (const Ref<Node>& obj : m_List) {
    for (const auto& particles : obj->GetAllBelow<ParticleSystem>()) particles->Play(false);
  }
}

void ResultScreen::ObjectList::Stop() const {
  for (const Ref<Node>& obj : m_List) {
    for (const auto& particles : obj->GetAllBelow<ParticleSystem>()) particles->Stop(false);
  }
}

void ResultScreen::ObjectList::Release() {
  // The list is emptied before the objects are destroyed, so a second call finds nothing to do and
  // a repeated page starts with an empty list.
  for (const Ref<Node>& obj : std::exchange(m_List, {})) Destroy(obj);
}

ResultScreen::ResultScreen() = default;
ResultScreen::~ResultScreen() = default;

void ResultScreen::Describe(Description& description) {
  description.Field("ranks", &ResultScreen::r_RankSpine);
  description.Field("topRankLoop", &ResultScreen::r_RankSSSLoopSpine);
  description.Field("styleRank", &ResultScreen::r_StyleRankSpine);
  description.Field("effectB", &ResultScreen::r_Rank_B_Effect);
  description.Field("effectS", &ResultScreen::r_Rank_S_Effect);
  description.Field("effectSSS", &ResultScreen::r_Rank_SSS_Effect);
}

void ResultScreen::SetUp() {
  RaiseCameras();
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_EffectCamera2 = Need<Camera>("Camera/EffectCamera2");
  // Nothing is drawn by these cameras until InitOpening switches them on, when the portrait has
  // been loaded.
  Need("Camera")->SetActive(false);
  m_InitAnims = {Need<Animator>("BgCanvas/Init"), Need<Animator>("CharaCanvas/Init"),
                 Need<Animator>("UICanvas/Init")};
  m_Page1Anim = Need<Animator>("UICanvas/Page1");
  m_Page1Anim2 = Need<Animator>("UICanvas2/Page1");
  m_Page1NextButton = m_Page1Anim->Need<UIOCommonButton>("NextButton");
  m_RankSpineParentObj = m_Page1Anim2->Need("Score/SpineParent");
  m_EffectParent = Need("Effect");
  m_CharaWU = std::make_unique<StoryCharacter>();
  m_CharaWU->SetGameObject(OwnLoader(), Need("CharaCanvas/Init/NewStoryChara"));
  Need("DebugBgCanvas")->SetActive(IsResultCheck());
}

void ResultScreen::Release() {
  SubScene::Release();
  if (m_CharaWU) m_CharaWU->Release();
}

void ResultScreen::OnAfterFrame() {
  SubScene::OnAfterFrame();
  if (m_IsLoadEndWU) m_CharaWU->Update();
}

void ResultScreen::SetQuest(int questID, QuestReward& reward, int rank, std::array<int, STYLES> styleRanks) {
  m_QuestID = questID;
  m_MainQuestArea = Nodes().Get(questID);
  // An empty area stands in for an unknown quest, because InitMissions reads its missions without
  // checking the pointer.
  if (!m_MainQuestArea) m_MainQuestArea = std::make_shared<MMainQuestAreaOne>();
  m_Reward = &reward;
  // The rank serves as an index into r_RankSpine, so it is kept between C and SSS here.
  m_ResultRank = std::clamp(rank, ScoreRank::C, ScoreRank::SSS);
  m_StyleRanks = styleRanks;
  m_PrevMission = reward.m_PrevMission;
  m_ClearMission = reward.m_ClearMission;
}

bool ResultScreen::IsResultCheck() {
  return DebugFlag::Value(DebugFlag::Type::RESULT_CHECK);
}

// --- The best player ---

int ResultScreen::MVPCharaID() const {
  // 0 stands for no card, and the lookups by character then run with that ID.
  return m_MVPCard ? m_MVPCard->chara_id() : 0;
}

void ResultScreen::LoadWU() {
  StartRoutine(LoadWUAsync(m_Page1Voice));
}

// The voice comes by value because the routine outlives the call that starts it. A picture is
// fetched only when the face changes: from -1 to 3 loads with a time of 0, 3 again loads nothing,
// and 3 to 5 loads with 1. Without a voice the face is 0, which still differs from the initial -1.
Step ResultScreen::LoadWUAsync(Voice voice) {
  m_IsLoadEndWU = false;
  const int face = voice ? voice->face_id : 0;
  const int before = std::exchange(m_LastFaceID, face);
  if (face != before) {
    const std::string id = StoryCharacter::GetWuID(StoryCharacter::FACE_TYPE_WU, MVPCharaID(), 0, face, 0);
    co_await m_CharaWU->LoadWU(id, before < 0 ? 0.0f : 1.0f);
  }
  m_IsLoadEndWU = true;
}

Step ResultScreen::WaitForWU() {
  // A negative face means that no load has been started yet. If LoadWU was called earlier, this
  // just waits for it to finish.
  if (m_LastFaceID < 0) LoadWU();
  co_await Until([this] { return m_IsLoadEndWU; });
}

void ResultScreen::LoadVoice(const Voice& voice) {
  if (voice) Sound::Get()->LoadVoice(OwnLoader(), voice->address());
}

void ResultScreen::ShowTalk(const Voice& voice) {
  Need<Label>("UICanvas/Init/Chara/Talk/Text")->SetText(voice ? voice->ReplaceText() : "");
}

// Without a voice the text already on screen stays. The audio source is asked for after PlayVoice,
// so that the portrait gets the one now in use.
void ResultScreen::Speak(const Voice& voice) {
  if (!voice) return;
  ShowTalk(voice);
  Sound::Get()->PlayVoice(voice->address());
  m_CharaWU->SetVoice(Sound::Get()->GetVoiceAudioSource(0));
}

// --- The opening ---

void ResultScreen::InitOpening(Node* backButton) {
  Need("Camera")->SetActive(true);
  for (const Ref<Animator>& anim :
       {m_InitAnims[0], m_InitAnims[1], m_InitAnims[2], m_Page1Anim, m_Page1Anim2})
    anim->Play("Default", 0);
  backButton->Get<UIOCommonButton>()->SetOnClick([this] { m_ResultSkip = true; });

  const auto chara = MasterData::Find(&MasterData::mChara, MVPCharaID());
  Need<Label>("UICanvas/Init/Chara/Talk/Name")->SetText(chara ? chara->name : "");
  ShowTalk(m_Page1Voice);
  LoadVoice(m_Page1Voice);
  // These loads are awaited in InitStep. RankSound depends on m_ResultRank, so SetQuest must have
  // run; a rank picked later in the debug panel is covered by LoadAndPlaySe.
  Sound::Get()->LoadSe(OwnLoader(), RankSound());
  Sound::Get()->LoadSe(OwnLoader(), Se::GET);
}

Step ResultScreen::InitStep() {
  m_CharaWU->SetColorFront(1, 1, 1, 0);
  co_await Until([this] { return !m_Reserve.Any(); });
  co_await Sound::Get()->LoadWait();
  // Taps made during loading are dropped, so they do not cut the opening short.
  m_ResultSkip = false;
  for (const Ref<Animator>& anim : m_InitAnims) anim->Play("Play", 0);
  Routine back = StartRoutine(UpdateBack());
  co_await PlayThrough(m_InitAnims);
  co_await back;  // it must see a tap before the first page forgets it
}

// The backdrop slides in from the right, then the best player appears.
Step ResultScreen::UpdateBack() {
  constexpr float SLIDE_TIME = 0.25f, FADE_TIME = 0.5f;
  const Ref<Node> back = Need("BgCanvas/Init/Back");
  // Dividing by the scale makes the backdrop fill the screen after scaling: at a scale of 2 it is
  // half of SCREEN_WIDTH in its own units.
  const float width = Util::SCREEN_WIDTH / Util::ScreenScaleNormalize().x;
  back->SetWidth(width);
  Util::SetObjectScaleScreenRaito(*m_EffectParent);
  for (float time = 0; time < SLIDE_TIME && !m_ResultSkip; time += clock::FrameSeconds()) {
    // Halfway through, at 0.125 seconds, the backdrop stands at minus half its width.
    back->SetAnchoredX(-time * width / SLIDE_TIME);
    co_await NextFrame();
  }
  // The loop stops short of the full distance, or anywhere after a tap, so the end position is set
  // outright. The same holds for the alpha after the second loop.
  back->SetAnchoredX(-width);
  for (float time = 0; time < FADE_TIME && !m_ResultSkip; time += clock::FrameSeconds()) {
    m_CharaWU->SetColorFront(1, 1, 1, time / FADE_TIME);
    co_await NextFrame();
  }
  m_CharaWU->SetColorFront(1, 1, 1, 1);
}

// --- Waits ---

Step ResultScreen::WaitUnlessSkipped(float sec) {
  while (!m_ResultSkip && (sec -= clock::FrameSeconds()) > 0) co_await NextFrame();
}

// Needs at least one animator, as the first one decides when the wait is over. A frame passes
// before it is asked, which gives the Play just issued time to take effect. After a tap all of
// them jump to their end.
Step ResultScreen::PlayThrough(std::vector<Ref<Animator>> anims) {
  do {
    co_await NextFrame();
  } while (!m_ResultSkip && !anims.front()->HasEnded());
  if (!m_ResultSkip) co_return;
  for (const Ref<Animator>& anim : anims) anim->Play("Play", 1);
}

// --- What an event adds ---

int ResultScreen::SelectedEvent() {
  const auto run = TemporaryData::Get()->SelectedEventRun();
  return run ? run->event_id : 0;
}

// The function is taken by value, so it stays alive inside the step when EventPointRewardStep
// returns that step to its caller. It fills the dialog before the dialog is driven.
Step ResultScreen::EventDialogStep(std::function<void(EventRewardDialog&)> prepare) {
  const Ref<EventRewardDialog> dialog = CreateSubScene<EventRewardDialog>();
  prepare(*dialog);
  co_await DriveSubScene(dialog);
}

Step ResultScreen::EventPointRewardStep() {
  // An empty step lets callers await this without checking for rewards first.
  if (m_Reward->m_EventReward.empty()) return {};
  return EventDialogStep(
      [this](EventRewardDialog& dialog) { dialog.SetEventReward(SelectedEvent(), *m_Reward); });
}

}  // namespace game
