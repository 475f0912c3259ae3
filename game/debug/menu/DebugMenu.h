// The testers' menu behind the home screen.
#pragma once

#include "game/debug/kit/EditList.h"
#include "game/debug/menu/DebugCommands.h"
#include "game/frame/SubScene.h"

namespace game {

class DebugMenu : public SubScene {
 public:
  using TopMenuExec = DebugCommand;

  Step Drive() override;
  void SetActiveThisScene(bool isActive) override;
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }
  void OnAfterFrame() override;

  bool IsIdle() const { return topMenuExec_ == TopMenuExec::NONE; }

 protected:
  void SetUp() override;

 private:
  void UpdateTime();
  void InitTopMenu();
  Step RunCommand(TopMenuExec exec);

  Ref<engine::Node> topManuLayer_;
  Ref<engine::Label> m_TimeText;
  DebugCommandRows topScrollExec_;
  TopMenuExec topMenuExec_ = TopMenuExec::NONE;
};

}  // namespace game
