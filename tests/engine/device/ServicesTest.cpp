#include "engine/device/Services.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Worker.h"
#include "engine/device/Files.h"

namespace engine {
namespace {

TEST(Services, AnswerLaterWithWhatATestWrites) {
  std::string folder = testing::TempDir() + "services-XXXXXX";
  files::SetHome(mkdtemp(folder.data()));
  // The answers are shared by the whole process, so they are reset here and again at the end.
  services::Answers() = {};
  std::string heard;
  const auto hear = [&heard](const std::string& text) { heard += "[" + text + "]"; };
  const auto hearToken = [hear](const services::SignInResult& result) { hear(result.token); };

  services::SignIn("album", hearToken);
  EXPECT_EQ(heard, "");
  EXPECT_EQ(services::SignedIn("album"), "");
  worker::HandOver();
  EXPECT_EQ(heard, "[desktop-album]");
  EXPECT_EQ(services::SignedIn("album"), "desktop-album");
  services::SignOut("album");
  // An empty token stands for a refused sign-in: the callback still comes, but nobody is signed
  // in.
  services::Answers().signIn = [](const std::string&) { return std::string(); };  // the window is closed
  services::SignIn("album", hearToken);
  worker::HandOver();
  EXPECT_EQ(heard, "[desktop-album][]");
  EXPECT_EQ(services::SignedIn("album"), "");

  services::Answers().pushStatus = 1;
  services::RequestPushToken(hear);
  services::TakePushTokens(hear);
  services::AnnouncePushToken("new");
  worker::HandOver();
  // One entry is added, although both the request and the listener were given the same callback.
  EXPECT_EQ(heard, "[desktop-album][][new]");
  // The callback refers to the local "heard", so it must not outlive the test.
  services::TakePushTokens(nullptr);

  services::CountEvent("analytics", "login", 1);
  EXPECT_EQ(files::Read(services::NotesFile()),
            "sign-in album: a token\nsign-out album\nsign-in album: refused\nanalytics login count=1\n");

  services::StartAttribution({.key = "private"}, {.conversion = hear});
  worker::HandOver();
  EXPECT_TRUE(heard.ends_with(R"([{"source": "organic"}])")) << heard;
  EXPECT_EQ(files::Read(services::NotesFile()).value_or("").find("private"), std::string::npos);
  // Replaces the callback that still refers to "heard".
  services::StartAttribution({}, {});
  services::Answers() = {};
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace engine
