// Screens beside the footer: the home scene shows one at a time, and the next one slides in while the last
// one slides out.
#pragma once

#include <vector>

#include "engine/ui/Canvas.h"
#include "game/frame/SubScene.h"

namespace game {

class CardTopSub;

// The host of such a screen, as the screen sees it.
class IF_SceneSelect {
 public:
  virtual ~IF_SceneSelect() = default;
  virtual void SetPreScene(int scene_, int SceneMode_) = 0;
  virtual bool ChangeScene() = 0;
  virtual void ResetSelect() = 0;
  virtual void SetSideButton(bool flag) = 0;
  virtual void SetBackButton() = 0;
};

class ParallelScene : public SubScene {
 public:
  struct SlideClass {  // a part that slides
    static constexpr int TypeStretch = 0, TypeNormal = 1;
    Ref<engine::Node> rtf_;
    Ref<engine::CanvasGroup> cgrp_;
    int type_ = TypeNormal;
  };

  static inline float WaitDebugTime = 0;  // milliseconds before each change, from the test menu
  static inline bool isCross = true;      // off: screens change without sliding

  int SceneMode = 0;
  // What the screens of the card hub tell one another.
  int m_Slide_Status = 0, m_InScene = 0, m_SelectCardSlot = 0;
  bool Legend = false;
  bool BackSceneFlag = false;
  int selectPracticeCardSlot_ = -1;
  bool isAssistCard = false;
  bool isButtonActive = true;
  int GachaId = -1;                                // to open first
  bool m_IsSlideIn = false, m_IsSlideOut = false;  // it has ended

  void SetInterface(engine::Ref<IF_SceneSelect> if_Select, Common* common, float depth);
  void SetCartdTop(CardTopSub* top);
  void SetSelectPracticeCardSlot_(int card_slot, bool isAssist);
  void ButtonDriveSet(const SimpleFunc& func) const;
  void SetSlideIn(bool flag) { m_IsSlideIn = flag; }

  Step SlideIn();
  Step SlideOut(Ref<ParallelScene> Scene);  // the one that comes instead
  Step WaitRemove();

  virtual Step StartDrive();    // before it slides in
  virtual Step EndDrive() = 0;  // after its Drive
  virtual void SlideInScreen() = 0;
  virtual void SlideOutScreen() = 0;
  virtual Step SlideIn_() = 0;
  virtual Step SlideOut_() = 0;
  virtual Step Wait_() = 0;  // what the former screen waits for before it leaves

 protected:
  std::vector<SlideClass> m_SlideRect;
  Ref<CardTopSub> m_CardTopSub;
  Ref<IF_SceneSelect> m_IF_Select;
  float m_CameraDepth = 0;
};

}  // namespace game
