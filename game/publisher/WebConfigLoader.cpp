// Fetches the index and the files that it names, and makes one record of them.
#include "game/publisher/JsonHelper.h"
#include "game/publisher/Loggers.h"
#include "game/publisher/WebClientHelper.h"
#include "game/publisher/WebConfig.h"

namespace game::publisher {

// Defined in WebConfig.cpp. The JSON library must see this declaration to turn the merged object
// into a WebConfig.
void from_json(const nlohmann::json& json, WebConfig& config);

namespace {

using StatusCode = WebConfig::StatusCode;
using Completion = WebConfigLoader::Completion;

struct WebConfigIndexFile {
  std::string BaseUrl;
  std::vector<std::string> Files;
};
// Absent keys give empty values, which the second Load refuses, so an incomplete index ends as an
// Exception.
void from_json(const nlohmann::json& json, WebConfigIndexFile& index) {
  index.BaseUrl = json.value("BaseUrl", "");
  index.Files = json.value("Files", std::vector<std::string>());
}

// What the requests for one list share. The callbacks own it together, and it goes with the last
// of them.
struct Load {
  std::vector<std::string> files;
  std::map<std::string, std::pair<HttpResult, std::string>> replies;
  // Counts answers, not entries in replies: with the files a, b, a there are two entries but three
  // answers, and the count must reach three.
  std::size_t replyCount = 0;
  Completion completion;
};

// A page that a captive network sends instead can be long.
std::string Shown(const std::string& text) {
  constexpr std::size_t MOST = 1000;
  return UnitSubstring(CleanText(text), 0, MOST);
}

void Fail(const std::exception& failure, const Completion& completion) {
  ShareLogger::Instance()->Error("WebConfig Status Exception : {0}", failure.what());
  completion(StatusCode::Exception, nullptr);
}

// The list decides which file has the last word, not the order of arrival.
void OnWebConfigFileResponse(const Load& load) {
  // Declared outside the try, so that completion can run after it. An exception from completion
  // itself would otherwise be caught and lead to a second call.
  WebConfig config;
  try {
    nlohmann::json merged = nlohmann::json::object();
    // Runs only when all answers are in. One failed or unreadable file ends the whole load, so no
    // partial record comes into force.
    for (const std::string& file : load.files) {
      const auto& [result, text] = load.replies.at(file);
      if (result != HttpResult::OK) {
        throw std::runtime_error(Format("File : {0}, Status: WebOpenError, HttpResult: {1}, Contnet : {2}",
                                        file, NameOf(result), Shown(text)));
      }
      JsonHelper::Merge(merged, JsonHelper::Parse(text, file));
      ShareLogger::Instance()->Info("{0} :\n{1}", file, Shown(text));
    }
    // Files that parse but hold no keys count as a failure, not as a record of defaults.
    if (merged.empty()) {
      ShareLogger::Instance()->Error("No webConfig.");
      load.completion(StatusCode::WebOpenError, nullptr);
      return;
    }
    config = merged.get<WebConfig>();
  } catch (const std::exception& failure) {
    Fail(failure, load.completion);
    return;
  }
  // The pointer is to a local, valid only during the call; the receiver copies the record.
  load.completion(StatusCode::Ready, &config);
}

}  // namespace

void WebConfigLoader::Load(const std::string& webConfigIndexFileUrl, Completion completion) {
  // Thrown straight to the caller, before a request is sent. From here on failures go to
  // completion instead.
  if (webConfigIndexFileUrl.empty())
    throw std::invalid_argument("URL can't be empty (webConfigIndexFileUrl)");
  ShareLogger::Instance()->Info(webConfigIndexFileUrl);
  WebClientHelper::Get(webConfigIndexFileUrl, [completion](HttpResult result, const std::string& text) {
    try {
      if (result != HttpResult::OK) {
        throw std::runtime_error(
            Format("[WebConfigIndexFile] Status: WebOpenError, HttpResult: {0}, Contnet : {1}",
                   NameOf(result), Shown(text)));
      }
      WebConfigIndexFile index = JsonHelper::FromJson<WebConfigIndexFile>(text);
      // An empty base address or list throws inside this try, so it reaches completion like a bad
      // answer.
      Load(index.BaseUrl, std::move(index.Files), completion);
    } catch (const std::exception& failure) {
      Fail(failure, completion);
    }
  });
}

void WebConfigLoader::Load(const std::string& webConfigBaseUrl, std::vector<std::string> webConfigFiles,
                           Completion completion) {
  if (webConfigBaseUrl.empty()) throw std::invalid_argument("URL can't be empty (webConfigBaseUrl)");
  if (webConfigFiles.empty()) throw std::invalid_argument("Files can't be empty (webConfigFiles)");
  // Qualified, because inside this class plain Load means the function.
  const auto load = std::make_shared<publisher::Load>();
  // The full list is in place before the first request, since the callbacks compare their count
  // with its size.
  load->files = std::move(webConfigFiles);
  load->completion = std::move(completion);
  for (const std::string& file : load->files) {
    // Joined as they stand: "conf/" and "a.json" give "conf/a.json", so the base must bring its
    // own slash.
    ShareLogger::Instance()->Info(webConfigBaseUrl + file);
    WebClientHelper::Get(webConfigBaseUrl + file, [load, file](HttpResult result, const std::string& text) {
      load->replies[file] = {result, text};
      // Failed answers count too, otherwise one missing file would keep completion from being
      // called. The answers come on the main thread, so the count needs no lock.
      if (++load->replyCount == load->files.size()) OnWebConfigFileResponse(*load);
    });
  }
}

}  // namespace game::publisher
