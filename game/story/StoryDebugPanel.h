// What testers see over a story: the script's heading, its clocks, and some buttons. For everybody else it
// hides itself.
#pragma once

#include <string_view>

#include "engine/scene/Component.h"

namespace game {

class SubEvent;

class StoryDebugPanel : public engine::Component {
 public:
  static engine::Ref<StoryDebugPanel> Of(const SubEvent& player);

  void SetCaption(std::string_view text);
  bool ClearsSkipFade() const { return m_ClearsSkipFade; }

  void OnCreated() override;
  void OnAfterFrame() override;

 private:
  void BindSwitch(std::string_view path, bool& isOn, engine::Callable<void()> flipped = {});

  engine::Ref<SubEvent> m_Player;
  bool m_TitleSwitch = true, m_ClearsSkipFade = false, m_SpareSwitch = false;
};

}  // namespace game
