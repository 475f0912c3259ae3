// Ordinary JSON, for records of the publisher's services. A record reads itself through nlohmann's from_json.
//
// No message quotes what it could not read: answers carry tokens.
#pragma once

#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Format.h"
#include "engine/base/Living.h"

namespace game::publisher {

struct JsonHelper {
  using Json = nlohmann::json;

  // Throws a std::runtime_error that says where the text is damaged.
  static Json Parse(std::string_view text, std::string_view type);
  template <class T>
  static T FromJson(std::string_view text) {
    const std::string type = engine::detail::ReadableName(typeid(T));
    const Json json = Parse(text, type);
    try {
      return json.get<T>();
    } catch (const Json::exception& failure) {
      throw std::runtime_error(Reason(text, type, failure.what()));
    }
  }

  template <class T>
  static std::string ToJson(const T& object) {
    return Json(object).dump(2, ' ', false, Json::error_handler_t::replace);
  }

  // Puts every property of the second object on the first. Inner objects are replaced whole.
  // They are moved: copies of deep ones would use up the stack.
  static void Merge(Json& first, Json second) {
    for (auto& [key, value] : second.get_ref<Json::object_t&>()) first[key] = std::move(value);
  }

 private:
  static std::string Reason(std::string_view text, std::string_view type, std::string_view reason);
};

}  // namespace game::publisher
