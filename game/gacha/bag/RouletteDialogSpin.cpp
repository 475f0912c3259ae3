/*
 * Plays the show for results already held in m_RouletteResult: the wheel turns and the prize flies
 * out for one bag, while several go to a list in a sub-scene. Nothing here decides a prize; the
 * spin is only steered to the position drawn. Two flags cut it short: m_IsSkipSpin ends the
 * turning, and m_IsSkipResult ends the waits of the prize scene, with OnUpdate pushing its
 * animations to their end. The figures beside the wheel idle through routines in
 * m_AloneSDCharaMotions, which are stopped before the instruments play.
 */
#include "engine/base/Clock.h"
#include "game/assets/data/SpineMotion.h"
#include "game/figure/VeldSpine.h"
#include "game/gacha/bag/RouletteAutoResult.h"
#include "game/gacha/bag/RouletteDialog.h"
#include "game/gacha/data/WheelSpin.h"
#include "game/gacha/effect/ShowParts.h"
#include "game/util/ConstData.h"
#include "game/util/Maths.h"

namespace game {

using namespace SpineMotion;

// --- One bag ---

int RouletteDialog::PrizePosition() const {
  // Positions count from 1, and the clamp keeps the "- 1" in GetItemStep from going below zero: a
  // position of 0 becomes 1.
  return m_RouletteResult.empty() ? 1 : std::clamp(m_RouletteResult.back()->position, 1, WheelSpin::PIECES);
}

// Enables the play button on each call, so a caller who wants it visible but disabled must disable
// it afterwards, as RewardSingleStep does.
void RouletteDialog::PlayButtonSkip(bool skip) {
  m_PlayButton->GetNode()->SetActive(!skip);
  m_PlayButton->SetActive(true);
  m_SkipButton->GetNode()->SetActive(skip);
}

Step RouletteDialog::RewardSingleStep() {
  const Ref<Animator> arrow = m_Roulette->Need<Animator>("parts_pve_yajirushi");
  UpdateItemNum();
  if (!m_RouletteResult.empty()) ShowPrize(*m_GetItemAnim->Need("Prize"), "Base", *m_RouletteResult.back());
  // An idle routine left running could wake in mid-spin and replace the instrument motion with a
  // drink or a sigh.
  StopAloneWait();
  for (const MiniChara& host : m_MiniCharaList) host.PlayInstrumentsMotion();
  m_CoverObj2->SetActive(true);
  // A skip left over from an earlier spin would otherwise end this one before its first turn.
  m_IsSkipSpin = false;
  arrow->Play("Play", 0);
  Sound::Get()->PlaySe(Se::BINGO_ROULETTE_PLAY, true);

  WheelSpin spin(m_RouletteRotateRect->LocalAngles().z, PrizePosition());
  while (!m_IsSkipSpin && spin.Turn(clock::FrameSeconds())) {
    m_RouletteRotateRect->SetLocalAngles({0, 0, spin.Angle()});
    co_await NextFrame();
    // Skipping is offered only once the wheel is fast.
    if (spin.IsFast()) PlayButtonSkip(true);
  }
  if (m_IsSkipSpin) PlaySe(Se::CHOICE);
  Sound::Get()->StopSe(Se::BINGO_ROULETTE_PLAY);
  // Set after a full spin and after a skip alike, so both leave the wheel at the same angle.
  m_RouletteRotateRect->SetLocalAngles({0, 0, spin.PrizeAngle()});
  arrow->Play("Default", 0);
  PlayButtonSkip(false);
  m_PlayButton->SetActive(false);
  co_await GetItemStep();
}

Step RouletteDialog::GetItemStep() {
  constexpr float STANDING = 0.2f, FLYING = 0.5f, CHEERING = 1;
  const Ref<Node> icon = m_BingoRouletteOneList[PrizePosition() - 1]->Need("ItemIcon");
  m_FullScreenButton->SetActive(true);
  co_await WaitForSeconds(STANDING);

  icon->SetActive(false);
  m_GetItemAnim->GetNode()->SetActive(true);
  // A skip during the first wait makes the animation start at 1, the value ExecuteSkip also uses.
  m_GetItemAnim->Play("Play", m_IsSkipResult ? 1 : 0);
  co_await WaitForSeconds(FLYING);

  // After a skip there is no cheering, since ExecuteSkip returns the figures to idling and stops
  // the voice.
  if (!m_IsSkipResult) {
    const std::string_view joy = Util::RandBool() ? Body::happy_02 : Body::surpris_01;
    for (const MiniChara& host : m_MiniCharaList) host.PlayMotion(joy, Face::egao, true, false);
    if (const MiniChara* host = AnyMiniChara()) host->SayJoy(OwnLoader());
    PlaySe(Se::PLAYER_RANKUP);
  }
  m_GetItemSpine->GetNode()->SetActive(true);
  m_GetItemSpine->Set(0, "spi_start", false);
  m_GetItemSpine->Advance(0);
  co_await WaitForSeconds(CHEERING);

  m_FullScreenButton->SetActive(false);
  // Cleared only after the last wait, so one skip shortens whatever remains of the 0.2 + 0.5 + 1
  // seconds. Left set, it would cut the next prize short too.
  m_IsSkipResult = false;
  co_await NextFrame();
  m_GetItemSpine->GetNode()->SetActive(false);
  m_GetItemAnim->GetNode()->SetActive(false);
  icon->SetActive(true);
}

// Looks at the skip flag before each frame, so it returns at once if the flag is already set.
Step RouletteDialog::WaitForSeconds(float seconds) {
  for (float waited = 0; waited < seconds && !m_IsSkipResult; waited += clock::FrameSeconds())
    co_await NextFrame();
}

void RouletteDialog::OnUpdate() {
  if (m_IsSkipResult) ExecuteSkip();
}

// Runs on every update while the flag is set, so parts that come on after the skip are caught as
// well.
void RouletteDialog::ExecuteSkip() {
  if (m_GetItemAnim->IsOn()) m_GetItemAnim->Play("Play", 1);
  if (m_GetItemSpine->IsOn()) ShowParts::JumpToEnd(*m_GetItemSpine);
  AllMiniCharaPlayMotion_Default();
  Sound::Get()->StopVoice();
  Sound::Get()->StopSe();
}

// --- Several ---

Step RouletteDialog::RewardAutoStep(bool hideThisWindow) {
  if (hideThisWindow) co_await OutAnim();
  co_await RouletteAutoStep();
  UpdateItemNum();
  if (!hideThisWindow) co_return;
  PlaySe(Se::OPEN);
  co_await Open(m_Window);
  co_await WaitMiniChara();
}

Step RouletteDialog::RouletteAutoStep() {
  // Picked once and kept, because each call may choose another figure and the two ids must belong
  // together.
  const MiniChara* host = AnyMiniChara();
  const Ref<RouletteAutoResult> list = CreateSubScene<RouletteAutoResult>();
  list->SetReward(m_RouletteResult, host ? host->CharaID : 0, host ? host->SDID : 0);
  list->SetItemGachaId(m_ItemGachaGroup->id);
  co_await list->Drive();
  co_await NextFrame();
  ReleaseSubScene(list);
}

// --- The two who watch ---

void RouletteDialog::CreateMiniChara() {
  constexpr int MINICHARA_NUM = 2;
  constexpr float ASIDE = 321, FLOOR = -176;
  constexpr Vec3 SCALE{-50, 50, 50};  // mirrored, so that they face the wheel
  for (const auto& [chara_id, sd_id] : m_ItemGachaGroup->GetRandomBingoSheetChara(MINICHARA_NUM)) {
    // Asked before the figure is added: the first stands at 321, the second at -321 and turned
    // round.
    const bool isSecond = !m_MiniCharaList.empty();
    MiniChara& host = m_MiniCharaList.emplace_back(m_Roulette, chara_id, sd_id, ConstData::Layer_Staff());
    // Invisible until WaitMiniChara starts the entrance.
    host.Spine->m_Spine->SetAlpha(0);
    host.Spine->m_Transform->SetLocalPosition({isSecond ? -ASIDE : ASIDE, FLOOR, 0});
    host.Spine->m_Transform->SetLocalScale(SCALE);
    host.SetDirection(isSecond);
  }
}

const RouletteDialog::MiniChara* RouletteDialog::AnyMiniChara() const {
  return m_MiniCharaList.empty()
             ? nullptr
             : &m_MiniCharaList[Util::RandInt(0, static_cast<int>(m_MiniCharaList.size()) - 1)];
}

Step RouletteDialog::WaitMiniChara() {
  for (const MiniChara& host : m_MiniCharaList) {
    host.Spine->m_Spine->SetAlpha(1);
    host.PlayMotion(Body::start, Face::f_default, false, false, 0);
  }
  // All have started together, so waiting for them in turn takes only as long as the longest
  // motion.
  for (const MiniChara& host : m_MiniCharaList) {
    while (!host.Spine->m_Spine->IsPlayEnd()) co_await NextFrame();
  }
  AllMiniCharaPlayMotion_Default();
  if (const MiniChara* host = AnyMiniChara()) host->SayGreeting(OwnLoader());
}

void RouletteDialog::AllMiniCharaPlayMotion_Default() {
  // Keeps it to one idle routine per figure, however often this is called.
  StopAloneWait();
  for (std::size_t index = 0; index < m_MiniCharaList.size(); ++index) {
    m_MiniCharaList[index].PlayIdle();
    m_AloneSDCharaMotions.push_back(StartRoutine(AloneSDCharaWait(index)));
  }
}

void RouletteDialog::StopAloneWait() {
  for (Routine& routine : std::exchange(m_AloneSDCharaMotions, {})) routine.Stop();
}

// Left alone for about a minute, somebody has a drink or sighs.
Step RouletteDialog::AloneSDCharaWait(std::size_t index) {
  constexpr float LEAST = 40, MOST = 60, BREATH = 0.5f, ACT = 2.5f;
  // Never ends by itself; StopAloneWait has to stop it.
  while (true) {
    co_await Seconds(Util::RandFloat(LEAST, MOST));
    co_await WaitForSeconds(BREATH);
    m_MiniCharaList[index].PlayMotion(Util::RandBool() ? Body::dis_02 : Body::drink, Face::tojime, false,
                                      false);
    co_await WaitForSeconds(ACT);
    m_MiniCharaList[index].PlayIdle();
  }
}

}  // namespace game
