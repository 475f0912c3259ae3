// The configuration, fetched from the sample world's server and from broken ones.
#include "game/publisher/WebConfig.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Worker.h"
#include "engine/host/Host.h"
#include "engine/net/Http.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "game/publisher/WebClientHelper.h"
#include "game/util/Util.h"
#include "sample/server/Server.h"
#include "tests/engine/net/WireServer.h"

namespace game::publisher {
namespace {

// An empty component for the loading routine to run on.
class Stage : public Component {};

class WebConfigTest : public testing::Test {
 protected:
  // The setting is one shared object. Skipping must be off at the start, or a load would leave the
  // configuration as it is.
  void SetUp() override {
    clock::UseVirtual(1'700'000'000);
    host::FindContent();
    stage = Node::Create("Stage")->Add<Stage>();
    setting = WebConfigSetting::Instance();
    ASSERT_TRUE(setting);
    EXPECT_FALSE(setting->SkipWebConfig());
  }
  // Takes back what a load or a test may have changed for the whole process: the runtime
  // configuration, the logger and the answers held back.
  void TearDown() override {
    setting->SetRuntimeConfig(std::make_shared<const SiteContent>());
    Util::SetLogger(nullptr);
    http::StopHoldingBack();
    scenes::End();
    worker::Stop();
  }

  // Frames run on the virtual clock while the answers come from real threads, so each frame is
  // followed by a short real wait. After 3000 frames the test fails instead of hanging.
  void Load() {
    const Routine routine = stage->StartRoutine(WebConfigHelper::LoadWebConfig());
    for (int frames = 0; routine.IsRunning(); ++frames) {
      ASSERT_LT(frames, 3000);
      frame::Run(1.0f / clock::FRAMES_PER_SECOND);
      worker::WaitForResults(0.002);
    }
  }

  // Loads from a server that gives these bodies by path; a path without one is not found.
  void LoadFrom(std::map<std::string, std::string> bodies) {
    WireServer server([&bodies](const std::string& request) {
      // Takes the path from the request line: in "GET /index HTTP/1.1" the first five characters
      // are skipped and the text up to the next space is "index".
      const std::string path = request.substr(5, request.find(' ', 5) - 5);
      const auto place = bodies.find(path);
      return place == bodies.end() ? HttpAnswer("404 Not Found", "") : HttpAnswer("200 OK", place->second);
    });
    const std::string address = server.Address();
    // The address is known only once the server is up, so SERVER is filled in afterwards. The
    // server's function holds the map by reference and therefore gives the finished bodies.
    for (auto& [path, body] : bodies) body = ReplaceAll(body, "SERVER", address);
    setting->WebConfigIndexFileUrl = address + "index";
    Load();
  }

  Ref<Stage> stage;
  WebConfigSetting* setting = nullptr;
};

TEST_F(WebConfigTest, TheSampleWorldTellsWhereItIs) {
  const sample::Server server;
  // The address ends with a slash, so paths are appended without one.
  setting->WebConfigIndexFileUrl = server.Address() + "config/index.json";
  Load();
  EXPECT_FALSE(WebConfigHelper::HasError);
  EXPECT_EQ(WebConfigSetting::Current().OstrelWebServer, server.Address());
  EXPECT_EQ(WebConfigSetting::Current().BundleUrl, server.Address() + "assets/");
  EXPECT_FALSE(Util::UseReporter);
}

// The order in the index decides, not the order of arrival: "b" arrives first and still overrides
// "a". What "b" does not name, such as BundleUrl, stays as "a" set it.
TEST_F(WebConfigTest, TheLaterFileHasTheLastWord) {
  // An unknown field nested 100,000 deep has to be passed over; a reader that called itself for
  // each bracket could run out of stack.
  const std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
  http::HoldBack("/a", 1);  // so it arrives last
  LoadFrom({{"index", R"({"BaseUrl": "SERVER", "Files": ["a", "b"]})"},
            {"a", R"({"OstrelWebServer": "first", "BundleUrl": "kept", "UseReporter": true})"},
            {"b", R"({"OstrelWebServer": "second", "unknown": )" + deep + "}"}});
  EXPECT_FALSE(WebConfigHelper::HasError);
  EXPECT_EQ(setting->RuntimeConfig()->Name, "Remote");
  EXPECT_EQ(WebConfigSetting::Current().OstrelWebServer, "second");
  EXPECT_EQ(WebConfigSetting::Current().BundleUrl, "kept");
  EXPECT_TRUE(Util::UseReporter);
}

// One bad file spoils the whole load: the sound "a" with its "other" is not taken when "b" is
// missing, is a list or has a value of the wrong type. Two files that are well formed but say
// nothing count as a fault too.
TEST_F(WebConfigTest, AnyFaultLeavesTheDefaults) {
  const std::string index = R"({"BaseUrl": "SERVER", "Files": ["a", "b"]})";
  const std::string sound = R"({"OstrelWebServer": "other"})";
  const std::map<std::string, std::string> faults[] = {
      {},
      {{"index", "<html>"}},
      {{"index", R"({"BaseUrl": "", "Files": ["a"]})"}},
      {{"index", R"({"BaseUrl": "SERVER", "Files": []})"}},
      {{"index", R"({"BaseUrl": "SERVER", "Files": "a"})"}},
      {{"index", index}, {"a", sound}},
      {{"index", index}, {"a", sound}, {"b", "[1]"}},
      {{"index", index}, {"a", sound}, {"b", R"({"UseReporter": "yes"})"}},
      {{"index", index}, {"a", "{}"}, {"b", "{}"}},
  };
  for (std::size_t i = 0; i < std::size(faults); ++i) {
    SCOPED_TRACE(i);
    // An earlier configuration is put in first, so that a return to the defaults can be told from
    // leaving everything as it was.
    setting->SetRuntimeConfig(
        std::make_shared<const SiteContent>(SiteContent{"old", {.OstrelWebServer = "old"}}));
    LoadFrom(faults[i]);
    EXPECT_TRUE(WebConfigHelper::HasError);
    EXPECT_EQ(WebConfigSetting::Current().OstrelWebServer, WebConfig().OstrelWebServer);
  }
  setting->WebConfigIndexFileUrl.clear();
  Load();
  EXPECT_TRUE(WebConfigHelper::HasError);
}

// Setting the same site or the same skip flag again is not a change. While skipping is on, the
// load neither replaces the site nor tells anyone, so "b" is never heard; turning it off tells the
// old "a" once more.
TEST_F(WebConfigTest, ListenersHearOfEachChangeOnce) {
  struct Listener : IWebConfigUpdate {
    void OnWebConfigUpdate(bool skip, const WebConfig& config) override {
      heard += (skip ? "skip " : "") + config.BundleUrl + ";";
    }
    std::string heard;
  } listener;
  WebConfigSetting::AddListener(&listener);
  const auto site = std::make_shared<const SiteContent>(SiteContent{"tool", {.BundleUrl = "a"}});
  setting->SetRuntimeConfig(site);
  setting->SetRuntimeConfig(site);
  setting->SetSkipWebConfig(true);
  setting->SetSkipWebConfig(true);
  LoadFrom({{"index", R"({"BaseUrl": "SERVER", "Files": ["a"]})"}, {"a", R"({"BundleUrl": "b"})"}});
  EXPECT_EQ(setting->RuntimeConfig(), site);
  setting->SetSkipWebConfig(false);
  EXPECT_EQ(listener.heard, "a;skip a;a;");
  // The listener lives on this stack, so it must be off the list before the test ends.
  WebConfigSetting::RemoveListener(&listener);
}

// The word "private" is in the query and in the reply, so finding it in the log would mean that
// either one was written there.
TEST_F(WebConfigTest, AnswersComeWithTheirKindAndStayOutOfTheLog) {
  const std::pair<std::string, std::pair<HttpResult, std::string>> cases[] = {
      {"200 OK", {HttpResult::OK, "private"}},
      {"201 Created", {HttpResult::Created, "private"}},
      {"404 Not Found", {HttpResult::NetworkError, ""}},
  };
  for (const auto& [status, expected] : cases) {
    SCOPED_TRACE(status);
    std::string request;
    WireServer server([&](const std::string& text) {
      request = text;
      return HttpAnswer(status, "private");
    });
    std::optional<std::pair<HttpResult, std::string>> answer;
    WebClientHelper::Post(server.Address() + "call?token=private", "晚安",
                          [&](HttpResult result, const std::string& text) { answer = {result, text}; });
    for (int frames = 0; !answer && frames < 3000; ++frames) {
      frame::Run(1.0f / clock::FRAMES_PER_SECOND);
      worker::WaitForResults(0.002);
    }
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->first, expected.first);
    // For a network error the kind alone is checked, as the text is then not the server's body.
    if (expected.first != HttpResult::NetworkError) EXPECT_EQ(answer->second, expected.second);
    // The body follows the blank line after the headers as plain UTF-8, not escaped.
    EXPECT_TRUE(request.ends_with("\r\n\r\n晚安"));
    for (const std::string& line : LastLogLines(5))
      EXPECT_EQ(line.find("private"), std::string::npos) << line;
  }
}

}  // namespace
}  // namespace game::publisher
