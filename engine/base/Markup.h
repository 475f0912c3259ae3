// Reads files that people write as XML. A reader takes what it knows from each element and reports the rest;
// every fault is kept as "file:line: what was expected", so that one run shows them all.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include <pugixml.hpp>

#include "engine/base/Geometry.h"

namespace engine {

class MarkupFile {
 public:
  static constexpr float LARGEST = 1e6f;  // numbers beyond it are typing errors

  MarkupFile(std::string_view text, std::string name);

  // The top element; empty, with a fault, when the file is damaged or another kind of file.
  pugi::xml_node Root(std::string_view expected);

  void Fault(const pugi::xml_node& where, std::string_view what);
  const std::vector<std::string>& Faults() const { return m_Faults; }

  // Reports attributes beside these.
  void Allow(const pugi::xml_node& element, std::initializer_list<std::string_view> attributes);
  void Unknown(const pugi::xml_node& element, std::string_view expected);

  // An attribute; the last argument when it is left out or, after a fault, unreadable.
  std::string Text(const pugi::xml_node& element, const char* attribute, std::string_view missing = {});
  std::string Needed(const pugi::xml_node& element, const char* attribute);  // reports an empty one
  float Number(const pugi::xml_node& element, const char* attribute, float missing = 0);
  Vec2 Pair(const pugi::xml_node& element, const char* attribute, Vec2 missing = Vec2(0));
  bool Flag(const pugi::xml_node& element, const char* attribute, bool missing = false);
  Color Colour(const pugi::xml_node& element, const char* attribute, const Color& missing = WHITE);
  // "1 2 3"; a fault unless there are between `least` and `most` of them.
  std::vector<float> Numbers(const pugi::xml_node& element, const char* attribute, std::size_t least,
                             std::size_t most);

 private:
  int LineAt(std::ptrdiff_t offset) const;

  std::string m_Name;
  std::string m_Text;
  pugi::xml_document m_Document;
  pugi::xml_parse_result m_Result;
  std::vector<std::string> m_Faults;
};

// The pieces between blanks, and a finite number that a person may have meant.
std::vector<std::string_view> SplitBlanks(std::string_view text);
bool ReadPlainNumber(std::string_view text, float& number);

}  // namespace engine
