/*
 * Tracks how far the player has come in each guide. A guide listed in GUIDES has its own member,
 * and the steps of other channels go into the map m_OneTimeOtherSteps, so LoadTutorialStepDB can
 * store channels it has no member for. The main tutorial moves along the order given by
 * Tutorial::NextStep, while one-time guides know just two stages, START and END. Advancing a guide
 * here changes only memory.
 */
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {
namespace {

// The guides whose progress has a place of its own.
constexpr std::pair<int, int UserData::*> GUIDES[] = {
    {Tutorial::CHANNEL_MAIN, &UserData::m_TutorialStep},
    {Tutorial::CHANNEL_MAP2_CLEAR, &UserData::m_Map2ClearStep},
    {Tutorial::SETTING, &UserData::m_OneTimeSettingStepStep},
    {Tutorial::PRACTICE, &UserData::m_OneTimePracticeStepStep},
    {Tutorial::BLOOMING, &UserData::m_OneTimeBloomingStepStep},
    {Tutorial::MEMBER, &UserData::m_OneTimeMemberStepStep},
    {Tutorial::FREE_PRACTICE, &UserData::m_OneTimeFreePracticeStepStep},
    {Tutorial::STORY_TOP, &UserData::m_OneTimeStoryTopStepStep},
    {Tutorial::MAIN_STORY, &UserData::m_OneTimeStoryMainStepStep},
    {Tutorial::CHARA_STORY, &UserData::m_OneTimeStoryCharaStepStep},
    {Tutorial::CARD_STORY, &UserData::m_OneTimeStoryCardStepStep},
    {Tutorial::SHOP_TOP, &UserData::m_OneTimeShopTopStep},
    {Tutorial::MONTHLY_PASS, &UserData::m_OneTimeShopMonthly},
    {Tutorial::MENU, &UserData::m_OneTimeMenuStepStep},
    {Tutorial::AUTO_BLOOMING, &UserData::m_OneTimeAutoBloomingGachaStep},
    {Tutorial::MEMBER_LIST, &UserData::m_OneTimeMemberListStep},
    {Tutorial::TRADE_SHOP, &UserData::m_OneTimeTradeShopStep},
    {Tutorial::PLAYER_PROFILE, &UserData::m_OneTimePlayerProfileStep},
    {Tutorial::FRIEND, &UserData::m_OneTimeFriendStep},
    {Tutorial::SELECT_GACHA, &UserData::m_OneTimeSelectGachaStep},
    {Tutorial::QUEST_SELECT, &UserData::m_OneTimeQuestSelectStep},
    {Tutorial::REVIEWER, &UserData::m_OneTimeReviewerStep},
    {Tutorial::QUEST_LOSE, &UserData::m_OneTimeQuestLoseStep},
    {Tutorial::TRAILER, &UserData::m_OneTimeTrailerStep},
    {Tutorial::REVIEW_GUIDE, &UserData::m_OneTimeReviewGuideStep},
    {Tutorial::EVENT_REVIEWER, &UserData::m_OneTimeEventReviewerStep},
    {Tutorial::STORY_BRANCH, &UserData::m_OneTimeStoryBranchStep},
    {Tutorial::ACHIEVEMENT, &UserData::m_OneTimeAchievementStep},
    {Tutorial::BINGO_EVENT_TOP, &UserData::m_OneTimeBingoEventTopStep},
    {Tutorial::BINGO_ROULETTE, &UserData::m_OneTimeBingoRouletteStep},
    {Tutorial::MOVED_ACHIEVEMENT, &UserData::m_OneTimeMovedBDAchievement},
    {Tutorial::ITEM_GACHA, &UserData::m_OneTimeItemGachaStep},
    {Tutorial::DUET_EVENT, &UserData::m_OneTimeDuetEventStep},
};

// These stay shown, even when a reply does not tell of them.
constexpr int LASTING[] = {Tutorial::REVIEWER, Tutorial::EVENT_REVIEWER, Tutorial::QUEST_LOSE};

}  // namespace

void UserData::LoadTutorialStepDB(const JSON2Object& json) {
  // Clears first, so that guides the reply does not mention fall back to 0 instead of keeping an
  // old step.
  ResetTutorialStep();
  for (const JSON2Object& one : ReadObjects(json, "tutsteps")) {
    const int channel = one.getInt("chn"), step = one.getInt("step");
    // Searches by the first half of each pair, the channel, to find the member that belongs to it.
    const auto guide = std::ranges::find(GUIDES, channel, &std::pair<int, int UserData::*>::first);
    if (guide == std::end(GUIDES)) {
      SetOtherOneTimeSteps(channel, step);
    } else {
      // The second half of the pair is a pointer to a member, so this writes to the very field
      // that GUIDES names for the channel.
      this->*guide->second = step;
    }
  }
}

void UserData::ResetTutorialStep() {
  for (const auto& [channel, progress] : GUIDES) {
    // A new entry in GUIDES is reset here without further work, unless it is also put into
    // LASTING.
    if (std::ranges::count(LASTING, channel) == 0) this->*progress = 0;
  }
  // The other channels have no lasting ones among them, so their steps all go.
  m_OneTimeOtherSteps.Clear();
}

void UserData::SetTutorial(int step) {
  m_TutorialStep = step;
}

void UserData::LoadTutorialMainStepDB(const JSON2Object& json) {
  // A reply about another channel is reported and leaves m_TutorialStep as it was.
  if (json.getInt("tutchn") != Tutorial::CHANNEL_MAIN) return Util::Err("Unexpected Tutorial Channel.");
  m_TutorialStep = json.getInt("tutstep");
}

// Only tells the next step; TutorialNext is the one that takes it.
int UserData::CheckTutorialNext() const {
  return Tutorial::NextStep(m_TutorialStep);
}
void UserData::TutorialNext() {
  m_TutorialStep = CheckTutorialNext();
}

// Moves a one-time guide on by one stage and changes the caller's variable, despite its name. A
// step below START becomes START, START becomes END, and END stays.
int UserData::CheckOneTimeTutorialNext(int& step) {
  if (step < Tutorial::OneTimeStep::START) return step = Tutorial::OneTimeStep::START;
  if (step < Tutorial::OneTimeStep::END) step = Tutorial::OneTimeStep::END;
  // A step beyond END is not lowered: the variable keeps its value although END is returned, so
  // the two can differ.
  return Tutorial::OneTimeStep::END;
}

// Sees only the map. For a channel listed in GUIDES the step stands in its own member and is not
// found here.
int UserData::GetOtherOneTimeSteps(int channel) const {
  return m_OneTimeOtherSteps.Get(channel);
}
void UserData::SetOtherOneTimeSteps(int channel, int step) {
  m_OneTimeOtherSteps.Set(channel, step);
}
int UserData::StepOtherOneTimeTutorialNext(int channel) {
  // Works on a copy, so the advanced step must be stored again below. The stored step is returned,
  // not the result of CheckOneTimeTutorialNext.
  int step = GetOtherOneTimeSteps(channel);
  CheckOneTimeTutorialNext(step);
  SetOtherOneTimeSteps(channel, step);
  return step;
}

}  // namespace game
