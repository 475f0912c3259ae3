/*
 * Keeps the player's edits to the decks apart from what the server knows, and carries out the
 * server calls that send them. BackupDeck records a snapshot, the calls send what differs from it,
 * and DecksSent moves it forward once a call has returned; RollBackDeck goes the other way and
 * restores the snapshot. Starting a quest and skipping one send the changed decks along with their
 * own request, so neither needs a separate save first. Each function picks the concert or the
 * battle snapshot by IsConcert, while quests and skips use the battle decks alone.
 */
#include "game/deck/FormationEdit.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "game/frame/ScreenParts.h"
#include "game/player/QuestSkipReward.h"
#include "game/player/SupportUser.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/quest/data/ScoreRank.h"
#include "game/quest/data/SkipStars.h"
#include "game/server/DBConnect.h"
#include "game/ui/TextExtensions.h"
#include "game/util/DebugFlag.h"
#include "game/util/Kinds.h"
#include "game/util/ScreenPoints.h"

namespace game {

// --- What has changed ---

void FormationEdit::BackupDeck() {
  const UserData& user = *UserData::Get();
  // The deck list of the present mode is recorded and the other one is not, so IsConcert must give
  // the same answer here as in the later rollback or send. The lent costumes and the forced
  // cancellations are recorded in both modes.
  IsConcert() ? m_BackupConcertDeck.Take(*user.m_ConcertDecks) : m_BackupLiveDeck.Take(*user.m_BattleDecks);
  m_BackupLent = user.m_TempAvatarDeckInfo;
  m_BackupForceCanceled = user.m_ForceCanceledNonplayerAvatars;
}

// Restores the decks first, then the table of lent costumes, and then looks for places where the
// two tables of loans disagree. The last loop walks the battle decks even in concert mode, because
// the costumes belong to them.
void FormationEdit::RollBackDeck() {
  UserData& user = *UserData::Get();
  IsConcert() ? m_BackupConcertDeck.RollBack(*user.m_ConcertDecks)
              : m_BackupLiveDeck.RollBack(*user.m_BattleDecks);
  // The exchange restores the recorded loans and keeps the current ones for the comparison below,
  // so it has to come before the loop asks the user for a lent costume.
  const auto lentNow = std::exchange(user.m_TempAvatarDeckInfo, m_BackupLent);
  // A costume that was lent then may have been bought meanwhile: it stays on.
  for (const std::shared_ptr<BattleDeck>& deck : user.m_BattleDecks->m_Deck) {
    for (BattleDeck::One& one : deck->m_CardSlot) {
      // Read from the restored table: the costume this place had on loan at the time of the
      // backup.
      const int lent = user.GetTempAvatarInDeck(one.m_DeckID, one.m_SlotID, true);
      const bool hasChanged = lent != lentNow.Get(one.m_DeckID).Get(one.m_SlotID);
      // Suppose costume 12 was on loan here at the backup, was then bought, and the current table
      // names another or none. The tables differ, the player owns 12 and holds it for good, so the
      // place wears 12 as its own. A costume still held temporarily is left to the restored loan.
      if (hasChanged && user.IsHaveAvatar(lent) && !user.IsTempGettingAvatar(lent)) one.SetAvatarId(lent);
    }
  }
  // None are left when the campaign has ended meanwhile: the next one dresses everybody again.
  if (!user.m_ForceCanceledNonplayerAvatars.IsEmpty())
    user.m_ForceCanceledNonplayerAvatars = m_BackupForceCanceled;
  SaveAvatarChoices();  // the closet may have done so
}

void FormationEdit::DecksSent() {
  const UserData& user = *UserData::Get();
  // From here on the decks as they stand are what Changed compares with, so this belongs after a
  // call that has returned and not before it.
  IsConcert() ? m_BackupConcertDeck.Sent(*user.m_ConcertDecks) : m_BackupLiveDeck.Sent(*user.m_BattleDecks);
}

void FormationEdit::KeepUnsentDecks() {
  const UserData& user = *UserData::Get();
  IsConcert() ? m_BackupConcertDeck.MarkUnsent(*user.m_ConcertDecks)
              : m_BackupLiveDeck.MarkUnsent(*user.m_BattleDecks);
}

// --- Saving ---

Step FormationEdit::UpdateDeckConnect() {
  // DecksSent stands after the awaited call. If that call leaves by an exception the snapshot
  // stays as it was, and the same decks count as changed at the next attempt.
  DBConnect& connect = *DBConnect::Get();
  if (IsConcert()) {
    const ConcertDeckList& decks = *UserData::Get()->m_ConcertDecks;
    co_await Checked(connect.UpdateDecks_Concert(m_BackupConcertDeck.Changed(decks),
                                                 m_BackupConcertDeck.ActiveDeck(decks)));
  } else {
    const BattleDeckList& decks = *UserData::Get()->m_BattleDecks;
    co_await Checked(
        connect.UpdateDecks_Battle(m_BackupLiveDeck.Changed(decks), m_BackupLiveDeck.ActiveDeck(decks)));
  }
  SaveAvatarChoices();
  DecksSent();
}

Step FormationEdit::UpdateDeckName(int deck_id, std::string deck_name) {
  co_await Checked(DBConnect::Get()->UpdateDeckName(deck_id, std::move(deck_name)));
}

// --- Starting ---

StepOf<bool> FormationEdit::StartQuestConnect() {
  DBConnect& connect = *DBConnect::Get();
  const UserData& user = *UserData::Get();
  const BattleDeckList& decks = *user.m_BattleDecks;
  Step call = connect.StartQuest(user.m_SelectQuest, m_BackupLiveDeck.Changed(decks),
                                 m_BackupLiveDeck.ActiveDeck(decks),
                                 DebugFlag::Value(DebugFlag::Type::ENCOUNT_REVIEWER),
                                 DebugFlag::Value(DebugFlag::Type::QUEST_ALONE_MODE));
  // When the departure does not come about, the function leaves before it touches TemporaryData or
  // the snapshot, so the edits still count as unsent.
  if (!co_await Depart(Connecting(std::move(call)), Departure::BATTLE)) co_return false;

  TemporaryData& run = *TemporaryData::Get();
  run.m_QuestStartKey = connect.m_ResponseJson.getInt("key");
  run.m_EncountBossID = connect.m_ResponseJson.getInt("bossid");
  run.m_EncountBossLv = connect.m_ResponseJson.getInt("bosslv");
  DecksSent();
  co_return true;
}

// --- Skipping ---

StepOf<FormationEdit::Answer> FormationEdit::WaitAnswer() {
  // Drops an answer left over from an earlier window, and also a tap made while this one was still
  // opening, since the buttons are bound before that.
  m_Answer = Answer::NONE;
  do {
    // Waits a frame before it looks at the escape key, so the loop gives way at least once. Escape
    // overrides a button pressed in the same frame.
    co_await NextFrame();
    if (Util::IsPressEscape()) m_Answer = Answer::CANCEL;
  } while (m_Answer == Answer::NONE);
  co_return m_Answer;
}

// Shows what the skip will cost, waits for the player's answer and then skips. Cancelling leaves
// m_Result and m_Ending untouched; a confirmed skip ends the editor whether or not the server call
// succeeds.
Step FormationEdit::SkipStep() {
  const UserData& user = *UserData::Get();
  const int count = TemporaryData::Get()->m_UseSkipTicket;
  int cost = 0, usable = 0;
  user.CalcLPCostAndSkipTicketNum(m_MainQuestArea, count, cost, usable);

  const Ref<Animator> window = Need<Animator>("DialogCanvas/skipticket");
  const auto show = [&](const char* path, int number) {
    TextExtensions::SetScaledText(*window->Need<Label>(path), Format("{0}", number));
  };
  // Each pair shows the amount before and after: with 10 tickets and a count of 3 the labels read
  // 10 and 7. Nothing is deducted yet; that happens in TakeSkipReply.
  show("Tickets/txt_Num_1", user.GetSkipTicketNum());
  show("Tickets/txt_Num_2", user.GetSkipTicketNum() - count);
  show("Lp/txt_Num_1", user.stamina);
  show("Lp/txt_Num_2", user.stamina - cost);
  BindButton(window->GetNode(), "Btn_Cancel", m_Answer, Answer::CANCEL);
  BindButton(window->GetNode(), "Btn_OK", m_Answer, Answer::OK);
  co_await OpenWindow(window);

  if (co_await WaitAnswer() == Answer::CANCEL) {
    PlaySe(Se::CANCEL);
    co_await CloseWindow(window);
    co_return;
  }
  PlaySe(Se::CHOICE);
  if (co_await SkipQuestConnect(user.m_SelectQuest, count)) {
    AttrEffectOff();
    window->Play("Out", 0);
    Need<Animator>("GroundCanvas")->Play("Out", 0);
    co_await PlayWindows("Out");
    HideWindow(*window);
    m_Result = Result::SKIP;
  } else {
    co_await FadeOut();
    m_Result = Result::EVENT_END;
  }
  m_Ending = Ending::AT_ONCE;
}

StepOf<bool> FormationEdit::SkipQuestConnect(int quest_id, int count) {
  DBConnect& connect = *DBConnect::Get();
  const BattleDeckList& decks = *UserData::Get()->m_BattleDecks;
  std::shared_ptr<SupportUser> guest = TemporaryData::Get()->m_SelectSupportUser;
  // A guest who is an NPC is not named to the server; the call then gets a null guest, just as
  // when none was chosen.
  if (guest && guest->m_Type == SupportUser::Type::NPC) guest = nullptr;
  Step call = connect.Quest_SkipQuest(quest_id, count, m_BackupLiveDeck.Changed(decks),
                                      m_BackupLiveDeck.ActiveDeck(decks), guest);
  if (!co_await Depart(std::move(call), Departure::SKIP)) co_return false;
  // The decks travelled with the skip request, so they are marked as sent before the reply is
  // worked into the player's data.
  DecksSent();
  TakeSkipReply(quest_id, count, connect.m_ResponseJson);
  co_return true;
}

void FormationEdit::TakeSkipReply(int quest_id, int count, const JSON2Object& reply) {
  UserData& user = *UserData::Get();
  TemporaryData& run = *TemporaryData::Get();
  // Marks the quest as cleared with no stars yet. The stars follow in the second ClearMap, because
  // they depend on the fan rate, which is read after SkipQuestDB has taken in the reply.
  user.ClearMap(quest_id, 0, ScoreRank::S);
  run.m_QuestSkipReward->Reset();
  run.m_QuestSkipReward->LoadDB(reply);
  user.UseSkipTicket(count);
  user.SkipQuestDB(quest_id, reply);
  user.ClearMap(quest_id,
                StarsOfSkip(*m_MainQuestArea, OrEmpty(MasterData::Get()->mMainQuestMission),
                            user.GetQuestFanCompleteRate(quest_id)),
                ScoreRank::S);
  if (m_MainQuestArea->is_pickup) user.PlayPickup(quest_id);

  // Compares the level kept in the reward with the present one, so it must follow SkipQuestDB: 24
  // before and 25 now reports a rank up, 25 and 25 does not.
  if (run.m_QuestSkipReward->m_BeforePlayerLv < user.playerLv)
    ThirdPartyEventHandler::PlayerRankUp(user.playerLv);
  if (m_MainQuest->type == QuestType::Main) ThirdPartyEventHandler::PlayQuestInStage(m_MainQuest->stage_id);
  // A reply without this key leaves the earlier value standing.
  if (reply.has("isOrderableFriend")) run.m_IsOrderableFriend = reply.getInt("isOrderableFriend") == 1;
  SendAchievement(reply, false);
  user.missionCount += DBConnect::Get()->commonConnect.CountCleared();
}

}  // namespace game
