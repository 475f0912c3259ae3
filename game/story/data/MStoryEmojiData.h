// Signs that texts write as a letter and draw as a cell of the sheet of signs. There are four.
#pragma once

#include <string>
#include <string_view>

namespace game {

struct MStoryEmojiDataOne {
  int id_;
  std::string_view triggerText_;
  std::string_view spriteName_;
  int indexID_;  // the cell
};

class MStoryEmojiData {
 public:
  using One = MStoryEmojiDataOne;

  static const One* Get(std::string_view trigger);                 // none for any other text
  static std::string GetExChangeString(std::string_view trigger);  // the tag that draws it
};

}  // namespace game
