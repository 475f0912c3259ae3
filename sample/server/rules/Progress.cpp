/*
 * Sums up a player's quest and story records as the figures a reply shows, and changes neither the
 * tables nor the player.
 */
#include "sample/server/rules/Progress.h"

#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Stories.h"

namespace sample {

Json ProgressOf(const Tables& tables, const Player& me) {
  int normal = 0, hard = 0;
  for (const auto& [id, record] : me.quests) {
    const auto quest = tables.quests->Get(id);
    // Records of quests that no table has now are passed over, as their stage cannot be told.
    if (!quest || !record.cleared) continue;
    // The answers are true or false and add 1 or 0.
    normal += tables.stages->IsMainNormalQuest(quest->stage_id);
    hard += tables.stages->IsMainHardQuest(quest->stage_id);
  }
  std::map<int, int> stories;
  for (const auto& [key, record] : me.stories) {
    // The kind of story is the key divided by STORY_KIND, without the remainder.
    if (key / STORY_KIND == game::StoryType::CHARA)
      ++stories[tables.stories->GetEventTypeAndID(key)->charaID_];
  }
  Json characters = Json::array();
  for (const auto& [id, count] : stories) characters.push_back({{"id", id}, {"opncnt", count}});
  return {{"nmlquclcnt", normal}, {"hrdquclcnt", hard}, {"charaStories", characters}};
}

}  // namespace sample
