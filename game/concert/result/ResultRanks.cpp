// The ranks on the first page of a result, and the stamps of the missions.
#include "game/concert/result/ResultScreen.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/ui/ImageControl.h"

namespace game {
namespace {

// Seconds. The letter lands on the rank's figure with its sound.
constexpr float BEFORE_RANK = 0.6f, UNTIL_LETTER = 0.4f, AFTER_RANK = 1.15f, BETWEEN_STYLES = 0.33f;
constexpr float BETWEEN_STAMPS = 0.2f;
// Mission i plays on channel 2 + i, so stamps that start 0.2 seconds apart do not share a channel.
constexpr int FIRST_STAMP_CHANNEL = 2;

}  // namespace

void ResultScreen::StartPage1() {
  constexpr float FIELD_OF_VIEW = 60;
  m_EffectCamera2->SetPerspective(true);
  m_EffectCamera2->SetFieldOfView(FIELD_OF_VIEW);
  Speak(m_Page1Voice);
  // A tap that skipped the opening must not skip the page too, so the flag starts afresh here.
  m_ResultSkip = false;
  m_DebugRank = 0;
  ShowDebugPanel(false);
  m_Page1Anim->Play("Play", 0);
  m_Page1Anim2->Play("Play", 0);
}

// Holds are not counted: one release sets both animators running, however many holds came before
// it.
void ResultScreen::HoldPage1(bool isHeld) {
  m_Page1Anim->SetSpeed(isHeld ? 0 : 1);
  m_Page1Anim2->SetSpeed(isHeld ? 0 : 1);
}

// The order matters. The effects stop first and get EXIT_TIME to die out before they are
// destroyed, while the rank figures stay until the end of the animation because FadeOutRank is
// still fading one of them. The hold is lifted before "End" is played, as an animator at speed 0
// would not reach the end that is awaited below.
Step ResultScreen::ExitPage1() {
  ShowDebugPanel(false);
  m_Page1Effect.Stop();
  HoldPage1(false);
  m_Page1Anim->Play("End", 0);
  m_Page1Anim2->Play("End", 0);
  StartRoutine(FadeOutRank());
  co_await Seconds(EXIT_TIME);
  m_Page1Effect.Release();
  co_await Until([this] { return m_Page1Anim->HasEnded(); });
  m_RankSpineObj.Release();
}

void ResultScreen::ShowDebugPanel(bool isShown) {
  const Ref<Node> panel = m_Page1Anim2->Need("Debug");
  panel->SetActive(isShown);
  // The buttons need binding only while the panel is visible. A press puts its rank into
  // m_DebugRank, which ends the wait in Page1Step.
  if (!isShown) return;
  for (const int rank : {ScoreRank::B, ScoreRank::S, ScoreRank::SSS})
    BindButton(panel, ScoreRank::RankToString(rank) + "_Button", m_DebugRank, rank);
}

// --- The ranks ---

const char* ResultScreen::RankSound() const {
  if (m_ResultRank == ScoreRank::SSS) return Se::RANK_SSS;
  return m_ResultRank >= ScoreRank::S ? Se::RANK_S : Se::RANK_B;
}

Ref<Node> ResultScreen::CreateEffect(const Template& baseObj, Vec3 position) {
  const Ref<Node> effect = Instantiate(baseObj, m_EffectParent);
  effect->SetLocalPosition(position);
  return effect;
}

// Every figure made here is also listed in m_RankSpineObj, so that ExitPage1 can destroy them
// together, those of the styles included. Advancing by 0 poses the figure without moving its time
// on.
Ref<Node> ResultScreen::CreateRankObj(const Template& baseObj, Node* parent) {
  const Ref<Node> obj = Instantiate(baseObj, parent);
  obj->Need<SkeletonGraphic>("Spine")->Advance(0);
  m_RankSpineObj.Add(obj);
  return obj;
}

Step ResultScreen::UpdateRank() {
  const auto picture = [this](int style) {
    return m_ScoreObj->Need(STYLE_BLOCKS[style])->Need("Label/Line/Rank");
  };
  for (int style = 0; style < STYLES; ++style)
    picture(style)->Get<ImageControl>()->Change(m_StyleRanks[style]);
  co_await WaitUnlessSkipped(BEFORE_RANK);
  co_await (m_ResultRank == ScoreRank::SSS ? ShowTopRank() : ShowRank());
  co_await WaitUnlessSkipped(AFTER_RANK);
  for (int style = 0; style < STYLES; ++style) {
    if (style > 0) co_await WaitUnlessSkipped(BETWEEN_STYLES);
    // The test is for S exactly. With S, B and S, the first figure appears at once and the third
    // 0.66 seconds later. After a tap no further figures are made, and the pictures set at the top
    // stand alone.
    if (m_StyleRanks[style] == ScoreRank::S && !m_ResultSkip) CreateRankObj(r_StyleRankSpine, picture(style));
  }
}

// Serves the ranks below SSS. The templates start with C, hence the index of rank minus 1, which
// relies on the clamp in SetQuest. B and A get their effect together with the figure, S and SS get
// theirs 0.4 seconds later with the sound, and C gets none.
Step ResultScreen::ShowRank() {
  m_RankSpine =
      CreateRankObj(r_RankSpine[m_ResultRank - 1], m_RankSpineParentObj)->Need<SkeletonGraphic>("Spine");
  if (m_ResultRank == ScoreRank::B || m_ResultRank == ScoreRank::A)
    m_Page1Effect.Add(CreateEffect(r_Rank_B_Effect, m_RankEffectPos));
  co_await WaitUnlessSkipped(UNTIL_LETTER);
  if (m_ResultRank >= ScoreRank::S) m_Page1Effect.Add(CreateEffect(r_Rank_S_Effect, m_RankEffectPos));
  Sound::Get()->LoadAndPlaySe(OwnLoader(), RankSound(), false);
}

// The best rank has the page to itself for a moment, and hands over to a figure that never rests.
Step ResultScreen::ShowTopRank() {
  constexpr float UNTIL_SOUND = 0.05f, UNTIL_LOOP = 0.35f;
  HoldPage1(true);
  const Ref<Node> loop = CreateRankObj(r_RankSSSLoopSpine, m_RankSpineParentObj);
  // The looping figure is the one on view when the page closes, so FadeOutRank has to find this
  // one in m_RankSpine and not the first.
  m_RankSpine = loop->Need<SkeletonGraphic>("Spine");
  loop->SetActive(false);
  const Ref<Node> first = CreateRankObj(r_RankSpine[m_ResultRank - 1], m_RankSpineParentObj);
  // The page is held for 0.4 seconds, the sound follows 0.05 later and the exchange of figures
  // 0.35 after that, 0.8 in all. A tap cuts the waits short, but the release, the sound and the
  // exchange still take place.
  co_await WaitUnlessSkipped(UNTIL_LETTER);
  HoldPage1(false);
  co_await WaitUnlessSkipped(UNTIL_SOUND);
  Sound::Get()->LoadAndPlaySe(OwnLoader(), RankSound(), false);
  m_Page1Effect.Add(CreateEffect(r_Rank_SSS_Effect, m_RankEffectPos));
  co_await WaitUnlessSkipped(UNTIL_LOOP);
  loop->SetActive(true);
  first->SetActive(false);
  m_RankSpine->Advance(0);
}

// The figure hangs below m_Page1Anim2, outside the group called Score in m_Page1Anim, so it does
// not fade with that group by itself. Its alpha is copied over frame by frame until it reaches 0
// or the figure is gone.
Step ResultScreen::FadeOutRank() {
  const Ref<CanvasGroup> score = m_Page1Anim->Need<CanvasGroup>("Score");
  while (m_RankSpine) {
    m_RankSpine->SetAlpha(score->Alpha());
    if (score->Alpha() <= 0) break;
    co_await NextFrame();
  }
}

// --- The missions ---

void ResultScreen::InitMissions(Node& missions) {
  for (int i = 0; i < MISSIONS; ++i) {
    // The nodes are numbered from 1, the missions and their bits from 0.
    const Ref<Node> ticket = missions.Need(Format("Mission{0}", i + 1));
    const auto mission = MasterData::Find(&MasterData::mMainQuestMission, m_MainQuestArea->mission[i]);
    ticket->Need<Label>("Text")->SetText(mission ? mission->info : "");
    m_MissionSpine[i] = ticket->Need<SkeletonGraphic>("Get");
  }
}

void ResultScreen::ResetStamps() {
  for (int i = 0; i < MISSIONS; ++i) {
    // Bit i stands for mission i: a value of 5 shows the first and third stamps and hides the
    // second. Stars won just now start hidden, so a repeated page can stamp them again.
    const bool wasHeld = m_PrevMission >> i & 1;
    m_MissionSpine[i]->SetAlpha(wasHeld ? 1 : 0);
    if (wasHeld) m_MissionSpine[i]->Set(0, "spi_loop", true);
  }
}

// The stamps are started without waiting for them to land, so they overlap. With m_ClearMission at
// 6, the second mission is stamped at once on channel 3, the third after 0.2 seconds on channel 4,
// and the page moves on after 0.4.
Step ResultScreen::UpdateMission(float delay, Ref<Animator> page) {
  co_await WaitUnlessSkipped(delay);
  page->SetSpeed(0);
  for (int i = 0; i < MISSIONS; ++i) {
    if (!(m_ClearMission >> i & 1)) continue;
    StartRoutine(MissionStamp(m_MissionSpine[i]));
    Sound::Get()->PlaySeChannel(Se::GET, FIRST_STAMP_CHANNEL + i, false);
    co_await WaitUnlessSkipped(BETWEEN_STAMPS);
  }
  page->SetSpeed(1);
}

Step ResultScreen::MissionStamp(Ref<SkeletonGraphic> spine) {
  spine->SetAlpha(1);
  // Without an entry to wait for, the stamp goes straight to its loop.
  const SkeletonEntryPtr fall = spine->Set(0, "spi_start", false);
  while (fall && !fall->HasEnded()) co_await NextFrame();
  spine->Set(0, "spi_loop", true);
}

}  // namespace game
