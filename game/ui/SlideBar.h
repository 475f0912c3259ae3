// A panel that lies beyond the right edge of the screen and slides in when its tab is tapped. Its parts stand
// in Widget/SlideBar; the tab and the panel turn about their left ends.
//
//   m_SlideBar.emplace(Find("UICanvas/SlideBar"));
//   m_SlideBar->InitButton();
//   m_SlideBar->SetSide(*camera);
//   if (m_SlideBar->PlayFlag()) co_await m_SlideBar->PlayWindow();              // once a frame
//   m_Cover->SetActive(m_SlideBar->BlockFlag());
#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/base/Step.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "game/ui/ImageControl.h"

namespace game {

// The movement that both kinds share: on screens with notches the panel first comes up to its tab, then both
// go on together.
class SlideMove : public engine::Living {
 protected:
  template <class T>
  using Ref = engine::Ref<T>;
  using Step = engine::Step;
  using Progress = engine::Callable<void(float open)>;  // 0 to 1, of the tab's way

  explicit SlideMove(engine::Node* slide);  // "SlideObj/Slide3" of the template
  Step Slide(bool opens, Progress progress);
  void Place(const engine::Camera& camera);  // at the right edge of the screen, closed
  void Place(float panelX, float tabRight);
  void PutOpen();
  void PutClosed();

  Ref<engine::Button> m_TabButton;
  bool m_IsSafeMode;  // the screen has notches

 private:
  void PutTab(float x);
  static float ProgressOf(const engine::Animator* curve);

  Ref<engine::Node> m_Tab, m_Panel;
  Ref<engine::Animator> m_SafeCurve, m_TabCurve;
  float m_Travel = 0;
  float m_ClosedPanel = 0, m_ClosedTab = 0;
};

// Also fades the panel's buttons in, and may blur what lies behind. The screen runs what was asked for.
class SlideBar : public SlideMove {
 public:
  explicit SlideBar(engine::Node* part, engine::Blur* blur = nullptr, engine::Node* wall = nullptr);

  bool SlideMode = false;  // open, or on the way there
  bool isActive = true;    // the tab can be tapped

  void InitButton();
  void SetSide(const engine::Camera& camera);  // fits it into the safe area, closed
  void SetRect(float width, float height);
  // The screen's right edge, the safe area's, and the safe area's middle, all from the screen's middle.
  void SetSlidePos(float x, float tabX, float offsetX);
  void SetSlideMode();  // asks to close it
  bool TakeBackKey();   // which closes an open one, before it means the screen
  bool PlayFlag() const { return Play; }
  bool BlockFlag() const { return screenBlock; }  // open: what lies behind should take no touch
  Step PlayWindow(bool mute = false);

 private:
  void OnTab();
  void ArrowChange(float angle);

  Ref<engine::Node> SlideObj, Arrow, Wallobject;
  Ref<engine::Blur> BackBlur;
  std::vector<Ref<engine::CanvasGroup>> slideButton1CVG;
  bool Play = false;
  bool screenBlock = false;
};

// Moves by itself when its tab is tapped.
class SlideBar2 : public SlideMove {
 public:
  SlideBar2(engine::Component* owner, engine::Node* part);  // whose routines move it

  void SetSlidePos(const engine::Camera& camera);
  void Open();  // at once, as is Close
  void Close();
  bool IsOpen() const { return m_IsOpen; }

 private:
  Step Move(bool opens);
  void OnTab();

  Ref<engine::Component> m_Owner;
  Ref<ImageControl> m_ArrowImgCtrl;  // 0 closed, 1 open
  bool m_IsOpen = false;
  bool m_AnimPlay = false;
};

}  // namespace game
