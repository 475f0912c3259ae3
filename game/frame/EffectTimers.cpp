/*
 * Moves effects by time and ends them. ParticleTimer runs only when UpdateParam is called, which
 * advances the particles and, if asked, counts down to the end of emission and to the release that
 * IsReleaseTime reports; it removes nothing itself. DestroyTimer and ef_event_017 go by the frame
 * clock: one removes its node, the other leads its particles along a curve.
 */
#include "game/frame/EffectTimers.h"

#include "engine/base/Clock.h"
#include "engine/scene/Description.h"
#include "game/util/Maths.h"
#include "game/util/Objects.h"

namespace game {

// --- ParticleTimer ---

void ParticleTimer::OnCreated() {
  m_Particles = GetNode()->GetAllBelow<ParticleSystem>();
  for (const Ref<ParticleSystem>& particles : m_Particles) particles->Advance(0);  // from here on by hand
}

ParticleTimer& ParticleTimer::SetEmissionTimer(float time) {
  m_EmissionTimer = time;
  return *this;
}

ParticleTimer& ParticleTimer::SetReleaseTimer(float time) {
  m_ReleaseTimer = time;
  return *this;
}

void ParticleTimer::UpdateParam(float deltaTime, bool updateAction) {
  for (const Ref<ParticleSystem>& particles : m_Particles) particles->Advance(deltaTime);
  // Without updateAction the particles still move, but neither timer runs down.
  if (!updateAction) return;
  if (m_EmissionTimer > 0) {
    m_EmissionTimer -= deltaTime;
    if (m_EmissionTimer <= 0) {
      for (const Ref<ParticleSystem>& particles : m_Particles) particles->Stop();
    }
  }
  m_ReleaseTimer -= deltaTime;
}

// --- DestroyTimer ---

void DestroyTimer::Describe(Description& description) {
  description.Field("releaseTimer", &DestroyTimer::m_ReleaseTimer);
  description.Field("timeScale", &DestroyTimer::m_TimeScale);
}

void DestroyTimer::OnUpdate() {
  m_ReleaseTimer -= clock::FrameSeconds() * m_TimeScale;
  if (m_ReleaseTimer <= 0) Util::DestroyGameObject(GetNode());
}

// --- ef_event_017 ---

void ef_event_017::OnStart() {
  ParticleTf = Need("ef_event_017/Particle System");
  // Hidden until Move has given it a first place, so that it does not flash up where it was built.
  ParticleTf->SetActive(false);
  angle = Util::RandFloat(0, 2 * Util::PI);
  Move(clock::FrameSeconds());
  ParticleTf->SetActive(true);
}

void ef_event_017::OnUpdate() {
  Move(clock::FrameSeconds());
}

void ef_event_017::Move(float seconds) {
  // After 60 PI the angles used below have made whole turns, angle * 4 / 5 makes 24 and angle * 4
  // / 3 makes 40, so the wrap causes no jump.
  constexpr float PI = Util::PI, WHOLE_PATH = 60 * PI;
  const float speed = std::sin(angle) * 0.15f + 0.45f;  // radians a second
  angle = std::fmod(angle + seconds * speed, WHOLE_PATH);
  const float distance = 0.85f - 0.35f * std::sin(angle);
  const float x = distance * std::cos(0.75f * PI * std::cos(PI * std::cos(angle * 4 / 5)));
  const float y = 0.8f * distance * std::sin(2 * PI / 3 * std::sin(PI * std::sin(angle * 4 / 3)));
  ParticleTf->SetLocalPosition({x, y, ParticleTf->LocalPosition().z});
}

ENGINE_COMPONENT(ParticleTimer);
ENGINE_COMPONENT(DestroyTimer);
ENGINE_COMPONENT(ef_event_017);

}  // namespace game
