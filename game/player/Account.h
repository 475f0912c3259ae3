// Who the player is, on this device: written when an account is made or taken over, read at the start.
#pragma once

#include <string_view>

namespace game {

// Keeps the identity that the player's state holds. False when it could not be written: the old account, if
// any, is still the one on the device, and the player must not go on as if the new one were safe.
bool SaveAccount();

// Hands the identity to the player's state. False when the device has no account, or none that can be read.
bool LoadAccount();
bool LoadAccount(std::string_view file);  // from another file beside the account's own

}  // namespace game
