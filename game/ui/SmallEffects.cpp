/*
 * Keeps parts of a template in motion, each component working on its own node frame by frame.
 * Turning and the background add a step scaled by the length of the frame, so their speed does not
 * hang on the frame rate, while the texture's place is worked out anew from the game's clock.
 * RestsBehindBlur instead stops and resumes what stands beside it.
 */
#include "game/ui/SmallEffects.h"

#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Camera.h"
#include "engine/scene/Description.h"
#include "engine/ui/Image.h"

namespace game {
namespace {

constexpr float TURN = 100;          // degrees a second
constexpr float STRIP_LENGTH = 520;  // after which the picture repeats
constexpr float WINDOW_BLUR = 1;     // the least that a window ends with

bool IsBehindWindow(const Node& part) {
  const Ref<Canvas> canvas = Canvas::Of(&part);
  const Ref<Camera> own = canvas ? canvas->GetCamera() : nullptr;
  // A blur counts if its camera draws at the depth of the part's own or later. A part without a
  // canvas or a canvas camera never rests.
  return own && std::ranges::any_of(Camera::All(), [&](const Ref<Camera>& camera) {
           const Ref<Blur> blur = camera->Depth() >= own->Depth() ? camera->Get<Blur>() : nullptr;
           return blur && blur->IsOn() && camera->IsOn() && blur->Size() >= WINDOW_BLUR;
         });
}

}  // namespace

ENGINE_COMPONENT(NX_rot);
ENGINE_COMPONENT(Rotate);
ENGINE_COMPONENT(NX_UVscroll);
ENGINE_COMPONENT(CommonBgScroll);
ENGINE_COMPONENT(RestsBehindBlur);

void NX_rot::Describe(Description& description) {
  description.Field("x", &NX_rot::rot_x);
  description.Field("y", &NX_rot::rot_y);
  description.Field("z", &NX_rot::rot_z);
}

void NX_rot::OnUpdate() {
  GetNode()->Turn(Vec3(rot_x, rot_y, rot_z) * clock::FrameSeconds(), true);
}

void Rotate::OnUpdate() {
  GetNode()->Turn({0, TURN * clock::FrameSeconds(), 0}, true);
}

void NX_UVscroll::Describe(Description& description) {
  description.Field("speed", &NX_UVscroll::SPEED);
}

void NX_UVscroll::OnUpdate() {
  // Only the fraction is used: 2.6 seconds at speed 2 are 5.2 rounds, an offset of 0.2. It is
  // taken in double, so that precision does not fade as the clock grows.
  const double rounds = clock::GameSeconds() * SPEED;
  if (const Ref<RawImage> image = Get<RawImage>())
    image->SetTextureArea({0, static_cast<float>(rounds - std::floor(rounds)), 1, 1});
}

void CommonBgScroll::Describe(Description& description) {
  description.Field("speed", &CommonBgScroll::m_ScrollSpeed);
}

void CommonBgScroll::OnUpdate() {
  if (!m_ScrollRect) return;
  const float y = m_ScrollRect->AnchoredPosition().y - m_ScrollSpeed * clock::FrameSeconds();
  // The remainder keeps its sign: -521 becomes -1, where the picture looks the same.
  m_ScrollRect->SetAnchoredY(std::fmod(y, STRIP_LENGTH));
}

void RestsBehindBlur::OnAfterFrame() {
  const bool rests = IsBehindWindow(*GetNode());
  if (const Ref<Animator> animator = Get<Animator>()) animator->SetSpeed(rests ? 0 : 1);
  // The particles are moved on by hand, and a step of 0 leaves them as they are.
  if (const Ref<ParticleSystem> particles = Get<ParticleSystem>())
    particles->Advance(rests ? 0 : clock::FrameSeconds());
}

}  // namespace game
