// The publisher's auth center. It finds out who a player is, by an account kept elsewhere or by a code sent
// to a telephone, and gives a token that the game's calls believe:
//
//   POST /api/WebApiAuth          the token of an outside service, or the name of a test account
//   POST /api/AuthPhoneNumber     sends a code, which here is always 1234
//   POST /api/AuthSMSVerifyCode   the code
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "sample/server/Json.h"

namespace sample {

class AuthCenter {
 public:
  static constexpr char SMS_CODE[] = "1234";
  static constexpr int PHONE = 103;  // a kind of sign-in

  // Somebody at an outside service. Of the account only a digest is kept.
  struct Identity {
    int way = 0;
    std::string account;
  };

  int sms_cooldown = 0;  // a tester's wish: seconds for which a second code for the same telephone is refused

  // None for an operation that does not exist.
  std::optional<std::string> Answer(const std::string& operation, const std::string& body, std::int64_t time);
  std::optional<Identity> Find(const std::string& token, std::int64_t time) const;

 private:
  struct Pass {
    Identity identity;
    std::int64_t until = 0;
  };
  struct Message {
    std::string number;
    int failures = 0;
    std::int64_t until = 0;
  };

  Json SignIn(const Json& request, std::int64_t time);
  Json SendCode(const Json& request, std::int64_t time);
  Json CheckCode(const Json& request, std::int64_t time);
  std::string Admit(int way, const std::string& account, std::int64_t time);

  std::map<std::string, Pass> m_Passes;       // by token
  std::map<std::string, Message> m_Messages;  // by the token that goes with the code
};

}  // namespace sample
