// Campaigns that open chapters of the main story for a while: one episode at a time, each once the one before
// it has been read.
#include "game/player/OpendStory.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/story/data/MMainStory.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using Campaign = records::GeneralCampaignList;
using Story = MMainStory::One;

// Cast once here because param1 of a campaign is a plain int.
constexpr int MAIN1 = static_cast<int>(records::CAMPAIGN_STORY_TYPE::MAIN1);
constexpr int FIRST_CHAPTER = 1;  // open to everybody

// Picks the story campaigns that have not ended, as copies. Only the end is tested, since an entry
// carries no start: with enddt 1000 a campaign counts at 999 but not at 1000.
std::vector<Campaign> RunningStoryCampaigns(const UserData& user) {
  const Date now = Util::SvrDate();
  std::vector<Campaign> running;
  for (const Campaign& campaign : user.generalCampaignLists) {
    if (campaign.Is(records::GENERALCAMPAIGN_TYPE::STORYOPEN) && now < Date(campaign.enddt)) {
      running.push_back(campaign);
    }
  }
  return running;
}

const MMainStory& MainStories() {
  return OrEmpty(MasterData::Get()->mMainStory);
}

// Finds the episode that must be read first, or null when there is none. Null is not a refusal:
// IsMatchCampaignStory takes it as nothing to wait for.
Row<Story> StoryBefore(const Story& story) {
  if (story.episode_id < 1) return nullptr;
  if (story.episode_id > 1) {
    return MainStories().First([&](const Story& one) {
      return one.chapter_id == story.chapter_id && one.episode_id == story.episode_id - 1;
    });
  }
  Row<Story> last;
  // A first episode follows the last normal one of the chapter before. If chapter 2 has episodes 1
  // to 8 and hard ones, episode 1 of chapter 3 waits for episode 8, as hard episodes are passed
  // over.
  for (const Row<Story>& one : MainStories().GetForChapters(story.chapter_id - 1)) {
    if (one->episode_id >= MMainStory::HARD_STORY_VAL) continue;
    if (!last || one->episode_id > last->episode_id) last = one;
  }
  return last;
}

}  // namespace

std::vector<int> UserData::GetGeneralCampaignStoryOpenChapters(int storyType) const {
  std::vector<int> chapters;
  const auto add = [&](int chapter) {
    // Chapters are listed once even if several campaigns name them, and the first chapter never,
    // as it needs no campaign.
    if (chapter > FIRST_CHAPTER && std::ranges::count(chapters, chapter) == 0) chapters.push_back(chapter);
  };
  for (const Campaign& campaign : RunningStoryCampaigns(*this)) {
    if (campaign.param1 != MAIN1) {
      Util::Err(Format("Unexpected Story Type( Param1 ) : {0}.", campaign.param1));
    } else if (storyType != StoryType::MAIN) {
      continue;
    } else if (campaign.param2 == 0) {
      // A param2 of 0 stands for every chapter, so the whole table is offered and add sorts out
      // repeats.
      for (const auto& [id, story] : MainStories().GetAll()) add(story->chapter_id);
    } else if (MainStories().GetForChapter(campaign.param2)) {
      add(campaign.param2);
    }
  }
  return chapters;
}

// With isCheckParent false this only asks whether the campaign covers the story; with true the
// episode before must have been read as well.
bool UserData::IsMatchCampaignStory(const GeneralCampaignList& campaign, int storyType, int storyID,
                                    bool isCheckParent) const {
  if (campaign.param1 != MAIN1 || storyType != StoryType::MAIN) return false;
  const Row<Story> story = MainStories().Get(storyID);
  // Only normal episodes of part 1 after the first chapter can be opened, whatever chapter the
  // campaign names.
  if (!story || story->part_id != 1 || story->chapter_id <= FIRST_CHAPTER ||
      story->episode_id >= MMainStory::HARD_STORY_VAL) {
    return false;
  }
  if (campaign.param2 != 0 && campaign.param2 != story->chapter_id) return false;
  const Row<Story> before = isCheckParent ? StoryBefore(*story) : nullptr;
  return !before || IsReadStory(StoryType::MAIN, before->story_id);
}

std::optional<UserData::GeneralCampaignList> UserData::GetStoryOpenGeneralCampaign(int storyType,
                                                                                   int storyID) const {
  std::optional<Campaign> longest;
  for (const Campaign& campaign : RunningStoryCampaigns(*this)) {
    if (IsMatchCampaignStory(campaign, storyType, storyID, false) &&
        (!longest || campaign.enddt > longest->enddt)) {
      longest = campaign;
    }
  }
  return longest;
}

bool UserData::CheckGeneralCampaignStoryOpen(int storyType, int storyID) const {
  return std::ranges::any_of(RunningStoryCampaigns(*this), [&](const Campaign& campaign) {
    return IsMatchCampaignStory(campaign, storyType, storyID, true);
  });
}

void UserData::UpdateOpenStoryByGeneralCampaign() {
  // The version for one kind changes records but never adds a kind to openStory, so the map can be
  // walked meanwhile.
  for (const auto& [kind, stories] : openStory) UpdateOpenStoryByGeneralCampaign(kind);
}

void UserData::UpdateOpenStoryByGeneralCampaign(int kind) {
  const std::shared_ptr<OpendStory> stories = openStory.Get(kind);
  for (const int chapter : GetGeneralCampaignStoryOpenChapters(kind)) {
    if (!stories) {
      Util::Err(Format("Unexpected Story Type : {0} at Story Open Campaign.", kind));
      continue;
    }
    for (const Row<Story>& story : MainStories().GetForChapters(chapter)) {
      const int id = story->story_id;
      const std::optional<Campaign> campaign = GetStoryOpenGeneralCampaign(kind, id);
      // A story that is already open is passed over and so gets no end from the campaign. Opening
      // an episode does not open the next one in the same pass, because that one must be read
      // first.
      if (!campaign || IsOpenStory(kind, id) || !CheckGeneralCampaignStoryOpen(kind, id)) continue;
      // The end passed on is shifted by JAPANESE_TIMEZONE, whereas RunningStoryCampaigns compares
      // the plain enddt.
      stories->Add(chapter, id, false, OpendStoryChapter::NORMAL,
                   Date(campaign->enddt) + Date::JAPANESE_TIMEZONE);
    }
  }
  // Stands outside the loop because a campaign that is over yields no chapters, and its stories
  // must still be able to expire.
  if (stories) stories->RemoveExpired(kind);
}

}  // namespace game
