// The showroom: a scene that shows what the engine can do, a page for each service, between the header and
// the footer of the game. Each page is a template and a small component.
#pragma once

#include <string>

#include "engine/base/Step.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

namespace game {

class TabRow;

class Showroom : public engine::Component {
 public:
  static void Describe(engine::Description& description);
  static engine::Ref<Showroom> Current();

  // A tab of the footer holds up to two pages.
  void Open(int tab, int page = 0);
  void OnBack() { Open(0); }
  // Above everything else; it is destroyed when one of its buttons is clicked and its end has been seen.
  engine::Ref<engine::Node> ShowDialog(const engine::TemplatePtr& dialog);

  void OnCreated() override;
  void OnUpdate() override;

 private:
  engine::Step Start();
  engine::Step CloseDialog(engine::Ref<engine::Node> dialog);
  void ShowHeader();

  engine::Ref<engine::Node> m_Pages, m_Header, m_Dialogs;
  engine::Ref<TabRow> m_Footer, m_Parts;
  engine::Ref<engine::Node> m_Page;
  int m_Tab = -1, m_Part = 0;
};

}  // namespace game
