/*
 * Drives the first phase as one coroutine: set-up before the fade-in, link skills, then turn after
 * turn until m_MaxTurn is passed or the player retires. A turn shows its sign, takes the order,
 * waits for flying tickets, and only then deals with the boss and closes.
 */
#include "game/battle/Battle.h"
#include "game/player/Tutorial.h"
#include "game/util/Objects.h"

namespace game {

Step Battle::Phase1Step() {
  InitPhase1();
  m_IsStageUpdate = true;
  co_await WaitLoads();
  co_await Root::Get()->FadeIn();
  // Started, not awaited: the battle goes on while the music loads, and HarmonyMake ignores Play
  // until it is ready.
  StartRoutine(m_HarmonyMake.LoadBattle(m_MainQuestBgm ? m_MainQuestBgm->hms_id : 0));
  co_await WaitForSeconds(0.5f);
  m_IsSkipButtonVisible = true;
  if (!Tutorial::SealLinkSkill()) co_await LinkSkillStep();

  while (m_Turn <= m_MaxTurn) {
    co_await Phase1Start();
    if (m_BossEnemy && m_Turn == 1) co_await BossArrival();
    co_await CommandOrderStep();
    // Retiring leaves at once, without closing the turn or changing the scene.
    if (m_Result == Result::RETIRE) co_return;
    co_await WaitTickets();
    if (IsBossToBeTold() && m_BossObj->m_Hp < 1) co_await BossWonOver();
    PastTurn();
    if (m_Turn <= m_MaxTurn) SetAudienceIdle();
  }

  m_IsSkipButtonVisible = false;
  if (!m_CanActivePhase2()) co_return;
  co_await WaitForSeconds(1);
  co_await SceneChangeFadeOut();
}

void Battle::InitPhase1() {
  const int step = UserData::Get()->m_TutorialStep;
  m_Phase = m_Turn = 1;
  BossEncountCheck();
  m_GetFanTargetPos = m_DropRect->ToLocal(m_FanCanvasGroup->Need("Frame/EffectTarget")->Position());
  ReserveTurnPictures();

  m_CommandOrderRecommendButton->GetNode()->SetActive(step != Tutorial::Step::BATTLE_1_1);
  if (Tutorial::SealTransition()) {
    m_MenuButton->GetNode()->SetActive(false);
    m_AutoButton->GetNode()->SetActive(false);
    m_AutoMode = false;
  }

  InitTurn();
  m_MobPositionSlot.ResetPhase1();
  CreatePhase1MobFisrt();
  ActivatePassiveSkill();
  // InitStyleOrder stands first so that it runs whatever the step; the other way round it would be
  // called in this one lesson alone.
  if (InitStyleOrder(step) && step == Tutorial::Step::BATTLE_101_1) {  // this lesson is not to be rushed
    m_AutoMode = false;
    m_SpeedScale = 1;
    m_AutoButtonControl->Change(0);
    m_SkipButtonControl->Change(0);
  }
  InitFeverGauge();
  UpdateParameterUI();
  m_StopTime = false;
}

// The sign of the turn, behind which the musicians leave the stage.
Step Battle::Phase1Start() {
  m_TurnNumberImgCtrl->Change(m_Turn - 1);
  OfferCutinSkip(true);
  const Ref<Node> sign = CreateOverlay(r_StartTurnObj, m_UIEffectLayer);
  PlayFromStart(*sign->Need<Skeleton>("Spine"), Format("spi_start_{0}", m_Turn));
  m_FrontCameraBlur->SetEnabled(true);
  co_await WaitOrSkip(0.6f);

  // Turn 2 is announced by the second card, and so on; the first turn and those beyond the number
  // of cards have no voice.
  if (m_Turn > 1 && m_Turn <= std::ssize(m_Cards))
    PlayVoice(m_Cards[m_Turn - 1]->m_Card->chara_id, MSystemVoice::Type::StartTurn);
  for (const std::shared_ptr<SpineChara>& chara : m_CharaObj) {
    chara->m_Obj->SetLocalPosition(OFF_STAGE);
    chara->Loop(SpineMotion::Body::idle);
  }
  m_PlayerObj->Loop(SpineMotion::Body::idle);
  co_await WaitOrSkip(2.3f);
  co_await WaitOrSkip(0.3f);

  m_FrontCameraBlur->SetEnabled(false);
  Util::DestroyGameObject(sign);
  OfferCutinSkip(false);
}

// Whoever is won over gives a fan only when the ticket has landed.
Step Battle::WaitTickets() {
  while (!m_MoveTicketObj.empty()) co_await NextFrame();
}

void Battle::AddTp(int points, bool playSe) {
  // The points are added first, whether or not a sound is wanted.
  if (AddFinalePoints(points) && playSe) PlaySe(Se::FINALE_GAUGE);
}

}  // namespace game
