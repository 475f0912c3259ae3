// The figures that perform in battles and concerts, going by their screen's clock.
#pragma once

#include <memory>
#include <string_view>

#include "game/battle/BattleBaseObject.h"
#include "game/battle/rules/StageCard.h"
#include "game/figure/SpineControl.h"

namespace game {

class SpineUnit : public BattleBaseObject {
 public:
  static constexpr float MIX = 0.2f;  // seconds in which one motion passes into the next

  explicit SpineUnit(SpineControl::Pointer figure);

  void Release() override;
  void Update(float deltaTime, float speedScale, bool updateAnim) override {}
  virtual void Update(float deltaTime, float speedScale, bool updateAnim, bool updateExec);

  SpineUnit& SetBody(std::string_view body, bool loop, float mixDuration);  // drops what is queued
  SpineUnit& SetFace(std::string_view face);
  SpineUnit& SetEyeAnim(bool active);
  SpineUnit& UpdateMotion();
  SpineUnit& SetNextMotion(std::string_view body, std::string_view face, bool eyeAnim, bool loop);
  SpineUnit& Loop(std::string_view body);  // with the everyday face, blinking
  void ChangeLayer();                      // from the performers' layer to that of the stage

  SpineControl::Pointer m_SpineCtrl;
  engine::Ref<VeldSpine> m_Spine;
};

// The heroine.
class SpinePlayer : public SpineUnit {
 public:
  explicit SpinePlayer(SpineControl::Pointer figure);
};

// A card.
class SpineChara : public SpineUnit, public StageCard {
 public:
  SpineChara(SpineControl::Pointer figure, int index, int deckIndex, std::shared_ptr<HaveCard> card,
             const std::shared_ptr<HaveAssistCard>& assist);
  SpineChara(SpineControl::Pointer figure, int index, int deckIndex, std::shared_ptr<SupportUser> support);

  engine::Vec3 TextPosition(int height) const;  // of a line of text over its head
};

// A plain skeleton in the child "Spine", who goes on beating time while all others stand still.
class SpineConductor : public BattleBaseObject {
 public:
  explicit SpineConductor(engine::Node* obj);

  void Update(float deltaTime, float speedScale, bool updateAnim) override;
  void SetAnimation(std::string_view name);
  void Anim_Play(float seconds);  // from where the beat is after so many seconds of the motion
  void Anim_Idle() { SetAnimation("012_common_idle"); }

  engine::Ref<engine::SkeletonFigure> m_Spine;
};

}  // namespace game
