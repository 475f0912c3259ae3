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
  const std::vector<std::string>& Lines() const { return m_Lines; }

 private:
  std::vector<std::string> m_Lines;
};

}  // namespace sample
