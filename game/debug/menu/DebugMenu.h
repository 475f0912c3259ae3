// The testers' menu behind the home screen: a grid of commands, served one at a time. A command flips a
// switch, opens a tool, or is one of the routines below, which work on a panel of the menu's own template.
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include <functional>

#include "game/debug/kit/DigitPicker.h"
#include "game/debug/kit/EditList.h"
#include "game/debug/menu/DebugCommands.h"
#include "game/frame/SubScene.h"
#include "game/server/DBConnect.h"
#include "game/util/Table.h"

namespace game {

struct MEventScheduleOne;
struct MItemOne;
struct MMainQuestAreaOne;
enum class GameServiceResult;
namespace EditorLists {
enum class GachaType;
enum class OtherItemType;
}  // namespace EditorLists

class DebugMenu : public SubScene {
 public:
  using TopMenuExec = DebugCommand;

  Step Drive() override;
  void SetActiveThisScene(bool isActive) override;
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonTitleLabelActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }
  void OnAfterFrame() override;

  bool IsIdle() const { return topMenuExec_ == TopMenuExec::NONE; }

 protected:
  void SetUp() override;

 private:
  using Node = engine::Node;
  template <class T>
  using StepOf = engine::StepOf<T>;
  using Ids = std::vector<int>;

  // --- DebugMenu.cpp: the grid ---

  void UpdateTime();
  void InitTopMenu();
  Step RunCommand(TopMenuExec exec);
  Step RunOwnCommand(TopMenuExec exec);

  Ref<Node> topManuLayer_;
  Ref<engine::Label> m_TimeText;
  DebugCommandRows topScrollExec_;
  TopMenuExec topMenuExec_ = TopMenuExec::NONE;

  // --- DebugMenuPanels.cpp: what all editors share ---

  // What the buttons of the open panel ask for.
  enum class Request { NONE, BACK, OK, NEXT, PLAY, CLEAR, CHOSEN, ALL_MAX, ALL_INIT };
  using Reader = std::function<int()>;
  using Stepper = std::function<void(int step)>;

  // In place of the grid, until the command ends. Its back button asks for BACK.
  Ref<Node> OpenPanel(std::string_view name, std::string_view title = {});
  void ClosePanel();
  StepOf<Request> NextRequest();  // those made before are lost
  void BindRequest(std::string_view path, Request request);
  void SetText(std::string_view path, std::string_view text);
  void BindPicker(std::string_view path, Reader value, Stepper step);
  void BindCheck(std::string_view path, bool& isChecked);
  void BindFastStepper(std::string_view path, const Stepper& step);
  void MarkTab(std::string_view path, bool isChosen);

  // The panel's list. A tap on a row asks for CHOSEN, with its item in m_Chosen.
  void ShowList(const char* rowTemplate, std::size_t count, EditList::Fill<EditRow> take,
                std::function<std::string(int item)> amount);
  // The digits over the list, until the tester goes back. Tells whether any was pressed.
  StepOf<bool> NumberDialogStep(std::string name, Reader value, Stepper step);

  Step Tell(std::string title, Lines lines);
  StepOf<bool> Ask(Lines lines, std::string title = "確認", std::string yes = {}, std::string no = {});
  static StepOf<bool> Completes(Step call);

  Ref<Node> m_Panel;
  Request m_Request = Request::NONE;
  int m_Chosen = 0;

  // --- DebugMenuWallet.cpp ---

  Step AmountStep(std::string title, Reader value, Stepper step);
  Step MoneyEditStep();
  Step DiaEditStep(bool isPaid);
  Step FpEditStep();
  Step LpEditStep();
  Step PlayerExpEditStep();

  // --- DebugMenuItems.cpp ---

  Step UseItemEditStep();
  void ShowUseItems(int kind, EditorLists::OtherItemType other);
  Step SkillItemEditStep();
  Step UseItemAllStep();
  Step UseItemDiscardStep();
  Step SetPurse(std::optional<int> money, std::optional<int> paidJewels, std::optional<int> freeJewels);

  std::vector<Row<MItemOne>> m_Items;  // of the chosen tab

  // --- DebugMenuCeiling.cpp: draw points ---

  Step CeilingPtGetStep();
  void ShowCeilingCases(EditorLists::GachaType filter);
  Step CeilPtEditDialog(int gacha_id);
  void ShowCeilingCards(int gacha_id, const Stepper& add);
  Step SaveCeilingPt(int gacha_id, int points);

  Ids m_GachaCases;

  // --- DebugMenuMusic.cpp ---

  Step BgmExpEditStep();
  Step SaveBgmExp(engine::OrderedMap<int, int> setBgmExp, std::string done);

  // --- DebugMenuEvents.cpp: event points ---

  enum class EventPtEditType { RANKING = 0, SEASON = 1, OTHER = 2, SEASON_SELECT = 3 };

  Step EventAddUpEditStep();
  void ShowEventRuns(EventPtEditType type);
  void ShowEventRun(EditRow& row, const MEventScheduleOne& run);
  Step SeasonSelectStep(Row<MEventScheduleOne> run);
  Step EvePtEditDialog(Row<MEventScheduleOne> run, int season);  // season 0 is the whole event
  Step SaveEventPt(Row<MEventScheduleOne> run, int season, int points);

  EventPtEditType m_EventPtEditType = EventPtEditType::RANKING;
  std::vector<Row<MEventScheduleOne>> m_EventRuns;
  Row<MEventScheduleOne> m_SeasonRun;  // whose seasons are listed
  Ids m_SeasonPtList;

  // --- DebugMenuQuests.cpp: choosing a node ---

  using Quest = Row<MMainQuestAreaOne>;

  Step QuestEditStep();
  Step EveQueEditStep();
  Step QuestCountStep();
  void BindQuestList(std::vector<Quest> quests, const char* clearedMark);
  void BindClearButtons();
  void ShowQuest();
  void SelectEvent(const MEventScheduleOne& run);
  void ShowEventQuest();
  Quest SelectedQuest() const;  // none in an empty list
  Step PlayQuest(Quest quest);

  std::vector<Quest> m_Quests;
  int m_QuestIndex = 0;
  const char* m_ClearedMark = "";
  int m_FanShare = 0;  // per cent

  // --- DebugMenuClears.cpp: winning nodes without playing them. A bool is false once it has given up ---

  static constexpr int TRAILER_QUEST = 817, MAP2_QUEST = 228;        // their concerts end a guide each
  static constexpr int EVENTS_OPEN_AFTER = 1, HARD_OPENS_AFTER = 3;  // stages

  struct Clearing {
    int share = 0;         // of the fans, in per cent
    bool isEvent = false;  // by the event editor, which has its own words
    bool isSRank = false;
  };
  bool m_IsRunStopped = false;
  enum class ClearFault { NO_LP, LP_LIMIT, NO_TICKETS, START, FINISH };

  StepOf<bool> AskToClearQuest(Quest target);
  Step FinishTutorial();
  Step ClearQuest(Quest target, int share);
  Step ClearEventQuest(Quest target, int share, bool isSRank);
  Step ClearQuestTimes(Quest target, int count);
  Step WaitForBackKey();
  StepOf<bool> ClearPremises(Quest target, int share);
  StepOf<bool> ClearRoute(Quest target, Clearing how);
  Step EndClearRun(bool isWhole, std::string title, std::string text);
  StepOf<bool> DebugFinishQuest(Quest area, Clearing how);
  StepOf<std::optional<ClearFault>> TopUp(Quest area);
  StepOf<std::optional<ClearFault>> Win(Quest area, Clearing how);
  static DialogText ClearFaultText(const MMainQuestAreaOne& area, ClearFault fault, bool isEvent);
  Step EndTrailerGuide();
  Step EndMap2Guide();

  // --- DebugMenuStories.cpp ---

  Step DebugStoryStep();
  void OnStoryTypePlus(int value);
  void OnStoryNumberPlus(int value);
  void UpdateStoryNumber();
  Step ReadMainStoryStep();
  StepOf<bool> ReadMainStory(int story_id);
  Step EndStoryBranchGuide();

  static inline int storyType_ = 10, storyNumber_ = 0;

  // --- DebugMenuCards.cpp: all cards at once ---

  using CardCall = Step (DBConnect::*)(Ids);

  Step TellRefused(Lines cards, std::string outcome);
  Step DebugAllCardGet();
  Step DebugAllHaveCardGrow(bool toMax);
  static StepOf<Ids> SendInGroups(CardCall call, std::vector<Ids> groups);  // gives those refused alone too

  // --- DebugMenuResets.cpp ---

  Step ResetStep(Step call, std::string what);
  Step DebugResetTradedGoodsCount();
  Step DebugResetShopCheckFlag();
  Step BigbannerResetStep();
  Step DebugReceiveFriendIncentive();
  Step SetAssetBundle();
  Step GooglePlayGameLinkStep();
  Step GooglePlayGameSignoutStep();
  Step GameCenterLinkStep();
  Step TellLinkResult(GameServiceResult result, std::string service, std::string user);
  Step StoreReviewStep();

  // --- DebugMenuLaunchers.cpp: screens of the game, out of their order ---

  Step ConcertTestStep();
  Step PlayConcert(int concert_id);
  Step WalkStep();
  void InitCharacterSelect();
  Step PlayWalk(bool isChosen, bool hasFans);
  Step BingoEventTestStep();
  Step BingoResetStep();
  Step SetBingoSheet(Row<MEventScheduleOne> run, bool isRare, int sheet);

  static inline bool m_IsResultSkipCancel = true;
  int Dbg_stage_id = 0;
  int Select_Num = 0;
  Ids Select_Chara;  // places in the stage's list of walkers
};

}  // namespace game
