/*
 * Follows one mission through the static state of JumpData: its transition 38 selects the gacha
 * menu, and ResetMission clears the mission but leaves the tab.
 */
#include "game/player/JumpData.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(JumpDataTest, LeadsAMissionToItsTab) {
  JumpData::CreateInstance();
  EXPECT_FALSE(JumpData::IsValidMission());
  EXPECT_FALSE(JumpData::IsValidMissionSlotID());

  const auto missions = MMission::Create("id,transition\n5,38\n");
  JumpData::FocusTabID(2);
  JumpData::MissionMenuJump(true);
  JumpData::MissionData(missions->GetAll().At(0).second, 7);
  // A null mission changes nothing, so slot 7 stays instead of becoming 9.
  JumpData::MissionData(nullptr, 9);
  EXPECT_EQ(JumpData::MissionFooterMenu(), JumpStatus::JUMP_GACHA);
  EXPECT_EQ(JumpData::MissionSlotID(), 7);

  JumpData::ResetMission();
  EXPECT_EQ(JumpData::MissionFooterMenu(), JumpStatus::NONE);
  EXPECT_FALSE(JumpData::MissionOne() || JumpData::IsMissionMenu() || JumpData::IsValidMissionSlotID());
  EXPECT_EQ(JumpData::FocusTabID(), 2);
}

}  // namespace
}  // namespace game
