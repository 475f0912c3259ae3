// What the client and the publisher's auth center tell each other.
#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "game/server/LoginWay.h"

namespace game {

// How a sign-in ended, on whatever side.
enum class AuthResult {
  Success = 0,
  CodeVersionError = 1,
  ServiceDisabled = 2,
  IsBlocked = 3,
  IOKeyError = 4,
  UserCancel = 5,
  ClientTimeout = 6,
  Duplicate = 7,
  ServiceException = 8,
  DBError = 9,
  IllegalConnection = 10,
  WaitLogoutTimeout = 11,
  ConnectError = 12,
  AuthFailure = 13,
  ThirdPartyFailure = 14,
  InvalidIPAddress = 100,
  InvalidLoginWay = 101,
  ThirdPartyTimeout = 102,
  ThirdPartyOffine = 103,
  BindConflict = 104,
  InvalidBindWay = 105,
  IsBinding = 106,
  UnbindFailure = 107,
  SMSVerificationFailure = 108,
  SMSVerificationCodeCooldown = 109,
  WebConfigErrorCode = 10'000'000,
  WebConfigError = 10'000'001,
  WebConfigException = 10'000'002,
  Continue = 10'000'003,
  Unknown = 2'147'483'647,
};

// What became of a code sent to a telephone.
enum class AuthPhoneResult {
  Unknown = 0,
  SMSSentSuccessfully = 1,
  SMSVerificationSuccessful = 2,
  SMSTokenNotExist = 100,
  AcquireLockFail = 101,
  PhoneNumberFormatInvalid = 102,
  SMSVerifyCodeError = 103,
  SMSVerifiyFailedExceedingLimit = 104,
  SMSSendFailed = 105,
  SMSInCoolDown = 106,
  CompanyNotFound = 107,
  SMSMessageNotFound = 108,
  RedisError = 109,
  GameIdNotExist = 110,
};

std::string NameOf(AuthResult result);  // the number of one without a name
std::string NameOf(AuthPhoneResult result);
// Services write them as names or as numbers.
void from_json(const nlohmann::json& json, AuthResult& result);
void from_json(const nlohmann::json& json, AuthPhoneResult& result);

struct AuthCenterUtil {
  static constexpr char CompanyName[] = "翠峰國際";
  static constexpr char GameId[] = "銀鈴夜曲樂團";
  static constexpr int SMSFormatId = 0;

  static std::string GetAuthCenterApiURL(std::string_view path);  // "/api/WebApiAuth"
};

struct AuthInfo {
  game::LoginWay LoginWay{};
  std::string Account;
  std::string Token;  // the outside service's, then the auth center's
  std::string IOKey;
  std::string DeviceId;
  std::string ThirdPartyName;
  std::string GameId;
  bool IsNewPlayer = false;  // this and the next are for the auth center's own use
  std::int64_t PlayerId = 0;

  nlohmann::ordered_json ToJson() const;
};

struct AuthResponse {
  game::AuthResult AuthResult = game::AuthResult::Success;  // a service may leave out a zero
  std::string Token;
  std::string IOKey;
};
void from_json(const nlohmann::json& json, AuthResponse& response);

// What the auth center keeps of a code that it has sent. Records carry it there, never to it.
struct AuthPhoneData {
  std::string SMSVerifyCode;
  int VerifyCount = 0;
  std::string SMSToken;
  int ExpiryInSec = 0;
};

struct AuthPhoneNumberRequest {
  std::string GameId;
  std::string PhoneNumber;
  std::string Country;
  std::string CompanyName;
  int SMSFormatId = -1;
  std::string SMSFormatKey;
  game::AuthPhoneData AuthPhoneData;
  std::string AuthPhoneDataKey;

  nlohmann::ordered_json ToJson() const;
};

struct AuthPhoneNumberResponse {
  game::AuthResult AuthResult = game::AuthResult::AuthFailure;  // the other verdict is the one that counts
  game::AuthPhoneResult AuthPhoneResult = game::AuthPhoneResult::Unknown;
  std::string SMSToken;
  int SMSCoolDownInSec = -1;
};
void from_json(const nlohmann::json& json, AuthPhoneNumberResponse& response);

struct AuthSMSVerifyCodeRequest : AuthInfo {
  std::string PhoneNumber;
  std::string Country;
  std::optional<std::string> SMSToken;  // none is sent as null
  std::string SMSVerifyCode;
  std::string CompanyName;
  game::AuthPhoneData AuthPhoneData;
  std::string AuthPhoneDataKey;
  game::AuthPhoneResult AuthPhoneResult = game::AuthPhoneResult::Unknown;
  int SMSCoolDownInSec = -1;

  nlohmann::ordered_json ToJson() const;
};

struct AuthSMSVerifyCodeResponse {
  game::AuthResult AuthResult = game::AuthResult::Success;
  game::AuthPhoneResult AuthPhoneResult = game::AuthPhoneResult::Unknown;
  int SMSCoolDownInSec = -1;
  std::string Token;
};
void from_json(const nlohmann::json& json, AuthSMSVerifyCodeResponse& response);

}  // namespace game
