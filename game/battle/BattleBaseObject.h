// The base of everything that acts on a battle's or concert's stage: it goes by the battle's clock, and ends
// when the battle says so.
#pragma once

#include "engine/scene/Node.h"

namespace game {

class BattleBaseObject {
 public:
  explicit BattleBaseObject(engine::Node* obj) : m_Obj(obj) {}
  virtual ~BattleBaseObject() = default;

  virtual void Release();  // with its node
  // `deltaTime` in battle seconds; without `updateAnim` the battle stands still.
  virtual void Update(float deltaTime, float speedScale, bool updateAnim) = 0;
  void TimeScale(float scale) { m_TimeScale = scale; }
  bool IsReleased() const { return m_IsReleased; }

 protected:
  engine::Ref<engine::Node> m_Obj;
  float m_TimeScale = 1;

 private:
  bool m_IsReleased = false;
};

}  // namespace game
