// Signing in at auth centers that answer well, badly, or not at all.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Worker.h"
#include "engine/device/Files.h"
#include "engine/device/Services.h"
#include "engine/host/Host.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/publisher/AuthLogin.h"
#include "game/publisher/Loggers.h"
#include "tests/engine/net/WireServer.h"

namespace game {
namespace {

// Keeps each message whatever its level, so a test can search the whole log for what must be there
// and for what must not.
struct Listener : publisher::LoggerBase {
  void Write(publisher::LogLevel, std::string_view message) override { heard.append(message).append("\n"); }
  std::string heard;
};

// Runs real requests against a WireServer on this machine while the engine's frames are turned by
// hand. Clock, logger, site config and service answers are shared by the process, so TearDown puts
// back those that would reach into the next test.
class AuthTest : public testing::Test {
 protected:
  void SetUp() override {
    // The process id keeps test runs that happen at the same time out of each other's folder.
    home = (std::filesystem::temp_directory_path() / ("auth-" + std::to_string(getpid()))).string();
    files::SetHome(home);
    host::FindContent();
    clock::UseVirtual(1'700'000'000);
    publisher::ShareLogger::SetInstance(listener);
  }
  void TearDown() override {
    services::Answers() = {};
    publisher::ShareLogger::SetInstance(publisher::LoggerBase::NullLogger());
    publisher::WebConfigSetting::Instance()->SetRuntimeConfig(std::make_shared<publisher::SiteContent>());
    scenes::End();
    // The worker stops before the folder goes, so none of its jobs can still be using a file
    // there.
    worker::Stop();
    std::filesystem::remove_all(home);
  }

  // The defaults matter: a case that names just a result expects an empty token.
  struct Outcome {
    AuthResult result = AuthResult::Unknown;
    std::string token;
    bool operator==(const Outcome&) const = default;
  };
  // Starts a login and turns frames until the callback has answered. The request is answered from
  // another thread, hence the short wait for results in each frame. After 3000 frames it gives up
  // and returns a default Outcome, so a login that stays silent fails its case instead of hanging
  // the test.
  Outcome SignIn(LoginWay way) {
    std::optional<Outcome> outcome;
    AuthLogin login;
    login.ThirdPartyLogin(way, [&outcome](AuthResult result, AuthLoginProcess* process) {
      EXPECT_FALSE(outcome) << "told twice";
      // The process is asked for its token only on success.
      outcome = {result, result == AuthResult::Success ? process->AuthInfo.Token : ""};
    });
    for (int frames = 0; !outcome && frames < 3000; ++frames) {
      frame::Run(1.0f / clock::FRAMES_PER_SECOND);
      worker::WaitForResults(0.002);
    }
    return outcome.value_or(Outcome());
  }
  // Replaces the whole runtime config, so everything but the address is at its default.
  static void UseCenter(const std::string& address) {
    auto site = std::make_shared<publisher::SiteContent>();
    site->WebConfig.AuthCenterUrl = address;
    publisher::WebConfigSetting::Instance()->SetRuntimeConfig(site);
  }

  std::string home;
  std::shared_ptr<Listener> listener = std::make_shared<Listener>();
};

TEST_F(AuthTest, OnlyASoundAnswerWithATokenSignsIn) {
  // AuthResult may be a number or a name, and where it is missing a token is enough, while success
  // without a token is a failure. 4294967296 is 2 to the 32nd and would shrink to 0 in 32 bits; it
  // must come out as Unknown. A token of the wrong type, broken JSON, an HTTP error and an empty
  // answer all count as ConnectError.
  const std::pair<std::string, Outcome> cases[] = {
      {HttpAnswer("200 OK", R"({"Token": "secret", "IOKey": "secret"})"), {AuthResult::Success, "secret"}},
      {HttpAnswer("200 OK", R"({"AuthResult": "Success"})"), {AuthResult::AuthFailure}},
      {HttpAnswer("200 OK", R"({"AuthResult": 10000003, "Token": "secret"})"), {AuthResult::Continue}},
      {HttpAnswer("200 OK", R"({"AuthResult": "IsBlocked", "Token": "secret"})"), {AuthResult::IsBlocked}},
      {HttpAnswer("200 OK", R"({"AuthResult": 4294967296, "Token": "secret"})"), {AuthResult::Unknown}},
      {HttpAnswer("200 OK", R"({"AuthResult": 0, "Token": ["secret"]})"), {AuthResult::ConnectError}},
      {HttpAnswer("200 OK", R"({"Token": "secret)"), {AuthResult::ConnectError}},
      {HttpAnswer("500 Internal Server Error", "secret"), {AuthResult::ConnectError}},
      {"", {AuthResult::ConnectError}},
  };
  for (const auto& [answer, expected] : cases) {
    SCOPED_TRACE(answer);
    WireServer server([answer = answer](const std::string&) { return answer; });
    // The added slash must not be doubled: the request line below has just one before api.
    UseCenter(server.Address() + "/");
    EXPECT_EQ(SignIn(LoginWay::Google), expected);
    const std::string request = server.Requests().front();
    EXPECT_TRUE(request.starts_with("POST /api/WebApiAuth "));
    EXPECT_TRUE(request.ends_with(R"({"LoginWay":6,"Account":"","Token":"desktop-Google","IOKey":"",)"
                                  R"("DeviceId":"","ThirdPartyName":"","GameId":"銀鈴夜曲樂團"})"));
  }
  // Neither the center's token nor the one from the device's sign-in may reach the log, not even
  // through the answers that cannot be read.
  EXPECT_EQ(listener->heard.find("secret"), std::string::npos);
  EXPECT_EQ(listener->heard.find("desktop-"), std::string::npos);
}

TEST_F(AuthTest, WithoutATokenNobodyIsAsked) {
  // This server would let anybody in, so the empty list of requests at the end shows that each
  // login stopped before the network.
  WireServer server([](const std::string&) { return HttpAnswer("200 OK", R"({"Token": "secret"})"); });
  UseCenter(server.Address());
  EXPECT_EQ(SignIn(LoginWay::Facebook).result, AuthResult::IOKeyError);
  EXPECT_EQ(SignIn(LoginWay::Apple).result, AuthResult::ThirdPartyFailure);  // not on this platform
  // From here on the device's own sign-in fails. Callers see ThirdPartyFailure, and the code and
  // message are found in the log.
  services::Answers().signIn = [](const std::string&) { return services::SignInResult(7, "no network"); };
  EXPECT_EQ(SignIn(LoginWay::Google).result, AuthResult::ThirdPartyFailure);
  EXPECT_EQ(SignIn(LoginWay::Line).result, AuthResult::ThirdPartyFailure);
  EXPECT_NE(listener->heard.find("Line login fail error code : 7 error message : no network"),
            std::string::npos);
  EXPECT_TRUE(server.Requests().empty());
}

}  // namespace
}  // namespace game
