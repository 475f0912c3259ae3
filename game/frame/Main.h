// The controller of the home scene, in which the player spends nearly all of the game. It runs one step after
// the other, each with a screen beside the footer, and makes the next step from what the screen ended with.
#pragma once

#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/frame/ParallelScene.h"
#include "game/frame/SceneBase.h"

namespace game {

class SafeAreaProc;
namespace Tutorial {
struct Story;
}

class Main : public SceneBase, public IF_SceneSelect {
 public:
  enum class Step {
    MYPAGE = 0,
    INIT = 0,
    STORY_SELECT = 1,
    DECK = 2,
    GACHA = 3,
    MENU = 4,
    MISSION = 5,
    GIFT = 6,
    NEWS = 7,  // has no screen, like USER
    USER = 8,
    CHARA = 9,
    QUEST = 10,
    DEBUG = 11,
    MYPAGESETTING = 12,
    SHOPTOP = 13,
  };
  struct SceneVal {
    int back, chara_id;
  };

  static inline Step step_ = Step::MYPAGE;      // the one that runs, or comes next
  static inline Step pre_step_ = Step::MYPAGE;  // before the last request
  static inline SceneVal SceneVal_{0, 0};

  int SceneMode = 0;

  // --- MainScene.cpp: the scene, the steps, from one screen to the next ---

  void RequestStep(Step step);
  void InitStep();
  Step NextStep() const { return Step::MYPAGE; }
  // A Common::Status becomes a step; none of those in `skips` does.
  void ChangeCommonScene(int scene_val);
  void ChangeCommonScene(int scene_val, const std::vector<int>& skips);

  void OnNext() { RequestStep(Step::MYPAGE); }
  void OnStorySelect() { RequestStep(Step::STORY_SELECT); }
  void OnDeckOpen() { RequestStep(Step::DECK); }
  void OnMenu() { RequestStep(Step::MENU); }
  void OnMissionOpen() { RequestStep(Step::MISSION); }
  void OnGiftOpen() { RequestStep(Step::GIFT); }
  void OnCharaListOpen() { RequestStep(Step::CHARA); }
  void OnQuest() { RequestStep(Step::QUEST); }
  void OnMypagesetting() { RequestStep(Step::MYPAGESETTING); }
  void OnDebugOpen() { RequestStep(Step::DEBUG); }
  void OnCardGachaOpen(int targetGachaID);
  void OnCardGacha();  // where a banner of the home screen leads, if one was tapped
  void OnShopTop();

  void SetPreScene(int, int) override {}
  bool ChangeScene() override { return SceneChangeFlag; }
  void ResetSelect() override {}
  void SetSideButton(bool) override {}
  void SetBackButton() override {}

  void OnStart() override;

 protected:
  void SetUp() override;
  void Release() override;

 private:
  void CreateCommon();
  engine::Step Drive();
  engine::Step StepRoutine(Step step);
  template <class T>
  engine::Step CreateNextScene();
  engine::Step ShowNextScene(Ref<ParallelScene> next);
  engine::Step RemovePrevScene();
  void LowerCameras();
  void ReleaseSlideScene();

  engine::Step MyPageStep();
  engine::Step StorySelectStep();
  engine::Step DeckStep();
  engine::Step GachaStep();
  engine::Step MenuStep();
  engine::Step MissionStep();
  engine::Step GiftStep();
  engine::Step CharaListStep();
  engine::Step QuestStep();
  engine::Step DebugStep();
  engine::Step MypagesettingStep();
  engine::Step ShopStepTop();

  // --- MainTutorial.cpp: takes up a first run where it was left ---

  engine::StepOf<bool> ResumeTutorial();  // false when another scene comes next
  engine::Step OpeningMovieStep();
  engine::StepOf<Step> FirstTutorialStep();
  void FilterFooter();
  engine::Step StoryStep(int type, int id, std::string args1, std::string args2, int tutchn, int tutstep);
  engine::Step StoryStep(Tutorial::Story story, int tutchn, int tutstep);
  engine::Step CheckTutorialCardInPresent(SimpleFunc OkFunk);
  engine::Step StoryRewardDialogStepItem(engine::OrderedMap<int, int> items);
  engine::Step StoryRewardDialogStepDia(int num);
  engine::Step StoryRewardDialogStepAvatar(int avatar_id);

  // --- MainFetches.cpp: lists that the next screen needs, and the scene's own cover ---

  engine::Step GetCardPanelList();
  engine::Step SimpleDialogStep(ConstText::DialogText dialogText, bool playSe);
  engine::Step TutorialQuestStep();
  engine::Step TutorialStoryStep();
  engine::Step TutorialGachaStep();
  engine::Step FadeIn();
  engine::Step FadeOut();
  engine::Step FadeIn2();
  engine::Step FadeOut2();
  void setFade(bool isActive, float alpha);

  bool isChangeStep_ = false;
  Ref<SafeAreaProc> safeArea_;
  int targetGachaID_ = -1;  // to open with the next screen
  Ref<ParallelScene> m_PrevScene;
  Ref<ParallelScene> m_CurrentSubScene;
  float m_CameraDepth = 0;
  int status_val_ = 0;
  bool SceneChangeFlag = false;
};

}  // namespace game
