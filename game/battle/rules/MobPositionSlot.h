// The places before the stage: three bent rows, shared out among a middle, a left and a right group so that
// the audience grows evenly. The best places of each group are taken first.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/base/Geometry.h"

namespace game {

struct MobPosition {
  int m_MFLevel = 0;  // 1 is taken first
  engine::Vec3 m_Position{0};
};

class MobPositionSlot {
 public:
  static constexpr int GROUPS = 3, LEVELS = 3;
  static constexpr float FARTHEST = 6.2f;  // from the middle that anybody stands

  void ResetPhase1();                                  // all are free again, each a little off its line
  std::optional<MobPosition> NextPosition(int group);  // none when the group is full

 private:
  std::array<std::array<std::vector<MobPosition>, LEVELS>, GROUPS> m_Slot;
};

}  // namespace game
