/*
 * Runs the window from its opening animation to its end. Input leaves a command in m_MainExec;
 * MainStep looks at it once per frame, and ExecStep awaits the step that belongs to it. A step
 * ends the loop by setting m_Ending, and one that should leave the window open just returns.
 * m_NextExec carries a command over to the next pass, and m_Result tells whether a quest is to
 * start.
 */
#include "game/deck/FormationEdit.h"

#include "engine/animation/Animator.h"
#include "game/assets/data/Address.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr char ATTENTION[] = "注意";

// The master texts mark a line break with a bar: "one|two" becomes two lines.
std::string Broken(std::string text) {
  return ReplaceAll(std::move(text), "|", "\n");
}

}  // namespace

Step FormationEdit::PlayWindows(std::string state) {
  m_DeckWindowAnim->Play(state, 0);
  // Both animators play the same state, but only the main window is waited for.
  co_await UIHelper::WaitAnimation(m_MainWindowAnim, state);
}

Step FormationEdit::MainStep() {
  InitMain();
  co_await PlayWindows("In");
  // Drops what was tapped during the opening. It must stand before TutorialStep, whose guides
  // leave their closing command in m_MainExec.
  m_MainExec = m_NextExec = MainExec::NONE;
  if (IsForQuest()) co_await TutorialStep();

  while (true) {
    // Where 取消 is hidden the key leads back to the cards.
    if (m_MainExec == MainExec::NONE && Util::IsPressEscape())
      m_MainExec = m_Window->Need("CancelButton")->Active() ? MainExec::CANCEL : MainExec::DECK_EDIT;
    if (m_MainExec != MainExec::NONE) {
      co_await ExecStep();
      // Taps made while the step was running are overwritten here; a step that wants to keep one
      // must put it into m_NextExec, as StartStep does.
      m_MainExec = std::exchange(m_NextExec, MainExec::NONE);
    }
    if (m_Ending != Ending::NONE || m_CommonStatus > 0) break;
    co_await NextFrame();
  }
  AttrEffectOff();
  // AT_ONCE has faded the screen already, and a stop through m_CommonStatus leaves m_Ending at
  // NONE; neither plays the closing animation.
  if (m_Ending != Ending::CLOSE) co_return;
  m_Deck1.costumes->SetSpineAlpha(0);
  Need<Animator>("GroundCanvas")->Play("Out", 0);
  co_await PlayWindows("Out");
}

Step FormationEdit::ExecStep() {
  using enum MainExec;
  // Command and place are copied, since new input can change the members while a step is awaited.
  const MainExec exec = m_MainExec;
  const int position = m_SelectCardSlot;
  switch (exec) {
    case CANCEL:
      co_await CancelStep();
      break;
    case OK:
      co_await OkStep();
      break;
    case CARD_SELECT:
      co_await CardSelectStep(position);
      break;
    case CARD_DETAIL:
      co_await CardHoldStep(position);
      break;
    case ASSIST_CARD_SELECT:
      co_await AssistSelectStep(position);
      break;
    case ASSIST_CARD_DETAIL:
      co_await AssistHoldStep(position);
      break;
    case PREV_DECK:
    case NEXT_DECK:
      PlaySe(Se::TAB);
      co_await SlideDeck(exec == NEXT_DECK);
      break;
    case PREV_DECK_SLIDE:
    case NEXT_DECK_SLIDE:
      PlaySe(Se::COUNT);
      co_await SlideDeck(exec == NEXT_DECK_SLIDE);
      break;
    case MOVE_DECK:
      MoveDeck(m_SelectDeckIndex);
      break;
    case NAME_EDIT:
      PlaySe(Se::CATEGORY_OK);
      break;  // names come from the server
    case DECK_BONUS:
      co_await DeckBonusStep();
      break;
    case RECOMMEND:
      co_await RecommendStep();
      // Redraws after a cancel as well, because RecommendStep does not report whether the deck
      // changed.
      Redraw();
      break;
    case CLOSET:
      ClosetStep();
      break;
    case ASSIST:
      AssistStep();
      break;
    case DECK_EDIT:
      DeckEditStep();
      break;
    case COSTUME_HEROINE:
      co_await CostumeHeroineStep();
      break;
    case COSTUME_MEMBER:
      co_await CostumeMemberStep(position);
      break;
    case NONE:
    case TAB_LIVE:
    case TAB_CONCERT:
      break;
  }
}

// --- Leaving ---

// Before a quest the decks stay as they are now.
Step FormationEdit::CancelStep() {
  PlaySe(Se::CANCEL);
  if (IsForQuest()) {
    co_await UpdateDeckConnect();
  } else {
    RollBackDeck();
  }
  m_CloseFunc();
  m_Ending = Ending::CLOSE;
}

Step FormationEdit::OkStep() {
  const UserData& user = *UserData::Get();
  // Without a quest OK means save and close, and an incomplete deck is accepted.
  if (!IsForQuest()) {
    PlaySe(Se::CHOICE);
    co_await UpdateDeckConnect();
    m_Ending = Ending::CLOSE;
  } else if (IsConcert()) {
    PlaySe(Se::CHOICE);
    // A concert needs only its first m_LimitMember places filled. The dialog leaves m_Ending
    // alone, so the player returns to the deck.
    if (user.GetConcertDeck()->EmptySlot(m_LimitMember)) {
      co_await SimpleDialogStep(
          DialogText(ATTENTION, Format("需要使用演奏者|{0}人編制才能開始。", m_LimitMember)));
      co_return;
    }
    m_Result = Result::START;
    m_Ending = Ending::CLOSE;
  } else if (user.GetBattleDeck()->EmptySlot() && !Tutorial::SealTransition()) {
    PlaySe(Se::CHOICE);
    co_await SimpleDialogStep(DialogText(ATTENTION, "包含支援團員，需要使用演奏者，|6人編制才能開始。"));
  } else if (TemporaryData::Get()->m_UseSkipTicket > 0) {
    PlaySe(Se::CHOICE);
    co_await SkipStep();
  } else {
    co_await StartStep();
  }
}

// Fetches the music, then asks the server to start. Input during the download takes precedence: if
// a card is tapped, hasMusic stays false, the tap goes to m_NextExec and the loop opens the card
// instead of the quest. With no input, or a second OK, the start goes ahead.
Step FormationEdit::StartStep() {
  if (m_MainQuestBgm) {
    const int piece = m_MainQuestBgm->hms_id;
    bool hasMusic = false;
    m_MainExec = MainExec::NONE;  // what is tapped meanwhile comes instead
    co_await DownloadAsset(
        UserData::Get()->config.enable_harmony_make ? Address::Label::HarmonyMake(piece)
                                                    : Address::Label::HarmonyMakeAll(piece),
        [&, this] { hasMusic = m_MainExec == MainExec::NONE || m_MainExec == MainExec::OK; }, true);
    // A repeated OK is not carried over, or the start would run again on the next pass.
    if (m_MainExec != MainExec::OK) m_NextExec = m_MainExec;
    if (!hasMusic) co_return;
  }

  const bool hasStarted = co_await StartQuestConnect();
  if (hasStarted) {
    PlaySe(Se::CHOICE);
    PlayLeaderVoice(CardSlots().front(), START_VOICE);
  }
  co_await FadeOut();
  // When the start is refused the screen is already dark, so the deck is put back and the window
  // closed out of sight; the caller learns of it through EVENT_END.
  if (!hasStarted) {
    RollBackDeck();
    m_CloseFunc();
  }
  m_Result = hasStarted ? Result::START : Result::EVENT_END;
  m_Ending = Ending::AT_ONCE;
}

// --- Taps and holds on a place ---

Step FormationEdit::CardSelectStep(int position) {
  // In a live deck a negative slot is the guest place. An empty place has 0 and opens the card
  // list like a filled one.
  if (IsConcert() || CardSlots()[position] >= 0) {
    PlaySe(Se::CHOICE);
    co_await CardChangeStep(position);
  } else if (!IsForQuest()) {
    PlaySe(Se::DISABLE);
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::FRMTN_CONTENT_ERROR1());
  } else if (m_MainQuestArea->quest_id == Tutorial::QUEST_101 &&
             !UserData::Get()->IsClearMap(Tutorial::QUEST_101)) {
    co_await NormalDialogStep(STR_TABLE::TUTORIAL_HEADER_BATLE_101(),
                              STR_TABLE::TUTORIAL_CONTENT_BATLE_101());
  } else {
    co_await SupportCardStep();
  }
}

Step FormationEdit::CardHoldStep(int position) {
  const int slot = CardSlots()[position];
  // The guest place is taken once a support user is chosen, an own place once its slot holds a
  // card.
  const bool isTaken = slot < 0 ? bool(TemporaryData::Get()->m_SelectSupportUser)
                                : bool(UserData::Get()->GetHaveCard_Slot(slot));
  if (slot < 0 && !IsForQuest()) {
    PlaySe(Se::DISABLE);
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::FRMTN_CONTENT_ERROR1());
  } else if (!isTaken) {
    PlaySe(Se::CANCEL);
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::FRMTN_CONTENT_ERROR0());
  } else {
    PlaySe(Se::CHOICE);
    co_await CardDetailStep(position);
  }
}

Step FormationEdit::AssistSelectStep(int position) {
  const int slot = CardSlots()[position];
  // An assist card needs an own card to sit on: slot 0 is empty and a negative one belongs to the
  // guest, and each has its own text.
  if (slot > 0) {
    PlaySe(Se::CHOICE);
    co_await AssistCardChangeStep(position);
    co_return;
  }
  const MUtility& texts = MasterData::Texts();
  PlaySe(Se::DISABLE);
  co_await NormalDialogStep(
      texts.common_confirmation(),
      Broken(slot < 0 ? texts.disable_change_guest_assist_card() : texts.disable_equip_assist_card()));
}

Step FormationEdit::AssistHoldStep(int position) {
  // With no assist card to show, holding acts like a tap. The steps are handed back uncalled for
  // by co_await, so this is a plain function and not a coroutine.
  if (AssistSlots()[position] < 1) return AssistSelectStep(position);
  PlaySe(Se::CHOICE);
  return AssistCardDetailStep(position);
}

}  // namespace game
