/*
 * Keeps a value from 0 to 1 and sizes the fill to match it. SetValue jumps there, while RunTo sets
 * the target at once and leaves OnAfterFrame to move the fill over the next frames.
 */
#include "game/ui/Gauge.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/Ease.h"
#include "engine/scene/Description.h"

namespace game {

ENGINE_COMPONENT(Gauge);

namespace {
constexpr int RUN_FRAMES = 12;

float Clamped(float value) {
  // NaN is caught first because std::clamp would pass it through.
  return std::isnan(value) ? 0 : std::clamp(value, 0.0f, 1.0f);
}
}  // namespace

void Gauge::Describe(Description& description) {
  description.Field("fill", &Gauge::m_Fill);
  description.Field("value", &Gauge::Value, &Gauge::SetValue);
}

void Gauge::SetValue(float value) {
  m_Value = Clamped(value);
  // Ends a run in progress, or the next frame would overwrite the new width.
  m_Frame = 0;
  Place(m_Value);
}

void Gauge::RunTo(float value) {
  m_From = m_Value;
  m_Value = Clamped(value);
  m_Frame = 1;
}

void Gauge::OnAfterFrame() {
  if (m_Frame == 0) return;
  Place(m_From + (m_Value - m_From) * Eased(Ease::OUT, static_cast<float>(m_Frame) / RUN_FRAMES));
  m_Frame = m_Frame < RUN_FRAMES ? m_Frame + 1 : 0;
}

void Gauge::Place(float value) {
  const Ref<Node> room = m_Fill ? m_Fill->Parent() : nullptr;
  if (!room) return;
  m_Fill->SetActive(value > 0);
  // In a room of 200 by 20, a value of 0.05 would give a width of 10, so the fill gets 20.
  m_Fill->SetWidth(std::max(room->Width() * value, room->Height()));
}

}  // namespace game
