/*
 * Lays out a battle's rewards in fixed slots, page by page. RewardPagesOf starts with the mixed
 * page from FirstPage, and AddPages then appends the drops left over and those of the campaign.
 * Each of these two lists opens a page of its own, so they do not share one.
 */
#include "game/concert/result/RewardPages.h"

#include "engine/base/Log.h"

namespace game {
namespace {

void AddPages(std::vector<RewardPage>& pages, const QuestReward::ItemList& drops, std::size_t first,
              RewardSlot::Frame frame) {
  for (std::size_t i = first; i < drops.size(); ++i) {
    // With 20 drops and first at 6, drops 6 to 17 fill one page and 18 and 19 open another.
    const std::size_t slot = (i - first) % REWARD_ITEM_COUNT;
    if (slot == 0) pages.emplace_back();
    pages.back()[slot] = RewardSlot{drops[i], frame};
  }
}

RewardPage FirstPage(const QuestReward& reward) {
  RewardPage page;
  for (std::size_t i = 0; i < reward.m_Drop.size() && i < REWARD_ITEM_COUNT_HALF; ++i)
    page[i] = RewardSlot{reward.m_Drop[i]};

  int slot = REWARD_ITEM_COUNT_HALF;
  for (const auto* list : {&reward.m_FirstReward, &reward.m_Rank1Reward, &reward.m_Rank2Reward,
                           &reward.m_Rank3Reward, &reward.m_BossReward}) {
    const auto frame = list == &reward.m_BossReward ? RewardSlot::BOSS : RewardSlot::ORDINARY;
    for (const QuestRewardItem& one : *list) {
      // The count runs on past the last slot for the sake of the warning: 8 rewards start at slot
      // 6, end at 14, and 2 are reported.
      if (slot < REWARD_ITEM_COUNT) page[slot] = RewardSlot{one, frame};
      ++slot;
    }
  }
  if (slot > REWARD_ITEM_COUNT)
    engine::LogWarning("The result has no place to show {0} rewards", slot - REWARD_ITEM_COUNT);
  return page;
}

}  // namespace

std::vector<RewardPage> RewardPagesOf(const QuestReward& reward) {
  std::vector<RewardPage> pages{FirstPage(reward)};
  AddPages(pages, reward.m_Drop, REWARD_ITEM_COUNT_HALF, RewardSlot::ORDINARY);
  AddPages(pages, reward.m_DropCampaign, 0, RewardSlot::CAMPAIGN);
  return pages;
}

}  // namespace game
