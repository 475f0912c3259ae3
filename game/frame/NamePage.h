// Pages that show the name of their screen and end on a tap, with nothing chosen. NamePages.cpp lists the
// screens that are one.
#pragma once

#include "game/frame/ParallelScene.h"

namespace game {

// Over another screen.
class NamePage : public SubScene {
 public:
  static void Describe(engine::Description& description);
  Step Drive() override;
  void SetActiveThisScene(bool isActive) override;
  void OnTap() { m_IsTapped = true; }

 protected:
  void SetUp() override;

 private:
  bool m_IsTapped = false;
};

// Beside the footer.
class NameTab : public ParallelScene {
 public:
  static void Describe(engine::Description& description);
  Step Drive() override;
  void SetActiveThisScene(bool isActive) override;
  void OnTap() { m_IsTapped = true; }
  Step StartDrive() override;
  Step EndDrive() override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override;
  Step SlideOut_() override;
  Step Wait_() override;

 protected:
  void SetUp() override;

 private:
  Ref<engine::CanvasGroup> m_Group;
  bool m_IsTapped = false;
};

}  // namespace game
