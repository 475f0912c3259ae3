// Where the player is on the way to: a banner of the home screen or a mission has been tapped, and the
// screens in between pass this on until the one that it means is there.
//
//   JumpData::MissionData(mission, slot);           // the mission window
//   JumpData::MissionFooterMenu()                   // the home screen: the tab that leads there
//   if (JumpData::MissionPoint() == MMission::Transition::SCOUT) ...
//   JumpData::ResetMission();                       // arrived
#pragma once

#include <string>

#include "game/mission/data/MMission.h"
#include "game/player/data/JumpStatus.h"

namespace game {

class JumpData {
 public:
  struct Mission {
    Row<MMission::One> Data;
    int transition = MMission::Transition::NONE;
    int slotID = -1;     // the card to open
    int FcusTabID = -1;  // where the mission window opens; a reset keeps it
    bool bJumpMenu = false;

    void Reset();
    bool IsValid() const { return transition != MMission::Transition::NONE; }
  };

  static constexpr int LUCKY_BAG = 19;  // to a bag just bought, whose item the text names

  int banner_jump_param = -1;  // the banner's kind of jump
  std::string banner_jump_param_str;
  Mission mission;

  static void CreateInstance();
  static JumpData* Get();  // null before that; everything below then answers that nothing waits

  static void bannerParamInit();
  static bool BannerCheck(int kind);
  static bool BannerMission();
  static bool BannerGotouchi();  // into the local quests

  static void ResetMission();
  // A screen that lies over the place it leads to is opened without it, and gives it back when it closes.
  static Mission PutAside();
  static void TakeUp(const Mission& jump);  // nothing for one that isn't valid
  static void MissionMenuJump(bool flag);   // back to the missions afterwards
  static bool IsMissionMenu();
  static void FocusTabID(int tab);
  static int FocusTabID();
  static void MissionData(const Row<MMission::One>& mission, int slot);
  static void MissionJump(int transition);
  static bool IsValidMission();
  static Row<MMission::One> MissionOne();
  static int MissionPoint();
  static int MissionSlotID();
  static bool IsValidMissionSlotID();
  static int MissionFooterMenu();  // a JumpStatus: the tab that the pending jump belongs to
};

}  // namespace game
