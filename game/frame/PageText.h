// The readable part of a web page. Notices and terms are plain pages: headings, paragraphs, lists and links.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace game {

struct PagePart {
  enum class Kind { HEADING, TEXT, ITEM, LINK, RULE } kind = Kind::TEXT;
  std::string text;
  std::string address;  // of a link

  bool operator==(const PagePart&) const = default;
};

// In the order of the page. A link stands by itself, since it is tapped.
std::vector<PagePart> ReadPage(std::string_view html);

}  // namespace game
