// What the checker finds, one line each: file, line, and what is wrong there.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Format.h"

namespace sample {

class Report {
 public:
  template <class... Arguments>
  void Add(const std::string& file, int line, std::string_view pattern, const Arguments&... arguments) {
    std::string told = engine::Format("{0}:{1}: ", file, line) + engine::Format(pattern, arguments...);
    const bool isRepeated = !m_Lines.empty() && m_Lines.back() == told;  // some fields are read twice
    if (!isRepeated) m_Lines.push_back(std::move(told));
  }

  // What the game's own readers log belongs to the line that they are reading. Whence it came is left out.
  void SetPlace(const std::string& file, int line) {
    m_File = file;
    m_Line = line;
  }
  void AddHere(std::string_view text) { Add(m_File, m_Line, "{0}", text.substr(text.find("] ") + 2)); }

  const std::vector<std::string>& Lines() const { return m_Lines; }

 private:
  std::vector<std::string> m_Lines;
  std::string m_File;
  int m_Line = 0;
};

}  // namespace sample
