// What requests are made of. The server reads keys in the order in which they are written.
//
//   return Call(Prot::Card_ChangeThumbnail, Numbers{{"slid", slot_id}, {"thmnum", image_no}});
#pragma once

#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "game/util/JSON2.h"

namespace game {

// A whole body of numbers, or some keys of one.
class Numbers {
 public:
  Numbers(std::initializer_list<std::pair<const char*, int>> values) : m_Values(values) {}
  void operator()(JSON2Object& body) const {
    for (const auto& [key, value] : m_Values) body.putInt(key, value);
  }

 private:
  std::vector<std::pair<const char*, int>> m_Values;
};

class Texts {
 public:
  Texts(std::initializer_list<std::pair<const char*, std::string>> values) : m_Values(values) {}
  void operator()(JSON2Object& body) const {
    for (const auto& [key, value] : m_Values) body.putString(key, value);
  }

 private:
  std::vector<std::pair<const char*, std::string>> m_Values;
};

inline JSON2Array WriteNumbers(const std::vector<int>& numbers) {
  JSON2Array array;
  for (const int number : numbers) array.putInt(number);
  return array;
}

inline JSON2Array WriteTexts(const std::vector<std::string>& texts) {
  JSON2Array array;
  for (const std::string& text : texts) array.putString(text);
  return array;
}

// An object for each record; `write` puts its keys.
template <class Records, class Write>
JSON2Array WriteList(const Records& records, Write write) {
  JSON2Array array;
  for (const auto& record : records) {
    JSON2Object one;
    write(one, record);
    array.putJSON2Object(one);
  }
  return array;
}

// Items and how many of each, from any record of these two numbers.
template <class Records>
JSON2Array WriteItems(const Records& items) {
  return WriteList(items, [](JSON2Object& one, const auto& item) {
    const auto& [id, quantity] = item;
    Numbers{{"id", id}, {"qty", quantity}}(one);
  });
}

}  // namespace game
