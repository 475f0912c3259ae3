// One node of a stage as a ticket: what it asks, costs and pays. From here the way leads on:
//
//   a battle    detail, formation editor, then the battle or the result of a skip
//   a concert   formation editor, detail, then the concert
//
// Whoever opens it names the node in UserData::m_SelectStage and m_SelectArea first, and afterwards reads
// m_QuestResult, m_QuestStartResult and m_CommonStatus. After a performance, and with EVENT_END, the screen
// may be left covered.
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include "game/deck/FormationEdit.h"
#include "game/quest/detail/DropRow.h"

namespace game {

class CountStepper;

class QuestDetail : public DepartureScene {
 public:
  enum class QuestResult {
    CANCEL = 0,
    NORMAL = 1,
    RETRY = 2,      // the player wants this node once more
    EVENT_END = 3,  // or a campaign has begun or ended: the map has to be drawn anew
  };
  enum class DetailExec {
    NONE,
    CLOSE,
    START,
    MISSION_INFO,
    AUDIENCE_INFO,
    PREDICTION_INFO,
    SKIP_PLUS,
    SKIP_MINUS,
    SKIP_MAX,
    SKIP_MAX_DISABLE,
    CONCERT_PLUS,
    CONCERT_MINUS,
    CONCERT_MAX,
    CONCERT_MAX_DISABLE,
  };

  bool bItemQuest = false;  // opened from the list of quests that drop an item
  SimpleFunc m_StartFunc;   // right before the performance
  SimpleFunc m_CloseFunc;   // when the map is about to be seen again without one
  QuestResult m_QuestResult = QuestResult::CANCEL;
  FormationEdit::Result m_QuestStartResult = FormationEdit::Result::CANCEL;

  void SetStartFunc(SimpleFunc func) { m_StartFunc = std::move(func); }
  void SetCloseFunc(SimpleFunc func) { m_CloseFunc = std::move(func); }

  Step Drive() override;
  void SetActiveThisScene(bool isActive) override;
  void OnAfterFrame() override;

 private:
  using Node = engine::Node;
  template <class T>
  using StepOf = engine::StepOf<T>;
  enum class Ending { NONE, START, OTHER };
  struct Fare {
    bool isAffordable = false;  // one run at least
    int lp = 0, runs = 0;
  };

  // --- QuestDetail.cpp: the order of the screens ---

  void SetUp() override;
  bool FindNode();
  void SelectEventRun() const;
  StepOf<bool> PrepareBattleStep();  // true when the performance is to begin
  StepOf<bool> PrepareConcertStep();
  Step FormationEditStep();
  Step PerformStep();
  Step BattleStep();
  Step SkipStep();
  Step ForceSetSupportUser(int quest_id);
  void SetDefaultRecommendUser();
  bool CheckRecommendEvent();  // chooses the guest by the bonus of the event, if that is wanted and runs
  void RecommendGuest(int event_id);
  StepOf<bool> SupportSelectStep();  // true when the player has chosen one
  int LpRate() const;
  StepOf<bool> CampaignChangeStep();
  void RememberPlace() const;

  bool IsConcert() const;
  bool IsEventConcert() const;
  int QuestID() const { return m_MainQuestArea->quest_id; }

  // --- QuestDetailTicket.cpp: what the ticket shows ---

  void InitDetail();
  void InitRewards();
  void InitConcert();
  void InitBattle();
  void LoadStage();
  void UpdateMusicTitle();
  void UpdateCost();
  void UpdateSkipCounter();
  void UpdateEventCost();
  void ShowPart(const char* path, bool isShown);
  void Write(const char* path, std::string_view text);
  int ConcertSeats() const;
  int ConcertTotal() const;
  int MusicExp() const;
  int EventTicketID() const;
  int EventTickets() const;
  Fare FareFor(int runs) const;

  // --- QuestDetailCommands.cpp: the counters and the start ---

  StepOf<bool> DetailStep();  // true when it ends with a start
  Step ExecStep();
  Step LeaveStep(Ending ending);
  Step SkipCountStep(DetailExec exec);
  Step ConcertCountStep(DetailExec exec);
  std::optional<DialogText> WhyNoMoreRuns() const;
  bool IsOverDayLimit(int runs) const;
  void SetCount(int count);
  Step StartBattleStep();
  Step StartConcertStep();
  StepOf<bool> ConfirmConcertStep();
  StepOf<bool> StartConcert();

  // --- QuestDetailWindows.cpp ---

  Step InfoWindowStep(const char* name, void (QuestDetail::*init)(const Node& window));
  void InitMissionInfo(const Node& window);
  void InitAudienceDetail(const Node& window);
  void InitPredictionInfo(const Node& window);

  // --- QuestDetailGuide.cpp: the first run ---

  Step TutorialStep();
  Step Tutorial_NavigationQuest_1_1();
  Step Tutorial_NavigationQuest_1_4();
  Step Tutorial_NavigationQuest_1_6();
  Step Tutorial_NavigationQuest_1_11();
  void Tutorial_Next(DetailExec exec);

  Ref<Node> m_Window, m_QuestAttrParticleObj;
  Ref<engine::Animator> m_WindowFadeAnim;
  Ref<CountStepper> m_SkipStepper, m_PlayStepper;
  DropRow m_DropRow;
  engine::Routine m_DropItemFadeLoop;

  Row<MMainQuest::One> m_MainQuest;
  Row<MMainQuestArea::One> m_MainQuestArea;
  Row<MMainQuestBgm::One> m_MainQuestBgm;  // may be missing

  DetailExec m_DetailExec = DetailExec::NONE;
  Ending m_Ending = Ending::NONE;
  int m_ChallengeCount = 0;  // runs to skip, 0 to play the battle; or plays of a concert
};

}  // namespace game
