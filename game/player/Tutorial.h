// The first run: its steps, what it shows, and the seals that keep features closed until the player, the
// server's data or the date have come far enough. Seals are worked out at each call, so a feature opens while
// the game runs.
#pragma once

#include <span>
#include <string>

#include "engine/base/Callable.h"
#include "game/util/ConstData.h"
#include "game/util/Kinds.h"

namespace game::Tutorial {

// How far the player has come, and which main stages are cleared. Until they are set a player stands at the
// first step.
void SetPlayer(Callable<int()> step, Callable<bool(int stage_id)> is_clear_stage);

// --- Steps ---

namespace Step {
// The list file holds STEP(name, number) entries, and what an entry becomes depends on the macro
// in force: a constant here, a row of the table in Tutorial.cpp. A step added to the list thus
// reaches both. The #undef lets the next user define STEP in its own way.
#define STEP(name, number) inline constexpr int name = number;
#include "game/player/TutorialSteps.inc"
#undef STEP
}  // namespace Step

// The name is the identifier spelled out by the macro's #name, a string literal, so the pointer
// stays valid and nobody has to free it.
struct NamedStep {
  const char* name;
  int step;
};
std::span<const NamedStep> Steps();  // in rising order
// The given step need not be in the list: if 10 and 20 are neighbours, both 10 and 15 lead to 20.
// From the last entry on the answer is Step::END.
int NextStep(int step);              // the first one above; END has none

namespace OneTimeStep {
inline constexpr int START = 0, END = 10000;
}
namespace SkipType {
inline constexpr int SKIP_A = 1, SKIP_B = 2;
}

// --- Channels: each guide keeps its progress in its own ---

inline constexpr int CHANNEL_MAIN = 1, CHANNEL_MAP2_CLEAR = 2, GIFT = 3, INFO = 4, MISSION = 5, SETTING = 6,
                     PRACTICE = 7, BLOOMING = 8, MEMBER = 9, PROFILE = 10, FREE_PRACTICE = 11, STORY_TOP = 12,
                     MAIN_STORY = 13, CHARA_STORY = 14, CARD_STORY = 15, EXTRA = 16, GOTOCHE_QUEST = 17,
                     WALK = 18, SHOP_TOP = 19, RECOMMENDATION = 20, SPECIAL = 21, ITEM = 22,
                     MONTHLY_PASS = 23, MENU = 24, AUTO_BLOOMING = 25, MEMBER_LIST = 26, TRADE_SHOP = 27,
                     PLAYER_PROFILE = 28, FRIEND = 29, SELECT_GACHA = 30, QUEST_SELECT = 31, REVIEWER = 32,
                     QUEST_LOSE = 33, TRAILER = 34, REVIEW_GUIDE = 35, EVENT_REVIEWER = 36, STORY_BRANCH = 37,
                     ACHIEVEMENT = 38, BINGO_EVENT_TOP = 39, BINGO_ROULETTE = 40, MOVED_ACHIEVEMENT = 41,
                     ITEM_GACHA = 42, DUET_EVENT = 43;
// Lifts the channels of events above the fixed ones, which end at 43: event 12 gets 100012. A new
// fixed channel has to stay below this offset, or it could meet an event's.
inline constexpr int EVENT_OFFSET = 100000;
constexpr int EVENT(int event_id) {
  return event_id + EVENT_OFFSET;
}

// --- What the first run plays with ---

inline constexpr int QUEST_1 = 1, QUEST_2 = 2, QUEST_3 = 3, QUEST_4 = 4, QUEST_5 = 5, QUEST_6 = 6,
                     QUEST_7 = 8, QUEST_8 = 10, QUEST_9 = 12, QUEST_10 = 15, QUEST_11 = 16, QUEST_101 = 101;
inline constexpr int GACHA_1_CARD = 20000, GACHA_1_CARD_SLOT = 3, GACHA_1_CARD_VOICE = 267;
// The numbers skip 3203, so the third cannot be got by counting on from the second.
inline constexpr int PUSH_GIFT_ITEM_1 = 3201, PUSH_GIFT_ITEM_2 = 3202, PUSH_GIFT_ITEM_3 = 3204;
inline constexpr char PUSH_GIFT_COMMENT[] = "新手教學關卡通關獎勵";
inline constexpr int TUTORIAL_GIFT_CARD = 30000, TUTORIAL_101_CARD = 30000;
// Equal to GACHA_1_CARD but written out on its own, so a change to one does not carry over to the
// other.
inline constexpr int SKILL_ROAD_TUTORIAL_TARGET_CARD_ID = 20000;

// A plain aggregate: what a braced list leaves out takes the default beside its field. The
// constants below give type and id by position, so those two fields must stay first; the rest of
// each is empty arguments, no fades and m_IsReplayBgm set.
struct Story {
  int m_StoryType = StoryType::MAIN;
  int m_StoryID = 0;
  std::string m_Arg1 = {};
  std::string m_Arg2 = {};
  bool m_IsFadeOutAtStart = false;
  bool m_IsFadeInAtEnd = false;
  bool m_IsReplayBgm = true;

  // Only declared here, because Story is not a complete type before its closing brace. The
  // definitions below are inline, so the files that include this header share the same objects.
  static const Story MAIN_1_1, MAIN_1_2, MAIN_1_3, MAIN_1_4_1, MAIN_1_4_2, MAIN_1_4_3, MAIN_1_5_1, MAIN_1_5_2,
      MAIN_1_6, MAIN_1_7, MAIN_1_8, MAIN_1_9, MAIN_1_10_1, MAIN_1_10_2, MAIN_1_11, MAIN_1_12, MAIN_1_13,
      MAIN_1_14, MAIN_2_1, MAIN_2_2;
};
inline const Story Story::MAIN_1_1{StoryType::MAIN, 0};
inline const Story Story::MAIN_1_2{StoryType::MAIN, 1000};
inline const Story Story::MAIN_1_3{StoryType::MAIN, 2000};
inline const Story Story::MAIN_1_4_1{StoryType::MAIN, 3000};
inline const Story Story::MAIN_1_4_2{StoryType::MAIN, 3001};
inline const Story Story::MAIN_1_4_3{StoryType::MAIN, 3002};
// The suffix does not give the id: MAIN_1_5_1 is 4001 and MAIN_1_5_2 is 4000, while MAIN_1_10_2 is
// 9002. Use the constants and do not work ids out from their names.
inline const Story Story::MAIN_1_5_1{StoryType::MAIN, 4001};
inline const Story Story::MAIN_1_5_2{StoryType::MAIN, 4000};
inline const Story Story::MAIN_1_6{StoryType::MAIN, 5000};
inline const Story Story::MAIN_1_7{StoryType::MAIN, 6000};
inline const Story Story::MAIN_1_8{StoryType::MAIN, 7000};
inline const Story Story::MAIN_1_9{StoryType::MAIN, 8000};
inline const Story Story::MAIN_1_10_1{StoryType::MAIN, 9000};
inline const Story Story::MAIN_1_10_2{StoryType::MAIN, 9002};
inline const Story Story::MAIN_1_11{StoryType::MAIN, 10000};
inline const Story Story::MAIN_1_12{StoryType::MAIN, 11000};
inline const Story Story::MAIN_1_13{StoryType::MAIN, 12000};
inline const Story Story::MAIN_1_14{StoryType::MAIN, 13000};
inline const Story Story::MAIN_2_1{StoryType::MAIN, 100000};
inline const Story Story::MAIN_2_2{StoryType::MAIN, 101000};

// Pages of the how-to-play window.
namespace HowTo {
// Names may share a page: SHOP_TOP, ITEM and MONTHLY_PASS are all 620000, so a number does not
// lead back to one name, and a switch cannot have a case for each of the three.
inline constexpr int START_HOME = 2000, QUEST_SELECT = 2100, QUEST_TOP_1 = 2200, QUEST_DETAIL_1 = 10120,
                     BATTLE_1_1 = 10310, BATTLE_1_2 = 10400, BATTLE_2_1 = 20310, BATTLE_2_3 = 20540,
                     BATTLE_3_1 = 30310, BATTLE_3_3 = 30510, RESULT_3_2 = 30710, PRACTICE_SELECT = 40350,
                     RELEASE_TRANSITION = 40610, MISSION_1 = 40700, MISSION_2 = 500000,
                     QUEST_DETAIL_4 = 50000, BATTLE_4_1 = 50210, RESULT_4_3 = 50310, WALK = 50410,
                     FORMATION_5 = 60100, BATTLE_5_1 = 60200, QUEST_DETAIL_6 = 70020, BATTLE_6_1 = 70210,
                     BATTLE_6_2 = 70120, BATTLE_7_1 = 80000, PRE_CONCERT = 120000, CONCERT_START_1 = 120150,
                     CONCERT_START_2 = 120210, CONCERT_CLEAR_1 = 120300, CONCERT_CLEAR_2 = 120410,
                     FORMATION_101 = 130020, BATTLE_101_1 = 130110, SKILL_ROAD_SUMMARY = 140340,
                     OPEN_LOCAL_QUEST = 140510, BLOOMING = 530000, MEMBER = 510000, MEMBER_LIST = 540000,
                     FREE_PRACTICE = 550000, STORY_TOP = 560000, MAIN_STORY = 570000, CHARA_STORY = 580000,
                     CARD_STORY = 590000, TRADE_SHOP = 600000, SELECT_GACHA = 610000, SHOP_TOP = 620000,
                     ITEM = 620000, MONTHLY_PASS = 620000, MENU = 630000, PLAYER_PROFILE = 640000,
                     FRIEND = 650000, REVIEWER = 660000, EVENT_REVIEWER = 660010, BATTLE_LOSE = 670000,
                     STORY_BRANCH = 10020000, ACHIEVEMENT = 1003000;
// A function among constants, because its page is read from the master data when asked; it cannot
// serve as a case label.
int ITEM_GACHA();
}  // namespace HowTo

// Words of the guide.
namespace FacialMessage {
// The numbers have gaps and do not follow the names: QUEST_DETAIL_1_2 is 1011 and QUEST_DETAIL_1_3
// is 1013, and BATTLE_6_1 at 7020 lies above BATTLE_6_2_1 at 7010. Adding one does not lead to the
// next message.
inline constexpr int START_HOME = 201, QUEST_TOP_1 = 1000, QUEST_DETAIL_1_1 = 1010, QUEST_DETAIL_1_2 = 1011,
                     QUEST_DETAIL_1_3 = 1013, QUEST_DETAIL_1_4 = 1014, FORMATION_1_1 = 1020,
                     FORMATION_1_2 = 1021, FORMATION_1_3 = 1022, FORMATION_1_4 = 1023, FORMATION_1_5 = 1024,
                     FORMATION_1_6 = 1025, BATTLE_1_1_1 = 1030, BATTLE_1_1_2 = 1032, BATTLE_1_1_3 = 1033,
                     BATTLE_1_2_1 = 1040, BATTLE_1_2_2 = 1041, BATTLE_1_2_3 = 1042, BATTLE_1_3_1 = 1050,
                     BATTLE_1_3_2 = 1052, BATTLE_1_3_3 = 1053, RESULT_1_1 = 1060, RESULT_1_2 = 1061,
                     QUEST_TOP_2 = 2000, QUEST_FORMATION_2 = 2011, BATTLE_2_1_1 = 2030, BATTLE_2_1_2 = 2032,
                     BATTLE_2_2 = 2040, BATTLE_2_3_1 = 2050, BATTLE_2_3_2 = 2052, BATTLE_2_3_3 = 2053,
                     BATTLE_2_3_4 = 2054, BATTLE_2_3_5 = 2055, RESULT_2_1 = 2060, RESULT_2_2 = 2070,
                     QUEST_TOP_3 = 3000, BATTLE_3_1 = 3030, BATTLE_3_2 = 3040, BATTLE_3_3 = 3050,
                     RESULT_3_1 = 3060, RESULT_3_2 = 3070, QUEST_TOP_4 = 4000, PRACTICE_CARD_SELECT = 4020,
                     PRACTICE_SELECT_1 = 4030, PRACTICE_SELECT_2 = 4031, PRACTICE_SELECT_4 = 4034,
                     PRE_GACHA_1 = 4040, PRE_GACHA_2 = 4041, RELEASE_TRANSITION = 4060, MISSION = 4070,
                     QUEST_DETAIL_4 = 5001, FORMATION_4_1 = 5011, FORMATION_4_2 = 5012, FORMATION_4_3 = 5013,
                     FORMATION_4_4 = 5015, BATTLE_4_1 = 5020, RESULT_4_3 = 5030, RESULT_4_4 = 5031,
                     WALK = 5040, QUEST_DETAIL_6_1 = 7000, QUEST_DETAIL_6_2 = 7001, BATTLE_6_1 = 7020,
                     BATTLE_6_2_1 = 7010, BATTLE_6_2_2 = 7011, PRE_GIFT = 12001, CONCERT_1 = 12010,
                     CONCERT_2 = 12011, CONCERT_3 = 12013, CONCERT_4 = 12014, CONCERT_5 = 12016,
                     CONCERT_6 = 12020, CONCERT_7 = 12022, CONCERT_CLEAR = 12040, FORMATION_101_1 = 13000,
                     FORMATION_101_2 = 13001, BATTLE_101_1_1 = 13010, BATTLE_101_1_2 = 13011,
                     BATTLE_101_1_3 = 13012, BATTLE_101_1_4 = 13014, BATTLE_101_2 = 13020,
                     PRE_SKILL_ROAD = 14000, SKILL_ROAD_SEL_CARD = 14020, SKILL_ROAD_OVERVIEW = 14030,
                     SKILL_ROAD_SEL_PANEL = 14031, SKILL_ROAD_SEL_OPEN = 14032, SKILL_ROAD_GOTO_QUEST = 14035,
                     OPEN_LOCAL_QUEST = 14050;
}  // namespace FacialMessage

// --- Seals: true while the feature is closed ---

bool IsBefore(int step);  // the player
// The version given is the first that has the feature: with a ServerVersion of 11310,
// IsOlder(11310) is false and IsOlder(11400) is true.
inline bool IsOlder(int version) {
  return ConstData::ServerVersion < version;
}

// clang-format off
inline bool SealMF() { return IsBefore(505); }
// Shares its step with SealMF, so the two open together. The bound itself is already open: sealed
// at step 504, free at 505.
inline bool SealBoss() { return IsBefore(505); }
inline bool SealBattleAttract() { return IsBefore(613); }
inline bool SealTransitionCard() { return IsBefore(901); }
// Despite the missing word in its name this is a seal like its neighbours: true means still
// closed.
inline bool PracticeCard() { return IsBefore(926); }
inline bool SealTransitionGacha() { return IsBefore(991); }
inline bool SealBattleSkill() { return IsBefore(1020); }
// SealCardDetail asks this too, so moving the bound also moves the moment when card details open.
inline bool SealTransition() { return IsBefore(1021); }
inline bool SealLoginBonus() { return IsBefore(1021); }
inline bool SealRetry() { return IsBefore(1051); }
inline bool SealWalk() { return IsBefore(1100); }
inline bool SealCardExchange() { return IsBefore(1210); }
inline bool SealSkipTicket() { return IsBefore(1300); }
inline bool SealSkillRoad() { return IsBefore(1620); }
inline bool SealLocalQuest() { return IsBefore(1640); }
inline bool SealLinkSkill() { return IsBefore(2001); }
// From here to SealMultipleAchievement the bound is a ServerVersion, not a step, so the player's
// progress has no say.
inline bool SealBingoEvent() { return IsOlder(10910); }
inline bool SealAchievement() { return IsOlder(10910); }
inline bool SealBossLv() { return IsOlder(11000); }
inline bool SealTotalPointEvent() { return IsOlder(11000); }
inline bool SealTradeAvatar() { return IsOlder(11000); }
inline bool SealNonplayerAvatar() { return IsOlder(11100); }
inline bool SealGachaOmake() { return IsOlder(11100); }
inline bool SealMusicPurchase() { return IsOlder(11100); }
inline bool SealPassiveExpUp() { return IsOlder(11100); }
inline bool SealBloomConcertBonus() { return IsOlder(11200); }
inline bool SealLPRecovery() { return IsOlder(11200); }
inline bool SealUseItemOpenStory() { return IsOlder(11300); }
inline bool SealTutorialSkip() { return IsOlder(11310); }
inline bool SealTimeUnlockTrustItem() { return IsOlder(11400); }
inline bool SealSkillSortFilter() { return IsOlder(11400); }
inline bool SealSubscriptionVersion() { return IsOlder(11410); }
inline bool SealBoxGachaEvent() { return IsOlder(11600); }
inline bool SealGachaTrade() { return IsOlder(11600); }
inline bool SealSeasonRanking() { return IsOlder(11600); }
inline bool SealResetUserData() { return IsOlder(11600); }
inline bool SealGachaMax() { return IsOlder(11700); }
inline bool SealDeleteAccount() { return IsOlder(11700); }
inline bool SealBigBannerCounter() { return IsOlder(11900); }
inline bool SealCampaignQuestLink() { return IsOlder(11900); }
inline bool SealEventStorySVTab() { return IsOlder(12000); }
inline bool SealTradeMypageBg() { return IsOlder(12100); }
inline bool SealCheckSuspicion() { return IsOlder(12300); }
inline bool SealSupressNightNotify() { return IsOlder(12300); }
inline bool SealItemGacha() { return IsOlder(12300); }
inline bool SealCampaignBonus() { return IsOlder(12300); }
inline bool SealDualRevivalEvent() { return IsOlder(12400); }
inline bool SealDuetEvent() { return IsOlder(12400); }
inline bool SealSaveReviewDate() { return IsOlder(12400); }
inline bool SealNewStoreReview() { return IsOlder(12500); }
inline bool SealFreePracticeByVersion() { return IsOlder(12500); }
inline bool SealPosterByVersion() { return IsOlder(12500); }
inline bool SealFreePracticeCampaign() { return IsOlder(12600); }
inline bool SealMultipleAchievement() { return IsOlder(12600); }
// clang-format on

bool SealCardDetail();  // also during the lesson about the skill road
// Bound to another seal instead of a number of its own: a new version there moves this one as
// well.
inline bool SealFriendSupportPerf() {
  return SealMultipleAchievement();
}
// Also closed when no release date is known.
bool SealFreePracticeByDate();
bool SealPosterByDate();
// Both halves have to be open: a ServerVersion of 12500 is not enough while the release date lies
// ahead. The date is looked up only once the version has passed.
inline bool SealFreePractice() {
  return SealFreePracticeByVersion() || SealFreePracticeByDate();
}
// Version and release date are the same as for free practice, so the two open together; separate
// functions allow either to be moved alone.
inline bool SealPoster() {
  return SealPosterByVersion() || SealPosterByDate();
}
// Goes by main stage 1 being cleared, asked through the callback from SetPlayer; SealHard does the
// same with stage 3.
bool SealEvent();
bool SealHard();
// Closed for everyone, whatever the step, version or date.
inline bool SealAssistCard() {
  return true;
}

}  // namespace game::Tutorial
