/*
 * Parses XML text in the constructor and hands out typed attribute values, collecting faults
 * instead of stopping. Call Root first, since it alone reports a failed parse; then walk its nodes
 * with Allow and the value readers. Number and Pair rely on Numbers, which splits with SplitBlanks
 * and checks each piece with ReadPlainNumber, so syntax and range are judged in one place. The
 * nodes belong to m_Document and must not be used after the MarkupFile is gone.
 */
#include "engine/base/Markup.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"

namespace engine {

// Members are initialised in the order of their declaration, so m_Text and m_Document must stay
// declared before m_Result. load_buffer parses a copy, which leaves m_Text intact for counting
// lines.
MarkupFile::MarkupFile(std::string_view text, std::string name)
    : m_Name(std::move(name)), m_Text(text), m_Result(m_Document.load_buffer(m_Text.data(), m_Text.size())) {}

pugi::xml_node MarkupFile::Root(std::string_view expected) {
  if (!m_Result) {
    // A failed parse has no node to point at, so the line comes from the parser's own offset.
    m_Faults.push_back(Format("{0}:{1}: {2}", m_Name, LineAt(m_Result.offset), m_Result.description()));
    return {};
  }
  pugi::xml_node root = m_Document.document_element();
  if (root.name() != expected) {
    Fault(root, Format("expected <{0}>, found <{1}>", expected, root.name()));
    return {};
  }
  return root;
}

void MarkupFile::Fault(const pugi::xml_node& where, std::string_view what) {
  m_Faults.push_back(Format("{0}:{1}: {2}", m_Name, LineAt(where.offset_debug()), what));
}

// Adds one fault for each unknown attribute: <a x="1" b="2"> with only x allowed gives "<a> has no
// attribute b; it takes x".
void MarkupFile::Allow(const pugi::xml_node& element, std::initializer_list<std::string_view> attributes) {
  for (const pugi::xml_attribute& attribute : element.attributes()) {
    if (std::find(attributes.begin(), attributes.end(), attribute.name()) != attributes.end()) continue;
    std::string known;
    for (std::string_view name : attributes) known += (known.empty() ? "" : ", ") + std::string(name);
    Fault(element,
          Format("<{0}> has no attribute {1}; it takes {2}", element.name(), attribute.name(), known));
  }
}

void MarkupFile::Unknown(const pugi::xml_node& element, std::string_view expected) {
  if (element.type() != pugi::node_element)
    return Fault(element, Format("expected {0}, found text", expected));
  Fault(element, Format("expected {0}, found <{1}>", expected, element.name()));
}

std::string MarkupFile::Text(const pugi::xml_node& element, const char* attribute, std::string_view missing) {
  pugi::xml_attribute found = element.attribute(attribute);
  return found ? std::string(found.value()) : std::string(missing);
}

std::string MarkupFile::Needed(const pugi::xml_node& element, const char* attribute) {
  std::string text = Text(element, attribute);
  // A missing attribute and an empty one look alike here, and the empty text is still returned
  // after the fault.
  if (text.empty()) Fault(element, Format("<{0}> needs the attribute {1}", element.name(), attribute));
  return text;
}

float MarkupFile::Number(const pugi::xml_node& element, const char* attribute, float missing) {
  // Absence is settled first, because Numbers would report it as a wrong count. An attribute that
  // is present but empty does become a fault.
  if (!element.attribute(attribute)) return missing;
  std::vector<float> numbers = Numbers(element, attribute, 1, 1);
  return numbers.empty() ? missing : numbers[0];
}

Vec2 MarkupFile::Pair(const pugi::xml_node& element, const char* attribute, Vec2 missing) {
  if (!element.attribute(attribute)) return missing;
  std::vector<float> numbers = Numbers(element, attribute, 2, 2);
  return numbers.empty() ? missing : Vec2(numbers[0], numbers[1]);
}

bool MarkupFile::Flag(const pugi::xml_node& element, const char* attribute, bool missing) {
  // The default enters as text, so a missing attribute passes the check below. Only the exact
  // lower-case words are accepted.
  std::string text = Text(element, attribute, missing ? "true" : "false");
  if (text != "true" && text != "false") {
    Fault(element, Format("{0}=\"{1}\": expected true or false", attribute, text));
    return missing;
  }
  return text == "true";
}

Color MarkupFile::Colour(const pugi::xml_node& element, const char* attribute, const Color& missing) {
  pugi::xml_attribute found = element.attribute(attribute);
  Color color = missing;
  if (found && !Color::Parse(found.value(), color)) {
    Fault(element, Format("{0}=\"{1}\": expected #RRGGBB or #RRGGBBAA", attribute, found.value()));
    return missing;
  }
  return color;
}

// All or nothing: one bad piece or a wrong count adds a fault and returns an empty list, which
// Number and Pair take as the sign to use their default.
std::vector<float> MarkupFile::Numbers(const pugi::xml_node& element, const char* attribute,
                                       std::size_t least, std::size_t most) {
  std::string text = Text(element, attribute);
  std::vector<float> numbers;
  for (std::string_view piece : SplitBlanks(text)) {
    float number;
    if (!ReadPlainNumber(piece, number)) {
      Fault(element, Format("{0}=\"{1}\": {2} is no number", attribute, text, piece));
      return {};
    }
    numbers.push_back(number);
  }
  if (numbers.size() < least || numbers.size() > most) {
    std::string wanted = least == most ? Format("{0}", least) : Format("{0} to {1}", least, most);
    Fault(element, Format("{0}=\"{1}\": expected {2} numbers", attribute, text, wanted));
    return {};
  }
  return numbers;
}

int MarkupFile::LineAt(std::ptrdiff_t offset) const {
  std::size_t end = std::min(m_Text.size(), static_cast<std::size_t>(std::max<std::ptrdiff_t>(offset, 0)));
  return 1 + static_cast<int>(std::count(m_Text.begin(), m_Text.begin() + end, '\n'));
}

std::vector<std::string_view> SplitBlanks(std::string_view text) {
  std::vector<std::string_view> pieces;
  constexpr std::string_view BLANKS = " \t\r\n";
  for (std::size_t start = text.find_first_not_of(BLANKS); start != std::string_view::npos;) {
    // The last piece may have no blank after it; the cap turns npos into the end of the text, from
    // where the next search finds nothing and ends the loop.
    std::size_t end = std::min(text.find_first_of(BLANKS, start), text.size());
    pieces.push_back(text.substr(start, end - start));
    start = text.find_first_not_of(BLANKS, end);
  }
  return pieces;
}

bool ReadPlainNumber(std::string_view text, float& number) {
  std::optional<float> read = ReadFloat(text);
  // "2000000" is a valid float but lies beyond LARGEST and is refused. The caller's number stays
  // untouched on failure.
  if (!read || !(std::abs(*read) <= MarkupFile::LARGEST)) return false;
  number = *read;
  return true;
}

}  // namespace engine
