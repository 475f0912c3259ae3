// Components that give effects a lifetime or a way to go.
#pragma once

#include <vector>

#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Component.h"

namespace game {

// Particles that go by their owner's clock: they stand still while it does.
class ParticleTimer : public engine::Component {
 public:
  void OnCreated() override;
  ParticleTimer& SetEmissionTimer(float time);  // until nothing new is born; 0 for never
  ParticleTimer& SetReleaseTimer(float time);
  void UpdateParam(float deltaTime, bool updateAction);  // once a frame
  bool IsReleaseTime() const { return m_ReleaseTimer <= 0; }

 private:
  std::vector<engine::Ref<engine::ParticleSystem>> m_Particles;
  float m_EmissionTimer = 0;
  float m_ReleaseTimer = 5;
};

// Ends its node after a while.
class DestroyTimer : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  void OnUpdate() override;

  float m_ReleaseTimer = 5;  // seconds
  float m_TimeScale = 1;
};

// Leads its particles along a path that winds around the middle and hardly ever repeats.
class ef_event_017 : public engine::Component {
 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void Move(float seconds);
  engine::Ref<engine::Node> ParticleTf;
  float angle = 0;
};

}  // namespace game
