// What objects and arrays of JSON2 are made of. A reply holds tens of thousands of values, so a whole tree
// lives in one piece of memory that is freed at once, and its texts are parts of the text that was read.
#pragma once

#include <cstring>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "game/util/JSON2.h"

namespace game::detail {

struct JSON2Document;

// Deeper texts end there: no server writes them, and every level costs a call.
inline constexpr int JSON2_DEEPEST = 200;

struct JSON2Entry {
  const char* key = "";
  union {
    const char* text = "";
    JSON2Container* child;
  };
  std::uint32_t keyLength = 0;
  std::uint32_t textLength = 0;
  JSONType type = JSONType::JTString;

  static JSON2Entry OfText(JSONType type, std::string_view text) {
    JSON2Entry entry;
    entry.type = type;
    entry.text = text.data();
    entry.textLength = static_cast<std::uint32_t>(text.size());
    return entry;
  }
  static JSON2Entry OfChild(JSONType type, JSON2Container* child) {
    JSON2Entry entry;
    entry.type = type;
    entry.child = child;
    return entry;
  }

  bool HasText() const { return type < JSONType::JTObject; }
  std::string_view Key() const { return {key, keyLength}; }
  std::string_view Text() const {
    return HasText() ? std::string_view(text, textLength) : std::string_view();
  }
};

struct JSON2Container {
  using Index = std::unordered_map<std::string_view, std::uint32_t>;
  static constexpr std::uint32_t INDEXED_FROM = 24;

  explicit JSON2Container(JSON2Document& owner) : document(&owner) {}

  JSON2Entry* Find(std::string_view key) const;
  // The entry must not be there yet.
  void Add(std::string_view key, JSON2Entry entry);
  void Insert(std::uint32_t place, const JSON2Entry& entry);
  JSON2Entry* begin() const { return entries; }
  JSON2Entry* end() const { return entries + count; }

  JSON2Document* document;
  JSON2Entry* entries = nullptr;
  std::uint32_t count = 0;
  std::uint32_t capacity = 0;
  std::uint64_t marks = 0;  // a bit for each key: most new keys are known to be new without a search
  Index* index = nullptr;   // of large objects
};

struct JSON2Document {
  JSON2Document(std::string text, std::size_t room) : source(std::move(text)), nextBlock(room) {}

  void* Allocate(std::size_t size) {
    size = (size + 7) & ~std::size_t{7};
    if (size > static_cast<std::size_t>(end - next)) MakeRoom(size);
    return std::exchange(next, next + size);
  }
  void MakeRoom(std::size_t size);
  std::string_view Keep(std::string_view text);
  JSON2Container* MakeContainer() { return new (Allocate(sizeof(JSON2Container))) JSON2Container(*this); }

  std::string source;
  std::vector<std::unique_ptr<char[]>> blocks;
  std::vector<std::unique_ptr<JSON2Container::Index>> indices;
  std::vector<std::shared_ptr<JSON2Container>> guests;  // containers of other documents that were put in
  char* next = nullptr;
  char* end = nullptr;
  std::size_t nextBlock;
  JSON2Container root{*this};
};

inline std::uint64_t MarkOf(std::string_view key) {
  if (key.empty()) return 1;
  const auto first = static_cast<unsigned char>(key.front()), last = static_cast<unsigned char>(key.back());
  const auto middle = static_cast<unsigned char>(key[key.size() / 2]);
  return std::uint64_t{1} << ((first * 7 + middle * 13 + last * 29 + key.size()) & 63);
}

inline JSON2Entry* JSON2Container::Find(std::string_view key) const {
  if (!(marks & MarkOf(key))) return nullptr;
  if (index) {
    const auto place = index->find(key);
    return place == index->end() ? nullptr : entries + place->second;
  }
  for (JSON2Entry& entry : *this) {
    if (entry.Key() == key) return &entry;
  }
  return nullptr;
}

}  // namespace game::detail
