/*
 * Holds JSON as a tree of containers whose entries lie in memory blocks of a document, and reads,
 * extends and writes that tree. Values are kept as text and turned into numbers only when asked
 * for. Objects and arrays share the getters and putters of JSON2Values; the overloads of FindIn
 * and Put tell a key from an index. Each handle shares ownership of the whole document, so a child
 * stays valid after its parent's handle is gone. Putting adds entries and replaces none.
 */
#include "game/util/JSON2.h"

#include "game/util/JSON2Container.h"

namespace game {
namespace detail {

// Starts a new block and leaves the rest of the current one unused. Older blocks stay in place, so
// pointers into them remain valid. Sizes double up to 4 MiB, as 256, 512, 1024; a request larger
// than the next size gets a block of its own length.
void JSON2Document::MakeRoom(std::size_t size) {
  const std::size_t block = std::max(size, nextBlock);
  nextBlock = std::min(nextBlock * 2, std::size_t{1} << 22);
  blocks.push_back(std::make_unique_for_overwrite<char[]>(block));
  next = blocks.back().get();
  end = next + block;
}

// Entries hold only a pointer and a length, so their text must live as long as the document. The
// empty text takes no room.
std::string_view JSON2Document::Keep(std::string_view text) {
  if (text.empty()) return "";
  char* copy = static_cast<char*>(Allocate(text.size()));
  std::memcpy(copy, text.data(), text.size());
  return {copy, text.size()};
}

// The place must lie between 0 and count, which the callers check. Marks and index are not updated
// here, so entries with a key must come through Add.
void JSON2Container::Insert(std::uint32_t place, const JSON2Entry& entry) {
  if (count == capacity) {
    const std::uint32_t larger = capacity == 0 ? 4 : capacity * 2;
    auto* moved = static_cast<JSON2Entry*>(document->Allocate(larger * sizeof(JSON2Entry)));
    // Entries are moved as raw bytes here and below, so JSON2Entry must stay trivially copyable.
    // The capacity grows 4, 8, 16, and the old array remains in the document's memory.
    if (count > 0) std::memcpy(static_cast<void*>(moved), entries, count * sizeof(JSON2Entry));
    entries = moved;
    capacity = larger;
  }
  if (place < count) {
    // The ranges overlap, which memcpy does not allow. Inserting at 1 among three entries moves
    // the second and third up by one.
    std::memmove(static_cast<void*>(entries + place + 1), entries + place,
                 (count - place) * sizeof(JSON2Entry));
  }
  new (entries + place) JSON2Entry(entry);
  ++count;
}

// The key is not copied, so it must already be kept by the document.
void JSON2Container::Add(std::string_view key, JSON2Entry entry) {
  entry.key = key.data();
  entry.keyLength = static_cast<std::uint32_t>(key.size());
  Insert(count, entry);
  marks |= MarkOf(key);
  if (index) {
    // The index holds positions rather than pointers, because the array moves when it grows.
    // Positions stay right since keyed entries are only appended.
    index->emplace(key, count - 1);
  } else if (count == INDEXED_FROM) {
    index = document->indices.emplace_back(std::make_unique<Index>()).get();
    // Built once, when the count reaches INDEXED_FROM, and it takes in the entry just added.
    for (std::uint32_t i = 0; i < count; ++i) index->emplace(entries[i].Key(), i);
  }
}

}  // namespace detail

namespace {

using detail::JSON2Container;
using detail::JSON2Document;
using detail::JSON2Entry;
using ContainerPtr = std::shared_ptr<JSON2Container>;

ContainerPtr NewContainer() {
  const auto document = std::make_shared<JSON2Document>(std::string(), 256);
  // This pointer leads to the root but owns the document, so the tree lives as long as any handle
  // to it.
  return {document, &document->root};
}

const JSON2Entry* FindIn(const ContainerPtr& container, std::string_view key) {
  return container ? container->Find(key) : nullptr;
}

// Null for an index outside the entries, which is also what ends the loops in nodes().
const JSON2Entry* FindIn(const ContainerPtr& container, int index) {
  if (!container || index < 0 || index >= static_cast<int>(container->count)) return nullptr;
  return container->entries + index;
}

ContainerPtr ChildOf(const ContainerPtr& container, const JSON2Entry* entry, JSONType type) {
  // An array asked for as an object gives null, just as a missing entry does.
  if (!entry || entry->type != type) return nullptr;
  // The tree keeps its guests, so the owner of the parent owns the child too.
  return {container, entry->child};
}

// A key that is already there keeps its value, and the caller gets false.
bool Put(const ContainerPtr& container, std::string_view key, JSONType type, std::string_view text) {
  if (!container || container->Find(key)) return false;
  JSON2Document& document = *container->document;
  container->Add(document.Keep(key), JSON2Entry::OfText(type, document.Keep(text)));
  return true;
}

// An index equal to the count appends; a smaller one moves the later entries up. With three
// entries, 0 to 3 are accepted and 4 gives false.
bool Put(const ContainerPtr& container, int index, JSONType type, std::string_view text) {
  if (!container || index < 0 || index > static_cast<int>(container->count)) return false;
  container->Insert(index, JSON2Entry::OfText(type, container->document->Keep(text)));
  return true;
}

// The child is linked, not copied, so what is put into it later shows in this tree too. The guest
// list keeps a child of another document alive. One of the same document must stay off the list,
// or the document would own itself and never be freed.
JSON2Entry Guest(JSON2Container& container, JSONType type, const ContainerPtr& child) {
  if (child->document != container.document) container.document->guests.push_back(child);
  return JSON2Entry::OfChild(type, child.get());
}

bool Put(const ContainerPtr& container, std::string_view key, JSONType type, const ContainerPtr& child) {
  if (!container || !child || container->Find(key)) return false;
  container->Add(container->document->Keep(key), Guest(*container, type, child));
  return true;
}

bool Put(const ContainerPtr& container, int index, JSONType type, const ContainerPtr& child) {
  if (!container || !child || index < 0 || index > static_cast<int>(container->count)) return false;
  container->Insert(index, Guest(*container, type, child));
  return true;
}

JSON2Node NodeOf(const JSON2Entry& entry, JSON2Object object, JSON2Array array) {
  return {entry.type, std::string(entry.Text()), std::move(object), std::move(array)};
}

}  // namespace

// Text that is no number gives 0, here and in the two functions below.
int Parser::parseInt(std::string_view text) {
  return ReadInt(text).value_or(0);
}
std::int64_t Parser::parseLong(std::string_view text) {
  return ReadLong(text).value_or(0);
}
float Parser::parseFloat(std::string_view text) {
  return ReadFloat(text).value_or(0);
}
// Only "true" counts, in any case and with blanks around it; "1" is false.
bool Parser::parseBool(std::string_view text) {
  return LowerAscii(TrimBlanks(text)) == "true";
}

template <class Place>
JSON2Values<Place>::JSON2Values() : m_Container(NewContainer()) {}
template <class Place>
std::string JSON2Values<Place>::getString(Place place, std::string_view fallback) const {
  const JSON2Entry* entry = FindIn(m_Container, place);
  return std::string(entry ? entry->Text() : fallback);
}
template <class Place>
std::int64_t JSON2Values<Place>::getLong(Place place, std::int64_t fallback) const {
  const JSON2Entry* entry = FindIn(m_Container, place);
  // The fallback stands for a missing entry only. An entry that is there but holds no number gives
  // 0, and the other number getters do the same.
  return entry ? Parser::parseLong(entry->Text()) : fallback;
}
template <class Place>
int JSON2Values<Place>::getInt(Place place, int fallback) const {
  const JSON2Entry* entry = FindIn(m_Container, place);
  return entry ? Parser::parseInt(entry->Text()) : fallback;
}
template <class Place>
float JSON2Values<Place>::getFloat(Place place, float fallback) const {
  const JSON2Entry* entry = FindIn(m_Container, place);
  return entry ? Parser::parseFloat(entry->Text()) : fallback;
}
template <class Place>
bool JSON2Values<Place>::getBoolean(Place place, bool fallback) const {
  const JSON2Entry* entry = FindIn(m_Container, place);
  return entry ? Parser::parseBool(entry->Text()) : fallback;
}
template <class Place>
JSON2Object JSON2Values<Place>::getJSON2Object(Place place) const {
  // Without a fitting entry the result has no container: its getters give their fallbacks and its
  // putters give false.
  return JSON2Object(ChildOf(m_Container, FindIn(m_Container, place), JSONType::JTObject));
}
template <class Place>
JSON2Array JSON2Values<Place>::getJSON2Array(Place place) const {
  return JSON2Array(ChildOf(m_Container, FindIn(m_Container, place), JSONType::JTArray));
}
template <class Place>
bool JSON2Values<Place>::putString(Place place, std::string_view text) {
  return Put(m_Container, place, JSONType::JTString, text);
}
template <class Place>
bool JSON2Values<Place>::putLong(Place place, std::int64_t value) {
  return Put(m_Container, place, JSONType::JTInteger, Format("{0}", value));
}
template <class Place>
bool JSON2Values<Place>::putInt(Place place, int value) {
  return putLong(place, value);
}
template <class Place>
bool JSON2Values<Place>::putFloat(Place place, float value) {
  return Put(m_Container, place, JSONType::JTFloat, Format("{0}", value));
}
template <class Place>
bool JSON2Values<Place>::putBoolean(Place place, bool value) {
  return Put(m_Container, place, JSONType::JTBoolean, value ? "true" : "false");
}
template <class Place>
bool JSON2Values<Place>::putJSON2Object(Place place, const JSON2Object& object) {
  return Put(m_Container, place, JSONType::JTObject, object.m_Container);
}
template <class Place>
bool JSON2Values<Place>::putJSON2Array(Place place, const JSON2Array& array) {
  return Put(m_Container, place, JSONType::JTArray, array.m_Container);
}
// The member definitions stand in this file, so these two lines make the only versions that other
// files can link to.
template class JSON2Values<std::string_view>;
template class JSON2Values<int>;

bool JSON2Object::has(std::string_view key) const {
  return FindIn(m_Container, key) != nullptr;
}
int JSON2Array::size() const {
  return m_Container ? static_cast<int>(m_Container->count) : 0;
}

std::vector<std::pair<std::string, JSON2Node>> JSON2Object::nodes() const {
  std::vector<std::pair<std::string, JSON2Node>> nodes;
  for (int i = 0; const JSON2Entry* entry = FindIn(m_Container, i); ++i) {
    const std::string key(entry->Key());
    // At most one of the two has a container, the one that fits the entry's type.
    nodes.emplace_back(key, NodeOf(*entry, getJSON2Object(key), getJSON2Array(key)));
  }
  return nodes;
}

std::vector<JSON2Node> JSON2Array::nodes() const {
  std::vector<JSON2Node> nodes;
  for (int i = 0; const JSON2Entry* entry = FindIn(m_Container, i); ++i) {
    nodes.push_back(NodeOf(*entry, getJSON2Object(i), getJSON2Array(i)));
  }
  return nodes;
}

std::string JSON2Object::ToString(JSON2Style style) const {
  return JSON2Serializer::serialize(*this, style);
}
std::string JSON2Array::ToString(JSON2Style style) const {
  std::string text;
  JSON2Serializer::writeJSON2Array(text, *this, style);
  return text;
}
JSON2Object JSON2Object::loadJSON2Object(std::string text, JSON2Style style) {
  return JSON2Parser::parseObject(std::move(text), style);
}
JSON2Array JSON2Array::loadJSON2Array(std::string text, JSON2Style style) {
  return JSON2Parser::parseArray(std::move(text), style);
}

namespace {

void WriteText(std::string& out, std::string_view text, JSON2Style style) {
  out += '"';
  if (style == JSON2Style::FILE) {
    out += text;
  } else {
    // Where char is signed, the bytes of characters beyond ASCII are negative. The cast to
    // unsigned keeps them from passing for control characters, so they are copied unchanged.
    for (const char c : text) {
      if (c == '"' || c == '\\') {
        out += '\\';
        out += c;
      } else if (static_cast<unsigned char>(c) < 0x20) {
        out += Format("\\u{0:x4}", static_cast<int>(c));
      } else {
        out += c;
      }
    }
  }
  out += '"';
}

// `keys` tells an object from an array. A missing container, or one beyond the deepest level,
// comes out as an empty pair of brackets, so the text stays balanced.
void Write(std::string& out, const JSON2Container* container, bool keys, JSON2Style style, int depth) {
  out += keys ? '{' : '[';
  // Only a container that was put into itself goes this deep.
  if (container && depth <= detail::JSON2_DEEPEST) {
    for (const JSON2Entry& entry : *container) {
      if (&entry != container->entries) out += ',';
      if (keys) {
        WriteText(out, entry.Key(), style);
        out += ':';
      }
      // Children are written by the same function one level deeper. Integers and floats go out
      // bare, and every other text goes in quotes.
      if (!entry.HasText()) {
        Write(out, entry.child, entry.type == JSONType::JTObject, style, depth + 1);
      } else if (entry.type == JSONType::JTInteger || entry.type == JSONType::JTFloat) {
        out += entry.Text();
      } else {
        WriteText(out, entry.Text(), style);
      }
    }
  }
  out += keys ? '}' : ']';
}

}  // namespace

std::string JSON2Serializer::serialize(const JSON2Object& object, JSON2Style style) {
  std::string text;
  writeJSON2Object(text, object, style);
  return text;
}
// Appends to the text and does not clear it, so several pieces can be written one after another.
void JSON2Serializer::writeJSON2Object(std::string& text, const JSON2Object& object, JSON2Style style) {
  Write(text, object.m_Container.get(), true, style, 0);
}
void JSON2Serializer::writeJSON2Array(std::string& text, const JSON2Array& array, JSON2Style style) {
  Write(text, array.m_Container.get(), false, style, 0);
}

}  // namespace game
