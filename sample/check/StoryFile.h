// A script as the game's parser gets it, with every line still in its place.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace sample {

struct StoryFile {
  std::string path, text;
  std::vector<std::string> blocks;
  std::vector<int> silences;  // lines of comments that say that silence is meant
};

inline int LineOf(std::string_view text, std::size_t place) {
  return 1 + static_cast<int>(std::count(text.begin(), text.begin() + std::min(place, text.size()), '\n'));
}

}  // namespace sample
