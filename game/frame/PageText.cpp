/*
 * Turns a web page into a flat list of parts in one pass. Read eats the page from the front:
 * TakeTag handles markup, TakeWords adds characters to m_Next, and Finish moves m_Next to the list
 * and starts an empty one. Inline tags such as b or span leave the part open, other tags end it,
 * and a part without text is dropped unless it is a rule.
 */
#include "game/frame/PageText.h"

#include <map>
#include <set>

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace game {
namespace {

using Kind = PagePart::Kind;

// Takes what stands between the & and the semicolon, so #65 and #x41 both add A. Unknown names add
// nothing, nor do numbers that are 0, unreadable or past the last Unicode character.
void AppendEntity(std::string_view name, std::string& text) {
  static const std::map<std::string_view, std::string_view> names{
      {"amp", "&"}, {"lt", "<"}, {"gt", ">"}, {"quot", "\""}, {"apos", "'"}, {"nbsp", "\u00A0"}};
  if (const auto known = names.find(name); known != names.end()) {
    text += known->second;
  } else if (name.starts_with('#')) {
    const bool hex = name.size() > 1 && (name[1] == 'x' || name[1] == 'X');
    const char32_t sign = std::strtoul(std::string(name.substr(hex ? 2 : 1)).c_str(), nullptr, hex ? 16 : 10);
    if (sign > 0 && sign < 0x110000) AppendCharacter(text, sign);
  }
}

class PageReader {
 public:
  std::vector<PagePart> Read(std::string_view html) {
    while (!html.empty()) {
      if (html.starts_with("<!--")) {
        SkipPast(html, "-->");
      } else if (html[0] == '<') {
        const std::size_t end = html.find('>');
        if (end == std::string_view::npos) break;
        TakeTag(html.substr(1, end - 1), html, end + 1);
      } else {
        const std::string_view words = html.substr(0, html.find('<'));
        TakeWords(words);
        html.remove_prefix(words.size());
      }
    }
    Finish();
    return std::move(m_Parts);
  }

 private:
  static void SkipPast(std::string_view& html, std::string_view end) {
    const std::size_t place = html.find(end);
    html.remove_prefix(place == std::string_view::npos ? html.size() : place + end.size());
  }

  void TakeTag(std::string_view tag, std::string_view& html, std::size_t length) {
    // Searching from 1 keeps the slash of an end tag: /p stays /p, while br/ gives br.
    const std::string name = LowerAscii(tag.substr(0, tag.find_first_of(" \t\r\n/", 1)));
    html.remove_prefix(length);
    static const std::set<std::string_view> hidden{"head", "script", "style", "title"};
    if (hidden.contains(name)) {
      const std::string end = "</" + name;
      const std::string lower = LowerAscii(html);
      // Goes up to the end tag, not past it; with none, find gives npos and the rest of the page
      // is skipped.
      html.remove_prefix(std::min(lower.find(end), html.size()));
      return;
    }
    static const std::set<std::string_view> within{"b", "strong", "i", "em", "span", "u", "font", "small"};
    std::string_view plain = name;
    if (plain.starts_with('/')) plain.remove_prefix(1);
    if (within.contains(plain)) return;
    // Must come before the kinds set below, since it also resets m_Next.
    Finish();
    if (name == "a") {
      m_Next = {Kind::LINK, "", Attribute(tag, "href")};
    } else if (name == "li") {
      m_Next.kind = Kind::ITEM;
    } else if (name == "hr") {
      // Added directly, as Finish drops parts without text. The test has to precede the one for
      // headings: hr too is two letters beginning with h.
      m_Parts.push_back({Kind::RULE, "", ""});
    } else if (name.size() == 2 && name[0] == 'h') {
      m_Next.kind = Kind::HEADING;
    }
  }

  static std::string Attribute(std::string_view tag, std::string_view name) {
    const std::size_t place = LowerAscii(tag).find(name);
    if (place == std::string::npos) return {};
    const std::size_t start = tag.find_first_of("\"'", place);
    if (start == std::string_view::npos) return {};
    const std::size_t end = tag.find(tag[start], start + 1);
    return ReplaceAll(std::string(tag.substr(start + 1, end - start - 1)), "&amp;", "&");
  }

  void TakeWords(std::string_view words) {
    for (std::size_t i = 0; i < words.size(); ++i) {
      const std::size_t end = words[i] == '&' ? words.find(';', i) : std::string_view::npos;
      // With the semicolon ten or more characters away, the & stays a plain sign.
      if (end != std::string_view::npos && end - i < 10) {
        AppendEntity(words.substr(i + 1, end - i - 1), m_Next.text);
        i = end;
      } else if (std::isspace(static_cast<unsigned char>(words[i]))) {
        if (!m_Next.text.empty() && m_Next.text.back() != ' ') m_Next.text += ' ';
      } else {
        m_Next.text += words[i];
      }
    }
  }

  void Finish() {
    m_Next.text = CleanText(TrimBlanks(m_Next.text));
    if (!m_Next.text.empty()) m_Parts.push_back(std::move(m_Next));
    // Reset even when nothing was kept, so that an empty link does not pass its address on.
    m_Next = {};
  }

  std::vector<PagePart> m_Parts;
  PagePart m_Next;
};

}  // namespace

std::vector<PagePart> ReadPage(std::string_view html) {
  return PageReader().Read(html);
}

}  // namespace game
