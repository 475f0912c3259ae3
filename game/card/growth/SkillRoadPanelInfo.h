// What one panel of a skill road gives. Header and footer stay within reach; the opener serves what they ask.
#pragma once

#include "engine/animation/Animator.h"
#include "game/card/data/SkillRoadRules.h"
#include "game/frame/SubScene.h"

namespace game {

class SkillRoadPanelInfo : public SubScene {
 public:
  void Set(int card_id, const road::Panel& data);
  Step Drive() override;
  bool IsFullScreen() const override { return false; }
  bool IsCommonUpdateDepth() const override { return true; }

 protected:
  void SetUp() override;

 private:
  Ref<engine::Animator> windowAnim_;
  bool m_IsClosed = false;
};

}  // namespace game
