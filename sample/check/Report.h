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
    m_Lines.push_back(engine::Format("{0}:{1}: ", file, line) + engine::Format(pattern, arguments...));
  }

  // What the game's own readers log belongs to the line that they are reading.
  void SetPlace(const std::string& file, int line) {
    m_File = file;
    m_Line = line;
  }
  void AddHere(std::string_view text) { Add(m_File, m_Line, "{0}", text); }

  const std::vector<std::string>& Lines() const { return m_Lines; }

 private:
  std::vector<std::string> m_Lines;
  std::string m_File;
  int m_Line = 0;
};

}  // namespace sample
