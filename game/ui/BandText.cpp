/*
 * Builds a caption band from a template and runs its animator and skeletons at one shared speed.
 * The band stands still from OnCreated until Play starts it. OnUpdate then adds up frame time and
 * ends the run by that clock, not by the state of the animation.
 */
#include "game/ui/BandText.h"

#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr float LENGTH = 2.5f;  // seconds for each unit of speed: what a screen waits for
constexpr float USUAL_SPEED = 0.75f;

}  // namespace

ENGINE_COMPONENT(BandText);

static Ref<BandText> MakeBand(Node* parent) {
  const Ref<BandText> band = Instantiate<BandText>(LoadTemplate("BandText/BandText"), parent);
  if (band) Util::TakeLayer(*band->GetNode());
  return band;
}

Ref<BandText> BandText::Create(Node* parent) {
  const Ref<BandText> band = MakeBand(parent);
  if (band) Util::SetObjectScaleScreenRaito(*band->GetNode());
  return band;
}

// Null if the template gives no band. Unlike Create, it does not scale for the screen.
Ref<BandText> BandText::CreatePlay(Node* parent, std::string_view text) {
  const Ref<BandText> band = MakeBand(parent);
  if (!band) return nullptr;
  band->SetText(text);
  band->AutoDestroy(true);
  band->Play(USUAL_SPEED);
  return band;
}

void BandText::OnCreated() {
  m_Anim = Get<Animator>();
  m_Spine = {Need<SkeletonGraphic>("Spine1"), Need<SkeletonGraphic>("Spine2")};
  m_Shadow = Need<Label>("Text/Shadow");
  m_Text = Need<Label>("Text/Text");
  SetSpeed(0);
}

void BandText::SetText(std::string_view text) {
  for (const Ref<Label>& label : {m_Shadow, m_Text}) label->SetText(text);
}
void BandText::SetFontSize(float size) {
  for (const Ref<Label>& label : {m_Shadow, m_Text}) label->SetFontSize(size);
}
void BandText::SetFontSpacing(float spacing) {
  for (const Ref<Label>& label : {m_Shadow, m_Text}) label->SetLetterSpacing(spacing);
}

void BandText::SetSpeed(float speed) {
  if (m_Anim) m_Anim->SetSpeed(speed);
  for (const Ref<SkeletonGraphic>& spine : m_Spine) {
    if (spine) spine->SetTimeScale(speed);
  }
}

void BandText::Play(float speed) {
  // A call while the band runs is ignored, speed included; after the end, a new call counts from
  // zero again.
  if (m_IsPlay) return;
  m_IsPlay = true;
  m_IsFinished = false;
  m_Speed = speed;
  m_Time = 0;
  SetSpeed(speed);
}

void BandText::OnUpdate() {
  if (!m_IsPlay) return;
  m_Time += clock::FrameSeconds();
  // At a speed of 0.75 the end comes after 0.75 * 2.5 = 1.875 seconds of frame time.
  if (m_Time < m_Speed * LENGTH) return;
  m_IsPlay = false;
  m_IsFinished = true;
  if (m_AutoDestroy) Destroy(GetNode());
}

}  // namespace game
