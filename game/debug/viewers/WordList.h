// The words of scripts in the lists of the story viewers.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game/debug/kit/EditList.h"

namespace game {

// What a script says, and what that stands for.
struct ScriptWord {
  std::string def, conv;

  static constexpr char FACES[] = "顔ＩＤ";
  static std::vector<ScriptWord> OfType(std::string_view type);  // in the order of the table
};

// Rows of two lines. `tint` gives the colour of a row in every frame.
void ShowWords(EditList& list, std::vector<ScriptWord> lines, std::function<void(int row)> choose,
               std::function<engine::Color(int row)> tint = {});

}  // namespace game
