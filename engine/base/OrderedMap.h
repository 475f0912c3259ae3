// A map that remembers the order in which its keys came: first matches, ties, request bodies and files depend
// on it.
#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include <tsl/ordered_map.h>

namespace engine {

// Lets texts be looked up without making a std::string first.
struct TextHash {
  using is_transparent = void;
  std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

// A repeated key replaces the value at its old place; a removed key that returns comes last. A walk whose
// body changes the map goes over a copy.
template <class Key, class Value>
class OrderedMap {
  static constexpr bool TEXT = std::is_same_v<Key, std::string>;
  using Hash = std::conditional_t<TEXT, TextHash, std::hash<Key>>;
  using Equal = std::equal_to<>;
  using Map = tsl::ordered_map<Key, Value, Hash, Equal>;
  using Lookup = std::conditional_t<TEXT, std::string_view, Key>;

 public:
  using value_type = typename Map::value_type;

  Value& operator[](const Key& key) { return m_Map[key]; }
  void Set(const Key& key, Value value) { m_Map.insert_or_assign(key, std::move(value)); }
  bool PutIfAbsent(const Key& key, Value value) { return m_Map.try_emplace(key, std::move(value)).second; }
  bool Remove(const Lookup& key) {
    auto place = m_Map.find(key);
    if (place == m_Map.end()) return false;
    m_Map.erase(place);
    return true;
  }

  // Null when the key is missing. Valid until the map changes.
  Value* Find(const Lookup& key) {
    auto place = m_Map.find(key);
    return place == m_Map.end() ? nullptr : &place.value();
  }
  const Value* Find(const Lookup& key) const {
    auto place = m_Map.find(key);
    return place == m_Map.end() ? nullptr : &place->second;
  }
  Value Get(const Lookup& key, Value missing = {}) const {
    const Value* value = Find(key);
    return value ? *value : std::move(missing);
  }
  bool Contains(const Lookup& key) const { return m_Map.find(key) != m_Map.end(); }

  std::size_t Count() const { return m_Map.size(); }
  bool IsEmpty() const { return m_Map.empty(); }
  void Clear() { m_Map.clear(); }
  const value_type& At(std::size_t index) const { return *m_Map.nth(index); }

  // Pairs of key and value in order. `for (auto& [key, value] : map)` reads; ForEach lets the values be
  // changed.
  auto begin() const { return m_Map.begin(); }
  auto end() const { return m_Map.end(); }
  template <class Visit>
  void ForEach(Visit visit) {
    for (auto place = m_Map.begin(); place != m_Map.end(); ++place) visit(place->first, place.value());
  }

 private:
  Map m_Map;
};

}  // namespace engine
