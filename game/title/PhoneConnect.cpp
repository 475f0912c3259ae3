/*
 * Runs a sign-in by telephone: one window takes the number, a second takes the code sent by SMS,
 * and a web request follows each. Both requests work through callbacks that write their outcome
 * into a shared Run, while the coroutine polls that Run until the outcome is no longer
 * NotComplete. The first request yields smsToken, and the second sends it back together with the
 * number and the typed code. On success the auth center's token is stored in DBConnect and
 * IsPhoneSignInFailOrCancel turns false.
 */
#include "game/title/PhoneConnect.h"

#include "game/frame/Root.h"
#include "game/master/StrTable.h"
#include "game/publisher/JsonHelper.h"
#include "game/publisher/Loggers.h"
#include "game/publisher/PhoneTexts.h"
#include "game/publisher/WebClientHelper.h"
#include "game/server/DBConnect.h"
#include "game/title/AccountScreen.h"

namespace game {

using publisher::HttpResult;
using publisher::ShareLogger;

namespace {

constexpr char CODE_HEADING[] = "簡訊驗證", CODE_PLACEHOLDER[] = "輸入簡訊驗證碼";

// Outlives a sign-in: a code that was sent a short time ago still belongs to it.
std::optional<std::string> smsToken;

// What the service answered, or nothing, after a log line, when there is no sound answer.
template <class Response>
std::optional<Response> ReadReply(HttpResult result, const std::string& text) {
  const auto& logger = ShareLogger::Instance();
  logger->Info("Status : {0}", NameOf(result));
  // Both senders switch the effect on, and it goes off here ahead of the checks, so a failed or
  // unreadable answer does not leave it showing.
  Root::Get()->SetConnectingEffect(false);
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

// A negative wait is logged and answered with a general sentence that names no remaining time.
std::string TellRest(int seconds) {
  if (seconds < 0) {
    ShareLogger::Instance()->Error("{0} seconds are no time to wait", seconds);
    return "簡訊驗證碼發送後6分鐘內有效，若過期需重新申請。";
  }
  // 330 seconds give 330 / 60 % 60 = 5 and 330 % 60 = 30, shown as 5:30.
  return Format("簡訊驗證碼發送後{0}:{1}秒內有效，若過期需重新申請。", seconds / 60 % 60, seconds % 60);
}

}  // namespace

// Of one sign-in, so that a late reply to an earlier one disturbs nobody.
struct PhoneConnect::Run {
  bool isCancel = false;
  SendPhoneNumberResult sendPhoneNumberResult = SendPhoneNumberResult::NotComplete;
  SendVerifyCodeResult sendVerifyCodeResult = SendVerifyCodeResult::NotComplete;
  std::string phoneNumber, verifyMsg;
  AuthPhoneNumberResponse numberReply;
  AuthSMSVerifyCodeResponse codeReply;
};

Step PhoneConnect::PhoneNumberSiginIn(Screen screen) {
  // Set first, so that each early return below counts as failure; within this class EnterCode
  // alone clears it.
  IsPhoneSignInFailOrCancel = true;
  const auto run = std::make_shared<Run>();
  const SimpleFunc cancel = [run] { run->isCancel = true; };
  co_await screen->PhoneNumberSignInInputWindowStep(
      "電話登入",
      "請輸入電話號碼，用於接收簡訊驗證碼\n輸入國碼後的電話第一碼的0不用輸入喔！\n例：+886900000000",
      "輸入電話號碼", [run](const std::string& number) { SendPhoneNumber(run, number); }, cancel);
  if (run->isCancel) co_return;
  // A number refused by CheckInternationalCode has its outcome already, so this wait ends at once;
  // otherwise it lasts until the reply's callback has run.
  co_await Until([run] { return run->sendPhoneNumberResult != SendPhoneNumberResult::NotComplete; });
  switch (run->sendPhoneNumberResult) {
    case SendPhoneNumberResult::Success:
      co_await EnterCode(run, screen);
      break;
    case SendPhoneNumberResult::ClientError:
      co_await ErrorDlg(StringTable::INVALID_PHONE_NUMBER, screen);
      break;
    case SendPhoneNumberResult::ServerError:
      co_await ErrorDlg(GetErrorDialogue(run->numberReply.AuthPhoneResult), screen);
      break;
    default:
      co_await ErrorDlg(StringTable::HTTP_ABNORMAL, screen);
  }
}

Step PhoneConnect::EnterCode(std::shared_ptr<Run> run, Screen screen) {
  // A reference into the Run, so each new reply shows through it; the shared_ptr parameter keeps
  // the object alive across the waits.
  const AuthSMSVerifyCodeResponse& reply = run->codeReply;
  std::string content = run->verifyMsg;
  do {
    co_await screen->PhoneNumberSignInInputWindowStep(
        CODE_HEADING, content, CODE_PLACEHOLDER,
        [run](const std::string& code) { SendVerifyCode(run, code); }, [run] { run->isCancel = true; });
    if (run->isCancel) co_return;
    co_await Until([run] { return run->sendVerifyCodeResult != SendVerifyCodeResult::NotComplete; });
    // Used only when the loop goes round again, that is after a wrong code; the other outcomes
    // leave the loop.
    content = "簡訊驗證碼錯誤\n請重新輸入簡訊驗證碼";
  } while (run->sendVerifyCodeResult == SendVerifyCodeResult::ServerError &&
           reply.AuthPhoneResult == AuthPhoneResult::SMSVerifyCodeError);

  // HttpError is tested before the reply's fields, because after a wrong code followed by a failed
  // request codeReply still holds the earlier answer.
  if (run->sendVerifyCodeResult == SendVerifyCodeResult::Success) {
    IsPhoneSignInFailOrCancel = false;
  } else if (run->sendVerifyCodeResult == SendVerifyCodeResult::HttpError) {
    co_await ErrorDlg(StringTable::HTTP_ABNORMAL, screen);
  } else if (reply.AuthResult == AuthResult::Success) {  // but without a token
    co_await ErrorDlg(StringTable::PHONE_CENTER_LOGIN_FAIL, screen);
  } else {
    co_await ErrorDlg(GetErrorDialogue(reply.AuthPhoneResult), screen);
  }
}

void PhoneConnect::SendPhoneNumber(std::shared_ptr<Run> run, const std::string& number) {
  if (!CheckInternationalCode(number)) {
    run->sendPhoneNumberResult = SendPhoneNumberResult::ClientError;
    return;
  }
  run->phoneNumber = number;
  AuthPhoneNumberRequest request;
  request.GameId = AuthCenterUtil::GameId;
  request.PhoneNumber = number;
  request.CompanyName = AuthCenterUtil::CompanyName;
  request.SMSFormatId = AuthCenterUtil::SMSFormatId;
  Root::Get()->SetConnectingEffect(true);
  // The callback holds the Run by shared_ptr, so a reply that arrives after the sign-in has ended
  // still has somewhere to write.
  const auto read = [run](HttpResult result, const std::string& text) {
    const auto reply = ReadReply<AuthPhoneNumberResponse>(result, text);
    if (!reply) {
      run->sendPhoneNumberResult = SendPhoneNumberResult::HttpError;
      return;
    }
    const std::string verdict = NameOf(reply->AuthPhoneResult);
    run->numberReply = *reply;
    // Holds for a code just sent and for one still cooling down; the last branch replaces it.
    run->sendPhoneNumberResult = SendPhoneNumberResult::Success;
    if (reply->AuthPhoneResult == AuthPhoneResult::SMSSentSuccessfully) {
      smsToken = reply->SMSToken;
      run->verifyMsg = "請輸入簡訊驗證碼";
      ShareLogger::Instance()->Info("AuthPhoneResult : {0}", verdict);
    } else if (reply->AuthPhoneResult == AuthPhoneResult::SMSInCoolDown) {
      // smsToken stays as it is here: the code to be typed is the one sent earlier, and its token
      // must go with it.
      run->verifyMsg = TellRest(reply->SMSCoolDownInSec);
      ShareLogger::Instance()->Info("AuthPhoneResult : {0}, {1} s", verdict, reply->SMSCoolDownInSec);
    } else {
      run->sendPhoneNumberResult = SendPhoneNumberResult::ServerError;
      ShareLogger::Instance()->Warn("異常的電話登入登入結果 :　 {0}", verdict);
    }
  };
  publisher::WebClientHelper::Post(AuthCenterUtil::GetAuthCenterApiURL("/api/AuthPhoneNumber"),
                                   request.ToJson().dump(), read);
}

void PhoneConnect::SendVerifyCode(std::shared_ptr<Run> run, const std::string& code) {
  AuthSMSVerifyCodeRequest request;
  request.GameId = AuthCenterUtil::GameId;
  request.PhoneNumber = run->phoneNumber;
  request.SMSToken = smsToken;
  request.SMSVerifyCode = code;
  request.CompanyName = AuthCenterUtil::CompanyName;
  // Cleared before each request, or the wait in EnterCode would end at once on the ServerError of
  // the previous try.
  run->sendVerifyCodeResult = SendVerifyCodeResult::NotComplete;
  Root::Get()->SetConnectingEffect(true);
  const auto read = [run](HttpResult result, const std::string& text) {
    const auto reply = ReadReply<AuthSMSVerifyCodeResponse>(result, text);
    if (!reply) {
      run->sendVerifyCodeResult = SendVerifyCodeResult::HttpError;
      return;
    }
    run->codeReply = *reply;
    // Success without a token is treated as a refusal, which EnterCode recognises by AuthResult
    // and reports with its own message.
    if (reply->AuthResult != AuthResult::Success || reply->Token.empty()) {
      run->sendVerifyCodeResult = SendVerifyCodeResult::ServerError;
      ShareLogger::Instance()->Warn("異常的AuthCenter登入結果 : {0}  Fail Type : {1}",
                                    NameOf(reply->AuthResult), NameOf(reply->AuthPhoneResult));
      return;
    }
    ShareLogger::Instance()->Info("AuthResult : {0}", NameOf(reply->AuthResult));
    DBConnect::Get()->AuthCenterToken = reply->Token;
    run->sendVerifyCodeResult = SendVerifyCodeResult::Success;
  };
  publisher::WebClientHelper::Post(AuthCenterUtil::GetAuthCenterApiURL("/api/AuthSMSVerifyCode"),
                                   request.ToJson().dump(), read);
}

bool PhoneConnect::isNumeric(const std::string& text) {
  return std::all_of(text.begin(), text.end(), [](char sign) { return sign >= '0' && sign <= '9'; });
}

bool PhoneConnect::CheckInternationalCode(const std::string& number) {
  const auto begins = [&number](const char* code) { return number.starts_with(code); };
  // The length test comes first and keeps substr(1) within the text. +886900000000 has 13
  // characters, digits after the first and a listed prefix, so it passes; +861234 has 7 and fails.
  return number.size() > 7 && isNumeric(number.substr(1)) &&
         (begins("+886") || begins("+853") || begins("+852") || begins("+86"));
}

std::string PhoneConnect::GetErrorDialogue(AuthPhoneResult result) {
  if (result == AuthPhoneResult::SMSVerifiyFailedExceedingLimit)
    return "簡訊驗證碼輸入失敗，次數超過上限，6分鐘後可再重新申請。";
  if (result == AuthPhoneResult::AcquireLockFail) return "手機門號僅可設定於一組帳號使用，不可同時綁定。";
  return NameOf(result);
}

// The text comes by value, so the coroutine's frame owns it while the dialog is open.
Step PhoneConnect::ErrorDlg(std::string text, Screen screen) {
  co_await screen->NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINK(), text);
}

}  // namespace game
