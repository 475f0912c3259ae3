// The local line. First its stops are listed beside a turning globe; at the chosen one somebody says hello,
// and its nodes are listed.
//
// One class over several topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Label.h"
#include "game/figure/SpineControl.h"
#include "game/player/JumpData.h"
#include "game/quest/data/BadgeFrames.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestDailyTalk.h"
#include "game/quest/detail/QuestCampaignObj.h"
#include "game/quest/map/QuestMapScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class ImageControl;
class RewardIcon;
class SnapScroll;

class LocalQuestTop : public QuestMapScene {
 public:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    SELECT_STAGE = 2,
    SELECT_AREA = 3,
    SELECT_AREA_LOCKED = 4,
    SELECT_AREA_LIMITED = 5,
    TRADE_SHOP = 6,
    ADD_DIA = 7,
    HEAL_STAMINA = 8,
  };
  enum class SelectStep { Stage = 0, Area = 1 };

  static inline int s_SelectLocalPlace = 0;  // the picture of the stop that was chosen last

  // --- LocalQuestTop.cpp: its parts, its life, from the stops to the nodes and back ---

  static void Describe(engine::Description& description);
  Step Drive() override;
  void Release() override;
  void OnUpdate() override;
  void OnAfterFrame() override;

 protected:
  void SetUp() override;

 private:
  using Node = engine::Node;
  using Stage = Row<MMainQuest::One>;

  struct StageListNode {
    Stage m_Stage;
    Ref<Node> m_Rect;
    Ref<engine::Animator> m_CampaignAnimator;
    Ref<ImageControl> m_CampaignImageControl;
  };
  struct AreaListNode {
    explicit AreaListNode(Node& row);

    Ref<UIOCommonButton> m_Button;
    Ref<engine::Label> m_StageText, m_LpText, m_LvText, m_LegendLimitText, m_LegendLastText;
    std::array<Ref<RewardIcon>, 3> m_Reward;
    Ref<Node> m_LockObj, m_LockIconObj, m_LegendObj;
  };
  // One of the parts that slide in and out.
  struct Pane {
    void Bind(Node* node);
    void SetInput(bool takes) const { group->SetCatchesTouches(takes); }

    Ref<engine::CanvasGroup> group;
    Ref<engine::Animator> anim;
  };

  Step InitMain();
  Step EnterStep();
  Step ExecStep();
  Step SelectStageStep();
  Step ChangeArea();
  Step ChangeStage();
  Step FadeOutScene();
  void SetStageInput(bool takes);
  Step UpdateConnect();
  Step Tutorial_Navigation();

  // --- LocalQuestTopStages.cpp: the list of stops, and their badges ---

  void CreateStageScroll();
  void AddStageNode(const Stage& stage);
  void ReleaseStageScroll();
  void UpdateStageScroll(int index, bool flagStart, bool playSe);
  static int GetStageIdByTransition(int transition);
  static bool IsSpecifiedLocalQuest(int transition) { return GetStageIdByTransition(transition) > 0; }
  static bool IsMissionToStage();
  int StageOfJump() const;  // 0 when the player is to choose
  static bool HasFreePlay(int stage_id);

  void CreateCampaignUpdate();
  void CreateCampaignIndex();
  Step PlayCampaignAnimation();

  // --- LocalQuestTopScenery.cpp: globe, route card and figures ---

  Step LoadScenery();
  void BindMap(Node& map);
  void MoveStrips();
  void TurnGround(Step turning);
  Step UpdateGroundStage();
  Step UpdateGroundArea();
  void BusStart();
  void FlagStart();
  void HideBusAndFlag();

  void CreateMainSDChara();
  void CreateSubSDChara();
  void ReleaseSDCharas();
  void ShowSDCharas();
  void MainSDCharaWalk();
  void FadeOutSDCharas();
  Step FadeOutSDChara(Ref<VeldSpine> figure);
  void ShowGreeting();

  // --- LocalQuestTopAreas.cpp: the nodes of a stop ---

  void CreateAreaScroll();
  void ShowArea(AreaListNode& row, int area_id);
  void ReleaseAreaScroll();
  bool CheckLpRate();
  void CheckPickup();
  void UpdateCampaign();
  void SetupTradeShopJump();
  void UpdateTradeTicketNum();
  Step TradeShopStep();
  Step SelectAreaStep();
  Step PlayedOutStep();
  Step QuestDetailStep();
  Step AfterPlayStep(bool wasPerformed);

  engine::TemplatePtr r_StageNode, r_StageSpacer;
  Ref<engine::Camera> m_BlurCamera;
  Ref<Node> m_Sky, m_GroundBg, m_Ground, m_Buildings, m_Woods;
  Ref<engine::CanvasGroup> m_SphereGroup, m_BalloonGroup;
  Ref<engine::Animator> m_SphereAnim;
  Pane m_Map, m_StageWindow, m_AreaWindow;
  Ref<SnapScroll> m_StageScroll;
  Ref<Node> m_AreaObj, m_TradeObj;
  Ref<engine::SkeletonGraphic> m_Flag, m_Bus;
  engine::OrderedMap<int, Ref<Node>> m_MiniMapPos;  // by the stop's picture
  std::optional<QuestCampaignObj> m_StageCampaignObj, m_AreaCampaignObj;
  engine::Routine m_GroundRoutine, m_BadgeRoutine;
  SpineControl::Pointer m_MainChara, m_SubChara;
  Row<MMainQuestDailyTalk::One> m_Talk;

  MainExec m_MainExec = MainExec::NONE, m_NextMainExec = MainExec::NONE;
  SelectStep m_SelectStep = SelectStep::Stage;
  int m_SelectStage = 0, m_LastListStage = -1;
  bool m_IsPickupStage = false;
  bool m_IsMissionEntry = false;  // a mission has chosen the stop
  JumpData::Mission m_Jump;       // that led to the stops, while their nodes are shown
  int m_SelectIndex = 0;
  bool m_IsUpdateArea = false;  // the list is yet to be sent there
  std::vector<Stage> m_StageList;
  std::vector<StageListNode> m_StageNode;
  std::vector<BadgeFrames::Frames> m_CampaignIndex;
  QuestCampaignObj::CheckUpdate m_CampaignUpdate;

  UIOScrollViewWrapper m_AreaScroll;
  std::vector<AreaListNode> m_AreaNodes;
  std::vector<int> m_AreaList;
  int m_SelectArea = 0;
  int m_LpRate = 100;  // per cent
  bool m_IsRetry = false;
  int m_TradeTicketId = 0;
};

}  // namespace game
