// What lets a story start, stop and tint the effects on its stage.
#pragma once

#include <vector>
#include "engine/particles/ParticleSystem.h"

namespace game {

// An effect that is drawn as one thing.
class StoryEffectObject : public engine::Component {
 public:
  void OnCreated() override;
  void StartParticle();
  void StopParticle();  // living particles finish
  void SetBaseScale(float scale) { GetNode()->SetLocalScale(engine::Vec3(scale)); }

 private:
  std::vector<engine::Ref<engine::ParticleSystem>> particleList_;
};

// An effect that covers its place and takes the place's light.
class StoryBGObject : public engine::Component {
 public:
  void OnCreated() override;
  void SetColor(float r, float g, float b, float a);

 private:
  struct Emitter {
    engine::Ref<engine::ParticleSystem> system;
    engine::Color ownColor;
  };
  std::vector<engine::Ref<engine::Sprite>> spriteRendererList_;
  std::vector<Emitter> m_Emitters;
};

}  // namespace game
