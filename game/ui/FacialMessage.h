// The guide of the first run: a face and a speech window over whatever screen is showing. It goes through the
// pages of a pattern of the table facial_message, a tap each.
//
//   co_await FacialMessage::CreateAndWait(Tutorial::FacialMessage::START_HOME, 0, this);
//
// The last page stays until Release: with WaitPushLast and without its touches the player acts on the screen
// below meanwhile. The back key asks `scene` whether to quit.
#pragma once

#include <vector>

#include "engine/render/Camera.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/data/MFacialMessage.h"

namespace game {

class SubScene;

class FacialMessage : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Step = engine::Step;

  static Ref<FacialMessage> Create(int pattern_id);  // in front of everything
  void Release();

  // Routines that wait for taps; `scene` may be missing.
  static Step CreateAndWait(int pattern_id, float alpha, Ref<SubScene> scene);
  Step WaitPush(Ref<SubScene> scene);      // one
  Step WaitPushAll(Ref<SubScene> scene);   // on each page
  Step WaitPushLast(Ref<SubScene> scene);  // on each but the last

  bool Next();  // false when there is no other page
  void SetDepth(float depth) { m_Camera->SetDepth(depth); }
  void SetBgColorAlpha(float alpha) { m_Bg->SetAlpha(alpha); }
  void SetBgColor(const engine::Color& color) { m_Bg->SetColor(color); }
  // Off, the screen below gets the touches.
  void SetActiveRaycast(bool isActive) { m_Bg->SetCatchesTouches(isActive); }

  void OnCreated() override;

 private:
  struct Side {
    Ref<engine::Node> m_Obj;
    Ref<engine::Image> m_FaceIcon;
    Ref<engine::Label> m_Text;
    Ref<engine::Node> m_NextMark;  // while a tap turns the page
  };

  Step WaitPages(Ref<SubScene> scene, std::size_t left);
  void Start(int pattern_id);
  void ShowPage();
  void ShowNextMark(bool isShown);

  Ref<engine::Camera> m_Camera;
  Ref<engine::Node> m_BaseRect;
  Ref<engine::Image> m_Bg;
  Ref<engine::Button> m_BgButton;
  Side m_Left, m_Right;
  int m_PatternID = 0;
  std::vector<Row<MFacialMessage::One>> m_List;
  bool m_ExistList = true;  // else those of pattern 0 stand in
  std::size_t m_Page = 0;
  bool m_IsPushed = false;
};

}  // namespace game
