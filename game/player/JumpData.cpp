/*
 * Holds the one pending jump, from a banner or a mission, in a single object that the static
 * functions share. MissionData or MissionJump sets the destination, screens on the way read it,
 * and ResetMission ends it. Before CreateInstance the setters do nothing and the mission readers
 * mostly go through Read(), which offers an empty JumpData. Banner and mission state are cleared
 * separately.
 */
#include "game/player/JumpData.h"

#include <algorithm>
#include <memory>

namespace game {
namespace {

std::unique_ptr<JumpData> jumpData_;

// What stands for "nothing waits", before the game has made the real one.
const JumpData& Read() {
  static const JumpData NONE;
  return jumpData_ ? *jumpData_ : NONE;
}

}  // namespace

// A second call replaces the object: the pending jump is lost and pointers from an earlier Get()
// no longer hold.
void JumpData::CreateInstance() {
  jumpData_ = std::make_unique<JumpData>();
}
JumpData* JumpData::Get() {
  return jumpData_.get();
}

void JumpData::bannerParamInit() {
  if (!jumpData_) return;
  jumpData_->banner_jump_param = -1;
  jumpData_->banner_jump_param_str.clear();
}
bool JumpData::BannerCheck(int kind) {
  return jumpData_ && jumpData_->banner_jump_param == kind;
}
bool JumpData::BannerMission() {
  return BannerCheck(4);
}
bool JumpData::BannerGotouchi() {
  return std::ranges::any_of(std::initializer_list<int>{2, 3, 5, 6, 13, 14, 15}, BannerCheck);
}

// The new value is built, with the old FcusTabID, before it is assigned; the fields not named fall
// back to their defaults.
void JumpData::Mission::Reset() {
  *this = {.FcusTabID = FcusTabID};
}
void JumpData::ResetMission() {
  if (jumpData_) jumpData_->mission.Reset();
}
// The copy must be taken before the reset, which would otherwise empty it.
JumpData::Mission JumpData::PutAside() {
  Mission jump = Read().mission;
  ResetMission();
  return jump;
}
// Replaces the whole mission, so a tab focused since PutAside gives way to the one in the copy.
void JumpData::TakeUp(const Mission& jump) {
  if (jumpData_ && jump.IsValid()) jumpData_->mission = jump;
}
void JumpData::MissionMenuJump(bool flag) {
  if (jumpData_) jumpData_->mission.bJumpMenu = flag;
}
bool JumpData::IsMissionMenu() {
  return Read().mission.bJumpMenu;
}
void JumpData::FocusTabID(int tab) {
  if (jumpData_) jumpData_->mission.FcusTabID = tab;
}
int JumpData::FocusTabID() {
  return jumpData_ ? jumpData_->mission.FcusTabID : 0;
}
// An empty row leaves the earlier jump in place. The transition is copied out of the row, so
// MissionJump can later change the destination while Data stays the same.
void JumpData::MissionData(const Row<MMission::One>& mission, int slot) {
  if (!jumpData_ || !mission) return;
  jumpData_->mission.Data = mission;
  jumpData_->mission.transition = mission->transition;
  jumpData_->mission.slotID = slot;
}
void JumpData::MissionJump(int transition) {
  if (jumpData_) jumpData_->mission.transition = transition;
}
bool JumpData::IsValidMission() {
  return Read().mission.IsValid();
}
Row<MMission::One> JumpData::MissionOne() {
  return Read().mission.Data;
}
int JumpData::MissionPoint() {
  return Read().mission.transition;
}
int JumpData::MissionSlotID() {
  return Read().mission.slotID;
}
// Both 0 and the default -1 mean that no card is to be opened.
bool JumpData::IsValidMissionSlotID() {
  return MissionSlotID() > 0;
}

// Looks at the transition alone: SCOUT_SLOT gives JUMP_GACHA whatever the slot is. NONE comes back
// when nothing waits and also for a transition without a case, so a new one needs its place here
// before the home screen can lead to it.
int JumpData::MissionFooterMenu() {
  using To = MMission::Transition;
  switch (MissionPoint()) {
    case To::HOME:
      return JumpStatus::JUMP_MYPAGE;
    case To::STORY:
    case To::CHARA_STORY:
    case To::CARD_STORY_CARD:
      return JumpStatus::JUMP_STORY;
    case To::MEMBER:
    case To::PRACTICE:
    case To::SKIL_ROAD:
    case To::GIFT_CARD:
    case To::SKILL_ROAD_CARD:
    case To::BLOOMING_CARD:
    case To::PRACTICE_CARD:
    case To::BLOOMING:
      return JumpStatus::JUMP_CARD;
    case To::SCOUT:
    case To::SCOUT_SLOT:
      return JumpStatus::JUMP_GACHA;
    case To::MENU:
    case To::FRIEND:
    case To::FRIEND_TAB:
      return JumpStatus::JUMP_MENU;
    case To::MAIN_QUEST:
    case To::LOCAL_QUEST:
    case To::EXCHANGE:
    case To::EVENT:
    case To::MAIN_QUEST_NORMAL:
    case To::MAIN_QUEST_HARD:
    case To::PICUP_LOCAL_QUEST:
    case To::WALK:
    case To::EVENT_NORMAL:
    case To::EVENT_HARD:
    case To::CHAPTER_CHANGE:
    case To::LOCAL_QUEST_YOKOHAMA:
    case To::LOCAL_QUEST_MITO:
    case To::LOCAL_QUEST_TOKYO:
    case To::LOCAL_QUEST_HAMAMATSU:
    case To::LOCAL_QUEST_MIYAZAKI:
    case To::LOCAL_QUEST_OKINAWA:
    case To::LOCAL_QUEST_KYOTO:
    case To::LOCAL_QUEST_SAPPORO:
    case To::LOCAL_QUEST_LEGEND:
    case To::LOCAL_QUEST_KANAZAWA:
    case To::BINGO_TOP:
    case To::BINGO_ROULETTE:
      return JumpStatus::JUMP_QUEST;
    default:
      return JumpStatus::NONE;
  }
}

}  // namespace game
