/*
 * Brings skeleton figures and particle effects into a known state before a show uses them. Restart
 * clears whatever a figure was playing and starts afresh on track 0, the same track that HasEnded
 * and JumpToEnd read. The rest place the wipe, fit particles to the screen and make materials.
 */
#include "game/gacha/effect/ShowParts.h"

#include "engine/host/Screen.h"
#include "engine/particles/ParticleSystem.h"
#include "game/util/ConstData.h"
#include "game/util/Objects.h"
#include "game/util/Util.h"

namespace game::ShowParts {

void TakeWipe(SkeletonFigure& wipe, Node& parent, Vec3 position, Vec3 scale) {
  constexpr int ORDER = 5;
  parent.SetLocalPosition(Vec3(0));
  parent.SetLocalScale(1);
  const Ref<Node> node = wipe.GetNode();
  node->SetParent(&parent);
  node->SetLocalPosition(position);
  node->SetLocalScale(scale);
  Util::SetLayer(*node, ConstData::Layer_Profile());
  wipe.SetSortingOrder(ORDER);
}

SkeletonEntryPtr Restart(SkeletonFigure& figure, std::string_view motion, bool loops) {
  figure.GetNode()->SetActive(true);
  figure.SetAlpha(1);
  figure.Clear(0);
  figure.Reset();
  figure.SetMixSeconds(0);
  const SkeletonEntryPtr entry = figure.Set(0, motion, loops);
  figure.Advance(0);
  return entry;
}

bool HasEnded(const Skeleton& figure) {
  const SkeletonEntryPtr entry = figure.Current(0);
  return !entry || entry->HasEnded();
}

void JumpToEnd(Skeleton& figure) {
  if (const SkeletonEntryPtr entry = figure.Current(0)) figure.Advance(entry->End());
}

// The factor is width / height / 1.792, at most 1: 1024 x 768 gives about 0.74, and 2400 x 1080
// stays at 1. It multiplies the scale already there, so call this once per effect.
void FitParticles(const Node& effect) {
  constexpr float WIDE = 1.792f;
  const float flEffectScaling = std::min(screen::Size().x / screen::Size().y / WIDE, 1.f);
  for (const Ref<ParticleSystem>& particles : effect.GetAllBelow<ParticleSystem>()) {
    const Ref<Node> node = particles->GetNode();
    node->SetLocalScale(node->LocalScale() * Vec3(flEffectScaling, flEffectScaling, 1));
  }
}

MaterialPtr MaterialWith(std::string_view name, TexturePtr texture) {
  const MaterialPtr original = LoadMaterial(Format("uioTool/GachaEffect/Spine/mat/{0}", name));
  if (!original) return nullptr;
  // The copy takes the texture, so the loaded original stays as it was.
  const MaterialPtr copy = original->Copy();
  copy->Set(SkeletonSheet::TEXTURE, std::move(texture));
  return copy;
}

}  // namespace game::ShowParts
