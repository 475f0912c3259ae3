/*
 * Loads one settings file and hands its parsed JSON to the caller's reader. A missing file, text
 * that does not parse and a reader that throws all end in an error line and false.
 */
#include "game/publisher/Config.h"

#include "engine/assets/Resources.h"
#include "game/publisher/JsonHelper.h"
#include "game/publisher/Loggers.h"

namespace game::publisher {

bool detail::ReadSettings(const std::string& path, const std::function<void(const nlohmann::json&)>& read) {
  const std::shared_ptr<Bytes> text = resources::Load<Bytes>(path);
  if (!text) {
    ShareLogger::Instance()->Error(path + " is not exists");
    return false;
  }
  try {
    read(JsonHelper::Parse(*text, path));
    return true;
  } catch (const std::exception& failure) {
    ShareLogger::Instance()->Error("{0} : {1}", path, failure.what());
    return false;
  }
}

}  // namespace game::publisher
