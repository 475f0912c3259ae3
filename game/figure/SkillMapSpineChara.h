// A figure that a template places and that only waits.
#pragma once

#include "engine/scene/Component.h"
#include "engine/skeleton/SkeletonFigure.h"

namespace game {

class SkillMapSpineChara : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  void Init(int animID);
  void Set();
  void OnUpdate() override;

  engine::Ref<engine::SkeletonFigure> m_SkeletonAnim;
  int m_AnimID = 0;     // 1 waits; others do nothing
  int m_Int_value = 0;  // begins anew each frame, from a second after Set on
  float m_Float_value = 0;

 private:
  void Wait();
};

}  // namespace game
