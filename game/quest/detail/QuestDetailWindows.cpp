/*
 * Fills and runs the info dialogs of the quest detail screen. InfoWindowStep takes one window
 * through opening, the wait for OK and closing, and calls the init method it was given before the
 * opening, so the texts are in place when the window appears. The init methods read the node,
 * stage and music held by QuestDetail together with the player's records, and write missions with
 * their rewards, the audience, or the predicted ranks.
 */
#include "game/quest/detail/QuestDetail.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/battle/data/MEnemy.h"
#include "game/battle/rules/ClearRank.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestFirstReward.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/ui/ImageControl.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/WaitForOk.h"

namespace game {
namespace {

// A goal of 0 or less is reached from the start.
float Towards(float value, float goal) {
  // The test keeps the division away from a goal of zero. 30 towards 40 gives 0.75, and 50 towards
  // 40 is cut to 1.
  return goal > 0 ? std::min(1.0f, value / goal) : 1;
}

// One of the three lines of the prediction. The mark stands where rank B begins.
void ShowForecast(const Node& line, int rank, const std::string& number, float share, float mark) {
  line.Need<ImageControl>("Rank")->Change(rank);
  line.Need<Label>("Number")->SetText(number);
  line.Need<Image>("Gauge/Bar")->SetFillAmount(share);
  // The mark is a share of the gauge's width, so 0.5 on a gauge 200 wide puts it at 100.
  line.Need("Gauge/Mark")->SetAnchoredX(mark * line.Need("Gauge")->Width());
}

}  // namespace

Step QuestDetail::InfoWindowStep(const char* name, void (QuestDetail::*init)(const Node& window)) {
  PlaySe(Se::CATEGORY_OK);
  const Ref<Animator> window = Need("DialogCanvas")->Need<Animator>(name);
  (this->*init)(*window->GetNode());
  co_await OpenWindow(window);
  co_await WaitForOk(window->Need<UIOCommonButton>("Btn_OK"));
  PlaySe(Se::CHOICE);
  co_await CloseWindow(window);
}

void QuestDetail::InitMissionInfo(const Node& window) {
  const ClearRank stars = ClearRank::BitToClearRank(UserData::Get()->GetClearMapMission(QuestID()));
  const auto rewards = OrEmpty(MasterData::Get()->mMainQuestFirstReward).Get(QuestID(), Nodes());
  for (int i = 0; i < ClearRank::MAX_INDEX; ++i) {
    const Ref<Node> line = window.Need(Format("Mission{0}", i + 1));
    const auto mission = MasterData::Find(&MasterData::mMainQuestMission, m_MainQuestArea->mission[i]);
    line->Need<Label>("Text")->SetText(mission ? mission->info : "");
    line->Need<ImageControl>("Star")->Change(stars.IsCompleteIndex(i));

    const Ref<RewardIcon> icon = line->Need<RewardIcon>("Reward");
    // Mission rewards carry ranks from 1 while the loop counts from 0, so the first line looks for
    // rank 1. A reward of rank 0 matches no line.
    const auto reward = std::ranges::find(rewards, i + 1, &MMainQuestFirstReward::One::rank);
    icon->GetNode()->SetActive(reward != rewards.end());
    icon->SetGot(stars.IsCompleteIndex(i));
    // Without a reward the iterator is at the end and must not be dereferenced; the icon was
    // hidden above.
    if (reward != rewards.end()) icon->Show(m_QuestSvrAssetMgr, **reward);
  }
}

void QuestDetail::InitAudienceDetail(const Node& window) {
  constexpr std::size_t KINDS = 2;
  const MMainQuestArea::One& node = *m_MainQuestArea;
  window.Need<Label>("txt_min_num")->SetText(Format("{0}人", node.enemy_count));
  window.Need<Label>("txt_max_num")->SetText(Format("{0}人", node.get_fan_max));
  for (std::size_t i = 0; i < KINDS; ++i) {
    const Ref<Node> line = window.Need(Format("Audience{0}", i + 1));
    // The index is checked before the list is read. With one entry the second line finds no kind
    // and is hidden, as it is for an enemy ID without a row.
    const auto kind =
        i < node.enemy.size() ? MasterData::Find(&MasterData::mEnemy, node.enemy[i].enemy_id) : nullptr;
    line->SetActive(kind != nullptr);
    if (!kind) continue;
    line->Need<Label>("Name")->SetText(Format("【{0}】", kind->name));
    line->Need<Label>("Level")->SetText(Format("Lv{0}", node.enemy[i].lv));
    line->Need<Label>("Info")->SetText(ReplaceAll(kind->info, "|", "\n"));
  }
}

void QuestDetail::InitPredictionInfo(const Node& window) {
  UserData& user = *UserData::Get();
  const MUtility& constants = MasterData::Texts();
  const int id = QuestID();
  window.Need<ImageControl>("Lankicon")->Change(user.ConcertTotalRank(id));
  window.Need("txt_supplement")->SetActive(m_MainQuest->event_id < 1);
  window.Need("txt_supplement_event")->SetActive(m_MainQuest->event_id > 0);

  const int total = ConcertTotal();
  // Rank S is the full length of the gauge. With S at 2000 and B at 1000, a total of 1500 fills
  // 0.75 and the mark stands at 0.5.
  const auto best = static_cast<float>(m_MainQuestArea->concert_deck_rank_S);
  ShowForecast(*window.Need("Deck"), user.ConcertDeckRank(id), Format("{0}", total),
               Towards(static_cast<float>(total), best),
               Towards(static_cast<float>(m_MainQuestArea->concert_deck_rank_B), best));

  const int exp = MusicExp(), most = m_MainQuestBgm ? m_MainQuestBgm->max_exp : 0;
  window.Need<Label>("Music/Name")->SetText(m_MainQuestBgm ? m_MainQuestBgm->Name19() : "");
  // Without music the maximum is 0, which Towards would count as reached, so the bar is set to 0
  // by hand.
  ShowForecast(*window.Need("Music"), user.ConcertMusicRank(id), Format("{0}/{1}", exp, most),
               m_MainQuestBgm ? Towards(static_cast<float>(exp), static_cast<float>(most)) : 0,
               Towards(constants.concert_music_rate_rank_B(), 100));

  const float fans = user.GetStageFanCompleteRate(m_MainQuest->stage_id);
  // The number is rounded down, so a share of 0.999 reads 99 and not 100; the bar takes the exact
  // share.
  ShowForecast(*window.Need("Fans"), user.ConcertFanRank(id), Format("{0}％", FloorToInt(fans * 100)), fans,
               Towards(constants.concert_fan_rate_rank_B(), 100));
}

}  // namespace game
