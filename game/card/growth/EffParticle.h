// Sparks that fly in a curve from a blooming item to the mascot.
#pragma once

#include <vector>

#include "engine/scene/Template.h"
#include "game/card/growth/ObjBase.h"

namespace game::growth {

class ParticleSystemEffect {
 public:
  ParticleSystemEffect(Node& spark, engine::Vec2 start, engine::Vec2 comp1, engine::Vec2 comp2,
                       engine::Vec2 target);
  void Update(float seconds);
  bool IsEnd() const;

  Ref<Node> obj;

 private:
  engine::Vec2 start_pos, comp1_pos, comp2_pos, target_pos;
  float ratio;  // of its speed
  float start_time = 0, wait_time = 0;
};

class EffParticle {
 public:
  // All places are within `parent`; the two that bend the way count from the start.
  struct Flight {
    engine::Vec2 start, c1, c2, target;
  };

  void LoadParticleSystemEffect(const engine::TemplatePtr& spark, Node& parent, int Num,
                                const Flight& flight);
  void Update(float seconds);
  void ReleaseParticleSystemEffects();

 private:
  std::vector<ParticleSystemEffect> particleSystemEffects;
};

}  // namespace game::growth
