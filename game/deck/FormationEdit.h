// The formation editor: who goes on the bus. Before a battle it also starts or skips the quest on the server.
//
//   const Ref<FormationEdit> editor = CreateSubScene<FormationEdit>();
//   editor->SetQuest(node, false);   // or SetEditMode(EditMode::CARD_MENU), without a quest
//   co_await editor->Drive();
//   Use(editor->m_Result, editor->m_CommonStatus);
//
// It changes the decks of the player's state in place. One class over many topics, with a source file for
// each, as the headings say.
#pragma once

#include <optional>
#include <set>

#include "engine/scene/Template.h"
#include "game/deck/DeckBackup.h"
#include "game/deck/DepartureScene.h"
#include "game/deck/FormationSlots.h"
#include "game/player/data/Quests.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/ui/SlideArea.h"
#include "game/util/TableParts.h"

namespace game {

class CardList;

class FormationEdit : public DepartureScene {
 public:
  enum class Result { CANCEL = 0, START = 1, SKIP = 2, EVENT_END = 3 };
  enum class EditMode { BATTLE = 0, CARD_MENU = 1 };
  enum class FormationMode { LIVE = 0, CONCERT = 1 };
  enum class MainExec {
    NONE,
    CANCEL,
    OK,
    CARD_SELECT,
    CARD_DETAIL,
    ASSIST_CARD_SELECT,
    ASSIST_CARD_DETAIL,
    PREV_DECK,
    NEXT_DECK,
    PREV_DECK_SLIDE,
    NEXT_DECK_SLIDE,
    MOVE_DECK,
    NAME_EDIT,
    DECK_BONUS,
    RECOMMEND,
    CLOSET,
    ASSIST,
    DECK_EDIT,
    TAB_LIVE,
    TAB_CONCERT,
    COSTUME_HEROINE,
    COSTUME_MEMBER,
  };

  static void Describe(engine::Description& description);

  Result m_Result = Result::CANCEL;
  EditMode m_EditMode = EditMode::BATTLE;
  SimpleFunc m_CloseFunc;  // when it is cancelled, or the event has ended before the start

  void SetEditMode(EditMode mode) { m_EditMode = mode; }
  void SetCloseFunc(SimpleFunc func) { m_CloseFunc = std::move(func); }
  void SetQuest(int quest_id);
  void SetQuest(Row<MMainQuestArea::One> area, bool bItemQuest);

  Step Drive() override;
  void Release() override;
  void SetActiveThisScene(bool isActive) override;

 private:
  using Node = engine::Node;
  using Animator = engine::Animator;
  template <class T>
  using StepOf = engine::StepOf<T>;
  enum class Answer { NONE, CANCEL, OK };                                   // of its own windows
  using CardTable = engine::OrderedMap<int, engine::OrderedMap<int, int>>;  // by card, then by stage

  // One deck on the screen. There are two: the second slides in while the first leaves.
  struct DeckView {
    Ref<Node> anchor;
    std::vector<LiveDeckSlot> live;
    std::vector<ConcertDeckSlot> concert;
    std::optional<LiveDeckCostumeChangePanel> costumes;
  };

  // --- FormationEdit.cpp: setting up ---

  void SetUp() override;
  void Init();
  void BuildView(DeckView& view, engine::EventTrigger* slide);
  void BindSlots();
  void InitMain();
  void InitTitle();
  void BindButtons();
  void BindSwipe();
  void ShowPart(const char* path, bool isShown);
  SimpleFunc Ask(MainExec exec, int position);

  bool IsConcert() const { return m_FormationMode == FormationMode::CONCERT; }
  bool IsForQuest() const { return m_EditMode == EditMode::BATTLE && m_MainQuestArea && m_MainQuest; }
  std::vector<int> CardSlots() const;  // of the active deck, by position
  std::vector<int> AssistSlots() const;

  // --- FormationEditLoop.cpp: the commands ---

  Step MainStep();
  Step ExecStep();
  Step CancelStep();
  Step OkStep();
  Step StartStep();
  Step CardSelectStep(int position);
  Step CardHoldStep(int position);
  Step AssistSelectStep(int position);
  Step AssistHoldStep(int position);
  Step PlayWindows(std::string state);

  // --- FormationEditBonus.cpp: what events and campaigns make of a card ---

  void InitBonus();
  void AddCampaignBonus(int campaign_id, bool byCharacter);
  void AddOpenBonuses();
  std::string SpecialAttackCaution() const;  // for the list of cards; empty when none is needed
  Row<BonusCardOne> FindBonus(int BonusCardOne::* column, int id) const;
  int BloomBonus(const HaveCard* card) const;
  int EventBonusCardValue(int card_id) const;
  int EventBonusCharaValue(int card_id) const;
  bool IsDropBonusStage() const;
  bool IsCoinUpStage() const;
  int DropBonusCardValue(int card_id) const;
  int CoinUpCardValue(int card_id) const;

  // --- FormationEditStatus.cpp: drawing a deck ---

  void Redraw();
  void UpdateDeckStatus();
  int LiveTotal() const;
  void UpdateDeck();
  void DrawView(DeckView& view);
  void UpdateLiveCardStatusOne(LiveDeckSlot& view, int position);
  void UpdateConcertAssistCardStatusOne(LiveDeckSlot& view, int position);
  void UpdateConcertSlot(ConcertDeckSlot& view, int position);
  void DrawMember(LiveDeckSlot& view, int card_slot, int assist_slot, const PassiveSkillParam& passive);
  void DrawGuest(LiveDeckSlot& view, const PassiveSkillParam& passive);
  void AttrEffectOn();
  void AttrEffectOff();
  static void AttrEffectOff(DeckView& view);

  // --- FormationEditSteps.cpp: changing a deck ---

  template <class Screen>
  StepOf<bool> ScreenStep(std::function<void(Screen&)> prepare, std::function<void()> apply = {});
  void PrepareCardList(CardList& list, int position);
  Step CardChangeStep(int position);
  Step CardDetailStep(int position);
  Step AssistCardChangeStep(int position);
  Step AssistCardDetailStep(int position);
  Step SupportCardStep();
  Step SlideDeck(bool next);
  void MoveDeck(int index);
  Step DeckBonusStep();
  void ClosetStep();
  void AssistStep();
  void DeckEditStep();
  void ShowDeckButtons();
  Step CostumeHeroineStep();
  Step CostumeMemberStep(int position);

  // --- FormationEditRecommend.cpp: the automatic formation ---

  Step RecommendStep();
  void BindRecommend(Node& window);
  void ShowRecommendSwitches(Node& window);
  StepOf<bool> ChooseRecommendEvent();
  void Recommend();

  // --- FormationEditServer.cpp: saving, starting, skipping ---

  void BackupDeck();
  void RollBackDeck();
  void DecksSent();
  void KeepUnsentDecks();
  Step UpdateDeckConnect();
  Step UpdateDeckName(int deck_id, std::string deck_name);
  StepOf<bool> StartQuestConnect();
  Step SkipStep();
  StepOf<bool> SkipQuestConnect(int quest_id, int count);
  void TakeSkipReply(int quest_id, int count, const JSON2Object& reply);
  StepOf<Answer> WaitAnswer();

  // --- FormationEditGuide.cpp: the first run ---

  void Tutorial_SetDeck();
  Step TutorialStep();
  Step Tutorial_NavigationQuest_1_1();
  Step Tutorial_NavigationQuest_1_2();
  Step Tutorial_NavigationQuest_Start();
  Step Tutorial_NavigationQuest_1_4();
  Step Tutorial_NavigationQuest_1_5();
  Step Tutorial_NavigationQuest_1_11();
  Step Tutorial_NavigationQuest_2_1();
  Step Tutorial_ShowSeat(int pattern_id, Ref<Node> mark);
  Step Tutorial_ShowTotals(int pattern_id);
  void Tutorial_Next(MainExec exec);

  engine::TemplatePtr m_LiveDeck, m_ConcertDeck;
  Ref<Node> m_Window, m_QuestAttrParticleObj;
  Ref<Animator> m_MainWindowAnim, m_DeckWindowAnim, m_SlideAnim;
  Ref<engine::EventTrigger> m_SlideTrigger;
  SlideArea m_SlideArea;
  DeckView m_Deck1, m_Deck2;

  FormationMode m_FormationMode = FormationMode::LIVE;
  Row<MMainQuest::One> m_MainQuest;  // these three are missing without a quest
  Row<MMainQuestArea::One> m_MainQuestArea;
  Row<MMainQuestBgm::One> m_MainQuestBgm;
  int m_LimitMember = ConcertDeck::SLOT_MAX;
  bool m_bItemQuest = false;
  bool m_IsDispAssist = false;

  int m_OpendEvent = 0, m_DropCampaign = 0;  // whose bonus cards count
  std::vector<Row<BonusCardOne>> m_EventBonusCard;
  CardTable m_DropPlusCardList, m_CoinUpCardList;
  DeckConditions m_Conditions;

  MainExec m_MainExec = MainExec::NONE, m_NextExec = MainExec::NONE;
  Answer m_Answer = Answer::NONE;
  int m_SelectDeckIndex = 0, m_SelectCardSlot = 0;
  int m_RecommnedType = records::RecommendType::All;
  bool m_RecommendsEvent = false;  // the switch of the open window
  enum class Ending { NONE, CLOSE, AT_ONCE } m_Ending = Ending::NONE;

  DeckBackup<BattleDeckList> m_BackupLiveDeck;
  DeckBackup<ConcertDeckList> m_BackupConcertDeck;
  engine::OrderedMap<int, engine::OrderedMap<int, int>> m_BackupLent;  // costumes, which lie beside the decks
  engine::OrderedMap<int, std::set<int>> m_BackupForceCanceled;
};

}  // namespace game
