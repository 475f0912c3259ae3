// Tells what the player's progress has just opened: stories, which can be read at once, and what characters
// give for trust. Without news it shows nothing.
//
// After a quest the result screens are still open when the player chooses a story. It is kept then, and the
// next StoryUnlock, over the quest's map, plays it.
#pragma once

#include "game/story/select/OpenedStories.h"

namespace game {

class StoryUnlock : public OpenedStories {
 public:
  enum class KeepStatus { DUMMY = -1, NONE = 0, QUEST_END = 1, KEEP = 2 };

  Step Drive() override;

  static void SetKeepStatus(KeepStatus keepStatus);  // DUMMY leaves it as it is
  static bool IsKeepStatus() { return m_KeepStatus == KeepStatus::KEEP; }
  static void ResetKeepStatus();

 protected:
  bool Keeps(Story story) override;

 private:
  struct Kept {
    Story story;
    std::vector<Story> UnlockStoryPairs;
    std::vector<UnlockData> UnlockDataList;
  };

  void SetUnlockStory();
  void AddCardStories();
  void AddTrust(int chara_id);
  Step FinishKeepStatus();
  Step PracticeReleaseStep();

  static inline KeepStatus m_KeepStatus = KeepStatus::NONE;
  static inline Kept m_Kept;
};

}  // namespace game
