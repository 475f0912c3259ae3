// The small labels that take turns on the buttons of a case.
#pragma once

#include <algorithm>
#include <vector>

namespace game::recruit {

enum class LabelAnim {
  LABEL_ANIM_TICKET,
  LABEL_ANIM_ONE_LIMIT,
  LABEL_ANIM_RESET_5,
  LABEL_ANIM_SR,
  LABEL_ANIM_SSR,
  LABEL_ANIM_GET_POINT,
  LABEL_ANIM_DEFAULT,  // none
};
using Labels = std::vector<LabelAnim>;

// Buttons change their labels in step, so a turn is only dropped when none of them has a label for it.
inline void DropEmptyTurns(const std::vector<Labels*>& buttons) {
  for (std::size_t turn = 0; !buttons.empty();) {
    const auto decides = std::ranges::find_if(buttons, [=](const Labels* labels) {
      return turn >= labels->size() || (*labels)[turn] != LabelAnim::LABEL_ANIM_DEFAULT;
    });
    if (decides == buttons.end()) {
      for (Labels* labels : buttons) labels->erase(labels->begin() + turn);
    } else if (turn++ >= (*decides)->size()) {
      return;
    }
  }
}

}  // namespace game::recruit
