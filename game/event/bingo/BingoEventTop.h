// The entrance of a bingo event: its quests on one side, the way to the wheel on the other, and between them
// two figures on a globe. Once the quests are over it leads straight to the wheel.
//
// One class over three topics, with a source file for each, as the headings say.
#pragma once

#include <optional>

#include "game/event/EventHub.h"
#include "game/event/bingo/BingoParts.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/detail/QuestCampaignObj.h"
#include "game/quest/map/GlobeFigures.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class UIOCommonButton;

class BingoEventTop : public EventHub, private bingo::LoadedSheet {
 public:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    ADD_DIA = 2,
    HEAL_STAMINA = 3,
    QUEST = 4,
    REWARD = 5,
    BINGO = 6,
    ITEM = 7,
    HOW_TO_PLAY = 8,
    REWARD_CARD = 9,
  };

  // --- BingoEventTop.cpp: its parts, its life, the screens that it opens ---

  Step Drive() override;
  void Release() override;
  void OnAfterFrame() override;
  Step CanvasGroupFadeOut() override;

 protected:
  void SetUp() override;

 private:
  struct AreaListNode {
    explicit AreaListNode(engine::Node& row);
    void SetFanRate(float fanRate) const;
    void HideFanRate() const;

    Ref<UIOCommonButton> m_Button;
    Ref<engine::Label> m_StageText, m_LpLabelText, m_LpText, m_LvText, m_FanRateText;
    Ref<engine::Node> m_FanRateGauge, m_FanRateMaxObj, m_LockObj;
    std::array<Ref<RewardIcon>, 2> m_Reward;
  };

  engine::StepOf<bool> InitEventData();
  void UpdateEvent();
  void InitUILoad();
  void UpdateItemNum();
  Step InitMain();
  void LowerPanels();
  Step OpeningStep();
  Step MainStep();
  Step ExecStep();
  Step CloseStep();
  Step CheckOpenStory();
  Step BingoPlayStep();
  Step GiveItemStep();
  Step HubBack();
  Step EventEndQuestStep();
  void PlayTop(const char* way);
  Step InitUIFadeIn(bool isSetTile);
  Step InitUIFadeOut();

  // --- BingoEventAreas.cpp: the quests ---

  void CreateAreaScroll();
  void ShowArea(const AreaListNode& row, const MMainQuestArea::One& area);
  void InitScrollPosition();
  void UpdateCampaign();
  Step UpdateConnect();
  engine::StepOf<bool> QuestStep();  // true when the quests have turned out to be over
  engine::StepOf<bool> AfterPlayStep(bool wasPerformed);

  // --- BingoEventStage.cpp: sky, globe and figures ---

  void FadeInStage();
  void StartMoveGround();
  void CreateSDCharas();
  void ReleaseSDCharas();
  void HubAway();
  void StartEntrance();
  Step WaitSDChara();
  Step AloneSDCharaWait();

  Row<MMainQuest::One> m_MainQuest;
  MainExec m_MainExec = MainExec::NONE, m_NextMainExec = MainExec::NONE;
  bool m_IsRetry = false;
  bool m_IsTopUIApper = false;  // the interface is there for the home screen to fade out

  Ref<engine::CanvasGroup> m_Sky, m_Sphere, m_UI, m_Balloon;
  Ref<engine::Node> m_Top, m_Cover;

  UIOScrollViewWrapper m_AreaListScrollView;
  std::vector<AreaListNode> m_AreaListNode;
  std::vector<Row<MMainQuestArea::One>> m_AreaList;  // the last one first
  std::optional<QuestCampaignObj> m_Campaigns;
  int m_SelectArea = 0;

  engine::Routine m_UpdateGround, m_AloneSDCharaMotion;
  SpineControl::Pointer m_MainChara, m_SubChara;
  Row<MMainQuestDailyTalk::One> m_Talk;
};

}  // namespace game
