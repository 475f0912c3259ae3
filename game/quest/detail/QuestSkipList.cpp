/*
 * Builds the list on the skip screen. ResultStep sums up the runs, has AddNode append one block
 * for each run and a last one for the total, and returns that total to Drive. The pauses for pace
 * go through Wait, which ends early once m_IsSkipResult is set, so the same code fills the list
 * slowly or in a hurry.
 */
#include "game/quest/detail/QuestSkip.h"

#include "engine/base/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollArea.h"
#include "game/card/data/MExp.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/QuestSkipReward.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/quest/detail/SkipTotal.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/TextExtensions.h"

namespace game {
namespace {

struct Slot {
  QuestRewardItem item;
  RewardIcon::Frame frame;
};

std::vector<Slot> SlotsOf(const QuestReward& reward) {
  using enum RewardIcon::Frame;
  std::vector<Slot> slots;
  // The order of these lists is the order of the icons. The total has its star rewards in
  // m_Rank1Reward alone, and they get the same gold frame as those of a single run.
  for (const auto& [list, frame] : {std::pair(&reward.m_Drop, PLAIN),
                                    {&reward.m_FirstReward, PLAIN},
                                    {&reward.m_Rank1Reward, GOLD},
                                    {&reward.m_Rank2Reward, GOLD},
                                    {&reward.m_Rank3Reward, GOLD},
                                    {&reward.m_DropCampaign, BLUE}}) {
    for (const QuestRewardItem& item : *list) slots.push_back({item, frame});
  }
  return slots;
}

}  // namespace

StepOf<QuestReward> QuestSkip::ResultStep() {
  constexpr float OVERTURE = 0.5f;
  co_await Wait(OVERTURE);
  QuestSkipReward& skipped = *TemporaryData::Get()->m_QuestSkipReward;
  const int missing =
      OrEmpty(MasterData::Get()->mExp).NextMaxLv(skipped.m_BeforePlayerLv, skipped.m_BeforePlayerExp);
  // This must come before the blocks are made: it also cuts the experience in the runs themselves,
  // and the headers show the cut values.
  const QuestReward total = SumUpRuns(skipped.m_Reward, missing);
  skipped.m_TotalPlayerExp = total.m_PlayerExp;
  m_UICanvasGroup->SetTakesInput(true);
  m_ForeButton->SetActive(true);

  const int runs = static_cast<int>(skipped.m_Reward.size());
  for (int i = 0; i < runs; ++i) co_await AddNode(Format("第{0}次", i + 1), skipped.m_Reward[i], 1);
  if (m_IsSkipResult) {
    co_await NextFrame();
    // The flag is cleared so that the total comes at the normal pace even after the runs were
    // hurried through.
    m_IsSkipResult = false;
    m_ScrollRect->SetVerticalPosition(0);
  }
  co_await AddNode(STR_TABLE::QUEST_SKIP_TOTAL_RESLUT(), total, runs);

  // Measured after the total is in, since that block adds height too. A list that fits its view is
  // clamped and cannot be pulled about.
  const bool scrolls = m_ScrollContentRect->Height() > m_ScrollRect->GetNode()->Height();
  m_ScrollRect->SetMovement(scrolls ? ScrollArea::Movement::ELASTIC : ScrollArea::Movement::CLAMPED);
  m_ScrollRect->SetVerticalPosition(0);
  m_ForeButton->SetActive(false);
  m_UICanvasGroup->SetTakesInput(true);
  co_return total;
}

// Label and reward are taken by value, so the coroutine has its own copies across its waits.
Step QuestSkip::AddNode(std::string label, QuestReward reward, int times) {
  constexpr float BEFORE = 0.1f, BETWEEN = 0.02f, AFTER = 0.5f;
  const Ref<Node> node = Instantiate(m_ScrollNodeObj, m_ScrollContentRect);
  FillHeader(*node, label, reward, times);
  const std::vector<Slot> slots = SlotsOf(reward);
  std::vector<Ref<RewardIcon>> icons;
  // Rows are added until there are enough icons. Eight rewards need two rows, which give 12 icons,
  // and the last four are left untouched; no rewards means no row.
  while (icons.size() < slots.size()) {
    const Ref<Node> row = Instantiate(m_RewardItemObj, node->Need("Content"));
    for (int i = 1; i <= ITEM_COUNT; ++i) icons.push_back(row->Need<RewardIcon>(Format("{0}", i)));
    node->SetHeight(node->Height() + row->Height());
  }
  if (!m_IsSkipResult) {
    co_await NextFrame();
    m_ScrollRect->SetVerticalPosition(0);  // the newest run is the one to be seen
    co_await Wait(BEFORE);
  }

  for (std::size_t i = 0; i < slots.size(); ++i) {
    icons[i]->GetNode()->SetActive(true);
    icons[i]->Show(OwnLoader(), slots[i].item);
    icons[i]->SetFrame(slots[i].frame);
    // The first 13 icons are each followed by a short pause; the rest then appear together.
    if (i < WAIT_LIMIT) co_await Wait(BETWEEN);
  }
  // Without this, a hurried list would play the sound once for each remaining run.
  if (m_IsSkipResult) co_return;
  PlaySe(Se::CATEGORY_OK);
  co_await Wait(AFTER);
}

void QuestSkip::FillHeader(const Node& node, const std::string& label, const QuestReward& reward, int times) {
  const Ref<Node> header = node.Need("Header");
  header->Need<Label>("Label_txt")->SetText(label);
  header->Need<Label>("ExpText")->SetText(Format("{0}", reward.m_PlayerExp));
  header->Need("ExpUpIcon")->SetActive(reward.m_InfPlayerExp > 0);
  TextExtensions::SetScaledText(*header->Need<Label>("MoneyText"), Format("{0}", reward.m_Money));
  header->Need("MoneyUpIcon")->SetActive(reward.m_InfMoney > 0);
  // The base money counts once per run. For a total of 3600 from 3 runs at 1000, the extra is 600;
  // at 0 or below the bonus is hidden.
  const int extra = reward.m_Money - times * m_MainQuestArea->money;
  header->Need("Bonus")->SetActive(extra > 0);
  header->Need<Label>("Bonus")->SetText(Format(MasterData::Texts().coin_up_extra(), extra));
}

Step QuestSkip::Wait(float seconds) {
  // With the flag already set, the loop does not give up a single frame.
  for (float past = 0; past < seconds && !m_IsSkipResult; past += clock::FrameSeconds()) co_await NextFrame();
}

}  // namespace game
