// The entrance of every event but the bingo: the player's points and place, and the ways to its quests,
// stories and rewards.
//
// One class over three topics, with a source file for each, as the headings say.
#pragma once

#include "game/event/EventHub.h"
#include "game/event/ranking/TotalHappinessPointTop.h"
#include "game/quest/data/MMainQuest.h"

namespace game {

class StoryBg;
struct MEventTopBgOne;

class RankingEventTop : public EventHub {
 public:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    ADD_DIA = 2,
    HEAL_STAMINA = 3,
    QUEST = 4,
    STORY = 5,
    TRADE = 6,
    RANKING = 7,
    REWARD = 8,
    BOX_GACHA = 9,
    MISSION = 10,
    HOW_TO_PLAY = 11,
    REWARD_CARD = 12,
    BANNER_LINK = 13,
    TOTAL_POINT = 14,
    DUET,
  };

  // --- RankingEventTop.cpp: coming in, the choice of a card, and leaving ---

  Step Drive() override;
  Step CanvasGroupFadeOut() override;

 protected:
  void SetUp() override;

 private:
  using Node = engine::Node;

  Step EntryStep();
  engine::StepOf<bool> CheckReadEventStory();  // whether the opening story is due
  Step LoadQuestData();
  Step RefreshStandingStep();
  engine::StepOf<bool> SelectRewardCardStep(
      bool isAllowReselect = false);  // false: the player has backed out
  engine::StepOf<bool> SendRewardChoice(int choice);
  Step ChoiceIsFinalStep();
  bool NeedsRewardChoice() const;
  Step CloseStep();

  bool IsRewardcard() const { return m_EventListOne->reward_card > 0; }
  bool IsBoxEvent() const;
  Step InitUIFadeIn();
  Step TopFadeIn();
  Step TopFadeOut();
  void PlayMusic() const;

  // --- RankingEventTopView.cpp ---

  void InitEventData();
  Step InitUILoad(bool isBeforeFadeIn);
  void BindButtons();
  Step LoadTopBg(bool isBeforeFadeIn);
  bool LoadTopCard(std::string_view set, int card_id, int bg_id);  // false for one that no table knows
  void UpdateItemNum();
  void UpdateNextReward();
  void UpdateTradeNewBadge();
  void UpdateRanking(int plc);
  void UpdateTotalPoint();
  void UpdateBoxgachaReward();
  void UpdateCampaign();

  // --- RankingEventTopMenu.cpp ---

  Step ExecStep();
  Step ActionStep();
  Step EventOverStep();
  Step QuestStep();
  void SelectStageAndArea() const;
  engine::StepOf<int> StorySourceStep();  // the event whose stories open; 0 when the player picks none
  Step StoriesStep();
  engine::StepOf<bool> ScreenStep(Ref<SubScene> screen);  // false after a jump, which leaves the screen there
  Step TradeStep();
  Step RankingStep();
  Step ChoiceOfCardStep();
  Step BoxGachaStep();
  Step EventLinkWebView();
  Step TotaPointStep();
  Step DuetGiftStep();
  Step ReturnStep();

  Row<MMainQuest::One> m_MainQuest;  // the event's first stage
  EventTotal m_Total;
  MainExec m_MainExec = MainExec::NONE;
  bool m_IsMissionJump = false;  // straight on to the quests
  bool m_InitUILoad = false, m_InitUIFadeIn = false;

  Ref<engine::CanvasGroup> m_CharaCanvasGroup, m_UICanvasGroup;
  Ref<Node> m_Top, m_Panel;
  Ref<StoryBg> m_StoryBg;
};

}  // namespace game
