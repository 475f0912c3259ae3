/*
 * Drives the result screen of a concert from the stored score to the page's exit animation.
 * SetInit has to run before Drive: it copies the score, keeps a pointer to the reward and notes
 * the player's level for RankupStep to compare later. Drive waits for the portrait, plays the
 * opening and runs the page, on which ranks and stamps appear beside the animation and dialogs for
 * rewards, event and level follow in turn. The page runs again for as long as the debug panel
 * supplies a rank.
 */
#include "game/concert/result/ConcertResult.h"

#include "game/assets/data/MSystemVoice.h"
#include "game/event/EventRewardDialog.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/present/PlayerRankUpDialog.h"
#include "game/ui/TextExtensions.h"
#include "game/util/ConstData.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// The tests go from the highest rank down, since a rank of SS would pass the test for B as well.
Row<MSystemVoiceOne> VoiceOf(int chara_id, int rank) {
  const MSystemVoice& voices = OrEmpty(MasterData::Get()->mSystemVoice);
  if (rank >= ScoreRank::SS) return voices.GetConcertGreatSuccess(chara_id);
  if (rank >= ScoreRank::B) return voices.GetConcertSuccess(chara_id);
  return voices.Get(chara_id, MSystemVoice::Type::ConcertFailed);
}

}  // namespace

ENGINE_COMPONENT(ConcertResult);

void ConcertResult::SetUp() {
  ResultScreen::SetUp();
  m_ScoreObj = m_Page1Anim->Need("Score");
  m_RankEffectPos = {0.15f, 0.3f, 0};
}

void ConcertResult::SetInit(int questID, const ConcertScore& score, QuestReward& reward,
                            std::shared_ptr<HaveCard> MVPCard) {
  SetQuest(questID, reward, score.m_TotalRank,
           {score.m_Total.m_Rank, score.m_Music.m_Rank, score.m_FanRate.m_Rank});
  m_Score = score;
  m_PlayerLv = UserData::Get()->playerLv;
  m_MVPCard = std::move(MVPCard);
  // Needs both lines before it: MVPCharaID reads m_MVPCard, and m_ResultRank is the clamped rank
  // that SetQuest has stored.
  m_Page1Voice = VoiceOf(MVPCharaID(), m_ResultRank);
}

Step ConcertResult::Drive() {
  co_await WaitForWU();
  InitOpening(Need("UICanvas/Back"));
  InitPage1();
  co_await InitStep();
  do {
    co_await Page1Step();
    // StartPage1 sets m_DebugRank back to 0 on every round, so the loop ends once the page is left
    // without a choice in the panel.
    if (m_DebugRank > 0) m_ResultRank = m_DebugRank;
  } while (m_DebugRank > 0);
}

void ConcertResult::InitPage1() {
  m_ScoreObj->Need<Label>("Melody/Text/StatusText")->SetText(std::to_string(m_Score.m_Total.m_Total));
  m_ScoreObj->Need<Label>("Rhythm/Text/StatusText")->SetText(Format("{0}％", m_Score.m_Music.m_Total));
  m_ScoreObj->Need<Label>("Harmony/Text/StatusText")->SetText(Format("{0}％", m_Score.m_FanRate.m_Total));
  TextExtensions::SetScaledText(*m_Page1Anim->Need<Label>("Money/Text"), std::to_string(m_Reward->m_Money));
  m_Page1Anim->Need<Label>("Audience/Text")->SetText(Format("{0}人", m_Reward->m_Fan));
  InitMissions(*m_Page1Anim->Need("Mission"));
}

Step ConcertResult::Page1Step() {
  ResetStamps();
  StartPage1();
  // Not awaited, because it has to run beside the animation below and stops it at times by setting
  // its speed to 0.
  StartRoutine(RevealStep());
  co_await PlayThrough({m_Page1Anim, m_Page1Anim2});
  co_await FirstRewardStep();
  co_await EventStep();
  co_await RankupStep();

  m_Page1NextButton->SetOnClick([this] { m_IsNext = true; });
  ShowDebugPanel(IsResultCheck());
  co_await Until([this] { return m_IsNext || m_DebugRank > 0 || Util::IsPressEscape(); });
  if (m_DebugRank == 0) PlaySe(Se::START);
  co_await ExitPage1();
}

// The ranks must be finished before the stamps begin, since both steps change the speed of
// m_Page1Anim.
Step ConcertResult::RevealStep() {
  constexpr float BEFORE_STAMPS = 1.33f;
  co_await UpdateRank();
  co_await UpdateMission(BEFORE_STAMPS, m_Page1Anim);
}

// For the first success and for new stars: the page itself has no place for them.
Step ConcertResult::FirstRewardStep() {
  OrderedMap<int, int> items;
  int jewels = 0;
  for (const auto* list : {&m_Reward->m_FirstReward, &m_Reward->m_Rank1Reward, &m_Reward->m_Rank2Reward,
                           &m_Reward->m_Rank3Reward}) {
    for (const QuestRewardItem& one : *list) {
      // The same item from several lists becomes one entry: 5 from the first success and 3 from a
      // star are shown as 8. An entry without an item ID can still bring jewels.
      if (one.m_ItemID > 0) items[one.m_ItemID] += one.m_ItemNum;
      jewels += one.m_Dia;
    }
  }
  if (!items.IsEmpty()) co_await StoryRewardDialogStepItem(items);
  if (jewels > 0) co_await StoryRewardDialogStepDia(jewels);
}

Step ConcertResult::EventStep() {
  if (!m_Reward->m_EventPoint.empty()) {
    co_await EventDialogStep([this](EventRewardDialog& dialog) {
      dialog.SetEventPoint(SelectedEvent(), m_MainQuestArea, m_Score, *m_Reward);
    });
  }
  co_await EventPointRewardStep();
  if (ConstData::ServerVersion >= ConstData::Version_1_07_00 && m_Reward->m_EvtPtUpBoss > 0)
    co_await SimpleDialogStep(
        DialogText(STR_TABLE::SYS_HEADING_CHECK(), MasterData::Texts().event_concert_reviewer_cooltime()));
}

// The exchange hands over the old level and stores the new one. With 11 stored and 12 now, the
// dialog gets 11 and 12, and a repeated page finds 12 on both sides and shows nothing.
Step ConcertResult::RankupStep() {
  const int now = UserData::Get()->playerLv;
  if (now <= m_PlayerLv) co_return;
  const Ref<PlayerRankUpDialog> dialog = CreateSubScene<PlayerRankUpDialog>();
  dialog->SetPlayerRank(std::exchange(m_PlayerLv, now), now);
  co_await DriveSubScene(dialog);
}

}  // namespace game
