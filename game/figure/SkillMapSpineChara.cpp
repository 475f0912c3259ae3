/*
 * Keeps a figure in its looping wait motion, for m_AnimID 1 alone. Init has to come before Set,
 * because Wait does nothing until the skeleton figure has been found.
 */
#include "game/figure/SkillMapSpineChara.h"

#include "engine/base/Clock.h"
#include "engine/scene/Description.h"

namespace game {

void SkillMapSpineChara::Describe(Description& description) {
  description.Field("animID", &SkillMapSpineChara::m_AnimID);
  description.Field("restarts", &SkillMapSpineChara::m_Int_value);
  description.Method("Init", &SkillMapSpineChara::Init);
  description.Method("Set", &SkillMapSpineChara::Set);
}

void SkillMapSpineChara::Init(int) {
  m_SkeletonAnim = Get<SkeletonFigure>();
}

void SkillMapSpineChara::Set() {
  if (m_AnimID != 1) return;
  Wait();
  m_Int_value = 0;
  m_Float_value = 0;
}

void SkillMapSpineChara::OnUpdate() {
  if (m_AnimID != 1) return;
  // Set clears m_Int_value, so the loop normally runs on undisturbed; the restart needs a value
  // given afterwards.
  if (m_Int_value != 0 && m_Float_value >= 1) Wait();
  m_Float_value += clock::FrameSeconds();
}

void SkillMapSpineChara::Wait() {
  if (m_SkeletonAnim) m_SkeletonAnim->Set(0, "wait", true);
}

ENGINE_COMPONENT(SkillMapSpineChara);

}  // namespace game
