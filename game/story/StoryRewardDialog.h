// Shows what a story has brought: items, jewels or a costume.
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/frame/NamePage.h"

namespace game {

class StoryRewardDialog : public NameTab {
 public:
  void Set(engine::OrderedMap<int, int> items) { m_Items = std::move(items); }  // quantities by item
  void Set(int jewels) { m_Jewels = jewels; }
  void SetAvatar(int avatar_id) { m_AvatarId = avatar_id; }
  bool IsFullScreen() const override { return false; }

 private:
  engine::OrderedMap<int, int> m_Items;
  int m_Jewels = 0;
  int m_AvatarId = 0;
};

}  // namespace game
