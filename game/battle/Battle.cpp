/*
 * Runs a battle from loading to result and advances its stage frame by frame. Drive awaits the
 * phases one after another, while OnAfterFrame updates the figures as long as m_IsStageUpdate is
 * set. The two meet in m_SpeedScale and m_StopTime: DeltaTime turns real frames into battle
 * seconds, and the waits count in these as well.
 */
#include "game/battle/Battle.h"

#include "engine/base/Clock.h"
#include "game/player/LocalSave.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

constexpr float FAST = 3;
constexpr float LONGEST_FRAME = 0.1f;  // a late frame must not run ahead of the fans who are on their way
constexpr float ROAD_DEGREES = 2;      // a battle second

template <class Object>
void DropReleased(std::vector<std::shared_ptr<Object>>& objects) {
  std::erase_if(objects, [](const std::shared_ptr<Object>& object) { return object->IsReleased(); });
}

template <class Object>
void ReleaseAll(std::vector<std::shared_ptr<Object>>& objects) {
  // The list is emptied before the first Release, so whatever looks at it meanwhile finds nothing.
  for (const std::shared_ptr<Object>& object : std::exchange(objects, {})) object->Release();
}

}  // namespace

// --- From beginning to end ---

Step Battle::Drive() {
  if (!InitBattle()) {
    m_Result = Result::RETIRE;
    co_return;
  }
  StartRoutine(WatchPressEscape());
  co_await Seconds(0.1f);
  co_await Sound::Get()->LoadWait();
  co_await WaitLoads();

  co_await Phase1Step();
  if (m_Result == Result::RETIRE) {
    LocalSave::SaveConfig();
    co_return;
  }
  m_DebugObj->SetActive(false);
  if (m_CanActivePhase2()) {
    // Effects and tickets of the turns do not go on into the finale.
    ReleaseAll(m_Effect);
    ReleaseAll(m_MoveTicketObj);
    co_await Phase2Step();
  }
  co_await BossLastWord();

  for (const Ref<CanvasGroup>& group : {m_UICanvasGroup, m_FrontCanvasGroup, m_AutoSkipCanvasGroup})
    group->SetCatchesTouches(false);
  // Set directly and not through SetSkipButton, so the player's saved choice of speed stays as it
  // is.
  m_SpeedScale = 1;
  co_await WaitForSeconds(1);
  co_await ResultStep();
  ReleaseStage();
}

Step Battle::BossLastWord() {
  if (!IsBossToBeTold()) co_return;
  co_await (m_BossObj->m_Hp < 1 ? BossWonOver() : BossBalloonStep(m_BossEnemy->name, m_BossEnemy->lose_text));
}

void Battle::Release() {
  SubScene::Release();
  m_IsSkipButtonVisible = false;
  ReleaseStage();
  m_HarmonyMake.Release();
}

void Battle::ReleaseStage() {
  // This has to be off before the player figure goes, because UpdateStage uses m_PlayerObj without
  // asking whether it is there. Drive calls this at its end and Release calls it again; the second
  // time the pointer is null and the lists are empty.
  m_IsStageUpdate = false;
  if (m_PlayerObj) std::exchange(m_PlayerObj, nullptr)->Release();
  ReleaseAll(m_CharaObj);
  ReleaseAll(m_MobObj);
  m_Listeners.clear();
  m_MobCount = m_AttractMobCount = 0;
  ReleaseAll(m_CharaAttack);
  ReleaseAll(m_DamageObj);
  ReleaseAll(m_Effect);
  ReleaseAll(m_MoveTicketObj);
  for (HpBar& bar : std::exchange(m_EnemyHpBar, {})) bar.Release();
  ReleaseFinaleCutin();
}

// --- Each frame ---

void Battle::OnAfterFrame() {
  SubScene::OnAfterFrame();
  if (!m_RotationRoadRect) return;  // nothing is bound before the root object is there
  // The road turns even while the stage stands still. The remainder keeps the angle below a full
  // circle.
  const float turn = m_RotationRoadRect->LocalAngles().z + ROAD_DEGREES * DeltaTime(false);
  m_RotationRoadRect->SetLocalAngles({0, 0, std::fmod(turn, 360.f)});
  if (m_IsStageUpdate) UpdateStage();
  std::erase_if(m_UpdateFuncs, [](BoolFunc& update) { return !update(); });
}

void Battle::UpdateStage() {
  const float deltaTime = DeltaTime(m_StopTime), speed = m_StopTime ? 0 : m_SpeedScale;
  const bool moves = !m_StopTime;
  m_FinaleWipeAnim->SetSpeed(m_SpeedScale);
  m_MFSkillMovie.playbackSpeed(m_SpeedScale);

  m_PlayerObj->Update(deltaTime, speed, moves, moves);
  for (const std::shared_ptr<SpineChara>& chara : m_CharaObj) chara->Update(deltaTime, speed, moves, moves);
  UpdateMob(deltaTime, speed, moves);
  for (const std::shared_ptr<AnimationTimerObj>& mark : m_DamageObj) {
    mark->Update(DeltaTime(false), speed, moves);
    if (mark->m_Timer <= 0) mark->Release();
  }
  for (const std::shared_ptr<CharaAttackObject>& attack : m_CharaAttack) {
    attack->Update(deltaTime, speed, moves);
    if (attack->m_HitTimeLast <= 0) attack->Release();
  }
  // A stable sort, so that tickets of equal order do not change places from one frame to the next.
  std::ranges::stable_sort(m_MoveTicketObj, {}, &MoveTicket::RenderOrder);
  for (const std::shared_ptr<MoveTicket>& ticket : m_MoveTicketObj) ticket->Update(deltaTime, speed, moves);
  for (const std::shared_ptr<ParadeParticle>& effect : m_Effect) effect->Update(deltaTime, speed, moves);
  UpdateAttrParticle();
  UpdateParameterUI();

  // Released objects are dropped only here, since erasing them inside the loops above would
  // invalidate the iterators.
  DropReleased(m_CharaAttack);
  DropReleased(m_DamageObj);
  DropReleased(m_MoveTicketObj);
  DropReleased(m_Effect);
}

// --- The clock ---

float Battle::DeltaTime(bool stopTime) const {
  // The cap applies before the speed: a frame of 0.5 seconds counts as 0.1, which at triple speed
  // makes 0.3 battle seconds.
  return stopTime ? 0 : std::min(clock::FrameSeconds(), LONGEST_FRAME) * m_SpeedScale;
}

Step Battle::WaitForSeconds(float sec, bool stopTime) {
  return WaitForSeconds(sec, [] { return true; }, stopTime);
}

// The function is asked before time is taken off, so a skip ends the wait whatever is left. The
// stop is read anew in each frame, and a wait no longer than the present frame ends without
// yielding.
Step Battle::WaitForSeconds(float sec, BoolFunc func, bool stopTime) {
  while (func() && (sec -= DeltaTime(stopTime && m_StopTime)) > 0) co_await NextFrame();
}

Step Battle::WaitOrSkip(float sec) {
  return WaitForSeconds(sec, [this] { return !m_CutinSkip; });
}

Step Battle::WaitLoads() {
  while (m_Reserve.Any()) co_await NextFrame();
}

// A missing entry counts as ended.
Step Battle::WaitMotion(SkeletonEntryPtr entry, bool skippable) {
  while (entry && !entry->HasEnded() && !(skippable && m_CutinSkip)) co_await NextFrame();
}

void Battle::SetSkipButton(bool isSkip) {
  m_SpeedScale = isSkip ? FAST : 1;
  UserData::Get()->config.battle_speed = isSkip ? 1 : 0;
  m_SkipButtonControl->Change(isSkip);
}

void Battle::SetAutoButton(bool isAuto) {
  UserData::Get()->config.battle_auto = m_AutoMode = isAuto;
  m_AutoButtonControl->Change(isAuto);
}

void Battle::ToggleSpeed() {
  PlaySe(Se::TAB);
  // Normal speed becomes fast, and anything above it becomes normal.
  SetSkipButton(m_SpeedScale <= 1);
}

bool Battle::m_IsSkipEnabled() const {
  return m_IsSkipButtonVisible && m_SkipButton->interactable();
}

void Battle::OfferCutinSkip(bool isOffered) {
  m_CutinSkipButton->SetActive(isOffered);
  // Cleared on offering and on withdrawing alike, so a press during one cut-in does not skip the
  // next.
  m_CutinSkip = false;
}

// The order and the menu watch the key themselves, and so does whatever lies over the battle.
Step Battle::WatchPressEscape() {
  // The wait for the next frame stands in the loop's head so that "continue" passes through it
  // too; otherwise the loop would spin without yielding.
  for (;; co_await NextFrame()) {
    if (!Util::IsPressEscape() || !m_IsCurrentSubScene()) continue;
    // While the speed button can be used, the key belongs to it, even if a cut-in could be
    // skipped.
    if (m_IsSkipEnabled()) {
      ToggleSpeed();
    } else if (m_CutinSkipButton->Active()) {
      m_CutinSkip = true;
    }
  }
}

}  // namespace game
