// How far a story of an event has been opened.
#pragma once

#include "game/player/data/CollectInfo.h"

namespace game {

struct CollectInfoEvent : CollectInfo {
  int event_id = 0;

  void setCollect(int story_id, bool isNew, bool isOpen, int event = 0) {
    CollectInfo::setCollect(story_id, isNew, isOpen);
    event_id = event;
  }
};

}  // namespace game
