// Shows any small figure with its motions and faces, before a plain ground or on a stage. One finger moves
// it, two scale it. It also opens from the title, before any table has been read.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/debug/kit/DebugTool.h"
#include "game/debug/viewers/StageList.h"
#include "game/debug/viewers/data/MiniCharaSet.h"
#include "game/figure/SpineControl.h"

namespace game {

class DebugSpine : public DebugTool {
 public:
  void Release() override;
  void OnUpdate() override;

  bool IsFullScreen() const override { return true; }
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

 private:
  // clang-format off
  enum class MainExec {
    NONE, BACK, RESET, LAYER_ORDER, LOAD, AUTO_LOAD, PLAY, LOOP, MOUTH, EYE, PAUSE,
    SPINE_PREV, SPINE_PREV_10, SPINE_NEXT, SPINE_NEXT_10, ANIM_PREV, ANIM_NEXT, FACE_PREV, FACE_NEXT,
    BACK_PREV, BACK_NEXT, PLUS, PLUS10, MINUS, MINUS10, BACKGROUND
  };
  // clang-format on
  using Type = MiniCharaSet::Type;
  static constexpr std::string_view FACES[] = {SpineMotion::Face::f_default, SpineMotion::Face::egao,
                                               SpineMotion::Face::fuman,     SpineMotion::Face::odoroki,
                                               SpineMotion::Face::tere,      SpineMotion::Face::tojime,
                                               SpineMotion::Face::wink,      SpineMotion::Face::hanme,
                                               SpineMotion::Face::hissatu,   SpineMotion::Face::down};

  // --- DebugSpine.cpp: commands and labels ---

  void SetUp() override;
  Step MainStep() override;
  Step InitLoad();
  void InitMain();
  Step MainStepLoop();
  Step ToggleAutoLoad();
  Step MoveSpine(int step);
  void MoveAnimation(int step);
  void MoveFace(int step);
  void MoveStage(int step);
  void SwitchBackdrop();
  void SwitchBackGround();

  void SetText(std::string_view path, std::string text);
  void SetSwitchText(std::string_view button, std::string_view name, bool isOn);
  void UpdateLabels();  // all but those of the eyes and of the kind of ground
  void UpdateSpineName();
  void UpdateAnimationName();
  void UpdateScale();

  Ref<engine::Node> m_Controls;
  Ref<engine::Camera> m_BgCamera, m_SpineCamera, m_UICamera;
  std::optional<SeparateBg> m_SeparateBg;
  StageList m_Stages;
  MainExec m_MainExec = MainExec::NONE;
  bool m_IsWhite = false;
  bool m_BackGroundBW = true;  // the plain ground hides the stage
  bool m_AutoLoad = false;

  // --- DebugSpineFigure.cpp: the figure ---

  Step LoadSpine();
  Step LoadLiveMob(int id, Ref<engine::Node> place);
  void ListAnimations();
  void ReleaseSpine();
  bool IsLiveMobSelected() const;
  VeldSpine* SelectedFigure() const;  // the loaded one, unless a listener is selected
  void Play();
  void SpinePlay();
  void SpineSpeed();
  void AdjustBones();
  void ResetPosition();
  void SetScale(float scale);
  bool IsOnBackground(engine::Vec2 screen) const;

  std::vector<MiniCharaSet> m_SpineList;
  int m_SpineIndex = 0, m_LoadSpineIndex = -1;
  std::vector<std::string> m_SpineAnimationNames;
  int m_AnimationIndex = 0, m_PlayAnimationIndex = -1;
  int m_FaceIndex = 0;
  bool m_AnimationLoop = true, m_MouthAnimation = false, m_EyeAnimation = false, m_AnimationPause = false;

  Ref<engine::Node> m_SpineCharaObj;
  SpineControl::Pointer m_SpineCtrl;  // none for listeners
  Ref<engine::SkeletonFigure> m_SpineSkeleton;
  int m_LiveMobType = 0;  // MLiveMobSD::Type of the loaded one
  float m_SpineScale = 1;

  // As they were in the frame before.
  std::size_t m_TouchCount = 0;
  engine::Vec2 m_TouchStartPos{0};
  float m_PinchStartDist = 0;
};

}  // namespace game
