// The base of everything that acts on a battle's or concert's stage: it goes by the battle's clock, and ends
// when the battle says so.
#pragma once

#include "engine/scene/Node.h"

namespace game {

class BattleBaseObject {
 public:
  explicit BattleBaseObject(engine::Node* obj) : m_Obj(obj) {}
  virtual ~BattleBaseObject() = default;

  virtual void Release();  // with its node; harmless the second time
  // `deltaTime` in battle seconds; without `updateAnim` the battle stands still.
  virtual void Update(float deltaTime, float speedScale, bool updateAnim) = 0;
  void TimeScale(float timeScale) { m_TimeScale = timeScale; }
  bool IsReleased() const { return m_IsRelease; }

  engine::Vec3 WorldPosition() const { return m_Obj ? m_Obj->Position() : engine::Vec3(0); }
  engine::Vec3 LocalPosition() const { return m_Obj ? m_Obj->LocalPosition() : engine::Vec3(0); }

  engine::Ref<engine::Node> m_Obj;

 protected:
  float AnimationSpeed(float speedScale, bool updateAnim) const {
    return updateAnim ? m_TimeScale * speedScale : 0;
  }

  float m_TimeScale = 1;
  bool m_IsRelease = false;
};

}  // namespace game
