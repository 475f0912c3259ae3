// How far something that can be collected has been opened, and by which story.
#pragma once

namespace game {

struct CollectInfo {
  bool new_flag = false, open_flag = false;
  int open_story_id = 0;

  void setCollect(int story_id, bool isNew, bool isOpen) { *this = {isNew, isOpen, story_id}; }
  void InitNewFlag() { new_flag = false; }
};

}  // namespace game
