// The island with the chapters that the player may enter. It lies over the stage map, and leaves the choice
// in UserData::m_SelectStage.
#pragma once

#include <vector>

#include "engine/skeleton/SkeletonFigure.h"
#include "game/figure/SpineControl.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/map/QuestMapScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class MainQuestMap : public QuestMapScene {
 public:
  enum class MainExec { NONE = 0, CLOSE = 1, SELECT_STAGE = 2, ADD_DIA = 3, HEAL_STAMINA = 4 };

  static std::vector<Row<MMainQuest::One>> Chapters(bool isHard);  // released or not, in rising order

  void SetPrevSceneFadeOut(Step fadeOut) { m_PrevSceneFadeOut = std::move(fadeOut); }
  Step Drive() override;
  Step EndFadeOut();  // the opener runs it when the stage map is ready behind
  void Release() override;
  void ReleasePlayerSpine() { m_PlayerSpine = nullptr; }
  void OnAfterFrame() override;

 protected:
  void SetUp() override;

 private:
  struct StageListNode {
    explicit StageListNode(engine::Node& row);

    int m_StageID = 0;
    Ref<UIOCommonButton> m_Button;
    Ref<engine::Node> m_List, m_Focus, m_MainQuestCampaignObj;
  };

  void CreateStageScroll();
  void ShowRow(StageListNode& row, int stage_id);
  void SetStartPosition();
  Step LoadWorldMap();
  void CreatePlayerSpine(const engine::Node& rect);
  void StartAreaAnimation();
  Step IdleStep();
  engine::StepOf<bool> ChooseStage(int stage_id);
  Step Tutorial_NavigationNextStage();

  Ref<engine::Camera> m_UICamera, m_CharaCamera;
  Ref<engine::CanvasGroup> m_BgCanvasGroup, m_MapCanvasGroup;
  Ref<engine::Animator> m_MapFadeAnim, m_ScrollFadeAnim;
  Ref<engine::Node> m_MapRect, m_ScrollObj, m_CharaLayer;
  Step m_PrevSceneFadeOut;

  MainExec m_MainExec = MainExec::NONE;
  int m_SelectStage = 0;
  engine::OrderedMap<int, Ref<engine::Node>> m_WorldMapPoint;  // by stage
  Ref<engine::SkeletonGraphic> m_MapPointSpine;
  UIOScrollViewWrapper m_StageListScrollView;
  std::vector<int> m_StageList;
  std::vector<StageListNode> m_StageListNode;
  SpineControl::Pointer m_PlayerSpine;
};

}  // namespace game
