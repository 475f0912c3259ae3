/*
 * Answers sign-in requests in JSON and keeps passes and waiting phone codes in maps, each under a
 * fresh token. SignIn leads to a pass at once; by phone it takes two calls, SendCode to store a
 * message and CheckCode to trade it for a pass. Both ways end in Admit, and Find turns its token
 * back into an identity until the pass runs out. The caller gives the time in seconds, so no clock
 * is read here.
 */
#include "sample/server/AuthCenter.h"

#include <algorithm>
#include <set>

#include "engine/base/Digest.h"
#include "sample/server/Calls.h"

namespace sample {

using namespace engine;

namespace {

constexpr int PASS_SECONDS = 3600, CODE_SECONDS = 360, TRIES = 5;
constexpr int TEST_ACCOUNT = 254;
const std::set<int> OUTSIDE_SERVICES = {6, 10, 31};
constexpr char GAME[] = "銀鈴夜曲樂團";

enum Verdict { SUCCESS = 0, AUTH_FAILURE = 13, THIRD_PARTY_FAILURE = 14, INVALID_LOGIN_WAY = 101 };

// A missing key and a value of another type both give empty text, so callers have one case to
// handle.
std::string TextOf(const Json& request, const char* key) {
  const auto place = request.find(key);
  return place != request.end() && place->is_string() ? place->get<std::string>() : "";
}

bool IsNumber(const std::string& number) {
  // A plus and 7 to 15 digits: "+1234567" passes, "+123456" does not.
  return number.size() > 7 && number.size() <= 16 && number[0] == '+' &&
         std::all_of(number.begin() + 1, number.end(), [](char sign) { return sign >= '0' && sign <= '9'; });
}

Json Refuse(const char* why, int rest = -1) {
  return {{"AuthResult", "AuthFailure"}, {"AuthPhoneResult", why}, {"SMSCoolDownInSec", rest}};
}

}  // namespace

std::optional<std::string> AuthCenter::Answer(const std::string& operation, const std::string& body,
                                              std::int64_t time) {
  const Json request = ReadUntrusted(body);
  if (!request.is_object()) return std::nullopt;
  // What has run out goes first, because the handlers below do not look at `until` themselves. An
  // entry until 1360 is gone at 1360.
  std::erase_if(m_Passes, [time](const auto& pass) { return pass.second.until <= time; });
  std::erase_if(m_Messages, [time](const auto& message) { return message.second.until <= time; });
  if (operation == "WebApiAuth") return SignIn(request, time).dump();
  if (operation == "AuthPhoneNumber") return SendCode(request, time).dump();
  if (operation == "AuthSMSVerifyCode") return CheckCode(request, time).dump();
  return std::nullopt;
}

auto AuthCenter::Find(const std::string& token, std::int64_t time) const -> std::optional<Identity> {
  const auto place = m_Passes.find(token);
  // Passes are cleared only in Answer, so one that has run out may still be in the map.
  if (place == m_Passes.end() || place->second.until <= time) return std::nullopt;
  return place->second.identity;
}

std::string AuthCenter::Admit(int way, const std::string& account, std::int64_t time) {
  const std::string token = NewSecret();
  // The same way and account give the same identity at each sign-in, under a new token. The colon
  // keeps pairs apart: 1 with "23" and 12 with "3" would both be "123" without it.
  m_Passes[token] = {{way, ToHex(Sha256(std::to_string(way) + ":" + account))}, time + PASS_SECONDS};
  return token;
}

// Here the service's token stands for the account itself. Test accounts have a name alone.
Json AuthCenter::SignIn(const Json& request, std::int64_t time) {
  const auto way = request.find("LoginWay");
  // A missing way, or one that is not an integer, becomes 0, which is refused below as an invalid
  // way.
  const int kind = way != request.end() && way->is_number_integer() ? way->get<int>() : 0;
  const bool is_test = kind == TEST_ACCOUNT;
  const std::string proof = TextOf(request, is_test ? "Account" : "Token");
  const auto refuse = [](Verdict verdict) {
    return Json{{"AuthResult", verdict}, {"Token", ""}, {"IOKey", ""}};
  };
  if (TextOf(request, "GameId") != GAME) return refuse(AUTH_FAILURE);
  if (!is_test && !OUTSIDE_SERVICES.contains(kind)) return refuse(INVALID_LOGIN_WAY);
  if (proof.empty()) return refuse(is_test ? AUTH_FAILURE : THIRD_PARTY_FAILURE);
  return {{"AuthResult", SUCCESS}, {"Token", Admit(kind, proof, time)}, {"IOKey", NewSecret()}};
}

Json AuthCenter::SendCode(const Json& request, std::int64_t time) {
  const std::string number = TextOf(request, "PhoneNumber");
  if (TextOf(request, "GameId") != GAME) return Refuse("GameIdNotExist");
  if (!IsNumber(number)) return Refuse("PhoneNumberFormatInvalid");
  const auto is_sent = [&](const auto& message) { return message.second.number == number; };
  // With a cooldown set, a number whose message is still waiting gets no second one. With 0,
  // several may wait for the same number.
  if (sms_cooldown > 0 && std::any_of(m_Messages.begin(), m_Messages.end(), is_sent))
    return Refuse("SMSInCoolDown", sms_cooldown);
  const std::string token = NewSecret();
  m_Messages[token] = {number, 0, time + CODE_SECONDS};
  return {{"AuthResult", "Success"},
          {"AuthPhoneResult", "SMSSentSuccessfully"},
          {"SMSToken", token},
          {"SMSCoolDownInSec", CODE_SECONDS}};
}

Json AuthCenter::CheckCode(const Json& request, std::int64_t time) {
  const auto message = m_Messages.find(TextOf(request, "SMSToken"));
  // An unknown token and a token of another number get the same answer.
  if (message == m_Messages.end() || message->second.number != TextOf(request, "PhoneNumber"))
    return Refuse("SMSTokenNotExist");
  // Tested before the code itself: after 5 wrong codes even the right one is refused, until the
  // message runs out.
  if (message->second.failures >= TRIES) return Refuse("SMSVerifiyFailedExceedingLimit");
  if (TextOf(request, "SMSVerifyCode") != SMS_CODE) {
    ++message->second.failures;
    return Refuse("SMSVerifyCodeError");
  }
  const std::string token = Admit(PHONE, message->second.number, time);
  // A code works once. The message goes only after Admit has read its number.
  m_Messages.erase(message);
  return {{"AuthResult", "Success"},
          {"AuthPhoneResult", "SMSVerificationSuccessful"},
          {"SMSCoolDownInSec", -1},
          {"Token", token}};
}

}  // namespace sample
