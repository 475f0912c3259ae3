// After a concert's last bow: what the audience says, the report to the server, and the result.
#include "game/battle/data/MBossEnemy.h"
#include "game/battle/data/MBossEnemyEncount.h"
#include "game/concert/Concert.h"
#include "game/concert/result/ConcertResult.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventPointReward.h"
#include "game/master/MUtility.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/story/StorySubEvent.h"
#include "game/story/script/ConditionData.h"
#include "game/util/ConstData.h"
#include "game/util/DebugFlag.h"
#include "game/util/Kinds.h"
#include "game/util/Maths.h"

namespace game {
namespace {

// What the comment script sets, in the order of the balloons.
constexpr const char* COMMENT_VARIABLES[ConcertRules::COMMENTS] = {
    "代入・感想_評価", "代入・感想_ファン獲得率", "代入・感想_人物", "代入・感想_完成度", "代入・感想_曲"};
constexpr int LAST_NAMED_CHARA = 20;
constexpr int TALKATIVE_STAGE = 9;  // all five speak there, whatever the rank

bool HasEventConcerts() {
  return ConstData::ServerVersion >= ConstData::Version_1_07_00;
}

// The piece goes on under its result, as after a battle.
Step PlayQuietly(std::string bgm) {
  constexpr float SHARE = 0.6f;
  Sound& sound = *Sound::Get();
  co_await sound.FadeOutBgm(Sound::FADEOUT_BGM);  // after a skip it may still be sounding
  sound.SetVolumeBgm(SHARE * static_cast<float>(UserData::Get()->config.bgm_volume));
  sound.PlayBgmChannel(bgm, 0, true);
}

}  // namespace

// --- The audience ---

Concert::Comment::Comment(Node& obj) : m_Anim(obj.Get<Animator>()), m_Text(obj.Need<Label>("Window/Text")) {}

void Concert::Comment::Play(const std::string& text) const {
  m_Text->SetText(ConcertRules::BreakAtPause(text, ToInt(m_Text->GetNode()->Width() / m_Text->FontSize())));
  m_Anim->Play("Play", 0);
}

// 0 when there is nobody.
int Concert::DrawCommentedMember() const {
  std::vector<int> members;
  if (m_IsEvent()) {
    for (const auto& card : UserData::Get()->GetConcertDeck()->ToHaveCardList()) {
      if (card) members.push_back(card->chara_id());
    }
  } else {
    for (const MConcertMainChara::Pos& pos : m_ConcertMain->pos) {
      if (pos.spine_id >= 1 && pos.spine_id <= LAST_NAMED_CHARA) members.push_back(pos.spine_id);
    }
  }
  return members.empty() ? 0 : members[Util::RandInt(0, static_cast<int>(members.size()) - 1)];
}

Step Concert::GetComment() {
  SubEvent::Arguments args{std::to_string(m_Score.m_TotalRank - ScoreRank::C), std::to_string(m_FanRate), "0",
                           "100", "0"};
  if (m_IsEvent() || !IsPerformanceOnly()) {
    args[2] = std::to_string(DrawCommentedMember());
    args[3] = std::to_string(Util::Floor(UserData::Get()->ConcertMusicExpRate(m_SelectQuest) * 100));
    args[4] = std::to_string(m_MainQuestArea->bgm);
  }
  const int script =
      HasEventConcerts() ? m_ConcertMain->result_script : MasterData::Texts().concert_comment_script();
  const Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
  host->SetStory(StoryType::CONCERT, script, args,
                 {.isDebug = true, .isSimpleTest = true, .isConnect = false});
  co_await host->DriveConcertResultMessage();
  for (const char* variable : COMMENT_VARIABLES) {
    const std::string* text = host->conditionData_->tempDict_.Find(variable);
    m_CommentTexts.push_back(text ? *text : "");
  }
  ReleaseSubScene(host);
}

std::string Concert::CriticComment() const {
  if (!HasEventConcerts() || m_Reward.m_EvtPtUpBoss < 1) return {};
  const auto visit = OrEmpty(MasterData::Get()->mBossEnemyEncount).GetEventBoss(m_MainQuest->stage_id);
  const auto critic = visit ? MasterData::Find(&MasterData::mBossEnemy, visit->boss_enemy_id) : nullptr;
  return critic ? ReplaceAll(critic->concert_text, "|", "\n") : "";
}

Step Concert::CommentStep() {
  constexpr float READING_TIME = 5;
  const bool allSpeak = IsPerformanceOnly() || m_MainQuest->stage_id == TALKATIVE_STAGE;
  const Lines texts =
      allSpeak ? m_CommentTexts
               : ConcertRules::CommentsToShow(m_CommentTexts, m_Score.m_TotalRank, CriticComment());
  for (std::size_t i = 0; i < texts.size(); ++i) {
    if (!texts[i].empty()) m_Comment[i].Play(texts[i]);
  }
  OfferTap([this] { m_IsCommentDismissed = true; });
  co_await WaitForSeconds(READING_TIME, [this] { return !m_IsCommentDismissed; }, false);
  OfferTap({});
  for (std::size_t i = 0; i < texts.size(); ++i) {
    if (!texts[i].empty()) m_Comment[i].End();
  }
}

// --- The outcome ---

Step Concert::ResultStep() {
  UserData* user = UserData::Get();
  const bool leavesRecord = !DebugFlag::Value(DebugFlag::Type::QUEST_ALONE_MODE);
  const int missions = ConcertRules::JudgeMissions(*m_MainQuestArea, m_Score);
  m_Reward.m_PrevMission = user->GetClearMapMission(m_SelectQuest);
  m_Reward.m_ClearMission = missions & ~m_Reward.m_PrevMission;
  m_Reward.m_Money = m_MainQuestArea->money;

  const Ref<ConcertResult> result = CreateSubScene<ConcertResult>();
  result->SetInit(m_SelectQuest, m_Score, m_Reward,
                  user->GetHaveCard_Slot(user->GetConcertDeck()->m_Slots[0].m_SlotID));
  result->LoadWU();
  if (m_Result == Result::LOSE) result->SetLoseMode();

  if (leavesRecord && !co_await FinishQuest(m_Score.m_TotalRank, missions)) {
    ReleaseSubScene(result);
    co_await EventEndErrorDialogStep();
    co_await Root::Get()->FadeOut();
    m_Result = Result::EVENT_END;
    co_return;
  }
  if (!m_Skip) co_await CommentStep();
  if (leavesRecord && m_Result == Result::WIN) user->ClearMap(m_SelectQuest, missions, m_Score.m_TotalRank);
  if (leavesRecord && m_Result == Result::LOSE) user->UpdateClearMission(m_SelectQuest, missions);

  Need<Camera>("Camera/EffectCamera")->SetEnabled(false);
  StartRoutine(PlayQuietly(m_ConcertMain->bgm));
  co_await result->Drive();
  const Routine silence = StartRoutine(Sound::Get()->FadeOutBgm(Sound::FADEOUT_BGM));
  if (!Root::Get()->IsFade()) co_await Root::Get()->FadeOut();
  co_await Routine(silence);
  ReleaseSubScene(result);
}

StepOf<bool> Concert::FinishQuest(int scoreRank, int mission) {
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  const int key = TemporaryData::Get()->m_QuestStartKey;
  const bool isWon = m_Result == Result::WIN;
  const bool endsLesson =
      isWon && user->m_TutorialStep == Tutorial::Step::BATTLE_11_END && m_SelectQuest == Tutorial::QUEST_11;
  co_await Connecting(
      endsLesson ? connect->TutorialFinishQuest(m_SelectQuest, key, true, mission, 0, 0, false, scoreRank,
                                                nullptr, Tutorial::CHANNEL_MAIN, user->CheckTutorialNext())
                 : connect->FinishQuest(m_SelectQuest, key, isWon, mission, 0, 0, false, scoreRank, nullptr));
  if (endsLesson && connect->IsCompleted()) user->TutorialNext();
  if (connect->m_ResultCode == DBConnect::ResultCode::EventEnd) co_return false;
  if (!connect->IsCompleted()) co_await ConnectErrorDialogStep(connect);

  const JSON2Object reply = connect->m_ResponseJson;
  const auto event = MasterData::Find(&MasterData::mEventList, m_MainQuest->event_id);
  if (event && m_MainQuest->type == QuestType::Event)
    user->DropItem(event->ticket_id,
                   m_MainQuestArea->use_event_ticket * TemporaryData::Get()->m_UseSkipTicket, false);
  m_Reward.LoadDB(reply);
  user->FinishQuestDB(m_SelectQuest, reply);
  SendAchievement(reply, false);
  user->missionCount += connect->GetCommonConnectData().CountCleared();
  co_return true;
}

bool Concert::IsEventComp() const {
  if (m_Result != Result::WIN || m_MainQuest->type != QuestType::Event) return false;
  const auto tiers = OrEmpty(MasterData::Get()->mEventPointReward).GetList(m_MainQuest->event_id);
  return !tiers.empty() && m_PreEventPoint < tiers.back()->point && EventPoints() >= tiers.back()->point;
}

}  // namespace game
