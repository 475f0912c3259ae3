// A walk through a stage. Without a template it serves the map to draw who is there.
#pragma once

#include <optional>
#include <vector>

#include "game/frame/NamePage.h"

namespace game {

class WalkScene : public NamePage {
 public:
  struct SetCharaOne {
    int id = 0;        // of MWalkCharaSet
    int chara_id = 0;  // the small figure
    int draw_index = -1;
    int costume = 0;
  };
  using Sides = std::vector<std::vector<SetCharaOne>>;  // the left half, and the right one
  struct WalkCharaList {
    Sides setCharaOnes;
  };

  int chapter_id = 0;
  std::optional<WalkCharaList> walkCharaList;

  void SetCharaList2(int chapter, const WalkCharaList* list);  // draws them, unless they are given
  void SetList(const Sides* setCharaOnes, const WalkCharaList* list);
};

}  // namespace game
