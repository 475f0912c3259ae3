// The backgrounds of story lists that a screen holds: one reference each, until it lets go of them.
#pragma once

#include <map>

#include "game/assets/MaterialData.h"

namespace game {

class CardImg {
 public:
  engine::TexturePtr GetStoryListBack(int id) {
    if (!StoryListBackImg_.contains(id)) StoryListBackImg_[id] = MaterialData::Get()->GetStoryListBack(id);
    return StoryListBackImg_[id];
  }
  void ReleaseStoryListBack(int id) {
    if (StoryListBackImg_.erase(id) > 0) MaterialData::Get()->ReleaseStoryListBack(id);
  }
  void ReleaseStoryListBack() {
    while (!StoryListBackImg_.empty()) ReleaseStoryListBack(StoryListBackImg_.begin()->first);
  }

 private:
  std::map<int, engine::TexturePtr> StoryListBackImg_;
};

}  // namespace game
