/*
 * Turns the records exchanged with the auth center into JSON and back. Two tables pair verdicts
 * with their names and serve both directions: NameOf searches them by value, Read by name. Answers
 * are taken field by field through Take, so the defaults in the header decide what a missing field
 * means. Requests are written as ordered JSON, which keeps the keys in the order given here. Bad
 * types and unknown names throw, and the caller has to catch that, as AuthState::Read does.
 */
#include "game/publisher/AuthRecords.h"

#include <algorithm>
#include <limits>
#include <type_traits>
#include <utility>

#include "game/publisher/WebConfig.h"

namespace game {
namespace {

// The text is made from the enumerator itself, so renaming one also changes the name accepted from
// the service. A new verdict needs a line here; otherwise NameOf gives its number and Read throws
// on its name.
#define NAME(value) {AuthResult::value, #value}
constexpr std::pair<AuthResult, const char*> RESULTS[] = {
    NAME(Success),
    NAME(CodeVersionError),
    NAME(ServiceDisabled),
    NAME(IsBlocked),
    NAME(IOKeyError),
    NAME(UserCancel),
    NAME(ClientTimeout),
    NAME(Duplicate),
    NAME(ServiceException),
    NAME(DBError),
    NAME(IllegalConnection),
    NAME(WaitLogoutTimeout),
    NAME(ConnectError),
    NAME(AuthFailure),
    NAME(ThirdPartyFailure),
    NAME(InvalidIPAddress),
    NAME(InvalidLoginWay),
    NAME(ThirdPartyTimeout),
    NAME(ThirdPartyOffine),
    NAME(BindConflict),
    NAME(InvalidBindWay),
    NAME(IsBinding),
    NAME(UnbindFailure),
    NAME(SMSVerificationFailure),
    NAME(WebConfigError),
    NAME(WebConfigErrorCode),
    NAME(SMSVerificationCodeCooldown),
    NAME(WebConfigException),
    NAME(Continue),
    NAME(Unknown),
};
#undef NAME
// Defined anew for the other enum. Both have an Unknown, but with different values: 2147483647
// above and 0 here.
#define NAME(value) {AuthPhoneResult::value, #value}
constexpr std::pair<AuthPhoneResult, const char*> PHONE_RESULTS[] = {
    NAME(Unknown),
    NAME(SMSSentSuccessfully),
    NAME(SMSVerificationSuccessful),
    NAME(SMSTokenNotExist),
    NAME(AcquireLockFail),
    NAME(PhoneNumberFormatInvalid),
    NAME(SMSVerifyCodeError),
    NAME(SMSVerifiyFailedExceedingLimit),
    NAME(SMSSendFailed),
    NAME(SMSInCoolDown),
    NAME(CompanyNotFound),
    NAME(SMSMessageNotFound),
    NAME(RedisError),
    NAME(GameIdNotExist),
};
#undef NAME

template <class Enum, std::size_t Count>
std::string NameIn(const std::pair<Enum, const char*> (&names)[Count], Enum value) {
  for (const auto& [one, name] : names) {
    if (one == value) return name;
  }
  // An AuthResult of 15, for example, has no entry and gives "15".
  return std::to_string(static_cast<int>(value));
}

// Whatever the service writes, a number that does not fit becomes the nearest that does.
int ReadNumber(const nlohmann::json& json) {
  // A fraction throws, and so does 1.0, which the library holds as a floating-point number.
  if (!json.is_number_integer()) throw std::runtime_error("a number is expected");
  using Limits = std::numeric_limits<int>;
  // The clamp works on 64 bits before the cast: 3000000000 becomes 2147483647, which as an
  // AuthResult is Unknown.
  return static_cast<int>(std::clamp<std::int64_t>(json.get<std::int64_t>(), Limits::min(), Limits::max()));
}

template <class Enum, std::size_t Count>
void Read(const nlohmann::json& json, const std::pair<Enum, const char*> (&names)[Count], Enum& value) {
  if (!json.is_string()) {
    // Numbers are not looked up, so a code missing from the table passes through as it is, while
    // an unknown name throws below.
    value = static_cast<Enum>(ReadNumber(json));
    return;
  }
  const auto& text = json.get_ref<const std::string&>();
  for (const auto& [one, name] : names) {
    // The whole name must match, capitals included: "success" is not Success.
    if (text == name) {
      value = one;
      return;
    }
  }
  throw std::runtime_error("a verdict without a meaning");
}

// What is missing, or null, keeps its default.
template <class T>
void Take(const nlohmann::json& json, const char* key, T& value) {
  // On JSON that is not an object the library's find gives the end, so such an answer leaves all
  // defaults in place.
  const auto place = json.find(key);
  if (place == json.end() || place->is_null()) return;
  // Plain numbers go through ReadNumber for its type check and clamp. The verdicts reach the
  // from_json functions below through get_to, and a text field holding anything but a text throws.
  if constexpr (std::is_same_v<T, int>) {
    value = ReadNumber(*place);
  } else {
    place->get_to(value);
  }
}

}  // namespace

std::string NameOf(AuthResult result) {
  return NameIn(RESULTS, result);
}
std::string NameOf(AuthPhoneResult result) {
  return NameIn(PHONE_RESULTS, result);
}
void from_json(const nlohmann::json& json, AuthResult& result) {
  Read(json, RESULTS, result);
}
void from_json(const nlohmann::json& json, AuthPhoneResult& result) {
  Read(json, PHONE_RESULTS, result);
}

std::string AuthCenterUtil::GetAuthCenterApiURL(std::string_view path) {
  // A copy, since the slashes at its end are cut off; the path is expected to bring its own.
  // "center//" with "/api/WebApiAuth" gives "center/api/WebApiAuth".
  std::string address = publisher::WebConfigSetting::Current().AuthCenterUrl;
  while (address.ends_with('/')) address.pop_back();
  return address.append(path);
}

nlohmann::ordered_json AuthInfo::ToJson() const {
  // The way is sent as its number. IsNewPlayer and PlayerId are left out.
  return {{"LoginWay", static_cast<int>(LoginWay)},
          {"Account", Account},
          {"Token", Token},
          {"IOKey", IOKey},
          {"DeviceId", DeviceId},
          {"ThirdPartyName", ThirdPartyName},
          {"GameId", GameId}};
}

void from_json(const nlohmann::json& json, AuthResponse& response) {
  Take(json, "AuthResult", response.AuthResult);
  Take(json, "Token", response.Token);
  Take(json, "IOKey", response.IOKey);
}

nlohmann::ordered_json AuthPhoneNumberRequest::ToJson() const {
  return {{"GameId", GameId},           {"PhoneNumber", PhoneNumber}, {"Country", Country},
          {"CompanyName", CompanyName}, {"SMSFormatId", SMSFormatId}, {"SMSFormatKey", SMSFormatKey}};
}

void from_json(const nlohmann::json& json, AuthPhoneNumberResponse& response) {
  Take(json, "AuthResult", response.AuthResult);
  Take(json, "AuthPhoneResult", response.AuthPhoneResult);
  Take(json, "SMSToken", response.SMSToken);
  Take(json, "SMSCoolDownInSec", response.SMSCoolDownInSec);
}

nlohmann::ordered_json AuthSMSVerifyCodeRequest::ToJson() const {
  // SMSToken is entered as null first, so the key is there and keeps its place even when no token
  // is set.
  nlohmann::ordered_json json = {{"PhoneNumber", PhoneNumber},
                                 {"Country", Country},
                                 {"SMSToken", nullptr},
                                 {"SMSVerifyCode", SMSVerifyCode},
                                 {"CompanyName", CompanyName}};
  if (SMSToken) json["SMSToken"] = *SMSToken;
  // Adds the fields of the base behind these. No key occurs in both, so nothing is overwritten.
  // The call must name AuthInfo, or this method would call itself without end.
  json.update(AuthInfo::ToJson());
  return json;
}

void from_json(const nlohmann::json& json, AuthSMSVerifyCodeResponse& response) {
  Take(json, "AuthResult", response.AuthResult);
  Take(json, "AuthPhoneResult", response.AuthPhoneResult);
  // Stays at -1 when the answer does not give it, which differs from an answer of 0.
  Take(json, "SMSCoolDownInSec", response.SMSCoolDownInSec);
  Take(json, "Token", response.Token);
}

}  // namespace game
