// The game's own dialect of JSON: request bodies, replies of the server and the files on the device.
//
//   JSON2Object body;
//   body.putInt("cid", 3);
//   std::string text = body.ToString(JSON2Style::SERVER);
//
//   JSON2Array cards = reply.getJSON2Array("cards");
//   for (int i = 0; i < cards.size(); ++i) Read(cards.getJSON2Object(i));
//
// It differs from JSON in what stored files and the server rely on: true and false are written as quoted
// text, a value without quotes that is neither number, true nor false vanishes, commas may be missing, and
// every value is a text that is read as a number or a flag only when somebody asks for one. Reading never
// fails: it ends at the first sign that breaks the rules and keeps what it has. The first put under a key
// wins, the last value in a text.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace game {

enum class JSONType { JTInteger = 0, JTFloat = 1, JTBoolean = 2, JTString = 3, JTObject = 4, JTArray = 5 };

// Files know no escapes: a backslash is an ordinary sign, and no text may hold a double quote. Server traffic
// escapes both, each text for itself, so that no name can end its text or add a key.
enum class JSON2Style { FILE, SERVER };

namespace detail {
struct JSON2Container;
}

// Texts to values, never failing: 0 or false for what does not parse.
struct Parser {
  static int parseInt(std::string_view text);
  static std::int64_t parseLong(std::string_view text);
  static float parseFloat(std::string_view text);
  static bool parseBool(std::string_view text);  // "true" in any letter case
};

class JSON2Object;
class JSON2Array;
struct JSON2Node;

// What objects and arrays have in common; the place of a value is its key or its index.
//
// Both are names for a container that others may share: one that has been put into another can still be
// filled. A missing one reads as empty, tests as false and takes nothing.
template <class Place>
class JSON2Values {
 public:
  explicit operator bool() const { return m_Container != nullptr; }
  bool operator==(const JSON2Values& other) const = default;  // the same container

  // The fallback is for a missing value. One that is there but does not parse, an object or an array among
  // them, reads as 0, false or an empty text.
  std::string getString(Place place, std::string_view fallback = "") const;
  std::int64_t getLong(Place place, std::int64_t fallback = 0) const;
  int getInt(Place place, int fallback = 0) const;
  float getFloat(Place place, float fallback = 0) const;
  bool getBoolean(Place place, bool fallback = false) const;
  JSON2Object getJSON2Object(Place place) const;
  JSON2Array getJSON2Array(Place place) const;

  // In an object: false, and nothing happens, when the key is there already. In an array: before the element
  // that has this index; false for a place that does not exist.
  bool putString(Place place, std::string_view text);
  bool putLong(Place place, std::int64_t value);
  bool putInt(Place place, int value);
  bool putFloat(Place place, float value);
  bool putBoolean(Place place, bool value);
  bool putJSON2Object(Place place, const JSON2Object& object);
  bool putJSON2Array(Place place, const JSON2Array& array);

 protected:
  template <class Other>
  friend class JSON2Values;
  friend struct JSON2Serializer;

  JSON2Values();
  explicit JSON2Values(std::shared_ptr<detail::JSON2Container> container)
      : m_Container(std::move(container)) {}
  std::shared_ptr<detail::JSON2Container> m_Container;
};

class JSON2Object : public JSON2Values<std::string_view> {
 public:
  JSON2Object() = default;  // an empty one
  JSON2Object(std::nullptr_t) : JSON2Values(nullptr) {}
  explicit JSON2Object(std::shared_ptr<detail::JSON2Container> container)
      : JSON2Values(std::move(container)) {}

  bool has(std::string_view key) const;
  std::vector<std::pair<std::string, JSON2Node>> nodes() const;  // in order
  std::string ToString(JSON2Style style = JSON2Style::FILE) const;
  static JSON2Object loadJSON2Object(std::string text, JSON2Style style = JSON2Style::FILE);
  void swap(JSON2Object& other) { m_Container.swap(other.m_Container); }
};

class JSON2Array : public JSON2Values<int> {
 public:
  JSON2Array() = default;
  JSON2Array(std::nullptr_t) : JSON2Values(nullptr) {}
  explicit JSON2Array(std::shared_ptr<detail::JSON2Container> container)
      : JSON2Values(std::move(container)) {}

  int size() const;

  // Without an index: at the end.
  using JSON2Values::putBoolean, JSON2Values::putJSON2Object, JSON2Values::putJSON2Array;
  using JSON2Values::putString, JSON2Values::putLong, JSON2Values::putInt, JSON2Values::putFloat;
  bool putString(std::string_view text) { return putString(size(), text); }
  bool putLong(std::int64_t value) { return putLong(size(), value); }
  bool putInt(int value) { return putInt(size(), value); }
  bool putFloat(float value) { return putFloat(size(), value); }
  bool putBoolean(bool value) { return putBoolean(size(), value); }
  bool putJSON2Object(const JSON2Object& object) { return putJSON2Object(size(), object); }
  bool putJSON2Array(const JSON2Array& array) { return putJSON2Array(size(), array); }

  std::vector<JSON2Node> nodes() const;
  std::string ToString(JSON2Style style = JSON2Style::FILE) const;
  static JSON2Array loadJSON2Array(std::string text, JSON2Style style = JSON2Style::FILE);
  void swap(JSON2Array& other) { m_Container.swap(other.m_Container); }
};

// One value, for those who walk a whole container.
struct JSON2Node {
  JSONType type = JSONType::JTString;
  std::string sVal;  // of kinds 0 to 3
  JSON2Object oVal = nullptr;
  JSON2Array aAry = nullptr;

  // The kind does not count.
  bool operator==(const JSON2Node& other) const {
    return sVal == other.sVal && oVal == other.oVal && aAry == other.aAry;
  }
};

struct JSON2Parser {
  static JSON2Object parseObject(std::string text, JSON2Style style = JSON2Style::FILE);
  static JSON2Array parseArray(std::string text, JSON2Style style = JSON2Style::FILE);
};

struct JSON2Serializer {
  static std::string serialize(const JSON2Object& object, JSON2Style style = JSON2Style::FILE);
  static void writeJSON2Object(std::string& text, const JSON2Object& object,
                               JSON2Style style = JSON2Style::FILE);
  static void writeJSON2Array(std::string& text, const JSON2Array& array,
                              JSON2Style style = JSON2Style::FILE);
};

}  // namespace game
