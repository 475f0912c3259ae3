// Reads records and lists out of replies. A missing list is an empty one.
#pragma once

#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/server/DBConnect.h"

namespace game {

// None unless the call has completed.
template <class Record>
std::optional<Record> ReadCompleted(const JSON2Object& json) {
  if (!DBConnect::Get()->HasReply(json)) return {};
  return Record(json);
}

inline std::vector<int> ReadNumbers(const JSON2Object& json, std::string_view list) {
  std::vector<int> numbers;
  const JSON2Array array = json.getJSON2Array(list);
  for (int i = 0; i < array.size(); ++i) numbers.push_back(array.getInt(i));
  return numbers;
}

// One record for each object of the list, made from it.
template <class Make>
auto ReadList(const JSON2Object& json, std::string_view list, Make make) {
  std::vector<std::invoke_result_t<Make, const JSON2Object&>> records;
  const JSON2Array array = json.getJSON2Array(list);
  for (int i = 0; i < array.size(); ++i) records.push_back(make(array.getJSON2Object(i)));
  return records;
}
inline std::vector<JSON2Object> ReadObjects(const JSON2Object& json, std::string_view list) {
  return ReadList(json, list, [](const JSON2Object& one) { return one; });
}
template <class Record>
std::vector<Record> ReadList(const JSON2Object& json, std::string_view list) {
  return ReadList(json, list, [](const JSON2Object& one) { return Record(one); });
}

// The same for records of two numbers, an item and how many of it above all.
template <class Record>
std::vector<Record> ReadPairs(const JSON2Object& json, std::string_view list, std::string_view first,
                              std::string_view second) {
  return ReadList(json, list,
                  [&](const JSON2Object& one) { return Record{one.getInt(first), one.getInt(second)}; });
}

// One number out of each object of the list.
inline std::vector<int> ReadColumn(const JSON2Object& json, std::string_view list, std::string_view key) {
  return ReadList(json, list, [&](const JSON2Object& one) { return one.getInt(key); });
}

// The last of equal keys counts.
inline engine::OrderedMap<int, int> ReadMap(const JSON2Object& json, std::string_view list,
                                            std::string_view key, std::string_view value) {
  engine::OrderedMap<int, int> map;
  ReadList(json, list, [&](const JSON2Object& one) { return map[one.getInt(key)] = one.getInt(value); });
  return map;
}

}  // namespace game
