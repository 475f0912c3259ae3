/*
 * Shows the result screens of a battle and of a concert with made-up scores and rewards, so that
 * neither has to be played. The tester picks a character and a total rank, and LOAD passes that
 * character's first card to ShowResult as the MVP. The shared part handles the panel and its
 * commands, while each subclass builds its own score and reward and drives its result scene. The
 * battle also changes the tutorial step for a while and has to put it back.
 */
#include "game/debug/editors/ResultPreview.h"

#include "game/card/data/MCard.h"
#include "game/concert/result/BattleResult.h"
#include "game/concert/result/ConcertResult.h"
#include "game/debug/kit/Stepper.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/util/DebugFlag.h"

namespace game {
namespace {

constexpr int FIRST_STAGE = 1;
constexpr QuestScoreStyle STRENGTH{ScoreRank::S, 99999}, FULL_SHARE{ScoreRank::S, 100};

QuestReward RewardWithAllStars() {
  QuestReward reward;
  reward.m_Money = 9999;
  reward.m_ClearMission = 0b111;
  return reward;
}

// Makes the node's piece the one that was played, and gives its quest.
int SelectQuest(const Row<MMainQuestAreaOne>& area) {
  // Without an area the quest id is 0, and the piece selected before stays selected.
  if (!area) return 0;
  TemporaryData::Get()->m_SelectQuestBgm = area->bgm;
  return area->quest_id;
}

QuestScore BattleScore(int totalRank) {
  constexpr int TURNS = 3, DAMAGE = 9999;
  QuestScore score;
  score.m_Fever = STRENGTH;
  score.m_FanRate = FULL_SHARE;
  score.m_FinaleGauge = {ScoreRank::S, 200};
  score.m_TotalRank = totalRank;
  const UserData& user = *UserData::Get();
  // The damage rows come from the player's own battle deck, so the preview shows as many cards as
  // the deck holds.
  for (const auto& slot : user.GetBattleDeck()->m_CardSlot) {
    // A negative slot id holds no card to look up, so it gets no history.
    if (slot.m_SlotID < 0) continue;
    const auto history = std::make_shared<DamageHistory>(user.GetHaveCard_Slot(slot.m_SlotID));
    // Turns are counted from 1, and each card gets the same three figures on turns 1, 2 and 3.
    for (int turn = 1; turn <= TURNS; ++turn) history->Add(turn, DAMAGE, DAMAGE, DAMAGE);
    score.m_DamageHistory.Set(slot.m_SlotID, history);
  }
  return score;
}

QuestReward BattleReward() {
  constexpr int DROPS = 6;
  QuestReward reward = RewardWithAllStars();
  // The first item of the table is dropped six times. If the table is empty, there are no drops.
  if (const auto& items = OrEmpty(MasterData::Get()->mItem).GetAll(); !items.IsEmpty())
    reward.m_Drop.assign(DROPS, QuestRewardItem::CreateItem(items.At(0).first, 1));
  return reward;
}

// In the first battle of the first run the guest is a built-in one, and the server is not asked.
Step ChooseFirstGuest() {
  TemporaryData& run = *TemporaryData::Get();
  // Earlier guests are cleared before the new ones are requested; the callback then picks the last
  // of them, index 2 out of 3, or nobody if there are none.
  run.ResetSupportUser();
  co_await run.SetQuestSupporters(Tutorial::QUEST_1, [&run] {
    const auto& guests = run.m_SupportUserDict;
    if (!guests.IsEmpty()) run.ChoiceSupportUser(guests.At(guests.Count() - 1).first);
  });
}

}  // namespace

ENGINE_COMPONENT(DebugBattleResult);
ENGINE_COMPONENT(DebugConcertResult);

// --- What both have ---

Step ResultPreview::MainStep() {
  InitMain();
  co_await ServeCommands(m_MainExec, [this] { return Serve(); });
}

void ResultPreview::InitMain() {
  m_CharaList = OrEmpty(MasterData::Get()->mChara).Rows();
  // A step of 0 does not move the choice and only writes the first name on the label.
  SetChara(0);
  BindButton(m_Canvas, "Back", m_MainExec, MainExec::APPER);
  BindButton(m_UIObj, "CloseButton", m_MainExec, MainExec::CLOSE);
  BindButton(m_UIObj, "LoadButton", m_MainExec, MainExec::LOAD);
  m_UIObj->Need<UIOCommonButton>("CharaMinusButton")->SetOnClick([this] { SetChara(-1); });
  m_UIObj->Need<UIOCommonButton>("CharaPlusButton")->SetOnClick([this] { SetChara(1); });
  m_UIObj->Need<UIOCommonButton>("RankMinusButton")->SetOnClick([this] { SetRank(-1); });
  m_UIObj->Need<UIOCommonButton>("RankPlusButton")->SetOnClick([this] { SetRank(1); });
}

void ResultPreview::SetChara(int step) {
  if (m_CharaList.empty()) return;
  m_CharaIndex = WrappedIndex(m_CharaIndex, step, m_CharaList.size());
  m_UIObj->Need<Label>("NameText")->SetText(m_CharaList[m_CharaIndex]->name);
}

void ResultPreview::SetRank(int step) {
  constexpr std::array NAMES{"Rank C", "Rank B", "Rank A", "Rank S", "Rank SS", "Rank SSS"};
  // NAMES begins at rank C, so the rank is turned into an offset from C and back again. This
  // relies on the ranks being consecutive and in the order of the names: from C, one step up is
  // index 1, "Rank B".
  const int index = WrappedIndex(m_TotalRank - ScoreRank::C, step, NAMES.size());
  m_TotalRank = ScoreRank::C + index;
  m_UIObj->Need<Label>("RankText")->SetText(NAMES[index]);
}

Step ResultPreview::Serve() {
  // Any other command that gets here switches the panel on.
  if (m_MainExec == MainExec::LOAD) return ResultTestStep();
  m_UIObj->SetActive(true);
  return {};
}

Step ResultPreview::ResultTestStep() {
  constexpr float MESSAGE_TIME = 1;
  const int chara_id = m_CharaList.empty() ? 0 : m_CharaList[m_CharaIndex]->chara_id;
  const std::vector<int> cards = OrEmpty(MasterData::Get()->mCard).GetCardIdList(chara_id);
  // This return stands before the flag is raised, so it has no flag to lower.
  if (cards.empty()) co_return co_await ShowDialogFor(NoCardMessage(), MESSAGE_TIME);
  DebugFlag::On(DebugFlag::Type::RESULT_CHECK);
  // The MVP is a new HaveCard made from the character's first card, so the player need not own it.
  // RESULT_CHECK stays on until the result scene has finished.
  co_await ShowResult(std::make_shared<HaveCard>(cards.front(), 0, 1, 0));
  DebugFlag::Off(DebugFlag::Type::RESULT_CHECK);
}

// --- The two outcomes ---

Step DebugBattleResult::ShowResult(std::shared_ptr<HaveCard> MVPCard) {
  const Ref<BattleResult> result = CreateSubScene<BattleResult>();
  QuestScore score = BattleScore(m_TotalRank);
  QuestReward reward = BattleReward();
  result->SetInit(SelectQuest(Nodes().GetStageArea(FIRST_STAGE, 1, false)), score, reward);

  UserData& user = *UserData::Get();
  // The player's real step is remembered and set again once the result has been shown. In between,
  // the first battle's step must be in place before ChooseFirstGuest runs, as it is what makes the
  // guest a built-in one.
  const int tutorialStep = user.m_TutorialStep;
  user.SetTutorial(Tutorial::Step::BATTLE_1_1);
  co_await ChooseFirstGuest();
  result->SetMVP(std::move(MVPCard));
  co_await DriveSubScene(result);
  user.SetTutorial(tutorialStep);
}

Step DebugConcertResult::ShowResult(std::shared_ptr<HaveCard> MVPCard) {
  const Ref<ConcertResult> result = CreateSubScene<ConcertResult>();
  const ConcertScore score{STRENGTH, FULL_SHARE, FULL_SHARE, m_TotalRank};
  QuestReward reward = RewardWithAllStars();
  reward.m_Fan = 999;
  const auto areas = Nodes().GetStageAreaList(FIRST_STAGE, false);
  // The last area of the first stage is used. An empty list becomes a null area, for which
  // SelectQuest gives quest 0.
  result->SetInit(SelectQuest(areas.empty() ? nullptr : areas.back()), score, reward, std::move(MVPCard));
  co_await DriveSubScene(result);
}

}  // namespace game
