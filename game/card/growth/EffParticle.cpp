/*
 * Moves sparks along cubic curves, blending between four points until one place is left. Loading
 * clears the old sparks and makes new ones; Update must then run each frame, and once every spark
 * has ended it stops their particle systems. The nodes stay until they are released or loaded
 * anew.
 */
#include "game/card/growth/EffParticle.h"

#include "engine/particles/ParticleSystem.h"
#include "game/util/Maths.h"
#include "game/util/Objects.h"

namespace game::growth {
namespace {

// After the wait, start_time grows by 4.5 to 5 a second, so a spark needs about 0.2 + 1.3 / 5 =
// 0.46 to 0.2 + 1.3 / 4.5 = 0.49 seconds in all.
constexpr float GATHER_SECONDS = 0.2f, END = 1.3f;  // it rests on its target for what is above 1
constexpr float UNIT = 30;                          // of the scatter

float Scatter(float least, float most) {
  return Util::RandFloat(least, most) * UNIT;
}

}  // namespace

ParticleSystemEffect::ParticleSystemEffect(Node& spark, Vec2 start, Vec2 comp1, Vec2 comp2, Vec2 target)
    : obj(&spark),
      start_pos(start),
      comp1_pos(comp1),
      comp2_pos(comp2),
      target_pos(target),
      ratio(Util::RandFloat(4.5f, 5)) {
  obj->SetLocalPosition({start, 0});
}

bool ParticleSystemEffect::IsEnd() const {
  return start_time >= END;
}

void ParticleSystemEffect::Update(float seconds) {
  if (IsEnd()) return;
  const float t = std::min(1.0f, start_time);
  const Vec2 a = glm::mix(start_pos, comp1_pos, t), b = glm::mix(comp1_pos, comp2_pos, t),
             c = glm::mix(comp2_pos, target_pos, t);
  obj->SetLocalPosition({glm::mix(glm::mix(a, b, t), glm::mix(b, c, t), t), 0});
  wait_time += seconds;
  if (wait_time >= GATHER_SECONDS) start_time += seconds * ratio;
}

void EffParticle::LoadParticleSystemEffect(const TemplatePtr& spark, Node& parent, int Num,
                                           const Flight& flight) {
  ReleaseParticleSystemEffects();
  for (int n = 1; n <= Num; ++n) {
    const Ref<Node> node = Instantiate(spark, &parent);
    if (!node) return;
    node->SetName(Format("Eff_{0}", n));
    Util::SetLayer(*node, parent.Layer());
    const Vec2 start = flight.start + Vec2(Scatter(-0.8f, 0.8f), Scatter(-0.8f, 0.8f));
    // Both corners hang on the scattered start, so they shift with it, by up to 90 more to the
    // left and 90 up or down. Only the target is common to all sparks.
    const auto bend = [&](Vec2 corner) { return start + corner + Vec2(-Scatter(0, 3), Scatter(-3, 3)); };
    particleSystemEffects.emplace_back(*node, start, bend(flight.c1), bend(flight.c2), flight.target);
  }
}

void EffParticle::Update(float seconds) {
  for (ParticleSystemEffect& spark : particleSystemEffects) spark.Update(seconds);
  if (!std::ranges::all_of(particleSystemEffects, &ParticleSystemEffect::IsEnd)) return;
  for (const ParticleSystemEffect& spark : particleSystemEffects)
    spark.obj->GetBelow<ParticleSystem>()->Stop();
}

void EffParticle::ReleaseParticleSystemEffects() {
  // The list is emptied before the nodes go, so a second call finds nothing to destroy.
  for (const ParticleSystemEffect& spark : std::exchange(particleSystemEffects, {}))
    Util::DestroyGameObject(spark.obj);
}

}  // namespace game::growth
