// Tabs side by side, one of them lit. Each child that is a button is a tab; its parts "On" and "Off" are its
// two looks. A mark lies under the lit tab and glides to the next one.
#pragma once

#include <vector>

#include "engine/base/Callable.h"
#include "engine/scene/Component.h"

namespace game {

class TabRow : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  int Count() const { return static_cast<int>(Tabs().size()); }
  int Chosen() const { return m_Chosen; }  // from 0
  void Choose(int tab);                    // glides there and tells the handler, also when it is lit already
  void Show(int tab);                      // is there at once and tells nobody
  void SetOnChoose(engine::Callable<void(int)> handler) { m_OnChoose = std::move(handler); }

  void OnCreated() override;
  void OnAfterFrame() override;

 private:
  std::vector<engine::Ref<engine::Node>> Tabs() const;
  void Light(int tab);
  void PlaceMark(float part);

  engine::Ref<engine::Node> m_Mark;
  int m_Chosen = 0;
  int m_Frame = 0;         // of the way that the mark goes
  engine::Vec2 m_From{0};  // where it set out: left edge and width
  engine::Callable<void(int)> m_OnChoose;
};

}  // namespace game
