// Signs the player in with a telephone number: a code is sent to it, and the player types that. Afterwards
// the auth center's token is with the game server's client, unless IsPhoneSignInFailOrCancel tells otherwise.
#pragma once

#include <memory>
#include <string>

#include "engine/base/Living.h"
#include "engine/base/Step.h"
#include "game/publisher/AuthRecords.h"

namespace game {

class AccountScreen;

struct PhoneConnect {
  using Screen = engine::Ref<AccountScreen>;
  enum class SendPhoneNumberResult {
    NotComplete = 0,
    Success = 1,
    ClientError = 2,
    ServerError = 3,
    HttpError = 4
  };
  enum class SendVerifyCodeResult { NotComplete = 0, Success = 1, ServerError = 2, HttpError = 3 };

  static inline bool IsPhoneSignInFailOrCancel = true;

  static engine::Step PhoneNumberSiginIn(Screen screen);
  static bool CheckInternationalCode(const std::string& number);
  static bool isNumeric(const std::string& text);
  static std::string GetErrorDialogue(AuthPhoneResult result);
  static engine::Step ErrorDlg(std::string text, Screen screen);

 private:
  struct Run;
  static engine::Step EnterCode(std::shared_ptr<Run> run, Screen screen);
  static void SendPhoneNumber(std::shared_ptr<Run> run, const std::string& number);
  static void SendVerifyCode(std::shared_ptr<Run> run, const std::string& code);
};

}  // namespace game
