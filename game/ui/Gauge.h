// A bar that fills from the left. Its fill never gets narrower than its round ends.
#pragma once

#include "engine/scene/Component.h"

namespace game {

class Gauge : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  float Value() const { return m_Value; }  // 0 to 1
  void SetValue(float value);              // at once
  void RunTo(float value);                 // in twelve frames

  void OnCreated() override { Place(m_Value); }
  void OnAfterFrame() override;

 private:
  void Place(float value);

  engine::Ref<engine::Node> m_Fill;  // in a node that is the room it can take
  float m_Value = 0;
  float m_From = 0;
  int m_Frame = 0;  // of the run; 0 while it rests
};

}  // namespace game
