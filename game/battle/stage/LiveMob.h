// Those who stand before the stage: listeners, and the critic.
#pragma once

#include <string_view>

#include "engine/skeleton/SkeletonFigure.h"
#include "game/battle/BattleBaseObject.h"
#include "game/battle/rules/Listener.h"

namespace game {

class LiveMob : public BattleBaseObject, public Listener {
 public:
  enum class Mode { APPER, WAIT };  // walks in; stands in its place
  struct Motion {
    static constexpr std::string_view IDLE = "012_common_idle", WALK = "012_common_walk",
                                      MELODY = "012_rhythm_b", RHYTHM = "012_rhythm_c",
                                      HARMONY = "012_harmony_c", IDLE_FRONT = "012_common_idle_front",
                                      IDLE_BACK = "012_common_idle_back";
  };

  LiveMob(engine::Node* figure, const Listener& numbers, Mode mode);

  void Update(float deltaTime, float speedScale, bool updateAnim) final;
  // `rand`: out of step with the others.
  virtual void SetAnimation(std::string_view anim, bool loop, bool rand) {}
  void SetCoverColor(float alpha);  // as dark as what lies under the cover

  // Makes children small and cats large; due again with each motion.
  static void ResizeBones(engine::Skeleton& skeleton, int sdType);

  bool IsCat() const;
  engine::Vec3 TextPosition(int height) const;
  engine::Vec3 GaugePosition() const;  // right above the head

  Mode m_Mode;
  int m_SDType = -1;  // MLiveMobSD::Type

 protected:
  virtual void WalkIn(float deltaTime) = 0;

  engine::Ref<engine::SkeletonFigure> m_Spine;
};

// Both are made at their place, from a figure with the child "Spine".
class Phase1Mob : public LiveMob {
 public:
  Phase1Mob(engine::Node* figure, int index, const MEnemy::One& enemy, int lv, Mode mode, int targetStyle);
  void SetAnimation(std::string_view anim, bool loop, bool rand) override;

 private:
  void StartWalk();
  void WalkIn(float deltaTime) override;

  engine::Vec3 m_TargetPos{0}, m_MoveVec{0};
};

class Phase1Boss : public LiveMob {
 public:
  static constexpr float MOVE_TIME = 3, ALPHA_TIME = 0.5f;

  Phase1Boss(engine::Node* figure, int index, const MBossEnemy::One& critic);
  void SetReviewerAnimation(std::string_view anim, float mixDuration);

 private:
  void WalkIn(float deltaTime) override;

  float m_Timer = 0;
  float m_StartX, m_TargetX;
};

}  // namespace game
