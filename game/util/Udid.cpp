/*
 * Remembers the API level of this installation's first start and whether a takeover code was
 * issued, as a small JSON record in persistent storage. Init has to run first: it fills the two
 * variables that NeedToIssueTakeoverCode compares. GetUdid asks the device and needs neither.
 */
#include "game/util/Udid.h"

#include <nlohmann/json.hpp>

#include "engine/device/Device.h"
#include "game/util/GameFiles.h"
#include "game/util/Util.h"
#include "game/util/Versions.h"

namespace game::Udid {
namespace {

using nlohmann::json;

constexpr char DEVICE_CONFIGURE_FILE[] = "d.c";
constexpr int ANDROID_OREO_API_LEVEL = 26;

int current_api_level = 0;
DeviceConfigure configure;

std::optional<DeviceConfigure> Load() {
  const std::optional<std::string> file = Util::LoadFile(Util::PersistentPath(DEVICE_CONFIGURE_FILE));
  // A missing file is parsed as empty text and, like broken JSON, gives no object instead of an
  // exception, so Init starts a new record.
  const json record = json::parse(file.value_or(""), nullptr, false);
  if (!record.is_object()) return std::nullopt;
  const auto level = record.find("FirstApiLevel"), code = record.find("HasTakeoverCode");
  if (level == record.end() || !level->is_number_integer()) return std::nullopt;
  if (code == record.end() || !code->is_boolean()) return std::nullopt;
  return DeviceConfigure{level->get<int>(), code->get<bool>()};
}

bool Save() {
  const json record = {{"FirstApiLevel", configure.FirstApiLevel},
                       {"HasTakeoverCode", configure.HasTakeoverCode}};
  return Util::SaveFile(Util::PersistentPath(DEVICE_CONFIGURE_FILE), record.dump());
}

}  // namespace

void Init() {
  current_api_level = Util::ParseInt(Util::GetOperatingVersion());
  if (const std::optional<DeviceConfigure> noted = Load()) {
    configure = *noted;
  } else {
    configure = {current_api_level, false};
    Save();
  }
}

std::string GetUdid() {
  return device::Facts().uniqueId;
}

bool NeedToIssueTakeoverCode() {
  // First started on level 25 and now on 26: true until a code is noted. First started on 26:
  // false.
  return configure.FirstApiLevel < ANDROID_OREO_API_LEVEL && current_api_level >= ANDROID_OREO_API_LEVEL &&
         !configure.HasTakeoverCode;
}

bool IssuedTakeoverCode() {
  configure.HasTakeoverCode = true;
  return Save();
}

}  // namespace game::Udid
