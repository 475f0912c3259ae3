/*
 * Lets performers be posed through chained calls and keeps their motions at the speed of their
 * screen. The figure belongs to a control that the unit holds until Release, while the calls go to
 * the spine taken from it. Cards join this with their battle numbers, and the conductor is a
 * simpler figure with a clock rule of its own.
 */
#include "game/battle/stage/SpineUnit.h"

#include "game/figure/Rounds.h"
#include "game/util/Objects.h"

namespace game {

namespace {
// Performers go into the first layer as they are made; ChangeLayer moves them to the second.
constexpr char PERFORMERS_LAYER[] = "Staff", STAGE_LAYER[] = "Default";
}

// The order counts: the base reads the transform before the pointer is moved, and m_Spine is then
// read from the member, as `figure` no longer holds it.
SpineUnit::SpineUnit(SpineControl::Pointer figure)
    : BattleBaseObject(figure->m_Transform), m_SpineCtrl(std::move(figure)), m_Spine(m_SpineCtrl->m_Spine) {}

void SpineUnit::Release() {
  // A second call ends here, before it could reach the control that the first one dropped.
  if (std::exchange(m_IsRelease, true)) return;
  m_SpineCtrl->Release();
  m_SpineCtrl = nullptr;
}

// This is the Update that acts; the one with three arguments does nothing for these figures.
void SpineUnit::Update(float, float speedScale, bool updateAnim, bool) {
  if (m_Spine) m_Spine->TimeScale(AnimationSpeed(speedScale, updateAnim));
}

SpineUnit& SpineUnit::SetBody(std::string_view body, bool loop, float mixDuration) {
  if (m_Spine) m_Spine->Play(body, loop, mixDuration);
  return *this;
}

SpineUnit& SpineUnit::SetFace(std::string_view face) {
  if (m_Spine) m_Spine->SetFace(face);
  return *this;
}

SpineUnit& SpineUnit::SetEyeAnim(bool active) {
  if (m_Spine) m_Spine->SetEyeAnim(active, false);
  return *this;
}

SpineUnit& SpineUnit::UpdateMotion() {
  if (m_Spine) m_Spine->UpdateMotion();
  return *this;
}

SpineUnit& SpineUnit::SetNextMotion(std::string_view body, std::string_view face, bool eyeAnim, bool loop) {
  if (m_Spine) m_Spine->AddNextMotion({std::string(body), std::string(face), loop, eyeAnim, false, MIX});
  return *this;
}

SpineUnit& SpineUnit::Loop(std::string_view body) {
  // The body is set first, and that drops queued motions, so the loop isn't replaced by an older
  // one.
  return SetBody(body, true, MIX).SetFace(SpineMotion::Face::f_default).SetEyeAnim(true);
}

void SpineUnit::ChangeLayer() {
  if (m_Obj) Util::SetLayer(*m_Obj, STAGE_LAYER);
}

SpinePlayer::SpinePlayer(SpineControl::Pointer figure) : SpineUnit(std::move(figure)) {
  Util::SetLayer(*m_Obj, PERFORMERS_LAYER);
}

SpineChara::SpineChara(SpineControl::Pointer figure, int index, int deckIndex, std::shared_ptr<HaveCard> card,
                       const std::shared_ptr<HaveAssistCard>& assist)
    : SpineUnit(std::move(figure)), StageCard(index, deckIndex, std::move(card), assist) {
  Util::SetLayer(*m_Obj, PERFORMERS_LAYER);
}

SpineChara::SpineChara(SpineControl::Pointer figure, int index, int deckIndex,
                       std::shared_ptr<SupportUser> support)
    : SpineUnit(std::move(figure)), StageCard(index, deckIndex, std::move(support)) {
  Util::SetLayer(*m_Obj, PERFORMERS_LAYER);
}

Vec3 SpineChara::TextPosition(int height) const {
  // A height of 0 is 2.5 above the figure's position, and each further step adds half a unit.
  return WorldPosition() + Vec3(0, 2.5f + 0.5f * static_cast<float>(height), 0);
}

SpineConductor::SpineConductor(Node* obj)
    : BattleBaseObject(obj), m_Spine(obj->Find<SkeletonFigure>("Spine")) {}

void SpineConductor::Update(float, float speedScale, bool) {
  // The pause flag is left out on purpose of the beat: only the speeds count here, so a pause
  // doesn't stop it.
  if (m_Spine) m_Spine->SetTimeScale(m_TimeScale * speedScale);
}

void SpineConductor::Anim_Play(float seconds) {
  SetAnimation("012_common_play");
  // Winds the entry that the line above has just started, so the two can't change places.
  if (m_Spine) Wind(m_Spine->Current(0), seconds);
}

void SpineConductor::SetAnimation(std::string_view name) {
  if (m_Spine) m_Spine->Set(0, name, true);
}

}  // namespace game
