/*
 * Sets up the formation editor: finds its nodes, takes the quest, builds the slots and binds the
 * input. The buttons do no work themselves; each writes a command into m_MainExec, with a position
 * or deck index beside it where needed, for the main loop to carry out. A quest has to be set
 * before Drive, because it decides between a live and a concert deck and so which panel is built.
 * Drive builds the two deck views, works out the bonuses, runs the loop and then deals with decks
 * that have not been sent. Only the first view reacts to input; the second is for the slide from
 * one deck to another.
 */
#include "game/deck/FormationEdit.h"

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/ui/ImageControl.h"
#include "game/util/Kinds.h"

namespace game {

ENGINE_COMPONENT(FormationEdit);

void FormationEdit::Describe(Description& description) {
  description.Field("liveDeck", &FormationEdit::m_LiveDeck);
  description.Field("concertDeck", &FormationEdit::m_ConcertDeck);
}

void FormationEdit::SetUp() {
  DepartureScene::SetUp();
  m_Window = Need("UICanvas/Window");
  m_MainWindowAnim = m_Window->Get<Animator>();
  m_QuestAttrParticleObj = m_Window->Need("Title/AttrParticle");
  m_DeckWindowAnim = Need<Animator>("UICanvas/DeckWindow");
  const Ref<Node> mask = Need("UICanvas/DeckWindow/Mask");
  m_SlideAnim = mask->Get<Animator>();
  m_SlideTrigger = mask->Get<EventTrigger>();
  m_Deck1.anchor = mask->Need("Front/Deck1");
  m_Deck2.anchor = mask->Need("Next/Deck2");
  // The costume panels are made here once, while the slots are rebuilt by BuildView. Only the
  // front one is given the slide trigger.
  m_Deck1.costumes.emplace(*mask->Need("Front/CharaChange_1"), m_SlideTrigger);
  m_Deck2.costumes.emplace(*mask->Need("Next/CharaChange_2"), nullptr);

  m_Window->Need<Caption>("CardEditButton")->SetText(MasterData::Texts().card_organize());
}

void FormationEdit::SetQuest(int quest_id) {
  SetQuest(Nodes().Get(quest_id), false);
}

void FormationEdit::SetQuest(Row<MMainQuestArea::One> area, bool bItemQuest) {
  // A missing row changes nothing, so an editor that had no quest goes on without one.
  if (!area) return;
  m_MainQuestArea = area;
  m_MainQuest = Stages().Get(area->stage_id);
  // The piece comes from the player's current choice and not from the area's own row.
  m_MainQuestBgm = MasterData::Find(&MasterData::mMainQuestBgm, TemporaryData::Get()->m_SelectQuestBgm);
  m_bItemQuest = bItemQuest;
  m_FormationMode = area->area_type == AreaType::CONCERT ? FormationMode::CONCERT : FormationMode::LIVE;
  // A concert's limit also depends on how many cards the player has. A live deck leaves
  // m_LimitMember at its full default.
  if (IsConcert())
    m_LimitMember =
        area->ConcertLimitMember(m_MainQuest, static_cast<int>(UserData::Get()->haveCard.Count()));
}

Step FormationEdit::Drive() {
  const UserData& user = *UserData::Get();
  // The code below uses both decks without asking again. The close function is called here, so it
  // has to be set before Drive.
  if (!user.GetBattleDeck() || !user.GetConcertDeck()) {
    LogWarning("There are no decks to edit");
    m_CloseFunc();
    co_return;
  }
  // The costumes must be loaded before Init builds the views and the loop offers them.
  if (user.m_IsNeedLoadAvatarDB()) co_await Connecting(GetAvatarList());
  TemporaryData::Get()->UpdateDeckEditDate();
  Init();
  InitBonus();
  co_await MainStep();
  if (m_CommonStatus > 0 && IsForQuest()) co_await UpdateDeckConnect();  // out through a window in front
  KeepUnsentDecks();
}

void FormationEdit::Release() {
  DepartureScene::Release();
  // The costume panels are empty until SetUp has run, hence the test before their Spine figures
  // are released.
  for (DeckView* view : {&m_Deck1, &m_Deck2}) {
    if (view->costumes) view->costumes->ReleaseSpine();
  }
}

// Without a quest the particles of the music's attribute stay off even while the scene is active.
void FormationEdit::SetActiveThisScene(bool isActive) {
  m_EffectCamera->SetEnabled(isActive);
  m_QuestAttrParticleObj->SetActive(isActive && IsForQuest());
}

std::vector<int> FormationEdit::CardSlots() const {
  if (IsConcert()) return UserData::Get()->GetConcertDeck()->m_CardSlot();
  // A battle deck keeps card and assist card together for each place, so one of the two is picked
  // out here. The index in the result is the position in the deck.
  std::vector<int> slots;
  for (const BattleDeck::One& one : UserData::Get()->GetBattleDeck()->m_CardSlot)
    slots.push_back(one.m_SlotID);
  return slots;
}

std::vector<int> FormationEdit::AssistSlots() const {
  if (IsConcert()) return UserData::Get()->GetConcertDeck()->m_AssistCardSlot();
  std::vector<int> slots;
  for (const BattleDeck::One& one : UserData::Get()->GetBattleDeck()->m_CardSlot)
    slots.push_back(one.m_AssistSlotID);
  return slots;
}

// --- The decks on the screen ---

void FormationEdit::Init() {
  // BindSlots has to follow, because BuildView makes new slot objects that have no handlers yet.
  BuildView(m_Deck1, m_SlideTrigger);
  BuildView(m_Deck2, nullptr);
  BindSlots();
}

// A concert's assist cards are shown on the seats of the bus.
void FormationEdit::BuildView(DeckView& view, EventTrigger* slide) {
  for (const Ref<Node>& old : view.anchor->Children()) Destroy(old);
  // These slots were built on the panel that has just been destroyed, so they must go with it.
  view.live.clear();
  view.concert.clear();
  // A live deck has seats in either display, and a concert only while its assist cards are shown.
  const bool hasSeats = !IsConcert() || m_IsDispAssist;
  const Ref<Node> panel = Instantiate(hasSeats ? m_LiveDeck : m_ConcertDeck, view.anchor);
  if (!hasSeats) panel->Need("SupportLabel")->SetActive(m_LimitMember > LiveDeckCostumeChangePanel::SLOT_MAX);
  for (int i = 0; i < (hasSeats ? BattleDeck::SLOT_MAX : ConcertDeck::SLOT_MAX); ++i) {
    // The nodes are named from 1 and the positions count from 0: position 4 is the node "5".
    Node& slot = *panel->Need(Format("{0}", i + 1));
    if (hasSeats) {
      view.live.emplace_back(slot, slide);
    } else {
      // True for the places that also have a member button on the costume panel; the later ones
      // have none.
      view.concert.emplace_back(slot, slide, i < LiveDeckCostumeChangePanel::SLOT_MAX);
    }
  }
}

SimpleFunc FormationEdit::Ask(MainExec exec, int position) {
  // Captured by value, since the function runs at a later press. The position goes along with the
  // command, because the loop gets nothing else from the button.
  return [=, this] {
    m_SelectCardSlot = position;
    m_MainExec = exec;
  };
}

void FormationEdit::BindSlots() {
  using enum MainExec;
  // BuildView fills only one of the two lists, so one of these loops has nothing to do.
  for (int i = 0; LiveDeckSlot & slot : m_Deck1.live) {
    // Whether a press means the card or its assist card is decided at the press, by what is shown
    // at that moment. The assist button below has a fixed meaning and needs no such test.
    slot.SetButton([this, i] { Ask(m_IsDispAssist ? ASSIST_CARD_SELECT : CARD_SELECT, i)(); },
                   [this, i] { Ask(m_IsDispAssist ? ASSIST_CARD_DETAIL : CARD_DETAIL, i)(); });
    slot.SetAssistButton(Ask(ASSIST_CARD_SELECT, i), Ask(ASSIST_CARD_DETAIL, i));
    ++i;
  }
  for (int i = 0; ConcertDeckSlot & slot : m_Deck1.concert) {
    slot.SetButton(Ask(CARD_SELECT, i), Ask(CARD_DETAIL, i));
    ++i;
  }
  // The heroine's step takes no position, so the 0 is only a filler.
  m_Deck1.costumes->HeroineButton().SetOnClick(Ask(COSTUME_HEROINE, 0));
  for (int i = 0; i < LiveDeckCostumeChangePanel::SLOT_MAX; ++i)
    m_Deck1.costumes->MemberButton(i).SetOnClick(Ask(COSTUME_MEMBER, i));
}

// --- The window around them ---

void FormationEdit::InitMain() {
  // Comes first, so that the backup holds the decks as they were before the steps below and the
  // player's commands.
  BackupDeck();
  InitTitle();
  BindButtons();
  BindSwipe();
  ShowDeckButtons();
  // Before the redraw, so that the screen shows the deck as this step leaves it.
  if (IsForQuest()) Tutorial_SetDeck();
  Redraw();
  AttrEffectOn();
}

void FormationEdit::ShowPart(const char* path, bool isShown) {
  m_Window->Need(path)->SetActive(isShown);
}

void FormationEdit::InitTitle() {
  ShowPart("Title", IsForQuest());
  ShowPart("Tabs", !IsForQuest());
  // The tab of the current mode is the disabled one: with a live deck "Live" cannot be pressed and
  // "Concert" can.
  m_Window->Need<UIOCommonButton>("Tabs/Live")->SetDisable(!IsConcert());
  m_Window->Need<UIOCommonButton>("Tabs/Concert")->SetDisable(IsConcert());
  // Leaves early because the rest reads the quest's area, which is missing here.
  if (!IsForQuest()) return m_Window->Need<Caption>("StartButton")->SetText("確定");
  m_Window->Need<Caption>("CancelButton")->SetText("返回");  // the changes stay

  const MMainQuestArea::One& area = *m_MainQuestArea;
  m_Window->Need<ImageControl>("Title/Attr")->Change(m_Conditions.attr - 1);
  m_Window->Need<Label>("Title/QuestName")->SetText(area.name);
  m_Window->Need<Label>("Title/TargetStatus/TotalText")
      ->SetText(Format("{0}", IsConcert() ? area.concert_deck_rank_B : area.ConvertLiveTarget()));
  ShowStyleWish(*m_Window->Need("Title"), IsConcert() ? 0 : area.target_style);
}

void FormationEdit::BindButtons() {
  using enum MainExec;
  // OkButton and StartButton give the same command; what it means depends on whether there is a
  // quest.
  constexpr std::pair<const char*, MainExec> BUTTONS[] = {{"Tools/RecommendButton", RECOMMEND},
                                                          {"Tools/ClosetButton", CLOSET},
                                                          {"Tools/DeckBonusButton", DECK_BONUS},
                                                          {"CardEditButton", DECK_EDIT},
                                                          {"CancelButton", CANCEL},
                                                          {"OkButton", OK},
                                                          {"StartButton", OK},
                                                          {"ArrowL", PREV_DECK},
                                                          {"ArrowR", NEXT_DECK},
                                                          {"Tabs/Live", TAB_LIVE},
                                                          {"Tabs/Concert", TAB_CONCERT}};
  for (const auto& [path, exec] : BUTTONS) BindButton(m_Window, path, m_MainExec, exec);
  m_Window->Need<UIOCommonButton>("Tools/AssistButton")->SetOnClick([this] {
    // Works as a switch: while the assist cards are shown, the same button leads back to the
    // cards.
    m_MainExec = m_IsDispAssist ? DECK_EDIT : ASSIST;
  });

  const int decks = static_cast<int>(UserData::Get()->m_BattleDecks->m_Deck.size());
  for (int i = 0; const Ref<Node>& stop : m_Window->Need("Carousel")->Children()) {
    // Hides the stops beyond the player's decks: with five decks only stops 0 to 4 are shown.
    stop->SetActive(i < decks);
    stop->Get<UIOCommonButton>()->SetOnClick([this, i] {
      m_SelectDeckIndex = i;
      m_MainExec = MOVE_DECK;
    });
    ++i;
  }
}

void FormationEdit::BindSwipe() {
  m_SlideTrigger->Add(PointerKind::DOWN, [this](PointerEvent&) { m_SlideArea.TouchStart(); });
  // A finger can leave by lifting or by the end of a drag, and either one drops a swipe that was
  // not finished.
  for (const PointerKind end : {PointerKind::UP, PointerKind::END_DRAG})
    m_SlideTrigger->Add(end, [this](PointerEvent&) { m_SlideArea.Reset(); });
  m_SlideTrigger->Add(PointerKind::DRAG, [this](PointerEvent&) {
    m_SlideArea.TouchMove();
    // Drag events keep coming while the finger moves, and most of a short movement is not yet a
    // swipe.
    if (!m_SlideArea.SlideLeft() && !m_SlideArea.SlideRight()) return;
    // A swipe to the left brings the next deck, as if the decks lay side by side.
    m_MainExec = m_SlideArea.SlideLeft() ? MainExec::NEXT_DECK_SLIDE : MainExec::PREV_DECK_SLIDE;
    // Reset at once and not when the finger lifts, so that one swipe does not give its command
    // again with the next drag event.
    m_SlideArea.Reset();
  });
  // Passes the arrows' pointer events on to the slide trigger, so that a swipe may also begin on
  // an arrow.
  for (const char* arrow : {"ArrowL", "ArrowR"})
    m_Window->Need<UIOCommonButton>(arrow)->SetParentEventTrigger(m_SlideTrigger).SetDragDistance(true);
}

}  // namespace game
