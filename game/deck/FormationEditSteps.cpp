/*
 * Carries the player through the editor: to the screens that change or show a card, between decks,
 * between the pages for cards, costumes and assist cards, and through the choice of costumes. Most
 * trips to another screen run through ScreenStep, which takes a function that prepares the screen
 * and one that applies the choice, and redraws on return. A choice is thus held in a local
 * variable while the list is open and reaches the deck afterwards. The page functions set the
 * flags and visible parts first and draw last, because drawing depends on them.
 */
#include "game/deck/FormationEdit.h"

#include "engine/animation/Animator.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/card/list/AssistCardDetail.h"
#include "game/card/list/AssistCardList.h"
#include "game/card/list/CardDetail.h"
#include "game/card/list/CardList.h"
#include "game/character/costume/ChangeCostumeWindow.h"
#include "game/character/costume/ClosetWindow.h"
#include "game/deck/DeckBonus.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/friend/SupportUserList.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/ui/Caption.h"
#include "game/ui/UIHelper.h"
#include "game/util/ConstData.h"

namespace game {

// --- Other screens ---

// The editor makes way for the screen. False when the player wants to go elsewhere from there.
template <class Screen>
StepOf<bool> FormationEdit::ScreenStep(std::function<void(Screen&)> prepare, std::function<void()> apply) {
  // Clears the editor away, drives the screen to its end, and then either leaves or applies the
  // choice and comes back. When the player goes elsewhere, apply is not called, so a card picked
  // just before that does not enter the deck.
  AttrEffectOff();
  co_await PlayWindows("Out");
  const Ref<Screen> screen = CreateSubScene<Screen>();
  prepare(*screen);
  co_await screen->Drive();
  // Read before the screen is released. Screens that also have status_val_ contribute the larger
  // of the two: 0 and 2 give 2, and anything above 0 means leaving the editor.
  m_CommonStatus = screen->m_CommonStatus;
  if constexpr (requires { screen->status_val_; })
    m_CommonStatus = std::max(m_CommonStatus, screen->status_val_);
  ReleaseSubScene(screen);
  if (m_CommonStatus > 0) co_return false;

  // The choice has to be in the deck before Redraw, which reads total and places from it.
  if (apply) apply();
  Redraw();
  co_await PlayWindows("In");
  AttrEffectOn();
  co_return true;
}

void FormationEdit::PrepareCardList(CardList& list, int position) {
  const std::vector<int> slots = CardSlots();
  // The list is told all slots in the deck and which of them is being exchanged. The position must
  // therefore be a valid index into CardSlots.
  list.AddDeckRange(slots).ExchangeSlot(slots[position]);
  list.IsNotFirstMode = list.IsShowBonusMode = true;
  list.SetPowerupCampaign(m_Conditions.powerups);
  if (!m_EventBonusCard.empty())
    list.SetEventCardFunc([this](int card_id) {
      // Concert bonuses go by character and live bonuses by card, so the list must ask the one
      // that fits the mode.
      return IsConcert() ? EventBonusCharaValue(card_id) : EventBonusCardValue(card_id);
    });
  // Drop bonus, coin bonus and special attack are set up for live decks alone.
  if (IsConcert()) return;

  if (IsDropBonusStage() && !m_DropPlusCardList.IsEmpty())
    list.SetDropBonusCardFunc([this](int card_id) { return DropBonusCardValue(card_id); });
  if (IsCoinUpStage() && !m_CoinUpCardList.IsEmpty())
    list.SetCoinUpCardFunc([this](int card_id) { return CoinUpCardValue(card_id); });
  // The flag follows the text: an empty caution switches the notice off, and the text is still
  // passed so that none remains from before.
  const std::string caution = SpecialAttackCaution();
  list.SetSpecialAttackCautionFlag(!caution.empty());
  list.SetSpecialAttackText(caution);
}

Step FormationEdit::CardChangeStep(int position) {
  const UserData& user = *UserData::Get();
  std::shared_ptr<HaveCard> picked;
  const auto pick = [&, this](int slot) {
    // Remembers the card and plays its voice, but does not touch the deck. The references held
    // here point into this coroutine, which stays suspended until the list has been released.
    picked = user.GetHaveCard_Slot(slot);
    const auto voice =
        picked ? OrEmpty(MasterData::Get()->mSystemVoice).GetFormation(picked->chara_id()) : nullptr;
    if (voice) PlayVoice(voice->address());
  };
  const auto apply = [&, this] {
    // With nothing picked, or a slot that holds no card, both conditions fail and the deck stays
    // as it is.
    if (picked && IsConcert()) user.GetConcertDeck()->SetCardSlot(position, picked->slot_);
    if (picked && !IsConcert()) user.GetBattleDeck()->SetCardSlot(position, picked->slot_);
  };
  co_await ScreenStep<CardList>(
      [&, this](CardList& list) { PrepareCardList(list.SetSelectFunc(pick), position); }, apply);
}

Step FormationEdit::AssistCardChangeStep(int position) {
  const UserData& user = *UserData::Get();
  const std::vector<int> slots = AssistSlots();
  std::optional<int> picked;  // 0 takes the assist card away
  const auto prepare = [&](AssistCardList& list) {
    list.SetSelectCardFlag(true);
    // Removing is offered only where there is an assist card to remove.
    list.SetRemoveFlag(slots[position] > 0);
    list.AddDeckRange(slots).ExchangeSlot(slots[position]).SetSelectFunc([&picked](int slot) {
      picked = slot;
    });
  };
  const auto apply = [&, this] {
    // Tests whether a choice was made, not its value: a picked 0 must get through to take the card
    // away, while leaving the list without a choice changes nothing.
    if (picked && IsConcert()) user.GetConcertDeck()->SetAssistCardSlot(position, *picked);
    if (picked && !IsConcert()) user.GetBattleDeck()->SetAssistCardSlot(position, *picked);
  };
  co_await ScreenStep<AssistCardList>(prepare, apply);
}

Step FormationEdit::CardDetailStep(int position) {
  co_await ScreenStep<CardDetail>([slot = CardSlots()[position]](CardDetail& detail) {
    // A negative slot stands for the guest, whose card is not among the player's and is passed as
    // a support user instead.
    if (slot < 0) return detail.SetSupport(TemporaryData::Get()->m_SelectSupportUser);
    detail.SetCardSlot(slot);
  });
}

Step FormationEdit::AssistCardDetailStep(int position) {
  co_await ScreenStep<AssistCardDetail>(
      [slot = AssistSlots()[position]](AssistCardDetail& detail) { detail.SetAssistCardSlot(slot); });
}

Step FormationEdit::SupportCardStep() {
  PlaySe(Se::CHOICE);
  // The guest list is a screen with a title of its own, so the quest's title is put back on
  // return. ScreenStep skips this when the player goes elsewhere.
  const auto restoreTitle = [this] {
    if (m_Common)
      m_Common->SetSceneName(
          m_bItemQuest ? STR_TABLE::SKILOAD_TXT_NAME() : MainQuestTop::QuestTopTitle(m_MainQuest), false);
  };
  co_await ScreenStep<SupportUserList>(
      [this](SupportUserList& list) { list.m_RecommendType = m_RecommnedType; }, restoreTitle);
}

Step FormationEdit::DeckBonusStep() {
  PlaySe(Se::CATEGORY_OK);
  const Ref<DeckBonus> window = CreateSubScene<DeckBonus>();
  window->SetEditMode(!IsForQuest());
  co_await DriveSubScene(window);
}

// --- Another deck ---

Step FormationEdit::SlideDeck(bool next) {
  UserData& user = *UserData::Get();
  if (IsConcert()) {
    next ? user.NextConcertDeck() : user.PrevConcertDeck();
  } else {
    next ? user.NextBattleDeck() : user.PrevBattleDeck();
  }
  // The new deck is drawn into the second view while the first still shows the old one, so the
  // slide can show both. Once it is over, the first view is redrawn with the new deck and the
  // animation returns to its rest position.
  UpdateDeckStatus();
  m_SlideAnim->Play(next ? "Left" : "Right", 0);
  DrawView(m_Deck2);
  AttrEffectOff(m_Deck1);
  AttrEffectOff(m_Deck2);
  m_Deck2.costumes->SetActive(m_Deck1.costumes->m_IsActive());
  co_await UIHelper::WaitAnimation(m_SlideAnim);

  m_Deck2.costumes->SetActive(false);
  // The second view's figures are needed for the slide alone, so they are given up as soon as it
  // ends.
  m_Deck2.costumes->ReleaseSpine();
  UpdateDeck();
  m_SlideAnim->Play("Default", 0);
}

void FormationEdit::MoveDeck(int index) {
  PlaySe(Se::TAB);
  IsConcert() ? UserData::Get()->SetConcertDeckIndex(index) : UserData::Get()->SetBattleDeckIndex(index);
  Redraw();
}

// --- The three pages: cards, costumes, assist cards ---

void FormationEdit::ShowDeckButtons() {
  // Sets every part explicitly rather than just those that changed, since the costume page and the
  // assist page hide different ones.
  ShowPart("Tools", true);
  ShowPart("Tools/RecommendButton", true);
  ShowPart("Tools/AssistButton", !Tutorial::SealAssistCard());
  ShowPart("Tools/DeckBonusButton", !IsConcert());
  ShowPart("Tools/ClosetButton", !IsConcert() && !Tutorial::SealNonplayerAvatar());
  ShowPart("CancelButton", true);
  ShowPart("StartButton", !IsConcert());
  ShowPart("OkButton", IsConcert());
  ShowPart("CardEditButton", false);
  m_Window->Need<Caption>("Tools/AssistButton")->SetText(MasterData::Texts().assist_card());
}

void FormationEdit::DeckEditStep() {
  PlaySe(Se::TAB);
  for (DeckView* view : {&m_Deck1, &m_Deck2}) {
    view->anchor->SetActive(true);
    view->costumes->SetActive(false);
  }
  ShowDeckButtons();
  // The flag is cleared before Init runs, and Init is repeated only when a concert deck comes from
  // the assist page.
  if (std::exchange(m_IsDispAssist, false) && IsConcert()) Init();
  UpdateDeck();
}

void FormationEdit::ClosetStep() {
  PlaySe(Se::TAB);
  for (DeckView* view : {&m_Deck1, &m_Deck2}) view->anchor->SetActive(false);
  // The costumes must be active before UpdateDeck, which otherwise skips the figures.
  m_Deck1.costumes->SetActive(true);
  for (const char* path : {"Tools", "CancelButton", "OkButton", "StartButton"}) ShowPart(path, false);
  ShowPart("CardEditButton", true);
  UpdateDeck();
}

void FormationEdit::AssistStep() {
  PlaySe(Se::TAB);
  // Must be set before Init and UpdateDeck, since DrawMember and DrawGuest choose between values
  // and assist card by it.
  m_IsDispAssist = true;
  ShowPart("Tools/ClosetButton", false);
  ShowPart("Tools/RecommendButton", false);
  m_Window->Need<Caption>("Tools/AssistButton")->SetText(MasterData::Texts().card_organize());
  if (IsConcert()) {
    ShowPart("OkButton", false);
    ShowPart("CancelButton", false);
    Init();
  }
  UpdateDeck();
}

// --- Costumes ---

Step FormationEdit::CostumeHeroineStep() {
  // Players still before this point of the tutorial get a notice instead of the closet.
  if (Tutorial::IsOlder(ConstData::Version_1_06_20)) {
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::CLOSET_SEALED_CONTENT());
    co_return;
  }
  PlaySe(Se::CATEGORY_OK);
  m_Deck1.costumes->SetActive(false);
  co_await FollowSubScene(CreateSubScene<ClosetWindow>());
  m_Deck1.costumes->SetActive(true);
  // The closet changes the equipped costume itself, so the heroine is dressed anew from the
  // player's data.
  m_Deck1.costumes->SetHeroineSpine(UserData::Get()->m_EquipPlayerAvatar());
}

Step FormationEdit::CostumeMemberStep(int position) {
  const std::shared_ptr<BattleDeck> deck = UserData::Get()->GetBattleDeck();
  // This reference is used again after the window has closed; the shared pointer above keeps the
  // deck alive until then.
  BattleDeck::One& slot = deck->m_CardSlot[position];
  const std::shared_ptr<HaveCard> card = UserData::Get()->GetHaveCard_Slot(slot.m_SlotID);
  if (!card) {
    // A place without a card of the player's has nobody to dress, so the editor is sent to the
    // card page.
    m_NextExec = MainExec::DECK_EDIT;
    co_return;
  }
  PlaySe(Se::CATEGORY_OK);
  m_Deck1.costumes->SetActive(false);
  const int worn = slot.GetAvatarId();
  const Ref<ChangeCostumeWindow> window = CreateSubScene<ChangeCostumeWindow>();
  window->SetCardID(card->card_id);
  window->EquipAvatarID = worn;
  co_await window->Drive();
  m_CommonStatus = window->m_CommonStatus;
  // Anything but OK counts as the costume already worn. The result has to be read before the
  // window is released.
  const int chosen = window->Result == ChangeCostumeWindow::ChangeResult::OK ? window->SelectAvatarID : worn;
  ReleaseSubScene(window);

  m_Deck1.costumes->SetActive(true);
  if (chosen == worn) co_return;
  slot.SetAvatarId(chosen);
  // Dresses this one figure and leaves the others alone.
  m_Deck1.costumes->SetMemberSpine(chosen, position);
}

}  // namespace game
