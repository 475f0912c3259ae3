// Kinds of sign-in with an account from outside the game.
#pragma once

#include <cstdint>

namespace game {

enum class LoginWay : std::uint8_t {
  Facebook = 2,
  InstantPlay = 3,
  Google = 6,
  Apple = 10,
  Own = 11,
  AuthCenter = 12,
  Line = 31,
  PhoneNumber = 103,
  PhoneWebApiNumber = 104,
  TestAccount = 254,
  None = 255,
};
const char* NameOf(LoginWay way);

}  // namespace game
