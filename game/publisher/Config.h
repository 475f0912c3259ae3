// Settings that ship with the application, a file of JSON for each kind:
//
//   class MapConfig : public Config<MapConfig> {     // content/Settings/MapConfig.json
//    public:
//     int Zoom = 1;
//     void Read(const nlohmann::json& json);         // what is missing keeps its default
//   };
//   if (MapConfig* config = MapConfig::Instance()) ...
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <typeinfo>

#include "engine/base/Living.h"

namespace game::publisher {

namespace detail {
// False, after a log line, when the file is missing or damaged.
bool ReadSettings(const std::string& path, const std::function<void(const nlohmann::json&)>& read);
}  // namespace detail

template <class T>
class Config {
 public:
  // None when there is no such file; the next call looks again.
  static T* Instance() {
    const std::lock_guard guard(m_Lock);
    if (!m_Instance) {
      auto loaded = std::make_unique<T>();
      const auto read = [&loaded](const nlohmann::json& json) { loaded->Read(json); };
      if (detail::ReadSettings(GetPath(), read)) m_Instance = loaded.release();
    }
    return m_Instance;
  }
  static std::string GetPath() { return "Settings/" + engine::detail::ReadableName(typeid(T)); }

 private:
  static inline std::mutex m_Lock;
  static inline T* m_Instance = nullptr;  // never destroyed: it is read to the last
};

}  // namespace game::publisher
