// Where one card grows: by lessons, along its skill road, and by blooming. A page of the growth hub, which
// hands it the card's slot and the mode to begin with.
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/Camera.h"
#include "game/card/data/SkillRoadRules.h"
#include "game/card/growth/EffParticle.h"
#include "game/frame/ParallelScene.h"
#include "game/quest/map/ItemQuestList.h"
#include "game/title/TutorialBlack.h"
#include "game/ui/RewardListDialog.h"
#include "game/ui/SlideBar.h"

namespace game {

class FacialMessage;
struct MMissionOne;
struct MCardBloomingTablesOne;
namespace growth {
struct CardBasePrefab;
}

class CardScene : public ParallelScene, public ItemQuestList::Host {
 public:
  enum class MainExec {
    NONE = 0,
    CHARA_DETAIL = 1,
    RETURN = 2,
    PRACTICE_UPDATE = 3,
    PRACTICE_RESET = 4,
    PRACTICE_RESET_ERROR = 5,
    ITEM_USE = 6,
    ITEM_USE_DBG = 7,
    BLOOMING_UP = 8,
    BLOOMING_DOWN = 9,
    BLOOMING_USE = 11,
    BLOOMING_UP_ERROR = 12,
    BLOOMING_DOWN_ERROR = 13,
    PANEL_CLICK = 14,
    PANEL_OPNE_INFO = 15,
    PANEL_OPEN = 17,
    PANEL_CLEAR = 18,
    PANEL_USE_ITEM = 19,
    DBG = 20,
    SIDE_BLOOMING = 21,
    SIDE_SKILLROAD = 22,
    SIDE_PRACTICE = 23,
    SIDE_MEMBER = 24,
    ADD_DIA = 29,
    HEAL_STAMINA = 30,
    EFFECT_TEST = 31,
  };
  enum class SceneStep { STEP_NONE, STEP_MAIN };
  using CardMode = game::CardMode;
  using BGChangeFunc = engine::Callable<Step(int page)>;

  CardScene();
  ~CardScene() override;

  // --- CardScene.cpp: its parts, and the change from mode to mode ---

  BGChangeFunc changeFunc;  // of the hub, which owns the scenery

  void SetInitCardScene(CardMode cardMode_);
  void SetVoskTf(engine::Node* tf_, engine::Camera* vosk_camera_);  // where the mascot stands in that scenery
  void ShowSeparateBg(bool isActive) override;
  static int GetSpecialAttackBonus(const HaveCard& card);

  void RequestStep(SceneStep step);  // to follow when the running one has ended
  Step Drive() override;
  void Release() override;
  void OnUpdate() override;
  void SetActiveThisScene(bool isActive) override;
  Step EndDrive() override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override;
  Step SlideOut_() override;
  Step Wait_() override { return EndDrive(); }

  // --- CardSceneRoad.cpp ---

  void UpdatePanelState() override;  // a quest has been played from here

 protected:
  void SetUp() override;

 private:
  enum class EffectSEType { PRACTICE1, PRACTICE2, BLOOMING, SKILLLORD };
  using Items = std::vector<std::pair<int, int>>;  // ids, and how many of each

  // --- CardScene.cpp ---

  void BindSideTabs();
  void BindButtons();
  SimpleFunc Request(MainExec exec) {
    return [this, exec] { mainExec_ = exec; };
  }
  void LoadCardPictures(const HaveCard& card);
  void SetCardId(CardMode mode);
  void InitCardBase();
  void setStatus(bool isMotion);
  void ShowMascot();
  void SetCommonFilter(bool isActive);
  void SetSlideButton(CardMode mode);
  void SetFooterTitle(bool isInit);
  Step SceneChange(CardMode next);
  Step SlideBarAnim();
  Step SceneFadeOutWait();
  Step EffectAnimPlay(std::string EffectString, EffectSEType SE_Type, bool isMaestro = false);
  void ItemSelectEffect(bool bReset);  // the figures are eager while something is chosen
  void PlayVoice(int type);

  // --- CardSceneSteps.cpp: opening, serving requests, leaving ---

  Step CardSceneDriveStep();
  Step OpeningStep();
  Step FirstBloomingGuideStep();
  Step TakeInput(Row<MMissionOne> mission, int missionJump);
  Step Dispatch();
  Step SideTabStep(CardMode next);
  Step RefusalStep(std::string heading, std::string content);
  void Return();
  Step CardDetailStep(int card_slot);
  Step CardSceneCheckDialog(Items items, int subMoney, bool isOpenQuestList);
  // False, and the scene is leaving, when the server knows another price.
  engine::StepOf<bool> GrowthCall(Step call);

  // --- CardSceneLesson.cpp ---

  struct PracticeResponseData {
    int mny = 0, cdlv = 0, cdexp = 0, eft = 0, evt = 0;
    Items items;  // how many are left
    RewardListDialog::Rewards returnItems;
  };

  void InitPractice();
  bool CheckPractice() const;
  void SetPracticeStartButton();
  void UpdatePractice();
  Step PracticeStep(bool forcesEffect);
  Step LessonStep(std::shared_ptr<HaveCard> card, bool forcesEffect);
  static PracticeResponseData PracticeResponse(const JSON2Object& reply);
  Step SuccessStep(bool isGreat);
  void React(bool isGreat, bool blinks);
  Step GaugeStep(int level, int exp, bool isGreat);
  void CreateCardLvup();
  Step CashBackStep(RewardListDialog::Rewards items);

  // --- CardSceneBlooming.cpp ---

  void InitList();
  void InitBlooming();
  void BindBlooming();
  int GetBlooming(int add, int type) const;  // of an item, for so many steps
  Items LackingBloomingItems() const;
  void SetBloomingParam(int addNum, bool AllSet);
  bool updateResult(int add);
  bool ChangeBlooming(int add);
  void UpdateBlooming();
  Step BloomingUseStep();
  Step BloomStep(std::shared_ptr<HaveCard> card);
  Step BloomingShowStep(int card_id, int before, int after);
  void LoadParticleSystemEffect(int item);
  void SetBloomingEffect();
  void EndBloomingEffect();

  // --- CardSceneRoad.cpp ---

  void InitSkillRoad();
  void RedrawRoad();
  std::string WarningPanel(const road::Panel& panel) const;
  Step SkillRoadPanelClick();
  void SkillRoadPanelClear(bool playsSound);
  Step SkillRoadLocalQuest();
  Step SkillRoadPanelInfoOpen();
  Step SkillRoadPanelOpen();
  engine::StepOf<bool> OpenCardPanels(std::shared_ptr<HaveCard> card);
  Step OpenedPanelsStep(std::shared_ptr<HaveCard> card, std::array<int, 3> before);
  Step PanelEffectStep(std::vector<Row<road::Panel>> panels, std::array<int, 3> values);
  Step BurstStep(Row<road::Panel> panel);
  Step PictureReleaseDialogStep(int CardID);
  bool IsMaestroRoadNew(CardMode mode) const;
  Step MaestroRoadOpenInit(CardMode mode);
  Step MaestroRoadOpenEffect();

  // --- CardSceneGuide.cpp: the first lesson and the first panel ---

  void Lift(engine::Node& part);  // above the dark
  void PutBack();
  void PointAt(const engine::Node& part, bool fromRight = false);
  Step TutorialMoneyItems(Items items, int money, int tutchn, int tutstep);  // a failure goes unnoticed
  Step TutorialStep_PracticeSelect();
  void SetTutoPractice();
  Step TutorialStep_PracticeHowTo();
  Step TutorialStep_SkillRoadPushedCost00();
  Step TutorialStep_SkillRoadPushedCost01();
  Step TutorialStep_SkillRoadOpenedPnael();

  std::unique_ptr<growth::CardBasePrefab> cardBasePrefab;
  CardMode cardMode = CardMode::NONE;
  MainExec mainExec_ = MainExec::NONE;
  SceneStep nowStep_ = SceneStep::STEP_NONE;
  bool isChangeStep_ = false;
  bool isTutorial = false;  // the guide leads: header and footer are not asked
  bool isBreak = false;     // it leaves after this pass
  AssetLoader m_CardSvrAssetMgr;

  Ref<engine::Camera> uiCamera, vosk_camera;
  Ref<engine::Node> vosk, BGObj, InputMask, PracticeUpEffect, eff_parent;
  Ref<engine::Animator> LeftAnim, LeftSafeAnim;
  std::optional<SlideBar> slideBar;
  Ref<engine::CanvasGroup> slideBarCanvasGroup;
  Ref<engine::Node> m_ScreenButton;
  std::vector<Ref<UIOCommonButton>> slideButton;
  bool m_IsBarMoving = false;

  std::vector<Row<MCardBloomingTablesOne>> BloomingItemTables;
  std::vector<int> changeNeedItemID;  // the item for every card, then the character's own
  int add_blooming = 0, send_Bp = 0;
  std::array<growth::EffParticle, 2> effParticles;

  std::vector<int> AddSkillItems;  // by the last opening
  bool m_IsSkipMaestroRoadOpenEffect = false;

  TutorialBlack tutorialBlack_;
  std::vector<std::pair<Ref<engine::Node>, Ref<engine::Node>>> m_Lifted;  // each with its parent
  Ref<FacialMessage> tutorialFacialMessage_;
};

}  // namespace game
