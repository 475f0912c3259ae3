/*
 * Puts passing pictures into a battle in three places: marks over the heads, effects on the 3D
 * stage and overlays in front of it. Each kind begins with Instantiate and is then handed to the
 * list that looks after it: m_DamageObj for marks, m_Effect for stage effects, m_UpdateFuncs for
 * overlays. The more special makers call the basic one of their kind and add text, colour, place
 * or scale to the node it returns.
 */
#include "game/battle/Battle.h"
#include "game/util/ConstData.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

constexpr float MARK_SECONDS = 1.5f;
constexpr float PLAIN_NUMBER_SCALE = 0.68f;

}  // namespace

// --- Over the heads ---

// All canvases are alike in size.
Vec2 Battle::ToCanvas(Vec3 world) const {
  return Util::WorldToCanvas(world, *m_3DCamera, *m_FrontCamera, *m_FrontCanvasRect);
}

Ref<Node> Battle::CreateMark(const Template& mark, Node* layer, Vec3 world) {
  const Ref<Node> obj = Instantiate(mark, layer);
  // The place on the canvas is worked out once, here; nothing in this method follows an owner that
  // moves on.
  obj->SetAnchoredPosition(ToCanvas(world));
  m_DamageObj.push_back(std::make_shared<AnimationTimerObj>(obj, MARK_SECONDS));
  return obj;
}

void Battle::CreateNumber(Vec3 world, int value, bool critical) {
  const Ref<Node> number = CreateMark(r_NumberBaseObj, m_DamageRect, world);
  if (!critical) number->SetLocalScale(PLAIN_NUMBER_SCALE);
  number->Need<ImageNumber>("Value")->SetNumber(value).SetColor(critical ? ConstData::COLOR_CRITICAL
                                                                         : ConstData::COLOR_WHITE);
}

void Battle::CreateText(Vec3 world, const std::string& text, const Color& color) {
  const Ref<Label> label = CreateMark(r_TextBaseObj, m_DamageRect, world)->Need<Label>("Value");
  label->SetText(text);
  label->SetColor(color);
}

void Battle::CreateExciteEffect(const LiveMob& mob) {
  // The balloon floats 1.2 units above a cat's position and 3 above that of the others.
  CreateMark(r_ExciteEmoObj, m_BalloonRect, mob.WorldPosition() + Vec3(0, mob.IsCat() ? 1.2f : 3, 0));
}

// --- On the stage ---

Ref<Node> Battle::CreateEffect(const Template& effect, Vec3 position, Node* parent, float seconds) {
  const Ref<Node> obj = Instantiate(effect, parent);
  obj->SetPosition(position);
  m_Effect.push_back(std::make_shared<ParadeParticle>(obj));
  // With zero or less no timer is set here.
  if (seconds > 0) m_Effect.back()->SetTimer(seconds);
  return obj;
}

Ref<Node> Battle::CreateEffectAt(const Template& effect, const SpineChara& chara) {
  return CreateEffect(effect, chara.WorldPosition() + Vec3(0, 0, 1), m_Effect3DLayer);
}

// The template has a staff for each style and bits for each attribute. It curls away from the middle.
void Battle::CreateAttackEffect(const Template& effect, const SpineChara& chara, int style) {
  const Ref<Node> obj = CreateEffectAt(effect, chara);
  for (const std::string& part : {Format("Style{0}", style), Format("Attr{0}", chara.m_Attr)}) {
    // A template may lack a part, which is then passed over. Style 0 with attribute 2 looks for
    // "Style0" and "Attr2".
    if (const Ref<Node> shown = obj->Find(part)) shown->SetActive(true);
  }
  if (chara.LocalPosition().x < 0) obj->SetLocalScale({-1, 1, 1});
}

// --- In front of it ---

Ref<Node> Battle::CreateOverlay(const Template& overlay, Node* layer) {
  const Ref<Node> obj = Instantiate(overlay, layer);
  auto follow = [this, obj] {
    if (!obj) return false;
    const float speed = m_HoldsOverlays ? 0 : m_SpeedScale;
    // The speed is written anew on every call, so a hold or a change of battle speed also reaches
    // overlays that are already playing.
    for (const Ref<Skeleton>& skeleton : obj->GetAllBelow<Skeleton>()) skeleton->SetTimeScale(speed);
    for (const Ref<Animator>& animator : obj->GetAllBelow<Animator>()) animator->SetSpeed(speed);
    // Particles are stepped by hand, and m_HoldsOverlays does not stop them.
    for (const Ref<ParticleSystem>& particles : obj->GetAllBelow<ParticleSystem>(false))
      particles->Advance(DeltaTime(false));
    return true;
  };
  // Called once before it is queued, so that the overlay has the right speed from the start.
  follow();
  m_UpdateFuncs.push_back(std::move(follow));
  return obj;
}

Ref<Node> Battle::CreateFittedOverlay(const Template& overlay) {
  const Ref<Node> obj = CreateOverlay(overlay, m_UIEffectLayer);
  Util::SetObjectScaleScreenRaito(*obj);
  return obj;
}

// Clears what the skeleton was doing and plays the motion once on track 0. Without mixing time it
// does not blend in from an earlier pose, and advancing by 0 applies the first pose now instead of
// at the next update. The entry may be null, so callers must allow for that.
SkeletonEntryPtr Battle::PlayFromStart(Skeleton& skeleton, std::string_view motion) {
  skeleton.Reset();
  SkeletonEntryPtr entry = skeleton.Set(0, motion, false);
  if (entry) entry->SetMixSeconds(0);
  skeleton.Advance(0);
  return entry;
}

}  // namespace game
