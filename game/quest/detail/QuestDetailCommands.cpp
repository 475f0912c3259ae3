/*
 * Runs the open ticket as a loop of commands. Buttons, steppers and the tutorial only leave a
 * DetailExec in m_DetailExec; DetailStep picks it up once per frame and ExecStep hands it to the
 * coroutine that does the work. The counters and the start share m_ChallengeCount, which
 * InitBattle or InitConcert must have set before. The loop ends when one of those coroutines sets
 * m_Ending or when m_CommonStatus rises above 0, and its result tells the caller whether a
 * performance begins.
 */
#include "game/quest/detail/QuestDetail.h"

#include "engine/animation/Animator.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/concert/data/MConcertMainChara.h"
#include "game/frame/QuestData.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/ConcertDeck.h"
#include "game/player/QuestFare.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/ScoreRank.h"
#include "game/server/DBConnect.h"
#include "game/ui/CountStepper.h"
#include "game/ui/UIHelper.h"
#include "game/util/DebugFlag.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

using Text = ConstText::DialogText;

Text Refusal(const std::string& why) {
  return {STR_TABLE::QUEST_SKIP_ILLEGAL_TITLE(), why};
}

// Looks the name up in the master data, so the text follows a renamed node; without such a row the
// name stays empty.
Text SkipIsSealed() {
  const Row<MMainQuestArea::One> node = Nodes().Get(Tutorial::QUEST_6);
  return {"解放條件", Format("通關「{0}」後，|將會開放「快速通關功能」。", node ? node->name : "")};
}

// Only the first line differs: isStart is true when the start itself is refused, false when the
// stepper is.
Text TooFewEventTickets(bool isStart) {
  return {STR_TABLE::QUEST_SKIP_ILLEGAL_TITLE(),
          std::vector<std::string>{
              isStart ? STR_TABLE::DISABLE_EVENT_CONCERT_START() : STR_TABLE::DISABLE_PLUS_BUTTON(),
              STR_TABLE::DISABLE_CONCERT_PLUS_BUTTON1(), STR_TABLE::DISABLE_CONCERT_PLUS_BUTTON2()}};
}

Text AllPlaysTaken() {
  return {"確認", std::vector<std::string>{"", "已達單次使用演奏會券的上限。"}};
}

}  // namespace

// Returns true only for Ending::START. A campaign change, a close or a positive m_CommonStatus all
// come out as false.
StepOf<bool> QuestDetail::DetailStep() {
  SetActiveThisScene(true);
  InitDetail();
  co_await UIHelper::WaitAnimation(m_WindowFadeAnim, "In");
  m_Ending = Ending::NONE;
  // Must be cleared before TutorialStep, not after it: a guide may leave START here, and the first
  // pass of the loop then carries it out as if the button had been tapped.
  m_DetailExec = DetailExec::NONE;
  co_await TutorialStep();

  while (true) {
    // Escape replaces whatever was tapped before it in the same frame.
    if (Util::IsPressEscape()) m_DetailExec = DetailExec::CLOSE;
    UpdateCost();
    if (co_await CampaignChangeStep()) co_return false;
    if (m_DetailExec != DetailExec::NONE) {
      // The + 1 covers one run more on the stepper and, at a count of 0, the battle itself. The
      // fetch comes before ExecStep so that the command is judged by fresh play counts.
      if (IsOverDayLimit(m_ChallengeCount + 1)) co_await FetchQuestData();  // a new day may have begun
      co_await ExecStep();
    }
    // Cleared only after the command has ended, so taps that arrive while a dialog is open are
    // dropped here, unless the command has dealt with them itself.
    m_DetailExec = DetailExec::NONE;
    if (m_Ending != Ending::NONE || m_CommonStatus > 0) co_return m_Ending == Ending::START;
    co_await NextFrame();
  }
}

Step QuestDetail::ExecStep() {
  using enum DetailExec;
  // The command is copied and passed on by value, because a button can overwrite m_DetailExec
  // while the chosen step is still waiting.
  switch (const DetailExec exec = m_DetailExec) {
    case CLOSE:
      PlaySe(Se::CANCEL);
      if (!IsConcert()) m_CloseFunc();  // else the editor comes back
      return LeaveStep(Ending::OTHER);
    case START:
      return IsConcert() ? StartConcertStep() : StartBattleStep();
    case MISSION_INFO:
      return InfoWindowStep("mission_detail", &QuestDetail::InitMissionInfo);
    case AUDIENCE_INFO:
      return InfoWindowStep("audience_detail", &QuestDetail::InitAudienceDetail);
    case PREDICTION_INFO:
      return InfoWindowStep("Consert_expectation", &QuestDetail::InitPredictionInfo);
    default:
      return IsConcert() ? ConcertCountStep(exec) : SkipCountStep(exec);
  }
}

// m_Ending is set last, so DetailStep cannot return before the window has faded out.
Step QuestDetail::LeaveStep(Ending ending) {
  m_QuestAttrParticleObj->SetActive(false);
  co_await UIHelper::WaitAnimation(m_WindowFadeAnim, "Out");
  m_Ending = ending;
}

// --- The counters ---

void QuestDetail::SetCount(int count) {
  PlaySe(Se::SLIDE);
  m_ChallengeCount = count;
  UpdateCost();
  if (!IsConcert()) m_Window->Need<Animator>("Skip/Rocking")->Play("Punch", 0);
}

// A limit of 0 or less means none. With a limit of 3 and 2 plays done, runs = 1 gives 3 and
// passes, runs = 2 gives 4 and is over.
bool QuestDetail::IsOverDayLimit(int runs) const {
  const int limit = m_MainQuestArea->day_limit;
  return limit > 0 && UserData::Get()->QuestPlayCount(QuestID()) + runs > limit;
}

// Whatever but LP stands against one more run.
std::optional<Text> QuestDetail::WhyNoMoreRuns() const {
  // The first obstacle found is the one the player reads: tickets, then the cap per use, then the
  // day's limit.
  if (m_ChallengeCount >= UserData::Get()->GetSkipTicketNum())
    return Refusal(STR_TABLE::DISABLE_PLUS_BUTTON());
  if (m_ChallengeCount >= MasterData::Texts().max_skip_count())
    return Refusal(STR_TABLE::QUEST_SKIP_LIMIT_COUNT_CONTENT());
  if (IsOverDayLimit(m_ChallengeCount + 1)) return Refusal(STR_TABLE::QUEST_SKIP_DAY_LIMIT_COUNT_CONTENT());
  return std::nullopt;
}

// Either changes the count and returns, or falls through to one dialog at the end. A refusal found
// early skips the LP check; no refusal at the end means that LP do not cover even one run, and the
// offer to heal appears instead.
Step QuestDetail::SkipCountStep(DetailExec exec) {
  using enum DetailExec;
  const int count = m_ChallengeCount;
  std::optional<Text> refusal;
  if (Tutorial::SealSkipTicket()) {
    refusal = SkipIsSealed();
  } else if (exec == SKIP_MINUS) {
    if (count > 0) co_return SetCount(count - 1);
    refusal = Refusal(STR_TABLE::DISABLE_MINUS_BUTTON());
  } else if (exec != SKIP_MAX) {
    refusal = WhyNoMoreRuns();
  }
  if (!refusal) {
    // FareFor answers with the runs that can really be had. At a count of 2, plus asks for 3: an
    // answer of 3 sets the count, an answer of 2 leaves it and leads to the LP refusal. SKIP_MAX
    // asks for all tickets and takes any answer above 0.
    const Fare fare = FareFor(exec == SKIP_PLUS ? count + 1 : UserData::Get()->GetSkipTicketNum());
    if ((exec == SKIP_PLUS && fare.runs == count + 1) || (exec == SKIP_MAX && fare.runs > 0))
      co_return SetCount(fare.runs);
    if (fare.isAffordable) refusal = Refusal(STR_TABLE::QUEST_NOT_ENOUGH_LP_CONTENT());
  }
  // Stops the repeat of a held button before the dialog opens. The successful paths return
  // earlier, so holding the button keeps counting.
  m_SkipStepper->StopRepeating();
  co_await (refusal ? SimpleDialogStep(*refusal) : HealStaminaStep());
}

Step QuestDetail::ConcertCountStep(DetailExec exec) {
  using enum DetailExec;
  const int count = m_ChallengeCount, most = MasterData::Texts().concert_ticket_max_count();
  const int held = EventTickets(), price = m_MainQuestArea->use_event_ticket;
  // Plays the held tickets pay for, rounded down: 7 tickets at a price of 3 give 2. The test for 0
  // guards the division.
  const int paidFor = price > 0 ? held / price : 0;
  if (exec == CONCERT_MINUS && count > 1) co_return SetCount(count - 1);
  // The product is taken for the count after the step: with 7 tickets at a price of 3, going from
  // 1 to 2 needs 6 and passes, from 2 to 3 needs 9 and does not.
  if (exec == CONCERT_PLUS && count < most && held >= price * (count + 1)) co_return SetCount(count + 1);
  if (exec == CONCERT_MAX && paidFor > 0) co_return SetCount(std::min(paidFor, most));

  m_PlayStepper->StopRepeating();
  if (exec == CONCERT_MINUS) {
    co_await SimpleDialogStep(Refusal(STR_TABLE::DISABLE_MINUS_BUTTON()));
  } else {
    // CONCERT_MAX gets this far only when the tickets do not pay for one play, so it must not be
    // told that the limit is reached, whatever the count.
    co_await SimpleDialogStep(exec != CONCERT_MAX && count >= most ? AllPlaysTaken()
                                                                   : TooFewEventTickets(false));
  }
}

// --- The start ---

// The formation editor tells the server.
Step QuestDetail::StartBattleStep() {
  // A count of 0 means playing the battle, which uses up one run of the day as well, hence the
  // lower bound of 1.
  if (IsOverDayLimit(std::max(1, m_ChallengeCount)))
    return SimpleDialogStep(Refusal(STR_TABLE::QUEST_SKIP_DAY_LIMIT_COUNT_CONTENT()));
  if (!FareFor(m_ChallengeCount).isAffordable) return HealStaminaStep();
  PlaySe(Se::DECISION);
  // InitBattle reads this back, so the chosen count is still there when the ticket is opened
  // again.
  TemporaryData::Get()->m_UseSkipTicket = m_ChallengeCount;
  return LeaveStep(Ending::START);
}

Step QuestDetail::StartConcertStep() {
  if (!co_await ConfirmConcertStep()) {
    // A command other than START means that the player tapped something else during the
    // confirmation, such as close; it is carried out now, since DetailStep would clear it.
    if (m_DetailExec != DetailExec::NONE && m_DetailExec != DetailExec::START) co_await ExecStep();
    co_return;
  }
  PlaySe(Se::START);
  const bool hasStarted = co_await StartConcert();
  if (hasStarted) PlayLeaderVoice(UserData::Get()->GetConcertDeck()->m_Slots.front().m_SlotID, START_VOICE);
  // The screen is covered in both outcomes, and only then are the ticket's assets released, as its
  // pictures would still be in view before. This path therefore sets m_Ending itself instead of
  // going through LeaveStep.
  co_await FadeOut();
  if (hasStarted) {
    while (Sound::Get()->IsPlayingVoice()) co_await NextFrame();
    TemporaryData::Get()->m_UseSkipTicket = m_ChallengeCount;
  } else {
    m_CloseFunc();
    m_QuestResult = QuestResult::EVENT_END;
  }
  m_QuestSvrAssetMgr->Release();
  m_Ending = hasStarted ? Ending::START : Ending::OTHER;
}

StepOf<bool> QuestDetail::ConfirmConcertStep() {
  UserData& user = *UserData::Get();
  if (user.stamina < QuestFare(*m_MainQuestArea).Of(1)) {
    co_await HealStaminaStep();
    co_return false;
  }
  if (IsEventConcert() && EventTickets() < m_MainQuestArea->use_event_ticket * m_ChallengeCount) {
    co_await SimpleDialogStep(TooFewEventTickets(true));
    co_return false;
  }
  // Only a total rank of C needs the player's consent; with any other rank the warning is skipped.
  bool goesOn = user.ConcertTotalRank(QuestID()) != ScoreRank::C;
  const auto agree = [&goesOn] { goesOn = true; };
  if (!goesOn) {
    const Lines warning{STR_TABLE::QUEST_CONCERT_NO_CLEAR_1(), STR_TABLE::QUEST_CONCERT_NO_CLEAR_2(),
                        STR_TABLE::QUEST_CONCERT_NO_CLEAR_3()};
    co_await YesNoDialogStep(Text(STR_TABLE::SYS_HEADING_CHECK(), warning), agree);
  }
  const auto concert = MasterData::Find(&MasterData::mConcertMainChara, m_MainQuestArea->concert_id);
  // Permission is withdrawn until the download's callback grants it again, so if the callback does
  // not run the concert does not start. The callbacks may hold goesOn by reference because this
  // coroutine, and with it the variable, waits for them.
  if (concert && std::exchange(goesOn, false)) {
    m_DetailExec = DetailExec::NONE;  // what is tapped meanwhile comes instead
    co_await DownloadAsset(
        Address::Label::Concert(concert->asset),
        [&, this] { goesOn = m_DetailExec == DetailExec::NONE || m_DetailExec == DetailExec::START; }, true);
  }
  co_return goesOn;
}

// Only who has a seat goes along. The others keep their places: as soon as the server has chosen who earns,
// it hears of the whole ensemble again.
StepOf<bool> QuestDetail::StartConcert() {
  DBConnect& connect = *DBConnect::Get();
  const UserData& user = *UserData::Get();
  const std::shared_ptr<ConcertDeck> deck = user.GetConcertDeck();
  // The shared deck itself is cut down to the seated members for the length of the request, and
  // the full one is kept in whole.
  const ConcertDeck whole = std::exchange(*deck, deck->Seated(ConcertSeats()));
  const bool hasOthers = deck->m_CardSlot() != whole.m_CardSlot();
  Step call = connect.StartConcert(QuestID(), user.m_ConcertDecks->m_Deck, deck->m_DeckID(), m_ChallengeCount,
                                   DebugFlag::Value(DebugFlag::Type::QUEST_ALONE_MODE));
  const bool departs = co_await Depart(Connecting(std::move(call)), Departure::CONCERT);
  *deck = whole;
  // The full deck is back in place before this return, so a failed start leaves the player's
  // line-up as it was.
  if (!departs) co_return false;
  MarkDecksSent(*user.m_ConcertDecks);
  TemporaryData& run = *TemporaryData::Get();
  run.m_QuestStartKey = connect.m_ResponseJson.getInt("key");
  run.m_EncountBossID = run.m_EncountBossLv = 0;
  if (hasOthers) {
    co_await connect.UpdateDecks_Concert({deck}, 0);
    // Has to follow MarkDecksSent, which would otherwise cover up that this second call failed.
    deck->m_IsUnsent = !connect.IsCompleted();  // then it goes with the next change
  }
  co_return true;
}

}  // namespace game
