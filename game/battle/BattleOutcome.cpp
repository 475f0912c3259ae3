/*
 * Settles a finished battle: decides win or loss, works out fans and missions, reports them to the
 * server and shows the audience's reaction and the result screen. ResultStep leads through it in a
 * fixed order, since some values must be read before newer ones replace them, such as the trust
 * levels, the missions cleared earlier and the player's level. m_Result, m_Score and m_Reward
 * carry the outcome from one step to the next.
 */
#include "game/battle/Battle.h"
#include "game/concert/result/BattleResult.h"
#include "game/player/HaveCard.h"
#include "game/player/LocalSave.h"
#include "game/player/SupportUser.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/server/DBConnect.h"
#include "game/ui/UIHelper.h"
#include "game/util/DebugFlag.h"
#include "game/util/Objects.h"

namespace game {

namespace {

constexpr int STAGE9_NODES[] = {813, 814};  // that testers may pass whatever they play

// The first run goes on when this quest is won at this step.
bool EndsLesson(int step, int quest_id) {
  namespace Steps = Tutorial::Step;
  // Step and quest must match as a pair; BATTLE_2_END with QUEST_3 ends nothing.
  constexpr std::pair<int, int> ENDS[] = {
      {Steps::BATTLE_1_END, Tutorial::QUEST_1},    {Steps::BATTLE_2_END, Tutorial::QUEST_2},
      {Steps::BATTLE_3_END, Tutorial::QUEST_3},    {Steps::BATTLE_4_END, Tutorial::QUEST_4},
      {Steps::BATTLE_5_END, Tutorial::QUEST_5},    {Steps::BATTLE_6_END, Tutorial::QUEST_6},
      {Steps::BATTLE_7_END, Tutorial::QUEST_7},    {Steps::BATTLE_8_END, Tutorial::QUEST_8},
      {Steps::BATTLE_9_END, Tutorial::QUEST_9},    {Steps::BATTLE_10_END, Tutorial::QUEST_10},
      {Steps::BATTLE_101_END, Tutorial::QUEST_101}};
  return std::ranges::count(ENDS, std::pair(step, quest_id)) > 0;
}

bool KeepsRecords() {
  return !DebugFlag::Value(DebugFlag::Type::QUEST_ALONE_MODE);
}

}  // namespace

Step Battle::ResultStep() {
  Root& root = *Root::Get();
  LocalSave::SaveConfig();
  const int missions = JudgeOutcome();

  // The result counts up from what the player has now, so it looks before the reply comes.
  const Ref<BattleResult> result = CreateSubScene<BattleResult>();
  result->SetInit(m_SelectQuest, m_Score, m_Reward);
  // Taken before FinishQuest, whose reply can raise trust; MostValuableCard compares the two.
  const std::vector<int> trustBefore = TrustLevels();
  if (!co_await FinishQuest(missions)) {
    // The event has ended in the meantime: no result is shown, and the battle closes with
    // EVENT_END.
    co_await root.FadeOut();
    m_Result = Result::EVENT_END;
    co_return;
  }
  result->SetMVP(MostValuableCard(trustBefore));
  result->LoadWU();

  co_await ShowOutcome(missions);
  if (m_Result == Result::LOSE) result->SetLoseMode();
  m_EffectBgCamera->SetEnabled(false);
  m_Effect3DCamera->SetEnabled(false);
  co_await result->Drive();
  // A common status outranks the player's wish to retry.
  if (result->m_CommonStatus > 0) {
    m_Status = result->m_CommonStatus;
  } else if (result->m_Result == BattleResult::Result::RETRY) {
    m_EndStatus = EndStatus::RETRY;
  }
  m_HarmonyMake.FadeOut(this, 1);
  // The screen may be faded already when the result comes back.
  if (!root.IsFade()) co_await root.FadeOut();
}

int Battle::JudgeOutcome() {
  UserData& user = *UserData::Get();
  // Has to come before IsCleared, since it lifts the fever to the clearing value.
  if (DebugFlag::Value(DebugFlag::Type::STAGE9_TEST) && std::ranges::count(STAGE9_NODES, m_SelectQuest) > 0)
    m_GetFever = std::max(m_GetFever, m_ClearFever);
  m_Result = IsCleared() ? Result::WIN : Result::LOSE;
  // A lost battle goes into ScoreCalculation with no fans.
  if (m_Result == Result::LOSE) m_GetFan = 0;
  ScoreCalculation();

  m_Reward.m_Fan = m_GetFan;
  m_Reward.m_AddFan = RankFans();
  // Added before the completion rate is read, so this run counts towards the missions. A rate of
  // 0.456 becomes 45 percent.
  if (KeepsRecords()) user.UpdateFan(m_SelectQuest, m_Reward.m_Fan + m_Reward.m_AddFan);
  const int missions = AchievedMissions(FloorToInt(user.GetQuestFanCompleteRate(m_SelectQuest) * 100));
  m_Reward.m_PrevMission = user.GetClearMapMission(m_SelectQuest);
  // Missions are bits. With 0b111 achieved and 0b011 held before, only 0b100 is kept as new.
  m_Reward.m_ClearMission = missions & ~m_Reward.m_PrevMission;
  if (Tutorial::SealPassiveExpUp()) {
    m_Reward.m_PlayerExp = m_MainQuestArea->player_exp;
    m_Reward.m_CardExp = m_MainQuestArea->card_exp;
    m_Reward.m_CardTrust = m_MainQuestArea->card_trust_exp;
  }
  return missions;
}

// --- The report ---

StepOf<bool> Battle::FinishQuest(int missions) {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  const TemporaryData& run = *TemporaryData::Get();
  const bool isWon = m_Result == Result::WIN;
  // Settled here, before TutorialNext is called below.
  const bool endsLesson = isWon && EndsLesson(user.m_TutorialStep, m_SelectQuest);
  const int key = run.m_QuestStartKey, fans = m_Reward.m_Fan + m_Reward.m_AddFan, rank = m_Score.m_TotalRank;
  std::shared_ptr<SupportUser> guest = run.m_SelectSupportUser;
  // Guests of type NPC are left out of the report.
  if (guest && guest->m_Type == SupportUser::Type::NPC) guest = nullptr;

  co_await Connecting(endsLesson ? connect.TutorialFinishQuest(
                                       m_SelectQuest, key, isWon, missions, fans, m_FinaleGauge, m_BossDead,
                                       rank, guest, Tutorial::CHANNEL_MAIN, user.CheckTutorialNext())
                                 : connect.FinishQuest(m_SelectQuest, key, isWon, missions, fans,
                                                       m_FinaleGauge, m_BossDead, rank, guest));
  // Needs both: the connection worked and the server answered that the event is over. Nothing from
  // the reply is taken in.
  if (connect.m_Status == DBConnect::Status::SUCCESSED &&
      connect.m_ResultCode == DBConnect::ResultCode::EventEnd) {
    co_await EventEndErrorDialogStep();
    co_return false;
  }
  if (!connect.IsCompleted()) co_await ConnectErrorDialogStep(&connect);
  if (endsLesson) user.TutorialNext();
  TakeFinishReply(connect.m_ResponseJson);
  co_return true;
}

void Battle::TakeFinishReply(const JSON2Object& reply) {
  UserData& user = *UserData::Get();
  // Must be read before FinishQuestDB, or the comparison below would find no rise.
  const int levelBefore = user.playerLv;
  m_Reward.LoadDB(reply);
  user.FinishQuestDB(m_SelectQuest, reply);
  if (m_MainQuestArea->is_pickup) user.PlayPickup(m_SelectQuest);
  // An absent key leaves the earlier value standing.
  if (reply.has("isOrderableFriend"))
    TemporaryData::Get()->m_IsOrderableFriend = reply.getInt("isOrderableFriend") == 1;
  if (m_BossDead) user.UpdateBossLv(m_BossEnemy->boss_enemy_id, m_BossLv);
  SendAchievement(reply, false);
  user.missionCount += DBConnect::Get()->GetCommonConnectData().CountCleared();
  if (user.playerLv > levelBefore) ThirdPartyEventHandler::PlayerRankUp(user.playerLv);
  if (m_MainQuest && m_MainQuest->type == QuestType::Main)
    ThirdPartyEventHandler::PlayQuestInStage(m_MainQuest->stage_id);
}

std::vector<int> Battle::TrustLevels() const {
  std::vector<int> levels;
  // The guest gets 0 instead of being skipped, which keeps the list aligned with m_Cards.
  for (const std::shared_ptr<StageCard>& card : m_Cards)
    levels.push_back(card->m_HaveCard ? card->m_HaveCard->TrustLv() : 0);
  return levels;
}

// The first whose trust has risen; else the one played most, by chance among equals. Never the guest.
std::shared_ptr<HaveCard> Battle::MostValuableCard(const std::vector<int>& trustBefore) const {
  // A copy, because it is cut down and shuffled below.
  Cards own = m_Cards;
  std::erase_if(own, [](const std::shared_ptr<StageCard>& card) { return !card->m_HaveCard; });
  for (const std::shared_ptr<StageCard>& card : own) {
    // Looked up by m_Index, as removing the guest may have shifted the positions in own.
    if (card->m_HaveCard->TrustLv() > trustBefore[card->m_Index]) return card->m_HaveCard;
  }
  // max returns the first of equal counts, so mixing the copy beforehand is what makes the choice
  // random.
  random::Shuffle(own);
  return own.empty() ? nullptr : std::ranges::max(own, {}, &StageCard::m_StyleCount)->m_HaveCard;
}

// --- The audience's answer ---

Step Battle::ShowOutcome(int missions) {
  // Runs alongside; the song sinks to 60 percent within a second while the effect plays.
  StartRoutine(HarmonyMakeQuiet(0.6f, 1));
  for (const Ref<CanvasGroup>& group :
       {m_UICanvasGroup, m_FrontCanvasGroup, m_HpCanvasGroup, m_AutoSkipCanvasGroup, m_FanCanvasGroup}) {
    if (group->Alpha() > 0) StartRoutine(UIHelper::CanvasGroupFadeOut(group, 3.f));
  }
  if (m_Result == Result::LOSE) {
    // A lost run still stores its missions, but doesn't count as a clear.
    if (KeepsRecords()) UserData::Get()->UpdateClearMission(m_SelectQuest, missions);
    co_await QuestEffect(r_QuestFailedBaseObj, FAILED_DELAY_TIME);
    co_return;
  }
  if (KeepsRecords()) UserData::Get()->ClearMap(m_SelectQuest, missions, m_Score.m_TotalRank);
  const bool isGreat = m_Score.m_TotalRank >= ScoreRank::SS;
  PlaySe(isGreat ? Se::BRAVO_L : Se::BRAVO_M);
  co_await (isGreat ? QuestEffect(r_QuestSuccessMaxBaseObj, SUCCESS_MAX_DELAY_TIME)
                    : QuestEffect(r_QuestSuccessBaseObj, SUCCESS_DELAY_TIME));
}

Step Battle::QuestEffect(Template baseObj, float delayTime) {
  const Ref<Node> mark = CreateFittedOverlay(baseObj);
  const SkeletonEntryPtr entry = PlayFromStart(*mark->Need<Skeleton>("Spine"), "spi_start");
  if (const Ref<Skeleton> back = mark->Find<Skeleton>("SpineBack")) PlayFromStart(*back, "spi_start");
  // The delay counts from the start of the motion, not its end; the mark is destroyed when both
  // are over.
  co_await WaitForSeconds(delayTime);
  mark->Need("Effect")->SetActive(true);
  co_await WaitMotion(entry);
  Util::DestroyGameObject(mark);
}

}  // namespace game
