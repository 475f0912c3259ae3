// The light under the lit tab of the footer. It glides from one to the next.
#pragma once

#include "engine/scene/Component.h"

namespace game {

class FooterMark : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  void OnAfterFrame() override;

 private:
  engine::Ref<engine::Node> LitTab() const;

  engine::Ref<engine::Node> m_Mark;
  engine::Ref<engine::Node> m_Tab;  // where it is, or glides to
  float m_From = 0;
  int m_Frame = 0;
};

}  // namespace game
