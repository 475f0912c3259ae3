/*
 * Turns the reply to a read story into player state and a summary for display. Take writes totals
 * and new belongings into UserData, AddTestRewards adds cards from the master table to gains that
 * exist already, and Sum works on its arguments alone.
 */
#include "game/player/StoryGains.h"

#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {

StoryGains StoryGains::Take(const JSON2Object& json, int storyType, int storyID) {
  const DBConnect::ReceiveReadStory reply(json);
  UserData* user = UserData::Get();
  // The reply holds the new total, so the gain must be worked out before SetMc overwrites the old
  // one: 120 held and 170 replied give 50.
  StoryGains gains{ClampToInt(std::int64_t{reply.fgem} - user->mc), reply.avatarIDs, {}};
  user->SetMc(reply.fgem);
  for (const auto& item : reply.items) user->SetItem(item.id, item.qty);
  for (const auto& points : reply.cmus) user->SetCharaComuPt(points.crid, points.cmu);
  for (const int avatar : reply.avatarIDs) user->AddAvatar(avatar);
  for (const int music : reply.musicIDs) user->AddGalleryMusic(music);
  for (const int background : reply.bgIDs) user->AddMypageBg(background);
  user->AddPosters(reply.posterIDs);
  user->ReadStory(storyType, storyID);
  for (const auto& gift : reply.gifts) {
    if (gift.type == ItemType::CARD && std::ranges::count(gains.cards, gift.itid) == 0)
      gains.cards.push_back(gift.itid);
  }
  return gains;
}

void StoryGains::AddTestRewards(int storyType, int storyID) {
  // Marked before the lookup, so a story without a row still counts as read.
  UserData::Get()->ReadStory(storyType, storyID);
  const auto story = MasterData::Get()->mStorySubEventData->Get(storyType, storyID);
  if (!story) return;
  for (const int card : {story->rewardCardID_, story->rewardCardID2_, story->rewardCardID3_}) {
    if (card > 0 && std::ranges::count(cards, card) == 0) cards.push_back(card);
  }
}

OrderedMap<int, int> StoryGains::Sum(const std::vector<DBConnect::SendRewardItem>& rewards) {
  OrderedMap<int, int> sums;
  for (const auto& reward : rewards) {
    // An item found in several rewards is added up: 2 and then 3 of one id give 5.
    for (const auto& item : reward.items) sums[item.id] += item.qty;
  }
  return sums;
}

}  // namespace game
