#include "game/ui/SmallEffects.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/scene/Description.h"
#include "engine/ui/Image.h"

namespace game {
namespace {

constexpr float TURN = 100;          // degrees a second
constexpr float STRIP_LENGTH = 520;  // after which the picture repeats

}  // namespace

ENGINE_COMPONENT(NX_rot);
ENGINE_COMPONENT(Rotate);
ENGINE_COMPONENT(NX_UVscroll);
ENGINE_COMPONENT(CommonBgScroll);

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
  m_ScrollRect->SetAnchoredY(std::fmod(y, STRIP_LENGTH));
}

}  // namespace game
