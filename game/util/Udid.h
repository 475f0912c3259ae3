// Who this device is, and whether its player needs a takeover code: since API level 26 the system tells each
// installation another id, so an account from before would not be found again.
#pragma once

#include <string>

namespace game::Udid {

struct DeviceConfigure {
  int FirstApiLevel = 0;  // of the first start
  bool HasTakeoverCode = false;
};

void Init();  // reads what the first start noted, or notes it now
std::string GetUdid();
bool NeedToIssueTakeoverCode();
bool IssuedTakeoverCode();  // to be called once the player has one; false when it could not be noted

}  // namespace game::Udid
