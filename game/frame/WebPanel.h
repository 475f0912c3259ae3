// The panel in which a page of the publisher is read. Util::CreateWebView3 opens it over everything else; it
// has no button of its own, whoever opened it closes it.
#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/ScrollArea.h"

namespace game {

class WebPanel : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  void SetMargins(int left, int top, int right, int bottom);  // pixels to the edges of the screen
  void LoadAddress(const std::string& address);               // http, https or the path of a file
  static void TakeMessage(const std::string& message);        // what a page says: addresses go to the browser

 private:
  void Show(std::string_view html);
  void Follow(const std::string& link);

  engine::Ref<engine::Node> m_Panel, m_Kinds;
  engine::Ref<engine::ScrollArea> m_Area;
  std::string m_Folder;  // of the page, where its links begin
};

}  // namespace game
