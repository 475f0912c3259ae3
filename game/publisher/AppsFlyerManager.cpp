#include "game/publisher/AppsFlyerManager.h"

#include "engine/device/Services.h"
#include "engine/scene/Description.h"

namespace game {

void AppsFlyerManager::Describe(Description& description) {
  description.Field("anonymizeUser", &AppsFlyerManager::AnonymizeUser);
}

void AppsFlyerManager::OnStart() {
  if (isStarted) return;
  const std::string id = services::StartAttribution(AnonymizeUser);
  LogInfo("[AppsFlyerManager.Start] Id: {0}", id);
  isStarted = true;
}

ENGINE_COMPONENT(AppsFlyerManager);

}  // namespace game
