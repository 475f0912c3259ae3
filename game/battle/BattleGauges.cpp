/*
 * Draws the gauges of the battle from its current numbers. UpdateParameterUI runs the single
 * updates; the finale and audience gauges do not jump to a new value but let a shown one, kept in
 * a member ending in Back, catch up by a step that depends on the frame time. The fever bar
 * follows its value directly, and its Back member serves to notice when the goal is crossed.
 */
#include "game/battle/Battle.h"
#include "game/util/Maths.h"

namespace game {

namespace {

constexpr int FINALE_LIT = 100, FINALE_FULL = 200;  // points from which the signs under the gauge shine
constexpr float FINALE_FILLS = 1.5f, AUDIENCE_FILLS = 0.5f;  // times in a battle second

// The little bus waits at the foot of its hill until a quarter of the audience is there.
constexpr float NEEDLE_REST = 0.25f, NEEDLE_START = 35, NEEDLE_SWEEP = -62;

// From 0 to 1; 0 of a whole that the tables leave empty.
float Share(float part, int whole) {
  return Util::NormalizeValue(part, static_cast<float>(whole));
}
float Share(int part, int whole) {
  return Share(static_cast<float>(part), whole);
}

// Only goes up: a target below the shown value changes nothing. The step is cut at the target, so
// 0.98 with a step of 0.05 ends at 1 and not beyond.
void Rise(float& shown, float target, float step) {
  if (shown < target) shown = std::min(shown + step, target);
}

}  // namespace

void Battle::InitFeverGauge() {
  // The goal mark is placed by width: a goal of 60 out of 80 takes three quarters of the parent.
  // Without a maximum the width stays as laid out.
  if (m_GreatFever >= 1)
    m_CommandFeverTargetRect->SetWidth(m_CommandFeverTargetRect->Parent()->Width() *
                                       Share(m_ClearFever, m_GreatFever));
  m_CommandFeverClearSpine->SetAlpha(0);
}

void Battle::UpdateParameterUI() {
  UpdateFeverGauge();
  UpdatePassMark();
  UpdateFinaleGauge();
  UpdateFanGauge();
  UpdateDebugTexts();
}

void Battle::UpdateFeverGauge() {
  const float share = Share(m_TempGetFever(), m_GreatFever);
  const bool isFull = share >= 1;
  m_CommandFeverGaugeRect->SetActive(!isFull);
  m_CommandFeverMAXGaugeRect->SetActive(isFull);
  Node& bar = isFull ? *m_CommandFeverMAXGaugeRect : *m_CommandFeverGaugeRect;
  bar.SetWidth(m_CommandFeverGaugeDefaultWidth * share);
  // The part that the order adds lies within the bar. With 50 of 100 points, 20 of them new, the
  // bar is 0.5 of the full width and this piece 0.5 * 20 / 50 = 0.2.
  bar.Need("Prediction")
      ->SetWidth(m_CommandFeverGaugeDefaultWidth * share * Share(m_AddFever, m_TempGetFever()));
}

void Battle::UpdatePassMark() {
  // The exchange stores the new value and hands back the old one, so both sides of the goal are
  // known. With a goal of 60, going from 40 to 70 plays the effect once; falling back hides the
  // sign and allows it to play again.
  const bool passed = std::exchange(m_GetFeverBack, m_TempGetFever()) >= m_ClearFever;
  const bool passes = m_GetFeverBack >= m_ClearFever;
  if (passes == passed) return;
  m_CommandFeverClearSpine->SetAlpha(passes ? 1 : 0);
  if (!passes) return;
  PlayFromStart(*m_CommandFeverClearSpine, "spi_start");
  const Vec3 mark = m_CommandFeverClearSpine->GetNode()->Position();
  Instantiate(r_FeverClearObj, m_Effect3DLayer)->SetLocalPosition({mark.x - 0.15f, mark.y - 0.35f, 0.62f});
}

void Battle::UpdateFinaleGauge() {
  const float points = static_cast<float>(m_FinaleGauge), needed = static_cast<float>(m_FinaleRate);
  // Rising takes time, but a drop shows at once, because the minimum is the real value. With 100
  // needed, 0.02 seconds add 3 points.
  m_MFGaugeBack = std::min(m_MFGaugeBack + DeltaTime(false) * needed * FINALE_FILLS, points);
  // Goes by the shown value, so the finale does not look ready before the bar has arrived.
  const bool isOpen = m_MFGaugeBack >= needed;
  m_MFConfirmAnim->Play(isOpen && IsCleared() ? "Play" : "Default");

  const bool isFull = m_FinaleGauge >= FINALE_FULL;
  // At 150 points the two signs get pictures 2 and 0, from 200 on 0 and 2, below 100 1 and 0.
  m_MFFinaleImageCtrl->Change(isFull ? 0 : m_FinaleGauge >= FINALE_LIT ? 2 : 1);
  m_MFSPFinaleImageCtrl->Change(isFull ? 2 : 0);

  const float predicted =
      std::min(m_MFGaugeBack + static_cast<float>(m_StyleOrder.m_AddTp), static_cast<float>(m_FinaleMax));
  m_MFGaugeImage->SetFillAmount(isOpen ? 1 : Share(m_MFGaugeBack, m_FinaleRate));
  m_MFPreGaugeImage->SetFillAmount(isOpen ? 0 : Share(predicted, m_FinaleRate));
  m_MFAddImage->SetEnabled(isOpen);
  m_MFText->SetText(std::to_string(FloorToInt(predicted)));
}

void Battle::UpdateFanGauge() {
  const float step = DeltaTime(false) * AUDIENCE_FILLS;
  // Asked before the values rise, so the frame that reaches the target still counts by share; from
  // the next one on the exact m_MobCount is shown.
  const bool isCounting = m_AttractRateBack < m_GetAttractRate();
  Rise(m_AttractRateBack, m_GetAttractRate(), step);
  Rise(m_FanRateBack, m_GetFanRate(), step);
  m_GetFanGauge1->SetFillAmount(m_AttractRateBack);
  m_GetFanGauge3->SetFillAmount(m_FanRateBack);

  const int heads = isCounting ? FloorToInt(m_AttractRateBack * static_cast<float>(m_GetFanMax)) : m_MobCount;
  m_GetFanRateText->SetText(Format("{0}<size=16>人</size>", heads));
  m_GetFanRateMaxText->SetText(Format("{0}人", m_GetFanMax));
  // Up to a quarter the needle rests at 35 degrees. A share of 0.625 is half of the climb and
  // gives 35 - 31 = 4, a full house -27.
  const float climbed = (std::max(m_AttractRateBack, NEEDLE_REST) - NEEDLE_REST) / (1 - NEEDLE_REST);
  m_RotationBusRect->SetLocalAngles({0, 0, NEEDLE_START + NEEDLE_SWEEP * climbed});
}

}  // namespace game
