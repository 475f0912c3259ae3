// Alters a sound text the way that broken files and hands do, the same way in every run.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

class Damage {
 public:
  std::string operator()(std::string text) {
    for (std::size_t changes = 1 + Draw(3); changes > 0; --changes) {
      std::size_t place = Draw(text.size()), length = 1 + Draw(12);
      switch (Draw(4)) {
        case 0:
          text.erase(place, length);
          break;
        case 1:
          text.insert(place, text.substr(Draw(text.size()), length * 6));
          break;
        case 2:
          text[place] = "0123456789-.e \"<>/,"[Draw(19)];
          break;
        default:
          text[place] = static_cast<char>(Draw(256));
      }
    }
    return text;
  }

 private:
  std::size_t Draw(std::size_t end) { return (m_State = m_State * 1664525 + 1013904223) / 65536 % end; }
  std::uint32_t m_State = 12345;
};

}  // namespace engine
