/*
 * Signs a player in by phone: it asks for the number, requests a code by SMS, asks for that code
 * and stores the token it earns. The dialogs' callbacks and the web replies write to one shared
 * Run, and the coroutine waits with Until for its results to leave NotComplete. A wrong code
 * brings the second dialog back, while other failures end in an error dialog.
 * IsPhoneSignInFailOrCancel carries the outcome to the caller.
 */
#include "game/publisher/PhoneConnect.h"

#include "game/frame/Root.h"
#include "game/master/StrTable.h"
#include "game/publisher/JsonHelper.h"
#include "game/publisher/Loggers.h"
#include "game/publisher/WebClientHelper.h"
#include "game/server/DBConnect.h"
#include "game/title/AccountScreen.h"

namespace game {

using publisher::HttpResult;
using publisher::ShareLogger;

namespace {

constexpr char INVALID_PHONE_NUMBER[] = "錯誤的電話號碼，請以國際碼格式輸入";
constexpr char HTTP_ABNORMAL[] = "HTTP異常";
constexpr char CODE_HEADING[] = "簡訊驗證", CODE_PLACEHOLDER[] = "輸入簡訊驗證碼";

// Outlives a sign-in: a code that was sent a short time ago still belongs to it.
std::string smsToken;

// What the service answered, or nothing, after a log line, when there is no sound answer.
template <class Response>
std::optional<Response> ReadReply(HttpResult result, const std::string& text) {
  // The replies to both requests pass through here, so the effect their senders switched on ends
  // with success and failure alike.
  Root::Get()->SetConnectingEffect(false);
  const auto& logger = ShareLogger::Instance();
  logger->Info("Status : {0}", NameOf(result));
  if (result != HttpResult::OK) {
    logger->Error("Http異常 : {0}", NameOf(result));
    return std::nullopt;
  }
  try {
    return publisher::JsonHelper::FromJson<Response>(text);
  } catch (const std::exception& fault) {
    logger->Error(fault.what());
    return std::nullopt;
  }
}

std::string TellRest(int seconds) {
  // 185 seconds read as 3:5, minutes and seconds without leading zeros.
  return Format("簡訊驗證碼發送後{0}:{1}秒內有效，若過期需重新申請。", seconds / 60 % 60, seconds % 60);
}

}  // namespace

// The state of one sign-in. The callbacks share its ownership, so a late reply still has a place
// to write even if the coroutine is gone.
struct PhoneConnect::Run {
  bool isCancel = false;
  SendPhoneNumberResult sent = SendPhoneNumberResult::NotComplete;
  SendVerifyCodeResult verified = SendVerifyCodeResult::NotComplete;
  AuthPhoneResult verdict = AuthPhoneResult::Unknown;
  std::string phoneNumber, verifyMsg;
};

Step PhoneConnect::PhoneNumberSiginIn(Screen screen) {
  using Sent = SendPhoneNumberResult;
  using Verified = SendVerifyCodeResult;
  // Failure is assumed from the start, so every early co_return leaves the right answer. Only a
  // verified code clears it.
  IsPhoneSignInFailOrCancel = true;
  const auto run = std::make_shared<Run>();
  const SimpleFunc cancel = [run] { run->isCancel = true; };

  co_await screen->PhoneNumberSignInInputWindowStep(
      "電話登入",
      "請輸入電話號碼，用於接收簡訊驗證碼\n輸入國碼後的電話第一碼的0不用輸入喔！\n例：+886900000000",
      "輸入電話號碼", [run](const std::string& number) { SendPhoneNumber(run, number); }, cancel);
  if (run->isCancel) co_return;
  // A number refused by the local check has already set the result, so there is nothing to wait
  // for then.
  co_await Until([run] { return run->sent != Sent::NotComplete; });
  if (run->sent != Sent::Success) {
    // This text stays for HttpError, where no verdict of the server exists.
    std::string text = HTTP_ABNORMAL;
    if (run->sent == Sent::ClientError) text = INVALID_PHONE_NUMBER;
    if (run->sent == Sent::ServerError) text = GetErrorDialogue(run->verdict);
    co_await ErrorDlg(text, screen);
    co_return;
  }

  std::string content = run->verifyMsg;
  for (;;) {
    // Both must be reset in each round. Otherwise the ServerError of the last wrong code would end
    // the wait below before the new reply is in.
    run->verified = Verified::NotComplete;
    run->verdict = AuthPhoneResult::Unknown;
    co_await screen->PhoneNumberSignInInputWindowStep(
        CODE_HEADING, content, CODE_PLACEHOLDER,
        [run](const std::string& code) { SendVerifyCode(run, code); }, cancel);
    if (run->isCancel) co_return;
    co_await Until([run] { return run->verified != Verified::NotComplete; });
    // Only a wrong code goes round again. No tries are counted here: when the server reports that
    // the limit is exceeded, that is a different verdict and ends the loop.
    if (run->verified != Verified::ServerError || run->verdict != AuthPhoneResult::SMSVerifyCodeError) break;
    content = "簡訊驗證碼錯誤\n請重新輸入簡訊驗證碼";
  }
  if (run->verified == Verified::Success) {
    IsPhoneSignInFailOrCancel = false;
  } else {
    const bool isRefused = run->verified == Verified::ServerError;
    co_await ErrorDlg(isRefused ? GetErrorDialogue(run->verdict) : HTTP_ABNORMAL, screen);
  }
}

void PhoneConnect::SendPhoneNumber(std::shared_ptr<Run> run, const std::string& number) {
  // Checked before the effect is switched on, because without a request no reply would switch it
  // off.
  if (!CheckInternationalCode(number)) {
    run->sent = SendPhoneNumberResult::ClientError;
    return;
  }
  // Kept for the second request, which sends the number along with the code.
  run->phoneNumber = number;
  Root::Get()->SetConnectingEffect(true);
  // Holds the Run but not the number, a reference that need not last until the reply.
  const auto read = [run](HttpResult result, const std::string& text) {
    const auto reply = ReadReply<AuthPhoneNumberResponse>(result, text);
    if (!reply) {
      run->sent = SendPhoneNumberResult::HttpError;
      return;
    }
    run->verdict = reply->AuthPhoneResult;
    // Stands for a new code and for a cooldown alike, since the player can enter a code in both
    // cases. The last branch takes it back.
    run->sent = SendPhoneNumberResult::Success;
    if (run->verdict == AuthPhoneResult::SMSSentSuccessfully) {
      smsToken = reply->SMSToken;
      run->verifyMsg = "請輸入簡訊驗證碼";
      ShareLogger::Instance()->Info("AuthPhoneResult : {0}", NameOf(run->verdict));
    } else if (run->verdict == AuthPhoneResult::SMSInCoolDown) {
      // smsToken is left alone here, as the code to be entered belongs to the earlier message. A
      // negative rest is shown as 0:0.
      run->verifyMsg = TellRest(std::max(0, reply->SMSCoolDownInSec));
      ShareLogger::Instance()->Info("AuthPhoneResult : {0}, {1} s", NameOf(run->verdict),
                                    reply->SMSCoolDownInSec);
    } else {
      run->sent = SendPhoneNumberResult::ServerError;
      ShareLogger::Instance()->Warn("異常的電話登入登入結果 :　 {0}", NameOf(run->verdict));
    }
  };
  publisher::WebClientHelper::Post(AuthCenterUtil::GetAuthCenterApiURL("/api/AuthPhoneNumber"),
                                   AuthPhoneNumberRequest{number}.ToJson().dump(), read);
}

void PhoneConnect::SendVerifyCode(std::shared_ptr<Run> run, const std::string& code) {
  Root::Get()->SetConnectingEffect(true);
  const auto read = [run](HttpResult result, const std::string& text) {
    const auto reply = ReadReply<AuthSMSVerifyCodeResponse>(result, text);
    if (!reply) {
      run->verified = SendVerifyCodeResult::HttpError;
      return;
    }
    // Stored before the check, because the coroutine needs the verdict to tell a wrong code from a
    // final refusal.
    run->verdict = reply->AuthPhoneResult;
    // A success without a token counts as refused, as there would be nothing to log in with.
    if (reply->AuthResult != AuthResult::Success || reply->Token.empty()) {
      run->verified = SendVerifyCodeResult::ServerError;
      ShareLogger::Instance()->Warn("異常的AuthCenter登入結果 : {0}  Fail Type : {1}",
                                    NameOf(reply->AuthResult), NameOf(run->verdict));
      return;
    }
    ShareLogger::Instance()->Info("AuthResult : {0}", NameOf(reply->AuthResult));
    // Stored before the result turns to Success, so whoever sees Success also finds the token.
    DBConnect::Get()->AuthCenterToken = reply->Token;
    run->verified = SendVerifyCodeResult::Success;
  };
  publisher::WebClientHelper::Post(AuthCenterUtil::GetAuthCenterApiURL("/api/AuthSMSVerifyCode"),
                                   AuthSMSVerifyCodeRequest{run->phoneNumber, smsToken, code}.ToJson().dump(),
                                   read);
}

bool PhoneConnect::isNumeric(const std::string& text) {
  // True for an empty text as well. Only the ASCII digits pass, not full-width ones.
  return std::all_of(text.begin(), text.end(), [](char sign) { return sign >= '0' && sign <= '9'; });
}

bool PhoneConnect::CheckInternationalCode(const std::string& number) {
  const auto begins = [&number](const char* code) { return number.starts_with(code); };
  // The length is tested first because substr(1) throws on an empty text. "+886900000000" passes
  // with 13 characters; "+861234" has only 7 and fails, and "0900000000" lacks a listed country
  // code.
  return number.size() > 7 && isNumeric(number.substr(1)) &&
         (begins("+886") || begins("+853") || begins("+852") || begins("+86"));
}

std::string PhoneConnect::GetErrorDialogue(AuthPhoneResult result) {
  if (result == AuthPhoneResult::SMSVerifiyFailedExceedingLimit)
    return "簡訊驗證碼輸入失敗，次數超過上限，6分鐘後可再重新申請。";
  if (result == AuthPhoneResult::AcquireLockFail) return "手機門號僅可設定於一組帳號使用，不可同時綁定。";
  // Verdicts without a text of their own are shown by their enum name.
  return NameOf(result);
}

// The text is taken by value, so the coroutine owns it for as long as the dialog is open.
Step PhoneConnect::ErrorDlg(std::string text, Screen screen) {
  co_await screen->NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINK(), text);
}

}  // namespace game
