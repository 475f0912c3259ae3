// Members practise by themselves while the player is away. The screen follows a practice through its life,
// with one view at a time (views/) before a stage:
//
//   Select -> Edit -> Process -> End -> Result -> Select
//
// Views only store a command in _mainExec; the screen serves it. A step names what follows it in
// _nextMainExec. One class over many topics, with a source file for each, as the headings say.
#pragma once

#include "game/battle/HarmonyMake.h"
#include "game/figure/SpineControl.h"
#include "game/frame/SubScene.h"
#include "game/player/FreePracticeData.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/ui/SeparateBg.h"

namespace game {

class ParadeParticle;

class FreePractice : public SubScene {
 public:
  static void Describe(engine::Description& description);

  enum class ViewType { None = 0, Select = 1, Edit = 2, Process = 3, End = 4, Result = 5 };

  FreePractice();
  ~FreePractice() override;

  Step Drive() override;
  void Release() override;
  void OnActivated() override;
  void OnDeactivated() override;
  void OnAfterFrame() override;
  void SetActiveThisScene(bool isActive) override;
  bool IsFullScreen() const override { return IsFullScreenViewType(_viewType); }

 private:
  class BaseView;
  class SelectView;
  class EditView;
  class ProcessView;
  class EndView;
  class ResultView;

  enum class MainExec {
    None,
    Close,
    JewelShop,
    StaminaHeal,
    Init,
    Start,
    Finish,
    ReduceTime,
    Cancel,
    Select,
    SelectSortFilter,
    Edit,
    EditHeroineAvatar,
    EditMemberAvatar,
    EditAutomaticBuild,
    EditPagePrevClick,
    EditPageNextClick,
    EditPagePrevSwipe,
    EditPageNextSwipe,
    Process,
    ProcessInfo,
    ProcessConfirm,
    ProcessSkip,
    End,
    Result,
    ResultPagePrevClick,
    ResultPageNextClick,
    ResultPagePrevSwipe,
    ResultPageNextSwipe,
    ErrorPremiseNotCleared,
    ErrorMemberNotEnough,
    ErrorMinusDisabled,
    ErrorPlusDisabled,
    ErrorItemNotSelected,
    ErrorMenuOver,
  };

  // --- FreePractice.cpp: commands, changes of the view, and the server ---

  void SetUp() override;
  Step MainStep();
  void CommonStep();
  Step ExecStep(MainExec exec);
  static bool IsFullScreenViewType(ViewType type) {
    return type != ViewType::Edit && type != ViewType::Result;
  }
  MainExec GetBackMainExec() const;
  void SetSceneName();
  void ResetCommonActive();
  void InitCommon();
  Step ChangeViewStep(ViewType next);
  BaseView* ViewOf(ViewType type) const;
  Step InitStep();
  Step StartStep();
  Step FinishStep();
  Step ReduceTimeStep();
  Step CancelStep();
  Step CloseStep();

  // --- FreePracticeSteps.cpp: what the views ask for ---

  Step DriveSimpleDialog(std::string title, std::string content);
  Step Tell(std::string content);
  engine::StepOf<bool> Confirm(std::string title, std::string content, std::string yes);
  Step SelectStep();
  Step SelectSortFilterStep();
  Step EditStep();
  Step EditHeroineAvatarStep();
  Step EditMemberAvatarStep();
  engine::StepOf<int> PickAvatar();
  Step EditAutomaticBuildStep();
  Step StageStep(ViewType type);
  Step ProcessConfirmStep();
  Step ProcessSkipStep();
  Step ErrorPremiseNotClearedStep();
  Step ErrorMenuOverStep();

  // --- FreePracticeStage.cpp: scenery, figures, music and sparks behind the views ---

  static constexpr int INVALID_LIVE_BG = -1;
  static constexpr float MUSIC_FADE = 0.5f;  // seconds

  static Row<MFreePracticeMenu::One> MenuOf(int menuID);
  static Row<MMainQuestBgm::One> MusicOf(int menuID);
  static int GetDisplayingNonplayerAvatarID(int deckID, int avatarID);
  std::vector<int> DisplayingActiveDeck() const;  // five places
  void LoadSpineChara();
  void ReleaseSpineArea() { _charaSpineList.clear(); }
  void SetSpineAlpha(float alpha);
  Step SetLiveBg();
  Step ReserveWait();
  Step LoadHarmonyMake();
  Step PlayHarmonyMake();
  void KeepTime();  // everybody plays on the beat
  Step FadeOutHarmonyMake();
  Step StopHarmonyMake();
  Step PlayRandomEffect();
  Step PlayBandText();

  FreePracticeData* _freePracticeData = nullptr;
  MainExec _mainExec = MainExec::None, _nextMainExec = MainExec::None;
  int _selectedMenuID = 0;
  Date _menuDate;                                      // when the menus came, by the calendar clock
  int _selectedSlotIndex = -1, _previousAvatarID = 0;  // whom the player dresses anew
  FreePracticeData::Snapshot _snapshot;
  std::function<void()> _updateUserDataOnViewChange;

  std::unique_ptr<SelectView> _selectView;
  std::unique_ptr<EditView> _editView;
  std::unique_ptr<ProcessView> _processView;
  std::unique_ptr<EndView> _endView;
  std::unique_ptr<ResultView> _resultView;
  BaseView* _view = nullptr;
  ViewType _viewType = ViewType::None;
  bool _isViewComingIn = false;

  Ref<engine::Camera> _uiCamera, _3DCamera, _attrEffectCamera, _glitterEffectCamera;
  std::optional<SeparateBg> _separateBg;
  int _currentBgID = INVALID_LIVE_BG;
  Ref<engine::Node> _charaLayer, _effectLayer, _bandTextRectTf;
  std::vector<SpineControl::Pointer> _charaSpineList;
  std::shared_ptr<HarmonyMake> _harmonyMake;
  bool _isPlayingHarmonyMake = false;
  engine::TemplatePtr FinaleAttackAttr1BaseObj, FinaleAttackAttr2BaseObj, FinaleAttackAttr3BaseObj,
      GlitterEffectBaseObj;
  std::unique_ptr<ParadeParticle> _effect;
  engine::Routine _effectCoroutine;
};

}  // namespace game
