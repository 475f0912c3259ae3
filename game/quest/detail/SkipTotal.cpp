/*
 * Adds several runs into one reward. SumUpRuns limits the experience, adds the plain amounts and
 * hands most lists to Merge, which joins entries of the same kind; the first-clear rewards are
 * appended as they are.
 */
#include "game/quest/detail/SkipTotal.h"

#include <algorithm>

namespace game {
namespace {

using Item = QuestRewardItem;

bool IsSameThing(const Item& a, const Item& b) {
  return (a.m_Money > 0 && b.m_Money > 0) || (a.m_Dia > 0 && b.m_Dia > 0) ||
         (a.m_ItemID > 0 && a.m_ItemID == b.m_ItemID);
}

void Merge(QuestReward::ItemList& total, const QuestReward::ItemList& more, bool itemsOnly = false) {
  for (const Item& item : more) {
    // An item compared with itself tells whether it holds money, dia or an item at all; empty
    // entries are dropped. With itemsOnly, an item ID is required.
    if (itemsOnly ? item.m_ItemID < 1 : !IsSameThing(item, item)) continue;
    const auto same = std::ranges::find_if(total, [&](const Item& one) { return IsSameThing(one, item); });
    if (same == total.end()) {
      total.push_back(item);
      continue;
    }
    same->AddMoney(item.m_Money);
    same->AddDia(item.m_Dia);
    same->AddItem(item.m_ItemNum);
  }
}

}  // namespace

QuestReward SumUpRuns(std::vector<QuestReward>& runs, int expToLastRank) {
  using Run = QuestReward;
  constexpr int Run::* AMOUNTS[] = {&Run::m_PlayerExp,    &Run::m_Money,    &Run::m_CardExp,
                                    &Run::m_CardTrust,    &Run::m_BgmExp,   &Run::m_Fan,
                                    &Run::m_InfPlayerExp, &Run::m_InfMoney, &Run::m_InfCardExp,
                                    &Run::m_InfCardTrust, &Run::m_InfBgmExp};
  Run total;
  for (Run& run : runs) {
    // Has to come before the sum. With 100 missing and three runs of 60, the runs become 60, 40
    // and 0, so the total stops at 100.
    run.m_PlayerExp = std::min(run.m_PlayerExp, expToLastRank - total.m_PlayerExp);
    for (const auto amount : AMOUNTS) total.*amount += run.*amount;
    total.m_FirstReward.insert(total.m_FirstReward.end(), run.m_FirstReward.begin(), run.m_FirstReward.end());
    for (const auto list : {&Run::m_Drop, &Run::m_DropCampaign}) Merge(total.*list, run.*list);
    for (const auto list : {&Run::m_EventTicket, &Run::m_CampaignTicket, &Run::m_EventPoint})
      Merge(total.*list, run.*list, true);
    for (const auto list : {&Run::m_Rank1Reward, &Run::m_Rank2Reward, &Run::m_Rank3Reward})
      Merge(total.m_Rank1Reward, run.*list);
  }
  return total;
}

}  // namespace game
