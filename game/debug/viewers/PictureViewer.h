// A tool that shows pictures over the whole screen, with controls that can be put away.
#pragma once

#include "game/debug/kit/DebugTool.h"

namespace game {

class PictureViewer : public DebugTool {
 protected:
  void SetUp() override;  // "HideButton" hides the controls "All", a tap on "Bg" shows them again
  void SetText(std::string_view path, std::string text);

  Ref<engine::Node> m_AllObj;
};

}  // namespace game
