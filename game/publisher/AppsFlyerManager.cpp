/*
 * Starts the attribution service from a scene component. The description fills in the key and the
 * choice of anonymity, OnStart hands both over with callbacks that only write to the log, and a
 * flag shared by the whole process makes later components return at once.
 */
#include "game/publisher/AppsFlyerManager.h"

#include "engine/device/Services.h"
#include "engine/scene/Description.h"
#include "game/util/Util.h"

namespace game {
namespace {

// The game does nothing with the service's answers. Testers read them.
services::AttributionAnswers Answers() {
  // The tag is kept as a bare pointer, which holds because the callers below pass string literals.
  const auto log = [](const char* tag) {
    return [tag](const std::string& text) { Util::Tr(Format("{0}: {1}", tag, text)); };
  };
  return {
      .request = [](int status) { Util::Tr(Format("AppsFlyerOnRequestResponse: status code {0}", status)); },
      .event = [](int status) { Util::Tr(Format("OnRequestResponse: status code {0}", status)); },
      .conversion = log("onConversionDataSuccess"),
      .conversionFailure = log("onConversionDataFail"),
      .appOpen = log("onAppOpenAttribution"),
      .appOpenFailure = log("onAppOpenAttributionFailure"),
  };
}

}  // namespace

void AppsFlyerManager::Describe(Description& description) {
  description.Field("devKey", &AppsFlyerManager::dev_Key_);
  description.Field("anonymizeUser", &AppsFlyerManager::AnonymizeUser);
}

void AppsFlyerManager::OnStart() {
  if (isStarted) return;
  const std::string id = services::StartAttribution({.key = dev_Key_, .anonymous = AnonymizeUser}, Answers());
  LogInfo("[AppsFlyerManager.Start] Id: {0}", id);
  // Set after the call has returned, so an exception from it leaves the way open for another try.
  isStarted = true;
}

ENGINE_COMPONENT(AppsFlyerManager);

}  // namespace game
