/*
 * Looks up "All" once and keeps it in m_AllObj, which both buttons switch and SetText searches, so
 * labels must lie beneath it and SetUp must run first.
 */
#include "game/debug/viewers/PictureViewer.h"

#include "engine/ui/Label.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

void PictureViewer::SetUp() {
  DebugTool::SetUp();
  m_AllObj = m_Canvas->Need("All");
  m_AllObj->Need<UIOCommonButton>("HideButton")->SetOnClick([this] { m_AllObj->SetActive(false); });
  m_Canvas->Need<UIOCommonButton>("Bg")->SetOnClick([this] { m_AllObj->SetActive(true); });
}

void PictureViewer::SetText(std::string_view path, std::string text) {
  m_AllObj->Need<Label>(path)->SetText(std::move(text));
}

}  // namespace game
