/*
 * Two components that gather the particle systems below their node once, when created, and later
 * act on that list. StoryEffectObject starts and stops them; StoryBGObject tints them together
 * with the sprites.
 */
#include "game/story/stage/StoryEffectObject.h"

#include "engine/scene/Description.h"

namespace game {

ENGINE_COMPONENT(StoryEffectObject);
ENGINE_COMPONENT(StoryBGObject);

void StoryEffectObject::OnCreated() {
  GetNode()->GetOrAdd<SortingGroup>()->SetOrder(0);
  // Systems added below the node later are not in this list.
  particleList_ = GetNode()->GetAllBelow<ParticleSystem>(true);
}

void StoryEffectObject::StartParticle() {
  for (const Ref<ParticleSystem>& system : particleList_) {
    // A system may have been destroyed since the list was made.
    if (system) system->Play(false);
  }
}

void StoryEffectObject::StopParticle() {
  for (const Ref<ParticleSystem>& system : particleList_) {
    if (system) system->Stop(false);
  }
}

void StoryBGObject::OnCreated() {
  const Ref<Node> node = GetNode();
  spriteRendererList_ = node->GetAllBelow<Sprite>(true);
  // The own colours are kept so that SetColor can start from them each time.
  for (const Ref<ParticleSystem>& system : node->GetAllBelow<ParticleSystem>(true))
    m_Emitters.push_back({system, system->StartColor()});
  if (!node->HasRect()) return;
  // Anchored to all corners, the node follows the size of its parent.
  node->SetAnchorMin({0, 0});
  node->SetAnchorMax({1, 1});
}

void StoryBGObject::SetColor(float r, float g, float b, float a) {
  const Color light{r, g, b, a};
  for (const Ref<Sprite>& sprite : spriteRendererList_) {
    if (sprite) sprite->SetColor(light);
  }
  for (const auto& [system, ownColor] : m_Emitters) {
    if (!system) continue;
    // Multiplies the stored colour, not the current one, so repeated calls don't darken it
    // further: 0.5 under a light of 0.5 is 0.25 every time.
    system->SetStartColor(ownColor * light);
    // Living particles keep the colour they started with, so they are changed as well.
    for (Particle& particle : system->Particles()) particle.startColor = system->StartColor();
  }
}

}  // namespace game
