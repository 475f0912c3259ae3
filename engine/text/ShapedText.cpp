/*
 * Turns a text into measured units and then into lines. Shape looks for an equal text and style in
 * a shared store and lets Make build what is absent, which first pairs the tags and then measures
 * sign by sign. BreakLines only reads the finished units, so one shaped text can be wrapped at
 * several widths. Indices in a line refer to those units, in which tags and second halves keep
 * their places.
 */
#include "engine/text/ShapedText.h"

#include "engine/base/Geometry.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/text/LineRules.h"

namespace engine::text {
namespace {

// A tag that has its partner. Whatever else looks like one is plain text.
struct Tag {
  std::size_t start, end;  // bytes
  bool isColor, opens;
  std::uint32_t color = 0;
  float size = 0;
  bool isPaired = false;
};

// Expects a '<' at start. The '>' has to come within 40 bytes, which keeps the search short for a
// lone '<', and finding it proves that rest[1] exists. For "<size=30>" at 5 the tag runs from 5 to
// 14.
bool ReadTag(std::string_view text, std::size_t start, Tag& tag) {
  const std::string_view rest = text.substr(start);
  const std::size_t end = rest.substr(0, 40).find('>');
  if (end == std::string_view::npos) return false;
  tag = {start, start + end + 1, rest.starts_with("<color=") || rest.starts_with("</color>"), rest[1] != '/'};
  if (!tag.opens) return tag.isColor || rest.starts_with("</size>");
  if (!tag.isColor && !rest.starts_with("<size=")) return false;
  const std::size_t equals = rest.find('=');
  std::string_view value = rest.substr(equals + 1, end - equals - 1);
  if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
    value = value.substr(1, value.size() - 2);
  if (tag.isColor) {
    Color color;
    if (!Color::Parse(value, color)) return false;
    tag.color = color.Packed();
    return true;
  }
  const std::optional<float> size = ReadFloat(value);
  tag.size = size.value_or(0);
  // An unreadable number became 0 above and is refused here along with sizes over 500.
  return tag.size > 0 && tag.size <= 500;
}

// Pairs each closing tag with the latest open one of its sort. Colors and sizes wait on separate
// stacks, so the two sorts may cross. The stacks hold indices because the vector may move its
// elements as it grows.
std::vector<Tag> FindTags(std::string_view text) {
  std::vector<Tag> tags;
  std::vector<std::size_t> open[2];
  for (std::size_t place = text.find('<'); place != std::string_view::npos;
       place = text.find('<', place + 1)) {
    Tag tag;
    if (!ReadTag(text, place, tag)) continue;
    std::vector<std::size_t>& waiting = open[tag.isColor];
    if (tag.opens) {
      waiting.push_back(tags.size());
    } else if (!waiting.empty()) {
      tag.isPaired = tags[waiting.back()].isPaired = true;
      waiting.pop_back();
    }
    tags.push_back(tag);
    // The loop searches from place + 1, which is the first byte behind the tag.
    place = tag.end - 1;
  }
  // The order by start survives, as Make needs. Each closing tag left has its opening one before
  // it, so Make never pops an empty stack.
  std::erase_if(tags, [](const Tag& tag) { return !tag.isPaired; });
  return tags;
}

std::shared_ptr<ShapedText> Make(std::string_view text, const Style& style) {
  auto shaped = std::make_shared<ShapedText>();
  shaped->style = style;
  shaped->units.reserve(text.size());
  const bool mayHaveTags = style.readsTags && text.find('<') != std::string_view::npos;
  const std::vector<Tag> tags = mayHaveTags ? FindTags(text) : std::vector<Tag>();
  auto nextTag = tags.begin();
  std::vector<std::uint32_t> colors;
  std::vector<float> sizes;

  const char* start = text.data();
  char32_t lastCharacter = 0;
  std::size_t lastSign = 0;
  float lineWidth = 0;
  while (!text.empty()) {
    // Counted from the start of the whole text, since the view shrinks while it is read.
    const auto place = static_cast<std::size_t>(text.data() - start);
    if (nextTag != tags.end() && nextTag->start == place) {
      const Tag& tag = *nextTag++;
      if (tag.isColor)
        tag.opens ? colors.push_back(tag.color) : colors.pop_back();
      else
        tag.opens ? sizes.push_back(tag.size) : sizes.pop_back();
      // One empty unit for each byte of the tag, without advance or sign.
      shaped->units.resize(shaped->units.size() + tag.end - tag.start);
      text.remove_prefix(tag.end - tag.start);
      continue;
    }
    const char32_t character = TakeCharacter(text);
    Unit unit;
    unit.size = sizes.empty() ? style.size : sizes.back();
    if (!colors.empty()) {
      unit.color = colors.back();
      unit.hasColor = true;
    }
    // Of "\r\n" only the '\n' ends the line; the '\r' before it becomes a unit of kind NOTHING. A
    // '\r' alone ends the line itself.
    if (character == '\n' || (character == '\r' && !text.starts_with('\n'))) {
      unit.kind = UnitKind::LINE_END;
      lineWidth = 0;
      lastCharacter = 0;
    } else if (character != '\r') {
      unit.sign = &font::Find(character, style.bold);
      unit.kind = unit.sign->isBlank ? UnitKind::BLANK : UnitKind::SIGN;
      unit.advance = unit.sign->advance * unit.size;
      if (unit.advance > 0) unit.advance += style.letterSpacing;
      lineWidth += unit.advance;
      // The spacing behind the last sign does not count.
      shaped->width = std::max(shaped->width, lineWidth - (unit.advance > 0 ? style.letterSpacing : 0));
      // Whether a line may end behind a sign shows only when the next one is known, so the mark
      // goes back to the earlier unit, over tags between them. A line end clears lastCharacter, so
      // no pair reaches across it.
      if (lastCharacter) shaped->units[lastSign].mayEndLine = MayBreakBetween(lastCharacter, character);
      lastCharacter = character;
      lastSign = shaped->units.size();
    }
    shaped->units.push_back(unit);
    if (character > 0xFFFF) shaped->units.emplace_back();
  }
  return shaped;
}

struct Key {
  std::string text;
  Style style;
};
// Lets Shape search without copying the text into a string. It only refers to text and style and
// must not outlive them.
struct KeyView {
  std::string_view text;
  const Style& style;
  KeyView(std::string_view text, const Style& style) : text(text), style(style) {}
  KeyView(const Key& key) : text(key.text), style(key.style) {}
};
struct KeyHash {
  using is_transparent = void;
  std::size_t operator()(const KeyView& key) const {
    // Tag reading is left out of the hash; KeyEqual still tells such styles apart, at the price of
    // a collision.
    const float look = key.style.size + key.style.letterSpacing * 57 + (key.style.bold ? 1000.0f : 0);
    return std::hash<std::string_view>()(key.text) ^ std::hash<float>()(look) * 31;
  }
};
struct KeyEqual {
  using is_transparent = void;
  bool operator()(const KeyView& a, const KeyView& b) const { return a.text == b.text && a.style == b.style; }
};

}  // namespace

ShapedTextPtr Shape(std::string_view text, const Style& style) {
  constexpr std::size_t MOST = 4096;
  using Known = std::unordered_map<Key, ShapedTextPtr, KeyHash, KeyEqual>;
  static Known& known = *new Known;
  if (const auto place = known.find(KeyView(text, style)); place != known.end()) return place->second;
  if (known.size() >= MOST) {
    // A count of 1 means that only the store holds the text. Those in use elsewhere stay, so the
    // store can grow beyond MOST.
    std::erase_if(known, [](const auto& entry) { return entry.second.use_count() == 1; });
  }
  ShapedTextPtr shaped = Make(text, style);
  known.emplace(Key{std::string(text), style}, shaped);
  return shaped;
}

void BreakLines(const ShapedText& text, float width, float lineSpacing, Lines& result) {
  // Room for rounding, so that a text wrapped at its own measured width stays on one line.
  constexpr float HAIR = 0.01f;
  const std::vector<Unit>& units = text.units;
  const int count = static_cast<int>(units.size());
  result.lines.clear();
  result.height = 0;
  const auto add = [&](int first, int end, float lineWidth) {
    float size = 0;
    for (int i = first; i < end; ++i) size = std::max(size, units[i].size);
    // A line without units, or with tags alone, still gets the height of the style.
    if (size == 0) size = text.style.size;
    const float height = size * font::LINE_HEIGHT;
    // The factor widens the distance to the line above, so that the first one keeps its place.
    if (!result.lines.empty()) result.height += height * (lineSpacing - 1);
    result.lines.push_back(
        {first, end, std::max(lineWidth, 0.0f), size, result.height + height / 2 + font::MIDDLE * size});
    result.height += height;
  };

  int first = 0, breakAt = -1;         // the last unit behind which the line may end
  float x = 0, shown = 0, broken = 0;  // up to here, without blanks at the end, and at breakAt
  for (int i = 0; i < count; ++i) {
    const Unit& unit = units[i];
    if (unit.kind == UnitKind::LINE_END) {
      add(first, i + 1, x);
      first = i + 1;
      breakAt = -1;
      x = shown = 0;
      continue;
    }
    const float end = x + unit.advance - (unit.advance > 0 ? text.style.letterSpacing : 0);
    // Blanks never cause a break and may hang over the edge. Asking for x > 0 grants each line at
    // least one sign, without which a very narrow width would repeat the same unit forever.
    if (unit.kind == UnitKind::SIGN && width >= 0 && end > width + HAIR && x > 0) {
      // A word longer than the line is cut.
      const int next = breakAt >= first ? breakAt + 1 : i;
      add(first, next, breakAt >= first ? broken : shown);
      first = next;
      i = next - 1;
      breakAt = -1;
      x = shown = 0;
      continue;
    }
    x += unit.advance;
    if (unit.kind == UnitKind::SIGN) shown = end;
    if (unit.mayEndLine) {
      breakAt = i;
      broken = shown;
    }
  }
  // Runs for an empty text too, so there is at least one line.
  add(first, count, x - (x > 0 ? text.style.letterSpacing : 0));
}

}  // namespace engine::text
