/*
 * Runs the reveal from card to card. Drive drops entries without a card and has the pictures
 * loaded, then alternates RunStep, which plays one step of the present entry, with UpdateIndex,
 * which picks the next step or entry, until none is left. Taps start nothing themselves: OnTap
 * sets flags that the running steps poll, and RunStep decides which of them a card listens to. The
 * list has to be filled before Drive starts.
 */
#include "game/gacha/effect/GachaEffect.h"

#include "engine/base/Clock.h"
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/gacha/effect/ShowParts.h"
#include "game/player/Tutorial.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(GachaEffect);

namespace WipeMtnName = ShowParts::WipeMtnName;

void GachaEffect::SetUp() {
  for (AssetLoader* loader :
       {&m_CardSvrAssetMgr, &m_ItemSvrAssetMgr, &m_GachaSvrAssetMgr, &m_SystemSESvrAssetMgr})
    *loader = std::make_shared<SvrAssetManager>();
  for (const char* effect :
       {Se::GACHA_RESULT_1, Se::GACHA_RESULT_2, Se::GACHA_RESULT_3, Se::GACHA_RESULT_4, Se::GACHA_RESULT_5})
    Sound::Get()->LoadSe(m_SystemSESvrAssetMgr, effect);
  BindMovie();
  BindCards();
  Need<Button>("SpineCanvas/ScreenButton")->SetOnClick([this] { OnTap(); });
}

void GachaEffect::Release() {
  SubScene::Release();
  ReleaseRenderTex();
  ReleasePictures();
  // SetUp makes all four loaders together, so testing one tells whether it has run.
  if (!m_GachaSvrAssetMgr) return;
  m_GachaSvrAssetMgr->RemoveMovie(m_Film.name);
  for (const AssetLoader& loader :
       {m_CardSvrAssetMgr, m_ItemSvrAssetMgr, m_GachaSvrAssetMgr, m_SystemSESvrAssetMgr})
    loader->Release();
}

void GachaEffect::InitList() {
  gachaEffecLists.clear();
  EffectIndex = 0;
}

void GachaEffect::OnUpdate() {
  FollowNamePlate();
}

void GachaEffect::OnAfterFrame() {
  SubScene::OnAfterFrame();
  LoopLitStars();
}

// Callers use the row without a test, which holds because Drive removes entries without one before
// the first step.
Row<MCardOne> GachaEffect::Card() const {
  return MasterData::Find(&MasterData::mCard, gachaEffecLists[EffectIndex].CardId);
}

// --- The wipe ---

void GachaEffect::SetWipeSpine(SkeletonFigure* gachaWipeSpine) {
  if (!gachaWipeSpine) return;
  WipeSpine = gachaWipeSpine;
  ShowParts::TakeWipe(*WipeSpine, *Need("SpineWipeCanvas/Wipe"), Vec3(0), {SpineScale, SpineScale, 0});
  // BackMode is read here, so it has to be set before the wipe is handed over.
  PlayWipe(BackMode ? WipeMtnName::MOVIE_START : WipeMtnName::NORMAL_START);
  ShowParts::JumpToEnd(*WipeSpine);
}

void GachaEffect::SetSelfWipeSpine() {
  SetWipeSpine(Find<SkeletonFigure>("Wipe/WipeSpine"));
}

SkeletonEntryPtr GachaEffect::PlayWipe(const char* motion, bool loops) {
  return WipeSpine ? ShowParts::Restart(*WipeSpine, motion, loops) : nullptr;
}

Step GachaEffect::OpenWithWipe() {
  ButtonFlagOn_forSSR();
  const SkeletonEntryPtr opening = PlayWipe(WipeMtnName::MOVIE_START);
  if (!opening) co_return;
  while (!opening->HasEnded()) {
    co_await NextFrame();
    // The hurry flag is left set, so it still holds when the film step begins.
    if (bButtonClick_forSSR && WipeSpine) ShowParts::JumpToEnd(*WipeSpine);
  }
  PlayWipe(WipeMtnName::MOVIE_LOOP, true);
}

// --- One card after the other ---

Step GachaEffect::Drive() {
  RaiseCameras();
  std::erase_if(gachaEffecLists, [](const GachaEffecList& entry) {
    if (MasterData::Find(&MasterData::mCard, entry.CardId)) return false;
    Util::Err(Format("There is no card {0} to reveal", entry.CardId));
    return true;
  });
  nowStep = SetNextStep();
  if (IsFirstCardOfTutorial()) co_await LoadTutorialVoice();
  co_await CardResRead();
  Root::Get()->SetConnectingEffect(false);

  while (nowStep != SceneStep::NONE) {
    co_await RunStep();
    UpdateIndex();
    if (!std::exchange(isChangeStep, false)) break;
    // IsWipeNeeded tells of the step just played, while Entry() is already the one to come.
    if (IsWipeNeeded && Entry().isMovie) co_await OpenWithWipe();
  }
  if (isNormalWipe) co_await Root::Get()->WipeIn();
}

bool GachaEffect::IsFirstCardOfTutorial() {
  return UserData::Get()->m_TutorialStep == Tutorial::Step::GET_CARD_2;
}

Step GachaEffect::LoadTutorialVoice() {
  return Sound::Get()->LoadVoiceWait(Root::Get()->m_QuestSvrAssetMgr,
                                     Address::StoryVoice(Tutorial::GACHA_1_CARD_VOICE));
}

Step GachaEffect::RunStep() {
  HideGlows();
  const bool isMovie = nowStep == SceneStep::MOVIE_STEP;
  if (WipeSpine) WipeSpine->SetAlpha(isMovie ? 1 : 0);
  // A skip made on an earlier card leaves bButtonClick set, but IsSkipped also needs
  // bButtonActiveClick. That stays off for SSR and above, so an old skip does not cut those cards
  // short.
  IsDisplayCard_InSkipState() ? ButtonFlagOn_forSSR() : ButtonFlagOn();
  SkipFlagOff();

  IsWipeNeeded = nowStep == SceneStep::NEW_STEP || nowStep == SceneStep::BLOOMING_EFFECT;
  if (isMovie) co_await MovieStep();
  if (nowStep == SceneStep::NEW_STEP) co_await NewEffectStep();
  if (nowStep == SceneStep::BLOOMING_EFFECT) co_await BloomingEffectStep();

  Sound::Get()->StopSe();
  ButtonFlagOff();
  if (!isMovie) ResetButtonFlag_forSSR();  // who hurries the film hurries its card too
}

GachaEffect::SceneStep GachaEffect::SetNextStep() const {
  if (EffectIndex >= std::ssize(gachaEffecLists)) return SceneStep::NONE;
  const GachaEffecList& entry = gachaEffecLists[EffectIndex];
  return entry.isMovie ? SceneStep::MOVIE_STEP
         : entry.isNew ? SceneStep::NEW_STEP
                       : SceneStep::BLOOMING_EFFECT;
}

bool GachaEffect::IsDisplayCard_InSkipState() const {
  return Card()->rarity >= CardRarity::SSR;
}

// The last card stays the present one: it is still on the screen.
void GachaEffect::UpdateIndex() {
  if (Entry().NextStep != SceneStep::NONE) {
    // Taking the value out keeps the follow-up from running again on the next call.
    nowStep = std::exchange(Entry().NextStep, SceneStep::NONE);
    isChangeStep = true;
    return;
  }
  const int shown = EffectIndex;
  // The bound is tested first, since the rarity test reads the entry. After a skip on the first of
  // N, N, SSR the index goes from 0 to 2; without a skip it stops at 1. If only lesser cards
  // remain, it runs off the end and shown brings it back.
  while (++EffectIndex < std::ssize(gachaEffecLists) && bButtonClick && !IsDisplayCard_InSkipState())
    continue;
  nowStep = SetNextStep();
  isChangeStep = nowStep != SceneStep::NONE;
  if (!isChangeStep) EffectIndex = shown;
}

// --- Taps ---

void GachaEffect::OnTap() {
  if (bButtonActiveClick) bButtonClick = bSkip = true;
  if (bButtonActiveClick_forSSR) bButtonClick_forSSR = true;
  if (bButtonActiveClick_forNext) bButtonClick_forNext = true;
}

// The skip is tested before the clock, so one that already stands costs no frame. With frames of
// 0.1 seconds, 0.25 falls to 0.15 and 0.05, waiting a frame each time, and ends on dropping below
// zero.
Step GachaEffect::WaitForSeconds(float sec, BoolFunc skipFunc) {
  while (!skipFunc() && (sec -= clock::FrameSeconds()) > 0) co_await NextFrame();
}

}  // namespace game
