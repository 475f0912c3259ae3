// Costumes that the player owns, or that a campaign lends to everybody.
#pragma once

#include <cstdint>

namespace game::records {

// Of the heroine.
struct PlayerAvatar {
  bool m_IsNew = false;
  bool m_IsTemp = false;  // lent

  void SetTemp(bool flag) { m_IsTemp = flag; }
  void TryingOn() { m_IsNew = false; }
  void TryingOff() { m_IsNew = true; }
};

// Of another character.
struct NonPlayerAvatar : PlayerAvatar {
  int m_AvatarID = 0;
  std::int64_t m_Implementation = 0;  // its release in seconds, by which the closet is ordered

  NonPlayerAvatar(int avatar_id, bool is_new, bool is_temp, std::int64_t implementation)
      : PlayerAvatar{is_new, is_temp}, m_AvatarID(avatar_id), m_Implementation(implementation) {}
};

}  // namespace game::records
