// Records that are kept as JSON. Each lists its fields once, under the names that they have in the file:
//
//   struct Deck {
//     std::string name;
//     std::vector<int> cards;
//     void Fields(auto field) {
//       field("name", name);
//       field("cards", cards);
//     }
//   };
//
// Fields may be numbers, texts, records, and lists, sets and maps of them. What a file lacks, or holds in
// another form, keeps the value that a new record has.
#pragma once

#include <charconv>
#include <map>
#include <set>
#include <string>
#include <type_traits>
#include <vector>

#include "sample/server/Json.h"

namespace sample {

template <class T>
concept RecordType = requires(T& record) { record.Fields([](const char*, auto&) {}); };

template <class T>
Json WriteRecord(const T& value);
template <class T>
void ReadRecord(const Json& json, T& value);

namespace detail {

template <class T>
inline constexpr bool IS_MAP = false;
template <class Key, class Value>
inline constexpr bool IS_MAP<std::map<Key, Value>> = true;
template <class T>
inline constexpr bool IS_LIST = false;
template <class T>
inline constexpr bool IS_LIST<std::vector<T>> = true;
template <class T>
inline constexpr bool IS_LIST<std::set<T>> = true;

}  // namespace detail

template <class T>
Json WriteRecord(const T& value) {
  if constexpr (RecordType<T>) {
    Json json = Json::object();
    const_cast<T&>(value).Fields(
        [&](const char* name, const auto& field) { json[name] = WriteRecord(field); });
    return json;
  } else if constexpr (detail::IS_MAP<T>) {
    Json json = Json::object();
    for (const auto& [key, one] : value) json[std::to_string(key)] = WriteRecord(one);
    return json;
  } else if constexpr (detail::IS_LIST<T>) {
    Json json = Json::array();
    for (const auto& one : value) json.push_back(WriteRecord(one));
    return json;
  } else {
    return value;
  }
}

template <class T>
void ReadRecord(const Json& json, T& value) {
  if constexpr (RecordType<T>) {
    value.Fields([&](const char* name, auto& field) {
      if (const auto place = json.find(name); place != json.end()) ReadRecord(*place, field);
    });
  } else if constexpr (detail::IS_MAP<T>) {
    if (!json.is_object()) return;
    for (const auto& [name, one] : json.items()) {
      typename T::key_type key{};
      const char* const end = name.data() + name.size();
      if (std::from_chars(name.data(), end, key).ptr == end) ReadRecord(one, value[key]);
    }
  } else if constexpr (detail::IS_LIST<T>) {
    if (!json.is_array()) return;
    for (const Json& one : json) {
      typename T::value_type element{};
      ReadRecord(one, element);
      value.insert(value.end(), std::move(element));
    }
  } else if constexpr (std::is_same_v<T, bool>) {
    if (json.is_boolean()) value = json.template get<bool>();
  } else if constexpr (std::is_arithmetic_v<T>) {
    if (json.is_number()) value = json.template get<T>();
  } else {
    if (json.is_string()) value = json.template get<T>();
  }
}

}  // namespace sample
