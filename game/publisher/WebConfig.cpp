/*
 * Holds the configuration in force and replaces it when the title loads a new one. Read fills the
 * settings from JSON; LoadWebConfig then asks WebConfigLoader for the remote record, puts it or
 * the defaults in force through SetRuntimeConfig, and waits until that is done. Each replacement
 * passes through UpdateRuntimeConfig, which sets Util::UseReporter before it calls the listeners.
 */
#include "game/publisher/WebConfig.h"

#include "engine/device/Device.h"
#include "game/publisher/EngineLogger.h"
#include "game/publisher/JsonHelper.h"
#include "game/publisher/Singleton.h"
#include "game/util/Util.h"

namespace game::publisher {

namespace {

// Not owned: a listener has to be removed before it is destroyed. There is no lock here.
std::vector<IWebConfigUpdate*> listeners;

}  // namespace

// An absent key leaves its field alone, so the defaults of WebConfig show through; a value of the
// wrong type throws. WebConfigLoader.cpp declares this function too, so it cannot be static.
void from_json(const nlohmann::json& json, WebConfig& config) {
  const auto read = [&json](const char* key, auto& field) {
    if (const auto place = json.find(key); place != json.end()) place->get_to(field);
  };
  read("UseReporter", config.UseReporter);
  read("UseLogException", config.UseLogException);
  read("BundleUrl", config.BundleUrl);
  read("BundleBuildNumber", config.BundleBuildNumber);
  read("LineChannelID", config.LineChannelID);
  read("OstrelWebServer", config.OstrelWebServer);
  read("AuthCenterUrl", config.AuthCenterUrl);
}

static void from_json(const nlohmann::json& json, SiteContent& site) {
  site.Name = json.value("Name", "");
  site.WebConfig = json.value("WebConfig", WebConfig());
}

// --- The settings ---

void WebConfigSetting::Read(const nlohmann::json& json) {
  WebConfigIndexFileUrl = json.value("WebConfigIndexFileUrl", WebConfigIndexFileUrl);
  m_SkipWebConfig = json.value("SkipWebConfig", m_SkipWebConfig);
  SelectedSite = json.value("SelectedSite", SelectedSite);
  LocalSite = json.value("LocalSite", LocalSite);
  // What holds until the first load.
  m_RuntimeConfig = std::make_shared<SiteContent>(json.value("RuntimeConfig", SiteContent()));
  // Set by hand, because Read bypasses SetRuntimeConfig and calls no listener.
  Util::UseReporter = m_RuntimeConfig->WebConfig.UseReporter;
}

std::string WebConfigSetting::Version() {
  return ProjectConfig::Version();
}

// The reference points into the record in force, which may be freed when another replaces it.
const WebConfig& WebConfigSetting::Current() {
  static const WebConfig defaults;
  const WebConfigSetting* setting = Instance();
  return setting ? setting->m_RuntimeConfig->WebConfig : defaults;
}

void WebConfigSetting::SetRuntimeConfig(std::shared_ptr<const SiteContent> site) {
  if (!site) throw std::invalid_argument("RuntimeConfig");
  // Compares pointers, not contents: an equal record in a new object is still announced.
  if (site == m_RuntimeConfig) return;
  m_RuntimeConfig = std::move(site);
  UpdateRuntimeConfig();
}

void WebConfigSetting::SetRuntimeConfig(std::string_view groupTag) {
  // The first site of that name wins. An unknown name leaves the configuration as it is.
  const auto place = std::find_if(LocalSite.begin(), LocalSite.end(),
                                  [groupTag](const SiteContent& site) { return site.Name == groupTag; });
  if (place != LocalSite.end()) {
    SetRuntimeConfig(std::make_shared<const SiteContent>(*place));
  } else {
    ShareLogger::Instance()->Info("GroupTag {0} not found", groupTag);
  }
}

void WebConfigSetting::SetSkipWebConfig(bool skip) {
  if (skip == m_SkipWebConfig) return;
  m_SkipWebConfig = skip;
  UpdateRuntimeConfig();
}

void WebConfigSetting::AddListener(IWebConfigUpdate* listener) {
  listeners.push_back(listener);
}
void WebConfigSetting::RemoveListener(IWebConfigUpdate* listener) {
  std::erase(listeners, listener);
}

void WebConfigSetting::UpdateRuntimeConfig() {
  // Keeps the record alive for the whole round, even if a listener puts another in force.
  const std::shared_ptr<const SiteContent> site = m_RuntimeConfig;
  Util::UseReporter = site->WebConfig.UseReporter;
  // Goes through a copy, since a listener may add or remove listeners while it is called.
  for (IWebConfigUpdate* listener : std::vector(listeners)) {
    const std::string name = engine::detail::ReadableName(typeid(*listener));
    ShareLogger::Instance()->Info("<{0}> Update RuntimeConfig", name);
    listener->OnWebConfigUpdate(m_SkipWebConfig, site->WebConfig);
  }
}

void ProjectConfig::Read(const nlohmann::json& json) {
  LoadType = static_cast<BuildLoadType>(json.value("LoadType", static_cast<int>(LoadType)));
  BuildNumber = json.value("BuildNumber", BuildNumber);
  CipherText = json.value("CipherText", CipherText);
}

std::string ProjectConfig::Version() {
  return device::Facts().version;
}

// --- The load ---

Step WebConfigHelper::LoadWebConfig() {
  // A static is initialised once, so the logger is set up at the first load only, before the first
  // message below.
  static const bool isLogging = (EngineLogger::Initialize(), true);
  static_cast<void>(isLogging);
  HasError = false;
  WebConfigSetting* setting = WebConfigSetting::Instance();
  // The record from Read stays in force, and HasError is already false.
  if (!setting || setting->SkipWebConfig()) co_return;

  // An answer to an earlier visit of the title must not end this one.
  static int lastLoad = 0;
  // If visit 2 starts while visit 1 still waits, lastLoad is 2, and the late answer to load 1
  // changes nothing.
  const int load = ++lastLoad;
  const auto isDone = std::make_shared<bool>(false);
  // load, isDone and setting are captured by value, but lastLoad is static and read afresh at the
  // time of the answer.
  const auto onFinish = [=](WebConfig::StatusCode status, const WebConfig* config) {
    if (load != lastLoad) return;
    constexpr const char* NAMES[] = {"Ready", "WebOpenError", "Exception", "NotReady"};
    HasError = status != WebConfig::StatusCode::Ready;
    // The config pointer is null on failure and must not be read then. HasError is set first and
    // isDone last, so listeners see the new HasError, and the waiting title goes on only after
    // they have been called.
    setting->SetRuntimeConfig(
        std::make_shared<const SiteContent>(HasError ? SiteContent{} : SiteContent{"Remote", *config}));
    if (HasError) {
      ShareLogger::Instance()->Error("Can't get webconfig {0}", NAMES[static_cast<int>(status)]);
    }
    *isDone = true;
  };
  // Only an empty address throws here; later failures come through onFinish. Both ways end with
  // isDone set, or the wait below would not finish.
  try {
    WebConfigLoader::Load(setting->WebConfigIndexFileUrl, onFinish);
  } catch (const std::invalid_argument& failure) {
    ShareLogger::Instance()->Error("WebConfig Status Exception : {0}", failure.what());
    onFinish(WebConfig::StatusCode::Exception, nullptr);
  }
  co_await Until([isDone] { return *isDone; });

  if (const Ref<Node> viewer = Keeper::GetInstance("Reporter")) {
    viewer->SetActive(WebConfigSetting::Current().UseReporter);
  }
}

}  // namespace game::publisher
