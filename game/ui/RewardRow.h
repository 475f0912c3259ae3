// A line of the lists that tell what the player got: Prefab/Dialog/RewardRow.
#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/ui/RewardIcon.h"

namespace game {

struct RewardRow {
  explicit RewardRow(engine::Node& node);
  // `kind` is an ItemType. The number is written as it is given.
  void Show(const RewardIcon::Loader& loader, int kind, int id, const std::string& name,
            const std::string& number) const;

  engine::Ref<RewardIcon> icon;
  engine::Ref<engine::Label> name, num;
};

}  // namespace game
