/*
 * Lists the stories that missions have opened and lets the base class play them. SetUnlockStory
 * must come before Drive, which shows nothing without rows. Pairs that the master data do not know
 * get no row but stay in UnlockStoryPairs.
 */
#include "game/story/select/MissionStoryDialog.h"

#include "game/master/MasterData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using Type = records::UnlockData::TYPE;

// Missions open no other kinds.
Type RowType(int story_type) {
  return story_type == StoryType::CANPAIGN ? Type::CAMPAIGN_STORY
         : story_type == StoryType::CARD   ? Type::CARD_STORY
         : story_type == StoryType::CHARA  ? Type::CHARA_STORY
                                           : Type::NONE;
}

}  // namespace

ENGINE_COMPONENT(MissionStoryDialog);

void MissionStoryDialog::SetUnlockStory(const std::vector<Story>& stories) {
  if (stories.empty()) return;
  UnlockStoryPairs = stories;
  Items.clear();
  for (const auto& [type, id] : stories) {
    const auto story = MasterData::Get()->mStorySubEventData->Get(type, id);
    if (!story) continue;
    Items.push_back({RowType(type), id, story->storyMainTitle_, story->storySubTitle_, id, 0});
  }
}

void MissionStoryDialog::HasRead(Story story) {
  // The row goes first, because the base class then redraws the list from Items.
  std::erase_if(Items, [&](const UnlockData& item) {
    return item.type == RowType(story.first) && item.id == story.second;
  });
  OpenedStories::HasRead(story);
}

Step MissionStoryDialog::Drive() {
  if (!Items.empty()) co_await MainStep();
  // Pairs are left over when the player closes the dialog early.
  if (!UnlockStoryPairs.empty()) co_await GetStoryList();  // the story tab marks what was not read
}

}  // namespace game
