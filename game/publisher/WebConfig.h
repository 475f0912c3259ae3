// The switches and addresses that the publisher serves over the network. The title loads them at each visit:
//
//   co_await WebConfigHelper::LoadWebConfig();
//   ConstData::SetServer(WebConfigSetting::Current().OstrelWebServer);
//
// An index file names the configuration files; all of them together make one record. When anything fails the
// built-in defaults are in force.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Step.h"
#include "game/publisher/Config.h"

namespace game::publisher {

struct WebConfig {
  enum class StatusCode { Ready = 0, WebOpenError = 1, Exception = 2, NotReady = 3 };

  bool UseReporter = false;  // the debug tools and the game's own log lines
  bool UseLogException = true;
  std::string BundleUrl;  // of the assets
  int BundleBuildNumber = 0;
  std::string LineChannelID = "1000000000";
  std::string OstrelWebServer = "http://127.0.0.1:8080/";  // the game server
  std::string AuthCenterUrl = "http://127.0.0.1:8080/";
};

struct SiteContent {
  std::string Name;
  game::publisher::WebConfig WebConfig;
};

// Hears of each change of the configuration in force.
class IWebConfigUpdate {
 public:
  virtual ~IWebConfigUpdate() = default;
  virtual void OnWebConfigUpdate(bool skipWebConfig, const WebConfig& config) = 0;
};

class WebConfigSetting : public Config<WebConfigSetting> {
 public:
  std::string WebConfigIndexFileUrl;
  std::vector<SiteContent> LocalSite;  // for tools
  std::string SelectedSite;

  void Read(const nlohmann::json& json);

  static std::string Version();  // of the application

  // What holds now, the defaults before the first load. To be asked anew each time.
  static const WebConfig& Current();
  const std::shared_ptr<const SiteContent>& RuntimeConfig() const { return m_RuntimeConfig; }
  void SetRuntimeConfig(std::shared_ptr<const SiteContent> site);  // none is an error
  void SetRuntimeConfig(std::string_view groupTag);                // one of LocalSite, by its name

  bool SkipWebConfig() const { return m_SkipWebConfig; }  // no load happens
  void SetSkipWebConfig(bool skip);

  static void AddListener(IWebConfigUpdate* listener);
  static void RemoveListener(IWebConfigUpdate* listener);

 private:
  void UpdateRuntimeConfig();

  bool m_SkipWebConfig = true;
  std::shared_ptr<const SiteContent> m_RuntimeConfig = std::make_shared<SiteContent>();
};

// How this application was built.
class ProjectConfig : public Config<ProjectConfig> {
 public:
  enum class BuildLoadType { resources = 0, assetBundle = 1 };

  BuildLoadType LoadType = BuildLoadType::assetBundle;
  int BuildNumber = 200'000;
  std::string CipherText;  // eight letters for values in the device's store; the same in all versions

  void Read(const nlohmann::json& json);
  static std::string Version();  // of the application
};

struct WebConfigLoader {
  // The record only comes with Ready. Called once.
  using Completion = std::function<void(WebConfig::StatusCode, const WebConfig*)>;

  // Both throw std::invalid_argument for an empty address or list.
  static void Load(const std::string& webConfigIndexFileUrl, Completion completion);
  static void Load(const std::string& webConfigBaseUrl, std::vector<std::string> webConfigFiles,
                   Completion completion);
};

struct WebConfigHelper {
  static inline bool HasError = false;  // the last load failed
  static engine::Step LoadWebConfig();
};

}  // namespace game::publisher
