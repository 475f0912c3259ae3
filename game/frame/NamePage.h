// Pages that show the name of their screen and end on a tap, with nothing chosen. NamePages.cpp lists the
// screens that are one.
#pragma once

#include "game/frame/ParallelScene.h"

namespace game {

// Over another screen.
class NamePage : public SubScene {
 public:
  Step Drive() override;

 protected:
  void SetUp() override;
};

// Beside the footer.
class NameTab : public ParallelScene {
 public:
  Step Drive() override;
  Step EndDrive() override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override;
  Step SlideOut_() override;
  Step Wait_() override;

 protected:
  void SetUp() override;
};

}  // namespace game
