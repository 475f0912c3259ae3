/*
 * Turns a text into a tree of containers in one forward pass and reports no errors. Parse moves
 * the text into a document, sets a Reader on it and returns the root; ReadObject and ReadArray
 * call each other for nested brackets. The whole recursion shares one reading place, so each step
 * must move it past what it took. A false from a nested read also ends the levels above it.
 */
#include "game/util/ByteSearch.h"
#include "game/util/JSON2Container.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using detail::JSON2Container;
using detail::JSON2Document;
using detail::JSON2Entry;

constexpr std::array<bool, 256> NUMBER_SIGNS = [] {
  std::array<bool, 256> signs{};
  for (const char c : std::string_view("0123456789+-.Ee")) signs[static_cast<unsigned char>(c)] = true;
  return signs;
}();
bool IsNumberSign(char c) {
  return NUMBER_SIGNS[static_cast<unsigned char>(c)];
}

class Reader {
 public:
  Reader(JSON2Document& document, JSON2Style style)
      : m_Document(document),
        m_Place(document.source.data()),
        m_End(m_Place + document.source.size()),
        m_Escapes(style == JSON2Style::SERVER) {}

  // Whether the next value is an object or an array.
  bool IsAt(char bracket) {
    // Blanks and stray signs before the bracket are skipped, but a number or a word ends the
    // search: in 12{} no object is found.
    constexpr std::string_view STRUCTURE = "{}[]:,\"";
    while (m_Place < m_End && STRUCTURE.find(*m_Place) == std::string_view::npos && !IsNumberSign(*m_Place) &&
           !IsWord()) {
      ++m_Place;
    }
    return m_Place < m_End && *m_Place == bracket;
  }

  bool ReadObject(JSON2Container& object) {
    if (++m_Depth > detail::JSON2_DEEPEST) return false;
    ++m_Place;
    std::string_view key;
    bool atValue = false;
    while (m_Place < m_End) {
      const char c = *m_Place;
      switch (c) {
        case '"':
          if (atValue) {
            Store(object, key, JSON2Entry::OfText(JSONType::JTString, TakeText()));
          } else {
            key = TakeText();
          }
          break;
        case ':':
        case ',':
          atValue = c == ':';
          ++m_Place;
          break;
        case '}':
          ++m_Place;
          --m_Depth;
          return true;
        case ']':
          return false;
        case '{':
        case '[': {
          if (!atValue) return false;
          JSON2Container* child = m_Document.MakeContainer();
          // The child is stored only once its read succeeds, so after a break an earlier value
          // under this key stays.
          if (!(c == '{' ? ReadObject(*child) : ReadArray(*child))) return false;
          Store(object, key, JSON2Entry::OfChild(c == '{' ? JSONType::JTObject : JSONType::JTArray, child));
          break;
        }
        default:
          if (!IsNumberSign(c) && !IsWord()) {
            // The letters of null end up here one by one, so {"a":null,"b":2} stores only b.
            ++m_Place;
          } else if (!atValue) {
            return false;
          } else {
            Store(object, key, TakeBare());
          }
      }
    }
    // A text that is cut off still counts as read, so the levels above store what they have.
    return true;
  }

  bool ReadArray(JSON2Container& array) {
    if (++m_Depth > detail::JSON2_DEEPEST) return false;
    ++m_Place;
    while (m_Place < m_End) {
      const char c = *m_Place;
      switch (c) {
        case '"':
          array.Insert(array.count, JSON2Entry::OfText(JSONType::JTString, TakeText()));
          break;
        case ',':
          ++m_Place;
          break;
        case ']':
          ++m_Place;
          --m_Depth;
          return true;
        case '}':
        case ':':
          return false;
        case '{':
        case '[': {
          JSON2Container* child = m_Document.MakeContainer();
          // Unlike in an object, the child goes in before it is read, so what it got before a
          // break is kept.
          array.Insert(array.count,
                       JSON2Entry::OfChild(c == '{' ? JSONType::JTObject : JSONType::JTArray, child));
          if (!(c == '{' ? ReadObject(*child) : ReadArray(*child))) return false;
          break;
        }
        default:
          if (!IsNumberSign(c) && !IsWord()) {
            ++m_Place;
          } else {
            array.Insert(array.count, TakeBare());
          }
      }
    }
    return true;
  }

 private:
  bool IsWord() const {
    return (*m_Place == 't' || *m_Place == 'f') &&
           (Rest().starts_with("true") || Rest().starts_with("false"));
  }
  std::string_view Rest() const { return {m_Place, m_End}; }

  static void Store(JSON2Container& object, std::string_view key, JSON2Entry entry) {
    if (JSON2Entry* old = object.Find(key)) {
      // The key must be carried over, as the whole entry is replaced: {"a":1,"b":2,"a":3} gives a
      // the value 3, still ahead of b.
      entry.key = old->key;
      entry.keyLength = old->keyLength;
      *old = entry;
    } else {
      object.Add(key, entry);
    }
  }

  // A number, true or false.
  JSON2Entry TakeBare() {
    const char* start = m_Place;
    if (!IsNumberSign(*start)) {
      m_Place += *start == 't' ? 4 : 5;
      return JSON2Entry::OfText(JSONType::JTBoolean, {start, m_Place});
    }
    // The loop needs no check for the end, since the zero that closes a std::string is no number
    // sign. Only a point makes a float: 1.5 is one, 1e5 counts as an integer.
    bool point = false;
    while (IsNumberSign(*m_Place)) point |= *m_Place++ == '.';
    return JSON2Entry::OfText(point ? JSONType::JTFloat : JSONType::JTInteger, {start, m_Place});
  }

  std::string_view TakeText() {
    const char* start = ++m_Place;
    bool escaped = false;
    while (m_Place < m_End) {
      const std::uint64_t eight = detail::EightBytes(Rest(), 0);
      std::uint64_t found = detail::MarkSign(eight, '"');
      if (m_Escapes) found |= detail::MarkSign(eight, '\\');
      if (!found) {
        m_Place += std::min<std::ptrdiff_t>(sizeof eight, m_End - m_Place);
        continue;
      }
      m_Place += detail::FirstMark(found);
      if (m_Place >= m_End || *m_Place == '"') break;
      escaped = true;
      // The sign after a backslash is skipped with it, so an escaped quote does not end the text.
      // This can step one past the end, which is corrected below.
      m_Place += 2;
    }
    if (m_Place >= m_End) {
      // Without its closing quote a text loses its last sign: files written so exist.
      m_Place = m_End;
      // An unclosed "abc gives ab. If the opening quote is the last sign, max keeps the range from
      // running backwards.
      return Decoded({start, std::max(start, m_End - 1)}, escaped);
    }
    return Decoded({start, m_Place++}, escaped);
  }

  std::string_view Decoded(std::string_view text, bool escaped) {
    if (!escaped) return text;
    const std::optional<std::string> decoded = Util::UnicodeDecode(text);
    // Entries only point at their text, so a decoded one needs a copy that lives in the document.
    return decoded ? m_Document.Keep(*decoded) : text;
  }

  JSON2Document& m_Document;
  const char* m_Place;
  const char* const m_End;
  const bool m_Escapes;
  int m_Depth = 0;
};

std::shared_ptr<JSON2Container> Parse(std::string text, char bracket, JSON2Style style) {
  // Entries keep lengths in 32 bits; a text beyond 2 GiB is read as empty.
  if (text.size() > (std::size_t{1} << 31)) text.clear();
  const std::size_t room = std::clamp<std::size_t>(text.size(), 256, std::size_t{1} << 20);
  const auto document = std::make_shared<JSON2Document>(std::move(text), room);
  Reader reader(*document, style);
  if (reader.IsAt(bracket))
    bracket == '{' ? reader.ReadObject(document->root) : reader.ReadArray(document->root);
  // The pointer leads to the root but shares ownership of the document, which keeps the source and
  // all entries alive.
  return {document, &document->root};
}

}  // namespace

JSON2Object JSON2Parser::parseObject(std::string text, JSON2Style style) {
  return JSON2Object(Parse(std::move(text), '{', style));
}

JSON2Array JSON2Parser::parseArray(std::string text, JSON2Style style) {
  return JSON2Array(Parse(std::move(text), '[', style));
}

}  // namespace game
