// The rows of the windows that tell what has grown (Prefab/Growth/ValueRow): a value before and after.
#pragma once

#include <string>

#include "engine/scene/Node.h"
#include "engine/ui/Label.h"

namespace game::growth {

inline void ShowValueRow(const engine::Node& row, const std::string& before, const std::string& after,
                         bool showsAfter = true) {
  row.Need<engine::Label>("Before")->SetText(before);
  row.Need<engine::Label>("Arrow/After")->SetText(after);
  row.Need("Arrow")->SetActive(showsAfter);
}

}  // namespace game::growth
