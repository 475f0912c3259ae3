// The map of one stage of the main road or of an event: its nodes stand on a belt, and a tap opens one.
//
//   user->m_SelectStage = stage;   // and m_SelectArea; for an event also TemporaryData::m_SelectEventSchedule
//   co_await MainQuestTop::CheckMapAsset(stage, {});
//   Ref<MainQuestTop> map = CreateSubScene<MainQuestTop>();
//   co_await map->Drive();         // then read m_Result and m_CommonStatus
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Label.h"
#include "game/quest/data/Belt.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/detail/QuestCampaignObj.h"
#include "game/quest/detail/QuestPointCampaign.h"
#include "game/quest/map/QuestMapScene.h"
#include "game/walk/WalkScene.h"

namespace game {

struct MExtraStoryListOne;

class MainQuestTop : public QuestMapScene {
 public:
  enum class Result { NONE = 0, EVENT_END = 1 };
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    ADD_DIA = 2,
    HEAL_STAMINA = 3,
    SELECT_AREA = 4,
    SEALED_AREA = 5,
    MAP = 6,
    WALK = 7,
    NORMAL = 8,
    HARD = 9,
    EVENT_TRADE = 10,
    EVENT_BOXGACHA = 11,
    EVENT_REWARD = 12,
    EVENT_RANKING = 13,
    DEBUG_HMS_TEST = 14,
  };

  Result m_Result = Result::NONE;

  // --- MainQuestTop.cpp: its parts, the stage on show and what that needs ---

  static void Describe(engine::Description& description);
  static Step CheckMapAsset(int stage_id,
                            SimpleFunc OkFunc);  // fetches what is missing, or ends in the title
  static std::string QuestTopTitle(const Row<MMainQuest::One>& stage);

  Step Drive() override;
  void Release() override;
  void OnAfterFrame() override;

 protected:
  void SetUp() override;

 private:
  using Node = engine::Node;
  using Area = Row<MMainQuestArea::One>;

  struct MapPoint {
    Ref<Node> m_Obj;
    Ref<engine::Animator> m_Anim;
  };
  struct ServiceTime {
    Ref<Node> m_Obj;
    Ref<engine::Label> m_VisitTimeText;
  };
  enum class AfterExec { GO_ON, CHECK_LABEL, END };

  void BindBelt();
  void BindPanels();
  void InitMain();
  void TakeMissionStage();
  void TakeBannerStage();
  void SetMap();
  void SetTitle();
  void SelectNextArea(bool withOneTime = false);
  bool IsEventStage() const { return m_MainQuest->type == QuestType::Event; }
  std::string IconAddress(const Area& node) const;
  Step LoadQuestAsset();
  void SetPanelsAlpha(float alpha);  // of the belt and all around it

  int LiveLpRate() const;
  void KeepLpRate();
  void UpdateCampaign();
  void UpdatePointCampaign();
  Step UpdateConnect();

  // --- MainQuestTopPoints.cpp: the belt ---

  Step CreateMapPoint();
  void AddPoint(const Belt::Point& point);
  void FillLook(Node& look, const Area& node);
  void AddNextMark(const Belt::Point& from, const Belt::Point& to);
  void ReleaseMapPoint();
  Step MapPointAnim();
  void PlayOnAllPoints(std::string_view state);
  void ShowBeltAtOnce();
  void UpdateFanRate(int quest_id);
  static void SealedSmallArea(Node& look);
  static void SealedLargeArea(Node& look);
  static void SealedConcertArea(Node& look);

  // --- MainQuestTopPanels.cpp: what stands around it, and the walk ---

  void UpdateTabs();
  void UpdateSidePanels();
  void UpdateStageFanRate();
  void UpdateBossProgress();
  void UpdateInfo(int stage_id, int area_id);
  static void ShowFanGauge(Node& frame, float rate);

  bool IsExistWalk() const;
  static int WalkChapter();
  void SelectStageWithWalk();
  void SetWalkChara();
  void UpdateWalkData();
  bool CheckWalkItem() const;
  bool CheckWalkDate() const;
  Step WalkStep();

  // --- MainQuestTopSteps.cpp: from its opening to its end ---

  Step MainStep();
  Step ShowStep(bool isChapterJump);
  Step IdleStep();
  engine::StepOf<AfterExec> ExecStep();
  engine::StepOf<AfterExec> WalkButtonStep();
  Step CheckLabel();
  Step ConcertNavigationStep();
  Step QuestClose();

  // --- MainQuestTopNodes.cpp: playing a node, and what follows ---

  engine::StepOf<AfterExec> SelectAreaStep();
  Step QuestDetailStep(SimpleFunc eventEndFunc);
  Step AfterPlayStep(Area node, bool wasCleared, bool wasPerformed);
  Step ShowReleasedNode(Area node);
  Step AfterFirstClear(Area node);
  Step OnceQuestStep(int quest_id);
  Step StageClear();
  Step NextStageStep();
  Step LastQuestInDeliveryStep();

  // --- MainQuestTopStories.cpp ---

  void RaiseCover();
  void ShowBlackCover();
  void LowerCover();
  Step QuestStartStory(int quest_id);
  StepOf<bool> CheckStoryStep(int storyType, int storyID, bool coverOut);  // false: it was left out
  Step ReadMainScenario();
  Step TrailerStep();
  Step HardModeHowToStep();
  Step ExtraStoryStep(int storyType, int storyID, std::vector<Row<MExtraStoryListOne>> list);
  Step ReadEventStoryIfUnread();
  Step CheckReadEventStory(SimpleFunc isReadFunc);
  Step UpdateIsReadEventStory();

  // --- MainQuestTopStages.cpp: the hard twin and other chapters ---

  Step ChangeDifficulty();
  Step SwitchToTwin();
  Step ClosedTwinStep();
  Step QuestWorldMapStep(bool bMission);
  Step LoadSelectedStage();
  Step ChangeArea();
  Step ShowNewStage();
  Step FadePanelsIn(float rate);
  Step FadePanelsOut(float rate);
  Step WorldMapFadeOut();
  Step WorldMapFadeIn();

  // --- MainQuestTopEvent.cpp: the panel of an event ---

  void BindEventPanel();
  void InitEvent();
  void UpdateEvent();
  void UpdateTradeNewBadge();
  Step EventRewardStep();
  Step EventTradeStep();
  Step EventBoxGacha();
  Step EventRankingStep();
  Step EventScreenStep(Ref<SubScene> screen);

  // --- MainQuestTopGuide.cpp: the first run ---

  Step Tutorial_Navigation();
  Step Tutorial_Row(int step);
  Step Tutorial_Story(Tutorial::Story story, SimpleFunc endFunc = {});
  Step Tutorial_Say(int pattern_id);
  Step Tutorial_NavigationFooter(std::string name, float arrowTurn);
  Step Tutorial_NavigationMapPoint(int area_id);
  Step Tutorial_GetTutorialCard();
  Step GachaOutEffect();
  Step Tutorial_NavigationCard();
  Step Tutorial_PreGacha2Step();
  Step Tutorial_NavigationGacha2();
  Step Tutorial_SetDefaultDeck();
  Step Tutorial_PushGift();
  Step Tutorial_ReleaseTransitionStep();
  Step Tutorial_NavigationWalk();
  Step Tutorial_GiftStep();
  Step CheckTutorialCardInPresent(SimpleFunc OkFunk);
  Step Tutorial_NavigationGift();
  Step Tutorial_NavigationNextStage();
  static void DebugStage9Test();
  static void DebugOpenStories(int quest_id);

  engine::TemplatePtr r_LargePointBaseObj, r_SmallPointBaseObj, r_ConcertPointBaseObj, r_EmptyPointBaseObj;
  engine::TemplatePtr r_LargeNextBaseObj, r_SmallNextBaseObj;

  Ref<engine::Camera> m_UICamera, m_CoverCamera;
  Ref<engine::RawImage> m_BgImage, m_BgImageBack;  // the last stage stays behind while the next one loads
  Ref<engine::Animator> m_BgAnim, m_UIAnim;
  Ref<engine::CanvasGroup> m_BeltCanvasGroup, m_UICanvasGroup, m_NormalPointInfoCanvasGroup;
  Ref<engine::Glass> m_BeltGlass;
  float m_BeltMatValueMax = 0;
  Ref<engine::ScrollArea> m_ScrollRect;
  Ref<Node> m_ScrollContent;
  Ref<Node> m_Panels, m_EventUIObj, m_NormalUIObj;
  Ref<Node> m_EventGroup;  // with or without a ranking; none on the main road
  Ref<UIOCommonButton> m_WorldMapButton, m_NormalButton, m_HardButton, m_WalkButton;
  Ref<engine::SkeletonGraphic> m_WalkSpine;
  Ref<Node> m_CoverObj, m_CoverWhiteObj, m_CoverBlackObj;
  Ref<engine::Canvas> m_EffectCanvas;
  Ref<Node> m_BandRect;
  std::optional<QuestCampaignObj> m_QuestCampaignObj;

  Row<MMainQuest::One> m_MainQuest;
  std::vector<Area> m_MainQuestAreaList;
  int m_CreateedMapPointStageID = 0;
  engine::OrderedMap<int, MapPoint> m_NodeObj;  // by area
  std::vector<MapPoint> m_NextNodeObj;
  std::vector<Ref<Node>> m_EmptyNodeObj;
  std::vector<QuestPointCampaign> m_ListPointCampaign;
  std::vector<ServiceTime> m_ServiceTime;
  WalkScene::Sides setCharaOnes_;

  MainExec m_MainExec = MainExec::NONE, m_NextMainExec = MainExec::NONE;
  bool m_IsRetry = false;
  int m_SelectArea = 0;
};

}  // namespace game
